namespace Quellor;

/// <summary>Friends, their requests, who is blocked, and what they tell one another.</summary>
public interface IFriends
{
    /// <summary>News arrive as they happen. When this becomes true again, something may have been missed.</summary>
    bool HasEvents { get; }

    /// <summary>The lists or somebody's presence are no longer what was read, or <see cref="HasEvents"/> has changed.</summary>
    Signal Changed { get; }

    /// <summary>Somebody wrote: his id, and the record he sent as JSON.</summary>
    Signal<string, string> Said { get; }

    Task<Answer<Relations>> Read();

    /// <summary>Asks whoever has this name, digits included, or accepts his request.</summary>
    Task<Answer<Befriended>> AddByName(string name);

    Task<Answer<Befriended>> Add(string player);

    Task<Answer<Done>> Decline(string player);

    Task<Answer<Done>> Remove(string player);

    Task<Answer<Done>> Block(string player);

    Task<Answer<Done>> Unblock(string player);

    /// <summary>What friends see of this player.</summary>
    /// <param name="activity">A record as JSON, 1 KB at most.</param>
    Task<Answer<Done>> Show(bool online, string activity);

    /// <param name="text">A record as JSON, 1 KB at most.</param>
    Task<Answer<Done>> Send(string player, string text);
}
