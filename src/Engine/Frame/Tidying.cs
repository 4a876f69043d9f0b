namespace Quellor.Engine;

/// <summary>
/// Has short-lived objects collected a little at a time, after frames that were quick. Left to itself the runtime waits until they fill much of the
/// processor's cache, and then stops the game for longer than two frames last.
/// </summary>
internal static class Tidying
{
    /// <summary>Bytes that are worth a stop, and bytes for which even a slow frame is made longer.</summary>
    private const long Enough = 2 << 20, TooMany = 3 * Enough;

    private static readonly TimeSpan Quick = TimeSpan.FromMilliseconds(2);

    /// <summary>Seconds between two times of giving memory back.</summary>
    private const double Rest = 30;

    private static double _restsUntil;

    private static int _collections;

    private static long _from;

    /// <param name="worked">For how long, its picture aside.</param>
    public static void EndFrame(TimeSpan worked)
    {
        var (collections, allocated) = (GC.CollectionCount(0), GC.GetAllocatedBytesForCurrentThread());
        if (collections != _collections) (_collections, _from) = (collections, allocated);
        if (allocated - _from < (worked < Quick ? Enough : TooMany)) return;
        // Blocking, it would wait for a collection in the background, and make of every full one a long stop.
        GC.Collect(0, GCCollectionMode.Forced, blocking: false);
    }

    /// <summary>On phones, for a system that will end programs otherwise; not again at once.</summary>
    public static void GiveBack()
    {
        if (Clock.RealTime < _restsUntil) return;
        _restsUntil = Clock.RealTime + Rest;
        var before = GC.GetTotalMemory(forceFullCollection: false);
        Everything();
        Log.Info($"[Memory] The system runs out of it: {(before - GC.GetTotalMemory(forceFullCollection: false)) >> 20} MB given back.");
    }

    /// <summary>
    /// Collects all that nobody holds any more, and gives its memory back to the system. The game stops for a tenth of a second or two, so nobody
    /// should be playing. Later the runtime does the same by itself, in the background.
    /// </summary>
    public static void Everything() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _restsUntil = 0;
}
