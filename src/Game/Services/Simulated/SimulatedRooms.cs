/*
 * Passes one player's room calls to the shared world, which holds the rooms and applies its rules
 * when the line delivers the call. Changes come back as news through Hear, which raises Changed or
 * Gone.
 */
namespace Quellor;

internal sealed class SimulatedRooms(SimulatedWorld world, string player, SimulatedLine line) : IRooms
{
    /// <summary>
    /// Matches the news callback in SimulatedServices, which drops everything while the line is
    /// deaf.
    /// </summary>
    public bool HasEvents => !line.IsDeaf;

    public Signal<Room> Changed { get; } = new();

    public Signal<string> Gone { get; } = new();

    public Task<Answer<Room>> Create(NewRoom room) => line.Ask(() => world.Create(player, room));

    /// <summary>
    /// Join fills only the code and JoinById only the id; the other stays null in the request.
    /// </summary>
    public Task<Answer<Room>> Join(string code, Dictionary<string, string>? own) => line.Ask(() => world.Join(player, new JoinRoom(code, null, own)));

    public Task<Answer<Room>> JoinById(string id, Dictionary<string, string>? own) => line.Ask(() => world.Join(player, new JoinRoom(null, id, own)));

    public Task<Answer<Room>> Read(string id) => line.Ask(() => world.Read(player, id));

    public Task<Answer<Room[]>> Mine() => line.Ask<Room[]>(() => world.Mine(player));

    public Task<Answer<Room>> Change(string id, RoomChange change) => line.Ask(() => world.Change(player, id, change));

    public Task<Answer<Done>> Remove(string id, string whom) => line.Ask(() => world.Remove(player, id, whom));

    public Task<Answer<Done>> Delete(string id) => line.Ask(() => world.Delete(player, id));

    public Task<Answer<Room[]>> Find(string k, string? st) => line.Ask<Room[]>(() => world.Find(player, k, st));

    internal void Hear(OnlineEvent news)
    {
        // One piece of news can raise both signals, Changed first.
        if (news.Room is { } room) Changed.Raise(room);
        if (news.Gone is { } id) Gone.Raise(id);
    }
}
