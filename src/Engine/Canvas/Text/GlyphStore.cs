namespace Quellor.Engine;

/// <summary>Where a glyph lies in the atlas, and its lower left corner from the pen; all in pixels. Without ink it has no width.</summary>
internal readonly record struct StoredGlyph(short X, short Y, short Width, short Height, short Left, short Bottom);

/// <summary>
/// All glyphs that were shown lately, each painted for the size at which it shows. Small ones exist in four places between two pixels,
/// so that letters stand where they should and stay sharp.
/// </summary>
internal static class GlyphStore
{
    /// <summary>Larger ones are stretched from this size.</summary>
    private const float LargestSize = 160f;

    /// <summary>Up to this size a quarter of a pixel can be seen.</summary>
    private const float FineSize = 40f;

    private static readonly Dictionary<ulong, StoredGlyph> Known = [];
    private static int _restarts;

    /// <summary>The size that is painted for a wanted one. What is moving takes one of few sizes, so that growing texts don't fill the atlas.</summary>
    public static float PaintedSize(float pixels, bool moving)
    {
        pixels = Math.Clamp(pixels, 4f, LargestSize);
        return moving ? MathF.Min(LargestSize, MathF.Pow(2f, MathF.Ceiling(MathF.Log2(pixels) * 4f) / 4f)) : MathF.Round(pixels * 8f) / 8f;
    }

    /// <param name="face">Font.</param>
    /// <param name="glyph">Number in the font.</param>
    /// <param name="size">See <see cref="PaintedSize"/>.</param>
    /// <param name="pen">Where the pen stands; becomes the whole pixel that the picture belongs to.</param>
    /// <param name="moving">It is drawn between pixels anyway.</param>
    /// <param name="spread">Pixels by which it is wider on all sides.</param>
    public static StoredGlyph Get(Typeface face, ushort glyph, float size, ref float pen, bool moving = false, float spread = 0f)
    {
        var parts = size <= FineSize && !moving ? 4f : 1f;
        var place = MathF.Floor(pen * parts + (parts > 1f ? 0.5f : 0f)) / parts;
        var whole = parts > 1f ? MathF.Floor(place) : pen;
        var shift = parts > 1f ? place - whole : 0f;
        pen = whole;
        if (_restarts != CanvasAtlas.Restarts)
        {
            Known.Clear();
            _restarts = CanvasAtlas.Restarts;
        }

        var key = (ulong)face.Id << 44 | (ulong)glyph << 28 | (ulong)(size * 8f) << 16 | (ulong)(shift * 4f) << 14 | (ulong)Math.Min(spread * 8f, 16_383f);
        if (Known.TryGetValue(key, out var known)) return known;
        var made = default(StoredGlyph);
        if (face.Paint(glyph, size, shift, spread) is { } picture)
        {
            var (x, y) = CanvasAtlas.Place(picture.Pixels, picture.Width, picture.Height);
            made = new StoredGlyph((short)x, (short)y, (short)picture.Width, (short)picture.Height, (short)picture.Left, (short)picture.Bottom);
            // Making room for it may have thrown all others out.
            if (_restarts != CanvasAtlas.Restarts) Known.Clear();
            _restarts = CanvasAtlas.Restarts;
        }

        return Known[key] = made;
    }
}
