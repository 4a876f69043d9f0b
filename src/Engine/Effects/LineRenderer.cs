using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>A line through points that its owner sets: tracers, lasers, arcs, ropes.</summary>
public sealed class LineRenderer : Ribbon
{
    private readonly List<Vector3> _points = [];
    private readonly List<Vector3> _placed = [];

    /// <summary>Points are relative to the object and move with it.</summary>
    public bool Local { get; set; }

    public int Count
    {
        get => _points.Count;
        set => CollectionsMarshal.SetCount(_points, value);
    }

    public Vector3 this[int index]
    {
        get => _points[index];
        set => _points[index] = value;
    }

    public override Bounds LocalBounds
    {
        get
        {
            var bounds = Bounds.Empty;
            foreach (var point in _points) bounds = bounds.With(point);
            return _points.Count == 0 ? new Bounds() : bounds.Grown(Width * 0.5f);
        }
    }

    public override Bounds Bounds => Local ? base.Bounds : LocalBounds;

    public void Set(params ReadOnlySpan<Vector3> points)
    {
        Count = points.Length;
        points.CopyTo(CollectionsMarshal.AsSpan(_points));
    }

    internal override void Collect(DrawList list, in DrawView view)
    {
        if (view.ForShadows) return;
        if (!Local)
        {
            Draw(list, view, CollectionsMarshal.AsSpan(_points));
            return;
        }

        _placed.Clear();
        foreach (var point in _points) _placed.Add(Transform.TransformPoint(point));
        Draw(list, view, CollectionsMarshal.AsSpan(_placed));
    }
}
