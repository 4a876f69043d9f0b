/*
 * Decides who may become somebody's invited friend, when such a friend reaches the goal, and which
 * rewards that opens. The methods work on what the caller hands in: LinkCheck judges a new link,
 * ApplyReport stamps at15 once the goal is reached, MarkCounted turns the stamps into counted
 * flags, and SlotsToGrant compares their number with what was already paid. ListOrder reads the
 * counted flags, so MarkCounted has to run before it. The rest normalises codes and names and
 * turns refusals into text and back.
 */
namespace Quellor.Contract;

/// <summary>
/// Wire is indexed by these numbers, so a member added or moved here needs the same change there.
/// </summary>
public enum InviteRefusal { None, BadCode, Self, DeviceUsed, Already, NotNew, Rate, Offline, NotLinked, NotTester }

/// <summary>An invited friend, as his inviter sees him. Times are Unix milliseconds.</summary>
public sealed class InviteFriend
{
    public string id = "";
    public string name = "";
    public int rank = 1;
    public long seen;
    /// <summary>
    /// When the goal was reached; 0 until then. ApplyReport sets it once, and MarkCounted orders
    /// friends by it.
    /// </summary>
    public long at15;
    public long linked;
    public bool counted;
}

/// <summary>What the rules say to one call about invitations.</summary>
public sealed class InviteResult
{
    public bool ok;
    public InviteRefusal refusal;
    public string code = "";
    public List<InviteFriend> friends = [];
    public int counted;
    public int applied;
    /// <summary>
    /// Slot numbers from 1 to MaxRewards, not hours or tokens.
    /// </summary>
    public List<int> pending = [];
    public bool linked;
    public bool welcomePending;
    public int rank;
    public bool reached;
    public bool tester;
    public long now;
}

/// <summary>Who may be invited, when a friend counts, and what that opens. Pure: state is the callers'.</summary>
public static class InviteRules
{
    public const int MaxRewards = 5, GoalRank = 15, TokenSeconds = 1800, WelcomeHours = 1, DropDays = 30, NewPlayerMaxRank = 10, MinMinutesToGoal = 45, CallsPerHour = 40;
    public const long HourMs = 3_600_000, DayMs = 24 * HourMs;
    public const string CodeChars = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ", ReferrerPrefix = "invite_";
    public const int CodeLength = 6, NameMax = 12;

    /// <summary>
    /// Slot 1 is at index 0. There have to be MaxRewards entries, as Hours checks a slot against
    /// that constant and not against the length.
    /// </summary>
    public static readonly int[] RewardHours = [3, 6, 9, 12, 24];

    private const int HighestRank = 100;

    private static readonly string[] Wire = ["OK", "BAD_CODE", "SELF", "DEVICE_USED", "ALREADY", "NOT_NEW", "RATE", "OFFLINE", "NOT_LINKED", "NOT_TESTER"];

    public static int Hours(int slot) => slot is >= 1 and <= MaxRewards ? RewardHours[slot - 1] : 0;

    /// <summary>
    /// Slot 1 gives 3 * 3600 / 1800 = 6 tokens, slot 5 gives 48, and a slot out of range 0.
    /// </summary>
    public static int Tokens(int slot) => Hours(slot) * 3600 / TokenSeconds;

    public static int WelcomeTokens() => WelcomeHours * 3600 / TokenSeconds;

    public static int TotalHours() => RewardHours.Sum();

    public static bool UnlocksRecruit(int slot) => slot == MaxRewards;

    public static int Clamp(int v, int low, int high) => v < low ? low : Math.Min(v, high);

    /// <summary>Who gave up before the goal drops off the list after a while.</summary>
    public static bool Visible(InviteFriend? friend, long now) => friend is not null && (friend.at15 >= 1 || now - friend.seen < DropDays * DayMs);

    /// <summary>The first five who reached the goal count.</summary>
    /// <param name="gone">How many of them were deleted since.</param>
    public static int MarkCounted(List<InviteFriend>? friends, int gone = 0)
    {
        if (friends is null) return 0;
        foreach (var friend in friends) friend.counted = false;
        // The id settles ties, so that the same friends win at each count. With gone = 2, three
        // places are left, and the result is at most 2 + 3 = 5.
        var first = friends.Where(friend => friend.at15 >= 1).OrderBy(friend => friend.at15).ThenBy(friend => friend.id, StringComparer.Ordinal).Take(MaxRewards - gone).ToList();
        foreach (var friend in first) friend.counted = true;
        return gone + first.Count;
    }

    /// <summary>
    /// Counted friends come in the order in which they got there; then the others, highest rank
    /// first and, at equal rank, the longest linked.
    /// </summary>
    public static List<InviteFriend> ListOrder(List<InviteFriend>? friends, long now)
    {
        var seen = friends?.Where(friend => Visible(friend, now)).ToList() ?? [];
        return
        [
            .. seen.Where(friend => friend.counted).OrderBy(friend => friend.at15).ThenBy(friend => friend.id, StringComparer.Ordinal),
            .. seen.Where(friend => !friend.counted).OrderByDescending(friend => friend.rank).ThenBy(friend => friend.linked),
        ];
    }

    public static List<int> SlotsToGrant(int counted, int applied)
    {
        var paid = Clamp(applied, 0, MaxRewards);
        // With counted 3 and applied 1 it gives slots 2 and 3. When more was paid than counts now,
        // the difference is negative, which Enumerable.Range would refuse; Math.Max makes that an
        // empty list.
        return [.. Enumerable.Range(paid + 1, Math.Max(0, Clamp(counted, 0, MaxRewards) - paid))];
    }

