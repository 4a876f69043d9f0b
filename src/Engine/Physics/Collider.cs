namespace Quellor.Engine;

/// <summary>
/// A shape that queries meet and moving bodies bump into. It follows its object's transform,
/// world scale included; a moved collider is seen at its new place by the next query.
/// </summary>
public abstract class Collider : Component, ITransformWatcher
{
    private int[] _shapes = [];
    private bool _isTrigger;

    /// <summary>Met only by queries that ask for triggers, and never bumped into.</summary>
    public bool IsTrigger
    {
        get => _isTrigger;
        set
        {
            _isTrigger = value;
            Refit();
        }
    }

    public Bounds Bounds
    {
        get
        {
            Physics.Follow();
            if (_shapes.Length == 0) return new Bounds(Transform.Position, Transform.Position);
            var bounds = Bounds.Empty;
            foreach (var index in _shapes) bounds = bounds.With(Physics.World[index].Bounds());
            return bounds;
        }
    }

    /// <summary>The rigid body that carries this collider, on this object or above it.</summary>
    [Live]
    public RigidBody? Body => Object.GetInParents<RigidBody>();

    internal bool IsMoved { get; set; }

    /// <summary>True when pairs with this collider were switched off.</summary>
    internal bool HasExceptions { get; set; }

    internal ReadOnlySpan<int> Shapes => _shapes;

    /// <summary>A ray against this collider alone, enabled or not.</summary>
    public bool Ray(Vector3 origin, Vector3 direction, float reach, out RayHit hit)
    {
        hit = default;
        if (!Physics.Accepts(origin, direction, reach) || !Physics.Normalize(ref direction)) return false;
        Physics.Follow();
        var found = false;
        foreach (ref readonly var shape in Pose())
        {
            if (!ShapeRays.Hit(shape, origin, direction, reach, out var distance, out var normal)) continue;
            found = true;
            reach = distance;
            hit = new RayHit { Collider = this, Distance = distance, Normal = normal, Point = origin + direction * distance };
        }

        return found;
    }

    /// <summary>The point of the surface nearest to a point; the point itself when it is inside.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        var best = float.MaxValue;
        var closest = point;
        foreach (ref readonly var shape in Pose())
        {
            var distance = ShapeDistance.ToSegment(shape, point, point, out _, out var on);
            if (distance >= best) continue;
            best = distance;
            closest = distance <= 0f ? point : on;
        }

        return closest;
    }

    void ITransformWatcher.Moved(Transform transform) => Physics.NoteMoved(this);

    protected override void OnEnabled()
    {
        var posed = Pose();
        _shapes = new int[posed.Length];
        for (var i = 0; i < posed.Length; i++) _shapes[i] = Physics.World.Add(posed[i], Scenes.Replacing);
        Transform.Watch(this);
    }

    protected override void OnDisabled()
    {
        Transform.Unwatch(this);
        foreach (var index in _shapes) Physics.World.Remove(index);
        _shapes = [];
    }

    /// <summary>Call when a size has changed.</summary>
    protected void Refit()
    {
        if (_shapes.Length > 0) Physics.NoteMoved(this);
    }

    /// <summary>Takes over the transform's pose.</summary>
    internal void Follow()
    {
        IsMoved = false;
        if (_shapes.Length == 0) return;
        var posed = Pose();
        if (posed.Length != _shapes.Length)
        {
            OnDisabled();
            OnEnabled();
            return;
        }

        for (var i = 0; i < posed.Length; i++)
        {
            Physics.World[_shapes[i]] = posed[i];
            Physics.World.Changed(_shapes[i]);
        }
    }

    /// <summary>The shapes at the transform's present pose. The span is good until the next call.</summary>
    private protected abstract ReadOnlySpan<QueryShape> Pose();

    private protected QueryShape Start(ShapeKind kind, Vector3 center)
    {
        var shape = new QueryShape
        {
            Kind = kind, Owner = this, IsTrigger = _isTrigger, LayerBit = 1 << Object.Layer, Position = Transform.TransformPoint(center),
        };
        shape.Turn(Transform.Rotation);
        return shape;
    }
}
