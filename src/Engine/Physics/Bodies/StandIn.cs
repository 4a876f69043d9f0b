using Jitter2;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Body = Jitter2.Dynamics.RigidBody;

namespace Quellor.Engine;

/// <summary>
/// A collider without a rigid body, as the simulated bodies see it. It is made when the first body comes near and follows the
/// collider while one is there, pushing what is in its way: a wall, a door, somebody's legs.
/// </summary>
internal sealed class StandIn
{
    private const float FarthestPush = 1f;

    private readonly Collider _collider;
    private readonly World _world;
    private readonly Body _body;
    private readonly HashSet<int> _triangles = [];
    private (ShapeKind Kind, Vector3 HalfSize, float Radius, float HalfCore, object? Corners) _size;
    private bool _moved;
    private bool _driven;

    public StandIn(Collider collider, World world)
    {
        _collider = collider;
        _world = world;
        _body = world.CreateRigidBody();
        _body.MotionType = MotionType.Static;
        _body.Tag = collider;
        var shape = collider.Posed();
        _body.Position = shape.Position.ToJitter();
        _body.Orientation = shape.Rotation().ToJitter();
        TakeSize(shape);
    }

    /// <summary>The collider has another pose or size.</summary>
    public void Moved() => _moved = true;

    public void Remove()
    {
        Simulation.WakeNear(_collider.Bounds);
        Simulation.Remove(this);
        _world.Remove(_body);
    }

    /// <summary>Before a step in which a body is near.</summary>
    public void Refresh(in Bounds near)
    {
        if (_moved) Follow();
        if (_size.Kind == ShapeKind.Surface) AddTriangles(near);
    }

    /// <summary>After a step: what nobody moves on stands still.</summary>
    public void Rest()
    {
        if (!_driven) return;
        _driven = false;
        _body.Velocity = JVector.Zero;
        _body.AngularVelocity = JVector.Zero;
    }

    private void Follow()
    {
        _moved = false;
        var shape = _collider.Posed();
        TakeSize(shape);
        if (shape.Kind == ShapeKind.Surface || Vector3.Distance(shape.Position, _body.Position.ToVector()) > FarthestPush)
        {
            _body.Position = shape.Position.ToJitter();
            _body.Orientation = shape.Rotation().ToJitter();
            return;
        }

        _driven = true;
        _body.MotionType = MotionType.Kinematic;
        Driving.Towards(_body, shape.Position, shape.Rotation(), Clock.FixedDelta);
    }

    private void TakeSize(in QueryShape shape)
    {
        var size = (shape.Kind, shape.HalfSize, shape.Radius, shape.HalfCore, (object?)shape.Hull ?? shape.Surface);
        if (size == _size) return;
        _size = size;
        _body.ClearShapes(MassInertiaUpdateMode.Preserve);
        _triangles.Clear();
        if (SolidPart.Shape(shape) is { } solid) _body.AddShape(solid, MassInertiaUpdateMode.Preserve);
    }

    /// <summary>Large meshes are taken over piece by piece.</summary>
    private void AddTriangles(in Bounds near)
    {
        Span<int> found = stackalloc int[256];
        var shape = _collider.Posed();
        foreach (var triangle in found[..shape.Surface!.Near(shape, near, found)])
            if (_triangles.Add(triangle)) _body.AddShape(new TriangleShape(shape.Surface.ForSimulation, triangle), MassInertiaUpdateMode.Preserve);
    }
}
