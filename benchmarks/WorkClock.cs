using System.Runtime;
using System.Runtime.InteropServices;

namespace Quellor.Benchmarks;

/// <summary>How long this thread has worked. Neighbours who take the processor don't count, nor does the compiler, which works on each method only once.</summary>
public static class WorkClock
{
    private const int ProcessTime = 2, ThreadTime = 3, ThisThread = 1, KernelAt = 2, FaultsAt = 8;

    private static readonly long[] Usage = new long[18];

    public static double Milliseconds => WithCompiler - JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds;

    /// <summary>For what is done a second time anyway. Elsewhere than on Linux it is the time that went by.</summary>
    public static double WithCompiler => OperatingSystem.IsLinux() && Read(ThreadTime, out var time) == 0 ? time.Seconds * 1e3 + time.Nanoseconds / 1e6 : Environment.TickCount64;

    /// <summary>Milliseconds that all threads of this process have worked.</summary>
    public static double AllCores =>
        OperatingSystem.IsLinux() && Read(ProcessTime, out var time) == 0 ? time.Seconds * 1e3 + time.Nanoseconds / 1e6 : System.Diagnostics.Process.GetCurrentProcess().TotalProcessorTime.TotalMilliseconds;

    /// <summary>
    /// Milliseconds that the system's kernel has worked for this thread, and pages of memory that it was the first to use. Both cost a virtual machine
    /// many times what they cost a real one.
    /// </summary>
    public static (double Kernel, long Pages) Foreign =>
        OperatingSystem.IsLinux() && ReadUsage(ThisThread, Usage) == 0 ? (Usage[KernelAt] * 1e3 + Usage[KernelAt + 1] / 1e3, Usage[FaultsAt]) : default;

    /// <summary>Like <see cref="WithCompiler"/>, less what this machine takes for memory used for the first time: drivers without a card give theirs back and take it anew at any moment.</summary>
    public static double WithoutNewMemory => WithCompiler - Foreign.Pages * PageCost.Value;

    private static readonly Lazy<double> PageCost = new(MeasurePage);

    private static double MeasurePage()
    {
        const int Size = 32 << 20;
        var (time, pages) = (WithCompiler, Foreign.Pages);
        unsafe
        {
            var memory = NativeMemory.AllocZeroed(Size);
            new Span<byte>(memory, Size).Fill(1);
            time = WithCompiler - time;
            pages = Foreign.Pages - pages;
            var again = WithCompiler;
            new Span<byte>(memory, Size).Fill(2);
            time -= WithCompiler - again;
            NativeMemory.Free(memory);
        }

        return pages > 0 ? Math.Max(time / pages, 0d) : 0d;
    }

    [DllImport("libc", EntryPoint = "getrusage")]
    private static extern int ReadUsage(int who, [Out] long[] usage);

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int Read(int clock, out Time time);

    private readonly record struct Time(long Seconds, long Nanoseconds);
}
