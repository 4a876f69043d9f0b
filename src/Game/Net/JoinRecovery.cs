namespace Quellor;

/// <summary>Why a join failed, as far as the player cares.</summary>
public enum JoinFail { None, AlreadyMember, NotFound, Full, Transient, Offline, Other, Locked }

/// <summary>Turns what the online service says about a failed join into a cause, a decision and a line for the player.</summary>
public static class JoinRecovery
{
    public const int MaxAttempts = 2;
    public const int RetryDelayMs = 2000;
    public const int CleanupTimeoutMs = 4000;

    public const string RetryLine = "SLOW CONNECTION  ·  RETRYING";
    public const string RecoverLine = "RECONNECTING";
    public const string NotFoundLine = "NO MATCH WITH THAT CODE";
    public const string FullLine = "MATCH FULL";
    public const string LockedLine = "MATCH CLOSED";
    public const string RejoinClosedLine = "MATCH OVER  ·  XP KEPT";
    public const string RecoverFailedLine = "COULDN'T REJOIN";
    public const string SlowLine = "CONNECTION TOO SLOW";
    public const string OtherLine = "COULDN'T JOIN";
    public const string RejoinButton = "REJOIN";

    /// <summary>Names that the service puts on its errors. The first row that has one of them decides.</summary>
    private static readonly (JoinFail Fail, string[] Names)[] ByName =
    [
        (JoinFail.Locked,    ["LobbyLocked"]),
        (JoinFail.Full,      ["LobbyFull"]),
        (JoinFail.NotFound,  ["SessionNotFound", "LobbyNotFound", "BadRoomCode", "NothingFound"]),
        (JoinFail.Transient, ["RequestTimedOut", "GatewayTimeout", "ServiceUnavailable", "BadGateway", "RoomEventsConnectionError", "RoomEventsLostWhileBusy",
                              "StartFailed", "NetworkStartFailed", "RateLimitExceeded", "RateLimited", "SlotGone"]),
        (JoinFail.Offline,   ["NetworkError"]),
    ];

    private static readonly string[] AlreadyMemberNames = ["AlreadyInRoom", "RoomConflict"];
    private static readonly string[] AlreadyMemberTexts = ["already a member", "already a player in", "already in the lobby", "already in this lobby"];

    /// <summary>Pieces of messages, for errors without a known name. Again the first match decides.</summary>
    private static readonly (JoinFail Fail, string[] Texts)[] ByText =
    [
        (JoinFail.Locked,    ["locked"]),
        (JoinFail.Full,      ["lobby is full", "is full", "lobby full"]),
        (JoinFail.Transient, ["room events", "timeout", "timed out", "time out", "relay", "allocation", "transport", "too many requests", "429", "503", "502", "504"]),
        (JoinFail.NotFound,  ["not found", "404", "invalid join code", "invalid code", "join code is invalid"]),
        (JoinFail.Offline,   ["network", "unable to connect", "no internet", "dns", "socket", "authentication", "initializ", "services",
                              "project", "environment", "cannot resolve", "host is unreachable", "connection refused"]),
        (JoinFail.NotFound,  ["invalid"]),
    ];

    public static JoinFail Classify(OnlineError error) => error switch
    {
        OnlineError.None => JoinFail.None,
        OnlineError.NoService or OnlineError.SignedOut => JoinFail.Offline,
        OnlineError.RelayGone => JoinFail.Transient,
        _ => Classify(error.ToString(), null),
    };

    /// <param name="errorNames">Names of the error and of what it wraps, with blanks between.</param>
    /// <param name="text">All their messages.</param>
    public static JoinFail Classify(string? errorNames, string? text)
    {
        var spaced = $" {errorNames} ";
        text = (text ?? "").ToLowerInvariant();
        if (Contains(text, AlreadyMemberTexts) || HasName(spaced, AlreadyMemberNames)) return JoinFail.AlreadyMember;
        foreach (var (fail, names) in ByName)
            if (HasName(spaced, names)) return fail;
        foreach (var (fail, texts) in ByText)
            if (Contains(text, texts)) return fail;
        return JoinFail.Other;
    }

    public static bool HasName(string spaced, string[] names) => Array.Exists(names, name => spaced.Contains($" {name} ", StringComparison.Ordinal));

    public static bool ShouldRetry(JoinFail fail, int attempt) => attempt + 1 < MaxAttempts && fail is JoinFail.Transient or JoinFail.Offline;

    /// <summary>The service may count us as a member although the join failed.</summary>
    public static bool MayHaveJoined(JoinFail fail) => fail is not (JoinFail.None or JoinFail.NotFound or JoinFail.Full or JoinFail.Locked);

    /// <summary>Why no room could be opened.</summary>
    public static string HostLine(OnlineError error) => error switch
    {
        OnlineError.NoService or OnlineError.NetworkError or OnlineError.SignedOut => CoopOnline.FailedLine,
        OnlineError.TooOld => "UPDATE THE GAME TO PLAY ONLINE",
        _ => "COULDN'T OPEN LOBBY",
    };

    public static string FailLine(JoinFail fail, string? offlineLine, bool rejoin) => fail switch
    {
        JoinFail.AlreadyMember => RecoverFailedLine,
        JoinFail.NotFound => NotFoundLine,
        JoinFail.Full => FullLine,
        JoinFail.Transient => SlowLine,
        JoinFail.Offline => string.IsNullOrEmpty(offlineLine) ? SlowLine : offlineLine,
        JoinFail.Locked => rejoin ? RejoinClosedLine : LockedLine,
        _ => OtherLine,
    };

    /// <summary>Of the rooms that this player is still in, the one with the typed code; a lone room whose code can't be read counts as that.</summary>
    public static string? PickSession(IReadOnlyList<string>? ids, IReadOnlyList<string>? codes, string? typedCode)
    {
        if (ids is null or { Count: 0 }) return null;
        var typed = Norm(typedCode);
        for (var i = 0; typed.Length > 0 && i < Math.Min(ids.Count, codes?.Count ?? 0); i++)
            if (ids[i].Length > 0 && Norm(codes![i]) == typed) return ids[i];
        if (ids.Count != 1 || ids[0].Length == 0) return null;
        var only = codes is { Count: > 0 } ? Norm(codes[0]) : "";
        return only.Length == 0 || only == typed ? ids[0] : null;
    }

    public static string Norm(string? text) => (text ?? "").Trim().ToUpperInvariant();

    public static bool KeepForReconnect(string? lobbyCode, string? typedCode) => Norm(typedCode) is { Length: > 0 } typed && typed == Norm(lobbyCode);

    public static string RecoverDiag(string mode, bool ok, int joined, string? err) =>
        $"QUELLOR_NETDIAG ev=JOIN_RECOVER mode={mode} ok={(ok ? 1 : 0)} joined={joined}{(string.IsNullOrEmpty(err) ? "" : $" err={err}")}";

    private static bool Contains(string text, string[] pieces) => Array.Exists(pieces, piece => text.Contains(piece, StringComparison.Ordinal));
}
