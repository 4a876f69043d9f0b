/*
 * Finds how far a capsule or a set of corners can move before it meets a standing shape. Both
 * sweeps measure the gap, hand an overlap at the start to AtStart, and otherwise step forward
 * until the gap is at most Touching, the way is used up or the shapes no longer close in. Capsule
 * measures with ShapeDistance, Corners with Gjk. After false, the out values are only leftovers of
 * the last measurement.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>
/// Moving shapes against standing ones. The distance between convex sets is convex along the way,
/// so stepping by distance over closing speed never overshoots.
/// </summary>
internal static class ShapeSweeps
{
    private const float Touching = 1e-4f;
    private const int MostSteps = 32;

    /// <summary>A capsule with this core and radius moved along a direction of length 1.</summary>
    public static bool Capsule(
        in QueryShape shape, Vector3 a, Vector3 b, float radius, Vector3 direction, float reach, StartOverlap start,
        out float distance, out Vector3 normal, out Vector3 point)
    {
        distance = 0f;
        var gap = ShapeDistance.ToSegment(shape, a, b, out normal, out point) - radius;
        if (gap <= Touching) return AtStart(start, direction, ref normal, ref point);
        for (var i = 0; i < MostSteps; i++)
        {
            var closing = -Vector3.Dot(normal, direction);
            // The normal stands on a plane between the two shapes. Moving along it or away from it
            // can never bring them together.
            if (closing <= 1e-6f) return false;
            // A gap of 3 closing at 0.5 for each unit of way allows a step of 6.
            distance += gap / closing;
            if (distance > reach) return false;
            var moved = direction * distance;
            gap = ShapeDistance.ToSegment(shape, a + moved, b + moved, out normal, out point) - radius;
            if (gap <= Touching) return true;
        }

        // Still closing in and within reach after the last step, so it counts as a hit, at a
        // distance that is slightly short rather than too far.
        return true;
    }

    /// <summary>Any set of corners moved along a direction of length 1.</summary>
    [SkipLocalsInit]
    public static bool Corners(
        in QueryShape shape, ReadOnlySpan<Vector3> corners, Vector3 direction, float reach, StartOverlap start,
        out float distance, out Vector3 normal, out Vector3 point)
    {
        distance = 0f;
        Span<Vector3> standing = stackalloc Vector3[64];
        // Corners fills the front of the buffer and the slice drops the rest, which SkipLocalsInit
        // leaves uncleared. A shape may have 64 corners at most.
        standing = standing[..shape.Corners(standing, out var radius)];
        Span<Vector3> moving = stackalloc Vector3[corners.Length];
        corners.CopyTo(moving);
        var gap = Gjk.Distance(moving, standing, out normal, out point) - radius;
        if (gap <= Touching) return AtStart(start, direction, ref normal, ref point);
        for (var i = 0; i < MostSteps; i++)
        {
            var closing = -Vector3.Dot(normal, direction);
            if (closing <= 1e-6f) return false;
            distance += gap / closing;
            if (distance > reach) return false;
            // Starts from the given corners each time, so rounding errors don't add up over the
            // steps.
            for (var j = 0; j < corners.Length; j++) moving[j] = corners[j] + direction * distance;
            gap = Gjk.Distance(moving, standing, out normal, out point) - radius;
            if (gap > Touching) continue;
            // Gjk saw the standing shape without its radius; this moves the point out to the real
            // surface.
            point += normal * radius;
            return true;
        }

        return true;
    }

    private static bool AtStart(StartOverlap start, Vector3 direction, ref Vector3 normal, ref Vector3 point)
    {
        switch (start)
        {
            case StartOverlap.Skip:
                return false;
            case StartOverlap.Report:
                normal = -direction;
                point = default;
                return true;
            default:
                // A zero normal means too deep to tell a side, which counts as entering. Sliding
                // along a floor gives 0 and is no hit; moving down into it gives -1 and is one.
                return normal == default || Vector3.Dot(normal, direction) < -1e-4f;
        }
    }
}
