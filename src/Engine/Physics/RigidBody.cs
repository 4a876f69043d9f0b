using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Quellor.Engine;

/// <summary>
/// Lets an object fall, roll and be pushed, with all solid colliders on it and below it. Moves after the fixed steps,
/// is shown gliding in between, and costs next to nothing while it sleeps. In a new scene bodies wake after all colliders.
/// </summary>
[Order(update: -19_000)]
public sealed partial class RigidBody : Component
{
    private readonly List<Collider> _parts = [];
    private Jitter2.Dynamics.RigidBody? _body;
    private bool _outdated;

    /// <summary>From the object's origin, in its axes but not its scale.</summary>
    private Vector3 _center;

    private Vector3 _velocity, _spin;
    private Posed _before, _now, _shown;
    private int _version;
    private bool _settled;
    private bool _driven;
    private float _tunedFor;

    /// <summary>Kilograms.</summary>
    public float Mass { get; set => Tune(ref field, value); } = 1f;

    /// <summary>Above 1 it is harder to set spinning than its shape says.</summary>
    public float Inertia { get; set => Tune(ref field, value); } = 1f;

    /// <summary>Share of the speed that is lost in a second.</summary>
    public float Drag { get; set => Tune(ref field, value); } = 0.05f;

    /// <summary>Share of the spin that is lost in a second.</summary>
    public float SpinDrag { get; set => Tune(ref field, value); } = 0.5f;

    public float Friction { get; set => Tune(ref field, value); } = 0.5f;

    /// <summary>0 lands like a sandbag, 1 comes back as high.</summary>
    public float Bounce { get; set => Tune(ref field, value); }

    public bool UseGravity { get; set => Tune(ref field, value); } = true;

    /// <summary>Never passes through thin walls; for grenades and other small, fast things.</summary>
    public bool Continuous { get; set => Tune(ref field, value); }

    /// <summary>Radians a second.</summary>
    public float MostSpin { get; set; } = 20f;

    /// <summary>Moved by its transform alone; it pushes others and nothing pushes it.</summary>
    public bool Kinematic
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (_body is null) return;
            _body.Velocity = JVector.Zero;
            _body.AngularVelocity = JVector.Zero;
            _body.MotionType = value ? MotionType.Kinematic : MotionType.Dynamic;
            if (!value) Place();
        }
    }

    public bool Asleep => _body is { IsActive: false };

    /// <summary>Where its weight is, as it is shown.</summary>
    public Vector3 CenterOfMass => Transform.Position + Vector3.Transform(_center, Transform.Rotation);

    /// <summary>The upright box around it in the simulation.</summary>
    internal Bounds Extent
    {
        get
        {
            var extent = Bounds.Empty;
            foreach (var shape in _body!.Shapes)
                extent = extent.With(new Bounds(shape.WorldBoundingBox.Min.ToVector(), shape.WorldBoundingBox.Max.ToVector()));
            return extent;
        }
    }

    /// <summary>Takes its colliders in afresh. Only needed after changing the size of one.</summary>
    public void Rebuild() => _outdated = true;

    protected override void OnEnabled()
    {
        _body = Simulation.Add(this);
        _body.DeactivationTime = TimeSpan.FromSeconds(0.5);
        _body.DeactivationThreshold = (0.6f, 0.4f);
        TakeParts();
        if (Kinematic) _body.MotionType = MotionType.Kinematic;
        Velocity = _velocity;
        Spin = _spin;
    }

    protected override void OnDisabled()
    {
        if (_body is null) return;
        (_velocity, _spin) = (Velocity, Spin);
        foreach (var part in _parts) part.Carrier = null;
        _parts.Clear();
        Simulation.WakeNear(Extent);
        Simulation.Remove(this, _body);
        _body = null;
    }

    /// <summary>The simulated body where the transform is now, for joints to be made.</summary>
    internal Jitter2.Dynamics.RigidBody? Align()
    {
        if (_outdated) TakeParts();
        if (_body is not null) Place();
        return _body;
    }

    private void TakeParts()
    {
        _outdated = false;
        if (_body is null) return;
        foreach (var part in _parts) part.Carrier = null;
        _parts.Clear();
        _body.ClearShapes(MassInertiaUpdateMode.Preserve);
        Collect(Transform);
        // Joints hold on to the centre.
        if (_body.Constraints.Count == 0) _center = FindCenter();
        Place();

        var back = Quaternion.Conjugate(Transform.Rotation);
        foreach (var part in _parts)
        {
            var shape = part.Posed();
            var offset = Vector3.Transform(shape.Position - CenterOfMass, back);
            var turn = JMatrix.CreateFromQuaternion((back * shape.Rotation()).ToJitter());
            _body.AddShape(new SolidPart(part, SolidPart.Shape(shape)!, offset.ToJitter(), turn), MassInertiaUpdateMode.Preserve);
        }

        if (_parts.Count == 0) _body.AddShape(new SphereShape(0.05f), MassInertiaUpdateMode.Preserve);
        Tune();
    }

    private void Collect(Transform at)
    {
        foreach (var component in at.Object.Components)
        {
            if (component is not Collider { Running: true, IsTrigger: false } collider || collider.Posed().Kind == ShapeKind.Surface) continue;
            collider.Carrier = this;
            _parts.Add(collider);
        }

        foreach (var child in at.Children)
            if (child.Object.Active && child.Object.Get<RigidBody>() is null) Collect(child);
    }

    private Vector3 FindCenter()
    {
        var weight = 0f;
        var sum = Vector3.Zero;
        foreach (var part in _parts)
        {
            var shape = part.Posed();
            SolidPart.Shape(shape)!.CalculateMassInertia(out _, out var middle, out var mass);
            sum += (shape.Position + shape.ToWorld(middle.ToVector())) * mass;
            weight += mass;
        }

        return weight > 0f ? Vector3.Transform(sum / weight - Transform.Position, Quaternion.Conjugate(Transform.Rotation)) : Vector3.Zero;
    }

    private void Tune<T>(ref T field, T value)
    {
        field = value;
        _tunedFor = 0f;
    }

    private void Tune()
    {
        var body = _body!;
        _tunedFor = Clock.FixedDelta;
        body.SetMassInertia(Math.Max(0.01f, Mass));
        if (Inertia != 1f) body.SetMassInertia(body.InverseInertia * (1f / Inertia), 1f / Math.Max(0.01f, Mass), setAsInverse: true);
        body.Damping = (Math.Clamp(Drag * _tunedFor, 0f, 1f), Math.Clamp(SpinDrag * _tunedFor, 0f, 1f));
        body.Friction = Friction;
        body.Restitution = Bounce;
        body.AffectedByGravity = UseGravity;
    }
}
