namespace Quellor.Engine;

/// <summary>
/// Searches from polygon to polygon, then pulls the way tight. When the goal can't be reached,
/// the way leads to the nearest place that can.
/// </summary>
internal sealed class PathFinder(NavigationMesh mesh)
{
    /// <summary>Metres that a jump down counts more than walking as far.</summary>
    private const float DropCost = 2f;

    private readonly Visit[][] _visits = new Visit[mesh.Tiles.Length][];
    private readonly PriorityQueue<int, float> _open = new();
    private readonly List<Portal> _portals = [];
    private readonly PathTightener _tightener = new(mesh.Cells);
    private int _search;

    /// <summary>What the present search knows of a polygon.</summary>
    private struct Visit
    {
        public int Search, Parent, Portal;
        public float Cost;

        /// <summary>Where the way enters it.</summary>
        public Vector3 Entry;
    }

    /// <param name="goal">Where to; may be off the ground.</param>
    /// <param name="end">The ground at the goal, if there is any.</param>
    /// <param name="areaCosts">One factor an area, or empty.</param>
    public void Find(in GroundPoint start, Vector3 goal, in GroundPoint end, NavigationPath path, ReadOnlySpan<float> areaCosts)
    {
        path.Clear();
        var last = end.Exists ? mesh.PolygonOf[end.Floor] : -1;
        var reached = Search(mesh.PolygonOf[start.Floor], start.Position, last, end.Exists ? end.Position : goal, areaCosts, out var nearest);
        path.Status = reached == last ? PathStatus.Complete : PathStatus.Partial;
        CollectPortals(reached);
        _tightener.Fill(path, start.Position, _portals, reached == last ? end.Position : nearest);
    }

    /// <summary>The goal's polygon, or the one with the nearest ground to it.</summary>
    private int Search(int first, Vector3 start, int last, Vector3 goal, ReadOnlySpan<float> areaCosts, out Vector3 nearest)
    {
        _search++;
        _open.Clear();
        At(first) = new Visit { Search = _search, Parent = -1, Entry = start };
        _open.Enqueue(first, 0f);
        var best = first;
        var shortest = float.MaxValue;
        nearest = start;
        while (_open.TryDequeue(out var polygon, out var estimate))
        {
            if (polygon == last) return last;
            var visit = At(polygon);
            // Found again on a cheaper way meanwhile.
            if (estimate > visit.Cost + Vector3.Distance(visit.Entry, goal) + 1e-3f) continue;
            var closest = ClosestGround(polygon, visit.Entry, goal);
            var distance = Vector3.DistanceSquared(closest, goal);
            if (distance < shortest) (shortest, best, nearest) = (distance, polygon, closest);
            Expand(polygon, visit, goal, areaCosts);
        }

        return best;
    }

    private void Expand(int polygon, in Visit visit, Vector3 goal, ReadOnlySpan<float> areaCosts)
    {
        var tile = mesh.TileOf(polygon);
        ref readonly var ground = ref tile.Polygon(polygon);
        var price = areaCosts.IsEmpty ? 1f : areaCosts[ground.Area];
        for (var i = ground.FirstPortal; i >= 0; i = tile.Portal(i).Next)
        {
            ref readonly var portal = ref tile.Portal(i);
            if (portal.To == visit.Parent) continue;
            var entry = portal.IsDrop ? portal.Right : Crossing(visit.Entry, goal, portal.Left, portal.Right);
            var cost = visit.Cost + Vector3.Distance(visit.Entry, entry) * price + (portal.IsDrop ? DropCost : 0f);
            ref var next = ref At(portal.To);
            if (next.Search == _search && next.Cost <= cost) continue;
            next = new Visit { Search = _search, Parent = polygon, Portal = i, Cost = cost, Entry = entry };
            _open.Enqueue(portal.To, cost + Vector3.Distance(entry, goal));
        }
    }

    private ref Visit At(int polygon)
    {
        ref var visits = ref _visits[polygon / MeshTile.MostPolygons];
        var place = polygon % MeshTile.MostPolygons;
        if (visits is null || visits.Length <= place) Array.Resize(ref visits, Math.Max(place + 1, mesh.TileOf(polygon).PolygonCount));
        return ref visits[place];
    }

    private void CollectPortals(int last)
    {
        _portals.Clear();
        for (var polygon = last; At(polygon).Parent >= 0; polygon = At(polygon).Parent)
            _portals.Add(mesh.TileOf(At(polygon).Parent).Portal(At(polygon).Portal));
        _portals.Reverse();
    }

    /// <summary>The point of a polygon nearest to a goal, at its true height.</summary>
    private Vector3 ClosestGround(int polygon, Vector3 entry, Vector3 goal)
    {
        ref readonly var ground = ref mesh.TileOf(polygon).Polygon(polygon);
        var z = Math.Clamp(goal.Z, ground.NearZ + 0.01f, ground.FarZ - 0.01f);
        var deep = (z - ground.NearZ) / (ground.FarZ - ground.NearZ);
        var left = Maths.Lerp(ground.NearLeft, ground.FarLeft, deep);
        var right = Maths.Lerp(ground.NearRight, ground.FarRight, deep);
        var point = new Vector3(Math.Clamp(goal.X, Math.Min(left + 0.01f, right), right), entry.Y, z);
        var cells = mesh.Cells;
        if (!cells.Holds(cells.ColumnX(point.X), cells.ColumnZ(point.Z))) return entry;
        var column = cells.ColumnAt(point);
        for (var floor = cells.Start[column]; floor < cells.Start[column + 1]; floor++)
            if (mesh.PolygonOf[floor] == polygon) return cells.Closest(column, floor, point);
        return entry;
    }

    /// <summary>Where the straight way to the goal crosses a portal, held inside it.</summary>
    private static Vector3 Crossing(Vector3 from, Vector3 goal, Vector3 left, Vector3 right)
    {
        var way = goal - from;
        var edge = right - left;
        var skew = way.X * edge.Z - way.Z * edge.X;
        var part = 0.5f;
        if (MathF.Abs(skew) > 1e-6f)
        {
            var ahead = ((left.X - from.X) * edge.Z - (left.Z - from.Z) * edge.X) / skew;
            part = ahead >= 0f
                ? ((left.X - from.X) * way.Z - (left.Z - from.Z) * way.X) / skew
                : Vector3.Dot(from - left, edge) / Math.Max(1e-9f, edge.LengthSquared());
        }

        return left + edge * Math.Clamp(part, 0.02f, 0.98f);
    }
}
