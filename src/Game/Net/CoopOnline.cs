namespace Quellor;

/// <summary>Which ways to play together are open, and what the co-op screens say about it.</summary>
[Pending("Online rooms")]
public static class CoopOnline
{
    public const string OfflineTitle = "CO-OP NEEDS THE INTERNET";
    public const string OfflineOk = "OK";
    public const string OfflineLine = "";
    public const string FailedLine = "NO CONNECTION";
    public const string HostIdleLine = "GETTING ROOM CODE";
    public const string HostRetryLine = "";
    public const string JoinIdleLine = "ENTER ROOM CODE";
    public const string JoinPlaceholder = "ROOM CODE";
    public const string KeypadHeading = "ROOM CODE";
    public const string CodeCopyHint = "TAP CODE TO COPY";
    public const string CodeCopied = "CODE COPIED";

    /// <summary>The longest room code that the join field takes.</summary>
    public const int CodeMaxLength = 12;

    /// <summary>Matches on the players' own network. As long as there are no online rooms, they are the way to play together.</summary>
    public static bool LanAllowed { get; set; } = true;

    public static bool Blocked(bool knownOffline, bool noNetwork) => knownOffline || noNetwork;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => LanAllowed = true;
}
