using System.Text.RegularExpressions;

namespace Quellor.Engine;

/// <summary>How the log writes: nothing that tells who or where anybody is, and the same fault only as often as it helps.</summary>
public static partial class CrashReportRules
{
    /// <summary>A fault is told so often; then only now and then, with its count.</summary>
    public const int RepeatsLogged = 3;

    private const int LongestHead = 160, ShortestWord = 3;

    /// <summary>The text before the first line break.</summary>
    public static string FirstLine(string text) => text.AsSpan().IndexOfAny('\r', '\n') is >= 0 and var end ? text[..end].Trim() : text.Trim();

    /// <summary>Alike for faults that differ only in their numbers.</summary>
    public static string Signature(string text)
    {
        var lines = text.Split('\n', 3, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        return string.Join('|', lines.Take(2).Select(static line => Digits().Replace(line.Length > LongestHead ? line[..LongestHead] : line, "#")));
    }

    /// <summary>Takes out whatever is known as an address or a token by its form.</summary>
    /// <param name="words">Finds what only this player's game knows: see <see cref="Finder"/>.</param>
    public static string Scrub(string text, Regex? words = null)
    {
        text = Email().Replace(text, "<email>");
        text = WebHost().Replace(text, "$1<address>");
        text = Token().Replace(text, "<token>");
        text = Ipv4().Replace(text, "<address>");
        text = Ipv6().Replace(text, "<address>");
        text = UserFolder().Replace(text, "$1<user>");
        return words?.Replace(text, "<private>") ?? text;
    }

    /// <summary>
    /// Finds whole words, however they are written; null without any. Very short ones are left alone, as they stand in every text.
    /// Of two that begin alike it finds the longer one: nothing of a name stays behind.
    /// </summary>
    public static Regex? Finder(IEnumerable<string> words)
    {
        string[] all = [.. words.Select(static word => word.Trim()).Where(static word => word.Length >= ShortestWord).Distinct().OrderByDescending(static word => word.Length).Select(Regex.Escape)];
        return all.Length == 0 ? null : new Regex($@"(?<!\w)(?:{string.Join('|', all)})(?!\w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
    }

    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();

    [GeneratedRegex(@"[A-Za-z0-9._%+-]+@[A-Za-z0-9.-]+\.[A-Za-z]{2,}")]
    private static partial Regex Email();

    [GeneratedRegex(@"(\b[a-z]+://)[^\s/""')]+", RegexOptions.IgnoreCase)]
    private static partial Regex WebHost();

    /// <summary>Long hexadecimal numbers name players, and let them in.</summary>
    [GeneratedRegex(@"\b(?=[a-f]*\d)[0-9a-f]{16,}(?:\.[0-9a-f]+)*\b", RegexOptions.IgnoreCase)]
    private static partial Regex Token();

    [GeneratedRegex(@"(?<![\d.])\d{1,3}(?:\.\d{1,3}){3}(?![\d.]*\d)")]
    private static partial Regex Ipv4();

    /// <summary>Named after somebody. The player's own isn't always written as the system tells it, and the game may lie in another's.</summary>
    [GeneratedRegex(@"((?:\b[a-z]:[\\/]+|/)(?:users|home)[\\/]+)(?:[^\\/\s""']+(?: [^\\/\s""']+)*(?=\\)|[^\\/\s""']+)", RegexOptions.IgnoreCase)]
    private static partial Regex UserFolder();

    /// <summary>Written out, or shortened with "::". A time of day has fewer colons.</summary>
    [GeneratedRegex(@"(?<![\w:])(?:(?:[0-9a-f]{1,4}:){3,7}[0-9a-f]{1,4}|(?:[0-9a-f]{1,4}(?::[0-9a-f]{1,4})*)?::(?:[0-9a-f]{1,4}(?::[0-9a-f]{1,4})*)?)(?![\w:])", RegexOptions.IgnoreCase)]
    private static partial Regex Ipv6();
}
