namespace Quellor;

/// <summary>
/// A player's body as all peers know it. The host brings one in for every client; its owner drives it and everybody else shows it.
/// </summary>
public sealed partial class PlayerNet : NetworkComponent
{
    private readonly Replicated<RunTotal> _money = new();

    /// <summary>Metres above the feet.</summary>
    private const float StandingChest = 1.25f, CrouchedChest = 0.72f, HelpingChest = 0.85f, ProneChest = 0.22f, DownedChest = 0.4f;

    private PlayerCombat? _combat;
    private Combatant? _combatant;
    private PlayerMotor? _motor;
    private Wallet? _wallet;
    private PlayerEquipment? _gear;

    /// <summary>Camera, gun and whatever else only the owner has.</summary>
    public SceneObject? ownerOnlyRoot;

    protected override void OnCreated()
    {
        _combat = Object.Get<PlayerCombat>();
        _motor = Object.Get<PlayerMotor>();
        _wallet = Object.Get<Wallet>();
        _gear = Object.Get<PlayerEquipment>();
        _combatant = Object.Get<Combatant>();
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
        TellCompanion();
        TellPrestige();
        GameSettings.Changed.Listen(this, OnSettings);
        if (!IsOwner) return;
        PushCallsign();
        if (!IsServer) Ballistics.SendShotToServer = SendShot;
    }

    protected override void OnDespawned()
    {
        _money.Changed -= OnMoney;
        _callsign.Changed -= ShowCallsign;
        _companion.Changed -= OnCompanionChosen;
        ForgetPrestige();
        GameSettings.Changed.Forget(OnSettings);
        if (_wallet.Exists())
        {
            _wallet.Earned.Forget(TellEarned);
            _wallet.Denied.Forget(TellDenied);
        }

        if (IsOwner) Ballistics.SendShotToServer = null;
        if (ReferenceEquals(PlayerCombat.Local, _combat)) PlayerCombat.Local = null;
    }

    protected override void OnUpdate()
    {
        if (!IsSpawned) return;
        if (IsServer && _wallet.Exists())
        {
            _money.Value = _wallet.money;
            CountEarnings();
        }

        if (IsServer && !IsOwner)
        {
            _combat.Live()?.health.Live()?.Invulnerable.HoldWhile(this, !SeesMap);
            // Nor do enemies gather around him.
            _combatant.Live()?.Hidden.HoldWhile(this, !SeesMap);
            if (NeedsSidearm) _neededSidearm = Clock.Time;
        }

        if (IsOwner)
        {
            TellOwner();
            TellOwnerStats();
        }

        PoseTarget();
    }

    /// <summary>Enemies look and aim at the chest: whoever ducks behind something is out of sight.</summary>
    private void PoseTarget()
    {
        if (!_combatant.Exists()) return;
        MoveChest(_combatant, _combatant.IsDowned ? DownedChest : ChestOf(Stance));
        if (IsOwner || !_combatant.eye.Exists()) return;
        // Where his own eyes are: nobody sees him over what hides everybody from him.
        var aboveChest = _combatant.IsDowned || (Stance & StanceProne) != 0 ? 0.13f : (Stance & StanceCrouch) != 0 ? 0.28f : 0.37f;
        _combatant.eye.LocalPosition = new Vector3(Lean * (_motor.Live()?.leanDistance ?? 0f), _combatant.chestHeight + aboveChest, 0f);
    }

    /// <summary>Metres above the feet of somebody who is up. Companions have the same stances.</summary>
    internal static float ChestOf(int stance) =>
        (stance & StanceProne) != 0 ? ProneChest : (stance & StanceCrouch) != 0 ? CrouchedChest : (stance & StanceReviving) != 0 ? HelpingChest : StandingChest;

    /// <summary>Nobody ducks at once.</summary>
    internal static void MoveChest(Combatant body, float height) => body.chestHeight = Maths.MoveTowards(body.chestHeight, height, 4f * Clock.Delta);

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
        Object.GetOrAdd<PlayerBody>();
        if (!local) return;

        Object.GetOrAdd<ProgressionTracker>();
        PlayerCombat.Local = _combat;
        AudioPlayer.ListenerOwner = _combat;
        if (_combat.Exists()) ArmoryMenu.MakeReady(_combat);
        RunSaveRuntime.MakeReady();
    }

    private void ListenToWallet()
    {
        if (!_wallet.Exists()) return;
        _wallet.Earned.Listen(this, TellEarned);
        _wallet.Denied.Listen(this, TellDenied);
    }

    private void Enable<T>(bool on) where T : Component
    {
        if (Object.Get<T>() is { } component) component.Enabled = on;
    }

    private void OnMoney(RunTotal before, RunTotal now)
    {
        if (!IsServer && _wallet.Exists()) _wallet.MirrorMoney(now);
    }
}
