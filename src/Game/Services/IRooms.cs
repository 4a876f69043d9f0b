namespace Quellor;

/// <summary>
/// Rooms by code, and the cards by which players find one another. A room brings players together and knows nothing of their match, which goes on
/// when the room is lost. The way to the host's relay stands in <see cref="Room.Inside"/>.
/// </summary>
public interface IRooms
{
    /// <summary>Changes are told as they happen. While this is false, whoever cares reads the room now and then.</summary>
    bool HasEvents { get; }

    /// <summary>A room that the player is in, as it is now. Also what he has changed himself.</summary>
    Signal<Room> Changed { get; }

    /// <summary>The id of a room that is no more, or that he was put out of.</summary>
    Signal<string> Gone { get; }

    Task<Answer<Room>> Create(NewRoom room);

    /// <summary>By its code, as typed. Who is in already is told the room.</summary>
    /// <param name="own">What the player says of himself to the others.</param>
    Task<Answer<Room>> Join(string code, Dictionary<string, string>? own = null);

    Task<Answer<Room>> JoinById(string id, Dictionary<string, string>? own = null);

    Task<Answer<Room>> Read(string id);

    /// <summary>All that the player is in, his own card among them.</summary>
    Task<Answer<Room[]>> Mine();

    Task<Answer<Room>> Change(string id, RoomChange change);

    /// <summary>The host may remove anybody, others themselves.</summary>
    Task<Answer<Done>> Remove(string id, string player);

    Task<Answer<Done>> Delete(string id);

    /// <summary>Up to 100 rooms that aren't private, the oldest first, whose data has this "k" and, if given, this "st".</summary>
    Task<Answer<Room[]>> Find(string k, string? st = null);
}
