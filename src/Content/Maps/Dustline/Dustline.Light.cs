namespace Quellor.Content;

/// <summary>A high white sun through dust: short hard shadows, pale sky, warm walls that light each other.</summary>
public sealed partial class Dustline
{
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
        name = "Bleached", sunElevation = 58f, sunAzimuth = 190f, sunKelvin = 5600f, sunIntensity = 2.3f, sunShadowStrength = 0.95f,
        ambientSky = new(0.62f, 0.66f, 0.7f), ambientEquator = new(0.62f, 0.56f, 0.46f), ambientGround = new(0.46f, 0.38f, 0.28f),
        fogColor = new(0.84f, 0.74f, 0.58f), fogDensity = 0.0064f, skyTint = new(0.6f, 0.54f, 0.44f), sunDisk = 1, whiteBalance = 6f,
    };
}
