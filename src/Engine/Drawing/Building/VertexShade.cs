namespace Quellor.Engine;

/// <summary>Measures how much of the surroundings a point of a mesh sees, by rays against the mesh itself.</summary>
internal sealed class VertexShade : IDisposable
{
    private const int Rays = 32;

    private static readonly Vector3[] Directions = Spread();

    private readonly BoxTree _tree = new();
    private readonly (Vector3 A, Vector3 AB, Vector3 AC)[] _triangles;

    public VertexShade(Vector3[] positions, List<int[]> parts)
    {
        var triangles = new List<(Vector3, Vector3, Vector3)>();
        var boxes = new List<Bounds>();
        foreach (var part in parts)
            for (var i = 0; i < part.Length; i += 3)
            {
                Vector3 a = positions[part[i]], b = positions[part[i + 1]], c = positions[part[i + 2]];
                triangles.Add((a, b - a, c - a));
                boxes.Add(Bounds.Empty.With(a).With(b).With(c));
            }

        _triangles = [.. triangles];
        _tree.Build(boxes.ToArray());
    }

    /// <summary>1 in the open, 0 when walled in.</summary>
    public float OpenAt(Vector3 point, Vector3 normal, float reach, float? floor)
    {
        // Off the surface, and away from the edge that the vertex may lie on.
        var from = point + normal * (reach * 0.02f);
        float open = 0f, whole = 0f;
        foreach (var direction in Directions)
        {
            var toward = Vector3.Dot(direction, normal);
            if (toward <= 0.05f) continue;
            var visitor = new Visitor(_triangles, from, direction, reach);
            var free = _tree.Ray(from, direction, Vector3.Zero, reach, ref visitor);
            if (floor is { } ground && direction.Y < 0f) free = Math.Min(free, Math.Max(0f, (ground - from.Y) / direction.Y));
            open += toward * Maths.Clamp01(free / reach);
            whole += toward;
        }

        return whole > 0f ? open / whole : 1f;
    }

    public void Dispose() => _tree.Dispose();

    /// <summary>Evenly over a ball.</summary>
    private static Vector3[] Spread()
    {
        var directions = new Vector3[Rays * 2];
        for (var i = 0; i < directions.Length; i++)
        {
            var y = 1f - (i + 0.5f) / Rays;
            var (sine, cosine) = MathF.SinCos(i * 2.39996f);
            var around = MathF.Sqrt(1f - y * y);
            directions[i] = new Vector3(cosine * around, y, sine * around);
        }

        return directions;
    }

    private readonly struct Visitor((Vector3 A, Vector3 AB, Vector3 AC)[] triangles, Vector3 from, Vector3 direction, float reach) : IRayVisitor
    {
        public float Visit(int item, float nearest)
        {
            var (a, ab, ac) = triangles[item];
            var across = Vector3.Cross(direction, ac);
            var area = Vector3.Dot(ab, across);
            if (Math.Abs(area) < 1e-12f) return nearest;
            var way = from - a;
            var u = Vector3.Dot(way, across) / area;
            if (u is < 0f or > 1f) return nearest;
            var turned = Vector3.Cross(way, ab);
            var v = Vector3.Dot(direction, turned) / area;
            if (v < 0f || u + v > 1f) return nearest;
            var distance = Vector3.Dot(ac, turned) / area;
            return distance > reach * 1e-3f && distance < nearest ? distance : nearest;
        }
    }
}
