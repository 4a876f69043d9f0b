using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Quellor.Engine;

namespace Quellor.Service;

/// <summary>What the service has signed, any of its machines believes without asking: players' tokens and tickets for the relay.</summary>
public sealed class Tickets(byte[] key, ServiceClock clock)
{
    public static readonly TimeSpan TokenLife = TimeSpan.FromHours(1), RelayLife = TimeSpan.FromHours(24);

    private const int Seal = 16, Signed = RelayWire.TicketLength - Seal;

    public string Token(string player)
    {
        var text = $"{player}.{Ends(TokenLife)}";
        return $"{text}.{Convert.ToHexStringLower(Sign(Encoding.ASCII.GetBytes(text)))}";
    }

    /// <summary>Whose token this is; null when it is false or too old.</summary>
    public string? Player(string? token)
    {
        if (token is not { Length: > 0 and < 200 } || token.LastIndexOf('.') is var end && end < 1) return null;
        var text = token[..end];
        var right = Convert.ToHexStringLower(Sign(Encoding.ASCII.GetBytes(text)));
        if (!CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(right), Encoding.ASCII.GetBytes(token[(end + 1)..]))) return null;
        return text.Split('.') is [var player, var ends] && uint.Parse(ends, CultureInfo.InvariantCulture) > Now ? player : null;
    }

    /// <summary>Relay number, slot, end of life; then the seal.</summary>
    public byte[] Relay(ulong relay, byte slot)
    {
        var ticket = new byte[RelayWire.TicketLength];
        BinaryPrimitives.WriteUInt64LittleEndian(ticket, relay);
        ticket[8] = slot;
        BinaryPrimitives.WriteUInt32LittleEndian(ticket.AsSpan(9), Ends(RelayLife));
        Sign(ticket.AsSpan(0, Signed)).CopyTo(ticket, Signed);
        return ticket;
    }

    /// <returns>False for one that isn't the service's.</returns>
    public bool Relay(ReadOnlySpan<byte> ticket, out ulong relay, out byte slot, out bool isOld)
    {
        (relay, slot, isOld) = (BinaryPrimitives.ReadUInt64LittleEndian(ticket), ticket[8], BinaryPrimitives.ReadUInt32LittleEndian(ticket[9..]) <= Now);
        return CryptographicOperations.FixedTimeEquals(Sign(ticket[..Signed]), ticket[Signed..]);
    }

    private long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    private uint Ends(TimeSpan life) => (uint)(Now + (long)life.TotalSeconds);

    private byte[] Sign(ReadOnlySpan<byte> said) => HMACSHA256.HashData(key, said)[..Seal];
}
