/*
 * Builds the two prestige cards, which BriefingLedger asks for directly because their ids lead to
 * no writer in Build. Both name the same menu place and list unspent points through Waiting.
 */
namespace Quellor;

// Prestige: that there is such a thing, and new points for it.
public static partial class UnlockBriefs
{
    private const string PrestigePlace = "MAIN MENU   ·   PRESTIGE";

    /// <summary>Of a stage, for points.</summary>
    private const string Medal = "PrestigeMedal";

    public static Brief Moment() => new(new UnlockKinds.Info(BriefingLedger.MomentId, PrestigeWebData.FirstPointLevel, "PRESTIGE UNLOCKED", "Player   ·   Squad   ·   Sentry", icon: HudIcons.Perks))
    {
        kicker = $"NEW  ·  LEVEL {PrestigeWebData.FirstPointLevel}", where = PrestigePlace,
        body = "Every level from here on earns a point. Spend points on yourself, your squad or your sentries: they count in every match.",
        facts = Waiting(),
    };

    /// <summary>
    /// Carries the player's present rank, since MarkSeen stores the card's rank as the one up to
    /// which points were told.
    /// </summary>
    public static Brief Points(int points) => new(new UnlockKinds.Info(BriefingLedger.PointsId, Profile.Rank, UnlockKinds.Points(points), $"Prestige   ·   1 point per level from {PrestigeWebData.FirstPointLevel}", icon: HudIcons.Perks))
    {
        kicker = "PRESTIGE", where = PrestigePlace, model = Templates.Find(Medal), facts = Waiting(),
    };

    /// <summary>
    /// Read when the card is built; with nothing to spend the card gets no such line.
    /// </summary>
    private static List<(string, string)> Waiting() => PrestigeWeb.PointsToSpend is > 0 and var points ? [("WAITING", UnlockKinds.ToSpend(points))] : [];
}
