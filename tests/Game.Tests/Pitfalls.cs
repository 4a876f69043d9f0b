namespace Quellor.Game.Tests;

/// <summary>
/// Walks, climbs and drops to every place that a player could get to, and finds those that he couldn't leave again, and edges behind which there is no
/// ground. Steps lead from one point of a grid to the next, so what is narrower than a body stays closed.
/// </summary>
internal sealed class Pitfalls
{
    private const float Grain = 0.5f, Radius = 0.33f, Low = 1.15f, Step = 0.45f, Climb = 1.45f, Deepest = 40f, Level = 0.69f, Together = 4f;

    private readonly Dictionary<(int X, int Z), List<int>> _columns = [];
    private readonly List<(Vector3 At, int X, int Z)> _places = [];
    private readonly List<(int From, int To)> _ways = [];

    private readonly List<Vector3> _edges = [];

    /// <summary>One point of each place that one can't leave, and one of each edge above nothing.</summary>
    public static (List<Vector3> Traps, List<Vector3> Edges) Find(Vector3 start)
    {
        var search = new Pitfalls();
        search.Spread(start);
        return (search.Caught(), search._edges);
    }

    private void Spread(Vector3 start)
    {
        Place((int)MathF.Round(start.X / Grain), (int)MathF.Round(start.Z / Grain), start);
        for (var next = 0; next < _places.Count; next++)
        {
            var (at, x, z) = _places[next];
            foreach (var (dx, dz) in (ReadOnlySpan<(int, int)>)[(1, 0), (-1, 0), (0, 1), (0, -1)])
                foreach (var rise in (ReadOnlySpan<float>)[Step, Climb])
                    if (Reach(at, new Vector3((x + dx) * Grain, at.Y, (z + dz) * Grain), rise) is { } stand) _ways.Add((next, Place(x + dx, z + dz, stand)));
        }
    }

    /// <summary>Where somebody stands who has lifted his feet this much and gone over.</summary>
    private Vector3? Reach(Vector3 here, Vector3 there, float rise)
    {
        var up = Vector3.UnitY * rise;
        if (rise > Step && Hits(here + Vector3.UnitY * 0.05f, Vector3.UnitY, rise, out _)) return null;
        if (Hits(here + up, there - here, (there - here).Length(), out _)) return null;
        there += up;
        if (!Hits(there, -Vector3.UnitY, Deepest, out var floor))
        {
            if (!_edges.Exists(known => Vector3.Distance(known, here) < Together)) _edges.Add(here);
            return null;
        }

        if (floor.Normal.Y > Level) return there - Vector3.UnitY * floor.Distance;
        // From an edge one slides down.
        var aside = floor.Normal.Flat().Direction() * Radius;
        if (Hits(there, aside, Radius, out _)) return null;
        there += aside;
        return Hits(there, -Vector3.UnitY, Deepest, out floor) && floor.Normal.Y > Level ? there - Vector3.UnitY * floor.Distance : null;
    }

    private static bool Hits(Vector3 feet, Vector3 way, float length, out RayHit hit) => Physics.CapsuleCast(
        feet + Vector3.UnitY * Radius, feet + Vector3.UnitY * (Low - Radius), Radius, way.Direction(), length, PlayerMotor.ClimbMask, out hit, StartOverlap.Entering);

    private int Place(int x, int z, Vector3 at)
    {
        if (!_columns.TryGetValue((x, z), out var column)) _columns[(x, z)] = column = [];
        foreach (var known in column)
            if (MathF.Abs(_places[known].At.Y - at.Y) < 0.2f) return known;
        column.Add(_places.Count);
        _places.Add((at, x, z));
        return _places.Count - 1;
    }

    private List<Vector3> Caught()
    {
        var into = _ways.ToLookup(way => way.To, way => way.From);
        // Balancing on a corner isn't being caught.
        var goesOn = _ways.Select(way => way.From).ToHashSet();
        var leads = new bool[_places.Count];
        var open = new Queue<int>([0]);
        leads[0] = true;
        while (open.TryDequeue(out var place))
            foreach (var from in into[place])
            {
                if (leads[from]) continue;
                leads[from] = true;
                open.Enqueue(from);
            }

        var found = new List<Vector3>();
        for (var i = 0; i < _places.Count; i++)
            if (!leads[i] && goesOn.Contains(i) && !found.Exists(known => Vector3.Distance(known, _places[i].At) < Together)) found.Add(_places[i].At);
        return found;
    }
}
