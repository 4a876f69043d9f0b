/*
 * Keeps shapes in one array and answers rays, sweeps and overlap tests against them through two
 * trees. A shape keeps the index that Add returns until Remove, and _moves tells which tree holds
 * it. A query settles both trees, then walks the scenery and after it the movers with one visitor,
 * which filters, tests the shape itself and collects the result. Between the walks the visitor's
 * Items must be switched, because it turns a tree's own item numbers into shape indices. For rays
 * and sweeps, the reach left by the first walk limits the second.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>
/// All shapes that rays, sweeps and overlaps can meet. Scenery sits in one tree, everything that has moved in a second one.
/// Results go into the caller's buffer; nothing is allocated.
/// </summary>
internal sealed class QueryWorld : IDisposable
{
    private const int SpareMovers = 96;

    private readonly QueryBranch _scenery = new();
    private readonly QueryBranch _movers = new();
    /// <summary>
    /// Indices given back by Remove. Add takes the latest of them before it touches a fresh slot.
    /// </summary>
    private readonly Stack<int> _free = new();
    private QueryShape[] _shapes = new QueryShape[256];
    /// <summary>
    /// Handed to both trees with every change. One array is enough because a shape is in one tree
    /// at a time; it is indexed like _shapes and must grow with it.
    /// </summary>
    private int[] _itemOf = new int[256];
    /// <summary>
    /// True while the shape is in the movers' tree. It has to change together with the tree, or
    /// Remove would ask the wrong one.
    /// </summary>
    private bool[] _moves = new bool[256];
    /// <summary>
    /// Slots handed out so far, freed ones included, so this is not the number of live shapes.
    /// </summary>
    private int _count;

    public void Dispose()
    {
        _scenery.Dispose();
        _movers.Dispose();
    }

    /// <summary>
    /// Gives the slot itself, so a shape can be changed in place; Changed must follow so that its
    /// tree learns the new bounds. Don't hold the reference across Add, which may replace the array
    /// and leave it pointing into the old one.
    /// </summary>
    public ref QueryShape this[int index] => ref _shapes[index];

    /// <summary>
    /// The returned index is the shape's handle for the indexer, Changed and Remove. It stays the
    /// same when the shape changes trees.
    /// </summary>
    public int Add(in QueryShape shape, bool scenery)
    {
        if (!_free.TryPop(out var index))
        {
            if (_count == _shapes.Length) Grow();
            index = _count++;
        }

        _shapes[index] = shape;
        _moves[index] = !scenery;
        (scenery ? _scenery : _movers).Add(index, _itemOf, shape.Bounds());
        return index;
    }

    /// <summary>
    /// After this the index may be handed to another shape by the next Add, so the caller must
    /// forget it.
    /// </summary>
    public void Remove(int index)
    {
        (_moves[index] ? _movers : _scenery).Remove(index, _itemOf);
        // Clearing the slot also lets go of the shape's Owner, which the array would otherwise
        // keep alive.
        _shapes[index] = default;
        _free.Push(index);
    }

    /// <summary>Call after changing a shape in place. Scenery that moves joins the movers.</summary>
    public void Changed(int index)
    {
        var box = _shapes[index].Bounds();
        if (_moves[index])
        {
            _movers.Move(index, _itemOf, box);
            return;
        }

        // Both trees work on the same _itemOf, so the shape leaves the scenery before it joins the
        // movers. This happens once for a shape; later changes take the short way above, and
        // nothing leads back to the scenery short of Remove and Add.
        _scenery.Remove(index, _itemOf);
        _moves[index] = true;
        _movers.Add(index, _itemOf, box);
    }

    /// <summary>Builds the movers' tree afresh before the next query.</summary>
    public void Renew() => _movers.Renew();

    public bool Ray(Vector3 origin, Vector3 direction, float reach, in QueryFilter filter, out RayHit hit)
    {
        Settle();
        // Best starts at -1 because 0 is a valid shape index.
        var visitor = new NearestRay { World = this, Filter = filter, Origin = origin, Direction = direction, Best = -1, Items = _scenery.ShapeOf };
        // The tiny extents give the ray some thickness against the tree's boxes only; the visitor
        // still tests the shape with the bare ray.
        reach = _scenery.Tree.Ray(origin, direction, new Vector3(1e-4f), reach, ref visitor);
        visitor.Items = _movers.ShapeOf;
        // Starts with the reach that the scenery left. With a wall hit at 4 of 10, movers are
        // searched only up to 4.
        reach = _movers.Tree.Ray(origin, direction, new Vector3(1e-4f), reach, ref visitor);
        hit = default;
        if (visitor.Best < 0) return false;
        // The reach that comes back is the distance of the last accepted hit, so it serves for
        // both Distance and Point.
        hit = new RayHit { Collider = _shapes[visitor.Best].Owner!, Distance = reach, Normal = visitor.Normal, Point = origin + direction * reach };
        return true;
    }

    /// <summary>The nearest hits in order, one a collider; returns how many.</summary>
    public int RayAll(Vector3 origin, Vector3 direction, float reach, in QueryFilter filter, Span<RayHit> hits)
    {
        // Insert and the visitor read the last entry of a full buffer, which an empty one doesn't
        // have.
        if (hits.IsEmpty) return 0;
        Settle();
        var visitor = new AllRays { World = this, Filter = filter, Origin = origin, Direction = direction, Hits = hits, Items = _scenery.ShapeOf };
        // The reach shrinks only once the buffer is full; until then the movers are searched over
        // the whole length.
        reach = _scenery.Tree.Ray(origin, direction, new Vector3(1e-4f), reach, ref visitor);
        visitor.Items = _movers.ShapeOf;
        _movers.Tree.Ray(origin, direction, new Vector3(1e-4f), reach, ref visitor);
        return visitor.Count;
    }

    /// <summary>Sweeps a capsule with the core a-b; a sphere when both are one point.</summary>
    public bool CapsuleCast(Vector3 a, Vector3 b, float radius, Vector3 direction, float reach, in QueryFilter filter, StartOverlap start, out RayHit hit)
    {
        Settle();
        var visitor = new NearestCapsule
        {
            World = this, Filter = filter, A = a, B = b, Radius = radius, Direction = direction, Start = start, Best = -1, Items = _scenery.ShapeOf,
        };
        var middle = (a + b) * 0.5f;
        // The sweep is walked as a ray from the capsule's middle, with half the size of the
        // capsule's bounding box as extents. A core from (0,0,0) to (0,1,0) with radius 0.3 gives
        // (0.3002, 0.8002, 0.3002); the last 0.0002 is a margin.
        var grown = Vector3.Abs(a - b) * 0.5f + new Vector3(radius + 2e-4f);
        reach = _scenery.Tree.Ray(middle, direction, grown, reach, ref visitor);
        visitor.Items = _movers.ShapeOf;
        reach = _movers.Tree.Ray(middle, direction, grown, reach, ref visitor);
        hit = default;
        if (visitor.Best < 0) return false;
        hit = new RayHit { Collider = _shapes[visitor.Best].Owner!, Distance = reach, Normal = visitor.Normal, Point = visitor.Point };
        return true;
    }

    /// <summary>
    /// Works like RayAll with the capsule sweep: sorted by distance, one hit a collider, and the
    /// nearest ones stay when the buffer is too short.
    /// </summary>
    public int CapsuleCastAll(Vector3 a, Vector3 b, float radius, Vector3 direction, float reach, in QueryFilter filter, StartOverlap start, Span<RayHit> hits)
    {
        if (hits.IsEmpty) return 0;
        Settle();
        var visitor = new AllCapsules
        {
            World = this, Filter = filter, A = a, B = b, Radius = radius, Direction = direction, Start = start, Hits = hits, Items = _scenery.ShapeOf,
        };
        var middle = (a + b) * 0.5f;
        var grown = Vector3.Abs(a - b) * 0.5f + new Vector3(radius + 2e-4f);
        reach = _scenery.Tree.Ray(middle, direction, grown, reach, ref visitor);
        visitor.Items = _movers.ShapeOf;
        _movers.Tree.Ray(middle, direction, grown, reach, ref visitor);
        return visitor.Count;
    }

    /// <summary>
    /// The box must be a shape that fills all eight corners: the whole span is swept, and its
    /// memory isn't zeroed beforehand. The radius that Corners reports is dropped, so the sweep
    /// uses the bare corners.
    /// </summary>
    [SkipLocalsInit]
    public bool BoxCast(in QueryShape box, Vector3 direction, float reach, in QueryFilter filter, StartOverlap start, out RayHit hit)
    {
        Settle();
        Span<Vector3> corners = stackalloc Vector3[8];
        box.Corners(corners, out _);
        var visitor = new NearestCorners
        {
            World = this, Filter = filter, Corners = corners, Direction = direction, Start = start, Best = -1, Items = _scenery.ShapeOf,
        };
        var bounds = box.Bounds();
        reach = _scenery.Tree.Ray(bounds.Center, direction, bounds.Extents + new Vector3(2e-4f), reach, ref visitor);
        visitor.Items = _movers.ShapeOf;
        reach = _movers.Tree.Ray(bounds.Center, direction, bounds.Extents + new Vector3(2e-4f), reach, ref visitor);
        hit = default;
        if (visitor.Best < 0) return false;
        hit = new RayHit { Collider = _shapes[visitor.Best].Owner!, Distance = reach, Normal = visitor.Normal, Point = visitor.Point };
        return true;
    }

    /// <summary>Indices of the shapes that a capsule touches; returns how many, at most the buffer's length.</summary>
    public int OverlapCapsule(Vector3 a, Vector3 b, float radius, in QueryFilter filter, Span<int> found)
    {
        Settle();
        var visitor = new CapsuleOverlap { World = this, Filter = filter, A = a, B = b, Radius = radius, Found = found, Items = _scenery.ShapeOf };
        var min = Vector3.Min(a, b) - new Vector3(radius);
        var max = Vector3.Max(a, b) + new Vector3(radius);
        // False means that the visitor stopped the walk because the buffer is full, so the movers
        // are left out. The indices come in the order of the walk, scenery first, not by distance.
        if (!_scenery.Tree.Overlap(min, max, ref visitor)) return visitor.Count;
        visitor.Items = _movers.ShapeOf;
        _movers.Tree.Overlap(min, max, ref visitor);
        return visitor.Count;
    }

    /// <summary>
    /// Like BoxCast, this needs a shape with exactly eight corners and ignores its radius. The
    /// bounds choose the candidates and the corners decide.
    /// </summary>
    [SkipLocalsInit]
    public int OverlapBox(in QueryShape box, in QueryFilter filter, Span<int> found)
    {
        Settle();
        Span<Vector3> corners = stackalloc Vector3[8];
        box.Corners(corners, out _);
        var visitor = new CornersOverlap { World = this, Filter = filter, Corners = corners, Found = found, Items = _scenery.ShapeOf };
        var bounds = box.Bounds();
        if (!_scenery.Tree.Overlap(bounds.Min, bounds.Max, ref visitor)) return visitor.Count;
        visitor.Items = _movers.ShapeOf;
        _movers.Tree.Overlap(bounds.Min, bounds.Max, ref visitor);
        return visitor.Count;
    }

    /// <summary>The deepest overlap of a capsule, with the way out.</summary>
    [SkipLocalsInit]
    public bool Deepest(Vector3 a, Vector3 b, float radius, in QueryFilter filter, out Vector3 normal, out float depth)
    {
        // Compares at most 32 touching shapes; the search stops when these are found.
        Span<int> found = stackalloc int[32];
        var count = OverlapCapsule(a, b, radius, filter, found);
        normal = default;
        depth = 0f;
        for (var i = 0; i < count; i++)
        {
            var own = ShapeDistance.Depth(_shapes[found[i]], a, b, radius, out var way);
            // Starting from 0, this drops shapes that are merely touched and keeps the earlier one
            // of two equal depths. If nothing is deeper than 0, normal stays zero and the result
            // is false.
            if (own <= depth) continue;
            depth = own;
            normal = way;
        }

        return depth > 0f;
    }

    /// <summary>Brings both trees up to date. Queries do it themselves; call it before querying from several threads.</summary>
    public void Settle()
    {
        _scenery.Settle(_shapes, _itemOf, 0);
        _movers.Settle(_shapes, _itemOf, SpareMovers);
    }

    /// <summary>
    /// Called when _count equals the length, so 256 slots become 512. The three arrays share their
    /// index and must keep one length.
    /// </summary>
    private void Grow()
    {
        Array.Resize(ref _shapes, _count * 2);
        Array.Resize(ref _itemOf, _count * 2);
        Array.Resize(ref _moves, _count * 2);
    }

    /// <summary>
    /// Keeps hits sorted by distance, nearest first, with one entry a collider. The buffer must not
    /// be empty. With A at 2 and B at 5 in a buffer of two, C at 3 pushes B out and lands behind A;
    /// B at 1 instead would replace its old entry and move to the front.
    /// </summary>
    private static int Insert(Span<RayHit> hits, ref int count, in RayHit hit)
    {
        for (var i = 0; i < count; i++)
        {
            if (!ReferenceEquals(hits[i].Collider, hit.Collider)) continue;
            if (hits[i].Distance <= hit.Distance) return count;
            // The same collider, nearer: forget the farther hit.
            for (var j = i; j < count - 1; j++) hits[j] = hits[j + 1];
            count--;
            break;
        }

        // A full buffer gives up its farthest hit, but only for a nearer one; at equal distance
        // the older hit stays.
        if (count == hits.Length)
        {
            if (hits[count - 1].Distance <= hit.Distance) return count;
            count--;
        }

        var at = count++;
        // Shifts farther hits back by one until the place is found. Equal distances don't shift,
        // so the newcomer goes behind them.
        while (at > 0 && hits[at - 1].Distance > hit.Distance)
        {
            hits[at] = hits[at - 1];
            at--;
        }

        hits[at] = hit;
        return count;
    }

    private ref struct NearestRay : IRayVisitor
    {
        public QueryWorld World;
        public int[] Items;
        public QueryFilter Filter;
        public Vector3 Origin, Direction, Normal;
        public int Best;

        /// <summary>
        /// Returns the reach for the rest of the walk: unchanged on a miss, shortened to the
        /// distance on a hit. Ray relies on this to read the distance from the final reach.
        /// </summary>
        public float Visit(int item, float reach)
        {
            var index = Items[item];
            ref readonly var shape = ref World._shapes[index];
            if (!Filter.Sees(shape) || !ShapeRays.Hit(shape, Origin, Direction, reach, out var distance, out var normal)) return reach;
            Best = index;
            Normal = normal;
            return distance;
        }
    }

    private ref struct AllRays : IRayVisitor
    {
        public QueryWorld World;
        public int[] Items;
        public QueryFilter Filter;
        public Vector3 Origin, Direction;
        public Span<RayHit> Hits;
        public int Count;

        public float Visit(int item, float reach)
        {
            ref readonly var shape = ref World._shapes[Items[item]];
            if (!Filter.Sees(shape) || !ShapeRays.Hit(shape, Origin, Direction, reach, out var distance, out var normal)) return reach;
            Insert(Hits, ref Count, new RayHit { Collider = shape.Owner!, Distance = distance, Normal = normal, Point = Origin + Direction * distance });
            // While there is room, any hit within reach is wanted. Once full, only something
            // nearer than the last entry can get in, so the walk is cut there.
            return Count == Hits.Length ? Hits[Count - 1].Distance : reach;
        }
    }

    private ref struct NearestCapsule : IRayVisitor
    {
        public QueryWorld World;
        public int[] Items;
        public QueryFilter Filter;
        public Vector3 A, B, Direction, Normal, Point;
        public float Radius;
        public StartOverlap Start;
        public int Best;

        public float Visit(int item, float reach)
        {
            var index = Items[item];
            ref readonly var shape = ref World._shapes[index];
            // A hit at exactly the current reach counts if it is the first, but doesn't replace an
            // earlier one. So a shape at the very end of the sweep is found, and of two at equal
            // distance the first visited wins.
            if (!Filter.Sees(shape)
                || !ShapeSweeps.Capsule(shape, A, B, Radius, Direction, reach, Start, out var distance, out var normal, out var point)
                || (distance >= reach && Best >= 0)) return reach;
            Best = index;
            Normal = normal;
            Point = point;
            return distance;
        }
    }

    private ref struct AllCapsules : IRayVisitor
    {
        public QueryWorld World;
        public int[] Items;
        public QueryFilter Filter;
        public Vector3 A, B, Direction;
        public float Radius;
        public StartOverlap Start;
        public Span<RayHit> Hits;
        public int Count;

        public float Visit(int item, float reach)
        {
            ref readonly var shape = ref World._shapes[Items[item]];
            if (!Filter.Sees(shape)
                || !ShapeSweeps.Capsule(shape, A, B, Radius, Direction, reach, Start, out var distance, out var normal, out var point)) return reach;
            Insert(Hits, ref Count, new RayHit { Collider = shape.Owner!, Distance = distance, Normal = normal, Point = point });
            // Same rule as for rays: the reach shrinks to the farthest kept hit once the buffer is
            // full.
            return Count == Hits.Length ? Hits[Count - 1].Distance : reach;
        }
    }

    private ref struct NearestCorners : IRayVisitor
    {
        public QueryWorld World;
        public int[] Items;
        public QueryFilter Filter;
        public ReadOnlySpan<Vector3> Corners;
        public Vector3 Direction, Normal, Point;
        public StartOverlap Start;
        public int Best;

        /// <summary>
        /// The same contract as NearestCapsule, ties included, for a set of corners without a
        /// radius.
        /// </summary>
        public float Visit(int item, float reach)
        {
            var index = Items[item];
            ref readonly var shape = ref World._shapes[index];
            if (!Filter.Sees(shape)
                || !ShapeSweeps.Corners(shape, Corners, Direction, reach, Start, out var distance, out var normal, out var point)
                || (distance >= reach && Best >= 0)) return reach;
            Best = index;
            Normal = normal;
            Point = point;
            return distance;
        }
    }

    private ref struct CapsuleOverlap : IBoxVisitor
    {
        public QueryWorld World;
        public int[] Items;
        public QueryFilter Filter;
        public Vector3 A, B;
        public float Radius;
        public Span<int> Found;
        public int Count;

        /// <summary>
        /// True goes on with the walk, false ends it. A miss goes on; a hit ends it when it has
        /// filled the last slot.
        /// </summary>
        public bool Visit(int item)
        {
            var index = Items[item];
            ref readonly var shape = ref World._shapes[index];
            // The capsule is its core segment thickened by Radius, so the distance to the core
            // decides. Touching at exactly Radius counts as an overlap.
            if (!Filter.Sees(shape) || ShapeDistance.ToSegment(shape, A, B, out _, out _) > Radius) return true;
            if (Count < Found.Length) Found[Count++] = index;
            return Count < Found.Length;
        }
    }

    private ref struct CornersOverlap : IBoxVisitor
    {
        public QueryWorld World;
        public int[] Items;
        public QueryFilter Filter;
        public ReadOnlySpan<Vector3> Corners;
        public Span<int> Found;
        public int Count;

        [SkipLocalsInit]
        public bool Visit(int item)
        {
            var index = Items[item];
            ref readonly var shape = ref World._shapes[index];
            if (!Filter.Sees(shape)) return true;
            Span<Vector3> other = stackalloc Vector3[64];
            // Cut to the number of corners that were written; the rest of the span is
            // uninitialised memory.
            other = other[..shape.Corners(other, out var radius)];
            // The shape is the hull of its corners thickened by its radius, so a gap between the
            // two hulls of up to that radius is still an overlap.
            if (Gjk.Distance(Corners, other, out _, out _) > radius) return true;
            if (Count < Found.Length) Found[Count++] = index;
            return Count < Found.Length;
        }
    }
}
