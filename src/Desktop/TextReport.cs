using Quellor.Content;

namespace Quellor.Desktop;

/// <summary>Says what each table of translations lacks, has too much, or has otherwise than the English text wants it.</summary>
internal static class TextReport
{
    private const string Tables = "src/Content/Tables/Texts", Sources = "src", Small = "src/Content/Tables/Words/small.txt";

    public static int Run()
    {
        // Hundreds of lines that the screens log while they are looked at would bury what was found.
        Log.ToConsole = false;
        var tables = Directory.GetFiles(Tables, "*.txt").Order(StringComparer.Ordinal).ToDictionary(static file => Path.GetFileNameWithoutExtension(file), File.ReadAllText);
        var sources = Directory.GetFiles(Sources, "*.cs", SearchOption.AllDirectories).Where(static file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}", StringComparison.Ordinal));
        var found = TextTables.Compare(tables).Concat(TextTables.Unsaid(tables, sources.Select(File.ReadAllText))).ToArray();
        var (wrong, unread) = (0, new List<string>());
        foreach (var rows in found.GroupBy(static finding => (finding.Language, finding.Fault)))
        {
            Console.WriteLine($"{rows.Key.Language}: {Say(rows.Key.Fault)}");
            foreach (var row in rows) Console.WriteLine($"  {row.English}");
        }

        foreach (var (language, table) in tables)
        {
            if (Spelling.Unknown(language, table) is not { } unknown)
            {
                unread.Add(language);
                continue;
            }

            if (unknown.Count == 0) continue;
            wrong += unknown.Count;
            Console.WriteLine($"{language}: words that no dictionary has");
            foreach (var (word, row) in unknown) Console.WriteLine($"  {word}   in: {row}");
        }

        // Right as they are, each with its reason.
        var known = File.ReadLines(Small).Where(static line => !line.StartsWith('#')).ToHashSet(StringComparer.Ordinal);
        var small = SmallTexts.Find().Where(one => !known.Contains($"{one.Language}\t{one.Text}")).ToArray();
        if (small.Length > 0) Console.WriteLine("much smaller than the English text");
        foreach (var (language, text, size) in small) Console.WriteLine($"  {language}\t{text}\t{size:0.00}");
        wrong += small.Length;
        if (found.Length + wrong > 0) Console.WriteLine($"{found.Length + wrong} to mend");
        if (unread.Count > 0) Console.WriteLine($"{string.Join(", ", unread)}: nobody has checked the spelling, as no dictionary is installed (Debian: hunspell, and a package for the language)");
        if (found.Length + wrong + unread.Count > 0) return 1;
        Console.WriteLine($"{string.Join(", ", tables.Keys)}: nothing lacks, nothing is too much");
        return 0;
    }

    private static string Say(TextTables.Fault fault) => fault switch
    {
        TextTables.Fault.Lacking => "has no translation",
        TextTables.Fault.Twice => "has this twice",
        TextTables.Fault.Unsaid => "translates what nobody seems to say any more",
        TextTables.Fault.Slots => "has other slots than the English text",
        TextTables.Fault.Forms => "has not as many forms of a word as the language counts with",
        _ => throw new ArgumentOutOfRangeException(nameof(fault)),
    };
}
