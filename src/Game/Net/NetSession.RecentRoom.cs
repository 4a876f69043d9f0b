using System.Globalization;

namespace Quellor;

/// <summary>The room to come back to: chosen from a notice, or left by a run of the game that ended badly.</summary>
public sealed partial class NetSession
{
    private const string RecentRoomKey = "quellor.coop.lastroom", RecentRelayKey = "quellor.coop.lastrelay";

    private static readonly TimeSpan RecentRoomAge = TimeSpan.FromMinutes(10);

    private double _rememberAt;

    /// <summary>How this guest has found his host.</summary>
    private (string Relay, string Host, ServiceAddress? Service) _wayHere;

    private static string? _pendingRejoin;
    private static string? _rejoinTaken;

    /// <summary>There is a room that the player may want to go back to.</summary>
    public static bool HasWayBack => _pendingRejoin is not null || KeptRoom is not null;

    private static string? KeptRoom => Preferences.GetString(RecentRoomKey).Split('|') is [var code, var at] && IsRecent(at) ? Normalised(code) : null;

    /// <summary>The code that the player chose to rejoin, once.</summary>
    public static string? TakeRejoinCode()
    {
        var code = _pendingRejoin;
        _pendingRejoin = null;
        _rejoinTaken = Normalised(code);
        return code;
    }

    /// <summary>The code of a room that this player was in up to ten minutes ago, once; or null.</summary>
    public static string? TakeRecentRoom()
    {
        var room = KeptRoom;
        ForgetRecentRoom();
        return room is null ? null : _rejoinTaken = room;
    }

    /// <summary>While somebody plays it is written again and again, so the ten minutes begin when he is cut off.</summary>
    private void RememberRoom()
    {
        var (code, now) = (_link.Invite, Clock.UtcNow.Ticks.ToString(CultureInfo.InvariantCulture));
        Preferences.Set(RecentRoomKey, $"{code}|{now}");
        Preferences.Set(RecentRelayKey, $"{code}|{_wayHere.Relay}|{_wayHere.Host}|{now}|{_wayHere.Service}");
        Preferences.Flush();
    }

    /// <summary>The host's place at the relay, as it was when we were last in this room.</summary>
    private static string? KeptRelayFor(string code) => KeptWayTo(code)?.Relay;

    private static ServiceAddress? KeptServiceFor(string code) => KeptWayTo(code)?.Service;

    private static (string Relay, string Host, ServiceAddress? Service)? KeptWayTo(string code) =>
        Preferences.GetString(RecentRelayKey).Split('|') is [var room, var relay, var host, var at, var service] && room == code && IsRecent(at) ? (relay, host, ServiceAddress.Parse(service)) : null;

    /// <summary>The player was in this room up to ten minutes ago, and finds back without being told where it is.</summary>
    public static bool KnowsWayTo(string code) => KeptWayTo(code) is not null;

    /// <param name="at">Ticks of universal time.</param>
    private static bool IsRecent(string at) => long.TryParse(at, CultureInfo.InvariantCulture, out var ticks) && Clock.UtcNow.Ticks - ticks is var age && age >= 0 && age <= RecentRoomAge.Ticks;

    private void RememberTick()
    {
        if (Kind != SessionKind.OnlineClient || !InMatch || !_clientConnected) return;
        if (GameSession.I.Live() is { IsDecided: true })
        {
            // Nobody goes back to a match that is over. The next one counts at once.
            _rememberAt = 0;
            ForgetRecentRoom();
            return;
        }

        if (Clock.RealTime < _rememberAt) return;
        _rememberAt = Clock.RealTime + 20;
        RememberRoom();
    }

    public static void ForgetRecentRoom() => Preferences.Forget(RecentRoomKey);

    private static string? Normalised(string? code) => code?.Trim().ToUpperInvariant() is { Length: > 0 } known ? known : null;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetRecentRoom() => _pendingRejoin = _rejoinTaken = null;
}
