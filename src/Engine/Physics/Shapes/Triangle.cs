namespace Quellor.Engine;

/// <summary>A triangle in world space. Its front is where its corners run clockwise; the normal points there.</summary>
internal readonly struct Triangle(Vector3 a, Vector3 b, Vector3 c, Vector3 normal)
{
    public readonly Vector3 A = a, B = b, C = c, Normal = normal;

    /// <summary>A ray that comes from the front.</summary>
    public bool Ray(Vector3 origin, Vector3 direction, float reach, out float distance)
    {
        distance = 0f;
        if (Vector3.Dot(Normal, direction) >= 0f) return false;
        var first = B - A;
        var second = C - A;
        var across = Vector3.Cross(direction, second);
        var volume = Vector3.Dot(first, across);
        if (MathF.Abs(volume) < 1e-12f) return false;
        var inverse = 1f / volume;
        var offset = origin - A;
        // A hair wider than it is, so that no ray slips between two neighbours.
        var u = Vector3.Dot(offset, across) * inverse;
        if (u < -1e-5f || u > 1.00001f) return false;
        var turned = Vector3.Cross(offset, first);
        var v = Vector3.Dot(direction, turned) * inverse;
        if (v < -1e-5f || u + v > 1.00001f) return false;
        distance = Vector3.Dot(second, turned) * inverse;
        return distance >= 0f && distance <= reach;
    }

    /// <summary>
    /// How far a line segment is away, with the direction from the triangle to it and the triangle's nearest point.
    /// 0 and a zero normal when the segment passes through.
    /// </summary>
    public float ToSegment(Vector3 a, Vector3 b, out Vector3 normal, out Vector3 point)
    {
        normal = default;
        point = A;
        float heightA = Vector3.Dot(Normal, a - A), heightB = Vector3.Dot(Normal, b - A);
        if (heightA * heightB <= 0f && heightA != heightB)
        {
            var crossing = a + (b - a) * (heightA / (heightA - heightB));
            if (IsOver(crossing))
            {
                point = crossing;
                return 0f;
            }
        }

        var best = float.MaxValue;
        var way = Vector3.Zero;
        Edge(A, B, a, b, ref best, ref way, ref point);
        Edge(B, C, a, b, ref best, ref way, ref point);
        Edge(C, A, a, b, ref best, ref way, ref point);
        End(a, heightA, ref best, ref way, ref point);
        End(b, heightB, ref best, ref way, ref point);
        var distance = MathF.Sqrt(best);
        if (distance > 1e-6f) normal = way / distance;
        return distance;
    }

    public Vector3 Closest(Vector3 point)
    {
        ToSegment(point, point, out _, out var closest);
        return closest;
    }

    /// <summary>How deep a capsule's core is on the wrong side, and the way out: to where most of the capsule is.</summary>
    public float Depth(Vector3 a, Vector3 b, out Vector3 way)
    {
        way = Normal;
        float first = Vector3.Dot(way, a - A), second = Vector3.Dot(way, b - A);
        if (first + second < 0f) (way, first, second) = (-way, -first, -second);
        return -MathF.Min(first, second);
    }

    private static void Edge(Vector3 from, Vector3 to, Vector3 a, Vector3 b, ref float best, ref Vector3 way, ref Vector3 point)
    {
        Segments.Nearest(a, b, from, to, out var onSegment, out var onEdge);
        var gap = onSegment - onEdge;
        var distance = gap.LengthSquared();
        if (distance >= best) return;
        best = distance;
        way = gap;
        point = onEdge;
    }

    private void End(Vector3 end, float height, ref float best, ref Vector3 way, ref Vector3 point)
    {
        if (height * height >= best) return;
        var below = end - Normal * height;
        if (!IsOver(below)) return;
        best = height * height;
        way = Normal * height;
        point = below;
    }

    /// <summary>Whether a point in the triangle's plane lies between its edges.</summary>
    private bool IsOver(Vector3 point) =>
        Vector3.Dot(Vector3.Cross(B - A, point - A), Normal) >= 0f
        && Vector3.Dot(Vector3.Cross(C - B, point - B), Normal) >= 0f
        && Vector3.Dot(Vector3.Cross(A - C, point - C), Normal) >= 0f;
}
