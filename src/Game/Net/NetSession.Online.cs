using System.Net;

namespace Quellor;

/// <summary>
/// Rooms by code, wherever the players are. A room brings them together and tells the way to the host's place at the relay; the match itself needs that
/// relay only. Every step that comes back late finds another <see cref="_lobbyGen"/> and gives up.
/// </summary>
public sealed partial class NetSession
{
    /// <summary>What members of a room read in it.</summary>
    private const string RelayKey = "net";

    private const float Patience = 15f, CleanUpPatience = 4f, LongestAttempt = 60f, LockAgainAfter = 5f;
    private const string Connecting = "CONNECTING", Rejoining = "REJOINING", Reconnecting = "RECONNECTING";

    private Room? _room;

    /// <summary>Or the name of the host's machine: what no log may hold.</summary>
    private string _roomCode = "";

    private bool _lockedAtGameOver;

    /// <summary>This join leads back into a match.</summary>
    private bool _rejoins;

    /// <summary>Its room is gone, or doesn't answer: the host's place at the relay is known from last time.</summary>
    private bool _goesByRelay;

    /// <summary>A friend's service, for the meeting with him only; null at the player's own.</summary>
    private OnlineServices? _visited;

    /// <summary>Where both players are known.</summary>
    internal OnlineServices Meeting => _visited ?? Online.All;

    /// <summary>Under it a room says to its host alone on which of his machines it is.</summary>
    private string MachineKey => RoomRules.OnlyFor + Meeting.Accounts.Player;

    public string OnlineRoomId => _room?.Id ?? "";

    /// <summary>The service knew the room that the player wanted to join last, whatever kept him out of it.</summary>
    public bool FoundRoom { get; private set; }

    /// <summary>Opens a private room for two and returns its code. Null when it didn't come to that; the status says why.</summary>
    public async Task<string?> HostOnline()
    {
        if (Begin(Connecting) is not { } gen) return null;
        MeetAt(null);
        HostError = OnlineError.None;
        var error = await Wait.For(this, Host(gen), LongestAttempt);
        if (gen != _lobbyGen) return null;
        Busy = false;
        if (error == OnlineError.None) return JoinCode;
        // A room that is still on its way is left again when it arrives.
        _lobbyGen++;
        HostError = error;
        SetStatus(JoinRecovery.HostLine(error));
        return null;
    }

    /// <summary>At which the relay didn't answer last, while its service did.</summary>
    public string ClosedPort { get; private set; } = "";

    /// <summary>Why the last room couldn't be opened.</summary>
    public OnlineError HostError { get; private set; } = OnlineError.None;

