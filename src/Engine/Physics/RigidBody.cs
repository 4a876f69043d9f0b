using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Quellor.Engine;

/// <summary>How a push counts.</summary>
public enum Push
{
    /// <summary>Heavier bodies gain less speed.</summary>
    Impulse,

    /// <summary>Metres a second, whatever the weight.</summary>
    Velocity,
}

/// <summary>
/// Lets an object and its colliders fall, roll and be pushed. Runs after the fixed steps; a sleeping body costs nothing.
/// A kinematic one is moved by its transform and only pushes others.
/// </summary>
public sealed class RigidBody : Component
{
    private Jitter2.Dynamics.RigidBody? _body;
    private Vector3 _centerOfMass;
    private Vector3 _velocity;
    private Vector3 _spin;
    private bool _kinematic;
    private bool _followed;

    /// <summary>Kilograms.</summary>
    public float Mass { get; set; } = 1f;

    public bool UseGravity { get; set; } = true;

    /// <summary>Share of the speed lost in a second, about.</summary>
    public float Drag { get; set; } = 0.05f;

    public float SpinDrag { get; set; } = 0.5f;

    public float Friction { get; set; } = 0.5f;

    public float Bounce { get; set; }

    /// <summary>Never passes through thin walls; for grenades and other small, fast things.</summary>
    public bool Continuous { get; set; }

    /// <summary>Radians a second.</summary>
    public float MostSpin { get; set; } = 20f;

    public bool Kinematic
    {
        get => _kinematic;
        set
        {
            if (_kinematic == value) return;
            _kinematic = value;
            if (_body is not null) Rebuild();
        }
    }

    public Vector3 Velocity
    {
        get => _body is null ? _velocity : Bodies.From(_body.Velocity);
        set
        {
            _velocity = value;
            if (_body is null || _kinematic) return;
            _body.SetActivationState(true);
            _body.Velocity = Bodies.To(value);
        }
    }

    /// <summary>Axis times radians a second.</summary>
    public Vector3 Spin
    {
        get => _body is null ? _spin : Bodies.From(_body.AngularVelocity);
        set
        {
            _spin = value;
            if (_body is null || _kinematic) return;
            _body.SetActivationState(true);
            _body.AngularVelocity = Bodies.To(value);
        }
    }

    public bool Asleep => _body is { IsActive: false };

    public Vector3 CenterOfMass => Transform.TransformPoint(_centerOfMass);

    internal Jitter2.Dynamics.RigidBody? Native => _body;

    public void Wake() => _body?.SetActivationState(true);

    public void Sleep()
    {
        Velocity = Vector3.Zero;
        Spin = Vector3.Zero;
        _body?.SetActivationState(false);
    }

    public void Add(Vector3 push, Push kind = Push.Impulse)
    {
        if (!Maths.IsFinite(push)) return;
        Velocity += kind == Push.Velocity ? push : push / Mass;
    }

    /// <summary>Pushes at a point, which also sets the body spinning.</summary>
    public void AddAt(Vector3 impulse, Vector3 point)
    {
        if (_body is null || _kinematic || !Maths.IsFinite(impulse) || !Maths.IsFinite(point)) return;
        _body.SetActivationState(true);
        _body.ApplyImpulse(Bodies.To(impulse), Bodies.To(point));
    }

    /// <summary>Pushes away from a blast, less with the distance. <paramref name="lift"/> lowers the blast's centre so that things fly up.</summary>
    public void AddExplosion(float speed, Vector3 center, float radius, float lift = 0f, Push kind = Push.Velocity)
    {
        var way = CenterOfMass - (center - new Vector3(0f, lift, 0f));
        var distance = Vector3.Distance(CenterOfMass, center);
        if (distance >= radius) return;
        Add(way.Direction() * (speed * (1f - distance / radius)), kind);
    }

    protected override void OnEnabled() => Build();

    protected override void OnDisabled() => Remove();

    /// <summary>Call after adding or changing colliders of a body that runs already.</summary>
    public void Rebuild()
    {
        if (!Running) return;
        var velocity = Velocity;
        var spin = Spin;
        Remove();
        Build();
        Velocity = velocity;
        Spin = spin;
    }

    /// <summary>Before a simulation step: hands over where code has put the body.</summary>
    internal void BeforeStep(float delta)
    {
        if (_body is null) return;
        var position = Bodies.To(CenterOfMass);
        var rotation = Bodies.To(Transform.Rotation);
        if (_kinematic)
        {
            // Through its speed, so that what it touches is pushed and not swallowed.
            var way = position - _body.Position;
            if (way.LengthSquared() > 4f) _body.Position = position;
            else _body.Velocity = way * (1f / delta);
            _body.Orientation = rotation;
            return;
        }

        var spin = _body.AngularVelocity.Length();
        if (spin > MostSpin) _body.AngularVelocity *= MostSpin / spin;
        if (_followed && (position - _body.Position).LengthSquared() < 1e-8f && Math.Abs(JQuaternion.Dot(rotation, _body.Orientation)) > 0.999999f) return;
        _body.SetActivationState(true);
        _body.Position = position;
        _body.Orientation = rotation;
    }

    /// <summary>After a simulation step: carries the object along.</summary>
    internal void AfterStep()
    {
        if (_body is null || _kinematic || (!_body.IsActive && _followed)) return;
        _followed = true;
        var rotation = Bodies.From(_body.Orientation);
        var position = Bodies.From(_body.Position) - Vector3.Transform(_centerOfMass * Transform.Scale, rotation);
        if (!Maths.IsFinite(position) || !Maths.IsFinite(rotation))
        {
            Log.Error($"[RigidBody] \"{Object.Name}\" lost its place; it was put to rest.");
            Enabled = false;
            return;
        }

        Transform.SetPose(position, rotation);
    }

    private void Build()
    {
        var colliders = new List<Collider>();
        Collect(Transform, colliders);
        var center = Bounds.Empty;
        foreach (var collider in colliders) center = center.With(collider.Bounds);
        _centerOfMass = colliders.Count > 0 ? Transform.InverseTransformPoint(center.Center) : Vector3.Zero;
        _body = Bodies.Add(this, colliders);
        _followed = false;
        if (_kinematic) return;
        _body.Velocity = Bodies.To(_velocity);
        _body.AngularVelocity = Bodies.To(_spin);
    }

    private void Remove()
    {
        if (_body is null) return;
        _velocity = Velocity;
        _spin = Spin;
        Bodies.Remove(this);
        _body = null;
    }

    private static void Collect(Transform at, List<Collider> colliders)
    {
        foreach (var component in at.Object.Components)
            if (component is Collider { Enabled: true, IsTrigger: false } collider) colliders.Add(collider);
        foreach (var child in at.Children)
            if (child.Object.ActiveSelf && child.Object.Get<RigidBody>() is null) Collect(child, colliders);
    }
}
