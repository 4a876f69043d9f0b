namespace Quellor.Engine;

/// <summary>A glyph in its place: the pen's position in canvas units, from the left and from the baseline of the first line downwards.</summary>
internal readonly record struct PlacedGlyph(Typeface Face, ushort Glyph, float X, float Y, float Size, Color? Color);

/// <summary>What a text looks like at a size and a width. Made once and kept until something of it changes.</summary>
internal sealed class TextLayout
{
    /// <summary>Longer texts are cut: nobody could read them, and they would stall the game.</summary>
    private const int LongestText = 20_000;

    private readonly List<PlacedGlyph> _glyphs = [];
    private readonly List<Cluster> _clusters = [];
    private readonly List<(int Start, TextStyle Style)> _styles = [];
    private readonly List<Line> _lines = [];

    private record struct Cluster(Typeface Face, ShapedGlyph[] Glyphs, int First, int Count, float Width, float Size, Color? Color, char Character);

    public readonly record struct Line(int FirstGlyph, int EndGlyph, float Width, float Baseline);

    public float Width { get; private set; }

    public float Height { get; private set; }

    public List<PlacedGlyph> Glyphs => _glyphs;

    public List<Line> Lines => _lines;

    /// <param name="text">May hold tags when <paramref name="rich"/>.</param>
    /// <param name="face">Font.</param>
    /// <param name="size">Canvas units.</param>
    /// <param name="bold">For all of it.</param>
    /// <param name="rich">Read tags.</param>
    /// <param name="width">Lines break here; infinite for none.</param>
    /// <param name="spacing">Factor on the height of a line.</param>
    /// <param name="tracking">Extra room between letters, in parts of the size.</param>
    public void Build(string text, FontFace face, float size, bool bold, bool rich, float width, float spacing, float tracking)
    {
        _glyphs.Clear();
        _clusters.Clear();
        _lines.Clear();
        Width = 0f;
        if (text.Length > LongestText) text = text[..LongestText];
        if (rich) text = RichText.Parse(text, bold, _styles);
        else
        {
            _styles.Clear();
            _styles.Add((0, new TextStyle(null, 0f, bold)));
        }

        Shape(text, face, size, tracking);
        Break(face.Main(bold), size, width, spacing);
    }

    /// <summary>Cuts the text into stretches of one font and style, and those into the pieces that a line can't break.</summary>
    private void Shape(string text, FontFace face, float size, float tracking)
    {
        var start = 0;
        var style = 0;
        Typeface? current = null;
        for (var i = 0; i <= text.Length;)
        {
            var atEnd = i == text.Length;
            var styleEnds = !atEnd && style + 1 < _styles.Count && i >= _styles[style + 1].Start;
            var newline = !atEnd && text[i] == '\n';
            var step = !atEnd && char.IsSurrogatePair(text, i) ? 2 : 1;
            Typeface? wanted = null;
            if (!atEnd && !newline)
            {
                var codepoint = step == 2 ? char.ConvertToUtf32(text, i) : char.IsSurrogate(text[i]) ? 0xFFFD : text[i];
                wanted = char.IsWhiteSpace(text[i]) && current is not null && !styleEnds ? current : face.For(codepoint, _styles[styleEnds ? style + 1 : style].Style.Bold);
            }

            if ((atEnd || styleEnds || newline || !ReferenceEquals(wanted, current)) && current is not null && i > start)
                AddRun(text[start..i], current, _styles[style].Style, size, tracking);
            if (atEnd) break;
            if (styleEnds) style++;
            if (newline) _clusters.Add(new Cluster(face.Main(false), [], 0, 0, 0f, size, null, '\n'));
            if (styleEnds || newline || !ReferenceEquals(wanted, current)) start = newline ? i + 1 : i;
            current = newline ? null : wanted;
            // Several style changes at one place.
            while (style + 1 < _styles.Count && i >= _styles[style + 1].Start) style++;
            i += step;
        }
    }

    private void AddRun(string run, Typeface face, TextStyle style, float size, float tracking)
    {
        if (style.Size > 0f) size = style.Size;
        var glyphs = face.Shape(run).Glyphs;
        for (var i = 0; i < glyphs.Length;)
        {
            var end = i + 1;
            while (end < glyphs.Length && glyphs[end].Cluster == glyphs[i].Cluster) end++;
            var width = tracking * size;
            for (var j = i; j < end; j++) width += glyphs[j].Advance * size;
            var character = run[Math.Min(glyphs[i].Cluster, run.Length - 1)];
            _clusters.Add(new Cluster(face, glyphs, i, end - i, character == '\t' ? size * 2f : width, size, style.Color, character));
            i = end;
        }
    }

    private void Break(Typeface main, float size, float width, float spacing)
    {
        var first = 0;
        var top = 0f;
        while (first < _clusters.Count)
        {
            var end = first;
            var breakAt = -1;
            var used = 0f;
            while (end < _clusters.Count && _clusters[end].Character != '\n')
            {
                var cluster = _clusters[end];
                var space = cluster.Character is ' ' or '\t';
                if (!space && used + cluster.Width > width + 0.01f && end > first) break;
                used += cluster.Width;
                end++;
                if (space || cluster.Character is '-' or '·' or '/' || IsIdeograph(cluster.Character)) breakAt = end;
            }

            var full = end < _clusters.Count && _clusters[end].Character != '\n';
            if (full && breakAt > first) end = breakAt;
            var newline = end < _clusters.Count && _clusters[end].Character == '\n';
            top = PlaceLine(first, end, main, size, spacing, top);
            first = newline ? end + 1 : end;
            // A line break at the very end opens one more, empty line.
            if (newline && first == _clusters.Count) top = PlaceLine(first, first, main, size, spacing, top);
        }

        if (_clusters.Count == 0) top = (main.Ascent + main.Descent) * size;
        Height = top;
    }

    private float PlaceLine(int first, int end, Typeface main, float size, float spacing, float top)
    {
        var last = end;
        while (last > first && _clusters[last - 1].Character is ' ' or '\t') last--;
        var tallest = first == last ? size : 0f;
        for (var i = first; i < last; i++) tallest = Math.Max(tallest, _clusters[i].Size);
        var height = (main.Ascent + main.Descent) * tallest;
        var gap = _lines.Count == 0 ? 0f : height * (spacing - 1f);
        var baseline = top + gap + main.Ascent * tallest;
        var firstGlyph = _glyphs.Count;
        var pen = 0f;
        for (var i = first; i < last; i++)
        {
            var cluster = _clusters[i];
            var at = pen;
            for (var j = cluster.First; j < cluster.First + cluster.Count; j++)
            {
                var glyph = cluster.Glyphs[j];
                if (cluster.Character is not (' ' or '\t'))
                    _glyphs.Add(new PlacedGlyph(cluster.Face, glyph.Glyph, at + glyph.OffsetX * cluster.Size, baseline - glyph.OffsetY * cluster.Size, cluster.Size, cluster.Color));
                at += glyph.Advance * cluster.Size;
            }

            pen += cluster.Width;
        }

        _lines.Add(new Line(firstGlyph, _glyphs.Count, pen, baseline));
        Width = Math.Max(Width, pen);
        return top + gap + height;
    }

    private static bool IsIdeograph(char character) => character is >= '\u3000' and <= '\u9FFF' or >= '\uAC00' and <= '\uD7AF' or >= '\uFF00' and <= '\uFFEF';
}
