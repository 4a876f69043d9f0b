namespace Quellor.Engine;

/// <summary>
/// Finds the shortest way, or nearly. It looks from a place through portals as far as it can see, and goes on from the corners
/// behind which more ground is hidden. Where ground is dear, it passes portals on the straight way to the goal instead.
/// </summary>
internal sealed class PathFinder(NavigationMesh mesh, BakedGround ground)
{
    /// <summary>Metres that a jump down counts more than walking as far.</summary>
    private const float DropCost = 2f;

    /// <summary>The rest of a way counts this much more than what is known of it: half the work, for ways that are at most 6 % longer.</summary>
    private const float Haste = 1.06f;

    /// <summary>Ground at this price is taken only where no other leads to the goal. To weigh it against long detours would mean to look at the whole map.</summary>
    private const float TooDear = 10f;

    /// <summary>Metres that make no difference.</summary>
    private const float Hair = 1e-4f;

    // Room for long ways from the start, so that nothing grows in play.
    private readonly List<View> _views = new(8192);
    private readonly PriorityQueue<int, float> _open = new(4096);
    private readonly CostTable _corners = new();
    private readonly CostTable _seen = new();
    private readonly List<(Vector3 Place, bool ByDrop)> _way = new(256);
    private readonly PathShaper _shaper = new(mesh.Cells);
    private readonly float[] _prices = new float[NavigationArea.Count];

    /// <summary>What there is besides plain ground.</summary>
    private readonly byte[] _kinds = [.. ground.Cells.Areas.Distinct().Where(static area => area >= NavigationArea.First)];
    private Landmarks _landmarks = null!;
    private bool _keepsToPlain;
    private Vector3 _goal;
    private int _goalPatch;
    private int _goalFloor;

    /// <summary>What can be seen of a patch from one place, through the stretch of a portal between two points.</summary>
    private struct View
    {
        public Vector3 From, Left, Right;

        /// <summary>Metres that are left from the two points at least.</summary>
        public float LeftRest, RightRest;

        /// <summary>Numbers of the corners at the two points, or -1.</summary>
        public int LeftCorner, RightCorner;

        /// <summary>Length of the way to <see cref="From"/>, prices counted.</summary>
        public float Cost;

        /// <summary>Key of <see cref="From"/> in the list of known corners.</summary>
        public int Corner;

        public int Patch, LastPatch;

        /// <summary>The view from the place before this one, or -1.</summary>
        public int Before;

        /// <summary>One jumps down to <see cref="From"/>.</summary>
        public bool ByDrop;

        /// <summary>It stands on the patch itself and sees all of it.</summary>
        public bool SeesAll;
    }

    /// <param name="goal">Where to; may be off the ground, or out of reach.</param>
    /// <param name="end">The ground at the goal, if there is any.</param>
    /// <param name="areaCosts">One factor an area, or empty.</param>
    /// <param name="longest">Metres; a longer way isn't looked for.</param>
    /// <returns>How many views it took.</returns>
    public int Find(in GroundPoint start, Vector3 goal, GroundPoint end, NavigationPath path, ReadOnlySpan<float> areaCosts, float longest)
    {
        path.Clear();
        mesh.Reachable.StartFrom(start.Floor);
        path.Status = end.Exists && mesh.Reachable.Contains(end.Floor) ? PathStatus.Complete : PathStatus.Partial;
        if (path.Status == PathStatus.Partial) GroundQueries.Nearest(mesh.Cells, goal, Vector3.Distance(start.Position, goal) + 1f, out end, mesh.Reachable);
        if (!end.Exists) end = start;
        if (areaCosts.IsEmpty) Array.Fill(_prices, 1f);
        else areaCosts.CopyTo(_prices);
        (_goal, _goalPatch, _goalFloor) = (end.Position, mesh.PatchOf[end.Floor], end.Floor);
        var isChoosy = _prices.AsSpan().ContainsAnyExcept(1f);
        // Where dear ground can't be avoided, its price would only make the search look everywhere else first.
        if (isChoosy && !mesh.Reachable.HasPlainWay(mesh.PatchOf[start.Floor], _goalPatch, _prices))
        {
            Array.Fill(_prices, 1f);
            isChoosy = false;
        }

        _keepsToPlain = isChoosy && IsAllTooDear();
        _landmarks = (_keepsToPlain ? ground.PlainLandmarks : ground.Landmarks).Result;
        // One jump down doesn't make a way too long.
        var last = Search(start, Haste * (longest + DropCost));
        if (last < 0) path.Status = PathStatus.Partial;
        Collect(Math.Max(last, 0), last < 0 ? start.Position : _goal);
        _shaper.Fill(path, _way);
        return _views.Count;
    }

