using System.Text.Json.Serialization;

namespace Quellor.Contract;

/// <summary>Why the online service didn't do what was asked. The names travel, as <c>{"error":"LobbyFull"}</c>; the numbers don't.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<OnlineError>))]
public enum OnlineError
{
    /// <summary>No answer came in time. It stands first, as no answer at all is all zeros.</summary>
    RequestTimedOut,

    /// <summary>It was done.</summary>
    None,

    /// <summary>There is no service to ask: this game knows none.</summary>
    NoService,

    /// <summary>The service can't be reached.</summary>
    NetworkError,

    // Any call
    SignedOut,
    RateLimited,

    /// <summary>The service no longer understands a game as old as this.</summary>
    TooOld,
    Forbidden,
    BadRequest,

    /// <summary>The service has trouble of its own; the next try may succeed.</summary>
    ServiceUnavailable,

    // Accounts
    /// <summary>The identity belongs to another player already.</summary>
    AlreadyLinked,

    /// <summary>Nobody has this id, name or code, or he isn't where he was looked for.</summary>
    PlayerNotFound,

    // Rooms and relay
    LobbyNotFound,
    LobbyFull,
    LobbyLocked,

    /// <summary>The host's place at the relay is given up: nobody gets to him that way any more.</summary>
    RelayGone,

    /// <summary>The service answers, and nothing comes back from its relay: that port is closed. Only games find this out.</summary>
    RelayClosed,

    // Friends
    Blocked,
    AlreadyFriends,
    AlreadySent,
    AlreadyBlocked,
    NotFriends,
    Yourself,
    FriendsFull,
    TheirFriendsFull,
    BlocksFull,
    TooManyRequests,

    // Saves
    /// <summary>Somebody has written since: the lock is no longer the one that was read.</summary>
    Conflict,
}

/// <summary>What comes back when something wasn't done.</summary>
public sealed record Refusal(OnlineError Error);
