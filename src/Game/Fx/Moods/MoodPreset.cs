namespace Quellor;

/// <summary>One kind of light for a whole map: sun, sky, haze, lamps and the grade of the picture.</summary>
public sealed record MoodPreset
{
    public string name = "Dusk";

    /// <summary>Degrees above the horizon.</summary>
    public float sunElevation = 15f;

    /// <summary>Where the light comes from: 0 north, 90 east.</summary>
    public float sunAzimuth = 238f;

    public float sunKelvin = 3700f;
    public Color sunFilter = Color.White;
    public float sunIntensity = 2.2f;
    public float sunShadowStrength = 1f;

    /// <summary>A soft light from the side away from the sun shapes what lies in shadow.</summary>
    public float fillElevation = 35f;

    public float fillKelvin = 9000f;
    public float fillIntensity = 0.2f;
    public Color ambientSky = new(0.36f, 0.43f, 0.56f);
    public Color ambientEquator = new(0.33f, 0.31f, 0.31f);
    public Color ambientGround = new(0.13f, 0.115f, 0.1f);
    public float reflectionIntensity = 1f;
    public Color fogColor = new(0.6f, 0.55f, 0.52f);
    public float fogDensity = 0.0052f;
    public float skyExposure = 1.05f;

    /// <summary>How much air the light has passed: the more, the more of a low sun's colour lies in the edge of the sky.</summary>
    public float skyAtmosphere = 1.3f;

    public Color skyTint = new(0.5f, 0.5f, 0.5f);
    public Color skyGround = new(0.37f, 0.35f, 0.34f);
    public float sunSize = 0.025f;

    /// <summary>0 none, 1 plain, 2 with its glare.</summary>
    public int sunDisk = 2;

    /// <summary>How brightly the map's lamps burn, 0 to 1.</summary>
    public float practicals = 0.45f;

    /// <summary>A dim light around the player, so that nobody close by is ever black.</summary>
    public float readabilityFill;

    public float postExposure = 0.1f;
    public float contrast = 8f;
    public float saturation = -4f;
    public float whiteBalance = 3f;
    public Vector4 shadowsTint = new(0.97f, 0.99f, 1.04f, 0f);
    public Vector4 highlightsTint = new(1.03f, 1f, 0.97f, 0f);
    public Vector4 lift = new(1f, 1f, 1f, 0f);
    public Vector4 gamma = new(1f, 1f, 1f, 0f);
    public Color splitShadows = new(0.5f, 0.5f, 0.5f);
    public Color splitHighlights = new(0.5f, 0.5f, 0.5f);
    public float splitBalance;
    public float bloomThreshold = 2.4f;
    public float bloomIntensity = 0.4f;
    public float bloomScatter = 0.65f;
    public float vignette = 0.14f;
    public float grain = 0.12f;

    public Quaternion SunRotation => Look.Euler(sunElevation, sunAzimuth + 180f);

    public Quaternion FillRotation => Look.Euler(fillElevation, sunAzimuth);

    /// <summary>The grade that belongs to this light.</summary>
    public PostProfile Profile() => new()
    {
        Exposure = postExposure, Contrast = contrast, Saturation = saturation, Warmth = whiteBalance, Shadows = shadowsTint, Highlights = highlightsTint,
        Lift = lift, Gamma = gamma, SplitShadows = splitShadows, SplitHighlights = splitHighlights, SplitBalance = splitBalance,
        Bloom = bloomIntensity, BloomThreshold = bloomThreshold, BloomSpread = bloomScatter, Vignette = vignette, Grain = grain,
    };

    public bool IsNight => practicals >= 0.8f || name.Contains("night", StringComparison.OrdinalIgnoreCase);

    /// <summary>A night as it can still be read on a small screen with few pixels: more colour, brighter shadows, softer lights that glow.</summary>
    internal static PostProfile Lifted(PostProfile night) => night with
    {
        Contrast = night.Contrast + 1f, Saturation = night.Saturation + 8f,
        Shadows = night.Shadows + new Vector4(0f, 0f, 0f, 0.07f), Highlights = night.Highlights - new Vector4(0f, 0f, 0f, 0.08f),
        Gamma = night.Gamma + new Vector4(0f, 0f, 0f, 0.05f),
        BloomThreshold = Math.Min(night.BloomThreshold ?? 1f, 0.65f), Bloom = night.Bloom > 0f ? night.Bloom + 0.15f : night.Bloom,
    };
}
