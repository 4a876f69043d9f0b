namespace Quellor.Content;

/// <summary>The last sun under a storm front, the lamps of the field, and the weather.</summary>
public sealed partial class Redline
{
    private static readonly (float X, float Z)[] LampPoles =
        [(-28.5f, 28.2f), (-11.8f, 28.5f), (12f, 45f), (19.5f, 45f), (23f, 18.5f), (-16f, -4.5f), (-43.5f, -31f), (9.5f, 0.5f), (30f, 10f), (-36f, 14.5f)];

    /// <summary>Haze in the light of a lamp: dense below it, gone before it reaches the ground, soft at its sides.</summary>
    private static readonly SurfaceEffect Beam = new("beam", """
        float facingEye = abs(dot(normalize(facing), normalize(eye.xyz - at)));
        s.alpha *= facingEye * facingEye * (0.75 + 0.4 * noise(at.xz * 0.9 + at.y * 0.6 + seconds * vec2(0.7, -0.6)));
        """);

    private static MoodPreset StormDusk => MoodPresets.Get("Dusk")! with
    {
        name = "StormDusk", sunElevation = 9f, sunAzimuth = 262f, sunKelvin = 3200f, sunIntensity = 1.9f,
        ambientSky = new(0.42f, 0.46f, 0.58f), ambientEquator = new(0.46f, 0.42f, 0.42f), ambientGround = new(0.28f, 0.25f, 0.22f),
        fogColor = new(0.56f, 0.5f, 0.5f), fogDensity = 0.0062f, skyExposure = 0.85f, skyAtmosphere = 1.9f, practicals = 0.6f,
    };

    private void PlaceLight()
    {
        _kit.Group("Lights");
        var cones = new MeshBuilder[] { new(), new() };
        for (var i = 0; i < LampPoles.Length; i++)
        {
            var (x, z) = LampPoles[i];
            var yaw = Look.YawOf(new Vector3(-x, 0f, 8f - z));
            _kit.LampPole(x, z, 8f, yaw);
            Cone(cones[i / 5], new Vector3(x, 7.85f, z) + Look.Yaw(yaw).Forward() * 0.95f);
        }

        var haze = new Material("Haze") { Shading = Shading.Unlit, Blend = Blend.Additive, TwoSided = true, Softness = 0.8f, Effect = Beam, Color = Color.Kelvin(2850f).Times(0.4f) };
        var beams = Array.ConvertAll(cones, cone => (Renderer)_kit.Backdrop("Lamp haze", cone.Build("Lamp haze"), haze).Get<MeshRenderer>()!);
        new SceneObject("Weather").Add<RedlineWeather>(weather =>
        {
            weather.dustMaterial = new Material("Storm dust") { Shading = Shading.Smoke, Blend = Blend.Alpha, Texture = FxTextures.Glow, Softness = 0.4f };
            weather.rainMaterial = new Material("Storm rain") { Shading = Shading.Unlit, Blend = Blend.Alpha, Texture = FxTextures.Glow };
            (weather.hazeEssential, weather.hazeExtra) = ([beams[0]], [beams[1]]);
        });
        new SceneObject("Warning lights").Add<BeaconBlink>();
        Atmosphere.Front = (110f, 25f);
        (Atmosphere.Clouds, Atmosphere.Indoors) = (0.5f, 0.55f);
        _kit.Mood("StormDusk", StormDusk, MoodPresets.Get("Overcast")!, MoodPresets.Get("Night")!);
    }

    private static void Cone(MeshBuilder shape, Vector3 top)
    {
        const int Around = 14;
        const float Long = 6.2f, Wide = 3.1f;
        for (var i = 0; i < Around; i++)
        {
            Vector3 a = Look.Yaw(i * 360f / Around).Forward(), b = Look.Yaw((i + 1) * 360f / Around).Forward();
            for (var k = 0; k < 3; k++)
            {
                float high = k / 3f, low = (k + 1) / 3f;
                shape.Quad(Rim(a, high), Rim(a, low), Rim(b, low), Rim(b, high), (a + b) * 0.5f + Vector3.UnitY * 0.4f);
            }
        }

        Vector3 Rim(Vector3 way, float down) => top + way * (0.22f + Wide * down) - Vector3.UnitY * (Long * down);
    }
}
