/*
 * Times how long forty animated bodies take to advance by a sixtieth of a second and to have the
 * world matrix of every bone read. Run spawns them with different speeds, then measures both loops
 * in one delegate that may not allocate.
 */
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Forty soldiers on the move: every bone gets its pose and its place in the world, every frame.</summary>
public sealed class PeopleBench : Bench
{
    private const int Bodies = 40;

    public override string Name => "people";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        var bodies = new Animator[Bodies];
        for (var i = 0; i < Bodies; i++)
        {
            bodies[i] = Templates.Find("Body_Soldier_01")!.Spawn(new Vector3(i % 8, 0f, i / 8)).Get<Animator>()!;
            bodies[i].Controller = Assets.Load<AnimationController>("Human");
            bodies[i].ByHand = true;
            // This runs from -1 to 1 in five steps and the next from -1 to 3.8 in seven, so a pair
            // of speeds comes again only after 35 bodies.
            bodies[i].Set(Animator.Hash("VelX"), i % 5 * 0.5f - 1f);
            bodies[i].Set(Animator.Hash("VelZ"), i % 7 * 0.8f - 1f);
            // Every fourth one braces a shield while he runs.
            if (i % 4 != 0) continue;
            bodies[i].CrossFade(Animator.Hash("ShieldBrace"), 0f, 1);
            bodies[i].SetLayerWeight(1, 0.8f);
        }

        var sink = 0f;
        var cost = Measure.Of(() =>
        {
            foreach (var body in bodies) body.Advance(1f / 60f);
            // Reading the matrices belongs to the measured work. The sum ends in KeepAlive, so the
            // reads have a use and can't be dropped.
            foreach (var body in bodies)
                foreach (var bone in body.Skeleton!.Bones) sink += bone.LocalToWorld.M42;
        }, 200);
        GC.KeepAlive(sink);
        report.Row($"{Bodies} bodies", cost.Calibrated, "x calibration");
        report.AtMost($"{Bodies} bodies", cost.Microseconds, "us", 1000);
        report.AtMost("allocated", cost.Bytes, "bytes", 0);
    }
}
