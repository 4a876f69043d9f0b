using System.Diagnostics;
using Silk.NET.OpenGL;

namespace Quellor.Engine;

/// <summary>
/// How long each pass takes. To know it, the graphics processor has to finish one pass before the next begins, which costs time itself:
/// switch it on to measure, never for players.
/// </summary>
public sealed class PassTimes(GL gl)
{
    private readonly Dictionary<string, double> _frame = [];
    private readonly Dictionary<string, double> _best = [];
    private double _last;

    public bool Enabled { get; set; }

    /// <summary>Milliseconds since any moment: by the clock on the wall, where nobody sets another one.</summary>
    public Func<double> Clock { get; set; } = static () => Stopwatch.GetTimestamp() * 1e3 / Stopwatch.Frequency;

    /// <summary>Milliseconds of each pass, in the quickest of the frames since <see cref="Clear"/>.</summary>
    public IReadOnlyDictionary<string, double> Best => _best;

    public void Clear() => _best.Clear();

    internal void Begin()
    {
        if (!Enabled) return;
        gl.Finish();
        _last = Clock();
    }

    internal void End(string pass)
    {
        if (!Enabled) return;
        gl.Finish();
        var now = Clock();
        _frame[pass] = _frame.GetValueOrDefault(pass) + now - _last;
        _last = now;
    }

    internal void EndFrame()
    {
        foreach (var (pass, time) in _frame) _best[pass] = Math.Min(time, _best.GetValueOrDefault(pass, double.MaxValue));
        _frame.Clear();
    }
}
