namespace Quellor;

/// <summary>When the service is asked for its time, and what the answer is good for.</summary>
public static class OnlineRules
{
    public const int TimeoutSeconds = 4;
    public const double CacheSeconds = 60;

    private const double LongestElapsed = 315_360_000;
    private const int FirstYear = 2024, LastYear = 2199;

    public static bool NeedsCheck(bool inFlight, bool known, double lastCheckAt, double now, bool force) =>
        !inFlight && (force || !known || now - lastCheckAt >= CacheSeconds || now < lastCheckAt);

    /// <summary>The service's time, carried on by a clock that no player can set.</summary>
    public static long TrustedNow(long sampleUtc, double sampleRealtime, double nowRealtime)
    {
        var elapsed = nowRealtime - sampleRealtime;
        return sampleUtc + (long)((elapsed >= 0 ? Math.Min(elapsed, LongestElapsed) : 0) * TimeSpan.TicksPerSecond);
    }

    /// <summary>Somebody who thinks it is 1994 knows no time.</summary>
    public static bool IsBelievable(DateTime utc) => utc.Year is >= FirstYear and <= LastYear;
}
