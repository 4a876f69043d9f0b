/*
 * Measures how long software rendering takes for a staged fight from several fixed views. Run
 * times a reference scene, loads the port, kills some soldiers and lets them come to rest, then
 * adds a living squad, all placed by Spawn relative to the player. For each view it takes the best
 * single frame through Time, then the processor time of all cores, and last the time of each
 * render pass. The staging must come before the views, because teleporting the player would shift
 * where soldiers appear.
 */
using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// A fight in the port as a machine without a graphics processor draws it: some soldiers up, some ten dead, seen before the office and
/// from the yard. Triangles tell how much the drawing thread has to prepare, however busy the machine is.
/// </summary>
public sealed class YardBench : Bench
{
    private const int Frames = 60, Dead = 10;

    //                                                name           from                           turned
    private static readonly (string Name, Vector3 From, float Yaw)[] Views =
    [
        ("before the office",   new Vector3(-2f, 0.1f, 3f),     200f),
        ("yard, to the east",   new Vector3(2f, 0.1f, 3f),      80f),
        ("yard, to the quay",   new Vector3(-25f, 0.1f, -9f),   120f),
        ("yard, to the hall",   new Vector3(-25f, 0.1f, -9f),   62f),
    ];

    /// <summary>
    /// Taken in turn by index, starting over after the eighth: of the ten dead, the last two are
    /// again of the standard role.
    /// </summary>
    private static readonly EnemyRole[] Squad =
        [EnemyRole.Standard, EnemyRole.Standard, EnemyRole.Marksman, EnemyRole.Rusher, EnemyRole.Armored, EnemyRole.Heavy, EnemyRole.Standard, EnemyRole.Flanker];

    public override string Name => "yard";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        using var window = new GlWindow("Bench", 64, 64, visible: false);
        // Frames are also reported as multiples of this one, which lets results from different
        // machines be compared: 10 ms against 4 ms is 2.5 times.
        var reference = ReferenceScene.Measure(window).Best;
        report.Row("reference scene, frame", reference, "ms");

        Loop.Begin();
        Quality.MachineLevel = QualityLevel.Software;
        using var renderer = new GlRenderer(window.Gl);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(2f);
        // A fixed seed for the dice of the rules keeps the staged fight as alike as possible
        // between runs.
        Dice.Rules.Seed(5);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(player);
        // Spawn spreads the soldiers around a yaw of 62, which is how this view is turned, so they
        // stand before the player.
        player.motor!.Teleport(Views[3].From, Views[3].Yaw);
        for (var i = 0; i < Dead; i++)
        {
            // Distances go 9, 13, 17, 21 m and start over. The blows turn by 36 degrees each, so
            // ten of them cover the full circle and the bodies don't all fall one way.
            Spawn(player, i, 9f + i % 4 * 4f).Health!.ApplyDamage(new DamageInfo { amount = 1_000f, kind = DamageKind.Bullet, direction = Look.Yaw(i * 36f).Forward(), attackerTeam = Team.Players });
            // More than a few can't fall at once.
            Loop.StepFor(1f);
        }

        Loop.StepFor(10f);
        for (var i = 0; i < Squad.Length; i++) Spawn(player, i, 14f + i % 3 * 5f);
        Loop.StepFor(1.5f);
        foreach (var (name, from, yaw) in Views)
        {
            player.motor!.Teleport(from, yaw);
            // Half a second of ordinary frames after the jump, so that what the new view needs for
            // the first time isn't measured.
            for (var i = 0; i < 30; i++) Frame();
            var best = double.MaxValue;
            for (var i = 0; i < Frames; i++)
            {
                // Nobody thinks meanwhile, but all that moves counts as moved.
                Loop.Step(0.0001f);
                // The fastest of 60 frames is kept, since other programs can only make a frame
                // slower.
                best = Math.Min(best, Time(window, renderer));
            }

            var all = Process.GetCurrentProcess().TotalProcessorTime;
            for (var i = 0; i < Frames; i++) renderer.DrawFrame();
            // Waits for the drawing still under way, so that its work counts within the measured
            // span.
            window.Gl.Finish();
            report.Row($"{name}, processor time of all cores", (Process.GetCurrentProcess().TotalProcessorTime - all).TotalMilliseconds / Frames, "ms");
            report.Row($"{name}, frame", best, "ms");
            report.Row($"{name}, frame of the reference scene", best / reference, "times");
            report.Row($"{name}, triangles", renderer.Triangles, "");
            report.Row($"{name}, draw calls", renderer.DrawCalls, "");
            // Passes are timed in a separate round, so that the timing itself doesn't burden the
            // figures above. Clearing keeps the best times of the previous view out.
            renderer.Times.Enabled = true;
            renderer.Times.Clear();
            for (var i = 0; i < Frames; i++)
            {
                Loop.Step(0.0001f);
                renderer.DrawFrame();
            }

            foreach (var (pass, time) in renderer.Times.Best) report.Row($"{name}, {pass}", time, "ms");
            renderer.Times.Enabled = false;
        }

        void Frame()
        {
            Loop.Step(1f / 60f);
            renderer.DrawFrame();
        }
    }

    private static EnemyAI Spawn(PlayerCombat player, int index, float away)
    {
        // Nine degrees lie between neighbours: index 0 stands at 26 degrees, 4 at 62 and 9 at 107.
        var at = player.Transform.Position + Look.Yaw(62f + (index - 4) * 9f).Forward() * away;
        // The place moves onto walkable ground if there is some within 4 m; otherwise it stays as
        // computed.
        if (Navigation.Sample(at, 4f, out var spot)) at = spot;
        var role = Squad[index % Squad.Length];
        // Yaw 242 is 62 plus 180, so the soldiers look back towards the player.
        return EnemyPool.Spawn(GameAssets.I!.Enemy(role), at, Look.Yaw(242f), ScalingTuning.ForWave(5, WaveModifier.None, false, role), EnemyVariant.None)!;
    }

    private static double Time(GlWindow window, GlRenderer renderer)
    {
        var start = Stopwatch.GetTimestamp();
        renderer.DrawFrame();
        // Without this only the handing over of commands would be timed, not the drawing.
        window.Gl.Finish();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
