namespace Quellor.Engine;

/// <summary>
/// A <see cref="BoxTree"/> over some of the shapes of a <see cref="QueryWorld"/>. It keeps empty places,
/// so that shapes may come and go without building the tree anew each time.
/// </summary>
internal sealed class QueryBranch : IDisposable
{
    private readonly List<int> _shapes = [];
    private readonly Stack<int> _free = new();
    private Bounds[] _boxes = [];
    private bool _outdated = true;

    public BoxTree Tree { get; } = new();

    /// <summary>Shape of each item, -1 for a free place.</summary>
    public int[] ShapeOf { get; private set; } = [];

    public void Dispose() => Tree.Dispose();

    public void Add(int shape, int[] itemOf, in Bounds box)
    {
        _shapes.Add(shape);
        if (_outdated || _free.Count == 0)
        {
            _outdated = true;
            return;
        }

        var item = _free.Pop();
        ShapeOf[item] = shape;
        itemOf[shape] = item;
        Tree.Move(item, box);
    }

    public void Remove(int shape, int[] itemOf)
    {
        _shapes.Remove(shape);
        if (_outdated) return;
        var item = itemOf[shape];
        ShapeOf[item] = -1;
        _free.Push(item);
        Tree.Move(item, Bounds.Empty);
    }

    public void Move(int shape, int[] itemOf, in Bounds box)
    {
        if (!_outdated) Tree.Move(itemOf[shape], box);
    }

    /// <summary>Asks for a fresh tree; the old one fits worse and worse as its boxes wander.</summary>
    public void Renew() => _outdated = true;

    /// <param name="spare">Places kept free for newcomers.</param>
    public void Settle(QueryShape[] shapes, int[] itemOf, int spare)
    {
        if (!_outdated) return;
        _outdated = false;
        _free.Clear();
        var count = _shapes.Count + spare;
        if (ShapeOf.Length < count)
        {
            ShapeOf = new int[count + count / 2];
            _boxes = new Bounds[ShapeOf.Length];
        }

        var center = Vector3.Zero;
        for (var i = 0; i < _shapes.Count; i++)
        {
            ShapeOf[i] = _shapes[i];
            itemOf[_shapes[i]] = i;
            _boxes[i] = shapes[_shapes[i]].Bounds();
            center = _boxes[i].Center;
        }

        for (var i = _shapes.Count; i < count; i++) _boxes[i] = new Bounds(center, center);
        Tree.Build(_boxes.AsSpan(0, count));
        for (var i = count - 1; i >= _shapes.Count; i--)
        {
            ShapeOf[i] = -1;
            _free.Push(i);
            Tree.Move(i, Bounds.Empty);
        }
    }
}
