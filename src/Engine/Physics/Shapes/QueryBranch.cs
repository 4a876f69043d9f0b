namespace Quellor.Engine;

/// <summary>
/// A <see cref="BoxTree"/> over some of the shapes of a <see cref="QueryWorld"/>. It keeps empty places,
/// so that shapes may come and go without building the tree anew each time.
/// </summary>
internal sealed class QueryBranch(int spare) : IDisposable
{
    private readonly Stack<int> _free = new();
    private Bounds[] _boxes = [];

    /// <summary>What was added at each place, -1 for a free one.</summary>
    private int[] _shapeOf = [];

    private int _count;
    private bool _outdated;

    public BoxTree Tree { get; } = new();

    public void Dispose() => Tree.Dispose();

    /// <summary>Returns the place that the shape now has.</summary>
    public int Add(int shape, in Bounds box)
    {
        if (!_outdated && _free.TryPop(out var place))
        {
            _shapeOf[place] = shape;
            Tree.Fill(place, shape);
            Tree.Move(place, box);
            return place;
        }

        _outdated = true;
        if (_count == _shapeOf.Length) Array.Resize(ref _shapeOf, Math.Max(64, _count * 2));
        _shapeOf[_count] = shape;
        return _count++;
    }

    public void Remove(int place)
    {
        _shapeOf[place] = -1;
        if (_outdated) return;
        _free.Push(place);
        Tree.Move(place, Bounds.Empty);
        // Most of it is gone, as when a scene ends. What comes next stands elsewhere, and would be found slowly in the places of the old tree.
        _outdated = _free.Count > spare + _count / 2;
    }

    public void Move(int place, in Bounds box)
    {
        if (!_outdated) Tree.Move(place, box);
    }

    /// <summary>Asks for a fresh tree; the old one fits worse and worse as its boxes wander.</summary>
    public void Renew() => _outdated = true;

    /// <summary>Brings the tree up to date.</summary>
    public void Settle(QueryShape[] shapes, int[] placeOf)
    {
        if (_outdated) Build(shapes, placeOf);
        Tree.Settle();
    }

    private void Build(QueryShape[] shapes, int[] placeOf)
    {
        _outdated = false;
        var kept = 0;
        for (var i = 0; i < _count; i++)
        {
            var shape = _shapeOf[i];
            if (shape < 0) continue;
            _shapeOf[kept] = shape;
            placeOf[shape] = kept++;
        }

        _count = kept + spare;
        if (_shapeOf.Length < _count) Array.Resize(ref _shapeOf, _count + _count / 2);
        if (_boxes.Length < _count) _boxes = new Bounds[_shapeOf.Length];
        var somewhere = Vector3.Zero;
        for (var i = 0; i < _count; i++)
        {
            _boxes[i] = i < kept ? shapes[_shapeOf[i]].Bounds() : Bounds.Empty;
            // Free places and lost shapes need a place in the tree too.
            if (!IsSomewhere(_boxes[i])) _boxes[i] = new Bounds(somewhere, somewhere);
            somewhere = _boxes[i].Center;
        }

        Tree.Build(_boxes.AsSpan(0, _count));
        for (var i = 0; i < kept; i++)
        {
            Tree.Fill(i, _shapeOf[i]);
            // A lost shape keeps its place in the tree, but nothing may meet it there.
            if (_boxes[i].Size == Vector3.Zero && !IsSomewhere(shapes[_shapeOf[i]].Bounds())) Tree.Move(i, Bounds.Empty);
        }

        _free.Clear();
        for (var i = _count - 1; i >= kept; i--)
        {
            _shapeOf[i] = -1;
            _free.Push(i);
            Tree.Move(i, Bounds.Empty);
        }
    }

    private static bool IsSomewhere(in Bounds box) => Maths.IsFinite(box.Min + box.Max);
}
