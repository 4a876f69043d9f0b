using System.Net;
using System.Net.Sockets;

namespace Quellor.Engine;

/// <summary>The same packets through a relay, for players whom no direct way joins.</summary>
public sealed class RelayTransport : UdpTransport
{
    private const int Often = 500, Seldom = 2000, GivenUpAfter = 15_000, LooksAgainAfter = 4000;

    private readonly RelayLayer _layer;
    private long _askedAt, _lookedAt = Environment.TickCount64, _answeredAt;

    /// <summary>Milliseconds in which we listened and the relay said nothing. While this process stood still, as for a map that loads, nobody was silent.</summary>
    private long _silent;

    private Task<IPEndPoint?>? _search;
    private long _searchedAt;

    /// <param name="slot">0 is the host.</param>
    /// <param name="keyOf">The key shared with whoever holds a slot.</param>
    public RelayTransport(IPEndPoint relay, byte[] ticket, byte slot, Func<byte, byte[]> keyOf)
        : this(new RelayLayer(relay, ticket, slot, keyOf)) => Net.IPv6Enabled = relay.AddressFamily == AddressFamily.InterNetworkV6;

    private RelayTransport(RelayLayer layer)
        : base(layer) => _layer = layer;

    /// <summary>"host:port", where the relay has a name. One at home gets another address from time to time.</summary>
    public string Name { get; init; } = "";

    /// <summary>The relay refuses us, or is silent. A host may play on alone.</summary>
    public bool IsLost => IsRefused || _silent > GivenUpAfter;

    public bool IsRefused => _layer.IsRefused;

    /// <summary>They all come through the relay, which knows them apart.</summary>
    protected override int MostFromOne => int.MaxValue;

    public override string OriginOf(int link) => "";

    /// <summary>Host: who is at the other end of a link. 0 for nobody.</summary>
    public byte SlotOf(int link) => AddressOf(link) is { } address ? RelayLayer.SlotOf(address) : (byte)0;

    public override bool Host(ITransportEvents events)
    {
        Port = 0;
        return base.Host(events);
    }

    public override bool Connect(ITransportEvents events)
    {
        var host = RelayLayer.AddressOf(0);
        (Address, Port) = (host.Address.ToString(), (ushort)host.Port);
        return base.Connect(events);
    }

    public override void Receive()
    {
        var now = Environment.TickCount64;
        if (IsOpen && (_layer.OwesKey || now - _askedAt > (now - _layer.AnsweredAt < 2 * Seldom ? Seldom : Often)))
        {
            _askedAt = now;
            _layer.Bind(Net);
        }

        base.Receive();
        _silent = _layer.AnsweredAt == _answeredAt ? _silent + Math.Min(now - _lookedAt, Often) : 0;
        (_lookedAt, _answeredAt) = (now, _layer.AnsweredAt);
        if (_silent > LooksAgainAfter && Name.Length > 0) Follow(now);
    }

    private void Follow(long now)
    {
        if (_search is { IsCompleted: true })
        {
            if (_search.Result is { } found && found.AddressFamily == _layer.Relay.AddressFamily) _layer.Relay = found;
            _search = null;
        }

        if (_search is not null || now - _searchedAt < LooksAgainAfter) return;
        (_search, _searchedAt) = (Task.Run(() => RelayProbe.TryResolve(Name)), now);
    }
}
