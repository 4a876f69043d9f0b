using Jitter2.Dynamics.Constraints;

namespace Quellor.Engine;

/// <summary>
/// Ties this object's rigid body to another at a point, like a shoulder: it may swing inside a cone and twist between two angles.
/// </summary>
public sealed class Joint : Component
{
    private readonly List<Constraint> _constraints = [];

    /// <summary>The body it hangs on.</summary>
    public RigidBody? Connected { get; set; }

    /// <summary>In this object's space.</summary>
    public Vector3 Anchor { get; set; }

    /// <summary>The direction of the limb, in this object's space. Twisting turns about it.</summary>
    public Vector3 Axis { get; set; } = Vector3.UnitY;

    /// <summary>Degrees from the pose in which it was enabled.</summary>
    public float Swing { get; set; } = 40f;

    public float TwistLow { get; set; } = -20f;

    public float TwistHigh { get; set; } = 20f;

    /// <summary>When set, it bends about this axis only, like a knee, between the two twist angles.</summary>
    public Vector3? Hinge { get; set; }

    protected override void OnEnabled()
    {
        if (!Connected.Exists() || Connected.Native is not { } parent || Object.Get<RigidBody>()?.Native is not { } child)
        {
            Log.Warn($"[Joint] \"{Object.Name}\" has no two bodies to tie together.");
            return;
        }

        var world = Bodies.World;
        var socket = world.CreateConstraint<BallSocket>(parent, child);
        socket.Initialize(Bodies.To(Transform.TransformPoint(Anchor)));
        _constraints.Add(socket);
        if (Hinge is { } hinge)
        {
            var angle = world.CreateConstraint<HingeAngle>(parent, child);
            angle.Initialize(Bodies.To(Transform.TransformDirection(hinge)), AngularLimit.FromDegree(TwistLow, TwistHigh));
            _constraints.Add(angle);
            return;
        }

        var axis = Bodies.To(Transform.TransformDirection(Axis).Direction());
        var cone = world.CreateConstraint<ConeLimit>(parent, child);
        cone.Initialize(axis, AngularLimit.FromDegree(0f, Swing));
        cone.Softness = 0.02f;
        _constraints.Add(cone);
        var twist = world.CreateConstraint<TwistAngle>(parent, child);
        twist.Initialize(axis, axis, AngularLimit.FromDegree(TwistLow, TwistHigh));
        twist.Softness = 0.02f;
        _constraints.Add(twist);
    }

    protected override void OnDisabled()
    {
        foreach (var constraint in _constraints)
            if (constraint.Handle.IsZero == false) Bodies.World.Remove(constraint);
        _constraints.Clear();
    }
}
