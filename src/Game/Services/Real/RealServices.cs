namespace Quellor;

/// <summary>All services of one address. They end with the run.</summary>
public static class RealServices
{
    private static readonly List<IDisposable> Begun = [];

    private static ServiceCalls? _calls;

    /// <summary>Of the last set: whether somebody else answers than before. Null without one, or while nobody was asked.</summary>
    public static ServiceIdentity? Identity => _calls?.Identity;

    /// <summary>Where the last set finds its service; null without one.</summary>
    public static ServicePlace? Place => _calls?.Place;

    /// <param name="seat">Several players of one machine are told apart by it.</param>
    public static OnlineServices Make(ServicePlace place, string seat = "")
    {
        var calls = _calls = new ServiceCalls(place, seat);
        var events = new ServiceEvents(calls);
        Begun.AddRange([events, calls]);
        return new OnlineServices(
            new RealAccounts(calls, events), new RealRooms(calls, events), new RealRelay(calls, events), new RealFriends(calls, events), new RealSaves(calls),
            new RealGames(calls), new RealScripts(calls), new RealWeb(calls));
    }

    /// <summary>After <see cref="Loop.Quit"/>, in which players take their leave.</summary>
    public static void Finish() => _calls?.Finish();

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        foreach (var each in Begun) each.Dispose();
        Begun.Clear();
        _calls = null;
    }
}
