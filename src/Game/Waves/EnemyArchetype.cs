namespace Quellor;

/// <summary>An enemy type as a designer fills it in: body, speed, gun habits and pay. One record a type, never changed in play.</summary>
public sealed partial class EnemyArchetype
{
    public const float StandardHeadMultiplier = 2f;

    public string displayName = "Soldier";
    public EnemyRole role = EnemyRole.Standard;
    public EnemyTraits traits;
    public EnemyTactics tactics;
    public EnemyFire fire;

    /// <summary>No wave brings him: a rifleman comes in his place.</summary>
    public bool keptBack;

    /// <summary>What it is made of: its kind of body, its mind, and what it can do beyond a soldier's trade. Null is a plain soldier.</summary>
    public Template? template;

    /// <summary>Hit points before the wave scales them.</summary>
    public float health = 100f;

    /// <summary>Armour points at spawn.</summary>
    public float armor;

    public float headMultiplier = StandardHeadMultiplier;
    public float frontPlateMultiplier = 1f;
    public float backPackMultiplier = 1f;
    public float scale = 1f;

    /// <summary>How much larger than that it is shown: soldiers are easier to make out.</summary>
    public float shownScale = 1.1f;

    /// <summary>Metres above its feet from which a body of normal size sees.</summary>
    public float eyeHeight = 1.6f;

    /// <summary>Metres above its feet that others aim at.</summary>
    public float chestHeight = 1.25f;

    /// <summary>Metres a second.</summary>
    public float walkSpeed = 3.4f;

    public float runSpeed = 5.2f;

    /// <summary>Metres; the fight is held between the two.</summary>
    public float preferredRangeMin = 10f;

    public float preferredRangeMax = 28f;

    /// <summary>Seconds between steps to the side.</summary>
    public float strafeInterval = 3.5f;

    /// <summary>Degrees a second.</summary>
    public float turnRate = 360f;

    /// <summary>Fired when no tier weapon applies.</summary>
    public WeaponData? weapon;

    /// <summary>One a threat tier, 0 to 4.</summary>
    public WeaponData?[] tierWeapons = [];

    /// <summary>Metres; no shot from farther away.</summary>
    public float engageRange = 45f;

    /// <summary>Degrees.</summary>
    public float aimError = 2.6f;

    /// <summary>Seconds from seeing to shooting.</summary>
    public float reactionTime = 0.5f;

    public int burstMin = 3;
    public int burstMax = 5;
    public float burstPauseMin = 0.6f;
    public float burstPauseMax = 1.3f;
    public bool fireWhileMoving = true;
    public float meleeDamage = 20f;
    public float meleeRange = 1.8f;
    public float meleeWindup = 0.35f;
    public float meleeCooldown = 1.1f;

    /// <summary>Metres; above 0 the blow hits everyone around.</summary>
    public float meleeAoeRadius;

    /// <summary>How strongly near misses pin it down; 0 never.</summary>
    public float suppressionScale = 1f;

    /// <summary>Share of each hit that reaches it.</summary>
    public float damageTaken = 1f;

    /// <summary>How much it prefers a sentry that shoots at it, in metres that the sentry may be farther away than a person.</summary>
    public float sentryGrudge = 12f;

    /// <summary>Carried at spawn.</summary>
    public int fragGrenades;

    public int stunGrenades;
    public int smokeGrenades;

    /// <summary>Of its shouts; a large man sounds deep.</summary>
    public float voicePitch = 1f;

    /// <summary>What a head hit is worth on this body, relative to the weapon's own factor.</summary>
    public float HeadScale => Math.Max(0.5f * headMultiplier, 0.1f);

    /// <summary>Whether it has all of these traits.</summary>
    public bool Is(EnemyTraits all) => (traits & all) == all;
}
