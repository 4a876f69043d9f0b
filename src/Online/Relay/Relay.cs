using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Quellor.Engine;

namespace Quellor.Service;

/// <summary>
/// Carries datagrams between a host (slot 0) and his partners, and knows of them only what their tickets say: after a restart the next
/// <see cref="RelayWire.Bind"/> of each, at most a few seconds later, puts everything back. A further region is this relay elsewhere.
/// </summary>
public sealed class Relay(Tickets tickets, ServiceSettings settings) : IHostedService, IDisposable
{
    /// <summary>Milliseconds after which a silent link is forgotten.</summary>
    private const long Silence = 60_000;

    /// <summary>A match sends some 100 packets a second. Whoever sends far more than one ever could is no match.</summary>
    private const int MostPerSecond = 1000, MostLinks = 20_000;

    /// <summary>Links from one address. Whole towns share some, but nobody who collects tickets fills the relay alone.</summary>
    private const int MostFromOne = 1000;

    /// <summary>False keys of one slot in a second.</summary>
    private const int MostGuesses = 10;

    private const long Never = long.MinValue / 2;

    private readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    private readonly byte[] _secret = RandomNumberGenerator.GetBytes(32);
    private readonly Dictionary<(uint Key, ulong Address), Link> _byKey = [];
    private readonly Dictionary<(ulong Relay, byte Slot), Link> _bySlot = [];
    private readonly Dictionary<ulong, Party> _parties = [];
    private readonly Dictionary<uint, int> _byOrigin = [];
    private readonly Dictionary<(ulong Relay, byte Slot), int> _guesses = [];
    private long _tidiedAt;

    public Task StartAsync(CancellationToken stop)
    {
        _socket.ReceiveBufferSize = _socket.SendBufferSize = 4 << 20;
        if (OperatingSystem.IsWindows()) _socket.IOControl(RelayWire.ReportVanished, [0, 0, 0, 0], null);
        _socket.Bind(new IPEndPoint(settings.MatchesAt, settings.RelayPortInUse));
        new Thread(Run) { IsBackground = true, Name = "Relay" }.Start();
        return Task.CompletedTask;
    }

    public Task StopAsync(CancellationToken stop)
    {
        _socket.Close();
        return Task.CompletedTask;
    }

    public void Dispose() => _socket.Dispose();

    private void Run()
    {
        var from = new SocketAddress(AddressFamily.InterNetwork);
        var buffer = new byte[2048];
        while (true)
        {
            try
            {
                var length = _socket.ReceiveFrom(buffer, SocketFlags.None, from);
                if (length > 0) Take(buffer.AsSpan(0, length), from);
            }
            catch (ObjectDisposedException)
            {
                return;
            }
            catch (SocketException fault) when (fault.SocketErrorCode is not (SocketError.Interrupted or SocketError.OperationAborted or SocketError.NotSocket))
            {
                // One receiver that can't be reached is no reason to leave the others.
            }
            catch (SocketException)
            {
                return;
            }
        }
    }

    private void Take(Span<byte> packet, SocketAddress from)
    {
        switch (packet[0])
        {
            case RelayWire.Data when packet.Length > RelayWire.Header:
                Forward(packet, from);
                return;

            // An answer needs none: with a forged sender, two relays would go on for ever.
            case RelayWire.Ping when packet.Length == RelayWire.ControlLength && packet[2] == 0:
                packet[2] = 1;
                _socket.SendTo(packet, SocketFlags.None, from);
                return;

            // A game that finds the service in this way would ask it without its proxy.
            case RelayWire.Find when packet.Length == RelayWire.ControlLength && !settings.Plain:
                packet[0] = RelayWire.Here;
                BinaryPrimitives.WriteUInt16LittleEndian(packet[1..], (ushort)settings.Port);
                _socket.SendTo(packet[..3], SocketFlags.None, from);
                return;

            case RelayWire.Bind when packet.Length == RelayWire.ControlLength:
                Bind(packet, from);
                return;
        }
    }

    /// <summary>Partners reach the host only, and nobody speaks through another's link.</summary>
    private void Forward(Span<byte> packet, SocketAddress from)
    {
        if (!_byKey.TryGetValue((BinaryPrimitives.ReadUInt32LittleEndian(packet[2..]), NumberOf(from)), out var sender)) return;
        var slot = packet[1];
        if ((sender.Slot == 0) == (slot == 0) || !_bySlot.TryGetValue((sender.Relay, slot), out var receiver) || !sender.MaySend()) return;
        packet[1] = sender.Slot;
        _socket.SendTo(packet, SocketFlags.None, receiver.Address);
    }

