using System.Runtime;
using System.Runtime.InteropServices;

namespace Quellor.Benchmarks;

/// <summary>How long this thread has worked. Neighbours who take the processor don't count, nor does the compiler, which works on each method only once.</summary>
public static class WorkClock
{
    private const int ThreadTime = 3;

    public static double Milliseconds => WithCompiler - JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds;

    /// <summary>For what is done a second time anyway. Elsewhere than on Linux it is the time that went by.</summary>
    public static double WithCompiler => OperatingSystem.IsLinux() && Read(ThreadTime, out var time) == 0 ? time.Seconds * 1e3 + time.Nanoseconds / 1e6 : Environment.TickCount64;

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int Read(int clock, out Time time);

    private readonly record struct Time(long Seconds, long Nanoseconds);
}
