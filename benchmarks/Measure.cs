using System.Diagnostics;

namespace Quellor.Benchmarks;

/// <summary>What a piece of work costs.</summary>
/// <param name="Microseconds">The best of several rounds, for one run of the work.</param>
/// <param name="Bytes">Allocated by one run of the usual round, so that what is done once a minute doesn't count as done each frame.</param>
public readonly record struct Cost(double Microseconds, double Bytes)
{
    /// <summary>In multiples of the calibration loop, which a faster machine runs faster too.</summary>
    public double Calibrated => Microseconds / Measure.CalibrationMicroseconds;
}

/// <summary>Measures work in rounds and keeps the best, so that a busy neighbour counts little.</summary>
public static class Measure
{
    private static double _calibration;

    /// <summary>How long this machine takes for a fixed piece of arithmetic over 64 KB of memory.</summary>
    public static double CalibrationMicroseconds => _calibration > 0 ? _calibration : _calibration = Calibrate();

    public static Cost Of(Action work, int runs = 100, int rounds = 7)
    {
        for (var i = 0; i < Math.Max(runs, 30); i++) work();
        Thread.Sleep(150); // Lets the compiler's second tier finish in the background.
        for (var i = 0; i < runs; i++) work();

        var best = double.MaxValue;
        var allocated = new long[rounds];
        for (var round = 0; round < rounds; round++)
        {
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < runs; i++) work();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMicroseconds / runs);
            allocated[round] = GC.GetAllocatedBytesForCurrentThread() - bytes;
        }

        Array.Sort(allocated);
        return new Cost(best, (double)allocated[rounds / 2] / runs);
    }

    /// <summary>
    /// Two pieces of work that do the same, measured in turns, so that a busy neighbour slows both.
    /// How many times faster the first is than the reference is <c>reference.Microseconds / work.Microseconds</c>.
    /// </summary>
    public static (Cost Work, Cost Reference) Compare(Action work, Action reference, int runs = 3, int turns = 12)
    {
        var best = Of(work, runs, 1);
        var other = Of(reference, runs, 1);
        for (var turn = 0; turn < turns; turn++)
        {
            best = Better(best, work, runs);
            other = Better(other, reference, runs);
        }

        return (best, other);
    }

    private static Cost Better(Cost known, Action work, int runs)
    {
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < runs; i++) work();
        var time = Stopwatch.GetElapsedTime(start).TotalMicroseconds / runs;
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        return new Cost(Math.Min(known.Microseconds, time), Math.Max(known.Bytes, (double)bytes / runs));
    }

    private static double Calibrate()
    {
        var memory = new float[16_384];
        for (var i = 0; i < memory.Length; i++) memory[i] = i * 0.37f;
        var sink = 0f;
        var cost = Of(() =>
        {
            var sum = 0f;
            for (var i = 0; i < memory.Length; i++) sum += memory[(i * 2_053) & 16_383] * 1.0001f;
            sink += sum;
        });
        GC.KeepAlive(sink);
        return cost.Microseconds;
    }
}
