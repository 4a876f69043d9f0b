namespace Quellor;

/// <summary>The quality of effects in force, for those who make them. <see cref="EffectsQuality"/> says what each part means.</summary>
public static class FxQuality
{
    /// <summary>The player sees the preset for weak machines. Effects ask for the part they mean.</summary>
    public static bool Low => Quality.Now.LowEffects;

    public static float Smoke => Now.Smoke;
    public static float Fire => Now.Fire;
    public static float Sparks => Now.Sparks;
    public static float Debris => Now.Debris;
    public static bool MuzzleLights => Now.MuzzleLights;
    public static int MaxMuzzleLights => Now.MaxMuzzleLights;
    public static bool ShellCasings => Now.ShellCasings;
    public static bool WorldShells => Now.WorldShells;
    public static bool DroppedMags => Now.DroppedMags;
    public static int MaxDroppedMags => Now.MaxDroppedMags;
    public static float DroppedMagLife => Now.DroppedMagLife;
    public static bool BarrelSmoke => Now.BarrelSmoke;
    public static bool BlastScreenFx => Now.BlastScreenFx;
    public static bool EarRinging => Now.EarRinging;
    public static float BlastShakeScale => Now.BlastShakeScale;
    public static bool SoftParticles => Now.SoftParticles;
    public static float ParticleScale => Now.ParticleScale * (1f - 0.35f * PhonePerf.Q);
    public static int MaxBulletHoles => Math.Max(Math.Min(Now.MaxBulletHoles, 8), Maths.RoundToInt(Now.MaxBulletHoles * (1f - 0.4f * PhonePerf.Q)));
    public static float BulletHoleLife => Now.BulletHoleLife * (1f - 0.5f * PhonePerf.Q);
    public static float MaxBlastLightRange => Now.MaxBlastLightRange;
    public static float MaxBlastLightSeconds => Now.MaxBlastLightSeconds;
    public static float ShotSmokeRange => Now.ShotSmokeRange;
    public static int MaxBlastsAtOnce => Now.MaxBlastsAtOnce;

    /// <summary>Factors on how long things stay.</summary>
    public static float SmokeLife => 1f - 0.35f * PhonePerf.Q;

    public static float DebrisLife => 1f - 0.25f * PhonePerf.Q;
    public static float ScorchLife => 1f - 0.4f * PhonePerf.Q;

    /// <summary>Metres up to which others' casings are seen.</summary>
    public static float ShellRange => 18f - 8f * PhonePerf.Q;

    public static bool FootDust => Now.FootDust;
    public static bool BurstSmoke => Now.BurstSmoke;

    private static EffectsQuality Now => Quality.Now.Effects;

    public static int Scaled(int count, int min) => Math.Max(min, (int)Maths.Round(ParticleScale * count));
}
