/*
 * Finds nearest points as parts from 0 to 1 along each segment, clamped so that they can't leave
 * it. A segment too short to have a direction counts as its first end, which also keeps the
 * divisions away from zero. ShapeDistance and Triangle build capsule and edge distances on the
 * pair version.
 */
namespace Quellor.Engine;

/// <summary>Nearest points on line segments.</summary>
public static class Segments
{
    public static Vector3 Nearest(Vector3 a, Vector3 b, Vector3 point)
    {
        var way = b - a;
        var length = way.LengthSquared();
        return length < 1e-12f ? a : a + way * Math.Clamp(Vector3.Dot(point - a, way) / length, 0f, 1f);
    }

    /// <summary>The nearest points of two segments.</summary>
    public static void Nearest(Vector3 a1, Vector3 b1, Vector3 a2, Vector3 b2, out Vector3 on1, out Vector3 on2)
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
                // Parallel segments have many nearest points: take one in the middle.
                part1 = skew > 1e-8f * length1 * length2 ? Math.Clamp((both * along2 - along1 * length2) / skew, 0f, 1f) : 0.5f;
                part2 = (both * part1 + along2) / length2;
                // Past an end of the second segment, that end is kept and part1 is solved again
                // for it. With (0,0)-(4,0) and (3,1)-(4,2), part1 is first 0.5 and part2 -1; part2
                // becomes 0 and part1 0.75, giving (3,0) and (3,1).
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
}
