namespace Quellor.Engine;

/// <summary>
/// Turns a row of portals into corners: pulls a string through them, then drops the corners that a straight walk can cut.
/// Jumps down divide the way into sections.
/// </summary>
internal sealed class PathTightener(WalkableCells cells)
{
    private readonly List<Vector3> _section = [];

    public void Fill(NavigationPath path, Vector3 start, List<Portal> portals, Vector3 end)
    {
        var first = 0;
        for (var i = 0; i <= portals.Count; i++)
        {
            if (i < portals.Count && !portals[i].IsDrop) continue;
            _section.Clear();
            _section.Add(start);
            Pull(portals, first, i, i == portals.Count ? end : portals[i].Left);
            Straighten();
            path.Corners.AddRange(_section);
            if (i == portals.Count) break;
            path.Drops.Add(path.Corners.Count - 1);
            start = portals[i].Right;
            first = i + 1;
        }
    }

    /// <summary>Keeps a funnel between the sides of the portals passed so far; a corner stands where it would close.</summary>
    private void Pull(List<Portal> portals, int first, int last, Vector3 end)
    {
        Vector3 apex = _section[0], left = apex, right = apex;
        int leftAt = first - 1, rightAt = first - 1;
        for (var i = first; i <= last; i++)
        {
            var nextLeft = i < last ? portals[i].Left : end;
            var nextRight = i < last ? portals[i].Right : end;
            if (Side(apex, right, nextRight) <= 0f)
            {
                if (IsSame(apex, right) || Side(apex, left, nextRight) > 0f)
                {
                    right = nextRight;
                    rightAt = i;
                }
                else
                {
                    AddCorner(left);
                    apex = right = left;
                    i = rightAt = leftAt;
                    continue;
                }
            }

            if (Side(apex, left, nextLeft) < 0f) continue;
            if (IsSame(apex, left) || Side(apex, right, nextLeft) < 0f)
            {
                left = nextLeft;
                leftAt = i;
            }
            else
            {
                AddCorner(right);
                apex = left = right;
                i = leftAt = rightAt;
            }
        }

        if (_section.Count == 1 || !IsSame(_section[^1], end)) _section.Add(end);
    }

    /// <summary>In open ground the way still bends at the corners of polygons.</summary>
    private void Straighten()
    {
        for (var pass = 0; pass < 2 && _section.Count > 2; pass++)
        {
            var kept = 1;
            for (var i = 1; i < _section.Count - 1; i++)
                if (!IsStraight(_section[kept - 1], _section[i + 1])) _section[kept++] = _section[i];
            _section[kept++] = _section[^1];
            if (kept == _section.Count) return;
            _section.RemoveRange(kept, _section.Count - kept);
        }
    }

    private bool IsStraight(Vector3 from, Vector3 to) =>
        GroundQueries.Nearest(cells, from, 0.5f, out var start)
        && !GroundQueries.Ray(cells, start, to, out var end, out _, sameArea: true) && MathF.Abs(end.Position.Y - to.Y) < 0.6f;

    private void AddCorner(Vector3 corner)
    {
        if (!IsSame(_section[^1], corner)) _section.Add(corner);
    }

    /// <summary>Above 0 when a point lies right of the way from <paramref name="from"/> to <paramref name="to"/>.</summary>
    private static float Side(Vector3 from, Vector3 to, Vector3 point) =>
        (point.X - from.X) * (to.Z - from.Z) - (to.X - from.X) * (point.Z - from.Z);

    private static bool IsSame(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-6f;
}
