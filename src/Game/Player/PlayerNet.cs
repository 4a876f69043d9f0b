namespace Quellor;

/// <summary>
/// A player's body as all peers know it. The host brings one in for every client; its owner drives it and everybody else shows it.
/// </summary>
public sealed partial class PlayerNet : NetworkComponent
{
    private readonly Replicated<int> _money = new();

    private PlayerCombat? _combat;
    private PlayerMotor? _motor;
    private Wallet? _wallet;

    /// <summary>Camera, gun and whatever else only the owner has.</summary>
    public SceneObject? ownerOnlyRoot;

    protected override void OnCreated()
    {
        _combat = Object.Get<PlayerCombat>();
        _motor = Object.Get<PlayerMotor>();
        _wallet = Object.Get<Wallet>();
    }

    protected override void OnSpawned()
    {
        _spawnedAt = Clock.Time;
        if (_wallet.Exists())
        {
            _wallet.IsMirror = !IsServer;
            if (!IsServer) _wallet.MirrorMoney(_money.Value);
        }

        if (IsServer) ListenToWallet();

        _money.Changed += OnMoney;
        SetUpLocality(IsOwner);
        ShowCallsign("", _callsign.Value);
        _callsign.Changed += ShowCallsign;
        if (!IsOwner) return;
        PushCallsign();
        GameSettings.Changed += PushCallsign;
        if (!IsServer) Ballistics.SendShotToServer = SendShot;
    }

    protected override void OnDespawned()
    {
        _money.Changed -= OnMoney;
        _callsign.Changed -= ShowCallsign;
        GameSettings.Changed -= PushCallsign;
        if (_wallet is not null)
        {
            _wallet.Earned -= TellEarned;
            _wallet.Denied -= TellDenied;
        }

        if (IsOwner) Ballistics.SendShotToServer = null;
        if (PlayerCombat.Local is { } local && ReferenceEquals(local, _combat)) PlayerCombat.Local = null;
    }

    protected override void OnUpdate()
    {
        if (!IsSpawned) return;
        if (IsServer && _wallet.Exists()) _money.Value = _wallet.money;
        if (IsOwner) TellOwner();
    }

    /// <summary>What runs where: only the owner walks, looks and shoots.</summary>
    private void SetUpLocality(bool local)
    {
        Enable<PlayerInputReader>(local);
        Enable<PlayerMotor>(local);
        Enable<PlayerCombat>(local);
        Enable<PlayerVitals>(local || IsServer);
        if (Object.Get<PlayerVitals>() is { } vitals) vitals.localFeedback = local;
        Enable<CharacterController>(local);
        if (ownerOnlyRoot.Exists()) ownerOnlyRoot.SetActive(local);
        if (!local)
        {
            Object.GetOrAdd<PlayerBody>();
            return;
        }

        Object.GetOrAdd<ProgressionTracker>();
        PlayerCombat.Local = _combat;
        AudioPlayer.ListenerOwner = _combat;
    }

    private void ListenToWallet()
    {
        if (!_wallet.Exists()) return;
        _wallet.Earned += TellEarned;
        _wallet.Denied += TellDenied;
    }

    private void Enable<T>(bool on) where T : Component
    {
        if (Object.Get<T>() is { } component) component.Enabled = on;
    }

    private void OnMoney(int before, int now)
    {
        if (!IsServer && _wallet.Exists()) _wallet.MirrorMoney(now);
    }
}
