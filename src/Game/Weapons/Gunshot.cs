namespace Quellor;

/// <summary>One shot as it leaves the gun: <see cref="Ballistics.FireShot"/> needs to know nothing else.</summary>
/// <param name="Seed">Equal seeds give equal pellets, here and on the host.</param>
/// <param name="Scale">Factor on the damage of the gun, beside that of its tier.</param>
public readonly record struct Gunshot(WeaponData Gun, ShotAim Aim, ShotMake Make, SceneObject? Shooter, Team Team, int Seed, float Scale = 1f)
{
    /// <summary>Some guns have special rounds of their own.</summary>
    public RoundsKind Rounds => RewardGunRules.RoundsOf(Gun, Make.Rounds);

    /// <summary>On the damage that its gun does as it comes.</summary>
    public float DamageScale => Scale * WeaponInstance.TierDamage(Make.Tier);

    /// <summary>For whoever fires by chance.</summary>
    public static int AnySeed() => Dice.Rules.Range(int.MinValue, int.MaxValue);
}

/// <summary>Where a shot goes.</summary>
/// <param name="Up">Turns the pattern of pellets.</param>
/// <param name="Spread">Half of the cone, in degrees.</param>
/// <param name="Muzzle">Where flash and tracers start.</param>
public readonly record struct ShotAim(Vector3 From, Vector3 Way, Vector3 Up, float Spread, Vector3 Muzzle)
{
    /// <summary>Exactly there.</summary>
    public static ShotAim Along(Vector3 from, Vector3 way) => new(from, way, Vector3.UnitY, 0f, from);
}

/// <summary>What a shot is made of: the gun's tier, special rounds and a suppressor. On the net it is one byte.</summary>
public readonly record struct ShotMake
{
    // The tier in bits 0 to 3, the rounds in 4 and 5, the suppressor in 7.
    private const int TierMask = 15, RoundsShift = 4, SuppressedFlag = 128;

    public ShotMake(int tier, RoundsKind rounds = RoundsKind.None, bool suppressed = false)
    {
        Tier = Math.Clamp(tier, 1, WeaponInstance.MaxTier);
        Rounds = RoundsRules.Valid(rounds) ? rounds : RoundsKind.None;
        Suppressed = suppressed;
    }

    /// <summary>Whatever the byte holds, what comes out is sound.</summary>
    public ShotMake(byte packed)
        : this(packed & TierMask, (RoundsKind)(packed >> RoundsShift & 3), (packed & SuppressedFlag) != 0)
    {
    }

    /// <summary>A gun as it comes, with ordinary rounds.</summary>
    public static ShotMake Plain { get; } = new(1);

    public int Tier { get; }

    public RoundsKind Rounds { get; }

    public bool Suppressed { get; }

    /// <summary>Rounds of the highest tier go through armour plates.</summary>
    public bool GoesThroughPlates => Tier >= WeaponInstance.MaxTier;

    public byte Packed => (byte)((Suppressed ? SuppressedFlag : 0) | (int)Rounds << RoundsShift | Tier);
}
