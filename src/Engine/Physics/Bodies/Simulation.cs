using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Body = Jitter2.Dynamics.RigidBody;

namespace Quellor.Engine;

/// <summary>
/// Moves the rigid bodies, after the fixed steps of the components. It knows the bodies and, as they come near them, the
/// colliders that bodies can bump into; everybody else asks the query world.
/// </summary>
internal static class Simulation
{
    /// <summary>A step of 1/50 s is too long for stacks and joints: with 2, the joints of a falling body gape.</summary>
    private const int SubSteps = 4;

    /// <summary>Parents before children, so that a child is placed last.</summary>
    private static readonly List<RigidBody> Bodies = [];

    private static readonly List<StandIn> StandIns = [];
    private static World? _world;

    /// <summary>How many steps have been taken.</summary>
    internal static int StepCount { get; private set; }

    internal static World World => _world ??= new World
    {
        SolveMode = SolveMode.Deterministic, SubstepCount = SubSteps, SolverIterations = (4, 1), BroadPhaseFilter = new PairFilter(),
    };

    public static Body Add(RigidBody owner)
    {
        var depth = Depth(owner.Transform);
        var at = Bodies.Count;
        while (at > 0 && Depth(Bodies[at - 1].Transform) > depth) at--;
        Bodies.Insert(at, owner);
        return World.CreateRigidBody();
    }

    public static void Remove(RigidBody owner, Body body)
    {
        Bodies.Remove(owner);
        World.Remove(body);
    }

    /// <summary>Has bodies bump into a collider that came near one.</summary>
    public static void StandFor(Collider collider, in Bounds near)
    {
        if (collider.StandIn is null) StandIns.Add(collider.StandIn = new StandIn(collider, World));
        collider.StandIn.Refresh(near);
    }

    public static void Remove(StandIn standIn) => StandIns.Remove(standIn);

    /// <summary>Wakes what lies on or near something that is going away.</summary>
    public static void WakeNear(in Bounds place)
    {
        foreach (var body in Bodies)
            if (body.Asleep && body.Extent.Grown(0.05f).Overlaps(place)) body.Wake();
    }

    public static void Step()
    {
        if (Bodies.Count == 0) return;
        var delta = Clock.FixedDelta;
        if (delta <= 0f) return;
        World.Gravity = Physics.Gravity.ToJitter();
        Physics.Follow();
        for (var i = 0; i < Bodies.Count; i++) Bodies[i].BeforeStep(delta);
        World.Step(delta, multiThread: false);
        for (var i = 0; i < Bodies.Count; i++) Bodies[i].AfterStep();
        for (var i = 0; i < StandIns.Count; i++) StandIns[i].Rest();
        StepCount++;
    }

    /// <summary>Places the objects between the last two steps, so that they glide at any frame rate.</summary>
    public static void Show()
    {
        var part = Clock.FixedPart;
        for (var i = 0; i < Bodies.Count; i++) Bodies[i].Show(part);
    }

    public static void Reset()
    {
        Bodies.Clear();
        StandIns.Clear();
        _world?.Dispose();
        _world = null;
        StepCount = 0;
    }

    private static int Depth(Transform transform)
    {
        var depth = 0;
        for (var at = transform.Parent; at is not null; at = at.Parent) depth++;
        return depth;
    }

    /// <summary>Layers and pairs that ignore one another pass through, and so do bodies tied by a joint.</summary>
    private sealed class PairFilter : IBroadPhaseFilter
    {
        public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b)
        {
            if (a is not RigidBodyShape first || b is not RigidBodyShape second) return true;
            if (ColliderOf(first) is not { } one || ColliderOf(second) is not { } other) return true;
            return Physics.Collides(one, other) && !AreTied(first.RigidBody, second.RigidBody);
        }

        private static bool AreTied(Body a, Body b)
        {
            foreach (var joint in a.Constraints)
                if (ReferenceEquals(joint.Body1, b) || ReferenceEquals(joint.Body2, b)) return true;
            return false;
        }

        private static Collider? ColliderOf(RigidBodyShape shape) => shape is SolidPart part ? part.Collider : shape.RigidBody.Tag as Collider;
    }
}
