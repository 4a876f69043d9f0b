using System.Globalization;
using System.Text.RegularExpressions;

namespace Quellor;

/// <summary>
/// Whoever writes a screen writes numbers the English way. They are put into the translation as its language writes them, with the form of the
/// word that belongs to them.
/// </summary>
public static partial class Loc
{
    /// <param name="Forms">How many forms a word has behind a number; <paramref name="Form"/> says which one belongs to an amount.</param>
    /// <param name="Marks">Between the thousands, and before the decimals.</param>
    /// <param name="FourDigits">Whether 1,000 already has a mark.</param>
    private sealed record Counting(int Forms, Func<decimal, int> Form, string Marks, string Percent, bool FourDigits = true);

    private static readonly Counting English = new(2, static amount => amount == 1m ? 0 : 1, ",.", "{0}%");
    private static readonly Counting OneForm = new(1, static _ => 0, ",.", "{0}%");

    private static readonly Dictionary<string, Counting> CountingIn = new()
    {
        ["es"] = English with { Marks = ".,", Percent = "{0}\u00A0%", FourDigits = false },
        ["pt"] = English with { Marks = ".,", Form = static amount => amount < 2m ? 0 : 1 },
        ["fr"] = English with { Marks = "\u00A0,", Percent = "{0}\u00A0%", Form = static amount => amount < 2m ? 0 : 1 },
        ["de"] = English with { Marks = ".,", Percent = "{0}\u00A0%" },
        ["id"] = OneForm with { Marks = ".," },
        ["tr"] = OneForm with { Marks = ".,", Percent = "%{0}" },
        ["ru"] = new(3, RussianForm, "\u00A0,", "{0}\u00A0%"),
        ["zh"] = OneForm,
        ["ja"] = OneForm,
        ["ko"] = OneForm,
    };

    private static Counting _counting = English;

    /// <summary>How many forms a word has behind a number: {0|wave|waves}.</summary>
    public static int Forms(string code) => CountingIn.GetValueOrDefault(code, English).Forms;

    /// <summary>A text, or a piece of one, that keeps its English words or has none.</summary>
    private static string Numbered(string en) => !HasNumber(en) ? en : WrittenNumber().Replace(en, static number =>
    {
        var whole = number.Groups["whole"].Value.Replace(",", "", StringComparison.Ordinal);
        var grouped = number.Groups["whole"].ValueSpan.Contains(',') && (whole.Length > 4 || _counting.FourDigits);
        if (grouped) whole = number.Groups["whole"].Value.Replace(',', _counting.Marks[0]);
        var written = whole + number.Groups["part"].Value.Replace('.', _counting.Marks[1]);
        return number.Groups["percent"].Success ? _counting.Percent.Replace("{0}", written, StringComparison.Ordinal) : written;
    });

    /// <summary>Whether there may be a number that other languages write differently.</summary>
    private static bool HasNumber(string text) => text.AsSpan().ContainsAnyInRange('0', '9') && text.AsSpan().ContainsAny('.', ',', '%');

    /// <summary>Chooses between the forms in a translation, such as {0|волна|волны|волн}, by the number that stands in that place.</summary>
    private static string ChooseForms(string translation, Match found) => !translation.Contains('|', StringComparison.Ordinal) ? translation : FormsOfWord().Replace(translation, word =>
    {
        var forms = word.Groups["forms"].Value.Split('|');
        var counted = found.Groups["p" + word.Groups["slot"].Value].Value;
        // Of "1/50" the word goes with the fifty.
        var number = WrittenNumber().Match(counted, counted.LastIndexOf('/') + 1);
        if (!number.Success) return forms[^1];
        var amount = decimal.Parse(number.Groups["whole"].Value + number.Groups["part"].Value, NumberStyles.Number, CultureInfo.InvariantCulture);
        return forms[Math.Min(_counting.Form(amount), forms.Length - 1)];
    });

    /// <summary>1, 21, 101; then 2 to 4, 22 to 24, and what isn't whole; then all others.</summary>
    private static int RussianForm(decimal amount)
    {
        if (amount != decimal.Truncate(amount)) return 1;
        var last = amount % 10m;
        if (amount % 100m is >= 11m and <= 14m) return 2;
        return last == 1m ? 0 : last is >= 2m and <= 4m ? 1 : 2;
    }

    [GeneratedRegex(@"\{(?<slot>\d)\|(?<forms>[^{}]*)\}", RegexOptions.CultureInvariant)]
    private static partial Regex FormsOfWord();

    /// <summary>Neither parts of names and addresses, nor values of tags. "x1.5" and "#1,250" are numbers.</summary>
    [GeneratedRegex(@"(?<![A-WYZa-wyz=\d.,]|=#)(?<whole>\d{1,3}(?:,\d{3})+|\d+)(?<part>\.\d+)?(?![.,]?\d)(?<percent>%)?", RegexOptions.CultureInvariant)]
    private static partial Regex WrittenNumber();
}
