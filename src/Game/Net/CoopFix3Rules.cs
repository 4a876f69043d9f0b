namespace Quellor;

/// <summary>More decisions about co-op, with a switch each.</summary>
public static class CoopFix3Rules
{
    public static readonly bool MatchOverOnce = true;

    [Pending("Reward cards")]
    public static readonly bool CoopReportFade = true;

    /// <summary>The match-over notice isn't shown twice within this time.</summary>
    public const double MatchOverDedupeSeconds = 5.0;

    [Pending("Reward cards")]
    public static bool ReportFadesEarly(bool on, bool rewardWaiting, bool coopMatch) => rewardWaiting || (on && coopMatch);

    /// <param name="secondsSinceLast">Below 0 when it was never shown.</param>
    public static bool ShowMatchOverNow(bool on, double secondsSinceLast, bool dialogOpen) =>
        !(on && dialogOpen && secondsSinceLast is >= 0 and < MatchOverDedupeSeconds);
}
