using System.Diagnostics;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>Holds frames back so that they come evenly, and says how long each one took.</summary>
public sealed class FramePacer
{
    private long _last = Stopwatch.GetTimestamp();
    private long _due;

    /// <summary>The next frame should have begun already.</summary>
    public bool IsDue(int cap) => cap <= 0 || Stopwatch.GetTimestamp() >= _due + Stopwatch.Frequency / cap;

    /// <summary>Waits until the next frame may begin and returns the seconds since the last one began.</summary>
    /// <param name="cap">Most frames a second; 0 for no limit.</param>
    public float Next(int cap)
    {
        var now = Stopwatch.GetTimestamp();
        Display.WorkedMilliseconds = Stopwatch.GetElapsedTime(_last, now).TotalMilliseconds;
        if (cap > 0)
        {
            // A late frame is not made up for by a hurried one.
            _due = Math.Max(_due + Stopwatch.Frequency / cap, now);
            SDL_DelayPrecise((ulong)Stopwatch.GetElapsedTime(now, _due).TotalNanoseconds);
            now = Stopwatch.GetTimestamp();
        }

        var delta = Stopwatch.GetElapsedTime(_last, now).TotalSeconds;
        _last = now;
        return (float)delta;
    }
}
