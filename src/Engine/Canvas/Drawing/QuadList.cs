namespace Quellor.Engine;

/// <summary>Quads in drawing order, with runs that share a texture. Keeps its memory when it is cleared.</summary>
internal sealed class QuadList
{
    private CanvasVertex[] _vertices = [];
    private CanvasDraw[] _draws = [];
    private int _vertexCount;
    private int _drawCount;

    public ReadOnlySpan<CanvasVertex> Vertices => _vertices.AsSpan(0, _vertexCount);

    public ReadOnlySpan<CanvasDraw> Draws => _draws.AsSpan(0, _drawCount);

    public void Clear()
    {
        _vertexCount = 0;
        // Textures must not be kept alive by a list that shows them no more.
        Array.Clear(_draws, 0, _drawCount);
        _drawCount = 0;
    }

    /// <summary>Room for some quads more, four vertices each, to be filled by the caller.</summary>
    public Span<CanvasVertex> Add(int quads, Texture texture, CanvasPaint paint)
    {
        var start = _vertexCount;
        var count = quads * 4;
        if (start + count > _vertices.Length) Array.Resize(ref _vertices, Math.Max(start + count, _vertices.Length * 2));
        _vertexCount += count;
        if (_drawCount > 0 && _draws[_drawCount - 1] is var last && ReferenceEquals(last.Texture, texture) && last.Paint == paint)
        {
            _draws[_drawCount - 1] = last with { Count = last.Count + count };
        }
        else
        {
            if (_drawCount == _draws.Length) Array.Resize(ref _draws, Math.Max(1, _drawCount * 2));
            _draws[_drawCount++] = new CanvasDraw(texture, paint, start, count);
        }

        return _vertices.AsSpan(start, count);
    }

    /// <summary>The upright rectangle around everything.</summary>
    public Rect Bounds()
    {
        if (_vertexCount == 0) return default;
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (ref readonly var vertex in Vertices)
        {
            low = Vector2.Min(low, vertex.Position);
            high = Vector2.Max(high, vertex.Position);
        }

        return new Rect(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }
}
