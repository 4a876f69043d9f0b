namespace Quellor.Engine;

/// <summary>The corners and outward planes of a convex solid piece, in its own space.</summary>
internal sealed class ConvexHull
{
    /// <summary>Pieces with more corners keep those that reach out farthest.</summary>
    public const int MostCorners = 32;

    private const int Directions = 64;

    public ConvexHull(ReadOnlySpan<Vector3> points)
    {
        Corners = Outermost(points);
        Planes = FindPlanes(Corners);
    }

    public Vector3[] Corners { get; }

    /// <summary>All corners lie in one plane, so that it has no inside.</summary>
    public bool IsFlat => Planes.Length < 4;

    /// <summary>Normal and offset: a point is inside when dot(normal, point) is at most w.</summary>
    public Vector4[] Planes { get; }

    private static Vector3[] Outermost(ReadOnlySpan<Vector3> points)
    {
        var distinct = new HashSet<Vector3>();
        foreach (var point in points) distinct.Add(Vector3.Round(point * 1e4f) / 1e4f);
        if (distinct.Count <= MostCorners) return [.. distinct];

        var kept = new List<Vector3>();
        for (var i = 0; i < Directions && kept.Count < MostCorners; i++)
        {
            var direction = Spread(i);
            var best = kept.Count > 0 ? kept[0] : points[0];
            foreach (var point in distinct)
                if (Vector3.Dot(point, direction) > Vector3.Dot(best, direction)) best = point;
            if (!kept.Contains(best)) kept.Add(best);
        }

        return [.. kept];
    }

    /// <summary>Directions spread evenly over a ball, in an order that covers it early: along the axes, then in between.</summary>
    private static Vector3 Spread(int index)
    {
        if (index < 6)
        {
            var axis = Vector3.Zero;
            axis[index / 2] = index % 2 == 0 ? 1f : -1f;
            return axis;
        }

        // Two steps that have nothing to do with one another, or all would lie on one line from pole to pole.
        var turn = index * 0.7548777f % 1f * MathF.Tau;
        var height = 1f - 2f * (index * 0.5698403f % 1f);
        var flat = MathF.Sqrt(1f - height * height);
        return new Vector3(MathF.Cos(turn) * flat, height, MathF.Sin(turn) * flat);
    }

    private static Vector4[] FindPlanes(Vector3[] corners)
    {
        var planes = new List<Vector4>();
        for (var i = 0; i < corners.Length; i++)
            for (var j = i + 1; j < corners.Length; j++)
                for (var k = j + 1; k < corners.Length; k++)
                {
                    var across = Vector3.Cross(corners[j] - corners[i], corners[k] - corners[i]);
                    if (across.LengthSquared() < 1e-10f) continue;
                    across = Vector3.Normalize(across);
                    var plane = new Vector4(across, Vector3.Dot(across, corners[i]));
                    Consider(planes, corners, plane);
                    Consider(planes, corners, -plane);
                }

        return [.. planes];
    }

    /// <summary>Keeps a plane that has all corners behind it.</summary>
    private static void Consider(List<Vector4> planes, Vector3[] corners, Vector4 plane)
    {
        var normal = plane.AsVector3();
        foreach (var corner in corners)
            if (Vector3.Dot(normal, corner) > plane.W + 1e-4f) return;
        foreach (var known in planes)
            if (Vector3.Dot(known.AsVector3(), normal) > 0.9999f) return;
        planes.Add(plane);
    }
}
