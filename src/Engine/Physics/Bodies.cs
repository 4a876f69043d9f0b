/*
 * Runs a Jitter2 world beside the scene and ties it to the physics phase of the loop. Add first
 * sees to it that the scenery is copied in as static bodies, then builds a body from the owner's
 * colliders and lists the owner in Simulated. Physics.Step calls Bodies.Step, which lets the
 * listed owners act before and after the world moves. The world is made on first use and disposed
 * by Reset, so a native body must not be used past that.
 */
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Quellor.Engine;

/// <summary>
/// The simulation of rigid bodies. It holds a copy of the scenery, made when the first body appears,
/// and knows nothing of hit volumes and characters.
/// </summary>
internal static class Bodies
{
    private const int SubSteps = 2;

    private static readonly List<RigidBody> Simulated = [];
    private static World? _world;
    private static int _sceneryOf;

    internal static World World => _world ??= Create();

    public static JVector To(Vector3 vector) => new(vector.X, vector.Y, vector.Z);

    public static Vector3 From(JVector vector) => new(vector.X, vector.Y, vector.Z);

    public static JQuaternion To(Quaternion turn) => new(turn.X, turn.Y, turn.Z, turn.W);

    public static Quaternion From(JQuaternion turn) => new(turn.X, turn.Y, turn.Z, turn.W);

    public static Jitter2.Dynamics.RigidBody Add(RigidBody owner, List<Collider> colliders)
    {
        // Comes before the body is made and the owner is listed: it may call Reset, which disposes
        // the world, and it decides that by Simulated being empty.
        EnsureScenery();
        var body = World.CreateRigidBody();
        body.Tag = owner.Object;
        body.Position = To(owner.CenterOfMass);
        body.Orientation = To(owner.Transform.Rotation);
        foreach (var collider in colliders) AddShapes(body, collider);
        if (body.Shapes.Count == 0) body.AddShape(new SphereShape(0.05f), MassInertiaUpdateMode.Preserve);
        // The shapes went in with Preserve, so mass and inertia are worked out once, here, from
        // all of them. A mass of 0 becomes 0.01.
        body.SetMassInertia(Math.Max(0.01f, owner.Mass));
        body.Friction = owner.Friction;
        body.Restitution = owner.Bounce;
        // Drag counts per second, damping per step: a drag of 0.5 with steps of 0.02 s gives 0.01.
        // The clamp keeps it a fraction.
        body.Damping = (Math.Clamp(owner.Drag * Clock.FixedDelta, 0f, 1f), Math.Clamp(owner.SpinDrag * Clock.FixedDelta, 0f, 1f));
        body.AffectedByGravity = owner.UseGravity;
        body.EnableCcd = owner.Continuous;
        body.DeactivationTime = TimeSpan.FromSeconds(0.5);
        body.DeactivationThreshold = (0.6f, 0.4f);
        if (owner.Kinematic) body.MotionType = MotionType.Kinematic;
        Simulated.Add(owner);
        return body;
    }

    public static void Remove(RigidBody owner)
    {
        Simulated.Remove(owner);
        if (owner.Native is { } body) World.Remove(body);
    }

    public static void Step()
    {
        if (_world is null || Simulated.Count == 0) return;
        World.Gravity = To(Physics.Gravity);
        for (var i = 0; i < Simulated.Count; i++) Simulated[i].BeforeStep(Clock.FixedDelta);
        World.Step(Clock.FixedDelta, multiThread: false);
        // Backwards, so that an owner that removes itself in AfterStep shifts only those already
        // done.
        for (var i = Simulated.Count - 1; i >= 0; i--) Simulated[i].AfterStep();
    }

    public static void Reset()
    {
        Simulated.Clear();
        _world?.Dispose();
        _world = null;
        _sceneryOf = 0;
    }

    private static World Create() => new()
    {
        SolveMode = SolveMode.Deterministic, SubstepCount = SubSteps, SolverIterations = (4, 2), BroadPhaseFilter = new LayerFilter(),
    };

    /// <summary>Once a scene: everything that stands still and is solid.</summary>
    private static void EnsureScenery()
    {
        if (_world is not null && _sceneryOf == Scenes.Active.Handle) return;
        // Scenery of an earlier scene goes with its world, but only when no body is simulated
        // there; otherwise the world stays and the new scenery joins it.
        if (Simulated.Count == 0) Reset();
        _sceneryOf = Scenes.Active.Handle;
        foreach (var collider in Scenes.FindAll<Collider>())
        {
            // Triggers aren't solid, and colliders that belong to a body come in through Add.
            if (collider.IsTrigger || !collider.Running || collider is CharacterController || collider.Body is not null) continue;
            if (collider.Object.GetInParents<CharacterController>() is not null) continue;
            var body = World.CreateRigidBody();
            body.Tag = collider.Object;
            body.Position = To(collider.Transform.Position);
            body.Orientation = To(collider.Transform.Rotation);
            AddShapes(body, collider);
            body.MotionType = MotionType.Static;
        }
    }

