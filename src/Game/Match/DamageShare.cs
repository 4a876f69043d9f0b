/*
 * Sums up, for each player, the damage dealt to enemies by six kinds of source, and turns it into
 * a line of percentages. Record sorts a hit through Classify and adds it to the player's row in
 * Ledger. FlushAll hands the rows to PlayerNet, at once if a second has passed since the last
 * flush, else with a later hit or an outside call. Line reads the amounts back from ServerStats,
 * not from Ledger, so it shows what was last handed over.
 */
using System.Globalization;

namespace Quellor;

/// <summary>Who dealt how much to the enemy, and with what. The report shows it; players see it at most once a second.</summary>
public static class DamageShare
{
    public const int Count = 6;

    private const float FlushEvery = 1f;
    /// <summary>
    /// These index a row, Labels and the amounts that Line lists, so a change of order has to be
    /// made in all of them. Team hides the enum of that name in this class, which is why Record
    /// writes Quellor.Team.
    /// </summary>
    private const int Gun = 0, Kit = 1, Squad = 2, Sentries = 3, Air = 4, Team = 5;

    private static readonly Dictionary<PlayerNet, float[]> Ledger = new(4);
    private static bool _dirty;
    private static float _nextFlush;

    public static string[] Labels { get; } = ["GUN", "KIT", "SQUAD", "SENTRIES", "AIR", "TEAM"];

    [LoadHook(LoadPhase.StaticReset)]
    public static void Reset()
    {
        Ledger.Clear();
        (_dirty, _nextFlush) = (false, 0f);
    }

    /// <summary>Every hit that an enemy has taken.</summary>
    public static void Record(DamageInfo hit, float applied)
    {
        // The attacker is tested before Classify, which relies on its being there.
        if (applied <= 0f || !hit.attacker.Exists() || hit.attackerTeam != Quellor.Team.Players || Classify(hit) is not { } dealt) return;
        RowOf(dealt.By)[dealt.Source] += applied;
        _dirty = true;
        if (Clock.UnscaledTime >= _nextFlush) FlushAll();
    }

    /// <summary>What a player has dealt so far, for a run that goes on and a partner who comes back.</summary>
    internal static int[] Of(PlayerNet? player) => player.Exists() && Ledger.TryGetValue(player, out var row) ? Array.ConvertAll(row, static dealt => (int)dealt) : [];

    /// <summary>
    /// Adds to the row instead of replacing it, so what was dealt before the call is kept. An array
    /// of any other length, like the empty one from Of, changes nothing.
    /// </summary>
    internal static void Restore(PlayerNet? player, int[] dealt)
    {
        if (!player.Exists() || dealt.Length != Count) return;
        var row = RowOf(player);
        for (var i = 0; i < Count; i++) row[i] += dealt[i];
        player.ServerSetDamage(row);
    }

    public static void FlushAll()
    {
        // Set even when nothing is new, so each outside call also puts off Record's next flush by
        // a second.
        _nextFlush = Clock.UnscaledTime + FlushEvery;
        if (!_dirty) return;
        _dirty = false;
        foreach (var (player, row) in Ledger)
            if (player.Exists()) player.ServerSetDamage(row);
    }

    /// <summary>The report's line; empty for a player who did nothing.</summary>
    public static string Line(PlayerNet? player)
    {
        if (!player.Exists()) return "";
        var stats = player.ServerStats;
        return Format([stats.dGun, stats.dKit, stats.dSquad, stats.dSentry, stats.dAir, stats.dTeam]);
    }

    public static string Format(ReadOnlySpan<float> amounts)
    {
        var parts = Percents(amounts);
        if (parts.Sum() == 0) return "";
        var said = new List<string>(Count);
        // The gun is named even at 0%, the others from 1% up: amounts of 0 and 50 give GUN 0% and
        // KIT 100%.
        for (var i = 0; i < parts.Length; i++)
            if (i == 0 || parts[i] >= 1) said.Add(string.Create(CultureInfo.InvariantCulture, $"{Labels[i]} {parts[i]}%"));
        return "DAMAGE  " + string.Join("  ·  ", said);
    }

    /// <summary>Whole shares that add up to a hundred: what rounding leaves goes to those who lost most by it.</summary>
    public static int[] Percents(ReadOnlySpan<float> amounts)
    {
        var parts = new int[amounts.Length];
        var total = 0f;
        foreach (var amount in amounts) total += Math.Max(0f, amount);
        if (total <= 0f) return parts;
        var rests = new float[amounts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            var share = Math.Max(0f, amounts[i]) * 100f / total;
            parts[i] = (int)share;
            rests[i] = share - parts[i];
        }

        // Three equal amounts give 33 each with 1 left over. IndexOf finds the first of equal
        // rests, so the result is 34, 33, 33. The -1 sends the next point to another entry.
        for (var left = 100 - parts.Sum(); left > 0; left--)
        {
            var most = Array.IndexOf(rests, rests.Max());
            parts[most]++;
            rests[most] = -1f;
        }

        return parts;
    }

    /// <summary>
    /// Returns the stored array itself, so adding to it changes the ledger.
    /// </summary>
    private static float[] RowOf(PlayerNet player) => Ledger.TryGetValue(player, out var row) ? row : Ledger[player] = new float[Count];

    private static (PlayerNet By, int Source)? Classify(in DamageInfo hit)
    {
        // Companions come first: their hits go to the leader, and without one to nobody.
        if (hit.attacker!.GetInParents<ICompanionCredit>() is { } companion)
            return companion.CreditTo?.Object.Get<PlayerNet>() is { } leader ? (leader, companion.IsTeam ? Team : Squad) : null;
        if (hit.attacker.GetInParents<PlayerNet>() is not { } player) return null;
        if (!PlayerEquipment.IsCreditProxy(hit.attacker)) return (player, hit.kind == DamageKind.Bullet && hit.weapon.Exists() ? Gun : Kit);
        return (player, PlayerEquipment.IsSentryProxy(hit.attacker) ? Sentries : Air);
    }
}
