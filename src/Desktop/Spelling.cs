using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Quellor.Desktop;

/// <summary>
/// Asks Hunspell about every word of a translation. Names stand in the English text too; what else is right although no dictionary has it stands in
/// src/Content/Tables/Words, with the reason.
/// </summary>
internal static partial class Spelling
{
    private const string Accepted = "src/Content/Tables/Words";

    private static readonly Dictionary<string, string> Dictionaries = new()
    {
        ["es"] = "es_ES", ["pt"] = "pt_BR", ["fr"] = "fr_FR", ["de"] = "de_DE", ["id"] = "id_ID", ["tr"] = "tr_TR", ["ru"] = "ru_RU",
    };

    /// <returns>Each unknown word with the first row that has it; null where there is no dictionary to ask.</returns>
    public static List<(string Word, string Row)>? Unknown(string language, string table)
    {
        // Chinese and Japanese don't part words, and Korean joins them with their endings.
        if (!Dictionaries.TryGetValue(language, out var dictionary)) return [];
        var accepted = File.Exists($"{Accepted}/{language}.txt") ? File.ReadLines($"{Accepted}/{language}.txt").Where(static line => !line.StartsWith('#')).ToHashSet(StringComparer.OrdinalIgnoreCase) : [];
        var rows = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var line in table.Split('\n'))
        {
            if (line.StartsWith('#') || line.Split('\t', 2) is not [var english, var translation]) continue;
            var names = Word().Matches(english).Select(static word => word.Value).ToHashSet(StringComparer.OrdinalIgnoreCase);
            foreach (Match word in Word().Matches(Code().Replace(translation, " ")))
                if (!names.Contains(word.Value) && !accepted.Contains(word.Value)) rows.TryAdd(word.Value, line);
        }

        return Ask(dictionary, rows.Keys)?.Select(word => (word, rows[word])).ToList();
    }

    private static List<string>? Ask(string dictionary, IReadOnlyCollection<string> words)
    {
        try
        {
            using var asked = Process.Start(new ProcessStartInfo("hunspell", ["-l", "-i", "utf-8", "-d", dictionary]) { RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true })!;
            var answer = asked.StandardOutput.ReadToEndAsync();
            foreach (var word in words) asked.StandardInput.WriteLine(word);
            asked.StandardInput.Close();
            asked.WaitForExit();
            return asked.ExitCode == 0 ? [.. answer.Result.Split('\n', StringSplitOptions.RemoveEmptyEntries).Where(words.Contains)] : null;
        }
        // Hunspell may be missing, or end at once because it lacks this dictionary.
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or IOException)
        {
            return null;
        }
    }

    /// <summary>Of two letters at least.</summary>
    [GeneratedRegex(@"\p{L}\p{M}*(?:[\p{L}\p{M}]|['’\-](?=\p{L}))*[\p{L}\p{M}]", RegexOptions.CultureInvariant)]
    private static partial Regex Word();

    /// <summary>Tags, slots with their forms, and signs for line ends.</summary>
    [GeneratedRegex(@"<[^<>]*>|\{(?:\d|map|dir|w)\}|\{\d\||\\n|\\t", RegexOptions.CultureInvariant)]
    private static partial Regex Code();
}
