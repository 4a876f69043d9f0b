using System.Text;

namespace Quellor;

/// <summary>
/// Watches one online session from its start to its stop, and then says in one line how it ended: who asked for it, what the room and the network were like,
/// and what had happened last.
/// </summary>
public static class NetStopDiag
{
    private const int RecentMax = 5;
    private const double LateLogSeconds = 15, TransportBlame = 5;

    private static readonly Queue<(string Event, double At)> Last = new();

    private static bool _active;
    private static string _kind = "-";
    private static OnlineServices _meeting = Online.All;
    private static string? _ourStop;
    private static string? _room;
    private static (bool Member, int Players, bool HostMe) _facts;
    private static double _transportFailAt = -1, _lateUntil = -1, _nextReach;
    private static NetworkReach _reach;

    /// <summary>Also for a while after somebody else ended it, as what the service says then may explain it.</summary>
    private static bool Logging => _active || Clock.RealTime < _lateUntil;

    /// <param name="kind">"online-host", "online-client" or "online-client-relay".</param>
    /// <param name="room">Null when only the relay led there.</param>
    /// <param name="meeting">Where the players meet: a guest may be at his friend's service.</param>
    public static void Begin(string kind, Room? room, OnlineServices meeting)
    {
        _meeting = meeting;
        (_active, _kind, _room, _ourStop) = (true, kind, room?.Id, null);
        (_transportFailAt, _lateUntil, _reach, _nextReach) = (-1, -1, Device.Profile.Network, Clock.RealTime + 1);
        _facts = room is null ? default : FactsOf(room);
        Last.Clear();
        meeting.Rooms.Changed.ListenAlways(RoomChanged);
        meeting.Rooms.Gone.ListenAlways(RoomGone);
        meeting.Accounts.SignedOut.ListenAlways(SignedOut);
    }

    /// <summary>The coming stop is this program's own doing.</summary>
    public static void Ours(string why)
    {
        if (_active) _ourStop = why.Length > 0 ? why : "ours";
    }

    public static void PeerJoined(ulong client) => Say(_active, "PEER_JOIN", $"id={client}");

    public static void PeerLeft(ulong client, string reason, bool inMatch) =>
        Say(_active, "PEER_LEFT", $"id={client} reason={NetDiag.Quote(reason)} match={NetDiag.Flag(inMatch)}");

    public static void TransportFailure(bool server)
    {
        if (_active) _transportFailAt = Clock.RealTime;
        Say(_active, "TRANSPORT_FAILURE", $"server={NetDiag.Flag(server)} reach={Device.Profile.Network}");
    }

    public static void App(string what, bool on) => Say(_active, "APP", $"{what}={NetDiag.Flag(on)}");

    public static void Tick()
    {
        if (!_active || Clock.RealTime < _nextReach) return;
        _nextReach = Clock.RealTime + 1;
        if (Device.Profile.Network == _reach) return;
        _reach = Device.Profile.Network;
        Log("NET_REACH", $"now={_reach}");
    }

    public static void Stopped(bool host, string reason, bool inMatch, bool relayLost)
    {
        if (_active)
        {
            var by = _ourStop ?? (_transportFailAt >= 0 && Clock.RealTime - _transportFailAt < TransportBlame ? "net_transport" : "external");
            var line = new StringBuilder(260);
            line.Append($"host={NetDiag.Flag(host)} kind={_kind} by={by} match={NetDiag.Flag(inMatch)} relay_lost={NetDiag.Flag(relayLost)}");
            if (!host) line.Append($" reason={NetDiag.Quote(reason)}");
            line.Append(_room is null ? " room=none" : $" member={NetDiag.Flag(_facts.Member)} players={_facts.Players} host_me={NetDiag.Flag(_facts.HostMe)}");
            line.Append($" auth={(_meeting.Accounts.Player.Length > 0 ? "in" : "out")} reach={Device.Profile.Network} recent=\"{Recent()}\"");
            Quellor.Engine.Log.Info($"{NetDiag.Tag}ev=NET_STOP {line}");
            _lateUntil = by == "external" ? Clock.RealTime + LateLogSeconds : -1;
        }

        (_active, _ourStop) = (false, null);
    }

    /// <summary>Notes the event, so that the last line can tell what came before.</summary>
    public static void Log(string what, string detail = "")
    {
        if (Last.Count == RecentMax) Last.Dequeue();
        Last.Enqueue((what, Clock.RealTime));
        Quellor.Engine.Log.Info($"{NetDiag.Tag}ev={what}{(detail.Length > 0 ? " " : "")}{detail}");
    }

    private static void Say(bool now, string what, string detail)
    {
        if (now) Log(what, detail);
    }

    private static string Recent() => Last.Count == 0 ? "-" : string.Join(",", Last.Select(each => $"{each.Event}@-{NetDiag.Seconds(Clock.RealTime - each.At)}s"));

    private static void RoomChanged(Room room)
    {
        if (room.Id != _room || FactsOf(room) is var facts && facts == _facts) return;
        _facts = facts;
        Say(Logging, "LOBBY", $"member={NetDiag.Flag(facts.Member)} players={facts.Players} host_me={NetDiag.Flag(facts.HostMe)}");
    }

    private static void RoomGone(string id)
    {
        if (id == _room) Say(Logging, "SESSION_REMOVED", "");
    }

    private static void SignedOut() => Say(Logging, "AUTH", "what=SIGNED_OUT");

    private static (bool Member, int Players, bool HostMe) FactsOf(Room room)
    {
        var me = _meeting.Accounts.Player;
        return (RoomRules.IsIn(room, me), room.Members.Length, room.Host == me);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Last.Clear();
        (_active, _kind, _ourStop, _room, _facts, _meeting) = (false, "-", null, null, default, Online.All);
        (_transportFailAt, _lateUntil, _nextReach, _reach) = (-1, -1, 0, default);
    }
}
