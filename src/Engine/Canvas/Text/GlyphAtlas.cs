namespace Quellor.Engine;

/// <summary>Where a glyph lies in the atlas, and from the pen, in pixels of its size.</summary>
internal readonly record struct AtlasGlyph(Rect Place, int Left, int Top, int Width, int Height);

/// <summary>
/// All glyphs that were ever shown, in one texture, a picture for each size step. When it is full it starts afresh,
/// and canvases draw their texts anew.
/// </summary>
internal static class GlyphAtlas
{
    private const int Side = 1024;

    private static readonly Dictionary<(int Face, ushort Glyph, int Size), AtlasGlyph> Known = [];
    private static int _x, _y, _rowHeight;

    public static Texture Texture { get; private set; } = Make();

    /// <summary>Rises when all places have changed.</summary>
    public static int Generation { get; private set; } = 1;

    /// <summary>The size in which a glyph is drawn: exact for small ones, in steps for large ones, which the GPU scales.</summary>
    public static int StepOf(float pixels) => pixels switch
    {
        < 8f => 8,
        <= 40f => (int)MathF.Ceiling(pixels),
        <= 120f => (int)MathF.Ceiling(pixels / 8f) * 8,
        _ => 128,
    };

    public static AtlasGlyph Get(Typeface face, ushort glyph, int size)
    {
        var key = (face.Id, glyph, size);
        if (Known.TryGetValue(key, out var known)) return known;
        var drawn = face.Draw(glyph, size);
        return Known[key] = drawn is null ? default : Place(drawn);
    }

    private static AtlasGlyph Place(GlyphPicture drawn)
    {
        if (_x + drawn.Width + 1 > Side)
        {
            _x = 0;
            _y += _rowHeight + 1;
            _rowHeight = 0;
        }

        if (_y + drawn.Height + 1 > Side) Restart();
        var pixels = Texture.Pixels!;
        for (var y = 0; y < drawn.Height; y++)
            for (var x = 0; x < drawn.Width; x++)
                pixels[(_y + drawn.Height - 1 - y) * Side + _x + x] = drawn.Coverage[y * drawn.Width + x] * 0x01010101u;
        Texture.Changed(_y, _y + drawn.Height);
        var place = new Rect((float)_x / Side, (float)_y / Side, (float)drawn.Width / Side, (float)drawn.Height / Side);
        _x += drawn.Width + 1;
        _rowHeight = Math.Max(_rowHeight, drawn.Height);
        return new AtlasGlyph(place, drawn.Left, drawn.Top, drawn.Width, drawn.Height);
    }

    private static void Restart()
    {
        Known.Clear();
        Texture = Make();
        _x = _y = _rowHeight = 0;
        Generation++;
    }

    private static Texture Make() => new(Side, Side, new uint[Side * Side], "Glyphs") { Mipmaps = false, Wrap = TextureWrap.Clamp };
}
