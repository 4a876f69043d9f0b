namespace Quellor.Contract;

/// <summary>
/// Each call says which of the relay's customs the game knows. Who knows too few gets no room, as nobody could reach him there; all else is open to him.
/// </summary>
public static class RelayCustoms
{
    public const string Header = "Quellor-Relay";

    /// <summary>It shows the relay the key that it was told. Games that say nothing don't.</summary>
    public const int ShowsKey = 2;
}

/// <summary><c>GET regions</c>.</summary>
/// <param name="Address">Where its relay listens, like "198.51.100.7:7781".</param>
public sealed record Region(string Id, string Description, string Address);

/// <summary><c>POST relays</c>: a place for a host. No region is the service's choice.</summary>
public sealed record NewRelay(string? Region);

/// <summary>
/// A place at the relay, for a host or (<c>POST relays/{code}</c>) for one more partner of his: all that a link needs. Sealed with the key, what
/// travels is known to the players of the match only.
/// </summary>
/// <param name="Code">Leads partners to the host.</param>
/// <param name="Slot">0 is the host.</param>
/// <param name="Key">See <see cref="RelayKeys"/>: the host's own opens every slot's.</param>
/// <param name="Word">Partners: shows the host who they are. Empty for the host.</param>
public sealed record RelayPlace(string Code, string Region, string Address, byte[] Ticket, byte Slot, byte[] Key, string Word = "")
{
    private const int LongestTicket = 63, KeyLength = 32;

    /// <summary>A link can be made of it. Whoever answers as a service may say anything.</summary>
    public bool IsSound => Ticket.Length <= LongestTicket && Key.Length == KeyLength;
}

/// <summary>Told to the host before the partner gets his place: who holds a slot. The partner's own word isn't asked.</summary>
public sealed record RelayPartner(string Code, byte Slot, string Player);
