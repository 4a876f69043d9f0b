namespace Quellor.Service;

/// <summary>A room is known by its code. Its id tells the code, too, so that nothing else must be looked up or kept.</summary>
public interface IRoom : IGrainWithStringKey
{
    /// <summary><see cref="OnlineError.Conflict"/>: the code is taken.</summary>
    Task<Outcome<Room>> Open(string host, [Immutable] NewRoom wanted);

    Task<Outcome<Room>> Read(string id, string player);

    /// <param name="id">Empty for whoever typed the code.</param>
    Task<Outcome<Room>> Join(string id, string player, [Immutable] Dictionary<string, string>? own);

    Task<Outcome<Room>> Change(string id, string player, [Immutable] RoomChange change);

    Task<Outcome<bool>> Remove(string id, string by, string player);

    Task<Outcome<bool>> Close(string id, string by);
}

public sealed class RoomState
{
    public Room? Room { get; set; }
}

/// <summary>
/// Keeps one room by the common rules. Members hear of each change after it is on disk, so nobody hears of what a restart would undo. Rooms that
/// anybody may find are cards: they live in memory only, for as long as their host gives signs of life.
/// </summary>
internal sealed class RoomGrain([PersistentState("room")] IPersistentState<RoomState> kept, ServiceClock clock) : AskedByName, IRoom
{
    /// <summary>How long a member may be without a socket.</summary>
    private static readonly TimeSpan Absence = TimeSpan.FromSeconds(90), Look = TimeSpan.FromSeconds(15);

    private TimeSpan _aliveAt;
    private IGrainTimer? _look;

    protected override bool IsNothing => Room is null;

    private Room? Room => kept.State.Room;

    private string Code => this.GetPrimaryKeyString();

    public override Task OnActivateAsync(CancellationToken stop)
    {
        if (Room is not null) Watch();
        return base.OnActivateAsync(stop);
    }

    public async Task<Outcome<Room>> Open(string host, NewRoom wanted)
    {
        if (Room is not null) return OnlineError.Conflict;
        var opened = await Keep(host, RoomRules.Open(RoomCodes.NewId(Code), Code, host, wanted), tell: false);
        if (opened.Ok) Watch();
        return opened;
    }

    public Task<Outcome<Room>> Read(string id, string player) => Task.FromResult(Is(id) ? RoomRules.SeenBy(Room!, player) : (Outcome<Room>)OnlineError.LobbyNotFound);

    /// <summary>The next look would close a room whose host has gone; whoever comes before it needn't knock there.</summary>
    public async Task<Outcome<Room>> Join(string id, string player, Dictionary<string, string>? own) =>
        Room is null || id.Length > 0 && !Is(id) || await IsAbsent(Room.Host) ? OnlineError.LobbyNotFound : await Keep(player, RoomRules.Join(Room, player, own));

    public async Task<Outcome<Room>> Change(string id, string player, RoomChange change)
    {
        if (!Is(id)) return OnlineError.LobbyNotFound;
        if (player == Room!.Host) _aliveAt = clock.Running;
        return await Keep(player, RoomRules.Change(Room, player, change));
    }

    public async Task<Outcome<bool>> Remove(string id, string by, string player)
    {
        if (!Is(id)) return OnlineError.LobbyNotFound;
        var left = RoomRules.Remove(Room!, by, player);
        if (!left.Ok) return left.Error;
        await Leave(left.Value, [player]);
        return true;
    }

    public async Task<Outcome<bool>> Close(string id, string by)
    {
        if (!Is(id)) return OnlineError.LobbyNotFound;
        if (by != Room!.Host) return OnlineError.Forbidden;
        await Leave(Room with { Members = [] }, Room.Members.Select(one => one.Player));
        return true;
    }

    private bool Is(string id) => Room?.Id == id;

    private async Task<bool> IsAbsent(string player) => await GrainFactory.GetGrain<IPlayer>(player).Silence() > Absence;

    private void Watch()
    {
        _aliveAt = clock.Running;
        _look ??= this.RegisterGrainTimer(ForgetAbsent, new GrainTimerCreationOptions(Look, Look) { KeepAlive = true });
    }

    private async Task ForgetAbsent()
    {
        if (Room is not { } room) return;
        if (!room.Private && clock.Running - _aliveAt > Cards.Life)
        {
            await Close(room.Id, room.Host);
            return;
        }

        var gone = new List<string>();
        foreach (var (player, _) in room.Members)
        {
            if (!await IsAbsent(player)) continue;
            gone.Add(player);
            room = RoomRules.Remove(room, player, player).Value;
        }

        if (gone.Count > 0) await Leave(room, gone);
    }

    private async Task Leave(Room left, IEnumerable<string> players)
    {
        if (left.Members.Length > 0) await Keep(left.Host, left);
        else
        {
            if (!left.Private) await GrainFactory.GetGrain<ICards>(Cards.KeyOf(left)).Remove(Code);
            if (kept.RecordExists) await kept.ClearStateAsync();
            kept.State = new RoomState();
            _look?.Dispose();
            _look = null;
            DeactivateOnIdle();
        }

        foreach (var player in players)
        {
            var grain = GrainFactory.GetGrain<IPlayer>(player);
            await grain.Leave(left.Id);
            await grain.Tell(new OnlineEvent(Gone: left.Id));
        }
    }

    private async Task<Outcome<Room>> Keep(string player, Answer<Room> changed, bool tell = true)
    {
        if (!changed.Ok) return changed.Error;
        var room = changed.Value;
        if (room == Room)
        {
            // The list forgets what nobody has looked at for long. Whoever is still there stands on it all the same.
            if (!room.Private) await GrainFactory.GetGrain<ICards>(Cards.KeyOf(room)).Show(Code, room);
            return RoomRules.SeenBy(room, player);
        }

        var before = Room;
        kept.State = new RoomState { Room = room };
        try
        {
            if (room.Private) await kept.WriteStateAsync();
            else
            {
                if (before is not null && Cards.KeyOf(before) != Cards.KeyOf(room)) await GrainFactory.GetGrain<ICards>(Cards.KeyOf(before)).Remove(Code);
                await GrainFactory.GetGrain<ICards>(Cards.KeyOf(room)).Show(Code, room);
            }
        }
        catch
        {
            // What couldn't be written hasn't happened.
            kept.State = new RoomState { Room = before };
            throw;
        }

        if (!tell) return room;
        foreach (var member in room.Members) await GrainFactory.GetGrain<IPlayer>(member.Player).Tell(new OnlineEvent(RoomRules.SeenBy(room, member.Player)));
        return RoomRules.SeenBy(room, player);
    }
}
