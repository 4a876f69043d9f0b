using System.Globalization;

namespace Quellor;

/// <summary>How lines for diagnosis are written: an event, then its facts in a fixed order. No code, ticket or address ever stands in one.</summary>
public static class NetDiag
{
    public const string Tag = "[NetSession] QUELLOR_NETDIAG ";

    private const int LongestText = 100;

    public static string Flag(bool on) => on ? "1" : "0";

    /// <summary>Free text: on one line, without quotes of its own, and not too long.</summary>
    public static string Quote(string? text)
    {
        if (string.IsNullOrEmpty(text)) return "-";
        text = text.Replace('\n', ' ').Replace('\r', ' ').Replace('"', '\'');
        return $"\"{(text.Length > LongestText ? text[..LongestText] : text)}\"";
    }

    public static string Seconds(double seconds) => seconds.ToString("0.0", CultureInfo.InvariantCulture);
}
