namespace Quellor.Engine;

/// <summary>How large a text is, and in how many lines it stands.</summary>
/// <param name="Whole">No word was too long for a line.</param>
public readonly record struct TextSize(float Width, float Height, int Lines, bool Whole);

/// <summary>A line of a text: its glyphs, its width, and how far its baseline lies below the top of the text. All in units.</summary>
internal readonly record struct TextLine(int First, int End, float Width, float Baseline, float Bottom);

/// <summary>What decides how a shaped text breaks into lines.</summary>
/// <param name="Size">Font size in units.</param>
/// <param name="Width">Lines break here; infinite for none.</param>
/// <param name="Spacing">Factor on the distance of lines.</param>
/// <param name="Tracking">Extra room after each letter, in parts of the font size.</param>
internal readonly record struct TextSetting(float Size, float Width, float Spacing, float Tracking);

/// <summary>Breaks shaped texts into lines.</summary>
internal static class TextLines
{
    /// <summary>Fills the list, if there is one, and returns the size of the whole. Even an empty text has one line.</summary>
    public static TextSize Break(ShapedText text, in TextSetting setting, List<TextLine>? lines = null)
    {
        lines?.Clear();
        var count = 0;
        float widest = 0f, top = 0f;
        var whole = true;
        for (var start = 0; start >= 0; count++)
        {
            var line = Take(text, setting, ref start, ref whole);
            var height = (text.Main.Ascent + text.Main.Descent) * line.Tallest;
            if (count > 0) top += height * (setting.Spacing - 1f);
            lines?.Add(new TextLine(line.First, line.End, line.Width, top + text.Main.Ascent * line.Tallest, top + height));
            top += height;
            widest = Math.Max(widest, line.Width);
        }

        return new TextSize(widest, top, count, whole);
    }

    /// <summary>Takes as much as a line holds, and moves the start to the next one; -1 after the last.</summary>
    private static (int First, int End, float Width, float Tallest) Take(ShapedText text, in TextSetting setting, ref int start, ref bool whole)
    {
        var glyphs = text.Glyphs;
        var first = start;
        // So far, without spaces at the end; and the same at the last place where the line may end.
        float pen = 0f, width = 0f, tallest = 0f, widthAtBreak = 0f, tallestAtBreak = 0f;
        var lastBreak = -1;
        for (var i = first; i < glyphs.Length;)
        {
            ref readonly var glyph = ref glyphs[i];
            if (glyph.Role == GlyphRole.NewLine)
            {
                start = i + 1;
                return (first, i, width, tallest > 0f ? tallest : setting.Size);
            }

            var size = text.Styles[glyph.Style].Size is > 0f and var own ? own : setting.Size;
            var advance = 0f;
            var end = i;
            do advance += glyphs[end++].Advance * size;
            while (end < glyphs.Length && glyphs[end].Role == GlyphRole.Joined);

            var isSpace = (glyph.Role & GlyphRole.Space) != 0;
            if (!isSpace && pen + advance > setting.Width + 0.01f && i > first)
            {
                start = lastBreak > first ? lastBreak : i;
                whole &= lastBreak > first;
                return lastBreak > first ? (first, lastBreak, widthAtBreak, tallestAtBreak) : (first, i, width, tallest);
            }

            if (!isSpace) width = pen + advance;
            tallest = Math.Max(tallest, size);
            pen += advance + setting.Tracking * size;
            i = end;
            if ((glyph.Role & GlyphRole.BreakAfter) != 0) (lastBreak, widthAtBreak, tallestAtBreak) = (i, width, tallest);
        }

        start = -1;
        return (first, glyphs.Length, width, tallest > 0f ? tallest : setting.Size);
    }
}
