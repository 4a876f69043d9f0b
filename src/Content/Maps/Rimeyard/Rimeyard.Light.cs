namespace Quellor.Content;

/// <summary>A pale sun low over the southern ridge, blue shade, and warm lamps that burn all day.</summary>
public sealed partial class Rimeyard
{
    private void PlaceLight()
    {
        _kit.Group("Lights");
        _kit.LampLight = Color.Kelvin(3000f);
        foreach (var (x, z) in LampPoles) _kit.LampPole(x, z, 9f, Look.YawOf(new Vector3(12f - x, 0f, 3f - z)));
        _kit.Mood("Snow", MoodPresets.Get("Overcast")! with
        {
            name = "Snow", sunAzimuth = 205f, sunElevation = 24f, sunIntensity = 0.85f,
            ambientSky = new(0.56f, 0.61f, 0.68f), ambientEquator = new(0.5f, 0.53f, 0.57f), ambientGround = new(0.42f, 0.45f, 0.49f),
            fogColor = new(0.72f, 0.76f, 0.81f), fogDensity = 0.0088f, practicals = 0.5f, whiteBalance = -6f,
        });
    }

    private static void PlaceWeather() => new SceneObject("Weather").Add<RimeyardWeather>(weather =>
        (weather.flakeMaterial, weather.spindriftMaterial) = (Soft("Snowflake", 1.1f, 0f), Soft("Spindrift", 0.8f, 0.5f)));

    /// <summary>A round grain that fades towards its rim.</summary>
    private static Material Soft(string name, float light, float softness) => new(name)
    {
        Texture = Texture.Paint(64, 64, static (u, v) => Color.White.WithAlpha(Maths.SmoothStep(0f, 1f, 1.15f - new Vector2(u * 2f - 1f, v * 2f - 1f).Length() * 1.15f)), name),
        Shading = Shading.Unlit, Blend = Blend.Alpha, Color = new Color(light, light, light), Softness = softness,
    };
}