    private bool IsAllTooDear()
    {
        foreach (var kind in _kinds)
            if (_prices[kind] < TooDear) return false;
        return true;
    }

    /// <summary>The view that has the goal in its patch, or -1.</summary>
    /// <param name="most">What a way may cost, haste counted.</param>
    private int Search(in GroundPoint start, float most)
    {
        _views.Clear();
        _open.Clear();
        _corners.Clear();
        _seen.Clear();
        var rest = Rest(start.Floor);
        Add(new View
        {
            From = start.Position, Left = start.Position, Right = start.Position, LeftRest = rest, RightRest = rest,
            Patch = mesh.PatchOf[start.Floor], LastPatch = -1, Before = -1, Corner = Portal.NoCorner, SeesAll = true,
        });
        while (_open.TryDequeue(out var index, out var least) && least <= most)
        {
            var view = _views[index];
            if (view.Patch == _goalPatch) return index;
            if (!IsKnownLonger(view.Corner, view.Cost)) LookAround(view, index);
        }

        return -1;
    }

    private void LookAround(View view, int index)
    {
        if (!view.SeesAll && MathF.Abs(Side(view.Left, view.Right, view.From)) < Hair)
        {
            StepToPortal(view, index);
            return;
        }

        var tile = mesh.TileOf(view.Patch);
        ref readonly var patch = ref tile.Patch(view.Patch);
        for (var i = patch.FirstPortal; i >= 0; i = tile.Portal(i).Next)
        {
            ref readonly var portal = ref tile.Portal(i);
            if (portal.IsDrop) JumpDown(view, index, portal, i);
            else if (portal.To == view.LastPatch || (_keepsToPlain && mesh.TileOf(portal.To).Patch(portal.To).Area != NavigationArea.Walkable)) continue;
            else if (_prices[patch.Area] != 1f || _prices[mesh.TileOf(portal.To).Patch(portal.To).Area] != 1f) PassDear(view, index, portal, i);
            else LookThrough(view, index, portal);
        }
    }

    /// <summary>The part of a portal that is seen, and what can be seen of the rest from the corners that hide it.</summary>
    private void LookThrough(in View view, int index, in Portal portal)
    {
        var next = view with
        {
            Left = portal.Left, Right = portal.Right, LeftCorner = portal.LeftCorner, RightCorner = portal.RightCorner,
            LeftRest = Rest(portal.LeftFloor), RightRest = Rest(portal.RightFloor),
            Patch = portal.To, LastPatch = view.Patch, SeesAll = false,
        };
        if (!view.SeesAll)
        {
            // How far the portal's ends lie right of the two lines of sight.
            float leftOfLeft = Side(view.From, view.Left, next.Left), rightOfLeft = Side(view.From, view.Left, next.Right);
            float leftOfRight = Side(view.From, view.Right, next.Left), rightOfRight = Side(view.From, view.Right, next.Right);
            if (rightOfLeft <= Hair && Math.Min(leftOfLeft, rightOfLeft) < -Hair)
            {
                Turn(view.Left, view.LeftCorner, next, view, index);
                return;
            }

            if (leftOfRight >= -Hair && Math.Max(leftOfRight, rightOfRight) > Hair)
            {
                Turn(view.Right, view.RightCorner, next, view, index);
                return;
            }

            if (leftOfLeft < -Hair)
            {
                var cut = Vector3.Lerp(next.Left, next.Right, leftOfLeft / (leftOfLeft - rightOfLeft));
                var rest = RestAt(next, cut);
                Turn(view.Left, view.LeftCorner, next with { Right = cut, RightCorner = Portal.NoCorner, RightRest = rest }, view, index);
                (next.Left, next.LeftCorner, next.LeftRest) = (cut, Portal.NoCorner, rest);
            }

            if (rightOfRight > Hair)
            {
                var cut = Vector3.Lerp(portal.Left, portal.Right, leftOfRight / (leftOfRight - rightOfRight));
                var rest = RestAt(next, cut);
                Turn(view.Right, view.RightCorner, next with { Left = cut, LeftCorner = Portal.NoCorner, LeftRest = rest }, view, index);
                (next.Right, next.RightCorner, next.RightRest) = (cut, Portal.NoCorner, rest);
            }
        }

        if (Maths.FlatDistance(next.Left, next.Right) > Hair) Add(next);
    }