    /// <summary>Copies a collider's posed shapes, relative to the body.</summary>
    private static void AddShapes(Jitter2.Dynamics.RigidBody body, Collider collider)
    {
        // The posed shape is in world space, and the conjugate undoes the body's rotation. An
        // unturned body at (0, 1, 0) with a shape at (0, 3, 0) gets the offset (0, 2, 0).
        var back = Quaternion.Conjugate(From(body.Orientation));
        var origin = From(body.Position);
        var shape = collider.Posed();
        {
            RigidBodyShape? copy = shape.Kind switch
            {
                ShapeKind.Sphere => new SphereShape(shape.Radius),
                ShapeKind.Capsule => new CapsuleShape(shape.Radius, shape.HalfCore * 2f),
                ShapeKind.Box => new BoxShape(To(shape.HalfSize * 2f)),
                ShapeKind.Hull => new PointCloudShape(Array.ConvertAll(shape.Hull!.Corners, To).AsEnumerable()),
                _ => null,
            };
            // A null copy is taken for a mesh, and the cast relies on that: a new ShapeKind needs
            // a case above.
            if (copy is null) { AddTriangles(body, ((MeshCollider)collider).Mesh!, collider.Transform.Scale); return; }
            var offset = Vector3.Transform(shape.Position - origin, back);
            var right = Vector3.Transform(shape.Right, back);
            var up = Vector3.Transform(shape.Up, back);
            var forward = Vector3.Transform(shape.Forward, back);
            // The axes are at right angles, so two of them tell whether the shape is turned. Turns
            // below about 0.26 degrees and offsets up to 0.1 mm are dropped, which spares the
            // wrapping shape.
            var turned = Vector3.Dot(right, Vector3.UnitX) < 0.99999f || Vector3.Dot(up, Vector3.UnitY) < 0.99999f;
            if (turned || offset.LengthSquared() > 1e-8f)
                copy = new TransformedShape(copy, To(offset), JMatrix.FromColumns(To(right), To(up), To(forward)));
            body.AddShape(copy, MassInertiaUpdateMode.Preserve);
        }

    }

    private static void AddTriangles(Jitter2.Dynamics.RigidBody body, Mesh mesh, Vector3 scale)
    {
        // Only the scale is baked in, since a scenery body already has the collider's position and
        // rotation.
        var corners = Array.ConvertAll(mesh.Positions, corner => To(corner * scale));
        var triangles = new TriangleMesh(corners.AsSpan(), mesh.Indices.AsSpan(), ignoreDegenerated: true);
        body.AddShapes(TriangleShape.CreateAllShapes(triangles), MassInertiaUpdateMode.Preserve);
    }

    /// <summary>Bodies of layers that ignore one another pass through, and so do the parts of one ragdoll.</summary>
    private sealed class LayerFilter : IBroadPhaseFilter
    {
        /// <summary>
        /// False drops the pair. Two parts count as one ragdoll when both have a parent, they share
        /// a root and at least one has a Joint. Crates under one root without joints still collide,
        /// and so does a root object with its own parts, if their layers allow it.
        /// </summary>
        public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b)
        {
            if (a is not RigidBodyShape { RigidBody.Tag: SceneObject first } || b is not RigidBodyShape { RigidBody.Tag: SceneObject second}) return true;
            if (!Physics.LayersCollide(first.Layer, second.Layer)) return false;
            return first.Transform.Parent is null || second.Transform.Parent is null || first.Get<Joint>() is null && second.Get<Joint>() is null
                || !ReferenceEquals(first.Transform.Root, second.Transform.Root);
        }
    }
}

public static partial class Physics
{
    private const int StepsBetweenRenewals = 25;
    private static int _steps;

    /// <summary>Most bodies of one kind of work; ragdolls beyond it should be frozen by their owner.</summary>
    public const int MostRagdolls = 8;

    [LoadHook(LoadPhase.CodeLoaded, -50)]
    internal static void HookLoop() => Loop.On(FramePhase.Physics, "Physics", Step);

    private static void Step()
    {
        Bodies.Step();
        // Steps without bodies count too, so the renewal comes at steps 25, 50, 75, whether
        // anything moved or not.
        if (++_steps % StepsBetweenRenewals == 0) World.Renew();
    }

    private static void ResetBodies()
    {
        Bodies.Reset();
        _steps = 0;
    }
}
