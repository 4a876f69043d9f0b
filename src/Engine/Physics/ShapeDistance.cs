/*
 * Measures the gap between a segment and a shape, and finds the way to push a capsule out.
 * ToSegment compares spheres and capsules in world space; for the other kinds it turns the segment
 * into the shape's own axes and leaves the work to BoxToSegment or Gjk. A flat shape that is cut
 * answers with a zero normal, and Depth takes exactly that as its cue to search the faces for the
 * shortest way out. ShapeSweeps calls ToSegment anew at every step of a moving capsule. Nothing is
 * kept between calls.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>
/// How far a line segment (the core of a capsule, or a point for a sphere) is from a shape's surface.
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
                return Round(OnSegment(a, b, shape.Position), shape.Position, shape.Radius, out normal, out point);
            case ShapeKind.Capsule:
                // The core reaches HalfCore both ways from the centre. Once the nearest points of
                // both cores are known, the rest is the same sum as for a sphere.
                var half = shape.Up * shape.HalfCore;
                BetweenSegments(a, b, shape.Position - half, shape.Position + half, out var onSegment, out var onCore);
                return Round(onSegment, onCore, shape.Radius, out normal, out point);
        }

        // The distance found in these axes is returned as it is, so ToLocal and ToWorld have to
        // keep lengths.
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
            // The segment goes in first and the corners second, which makes the normal point
            // towards the segment.
            Span<Vector3> segment = stackalloc Vector3[2];
            segment[0] = start;
            segment[1] = end;
            distance = Gjk.Distance(segment, shape.Hull!.Corners, out localNormal, out localPoint);
        }

        normal = shape.ToWorld(localNormal);
        point = shape.Position + shape.ToWorld(localPoint);
        return distance;
    }

    /// <summary>How deep a capsule is in a shape, and the way out. Works when the core is inside the solid too.</summary>
    public static float Depth(in QueryShape shape, Vector3 a, Vector3 b, float radius, out Vector3 normal)
    {
        var distance = ToSegment(shape, a, b, out normal, out _);
        // A normal that isn't zero means a round shape or a core outside a flat one: radius 0.5 at
        // distance 0.2 is 0.3 deep. The result is below 0 when they are apart.
        if (normal != default) return radius - distance;

        var start = shape.ToLocal(a - shape.Position);
        var end = shape.ToLocal(b - shape.Position);
        var best = float.MaxValue;
        var way = Vector3.UnitY;
        switch (shape.Kind)
        {
            case ShapeKind.Box:
                for (var axis = 0; axis < 3; axis++)
                    for (var side = -1; side <= 1; side += 2)
                    {
                        // The end that is further in decides. With half size 1 and ends at 0.5 and
                        // 0.8, the way out at +1 is 0.5 and at -1 it is 1.8, so + wins.
                        var depth = shape.HalfSize[axis] - MathF.Min(side * start[axis], side * end[axis]);
                        if (depth >= best) continue;
                        best = depth;
                        way = default;
                        way[axis] = side;
                    }

                break;
            case ShapeKind.Triangle:
                // Out on the side where most of the capsule is.
                var face = shape.Hull!.Planes[0];
                way = face.AsVector3();
                var first = Vector3.Dot(way, start) - face.W;
                var second = Vector3.Dot(way, end) - face.W;
                // A triangle has two sides but one plane here, so all signs flip when the ends lie
                // behind it on balance. Ends at 0.3 and -0.1 keep the side and need 0.1 to clear
                // it.
                if (first + second < 0f) (way, first, second) = (-way, -first, -second);
                best = -MathF.Min(first, second);
                break;
            default:
                foreach (var plane in shape.Hull!.Planes)
                {
                    var outward = plane.AsVector3();
                    // Same measure as for the box: how far the deeper end must go along this
                    // plane's normal until the whole core is past it.
                    var depth = plane.W - MathF.Min(Vector3.Dot(outward, start), Vector3.Dot(outward, end));
                    if (depth >= best) continue;
                    best = depth;
                    way = outward;
                }

                break;
        }

        normal = shape.ToWorld(way);
        // So far only the core is out; the radius around it has to follow.
        return best + radius;
    }

    /// <summary>
    /// Projects the point onto the line and clamps to the ends: for 0 to 4 on an axis, a point at 5
    /// gives 1.25, thus 1, the end b. A segment shorter than about 1e-6 counts as the point a,
    /// which avoids dividing by zero.
    /// </summary>
    public static Vector3 OnSegment(Vector3 a, Vector3 b, Vector3 point)
    {
        var way = b - a;
        var length = way.LengthSquared();
        return length < 1e-12f ? a : a + way * Math.Clamp(Vector3.Dot(point - a, way) / length, 0f, 1f);
    }

    /// <summary>
    /// Signed distance from a ball's surface, negative inside. At the very centre any way out is as
    /// good, so it is up; the normal is never zero here, and Depth needs no face search for round
    /// shapes.
    /// </summary>
    private static float Round(Vector3 outside, Vector3 center, float radius, out Vector3 normal, out Vector3 point)
    {
        var way = outside - center;
        var length = way.Length();
        normal = length > 1e-7f ? way / length : Vector3.UnitY;
        point = center + normal * radius;
        return length - radius;
    }

    /// <summary>
    /// Nearest points of two segments, as parts from 0 to 1 along each. Either may have shrunk to a
    /// point and is then held at part 0, so that no division by its length happens.
    /// </summary>
    private static void BetweenSegments(Vector3 a1, Vector3 b1, Vector3 a2, Vector3 b2, out Vector3 on1, out Vector3 on2)
    {
        var way1 = b1 - a1;
        var way2 = b2 - a2;
        var gap = a1 - a2;
        float length1 = way1.LengthSquared(), length2 = way2.LengthSquared(), along2 = Vector3.Dot(way2, gap);
        float part1, part2;
        if (length1 <= 1e-10f)
        {
            part1 = 0f;
            part2 = length2 <= 1e-10f ? 0f : Math.Clamp(along2 / length2, 0f, 1f);
        }
        else
        {
            var along1 = Vector3.Dot(way1, gap);
            if (length2 <= 1e-10f)
            {
                part2 = 0f;
                part1 = Math.Clamp(-along1 / length1, 0f, 1f);
            }
            else
            {
                var both = Vector3.Dot(way1, way2);
                var skew = length1 * length2 - both * both;
                // The skew is the product of the squared lengths times the squared sine of the
                // angle. Near 0 the lines are parallel and the division would blow up, so the
                // middle of the first segment is tried instead.
                part1 = skew > 1e-8f * length1 * length2 ? Math.Clamp((both * along2 - along1 * length2) / skew, 0f, 1f) : 0.5f;
                part2 = (both * part1 + along2) / length2;
                // When the best part of the second segment lies beyond an end, it is held there,
                // and the first part, chosen for another point, has to be found again for that
                // end.
                if (part2 < 0f)
                {
                    part2 = 0f;
                    part1 = Math.Clamp(-along1 / length1, 0f, 1f);
                }
                else if (part2 > 1f)
                {
                    part2 = 1f;
                    part1 = Math.Clamp((both - along1) / length1, 0f, 1f);
                }
            }
        }

        on1 = a1 + way1 * part1;
        on2 = a2 + way2 * part2;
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
            // The slope only grows along a convex curve, so rising at the start means the start is
            // nearest, and still falling at the end means the end is.
            if (slopeLow >= 0f) part = 0f;
            else if (slopeHigh <= 0f) part = 1f;
            else
            {
                float low = 0f, high = 1f;
                for (var axis = 0; axis < 3; axis++)
                {
                    if (MathF.Abs(way[axis]) < 1e-7f) continue;
                    // The slope bends where the segment crosses the plane of a face. An axis it
                    // hardly moves along has no such crossing and would divide by almost zero.
                    Narrow((halfSize[axis] - a[axis]) / way[axis]);
                    Narrow((-halfSize[axis] - a[axis]) / way[axis]);
                }

                // No bend is left between low and high, so the slope is a straight line there and
                // its zero is exact. With half size 1, from (1, 3, 0) to (3, 1, 0) the slopes are
                // -4 and 4, giving part 0.5 and the point (2, 2, 0).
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
        point = Vector3.Clamp(nearest, -halfSize, halfSize);
        var gap = nearest - point;
        var distance = gap.Length();
        // Touching or inside leaves no direction to divide out; the zero normal tells Depth so.
        normal = distance > 1e-7f ? gap / distance : default;
        return distance;
    }

    /// <summary>
    /// Half the slope of the squared distance, which has the same sign and the same zero. It is 0
    /// inside the box.
    /// </summary>
    private static float Slope(Vector3 at, Vector3 way, Vector3 halfSize) => Vector3.Dot(at - Vector3.Clamp(at, -halfSize, halfSize), way);
}
