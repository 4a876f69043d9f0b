namespace Quellor;

/// <summary>What a player does, by the letter that stands on his card.</summary>
public enum PresenceStatus { Menu = 'M', Hosting = 'H', QuickRoom = 'Q', Full = 'F', InMatch = 'X', Unknown = '?' }

/// <summary>What became of asking somebody to join him.</summary>
public enum AskOutcome { Accepted, Declined, NoAnswer, Offline, Full, Version, Busy, NoHost, Failed, Cancelled }

/// <summary>Whether somebody may be asked, or why not.</summary>
public enum AskState { Free, InMatch, Full, CannotHost, JustAsked, OtherVersion, Own, Blocked }

/// <summary>What this player's card is to say.</summary>
/// <param name="RoomCode">Of an open quick room, else empty.</param>
/// <param name="Checkpoint">The wave behind which his room begins; 0 for wave 1.</param>
public readonly record struct PresenceCard(
    PresenceStatus Status, string Callsign, int Rank, string MapId, string RoomCode = "", int Checkpoint = 0, int Wave = 0, bool CanHost = false, bool Coop = false)
{
    public bool SameButWave(in PresenceCard other) => this with { Wave = 0 } == other with { Wave = 0 };
}

/// <summary>Somebody else's card, as it was read.</summary>
/// <param name="LobbyId">Of the room that is the card.</param>
public sealed record PresenceEntry(string LobbyId, string PlayerId, bool Hidden, string Version, PresenceCard Card)
{
    public string Callsign => Card.Callsign;

    public PresenceStatus Status => Card.Status;

    public string RoomCode => Card.RoomCode;

    public int Checkpoint => Card.Checkpoint;
}

/// <summary>Somebody wants to play with this player, and waits for an answer.</summary>
/// <param name="SeenAt">In real time.</param>
public sealed record JoinRequest(string PlayerId, string Callsign, int Rank, double SeenAt)
{
    /// <summary>The player has been asked.</summary>
    public bool Shown { get; set; }
}
