namespace Quellor;

/// <summary>
/// A gun as a designer fills it in. One record a gun, found by name, never changed in play; what a fighter carries is a
/// <see cref="WeaponInstance"/>. Distances in metres, angles in degrees, times in seconds, rates in rounds a minute.
/// </summary>
public sealed partial class WeaponData : EngineObject
{
    /// <summary>Shotguns loaded shell by shell count as pump-action up to this rate.</summary>
    public const float PumpMaxRpm = 120f;

    /// <param name="name">The name that tables and saves use.</param>
    public WeaponData(string name) => Name = name;

    /// <summary>Name shown to the player.</summary>
    public string displayName = "Weapon";
    /// <summary>Class; drives category, attachment fit, penetration and many feel rules.</summary>
    public WeaponClass weaponClass = WeaponClass.Rifle;
    /// <summary>Purchase price.</summary>
    public int price = 1000;
    /// <summary>Price of an ammunition refill.</summary>
    public int ammoPrice = 250;
    /// <summary>One-line role for the armory card; empty means the class's generic line.</summary>
    public string blurb = "";

    // Damage
    /// <summary>Damage of one pellet up to falloffStart.</summary>
    public float damage = 28f;
    /// <summary>Damage from falloffEnd on.</summary>
    public float minDamage = 18f;
    /// <summary>Distance where fall-off begins.</summary>
    public float falloffStart = 20f;
    /// <summary>Distance where fall-off ends.</summary>
    public float falloffEnd = 45f;
    /// <summary>Trace length of a shot.</summary>
    public float range = 120f;
    /// <summary>Damage factor of a head hit (multiplied by the target's head scale).</summary>
    public float headMultiplier = 1.8f;

    // Rate of fire
    /// <summary>Pellets per shot (shotguns more than 1).</summary>
    public int pellets = 1;
    /// <summary>Rate of fire; on a burst gun it holds the sustained rate with a perfectly timed trigger (stat bars, computer-controlled tap cadence), the burst itself runs on burstRpm.</summary>
    public float rpm = 650f;
    /// <summary>Holding the trigger keeps firing; false for semi-automatic and burst guns (a burst gun needs a new press for each burst).</summary>
    public bool automatic = true;
    /// <summary>Rounds per trigger press; 0 or 1 means no burst.</summary>
    public int burstCount;
    /// <summary>Cyclic rate inside a burst.</summary>
    public float burstRpm = 900f;
    /// <summary>Least time from a burst's last round to the next burst's first round.</summary>
    public float burstDelay = 0.18f;

    // Magazine and reload
    /// <summary>Magazine size at tier 1.</summary>
    public int magSize = 30;
    /// <summary>Spare rounds at tier 1.</summary>
    public int maxReserve = 180;
    /// <summary>Magazine reload time, or time per shell when reloadPerShell.</summary>
    public float reloadTime = 2.1f;
    /// <summary>Shell-by-shell reload.</summary>
    public bool reloadPerShell;

    // Handling
    /// <summary>Time to bring the gun up.</summary>
    public float equipTime = 0.45f;
    /// <summary>Time to aim down the sights.</summary>
    public float adsTime = 0.22f;
    /// <summary>Camera field of view while aiming without an optic; the optics replace or cap it.</summary>
    public float adsFov = 50f;
    /// <summary>Carrier's move speed factor.</summary>
    public float moveSpeedMultiplier = 0.95f;

    // Spread and recoil
    /// <summary>Spread cone half-angle from the hip.</summary>
    public float hipSpread = 2.4f;
    /// <summary>Spread while aiming.</summary>
    public float adsSpread = 0.35f;
    /// <summary>Spread added per shot.</summary>
    public float bloomPerShot = 0.35f;
    /// <summary>Cap of the added spread.</summary>
    public float maxBloom = 2.5f;
    /// <summary>Added spread removed per second.</summary>
    public float bloomRecovery = 6f;
    /// <summary>Extra spread while moving.</summary>
    public float moveSpreadPenalty = 1.2f;
    /// <summary>Upward kick per shot.</summary>
    public float recoilVertical = 0.9f;
    /// <summary>Sideways kick per shot.</summary>
    public float recoilHorizontal = 0.35f;
    /// <summary>Share of the kick that recovers after firing stops.</summary>
    public float recoilRecovery = 0.7f;
    /// <summary>Camera shake per shot.</summary>
    public float shakeOnFire = 0.25f;

