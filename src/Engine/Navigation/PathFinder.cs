/*
 * Finds a way with an A* search over the mesh's polygons and turns it into corners. Find puts both
 * ends on the ground, Search leaves a trail of parents and links, Collect turns that trail into
 * portals, Pull draws the shortest string through them, and Straighten drops needless bends. The
 * arrays and lists are kept and shared between these steps, so one instance can do one search at a
 * time. Without a way to the goal, the path leads to the nearest entry point that was found.
 */
namespace Quellor.Engine;

/// <summary>Searches from polygon to polygon, then pulls the way tight and drops corners that can be cut.</summary>
internal sealed class PathFinder(NavigationMesh mesh)
{
    private const float DropCost = 2f;

    /// <summary>
    /// These arrays are indexed by polygon number: divided by PerTile it gives the tile, and the
    /// remainder gives the place within it.
    /// </summary>
    private readonly float[] _cost = new float[mesh.Tiles.Length * NavigationMesh.PerTile];
    private readonly int[] _parent = new int[mesh.Tiles.Length * NavigationMesh.PerTile];
    private readonly int[] _link = new int[mesh.Tiles.Length * NavigationMesh.PerTile];
    /// <summary>
    /// Holds the number of the search that last reached a polygon. Costs from earlier searches thus
    /// count as unset, and nothing has to be cleared.
    /// </summary>
    private readonly int[] _seen = new int[mesh.Tiles.Length * NavigationMesh.PerTile];
    private readonly Vector3[] _entry = new Vector3[mesh.Tiles.Length * NavigationMesh.PerTile];
    private readonly PriorityQueue<int, float> _open = new();
    private readonly List<(Vector3 Left, Vector3 Right, bool Drop)> _portals = [];
    private readonly List<int> _chain = [];
    private int _search;

    public void Find(Vector3 from, Vector3 to, NavigationPath path, float snap, ReadOnlySpan<float> areaCosts)
    {
        path.Clear();
        if (!NavigationQueries.Sample(mesh, from, snap, out var start, out var startFloor)) return;
        var hasGoal = NavigationQueries.Sample(mesh, to, snap, out var end, out var endFloor);
        if (!hasGoal) end = to;
        var first = mesh.PolygonOf[startFloor];
        // With no ground near the goal, -1 matches no polygon. The search then runs through all
        // that can be reached, and the path ends up Partial.
        var goal = hasGoal ? mesh.PolygonOf[endFloor] : -1;
        var best = Search(first, start, goal, end, areaCosts);
        if (best != goal) end = _entry[best];
        Collect(best);
        path.Status = best == goal ? PathStatus.Complete : PathStatus.Partial;
        Pull(start, end, path.Corners);
        Straighten(path.Corners);
    }

    /// <summary>The goal's polygon, or the one from which it is nearest.</summary>
    private int Search(int first, Vector3 start, int goal, Vector3 end, ReadOnlySpan<float> areaCosts)
    {
        _search++;
        _open.Clear();
        _cost[first] = 0f;
        _seen[first] = _search;
        _parent[first] = -1;
        _entry[first] = start;
        _open.Enqueue(first, Vector3.Distance(start, end));
        var best = first;
        var nearest = Vector3.Distance(start, end);
        while (_open.TryDequeue(out var polygon, out var estimate))
        {
            // The goal counts when it is taken from the queue, not when it is first seen, so a
            // cheaper way into it can still win before that.
            if (polygon == goal) return goal;
            var at = _entry[polygon];
            var cost = _cost[polygon];
            // Found again on a cheaper way meanwhile.
            if (estimate > cost + Vector3.Distance(at, end) + 1e-3f) continue;
            var tile = mesh.Tiles[polygon / NavigationMesh.PerTile];
            ref readonly var own = ref tile.Polygons[polygon % NavigationMesh.PerTile];
            var price = areaCosts.IsEmpty ? 1f : areaCosts[own.Area];
            for (var i = own.FirstLink; i >= 0; i = tile.Links[i].Next)
            {
                ref readonly var link = ref tile.Links[i];
                if (link.To == _parent[polygon]) continue;
                // A drop is a jump from Left to Right, so the next polygon is entered at the
                // landing point. Other links can be crossed anywhere along their width.
                var through = link.Drop ? link.Right : Crossing(at, end, link.Left, link.Right);
                // The stretch lies in the polygon being left, so that one's area sets the price. 3
                // m at price 2 cost 6, and with a drop 8.
                var total = cost + Vector3.Distance(at, through) * price + (link.Drop ? DropCost : 0f);
                if (_seen[link.To] == _search && _cost[link.To] <= total) continue;
                _seen[link.To] = _search;
                _cost[link.To] = total;
                _parent[link.To] = polygon;
                _link[link.To] = i;
                _entry[link.To] = through;
                var left = Vector3.Distance(through, end);
                _open.Enqueue(link.To, total + left);
                if (left >= nearest) continue;
                nearest = left;
                best = link.To;
            }
        }

        return best;
    }

    private void Collect(int last)
    {
        _chain.Clear();
        _portals.Clear();
        // The trail runs backwards, from C over B to A. Reading it from the end gives the portals
        // A to B and B to C; the first polygon has none, as nothing leads into it.
        for (var polygon = last; polygon >= 0; polygon = _parent[polygon]) _chain.Add(polygon);
        for (var i = _chain.Count - 2; i >= 0; i--)
        {
            // A link index belongs to the tile of the polygon that was left, hence the parent's
            // tile.
            ref readonly var link = ref mesh.Tiles[_parent[_chain[i]] / NavigationMesh.PerTile].Links[_link[_chain[i]]];
            _portals.Add((link.Left, link.Right, link.Drop));
        }
    }

