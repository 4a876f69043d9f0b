namespace Quellor;

/// <summary>Why a join failed, as far as the player cares.</summary>
public enum JoinFail { None, NotFound, Full, Transient, Offline, Other, Locked }

/// <summary>Turns what the online service says about a failed join into a cause, a decision and a line for the player.</summary>
public static class JoinRecovery
{
    public const int MaxAttempts = 2;
    public const int RetryDelayMs = 2000;

    public const string RetryLine = "SLOW CONNECTION  ·  RETRYING";
    public const string NotFoundLine = "NO MATCH WITH THAT CODE";
    public const string FullLine = "MATCH FULL";
    public const string LockedLine = "MATCH CLOSED";
    public const string RejoinClosedLine = "MATCH OVER  ·  XP KEPT";
    public const string SlowLine = "CONNECTION TOO SLOW";
    public const string OtherLine = "COULDN'T JOIN";
    public const string NoServiceLine = "NO ONLINE SERVICE FOUND";
    public const string OtherVersionLine = "DIFFERENT GAME VERSION";
    public const string TooOldLine = "UPDATE THE GAME TO PLAY ONLINE";
    public const string ClosedRelayLine = "MATCHES CAN'T GET THROUGH";
    public const string RejoinButton = "REJOIN";

    /// <summary>Stands below <see cref="OtherVersionLine"/>.</summary>
    public const string OtherVersionHelp = "You and your partner need the same version of the game.";

    /// <summary>Firewalls let a host call out to his network, and nobody in.</summary>
    public const string SilentHostHelp = "If the room is open, your partner's firewall may be blocking it. It has to let Quellor through.";

    public static JoinFail Classify(OnlineError error) => error switch
    {
        OnlineError.None => JoinFail.None,
        OnlineError.LobbyNotFound or OnlineError.PlayerNotFound => JoinFail.NotFound,
        OnlineError.LobbyFull => JoinFail.Full,
        OnlineError.LobbyLocked => JoinFail.Locked,
        OnlineError.RequestTimedOut or OnlineError.ServiceUnavailable or OnlineError.RateLimited or OnlineError.TooManyRequests or OnlineError.RelayGone => JoinFail.Transient,
        OnlineError.NoService or OnlineError.NetworkError or OnlineError.SignedOut => JoinFail.Offline,
        _ => JoinFail.Other,
    };

    public static bool ShouldRetry(JoinFail fail, int attempt) => attempt + 1 < MaxAttempts && fail is JoinFail.Transient or JoinFail.Offline;

    /// <summary>Stands below <see cref="ClosedRelayLine"/>.</summary>
    public static string ClosedRelayHelp(string port) => $"The online service answers, but its UDP port {port} doesn't. Its owner must open it, unless your own network blocks it.";

    /// <summary>Why no room could be opened.</summary>
    public static string HostLine(OnlineError error) => error switch
    {
        OnlineError.NoService or OnlineError.NetworkError or OnlineError.SignedOut => CoopOnline.FailedLine,
        OnlineError.TooOld => TooOldLine,
        OnlineError.RelayClosed => ClosedRelayLine,
        _ => "COULDN'T OPEN LOBBY",
    };

    /// <summary>Why nobody got into a room.</summary>
    /// <param name="rejoin">He had been there.</param>
    public static string FailLine(OnlineError error, bool rejoin) => error switch
    {
        OnlineError.NoService => NoServiceLine,
        OnlineError.TooOld => TooOldLine,
        OnlineError.RelayClosed => ClosedRelayLine,
        OnlineError.Yourself => "THAT'S YOUR OWN CODE",
        _ => Classify(error) switch
        {
            JoinFail.NotFound => rejoin ? RejoinClosedLine : NotFoundLine,
            JoinFail.Full => FullLine,
            JoinFail.Transient => SlowLine,
            JoinFail.Offline => CoopOnline.FailedLine,
            JoinFail.Locked => rejoin ? RejoinClosedLine : LockedLine,
            _ => OtherLine,
        },
    };
}
