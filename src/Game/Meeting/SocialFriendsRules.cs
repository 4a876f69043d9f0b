using System.Text;
using System.Text.Json;

namespace Quellor;

/// <summary>Friend codes, who is online, which invitations count, and the words for what didn't work.</summary>
public static class SocialFriendsRules
{
    /// <summary>Stands for the code of a room that still opens; the code follows.</summary>
    public const string PendingCode = "OPENING";

    // Seconds.
    public const double ReadGap = 2, Heartbeat = 240, OnlineFor = 600, MenuGap = 15, MatchGap = 60, InviteGap = 10, InviteLife = 180, InvitePerSender = 15, RenameGap = 60;

    private const int LongestName = 14, LongestStatus = 40, HighestRank = 999;

    private static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web);

    private static readonly int[] RetryAfter = [30, 60, 120, 300];

    /// <param name="failures">In a row.</param>
    public static double RetryDelay(int failures) => RetryAfter[Math.Clamp(failures - 1, 0, RetryAfter.Length - 1)];

    /// <summary>A code as it was typed, in the form NAME#1234; empty when it can't be one.</summary>
    public static string NormalizeCode(string? typed)
    {
        var code = (typed ?? "").Trim().ToUpperInvariant();
        if (code.Length is 0 or > 40) return "";
        var (name, digits) = (code, "");
        var mark = code.LastIndexOf('#');
        if (mark >= 0) (name, digits) = (code[..mark].Trim(), code[(mark + 1)..].Trim());
        else
        {
            var count = code.Length - code.TrimEnd([.. "0123456789"]).Length;
            if (count < 4) return "";
            var apart = count < code.Length && code[^(count + 1)] is ' ' or '-';
            if (apart && count > 6) return "";
            var taken = apart ? count : 4;
            (name, digits) = (code[..^taken].Trim(), code[^taken..]);
        }

        return digits.Length is >= 4 and <= 6 && digits.All(char.IsAsciiDigit) && NamePart(name, strict: true) is { Length: > 0 } clean ? $"{clean}#{digits}" : "";
    }

    /// <summary>The name under which a callsign is known to the service, which adds digits.</summary>
    public static string NameBase(string callsign) => NamePart(callsign, strict: false) is { Length: > 0 } name ? name : GameSettings.DefaultCallsign;

    public static bool NeedsRename(string name, string callsign) => name.Split('#')[0] != NameBase(callsign);

    public static string CallsignOf(string name) => GameSettings.SanitizeCallsign(name.Split('#')[0]) is { Length: > 0 } callsign ? callsign : GameSettings.DefaultCallsign;

    /// <summary>A friend as he is now, by what he has told of himself.</summary>
    public static SocialPerson Person(Friend friend, DateTime now)
    {
        var said = friend.Presence is { } told ? Read<PresenceActivity>(told.Activity) : null;
        var seen = TimeOf(friend.Presence?.At ?? 0).GetValueOrDefault();
        var online = friend.Presence is { Shown: true } && Math.Abs((now - seen).TotalSeconds) <= OnlineFor;
        var callsign = GameSettings.SanitizeCallsign(said?.cs);
        return new SocialPerson(
            friend.Player, callsign.Length > 0 ? callsign : CallsignOf(friend.Name), Math.Clamp(said?.rk ?? 0, 0, HighestRank), online, online && said is { im: true },
            online ? CleanStatus(said?.st) : "", seen);
    }

    /// <param name="seconds">Since 1970. Null for more than anybody means, and for none.</param>
    public static DateTime? TimeOf(long seconds) => seconds is > 0 and < 32_503_680_000 ? DateTimeOffset.FromUnixTimeSeconds(seconds).UtcDateTime : null;

    /// <summary>Those who can be invited first, then the others who are there.</summary>
    public static int Compare(SocialPerson one, SocialPerson other)
    {
        var group = Group(one) - Group(other);
        if (group == 0) group = string.CompareOrdinal(one.Callsign, other.Callsign);
        return group != 0 ? group : string.CompareOrdinal(one.PlayerId, other.PlayerId);

        static int Group(SocialPerson person) => person.CanInvite ? 0 : person.Online ? 1 : 2;
    }

    /// <summary>Capitals and the signs of a status line; nothing else gets near a label.</summary>
    public static string CleanStatus(string? text)
    {
        var clean = new StringBuilder();
        foreach (var letter in (text ?? "").ToUpperInvariant())
        {
            if (clean.Length == LongestStatus) break;
            if (letter is >= 'A' and <= 'Z' or >= '0' and <= '9' or '#' or '-' or '.' or ':' or '·' || letter == ' ' && clean.Length > 0 && clean[^1] != ' ') clean.Append(letter);
        }

        return clean.ToString().Trim();
    }

    /// <summary>Four to sixteen capitals and digits; empty for anything else.</summary>
    public static string CleanJoinCode(string? code) =>
        (code ?? "").Trim().ToUpperInvariant() is { Length: >= 4 and <= 16 } clean && clean.All(static letter => letter is >= 'A' and <= 'Z' or >= '0' and <= '9') ? clean : "";

    /// <summary>Why a friend can't be invited now; empty when he can.</summary>
    /// <param name="sinceLast">Seconds; below 0 for never.</param>
    public static string InviteRefusal(string code, SocialPerson? friend, double sinceLast) =>
        code.Length == 0 ? "NO ROOM CODE"
        : friend is null ? "NOT FRIENDS"
        : !friend.Online ? "FRIEND IS OFFLINE"
        : friend.InMatch ? "FRIEND IS IN A MATCH"
        : sinceLast is >= 0 and < InviteGap ? "WAIT A MOMENT"
        : "";

    /// <summary>Whether the player hears of an invitation from a friend. The code that was promised may follow at once, and each room that opens is another invitation.</summary>
    /// <param name="age">Seconds by true time; 0 where nobody knows it.</param>
    /// <param name="sinceLast">Seconds since his last one; below 0 for never.</param>
    public static bool TakesInvite(string code, double age, string lastCode, double sinceLast) =>
        code.Length > 0 && Math.Abs(age) <= InviteLife
        && (sinceLast < 0 || lastCode == PendingCode && code != PendingCode || (sinceLast >= InvitePerSender && (sinceLast >= InviteLife || code != lastCode || code == PendingCode)));

    public static string Write<T>(T record) => JsonSerializer.Serialize(record, Json);

    /// <summary>Null for what is none.</summary>
    public static T? Read<T>(string text) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(text, Json);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Why something didn't work, in the player's words.</summary>
    public static string Reason(SocialOp op, OnlineError error) => error switch
    {
        OnlineError.NoService or OnlineError.NetworkError or OnlineError.RequestTimedOut => "NO CONNECTION",
        OnlineError.TooOld => JoinRecovery.TooOldLine,
        OnlineError.SignedOut or OnlineError.Forbidden => "NOT SIGNED IN",
        OnlineError.RateLimited => "TRY AGAIN SOON",
        OnlineError.ServiceUnavailable => "SERVER BUSY - TRY AGAIN",
        OnlineError.PlayerNotFound or OnlineError.BadRequest when op == SocialOp.AddByCode => "CODE NOT FOUND",
        OnlineError.PlayerNotFound => "PLAYER NOT FOUND",
        OnlineError.Blocked => "CAN'T ADD THIS PLAYER",
        OnlineError.AlreadyFriends => "ALREADY FRIENDS",
        OnlineError.AlreadySent => "ALREADY SENT",
        OnlineError.AlreadyBlocked => "ALREADY BLOCKED",
        OnlineError.NotFriends => op == SocialOp.Invite ? "NOT FRIENDS" : "ALREADY GONE",
        OnlineError.Yourself => "THAT'S YOUR CODE",
        OnlineError.FriendsFull => "YOUR FRIEND LIST IS FULL",
        OnlineError.TheirFriendsFull => "THEIR FRIEND LIST IS FULL",
        OnlineError.BlocksFull => "BLOCK LIST IS FULL",
        OnlineError.TooManyRequests => "TOO MANY REQUESTS",
        _ => op == SocialOp.Start ? "FRIENDS NOT AVAILABLE" : "SOMETHING WENT WRONG",
    };

    /// <summary>What was wanted is so already.</summary>
    public static bool IsDoneAnyway(SocialOp op, OnlineError error) => (op, error) switch
    {
        (SocialOp.Accept, OnlineError.AlreadyFriends) or (SocialOp.Block, OnlineError.AlreadyBlocked) => true,
        (SocialOp.Decline or SocialOp.Remove, OnlineError.NotFriends or OnlineError.PlayerNotFound) or (SocialOp.Unblock, OnlineError.PlayerNotFound) => true,
        _ => false,
    };

    /// <param name="strict">One letter that no name has spoils it.</param>
    private static string NamePart(string text, bool strict)
    {
        var name = new StringBuilder();
        foreach (var letter in text.ToUpperInvariant())
        {
            if (letter is >= 'A' and <= 'Z' or >= '0' and <= '9') name.Append(letter);
            else if (letter is ' ' or '-' or '.' or '_')
            {
                if (name.Length > 0 && name[^1] != '_') name.Append('_');
            }
            else if (strict) return "";
        }

        var clean = name.ToString().Trim('_');
        return clean.Length <= LongestName ? clean : strict ? "" : clean[..LongestName].Trim('_');
    }
}
