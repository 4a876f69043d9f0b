using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>
/// All shapes that rays, sweeps and overlaps can meet, with or without scene objects behind them. Scenery sits in one tree,
/// everything that has moved in a second one. Results go into the caller's buffer; nothing is allocated.
/// </summary>
internal sealed class QueryWorld : IDisposable
{
    private const int SpareMovers = 96;

    private readonly QueryBranch _scenery = new(0);
    private readonly QueryBranch _movers = new(SpareMovers);
    private readonly Stack<int> _free = new();
    private QueryShape[] _shapes = new QueryShape[256];
    private int[] _placeOf = new int[256];
    private bool[] _moves = new bool[256];
    private int _count;
    private bool _wandered;
    private bool _complained;

    public ref QueryShape this[int shape] => ref _shapes[shape];

    public void Dispose()
    {
        _scenery.Dispose();
        _movers.Dispose();
    }

    /// <summary>Returns the number by which the shape is known until it is removed.</summary>
    public int Add(in QueryShape shape, bool scenery)
    {
        if (!_free.TryPop(out var index))
        {
            if (_count == _shapes.Length) Grow();
            index = _count++;
        }

        _shapes[index] = shape;
        _moves[index] = !scenery;
        _placeOf[index] = (scenery ? _scenery : _movers).Add(index, BoxAround(index));
        return index;
    }

    public void Remove(int shape)
    {
        (_moves[shape] ? _movers : _scenery).Remove(_placeOf[shape]);
        _shapes[shape] = default;
        _free.Push(shape);
    }

    /// <summary>Whether a shape isn't, or isn't any longer, part of the scenery.</summary>
    public bool Moves(int shape) => _moves[shape];

    /// <summary>Call after changing a shape in place. Scenery that moves joins the movers.</summary>
    public void Changed(int shape)
    {
        _wandered = true;
        var box = BoxAround(shape);
        if (_moves[shape])
        {
            _movers.Move(_placeOf[shape], box);
            return;
        }

        _scenery.Remove(_placeOf[shape]);
        _moves[shape] = true;
        _placeOf[shape] = _movers.Add(shape, box);
    }

    /// <summary>Builds the movers' tree afresh before the next query, if anything has moved since the last time.</summary>
    public void Renew()
    {
        if (_wandered) _movers.Renew();
        _wandered = false;
    }

    /// <summary>Brings both trees up to date. Queries do it themselves; call it before querying from several threads.</summary>
    public void Settle()
    {
        _scenery.Settle(_shapes, _placeOf);
        _movers.Settle(_shapes, _placeOf);
    }

    public bool Ray(Vector3 origin, Vector3 direction, float reach, in QueryFilter filter, out RayHit hit) =>
        First(new RayProbe(origin, direction), reach, filter, out hit);

    /// <summary>The nearest hits in order; returns how many.</summary>
    public int RayAll(Vector3 origin, Vector3 direction, float reach, in QueryFilter filter, Span<RayHit> hits) =>
        All(new RayProbe(origin, direction), reach, filter, hits);

    /// <summary>The first shape that a probe meets.</summary>
    public bool First<TProbe>(in TProbe probe, float reach, in QueryFilter filter, out RayHit hit) where TProbe : struct, IProbe
    {
        Settle();
        var visitor = new FirstHit<TProbe>(_shapes, probe, filter);
        reach = _scenery.Tree.Ray(probe.Center, probe.Direction, probe.Extents, reach, ref visitor);
        _movers.Tree.Ray(probe.Center, probe.Direction, probe.Extents, reach, ref visitor);
        hit = default;
        if (visitor.Shape < 0) return false;
        hit = new RayHit(visitor.Contact, _shapes[visitor.Shape].Owner);
        return true;
    }

    /// <summary>The first of the shapes in a tree of one's own, which tells their numbers.</summary>
    public bool First<TProbe>(BoxTree tree, in TProbe probe, float reach, in QueryFilter filter, out RayHit hit) where TProbe : struct, IProbe
    {
        var visitor = new FirstHit<TProbe>(_shapes, probe, filter);
        tree.Ray(probe.Center, probe.Direction, probe.Extents, reach, ref visitor);
        hit = visitor.Shape < 0 ? default : new RayHit(visitor.Contact, _shapes[visitor.Shape].Owner);
        return visitor.Shape >= 0;
    }

    /// <summary>The shapes whose upright boxes reach into another one; returns how many, at most the buffer's length.</summary>
    public int Near(in Bounds place, in QueryFilter filter, Span<int> found)
    {
        Settle();
        var visitor = new Seen(_shapes, filter, found);
        if (_scenery.Tree.Overlap(place.Min, place.Max, ref visitor)) _movers.Tree.Overlap(place.Min, place.Max, ref visitor);
        return visitor.Count;
    }

    public int All<TProbe>(in TProbe probe, float reach, in QueryFilter filter, Span<RayHit> hits) where TProbe : struct, IProbe
    {
        if (hits.IsEmpty) return 0;
        Settle();
        var visitor = new AllHits<TProbe>(_shapes, probe, filter, hits);
        reach = _scenery.Tree.Ray(probe.Center, probe.Direction, probe.Extents, reach, ref visitor);
        _movers.Tree.Ray(probe.Center, probe.Direction, probe.Extents, reach, ref visitor);
        return visitor.Count;
    }

