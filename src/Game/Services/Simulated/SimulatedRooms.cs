namespace Quellor;

internal sealed class SimulatedRooms : IRooms
{
    private readonly SimulatedWorld _world;
    private readonly string _player;
    private readonly SimulatedLine _line;

    public SimulatedRooms(SimulatedWorld world, string player, SimulatedLine line)
    {
        (_world, _player, _line) = (world, player, line);
        world.Watch(player, news => line.Later(() => Hear(news)));
    }

    public bool HasEvents => true;

    public Signal<Room> Changed { get; } = new();

    public Signal<string> Gone { get; } = new();

    public Task<Answer<Room>> Create(NewRoom room) => _line.Ask(() => _world.Create(_player, room));

    public Task<Answer<Room>> Join(string code, Dictionary<string, string>? own) => _line.Ask(() => _world.Join(_player, new JoinRoom(code, null, own)));

    public Task<Answer<Room>> JoinById(string id, Dictionary<string, string>? own) => _line.Ask(() => _world.Join(_player, new JoinRoom(null, id, own)));

    public Task<Answer<Room>> Read(string id) => _line.Ask(() => _world.Read(_player, id));

    public Task<Answer<Room[]>> Mine() => _line.Ask<Room[]>(() => _world.Mine(_player));

    public Task<Answer<Room>> Change(string id, RoomChange change) => _line.Ask(() => _world.Change(_player, id, change));

    public Task<Answer<Done>> Remove(string id, string player) => _line.Ask(() => _world.Remove(_player, id, player));

    public Task<Answer<Done>> Delete(string id) => _line.Ask(() => _world.Delete(_player, id));

    public Task<Answer<Room[]>> Find(string k, string? st) => _line.Ask<Room[]>(() => _world.Find(_player, k, st));

    private void Hear(OnlineEvent news)
    {
        if (news.Room is { } room) Changed.Raise(room);
        if (news.Gone is { } id) Gone.Raise(id);
    }
}
