namespace Quellor;

/// <summary>What the effects may cost: switches and limits, with a preset for strong and one for weak machines.</summary>
public static class FxQuality
{
    /// <summary>The weak preset is in force.</summary>
    public static bool Low;

    public static bool MuzzleLights;
    public static int MaxMuzzleLights;

    /// <summary>Casings from the player's own gun.</summary>
    public static bool ShellCasings;

    /// <summary>Casings from everybody else's.</summary>
    public static bool WorldShells;

    public static bool DroppedMags;
    public static int MaxDroppedMags;

    /// <summary>Seconds.</summary>
    public static float DroppedMagLife;

    public static bool BarrelSmoke;
    public static bool BlastScreenFx;

    /// <summary>After a near blast.</summary>
    public static bool EarRinging;

    /// <summary>How hard blasts shake the view, 0 to 1.</summary>
    public static float BlastShakeScale;

    /// <summary>Smoke and fire fade out where they meet solid things.</summary>
    public static bool SoftParticles;

    /// <summary>Factor on how many particles a burst has.</summary>
    public static float ParticleScale;

    public static int MaxBulletHoles;

    /// <summary>Seconds.</summary>
    public static float BulletHoleLife;

    public static bool FootDust;

    /// <summary>Smoke of long bursts.</summary>
    public static bool BurstSmoke;

    static FxQuality() => ApplyPreset(low: false);

    public static void ApplyPreset(bool low)
    {
        Low = low;
        MuzzleLights = WorldShells = BarrelSmoke = BlastScreenFx = SoftParticles = !low;
        ShellCasings = DroppedMags = EarRinging = FootDust = BurstSmoke = true;
        (MaxMuzzleLights, MaxDroppedMags, DroppedMagLife) = low ? (0, 4, 10f) : (6, 12, 20f);
        (MaxBulletHoles, BulletHoleLife, ParticleScale) = low ? (40, 20f, 0.5f) : (96, 45f, 1f);
        BlastShakeScale = 1f;
    }

    public static int Scaled(int count, int min) => Math.Max(min, (int)Maths.Round(ParticleScale * count));

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => ApplyPreset(Device.IsMobile);
}
