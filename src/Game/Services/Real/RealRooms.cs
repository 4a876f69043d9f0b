/*
 * Maps room requests to service calls and raises what the shared events report as Changed and
 * Gone. Create, Join and JoinById pass through Inside, which begins the events once the player is
 * in a room; the other requests leave the connection alone. Ids and search values are escaped by
 * Path before they go into an address.
 */
namespace Quellor;

internal sealed class RealRooms : IRooms
{
    private readonly ServiceCalls _calls;
    private readonly ServiceEvents _events;

    public RealRooms(ServiceCalls calls, ServiceEvents events)
    {
        (_calls, _events) = (calls, events);
        events.Heard.ListenAlways(news =>
        {
            // News may carry a room, an id or both; a changed room is told before one that is
            // gone.
            if (news.Room is { } room) Changed.Raise(room);
            if (news.Gone is { } id) Gone.Raise(id);
        });
    }

    public bool HasEvents => _events.IsOpen;

    public Signal<Room> Changed { get; } = new();

    public Signal<string> Gone { get; } = new();

    public Task<Answer<Room>> Create(NewRoom room) => Inside(_calls.Post<Room>("rooms", room));

    /// <summary>
    /// Joining by code and by id share one request, in which the unused field is null.
    /// </summary>
    public Task<Answer<Room>> Join(string code, Dictionary<string, string>? own) => Inside(_calls.Post<Room>("rooms/join", new JoinRoom(code, null, own)));

    public Task<Answer<Room>> JoinById(string id, Dictionary<string, string>? own) => Inside(_calls.Post<Room>("rooms/join", new JoinRoom(null, id, own)));

    public Task<Answer<Room>> Read(string id) => _calls.Get<Room>($"rooms/{Path(id)}");

    public Task<Answer<Room[]>> Mine() => _calls.Get<Room[]>("rooms/mine");

    public Task<Answer<Room>> Change(string id, RoomChange change) => _calls.Patch<Room>($"rooms/{Path(id)}", change);

    public Task<Answer<Done>> Remove(string id, string player) => _calls.Delete($"rooms/{Path(id)}/members/{Path(player)}");

    public Task<Answer<Done>> Delete(string id) => _calls.Delete($"rooms/{Path(id)}");

    /// <summary>
    /// Without st the parameter is left out, not sent empty: k "a" gives rooms?k=a, and with st "b"
    /// it gives rooms?k=a&amp;st=b.
    /// </summary>
    public Task<Answer<Room[]>> Find(string k, string? st) => _calls.Get<Room[]>($"rooms?k={Path(k)}{(st is null ? "" : $"&st={Path(st)}")}");

    private static string Path(string text) => Uri.EscapeDataString(text);

    /// <summary>Whoever is in a room wants to hear of it; it is also how the service knows that he is still there.</summary>
    private async Task<Answer<Room>> Inside(Task<Answer<Room>> room)
    {
        // The request is already under way when it is handed in; a refusal is passed on and begins
        // nothing.
        var answer = await room;
        if (answer.Ok) _events.Begin();
        return answer;
    }
}
