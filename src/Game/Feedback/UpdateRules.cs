using System.Globalization;
using System.Text.Json;

namespace Quellor;

/// <summary>What whoever publishes the game or runs a service says to games: which versions there are, and where people find help. Nothing in it can make the game open anything but a web page or a mail.</summary>
/// <param name="report">The address for complaints.</param>
/// <param name="rules">A page about how people treat each other here.</param>
/// <param name="help">A page for questions.</param>
/// <param name="privacy">A page that says what is kept there, and for how long.</param>
public sealed record VersionInfo(string? latest = null, int latestCode = 0, int minCode = 0, string?[]? notes = null, string? report = null, string? rules = null, string? help = null, string? privacy = null)
{
    private const int MaxNotes = 5, MaxNoteChars = 60;

    public static readonly VersionInfo None = new();

    public string Mail => report is { Length: > 0 and < 100 } mail && mail.Split('@') is [{ Length: > 0 }, { Length: > 0 }] && mail.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '@' or '.' or '-' or '_' or '+') ? mail : "";

    public string Rules => Page(rules);

    public string Help => Page(help);

    public string Privacy => Page(privacy);

    /// <summary>What is new, short enough to be read at a glance.</summary>
    public string[] Notes => [.. (notes ?? []).Select(static note => Clean(note ?? "")).Where(static note => note.Length > 0).Take(MaxNotes)];

    /// <summary>Tells one offer from another.</summary>
    public string Key => string.Create(CultureInfo.InvariantCulture, $"{UpdateRules.Label(latest)}#{latestCode}");

    /// <summary>Line by line: a slip in one of them leaves the others as they are.</summary>
    /// <returns>Null for what can't be read at all.</returns>
    public static VersionInfo? Read(string text)
    {
        if (SocialFriendsRules.Read<Dictionary<string, JsonElement>>(text) is not { } said) return null;
        return new VersionInfo(Of<string>("latest"), Of<int>("latestCode"), Of<int>("minCode"), Of<string?[]>("notes"), Of<string>("report"), Of<string>("rules"), Of<string>("help"), Of<string>("privacy"));

        T? Of<T>(string name)
        {
            try
            {
                return said.Keys.FirstOrDefault(key => key.Equals(name, StringComparison.OrdinalIgnoreCase)) is { } found ? said[found].Deserialize<T>(JsonSerializerOptions.Web) : default;
            }
            catch (JsonException)
            {
                return default;
            }
        }
    }

    private static string Page(string? address) => Uri.TryCreate(address, UriKind.Absolute, out var page) && page.Scheme == Uri.UriSchemeHttps ? page.AbsoluteUri : "";

    private static string Clean(string note)
    {
        note = new string([.. note.Select(static letter => char.IsControl(letter) ? ' ' : letter).Where(static letter => letter is not ('<' or '>'))]).Trim().ToUpperInvariant();
        return note.Length <= MaxNoteChars ? note : $"{note[..(MaxNoteChars - 3)].TrimEnd()}...";
    }
}

/// <summary>Whether a version is newer, and whether to speak of it.</summary>
public static class UpdateRules
{
    private const int LongestLabel = 16;

    /// <summary>What this version has brought.</summary>
    public static readonly string[] CurrentNotes =
        ["QUICK MATCH: FIND A CO-OP PARTNER IN ONE TAP", "FRIENDS: ADD, INVITE AND SEE WHO IS ONLINE", "BUG FIXES AND SMOOTHER PLAY"];

    public enum WhatsNew { Nothing, Record, Show }

    /// <summary>The number of a version: 1.2.3 is 10203.</summary>
    public static int CodeOf(string version)
    {
        var parts = version.TrimStart('v', 'V').Split('.').Select(static part => int.TryParse(part, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? Math.Min(number, 99) : 0).Concat([0, 0, 0]).Take(3).ToArray();
        return (parts[0] * 100 + parts[1]) * 100 + parts[2];
    }

    public static string Label(string? version)
    {
        var plain = string.Concat((version ?? "").Where(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '-').Take(LongestLabel)).TrimStart('v', 'V');
        return plain.Length == 0 ? "" : $"v{plain}";
    }

    /// <summary>Whoever says so no longer understands this game.</summary>
    public static bool MustUpdate(VersionInfo said, int running) => running < said.minCode;

    /// <summary>Of the newest version; a number counts more than a name.</summary>
    public static int CodeOf(VersionInfo said) => said.latestCode > 0 ? said.latestCode : CodeOf(said.latest ?? "");

    public static bool IsNewer(VersionInfo said, int running) => running < CodeOf(said);

    /// <summary>Whoever starts for the first time finds everything new; so does, in a way, who went back to an older version.</summary>
    /// <param name="seen">The version whose news he has seen; 0 for none.</param>
    public static WhatsNew DecideWhatsNew(int seen, int running) => seen == running ? WhatsNew.Nothing : seen > 0 && seen < running ? WhatsNew.Show : WhatsNew.Record;
}
