/*
 * Checks soldiers in two ways. First, scripted players go through waves on several seeds while one
 * IdleWatch, shared by all trials, collects those who do nothing. Then Field sets up a fight of a
 * fixed size and returns how much longer its frames take than those of the emptied match. Run
 * holds an ordinary mix to a limit in time, and a late mix to a ratio against riflemen alone.
 */
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What eighteen soldiers in a fight cost, and whether anybody stands about in the first ten waves.</summary>
public sealed class EnemiesBench : Bench
{
    private const int Soldiers = 18;
    private const int Frames = 1800;

    /// <summary>
    /// Dealt out in turn to 18 soldiers, the six entries come three times each: six Standard and
    /// three of every other role.
    /// </summary>
    private static readonly EnemyRole[] Mix = [EnemyRole.Standard, EnemyRole.Standard, EnemyRole.Flanker, EnemyRole.Marksman, EnemyRole.Armored, EnemyRole.Rusher];

    /// <summary>Who comes together after wave 70, in such numbers.</summary>
    private static readonly EnemyRole[] Late =
    [
        EnemyRole.Standard, EnemyRole.Marksman, EnemyRole.Medic, EnemyRole.Jammer, EnemyRole.Leader, EnemyRole.Armored, EnemyRole.GunCrew, EnemyRole.GunCrew, EnemyRole.Standard,
        EnemyRole.MortarCrew, EnemyRole.MortarCrew, EnemyRole.Flanker, EnemyRole.Marksman, EnemyRole.Standard, EnemyRole.Heavy, EnemyRole.Standard, EnemyRole.Rusher, EnemyRole.Standard,
    ];

    public override string Name => "enemies";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        var watch = new IdleWatch();
        var waves = 0;
        for (var seed = 3; seed <= 6; seed++)
        {
            waves += Trial.Play("Zirodidez", seed, 10, prepare: Tough, eachSecond: watch.Look).Wave;
            // Somebody who hides finds others who don't know what to do.
            waves += Trial.Play<CarefulPlayer>("Zirodidez", seed, 10, eachSecond: watch.Look).Wave;
        }

        foreach (var finding in watch.Findings) Console.WriteLine($"idle: {finding}");
        report.Row("waves watched", waves, "");
        report.AtMost("soldiers who did nothing for 5 s", watch.Findings.Count, "", 0);

        var (soldiers, bytes) = Field(Mix);
        report.AtMost("thinking and acting, a frame", soldiers * 1e6, "us", 500);
        report.Row("allocated a frame", bytes, "bytes");
        // No two fights are the same, so several are weighed.
        var (late, riflemen) = (0.0, 0.0);
        // Both sums cover three fights, so their ratio needs no averaging. A list of one role
        // makes all eighteen riflemen.
        for (var fight = 0; fight < 3; fight++) (late, riflemen) = (late + Field(Late).Seconds, riflemen + Field([EnemyRole.Standard]).Seconds);
        report.AtMost("eighteen of a late wave, against eighteen riflemen", late / riflemen, "x", 1.25);
    }

    /// <summary>What soldiers of these roles add to a frame.</summary>
    private static (double Seconds, double Bytes) Field(EnemyRole[] roles)
    {
        Trial.Play("Zirodidez", 4, 1, longest: 1f, prepare: Tough);
        // The director stops before the field is cleared; otherwise new waves could come into the
        // empty measurement or join the eighteen.
        WaveDirector.I!.Enabled = false;
        EnemyPool.DespawnAll();
        var (empty, _) = Measure();
        var spots = SpawnSpots();
        // Roles and spots wrap around: with fewer than 18 spots some are used twice. A map without
        // any would fail here with a division by zero.
        for (var i = 0; i < Soldiers; i++)
            EnemyPool.Spawn(GameAssets.I!.Enemy(roles[i % roles.Length]), spots[i % spots.Count], Quaternion.Identity, ScalingTuning.ForWave(5, WaveModifier.None, false, roles[i % roles.Length]), EnemyVariant.None);
        // Nobody may die, or the later frames would be measured with fewer than eighteen.
        foreach (var enemy in EnemyAI.Alive) enemy.Health!.Invulnerable.Hold(enemy);
        Loop.StepFor(10f, 1f / 60f);
        var (full, bytes) = Measure();
        // The empty match is taken off the time only; the bytes are those of the whole frame.
        return (full - empty, bytes);
    }

    /// <summary>
    /// Two seconds run unmeasured, then 1800 frames are averaged. If they take 900 ms of work, that
    /// is 0.0005 s a frame, or 500 us in the report.
    /// </summary>
    private static (double Seconds, double Bytes) Measure()
    {
        Loop.StepFor(2f, 1f / 60f);
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var start = WorkClock.Milliseconds;
        for (var i = 0; i < Frames; i++) Loop.Step(1f / 60f);
        return ((WorkClock.Milliseconds - start) / 1000 / Frames, (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames);
    }

    private static List<Vector3> SpawnSpots() => [.. Scenes.FindAll<SpawnRegion>().SelectMany(region => region.points).Select(point => point.Position)];

    /// <summary>
    /// Keeps the player alive, so that the fight goes on for as long as it is measured.
    /// </summary>
    private static void Tough(ScriptedPlayer hand) => hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object);
}
