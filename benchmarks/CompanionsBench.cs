using System.Diagnostics;
using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// What a squad of three costs in a fight, and whether it behaves in fifty whole matches. <c>./bench companions price</c> measures the cost alone,
/// <c>./bench companions full</c> plays the matches of one squad, <c>./bench companions full 3</c> three of them; see <see cref="Squads"/>.
/// </summary>
public sealed class CompanionsBench : Bench
{
    private const int Frames = 3600, LastWave = 30;

    /// <summary>From which all three places of the squad are open.</summary>
    private const int FullSquadRank = 80;

    private static readonly CompanionKind[] First = [CompanionKind.Grenadier], Full = [CompanionKind.Grenadier, CompanionKind.Shield, CompanionKind.Marksman];

    /// <summary>What they think and do, without the grenades that one of them throws about.</summary>
    private static readonly CompanionKind[] Minds = [CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Marksman];

    private const string Price = "price";

    /// <summary>"Idle" ones have a leader who does nothing.</summary>
    private static readonly (string Name, CompanionKind[] Who, bool Idle)[] Squads =
        [("none", [], false), ("first", First, false), ("full", Full, false), ("idle-first", First, true), ("idle-full", Full, true)];

    /// <summary>Of each squad.</summary>
    private int _matches = 10;

    public override string Name => "companions";

    /// <summary>Matches come out the same on a busy machine.</summary>
    public override bool MindsNobody => Only is not Price;

    public override void Run(Report report)
    {
        if (Only is null)
        {
            SideBySide.Run(report, Name, [Price]);
            SideBySide.Run(report, Name, Squads.Select(static squad => squad.Name));
            return;
        }

        ContentRoot.AddGame();
        Loop.Begin();
        if (Only is Price)
        {
            Weigh(report);
            return;
        }

        var words = Only.Split(' ');
        if (words is [_, var matches]) _matches = int.Parse(matches, CultureInfo.InvariantCulture);
        foreach (var squad in Squads)
            if (squad.Name == words[0]) Behave(report, squad);
    }

    private static void Weigh(Report report)
    {
        // The first run also pays for what is done only once.
        Cost(Minds);
        var (alone, bytesAlone) = Cost([]);
        var (led, bytes) = Cost(Minds);
        report.AtMost("three companions, a frame", (led - alone) * 1e6, "us", 300);
        report.AtMost("allocated a frame by them", Math.Max(0d, bytes - bytesAlone), "bytes", 64);
    }

    /// <summary>How a squad behaves in its matches, and how far it helps.</summary>
    private void Behave(Report report, (string Name, CompanionKind[] Who, bool Idle) squad)
    {
        var watch = new SquadWatch();
        var (trials, kills, warps) = (new List<Trial>(), 0, 0);
        for (var seed = 1; seed <= _matches; seed++)
        {
            Loop.Begin();
            if (squad.Who.Length > 1) Profile.AddXP(Profile.XpForRank(FullSquadRank) - Profile.XP);
            trials.Add(squad.Idle
                ? Trial.Play<IdlePlayer>("Zirodidez", seed, LastWave, eachSecond: watch.Look, squad: squad.Who)
                : Trial.Play<CarefulPlayer>("Zirodidez", seed, LastWave, eachSecond: watch.Look, squad: squad.Who));
            kills += SquadTally.CompanionKills;
            warps += CompanionAI.All.Sum(static one => one.Warps);
        }

        var waves = trials.Select(static trial => trial.Wave).Order().ToList();
        report.Row($"{squad.Name}: wave reached ({waves[0]} to {waves[^1]})", waves[_matches / 2], "");
        report.Row($"{squad.Name}: damage taken a wave", trials.Average(static trial => trial.DamageTaken / trial.Wave), "");
        if (squad.Who.Length == 0) return;
        foreach (var finding in watch.Findings) Console.WriteLine(finding);
        report.Row($"{squad.Name}: kills by the squad", 100d * kills / trials.Sum(static trial => trial.Kills), "%");
        report.Row($"{squad.Name}: shots in a burst", (double)watch.Shots / Math.Max(1, watch.Bursts), "");
        report.Row($"{squad.Name}: share of a fight in cover", 100d * watch.Covered / Math.Max(1, watch.Fighting), "%");
        report.AtMost($"{squad.Name}: leader's shots with somebody before his gun", 100d * watch.LeaderBlocked / Math.Max(1, watch.LeaderShots), "%", 3);
        report.Row($"{squad.Name}: went down", watch.Downs, "");
        report.Row($"{squad.Name}: of them helped up again", watch.Revived, "");
        report.AtMost($"{squad.Name}: seconds in a doorway before somebody who wants to pass", watch.DoorsBlocked, "s", 2.5);
        report.AtMost($"{squad.Name}: things that a player would complain of", watch.Findings.Count, "", 0);
        report.AtMost($"{squad.Name}: put somewhere as they were stuck", warps, "", 0);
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
        // Stores for tracers, sparks and letters grow until a fight has shown its most: what counts is play after that.
        Loop.StepFor(60f, 1f / 60f);
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < Frames; i++) Loop.Step(1f / 60f);
        return (Stopwatch.GetElapsedTime(start).TotalSeconds / Frames, (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames);
    }

    private static void Tough(ScriptedPlayer hand) => hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object);
}
