/*
 * Holds the part of a preset that is blended from one mood to another, as an immutable value. From
 * copies it out of a MoodPreset, and Lerp makes a new state from two such copies and a share of
 * the way, keeping nothing between calls. Grading values such as contrast, bloom and vignette
 * aren't carried. A new property must be filled in both From and Lerp, or it silently comes out as
 * its type's default.
 */
namespace Quellor;

/// <summary>What of a mood can lie half-way to the next one.</summary>
public readonly record struct MoodState
{
    /// <summary>
    /// Kept as a rotation, not as elevation and azimuth, so that the blend turns along one arc and
    /// no angle has to wrap at 360 degrees.
    /// </summary>
    public Quaternion sunRotation { get; init; }
    public Quaternion fillRotation { get; init; }
    public float sunKelvin { get; init; }
    public float sunIntensity { get; init; }
    public float sunShadow { get; init; }
    public float fillKelvin { get; init; }
    public float fillIntensity { get; init; }
    public Color sunFilter { get; init; }
    public Color ambientSky { get; init; }
    public Color ambientEquator { get; init; }
    public Color ambientGround { get; init; }
    public Color fogColor { get; init; }
    public Color skyTint { get; init; }
    public Color skyGround { get; init; }
    public float fogDensity { get; init; }
    public float reflectionIntensity { get; init; }
    /// <summary>
    /// Blended by factors: half-way from 1 to 0.1 it is about 0.32, where a straight blend would
    /// give 0.55 and leave most of the darkening to the end.
    /// </summary>
    public float skyExposure { get; init; }
    public float skyAtmosphere { get; init; }
    public float sunSize { get; init; }
    public float practicals { get; init; }
    public float readabilityFill { get; init; }
    /// <summary>
    /// A whole number that picks a kind of disk, so it jumps at half-way instead of being blended.
    /// </summary>
    public int sunDisk { get; init; }

    /// <summary>
    /// Copies by hand, one property for each preset value. Only the sun's shadow strength changes
    /// its name, to sunShadow.
    /// </summary>
    public static MoodState From(MoodPreset preset) => new()
    {
        sunRotation = preset.SunRotation, fillRotation = preset.FillRotation, sunKelvin = preset.sunKelvin, sunIntensity = preset.sunIntensity,
        sunShadow = preset.sunShadowStrength, fillKelvin = preset.fillKelvin, fillIntensity = preset.fillIntensity, sunFilter = preset.sunFilter,
        ambientSky = preset.ambientSky, ambientEquator = preset.ambientEquator, ambientGround = preset.ambientGround, fogColor = preset.fogColor,
        skyTint = preset.skyTint, skyGround = preset.skyGround, fogDensity = preset.fogDensity, reflectionIntensity = preset.reflectionIntensity,
        skyExposure = preset.skyExposure, skyAtmosphere = preset.skyAtmosphere, sunSize = preset.sunSize, practicals = preset.practicals,
        readabilityFill = preset.readabilityFill, sunDisk = preset.sunDisk,
    };

    /// <summary>The sun dims while it swings across the sky.</summary>
    public static MoodState Lerp(in MoodState a, in MoodState b, float t)
    {
        // A t outside 0 to 1 gives one of the two ends, never something beyond them.
        var share = Maths.Clamp01(t);
        // The share of a half turn between both suns: 0 when they stand alike, 1 when they are
        // opposite.
        var swing = Look.Angle(a.sunRotation, b.sunRotation) / 180f;
        // The sine is 0 at both ends, so the sun starts and arrives at its full intensity.
        // Half-way it loses 80 percent for suns 180 degrees apart, 40 percent for 90, and nothing
        // if it doesn't turn. Fog density and sky exposure are blended as logarithms, which need
        // values above zero; their last argument is that floor, so a density of 0 comes out as
        // 0.00001.
        return new MoodState
        {
            sunRotation = Quaternion.Slerp(a.sunRotation, b.sunRotation, share), fillRotation = Quaternion.Slerp(a.fillRotation, b.fillRotation, share),
            sunIntensity = Maths.Lerp(a.sunIntensity, b.sunIntensity, share) * (1f - 0.8f * MathF.Sin(MathF.PI * share) * swing),
            fogDensity = Steady(a.fogDensity, b.fogDensity, share, 0.00001f), skyExposure = Steady(a.skyExposure, b.skyExposure, share, 0.001f),
            sunDisk = t < 0.5f ? a.sunDisk : b.sunDisk,
            sunKelvin = Maths.Lerp(a.sunKelvin, b.sunKelvin, share), sunShadow = Maths.Lerp(a.sunShadow, b.sunShadow, share),
            fillKelvin = Maths.Lerp(a.fillKelvin, b.fillKelvin, share), fillIntensity = Maths.Lerp(a.fillIntensity, b.fillIntensity, share),
            sunFilter = Color.Lerp(a.sunFilter, b.sunFilter, share), ambientSky = Color.Lerp(a.ambientSky, b.ambientSky, share),
            ambientEquator = Color.Lerp(a.ambientEquator, b.ambientEquator, share), ambientGround = Color.Lerp(a.ambientGround, b.ambientGround, share),
            fogColor = Color.Lerp(a.fogColor, b.fogColor, share), skyTint = Color.Lerp(a.skyTint, b.skyTint, share), skyGround = Color.Lerp(a.skyGround, b.skyGround, share),
            reflectionIntensity = Maths.Lerp(a.reflectionIntensity, b.reflectionIntensity, share), skyAtmosphere = Maths.Lerp(a.skyAtmosphere, b.skyAtmosphere, share),
            sunSize = Maths.Lerp(a.sunSize, b.sunSize, share), practicals = Maths.Lerp(a.practicals, b.practicals, share),
            readabilityFill = Maths.Lerp(a.readabilityFill, b.readabilityFill, share),
        };
    }

    /// <summary>Changes by equal factors in equal times, as eyes judge brightness and haze.</summary>
    private static float Steady(float a, float b, float t, float least) =>
        MathF.Exp(Maths.Lerp(MathF.Log(Math.Max(a, least)), MathF.Log(Math.Max(b, least)), t));
}
