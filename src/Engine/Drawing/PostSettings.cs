namespace Quellor.Engine;

/// <summary>All post volumes taken together.</summary>
internal record struct PostSettings
{
    private static readonly Vector4 NoTint = new(1f, 1f, 1f, 0f);
    private static readonly Color Grey = new(0.5f, 0.5f, 0.5f);

    public float Exposure, Contrast, Saturation, Warmth, SplitBalance;
    public float Bloom, BloomThreshold, BloomSpread, Vignette, VignetteSmoothness, Grain, Aberration, FocusStart, FocusEnd, FocusRadius;
    public Color Filter, SplitShadows, SplitHighlights, VignetteColor;
    public Vector4 Shadows, Highlights, Lift, Gamma, Gain;

    public static PostSettings Neutral => new()
    {
        Bloom = 0.35f, BloomThreshold = 1.2f, BloomSpread = 0.6f, Filter = Color.White, VignetteColor = Color.Black, VignetteSmoothness = 0.4f,
        FocusStart = 10f, FocusEnd = 30f, SplitShadows = Grey, SplitHighlights = Grey,
        Shadows = NoTint, Highlights = NoTint, Lift = NoTint, Gamma = NoTint, Gain = NoTint,
    };

    public void Add(PostProfile profile, float weight)
    {
        Blend(ref Exposure, profile.Exposure, weight);
        Blend(ref Contrast, profile.Contrast, weight);
        Blend(ref Saturation, profile.Saturation, weight);
        Blend(ref Warmth, profile.Warmth, weight);
        Blend(ref Filter, profile.Filter, weight);
        Blend(ref Shadows, profile.Shadows, weight);
        Blend(ref Highlights, profile.Highlights, weight);
        Blend(ref Lift, profile.Lift, weight);
        Blend(ref Gamma, profile.Gamma, weight);
        Blend(ref Gain, profile.Gain, weight);
        Blend(ref SplitShadows, profile.SplitShadows, weight);
        Blend(ref SplitHighlights, profile.SplitHighlights, weight);
        Blend(ref SplitBalance, profile.SplitBalance, weight);
        Blend(ref Bloom, profile.Bloom, weight);
        Blend(ref BloomThreshold, profile.BloomThreshold, weight);
        Blend(ref BloomSpread, profile.BloomSpread, weight);
        Blend(ref Vignette, profile.Vignette, weight);
        Blend(ref VignetteSmoothness, profile.VignetteSmoothness, weight);
        Blend(ref VignetteColor, profile.VignetteColor, weight);
        Blend(ref Grain, profile.Grain, weight);
        Blend(ref Aberration, profile.ChromaticAberration, weight);
        Blend(ref FocusStart, profile.FocusStart, weight);
        Blend(ref FocusEnd, profile.FocusEnd, weight);
        Blend(ref FocusRadius, profile.FocusRadius, weight);
    }

    /// <summary>What light is multiplied with before it becomes a picture.</summary>
    public readonly Vector3 Balance => Filter.ToLinear() * new Vector3(1f + Warmth * 0.0025f, 1f, 1f - Warmth * 0.003f);

    /// <summary>What dark parts gain of each colour, as a share.</summary>
    public readonly Vector3 DarkTint => Tint(Shadows, SplitShadows);

    public readonly Vector3 BrightTint => Tint(Highlights, SplitHighlights);

    private static Vector3 Tint(Vector4 factors, Color split) =>
        factors.AsVector3() - new Vector3(1f - factors.W) + (new Vector3(split.R, split.G, split.B) - new Vector3(0.5f)) * 0.8f;

    private static void Blend(ref float value, float? wanted, float weight)
    {
        if (wanted is { } target) value += (target - value) * weight;
    }

    private static void Blend(ref Vector4 value, Vector4? wanted, float weight)
    {
        if (wanted is { } target) value += (target - value) * weight;
    }

    private static void Blend(ref Color value, Color? wanted, float weight)
    {
        if (wanted is { } target) value = Color.Lerp(value, target, weight);
    }
}
