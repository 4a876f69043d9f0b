namespace Quellor.Service;

/// <summary>A friendship stands at both, written at one after the other. Each step may be repeated, so that what was broken off mends itself.</summary>
public partial interface IPlayer
{
    Task<Circle> Circle();

    /// <summary>As that player sees him: with his presence for a friend, without it for anybody else.</summary>
    Task<SeenFriend> Seen(string by);

    /// <summary>
    /// These don't count him among their friends, as when the service was killed between the two. For a moment that is so with each new friendship; whoever still
    /// doesn't a minute later is no friend, and may be asked again.
    /// </summary>
    Task Doubt(string[] players);

    /// <summary>He asks that player. False when the other must be told; true when they may be friends at once, as the other had asked him.</summary>
    Task<Outcome<bool>> Ask(string player);

    /// <summary>That player asks him. True when he had counted him among his friends already, or has asked him in the same moment.</summary>
    Task<Outcome<bool>> Asked(string by);

    /// <summary>Friends from now on, whoever asked.</summary>
    Task<Outcome<bool>> Befriend(string player);

    /// <summary>Neither friend, nor asked, nor asking any more. False when there was nothing between them.</summary>
    Task<bool> Drop(string player);

    /// <summary>Neither asked nor asking any more. Whoever has become a friend in the same moment stays one.</summary>
    Task Unask(string player);

    Task<Outcome<bool>> Block(string player);

    Task<bool> Unblock(string player);

    Task Show([Immutable] Presence presence);

    Task<Outcome<bool>> Hear(string from, string text);
}

/// <param name="IsMutual">He counts that player among his friends.</param>
[GenerateSerializer, Immutable]
public sealed record SeenFriend([property: Id(0)] Friend Friend, [property: Id(1)] bool IsMutual);

/// <summary>Ids of everybody whom a player has to do with.</summary>
/// <param name="IsGone">As they see him.</param>
[GenerateSerializer, Immutable]
public sealed record Circle(
    [property: Id(0)] string[] Friends, [property: Id(1)] string[] Requests, [property: Id(2)] string[] Blocked, [property: Id(3)] string[] Asked, [property: Id(4)] bool IsGone);

public sealed partial class PlayerState
{
    public List<string> Friends { get; set; } = [];

    /// <summary>Who wants to be his friend.</summary>
    public List<string> Requests { get; set; } = [];

    /// <summary>Whom he has asked.</summary>
    public List<string> Asked { get; set; } = [];

    public List<string> Blocked { get; set; } = [];

    /// <summary>What friends see of him, also after a restart and while he is away.</summary>
    public Presence? Presence { get; set; }
}

internal sealed partial class Player
{
    public const int MostRequests = 50;

    private const int MostFriends = 100, MostBlocked = 200;

    /// <summary>Milliseconds for which nobody hears of whoever was turned away, and four times as long after each further time.</summary>
    private const long TurnedAwayFor = 60_000;

    private const long DoubtedFor = 60_000;

    private readonly Dictionary<string, (long Until, long Next)> _turnedAway = [];

    /// <summary>Since when.</summary>
    private readonly Dictionary<string, long> _doubted = [];

    public Task<Circle> Circle() => Task.FromResult(new Circle([.. State.Friends], [.. State.Requests], [.. State.Blocked], [.. State.Asked], State.Presence is { Shown: false }));

    public Task<SeenFriend> Seen(string by)
    {
        var isFriend = State.Friends.Contains(by);
        return Task.FromResult(new SeenFriend(new Friend(Id, State.Name, isFriend ? State.Presence : null), isFriend));
    }

    public async Task Doubt(string[] players)
    {
        foreach (var sure in _doubted.Keys.Except(players).ToArray()) _doubted.Remove(sure);
        foreach (var player in players)
            if (!_doubted.TryAdd(player, Now) && Now - _doubted[player] > DoubtedFor) await Drop(player);
    }

