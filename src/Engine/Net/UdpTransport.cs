using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Quellor.Engine;

/// <summary>
/// Packets over UDP, without threads: sockets are read and acknowledgements sent when the frame says so. What comes in while a
/// scene loads waits in the socket.
/// </summary>
public class UdpTransport : ITransport
{
    private const int LongestReason = 200;

    /// <summary>Bytes that cross the net as one datagram, and how many of them a packet may fill.</summary>
    private const int Datagram = 1200, MostPieces = 64;

    /// <summary>What of each piece is taken by its address.</summary>
    private const int PieceHeader = 20;

    /// <summary>Milliseconds that count for one frame at most.</summary>
    private const float LongestStep = 100f;

    /// <summary>
    /// Links of the last minute for each that one address may have open: the library looks after them in every frame until then. Whoever waits outside for
    /// the next match knocks every two seconds.
    /// </summary>
    private const int RecentForEach = 16;

    /// <summary>Milliseconds of silence after which a link may have to make room. Loading a map takes less.</summary>
    private const float Quiet = 6000f;

    /// <summary>How long a good-bye may wait for its answer.</summary>
    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(1);

    private readonly LiteNetManager _net;
    private ITransportEvents? _events;
    private bool _hosts;
    private long _updatedAt;
    private SocketError _lastError;
    private long _closedAt;

    /// <summary>The library has a line for every datagram that makes no sense. Anybody can send those, as many as he likes.</summary>
    static UdpTransport() => NetDebug.Logger = new Deaf();

    public UdpTransport()
        : this(null) { }

    /// <param name="layer">Changes datagrams on their way out and in.</param>
    protected UdpTransport(PacketLayerBase? layer) => _net = new LiteNetManager(new Listener(this), layer ?? new Moves())
    {
        AutoRecycle = true,
        IPv6Enabled = false,
        MtuOverride = Datagram,
        MaxFragmentsCount = MostPieces,
        DisconnectOnUnreachable = false,
        // From a cable to Wi-Fi, or with a new address from the router. A layer's addresses stay as they are.
        AllowPeerAddressChange = layer is null,
    };

    /// <summary>Clients: where the host is.</summary>
    public string Address { get; set; } = "127.0.0.1";

    public ushort Port { get; set; } = 7777;

    /// <summary>Host: the network card to listen on; "0.0.0.0" is all of them.</summary>
    public string ListenAddress { get; set; } = "0.0.0.0";

    /// <summary>
    /// Host: no more links than this, whether anybody speaks on them or not; 0 keeps the door shut. Room for many, as strangers who say
    /// nothing would keep partners out otherwise.
    /// </summary>
    public int MostLinks { get; set; } = 32;

    /// <summary>Half a second each.</summary>
    public int ConnectAttempts
    {
        get => _net.MaxConnectAttempts;
        set => _net.MaxConnectAttempts = value;
    }

    /// <summary>Milliseconds of silence after which a link is given up.</summary>
    public int DisconnectTimeout
    {
        get => _net.DisconnectTimeout;
        set => _net.DisconnectTimeout = value;
    }

    /// <summary>Links from one address: a household has that many, and whoever opens more without end keeps nobody else out.</summary>
    protected virtual int MostFromOne => 4;

    public int LargestUnreliable => 1150;

    public int LargestReliable => MostPieces * (Datagram - PieceHeader);

    public bool IsOpen => _net.IsRunning;

    protected LiteNetManager Net => _net;

    /// <summary>Where another program sits already, any free port is taken: <see cref="Port"/> tells it from then on.</summary>
    public virtual bool Host(ITransportEvents events)
    {
        (_events, _hosts) = (events, true);
        if (!Listen(Port) && !Listen(0)) return false;
        Port = (ushort)_net.LocalPort;
        return true;

        bool Listen(ushort port) => _net.StartInManualMode(IPAddress.Parse(ListenAddress), IPAddress.IPv6Any, port);
    }

    public virtual bool Connect(ITransportEvents events)
    {
        (_events, _hosts) = (events, false);
        if (!_net.StartInManualMode(0)) return false;
        try
        {
            if (_net.Connect(Address, Port, "") is not null) return true;
            Log.Info("[Net] There is no such address");
        }
        catch (Exception fault) when (fault is SocketException or ArgumentException)
        {
            Log.Info($"[Net] The host can't be found: {fault.GetType().Name}");
        }

        _net.Stop();
        return false;
    }

    public virtual void Receive()
    {
        // A match played alone: nobody can be there, so the system needn't be asked.
        if (_hosts && MostLinks == 0 && _events is not null) return;
        Update();
        _net.PollEvents();
        if (_events is null && (_net.GetPeersCount(ConnectionState.Any) == 0 || Stopwatch.GetElapsedTime(_closedAt) > LongestFarewell)) _net.Stop();
    }

    public void Send(int link, ReadOnlySpan<byte> packet, Delivery delivery)
    {
        if (_net.TryGetPeerById(link, out var peer)) peer.Send(packet, delivery == Delivery.Reliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);
    }

    public virtual void Flush() => Update();

