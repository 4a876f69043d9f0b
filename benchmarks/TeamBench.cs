/*
 * Benchmarks allied teams in two parts, which Only can pick singly by "cost" or "maps". Cost plays
 * the same siege without and with the squad through Fight and reports the difference, so that the
 * siege itself drops out. Landings runs once for each available map: it draws callers on the
 * navigation mesh, times TeamLandings.Find for them and measures the walk from the landing to the
 * caller. It then calls a real team to the player and counts who has arrived. Both parts drive the
 * game through the static Loop, so scene, director and player must be set up before frames are
 * stepped.
 */
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What the largest team costs beside three companions, and on every map whether it gets down and to whoever has called it.</summary>
public sealed class TeamBench : Bench
{
    /// <summary>
    /// At 60 frames a second, 28,800 frames are eight minutes of play, long enough to even out
    /// single costly frames.
    /// </summary>
    private const int Frames = 28_800, Callers = 25;
    private const float Frame = 1f / 60f;

    private static readonly CompanionKind[] Squad = [CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Marksman];

    public override string Name => "team";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        if (Only is null or "cost") Cost(report);
        if (Only is null or "maps")
            foreach (var map in MapCatalog.Available()) Landings(report, map);
    }

    private static void Cost(Report report)
    {
        // The first run also pays for what is done only once.
        Fight(Squad, AlliedTeams.BodyLimit - 1);
        var (alone, bytesAlone) = Fight([], 0);
        var (together, bytes) = Fight(Squad, AlliedTeams.BodyLimit - 1);
        report.AtMost("three companions and seven soldiers, a frame", together - alone, "ms", 1);
        // The difference of two averages can fall below zero, which would mean nothing here, so it
        // is held at zero.
        report.AtMost("allocated a frame by them", Math.Max(0d, bytes - bytesAlone), "bytes", 64);
    }

    /// <summary>One frame of the same siege, with them and without.</summary>
    private static (double Milliseconds, double Bytes) Fight(CompanionKind[] squad, int soldiers)
    {
        Trial.Play("Zirodidez", 4, 1, longest: 1f, prepare: static hand => hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object), squad: squad);
        // With the director off and the pool emptied, the ten enemies spawned below are the whole
        // opposition, the same in either run.
        WaveDirector.I!.Enabled = false;
        EnemyPool.DespawnAll();
        var player = PlayerCombat.Local!;
        if (soldiers > 0) AlliedTeam.Call(player, player.Object.Get<PlayerEquipment>()!, TeamKind.Support, soldiers, TeamLandings.Find(player.Transform.Position));
        Loop.StepFor(AlliedTeam.LeavesAfter(soldiers) + 10f, Frame);
        var spots = Scenes.FindAll<SpawnRegion>().SelectMany(static region => region.points).Select(static point => point.Position).ToList();
        for (var i = 0; i < 10; i++) EnemyPool.Spawn(EnemyRole.Standard, spots[i % spots.Count]);
        // Enemies and companions can't be hurt from here on, as the player can't already, so the
        // load stays the same through all measured frames.
        foreach (var enemy in EnemyAI.Alive) enemy.Health!.Invulnerable.Hold(enemy);
        foreach (var one in CompanionAI.All) one.Health.Invulnerable.Hold(one);
        // Called soldiers are counted among the companions too. If one is missing, the figures
        // would look too good, so the run stops instead.
        if (CompanionAI.All.Count != squad.Length + soldiers) throw new InvalidOperationException("They aren't all there.");
        // Stores for tracers, sparks and letters grow until a fight has shown its most: what counts is play after that.
        Loop.StepFor(60f, Frame);
        var (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), WorkClock.Milliseconds);
        for (var i = 0; i < Frames; i++) Loop.Step(Frame);
        return ((WorkClock.Milliseconds - start) / Frames, (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames);
    }

    private static void Landings(Report report, MapInfo map)
    {
        Loop.Begin();
        Loop.Start(map.sceneName);
        for (var i = 0; i < 30; i++) Loop.Step(Frame);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(player);
        // The fixed seed draws the same callers in each run as long as the map's mesh stays the
        // same.
        var (dice, ground, home, path) = (new Dice(7), Navigation.Triangles().Vertices, player.Transform.Position, new NavigationPath());
        var (worst, walks) = (0d, new List<float>());
        while (walks.Count < Callers)
        {
            var caller = ground[dice.Range(0, ground.Length)];
            // Both directions are asked, since a way down needn't be a way up. A rejected point
            // isn't counted: the loop goes on until 25 callers have been accepted.
            if (!Navigation.Joins(home, caller) || !Navigation.Joins(caller, home)) continue;
            var start = WorkClock.Milliseconds;
            var landing = TeamLandings.Find(caller);
            // The first search is left out of the slowest: walks is still empty then, because its
            // length is only added afterwards.
            if (walks.Count > 0) worst = Math.Max(worst, WorkClock.Milliseconds - start);
            // A missing or incomplete path counts as 999 m, far over the 110 m allowed, so a
            // single one fails the map.
            walks.Add(Navigation.FindPath(landing.Ground, caller, path) && path.Status == PathStatus.Complete ? path.Length : 999f);
        }

        report.AtMost($"{map.sceneName}: finding a place, the slowest", worst, "ms", 8);
        report.AtMost($"{map.sceneName}: the longest way to the caller", walks.Max(), "m", 110);
        if (!AlliedTeams.ServerCallIn(player, TeamKind.Support)) throw new InvalidOperationException("No team comes.");
        Loop.StepFor(AlliedTeam.LeavesAfter(3) + 15f, Frame);
        report.AtLeast($"{map.sceneName}: soldiers beside the player 15 s later", AlliedTeam.All[0].Soldiers.Count(one => Vector3.Distance(one.Transform.Position, player.Transform.Position) < 20f), "", 3);
    }
}