    /// <summary>Joins the room with this code, as typed. False when it didn't come to that; the status says why.</summary>
    /// <param name="at">The service that has the room; null for the player's own, and for whoever goes back.</param>
    /// <param name="waits">While the host reads the report of his last match, he waits outside for the next one. That is joining, too.</param>
    public async Task<bool> JoinOnline(string code, ServiceAddress? at = null, bool waits = false)
    {
        if (Normalised(code) is not { } typed) return false;
        _roomCode = typed;
        if (Begin($"JOINING {typed}") is not { } gen) return false;
        MeetAt(at ?? KeptServiceFor(typed));
        FoundRoom = false;
        (_rejoins, _rejoinTaken, _goesByRelay) = (_rejoinTaken == typed, null, false);
        // Whoever has been there finds the way quickly, or it is gone.
        var (knowsWay, began) = (_rejoins || KeptRelayFor(typed) is not null, Clock.RealTime);
        for (var attempt = 0; ; attempt++)
        {
            // The second try has what the first one left.
            var left = knowsWay ? (float)(began + CoopFix2Rules.RejoinStageCapSeconds - Clock.RealTime) : LongestAttempt;
            var error = await Wait.For(this, Join(typed, knowsWay, gen), left);
            if (gen != _lobbyGen) return false;
            if (error == OnlineError.None)
            {
                Busy = false;
                if (knowsWay) NoteRejoin("ok");
                return true;
            }

            // A room without a way to its host is no match any more.
            if (error == OnlineError.RelayGone) error = OnlineError.LobbyNotFound;
            // What is still on its way from this attempt leaves again when it arrives.
            gen = ++_lobbyGen;
            var fail = JoinRecovery.Classify(error);
            Log.Info($"{Diag}ev=JOIN_FAIL attempt={attempt + 1} kind={fail} err={error}");
            if (waits && fail == JoinFail.Locked)
            {
                Busy = false;
                WaitOutside(() => _ = JoinOnline(typed, at, waits));
                return true;
            }

            var tooLate = CoopFix2Rules.StageTimedOut(knowsWay, Clock.RealTime - began);
            if (tooLate || !JoinRecovery.ShouldRetry(fail, attempt) || error == OnlineError.NoService)
            {
                Busy = false;
                if (fail is JoinFail.Transient or JoinFail.Offline && HoldsOutOutside) return true;
                _knock = null;
                if (tooLate) Log.Info($"{Diag}ev=JOIN_STAGE result=cap s={NetDiag.Seconds(Clock.RealTime - began)} relay={NetDiag.Flag(_goesByRelay)}");
                if (knowsWay) NoteRejoin("fail", $" kind={fail}");
                if (fail == JoinFail.NotFound) ForgetRecentRoom();
                SetStatus(tooLate ? CoopFix2Rules.StageCapLine : JoinRecovery.FailLine(error, _rejoins));
                return false;
            }

            Log.Info($"{Diag}ev=JOIN_RETRY kind={fail} in_ms={JoinRecovery.RetryDelayMs}");
            SetStatus(JoinRecovery.RetryLine);
            await Wait.RealSeconds(this, JoinRecovery.RetryDelayMs / 1000f);
            if (gen != _lobbyGen) return false;
        }
    }

    /// <summary>How the way back into a match went.</summary>
    private void NoteRejoin(string result, string why = "") => NetStopDiag.Log("REJOIN", $"path={(_goesByRelay ? "relay" : "room")} result={result}{why}");

    private static string OnlineLine(string code) => $"ONLINE  ·  {code}";

    private void MeetAt(ServiceAddress? service)
    {
        RealServices.EndVisit();
        _visited = service is null || service == RealServices.Place?.Known ? null : RealServices.Visit(service);
    }

    /// <summary>The number of this attempt; null while another one runs.</summary>
    private int? Begin(string status)
    {
        if (Busy || StillStopping(EnsureNetworkManager())) return null;
        Fresh();
        Busy = true;
        SetStatus(status);
        return ++_lobbyGen;
    }

