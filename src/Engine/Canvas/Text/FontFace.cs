namespace Quellor.Engine;

/// <summary>
/// A face for texts: the first installed family of a list, with others behind it for characters that it lacks.
/// </summary>
public sealed class FontFace
{
    private static readonly string[] Fallbacks =
    [
        "Roboto", "Noto Sans", "Segoe UI", "Helvetica Neue", "DejaVu Sans", "Noto Sans CJK JP", "Yu Gothic", "Microsoft YaHei", "Malgun Gothic",
        "PingFang SC", "Hiragino Sans", "Apple SD Gothic Neo", "Nanum Gothic", "Droid Sans Fallback",
    ];

    private readonly Typeface[] _plain;
    private readonly Typeface[] _bold;

    public FontFace(params ReadOnlySpan<string> families)
    {
        _plain = Find(families, bold: false);
        _bold = Find(families, bold: true);
    }

    /// <summary>For running text.</summary>
    public static FontFace Default { get; } = new("Roboto", "Noto Sans", "Segoe UI", "Helvetica Neue");

    /// <summary>Narrow and strong, for titles and numbers.</summary>
    public static FontFace Condensed { get; } = new("Roboto Condensed", "Noto Sans Condensed", "Bahnschrift", "DIN Condensed", "Open Sans Condensed");

    internal Typeface Main(bool bold) => (bold ? _bold : _plain)[0];

    /// <summary>The first typeface that has a character; the main one when none has.</summary>
    internal Typeface For(int codepoint, bool bold)
    {
        foreach (var face in bold ? _bold : _plain)
            if (face.Has(codepoint)) return face;
        return Main(bold);
    }

    private static Typeface[] Find(ReadOnlySpan<string> families, bool bold)
    {
        var found = new List<Typeface>();
        foreach (var family in (string[])[.. families, .. Fallbacks])
            if (Typeface.Find(family, bold) is { } face && !found.Contains(face)) found.Add(face);
        if (found.Count == 0) throw new PlatformNotSupportedException("No font is installed that texts could be drawn with.");
        return [.. found];
    }
}
