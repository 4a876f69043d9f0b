namespace Quellor;

/// <summary>What a player does with the hands: guns, melee, interaction.</summary>
[Pending("Player combat core")]
public sealed partial class PlayerCombat : Component
{
    /// <summary>The player of this device; absent until it is spawned.</summary>
    public static PlayerCombat? Local { get; private set; }

    public PlayerInputReader? input;
    public Health? health;
    public Wallet? wallet;

    /// <summary>Index of the player in the session, in the order of joining.</summary>
    public int playerIndex;

    /// <summary>Combat input is ignored while this is set.</summary>
    public bool Disabled { get; set; }

    protected override void OnCreated()
    {
        if (!input.Exists()) input = Object.Get<PlayerInputReader>();
        if (!health.Exists()) health = Object.Get<Health>();
        if (!wallet.Exists()) wallet = Object.Get<Wallet>();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Local = null;
}
