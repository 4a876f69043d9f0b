using System.Globalization;

namespace Quellor;

// What stood in the field can't be set up again. It goes back into the pouch as far as there is room, and is paid for otherwise.
public static partial class RunSaveRules
{
    private const int DearestGun = 536_870_911;

    /// <summary>What each thing is worth, and how many mines a player can carry.</summary>
    public readonly record struct Prices(
        int claymoreEach, int c4Each, int sentry, int grenadeSentry, int sentryArmor, int rifleTeam, int shieldTeam, int supportTeam, int claymoreCap, int c4Cap);

    /// <summary>Settles a saved player, once: what he is given back no longer stands anywhere.</summary>
    /// <param name="note">Tells the player; empty when there was nothing.</param>
    /// <returns>Money for what found no room.</returns>
    public static int Settle(RunSavePlayer player, RunSaveKit? kit, in Prices prices, out string note)
    {
        var (claymores, charges, refund) = (0, 0, 0);
        if (kit is null)
        {
            refund = player.placedClaymores * prices.claymoreEach + player.liveC4 * prices.c4Each;
        }
        else
        {
            (claymores, charges) = (kit.claymores, kit.c4);
            kit.claymores = ReturnToPouch(claymores, player.placedClaymores, prices.claymoreCap, prices.claymoreEach, ref refund);
            kit.c4 = ReturnToPouch(charges, player.liveC4, prices.c4Cap, prices.c4Each, ref refund);
            (claymores, charges) = (kit.claymores - claymores, kit.c4 - charges);
        }

        foreach (var sentry in player.sentries)
        {
            refund += SentryRefund(sentry.grenade ? prices.grenadeSentry : prices.sentry, sentry.hp);
            if (sentry.armored) refund += SentryRefund(prices.sentryArmor, sentry.hp);
        }

        if (player.teamKind >= 0)
        {
            var usual = player.teamKind switch { 1 => prices.shieldTeam, 2 => prices.supportTeam, _ => prices.rifleTeam };
            refund += TeamRefund(player.teamPaid > 0 ? player.teamPaid : usual, player.teamAlive, player.teamSize);
        }

        (player.placedClaymores, player.liveC4) = (0, 0);
        player.sentries.Clear();
        (player.teamKind, player.teamAlive, player.teamSize, player.teamPaid) = (-1, 0, 0, 0);
        note = Note(claymores, charges, refund);
        return refund;
    }

    /// <returns>What is in the pouch now. Nobody loses what he has, also above the cap.</returns>
    public static int ReturnToPouch(int carried, int placed, int cap, int each, ref int refund)
    {
        var back = Math.Min(Math.Max(0, cap - carried), placed);
        refund += each * (placed - back);
        return carried + back;
    }

    /// <param name="health">Share that was left.</param>
    public static int SentryRefund(int price, float health) => RoundTo10((float.IsNaN(health) ? 0f : Maths.Clamp01(health)) * price);

    public static int TeamRefund(int price, int alive, int size) => alive < 1 || size < 1 ? 0 : RoundTo10(Math.Min(1f, (float)alive / size) * price);

    public static int RoundTo10(float amount) => 10 * (int)MathF.Round(Math.Max(0f, amount) / 10f, MidpointRounding.AwayFromZero);

    /// <summary>The most that a gun can be worth which the game doesn't know any more.</summary>
    /// <param name="tiers">Price of each tier from the second on.</param>
    public static int UnknownGunCeiling(int dearest, ReadOnlySpan<int> tiers, int tier, bool scavenged, int allAttachments)
    {
        long worth = (scavenged ? 0 : dearest) + allAttachments;
        for (var i = 2; i <= tier && i - 2 < tiers.Length; i++) worth += tiers[i - 2];
        return (int)Math.Min(DearestGun, worth);
    }

    public static int UnknownGunRefund(int claimed, int ceiling) => RoundTo10(Math.Clamp(claimed, 0, Math.Max(0, ceiling)));

    private static string Note(int claymores, int charges, int refund)
    {
        var back = new List<string>(2);
        if (claymores > 0) back.Add(claymores == 1 ? "1 claymore" : $"{claymores} claymores");
        if (charges > 0) back.Add($"{charges} C4");
        var note = back.Count > 0 ? $"{string.Join(", ", back)} back in your kit" : "";
        if (refund <= 0) return note;
        return string.Create(CultureInfo.InvariantCulture, $"{note}{(note.Length > 0 ? "; " : "")}placed gear refunded +${refund:N0}");
    }
}
