using Jitter2.Dynamics.Constraints;

namespace Quellor.Engine;

/// <summary>
/// Ties this object's rigid body to another at a point. It may twist about one axis and swing about the two others,
/// each within limits, counted from the pose in which the joint was enabled: a shoulder, or with little swing a knee.
/// In a new scene joints wake after all bodies.
/// </summary>
[Order(update: -18_000)]
public sealed class Joint : Component
{
    /// <summary>Below this swing in degrees it is a hinge.</summary>
    private const float HingeSwing = 10f;

    private readonly List<Constraint> _constraints = [];

    /// <summary>The body it hangs on.</summary>
    public RigidBody? Connected { get; set; }

    /// <summary>In this object's space.</summary>
    public Vector3 Anchor { get; set; }

    /// <summary>The axis to twist about, in this object's space.</summary>
    public Vector3 Axis { get; set; } = Vector3.UnitX;

    /// <summary>The first axis to swing about, in this object's space. The second is at right angles to both.</summary>
    public Vector3 SwingAxis { get; set; } = Vector3.UnitY;

    /// <summary>Degrees; a positive twist turns this body like <see cref="Look.Around"/> turns about the axis.</summary>
    public float TwistLow { get; set; } = -20f;

    public float TwistHigh { get; set; } = 20f;

    /// <summary>Degrees to either side about <see cref="SwingAxis"/>.</summary>
    public float Swing { get; set; } = 40f;

    /// <summary>Degrees to either side about the second swing axis.</summary>
    public float SecondSwing { get; set; } = 40f;

    protected override void OnEnabled()
    {
        if (Connected.Live()?.Align() is not { } parent || Object.Get<RigidBody>()?.Align() is not { } child)
        {
            Log.Warn($"[Joint] \"{Object.Name}\" has no two bodies to tie together.");
            return;
        }

        var axis = Transform.TransformDirection(Axis).Direction();
        var swingAxis = Transform.TransformDirection(SwingAxis).OnPlane(axis).Direction();
        var socket = Simulation.World.CreateConstraint<BallSocket>(parent, child);
        socket.Initialize(Transform.TransformPoint(Anchor).ToJitter());
        _constraints.Add(socket);
        if (Swing < HingeSwing && SecondSwing < HingeSwing)
        {
            // Twist and swing lose their way at such bends; a hinge doesn't, and gives way a little by itself.
            var hinge = Simulation.World.CreateConstraint<HingeAngle>(parent, child);
            hinge.Initialize(axis.ToJitter(), AngularLimit.FromDegree(TwistLow, TwistHigh));
            _constraints.Add(hinge);
            return;
        }

        var twist = Simulation.World.CreateConstraint<TwistAngle>(parent, child);
        twist.Initialize(axis.ToJitter(), axis.ToJitter(), AngularLimit.FromDegree(TwistLow, TwistHigh));
        // A turn about the swing axis moves the twist axis at right angles to it.
        var cone = Simulation.World.CreateConstraint<EllipticalConeLimit>(parent, child);
        cone.Initialize(axis.ToJitter(), Vector3.Cross(swingAxis, axis).ToJitter(), AngularLimit.FromDegree(0f, Swing), AngularLimit.FromDegree(0f, SecondSwing));
        // Stiff limits shiver and never fall asleep.
        twist.Softness = cone.Softness = 0.02f;
        _constraints.Add(twist);
        _constraints.Add(cone);
    }

    protected override void OnDisabled()
    {
        foreach (var constraint in _constraints)
            if (constraint.IsValid) Simulation.World.Remove(constraint);
        _constraints.Clear();
    }
}
