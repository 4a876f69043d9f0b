namespace Quellor.Contract;

/// <summary><c>GET friends</c>: everybody a player has to do with.</summary>
/// <param name="Requests">Who wants to be his friend.</param>
/// <param name="Now">The service's time, in seconds since 1970: friends were seen by its clock, and a player's own may show another time.</param>
/// <param name="IsGone">Friends see him offline. Whichever of his machines is still on says otherwise.</param>
public sealed record Relations(Friend[] Friends, Friend[] Requests, Friend[] Blocked, long Now = 0, bool IsGone = false);

/// <param name="Name">"RAVEN#4821".</param>
/// <param name="Presence">Of friends only, and only once they have told any.</param>
public sealed record Friend(string Player, string Name, Presence? Presence = null);

/// <summary><c>PUT presence</c>.</summary>
/// <param name="Shown">False hides that he is there.</param>
/// <param name="Activity">A record of the game's own, as JSON of 1 KB at most.</param>
/// <param name="At">The last sign of life, in seconds since 1970. The service writes it.</param>
public sealed record Presence(bool Shown, string Activity, long At = 0);

/// <summary><c>POST friends</c>, by one of both: asks somebody, or accepts who has asked.</summary>
public sealed record NewFriend(string? Name, string? Player);

/// <param name="Now">They are friends already, as the other had asked, too.</param>
public sealed record Befriended(bool Now);

/// <summary><c>POST messages</c>, and what arrives of it.</summary>
/// <param name="Player">On the way out who shall read it, on the way in who wrote it.</param>
/// <param name="Text">A record of the game's own, as JSON of 1 KB at most.</param>
public sealed record FriendMessage(string Player, string Text);