    public void Disconnect(int link, string reason)
    {
        if (_net.TryGetPeerById(link, out var peer)) peer.Disconnect(Encoding.UTF8.GetBytes(reason));
    }

    public int RoundTrip(int link) => _net.TryGetPeerById(link, out var peer) ? peer.RoundTripTime : -1;

    public virtual string OriginOf(int link) => _net.TryGetPeerById(link, out var peer) ? peer.Address.ToString() : "";

    public float Silence(int link) => _net.TryGetPeerById(link, out var peer) ? peer.TimeSinceLastPacket / 1000f : 0f;

    public virtual void Close()
    {
        _events = null;
        _closedAt = Stopwatch.GetTimestamp();
        if (_net.GetPeersCount(ConnectionState.Any) == 0)
        {
            _net.Stop();
            return;
        }

        foreach (var peer in _net)
            if (peer.ConnectionState != ConnectionState.ShutdownRequested) peer.Disconnect();
    }

    protected IPEndPoint? AddressOf(int link) => _net.TryGetPeerById(link, out var peer) ? peer : null;

    /// <summary>Sockets live in real time, whatever the game's clocks say. While this process stood still, nobody was silent.</summary>
    private void Update()
    {
        var now = Stopwatch.GetTimestamp();
        _net.ManualUpdate(Math.Min(LongestStep, (float)Stopwatch.GetElapsedTime(_updatedAt, now).TotalMilliseconds));
        _updatedAt = now;
    }

    /// <summary>
    /// Whoever comes back after his line broke may have left too many links that only look alive: the quietest goes. One that is heard stays, or anybody at a
    /// partner's address could put him out.
    /// </summary>
    /// <returns>False for whoever finds no room, or comes again and again.</returns>
    private bool MakeRoom(IPAddress address)
    {
        var (links, recent) = (0, 0);
        LiteNetPeer? quietest = null;
        foreach (var peer in _net)
        {
            if (!peer.Address.Equals(address)) continue;
            recent++;
            if (peer.ConnectionState != ConnectionState.Connected) continue;
            links++;
            if (quietest is null || peer.TimeSinceLastPacket > quietest.TimeSinceLastPacket) quietest = peer;
        }

        if (recent / RecentForEach >= MostFromOne) return false;
        if (links < MostFromOne) return true;
        if (quietest!.TimeSinceLastPacket < Quiet) return false;
        quietest.Disconnect();
        return true;
    }

    /// <summary>
    /// Whoever says that he is a partner at another address names the moment at which that one came, to a ten-millionth of a second. Anybody could try them all, had he
    /// more than a few tries a second.
    /// </summary>
    private sealed class Moves() : PacketLayerBase(0)
    {
        /// <summary>How the library marks them: their kind, in five bits of the first byte, and their length.</summary>
        private const int Kind = 15, Length = 15;

        private const int Pause = 250;

        private long _next;

        public override void ProcessInboundPacket(ref IPEndPoint from, ref byte[] data, ref int length)
        {
            if (length != Length || (data[0] & 31) != Kind) return;
            var now = Environment.TickCount64;
            if (now < _next) length = 0;
            else _next = now + Pause;
        }

        public override void ProcessOutBoundPacket(ref IPEndPoint to, ref byte[] data, ref int offset, ref int length) { }
    }

    private sealed class Deaf : INetLogger
    {
        public void WriteNet(NetLogLevel level, string str, params object[] args) { }
    }

    private sealed class Listener(UdpTransport owner) : ILiteNetEventListener
    {
        public void OnConnectionRequest(LiteConnectionRequest request)
        {
            if (owner._events is null || owner._net.ConnectedPeersCount >= owner.MostLinks) request.Reject();
            else if (owner.MakeRoom(request.RemoteEndPoint.Address)) request.Accept();
            // Without a word, which would be one more link to look after.
            else request.RejectForce();
        }

        public void OnPeerConnected(LiteNetPeer peer) => owner._events?.Connected(peer.Id);

        public void OnNetworkReceive(LiteNetPeer peer, NetPacketReader reader, DeliveryMethod method) =>
            owner._events?.Received(peer.Id, reader.RawData, reader.Position, reader.AvailableBytes);

        /// <param name="peer">Null when an address wasn't found.</param>
        /// <param name="info">What it said.</param>
        public void OnPeerDisconnected(LiteNetPeer? peer, DisconnectInfo info)
        {
            if (peer is null) return;
            var reason = info.AdditionalData is { IsNull: false, AvailableBytes: > 0 and <= LongestReason } said
                ? Encoding.UTF8.GetString(said.RawData, said.Position, said.AvailableBytes)
                : "";
            owner._events?.Disconnected(peer.Id, reason);
        }

        public void OnNetworkError(IPEndPoint endPoint, SocketError error)
        {
            if (owner._lastError == error) return;
            owner._lastError = error;
            Log.Info($"[Net] Socket error: {error}");
        }

        public void OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType) { }

        public void OnNetworkLatencyUpdate(LiteNetPeer peer, int latency) { }
    }
}
