/*
 * Builds the three starting moods as plain sets of numbers, each call making a fresh MoodPreset,
 * so no two callers are handed the same one. Get picks one by name and All makes the whole set,
 * both through the same private builders. Nothing ties the name list, the switch in Get and the
 * array in All together, so a further mood has to be entered in each of them. Whatever a builder
 * leaves out keeps the default of MoodPreset.
 */
namespace Quellor;

/// <summary>The three kinds of light that maps start from.</summary>
public static class MoodPresets
{
    /// <summary>
    /// In the same order as All, so an index into one fits the other. Get doesn't read it: a name
    /// added only here would still give null.
    /// </summary>
    public static readonly string[] Names = ["Dusk", "Overcast", "Night"];

    /// <summary>A new one of this name, whatever its case, or null.</summary>
    public static MoodPreset? Get(string? name) => name?.Trim().ToLowerInvariant() switch
    {
        "dusk" => Dusk(),
        "overcast" => Overcast(),
        "night" => Night(),
        _ => null,
    };

    /// <summary>
    /// Builds all three anew at each call, so keep the result instead of calling it in a loop.
    /// </summary>
    public static MoodPreset[] All() => [Dusk(), Overcast(), Night()];

    /// <summary>
    /// A low, warm sun (21 degrees, 3900 K) against a cold fill of 10,000 K. Shadow strength, sun
    /// filter, sun disk and readability fill aren't set here.
    /// </summary>
    private static MoodPreset Dusk() => new()
    {
        name = "Dusk", sunElevation = 21f, sunAzimuth = 238f, sunKelvin = 3900f, sunIntensity = 2.5f, fillElevation = 30f, fillKelvin = 10_000f, fillIntensity = 0.45f,
        ambientSky = new(0.56f, 0.66f, 0.8f), ambientEquator = new(0.58f, 0.56f, 0.53f), ambientGround = new(0.37f, 0.34f, 0.29f), reflectionIntensity = 0.9f,
        fogColor = new(0.7f, 0.66f, 0.61f), fogDensity = 0.0058f,
        skyExposure = 1f, skyAtmosphere = 1.4f, skyTint = new(0.47f, 0.58f, 0.72f), skyGround = new(0.45f, 0.42f, 0.4f), sunSize = 0.03f,
        practicals = 0.45f, postExposure = 0.05f, contrast = 14f, saturation = -14f, whiteBalance = 4f,
        shadowsTint = new(0.97f, 1f, 1.03f, 0.08f), highlightsTint = new(1.03f, 1f, 0.96f, 0f), lift = new(1f, 1f, 1.01f, -0.01f),
        splitShadows = new(0.42f, 0.53f, 0.56f), splitHighlights = new(0.58f, 0.52f, 0.44f), splitBalance = 10f,
        bloomThreshold = 1.9f, bloomIntensity = 0.28f, bloomScatter = 0.6f, vignette = 0.2f, grain = 0.1f,
    };

    /// <summary>
    /// The sun has about a third of the strength of Dusk (0.85 to 2.5) and half-strength shadows,
    /// with its disk set to 0 and practicals at 0.
    /// </summary>
    private static MoodPreset Overcast() => new()
    {
        name = "Overcast", sunElevation = 52f, sunAzimuth = 200f, sunKelvin = 6300f, sunIntensity = 0.85f, sunShadowStrength = 0.5f, fillElevation = 45f, fillKelvin = 7500f, fillIntensity = 0.22f,
        ambientSky = new(0.52f, 0.56f, 0.62f), ambientEquator = new(0.46f, 0.47f, 0.48f), ambientGround = new(0.2f, 0.2f, 0.19f), reflectionIntensity = 0.9f,
        fogColor = new(0.63f, 0.66f, 0.69f), fogDensity = 0.0078f,
        skyExposure = 1f, skyAtmosphere = 2.2f, skyTint = new(0.42f, 0.45f, 0.5f), skyGround = new(0.45f, 0.47f, 0.5f), sunSize = 0.04f, sunDisk = 0,
        practicals = 0f, postExposure = 0.3f, contrast = 6f, saturation = -16f, whiteBalance = -4f,
        shadowsTint = new(0.98f, 1f, 1.03f, 0f), highlightsTint = new(1f, 1f, 1f, 0f), bloomThreshold = 1.8f, bloomIntensity = 0.25f, bloomScatter = 0.6f, vignette = 0.12f, grain = 0.12f,
    };

    /// <summary>
    /// The sky has a tenth of the exposure of the other two, while post exposure is the highest of
    /// the three at 0.85, so change these with an eye on each other. It alone sets a readability
    /// fill and a gamma.
    /// </summary>
    private static MoodPreset Night() => new()
    {
        name = "Night", sunElevation = 38f, sunAzimuth = 150f, sunKelvin = 9500f, sunFilter = new(0.85f, 0.9f, 1f), sunIntensity = 0.32f, sunShadowStrength = 0.85f,
        fillElevation = 40f, fillKelvin = 11_000f, fillIntensity = 0.06f,
        ambientSky = new(0.075f, 0.095f, 0.15f), ambientEquator = new(0.055f, 0.062f, 0.08f), ambientGround = new(0.025f, 0.025f, 0.028f), reflectionIntensity = 0.7f,
        fogColor = new(0.05f, 0.06f, 0.08f), fogDensity = 0.0085f,
        skyExposure = 0.1f, skyAtmosphere = 0.55f, skyTint = new(0.28f, 0.33f, 0.5f), skyGround = new(0.05f, 0.06f, 0.08f), sunSize = 0.018f, sunDisk = 1,
        practicals = 1f, readabilityFill = 3f, postExposure = 0.85f, contrast = 10f, saturation = -22f, whiteBalance = -8f,
        shadowsTint = new(0.97f, 0.99f, 1.05f, 0f), highlightsTint = new(1.02f, 1f, 0.97f, 0f), lift = new(0.97f, 0.99f, 1.05f, 0.015f), gamma = new(1f, 1f, 1f, 0.04f),
        bloomThreshold = 1.1f, bloomIntensity = 0.6f, bloomScatter = 0.72f, vignette = 0.18f, grain = 0.16f,
    };
}
