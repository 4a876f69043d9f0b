using Quellor.Content;

namespace Quellor.Desktop;

/// <summary>Says what each table of translations lacks, has too much, or has otherwise than the English text wants it.</summary>
internal static class TextReport
{
    private const string Tables = "src/Content/Tables/Texts", Sources = "src";

    public static int Run()
    {
        var tables = Directory.GetFiles(Tables, "*.txt").Order(StringComparer.Ordinal).ToDictionary(static file => Path.GetFileNameWithoutExtension(file), File.ReadAllText);
        var sources = Directory.GetFiles(Sources, "*.cs", SearchOption.AllDirectories).Where(static file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}", StringComparison.Ordinal));
        var found = TextTables.Compare(tables).Concat(TextTables.Unsaid(tables, sources.Select(File.ReadAllText))).ToArray();
        var misspelt = 0;
        foreach (var rows in found.GroupBy(static finding => (finding.Language, finding.Fault)))
        {
            Console.WriteLine($"{rows.Key.Language}: {Say(rows.Key.Fault)}");
            foreach (var row in rows) Console.WriteLine($"  {row.English}");
        }

        foreach (var (language, table) in tables)
        {
            if (Spelling.Unknown(language, table) is not { } unknown)
            {
                Console.WriteLine($"{language}: no dictionary is installed (Debian: hunspell, and a package for the language)");
                continue;
            }

            if (unknown.Count == 0) continue;
            misspelt += unknown.Count;
            Console.WriteLine($"{language}: words that no dictionary has");
            foreach (var (word, row) in unknown) Console.WriteLine($"  {word}   in: {row}");
        }

        Console.WriteLine(found.Length + misspelt == 0 ? $"{string.Join(", ", tables.Keys)}: nothing lacks, nothing is too much" : $"{found.Length + misspelt} to mend");
        return found.Length + misspelt == 0 ? 0 : 1;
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
