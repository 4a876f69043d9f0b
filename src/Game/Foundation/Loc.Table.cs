using System.Text;
using System.Text.RegularExpressions;

namespace Quellor;

/// <summary>
/// Translation tables. A line is the English text, a tab and the translation; "#" begins a comment; {0} to {9}, {map}, {dir} and {w}
/// stand for what varies, {name} for what a player calls himself.
/// A word that follows a number has a form for each: "{0} {0|wave|waves}".
/// </summary>
public static partial class Loc
{
    private const int SlotLetters = 3;

    /// <summary>Letters from which on a text is no part of another one.</summary>
    private const int Sentence = 40;

    private static readonly Dictionary<string, string> Exact = [];
    private static readonly Dictionary<string, string> UpperKeys = [];
    private static readonly List<Template> Patterns = [];

    /// <summary>Those that are tried early: their texts hold names, or tags, dots and commas at which they would be taken apart; so may whole sentences.</summary>
    private static readonly List<Template> SlotPatterns = [];

    /// <summary>Of several lines that belong together.</summary>
    private static readonly List<Template> LinePatterns = [];

    /// <param name="Start">What stands before the first slot, and <paramref name="End"/> behind the last: most texts are told apart by these.</param>
    private sealed record Template(string Start, string End, Regex Matches, string Translation)
    {
        /// <summary>Who has more letters says more exactly what a text is; a slot counts as a short word.</summary>
        public int Exactness { get; init; }
    }

    private static void Parse(string table)
    {
        foreach (var raw in table.Split('\n'))
        {
            var line = raw.TrimEnd('\r').Replace("{name}", NamePlace.ToString(), StringComparison.Ordinal);
            var tab = line.IndexOf('\t');
            if (line.Length == 0 || line[0] == '#' || tab <= 0 || tab == line.Length - 1) continue;
            string en = Unescape(line[..tab]), to = Unescape(line[(tab + 1)..]).Replace(" %", "\u00A0%", StringComparison.Ordinal);
            if (DigitSlot().IsMatch(en))
            {
                AddPattern(en, to, en.Contains('\n', StringComparison.Ordinal) ? LinePatterns : en.Length >= Sentence || en.AsSpan().ContainsAny("<·,.") ? SlotPatterns : Patterns);
                continue;
            }

            Exact[en] = to;
            UpperKeys[en.ToUpperInvariant()] = to;
            if (NamedSlot().IsMatch(en) && NamedSlot().IsMatch(to)) AddPattern(en, to, SlotPatterns);
        }

        // "{0}: {1} in {2} kills" before "{0} kills", which would take all of it.
        ExactFirst(Patterns);
        ExactFirst(SlotPatterns);
        ExactFirst(LinePatterns);
    }

    private static void ExactFirst(List<Template> list)
    {
        Template[] sorted = [.. list.OrderByDescending(static template => template.Exactness)];
        list.Clear();
        list.AddRange(sorted);
    }

    private static void AddPattern(string en, string to, List<Template> list)
    {
        var pattern = new StringBuilder("^");
        int from = 0, count = 0;
        var slots = AnySlot().Matches(en);
        foreach (Match slot in slots)
        {
            var name = slot.Groups[1].Value;
            var number = char.IsAsciiDigit(name[0]) ? name : (10 + count).ToString(System.Globalization.CultureInfo.InvariantCulture);
            if (!char.IsAsciiDigit(name[0])) to = to.Replace(slot.Value, $"{{{number}}}", StringComparison.Ordinal);
            pattern.Append(Regex.Escape(en[from..slot.Index]));
            from = slot.Index + slot.Length;
            if (slot.Groups["forms"].Success)
            {
                pattern.Append($"(?:{string.Join('|', slot.Groups["forms"].Value.Split('|').Select(Regex.Escape))})");
                continue;
            }

            // Whatever a word agrees with is a number, and so is what has its unit right behind it.
            var counts = en.Contains($"{{{name}|", StringComparison.Ordinal) || (from < en.Length && char.IsLetter(en[from]));
            pattern.Append($"(?<p{number}>{(counts ? @"\d[\d.,]*" : ".+?")})");
            count++;
        }

        pattern.Append(Regex.Escape(en[from..])).Append('$');
        list.Add(new Template(en[..slots[0].Index], en[from..], new Regex(pattern.ToString(), RegexOptions.CultureInvariant | RegexOptions.Singleline), to)
        {
            Exactness = en.Length - slots.Sum(static slot => slot.Length) + SlotLetters * count,
        });
    }

    private static string Unescape(string text) => text.Replace("\\n", "\n", StringComparison.Ordinal).Replace("\\t", "\t", StringComparison.Ordinal);

    [GeneratedRegex(@"\{\d\}", RegexOptions.CultureInvariant)]
    private static partial Regex DigitSlot();

    [GeneratedRegex(@"\{(map|dir|w)\}", RegexOptions.CultureInvariant)]
    private static partial Regex NamedSlot();

    [GeneratedRegex(@"\{(\d|map|dir|w)(?:\|(?<forms>[^{}]*))?\}", RegexOptions.CultureInvariant)]
    private static partial Regex AnySlot();
}
