/*
 * Holds the rooms of the simulated service and leaves each decision about them to RoomRules.
 * Create, Join, Change and Remove pass the rules' answer to Keep, which stores the new room, tells
 * its members and returns what the caller may see. Rooms are stored whole, with code and inside
 * data, so whatever goes out passes through RoomRules.SeenBy first.
 */
using System.Text;

namespace Quellor.Contract;

/// <summary>Its rooms, the oldest first.</summary>
public sealed partial class SimulatedWorld
{
    public Answer<Room> Create(string player, NewRoom wanted)
    {
        var code = new string(_chance.GetItems<char>(RoomRules.CodeLetters, RoomRules.CodeLength));
        // The id is the code's six letters as 12 hex digits, then the room count and a random
        // number: ABCDEF with 3 rooms kept starts with 4142434445460003.
        return Keep(player, RoomRules.Open($"{Convert.ToHexStringLower(Encoding.ASCII.GetBytes(code))}{_rooms.Count:x4}{_chance.Next():x8}", code, player, wanted));
    }

    public Answer<Room> Join(string player, JoinRoom wanted)
    {
        var code = wanted.Code?.Trim().ToUpperInvariant();
        // An id wins over a code when both are given; codes are made of capitals, hence the upper
        // case above.
        var room = wanted.Id is { } id ? _rooms.GetValueOrDefault(id) : _rooms.Values.FirstOrDefault(one => one.Code == code);
        return room is null ? OnlineError.LobbyNotFound : Keep(player, RoomRules.Join(room, player, wanted.Own));
    }

    public Answer<Room> Read(string player, string id) => _rooms.TryGetValue(id, out var room) ? RoomRules.SeenBy(room, player) : OnlineError.LobbyNotFound;

    public Room[] Mine(string player) => [.. _rooms.Values.Where(room => RoomRules.IsIn(room, player)).Select(room => RoomRules.SeenBy(room, player))];

    public Room[] Find(string player, string k, string? st) =>
        [.. _rooms.Values.Where(room => RoomRules.IsFound(room, k, st)).Take(100).Select(room => RoomRules.SeenBy(room, player))];

    public Answer<Room> Change(string player, string id, RoomChange change) =>
        _rooms.TryGetValue(id, out var room) ? Keep(player, RoomRules.Change(room, player, change)) : OnlineError.LobbyNotFound;

    public Answer<Done> Remove(string by, string id, string player)
    {
        if (!_rooms.TryGetValue(id, out var room)) return OnlineError.LobbyNotFound;
        var left = Keep(by, RoomRules.Remove(room, by, player));
        if (!left.Ok) return left.Error;
        // He is no longer among the members that Keep has told, so he hears of it here.
        Tell(player, new OnlineEvent(Gone: id));
        return default(Done);
    }

    public Answer<Done> Delete(string player, string id)
    {
        if (!_rooms.TryGetValue(id, out var room)) return OnlineError.LobbyNotFound;
        if (room.Host != player) return OnlineError.Forbidden;
        _rooms.Remove(id);
        foreach (var member in room.Members) Tell(member.Player, new OnlineEvent(Gone: id));
        return default(Done);
    }

    /// <summary>Keeps what has become of a room, and tells its members when it is another.</summary>
    private Answer<Room> Keep(string player, Answer<Room> changed)
    {
        if (!changed.Ok) return changed;
        var room = changed.Value;
        // The rules hand back the very same room when nothing changed, as when a member joins
        // again without data of his own; then nobody is told.
        if (_rooms.GetValueOrDefault(room.Id) == room) return RoomRules.SeenBy(room, player);
        // The last one to leave takes the room with him.
        if (room.Members.Length == 0) _rooms.Remove(room.Id);
        else _rooms[room.Id] = room;
        foreach (var member in room.Members) Tell(member.Player, new OnlineEvent(RoomRules.SeenBy(room, member.Player)));
        return RoomRules.SeenBy(room, player);
    }
}
