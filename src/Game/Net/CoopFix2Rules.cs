using System.Globalization;

namespace Quellor;

/// <summary>Decisions about joining, losing the link and ending a co-op match. Each takes its own switch first.</summary>
public static class CoopFix2Rules
{
    public static readonly bool JoinFirstTap = true;
    public static readonly bool RejoinStageCap = true;
    public static readonly bool DeadLinkAtOnce = true;
    public static readonly bool RefuseFinishedMatch = true;
    public static readonly bool HostRoomPause = true;

    [Pending("Touch controls")]
    public static readonly bool OneTapMenus = true;

    [Pending("Touch controls")]
    public static readonly bool MapTapPicks = true;

    [Pending("Reward cards")]
    public static readonly bool RewardAfterReport = true;

    public const int RejoinRoomConnectAttempts = 15;
    public const int JoinConnectAttempts = 60;
    public const double RejoinStageCapSeconds = 30.0;
    public const string StageCapLine = "COULDN'T REACH HOST";
    public const string ReasonMatchOver = "match_over";
    public const string MatchOverTitle = "MATCH OVER";

    [Pending("Reward cards")]
    public const double RewardWaitMaxSeconds = 12.0;

    private const double CodeMinutes = 10.0;

    // The menus.

    public static bool FocusCodeField(bool on, bool codePrefilled) => !(on && codePrefilled);

    [Pending("Touch controls")]
    public static bool TapActs(bool on, bool touch, bool tappedBefore, bool alwaysOneTap) => on || !touch || tappedBefore || alwaysOneTap;

    [Pending("Touch controls")]
    public static string DoneMap(bool on, string chosen, string focused, bool focusedPlayable) =>
        on && focusedPlayable && focused.Length > 0 ? focused : chosen;

    // Joining.

    public static int RoomConnectAttempts(bool on, bool rejoin) => on && rejoin ? RejoinRoomConnectAttempts : JoinConnectAttempts;

    public static bool StageTimedOut(bool on, bool rejoin, double elapsedSeconds) => on && rejoin && elapsedSeconds >= RejoinStageCapSeconds;

    public static string NoAnswerLine(bool rejoin, string rejoinClosedLine) => rejoin ? rejoinClosedLine : StageCapLine;

    // The link.

    public static bool DeadAfterBackground(bool on, bool onlineClient, bool inMatch, bool connected, double backgroundSeconds, double disconnectTimeoutSeconds) =>
        on && onlineClient && inMatch && connected && disconnectTimeoutSeconds > 0 && backgroundSeconds >= disconnectTimeoutSeconds;

    public static string DeadLinkReason(string? why) => $"dead_link_{OrDash(why)}";

    public static string DeadLinkDiag(string? why, double n) => $"ev=DEAD_LINK why={OrDash(why)} n={Secs(n)}";

    // The end of a match.

    public static bool IsMatchOver(bool on, string? reason) => on && reason == ReasonMatchOver;

    public static bool RefuseLateJoin(bool on, bool roomHost, bool remoteClient, bool gameOver) => on && roomHost && remoteClient && gameOver;

    public static bool LockRoomAtGameOver(bool on, bool onlineHost, bool relayLost) => on && onlineHost && !relayLost;

    public static bool UnlockForNewMatch(bool on, bool lockedAtGameOver, bool relayLost) => on && lockedAtGameOver && !relayLost;

    [Pending("Reward cards")]
    public static bool RewardCardNow(bool on, bool reportOpen, double waitedSeconds) => !on || !reportOpen || waitedSeconds >= RewardWaitMaxSeconds;

    [Pending("Reward cards")]
    public static bool ReportYields(bool on, bool rewardWaiting, bool reportSettled) => on && rewardWaiting && reportSettled;

    // The host's pause screen.

    /// <param name="minutesSincePartner">Below 0 when there never was one.</param>
    public static bool ShowHostCode(bool on, bool onlineHost, bool relayLost, bool roomLost, bool partnerHere, double minutesSincePartner) =>
        onlineHost && !relayLost && (!roomLost || (on && (partnerHere || minutesSincePartner is >= 0 and <= CodeMinutes)));

    public static string PauseMode(bool on, bool solo, bool hostCodeShown) => !solo || (on && hostCodeShown) ? "CO-OP" : "SOLO";

    /// <summary>Seconds with one decimal, halves to even; "-" for what is no number.</summary>
    public static string Secs(double seconds)
    {
        if (!double.IsFinite(seconds)) return "-";
        var tenths = Math.Round(seconds * 10, MidpointRounding.ToEven) / 10;
        return (tenths == 0 ? 0 : tenths).ToString("0.0", CultureInfo.InvariantCulture);
    }

    private static string OrDash(string? text) => string.IsNullOrEmpty(text) ? "-" : text;
}
