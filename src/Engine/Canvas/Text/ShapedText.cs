namespace Quellor.Engine;

/// <summary>What a line may do with a glyph.</summary>
[Flags]
internal enum GlyphRole : byte
{
    None = 0,

    /// <summary>Takes room but has no ink; at the end of a line it takes none.</summary>
    Space = 1,

    /// <summary>Ends its line, and is nothing itself.</summary>
    NewLine = 2,

    /// <summary>The next line may begin after it.</summary>
    BreakAfter = 4,

    /// <summary>Belongs to the glyph before it.</summary>
    Joined = 8,
}

/// <summary>A glyph in writing order. Lengths are in parts of the font size.</summary>
internal readonly record struct ShapedGlyph(Typeface Face, ushort Glyph, ushort Style, GlyphRole Role, float Advance, float X, float Y);

/// <summary>A text with its tags read, its fonts chosen and its glyphs found. Neither size nor width matter yet, so texts share these.</summary>
internal sealed class ShapedText(Typeface main, ShapedGlyph[] glyphs, TextStyle[] styles)
{
    /// <summary>Longer texts are cut: no screen could show them, and they would hold up the game.</summary>
    private const int LongestText = 20_000;

    /// <summary>Glyphs of all texts that are remembered; about 4 MB.</summary>
    private const int MostKept = 100_000;

    private static readonly Dictionary<(string Text, int Face, FontStyle Style, bool Rich), ShapedText> Known = [];
    private static readonly List<ShapedGlyph> Found = [];
    private static readonly List<(int Start, TextStyle Style)> Changes = [];
    private static int _kept;

    /// <summary>Sets the height of lines.</summary>
    public Typeface Main { get; } = main;

    public ShapedGlyph[] Glyphs { get; } = glyphs;

    public TextStyle[] Styles { get; } = styles;

    public static ShapedText Of(string text, FontFace face, FontStyle style, bool rich)
    {
        var key = (text, face.Id, style, rich);
        if (Known.TryGetValue(key, out var known)) return known;
        var shaped = Shape(text, face, style, rich);
        // Something is remembered of the shortest text too.
        _kept += shaped.Glyphs.Length + 8;
        if (_kept > MostKept)
        {
            Known.Clear();
            _kept = shaped.Glyphs.Length;
        }

        return Known[key] = shaped;
    }

    /// <summary>Other fonts count from now on.</summary>
    public static void Forget()
    {
        Known.Clear();
        _kept = 0;
    }

    private static ShapedText Shape(string text, FontFace face, FontStyle style, bool rich)
    {
        if (text.Length > LongestText) text = string.Concat(text.AsSpan(0, LongestText), "…");
        Found.Clear();
        Changes.Clear();
        Changes.Add((0, new TextStyle(null, 0f, style)));
        if (rich && text.Contains('<', StringComparison.Ordinal)) text = RichText.Parse(text, Changes);
        for (var i = 0; i < Changes.Count; i++)
        {
            var end = i + 1 < Changes.Count ? Changes[i + 1].Start : text.Length;
            AddStretch(text, Changes[i].Start, end, face, Changes[i].Style.Font, (ushort)Math.Min(i, ushort.MaxValue));
        }

        var styles = new TextStyle[Changes.Count];
        for (var i = 0; i < styles.Length; i++) styles[i] = Changes[i].Style;
        return new ShapedText(face.Main(style), [.. Found], styles);
    }

    /// <summary>Cuts a stretch of one style where a line ends or where another font has to help out.</summary>
    private static void AddStretch(string text, int start, int end, FontFace face, FontStyle style, ushort number)
    {
        Typeface? current = null;
        for (var i = start; i < end;)
        {
            if (text[i] is '\n' or '\r')
            {
                if (i > start) AddRun(text, start, i, current!, number);
                if (text[i] == '\n') Found.Add(new ShapedGlyph(face.Main(style), 0, number, GlyphRole.NewLine, 0f, 0f, 0f));
                start = ++i;
                current = null;
                continue;
            }

            System.Text.Rune.DecodeFromUtf16(text.AsSpan(i), out var rune, out var length);
            // A space stays with what is before it, so that a sentence isn't cut at each.
            var wanted = current is not null && LineBreaks.IsSpace(text[i]) && current.Has(rune.Value) ? current : face.For(rune.Value, style);
            if (!ReferenceEquals(wanted, current) && i > start)
            {
                AddRun(text, start, i, current!, number);
                start = i;
            }

            current = wanted;
            i += length;
        }

        if (start < end) AddRun(text, start, end, current!, number);
    }

    private static void AddRun(string text, int start, int end, Typeface face, ushort style)
    {
        face.Shape(text.AsSpan(start, end - start), out var glyphs, out var places);
        for (var i = 0; i < glyphs.Length; i++)
        {
            var at = Math.Min(start + (int)glyphs[i].Cluster, end - 1);
            var joined = i > 0 && glyphs[i].Cluster == glyphs[i - 1].Cluster;
            var role = joined ? GlyphRole.Joined : LineBreaks.RoleOf(text, at);
            var advance = text[at] == '\t' ? 2f : Typeface.Length(places[i].XAdvance);
            Found.Add(new ShapedGlyph(face, (ushort)glyphs[i].Codepoint, style, role, advance, Typeface.Length(places[i].XOffset), Typeface.Length(places[i].YOffset)));
        }
    }
}
