/*
 * Answers one player's calls about friends, presence and messages by passing them to the shared
 * world when the line delivers them. The world keeps the relations, and only two signals live
 * here. News from the world comes back through Hear, which raises them.
 */
namespace Quellor;

internal sealed class SimulatedFriends(SimulatedWorld world, string player, SimulatedLine line) : IFriends
{
    public bool HasEvents => true;

    public Signal Changed { get; } = new();

    public Signal<string, string> Said { get; } = new();

    public Task<Answer<Relations>> Read() => line.Ask<Relations>(() => world.RelationsOf(player));

    public Task<Answer<Befriended>> AddByName(string name) => line.Ask(() => world.AskByName(player, name));

    public Task<Answer<Befriended>> Add(string other) => line.Ask(() => world.Ask(player, other));

    /// <summary>
    /// A request is turned down by the same Drop that ends a friendship.
    /// </summary>
    public Task<Answer<Done>> Decline(string other) => Remove(other);

    public Task<Answer<Done>> Remove(string other) => line.Ask(() => world.Drop(player, other));

    public Task<Answer<Done>> Block(string other) => line.Ask(() => world.Block(player, other));

    public Task<Answer<Done>> Unblock(string other) => line.Ask(() => world.Unblock(player, other));

    public Task<Answer<Done>> Show(bool online, string activity) => line.Ask<Done>(() =>
    {
        // The clock is read on arrival, so the stamp is later than the call by the line's Delay.
        world.Show(player, new Presence(online, activity), new DateTimeOffset(Clock.UtcNow, TimeSpan.Zero).ToUnixTimeSeconds());
        return default(Done);
    });

    public Task<Answer<Done>> Send(string other, string text) => line.Ask(() => world.Say(player, other, text));

    internal void Hear(OnlineEvent news)
    {
        if (news.Friends) Changed.Raise();
        if (news.Message is { } message) Said.Raise(message.Player, message.Text);
    }
}
