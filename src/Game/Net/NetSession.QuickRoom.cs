namespace Quellor;

/// <summary>A host who would rather go to somebody else's room.</summary>
public sealed partial class NetSession
{
    /// <summary>From now on nobody gets in. False when somebody is in already, or the host has gone on meanwhile: then it stays open.</summary>
    /// <param name="waits">Asked once it is closed: he still only waits there for somebody.</param>
    public async Task<bool> CloseIfEmpty(Func<bool> waits)
    {
        if (_room is not { } room) return false;
        var locked = await Wait.For(this, Meeting.Rooms.Change(room.Id, new RoomChange(Locked: true)), Patience);
        // He has left it meanwhile, and looks for nobody any more.
        if (_room?.Id != room.Id) return false;
        if (locked is { Ok: true, Value.Members.Length: 1 } && waits()) return true;
        SetLocked(room, "not_empty");
        return false;
    }
}
