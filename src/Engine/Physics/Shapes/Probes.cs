/*
 * Lets a ray and a capsule answer the same question: do they meet a shape, or a single triangle,
 * within a given reach? A shape of kind Surface gets the probe handed on to its surface. For other
 * shapes the ray asks ShapeRays, while the capsule wraps its distance in a gap, ToShape or
 * ToTriangle, and gives that to Sweep.Run. The probes are immutable, so one can be tried against
 * many shapes in turn.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>Something convex that moves along a straight line and meets shapes: a ray or a capsule.</summary>
internal interface IProbe
{
    /// <summary>Of length 1.</summary>
    Vector3 Direction { get; }

    /// <summary>Middle and half size of the upright box around it where it starts.</summary>
    Vector3 Center { get; }

    Vector3 Extents { get; }

    bool Meets(in QueryShape shape, float reach, out Contact contact);

    bool Meets(in Triangle triangle, float reach, out Contact contact);
}

internal readonly struct RayProbe(Vector3 origin, Vector3 direction) : IProbe
{
    private readonly Vector3 _origin = origin;

    public Vector3 Direction { get; } = direction;

    public Vector3 Center => _origin;

    // A thin box has no room for rounding.
    public Vector3 Extents => new(1e-4f);

    /// <summary>
    /// The point is worked out from the distance, which relies on Direction having length 1.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Meets(in QueryShape shape, float reach, out Contact contact)
    {
        if (shape.Kind == ShapeKind.Surface) return shape.Surface!.Meets(shape, this, reach, out contact);
        contact = default;
        if (!ShapeRays.Hit(shape, _origin, Direction, reach, out contact.Distance, out contact.Normal)) return false;
        contact.Point = _origin + Direction * contact.Distance;
        return true;
    }

    /// <summary>
    /// The contact takes the triangle's own normal, without turning it towards the ray.
    /// </summary>
    public bool Meets(in Triangle triangle, float reach, out Contact contact)
    {
        contact = default;
        if (!triangle.Ray(_origin, Direction, reach, out contact.Distance)) return false;
        contact.Normal = triangle.Normal;
        contact.Point = _origin + Direction * contact.Distance;
        return true;
    }
}

/// <summary>A capsule with the core a-b; a sphere when both are one point.</summary>
internal readonly struct CapsuleProbe(Vector3 a, Vector3 b, float radius, Vector3 direction, StartOverlap start) : IProbe
{
    private readonly CapsuleVolume _volume = new(a, b, radius);
    private readonly StartOverlap _start = start;

    public Vector3 Direction { get; } = direction;

    public Vector3 Center => (_volume.A + _volume.B) * 0.5f;

    /// <summary>
    /// Half the core's span on each axis, plus the radius and a margin. A core from (0, 0, 0) to
    /// (0, 2, 0) with radius 0.5 gives (0.5, 1.5, 0.5) before the margin.
    /// </summary>
    public Vector3 Extents => Vector3.Abs(_volume.A - _volume.B) * 0.5f + new Vector3(_volume.Radius + 2f * Sweep.Touching);

    public bool Meets(in QueryShape shape, float reach, out Contact contact)
    {
        // With StartOverlap.Skip a hit is dropped if the capsule touches the surface where it
        // starts. That is tested only after a hit, so contact may be filled in although the result
        // is false.
        if (shape.Kind == ShapeKind.Surface)
            return shape.Surface!.Meets(shape, this, reach, out contact) && (_start != StartOverlap.Skip || !shape.Surface.Touches(shape, _volume));
        var gap = new ToShape(_volume, shape, Direction);
        return Sweep.Run(ref gap, Direction, reach, _start, out contact);
    }

    /// <summary>
    /// Unless the start is Entering, sliding along a triangle is no hit either: normal (0, 1, 0)
    /// and direction (1, 0, 0) give 0, which is refused.
    /// </summary>
    public bool Meets(in Triangle triangle, float reach, out Contact contact)
    {
        contact = default;
        // What moves about bumps into both sides; what only looks around sees fronts.
        if (_start != StartOverlap.Entering && Vector3.Dot(triangle.Normal, Direction) >= 0f) return false;
        var gap = new ToTriangle(_volume, triangle, Direction);
        return Sweep.Run(ref gap, Direction, reach, _start, out contact);
    }

    /// <summary>
    /// Holds references, not copies, so it must not outlive the volume and the shape it was made
    /// from.
    /// </summary>
    private readonly ref struct ToShape(in CapsuleVolume volume, in QueryShape shape, Vector3 direction) : IGap
    {
        private readonly ref readonly QueryShape _shape = ref shape;
        private readonly ref readonly CapsuleVolume _volume = ref volume;

        /// <summary>
        /// Moves the core, not the shape, and takes the radius off at the end: a core 0.8 away with
        /// radius 0.5 leaves a gap of 0.3. Below zero the capsule reaches into the shape.
        /// </summary>
        public float After(float way, out Vector3 normal, out Vector3 point)
        {
            var moved = direction * way;
            return ShapeDistance.ToSegment(_shape, _volume.A + moved, _volume.B + moved, out normal, out point) - _volume.Radius;
        }
    }

    private readonly ref struct ToTriangle(in CapsuleVolume volume, in Triangle triangle, Vector3 direction) : IGap
    {
        private readonly ref readonly Triangle _triangle = ref triangle;
        private readonly ref readonly CapsuleVolume _volume = ref volume;

        public float After(float way, out Vector3 normal, out Vector3 point)
        {
            var moved = direction * way;
            return _triangle.ToSegment(_volume.A + moved, _volume.B + moved, out normal, out point) - _volume.Radius;
        }
    }
}
