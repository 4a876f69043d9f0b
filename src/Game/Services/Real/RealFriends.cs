/*
 * Sends friend requests as service calls and turns the shared event connection into the signals
 * Changed and Said. The constructor hooks both signals up. A successful Read begins the events,
 * and a NoService refusal ends them; other refusals leave them as they are.
 */
namespace Quellor;

internal sealed class RealFriends : IFriends
{
    private readonly ServiceCalls _calls;
    private readonly ServiceEvents _events;

    public RealFriends(ServiceCalls calls, ServiceEvents events)
    {
        (_calls, _events) = (calls, events);
        // HasEvents follows the connection, so a turn of it is told as a change and listeners know
        // to read again.
        events.Turned.ListenAlways(Changed.Raise);
        events.Heard.ListenAlways(news =>
        {
            // One piece of news may carry both, so neither check excludes the other.
            if (news.Friends) Changed.Raise();
            if (news.Message is { } message) Said.Raise(message.Player, message.Text);
        });
    }

    public bool HasEvents => _events.IsOpen;

    public Signal Changed { get; } = new();

    public Signal<string, string> Said { get; } = new();

    public async Task<Answer<Relations>> Read()
    {
        var all = await _calls.Get<Relations>("friends");
        if (all.Ok) _events.Begin();
        // The player has taken its address out of his settings.
        else if (all.Error == OnlineError.NoService) _events.End();
        return all;
    }

    /// <summary>
    /// Of the two fields one is filled and the other null, which tells a name from an id.
    /// </summary>
    public Task<Answer<Befriended>> AddByName(string name) => _calls.Post<Befriended>("friends", new NewFriend(name, null));

    public Task<Answer<Befriended>> Add(string player) => _calls.Post<Befriended>("friends", new NewFriend(null, player));

    /// <summary>
    /// A request is dropped by the same DELETE that ends a friendship.
    /// </summary>
    public Task<Answer<Done>> Decline(string player) => Remove(player);

    public Task<Answer<Done>> Remove(string player) => _calls.Delete($"friends/{Uri.EscapeDataString(player)}");

    public Task<Answer<Done>> Block(string player) => _calls.Put<Done>($"blocks/{Uri.EscapeDataString(player)}", null);

    public Task<Answer<Done>> Unblock(string player) => _calls.Delete($"blocks/{Uri.EscapeDataString(player)}");

    public Task<Answer<Done>> Show(bool online, string activity) => _calls.Put<Done>("presence", new Presence(online, activity));

    public Task<Answer<Done>> Send(string player, string text) => _calls.Post<Done>("messages", new FriendMessage(player, text));
}
