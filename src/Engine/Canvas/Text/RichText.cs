using System.Globalization;

namespace Quellor.Engine;

/// <summary>How a stretch of text differs from the rest. A size of 0 keeps the text's own.</summary>
internal readonly record struct TextStyle(Color? Color, float Size, bool Bold);

/// <summary>
/// Takes the tags out of a text: color=#RRGGBB[AA], size=n and b, each in angle brackets and closed by a slash.
/// What isn't such a tag stays as it is; a tag that is never closed holds to the end.
/// </summary>
internal static class RichText
{
    public static string Parse(string text, bool bold, List<(int Start, TextStyle Style)> styles)
    {
        styles.Clear();
        styles.Add((0, new TextStyle(null, 0f, bold)));
        if (!text.Contains('<', StringComparison.Ordinal)) return text;
        var plain = new System.Text.StringBuilder(text.Length);
        var open = new Stack<(string Name, TextStyle Before)>();
        for (var i = 0; i < text.Length; i++)
        {
            var end = text[i] == '<' ? text.IndexOf('>', i) : -1;
            if (end < 0 || !Apply(text.AsSpan(i + 1, end - i - 1), styles[^1].Style, open, out var style))
            {
                plain.Append(text[i]);
                continue;
            }

            if (styles[^1].Start == plain.Length) styles[^1] = (plain.Length, style);
            else styles.Add((plain.Length, style));
            i = end;
        }

        return plain.ToString();
    }

    private static bool Apply(ReadOnlySpan<char> tag, TextStyle now, Stack<(string Name, TextStyle Before)> open, out TextStyle style)
    {
        style = now;
        if (tag.StartsWith("/"))
        {
            if (open.Count == 0 || !tag[1..].SequenceEqual(open.Peek().Name)) return false;
            style = open.Pop().Before;
            return true;
        }

        if (tag is "b")
        {
            open.Push(("b", now));
            style = now with { Bold = true };
            return true;
        }

        if (tag.StartsWith("color=") && Color.TryHex(tag[6..], out var color))
        {
            open.Push(("color", now));
            style = now with { Color = color };
            return true;
        }

        if (!tag.StartsWith("size=") || !float.TryParse(tag[5..], NumberStyles.Float, CultureInfo.InvariantCulture, out var size) || size <= 0f) return false;
        open.Push(("size", now));
        style = now with { Size = size };
        return true;
    }
}
