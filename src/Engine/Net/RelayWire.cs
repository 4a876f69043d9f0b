namespace Quellor.Engine;

/// <summary>
/// Datagrams between games and a relay. The first byte says what one is, and no answer is longer than its question. The relay compiles this same file.
/// </summary>
internal static class RelayWire
{
    /// <summary>Its number (1), then whether this is the answer (1). Padded to <see cref="ControlLength"/>, sent back with that mark only.</summary>
    public const byte Ping = 1;

    /// <summary>A ticket, then the key that <see cref="Bound"/> has told this address (4; 0 at first). Padded to <see cref="ControlLength"/>.</summary>
    public const byte Bind = 2;

    /// <summary>The sender's link key (4), which counts once he has shown it, and for how many seconds the other end hasn't been heard (1; 255: long ago or never).</summary>
    public const byte Bound = 3;

    /// <summary>The ticket is false or too old.</summary>
    public const byte Refused = 4;

    /// <summary>The other end's slot (1), the sender's link key (4), then a sealed packet.</summary>
    public const byte Data = 5;

    /// <summary>Is a service there? Padded to <see cref="ControlLength"/>; answered with <see cref="Here"/>.</summary>
    public const byte Find = 6;

    /// <summary>The port (2) on which the service answers calls.</summary>
    public const byte Here = 7;

    /// <summary>Windows reports that an earlier receiver has gone as a fault of the next read, unless a socket is told not to.</summary>
    public const int ReportVanished = unchecked((int)0x9800000C);

    public const int TicketLength = 29, KeyAt = 1 + TicketLength, ControlLength = 64, Header = 6;
}
