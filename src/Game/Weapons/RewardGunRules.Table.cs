/*
 * Holds the tuning numbers of the reward guns as static data: one Spec for each map in Guns, and
 * two more, OrbSpec and FlameSpec, which stand outside that list and name no map. The rules of the
 * same class choose behaviour by a gun's mech, so an entry's mech and its numbers have to be
 * changed together. RewardOrb reads OrbSpec afresh at each use, for its flight, its strikes and
 * the look of its burst. Order matters only in Guns, where an entry moved or put in between would
 * shift the places of those after it.
 */
namespace Quellor;

/// <summary>The gun of each map, as a designer reads it. What isn't named is zero.</summary>
public static partial class RewardGunRules
{
    /// <summary>A new one comes last, wherever its map stands: what players have earned is kept by these places.</summary>
    public static readonly Spec[] Guns =
    [
        new()
        {
            // Two traits of this entry hang on its mech: Akimbo makes NoAdsSight true, and the two
            // spreads are equal, so aiming gains no accuracy. At 600 rounds a minute a shot comes
            // every 0.1 s. RewardGunUpgrades.Reserve turns 144 into 180 from level 1, while Mag
            // leaves 24 alone because there is a reserve. No resupply is named, and
            // RewardGunRules.Refill given 0 fills magazine and reserve completely. Given 3, as for
            // the launcher of rimeyard, a magazine of 4 out of 6 takes 2 and the reserve gets 1.
            map = "zirodidez", asset = "MG_Akimbo_Zirodidez", display = "Twin Jackals", proxy = "Pike9", ability = "DUAL WIELD", abilityShort = "DUAL", mech = RewardGunMech.Akimbo, cls = WeaponClass.Sidearm,
            damage = 28f, minDamage = 18f, falloffStart = 14f, falloffEnd = 38f, range = 90f, head = 1.8f, pellets = 1,
            rpm = 600f, mag = 24, reserve = 144, reload = 1.8f, hipSpread = 1.6f, adsSpread = 1.6f, adsFov = 65f, move = 1f, recoilV = 0.9f, recoilH = 0.5f, shake = 0.12f,
        },
        new()
        {
            map = "redline", asset = "MG_Magnum_Redline", display = "Redline .50", proxy = "Poleaxe44", ability = "PIERCING", abilityShort = "PIERCE", mech = RewardGunMech.Magnum, cls = WeaponClass.Sidearm,
            damage = 120f, minDamage = 85f, falloffStart = 25f, falloffEnd = 70f, range = 150f, head = 2f, pellets = 1,
            rpm = 150f, mag = 6, reserve = 36, reload = 1.8f, hipSpread = 2.2f, adsSpread = 0.25f, adsFov = 48f, move = 0.97f, recoilV = 4.2f, recoilH = 0.8f, shake = 0.35f,
            pierce = 1, pierceKeep = 0.75f, headshotLethalMaxHp = 600f,
        },
        new()
        {
            map = "dustline", asset = "MG_Crossbow_Dustline", display = "Dust Viper", proxy = "Crosswind", ability = "EXPLOSIVE BOLTS", abilityShort = "BOLTS", mech = RewardGunMech.Crossbow, cls = WeaponClass.Marksman,
            damage = 160f, minDamage = 160f, falloffStart = 999f, falloffEnd = 1000f, range = 120f, head = 2.2f, pellets = 1,
            rpm = 60f, mag = 1, reserve = 14, reload = 2.4f, hipSpread = 1.5f, adsSpread = 0.1f, adsFov = 40f, move = 0.97f, recoilV = 1.2f, recoilH = 0.2f, shake = 0.15f,
            altAmmo = 3, projectileSpeed = 70f, projectileGravity = 4.5f, splash = 3.2f, splashDamage = 180f, armDistance = 3f,
        },
        new()
        {
            map = "rimeyard", asset = "MG_GrenadeLauncher_Rimeyard", display = "Rimebreak GL", proxy = "Mauler", ability = "GRENADES", abilityShort = "40MM", mech = RewardGunMech.GrenadeLauncher, cls = WeaponClass.Shotgun,
            head = 1f, pellets = 1,
            rpm = 90f, mag = 6, reserve = 12, resupply = 3, reload = 2.6f, hipSpread = 1.2f, adsSpread = 0.6f, adsFov = 58f, move = 0.9f, recoilV = 3.4f, recoilH = 0.6f, shake = 0.42f,
            projectileSpeed = 42f, projectileGravity = 9.81f, splash = 5.5f, splashDamage = 210f, armDistance = 8f,
        },
        new()
        {
            map = "chaffmoor", asset = "MG_DrumShotgun_Chaffmoor", display = "Harvester", proxy = "Ravager", ability = "AUTO SHOTGUN", abilityShort = "AUTO", mech = RewardGunMech.DrumShotgun, cls = WeaponClass.Shotgun,
            worth = 1.4f, damage = 10f, minDamage = 4f, falloffStart = 9f, falloffEnd = 28f, range = 38f, head = 1.3f, pellets = 8,
            rpm = 330f, automatic = true, mag = 20, reserve = 60, reload = 2.2f, hipSpread = 4.2f, adsSpread = 3f, adsFov = 58f, move = 0.93f, recoilV = 1.9f, recoilH = 0.9f, shake = 0.3f,
        },
        new()
        {
            map = "nightweir", asset = "MG_Thermal_Nightweir", display = "Nightweir Owl", proxy = "Keeneye", ability = "THERMAL + FIRE", abilityShort = "TH+FIRE", mech = RewardGunMech.Thermal, cls = WeaponClass.Marksman,
            worth = 1.75f, damage = 94f, minDamage = 80f, falloffStart = 80f, falloffEnd = 200f, range = 240f, head = 2.3f, pellets = 1,
            rpm = 110f, mag = 8, reserve = 48, reload = 2.2f, hipSpread = 3f, adsSpread = 0.05f, adsFov = 22f, move = 0.93f, recoilV = 2.6f, recoilH = 0.3f, shake = 0.28f, scope = true,
        },
        new()
        {
            map = "stillcrane", asset = "MG_LockOn_Stillcrane", display = "Skyhook", proxy = "Mauler", ability = "LOCK-ON", abilityShort = "LOCK-ON", mech = RewardGunMech.LockOn, cls = WeaponClass.Shotgun,
            head = 1f, pellets = 1,
            rpm = 60f, mag = 1, reserve = 2, resupply = 3, reload = 2.5f, hipSpread = 1f, adsSpread = 0.3f, adsFov = 40f, move = 0.88f, recoilV = 4.5f, recoilH = 0.8f, shake = 0.55f, scope = true,
            lockTime = 1.3f, lockRange = 140f, lockCone = 6f,
        },
        new()
        {
            map = "panefall", asset = "MG_Minigun_Panefall", display = "Glasscutter", proxy = "Warthog", ability = "MINIGUN", abilityShort = "MINIGUN", mech = RewardGunMech.Minigun, cls = WeaponClass.LMG,
            worth = 1.52f, damage = 15f, minDamage = 10f, falloffStart = 30f, falloffEnd = 80f, range = 120f, head = 1.4f, pellets = 1,
            rpm = 1500f, automatic = true, mag = 250, reserve = 250, resupply = 100, reload = 3.44f, hipSpread = 3.2f, adsSpread = 2.2f, adsFov = 60f, move = 0.82f, recoilV = 0.35f, recoilH = 0.4f, shake = 0.12f,
            spinUp = 0.55f, firingMove = 0.7f, reloadUpgradeFloor = 0.98f,
        },
        new()
        {
            map = "emberloft", asset = "MG_Flamethrower_Emberloft", display = "Ember Drum", proxy = "Mantis", ability = "ARMOR PIERCING", abilityShort = "AP", mech = RewardGunMech.DrumSmgAP, cls = WeaponClass.SMG,
            worth = 1.8f, damage = 21f, minDamage = 14f, falloffStart = 12f, falloffEnd = 30f, range = 90f, head = 1.5f, pellets = 1,
            rpm = 700f, automatic = true, mag = 50, reserve = 150, reload = 2.2f, hipSpread = 2.6f, adsSpread = 0.5f, adsFov = 58f, move = 0.93f, recoilV = 1.1f, recoilH = 0.6f, shake = 0.16f,
        },
        new()
        {
            map = "kilnscar", asset = "MG_RailLance_Kilnscar", display = "Kiln Furies", proxy = "Cicada", ability = "INCENDIARY", abilityShort = "FIRE", mech = RewardGunMech.AkimboIncendiary, cls = WeaponClass.SMG,
            worth = 2f, damage = 11f, minDamage = 7f, falloffStart = 8f, falloffEnd = 20f, range = 60f, head = 1.4f, pellets = 1,
            rpm = 1800f, automatic = true, mag = 60, reserve = 420, reload = 2.05f, hipSpread = 2.4f, adsSpread = 2.4f, adsFov = 65f, move = 0.97f, recoilV = 0.45f, recoilH = 0.5f, shake = 0.08f,
        },
    ];

