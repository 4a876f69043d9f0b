namespace Quellor;

/// <summary>All services of one address. They end with the run.</summary>
public static class RealServices
{
    private static readonly List<IDisposable> Begun = [];

    private static ServiceCalls? _calls;
    private static (ServiceAddress Address, ServiceCalls Calls, ServiceEvents Events, OnlineServices All)? _visit;

    /// <summary>Of the one that was asked last for a meeting: whether somebody else answers than before. Null while nobody was asked.</summary>
    public static ServiceIdentity? Identity => Visited is null ? _calls?.Identity : _visit?.Calls.Identity;

    /// <summary>Where the last set finds its service; null without one.</summary>
    public static ServicePlace? Place => _calls?.Place;

    /// <summary>A friend's service at which the player is a guest; null at home.</summary>
    public static ServiceAddress? Visited { get; private set; }

    /// <inheritdoc cref="ServiceCalls.IsWaiting"/>
    internal static bool AreAwaited => Begun.Exists(static each => each is ServiceCalls { IsWaiting: true });

    /// <param name="seat">Several players of one machine are told apart by it.</param>
    public static OnlineServices Make(ServicePlace place, string seat = "")
    {
        _calls = new ServiceCalls(place, seat);
        return All(_calls, new ServiceEvents(_calls));
    }

    /// <summary>A friend's, to meet him there. Own friends, progress and time stay with the player's own.</summary>
    public static OnlineServices Visit(ServiceAddress address)
    {
        if (_visit?.Address != address)
        {
            var calls = new ServiceCalls(new ServicePlace(address), _calls?.Seat ?? "");
            var events = new ServiceEvents(calls);
            _visit = (address, calls, events, All(calls, events));
        }

        Visited = address;
        return _visit.Value.All;
    }

    /// <summary>Nothing more is heard from there. What was said last still arrives.</summary>
    public static void EndVisit()
    {
        if (Visited is null) return;
        Visited = null;
        _visit?.Events.End();
    }

    /// <summary>After <see cref="Loop.Quit"/>, in which players take their leave: at home and wherever they have been a guest.</summary>
    public static void Finish() => Task.WaitAll(Begun.OfType<ServiceCalls>().Select(static calls => calls.Finish()));

    private static OnlineServices All(ServiceCalls calls, ServiceEvents events)
    {
        Begun.AddRange([events, calls]);
        return new OnlineServices(
            new RealAccounts(calls, events), new RealRooms(calls, events), new RealRelay(calls, events), new RealFriends(calls, events), new RealSaves(calls),
            new RealGames(calls), new RealScripts(calls), new RealWeb(calls));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        foreach (var each in Begun) each.Dispose();
        Begun.Clear();
        (_calls, _visit, Visited) = (null, null, null);
    }
}
