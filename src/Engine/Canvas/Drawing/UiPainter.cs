namespace Quellor.Engine;

/// <summary>
/// What a graphic paints itself with. Places are units of the element, from its lower left corner. What was painted is kept and only moved,
/// faded and cut until the graphic asks to be painted again.
/// </summary>
public sealed class UiPainter
{
    private QuadList _quads = null!;
    private Vector2 _offset;
    private uint _cover;
    private float _coverAlpha = -1f;

    /// <summary>Pixels of the screen for a unit of the element.</summary>
    public float PixelsPerUnit { get; private set; }

    /// <summary>Above 0, shapes are painted this much wider on all sides, as for an outline.</summary>
    internal float Spread { get; private set; }

    /// <summary>It is on the move, so its size may be another one in the next picture.</summary>
    internal bool Moving { get; private set; }

    /// <summary>It stands askew, so its straight edges would show steps.</summary>
    internal bool Turned { get; private set; }

    internal void Begin(QuadList quads, float pixelsPerUnit, bool moving, bool turned)
    {
        (Moving, Turned) = (moving, turned);
        _quads = quads;
        quads.Clear();
        PixelsPerUnit = pixelsPerUnit;
        Paint(null, Vector2.Zero, 0f);
    }

    /// <summary>Paints from now on in one colour, aside or wider; or as everything is, without a colour.</summary>
    internal void Paint(Color? cover, Vector2 offset, float spread)
    {
        _offset = offset;
        Spread = spread;
        _coverAlpha = cover?.A ?? -1f;
        _cover = cover?.ToBytes() ?? 0;
    }

    /// <summary>A plain rectangle.</summary>
    public void Fill(Rect place, Color color) => SmoothQuad(place, White, color, CanvasAtlas.Texture, CanvasPaint.Premultiplied);

    /// <summary>A plain shape with four corners in order, each with its colour.</summary>
    public void Fill(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Color colorA, Color colorB, Color colorC, Color colorD)
    {
        var white = CanvasAtlas.White;
        var quad = _quads.Add(1, CanvasAtlas.Texture, CanvasPaint.Premultiplied);
        quad[0] = new CanvasVertex(a + _offset, white, Bytes(colorA));
        quad[1] = new CanvasVertex(b + _offset, white, Bytes(colorB));
        quad[2] = new CanvasVertex(c + _offset, white, Bytes(colorC));
        quad[3] = new CanvasVertex(d + _offset, white, Bytes(colorD));
    }

    /// <summary>A part of a texture (0 to 1; beyond that it repeats) in an upright rectangle.</summary>
    public void Quad(Rect place, Rect picture, Color color, Texture texture, CanvasPaint paint = CanvasPaint.Picture)
    {
        var bytes = Bytes(color);
        var quad = _quads.Add(1, texture, paint);
        float left = place.X + _offset.X, bottom = place.Y + _offset.Y, right = left + place.Width, top = bottom + place.Height;
        quad[0] = new CanvasVertex(new Vector2(left, bottom), new Vector2(picture.X, picture.Y), bytes);
        quad[1] = new CanvasVertex(new Vector2(left, top), new Vector2(picture.X, picture.Top), bytes);
        quad[2] = new CanvasVertex(new Vector2(right, top), new Vector2(picture.Right, picture.Top), bytes);
        quad[3] = new CanvasVertex(new Vector2(right, bottom), new Vector2(picture.Right, picture.Y), bytes);
    }

    /// <summary>The same with edges that fade over a pixel when it stands askew.</summary>
    internal void SmoothQuad(Rect place, Rect picture, Color color, Texture texture, CanvasPaint paint)
    {
        if (!Turned)
        {
            Quad(place, picture, color, texture, paint);
            return;
        }

        var half = 0.5f / PixelsPerUnit;
        Vector2 inset = new(Math.Min(half, place.Width * 0.5f), Math.Min(half, place.Height * 0.5f));
        ReadOnlySpan<Vector2> corners = [new(0f, 0f), new(0f, 1f), new(1f, 1f), new(1f, 0f)];
        Span<CanvasVertex> inner = stackalloc CanvasVertex[4], outer = stackalloc CanvasVertex[4];
        uint bytes = Bytes(color), clear = bytes & 0x00FFFFFF;
        for (var i = 0; i < 4; i++)
        {
            var corner = corners[i];
            var at = new Vector2(place.X, place.Y) + corner * place.Size + _offset;
            var outwards = corner * 2f - Vector2.One;
            var coordinate = new Vector2(picture.X, picture.Y) + corner * picture.Size;
            inner[i] = new CanvasVertex(at - outwards * inset, coordinate, bytes);
            outer[i] = new CanvasVertex(at + outwards * half, coordinate, clear);
        }

        var quads = _quads.Add(5, texture, paint);
        inner.CopyTo(quads);
        for (var i = 0; i < 4; i++)
        {
            var next = (i + 1) & 3;
            (quads[4 + i * 4], quads[5 + i * 4], quads[6 + i * 4], quads[7 + i * 4]) = (outer[i], outer[next], inner[next], inner[i]);
        }
    }

    /// <summary>Four corners in order, each with its place in the texture.</summary>
    public void Quad(
        Vector2 a, Vector2 b, Vector2 c, Vector2 d, Vector2 atA, Vector2 atB, Vector2 atC, Vector2 atD, Color color, Texture texture,
        CanvasPaint paint = CanvasPaint.Picture)
    {
        var bytes = Bytes(color);
        var quad = _quads.Add(1, texture, paint);
        quad[0] = new CanvasVertex(a + _offset, atA, bytes);
        quad[1] = new CanvasVertex(b + _offset, atB, bytes);
        quad[2] = new CanvasVertex(c + _offset, atC, bytes);
        quad[3] = new CanvasVertex(d + _offset, atD, bytes);
    }

    private static Rect White => new(CanvasAtlas.White.X, CanvasAtlas.White.Y, 0f, 0f);

    /// <summary>Shadows and outlines are as opaque as what throws them.</summary>
    private uint Bytes(Color color) => _coverAlpha < 0f ? color.ToBytes() : _cover & 0x00FFFFFF | (uint)MathF.Round(Maths.Clamp01(_coverAlpha * color.A) * 255f) << 24;
}
