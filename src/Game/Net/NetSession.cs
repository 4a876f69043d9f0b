namespace Quellor;

/// <summary>What runs now. None is the menu.</summary>
public enum SessionKind { None, Solo, LanHost, LanClient, OnlineHost, OnlineClient }

/// <summary>
/// The one session of this program run: starts matches, brings every peer onto the map, tells the menus what goes on, and
/// leads back to the menu. A solo match is a session too, hosted for nobody else.
/// </summary>
public sealed partial class NetSession : Component
{
    /// <summary>Begins every line that is meant for diagnosis.</summary>
    private const string Diag = NetDiag.Tag;

    /// <summary>Every link holds out so long. A phone in a tunnel comes back; the screens warn long before.</summary>
    public const int LongestSilenceMs = 60_000;

    private static bool _appQuitting;

    private NetworkManager? _hookedNm;

    /// <summary>
    /// Rises with every start and every end. Whatever was awaited compares the number it began with, and gives up when it is stale.
    /// </summary>
    private int _lobbyGen;

    /// <summary>This client's own connection to the host came up.</summary>
    private bool _clientConnected;

    /// <summary>The loss of the network has been dealt with; more of the same breakdown is ignored.</summary>
    private bool _lostHandled;

    /// <summary>Who carries the session, or carried the last one.</summary>
    private IMatchLink _link = new SoloLink();

    /// <summary>The session, once <see cref="Ensure"/> has been called.</summary>
    public static NetSession? I { get; private set; }

    public SessionKind Kind { get; private set; }

    /// <summary>What a partner has to type; empty without a room.</summary>
    public string JoinCode { get; private set; } = "";

    /// <summary>Of the room that the player is in, whoever hosts it.</summary>
    public string RoomCode => Kind == SessionKind.OnlineClient ? _link.Invite : JoinCode;

    /// <summary>One line for the menus.</summary>
    public string Status { get; private set; } = "";

    /// <summary>The player is leaving: what breaks now is no loss.</summary>
    public bool Leaving { get; private set; }

    /// <summary>An online host or join attempt runs.</summary>
    public bool Busy { get; private set; }

    public Signal<string> StatusChanged { get; } = new();

    /// <summary>Host only: a partner is in.</summary>
    public Signal<ulong> PeerJoined { get; } = new();

    /// <summary>Host only: a partner is gone.</summary>
    public Signal<ulong> PeerLeft { get; } = new();

    /// <summary>A match runs here, or its map is at least on screen.</summary>
    public static bool InMatch => GameSession.I.Exists() || MapCatalog.ForScene(Scenes.Active.Name) is not null;

    private static bool HostsRoom(SessionKind kind) => kind is SessionKind.LanHost or SessionKind.OnlineHost;

    private static bool JoinedRoom(SessionKind kind) => kind is SessionKind.LanClient or SessionKind.OnlineClient;

    public static NetSession Ensure()
    {
        if (!I.Exists()) I = Services.Create<NetSession>();
        I.EnsureNetworkManager();
        return I;
    }

    protected override void OnCreated()
    {
        if (I.Exists() && I != this) Object.Destroy();
        else I = this;
    }

    protected override void OnUpdate()
    {
        if (I != this) return;
        DropReplacedClients();
        RefuseTick();
        KnockTick();
        LinkWatchTick();
        DeadLinkTick();
        WayOutTick();
        RelayLossTick();
        RoomTick();
        NetStopDiag.Tick();
        NetRttLog.Tick(Kind, InMatch);
        RememberTick();
        LobbyTick();
        PrestigeLobby.Tick(InMatch);
    }

    protected override void OnPause(bool paused) => NetStopDiag.App("pause", paused);

    protected override void OnFocus(bool focused) => NetStopDiag.App("focus", focused);

    protected override void OnQuit()
    {
        _appQuitting = true;
        // A partner asks the room whether there is somebody to go back to.
        if (_room is { } room) LeaveQuietly(room);
    }

    private NetworkManager EnsureNetworkManager()
    {
        var manager = NetworkManager.Current ?? new NetworkManager(new UdpTransport());
        Hook(manager);
        return manager;
    }

    private void Hook(NetworkManager manager)
    {
        if (manager == _hookedNm) return;
        _hookedNm = manager;
        // Guns travel as numbers, and both sides read the plan of bosses, so these must be the same.
        manager.Version = $"{Device.AppVersion} {Ballistics.RegistryHash:x8} {BossSchedule.HashValue:x8}";
        manager.Approve = Admit;
        manager.ClientConnected += OnClientConnected;
        manager.ClientDisconnected += OnClientDisconnected;
        manager.TransportFailed += OnTransportFailed;
        manager.Stopped += OnStopped;
    }

    private void OnClientConnected(ulong client)
    {
        if (!Net.IsServer)
        {
            _clientConnected = true;
            SetStatus("WAITING FOR HOST");
            LobbyAsk.Send(default);
            return;
        }

        if (client == 0 || RefuseIfMatchOver(client)) return;
        NetStopDiag.PeerJoined(client);
        NoteNewcomer(client);
        LobbyPresence.Forget();
        MapPackLobby.Forget();
        PrestigeLobby.Forget();
        SendLobbyInfo(client);
        PeerJoined.Raise(client);
    }

    private void OnClientDisconnected(ulong client)
    {
        if (!Net.IsServer) HostLost(_hookedNm!.DisconnectReason);
        else if (client != 0)
        {
            NetStopDiag.PeerLeft(client, _hookedNm!.DisconnectReason, InMatch);
            PeerLeft.Raise(client);
        }
    }

    private void OnTransportFailed()
    {
        NetStopDiag.TransportFailure(Net.IsServer);
        if (Net.IsServer) ServerTransportFailed();
        else HostLost(ReasonTransport);
    }

    private void OnStopped(bool wasHost)
    {
        NetStopDiag.Stopped(wasHost, _hookedNm!.DisconnectReason, InMatch, RelayLost);
        if (wasHost) HostStoppedInMatch();
        else HostLost(_hookedNm!.DisconnectReason);
    }

    private void SetStatus(string text)
    {
        Status = text;
        StatusChanged.Raise(text);
        // Whoever reads a log shouldn't be able to join.
        Log.Info($"[NetSession] {(_roomCode.Length > 0 ? text.Replace(_roomCode, "***") : text)}");
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        I = null;
        _appQuitting = false;
    }
}
