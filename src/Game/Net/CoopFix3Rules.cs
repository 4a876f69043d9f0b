namespace Quellor;

/// <summary>More decisions about co-op.</summary>
[Pending("Online rooms")]
public static class CoopFix3Rules
{
    /// <summary>The longest wait for a connectivity check that runs.</summary>
    public const double RecheckSeconds = 3.0;
    public const string CheckingLine = "CHECKING...";

    /// <summary>The match-over notice isn't shown twice within this time.</summary>
    public const double MatchOverDedupeSeconds = 5.0;

    public static bool LoadPairForJoin(bool pairInMemory, bool triedThisRun) => !pairInMemory && !triedThisRun;

    public static bool CountsAsPartner(bool serverItself, bool refused) => !serverItself && !refused;

    public static bool RecheckBeforeRefuse(bool knownOffline, bool noNetwork, bool recheckRunning) =>
        knownOffline && !noNetwork && !recheckRunning;

    public static bool KeepWaiting(bool checking, double waitedSeconds) => checking && waitedSeconds < RecheckSeconds;

    public static bool ReportFadesEarly(bool rewardWaiting, bool coopMatch) => rewardWaiting || coopMatch;

    /// <param name="secondsSinceLast">Below 0 when it was never shown.</param>
    public static bool ShowMatchOverNow(double secondsSinceLast, bool dialogOpen) =>
        !(dialogOpen && secondsSinceLast is >= 0 and < MatchOverDedupeSeconds);
}
