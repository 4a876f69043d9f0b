using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Whole matches without a window: how many times faster than real time they run.</summary>
public sealed class MatchBench : Bench
{
    private const int Waves = 20;

    public override string Name => "match";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        Trial.Play("Zirodidez", 5, 1, longest: 60f, prepare: Tough);
        var start = Stopwatch.GetTimestamp();
        var frames = Clock.Frame;

        // Building the map isn't play: allocations count from the first second on.
        var (bytes, playedFrom) = (0L, 0L);
        var trial = Trial.Play("Zirodidez", 5, Waves, prepare: Tough, eachSecond: () =>
        {
            if (playedFrom == 0L) (bytes, playedFrom) = (GC.GetAllocatedBytesForCurrentThread(), Clock.Frame);
        });
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        report.Row("wave reached", trial.Wave, "");
        report.Row("kills", trial.Kills, "");
        report.Row("enemies and waves, a frame", seconds * 1e6 / (Clock.Frame - frames), "us");
        report.AtLeast("faster than real time", trial.Seconds / seconds, "x", 50);
        report.Row("allocated a frame", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)(Clock.Frame - playedFrom), "bytes");
    }

    internal static void Tough(ScriptedPlayer hand)
    {
        hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object);
        hand.Error = 0.4f;
    }
}
