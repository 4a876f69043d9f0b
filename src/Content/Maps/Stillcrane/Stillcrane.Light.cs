/*
 * Lights the site and fills its air. PlaceLight puts up the lamp poles and sets a foggy mood;
 * PlaceWeather adds sounds, a cone of haze below each lamp, and the component that gets the fog
 * distances, dust, wisps and swinging load. Both go through LampPoles and aim with Toward, so pole
 * and haze agree. PlaceWeather needs _load, so BuildCrane comes first.
 */
namespace Quellor.Content;

/// <summary>No sun, no shadows to speak of: only fog, and flood lights that burn holes into it.</summary>
public sealed partial class Stillcrane
{
    /// <summary>
    /// Fog, the sky's lower half and the drifting banks share this tone, so that far things fade
    /// without a seam.
    /// </summary>
    private static readonly Color FogTone = new(0.79f, 0.8f, 0.8f);

    /// <summary>Light that shows in the fog: dense below the lamp, gone before it reaches the ground.</summary>
    private static readonly SurfaceEffect Beam = new("flood beam", """
        float facingEye = abs(dot(normalize(facing), normalize(eye.xyz - at)));
        s.alpha *= facingEye * facingEye * facingEye * (0.75 + 0.4 * noise(at.xz * 0.7 + at.y * 0.5 + seconds * vec2(-0.1, -0.03)));
        """);

    private void PlaceLight()
    {
        _kit.Group("Lights");
        // The tint is a setting on the kit, so it has to be set before the poles are placed.
        _kit.LampLight = Color.Kelvin(5000f);
        foreach (var (x, z) in LampPoles) _kit.LampPole(x, z, 9f, Toward(x, z), range: 15f);
        (Atmosphere.Clouds, Atmosphere.Indoors) = (0f, 0.72f);
        // What is not named here keeps the value of the Overcast preset.
        _kit.Mood("Fog", MoodPresets.Get("Overcast")! with
        {
            name = "Fog", sunIntensity = 0.7f, sunShadowStrength = 0.35f, fillIntensity = 0.2f,
            ambientSky = new(0.6f, 0.62f, 0.64f), ambientEquator = new(0.52f, 0.53f, 0.54f), ambientGround = new(0.43f, 0.43f, 0.41f),
            fogColor = FogTone, fogDensity = 0.0078f, skyAtmosphere = 0f, skyTint = new(0.92f, 0.725f, 0.58f), skyGround = FogTone, sunDisk = 0,
            practicals = 0.6f, postExposure = 0.02f, contrast = 12f, saturation = -4f, whiteBalance = -1f,
        });
    }

    /// <summary>
    /// Lamps face the point x 10, z -6, by the podium's west side. The one at (8, 8) looks along
    /// (2, -14), almost due south.
    /// </summary>
    private static float Toward(float x, float z) => Look.YawOf(new Vector3(10f - x, 0f, -6f - z));

    private void PlaceWeather()
    {
        _kit.Group("Air");
        _kit.Sound("Ambience/generator__hum", new Vector3(26.7f, 1.2f, -14.7f), 0.3f, 26f);
        foreach (var at in (ReadOnlySpan<Vector3>)[new(11f, 13f, -16f), new(24f, 11f, 5f)]) _kit.Sound("Ambience/flag__flap", at, 0.16f, 24f);
        _kit.Sound("Ambience/chain__sway", Mast + new Vector3(5.4f, 16f, 0f), 0.3f, 44f);
        // The last ring lies 7 below the lamp, and the fade divides by the same 7: alpha is 1 at
        // the lamp, about 0.25 at 4.2 down and 0 at the rim. Hung at 8.8, the cone ends 1.8 above
        // the ground.
        var beam = new MeshBuilder().Lathe([new(0.22f, 0f), new(1.1f, -1.7f), new(2.2f, -4.2f), new(3.4f, -7f)], 18, 80f)
            .Repaint(static (at, _, _) => Color.White.WithAlpha(MathF.Pow(Maths.Clamp01(1f + at.Y / 7f), 1.5f))).Build("Flood beam");
        var shine = new Material("Flood beam") { Shading = Shading.Unlit, Blend = Blend.Additive, TwoSided = true, Softness = 0.8f, Effect = Beam, Color = Color.Kelvin(5000f).Times(0.5f) };
        var floods = Array.ConvertAll(LampPoles, lamp => _kit.LampHaze(beam, shine, new Vector3(lamp.X, 8.8f, lamp.Z) + Look.Yaw(Toward(lamp.X, lamp.Z)).Forward() * 0.95f));
        // Wisp spots and radii are two lists of ten, in step with each other; add to both.
        new SceneObject("Weather").Add<StillcraneWeather>(weather =>
        {
            // From the gates one sees the tower stand in it.
            (weather.fogStart, weather.fogEnd) = (34f, 88f);
            (weather.dustMaterial, weather.wispMaterial, weather.bankMaterial, weather.siloDustMaterial) = (MapKit.Grain("Cement dust", new Color(0.98f, 0.97f, 0.95f), 0f), MapKit.Grain("Wisp", new Color(0.86f, 0.87f, 0.87f), 0.8f), MapKit.Grain("Fog bank", FogTone, 3f), MapKit.Grain("Silo dust", new Color(0.92f, 0.92f, 0.9f), 0.5f));
            (weather.wispSpots, weather.wispRadius) = ([new(-45f, 0f, -15f), new(-46f, 0f, 16f), new(-28f, 0f, 30f), new(-33f, 0f, -33f), new(-2f, 0f, -41f), new(18f, 0f, 38f), new(44f, 0f, 30f), new(43f, 0f, -36f), new(25f, Floor, -38f), new(-14f, 0f, 7f)], [4f, 4f, 5f, 5f, 4f, 4f, 3f, 3f, 4f, 4f]);
            (weather.siloSpots, weather.highOnly, weather.load) = (Hatches, floods, _load);
        });
    }
}