    // Look and sound
    /// <summary>Tracer tint.</summary>
    public Color tracerColor = new(1f, 0.85f, 0.5f);
    /// <summary>Chance that a shot draws a tracer.</summary>
    public float tracerChance = 0.5f;
    /// <summary>Synthesised shot voice: pitch.</summary>
    public float soundPitch = 1f;
    /// <summary>Synthesised shot voice: body.</summary>
    public float soundBody = 0.6f;
    /// <summary>Synthesised shot voice: decay.</summary>
    public float soundDecay = 0.22f;
    /// <summary>Shot loudness; also sets the noise radius.</summary>
    public float soundVolume = 0.8f;

    /// <summary>Built-in scope; no optic attachment fits.</summary>
    public bool hasScope;

    // Realistic handling
    /// <summary>Realistic handling: a reload with rounds left takes this share of the reload time and keeps one round chambered.</summary>
    public float tacticalReloadScale = 0.85f;
    /// <summary>Realistic handling: a reload from empty takes this multiple of the reload time.</summary>
    public float emptyReloadScale = 1.15f;
    /// <summary>Realistic handling, LMG class only: seconds of continuous fire before overheating; 0 never overheats.</summary>
    public float sustainedFireLimit = 5f;
    /// <summary>Realistic handling, LMG class only: seconds the gun cannot fire after overheating.</summary>
    public float overheatLockout = 1.5f;
    /// <summary>Revolver: no brass per shot, no extra chambered round, no extended magazine, no suppressor, no tier magazine growth.</summary>
    public bool revolver;
    /// <summary>Carried for a while in the place of a long gun. Nothing is sold for it, and it never lies on the ground.</summary>
    public bool heavyGear;

    // Reward guns
    /// <summary>Reward-gun mechanic; None is an ordinary gun.</summary>
    public RewardGunMech rewardMech;
    /// <summary>Existing gun whose model and voice stand in until this gun has its own art.</summary>
    public WeaponData? rewardArtProxy;
    /// <summary>The reward gun's own model.</summary>
    public Template? rewardArt;
    /// <summary>Akimbo: the left-hand gun's model.</summary>
    public Template? rewardArtLeft;

    /// <summary>This is a gold version: the same gun, a little better.</summary>
    public bool rewardIsGold;

    /// <summary>Rounds one refill gives; 0 means a full refill like any gun.</summary>
    public int rewardResupply;
    /// <summary>Extra enemies one round passes through.</summary>
    public int rewardPierce;
    /// <summary>Damage share kept per enemy passed.</summary>
    public float rewardPierceKeep = 1f;
    /// <summary>A head hit kills outright when the target's max health is at most this (0 off, never bosses).</summary>
    public float rewardHeadshotLethalMaxHp;
    /// <summary>Damage factor on bosses (0 or 1 none).</summary>
    public float rewardBossMult = 1f;

    /// <summary>Charge time of a charging gun.</summary>
    public float rewardChargeTime;

    /// <summary>Spin-up time.</summary>
    public float rewardSpinUp;

    /// <summary>Walk-speed share kept while the barrels turn.</summary>
    public float rewardFiringMove = 1f;

    /// <summary>Projectile speed.</summary>
    public float rewardProjectileSpeed;

    /// <summary>Projectile gravity.</summary>
    public float rewardProjectileGravity;

    /// <summary>Splash radius.</summary>
    public float rewardSplash;

    /// <summary>Splash damage.</summary>
    public float rewardSplashDamage;

    /// <summary>Arming distance.</summary>
    public float rewardArmDistance;

    /// <summary>Alternate rounds carried (explosive bolts).</summary>
    public int rewardAltAmmo;

    /// <summary>Lock-on time.</summary>
    public float rewardLockTime;

    /// <summary>Lock-on range.</summary>
    public float rewardLockRange;

    /// <summary>Lock-on cone.</summary>
    public float rewardLockCone;

    /// <summary>The reload kill upgrade never cuts the reload below this share.</summary>
    public float rewardReloadUpgradeFloor;
}
