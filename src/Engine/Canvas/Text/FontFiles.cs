using SkiaSharp;

namespace Quellor.Engine;

/// <summary>Finds installed fonts by family: through the system where it answers, else by the names of the files.</summary>
internal static class FontFiles
{
    private static readonly string[] Folders =
    [
        "/usr/share/fonts", "/usr/local/share/fonts",
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".fonts"),
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "fonts"),
    ];

    private static List<(string Name, string Path)>? _files;

    public static SKTypeface? Find(string family, bool bold)
    {
        var condensed = family.Contains("Condensed", StringComparison.Ordinal);
        var style = new SKFontStyle(bold ? SKFontStyleWeight.Bold : SKFontStyleWeight.Normal,
            condensed ? SKFontStyleWidth.Condensed : SKFontStyleWidth.Normal, SKFontStyleSlant.Upright);
        // A system without a font service answers with nothing, or with something that has no letters.
        if (SKFontManager.Default.MatchFamily(family, style) is { GlyphCount: > 1 } known) return known;
        if (condensed && SKFontManager.Default.MatchFamily(family.Replace(" Condensed", "", StringComparison.Ordinal), style) is { GlyphCount: > 1 } narrow) return narrow;

        _files ??= List();
        var start = Plain(family);
        ReadOnlySpan<string> wanted = bold ? ["bold", "semibold", "medium"] : ["regular", "", "book", "medium"];
        foreach (var suffix in wanted)
            foreach (var (name, path) in _files)
                if (name.Length == start.Length + suffix.Length && name.StartsWith(start, StringComparison.Ordinal) && name.EndsWith(suffix, StringComparison.Ordinal))
                    return SKTypeface.FromFile(path);
        // "DroidSansFallbackFull" for "Droid Sans Fallback".
        foreach (var (name, path) in _files)
            if (start.Length > 14 && name.StartsWith(start, StringComparison.Ordinal)) return SKTypeface.FromFile(path);
        return null;
    }

    private static List<(string, string)> List()
    {
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        return Folders.Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*.*", options))
            .Where(path => Path.GetExtension(path).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")
            .Order(StringComparer.Ordinal)
            .Select(path => (Plain(Path.GetFileNameWithoutExtension(path)), path)).ToList();
    }

    private static string Plain(string name) => string.Concat(name.Where(char.IsLetterOrDigit)).ToLowerInvariant();
}
