/*
 * Weighs ragdolls in two states, falling and lying, against the same ground without bodies. An
 * empty frame is timed first, and its cost is taken off both results. Rows of bodies then drop one
 * after another, each timed for its first second and left to settle, so that by the last
 * measurement all of them lie there together.
 */
using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What the dead cost: eight who fall at the same moment, and as many as may lie about.</summary>
public sealed class CorpsesBench : Bench
{
    private const int Falling = 8, Lying = 24;

    public override string Name => "corpses";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        GameSettings.SetBodies(Lying);
        var ground = Primitives.Make("Ground", Primitives.Cube, new Material(), collider: true);
        ground.Transform.LocalScale = new Vector3(200f, 1f, 200f);
        // A cube one unit high, centred at -0.5, has its top at y = 0, the height at which Fall
        // spawns the bodies.
        ground.Transform.Position = new Vector3(0f, -0.5f, 0f);
        var empty = Measure.Of(() => Loop.Step(1f / 60f), 200);
        var best = double.MaxValue;
        // 24 / 8 gives three rows. The division drops a remainder, so Lying has to stay a multiple
        // of Falling for the labels to hold.
        for (var row = 0; row < Lying / Falling; row++)
        {
            Fall(row);
            var start = Stopwatch.GetTimestamp();
            Loop.StepFor(1f);
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMicroseconds / 60);
            Loop.StepFor(11f);
        }

        report.AtMost($"{Falling} fall, a frame of the first second", best - empty.Microseconds, "us", 2_000);
        var lie = Measure.Of(() => Loop.Step(1f / 60f), 200);
        report.AtMost($"{Lying} lie, a frame", lie.Microseconds - empty.Microseconds, "us", 60);
        report.AtMost("allocated a frame", lie.Bytes - empty.Bytes, "bytes", 0);
    }

    private static void Fall(int row)
    {
        for (var i = 0; i < Falling; i++)
        {
            var body = Templates.Find("Body_Soldier_01")!.Spawn(new Vector3(i * 3f, 0f, row * 3f)).Get<Skeleton>()!;
            var ragdoll = Ragdoll.Create(body, new Ragdoll.Setup(body.Transform))!;
            ragdoll.Buckle(1f);
            // Steps of 45 degrees push the eight bodies of a row eight different ways, from 0 to
            // 315.
            ragdoll.Hit(body.Transform.Position + Vector3.UnitY * 1.3f, Look.Yaw(i * 45f).Forward(), 60f, headshot: false);
        }
    }
}
