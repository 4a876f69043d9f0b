namespace Quellor;

/// <summary>
/// What a player does with the hands: guns, blows, using and buying. Runs after the motor, and tells it what the hands don't allow.
/// </summary>
[Order(update: 10)]
public sealed partial class PlayerCombat : Component
{
    /// <summary>The player of this device; absent until it is spawned.</summary>
    public static PlayerCombat? Local { get; internal set; }

    public PlayerInputReader? input;
    public PlayerMotor? motor;
    public CameraRig? rig;
    public Health? health;
    public Wallet? wallet;

    /// <summary>Index of the player in the session, in the order of joining.</summary>
    public int playerIndex;

    /// <summary>Combat input is ignored while this is set.</summary>
    public bool Disabled { get; set; }

    /// <summary>A short line on the player's screen.</summary>
    [Pending("Head-up display")]
    public void ShowToast(string text) { }

    protected override void OnCreated()
    {
        if (!input.Exists()) input = Object.Get<PlayerInputReader>();
        if (!motor.Exists()) motor = Object.Get<PlayerMotor>();
        if (!rig.Exists()) rig = Object.GetInChildren<CameraRig>(includeInactive: true);
        if (!health.Exists()) health = Object.Get<Health>();
        if (!wallet.Exists()) wallet = Object.Get<Wallet>();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Local = null;
}
