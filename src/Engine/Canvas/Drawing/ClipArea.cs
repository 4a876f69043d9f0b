namespace Quellor.Engine;

/// <summary>
/// What masks leave to be seen. Everything that crosses its edge is cut there exactly, however it or the mask is turned, and needs no draw of its own.
/// </summary>
internal sealed class ClipArea
{
    private const int MostCorners = 24;

    /// <summary>Straight edges; a place is inside when x * X + y * Y + Z is not negative for any of them.</summary>
    private readonly List<Vector3> _edges = [];
    private readonly CanvasVertex[] _polygon = new CanvasVertex[MostCorners];
    private readonly CanvasVertex[] _cut = new CanvasVertex[MostCorners];

    /// <summary>The upright rectangle around it, in canvas units.</summary>
    public Rect Bounds { get; private set; }

    /// <summary>The bounds are all there is to it.</summary>
    private bool _upright;

    public bool IsEmpty => Bounds.Width <= 0f || Bounds.Height <= 0f;

    /// <summary>Becomes the part of an outer area that a mask shows.</summary>
    public void Set(ClipArea? outer, in Matrix3x2 matrix, Rect own)
    {
        _edges.Clear();
        Bounds = own.Moved(matrix);
        _upright = matrix.IsUpright();
        ReadOnlySpan<Vector2> corners = [new(own.X, own.Y), new(own.Right, own.Y), new(own.Right, own.Top), new(own.X, own.Top)];
        // Seen in a mirror, the corners run the other way round.
        var side = matrix.GetDeterminant() < 0f ? -1f : 1f;
        for (var i = 0; i < 4; i++)
        {
            var from = Vector2.Transform(corners[i], matrix);
            var along = Vector2.Transform(corners[(i + 1) & 3], matrix) - from;
            var inward = new Vector2(-along.Y, along.X) * side;
            _edges.Add(new Vector3(inward, -Vector2.Dot(inward, from)));
        }

        if (outer is null) return;
        Bounds = Bounds.Common(outer.Bounds);
        _upright &= outer._upright;
        // Masks in masks in masks, all turned, are cut as far as there is room for corners.
        for (var i = 0; i < outer._edges.Count && _edges.Count < MostCorners - 4; i++) _edges.Add(outer._edges[i]);
    }

    public bool Contains(Vector2 point)
    {
        if (!Bounds.Contains(point)) return false;
        foreach (var edge in _edges)
            if (edge.X * point.X + edge.Y * point.Y + edge.Z < 0f) return false;
        return true;
    }

    /// <summary>True when nothing of this rectangle is cut away.</summary>
    public bool ContainsAll(Rect area) => _upright
        ? area.X >= Bounds.X && area.Y >= Bounds.Y && area.Right <= Bounds.Right && area.Top <= Bounds.Top
        : Contains(new Vector2(area.X, area.Y)) && Contains(new Vector2(area.Right, area.Y)) && Contains(new Vector2(area.Right, area.Top)) && Contains(new Vector2(area.X, area.Top));

    /// <summary>Cuts a quad. What is left has up to this many corners; 0 when nothing is left.</summary>
    public ReadOnlySpan<CanvasVertex> Cut(ReadOnlySpan<CanvasVertex> quad)
    {
        Span<CanvasVertex> from = _polygon, to = _cut;
        quad.CopyTo(from);
        var count = quad.Length;
        foreach (var edge in _edges)
        {
            var kept = 0;
            for (var i = 0; i < count; i++)
            {
                ref readonly var a = ref from[i];
                ref readonly var b = ref from[i + 1 == count ? 0 : i + 1];
                var insideA = edge.X * a.Position.X + edge.Y * a.Position.Y + edge.Z;
                var insideB = edge.X * b.Position.X + edge.Y * b.Position.Y + edge.Z;
                if (insideA >= 0f) to[kept++] = a;
                if (insideA >= 0f != insideB >= 0f) to[kept++] = Between(a, b, insideA / (insideA - insideB));
            }

            if (kept < 3) return [];
            count = kept;
            var cut = to;
            to = from;
            from = cut;
        }

        return from[..count];
    }

    private static CanvasVertex Between(in CanvasVertex a, in CanvasVertex b, float part) => new(
        Vector2.Lerp(a.Position, b.Position, part), Vector2.Lerp(a.Coordinate, b.Coordinate, part),
        a.Color == b.Color ? a.Color : Color.Lerp(Color.FromBytes(a.Color), Color.FromBytes(b.Color), part).ToBytes());
}
