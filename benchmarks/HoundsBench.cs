using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What twelve dogs cost that are after a player.</summary>
public sealed class HoundsBench : Bench
{
    private const int Dogs = 12, Frames = 1200;

    public override string Name => "hounds";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        Trial.Play("Zirodidez", 4, 1, longest: 1f, prepare: static hand => hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object));
        WaveDirector.I!.Enabled = false;
        EnemyPool.DespawnAll();
        var (empty, quiet) = Measure();
        var gates = Scenes.FindAll<SpawnRegion>().SelectMany(region => region.points).Select(point => point.Position).ToArray();
        for (var i = 0; i < Dogs; i++)
            EnemyPool.Spawn(EnemyRole.Hound, gates[i % gates.Length]).Health!.Invulnerable.Hold(report);
        Loop.StepFor(10f, 1f / 60f);
        var (full, bytes) = Measure();
        report.Row("dogs in the fight", EnemyAI.Alive.Count, "");
        report.AtMost("their share of a frame", (full - empty) * 1e3, "ms", 0.5);
        report.Row("allocated by them in a frame", bytes - quiet, "bytes");
    }

    private static (double Seconds, double Bytes) Measure()
    {
        Loop.StepFor(2f, 1f / 60f);
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < Frames; i++) Loop.Step(1f / 60f);
        return (Stopwatch.GetElapsedTime(start).TotalSeconds / Frames, (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames);
    }
}
