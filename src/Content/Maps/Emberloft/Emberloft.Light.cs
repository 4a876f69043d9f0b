namespace Quellor.Content;

/// <summary>The last sun from the west, fire from below, bulbs on strings in between.</summary>
public sealed partial class Emberloft
{
    private static readonly Vector3[] Alleys = [new(15f, -9f, 33f), new(15f, -9f, 8f), new(24f, -9f, 10.8f)];

    private void PlaceLight()
    {
        _kit.Group("Lights");
        _kit.Backdrop("Bulbs", _bulbs.Build("Bulbs"), Surfaces.Glowing(Color.Kelvin(2500f), 6f));
        _kit.LampLight = Color.Kelvin(2900f);
        foreach (var (x, z, floor, high) in LampPoles) _kit.LampPole(x, z, high, Look.YawOf(floor > 5f ? new Vector3(28.5f - x, 0f, -29.5f - z) : new Vector3(-2f - x, 0f, 12f - z)), floor, 14f);
        foreach (var at in Alleys) new SceneObject("Fire light", _kit.Root).Add<Light>(light => (light.Kind, light.Color, light.Intensity, light.Range) = (LightKind.Point, Color.Hex("#ff7a30"), 150f, 26f)).Transform.Position = at;
        (Atmosphere.Clouds, Atmosphere.Indoors) = (0.55f, 0.8f);
        _kit.Mood("Dusk", MoodPresets.Get("Dusk")! with
        {
            sunElevation = 9f, sunAzimuth = 252f, sunKelvin = 3200f, sunIntensity = 2.3f, ambientSky = new(0.62f, 0.64f, 0.78f), ambientEquator = new(0.74f, 0.64f, 0.58f), ambientGround = new(0.52f, 0.38f, 0.3f),
            fogColor = new(0.62f, 0.5f, 0.42f), fogDensity = 0.0058f, practicals = 0.62f, saturation = -4f,
        });
    }

    private void PlaceWeather()
    {
        _kit.Group("Air");
        foreach (var at in (ReadOnlySpan<Vector3>)[new(15f, -9f, 30f), new(15f, -9f, 4f), new(30f, -9f, 10.8f)]) _kit.Sound("Ambience/fire__crackle", at, 0.6f, 34f);
        foreach (var at in (ReadOnlySpan<Vector3>)[new(-17f, 2f, 3f), new(-14.8f, 6f, 35f)]) _kit.Sound("Ambience/flag__flap", at, 0.12f, 16f);
        // Whole quarters burn farther out: their smoke stands over every roof.
        foreach (var (at, size) in (ReadOnlySpan<(Vector3, float)>)[(new(96f, Street, 66f), 15f), (new(-104f, Street, 20f), 13f), (new(26f, Street, 128f), 17f), (new(-62f, Street, -112f), 12f), (new(120f, Street, -60f), 14f)]) SmokeColumn.Build(at, size, new Vector3(1.6f, 0f, 1.1f), 26, Color.Hex("#2b2523"));
        new SceneObject("Weather").Add<EmberloftWeather>(weather =>
        {
            weather.smokeMaterial = Smoke("Fire smoke", 4f, Color.Hex("#37302c"));
            weather.driftMaterial = Smoke("Drifting smoke", 5f, Color.Hex("#75645a"));
            weather.emberMaterial = new Material("Embers") { Shading = Shading.Unlit, Blend = Blend.Additive, Texture = FxTextures.Glow, Color = new Color(7f, 4f, 2f) };
            (weather.columnSpots, weather.emberSpots) = (Columns, Sparks);
        });
    }

    private static Material Smoke(string name, float softness, Color tone) => new(name) { Shading = Shading.Smoke, Blend = Blend.Alpha, Texture = FxTextures.Puff, Softness = softness, Smoke = new SmokeLight(0.35f, 0.9f, 0.9f), Color = tone };
}
