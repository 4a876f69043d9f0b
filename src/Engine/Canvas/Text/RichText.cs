using System.Globalization;

namespace Quellor.Engine;

/// <summary>How a stretch of text differs from the rest. A size of 0 keeps the text's own.</summary>
internal readonly record struct TextStyle(Color? Color, float Size, FontStyle Font);

/// <summary>
/// Takes the tags out of a text: color=#RRGGBB[AA], size=n, b and i, each in angle brackets and closed by a slash.
/// What isn't such a tag stays as it is; a tag that is never closed holds to the end.
/// </summary>
internal static class RichText
{
    private static readonly Stack<(string Name, TextStyle Before)> Open = new();
    private static readonly System.Text.StringBuilder Plain = new();

    /// <summary>Fills the list with where each style begins, and returns the text without its tags.</summary>
    public static string Parse(string text, List<(int Start, TextStyle Style)> styles)
    {
        Open.Clear();
        Plain.Clear();
        for (var i = 0; i < text.Length; i++)
        {
            var end = text[i] == '<' ? text.IndexOf('>', i) : -1;
            if (end < 0 || !Apply(text.AsSpan(i + 1, end - i - 1), styles[^1].Style, out var style))
            {
                Plain.Append(text[i]);
                continue;
            }

            if (styles[^1].Start == Plain.Length) styles[^1] = (Plain.Length, style);
            else styles.Add((Plain.Length, style));
            i = end;
        }

        return Plain.ToString();
    }

    private static bool Apply(ReadOnlySpan<char> tag, TextStyle now, out TextStyle style)
    {
        style = now;
        if (tag.StartsWith("/"))
        {
            if (Open.Count == 0 || !tag[1..].SequenceEqual(Open.Peek().Name)) return false;
            style = Open.Pop().Before;
            return true;
        }

        var name = "";
        if (tag is "b") (name, style) = ("b", now with { Font = now.Font | FontStyle.Bold });
        else if (tag is "i") (name, style) = ("i", now with { Font = now.Font | FontStyle.Italic });
        else if (tag.StartsWith("color=") && Color.TryHex(tag[6..], out var color)) (name, style) = ("color", now with { Color = color });
        else if (tag.StartsWith("size=") && float.TryParse(tag[5..], NumberStyles.Float, CultureInfo.InvariantCulture, out var size) && size is > 0f and < 10_000f)
            (name, style) = ("size", now with { Size = size });
        if (name.Length == 0) return false;
        Open.Push((name, now));
        return true;
    }
}
