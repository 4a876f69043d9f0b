using System.Text.RegularExpressions;

namespace Quellor.Content;

/// <summary>Finds what is wrong with the tables of translations. <c>./texts</c> prints it.</summary>
public static partial class TextTables
{
    public enum Fault { Lacking, Twice, Unsaid, Slots, Forms }

    public readonly record struct Finding(string Language, Fault Fault, string English);

    /// <summary>What one table has and another lacks, has twice, or has with other slots or forms than its language asks for.</summary>
    public static IEnumerable<Finding> Compare(IReadOnlyDictionary<string, string> tables)
    {
        var rows = tables.ToDictionary(static table => table.Key, static table => Rows(table.Value));
        // In the order of the fullest, so that what lacks can be translated from top to bottom.
        var all = rows.Values.OrderByDescending(static table => table.Length).SelectMany(static table => table).Select(static row => row.English).Where(IsForAll).Distinct().ToArray();
        foreach (var (language, table) in rows)
        {
            var known = table.Select(static row => row.English).ToHashSet(StringComparer.Ordinal);
            foreach (var english in all.Where(english => !known.Contains(english))) yield return new(language, Fault.Lacking, english);
            foreach (var row in table.GroupBy(static row => row.English).Where(static rows => rows.Count() > 1)) yield return new(language, Fault.Twice, row.Key);
            foreach (var (english, translation) in table)
            {
                if (!Slots(english).SetEquals(Slots(translation))) yield return new(language, Fault.Slots, english);
                if (Words(translation).Any(word => word.Count(static letter => letter == '|') != Loc.Forms(language))) yield return new(language, Fault.Forms, english);
            }
        }
    }

    /// <summary>
    /// Texts of the tables that nothing in these sources says any more. Many are put together while the game runs, so a text counts as said as long as its
    /// words are found a few in a row.
    /// </summary>
    public static IEnumerable<Finding> Unsaid(IReadOnlyDictionary<string, string> tables, IEnumerable<string> sources)
    {
        var said = $" {string.Join(" | ", sources.SelectMany(static source => Comment().Replace(source, "").Split('"', '{', '}', '\n')).Where(static part => !Code().IsMatch(part.Replace("\\n", " ", StringComparison.Ordinal))).Select(Plain).Distinct())} ";
        var judged = new Dictionary<string, bool>(StringComparer.Ordinal);
        foreach (var (language, table) in tables)
            foreach (var (english, _) in Rows(table))
            {
                if (!judged.TryGetValue(english, out var isSaid)) judged[english] = isSaid = IsSaid(english, said);
                if (!isSaid) yield return new(language, Fault.Unsaid, english);
            }
    }

    private static (string English, string Translation)[] Rows(string table) =>
        [.. table.Split('\n').Select(static line => line.TrimEnd('\r').Split('\t', 2)).Where(static row => row is [[not '#', ..], { Length: > 0 }]).Select(static row => (row[0], row[1]))];

    /// <summary>Not every language needs a form of its own for wide titles.</summary>
    private static bool IsForAll(string english) => !english.EndsWith("|TITLE", StringComparison.Ordinal);

    private static HashSet<string> Slots(string text) => [.. Slot().Matches(text).Select(static slot => slot.Groups[1].Value)];

    private static IEnumerable<string> Words(string translation) => Slot().Matches(translation).Select(static slot => slot.Value).Where(static slot => slot.Contains('|'));

    /// <summary>Taken apart into the longest pieces that are said somewhere: nobody says what falls into single words.</summary>
    private static bool IsSaid(string english, string said)
    {
        int words = 0, pieces = 0;
        foreach (var part in Varying().Split(english))
        {
            var left = Plain(part).Split(' ', StringSplitOptions.RemoveEmptyEntries).AsSpan();
            words += left.Length;
            while (left.Length > 0)
            {
                var length = left.Length;
                while (length > 1 && !said.Contains($" {string.Join(' ', left[..length]!)} ", StringComparison.Ordinal)) length--;
                left = left[length..];
                pieces++;
            }
        }

        return words < 5 || pieces < words * 0.65f;
    }

    private static string Plain(string text) => string.Join(' ', Word().Matches(text.Replace("\\n", " ", StringComparison.Ordinal)).Select(static word => word.Value.ToLowerInvariant()));

    [GeneratedRegex(@"\{(\d|map|dir|w|name)(?:!|\|[^{}]*)?\}", RegexOptions.CultureInvariant)]
    private static partial Regex Slot();

    [GeneratedRegex(@"\{[^{}]*\}|<[^<>]*>|\|(?:TITLE|UNIT)$", RegexOptions.CultureInvariant)]
    private static partial Regex Varying();

    /// <summary>What stands between two texts, as one may stand in a slot of another.</summary>
    [GeneratedRegex(@";\s*$|=|\p{L}[.(]\p{L}", RegexOptions.CultureInvariant)]
    private static partial Regex Code();

    [GeneratedRegex(@"^\s*//.*$", RegexOptions.CultureInvariant | RegexOptions.Multiline)]
    private static partial Regex Comment();

    [GeneratedRegex(@"\p{L}[\p{L}\p{N}]*(?:'\p{L}+)*", RegexOptions.CultureInvariant)]
    private static partial Regex Word();
}
