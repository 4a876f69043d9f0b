/*
 * Pins down the squad rules as plain functions, without a map or a loop. Resolve turns saved names
 * into the entries of an array that the caller hands in; Assign and Leave read such entries and
 * give back new names to save. SwapCapped and the keep argument treat a set of places as bits, and
 * AssignRevivers writes its choice into the helpers it is given.
 */
namespace Quellor.Game.Tests;

/// <summary>Who comes along, and who goes to whom.</summary>
public sealed class SquadRulesTests
{
    private static bool Everybody(CompanionDef def) => true;

    /// <summary>Saved picks, rank and who may be taken; then who stands in each place, and who of them comes.</summary>
    [Theory]
    [InlineData("brant rook finch", 1, false, 0, "Grenadier - -", "Grenadier")]
    [InlineData("brant rook finch", 80, false, 0, "Grenadier Shield Marksman", "Grenadier Shield Marksman")]
    [InlineData("ROOK - finch", 80, false, 0, "Shield - Marksman", "Shield Marksman")]
    [InlineData("wren wren -", 80, false, 0, "Wren Shield -", "Wren Shield")]
    [InlineData("nobody rook finch", 40, false, 0, "Wren Shield -", "Wren Shield")]
    [InlineData("brant rook finch", 80, true, 0, "Grenadier Shield Marksman", "Grenadier Shield")]
    [InlineData("brant rook finch", 80, true, 5, "Grenadier Shield Marksman", "Grenadier Marksman")]
    [InlineData("brant rook finch", 80, true, 7, "Grenadier Shield Marksman", "Grenadier Shield")]
    public void A_saved_squad_is_formed_as_far_as_it_can_be(string saved, int rank, bool weakDevice, int keep, string places, string coming)
    {
        var entries = new SquadSlots.Entry[SquadSlots.Max];
        // Keep has one bit per place and matters only on a weak device, where two may come: 5 is
        // places 0 and 2, while 0, or 7 with one too many, falls back to the first two.
        var count = SquadSlots.Resolve(saved.Split(' '), rank, Everybody, weakDevice, keep, entries);
        Assert.Equal(places, string.Join(' ', entries.Select(entry => entry.filled ? entry.kind.ToString() : "-")));
        Assert.Equal(coming, string.Join(' ', entries.Where(entry => entry.Comes).Select(entry => entry.kind)));
        // The count is of those who come, not of filled places: on a weak device three places are
        // filled and it is 2.
        Assert.Equal(coming.Split(' ').Length, count);
    }

    [Fact]
    public void Whoever_moves_changes_places_and_the_first_place_is_never_empty()
    {
        var entries = new SquadSlots.Entry[SquadSlots.Max];
        SquadSlots.Resolve(["brant", "rook", "-"], 80, Everybody, false, 0, entries);
        // Assign leaves the entries as they are, so the next two calls start from brant, rook and
        // an empty place again.
        Assert.Equal(["rook", "brant", "-"], SquadSlots.Assign(entries, 0, CompanionKind.Shield, Everybody)!);
        Assert.Equal(["wren", "rook", "brant"], SquadSlots.Assign(entries, 2, CompanionKind.Grenadier, Everybody)!);
        Assert.Equal(["rook", "-", "-"], SquadSlots.Leave(entries, CompanionKind.Grenadier)!);
    }

    /// <summary>
    /// Of three filled places (7) two may come. With keep 0 these are 0 and 1, so tapping 2 sends 1
    /// home and leaves 5; tapping 5, which is no place, leaves 3.
    /// </summary>
    [Theory]
    [InlineData(0, 2, 5)]
    [InlineData(5, 0, 6)]
    [InlineData(0, 5, 3)]
    public void Who_is_left_at_home_changes_places_with_whom_one_taps(int keep, int tapped, int kept) => Assert.Equal(kept, SquadRules.SwapCapped(7, 2, keep, tapped));

    /// <summary>Seconds from each companion to each body, who was on his way, who kneels already; then who goes where.</summary>
    [Theory]
    [InlineData("4 5", "-1", "-1 -1", "0 -1")]
    [InlineData("4 5", "1", "-1 -1", "-1 0")]
    [InlineData("4 6", "1", "-1 -1", "0 -1")]
    [InlineData("4 6 3 9", "-1 -1", "-1 -1", "0 1")]
    [InlineData("4 6 -1 9", "-1 -1", "-1 0", "-1 0")]
    [InlineData("-1 -1", "-1", "-1 -1", "-1 -1")]
    [InlineData("4 0", "-1 0", "1", "1")]
    public void The_nearest_helps_and_nobody_turns_back_for_a_few_steps(string reach, string current, string kneels, string goes)
    {
        var squad = Numbers(kneels).Select(body => new SquadRules.Helper(true, body)).ToArray();
        // Seconds are listed body by body, with one number per companion, and current names the
        // companion for each body; -1 stands for no way or nobody. Whoever is on his way keeps it
        // at 5 seconds against 4, but loses it at 6 against 4.
        SquadRules.AssignRevivers(squad, Numbers(reach).Select(seconds => (float)seconds).ToArray(), Numbers(current));
        Assert.Equal(Numbers(goes), squad.Select(one => one.Body));
    }

    private static int[] Numbers(string text) => [.. text.Split(' ').Select(int.Parse)];
}
