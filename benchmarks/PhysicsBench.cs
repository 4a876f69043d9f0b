/*
 * Compares the game's ray and sphere casts with those of a Jitter world, then times character
 * moves and the tick of a battle. Town builds the scene, Copy mirrors its boxes into the Jitter
 * world, and both answer the same origins and directions. Fight loads a scene of its own and
 * therefore comes last, when the walkers of the town are no longer needed.
 */
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Quellor.Benchmarks;

/// <summary>Queries against the same ones of the body simulation, in the same world of 3,000 boxes and 500 movers.</summary>
public sealed class PhysicsBench : Bench
{
    private const int Questions = 4_000;

    public override string Name => "physics";

    public override void Run(Report report)
    {
        Loop.Begin();
        Scenes.Define("Bench", () => new Town());
        Scenes.LoadNow("Bench");
        // Every match but the first follows another one, and must not be slower for it.
        Scenes.LoadNow("Bench");
        // Copy reads the colliders of the loaded scene, so it has to follow the last load of the
        // town.
        using var reference = Copy();
        var dice = new Dice(5);
        var origins = new Vector3[Questions];
        var directions = new Vector3[Questions];
        for (var i = 0; i < Questions; i++)
        {
            origins[i] = new Vector3(dice.Range(-70f, 70f), dice.Range(0.5f, 4f), dice.Range(-70f, 70f));
            // Height is cut to 15 percent, so the directions tend to run along the town, where the
            // boxes are, and not into the sky or the floor.
            directions[i] = (dice.OnSphere() * new Vector3(1f, 0.15f, 1f)).Direction();
        }

        // All casts count into this, and KeepAlive takes it at the end, so their results are used.
        var hits = 0;
        var (rays, theirs) = Measure.Compare(() =>
        {
            for (var i = 0; i < Questions; i++)
                if (Physics.Ray(origins[i], directions[i], 60f, ~0, out _)) hits++;
        }, () =>
        {
            for (var i = 0; i < Questions; i++)
                if (reference.DynamicTree.RayCast(To(origins[i]), To(directions[i]), 60f, null, null, out _, out _, out _)) hits++;
        });
        // One measured pass asks all 4,000 questions, hence the division.
        report.Row("ray 60 m", rays.Microseconds / Questions, "us");
        // Their time is divided by the game's: 8,000 us against 2,000 us give 4, which just
        // passes.
        report.AtLeast("ray, against the simulation's", theirs.Microseconds / rays.Microseconds, "x", 4);

        (var sweeps, theirs) = Measure.Compare(() =>
        {
            for (var i = 0; i < Questions; i++)
                if (Physics.SphereCast(origins[i], 0.3f, directions[i], 10f, ~0, out _)) hits++;
        }, () =>
        {
            for (var i = 0; i < Questions; i++)
                if (reference.DynamicTree.SweepCastSphere(0.3f, To(origins[i]), To(directions[i]), 10f, null, null, out _, out _, out _, out _, out _)) hits++;
        });
        report.Row("sphere cast 10 m", sweeps.Microseconds / Questions, "us");
        report.AtLeast("sphere cast, against the simulation's", theirs.Microseconds / sweeps.Microseconds, "x", 4);
        // Only the game's own casts are held to this, not those of the reference.
        report.AtMost("allocated", rays.Bytes + sweeps.Bytes, "bytes", 0);

        var walkers = Scenes.FindAll<CharacterController>();
        var step = 0;
        var moves = Measure.Of(() =>
        {
            step++;
            // Sine and cosine of one angle keep the horizontal way at 0.07 in each move. The angle
            // grows by 0.01 a pass, so the walkers turn slowly instead of pressing in one
            // direction.
            for (var i = 0; i < walkers.Count; i++)
                walkers[i].Move(new Vector3(MathF.Sin(i + step * 0.01f) * 0.07f, -0.1f, MathF.Cos(i + step * 0.01f) * 0.07f));
        }, 50);
        report.Row("character move", moves.Microseconds / walkers.Count, "us");
        report.AtMost("40 characters, allocated", moves.Bytes, "bytes", 0);
        GC.KeepAlive(hits);
        Fight(report);
    }

