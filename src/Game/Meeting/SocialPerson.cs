namespace Quellor;

/// <summary>A friend, somebody who wants to be one, or somebody who is blocked.</summary>
/// <param name="Rank">0 while he has told none.</param>
/// <param name="LastSeenUtc">The least there is, for never.</param>
public sealed record SocialPerson(string PlayerId, string Callsign, int Rank = 0, bool Online = false, bool InMatch = false, string Status = "", DateTime LastSeenUtc = default)
{
    /// <summary>On his own page, and to others.</summary>
    public string Shown => FindCoopRules.Shown(Callsign, PlayerId);

    public bool CanInvite => Online && !InMatch;
}

/// <summary>What friends see of a player, as it travels.</summary>
/// <param name="cs">Callsign.</param>
/// <param name="rk">Rank.</param>
/// <param name="st">What he does.</param>
/// <param name="im">In a match.</param>
public sealed record PresenceActivity(string cs, int rk, string st, bool im, int v = 1);

/// <summary>A friend's room, as it travels.</summary>
/// <param name="t">"inv".</param>
/// <param name="at">True time in seconds since 1970; 0 when the sender knows none.</param>
public sealed record InviteMessage(string t, string code, string cs, int rk, long at, int v = 1);

/// <summary>An invitation that the player hasn't answered.</summary>
/// <param name="Code">Of the room, or <see cref="SocialFriendsRules.PendingCode"/> while that still opens.</param>
/// <param name="At">In real time.</param>
/// <param name="On">The same by the calendar, which goes on while the machine sleeps.</param>
public sealed record CoopInvite(SocialPerson From, string Code, double At, DateTime On)
{
    public bool IsPending => Code == SocialFriendsRules.PendingCode;
}

/// <summary>What is asked of the friends service, for the words in which it fails.</summary>
public enum SocialOp { Start, AddByCode, AddById, Accept, Decline, Remove, Block, Unblock, Invite }
