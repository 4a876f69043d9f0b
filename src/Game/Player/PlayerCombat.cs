namespace Quellor;

/// <summary>
/// What a player does with the hands: guns, blows, using and buying. Runs after the motor, for the local player only, and tells
/// the motor and the camera what the hands don't allow. One file beside this one for each concern.
/// </summary>
[Order(update: 10)]
public sealed partial class PlayerCombat : Component
{
    private PlayerNet? _net;
    private PlayerEquipment? _gear;
    private PressLatch _fireGuard;

    /// <summary>The player of this device; absent until it is spawned.</summary>
    public static PlayerCombat? Local { get; internal set; }

    /// <summary>A player's gun was heard, whatever came of the shot.</summary>
    public static Signal<PlayerCombat> GunshotHeard { get; } = new();

    public PlayerInputReader? input;
    public PlayerMotor? motor;
    public CameraRig? rig;
    public WeaponViewModel? viewModel;
    public Health? health;
    public Wallet? wallet;
    public PlayerPerks? perks;

    /// <summary>Something else has the hands: the gun is out of sight.</summary>
    public Held<bool> HideViewModel { get; } = Held.Flag();

    /// <summary>A short line for the player's screen.</summary>
    public Signal<string> Toast { get; } = new();

    /// <summary>Combat input is ignored.</summary>
    public Held<bool> Disabled { get; } = Held.Flag();

    /// <summary>Helps a comrade up.</summary>
    public bool IsReviving => _holdTarget.Live() is ReviveInteractable wounded && wounded.IsHelping(this);

    private bool IsDead => health.Live() is { IsDead: true };

    /// <summary>Dead, or the run is over: he loads nothing any more that would be heard in the last film.</summary>
    private bool IsDone => IsDead || GameSession.I.Live() is { IsDecided: true };

    private bool Networked => _net.Live() is { IsSpawned: true };

    protected override void OnCreated()
    {
        _net = Object.Get<PlayerNet>();
        _gear = Object.Get<PlayerEquipment>();
        if (!input.Exists()) input = Object.Get<PlayerInputReader>();
        if (!motor.Exists()) motor = Object.Get<PlayerMotor>();
        if (!rig.Exists()) rig = Object.GetInChildren<CameraRig>(includeInactive: true);
        if (!viewModel.Exists()) viewModel = Object.GetInChildren<WeaponViewModel>(includeInactive: true);
        if (!health.Exists()) health = Object.Get<Health>();
        if (!wallet.Exists()) wallet = Object.Get<Wallet>();
        if (!perks.Exists()) perks = Object.Get<PlayerPerks>();
    }

    protected override void OnStarted()
    {
        if (slots.Count > 0) return;
        foreach (var gun in startingWeapons) AddWeapon(RewardStartGun(gun));
        if (MapStartKit.LongGunFor(MapCatalog.ForScene(Scenes.Active.Name)) is { } given && !Owns(given, out _)) AddWeapon(given);
        Equip(0, force: true);
    }

    protected override void OnDisabled() => ReleaseHold();

    protected override void OnUpdate()
    {
        var delta = Clock.Delta;
        var frame = input.Exists() ? input.Frame : default;
        var downed = health.Live() is { IsDowned: true };
        var idle = Disabled || IsDead;
        if (idle) frame = default;
        if (downed) KeepOnlyTheGun(ref frame);
        // A pause sets nobody free: the dog is still there after it.
        TickPin(ref frame, delta, downed || IsDead);
        // The second half of a double click that has closed a menu may cost a round, but no rocket, grenade or bolt.
        var stray = MenuScreen.JustClosed && LaunchesRounds;
        if (_fireGuard.Step(idle || stray, input.Live() is { RawFireDown: true })) frame.fireHeld = frame.firePressed = false;

        TickLoans(downed);
        if (Current is not null)
        {
            TickGuns(delta);
            SwitchGuns(frame);
            Strike(frame, delta);
            AutoFire.Apply(this, ref frame, idle || _gear.Live() is { HasHands: true });
            UseRewardGun(ref frame, delta);
            UseLauncher(ref frame, delta, downed || IsDone);
            Reload(frame, delta);
            Aim(frame, delta);
            HoldBack(frame, delta);
            CurrentSpread = SpreadNow(downed);
            Shoot(frame, idle);
            ShowGun(frame, delta);
        }

        GiveOrder(frame);

        UpdateInteraction(frame, delta, downed || idle);
    }

    public void ShowToast(string text) => Toast.Raise(text);

    /// <summary>A sound that belongs to the player: near and in the middle here, in its place for others.</summary>
    public void OwnerSound(Sfx sound, float volume, float pitch = 1f) => AudioPlayer.PlayOwner(this, SoundBank.Get(sound, pitch), volume, pitch);

    public static void RaiseGunshot(PlayerCombat? player)
    {
        if (player.Exists()) GunshotHeard.Raise(player);
    }

    /// <summary>Who is down still shoots, and does nothing else.</summary>
    private static void KeepOnlyTheGun(ref InputFrame frame)
    {
        frame.sprintHeld = frame.sprintPressed = frame.swapPressed = frame.interactHeld = frame.interactPressed = frame.meleePressed = false;
        frame.slotPressed = frame.commandPressed = 0;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Local = null;
        Array.Clear(BlowHits);
        Array.Clear(UseHits);
    }
}