    /// <summary>
    /// Starts the loop anew and needs the battle loaded before the navigation is built. The 240 s
    /// in ticks of 0.02 s are 12,000 ticks before the first one is measured.
    /// </summary>
    private static void Fight(Report report)
    {
        LoadHooks.AddAssembly(typeof(Battle).Assembly);
        Loop.Begin();
        Scenes.Define("Battle", () => new Battle());
        Scenes.LoadNow("Battle");
        Navigation.Build();
        // Long enough for every list to have seen its longest path.
        Loop.StepFor(240f, 0.02f);
        var tick = Measure.Of(() => Loop.Step(0.02f), 100);
        report.AtMost($"tick of {Battle.Soldiers} soldiers", tick.Microseconds, "us", 1000);
        report.AtMost("tick, allocated", tick.Bytes, "bytes", 0);
        // The distance of all soldiers, divided by their number and the time, is the mean speed. A
        // value near 0 would show that the measured ticks had soldiers standing about.
        report.Row("they walked", BattleSoldier.Walked / Battle.Soldiers / Clock.Time, "m/s");
    }

    private static JVector To(Vector3 vector) => new(vector.X, vector.Y, vector.Z);

    /// <summary>
    /// Takes over only size, position and rotation, which is all that Town gives its boxes.
    /// Whatever else a box gets there must be copied here too, or the two worlds answer different
    /// questions. The caller owns the world and disposes it.
    /// </summary>
    private static Jitter2.World Copy()
    {
        var world = new Jitter2.World();
        foreach (var box in Scenes.FindAll<BoxCollider>())
        {
            var body = world.CreateRigidBody();
            body.AddShape(new BoxShape(To(box.Size)));
            body.Position = To(box.Transform.Position);
            var turn = box.Transform.Rotation;
            body.Orientation = new JQuaternion(turn.X, turn.Y, turn.Z, turn.W);
            body.MotionType = Jitter2.Dynamics.MotionType.Static;
        }

        world.Step(0.02f, false);
        return world;
    }

    private sealed class Town : SceneDefinition
    {
        public override string Name => "Bench";

        public override void Build()
        {
            // Made anew in each Build from the same number, so loading the scene twice doesn't
            // carry on the first sequence.
            var dice = new Dice(9);
            // One metre thick with its centre at -0.5, so the top of the ground lies at 0.
            Add(new Vector3(0f, -0.5f, 0f), new Vector3(160f, 1f, 160f), 0f);
            for (var i = 0; i < 3_000; i++)
                Add(new Vector3(dice.Range(-75f, 75f), dice.Range(0f, 6f), dice.Range(-75f, 75f)),
                    new Vector3(dice.Range(0.2f, 3f), dice.Range(0.2f, 3f), dice.Range(0.2f, 3f)), dice.Range(0f, 360f));
            // These are the 500 movers: each is shifted by 0.01 after its collider has been added,
            // so its pose is no longer the one it was made with.
            for (var i = 0; i < 500; i++)
                Add(new Vector3(dice.Range(-75f, 75f), 1f, dice.Range(-75f, 75f)), new Vector3(0.4f, 0.5f, 0.3f), 0f).Transform.Position += Vector3.UnitY * 0.01f;
            for (var i = 0; i < 40; i++)
            {
                var walker = new SceneObject("Walker");
                // The highest box has its centre at 6 and half a height of 1.5, so it ends at 7.5.
                // Starting at 8 keeps the position of a walker above all of them.
                walker.Transform.Position = new Vector3(dice.Range(-60f, 60f), 8f, dice.Range(-60f, 60f));
                walker.Add<CharacterController>();
            }
        }

        /// <summary>
        /// The pose is set before the collider is added. The object is returned so that the movers
        /// can still be shifted.
        /// </summary>
        private static SceneObject Add(Vector3 center, Vector3 size, float yaw)
        {
            var box = new SceneObject("Box");
            box.Transform.SetPose(center, Look.Yaw(yaw));
            box.Add<BoxCollider>(collider => collider.Size = size);
            return box;
        }
    }
}
