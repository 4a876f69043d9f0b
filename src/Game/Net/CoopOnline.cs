namespace Quellor;

/// <summary>Which ways to play together are open, and what the co-op screens say about it.</summary>
public static class CoopOnline
{
    public const string FailedLine = "NO CONNECTION";

    /// <summary>Stands below <see cref="JoinRecovery.NoServiceLine"/>.</summary>
    public const string NoServiceHelp =
        "On your own network, hosts are listed under JOIN CO-OP. For friends elsewhere, one of you starts the program Quellor Online; it says which address the others enter in the settings.";

    public const string HostIdleLine = "GETTING ROOM CODE";
    public const string JoinIdleLine = "ENTER ROOM CODE";
    public const string JoinPlaceholder = "ROOM CODE";

    /// <summary>The longest room code that is taken for one.</summary>
    public const int CodeMaxLength = 12;

    /// <summary>Where no service answers, hosts open their lobby on their own network. Off, there are rooms by code only.</summary>
    public static bool LanAllowed { get; set; } = true;

    /// <summary>What the service says where another try wouldn't open a room by code either: hosts open theirs on their own network.</summary>
    public static bool LeavesOnlyLan(OnlineError said) => said is OnlineError.NoService or OnlineError.NetworkError or OnlineError.RequestTimedOut or OnlineError.RelayClosed or OnlineError.TooOld;

    /// <summary>How the code on the screen is copied; empty for pads, which don't reach it.</summary>
    public static string CopyHint => MenuInput.Last switch { MenuDevice.Touch => "TAP TO COPY", MenuDevice.Gamepad => "", _ => "CLICK TO COPY" };

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => LanAllowed = true;
}
