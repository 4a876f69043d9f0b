namespace Quellor.Engine;

/// <summary>
/// Where one can walk. The mesh is built from the colliders of the scene with <see cref="Build"/>; without one every answer is "nowhere".
/// </summary>
public static class Navigation
{
    private static NavigationMesh? _mesh;
    private static PathFinder? _finder;
    private static (int Version, Vector3[] Corners) _triangles;

    public static bool IsBuilt => _mesh is not null;

    /// <summary>Rises when the mesh changes.</summary>
    public static int Version => _mesh?.Version ?? 0;

    internal static NavigationMesh? Mesh => _mesh;

    public static void Build(Bounds bounds, NavigationSettings? settings = null)
    {
        _mesh = new NavigationMesh(settings ?? new NavigationSettings(), bounds);
        _finder = new PathFinder(_mesh);
    }

    /// <summary>The nearest walkable point within a radius, heights counted.</summary>
    public static bool Sample(Vector3 point, float radius, out Vector3 nearest)
    {
        nearest = point;
        return _mesh is not null && Accepts(point, radius) && NavigationQueries.Sample(_mesh, point, radius, out nearest, out _);
    }

    /// <summary>Finds the way and fills the caller's path; true unless there is none at all.</summary>
    /// <param name="areaCosts">One factor an area, or empty.</param>
    public static bool FindPath(Vector3 from, Vector3 to, NavigationPath path, float snap = 2f, ReadOnlySpan<float> areaCosts = default)
    {
        path.Clear();
        if (_finder is null || !Accepts(from, snap) || !Accepts(to, snap)) return false;
        _finder.Find(from, to, path, snap, areaCosts);
        return path.Status != PathStatus.Invalid;
    }

    /// <summary>Walks straight towards a point; true when the mesh ends before it. <paramref name="end"/> is how far one gets.</summary>
    public static bool Ray(Vector3 from, Vector3 to, out Vector3 end)
    {
        end = from;
        if (_mesh is null || !Accepts(from, 0f) || !Accepts(to, 0f)) return true;
        return !NavigationQueries.Sample(_mesh, from, 1f, out var start, out var floor) || NavigationQueries.Ray(_mesh, start, to, floor, out end);
    }

    /// <summary>The nearest place where the mesh ends, found by looking around in sixteen directions.</summary>
    public static bool NearestEdge(Vector3 from, float radius, out Vector3 edge)
    {
        edge = from;
        if (_mesh is null || !Accepts(from, radius) || !NavigationQueries.Sample(_mesh, from, 1f, out var start, out var floor)) return false;
        var best = float.MaxValue;
        for (var i = 0; i < 16; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 16f);
            if (!NavigationQueries.Ray(_mesh, start, start + new Vector3(sine, 0f, cosine) * radius, floor, out var end)) continue;
            var distance = Vector3.DistanceSquared(start, end);
            if (distance >= best) continue;
            best = distance;
            edge = end;
        }

        return best < float.MaxValue;
    }

    /// <summary>
    /// The ground in triangles of 2 to 5 m, three corners each, always in the same order. For searches that sample the whole map.
    /// </summary>
    public static ReadOnlySpan<Vector3> Triangles()
    {
        if (_mesh is null) return [];
        if (_triangles.Version != _mesh.Version) _triangles = (_mesh.Version, Triangulate(_mesh));
        return _triangles.Corners;
    }

    /// <summary>Gives the ground in an upright box another area, or takes it away.</summary>
    public static void Mark(Vector3 center, Vector3 size, float yaw, byte area, float margin = 0f) =>
        _mesh?.Mark(center, size * 0.5f, yaw, margin, area);

    /// <summary>Lets agents jump down from one place to another.</summary>
    public static bool AddDrop(Vector3 from, Vector3 to)
    {
        if (_mesh is null || !NavigationQueries.Sample(_mesh, from, 1f, out var start, out var startFloor)
            || !NavigationQueries.Sample(_mesh, to, 1f, out var end, out var endFloor)) return false;
        _mesh.AddDrop(startFloor, endFloor, start, end);
        return true;
    }

    private static bool Accepts(Vector3 point, float radius) => Physics.Accepts(point, point, radius);

    private static Vector3[] Triangulate(NavigationMesh mesh)
    {
        const float piece = 4f;
        var corners = new List<Vector3>();
        foreach (var tile in mesh.Tiles)
            for (var i = 0; i < tile.PolygonCount; i++)
            {
                var polygon = tile.Polygons[i];
                var rows = Math.Max(1, (int)MathF.Round((polygon.FarZ - polygon.NearZ) / piece));
                var columns = Math.Max(1, (int)MathF.Round((Math.Max(polygon.NearRight - polygon.NearLeft, polygon.FarRight - polygon.FarLeft)) / piece));
                for (var row = 0; row < rows; row++)
                    for (var column = 0; column < columns; column++)
                    {
                        var a = At(polygon, column, row);
                        var b = At(polygon, column, row + 1);
                        var c = At(polygon, column + 1, row + 1);
                        var d = At(polygon, column + 1, row);
                        corners.AddRange([a, b, c, a, c, d]);
                    }

                Vector3 At(in NavigationMesh.Polygon of, int column, int row)
                {
                    var deep = row / (float)rows;
                    var across = column / (float)columns;
                    var left = Maths.LerpFree(of.NearLeft, of.FarLeft, deep);
                    var right = Maths.LerpFree(of.NearRight, of.FarRight, deep);
                    var point = new Vector3(Maths.LerpFree(left, right, across), of.Height, Maths.LerpFree(of.NearZ, of.FarZ, deep));
                    return NavigationQueries.Sample(mesh, point, 1.2f, out var on, out _) ? point with { Y = on.Y } : point;
                }
            }

        return [.. corners];
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _mesh = null;
        _finder = null;
        _triangles = default;
    }
}