    public static bool CompleteDue(int applied, bool completeSeen) => applied >= MaxRewards && !completeSeen;

    /// <summary>Who came through a friend's link is judged by the rank he had then, not by what he has reached since.</summary>
    public static int GateRank(bool fromStore, int captured, int current) => fromStore && captured > 0 ? Math.Min(captured, HighestRank) : Clamp(current, 1, HighestRank);

    public static bool CanEnterCode(bool linked, int rank) => !linked && rank <= NewPlayerMaxRank;

    public static InviteRefusal LinkCheck(
        string me, string inviter, string inviterDevice, string myDevice, string myInviter, string deviceFriend, IReadOnlyCollection<string>? deviceInviters, int rank)
    {
        if (inviter.Length == 0) return InviteRefusal.BadCode;
        if (inviter == me) return InviteRefusal.Self;
        // Linking again to the same inviter succeeds before the phone and the rank are looked at,
        // so a repeated call still works once the player has outgrown the limit.
        if (myInviter.Length > 0) return myInviter == inviter ? InviteRefusal.None : InviteRefusal.Already;
        // An empty device isn't compared. A phone that lists the inviter counts as his own.
        if (myDevice.Length > 0 && myDevice == inviterDevice || deviceInviters?.Contains(inviter) == true) return InviteRefusal.Self;
        if (deviceFriend.Length > 0 && deviceFriend != me) return InviteRefusal.DeviceUsed;
        return rank <= NewPlayerMaxRank ? InviteRefusal.None : InviteRefusal.NotNew;
    }

    /// <summary>True when it changed anything. Whoever is too quick reaches the goal with a later report.</summary>
    public static bool ApplyReport(InviteFriend? friend, int reported, long now, bool tester)
    {
        if (friend is null) return false;
        var changed = false;
        // The rank can rise but not fall, and a report of 250 counts as 100.
        if (Clamp(reported, 1, HighestRank) is var rank && rank > friend.rank) (friend.rank, changed) = (rank, true);
        if (friend.seen < now) (friend.seen, changed) = (now, true);
        // A stamp once set stays. Whoever reports rank 15 after 30 minutes has the rank kept but
        // gets no stamp; a report at 45 minutes or later sets it, even with a lower rank.
        if (friend.at15 != 0 || friend.rank < GoalRank || !tester && now - friend.linked < MinMinutesToGoal * 60_000L) return changed;
        friend.at15 = now;
        return true;
    }

    public static bool RateOk(ref long start, ref int calls, long now)
    {
        // In one window 40 calls pass, and the 41st is refused without being counted. A clock that
        // was set back opens a new window, as the old start would lie in the future.
        if (now < start || now - start >= HourMs) (start, calls) = (now, 0);
        else if (calls >= CallsPerHour) return false;
        calls++;
        return true;
    }

    /// <summary>
    /// "ab2-3cd" becomes "AB23CD". A wrong length, or a character outside CodeChars such as O or 0,
    /// gives an empty string.
    /// </summary>
    public static string NormaliseCode(string? typed)
    {
        var code = string.Concat((typed ?? "").Select(char.ToUpperInvariant).Where(letter => letter is not (' ' or '-' or '_')));
        return code.Length == CodeLength && code.All(CodeChars.Contains) ? code : "";
    }

    /// <summary>What a phone's store says of the link through which the game was installed. Empty without a friend's code in it.</summary>
    public static string CodeFromReferrer(string? referrer)
    {
        var text = referrer ?? "";
        // Takes off up to two layers of escaping, and stops early when no percent sign is left.
        for (var i = 0; i < 2 && text.Contains('%'); i++) text = Uri.UnescapeDataString(text);
        // A piece without "=" is kept whole, as IndexOf gives -1 and the slice then starts at 0.
        // "a=1&b=invite_ab23cd" gives "AB23CD"; a malformed code is passed over for the next
        // piece.
        return text.Split('&', '?', ';').Select(static piece => piece[(piece.IndexOf('=') + 1)..].Trim())
            .Where(static piece => piece.StartsWith(ReferrerPrefix, StringComparison.OrdinalIgnoreCase))
            .Select(static piece => NormaliseCode(piece[ReferrerPrefix.Length..])).FirstOrDefault(static code => code.Length > 0) ?? "";
    }

    /// <summary>
    /// A draw of 0.5 picks index 16 of 32, a J. The clamp keeps even 1.0 inside the string. Whether
    /// the code is taken already is for the caller to check.
    /// </summary>
    public static string MakeCode(Func<double> random) =>
        string.Concat(Enumerable.Range(0, CodeLength).Select(_ => CodeChars[Clamp((int)(random() * CodeChars.Length), 0, CodeChars.Length - 1)]));

    public static string CleanName(string? text) =>
        string.Concat((text ?? "").Select(char.ToUpperInvariant).Where(letter => letter is >= 'A' and <= 'Z' or >= '0' and <= '9' or '-' or '.' or '_').Take(NameMax)) is { Length: > 0 } name
            ? name
            : "SOLDIER";

    public static string RefusalCode(InviteRefusal refusal) => refusal is > InviteRefusal.None and <= InviteRefusal.NotTester ? Wire[(int)refusal] : Wire[0];

    /// <summary>
    /// Unknown text becomes Offline, while empty text means no refusal.
    /// </summary>
    public static InviteRefusal ParseRefusal(string? text) => (text ?? "").ToUpperInvariant() switch
    {
        "" or "OK" or "NONE" => InviteRefusal.None,
        var code => Array.IndexOf(Wire, code) is > 0 and var index ? (InviteRefusal)index : InviteRefusal.Offline,
    };
}
