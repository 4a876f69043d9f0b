/*
 * Lights the map and starts its weather. PlaceLight sets a pole at each LampPoles entry and hangs
 * a haze cone from it, then hands the cones with the dust and rain materials to one RedlineWeather
 * object, and last sets the front, the clouds and the mood. The poles must come first, because the
 * weather splits the array of cones they yield. The lamps share one Cone mesh.
 */
namespace Quellor.Content;

/// <summary>The last sun under a storm front, the lamps of the field, and the weather.</summary>
public sealed partial class Redline
{
    /// <summary>
    /// Order matters here: PlaceLight gives the haze of the first five poles to hazeEssential and
    /// that of the rest to hazeExtra.
    /// </summary>
    private static readonly (float X, float Z)[] LampPoles =
        [(-28.5f, 28.2f), (-11.8f, 28.5f), (12f, 45f), (19.5f, 45f), (23f, 18.5f), (-16f, -4.5f), (-43.5f, -31f), (9.5f, 0.5f), (30f, 10f), (-36f, 14.5f)];

    /// <summary>Haze in the light of a lamp: dense below it, gone before it reaches the ground, soft at its sides.</summary>
    private static readonly SurfaceEffect Beam = new("beam", """
        float facingEye = abs(dot(normalize(facing), normalize(eye.xyz - at)));
        s.alpha *= facingEye * facingEye * facingEye * (0.75 + 0.4 * noise(at.xz * 0.9 + at.y * 0.6 + seconds * vec2(-0.7, 0.6)));
        """);

    private static MoodPreset StormDusk => MoodPresets.Get("Dusk")! with
    {
        name = "StormDusk", sunElevation = 9f, sunAzimuth = 262f, sunKelvin = 3200f, sunIntensity = 1.9f,
        ambientSky = new(0.57f, 0.58f, 0.66f), ambientEquator = new(0.57f, 0.52f, 0.52f), ambientGround = new(0.38f, 0.34f, 0.31f), skyTint = new(0.5f, 0.47f, 0.52f),
        fogColor = new(0.56f, 0.5f, 0.5f), fogDensity = 0.0062f, skyExposure = 0.85f, skyAtmosphere = 1.9f, practicals = 0.6f, postExposure = 0.2f, contrast = 10f,
    };

    private void PlaceLight()
    {
        _kit.Group("Lights");
        var haze = new Material("Haze") { Shading = Shading.Unlit, Blend = Blend.Additive, TwoSided = true, Softness = 0.8f, Effect = Beam, Color = Color.Kelvin(2850f).Times(0.4f) };
        var beams = Array.ConvertAll(LampPoles, lamp =>
        {
            // The yaw looks from the lamp to the point (0, 8), so the lamps turn towards the
            // middle of the field, and the haze starts 0.95 along that direction.
            var yaw = Look.YawOf(new Vector3(-lamp.X, 0f, 8f - lamp.Z));
            _kit.LampPole(lamp.X, lamp.Z, 8f, yaw);
            return _kit.LampHaze(Cone, haze, new Vector3(lamp.X, 7.85f, lamp.Z) + Look.Yaw(yaw).Forward() * 0.95f);
        });
        new SceneObject("Weather").Add<RedlineWeather>(weather =>
        {
            weather.dustMaterial = new Material("Storm dust") { Shading = Shading.Smoke, Blend = Blend.Alpha, Texture = FxTextures.Glow, Softness = 0.4f };
            weather.rainMaterial = new Material("Storm rain") { Shading = Shading.Unlit, Blend = Blend.Alpha, Texture = FxTextures.Glow };
            (weather.hazeEssential, weather.hazeExtra) = (beams[..5], beams[5..]);
        });
        Atmosphere.Front = (110f, 25f);
        (Atmosphere.Clouds, Atmosphere.Indoors) = (0.5f, 0.72f);
        _kit.Mood("StormDusk", StormDusk, MoodPresets.Get("Overcast")!, MoodPresets.Get("Night")!);
    }

    /// <summary>
    /// Built on first use and kept. Alpha falls from 1 at the top to 0 at 6.2 below: at -3.72 it is
    /// 0.4 to the power 1.6, about 0.23. Hung at 7.85, the cone ends 1.65 above the ground.
    /// </summary>
    private static Mesh Cone => field ??= new MeshBuilder().Lathe([new(0.2f, 0f), new(0.95f, -1.55f), new(2f, -3.72f), new(3.2f, -6.2f)], 20, 80f)
        .Repaint(static (at, _, _) => Color.White.WithAlpha(MathF.Pow(Maths.Clamp01(1f + at.Y / 6.2f), 1.6f))).Build("Lamp haze");
}
