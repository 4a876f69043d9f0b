namespace Quellor.Engine;

/// <summary>
/// The session this process takes part in, as its host or as a client. Start reading here. One host decides, every peer sees the
/// same: <see cref="NetworkObject"/>s exist everywhere, their <see cref="Replicated{T}"/> values and <see cref="RemoteCall"/>s keep
/// them alike. Playing alone is a session without clients, and costs next to nothing.
/// Packets are taken in before any update; calls leave in the frame they were made, changed values 30 times a second after them.
/// </summary>
public sealed partial class NetworkManager
{
    public const int TicksPerSecond = 30;

    /// <summary>The reason given to clients that speak another version.</summary>
    public const string OtherVersion = "other_version";

    /// <summary>The reason given to clients that sent what no honest one sends.</summary>
    public const string BadMessage = "bad_message";

    private readonly List<ulong> _clients = [];
    private readonly List<Remote> _remotes = [];
    private ITransport _transport;
    private ulong _lastClient;
    private double _nextTick;
    private bool _stopping;

    /// <summary>Makes the one manager of this run.</summary>
    public NetworkManager(ITransport transport)
    {
        _transport = transport;
        Objects = new NetworkObjects(this);
        Poses = new NetworkPoses(this);
        Scenes = new NetworkScenes(this);
        Current = this;
        Event.Raise(Created, this, nameof(Created));
    }

    /// <summary>The manager, once somebody has made one.</summary>
    public static NetworkManager? Current { get; private set; }

    /// <summary>A manager was made. It doesn't listen yet: the time to set up its transport.</summary>
    public static event Action<NetworkManager>? Created;

    /// <summary>This process decides what happens: it is the host, or no session runs.</summary>
    public static bool Decides => Current is not { IsListening: true, IsServer: false };

    /// <summary>This process's client number; 0 for the host and without a session.</summary>
    public static ulong LocalId => Current is { IsListening: true } manager ? manager.LocalClientId : 0;

    /// <summary>Can be changed between two sessions.</summary>
    public ITransport Transport
    {
        get => _transport;
        set => _transport = IsListening || ShuttingDown ? throw new InvalidOperationException("A session still runs.") : value;
    }

    /// <summary>Peers with different texts don't meet.</summary>
    public string Version { get; set; } = "";

    /// <summary>What a client says of itself when it joins, for the host's <see cref="Approve"/>.</summary>
    public byte[] JoinData { get; set; } = [];

    /// <summary>Host: returns why a client may not join, or null to let it in. Gets its number-to-be, its link and its <see cref="JoinData"/>.</summary>
    public Func<ulong, int, NetReader, string?>? Approve { get; set; }

    /// <summary>A session runs here, from its start to the end of the frame that shuts it down.</summary>
    public bool IsListening { get; private set; }

    /// <summary>This process is the session's host.</summary>
    public bool IsServer { get; private set; }

    /// <summary>Client: the host has let us in.</summary>
    public bool IsConnectedClient => IsListening && !IsServer && _clients.Count > 0;

    /// <summary>Client: we are in the host's scene and know every object in it.</summary>
    public bool IsSynchronised { get; private set; }

    /// <summary>From <see cref="Shutdown"/> until the last good-bye is out. No session can start meanwhile.</summary>
    public bool ShuttingDown => _stopping || (!IsListening && _transport.IsOpen);

    public ulong LocalClientId { get; private set; }

    /// <summary>On the host everyone, itself (0) included; on a client the host and itself.</summary>
    public Items<ulong> ConnectedClients => new(_clients);

    /// <summary>Why the last session of this client ended, as the host put it; empty when it didn't say.</summary>
    public string DisconnectReason { get; private set; } = "";

    /// <summary>What went out on the links that are open now.</summary>
    public long BytesSent
    {
        get
        {
            var sum = 0L;
            foreach (var remote in _remotes) sum += remote.BytesSent;
            return sum;
        }
    }

    public NetworkScenes Scenes { get; }

    /// <summary>Host: somebody is in, with this number (the host itself first, with 0). Client: we are in.</summary>
    public event Action<ulong>? ClientConnected;

    /// <summary>Host: a client is gone; the objects it owned go right after this. Client: we have lost the host.</summary>
    public event Action<ulong>? ClientDisconnected;

    /// <summary>The transport has failed. On a client the session ends with it; a host plays on without partners.</summary>
    public event Action? TransportFailed;

    /// <summary>The session has ended here. True when this process was its host.</summary>
    public event Action<bool>? Stopped;

