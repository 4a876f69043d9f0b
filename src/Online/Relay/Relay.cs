using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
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

    /// <summary>Windows reports that an earlier receiver has gone as a fault of the next read, unless it is told not to.</summary>
    private const int ReportVanished = unchecked((int)0x9800000C);

    private readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    private readonly Dictionary<uint, Link> _byKey = [];
    private readonly Dictionary<(ulong Relay, byte Slot), Link> _bySlot = [];
    private readonly Dictionary<ulong, Party> _parties = [];
    private readonly Dictionary<uint, int> _byOrigin = [];
    private long _tidiedAt;

    public Task StartAsync(CancellationToken stop)
    {
        _socket.ReceiveBufferSize = _socket.SendBufferSize = 4 << 20;
        if (OperatingSystem.IsWindows()) _socket.IOControl(ReportVanished, [0, 0, 0, 0], null);
        _socket.Bind(new IPEndPoint(settings.OnlyLocal ? IPAddress.Loopback : IPAddress.Any, settings.RelayPortInUse));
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
        if (!_byKey.TryGetValue(BinaryPrimitives.ReadUInt32LittleEndian(packet[2..]), out var sender) || !sender.Address.Equals(from)) return;
        var slot = packet[1];
        if ((sender.Slot == 0) == (slot == 0) || !_bySlot.TryGetValue((sender.Relay, slot), out var receiver) || !sender.MaySend()) return;
        packet[1] = sender.Slot;
        _socket.SendTo(packet, SocketFlags.None, receiver.Address);
    }

    private void Bind(Span<byte> packet, SocketAddress from)
    {
        var now = Environment.TickCount64;
        if (!tickets.Relay(packet.Slice(1, RelayWire.TicketLength), out var relay, out var slot) || Find(relay, slot, BinaryPrimitives.ReadUInt32LittleEndian(from.Buffer.Span[4..]), now) is not { } link)
        {
            packet[0] = RelayWire.Refused;
            _socket.SendTo(packet[..1], SocketFlags.None, from);
            return;
        }

        if (!link.Address.Equals(from)) from.Buffer.Span[..from.Size].CopyTo(link.Address.Buffer.Span);
        link.HeardAt = now;
        if (slot == 0) link.Party.HostHeardAt = now;
        else link.Party.PartnerHeardAt = now;
        packet[0] = RelayWire.Bound;
        BinaryPrimitives.WriteUInt32LittleEndian(packet[1..], link.Key);
        packet[5] = (byte)Math.Min(255, (now - (slot == 0 ? link.Party.PartnerHeardAt : link.Party.HostHeardAt)) / 1000);
        _socket.SendTo(packet[..6], SocketFlags.None, from);
    }

    /// <param name="origin">The address, without its port, from which this link is opened.</param>
    private Link? Find(ulong relay, byte slot, uint origin, long now)
    {
        if (_bySlot.TryGetValue((relay, slot), out var link)) return link;
        if (now - _tidiedAt > 1000) ForgetSilent(now);
        if (_byKey.Count >= MostLinks || _byOrigin.GetValueOrDefault(origin) >= MostFromOne) return null;
        if (!_parties.TryGetValue(relay, out var party)) _parties[relay] = party = new Party();
        uint key;
        do key = (uint)Random.Shared.NextInt64(1, uint.MaxValue);
        while (_byKey.ContainsKey(key));
        _byOrigin[origin] = _byOrigin.GetValueOrDefault(origin) + 1;
        return _byKey[key] = _bySlot[(relay, slot)] = new Link { Relay = relay, Slot = slot, Key = key, Party = party, Origin = origin };
    }

    private void ForgetSilent(long now)
    {
        _tidiedAt = now;
        var before = now - Silence;
        foreach (var link in _byKey.Values.Where(link => link.HeardAt < before).ToArray())
        {
            _byKey.Remove(link.Key);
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
        public required uint Key { get; init; }
        public required Party Party { get; init; }
        public required uint Origin { get; init; }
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
        public long HostHeardAt { get; set; } = long.MinValue / 2;
        public long PartnerHeardAt { get; set; } = long.MinValue / 2;
    }
}