    /// <summary>Seeks enemies, strikes at those it passes, and bursts. On no map yet.</summary>
    public static readonly Spec OrbSpec = new()
    {
        display = "Shock Orb", mech = RewardGunMech.RailLance, cls = WeaponClass.Marksman,
        damage = 250f, minDamage = 250f, falloffStart = 999f, falloffEnd = 1000f, range = 60f, head = 1f, pellets = 1,
        rpm = 55f, mag = 2, reserve = 2, resupply = 1, reload = 2.2f,
        zapTargets = 3, bossMult = 3.5f, chargeTime = 1.1f, projectileSpeed = 18f, splash = 4.5f, splashDamage = 250f, seekRange = 24f, seekCone = 70f, seekTurn = 130f, zapRadius = 4f, zapTick = 0.25f, zapDamage = 14f, orbLife = 3.35f,
    };

    /// <summary>A jet of burning fuel. On no map yet.</summary>
    public static readonly Spec FlameSpec = new()
    {
        display = "Emberline", proxy = "Bison", mech = RewardGunMech.Flamethrower, cls = WeaponClass.LMG,
        damage = 6f, minDamage = 2.5f, falloffStart = 4f, falloffEnd = 14.5f, range = 14.5f, head = 1f, pellets = 6,
        rpm = 600f, automatic = true, mag = 100, reserve = 100, resupply = 50, reload = 3.4f, hipSpread = 7f, adsSpread = 6f, adsFov = 62f, move = 0.88f, recoilV = 0.05f, recoilH = 0.05f, shake = 0.04f,
    };
}
