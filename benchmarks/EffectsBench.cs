/*
 * Measures what shooting, fire and target rings add to a frame on a real map whose session and
 * wave director are switched off. Run picks twelve fixed lines of fire, times the first shots and
 * the first blast while they are still new, and then shoots until the effects are in steady use.
 * Only after that does it compare a quiet frame with a busy one. Salvo and Fire follow in the same
 * scene, and Fire uses the same quiet frame as its base.
 */
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Twelve guns that fire ten shots a second each across the first map's yard, with all that is seen of it.</summary>
public sealed class EffectsBench : Bench
{
    private const int Guns = 12;
    private const float Frame = 1f / 60f;

    public override string Name => "effects";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Loop.Start("Zirodidez");
        Scenes.FindFirst<GameSession>(includeInactive: true)!.Object.SetActive(false);
        Scenes.FindFirst<WaveDirector>(includeInactive: true)!.Object.SetActive(false);
        new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(eyes => eyes.Priority = 100).Transform.Position = new Vector3(0f, 1.7f, 0f);
        var rifle = EnemyLoadout.W("Kestrel")!;
        var dice = new Dice(5);
        var shots = new (Vector3 From, Vector3 Way)[Guns];
        // Height shrinks to a tenth before the direction is taken, so the guns fire nearly level
        // across the yard instead of into sky or ground.
        for (var i = 0; i < Guns; i++) shots[i] = (new Vector3(dice.Range(-14f, 14f), 1.5f, dice.Range(-14f, 14f)), (dice.OnSphere() * new Vector3(1f, 0.1f, 1f)).Direction());
        // Shots owed but not yet fired. The fraction is carried from frame to frame, so the rate
        // holds even when a frame's share isn't whole.
        var due = 0f;

        // Surfaces on all lines are looked up beforehand, which keeps the first lookup out of the
        // time of the first shots.
        for (var i = 0; i < 10; i++)
        {
            Step(0);
            foreach (var (from, way) in shots)
                if (Physics.Ray(from, way, 90f, Ballistics.ShotMask, out var hit)) SurfaceLookup.Classify(hit.Collider);
        }

        var first = System.Diagnostics.Stopwatch.GetTimestamp();
        // 72 guns for one frame owe 72 * 10 / 60 = 12 shots, so about a dozen fall into this
        // single frame.
        Step(Guns * 6);
        report.Row("the first shots", System.Diagnostics.Stopwatch.GetElapsedTime(first).TotalMilliseconds, "ms");
        first = System.Diagnostics.Stopwatch.GetTimestamp();
        Fx.Explosion(new Vector3(0f, 0.2f, 6f), 1f);
        Loop.Step(Frame);
        report.Row("the first blast", System.Diagnostics.Stopwatch.GetElapsedTime(first).TotalMilliseconds, "ms");

        // Until every mark has been used once.
        for (var i = 0; i < 6000; i++) Step(Guns);
        // Taken after the long shooting, not before: what those shots left behind weighs on both
        // measurements and drops out of the difference.
        var quiet = Measure.Of(() => Step(0), 120);
        var fight = Measure.Of(() => Step(Guns), 120);
        report.AtMost("12 guns firing, more than a quiet frame", (fight.Microseconds - quiet.Microseconds) / 1000, "ms", 1);
        report.Row("a frame without shots", quiet.Microseconds / 1000, "ms");
        report.AtMost("allocated by a frame of shooting", fight.Bytes - quiet.Bytes, "bytes", 0);
        Salvo(report, dice);
        Fire(report, quiet);

        void Step(int guns)
        {
            // Twelve guns owe 12 * 10 / 60 = 2 shots a frame. Step(0) adds nothing and gives the
            // quiet frame.
            for (due += guns * 10f * Frame; due >= 1f; due--) Shoot(shots[dice.Range(0, Guns)]);
            Loop.Step(Frame);
        }

        void Shoot((Vector3 From, Vector3 Way) shot)
        {
            Fx.WorldMuzzleFlash(shot.From, shot.Way, rifle, suppressed: false);
            if (!Physics.Ray(shot.From, shot.Way, 90f, Ballistics.ShotMask, out var hit)) return;
            // A quarter of the hits count as flesh whatever was struck, so that this effect is in
            // the mix without anybody standing there.
            var surface = dice.Chance(0.25f) ? SurfaceType.Flesh : SurfaceLookup.Classify(hit.Collider);
            Fx.Impact(hit.Point, hit.Normal, surface, true, shot.Way, 1f, silent: true);
            if (Fx.ShouldTrace(rifle, 0, 1)) Fx.Tracer(shot.From, hit.Point, rifle.tracerColor);
        }
    }

    /// <summary>Four flamethrowers that swing about, and ten arcs at any time.</summary>
    private static void Fire(Report report, Cost quiet)
    {
        var frame = 0;
        void Burn()
        {
            frame++;
            // The four stand at x = -9, -3, 3 and 9, a quarter turn apart, and swing by 20 degrees
            // to either side. One swing takes about 126 frames, close to the 120 measured.
            for (var i = 0; i < 4; i++) Fx.BossFlameFeed(new Vector3(i * 6f - 9f, 1.4f, 0f), Look.Yaw(i * 90f + 20f * MathF.Sin(frame * 0.05f)).Forward(), 9f, 8f);
            // One new arc a frame, each lasting 9.5 frames, keeps ten alive. The half frame stops
            // rounding from deciding whether it is nine or ten.
            Fx.ElectricArc(new Vector3(-3f, 1.5f, 4f), new Vector3(1f, 1f, 7f), 9.5f * Frame, 0.03f);
            Loop.Step(Frame);
        }

        for (var i = 0; i < 1200; i++) Burn();
        var fire = Measure.Of(Burn, 120);
        report.AtMost("4 flamethrowers and 10 arcs, more than a quiet frame", (fire.Microseconds - quiet.Microseconds) / 1000, "ms", 0.2);
        report.AtMost("allocated by a frame of fire", fire.Bytes - quiet.Bytes, "bytes", 0);
    }

    /// <summary>Six rockets are on their way: six rings appear in one frame, at other places each time.</summary>
    private static void Salvo(Report report, Dice dice)
    {
        var rings = new GroundRing[6];
        // No Loop.Step in here: only making, placing and destroying the rings is weighed, so no
        // quiet frame has to be subtracted.
        var salvo = Measure.Of(() =>
        {
            for (var i = 0; i < rings.Length; i++)
                (rings[i] = GroundRing.Create("Target").SetDisc(2.6f)).Place(new Vector3(dice.Range(-20f, 20f), 0.1f, dice.Range(-20f, 20f)));
            foreach (var ring in rings) ring.Object.DestroyNow();
        }, 60);
        report.AtMost("six rings in one frame", salvo.Microseconds / 1000, "ms", 1);
        report.Row("allocated by six rings", salvo.Bytes, "bytes");
    }
}
