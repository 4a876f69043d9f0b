namespace Quellor;

/// <summary>All services of one address. They end with the run.</summary>
public static class RealServices
{
    private static readonly List<IDisposable> Begun = [];

    /// <summary>Of the last set: whether somebody else answers than before. Null without one.</summary>
    public static ServiceIdentity? Identity { get; private set; }

    /// <param name="seat">Several players of one machine are told apart by it.</param>
    public static OnlineServices Make(ServiceAddress address, string seat = "")
    {
        Identity = new ServiceIdentity(address, seat);
        var calls = new ServiceCalls(address, Identity);
        var events = new ServiceEvents(calls);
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
        Identity = null;
    }
}
