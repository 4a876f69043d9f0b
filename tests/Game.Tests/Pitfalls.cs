namespace Quellor.Game.Tests;

/// <summary>
/// Walks, climbs, drops and leaps to every place that a player could get to, and finds those that he couldn't leave again, and edges behind which there is no
/// ground. Steps lead from one point of a grid to the next, so what is narrower than a body stays closed.
/// </summary>
internal sealed class Pitfalls
{
    private const float Grain = 0.5f, Radius = 0.33f, Low = 1.15f, Step = 0.45f, Sill = 0.95f, Climb = 1.45f, Deepest = 40f, Level = 0.69f, Together = 4f;

    /// <summary>How a player jumps: metres a second ahead and up, and how fast he comes down again.</summary>
    private const float Walk = 4.6f, Sprint = 7f, Jump = 6.8f, Gravity = 22f;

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
                foreach (var rise in (ReadOnlySpan<float>)[Step, Sill, Climb])
                    if (Reach(at, new Vector3((x + dx) * Grain, at.Y, (z + dz) * Grain), rise) is { } stand) _ways.Add((next, Place(x + dx, z + dz, stand)));
            for (var yaw = 0f; yaw < 360f; yaw += 22.5f)
                if (IsBrink(at, Look.Yaw(yaw).Forward()))
                    foreach (var speed in (ReadOnlySpan<float>)[Walk, Sprint]) Leap(next, Look.Yaw(yaw).Forward(), speed);
        }
    }

    /// <summary>Where the ground goes on one gets without leaping.</summary>
    private static bool IsBrink(Vector3 at, Vector3 way) =>
        !Hits(at + Vector3.UnitY * Step, way, 2f * Grain, out _) && !Hits(at + Vector3.UnitY * Step + way * (2f * Grain), -Vector3.UnitY, 2f * Step, out _);

    /// <summary>Flies until he comes down, or catches hold of something no higher than he climbs from the ground. At a wall he may also fall.</summary>
    private void Leap(int from, Vector3 way, float speed)
    {
        const float Frame = 1f / 30f, Longest = 3f;
        var start = _places[from].At;
        var (feet, rising) = (start + Vector3.UnitY * 0.03f, Jump);
        for (var time = 0f; time < Longest; time += Frame)
        {
            rising -= Gravity * Frame;
            if (speed > 0f && Hits(feet, way, speed * Frame, out _))
            {
                if (Reach(feet, feet + way * Grain, Climb + Math.Min(0f, start.Y - feet.Y)) is { } top) Land(top);
                speed = 0f;
            }

            feet += way * (speed * Frame);
            if (!Hits(feet, Vector3.UnitY * rising, MathF.Abs(rising) * Frame, out var floor)) feet.Y += rising * Frame;
            else if (rising > 0f) rising = 0f;
            else
            {
                if (floor.Normal.Y > Level) Land(feet - Vector3.UnitY * floor.Distance);
                return;
            }
        }

        NoteEdge(start);

        void Land(Vector3 at) => _ways.Add((from, Place((int)MathF.Round(at.X / Grain), (int)MathF.Round(at.Z / Grain), at)));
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
            NoteEdge(here);
            return null;
        }

        if (floor.Normal.Y > Level) return there - Vector3.UnitY * floor.Distance;
        // From an edge one slides down.
        var aside = floor.Normal.Flat().Direction() * Radius;
        if (Hits(there, aside, Radius, out _)) return null;
        there += aside;
        return Hits(there, -Vector3.UnitY, Deepest, out floor) && floor.Normal.Y > Level ? there - Vector3.UnitY * floor.Distance : null;
    }

    private void NoteEdge(Vector3 at)
    {
        if (!_edges.Exists(known => Vector3.Distance(known, at) < Together)) _edges.Add(at);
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