    private async Task<OnlineError> Host(int gen)
    {
        var account = await Wait.For(this, Meeting.Accounts.SignIn(), Patience);
        // Whoever comes back to a menu that was left open may have played on another machine. From a room, the game couldn't begin anew with that any more.
        while (CloudSync.LooksElsewhere) await Wait.Frame(this);
        if (!account.Ok || gen != _lobbyGen) return account.Error;
        await Wait.For(this, LeaveOldRooms(null), CleanUpPatience);
        var choice = await Wait.For(this, RelayRegionPick.ChooseAsync(), Patience);
        if (gen != _lobbyGen) return OnlineError.RequestTimedOut;
        var (region, retried) = (choice.Region, false);
        var place = await Wait.For(this, Meeting.Relay.Host(region), Patience);
        if (!place.Ok && !string.IsNullOrEmpty(region) && gen == _lobbyGen)
        {
            RelayRegionPick.NoteRetry(region, place.Error);
            (region, retried) = (null, true);
            place = await Wait.For(this, Meeting.Relay.Host(null), Patience);
        }

        if (!place.Ok || gen != _lobbyGen) return place.Error;
        if (await Wait.For(this, WayTo(place.Value), Patience) is not { } relay) return OnlineError.NetworkError;
        // A code that leads nowhere is worse than none.
        var reached = await Wait.For(this, Meeting.Relay.Reach(place.Value), Patience);
        if (!reached.Ok && !string.IsNullOrEmpty(region) && gen == _lobbyGen)
        {
            // Of a service's machines, the nearest may have failed since it was measured. Whichever answers now has a relay of its own.
            RelayRegionPick.NoteRetry(region, reached.Error);
            var other = await Wait.For(this, Meeting.Relay.Host(null), Patience);
            if (other.Ok && other.Value.Region != place.Value.Region && await Wait.For(this, WayTo(other.Value), Patience) is { } way)
            {
                (region, retried, place, relay) = (null, true, other, way);
                reached = await Wait.For(this, Meeting.Relay.Reach(place.Value), Patience);
            }
        }

        if (!reached.Ok) return NoteClosed(place.Value, reached.Error);
        var inside = new Dictionary<string, string> { [RelayKey] = place.Value.Code, [RelayRegionPick.PropKey] = place.Value.Region, [MachineKey] = Meeting.Accounts.Device };
        var room = await Wait.For(this, Meeting.Rooms.Create(new NewRoom(2, Private: true, [], inside)), Patience);
        if (!room.Ok) return room.Error;
        if (gen != _lobbyGen)
        {
            LeaveQuietly(room.Value);
            return OnlineError.RequestTimedOut;
        }

        // Whoever answers as a service may say anything, and no friend could be told of a room without a code.
        if (room.Value.Code is not { Length: > 0 } code)
        {
            LeaveQuietly(room.Value);
            return OnlineError.ServiceUnavailable;
        }

        RelayRegionPick.NoteHosted(region, retried);
        _roomCode = code;
        if (!Start(new RelayLink(code, place.Value, relay, Meeting.Accounts.Player), SessionKind.OnlineHost, OnlineLine(code), "COULDN'T OPEN LOBBY"))
        {
            LeaveQuietly(room.Value);
            return OnlineError.NetworkError;
        }

        WatchRoom(room.Value);
        NetStopDiag.Begin("online-host", _room, Meeting);
        return OnlineError.None;
    }

    private async Task<OnlineError> Join(string code, bool knowsWay, int gen)
    {
        var account = await Wait.For(this, Meeting.Accounts.SignIn(), Patience);
        while (CloudSync.LooksElsewhere) await Wait.Frame(this);
        if (!account.Ok || gen != _lobbyGen) return account.Error;
        await Wait.For(this, LeaveOldRooms(code), CleanUpPatience);
        if (gen != _lobbyGen) return OnlineError.RequestTimedOut;
        var room = await Wait.For(this, Meeting.Rooms.Join(code), Patience);
        if (gen != _lobbyGen)
        {
            if (room.Ok) LeaveQuietly(room.Value);
            return room.Error;
        }

        FoundRoom |= room.Ok;
        // Read once: it lasts ten minutes, which may be over before the relay has answered.
        var kept = KeptWayTo(code);
        // He hosts it on another machine, and leaving it would close it there.
        if (room.Ok && room.Value.Host == account.Value.Player && kept is null) return OnlineError.Yourself;

        // The room may be gone while its host still plays: his place at the relay is known from last time.
        var wayThere = room.Ok ? room.Value.Inside?.GetValueOrDefault(RelayKey) : room.Error == OnlineError.LobbyNotFound ? kept?.Relay : null;
        if (string.IsNullOrEmpty(wayThere)) return room.Ok ? OnlineError.RelayGone : room.Error;
        _goesByRelay = !room.Ok;
        // Whoever waits outside would knock at an empty house for a minute.
        if (_goesByRelay && WaitsForNextMatch && (await Wait.For(this, Meeting.Relay.Probe(wayThere), Patience)).Error == OnlineError.RelayGone) return room.Error;
        if (_goesByRelay) SetStatus(Reconnecting);
        var place = await Wait.For(this, Meeting.Relay.Join(wayThere), Patience);
        var relay = place.Ok ? await Wait.For(this, WayTo(place.Value), Patience) : null;
        var reached = relay is null ? OnlineError.NetworkError : await Wait.For(this, Meeting.Relay.Reach(place.Value), Patience);
        if (relay is null || !reached.Ok || gen != _lobbyGen)
        {
            if (room.Ok) LeaveQuietly(room.Value);
            return place.Ok ? NoteClosed(place.Value, reached.Error) : place.Error;
        }

        // While he was cut off, his room may have been passed on.
        var host = kept is { } known && known.Relay == wayThere ? known.Host : room.Value.Host;
        if (!Start(new RelayLink(code, place.Value, relay, host, knowsWay), SessionKind.OnlineClient, _goesByRelay ? Reconnecting : knowsWay ? Rejoining : Connecting, JoinRecovery.OtherLine)) return OnlineError.NetworkError;
        if (room.Ok) RelayRegionPick.NoteJoined(room.Value);
        if (room.Ok) WatchRoom(room.Value);
        NetStopDiag.Begin(room.Ok ? "online-client" : "online-client-relay", _room, Meeting);
        _wayHere = (wayThere, host, RealServices.Visited);
        RememberRoom();
        return OnlineError.None;
    }

