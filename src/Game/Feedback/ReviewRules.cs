namespace Quellor;

/// <summary>When a player may be asked what he thinks of the game: after a good run, alone, and seldom.</summary>
public static class ReviewRules
{
    private const int MinSessions = 3, GoodWave = 20, BestFromWave = 10;

    private static readonly TimeSpan Gap = TimeSpan.FromDays(30);

    /// <param name="wave">Waves that were really played.</param>
    /// <param name="previousBest">A first best is none.</param>
    public static bool GoodRun(int wave, bool newBest, int previousBest) => wave >= GoodWave || newBest && wave >= BestFromWave && previousBest > 0;

    /// <param name="why">Why not.</param>
    public static bool ShouldAsk(ReviewSave save, long nowUtc, bool goodRun, bool solo, out string why)
    {
        // A clock that was put back makes nobody ask sooner.
        save.lastSeenUtc = Math.Max(nowUtc, save.lastSeenUtc);
        why = !solo ? "co-op (the partner would wait)"
            : !goodRun ? "not a good run"
            : save.sessions < MinSessions ? "the first sessions"
            : save.lastAskUtc > 0 && save.lastSeenUtc - save.lastAskUtc < Gap.Ticks ? "asked less than 30 days ago"
            : "";
        return why.Length == 0;
    }
}

/// <summary>As it is stored. Times are ticks of universal time.</summary>
public sealed class ReviewSave
{
    public int version = 1, sessions;
    public long lastAskUtc, lastSeenUtc;
}
