using SkiaSharp;

namespace Quellor.Engine;

/// <summary>A font that was found, and where it lies if it is a file: the how manieth in that.</summary>
internal readonly record struct FoundFont(SKTypeface Font, string? Path, int Index = 0);

/// <summary>Finds fonts by family: those that come with the game, then installed ones, through the system where it answers, else by the names of the files.</summary>
internal static class FontFiles
{
    private static readonly string[] OwnFolder = [Path.Combine(AppContext.BaseDirectory, "assets", "Fonts")];

    private static readonly string[] Folders =
    [
        "/usr/share/fonts", "/usr/local/share/fonts",
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".fonts"),
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "fonts"),
    ];

    private static List<(string Name, string Path)>? _own, _files;

    /// <summary>A plain or bold font of exactly this family, or null.</summary>
    public static FoundFont? Find(string family, bool bold)
    {
        if (FindAmong(_own ??= List(OwnFolder), family, bold) is { } own) return own;
        var condensed = family.EndsWith(" Condensed", StringComparison.Ordinal);
        var style = new SKFontStyle(bold ? SKFontStyleWeight.Bold : SKFontStyleWeight.Normal,
            condensed ? SKFontStyleWidth.Condensed : SKFontStyleWidth.Normal, SKFontStyleSlant.Upright);
        // A system without a font service answers with nothing, or with something that has no letters.
        if (SKFontManager.Default.MatchFamily(family, style) is { GlyphCount: > 1 } known) return new FoundFont(known, null);
        if (condensed && SKFontManager.Default.MatchFamily(family[..^10], style) is { GlyphCount: > 1 } narrow) return new FoundFont(narrow, null);
        return FindAmong(_files ??= List(Folders), family, bold);
    }

    private static FoundFont? FindAmong(List<(string Name, string Path)> files, string family, bool bold)
    {
        var start = Plain(family);
        // Such a file is called after one of its families at most.
        var maker = Plain(family.Split(' ')[0]);
        foreach (var suffix in (ReadOnlySpan<string>)(bold ? ["bold", "semibold", "medium"] : ["regular", "", "book", "full", "medium"]))
            foreach (var (name, path) in files)
            {
                if (name.Length == start.Length + suffix.Length && name.StartsWith(start, StringComparison.Ordinal) && name.EndsWith(suffix, StringComparison.Ordinal))
                    return Open(path, 0);
                if (path.EndsWith(".ttc", StringComparison.OrdinalIgnoreCase) && name.EndsWith(suffix, StringComparison.Ordinal)
                    && name.StartsWith(maker, StringComparison.Ordinal) && OpenMember(path, family) is { } member) return member;
            }

        return null;
    }

    private static FoundFont? Open(string path, int index) => SKTypeface.FromFile(path, index) is { } font ? new FoundFont(font, path, index) : null;

    /// <summary>A file may hold several families, such as one for each language of the Far East.</summary>
    private static FoundFont? OpenMember(string path, string family)
    {
        for (var index = 0; Open(path, index) is { } member; index++)
        {
            if (member.Font.FamilyName == family) return member;
            member.Font.Dispose();
        }

        return null;
    }

    private static List<(string, string)> List(string[] folders)
    {
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        return folders.Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*.*", options))
            .Where(path => Path.GetExtension(path).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")
            .Order(StringComparer.Ordinal)
            .Select(path => (Plain(Path.GetFileNameWithoutExtension(path)), path)).ToList();
    }

    private static string Plain(string name) => string.Concat(name.Where(char.IsLetterOrDigit)).ToLowerInvariant();
}
