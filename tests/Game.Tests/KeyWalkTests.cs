/*
 * Drives the menus with simulated keys or a pad and checks which control is selected afterwards.
 * The tests open a screen, tap an input, let Loop run so that the screen can answer, and then read
 * UiEvents.Selected or MenuScreen.Top. The broad test leaves the walking to KeyWalk and gathers
 * what it reports; the others follow fixed routes whose stops are known by name.
 */
using Quellor.Content;
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>Players without a mouse get everywhere, and back.</summary>
public sealed class KeyWalkTests : GameTest
{
    /// <summary>
    /// The first column is a format whose {0} takes a direction, so "up" makes key/upArrow or
    /// pad/dpad/up. The other two are complete input names. A theory fed from here has to take all
    /// three, even if it only walks.
    /// </summary>
    public static TheoryData<string, string, string> Hands => new()
    {
        { "key/{0}Arrow", "key/enter", "key/escape" },
        { "pad/dpad/{0}", "pad/south", "pad/east" },
    };

    [Theory]
    [MemberData(nameof(Hands))]
    public void On_every_screen_each_control_is_reached_from_each_other(string way, string submit, string back)
    {
        _ = (submit, back);
        if (way.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Profile.AddXP(Profile.XpForRank(60));
        List<string> faults = [];
        foreach (var type in EveryScreen.All)
        {
            EveryScreen.Open(type);
            faults.AddRange(KeyWalk.Missing(way));
        }

        // Faults of all screens are gathered before this, so one run names them together, up to 60
        // lines.
        Assert.True(faults.Count == 0, string.Join('\n', faults.Take(60)));
    }

    [Theory]
    [MemberData(nameof(Hands))]
    public void Back_leads_to_the_row_one_came_from(string way, string submit, string back)
    {
        if (way.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Profile.AddXP(Profile.XpForRank(60));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f);
        foreach (var entry in HubEntry.All.Where(static entry => entry.Shown?.Invoke() ?? true))
        {
            // Nothing in the loop reopens the main menu: the back tap of one round is what the
            // next round starts from.
            UiEvents.Select(Scenes.FindObject(entry.Name));
            Loop.StepFor(0.1f);
            InputDevices.Tap(submit);
            Loop.StepFor(0.4f);
            Assert.False(MenuScreen.Top is MainMenu, entry.Name);
            InputDevices.Tap(back);
            Loop.StepFor(0.4f);
            Assert.Equal((true, entry.Name), (MenuScreen.Top is MainMenu, UiEvents.Selected?.Name));
        }
    }

    /// <summary>He can't host yet, so that button is none of the ways.</summary>
    [Theory]
    [MemberData(nameof(Hands))]
    public void A_newcomer_who_has_looked_at_the_lists_comes_back_to_a_quick_match(string way, string submit, string back)
    {
        _ = (submit, back);
        if (way.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine()));
        EveryScreen.Open(typeof(FindCoopScreen));
        Loop.StepFor(1f);
        // Select is lazy, so no input is tapped here but only while Assert.Equal goes through the
        // names. Enumerating this a second time would tap the four directions again.
        var walked = new[] { "right", "right", "left", "left" }.Select(side =>
        {
            InputDevices.Tap(string.Format(System.Globalization.CultureInfo.InvariantCulture, way, side));
            Loop.StepFor(0.2f);
            return UiEvents.Selected?.Name;
        });
        Assert.Equal(["ONLINE", "FRIENDS", "ONLINE", "QUICK MATCH"], walked);
    }

    /// <summary>The rows of one stand in two columns, those of the other in a grid.</summary>
    [Theory]
    [InlineData(typeof(ControlsPage))]
    [InlineData(typeof(OutfitsPage))]
    public void Long_lists_follow_whoever_walks_to_their_end(Type page)
    {
        Scenes.LoadNow("MainMenu");
        GunSkins.D.owned.AddRange(GunSkinCatalog.Weapons().Take(10));
        EveryScreen.Open(page);
        if (page == typeof(OutfitsPage)) Press("key/e");
        for (var i = 0; i < 17; i++)
        {
            Press("key/downArrow");
            var chosen = UiEvents.Selected!;
            var (row, view) = (chosen.Get<UiRect>()!.CanvasBounds(), chosen.GetInParents<UiMask>()!.Object.Get<UiRect>()!.CanvasBounds());
            // Both boxes are in canvas space, with Y as the lower edge and Top as the upper. The
            // row must lie wholly within its mask after each of the 17 steps, not just after the
            // last.
            Assert.True(row.Y >= view.Y && row.Top <= view.Top, chosen.Name);
        }
    }

    [Fact]
    public void Back_from_the_deeds_of_a_group_is_that_group()
    {
        EveryScreen.Open(typeof(LiveRuzAchievementsPage));
        foreach (var key in (string[])["downArrow", "rightArrow", "downArrow", "downArrow", "leftArrow"]) Press($"key/{key}");
        Assert.Equal("COMBAT", UiEvents.Selected?.Name);
    }

    /// <summary>He would be on QUICK MATCH, or on a tab that isn't shown.</summary>
    [Fact]
    public void Whoever_turns_a_tab_from_within_its_page_is_on_the_new_one()
    {
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine()));
        EveryScreen.Open(typeof(FindCoopScreen));
        Loop.StepFor(1f);
        // Two steps right reach FRIENDS, one down enters its page, and e turns to CODE. The next e
        // wraps round to ONLINE.
        foreach (var key in (string[])["rightArrow", "rightArrow", "downArrow", "e"]) Press($"key/{key}", after: 0.2f);
        Assert.Equal("CODE", UiEvents.Selected?.Name);
        Press("key/e", after: 0.2f);
        Assert.Equal("ONLINE", UiEvents.Selected?.Name);
    }
}
