using System.Diagnostics;
using System.Globalization;

namespace Quellor.Benchmarks;

/// <summary>Tells how much other programs work, so that what they slowed down needn't count. Elsewhere than on Linux nobody seems to.</summary>
internal sealed class Neighbours
{
    /// <summary>The system counts in hundredths of a second: user, nice, system, then idle and waiting, then interruptions.</summary>
    private const double Tick = 10d;
    private const int Idle = 4, Waiting = 5, Last = 7;

    private double _busy, _own;
    private long _since;

    public Neighbours() => Cores();

    /// <summary>How many cores they took on average since this was last asked.</summary>
    public double Cores()
    {
        var (busy, own, now) = (AllBusy(), WorkClock.AllCores, Stopwatch.GetTimestamp());
        var cores = (busy - _busy - (own - _own)) / Stopwatch.GetElapsedTime(_since, now).TotalMilliseconds;
        (_busy, _own, _since) = (busy, own, now);
        return Math.Max(cores, 0d);
    }

    private static double AllBusy()
    {
        if (!OperatingSystem.IsLinux()) return 0d;
        var counts = File.ReadLines("/proc/stat").First().Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return Enumerable.Range(1, Last).Where(static i => i is not (Idle or Waiting)).Sum(i => double.Parse(counts[i], CultureInfo.InvariantCulture)) * Tick;
    }
}
