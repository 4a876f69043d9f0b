using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Quellor.Engine;

/// <summary>
/// Leads datagrams through a relay, sealed from one end to the other. Each slot has an address of its own (192.0.2.1, port 1000 + slot), so that whoever
/// returns never meets his old link, and a key of its own, so that nobody speaks as another. A packet counts once.
/// </summary>
internal sealed class RelayLayer(IPEndPoint relay, byte[] ticket, byte ownSlot, Func<byte, byte[]> keyOf) : PacketLayerBase(RelayWire.Header + CountLength + SealLength)
{
    private const int CountLength = 8, SealLength = 16, FirstPort = 1000;

    private readonly Partner?[] _partners = new Partner?[256];
    private readonly byte[] _nonce = new byte[12];

    /// <summary>Whoever starts again goes on above all that he has ever sent.</summary>
    private long _count = DateTime.UtcNow.Ticks;

    private uint _key, _shown;
    private int _refusals;
    private bool _hasAsked;

    /// <summary>Anybody can send refusals in the relay's name, so one counts for each question, but nobody can keep its answers away.</summary>
    public bool IsRefused => _refusals >= 4;

    public long AnsweredAt { get; private set; }

    public IPEndPoint Relay { get; set; } = relay;

    /// <summary>The relay sends nothing to this address before it has heard the key from it that it has told it.</summary>
    public bool OwesKey => _key != _shown;

    public static IPEndPoint AddressOf(byte slot) => new(IPAddress.Parse("192.0.2.1"), FirstPort + slot);

    public static byte SlotOf(IPEndPoint address) => (byte)(address.Port - FirstPort);

    /// <summary>Sends the ticket from the match's own socket, as home routers open the door only for that one.</summary>
    public void Bind(LiteNetManager net) => net.SendUnconnectedMessage(new byte[RelayWire.ControlLength], Relay);

    public override void ProcessOutBoundPacket(ref IPEndPoint to, ref byte[] data, ref int offset, ref int length)
    {
        if (to.Equals(Relay))
        {
            Array.Clear(data, offset, length);
            length = RelayWire.ControlLength;
            data[offset] = RelayWire.Bind;
            ticket.CopyTo(data, offset + 1);
            _hasAsked = true;
            _shown = _key;
            BinaryPrimitives.WriteUInt32LittleEndian(data.AsSpan(offset + RelayWire.KeyAt), _shown);
            return;
        }

        var slot = SlotOf(to);
        const int BodyAt = RelayWire.Header + CountLength;
        Buffer.BlockCopy(data, offset, data, offset + BodyAt, length);
        var packet = data.AsSpan(offset, BodyAt + length + SealLength);
        packet[0] = RelayWire.Data;
        packet[1] = slot;
        BinaryPrimitives.WriteUInt32LittleEndian(packet[2..], _key);
        BinaryPrimitives.WriteInt64LittleEndian(packet[RelayWire.Header..], ++_count);
        var body = packet.Slice(BodyAt, length);
        Find(slot).Seal.Encrypt(Nonce(ownSlot, slot, packet.Slice(RelayWire.Header, CountLength)), body, body, packet[^SealLength..]);
        length = packet.Length;
        to = Relay;
    }

    /// <summary>What isn't for the match gets a length of 0.</summary>
    public override void ProcessInboundPacket(ref IPEndPoint from, ref byte[] data, ref int length)
    {
        var packet = data.AsSpan(0, length);
        length = 0;
        if (!from.Equals(Relay) || packet.Length < 1) return;
        switch (packet[0])
        {
            case RelayWire.Bound when packet.Length == 6:
                _key = BinaryPrimitives.ReadUInt32LittleEndian(packet[1..]);
                AnsweredAt = Environment.TickCount64;
                _refusals = 0;
                return;

            case RelayWire.Refused when _hasAsked:
                _hasAsked = false;
                _refusals++;
                return;

            case RelayWire.Data when packet.Length > RelayWire.Header + CountLength + SealLength && (packet[1] == 0) != (ownSlot == 0):
                length = Open(packet, data, out var partner);
                if (length > 0) from = partner.Address;
                return;
        }
    }

    private int Open(Span<byte> packet, byte[] data, out Partner partner)
    {
        const int BodyAt = RelayWire.Header + CountLength;
        partner = Find(packet[1]);
        var counted = packet.Slice(RelayWire.Header, CountLength);
        var count = BinaryPrimitives.ReadInt64LittleEndian(counted);
        if (partner.Seen.Has(count)) return 0;
        var body = packet[BodyAt..^SealLength];
        try
        {
            partner.Seal.Decrypt(Nonce(packet[1], ownSlot, counted), body, packet[^SealLength..], body);
        }
        catch (CryptographicException)
        {
            return 0;
        }

        partner.Seen.Add(count);
        Buffer.BlockCopy(data, BodyAt, data, 0, body.Length);
        return body.Length;
    }

    private Partner Find(byte slot) => _partners[slot] ??= new Partner(AddressOf(slot), new AesGcm(keyOf(slot), SealLength));

    private byte[] Nonce(byte from, byte to, ReadOnlySpan<byte> count)
    {
        (_nonce[0], _nonce[1]) = (from, to);
        count.CopyTo(_nonce.AsSpan(4));
        return _nonce;
    }

    private sealed record Partner(IPEndPoint Address, AesGcm Seal)
    {
        public SeenCounts Seen { get; } = new();
    }
}
