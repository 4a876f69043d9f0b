using System.Globalization;

namespace Quellor;

/// <summary>The room to come back to: chosen from a notice, or left by a run of the game that ended badly.</summary>
public sealed partial class NetSession
{
    private const string RecentRoomKey = "quellor.coop.lastroom";

    private static readonly TimeSpan RecentRoomAge = TimeSpan.FromMinutes(10);

    private static string? _pendingRejoin;
    private static string? _rejoinTaken;

    /// <summary>The code that the player chose to rejoin, once.</summary>
    [Pending("Online rooms")]
    public static string? TakeRejoinCode()
    {
        var code = _pendingRejoin;
        _pendingRejoin = null;
        _rejoinTaken = Normalised(code);
        return code;
    }

    /// <summary>The code of a room that this player was in up to ten minutes ago, once; or null.</summary>
    [Pending("Online rooms")]
    public static string? TakeRecentRoom()
    {
        // The code, a bar, and when it was kept: ticks of universal time.
        var kept = Preferences.GetString(RecentRoomKey);
        ForgetRecentRoom();
        var bar = kept.IndexOf('|');
        if (bar <= 0 || !long.TryParse(kept.AsSpan(bar + 1), CultureInfo.InvariantCulture, out var ticks)) return null;
        var age = Clock.UtcNow.Ticks - ticks;
        if (age < 0 || age > RecentRoomAge.Ticks || Normalised(kept[..bar]) is not { } code) return null;
        return _rejoinTaken = code;
    }

    public static void ForgetRecentRoom()
    {
        if (!Preferences.Has(RecentRoomKey)) return;
        Preferences.Delete(RecentRoomKey);
        Preferences.Flush();
    }

    private static string? Normalised(string? code) => code?.Trim().ToUpperInvariant() is { Length: > 0 } known ? known : null;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetRecentRoom() => _pendingRejoin = _rejoinTaken = null;
}
