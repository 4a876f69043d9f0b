using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>
/// How far a line segment (the core of a capsule, or a point for a sphere) is from a solid shape.
/// Spheres, capsules and boxes have closed forms; the rest goes through <see cref="Gjk"/>.
/// </summary>
internal static class ShapeDistance
{
    /// <summary>
    /// Below 0 inside a round shape; 0 with a zero normal when the segment cuts a flat one.
    /// The normal points from the shape to the segment.
    /// </summary>
    [SkipLocalsInit]
    public static float ToSegment(in QueryShape shape, Vector3 a, Vector3 b, out Vector3 normal, out Vector3 point)
    {
        switch (shape.Kind)
        {
            case ShapeKind.Sphere:
                return Round(Segments.Nearest(a, b, shape.Position), shape.Position, shape.Radius, out normal, out point);
            case ShapeKind.Capsule:
                var half = shape.Up * shape.HalfCore;
                Segments.Nearest(a, b, shape.Position - half, shape.Position + half, out var onSegment, out var onCore);
                return Round(onSegment, onCore, shape.Radius, out normal, out point);
        }

        var start = shape.ToLocal(a - shape.Position);
        var end = shape.ToLocal(b - shape.Position);
        float distance;
        Vector3 localNormal, localPoint;
        if (shape.Kind == ShapeKind.Box)
        {
            distance = BoxToSegment(start, end, shape.HalfSize, out localNormal, out localPoint);
        }
        else
        {
            Span<Vector3> segment = stackalloc Vector3[2];
            segment[0] = start;
            segment[1] = end;
            distance = Gjk.Distance(segment, Vector3.Zero, shape.Hull!.Corners, out localNormal, out localPoint);
        }

        normal = shape.ToWorld(localNormal);
        point = shape.Position + shape.ToWorld(localPoint);
        return distance;
    }

    /// <summary>How deep a capsule is in a shape, and the way out. Works when the core is inside the solid too.</summary>
    public static float Depth(in QueryShape shape, in CapsuleVolume capsule, out Vector3 normal)
    {
        if (shape.Kind == ShapeKind.Surface) return shape.Surface!.Depth(shape, capsule, out normal);
        var distance = ToSegment(shape, capsule.A, capsule.B, out normal, out _);
        if (normal != default) return capsule.Radius - distance;

        // The core is inside: out through the nearest side.
        var start = shape.ToLocal(capsule.A - shape.Position);
        var end = shape.ToLocal(capsule.B - shape.Position);
        var best = float.MaxValue;
        var way = Vector3.UnitY;
        if (shape.Kind == ShapeKind.Box)
        {
            for (var axis = 0; axis < 3; axis++)
                for (var side = -1; side <= 1; side += 2)
                {
                    var outward = Vector3.Zero;
                    outward[axis] = side;
                    Consider(outward, shape.HalfSize[axis]);
                }
        }
        else
        {
            foreach (var plane in shape.Hull!.Planes) Consider(plane.AsVector3(), plane.W);
        }

        normal = shape.ToWorld(way);
        return best + capsule.Radius;

        void Consider(Vector3 outward, float offset)
        {
            var depth = offset - MathF.Min(Vector3.Dot(outward, start), Vector3.Dot(outward, end));
            if (depth >= best) return;
            best = depth;
            way = outward;
        }
    }

    /// <summary>The nearest point of a shape; the point itself when it is inside.</summary>
    public static Vector3 Closest(in QueryShape shape, Vector3 point)
    {
        if (shape.Kind == ShapeKind.Surface) return shape.Surface!.Closest(shape, point);
        return ToSegment(shape, point, point, out _, out var closest) <= 0f ? point : closest;
    }

    private static float Round(Vector3 outside, Vector3 center, float radius, out Vector3 normal, out Vector3 point)
    {
        var way = outside - center;
        var length = way.Length();
        normal = length > 1e-7f ? way / length : Vector3.UnitY;
        point = center + normal * radius;
        return length - radius;
    }

    /// <summary>
    /// Exact: along the segment the squared distance is convex and made of at most seven parabolas,
    /// so the zero of its slope lies between two of the break points.
    /// </summary>
    private static float BoxToSegment(Vector3 a, Vector3 b, Vector3 halfSize, out Vector3 normal, out Vector3 point)
    {
        var way = b - a;
        var part = 0f;
        if (way.LengthSquared() > 1e-12f)
        {
            float slopeLow = Slope(a, way, halfSize), slopeHigh = Slope(b, way, halfSize);
            if (slopeLow >= 0f) part = 0f;
            else if (slopeHigh <= 0f) part = 1f;
            else
            {
                float low = 0f, high = 1f;
                for (var axis = 0; axis < 3; axis++)
                {
                    if (MathF.Abs(way[axis]) < 1e-7f) continue;
                    Narrow((halfSize[axis] - a[axis]) / way[axis]);
                    Narrow((-halfSize[axis] - a[axis]) / way[axis]);
                }

                part = slopeHigh - slopeLow > 1e-12f ? low - slopeLow * (high - low) / (slopeHigh - slopeLow) : 0.5f * (low + high);

                void Narrow(float at)
                {
                    if (at <= low || at >= high) return;
                    var slope = Slope(a + way * at, way, halfSize);
                    if (slope <= 0f) (low, slopeLow) = (at, slope);
                    else (high, slopeHigh) = (at, slope);
                }
            }
        }

        var nearest = a + way * part;
        point = Vector3.ClampNative(nearest, -halfSize, halfSize);
        var gap = nearest - point;
        var distance = gap.Length();
        normal = distance > 1e-7f ? gap / distance : default;
        return distance;
    }

    private static float Slope(Vector3 at, Vector3 way, Vector3 halfSize) => Vector3.Dot(at - Vector3.ClampNative(at, -halfSize, halfSize), way);
}
