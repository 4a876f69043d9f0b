using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Quellor.Engine;

/// <summary>One font file: shapes text and draws its glyphs. Lengths are in parts of the font size.</summary>
internal sealed class Typeface
{
    private const int UnitsPerSize = 4096;

    private static readonly Dictionary<string, Typeface?> Known = [];

    private readonly SKTypeface _skia;
    private readonly SKFont _probe;
    private readonly Font _shaper;
    private readonly HarfBuzzSharp.Buffer _buffer = new();
    private readonly Dictionary<string, ShapedText> _shaped = [];

    private Typeface(SKTypeface skia)
    {
        _skia = skia;
        _probe = new SKFont(skia);
        using var stream = skia.OpenStream(out var index);
        var bytes = new byte[stream.Length];
        stream.Read(bytes, bytes.Length);
        // The shaper reads the file whenever it likes, so it must lie where the garbage collector doesn't move it.
        var memory = Marshal.AllocHGlobal(bytes.Length);
        Marshal.Copy(bytes, 0, memory, bytes.Length);
        using var blob = new Blob(memory, bytes.Length, MemoryMode.ReadOnly, () => Marshal.FreeHGlobal(memory));
        using var face = new Face(blob, index);
        _shaper = new Font(face);
        _shaper.SetScale(UnitsPerSize, UnitsPerSize);
        _shaper.SetFunctionsOpenType();
        using var font = new SKFont(skia, 100f);
        Ascent = -font.Metrics.Ascent / 100f;
        Descent = font.Metrics.Descent / 100f;
        Id = Known.Count + 1;
    }

    public int Id { get; }

    public float Ascent { get; }

    public float Descent { get; }

    /// <summary>A family that is installed, or null.</summary>
    public static Typeface? Find(string family, bool bold)
    {
        var key = family + (bold ? "!" : "");
        if (Known.TryGetValue(key, out var known)) return known;
        var skia = FontFiles.Find(family, bold);
        return Known[key] = skia is null || skia.GlyphCount == 0 ? null : new Typeface(skia);
    }

    public bool Has(int codepoint) => _probe.GetGlyph(codepoint) != 0;

    public ShapedText Shape(string text)
    {
        if (_shaped.TryGetValue(text, out var known)) return known;
        if (_shaped.Count > 4000) _shaped.Clear();
        _buffer.ClearContents();
        _buffer.AddUtf16(text);
        _buffer.GuessSegmentProperties();
        _shaper.Shape(_buffer);
        var infos = _buffer.GetGlyphInfoSpan();
        var places = _buffer.GetGlyphPositionSpan();
        var glyphs = new ShapedGlyph[infos.Length];
        for (var i = 0; i < glyphs.Length; i++)
            glyphs[i] = new ShapedGlyph((ushort)infos[i].Codepoint, (int)infos[i].Cluster, places[i].XAdvance / (float)UnitsPerSize,
                places[i].XOffset / (float)UnitsPerSize, places[i].YOffset / (float)UnitsPerSize);
        return _shaped[text] = new ShapedText(glyphs);
    }

    /// <summary>Paints a glyph's coverage; null for one without ink. Left and Top tell where it lies from the pen, in pixels.</summary>
    public GlyphPicture? Draw(ushort glyph, int size)
    {
        using var font = new SKFont(_skia, size) { Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None, Subpixel = true };
        using var path = font.GetGlyphPath(glyph);
        if (path is null || path.IsEmpty) return null;
        var bounds = path.TightBounds;
        int left = (int)MathF.Floor(bounds.Left) - 1, top = (int)MathF.Floor(bounds.Top) - 1;
        int width = (int)MathF.Ceiling(bounds.Right) + 1 - left, height = (int)MathF.Ceiling(bounds.Bottom) + 1 - top;
        if (width <= 2 || height <= 2 || width > 512 || height > 512) return null;
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul));
        bitmap.Erase(SKColors.Transparent);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        canvas.Translate(-left, -top);
        canvas.DrawPath(path, paint);
        canvas.Flush();
        var coverage = new byte[width * height];
        var rows = bitmap.GetPixelSpan();
        for (var y = 0; y < height; y++) rows.Slice(y * bitmap.RowBytes, width).CopyTo(coverage.AsSpan(y * width));
        return new GlyphPicture(coverage, width, height, left, -top);
    }
}

/// <summary>A glyph with its advance and offsets in parts of the font size. The cluster is the first character it stands for.</summary>
internal readonly record struct ShapedGlyph(ushort Glyph, int Cluster, float Advance, float OffsetX, float OffsetY);

internal sealed record ShapedText(ShapedGlyph[] Glyphs);

/// <summary>Coverage, top row first.</summary>
internal sealed record GlyphPicture(byte[] Coverage, int Width, int Height, int Left, int Top);
