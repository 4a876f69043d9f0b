namespace Quellor.Content;

/// <summary>A white afternoon sun through dust: hard shadows, a sky that is blue only overhead, walls that light each other.</summary>
public sealed partial class Dustline
{
    private const float SunHeight = 46f, SunFrom = 214f;

    private static readonly (float X, float Z)[] LampPoles =
        [(12.2f, 1.2f), (12.2f, 8.8f), (34.5f, -14f), (35f, 8f), (-4.5f, 21.5f), (-15f, 1f), (-31.8f, 0.5f), (35f, -41f), (14f, 22.5f)];

    private void PlaceLight()
    {
        _kit.Group("Lights");
        foreach (var (x, z) in LampPoles) _kit.LampPole(x, z, 8f, Look.YawOf(new Vector3(10f - x, 0f, 5f - z)));
        Atmosphere.Indoors = 0.62f;
        _kit.Mood("Bleached", [Bleached(), .. MoodPresets.All()]);
    }

    private static MoodPreset Bleached() => MoodPresets.Get("Overcast")! with
    {
        name = "Bleached", sunElevation = SunHeight, sunAzimuth = SunFrom, sunKelvin = 5200f, sunIntensity = 2.5f, sunShadowStrength = 0.95f, fillIntensity = 0.3f,
        ambientSky = new(0.6f, 0.68f, 0.76f), ambientEquator = new(0.6f, 0.54f, 0.45f), ambientGround = new(0.46f, 0.37f, 0.27f),
        fogColor = new(0.85f, 0.74f, 0.57f), fogDensity = 0.0056f,
        skyAtmosphere = 1.5f, skyTint = new(0.46f, 0.56f, 0.62f), skyGround = new(0.62f, 0.52f, 0.4f), sunDisk = 1,
        postExposure = 0.02f, contrast = 14f, saturation = 0f, whiteBalance = 5f,
        splitShadows = new(0.46f, 0.5f, 0.55f), splitHighlights = new(0.56f, 0.51f, 0.45f),
    };
}
