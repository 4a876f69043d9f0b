namespace Quellor.Content;

/// <summary>The first sun, low behind the bank, and lamps that have burned all night.</summary>
public sealed partial class Chaffmoor
{
    private const float SunHeight = 13f, SunFrom = 103f;

    private static readonly (float X, float Z)[] LampPoles =
        [(8f, -4.6f), (7.6f, 7.6f), (14.2f, -4f), (14.2f, 7.4f), (22.8f, -12.4f), (22.6f, 12.4f), (4f, 21f), (-14f, 32f), (-1f, -11f), (-20.8f, 19f)];

    private void PlaceLight()
    {
        _kit.Group("Lights");
        _kit.LampLight = Color.Kelvin(2800f);
        foreach (var (x, z) in LampPoles) _kit.LampPole(x, z, 4.5f, Look.YawOf(new Vector3(11f - x, 0f, 2f - z)), range: 13f);
        // This one shines on the hedge, so that whoever comes through the orchard is seen before it.
        _kit.LampPole(-30.4f, South + 2.2f, 3.4f, 180f, range: 11f);
        (Atmosphere.Clouds, Atmosphere.Indoors) = (0.42f, 0.78f);
        _kit.Mood("Dawn", MoodPresets.Get("Dusk")! with
        {
            name = "Dawn", sunElevation = SunHeight, sunAzimuth = SunFrom, sunKelvin = 3700f, sunIntensity = 2.1f, fillIntensity = 0.4f,
            ambientSky = new(0.56f, 0.61f, 0.67f), ambientEquator = new(0.55f, 0.53f, 0.49f), ambientGround = new(0.34f, 0.32f, 0.26f),
            fogColor = new(0.72f, 0.7f, 0.66f), fogDensity = 0.0088f, skyAtmosphere = 1.7f, skyTint = new(0.5f, 0.57f, 0.66f),
            practicals = 0.5f, postExposure = 0.02f, contrast = 13f, saturation = -6f,
        }, MoodPresets.Get("Overcast")!, MoodPresets.Get("Night")!);
    }
}
