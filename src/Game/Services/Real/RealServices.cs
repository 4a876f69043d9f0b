namespace Quellor;

/// <summary>All services of one address. A run has one set at most; the next one ends what the last began.</summary>
public static class RealServices
{
    private static ServiceEvents? _events;
    private static ServiceCalls? _calls;

    /// <summary>Of the set in use: whether somebody else answers than before. Null without one.</summary>
    public static ServiceIdentity? Identity => _calls?.Identity;

    public static OnlineServices Make(ServiceAddress address)
    {
        ResetStatics();
        var calls = _calls = new ServiceCalls(address, new ServiceIdentity(address));
        var events = _events = new ServiceEvents(calls);
        return new OnlineServices(
            new RealAccounts(calls, events), new RealRooms(calls, events), new RealRelay(calls, events), new RealFriends(calls, events), new RealSaves(calls),
            new RealGames(calls), new RealScripts(calls), new RealWeb(calls));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _events?.Dispose();
        _calls?.Dispose();
        (_events, _calls) = (null, null);
    }
}
