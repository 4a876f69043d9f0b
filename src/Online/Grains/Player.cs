namespace Quellor.Service;

/// <summary>Where a player's events end: the socket that he holds to one of the machines.</summary>
public interface IEventSink : IGrainObserver
{
    [OneWay] Task Tell([Immutable] OnlineEvent news);

    /// <summary>He has newer ones, or is no more.</summary>
    [OneWay] Task Close();
}

/// <summary>Asks no other grain, so that rooms and calls may ask it whenever they like.</summary>
public partial interface IPlayer : IGrainWithStringKey
{
    Task<bool> Create(string secretHash);

    Task<bool> Knows(string secretHash);

    /// <summary>Another machine of his. When there are too many, the oldest is forgotten, and before any other one that plays as somebody else now.</summary>
    Task<bool> AlsoKnow(string secretHash);

    /// <summary>The machine with this secret plays as somebody else now. It may still have him deleted.</summary>
    /// <returns>True when he is played on no other either.</returns>
    Task<bool> GiveUp(string secretHash);

    Task<Outcome<Account>> Read();

    /// <summary>Hears his news there from now on, as on his other machines. Repeated while the socket is open: it is his sign of life.</summary>
    /// <returns>False for a socket that wasn't known, or no longer, as after a machine has failed.</returns>
    Task<bool> Watch(IEventSink sink);

    /// <summary>Since his last sign of life. To enter a room or to tell his presence is one, too.</summary>
    Task<TimeSpan> Silence();

    [OneWay] Task Tell([Immutable] OnlineEvent news);

    Task<string[]> Rooms();

    /// <summary>False when he is in as many as anybody may be.</summary>
    Task<bool> Enter(string room);

    Task Leave(string room);

    Task<Outcome<bool>> Rename(string name);

    /// <returns>What he still had at that moment.</returns>
    Task<Belongings?> Forget();
}

public sealed partial class PlayerState
{
    /// <summary>One for each machine that he plays on.</summary>
    public List<string> SecretHashes { get; set; } = [];

    /// <summary>Those of machines that play as somebody else now.</summary>
    public HashSet<string> GivenUp { get; set; } = [];

    public string Name { get; set; } = "";
    public string Passport { get; set; } = "";
    public List<string> Rooms { get; set; } = [];
    public long RenamedAt { get; set; }
}

internal sealed partial class Player([PersistentState("player")] IPersistentState<PlayerState> kept, ServiceClock clock, ServiceSettings settings) : AskedByName, IPlayer
{
    public const int MostRooms = 8, MostMachines = 10;

    /// <summary>That are on at the same time.</summary>
    private const int MostSinks = 3;

    private static readonly TimeSpan NameStands = TimeSpan.FromMinutes(1), SinkLife = TimeSpan.FromMinutes(1);

    /// <summary>With their last signs of life, the latest last.</summary>
    private readonly List<(IEventSink Sink, TimeSpan At)> _sinks = [];

    private TimeSpan _seenAt;

    protected override bool IsNothing => !kept.RecordExists;

    private PlayerState State => kept.State;

    private string Id => this.GetPrimaryKeyString();

    private long Now => clock.GetUtcNow().ToUnixTimeMilliseconds();

    /// <summary>Whoever was in a room when the service began again has time to come back. Of several machines, another may have heard him just now.</summary>
    public override Task OnActivateAsync(CancellationToken stop)
    {
        _seenAt = settings.Postgres is null ? TimeSpan.Zero : clock.Running;
        return base.OnActivateAsync(stop);
    }

    public async Task<bool> Create(string secretHash)
    {
        if (kept.RecordExists) return false;
        State.SecretHashes.Add(secretHash);
        await kept.WriteStateAsync();
        return true;
    }

    public Task<bool> Knows(string secretHash) => Task.FromResult(State.SecretHashes.Contains(secretHash));

    public async Task<bool> AlsoKnow(string secretHash)
    {
        if (!kept.RecordExists) return false;
        State.SecretHashes.Add(secretHash);
        // Where two players take turns, each comes back with a new secret, and his own machine is the oldest.
        if (State.SecretHashes.Count > MostMachines) State.SecretHashes.RemoveAt(Math.Max(0, State.SecretHashes.FindIndex(State.GivenUp.Contains)));
        await kept.WriteStateAsync();
        return true;
    }

    public async Task<bool> GiveUp(string secretHash)
    {
        if (!kept.RecordExists) return false;
        if (State.GivenUp.Add(secretHash))
        {
            State.GivenUp.IntersectWith(State.SecretHashes);
            await kept.WriteStateAsync();
        }

        return State.SecretHashes.TrueForAll(State.GivenUp.Contains);
    }

    public Task<Outcome<Account>> Read() => Task.FromResult<Outcome<Account>>(kept.RecordExists ? new Account(Id, State.Name, State.Passport) : OnlineError.SignedOut);

    public async Task<bool> Watch(IEventSink sink)
    {
        _seenAt = clock.Running;
        var isKnown = _sinks.Exists(one => one.Sink.Equals(sink));
        _sinks.RemoveAll(one => one.Sink.Equals(sink) || _seenAt - one.At > SinkLife);
        _sinks.Add((sink, _seenAt));
        if (_sinks.Count <= MostSinks) return isKnown;
        var old = _sinks[0].Sink;
        _sinks.RemoveAt(0);
        await old.Close();
        return isKnown;
    }

    public Task<TimeSpan> Silence() => Task.FromResult(clock.Running - _seenAt);

    public Task Tell(OnlineEvent news) => Task.WhenAll(_sinks.Select(one => one.Sink.Tell(news)));

    public Task<string[]> Rooms() => Task.FromResult(State.Rooms.ToArray());

    public async Task<bool> Enter(string room)
    {
        _seenAt = clock.Running;
        if (State.Rooms.Contains(room)) return true;
        if (!kept.RecordExists || State.Rooms.Count >= MostRooms) return false;
        State.Rooms.Add(room);
        await kept.WriteStateAsync();
        return true;
    }

    public Task Leave(string room) => State.Rooms.Remove(room) ? kept.WriteStateAsync() : Task.CompletedTask;

    public async Task<Outcome<bool>> Rename(string name)
    {
        if (!kept.RecordExists) return OnlineError.SignedOut;
        if (Now - State.RenamedAt is >= 0 and var stands && stands < NameStands.TotalMilliseconds) return OnlineError.RateLimited;
        (State.Name, State.RenamedAt) = (name, Now);
        await kept.WriteStateAsync();
        return true;
    }

    public async Task<Belongings?> Forget()
    {
        var last = await Belongings();
        await Task.WhenAll(_sinks.Select(static one => one.Sink.Close()));
        await kept.ClearStateAsync();
        DeactivateOnIdle();
        return last;
    }
}
