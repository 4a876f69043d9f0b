namespace Quellor.Engine;

/// <summary>What happens to the finished picture. Null leaves a value to the volumes below.</summary>
public sealed class PostProfile
{
    /// <summary>Steps of exposure: +1 doubles the light.</summary>
    public float? Exposure { get; set; }

    /// <summary>-100 to 100.</summary>
    public float? Contrast { get; set; }

    /// <summary>-100 (grey) to 100.</summary>
    public float? Saturation { get; set; }

    public Color? Filter { get; set; }

    /// <summary>Added to dark parts.</summary>
    public Color? Shadows { get; set; }

    public Color? Highlights { get; set; }

    public float? Bloom { get; set; }

    /// <summary>Brightness from which things bloom.</summary>
    public float? BloomThreshold { get; set; }

    /// <summary>0 to 1.</summary>
    public float? Vignette { get; set; }

    public float? VignetteSmoothness { get; set; }

    public Color? VignetteColor { get; set; }

    public float? Grain { get; set; }

    public float? ChromaticAberration { get; set; }

    /// <summary>Metres from which things blur.</summary>
    public float? FocusStart { get; set; }

    public float? FocusEnd { get; set; }

    /// <summary>Strength of the blur, 0 for none.</summary>
    public float? FocusRadius { get; set; }
}

/// <summary>Lays a profile over the picture while it runs. Higher priorities have the last word, by their weight.</summary>
public sealed class PostVolume : Component
{
    private static readonly List<PostVolume> All = [];

    public PostProfile Profile { get; set; } = new();

    public float Priority { get; set; }

    public float Weight { get; set; } = 1f;

    internal static PostSettings Blend()
    {
        var settings = PostSettings.Neutral;
        foreach (var volume in All)
            if (volume.Weight > 0f) settings.Add(volume.Profile, Math.Min(volume.Weight, 1f));
        return settings;
    }

    protected override void OnEnabled()
    {
        var at = All.FindIndex(other => other.Priority > Priority);
        All.Insert(at < 0 ? All.Count : at, this);
    }

    protected override void OnDisabled() => All.Remove(this);

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics() => All.Clear();
}

/// <summary>All volumes taken together.</summary>
internal struct PostSettings
{
    public float Exposure, Contrast, Saturation, Bloom, BloomThreshold, Vignette, VignetteSmoothness, Grain, Aberration, FocusStart, FocusEnd, FocusRadius;
    public Color Filter, Shadows, Highlights, VignetteColor;

    public static PostSettings Neutral => new()
    {
        Bloom = 0.35f, BloomThreshold = 1.1f, Filter = Color.White, Shadows = Color.Black, Highlights = Color.Black, VignetteColor = Color.Black,
        VignetteSmoothness = 0.4f, FocusStart = 10f, FocusEnd = 30f,
    };

    public void Add(PostProfile profile, float weight)
    {
        Blend(ref Exposure, profile.Exposure, weight);
        Blend(ref Contrast, profile.Contrast, weight);
        Blend(ref Saturation, profile.Saturation, weight);
        Blend(ref Bloom, profile.Bloom, weight);
        Blend(ref BloomThreshold, profile.BloomThreshold, weight);
        Blend(ref Vignette, profile.Vignette, weight);
        Blend(ref VignetteSmoothness, profile.VignetteSmoothness, weight);
        Blend(ref Grain, profile.Grain, weight);
        Blend(ref Aberration, profile.ChromaticAberration, weight);
        Blend(ref FocusStart, profile.FocusStart, weight);
        Blend(ref FocusEnd, profile.FocusEnd, weight);
        Blend(ref FocusRadius, profile.FocusRadius, weight);
        Blend(ref Filter, profile.Filter, weight);
        Blend(ref Shadows, profile.Shadows, weight);
        Blend(ref Highlights, profile.Highlights, weight);
        Blend(ref VignetteColor, profile.VignetteColor, weight);
    }

    private static void Blend(ref float value, float? wanted, float weight)
    {
        if (wanted is { } target) value += (target - value) * weight;
    }

    private static void Blend(ref Color value, Color? wanted, float weight)
    {
        if (wanted is { } target) value = Color.Lerp(value, target, weight);
    }
}
