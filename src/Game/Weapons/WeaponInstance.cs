namespace Quellor;

/// <summary>
/// One carried gun: its rounds, tier, attachments, barrel heat and trigger. Players, companions and enemies hold the same thing;
/// a player's gun also has <see cref="realisticHandling"/> and <see cref="perks"/>. Its holder ticks it every frame.
/// </summary>
public sealed partial class WeaponInstance
{
    private static readonly Phrases<int> TierUnlockIds = new(static tier => $"upgrade.Mk{tier}");
    private static readonly Phrases<(string Name, int Tier)> NamesWithTier = new(static gun => $"{gun.Name} {TierName(gun.Tier)}");

    public readonly WeaponData data;

    /// <summary>Factor on damage, set by companions and enemies.</summary>
    public float damageScale = 1f;

    /// <summary>
    /// Players' guns: a reload with rounds left is faster and keeps one in the chamber, machine guns overheat, low magazines are announced.
    /// </summary>
    public bool realisticHandling;

    /// <summary>The holder's perks, or null.</summary>
    public PlayerPerks? perks;

    /// <param name="full">With all its rounds; else with none.</param>
    public WeaponInstance(WeaponData data, bool full = true)
    {
        this.data = data;
        if (full)
        {
            Mag = MagSize;
            Reserve = MaxReserve;
            RewardAltLeft = data.rewardAltAmmo;
        }

        MountFactoryFit();
    }

    /// <summary>Rounds in the magazine; one more than it holds with a round in the chamber.</summary>
    public int Mag { get; private set; }

    /// <summary>Spare rounds.</summary>
    public int Reserve { get; private set; }

    /// <summary>Picked up from the ground.</summary>
    public bool Scavenged { get; set; }

    /// <summary>Money paid for tiers and attachments.</summary>
    public int UpgradeSpend { get; private set; }

    public string DisplayName => Tier < 2 ? data.displayName : NamesWithTier[(data.displayName, Tier)];
}