    /// <summary>
    /// Anybody can write another's address on a datagram. So each address is told a key of its own, and only one that has shown it hears anything more than that.
    /// Until then nothing is remembered of it.
    /// </summary>
    private void Bind(Span<byte> packet, SocketAddress from)
    {
        var now = Environment.TickCount64;
        if (now - _tidiedAt > 1000) ForgetSilent(now);
        // An old ticket takes no place, but keeps the one that it has: the match may still run.
        if (!tickets.Relay(packet.Slice(1, RelayWire.TicketLength), out var relay, out var slot, out var isOld) || isOld && !_bySlot.ContainsKey((relay, slot)))
        {
            Refuse(packet, from);
            return;
        }

        var (key, shown) = (KeyFor(relay, slot, from), BinaryPrimitives.ReadUInt32LittleEndian(packet[RelayWire.KeyAt..]));
        if (shown == key)
        {
            if (Find(relay, slot, from) is not { } link)
            {
                Refuse(packet, from);
                return;
            }

            if (link.Key != key || !link.Address.Equals(from)) Move(link, key, from);
            link.HeardAt = now;
            if (slot == 0) link.Party.HostHeardAt = now;
            else link.Party.PartnerHeardAt = now;
        }
        else if (shown != 0 && !MayGuess(relay, slot))
        {
            return;
        }

        var otherAt = _parties.TryGetValue(relay, out var party) ? slot == 0 ? party.PartnerHeardAt : party.HostHeardAt : Never;
        packet[0] = RelayWire.Bound;
        BinaryPrimitives.WriteUInt32LittleEndian(packet[1..], key);
        packet[5] = (byte)Math.Min(255, (now - otherAt) / 1000);
        _socket.SendTo(packet[..6], SocketFlags.None, from);
    }

    private void Refuse(Span<byte> packet, SocketAddress to)
    {
        packet[0] = RelayWire.Refused;
        _socket.SendTo(packet[..1], SocketFlags.None, to);
    }

    private uint KeyFor(ulong relay, byte slot, SocketAddress address)
    {
        Span<byte> said = stackalloc byte[17], seal = stackalloc byte[32];
        BinaryPrimitives.WriteUInt64LittleEndian(said, relay);
        BinaryPrimitives.WriteUInt64LittleEndian(said[8..], NumberOf(address));
        said[16] = slot;
        HMACSHA256.HashData(_secret, said, seal);
        return Math.Max(1, BinaryPrimitives.ReadUInt32LittleEndian(seal));
    }

    /// <summary>A game shows an old key once, after this relay has begun again. Whoever tries them all at this pace needs years.</summary>
    private bool MayGuess(ulong relay, byte slot) => (_guesses[(relay, slot)] = _guesses.GetValueOrDefault((relay, slot)) + 1) <= MostGuesses;

    /// <summary>Family, port and address.</summary>
    private static ulong NumberOf(SocketAddress address) => BinaryPrimitives.ReadUInt64LittleEndian(address.Buffer.Span);

    private static uint OriginOf(SocketAddress address) => BinaryPrimitives.ReadUInt32LittleEndian(address.Buffer.Span[4..]);

    private Link? Find(ulong relay, byte slot, SocketAddress from)
    {
        if (_bySlot.TryGetValue((relay, slot), out var link)) return link;
        var origin = OriginOf(from);
        if (_bySlot.Count >= MostLinks || _byOrigin.GetValueOrDefault(origin) >= MostFromOne) return null;
        if (!_parties.TryGetValue(relay, out var party)) _parties[relay] = party = new Party();
        _byOrigin[origin] = _byOrigin.GetValueOrDefault(origin) + 1;
        return _bySlot[(relay, slot)] = new Link { Relay = relay, Slot = slot, Party = party, Origin = origin };
    }

    private void Move(Link link, uint key, SocketAddress to)
    {
        _byKey.Remove((link.Key, NumberOf(link.Address)));
        to.Buffer.Span[..to.Size].CopyTo(link.Address.Buffer.Span);
        link.Key = key;
        _byKey[(key, NumberOf(to))] = link;
    }

    private void ForgetSilent(long now)
    {
        _tidiedAt = now;
        _guesses.Clear();
        var before = now - Silence;
        foreach (var link in _bySlot.Values.Where(link => link.HeardAt < before).ToArray())
        {
            _byKey.Remove((link.Key, NumberOf(link.Address)));
            _bySlot.Remove((link.Relay, link.Slot));
            if (--_byOrigin[link.Origin] == 0) _byOrigin.Remove(link.Origin);
            if (Math.Max(link.Party.HostHeardAt, link.Party.PartnerHeardAt) < before) _parties.Remove(link.Relay);
        }
    }

    private sealed class Link
    {
        private long _second;
        private int _sent;

        public required ulong Relay { get; init; }
        public required byte Slot { get; init; }
        public required Party Party { get; init; }
        public required uint Origin { get; init; }
        public uint Key { get; set; }
        public SocketAddress Address { get; } = new(AddressFamily.InterNetwork);
        public long HeardAt { get; set; }

        public bool MaySend()
        {
            if (Environment.TickCount64 / 1000 is var second && second != _second) (_second, _sent) = (second, 0);
            return ++_sent <= MostPerSecond;
        }
    }

    private sealed class Party
    {
        public long HostHeardAt { get; set; } = Never;
        public long PartnerHeardAt { get; set; } = Never;
    }
}
