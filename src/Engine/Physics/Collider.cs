namespace Quellor.Engine;

/// <summary>
/// A shape that queries meet and moving bodies bump into. It follows its object's transform,
/// world scale included; a moved collider is seen at its new place by the next query.
/// In a new scene colliders wake first, so that whoever wakes after them finds the world complete.
/// </summary>
[Order(update: -20_000)]
public abstract class Collider : Component, ITransformWatcher
{
    private const int None = -1;

    private int _shape = None;
    private bool _moved;
    private HashSet<Collider>? _passed;

    /// <summary>Met only by queries that ask for triggers, and never bumped into.</summary>
    public bool IsTrigger { get; set => Refit(ref field, value); }

    /// <summary>Only there to be shot at: characters walk through it.</summary>
    public bool LetsWalkersThrough { get; set; }

    /// <summary>The upright box around it where it is now, enabled or not.</summary>
    public Bounds Bounds => Posed().Bounds();

    /// <summary>The rigid body that carries this collider, on this object or above it.</summary>
    [Live]
    public RigidBody? Body => Object.GetInParents<RigidBody>();

    /// <summary>It isn't part of the scenery that was built with the scene and stands still.</summary>
    internal bool HasMoved => _shape != None && Physics.World.Moves(_shape);

    /// <summary>The step of the simulation that came after its last move.</summary>
    internal int MovedBefore { get; private set; } = -1;

    /// <summary>The running body that has this collider as a part.</summary>
    internal RigidBody? Carrier { get; set; }

    /// <summary>What simulated bodies bump into in its place, once one has come near.</summary>
    internal StandIn? StandIn { get; set; }

    /// <summary>A ray against this collider alone, enabled or not.</summary>
    public bool Ray(Vector3 origin, Vector3 direction, float reach, out RayHit hit)
    {
        hit = default;
        if (!Physics.Accepts(origin, direction, reach) || !Physics.Normalize(ref direction)) return false;
        if (!new RayProbe(origin, direction).Meets(Posed(), reach, out var contact)) return false;
        hit = new RayHit(contact, this);
        return true;
    }

    /// <summary>The point of the surface nearest to a point; the point itself when it is inside.</summary>
    public Vector3 ClosestPoint(Vector3 point) => Physics.Accepts(point, point, 0f) ? ShapeDistance.Closest(Posed(), point) : point;

    void ITransformWatcher.Moved(Transform transform) => Refit();

    protected override void OnEnabled()
    {
        _shape = Physics.World.Add(Posed(), Scenes.Replacing);
        Transform.Watch(this);
        if (!IsTrigger) Body?.Rebuild();
    }

    protected override void OnDisabled()
    {
        Transform.Unwatch(this);
        Physics.World.Remove(_shape);
        _shape = None;
        StandIn?.Remove();
        StandIn = null;
        Carrier.Live()?.Rebuild();
    }

    protected override void OnDestroyed()
    {
        if (_passed is null) return;
        foreach (var other in _passed) other._passed!.Remove(this);
        _passed = null;
    }

    /// <summary>Has the next query look at it again.</summary>
    internal void Refit()
    {
        if (_moved || _shape == None) return;
        _moved = true;
        Physics.NoteMoved(this);
    }

    /// <summary>Takes over the present pose and size.</summary>
    internal void Follow()
    {
        _moved = false;
        if (_shape == None) return;
        Physics.World[_shape] = Posed();
        Physics.World.Changed(_shape);
        StandIn?.Moved();
        MovedBefore = Simulation.StepCount;
    }

    /// <summary>For properties that shape it.</summary>
    private protected void Refit<T>(ref T field, T value)
    {
        field = value;
        Refit();
    }

    internal void Pass(Collider other, bool pass)
    {
        if (pass) (_passed ??= []).Add(other);
        else _passed?.Remove(other);
    }

    /// <summary>Whether it goes through another collider, or is the same one.</summary>
    internal bool PassesThrough(Collider? other) =>
        ReferenceEquals(this, other) || (other is not null && ((other.LetsWalkersThrough && this is CharacterController) || (_passed is not null && _passed.Contains(other))));

    internal QueryShape Posed()
    {
        var shape = new QueryShape { Owner = this, IsTrigger = IsTrigger, LayerBit = 1 << Object.Layer, Position = Transform.Position };
        shape.Turn(Transform.Rotation);
        Pose(ref shape);
        return shape;
    }

    /// <summary>Gives the shape its kind and size. It already stands and is turned like the transform.</summary>
    private protected abstract void Pose(ref QueryShape shape);
}