    /// <summary>The shapes that reach into a volume; returns how many, at most the buffer's length.</summary>
    public int Overlap<TVolume>(in TVolume volume, in QueryFilter filter, Span<int> found) where TVolume : struct, IVolume
    {
        Settle();
        var visitor = new Overlaps<TVolume>(_shapes, volume, filter, found);
        var bounds = volume.Bounds;
        if (!_scenery.Tree.Overlap(bounds.Min, bounds.Max, ref visitor)) return visitor.Count;
        _movers.Tree.Overlap(bounds.Min, bounds.Max, ref visitor);
        return visitor.Count;
    }

    /// <summary>The deepest overlap of a capsule, with the way out.</summary>
    [SkipLocalsInit]
    public bool Deepest(in CapsuleVolume capsule, in QueryFilter filter, out Vector3 normal, out float depth)
    {
        Span<int> found = stackalloc int[32];
        var count = Overlap(capsule, filter, found);
        normal = default;
        depth = 0f;
        for (var i = 0; i < count; i++)
        {
            var own = ShapeDistance.Depth(_shapes[found[i]], capsule, out var way);
            if (own <= depth) continue;
            depth = own;
            normal = way;
        }

        return depth > 0f;
    }

    /// <summary>What was put where no place is can't be met, but it must not spoil the tree for the others.</summary>
    private Bounds BoxAround(int index)
    {
        ref readonly var shape = ref _shapes[index];
        var box = shape.Bounds();
        if (Maths.IsFinite(box.Min + box.Max)) return box;
        if (!_complained) Log.Error($"[Physics] \"{shape.Owner.Live()?.Object.Name}\" stands at {shape.Position}, where nothing can be; others are left out silently.");
        _complained = true;
        return Bounds.Empty;
    }

    private void Grow()
    {
        Array.Resize(ref _shapes, _count * 2);
        Array.Resize(ref _placeOf, _count * 2);
        Array.Resize(ref _moves, _count * 2);
    }

    private ref struct FirstHit<TProbe>(QueryShape[] shapes, in TProbe probe, in QueryFilter filter) : IRayVisitor
        where TProbe : struct, IProbe
    {
        private readonly ref readonly TProbe _probe = ref probe;
        private readonly ref readonly QueryFilter _filter = ref filter;

        public Contact Contact;
        public int Shape = -1;

        public float Visit(int index, float reach)
        {
            ref readonly var shape = ref shapes[index];
            if (!_filter.Sees(shape) || !_probe.Meets(shape, reach, out var contact) || (Shape >= 0 && contact.Distance >= reach)) return reach;
            Contact = contact;
            Shape = index;
            return contact.Distance;
        }
    }

    private ref struct AllHits<TProbe>(QueryShape[] shapes, in TProbe probe, in QueryFilter filter, Span<RayHit> hits) : IRayVisitor
        where TProbe : struct, IProbe
    {
        private readonly ref readonly TProbe _probe = ref probe;
        private readonly ref readonly QueryFilter _filter = ref filter;
        private readonly Span<RayHit> _hits = hits;

        public int Count;

        public float Visit(int index, float reach)
        {
            ref readonly var shape = ref shapes[index];
            if (!_filter.Sees(shape) || !_probe.Meets(shape, reach, out var contact)) return reach;
            var full = Count == _hits.Length;
            if (full && _hits[^1].Distance <= contact.Distance) return reach;
            var at = full ? Count - 1 : Count++;
            while (at > 0 && _hits[at - 1].Distance > contact.Distance)
            {
                _hits[at] = _hits[at - 1];
                at--;
            }

            _hits[at] = new RayHit(contact, shape.Owner);
            return Count == _hits.Length ? _hits[^1].Distance : reach;
        }
    }

    private ref struct Seen(QueryShape[] shapes, in QueryFilter filter, Span<int> found) : IBoxVisitor
    {
        private readonly ref readonly QueryFilter _filter = ref filter;
        private readonly Span<int> _found = found;

        public int Count;

        public bool Visit(int index)
        {
            if (_filter.Sees(shapes[index])) _found[Count++] = index;
            return Count < _found.Length;
        }
    }

    private ref struct Overlaps<TVolume>(QueryShape[] shapes, in TVolume volume, in QueryFilter filter, Span<int> found) : IBoxVisitor
        where TVolume : struct, IVolume
    {
        private readonly ref readonly TVolume _volume = ref volume;
        private readonly ref readonly QueryFilter _filter = ref filter;
        private readonly Span<int> _found = found;

        public int Count;

        public bool Visit(int index)
        {
            ref readonly var shape = ref shapes[index];
            if (!_filter.Sees(shape) || !_volume.Touches(shape)) return true;
            if (Count < _found.Length) _found[Count++] = index;
            return Count < _found.Length;
        }
    }
}
