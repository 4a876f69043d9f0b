namespace Quellor.Engine;

/// <summary>
/// Where one can walk, and how to get there. Start reading here. The mesh comes from the scene's standing colliders:
/// put a <see cref="NavigationSurface"/> into the scene, or call <see cref="Build"/>. Without one every answer is "nowhere".
/// </summary>
public static class Navigation
{
    /// <summary>How far off the ground a question's points may lie.</summary>
    private const float Snap = 2f;

    private static BakedGround? _ground;
    private static NavigationMesh? _mesh;
    private static PathFinder _finder = null!;
    private static EdgeFinder _edges = null!;
    private static NavigationTriangles? _triangles;
    private static bool _refused;

    /// <summary>Rises when obstacles or a new build change the mesh.</summary>
    public static int Version { get; private set; }

    /// <summary>Rises with every search for a path by how much it had to look at.</summary>
    internal static long SearchWork { get; private set; }

    /// <summary>The mesh with all changes taken in, or null.</summary>
    internal static NavigationMesh? Mesh
    {
        get
        {
            if (_mesh is not null && _mesh.Settle()) Version++;
            return _mesh;
        }
    }

    /// <summary>Builds the mesh on all cores. Does nothing if the scene looks the same as the last time.</summary>
    /// <param name="area">What to cover; null for everything that stands still.</param>
    public static void Build(Bounds? area = null, NavigationSettings? settings = null)
    {
        settings ??= new NavigationSettings();
        var ground = GroundBaker.Bake(area, settings, _ground);
        if (ReferenceEquals(ground, _ground)) return;
        _ground = ground;
        _mesh = new NavigationMesh(ground.Cells.Copy(), settings, ground.Drops);
        _finder = new PathFinder(_mesh, ground);
        _edges = new EdgeFinder(_mesh.Cells);
        _triangles = null;
        Version++;
        NavigationObstacle.CarveAll();
    }

    /// <summary>Forgets the mesh.</summary>
    public static void Clear()
    {
        if (_mesh is null) return;
        _ground = null;
        _mesh = null;
        _triangles = null;
        Version++;
    }

    /// <summary>The nearest walkable point within a radius, heights counted.</summary>
    public static bool Sample(Vector3 point, float radius, out Vector3 nearest)
    {
        var found = Find(point, radius, out var ground);
        nearest = found ? ground.Position : point;
        return found;
    }

    /// <summary>Finds the way and fills the caller's path; true unless there is no ground at its start.</summary>
    /// <param name="areaCosts">One factor for each area, see <see cref="NavigationArea"/>; or empty.</param>
    /// <param name="longest">Metres. What lies farther than that takes a long search for nothing: then the way isn't complete.</param>
    public static bool FindPath(Vector3 from, Vector3 to, NavigationPath path, ReadOnlySpan<float> areaCosts = default, float longest = float.PositiveInfinity)
    {
        path.Clear();
        if (!Accepts(to) || !Find(from, Snap, out var start)) return false;
        Find(to, Snap, out var end);
        SearchWork += _finder.Find(start, to, end, path, areaCosts, longest);
        return true;
    }

    /// <summary>Whether the ground hangs together from one place to another, jumps down included. Takes no search.</summary>
    public static bool Joins(Vector3 from, Vector3 to)
    {
        if (!Find(from, Snap, out var start) || !Find(to, Snap, out var end)) return false;
        _mesh!.Reachable.StartFrom(start.Floor);
        return _mesh.Reachable.Contains(end.Floor);
    }

    /// <summary>Metres that the way between two places takes at least, detours included; 0 where there is no ground. Takes no search.</summary>
    public static float LeastWay(Vector3 from, Vector3 to) =>
        Find(from, Snap, out var start) && Find(to, Snap, out var end) ? _ground!.Landmarks.Result.Between(start.Floor, end.Floor) / Landmarks.Aslant : 0f;

    /// <summary>Walks straight towards a point; true when the ground ends before it.</summary>
    public static bool Ray(Vector3 from, Vector3 to, out NavigationHit hit)
    {
        hit = new NavigationHit(from, 0f);
        if (!Accepts(to) || !Find(from, 1f, out var start)) return true;
        var ended = GroundQueries.Ray(_mesh!.Cells, start, to, out var end, out _);
        hit = new NavigationHit(end.Position, Vector3.Distance(start.Position.Flat(), end.Position.Flat()));
        return ended;
    }

    /// <summary>The nearest place where the ground ends; false when there is none within the radius.</summary>
    public static bool NearestEdge(Vector3 from, float radius, out NavigationHit edge)
    {
        edge = new NavigationHit(from, 0f);
        if (!Accepts(from, radius) || !Find(from, 1f, out var start) || !_edges.Find(start, radius, out var position)) return false;
        edge = new NavigationHit(position, Vector3.Distance(start.Position.Flat(), position.Flat()));
        return true;
    }

    /// <summary>All the ground in triangles, as if no obstacle stood on it; for searches that look over the whole map.</summary>
    public static NavigationTriangles Triangles() => _triangles ??= _mesh is null ? NavigationTriangles.None : new Triangulation(_ground!.Cells).Run();

    /// <summary>Takes the ground under an obstacle away; false without a mesh.</summary>
    internal static bool Block(in Footprint footprint)
    {
        _mesh?.Block(footprint);
        return _mesh is not null;
    }

    internal static void Free(in Footprint footprint) => _mesh?.Free(footprint);

    /// <summary>False, with a log line, for numbers that aren't finite.</summary>
    internal static bool Accepts(Vector3 point, float number = 0f)
    {
        if (Maths.IsFinite(point) && float.IsFinite(number)) return true;
        if (!_refused) Log.Error($"[Navigation] {point}, {number} was refused; further ones are refused silently.\n{Environment.StackTrace}");
        _refused = true;
        return false;
    }

    internal static bool Find(Vector3 point, float radius, out GroundPoint ground)
    {
        ground = GroundPoint.None;
        return Accepts(point, radius) && Mesh is { } mesh && GroundQueries.Nearest(mesh.Cells, point, radius, out ground);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Clear();
        _refused = false;
        Version = 0;
        SearchWork = 0;
    }
}