    internal NetworkObjects Objects { get; }

    internal NetworkPoses Poses { get; }

    internal Items<Remote> Remotes => new(_remotes);

    /// <summary>Somebody must be told of changes: for a host a client that has its scene, for a client the host.</summary>
    internal bool HasWatchers { get; private set; }

    /// <summary>Starts a session with this process as its host. What the scene holds is spawned when this returns.</summary>
    public bool StartHost()
    {
        if (IsListening || ShuttingDown || !_transport.Host(this)) return false;
        Begin(asServer: true);
        Welcome(0);
        Scenes.Start();
        return true;
    }

    /// <summary>Begins to join a host. <see cref="ClientConnected"/> or <see cref="ClientDisconnected"/> tells the outcome.</summary>
    public bool StartClient()
    {
        if (IsListening || ShuttingDown || !_transport.Connect(this)) return false;
        Begin(asServer: false);
        return true;
    }

    /// <summary>Ends the session with the end of this frame.</summary>
    public void Shutdown() => _stopping = IsListening;

    /// <summary>Host: ends a client's part in the session. It learns the reason, even if this process shuts down right after.</summary>
    public void Disconnect(ulong client, string reason = "")
    {
        if (RemoteOf(client) is { } remote && IsServer) Dismiss(remote, reason, tell: true);
    }

    /// <summary>See <see cref="ITransport.OriginOf"/>.</summary>
    public string OriginOf(ulong client) => RemoteOf(client) is { } remote ? _transport.OriginOf(remote.Link) : "";

    /// <summary>Milliseconds to a client (for a client: to the host, 0) and back; -1 while unknown.</summary>
    public int RoundTrip(ulong client) => RemoteOf(client) is { } remote ? _transport.RoundTrip(remote.Link) : -1;

    /// <summary>
    /// The moment of the host's clock at which everything that moves is seen here: on clients a little ago. It tells the host what somebody saw
    /// who aimed at something.
    /// </summary>
    public double SeenTime => IsServer ? Clock.RealTime : Poses.ShownTime;

    /// <summary>Host: something was heard of this client in the last so many seconds. If not, his game may have ended without a word.</summary>
    public bool Hears(ulong client, float seconds) => RemoteOf(client) is not { } remote || _transport.Silence(remote.Link) <= seconds;

    /// <summary>The object that stands for a client in the match, or null.</summary>
    public NetworkObject? PlayerOf(ulong client)
    {
        foreach (var one in Objects.All)
            if (one.IsPlayer && one.OwnerId == client) return one;
        return null;
    }

    internal Remote? RemoteOf(ulong client)
    {
        foreach (var remote in _remotes)
            if (remote.ClientId == client && remote.Approved) return remote;
        return null;
    }

    /// <summary>From now on this remote is told what happens to objects, or no longer.</summary>
    internal void LetWatch(Remote remote, bool watches)
    {
        remote.Watches = watches;
        CountWatchers();
    }

    private void Begin(bool asServer)
    {
        IsListening = true;
        IsServer = asServer;
        LocalClientId = 0;
        DisconnectReason = "";
        _lastClient = 0;
        _nextTick = Clock.RealTime;
        Scenes.Reset();
    }

    private void Welcome(ulong client)
    {
        _clients.Add(client);
        Event.Raise(ClientConnected, client, nameof(ClientConnected));
    }

    /// <summary>Host: a client leaves, by its own will or not.</summary>
    private void Dismiss(Remote remote, string reason, bool tell)
    {
        if (!_remotes.Remove(remote)) return;
        CountWatchers();
        if (tell)
        {
            remote.Flush();
            _transport.Disconnect(remote.Link, reason);
        }

        // Who was never let in has no number yet.
        if (!remote.Approved || !_clients.Remove(remote.ClientId)) return;
        Event.Raise(ClientDisconnected, remote.ClientId, nameof(ClientDisconnected));
        Objects.RemoveOf(remote.ClientId);
    }

    private void End()
    {
        var wasServer = IsServer;
        _stopping = false;
        FlushAll();
        _remotes.Clear();
        CountWatchers();
        Objects.Clear();
        _transport.Close();
        _clients.Clear();
        IsListening = IsServer = IsSynchronised = false;
        LocalClientId = 0;
        Event.Raise(Stopped, wasServer, nameof(Stopped));
    }

    private void CountWatchers()
    {
        HasWatchers = false;
        foreach (var remote in _remotes) HasWatchers |= remote.Watches;
    }
}