    public async Task<Outcome<bool>> Ask(string player)
    {
        if (!kept.RecordExists) return OnlineError.SignedOut;
        if (State.Friends.Contains(player)) return OnlineError.AlreadyFriends;
        if (State.Blocked.Contains(player)) return OnlineError.Blocked;
        if (State.Friends.Count >= MostFriends) return OnlineError.FriendsFull;
        if (State.Requests.Contains(player)) return true;
        if (State.Asked.Contains(player)) return false;
        if (State.Asked.Count >= MostRequests) return OnlineError.TooManyRequests;
        State.Asked.Add(player);
        await kept.WriteStateAsync();
        return false;
    }

    async Task<Outcome<bool>> IPlayer.Asked(string by)
    {
        if (!kept.RecordExists) return OnlineError.PlayerNotFound;
        if (State.Blocked.Contains(by)) return OnlineError.Blocked;
        if (State.Friends.Contains(by) || State.Asked.Contains(by)) return true;
        if (State.Requests.Contains(by) || _turnedAway.GetValueOrDefault(by).Until > Now) return OnlineError.AlreadySent;
        if (State.Friends.Count >= MostFriends) return OnlineError.TheirFriendsFull;
        if (State.Requests.Count >= MostRequests) return OnlineError.TooManyRequests;
        State.Requests.Add(by);
        await Related();
        return false;
    }

    public async Task<Outcome<bool>> Befriend(string player)
    {
        if (!kept.RecordExists) return OnlineError.PlayerNotFound;
        if (State.Blocked.Contains(player)) return OnlineError.Blocked;
        if (State.Friends.Contains(player)) return true;
        if (State.Friends.Count >= MostFriends) return OnlineError.TheirFriendsFull;
        State.Requests.Remove(player);
        State.Asked.Remove(player);
        State.Friends.Add(player);
        await Related();
        return true;
    }

    public async Task<bool> Drop(string player)
    {
        if (State.Requests.Contains(player)) TurnAway(player);
        if (!(State.Friends.Remove(player) | State.Requests.Remove(player) | State.Asked.Remove(player))) return false;
        await Related();
        return true;
    }

    public async Task Unask(string player)
    {
        if (State.Requests.Contains(player)) TurnAway(player);
        if (State.Requests.Remove(player) | State.Asked.Remove(player)) await Related();
    }

    public async Task<Outcome<bool>> Block(string player)
    {
        if (!kept.RecordExists) return OnlineError.SignedOut;
        if (State.Blocked.Contains(player)) return OnlineError.AlreadyBlocked;
        if (State.Blocked.Count >= MostBlocked) return OnlineError.BlocksFull;
        State.Blocked.Add(player);
        State.Friends.Remove(player);
        State.Requests.Remove(player);
        State.Asked.Remove(player);
        await Related();
        return true;
    }

    public async Task<bool> Unblock(string player)
    {
        if (!State.Blocked.Remove(player)) return false;
        await Related();
        return true;
    }

    public async Task Show(Presence presence)
    {
        if (!kept.RecordExists) return;
        _seenAt = clock.Running;
        State.Presence = presence with { At = Now / 1000 };
        await kept.WriteStateAsync();
        foreach (var friend in State.Friends) await GrainFactory.GetGrain<IPlayer>(friend).Tell(new OnlineEvent(Friends: true));
        // He may have ended his game on one machine only.
        if (!presence.Shown) await Tell(new OnlineEvent(Friends: true));
    }

    public async Task<Outcome<bool>> Hear(string from, string text)
    {
        if (State.Blocked.Contains(from)) return OnlineError.Blocked;
        if (!State.Friends.Contains(from)) return OnlineError.NotFriends;
        await Tell(new OnlineEvent(Message: new FriendMessage(from, text)));
        return true;
    }

    private void TurnAway(string player)
    {
        var quiet = Math.Max(TurnedAwayFor, _turnedAway.GetValueOrDefault(player).Next);
        _turnedAway[player] = (Now + quiet, 4 * quiet);
    }

    private async Task Related()
    {
        await kept.WriteStateAsync();
        await Tell(new OnlineEvent(Friends: true));
    }
}
