namespace Quellor;

/// <summary>Barrels that spin up, coils that charge, rockets that lock on, two guns at once, bolts that one gets back.</summary>
public static partial class RewardGunRules
{
    /// <summary>Share of the spread that is left while both incendiary guns are held tight.</summary>
    public const float AkimboAimSpread = 0.65f;

    /// <summary>Seconds of flight that the grenade launcher's arc foretells, and every how many frames it is worked out anew.</summary>
    public const float LauncherArcSeconds = 4f;

    public const int LauncherArcEvery = 2;

    /// <summary>Seconds for which a bolt can be collected, and for which it flies at most.</summary>
    public const float BoltLife = 20f, BoltMaxFlight = 3f;

    private const float BoltPickup = 1.6f;

    /// <summary>Nothing charges or spins up at once.</summary>
    private const float Quickest = 0.05f;

    /// <summary>Nothing this near can be locked.</summary>
    private const float LockNearest = 2f;

    public static float Charge(float charge, bool held, float delta, float chargeTime) => held ? Math.Min(1f, charge + Math.Max(0f, delta) / Math.Max(Quickest, chargeTime)) : 0f;

    /// <summary>True in the one frame in which the charge is complete.</summary>
    public static bool ChargedNow(float before, float now, bool held) => held && before < 1f && now >= 1f;

    /// <summary>Barrels run down half as fast as they run up.</summary>
    public static float Spin(float spin, bool spinning, float delta, float spinUp)
    {
        var step = Math.Max(0f, delta) / Math.Max(Quickest, spinUp);
        return spinning ? Math.Min(1f, spin + step) : Math.Max(0f, spin - 0.5f * step);
    }

    public static bool SpunUp(float spin) => spin >= 1f;

    /// <summary>Pace of whoever carries a gun whose barrels turn.</summary>
    public static float MoveMultiplier(float gunMove, float spin, float firingMove) => gunMove * (1f - (1f - Maths.Clamp01(firingMove)) * Maths.Clamp01(spin));

    public static float Lock(float progress, bool onSameTarget, float delta, float lockTime) => onSameTarget ? Math.Min(1f, progress + Math.Max(0f, delta) / Math.Max(Quickest, lockTime)) : 0f;

    public static bool Locked(float progress) => progress >= 1f;

    public static bool InCone(float angle, float distance, float cone, float range) => distance <= range && angle <= cone && distance > LockNearest;

    /// <summary>Seconds until a pair fires again after both have fired.</summary>
    public static float AkimboPairDelay(float rpm) => 60f / Math.Max(1f, rpm);

    public static bool PicksUp(float distance, bool explosive, float age) => distance <= BoltPickup && age < BoltLife && !explosive;

    /// <summary>One way to reload, whether it is empty or not.</summary>
    public static bool SingleClip(RewardGunMech mech) => mech is RewardGunMech.Akimbo or RewardGunMech.Magnum or RewardGunMech.Crossbow or RewardGunMech.GrenadeLauncher
        or RewardGunMech.LockOn or RewardGunMech.Minigun or RewardGunMech.AkimboIncendiary;

    /// <summary>Seconds of the movements with which the hands load it: with rounds left, and empty. Zero for ordinary guns.</summary>
    public static (float Tactical, float Empty) ReloadClips(RewardGunMech mech) => mech switch
    {
        RewardGunMech.Akimbo or RewardGunMech.AkimboIncendiary => (1.8f, 1.8f),
        RewardGunMech.Magnum => (1.6f, 1.6f),
        RewardGunMech.Crossbow => (2.4f, 2.4f),
        RewardGunMech.GrenadeLauncher or RewardGunMech.LockOn => (LauncherClip, LauncherClip),
        RewardGunMech.DrumShotgun or RewardGunMech.DrumSmgAP => (1.7f, 2.25f),
        RewardGunMech.Thermal => (1.9f, 2.7f),
        RewardGunMech.Minigun => (3f, 3f),
        RewardGunMech.Flamethrower => (3f, 3.5f),
        RewardGunMech.RailLance => (1.9f, 2.25f),
        _ => default,
    };
}
