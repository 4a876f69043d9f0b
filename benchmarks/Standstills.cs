using System.Buffers.Text;

namespace Quellor.Benchmarks;

/// <summary>
/// Notices when a processor of a virtual machine is taken away for a while. All clocks run on meanwhile, and whoever works there seems to have
/// worked, but the system's timer doesn't tick: those ticks are missing in its books. Elsewhere than on Linux it notices nothing.
/// </summary>
internal sealed class Standstills
{
    /// <summary>Milliseconds between two looks at the books, and of a tick in them.</summary>
    private const double Between = 100d, Tick = 10d;

    /// <summary>The first columns of a processor's line; the others are parts of these.</summary>
    private const int Columns = 8;

    private readonly FileStream? _books = OperatingSystem.IsLinux() ? new FileStream("/proc/stat", FileMode.Open, FileAccess.Read, FileShare.ReadWrite, bufferSize: 0) : null;
    private readonly byte[] _text = new byte[1 << 14];
    private readonly long[] _before = new long[Environment.ProcessorCount], _now = new long[Environment.ProcessorCount];
    private double _looked = -Between;

    private static double Milliseconds => System.Diagnostics.Stopwatch.GetTimestamp() * 1e3 / System.Diagnostics.Stopwatch.Frequency;

    /// <summary>To be called often.</summary>
    public void Look()
    {
        if (_books is null || Milliseconds - _looked < Between) return;
        _looked = Milliseconds;
        Read(_before);
    }

    /// <summary>Milliseconds that a processor stood still since the last look, give or take two ticks.</summary>
    public double Of(int processor)
    {
        if (_books is null || (uint)processor >= (uint)_now.Length) return 0d;
        var passed = Milliseconds - _looked;
        Read(_now);
        return Math.Max(0d, passed - (_now[processor] - _before[processor]) * Tick);
    }

    private void Read(long[] ticks)
    {
        _books!.Position = 0;
        var text = _text.AsSpan(0, _books.Read(_text));
        // The first line sums up all others.
        for (var i = 0; i < ticks.Length; i++)
        {
            text = text[(text.IndexOf((byte)'\n') + 1)..];
            var line = text[(text.IndexOf((byte)' ') + 1)..];
            ticks[i] = 0;
            for (var column = 0; column < Columns && Utf8Parser.TryParse(line, out long count, out var length); column++)
            {
                ticks[i] += count;
                line = line[(length + 1)..];
            }
        }
    }
}
