namespace Quellor.Engine;

/// <summary>How the pixels of a canvas texture are meant.</summary>
public enum CanvasPaint
{
    /// <summary>Colours and opacity apart, as pictures are authored.</summary>
    Picture,

    /// <summary>Colours multiplied with their opacity already, as in a camera's picture.</summary>
    Premultiplied,
}

/// <summary>A corner of a quad.</summary>
/// <param name="Position">Units of the canvas, from its lower left corner.</param>
/// <param name="Coordinate">Place in the texture, 0 to 1.</param>
/// <param name="Color">See <see cref="Engine.Color.ToBytes"/>; not premultiplied.</param>
public readonly record struct CanvasVertex(Vector2 Position, Vector2 Coordinate, uint Color);

/// <summary>A run of quads with one texture. Start and count are vertices, four a quad.</summary>
public readonly record struct CanvasDraw(Texture Texture, CanvasPaint Paint, int Start, int Count);

/// <summary>Everything a canvas wants drawn, from back to front. Kept on the GPU until it changes.</summary>
public sealed class CanvasBatch : EngineObject
{
    internal QuadList Quads { get; } = new();

    public ReadOnlySpan<CanvasVertex> Vertices => Quads.Vertices;

    public ReadOnlySpan<CanvasDraw> Draws => Quads.Draws;

    public int Version { get; private set; }

    /// <summary>Size of the canvas in its own units.</summary>
    public Vector2 Size { get; private set; } = Vector2.One;

    internal void Begin(Vector2 size)
    {
        Quads.Clear();
        Size = size;
        Version++;
    }
}
