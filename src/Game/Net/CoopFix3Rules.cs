namespace Quellor;

/// <summary>More decisions about co-op.</summary>
public static class CoopFix3Rules
{
    /// <summary>The match-over notice isn't shown twice within this time.</summary>
    public const double MatchOverDedupeSeconds = 5.0;

    public static bool ReportFadesEarly(bool rewardWaiting, bool coopMatch) => rewardWaiting || coopMatch;

    /// <param name="secondsSinceLast">Below 0 when it was never shown.</param>
    public static bool ShowMatchOverNow(double secondsSinceLast, bool dialogOpen) =>
        !(dialogOpen && secondsSinceLast is >= 0 and < MatchOverDedupeSeconds);
}