    private void Turn(Vector3 at, int corner, in View hidden, in View view, int index)
    {
        if (corner < 0) return;
        var cost = view.Cost + Maths.FlatDistance(view.From, at);
        if (!IsKnownLonger(corner, cost)) Add(hidden with { From = at, Corner = corner, Cost = cost, Before = index, ByDrop = false });
    }

    /// <summary>In line with a portal one sees nothing through it, but all from its nearer end.</summary>
    private void StepToPortal(in View view, int index)
    {
        var all = view with { SeesAll = true };
        var end = NearerEnd(view, out var corner);
        if (end is null) LookAround(all, index);
        else Turn(end.Value, corner < Portal.NoCorner ? Portal.NoTurn(corner) : corner, all, view, index);
    }

    /// <summary>The end of a stretch that a place in line with it comes to first; null when it lies on the stretch.</summary>
    private static Vector3? NearerEnd(in View view, out int corner)
    {
        float toLeft = Maths.FlatDistance(view.From, view.Left), toRight = Maths.FlatDistance(view.From, view.Right);
        corner = toLeft < toRight ? view.LeftCorner : view.RightCorner;
        if (Math.Max(toLeft, toRight) < Maths.FlatDistance(view.Left, view.Right) + 10f * Hair) return null;
        return toLeft < toRight ? view.Left : view.Right;
    }

    private void JumpDown(in View view, int index, in Portal drop, int number)
    {
        var cost = view.Cost + Way(view, drop.Left, out _) + Maths.FlatDistance(drop.Left, drop.Right) + DropCost;
        var key = KeyOf(view.Patch, number);
        if (IsKnownLonger(key, cost)) return;
        var edge = Append(view with { From = drop.Left, Before = Bend(view, index, drop.Left), ByDrop = false });
        var rest = Rest(drop.RightFloor);
        Add(new View
        {
            From = drop.Right, Left = drop.Right, Right = drop.Right, LeftRest = rest, RightRest = rest,
            Patch = drop.To, LastPatch = -1, Before = edge, Corner = key, Cost = cost, ByDrop = true, SeesAll = true,
        });
    }

    private void PassDear(in View view, int index, in Portal portal, int number)
    {
        var at = Crossing(view.From, portal.Left, portal.Right);
        var cost = view.Cost + Way(view, at, out _) * _prices[mesh.TileOf(view.Patch).Patch(view.Patch).Area];
        var key = KeyOf(view.Patch, number);
        if (IsKnownLonger(key, cost)) return;
        Add(new View
        {
            From = at, Left = portal.Left, Right = portal.Right, LeftRest = Rest(portal.LeftFloor), RightRest = Rest(portal.RightFloor),
            Patch = portal.To, LastPatch = view.Patch, Before = Bend(view, index, at), Corner = key, Cost = cost, SeesAll = true,
        });
    }

    /// <summary>Tells a portal from all corners, when it is one that the way goes on from.</summary>
    private static int KeyOf(int patch, int portal) => int.MinValue + patch / MeshTile.MostPatches * (1 << 16) + portal;

    /// <summary>True when a corner was reached on a shorter way before; else this becomes the shortest.</summary>
    private bool IsKnownLonger(int corner, float cost)
    {
        if (corner == Portal.NoCorner) return false;
        ref var known = ref _corners[(uint)corner];
        if (known < cost - Hair) return true;
        known = cost;
        return false;
    }

    /// <summary>Equally long ways to one corner would see everything behind it twice, and the next corner four times.</summary>
    private void Add(in View view)
    {
        var hash = new ContentHash();
        hash.Add(view.Corner);
        hash.Add(view.Patch);
        hash.Add(view.LastPatch);
        hash.Add((int)((view.Left.X + view.Left.Z) * 100f));
        hash.Add((int)((view.Right.X + view.Right.Z) * 100f));
        ref var known = ref _seen[hash.Value];
        if (known <= view.Cost + Hair) return;
        known = view.Cost;
        _open.Enqueue(Append(view), view.Cost + Math.Max(Way(view, _goal, out _) * Haste, LeastRest(view)));
    }

