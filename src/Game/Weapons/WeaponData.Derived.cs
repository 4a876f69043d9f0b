namespace Quellor;

/// <summary>What follows from the numbers of a gun.</summary>
public sealed partial class WeaponData
{
    /// <summary>Marksman rifles up to this rate are worked by hand.</summary>
    private const float BoltMaxRpm = 60f;

    /// <summary>Seconds between two rounds.</summary>
    public float FireInterval => 60f / Math.Max(1f, rpm);

    public bool IsBurst => burstCount > 1;

    /// <summary>Seconds between two rounds of a burst.</summary>
    public float BurstInterval => 60f / Math.Max(1f, burstRpm);

    /// <summary>Seconds from the first round of a burst to the first of the next.</summary>
    public float BurstCycle => BurstInterval * Math.Max(0, burstCount - 1) + Math.Max(burstDelay, BurstInterval);

    /// <summary>Rounds a minute with a perfectly timed trigger.</summary>
    public float SustainedRpm => IsBurst ? burstCount * 60f / Math.Max(0.01f, BurstCycle) : rpm;

    public bool IsPump => weaponClass == WeaponClass.Shotgun && reloadPerShell && rpm <= PumpMaxRpm;

    public bool IsBolt => weaponClass == WeaponClass.Marksman && rpm <= BoltMaxRpm;

    public string FireModeName => IsBurst ? "Burst" : automatic ? "Auto" : IsBolt ? "Bolt" : IsPump ? "Pump" : "Semi";

    public WeaponCategory Category => weaponClass switch
    {
        WeaponClass.Sidearm => automatic ? WeaponCategory.MachinePistol : WeaponCategory.Handgun,
        WeaponClass.SMG => WeaponCategory.SMG,
        WeaponClass.Rifle => WeaponCategory.Rifle,
        WeaponClass.Shotgun => WeaponCategory.Shotgun,
        WeaponClass.Marksman => WeaponCategory.Marksman,
        _ => WeaponCategory.LMG,
    };

    public bool IsRewardGun => rewardMech != RewardGunMech.None;

    /// <summary>Reward guns only go where the sidearm is.</summary>
    public bool RewardSecondaryOnly => IsRewardGun;

    public bool RewardNoAdsSight => RewardGunRules.NoAdsSight(rewardMech);

    /// <summary>The model in the left hand of a pair; null for every other gun.</summary>
    public Template? RewardLeftArt => RewardGunRules.IsAkimbo(rewardMech) ? rewardArtLeft ?? ArtRegistry.I?.Weapon(this) : null;

    /// <summary>What is loaded is seen, and flies away with the shot.</summary>
    public bool FiresMagazine => heavyGear || rewardMech is RewardGunMech.Crossbow or RewardGunMech.LockOn;

    /// <summary>A launcher: its rounds hurt by their blast alone.</summary>
    public bool OnlyBursts => damage <= 0f;

    /// <summary>What one pull does up close: all pellets together, or the blast of a round that bursts.</summary>
    public float ShotDamage => !OnlyBursts ? damage * Math.Max(1, pellets) : rewardMech == RewardGunMech.LockOn ? PlayerEquipment.RocketDirectDamage : rewardSplashDamage;

    /// <summary>Metres from which on it does least, or which its rounds fly.</summary>
    public float ShotReach => falloffEnd > 0f ? Math.Min(falloffEnd, range) : rewardLockRange > 0f ? rewardLockRange : rewardProjectileSpeed * rewardProjectileSpeed / Math.Max(1f, rewardProjectileGravity);

    /// <summary>Damage of one pellet after this many metres.</summary>
    public float DamageAt(float distance) => damage + Maths.InverseLerp(falloffStart, falloffEnd, distance) * (minDamage - damage);
}
