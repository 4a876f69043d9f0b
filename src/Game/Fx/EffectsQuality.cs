namespace Quellor;

/// <summary>
/// What the effects of a fight may cost: switches, limits and amounts. An amount runs from 0, the least that still tells what happens, to 1;
/// an effect has both ends and takes what lies between: <c>Maths.Lerp(16f, 28f, FxQuality.Smoke)</c>.
/// </summary>
public sealed record EffectsQuality
{
    public static readonly EffectsQuality Full = new();

    /// <summary>For weak machines.</summary>
    public static readonly EffectsQuality Least = new()
    {
        Smoke = 0f, Fire = 0f, Sparks = 0f, Debris = 0f,
        MuzzleLights = false, WorldShells = false, BarrelSmoke = false, BlastScreenFx = false, SoftParticles = false,
        MaxMuzzleLights = 0, MaxDroppedMags = 4, DroppedMagLife = 10f, MaxBulletHoles = 40, BulletHoleLife = 20f, ParticleScale = 0.5f,
        MaxBlastLightRange = 10f, MaxBlastLightSeconds = 0.3f, ShotSmokeRange = 30f,
    };

    /// <summary>For the weakest.</summary>
    public static readonly EffectsQuality Lightest = Least with { MaxDroppedMags = 2, MaxBulletHoles = 24, ParticleScale = 0.35f };

    /// <summary>Amount of smoke, gas and fumes.</summary>
    public float Smoke { get; init; } = 1f;

    /// <summary>Amount of flames.</summary>
    public float Fire { get; init; } = 1f;

    /// <summary>Amount of sparks, glints and lightning.</summary>
    public float Sparks { get; init; } = 1f;

    /// <summary>Amount of what is thrown about and stays: dust, splinters, stains.</summary>
    public float Debris { get; init; } = 1f;

    public bool MuzzleLights { get; init; } = true;

    public int MaxMuzzleLights { get; init; } = 6;

    /// <summary>Casings from the player's own gun.</summary>
    public bool ShellCasings { get; init; } = true;

    /// <summary>Casings from everybody else's.</summary>
    public bool WorldShells { get; init; } = true;

    public bool DroppedMags { get; init; } = true;

    public int MaxDroppedMags { get; init; } = 12;

    /// <summary>Seconds.</summary>
    public float DroppedMagLife { get; init; } = 20f;

    public bool BarrelSmoke { get; init; } = true;

    public bool BlastScreenFx { get; init; } = true;

    /// <summary>After a near blast.</summary>
    public bool EarRinging { get; init; } = true;

    /// <summary>How hard blasts shake the view, 0 to 1.</summary>
    public float BlastShakeScale { get; init; } = 1f;

    /// <summary>Smoke and fire fade out where they meet solid things.</summary>
    public bool SoftParticles { get; init; } = true;

    /// <summary>Factor on how many particles a burst has, and on how many there can be.</summary>
    public float ParticleScale { get; init; } = 1f;

    public int MaxBulletHoles { get; init; } = 96;

    /// <summary>Seconds.</summary>
    public float BulletHoleLife { get; init; } = 45f;

    public bool FootDust { get; init; } = true;

    public float MaxBlastLightRange { get; init; } = float.PositiveInfinity;

    public float MaxBlastLightSeconds { get; init; } = float.PositiveInfinity;

    /// <summary>Metres up to which others' shots smoke.</summary>
    public float ShotSmokeRange { get; init; } = 60f;

    /// <summary>Blasts that throw up earth and smoke in one frame; more wait for the next.</summary>
    public int MaxBlastsAtOnce { get; init; } = int.MaxValue;

    /// <summary>Smoke of long bursts.</summary>
    public bool BurstSmoke { get; init; } = true;
}
