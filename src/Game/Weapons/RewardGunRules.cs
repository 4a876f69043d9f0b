namespace Quellor;

/// <summary>What each reward gun does that no ordinary gun can: its traits and the formulas of its mechanic.</summary>
public static partial class RewardGunRules
{
    public static bool IsAkimbo(RewardGunMech mech) => mech is RewardGunMech.Akimbo or RewardGunMech.AkimboIncendiary;

    /// <summary>Its rounds spit fire where they strike.</summary>
    public static bool IncendiaryRounds(RewardGunMech mech) => mech is RewardGunMech.Thermal or RewardGunMech.AkimboIncendiary;

    /// <summary>A hit sets the enemy on fire.</summary>
    public static bool Ignites(RewardGunMech mech) => mech is RewardGunMech.Thermal or RewardGunMech.Flamethrower or RewardGunMech.AkimboIncendiary;

    /// <summary>Always fires armour-piercing rounds.</summary>
    public static bool PermanentRounds(RewardGunMech mech) => mech == RewardGunMech.DrumSmgAP;

    /// <summary>What is in the gun, special rounds that it always fires included.</summary>
    public static RoundsKind RoundsOf(WeaponData gun, RoundsKind loaded) => loaded == RoundsKind.None && PermanentRounds(gun.rewardMech) ? RoundsKind.ArmorPiercing : loaded;

    /// <summary>Metres at which enemies hear what is launched. A string and a tube alarm nobody.</summary>
    public static float LaunchNoise(RewardGunMech mech) => mech switch
    {
        RewardGunMech.LockOn => 60f,
        RewardGunMech.RailLance => 45f,
        _ => 0f,
    };

    public static bool Heavy(RewardGunMech mech) => mech is
        RewardGunMech.GrenadeLauncher or RewardGunMech.LockOn or RewardGunMech.Minigun or RewardGunMech.Flamethrower or RewardGunMech.RailLance;

    public static bool Projectile(RewardGunMech mech) => mech is
        RewardGunMech.Crossbow or RewardGunMech.GrenadeLauncher or RewardGunMech.LockOn or RewardGunMech.RailLance;

    public static bool SilentShot(RewardGunMech mech) => mech is RewardGunMech.Flamethrower or RewardGunMech.RailLance;

    public static bool NoBrass(RewardGunMech mech) => SilentShot(mech);

    public static bool NoAdsSight(RewardGunMech mech) => IsAkimbo(mech) || mech is RewardGunMech.Minigun or RewardGunMech.Flamethrower;

    /// <summary>Damage after passing through this many targets.</summary>
    public static float PierceDamage(float damage, int index, float keep) => index < 1 ? damage : MathF.Pow(Maths.Clamp01(keep), index) * damage;

    /// <summary>How many targets one round hits.</summary>
    public static int MaxTargets(int pierce) => Math.Max(0, pierce) + 1;

    /// <summary>A head hit that ends every target up to a size, armour or not.</summary>
    public static float HeadshotLethal(float damage, bool head, float cap, float targetMax, float targetCurrent, float targetArmor, bool boss) =>
        cap > 0f && targetMax <= cap && head && !boss ? Math.Max(damage, targetCurrent + targetArmor + 1f) : damage;

    public static float BossDamage(float damage, bool boss, float factor) => boss && factor > 0f ? damage * factor : damage;

    /// <summary>Fills the magazine first, then the pouch, up to its cap.</summary>
    /// <returns>The new reserve.</returns>
    public static int Refill(int reserve, int maxReserve, int mag, int magSize, int resupply, out int newMag)
    {
        if (resupply < 1)
        {
            newMag = Math.Max(mag, magSize);
            return Math.Max(reserve, maxReserve);
        }

        var into = Math.Min(resupply, Math.Max(0, magSize - mag));
        newMag = mag + into;
        return Math.Max(reserve, Math.Min(maxReserve, reserve + resupply - into));
    }
}
