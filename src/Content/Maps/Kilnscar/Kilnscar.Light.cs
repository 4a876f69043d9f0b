/*
 * Sets the light, fog, sounds and drifting dust of the map. PlaceLight fills the shared Atmosphere
 * values and registers a mood adapted from a preset. PlaceWeather adds three sounds and five
 * upright sheets of trembling air, then hands the sheets' renderer to a KilnscarWeather component
 * along with materials and dust positions. The sheets have to be built first, because that
 * component keeps their renderer in its highOnly list.
 */
namespace Quellor.Content;

/// <summary>White rock in a low sun: everything is bright, and shadows are blue and long.</summary>
public sealed partial class Kilnscar
{
    private static readonly Color Haze = new(0.86f, 0.82f, 0.72f);

    /// <summary>Hot air that boils over the yard: what lies behind it trembles.</summary>
    private static readonly SurfaceEffect Shimmer = new("heat", """
        float rise = noise(vec2(at.x * 1.6 + at.z * 1.6, at.y * 3.5 - seconds * 2.2)) * 0.6 + noise(vec2((at.x + at.z) * 4.1, at.y * 8.0 - seconds * 3.7)) * 0.4;
        vec4 haze = fogAt(at);
        s.color = haze.rgb * (1.0 + 0.25 * rise);
        s.alpha = 0.11 * smoothstep(0.45, 0.75, rise) * paint.a;
        """);

    private void PlaceLight()
    {
        _kit.Group("Lights");
        (Atmosphere.Clouds, Atmosphere.Indoors, Atmosphere.Bounce) = (0.22f, 0.55f, 0.2f);
        // The with expression copies the Dusk preset, so a setting not named here keeps its Dusk
        // value and the preset itself stays as it was.
        _kit.Mood("Afternoon", MoodPresets.Get("Dusk")! with
        {
            name = "Afternoon", sunElevation = 34f, sunAzimuth = 245f, sunKelvin = 4600f, sunIntensity = 2.3f,
            ambientSky = new(0.6f, 0.66f, 0.74f), ambientEquator = new(0.62f, 0.58f, 0.52f), ambientGround = new(0.5f, 0.47f, 0.41f),
            fogColor = Haze, fogDensity = 0.008f, practicals = 0.35f, postExposure = -0.18f,
        });
    }

    private void PlaceWeather()
    {
        _kit.Group("Air");
        _kit.Sound("Ambience/tin__rattle", new Vector3(-1f, 10f, -8f), 0.24f, 30f);
        _kit.Sound("Ambience/chain__sway", new Vector3(-18.5f, 13f, 32.8f), 0.3f, 40f);
        _kit.Sound("Ambience/fire__crackle", new Vector3(28f, 1.4f, -34f), 0.3f, 20f);
        var air = new MeshBuilder();
        foreach (var (at, yaw) in (ReadOnlySpan<(Vector3, float)>)[(new(-20f, 0f, -20f), 0f), (new(26f, 0f, -22f), 0f), (new(-24f, 0f, 2f), 90f), (new(16f, 0f, 0f), 90f), (new(0f, First, 33f), 0f)])
            air.Push(at, Look.Yaw(yaw)).Quad(new(-9f, 0f, 0f), new(-9f, 1.5f, 0f), new(9f, 1.5f, 0f), new(9f, 0f, 0f), -Vector3.UnitZ).Pop();
        // Repaint gives the foot of a sheet full alpha and its top none, and the effect multiplies
        // by that alpha, so the heat thins out upwards. The test wants an exact height: a sheet at
        // First has corners at First and First + 1.5. A sheet on another level needs that level
        // added here, or it is painted clear.
        var shimmer = _kit.Backdrop("Hot air", air.Repaint(static (at, _, _) => Color.White.WithAlpha(at.Y is 0f or First ? 1f : 0f)).Build("Hot air"), new Material("Hot air") { Shading = Shading.Unlit, Blend = Blend.Alpha, TwoSided = true, Softness = 1f, Effect = Shimmer }).Get<MeshRenderer>()!;
        new SceneObject("Weather").Add<KilnscarWeather>(weather =>
        {
            (weather.moteMaterial, weather.dustMaterial, weather.smokeMaterial) = (MapKit.Grain("Mote", new Color(1f, 0.97f, 0.9f), 0f), MapKit.Grain("Lime dust", new Color(0.95f, 0.91f, 0.82f), 1f), new Material("Kiln smoke") { Shading = Shading.Smoke, Blend = Blend.Alpha, Texture = FxTextures.Puff, Softness = 0.6f, Smoke = new SmokeLight(0.35f, 0.9f, 0.9f), Color = Color.Hex("#b5aa9a") });
            // Twelve spots go with the twelve numbers in dustRadius below; add or remove them in
            // pairs.
            weather.dustSpots = [new(-46f, First, -38f), new(-49f, First, 33f), new(-45f, First, 12f), new(-22f, First, 37.5f), new(40f, First, 30f), new(51f, First, 36f), new(24f, Second, 46f), new(-12f, Second, 46f), new(22f, Rim, 60f), new(-22f, Rim, 58f), new(45f, 0f, -22f), new(29f, First, -44f)];
            (weather.dustRadius, weather.stackTops, weather.highOnly) = ([5f, 4f, 4f, 4f, 5f, 4f, 4f, 4f, 6f, 5f, 5f, 3f], Stacks, [shimmer]);
        });
    }
}
