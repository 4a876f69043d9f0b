using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>A point of a line that is nowhere equally wide or bright.</summary>
public readonly record struct LinePoint(Vector3 Position, float Width, Color Color);

/// <summary>A line through points that its owner sets: tracers, lasers, arcs, ropes.</summary>
public sealed class LineRenderer : Ribbon
{
    private readonly List<Vector3> _points = [];
    private readonly List<Vector3> _placed = [];
    private readonly List<(float, Color)> _looks = [];

    /// <summary>Points are relative to the object and move with it.</summary>
    public bool Local { get; set; }

    public int Count
    {
        get => _points.Count;
        set
        {
            CollectionsMarshal.SetCount(_points, value);
            _looks.Clear();
        }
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

    /// <summary>Gives each point a width and colour of its own, until the next call of the other one.</summary>
    public void Set(params ReadOnlySpan<LinePoint> points)
    {
        _points.Clear();
        _looks.Clear();
        foreach (var point in points)
        {
            _points.Add(point.Position);
            _looks.Add((point.Width, point.Color));
        }
    }

    internal override void Collect(DrawList list, in DrawView view)
    {
        if (view.ForShadows) return;
        if (!Local)
        {
            Draw(list, view, CollectionsMarshal.AsSpan(_points), CollectionsMarshal.AsSpan(_looks));
            return;
        }

        _placed.Clear();
        foreach (var point in _points) _placed.Add(Transform.TransformPoint(point));
        Draw(list, view, CollectionsMarshal.AsSpan(_placed), CollectionsMarshal.AsSpan(_looks));
    }
}
