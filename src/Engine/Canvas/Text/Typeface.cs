using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Quellor.Engine;

/// <summary>One font in one style: shapes text and paints its glyphs. Lengths are in parts of the font size.</summary>
internal sealed class Typeface
{
    private const int UnitsPerSize = 4096;

    /// <summary>Glyphs are painted here, one after another.</summary>
    private const int PadSide = 512;

    private static readonly Dictionary<(string, FontStyle), Typeface?> Known = [];
    private static readonly SKBitmap Pad = new(new SKImageInfo(PadSide, PadSide, SKColorType.Alpha8, SKAlphaType.Premul), SKBitmapAllocFlags.ZeroPixels);
    private static readonly SKCanvas Painter = new(Pad);
    private static readonly uint[] Painted = new uint[PadSide * PadSide];
    private static readonly SKPaint Ink = new() { IsAntialias = true, Color = SKColors.White };

    private readonly SKFont _font;
    private readonly Font _shaper;
    private readonly HarfBuzzSharp.Buffer _buffer = new();

    /// <summary>Which characters it has, in blocks of 256.</summary>
    private readonly Dictionary<int, bool[]> _characters = [];

    private Typeface(in FoundFont found, bool embolden, bool slant)
    {
        _font = new SKFont(found.Font, 100f) { Embolden = embolden, SkewX = slant ? -0.22f : 0f, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None, Subpixel = true };
        Ascent = -_font.Metrics.Ascent / 100f;
        Descent = _font.Metrics.Descent / 100f;
        var index = found.Index;
        // On Windows the shaper finds no file in a folder whose name has letters of another alphabet than the system's.
        using var blob = found.Path is null || OperatingSystem.IsWindows() ? Copy(found.Font, out index) : Blob.FromFile(found.Path);
        using var face = new Face(blob, index);
        _shaper = new Font(face);
        _shaper.SetScale(UnitsPerSize, UnitsPerSize);
        _shaper.SetFunctionsOpenType();
        Id = Known.Count;
    }

    public int Id { get; }

    public float Ascent { get; }

    public float Descent { get; }

    /// <summary>A family that is installed, or null. Styles that it lacks are made from those that it has.</summary>
    public static Typeface? Find(string family, FontStyle style)
    {
        if (Known.TryGetValue((family, style), out var known)) return known;
        var bold = (style & FontStyle.Bold) != 0;
        var found = FontFiles.Find(family, bold);
        var embolden = bold && found is null;
        found ??= bold ? FontFiles.Find(family, bold: false) : null;
        return Known[(family, style)] = found is { } font ? new Typeface(font, embolden, (style & FontStyle.Italic) != 0) : null;
    }

    public bool Has(int codepoint)
    {
        if (!_characters.TryGetValue(codepoint >> 8, out var block))
        {
            _characters[codepoint >> 8] = block = new bool[256];
            for (var i = 0; i < 256; i++) block[i] = _font.GetGlyph((codepoint & ~255) + i) != 0;
        }

        return block[codepoint & 255];
    }

    /// <summary>Which glyphs stand for a text, and how far apart. The spans hold until the next call.</summary>
    public void Shape(ReadOnlySpan<char> text, out ReadOnlySpan<GlyphInfo> glyphs, out ReadOnlySpan<GlyphPosition> places)
    {
        _buffer.ClearContents();
        _buffer.AddUtf16(text);
        _buffer.GuessSegmentProperties();
        _shaper.Shape(_buffer);
        glyphs = _buffer.GetGlyphInfoSpan();
        places = _buffer.GetGlyphPositionSpan();
    }

    public static float Length(int units) => units / (float)UnitsPerSize;

    /// <summary>Paints a glyph; null for one without ink. The picture holds until the next call.</summary>
    /// <param name="glyph">Its number in the font.</param>
    /// <param name="size">Pixels.</param>
    /// <param name="shift">How far right of a whole pixel its pen stands.</param>
    /// <param name="spread">Pixels by which it is wider on all sides.</param>
    public GlyphPicture? Paint(ushort glyph, float size, float shift, float spread)
    {
        _font.Size = size;
        using var path = _font.GetGlyphPath(glyph);
        if (path is null || path.IsEmpty) return null;
        var bounds = path.TightBounds;
        int left = (int)MathF.Floor(bounds.Left + shift - spread), top = (int)MathF.Floor(bounds.Top - spread);
        int width = (int)MathF.Ceiling(bounds.Right + shift + spread) - left, height = (int)MathF.Ceiling(bounds.Bottom + spread) - top;
        if (width <= 0 || height <= 0 || width > PadSide || height > PadSide) return null;
        Painter.Save();
        Painter.Translate(shift - left, -top);
        (Ink.Style, Ink.StrokeWidth, Ink.StrokeJoin) = (spread > 0f ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill, spread * 2f, SKStrokeJoin.Round);
        Painter.DrawPath(path, Ink);
        Painter.Restore();
        Painter.Flush();
        var pad = PadPixels();
        for (var y = 0; y < height; y++)
        {
            var row = pad.Slice(y * PadSide, width);
            for (var x = 0; x < width; x++) Painted[(height - 1 - y) * width + x] = row[x] * 0x01010101u;
        }

        // Clean for the next one: no glyph leaves ink outside its bounds but for the pixels beside them.
        for (var y = 0; y < Math.Min(height + 1, PadSide); y++) pad.Slice(y * PadSide, Math.Min(width + 1, PadSide)).Clear();
        return new GlyphPicture(Painted, width, height, left, -top - height);
    }

    /// <summary>Rows from the top down, without gaps.</summary>
    private static unsafe Span<byte> PadPixels() => new((void*)Pad.GetPixels(), PadSide * PadSide);

    /// <summary>The shaper reads the font whenever it likes, so it must lie where the garbage collector doesn't move it.</summary>
    private static Blob Copy(SKTypeface font, out int index)
    {
        using var stream = font.OpenStream(out index);
        var bytes = new byte[stream.Length];
        stream.Read(bytes, bytes.Length);
        var memory = Marshal.AllocHGlobal(bytes.Length);
        Marshal.Copy(bytes, 0, memory, bytes.Length);
        return new Blob(memory, bytes.Length, MemoryMode.ReadOnly, () => Marshal.FreeHGlobal(memory));
    }
}

/// <summary>White, as opaque as the glyph covers each pixel; bottom row first. Left and bottom are pixels from the pen.</summary>
internal readonly record struct GlyphPicture(uint[] Pixels, int Width, int Height, int Left, int Bottom);
