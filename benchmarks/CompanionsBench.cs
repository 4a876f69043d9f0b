using System.Diagnostics;
using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What a squad of three costs in a fight, and whether it behaves in whole matches.</summary>
public sealed class CompanionsBench : Bench
{
    private const int Frames = 3600, Matches = 10, LastWave = 30;

    /// <summary>From which all three places of the squad are open.</summary>
    private const int FullSquadRank = 80;

    private static readonly CompanionKind[] First = [CompanionKind.Grenadier], Full = [CompanionKind.Grenadier, CompanionKind.Shield, CompanionKind.Marksman];

    /// <summary>What they think and do, without the grenades that one of them throws about.</summary>
    private static readonly CompanionKind[] Minds = [CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Marksman];

    public override string Name => "companions";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        // The first run also pays for what is done only once.
        Cost(Minds);
        var (alone, bytesAlone) = Cost([]);
        var (led, bytes) = Cost(Minds);
        report.AtMost("three companions, a frame", (led - alone) * 1e6, "us", 300);
        report.AtMost("allocated a frame by them", Math.Max(0d, bytes - bytesAlone), "bytes", 64);
        Behave(report);
    }

    /// <summary>Fifty matches: how a squad behaves, and how far it helps.</summary>
    private static void Behave(Report report)
    {
        var watch = new SquadWatch();
        var warps = 0;
        Console.WriteLine("| player | squad | wave reached | kills by the squad | damage taken a wave |");
        Console.WriteLine("|---|---|---|---|---|");
        Play<CarefulPlayer>("uses cover", []);
        Play<CarefulPlayer>("uses cover", First);
        Play<CarefulPlayer>("uses cover", Full);
        Play<IdlePlayer>("does nothing", First);
        Play<IdlePlayer>("does nothing", Full);
        foreach (var finding in watch.Findings) Console.WriteLine(finding);
        report.Row("shots in a burst", (double)watch.Shots / Math.Max(1, watch.Bursts), "");
        report.Row("share of a fight in cover", 100d * watch.Covered / Math.Max(1, watch.Fighting), "%");
        report.AtMost("leader's shots with somebody before his gun", 100d * watch.LeaderBlocked / Math.Max(1, watch.LeaderShots), "%", 3);
        report.Row("went down", watch.Downs, "");
        report.Row("of them helped up again", watch.Revived, "");
        report.AtMost("seconds in a doorway before somebody who wants to pass", watch.DoorsBlocked, "s", 10);
        report.AtMost("things that a player would complain of", watch.Findings.Count, "", 0);
        report.AtMost("put somewhere as they were stuck", warps, "", 0);

        void Play<TPlayer>(string player, CompanionKind[] squad) where TPlayer : ScriptedPlayer, new()
        {
            var (trials, kills) = (new List<Trial>(), 0);
            for (var seed = 1; seed <= Matches; seed++)
            {
                Loop.Begin();
                if (squad.Length > 1) Profile.AddXP(Profile.XpForRank(FullSquadRank) - Profile.XP);
                trials.Add(Trial.Play<TPlayer>("Zirodidez", seed, LastWave, eachSecond: watch.Look, squad: squad));
                kills += SquadTally.CompanionKills;
                warps += CompanionAI.All.Sum(one => one.Warps);
            }

            var waves = trials.Select(trial => trial.Wave).Order().ToList();
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"| {player} | {string.Join(", ", squad.Select(kind => CompanionDefs.Get(kind).displayName))} | {waves[Matches / 2]} ({waves[0]} to {waves[^1]}) | {100f * kills / trials.Sum(trial => trial.Kills):0} % | {trials.Average(trial => trial.DamageTaken / trial.Wave):0} |"));
        }
    }

    /// <summary>One frame of the same siege, with them and without.</summary>
    private static (double Seconds, double Bytes) Cost(CompanionKind[] squad)
    {
        Trial.Play("Zirodidez", 4, 1, longest: 1f, prepare: Tough, squad: squad);
        WaveDirector.I!.Enabled = false;
        EnemyPool.DespawnAll();
        var spots = Scenes.FindAll<SpawnRegion>().SelectMany(region => region.points).Select(point => point.Position).ToList();
        for (var i = 0; i < 10; i++)
            EnemyPool.Spawn(EnemyRole.Standard, spots[i % spots.Count]);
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
