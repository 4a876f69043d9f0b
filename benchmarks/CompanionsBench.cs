using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What a squad of three costs in a fight, and whether it behaves in whole matches.</summary>
public sealed class CompanionsBench : Bench
{
    private const int Frames = 3600, Matches = 12;

    private static readonly CompanionKind[] Squad = [CompanionKind.Wren, CompanionKind.Grenadier, CompanionKind.Marksman];

    private static readonly CompanionKind[][] Squads =
    [
        [CompanionKind.Grenadier], [CompanionKind.Wren], [CompanionKind.Harrier], Squad, [CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Engineer],
    ];

    public override string Name => "companions";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        Behave(report);
        var (alone, bytesAlone) = Cost([]);
        var (led, bytes) = Cost(Squad);
        report.AtMost("three companions, a frame", (led - alone) * 1e6, "us", 300);
        report.AtMost("allocated a frame by them", Math.Max(0d, bytes - bytesAlone), "bytes", 64);
    }

    private static void Behave(Report report)
    {
        var watch = new SquadWatch();
        var warps = 0;
        for (var seed = 0; seed < Matches; seed++)
        {
            Trial.Play<CarefulPlayer>("Zirodidez", seed + 1, 10, eachSecond: watch.Look, squad: Squads[seed % Squads.Length]);
            warps += CompanionAI.All.Sum(one => one.Warps);
        }

        foreach (var finding in watch.Findings) Console.WriteLine(finding);
        report.Row("shots in a burst", (double)watch.Shots / Math.Max(1, watch.Bursts), "");
        report.Row("share of a fight in cover", 100d * watch.Covered / Math.Max(1, watch.Fighting), "%");
        report.AtMost("leader's shots with somebody before his gun", 100d * watch.LeaderBlocked / Math.Max(1, watch.LeaderShots), "%", 3);
        report.Row("went down", watch.Downs, "");
        report.AtLeast("of those helped up", 100d * watch.Revived / Math.Max(1, watch.Downs), "%", 60);
        report.AtMost("things that a player would complain of", watch.Findings.Count, "", 0);
        report.AtMost("put somewhere as they were stuck", warps, "", 0);
    }

    /// <summary>One frame of the same siege, with them and without.</summary>
    private static (double Seconds, double Bytes) Cost(CompanionKind[] squad)
    {
        Trial.Play("Zirodidez", 4, 1, longest: 1f, prepare: Tough, squad: squad);
        WaveDirector.I!.Enabled = false;
        EnemyPool.DespawnAll();
        var spots = Scenes.FindAll<SpawnRegion>().SelectMany(region => region.points).Select(point => point.Position).ToList();
        for (var i = 0; i < 10; i++)
            EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.Standard), spots[i % spots.Count], Quaternion.Identity, EnemyScaling.Default, EnemyVariant.None);
        foreach (var enemy in EnemyAI.Alive) enemy.Health!.Invulnerable.Hold(enemy);
        foreach (var one in CompanionAI.All) one.Health.Invulnerable.Hold(one);
        Loop.StepFor(10f, 1f / 60f);
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < Frames; i++) Loop.Step(1f / 60f);
        return (Stopwatch.GetElapsedTime(start).TotalSeconds / Frames, (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames);
    }

    private static void Tough(ScriptedPlayer hand) => hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object);
}
