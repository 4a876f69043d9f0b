/*
 * Keeps friendships, requests and blocks as sets of ordered pairs, beside each player's name and
 * last presence. Ask turns two requests that cross into a friendship, Drop clears whatever is
 * between two players, and Block does the same after noting the block. Changes to friends or
 * requests send both players an event without details, upon which they read RelationsOf again.
 */
namespace Quellor.Contract;

/// <summary>Who is whose friend there, who asked and who is blocked.</summary>
public sealed partial class SimulatedWorld
{
    private readonly Dictionary<string, string> _names = [];
    private readonly Dictionary<string, Presence> _presence = [];
    /// <summary>
    /// A friendship is stored as two pairs, one each way, so both must be added and removed
    /// together. In the other sets One is who asked or who blocked, and a single pair stands for
    /// it.
    /// </summary>
    private readonly HashSet<(string One, string Other)> _friends = [], _asked = [], _blocked = [];

    public string NameOf(string player) => _names.GetValueOrDefault(player, "");

    public Account Rename(string player, string name)
    {
        // The last four characters of the old name are carried over, so a player's number outlasts
        // a rename: Ann#1000 becomes Bea#1000. The first name given gets 1000, as the count is
        // taken before it is stored.
        _names[player] = $"{name}#{(NameOf(player) is { Length: > 0 } before ? before[^4..] : 1000 + _names.Count)}";
        return new Account(player, _names[player], "");
    }

    public Relations RelationsOf(string player) => new(
        [.. _friends.Where(pair => pair.One == player).Select(pair => new Friend(pair.Other, NameOf(pair.Other), _presence.GetValueOrDefault(pair.Other)))],
        [.. _asked.Where(pair => pair.Other == player).Select(pair => new Friend(pair.One, NameOf(pair.One)))],
        [.. _blocked.Where(pair => pair.One == player).Select(pair => new Friend(pair.Other, NameOf(pair.Other)))]);

    /// <summary>
    /// When no name matches, the default pair has a null key, which leads to PlayerNotFound.
    /// </summary>
    public Answer<Befriended> AskByName(string player, string name) =>
        _names.FirstOrDefault(pair => string.Equals(pair.Value, name.Trim(), StringComparison.OrdinalIgnoreCase)).Key is { } other ? Ask(player, other) : OnlineError.PlayerNotFound;

    public Answer<Befriended> Ask(string player, string other)
    {
        if (player == other) return OnlineError.Yourself;
        if (_friends.Contains((player, other))) return OnlineError.AlreadyFriends;
        if (_blocked.Contains((player, other)) || _blocked.Contains((other, player))) return OnlineError.Blocked;
        // The other's open request is used up here and makes them friends at once; only without
        // one is a new request stored.
        var now = _asked.Remove((other, player));
        if (now) _friends.UnionWith([(player, other), (other, player)]);
        else if (!_asked.Add((player, other))) return OnlineError.AlreadySent;
        TellFriends(player, other);
        return new Befriended(now);
    }

    public Answer<Done> Drop(string player, string other)
    {
        // The single | runs all four removals; with || the first hit would leave the second half
        // of a friendship behind.
        var any = _friends.Remove((player, other)) | _friends.Remove((other, player)) | _asked.Remove((player, other)) | _asked.Remove((other, player));
        if (!any) return OnlineError.NotFriends;
        TellFriends(player, other);
        return default(Done);
    }

    public Answer<Done> Block(string player, string other)
    {
        if (player == other) return OnlineError.Yourself;
        if (!_blocked.Add((player, other))) return OnlineError.AlreadyBlocked;
        // NotFriends is no failure here, as there may have been nothing to drop, so the answer is
        // ignored.
        Drop(player, other);
        return default(Done);
    }

    public Answer<Done> Unblock(string player, string other) => _blocked.Remove((player, other)) ? default(Done) : OnlineError.PlayerNotFound;

    /// <param name="at">Seconds since 1970.</param>
    public void Show(string player, Presence presence, long at)
    {
        _presence[player] = presence with { At = at };
        foreach (var (_, friend) in _friends.Where(pair => pair.One == player)) Tell(friend, new OnlineEvent(Friends: true));
    }

    public Answer<Done> Say(string player, string other, string text)
    {
        if (_blocked.Contains((other, player))) return OnlineError.Blocked;
        if (!_friends.Contains((player, other))) return OnlineError.NotFriends;
        Tell(other, new OnlineEvent(Message: new FriendMessage(player, text)));
        return default(Done);
    }

    private void TellFriends(string one, string other)
    {
        Tell(one, new OnlineEvent(Friends: true));
        Tell(other, new OnlineEvent(Friends: true));
    }
}
