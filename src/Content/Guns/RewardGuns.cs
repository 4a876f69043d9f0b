/*
 * Joins two sources into finished weapon data: a spec says what sets a reward gun apart, and the
 * gun for sale that the spec names as its proxy fills in the rest, such as ammo price, aiming
 * times and sounds. Build and Prototypes both run through Make, which creates new data and changes
 * nothing in the guns passed in. No result is kept between calls.
 */
namespace Quellor.Content;

/// <summary>
/// Makes guns of what <see cref="RewardGunRules.Guns"/> says. Whatever isn't said there is taken from a gun for sale that handles alike. The gold
/// one is the same gun at its best.
/// </summary>
internal static class RewardGuns
{
    /// <summary>How much better a gold one hits, loads and lasts.</summary>
    private const float GoldDamage = 1.15f, GoldReload = 0.92f, GoldReserve = 1.25f;

    /// <summary>
    /// Each spec yields two neighbours, the plain gun and then its gold twin, so the spec at index
    /// 3 ends up at 6 and 7.
    /// </summary>
    public static WeaponData[] Build(WeaponData[] forSale) => [.. RewardGunRules.Guns.SelectMany(spec => new[] { Make(spec, forSale, gold: false), Make(spec, forSale, gold: true) })];

    /// <summary>
    /// The with expressions copy the specs, so the rules keep their own values. These two get no
    /// gold twin.
    /// </summary>
    public static WeaponData[] Prototypes(WeaponData[] forSale) =>
        [Make(RewardGunRules.FlameSpec with { asset = "MG_Emberline" }, forSale, gold: false), Make(RewardGunRules.OrbSpec with { asset = "MG_Lance", proxy = "Keeneye", adsFov = 58f }, forSale, gold: false)];

    private static WeaponData Make(RewardGunRules.Spec spec, WeaponData[] forSale, bool gold)
    {
        // The proxy must name a gun in forSale: Find gives null otherwise, and reading its values
        // below fails. With equal names the first one counts.
        var like = Array.Find(forSale, gun => gun.Name == spec.proxy)!;
        // Without sights nothing gathers the shots again, so the cone stays as it is.
        var steady = RewardGunRules.NoAdsSight(spec.mech);
        // Factors of 1 leave a plain gun as its spec says. The reload factor is below 1 because it
        // scales a time: 2 s become 1.84 s in gold.
        var (harder, quicker, longer) = gold ? (GoldDamage, GoldReload, GoldReserve) : (1f, 1f, 1f);
        // Direct damage is scaled by worth and by gold, splash damage by gold alone. The reserve
        // is rounded up to whole rounds, so 30 give 37.5 and then 38 in gold.
        return new WeaponData(gold ? RewardGunRules.GoldAsset(spec.asset) : spec.asset)
        {
            displayName = gold ? $"Gold {spec.display}" : spec.display, weaponClass = spec.cls, price = 0, ammoPrice = like.ammoPrice, blurb = spec.ability,
            damage = spec.damage * spec.worth * harder, minDamage = spec.minDamage * spec.worth * harder, falloffStart = spec.falloffStart, falloffEnd = spec.falloffEnd, range = spec.range, headMultiplier = spec.head, pellets = spec.pellets,
            rpm = spec.rpm, automatic = spec.automatic, magSize = spec.mag, maxReserve = (int)MathF.Ceiling(spec.reserve * longer), reloadTime = spec.reload * quicker, rewardResupply = spec.resupply,
            equipTime = like.equipTime, adsTime = like.adsTime, adsFov = spec.adsFov, moveSpeedMultiplier = spec.move, hasScope = spec.scope,
            hipSpread = spec.hipSpread, adsSpread = spec.adsSpread, bloomPerShot = steady ? 0f : like.bloomPerShot, maxBloom = like.maxBloom, bloomRecovery = like.bloomRecovery, moveSpreadPenalty = like.moveSpreadPenalty,
            recoilVertical = spec.recoilV, recoilHorizontal = spec.recoilH, recoilRecovery = like.recoilRecovery, shakeOnFire = spec.shake,
            soundPitch = like.soundPitch, soundBody = like.soundBody, soundDecay = like.soundDecay, soundVolume = like.soundVolume, tracerChance = like.tracerChance, tracerColor = like.tracerColor,
            revolver = spec.mech == RewardGunMech.Magnum, sustainedFireLimit = 0f,
            tacticalReloadScale = RewardGunRules.SingleClip(spec.mech) ? 1f : like.tacticalReloadScale, emptyReloadScale = RewardGunRules.SingleClip(spec.mech) ? 1f : like.emptyReloadScale,
            rewardMech = spec.mech, rewardArtProxy = like, rewardIsGold = gold, rewardPierce = spec.pierce, rewardPierceKeep = spec.pierceKeep, rewardHeadshotLethalMaxHp = spec.headshotLethalMaxHp, rewardBossMult = spec.bossMult,
            rewardChargeTime = spec.chargeTime, rewardSpinUp = spec.spinUp, rewardFiringMove = spec.firingMove, rewardProjectileSpeed = spec.projectileSpeed, rewardProjectileGravity = spec.projectileGravity,
            rewardSplash = spec.splash, rewardSplashDamage = spec.splashDamage * harder, rewardArmDistance = spec.armDistance, rewardAltAmmo = spec.altAmmo,
            rewardLockTime = spec.lockTime, rewardLockRange = spec.lockRange, rewardLockCone = spec.lockCone, rewardReloadUpgradeFloor = spec.reloadUpgradeFloor,
        };
    }
}
