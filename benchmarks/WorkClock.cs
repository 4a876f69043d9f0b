using System.Runtime;
using System.Runtime.InteropServices;

namespace Quellor.Benchmarks;

/// <summary>How long this thread has worked. Neighbours who take the processor don't count, nor does the compiler, which works on each method only once.</summary>
public static class WorkClock
{
    private const int ThreadTime = 3, ThisThread = 1, FaultsAt = 8;

    private static readonly long[] Usage = new long[18];

    public static double Milliseconds => WithCompiler - JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds;

    /// <summary>For what is done a second time anyway. Elsewhere than on Linux it is the time that went by.</summary>
    public static double WithCompiler => OperatingSystem.IsLinux() && Read(ThreadTime, out var time) == 0 ? time.Seconds * 1e3 + time.Nanoseconds / 1e6 : Environment.TickCount64;

    /// <summary>Pages of memory that this thread was the first to use. Each costs some time, on a virtual machine a lot.</summary>
    public static long NewPages
    {
        get
        {
            if (!OperatingSystem.IsLinux() || ReadUsage(ThisThread, Usage) != 0) return 0;
            return Usage[FaultsAt];
        }
    }

    [DllImport("libc", EntryPoint = "getrusage")]
    private static extern int ReadUsage(int who, [Out] long[] usage);

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int Read(int clock, out Time time);

    private readonly record struct Time(long Seconds, long Nanoseconds);
}
