/*
 * Pure decisions for a co-op session, from connecting through a dead link to the match's end and
 * the pause screen. Callers measure the times, pass them in with flags, and act on the returned
 * bool, number or text. Nothing is remembered between calls, so a lock made at game over has to
 * come back in as an argument.
 */
using System.Globalization;

namespace Quellor;

/// <summary>Decisions about joining, losing the link and ending a co-op match.</summary>
public static class CoopFix2Rules
{
    public const int RejoinRoomConnectAttempts = 15;
    public const int JoinConnectAttempts = 60;
    public const double RejoinStageCapSeconds = 30.0;
    public const string StageCapLine = "COULDN'T REACH HOST";
    public const string ReasonMatchOver = "match_over";

    /// <summary>Begins the reason when this game has found out by itself that nothing comes any more.</summary>
    public const string DeadLink = "dead_link_";

    public const string MatchOverTitle = "MATCH OVER";

    public const double RewardWaitMaxSeconds = 12.0;

    /// <summary>
    /// Matters only once the room is lost and the partner is away: 10.0 minutes still shows the
    /// code, 10.1 doesn't, and a value below 0 fails the range.
    /// </summary>
    private const double CodeMinutes = 10.0;

    // The menus.

    public static bool FocusCodeField(bool codePrefilled) => !codePrefilled;

    // Joining.

    public static int RoomConnectAttempts(bool rejoin) => rejoin ? RejoinRoomConnectAttempts : JoinConnectAttempts;

    /// <summary>
    /// A first join never times out here, however long it takes; a rejoin does from exactly 30.0
    /// seconds.
    /// </summary>
    public static bool StageTimedOut(bool rejoin, double elapsedSeconds) => rejoin && elapsedSeconds >= RejoinStageCapSeconds;

    public static string NoAnswerLine(bool rejoin, string rejoinClosedLine) => rejoin ? rejoinClosedLine : StageCapLine;

    // The link.

    public static bool DeadAfterBackground(bool onlineClient, double backgroundSeconds, double disconnectTimeoutSeconds) =>
        onlineClient && disconnectTimeoutSeconds > 0 && backgroundSeconds >= disconnectTimeoutSeconds;

    /// <summary>
    /// A null or empty cause gives "dead_link_-", so something follows the prefix in either case.
    /// </summary>
    public static string DeadLinkReason(string? why) => $"{DeadLink}{OrDash(why)}";

    public static string DeadLinkDiag(string? why, double n) => $"ev=DEAD_LINK why={OrDash(why)} n={Secs(n)}";

    // The end of a match.

    public static bool IsMatchOver(string? reason) => reason == ReasonMatchOver;

    public static bool RefuseLateJoin(bool roomHost, bool remoteClient, bool gameOver) => roomHost && remoteClient && gameOver;

    public static bool LockRoomAtGameOver(bool onlineHost, bool relayLost) => onlineHost && !relayLost;

    /// <summary>
    /// Only a room that was locked at game over is opened again.
    /// </summary>
    public static bool UnlockForNewMatch(bool lockedAtGameOver, bool relayLost) => lockedAtGameOver && !relayLost;

    /// <summary>
    /// With the report open, 11.9 seconds still waits and 12.0 shows the card over it.
    /// </summary>
    public static bool RewardCardNow(bool reportOpen, double waitedSeconds) => !reportOpen || waitedSeconds >= RewardWaitMaxSeconds;

    public static bool ReportYields(bool rewardWaiting, bool reportSettled) => rewardWaiting && reportSettled;

    // The host's pause screen.

    /// <param name="minutesSincePartner">Below 0 when there never was one.</param>
    public static bool ShowHostCode(bool onlineHost, bool relayLost, bool roomLost, bool partnerHere, double minutesSincePartner) =>
        onlineHost && !relayLost && (!roomLost || partnerHere || minutesSincePartner is >= 0 and <= CodeMinutes);

    public static string PauseMode(bool solo, bool hostCodeShown) => !solo || hostCodeShown ? "CO-OP" : "SOLO";

    /// <summary>Seconds with one decimal, halves to even; "-" for what is no number.</summary>
    public static string Secs(double seconds)
    {
        if (!double.IsFinite(seconds)) return "-";
        // 0.25 becomes 2.5 tenths, then 2, so 0.2; 0.75 becomes 7.5, then 8, so 0.8.
        var tenths = Math.Round(seconds * 10, MidpointRounding.ToEven) / 10;
        // -0.04 rounds to negative zero, which could print as "-0.0"; the plain 0 prevents that.
        // The invariant culture keeps the point where a locale writes a comma.
        return (tenths == 0 ? 0 : tenths).ToString("0.0", CultureInfo.InvariantCulture);
    }

    private static string OrDash(string? text) => string.IsNullOrEmpty(text) ? "-" : text;
}
