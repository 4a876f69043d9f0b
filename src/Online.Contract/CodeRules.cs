using System.Globalization;

namespace Quellor.Contract;

public enum CodeResult { Ok, Used, Expired, Wrong, Locked, NotSignedIn, NoInternet, TryLater }

/// <summary>Hours of more experience that a code has brought, and that the player's game hasn't confirmed yet.</summary>
public sealed class CodeGrant
{
    public string id = "";
    public int hours;
    public GiftHolder holder = new();
}

/// <summary>What the rules say to one call about gift codes.</summary>
public sealed class CodeReply
{
    public bool ok;
    public CodeResult result = CodeResult.NoInternet;
    public string id = "";
    public int hours;
    public List<CodeGrant> owed = [];
    public long lockedMs;
}

/// <summary>Gift codes: what one looks like, when each is good, and what it brings. A new one starts each week, and two are good at a time.</summary>
public static class CodeRules
{
    public const string CodeChars = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ", Prefix = "KTR", KeypadChars = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    public const int CodeLength = 9, RewardHours = 6, CodeCount = 50, WeekDays = 7, ValidDays = 14;
    /// <summary>Whatever a service says.</summary>
    public const int MostHours = 120;

    public const int WrongLimit = 5, LockMinutes = 60, WrongForgetHours = 24, CallsPerHour = 30, TokenSeconds = 1800;
    public const long HourMs = 3_600_000, DayMs = 24 * HourMs;
    public const string FirstStartUtc = "2026-11-04T18:30:00Z";

    private const int LongestTyped = 40;

    public static readonly long FirstStartMs = DateTimeOffset.Parse(FirstStartUtc, CultureInfo.InvariantCulture).ToUnixTimeMilliseconds();

    private static readonly (CodeResult Result, string Name)[] Reasons =
    [
        (CodeResult.Ok, "OK"), (CodeResult.Used, "USED"), (CodeResult.Expired, "EXPIRED"), (CodeResult.Wrong, "WRONG"), (CodeResult.Locked, "LOCKED"),
        (CodeResult.NotSignedIn, "NOT_SIGNED_IN"), (CodeResult.TryLater, "BUSY"), (CodeResult.TryLater, "RATE"), (CodeResult.TryLater, "NOT_READY"),
    ];

    /// <summary>As typed, without what people put between letters. The look-alike of the prefix is taken for it.</summary>
    public static string Clean(string? typed)
    {
        if (string.IsNullOrEmpty(typed) || typed.Length > LongestTyped) return "";
        var clean = string.Concat(typed.ToUpperInvariant().Where(letter => letter is not (' ' or '-' or '.' or '_')));
        return clean.StartsWith("K7R", StringComparison.Ordinal) ? Prefix + clean[3..] : clean;
    }

    /// <summary>The code, or nothing when the text can't be one.</summary>
    public static string Normalise(string? typed) =>
        Clean(typed) is { Length: CodeLength } code && code.StartsWith(Prefix, StringComparison.Ordinal) && code.Skip(Prefix.Length).All(CodeChars.Contains) ? code : "";

    public static bool LooksLikePromo(string? typed) => Clean(typed).Length == CodeLength;

    public static string CodeId(int n) => "W" + n.ToString("00", CultureInfo.InvariantCulture);

    public static int Tokens(int hours) => hours < 1 ? 0 : hours * 3600 / TokenSeconds;

    public static CodeResult ParseReason(string? reason) =>
        Array.Find(Reasons, each => each.Name == reason) is { Name: not null } known ? known.Result : CodeResult.NoInternet;

    public static string ReasonName(CodeResult result) => Array.Find(Reasons, each => each.Result == result).Name ?? "OFFLINE";
}