    private static Task<IPEndPoint?> WayTo(RelayPlace place) => place.IsSound ? RelayProbe.TryResolve(place.Address) : Task.FromResult<IPEndPoint?>(null);

    private OnlineError NoteClosed(RelayPlace place, OnlineError why)
    {
        if (why == OnlineError.RelayClosed) ClosedPort = place.Address[(place.Address.LastIndexOf(':') + 1)..];
        return why;
    }

    /// <summary>Whoever is still counted as a member elsewhere leaves there first. His card, by which friends find him, stays.</summary>
    private async Task<bool> LeaveOldRooms(string? keep)
    {
        var mine = await Wait.For(this, Meeting.Rooms.Mine(), CleanUpPatience);
        if (!mine.Ok) return false;
        foreach (var room in mine.Value)
            if (room.Private && room.Code != keep && !IsElsewhere(room)) LeaveQuietly(room);
        return true;
    }

    /// <summary>Hosted on another machine of his, maybe by somebody else in his house. Two that closed each other's rooms would never come to an end.</summary>
    private bool IsElsewhere(Room room) => room.Inside?.GetValueOrDefault(MachineKey) is { } machine && machine != Meeting.Accounts.Device;

    /// <summary>Nobody waits for it. The service forgets by itself whoever it doesn't hear of.</summary>
    private void LeaveQuietly(Room room)
    {
        var player = Meeting.Accounts.Player;
        _ = room.Host == player ? Meeting.Rooms.Delete(room.Id) : Meeting.Rooms.Remove(room.Id, player);
    }

    /// <summary>Nobody new gets into a match that is over; with the next one the room opens again.</summary>
    public void LockRoomAtGameOver()
    {
        if (!CoopFix2Rules.LockRoomAtGameOver(Kind == SessionKind.OnlineHost, RelayLost) || _room is not { } room) return;
        _lockedAtGameOver = true;
        SetLocked(room, "game_over");
    }

    public void UnlockRoomForNewMatch()
    {
        if (!CoopFix2Rules.UnlockForNewMatch(_lockedAtGameOver, RelayLost) || _room is not { } room) return;
        _lockedAtGameOver = false;
        SetLocked(room, "new_match");
    }

    /// <summary>Until the service has it: a room that stays locked tells a partner who comes back that the match is over.</summary>
    private async void SetLocked(Room room, string why)
    {
        while (_room?.Id == room.Id)
        {
            var locked = _lockedAtGameOver;
            var changed = await Wait.For(this, Meeting.Rooms.Change(room.Id, new RoomChange(Locked: locked)), Patience);
            Log.Info($"{Diag}ev=ROOM_LOCK locked={NetDiag.Flag(locked)} why={why}{(changed.Ok ? "" : $" err={changed.Error}")}");
            // The next match may have begun meanwhile, and its word been overtaken by this one.
            if (changed.Ok ? locked == _lockedAtGameOver : JoinRecovery.Classify(changed.Error) is not (JoinFail.Transient or JoinFail.Offline)) return;
            if (!changed.Ok) await Wait.RealSeconds(this, LockAgainAfter);
        }
    }

    private void ForgetRoom()
    {
        if (_room is { } room) LeaveQuietly(room);
        (_room, _lockedAtGameOver, RelayLost, RoomLost, _partnerSeenAt) = (null, false, false, false, null);
        ForgetPlaces();
        RealServices.EndVisit();
    }
}
