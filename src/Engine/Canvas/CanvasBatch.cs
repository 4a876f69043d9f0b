using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>How a canvas texture is meant.</summary>
public enum CanvasPaint
{
    /// <summary>An ordinary picture, tinted.</summary>
    Picture,

    /// <summary>Coverage in the red part, filled with the colour.</summary>
    Glyphs,

    /// <summary>A picture whose colours are multiplied with its opacity already, such as a camera's.</summary>
    Premultiplied,
}

[StructLayout(LayoutKind.Sequential)]
public struct CanvasVertex(Vector2 position, Vector2 coordinate, uint color)
{
    /// <summary>Pixels of the canvas, bottom left first.</summary>
    public Vector2 Position = position;

    public Vector2 Coordinate = coordinate;

    /// <summary>See <see cref="Color.ToBytes"/>; not premultiplied.</summary>
    public uint Color = color;
}

/// <summary>A run of triangles with one texture and one clip.</summary>
public readonly record struct CanvasDraw(Texture Texture, CanvasPaint Paint, Rect? Clip, int Start, int Count);

/// <summary>Everything a canvas wants drawn, in order. Kept on the GPU until it changes.</summary>
public sealed class CanvasBatch : EngineObject
{
    private readonly List<CanvasVertex> _vertices = [];
    private readonly List<CanvasDraw> _draws = [];

    public ReadOnlySpan<CanvasVertex> Vertices => CollectionsMarshal.AsSpan(_vertices);

    public ReadOnlySpan<CanvasDraw> Draws => CollectionsMarshal.AsSpan(_draws);

    public int Version { get; private set; }

    /// <summary>Size of the canvas in its own pixels.</summary>
    public Vector2 Size { get; set; } = new(1280f, 720f);

    public void Clear()
    {
        _vertices.Clear();
        _draws.Clear();
        Version++;
    }

    public void Add(ReadOnlySpan<CanvasVertex> triangles, Texture texture, CanvasPaint paint, Rect? clip)
    {
        if (triangles.IsEmpty) return;
        var start = _vertices.Count;
        _vertices.AddRange(triangles);
        if (_draws.Count > 0 && _draws[^1] is var last && ReferenceEquals(last.Texture, texture) && last.Paint == paint && last.Clip == clip)
            _draws[^1] = last with { Count = last.Count + triangles.Length };
        else
            _draws.Add(new CanvasDraw(texture, paint, clip, start, triangles.Length));
    }
}
