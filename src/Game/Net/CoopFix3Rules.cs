namespace Quellor;

/// <summary>More decisions about co-op, with a switch each.</summary>
[Pending("Online rooms")]
public static class CoopFix3Rules
{
    public static readonly bool KeepRelayPair = true;
    public static readonly bool RecheckOnline = true;
    public static readonly bool CoopReportFade = true;
    public static readonly bool MatchOverOnce = true;

    /// <summary>The longest wait for a connectivity check that runs.</summary>
    public const double RecheckSeconds = 3.0;
    public const string CheckingLine = "CHECKING...";

    /// <summary>The match-over notice isn't shown twice within this time.</summary>
    public const double MatchOverDedupeSeconds = 5.0;

    public static bool ForgetPairAtLeave(bool on) => !on;

    public static bool LoadPairForJoin(bool on, bool pairInMemory, bool triedThisRun) => on && !pairInMemory && !triedThisRun;

    public static bool CountsAsPartner(bool on, bool serverItself, bool refused) => !serverItself && !(on && refused);

    public static bool RecheckBeforeRefuse(bool on, bool knownOffline, bool noNetwork, bool recheckRunning) =>
        on && knownOffline && !noNetwork && !recheckRunning;

    public static bool KeepWaiting(bool checking, double waitedSeconds) => checking && waitedSeconds < RecheckSeconds;

    public static bool ReportFadesEarly(bool on, bool rewardWaiting, bool coopMatch) => rewardWaiting || (on && coopMatch);

    /// <param name="secondsSinceLast">Below 0 when it was never shown.</param>
    public static bool ShowMatchOverNow(bool on, double secondsSinceLast, bool dialogOpen) =>
        !(on && dialogOpen && secondsSinceLast is >= 0 and < MatchOverDedupeSeconds);
}
