namespace Quellor.Engine;

/// <summary>
/// Makes a way comfortable to walk: moves its corners off the edges that they lead around, and drops those that a straight walk can cut.
/// Jumps down divide the way into sections.
/// </summary>
internal sealed class PathShaper(WalkableCells cells)
{
    private const float Clearance = 0.1f;
    private const int MostCorners = 256;

    private static readonly Vector3[] Quarters = [new(-1f, 0f, -1f), new(-1f, 0f, 1f), new(1f, 0f, -1f), new(1f, 0f, 1f)];

    private readonly List<Vector3> _section = new(MostCorners);

    public void Fill(NavigationPath path, List<(Vector3 Place, bool ByDrop)> way)
    {
        _section.Clear();
        foreach (var (place, byDrop) in way)
        {
            if (byDrop)
            {
                Finish(path);
                path.Drops.Add(path.Corners.Count - 1);
            }

            if (_section.Count == 0 || Vector3.DistanceSquared(_section[^1], place) > 1e-6f) _section.Add(place);
        }

        Finish(path);
    }

    private void Finish(NavigationPath path)
    {
        for (var i = 1; i < _section.Count - 1; i++) _section[i] = StandOff(_section[i]);
        Straighten();
        GoRoundTips();
        path.Corners.AddRange(_section);
        _section.Clear();
    }

    /// <summary>The shortest way touches the very edges, where every straight test fails: moves a corner away from what it leads around.</summary>
    private Vector3 StandOff(Vector3 corner)
    {
        // Corners of the ground lie where four cells meet.
        var away = Vector3.Zero;
        foreach (var side in Quarters)
            if (!cells.HasGround(corner + side * (cells.Cell * 0.5f))) away -= side;
        return corner + away.Direction() * Clearance;
    }

    /// <summary>Between two corners the way may have touched the tip of something without turning there. Since they moved, it would cut that tip.</summary>
    private void GoRoundTips()
    {
        for (var i = 1; i < _section.Count && _section.Count < MostCorners; i++)
        {
            if (IsStraight(_section[i - 1], _section[i], sameArea: false, out var end)) continue;
            var tip = StandOff(cells.NearestCorner(end));
            if (Vector3.DistanceSquared(tip, _section[i - 1]) > 0.01f && Vector3.DistanceSquared(tip, _section[i]) > 0.01f) _section.Insert(i, tip);
        }
    }

    private void Straighten()
    {
        if (_section.Count < 3) return;
        var kept = 1;
        for (var i = 1; i < _section.Count - 1; i++)
            if (!IsStraight(_section[kept - 1], _section[i + 1], sameArea: true, out _)) _section[kept++] = _section[i];
        _section[kept++] = _section[^1];
        _section.RemoveRange(kept, _section.Count - kept);
    }

    private bool IsStraight(Vector3 from, Vector3 to, bool sameArea, out Vector3 end)
    {
        end = to;
        if (!GroundQueries.Nearest(cells, from, 0.5f, out var start)) return false;
        var ended = GroundQueries.Ray(cells, start, to, out var reached, out _, sameArea);
        end = reached.Position;
        return !ended && MathF.Abs(end.Y - to.Y) < 0.6f;
    }
}
