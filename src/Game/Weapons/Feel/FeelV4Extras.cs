namespace Quellor;

/// <summary>The wobble of a scope that has just come up.</summary>
public static partial class FeelV4Extras
{
    /// <summary>Rate of the noise that the wobble follows.</summary>
    public const float SettleNoiseRate = 1.6f;

    /// <summary>Aim blends from which the gun counts as fully aimed, and from which the eye is near the scope.</summary>
    private const float FullBlend = 0.99f, ScopeInBlend = 0.9f;

    private const float SettleMaxDeg = 0.2f, SettleSeconds = 0.35f;

    public static bool SettleApplies(bool marksman, bool scopeSight) => marksman && scopeSight;

    /// <summary>Seconds since the gun was fully aimed; -1 while it isn't.</summary>
    public static float SettleStep(float time, float adsBlend, bool applies, float delta)
    {
        if (!applies || adsBlend < FullBlend) return -1f;
        return time < 0f ? 0f : time + Math.Max(0f, delta);
    }

    /// <summary>Degrees. Greatest as the scope comes up, gone a third of a second later.</summary>
    public static float SettleAmp(float time, float adsBlend, bool applies)
    {
        if (!applies || adsBlend < ScopeInBlend) return 0f;
        if (time < 0f) return SettleMaxDeg * Maths.SmoothStep(0f, 1f, (adsBlend - ScopeInBlend) / (FullBlend - ScopeInBlend));
        var left = 1f - Math.Min(time / SettleSeconds, 1f);
        return SettleMaxDeg * left * left;
    }

    public static void SettleOffset(float amp, float noiseA, float noiseB, out float pitch, out float yaw)
    {
        (pitch, yaw) = (0f, 0f);
        if (amp <= 0f) return;
        var (sine, cosine) = MathF.SinCos(Maths.Clamp01(noiseA) * 2f * MathF.Tau);
        var radius = (0.7f + 0.3f * Maths.Clamp01(noiseB)) * amp;
        (pitch, yaw) = (sine * radius, cosine * radius);
    }
}