    /// <summary>Where the straight way to the goal crosses a portal, held inside it.</summary>
    private static Vector3 Crossing(Vector3 from, Vector3 goal, Vector3 left, Vector3 right)
    {
        // Solves from + way * ahead = left + edge * part on the flat. From (0, 0) to (0, 4)
        // through a portal from (-1, 2) to (3, 2), part is 0.25 and ahead 0.5, which gives (0, 2).
        float wayX = goal.X - from.X, wayZ = goal.Z - from.Z, edgeX = right.X - left.X, edgeZ = right.Z - left.Z;
        var skew = wayX * edgeZ - wayZ * edgeX;
        var part = 0.5f;
        var ahead = 1f;
        if (MathF.Abs(skew) > 1e-6f)
        {
            part = ((left.X - from.X) * wayZ - (left.Z - from.Z) * wayX) / skew;
            ahead = ((left.X - from.X) * edgeZ - (left.Z - from.Z) * edgeX) / skew;
        }

        // The portal's line lies behind, so the crossing would be on the wrong side; the portal's
        // point nearest to here is taken instead.
        if (ahead < 0f) part = Vector3.Dot(from - left, right - left) / Math.Max(1e-9f, (right - left).LengthSquared());
        return left + (right - left) * Math.Clamp(part, 0.02f, 0.98f);
    }

    /// <summary>Pulls a string through the portals; a drop cuts it in two.</summary>
    private void Pull(Vector3 start, Vector3 end, List<Vector3> corners)
    {
        corners.Add(start);
        var first = 0;
        for (var i = 0; i <= _portals.Count; i++)
        {
            if (i < _portals.Count && !_portals[i].Drop) continue;
            // The string ends at the edge of the drop, then starts anew at the landing. Portals
            // from first to i - 1 belong to this piece.
            Pull(start, i == _portals.Count ? end : _portals[i].Left, first, i, corners);
            if (i < _portals.Count)
            {
                corners.Add(_portals[i].Right);
                start = _portals[i].Right;
            }

            first = i + 1;
        }
    }

    /// <summary>
    /// Keeps a funnel from the apex to the tightest left and right points so far. The list must
    /// already hold the start, since new corners are compared with its last one. At i == last both
    /// sides close on the end.
    /// </summary>
    private void Pull(Vector3 start, Vector3 end, int first, int last, List<Vector3> corners)
    {
        Vector3 apex = start, left = start, right = start;
        int leftAt = first - 1, rightAt = first - 1;
        for (var i = first; i <= last; i++)
        {
            var nextLeft = i < last ? _portals[i].Left : end;
            var nextRight = i < last ? _portals[i].Right : end;
            if (Side(apex, right, nextRight) >= 0f)
            {
                if (Same(apex, right) || Side(apex, left, nextRight) < 0f)
                {
                    right = nextRight;
                    rightAt = i;
                }
                else
                {
                    // The right side has swung over the left one, so the string bends at left. The
                    // funnel starts again there, and the loop goes on with the portal after the
                    // one that left came from.
                    if (!Same(corners[^1], left)) corners.Add(left);
                    apex = right = left;
                    i = rightAt = leftAt;
                    continue;
                }
            }

            if (Side(apex, left, nextLeft) > 0f) continue;
            if (Same(apex, left) || Side(apex, right, nextLeft) > 0f)
            {
                left = nextLeft;
                leftAt = i;
            }
            else
            {
                if (!Same(corners[^1], right)) corners.Add(right);
                apex = left = right;
                i = leftAt = rightAt;
            }
        }

        if (!Same(corners[^1], end)) corners.Add(end);
    }

    /// <summary>In open ground the way bends at tile corners: drops what the straight way can pass.</summary>
    private void Straighten(List<Vector3> corners)
    {
        for (var pass = 0; pass < 2; pass++)
        {
            var kept = 1;
            // Kept corners are written over the front of the same list. That is harmless, as kept
            // never gets ahead of i and the corner at i + 1 is still unread.
            for (var i = 1; i < corners.Count - 1; i++)
                if (!CanSkip(corners[kept - 1], corners[i + 1])) corners[kept++] = corners[i];
            if (corners.Count > 1) corners[kept++] = corners[^1];
            if (kept == corners.Count) return;
            corners.RemoveRange(kept, corners.Count - kept);
        }
    }

    /// <summary>
    /// Corners often lie on borders, so the start is first put on a floor. A shortcut must stay in
    /// one area, or it could lead through dearer ground, and its end height must fit, or it may
    /// have come out on another storey.
    /// </summary>
    private bool CanSkip(Vector3 from, Vector3 to) =>
        NavigationQueries.Sample(mesh, from, 0.5f, out var start, out var floor)
        && !NavigationQueries.Ray(mesh, start, to, floor, out var end, sameArea: true) && MathF.Abs(end.Y - to.Y) < 0.6f;

    /// <summary>
    /// Positive when c lies to the left of the line from a to b, in the sense of the portals' Left
    /// and Right; height plays no part.
    /// </summary>
    private static float Side(Vector3 a, Vector3 b, Vector3 c) => (c.X - a.X) * (b.Z - a.Z) - (b.X - a.X) * (c.Z - a.Z);

    private static bool Same(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-6f;
}
