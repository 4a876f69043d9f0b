namespace Quellor;

/// <summary>
/// Players on one network find each other without a service and without typing: hosts are heard, whoever wants to join listens. Here stands what is wanted;
/// threads of their own see to it.
/// </summary>
public sealed class LanDiscovery : Component
{
    private const double TickSeconds = 0.25;
    private const int FarewellMs = 300;

    private static readonly List<LanGame> Heard = [];

    private LanBeacon? _beacon;
    private LanListener? _listener;
    private bool _wantBeacon, _wantListen, _paused;
    private ushort _gamePort;
    private double _nextTick;

    /// <summary>Who hosts on this network, while somebody listens.</summary>
    public static IReadOnlyList<LanGame> Games => Heard;

    /// <summary>Others find this host now.</summary>
    public static bool IsVisible => I.Live() is { _beacon.Running: true } && !IsAlone;

    /// <summary>No way leads from here to anybody else.</summary>
    public static bool IsAlone => Device.Profile.Network == NetworkReach.None || I.Live() is { _beacon.IsAlone: true } or { _listener.IsAlone: true };

    private static LanDiscovery? I { get; set; }

    /// <summary>Only a game with a window speaks to its network; tests and pictures keep quiet.</summary>
    public static bool Speaks { get; set; }

    private static bool Allowed => Speaks && CoopOnline.LanAllowed;

    /// <summary>Others see this host whenever he sits in his lobby, after a match as well.</summary>
    public static void BeginHosting(ushort gamePort)
    {
        if (!Allowed) return;
        var one = Ensure();
        (one._wantBeacon, one._gamePort) = (true, gamePort);
        one.Reconcile();
    }

    public static void EndHosting()
    {
        if (I.Live() is not { } one) return;
        one._wantBeacon = false;
        one.Reconcile();
    }

    public static void BeginListening()
    {
        if (!Allowed) return;
        var one = Ensure();
        one._wantListen = true;
        one.Reconcile();
    }

    public static void EndListening()
    {
        if (I.Live() is not { } one) return;
        one._wantListen = false;
        one.Reconcile();
    }

    protected override void OnUpdate()
    {
        if (Clock.RealTime < _nextTick) return;
        _nextTick = Clock.RealTime + TickSeconds;
        Reconcile();
    }

    protected override void OnPause(bool paused)
    {
        _paused = paused;
        Reconcile();
    }

    protected override void OnQuit() => StopAll();

    protected override void OnDestroyed() => StopAll();

    private static LanDiscovery Ensure() => I.Live() ?? (I = Services.Create<LanDiscovery>());

    /// <summary>A lobby on this network, with its door open.</summary>
    private static bool LobbyOpen => NetSession.I.Live() is { Kind: SessionKind.LanHost } && Net.IsRunning && !NetSession.InMatch && !LoadingScreen.Visible;

    private void Reconcile()
    {
        if (NetSession.I.Live() is not { Kind: SessionKind.LanHost }) _wantBeacon = false;
        if (_wantBeacon && !_paused && LobbyOpen) KeepBeacon();
        else if (_beacon is not null)
        {
            _beacon.Stop();
            _beacon = null;
            Log.Info("[LanDiscovery] No longer visible to nearby players");
        }

        if (_wantListen && !_paused) KeepListener();
        else
        {
            _listener?.Stop();
            _listener = null;
            Heard.Clear();
        }
    }

    private void KeepBeacon()
    {
        if (_beacon is { Running: false } ended)
        {
            Log.Info($"[LanDiscovery] The beacon stopped: {ended.Error}");
            _beacon = null;
            return;
        }

        var beacon = _beacon ?? new LanBeacon();
        // Whoever was cut off holds his place for a while, and gets in again: he shouldn't read that the lobby is full.
        beacon.Say(new LanBeaconData(0, _gamePort, (byte)WaveDirector.CountPresent(static _ => true), 2, Device.AppVersion, GameSettings.Callsign, MapCatalog.Playable(MatchConfig.mapId)?.id ?? MatchConfig.mapId));
        if (_beacon is not null) return;
        if (beacon.Start())
        {
            _beacon = beacon;
            Log.Info($"[LanDiscovery] Visible to nearby players (UDP {LanPacket.DefaultPort}{(beacon.OnPort ? "" : ", send only: port busy")})");
            return;
        }

        _wantBeacon = false;
        Log.Info($"[LanDiscovery] Couldn't start the beacon: {beacon.Error}");
    }

    private void KeepListener()
    {
        if (_listener is { Running: false }) _listener = null;
        if (_listener is null)
        {
            var listener = new LanListener(Device.AppVersion);
            if (!listener.Start())
            {
                _wantListen = false;
                Log.Info($"[LanDiscovery] Couldn't start searching: {listener.Error}");
                return;
            }

            _listener = listener;
            Log.Info($"[LanDiscovery] Searching for nearby games (UDP {LanPacket.DefaultPort}{(listener.OnPort ? "" : ", answers only: port busy")})");
        }

        _listener.CopyGames(Heard);
    }

    /// <summary>With time for a good-bye: who hears it doesn't try to join a host that is gone.</summary>
    private void StopAll()
    {
        _beacon?.Stop(FarewellMs);
        _listener?.Stop();
        (_beacon, _listener) = (null, null);
        Heard.Clear();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        I.Live()?.StopAll();
        (I, Speaks) = (null, false);
        Heard.Clear();
    }
}
