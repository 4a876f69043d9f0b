/*
 * Measures two things, of which Only can pick one: "sentries" or "crates". The first times frames
 * of one fixed scene before, while and after two sentries fight, and reports what the fight adds
 * to the mean of the two quiet spans. The second draws callers on each available map, times the
 * search for a crate's place and measures the path to it. Both load their own map with cinematics
 * off and disable the wave director.
 */
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What sentries cost that fight, and on every map how soon a place for a crate is found, and how far whoever calls it has to walk.</summary>
public sealed class SupportBench : Bench
{
    private const int Callers = 60;
    private const float Frame = 1f / 60f, LongestWalk = 110f;

    public override string Name => "support";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        if (Only is null or "sentries") Sentries(report);
        Loop.Begin();
        if (Only is null or "crates")
            foreach (var map in MapCatalog.Available()) Crates(report, map);
    }

    private static void Sentries(Report report)
    {
        Loop.Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Loop.Start("Zirodidez");
        for (var i = 0; i < 60; i++) Loop.Step(Frame);
        WaveDirector.I!.Enabled = false;
        foreach (var companion in Scenes.FindAll<CompanionAI>()) companion.NetworkObject!.Despawn();
        var (player, ahead) = (PlayerCombat.Local!, Look.Yaw(117.4f));
        var (stand, gear) = (new Vector3(-29.3f, 0f, 10.2f), player.Object.Get<PlayerEquipment>()!);
        // Four rows of five: i = 7 stands 14 + 2 * 2 = 18 m ahead and 1 * 2 - 4 = -2 m to the
        // right.
        for (var i = 0; i < 20; i++)
        {
            var place = stand + ahead.Forward() * (14f + i % 5 * 2f) + ahead.Right() * (i / 5 * 2f - 4f);
            var enemy = EnemyPool.Spawn(EnemyRole.Standard, place);
            // Neither dying nor acting, the targets stay the same for all three timings.
            enemy.Health!.Invulnerable.Hold(enemy);
            enemy.Enabled = false;
        }

        player.motor!.Teleport(stand, 117.4f);
        for (var i = 0; i < 300; i++) Loop.Step(Frame);
        // Until the compiler has finished with them, frames only get faster.
        for (var i = 0; i < 2; i++) Usual();
        var before = Usual();
        foreach (var grenade in (ReadOnlySpan<bool>)[false, true])
        {
            player.motor.Teleport(stand + ahead.Right() * (grenade ? 1.5f : 0f), 117.4f);
            if (grenade) gear.AddGrenadeSentry();
            else gear.AddSentries(1);
            foreach (var key in (ReadOnlySpan<string>)["key/3", "mouse/leftButton"])
            {
                for (var i = 0; i < 30; i++) Loop.Step(Frame);
                InputDevices.Tap(key);
                for (var i = 0; i < 40; i++) Loop.Step(Frame);
            }
        }

        for (var i = 0; i < 300; i++) Loop.Step(Frame);
        // Without this check, idle or missing sentries would pass as cheap ones.
        if (gear.ActiveSentryCount != 2 || !gear.SentryViews[0].Locked || !gear.SentryViews[1].Locked) throw new InvalidOperationException("The sentries don't fight.");
        var fighting = Usual();
        // Loops over a copy, as a sentry's death may change the list.
        foreach (var sentry in gear.SentryViews.ToArray()) sentry.Health.ApplyDamage(new DamageInfo { amount = 5_000f, attackerTeam = Team.Enemies });
        for (var i = 0; i < 600; i++) Loop.Step(Frame);
        // Timed again so that a steady drift cancels out: 2.0 ms before and 2.2 ms after make 2.1
        // ms to compare with.
        var after = Usual();
        report.Row("a frame without sentries", (before + after) / 2, "ms");
        report.AtMost("two sentries that fight, more than that", fighting - (before + after) / 2, "ms", 0.1);
    }

    /// <summary>Milliseconds of work in a frame.</summary>
    private static double Usual()
    {
        // At 60 frames a second this is 20 s of play.
        const int frames = 1200;
        var start = WorkClock.Milliseconds;
        for (var i = 0; i < frames; i++) Loop.Step(Frame);
        return (WorkClock.Milliseconds - start) / frames;
    }

    private static void Crates(Report report, MapInfo map)
    {
        Loop.Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Loop.Start(map.sceneName);
        for (var i = 0; i < 30; i++) Loop.Step(Frame);
        WaveDirector.I!.Enabled = false;
        var (dice, ground) = (new Dice(7), Navigation.Triangles().Vertices);
        var (home, path) = (GameSession.I!.playerSpawns[0]!.Position, new NavigationPath());
        var (worst, walks, near) = (0d, new List<float>(), 0);
        while (walks.Count < Callers)
        {
            var caller = ground[dice.Range(0, ground.Length)];
            // Asked in both directions, since a way down need not lead back up. Rejected callers
            // don't count towards the sixty.
            if (!Navigation.Joins(home, caller) || !Navigation.Joins(caller, home)) continue;
            var start = WorkClock.Milliseconds;
            var spot = CareDropSpot.Find(caller + new Vector3(dice.Range(-8f, 8f), 0f, dice.Range(-8f, 8f)), caller, Look.Yaw(dice.Range(0f, 360f)).Forward());
            // The first search is left out, as it also pays for compiling the code.
            if (walks.Count > 0) worst = Math.Max(worst, WorkClock.Milliseconds - start);
            Navigation.FindPath(caller, spot.Ground, path);
            var open = !SkyCheck.Covered(spot.Ground) && path.Status == PathStatus.Complete;
            // A covered or unreachable spot counts as 999 m, far above LongestWalk, so a single
            // one fails the map.
            walks.Add(open ? path.Length : 999f);
            if (open && path.Length <= 45f) near++;
        }

        report.AtMost($"{map.sceneName}: finding a place, the slowest", worst, "ms", 8);
        report.AtMost($"{map.sceneName}: the longest walk to a crate", walks.Max(), "m", LongestWalk);
        // 80 % of 60 callers are 48 who walk 45 m or less.
        report.AtLeast($"{map.sceneName}: crates within a short walk", 100.0 * near / Callers, "%", 80);
    }
}
