namespace Quellor.Content;

/// <summary>The last sun under a storm front, and the lamps of the field.</summary>
public sealed partial class Redline
{
    private static readonly (float X, float Z)[] LampPoles =
        [(-28.5f, 28.2f), (-11.8f, 28.5f), (12f, 45f), (19.5f, 45f), (23f, 18.5f), (-16f, -4.5f), (-43.5f, -31f), (9.5f, 0.5f), (30f, 10f), (-36f, 14.5f)];

    private static MoodPreset StormDusk => MoodPresets.Get("Dusk")! with
    {
        name = "StormDusk", sunElevation = 9f, sunAzimuth = 262f, sunKelvin = 3200f, sunIntensity = 1.9f,
        ambientSky = new(0.42f, 0.46f, 0.58f), ambientEquator = new(0.46f, 0.42f, 0.42f), ambientGround = new(0.28f, 0.25f, 0.22f),
        fogColor = new(0.56f, 0.5f, 0.5f), fogDensity = 0.0062f, skyExposure = 0.85f, skyAtmosphere = 1.9f, practicals = 0.6f,
    };

    private void PlaceLight()
    {
        _kit.Group("Lights");
        foreach (var (x, z) in LampPoles) _kit.LampPole(x, z, 8f, Look.YawOf(new Vector3(-x, 0f, 8f - z)));
        _kit.Mood("StormDusk", StormDusk, MoodPresets.Get("Overcast")!, MoodPresets.Get("Night")!);
    }
}
