using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>What canvases show in one picture. They may change before it is finished.</summary>
internal sealed class CanvasSheets
{
    private readonly List<CanvasSheet> _sheets = [];
    private readonly List<CanvasPiece> _pieces = [];

    public ReadOnlySpan<CanvasSheet> All => CollectionsMarshal.AsSpan(_sheets);

    public ReadOnlySpan<CanvasPiece> DrawsOf(in CanvasSheet sheet) => CollectionsMarshal.AsSpan(_pieces).Slice(sheet.First, sheet.Count);

    /// <summary>Pieces that follow belong to it.</summary>
    public void Add(uint vertexArray, Vector2 size, CanvasPlace? place) => _sheets.Add(new CanvasSheet(vertexArray, size, place, _pieces.Count, 0));

    public void Add(in CanvasPiece piece)
    {
        _pieces.Add(piece);
        CollectionsMarshal.AsSpan(_sheets)[^1].Count++;
    }

    public void Clear()
    {
        _sheets.Clear();
        _pieces.Clear();
    }
}

/// <param name="Place">Where it stands in the world, if it does.</param>
internal record struct CanvasSheet(uint VertexArray, Vector2 Size, CanvasPlace? Place, int First, int Count);

/// <param name="Matrix">From the canvas into the picture.</param>
/// <param name="Lens">To compare it with the scene's depth; zero where walls don't hide it.</param>
internal readonly record struct CanvasPlace(Matrix4x4 Matrix, Vector4 Lens);

/// <param name="Texture">Its name in the graphics library.</param>
internal readonly record struct CanvasPiece(uint Texture, CanvasPaint Paint, int Start, int Count);