    /// <summary>Metres that are left from a floor at least, whatever stands in between. The ends of portals lie at the rim of their cells.</summary>
    private float Rest(int floor) => Math.Max(0f, _landmarks.Between(floor, _goalFloor) - mesh.Cells.Cell);

    private static float RestAt(in View view, Vector3 at) => Math.Max(view.LeftRest - Maths.FlatDistance(at, view.Left), view.RightRest - Maths.FlatDistance(at, view.Right));

    /// <summary>Metres that are left from a view's place at least.</summary>
    private static float LeastRest(in View view)
    {
        if (view.SeesAll) return RestAt(view, view.From);
        // Somewhere on the stretch, no nearer to the goal than either of its ends allows.
        var along = (view.Right - view.Left).Flat();
        var width = along.Length();
        var nearest = view.Left + along * Maths.Clamp01(Vector3.Dot((view.From - view.Left).Flat(), along) / Math.Max(1e-9f, width * width));
        return Maths.FlatDistance(view.From, nearest) + Math.Max(0.5f * (view.LeftRest + view.RightRest - width), 0f);
    }

    private int Append(in View view)
    {
        _views.Add(view);
        return _views.Count - 1;
    }

    /// <summary>The view to come from when going on to a point: its own, or one from the portal's end that hides the point.</summary>
    private int Bend(in View view, int index, Vector3 to)
    {
        Way(view, to, out var bend);
        return bend is { } at ? Append(view with { From = at, Before = index, ByDrop = false }) : index;
    }

    private void Collect(int last, Vector3 end)
    {
        _way.Clear();
        _way.Add((end, false));
        for (var i = Bend(_views[last], last, end); i >= 0; i = _views[i].Before) _way.Add((_views[i].From, _views[i].ByDrop));
        _way.Reverse();
    }

    /// <summary>Length of the shortest way through the view's stretch to a point, as if nothing else stood in between.</summary>
    /// <param name="bend">The end that it has to go around.</param>
    private static float Way(in View view, Vector3 to, out Vector3? bend)
    {
        bend = null;
        if (view.SeesAll) return Maths.FlatDistance(view.From, to);
        // A point on this side is as far as its mirror image on the other.
        float own = Side(view.Left, view.Right, view.From), other = Side(view.Left, view.Right, to);
        if (own * other > 0f) to = Mirror(to, view.Left, view.Right);
        if (MathF.Abs(own) < Hair) bend = NearerEnd(view, out _);
        else if (Side(view.From, view.Left, to) < -Hair) bend = view.Left;
        else if (Side(view.From, view.Right, to) > Hair) bend = view.Right;
        return bend is { } at ? Maths.FlatDistance(view.From, at) + Maths.FlatDistance(at, to) : Maths.FlatDistance(view.From, to);
    }

    private static Vector3 Mirror(Vector3 point, Vector3 a, Vector3 b)
    {
        var along = (b - a).Flat();
        var foot = a + along * (Vector3.Dot((point - a).Flat(), along) / Math.Max(1e-9f, along.LengthSquared()));
        return point + 2f * (foot - point).Flat();
    }

    /// <summary>Where the straight way to the goal crosses a portal, held inside it.</summary>
    private Vector3 Crossing(Vector3 from, Vector3 left, Vector3 right)
    {
        float a = Side(from, _goal, left), b = Side(from, _goal, right);
        var part = a * b < 0f ? a / (a - b) : Vector3.Dot(from - left, right - left) / Math.Max(1e-9f, (right - left).LengthSquared());
        return Vector3.Lerp(left, right, Math.Clamp(part, 0.02f, 0.98f));
    }

    /// <summary>Seen from above: about how many metres a point lies right of the line from one point to another; below 0 when it lies left.</summary>
    private static float Side(Vector3 from, Vector3 to, Vector3 point)
    {
        float wayX = to.X - from.X, wayZ = to.Z - from.Z;
        return ((point.X - from.X) * wayZ - wayX * (point.Z - from.Z)) / (MathF.Abs(wayX) + MathF.Abs(wayZ) + 1e-9f);
    }
}
