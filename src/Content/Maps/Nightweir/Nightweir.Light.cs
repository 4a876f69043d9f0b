namespace Quellor.Content;

/// <summary>The moon behind rain clouds, and lamps that lead from place to place. What stands in their light throws shadows.</summary>
public sealed partial class Nightweir
{
    private static readonly (float X, float Z)[] LampPoles =
        [(-10f, -13f), (-24f, -15.5f), (-45f, 13f), (-22.5f, 28f), (-4f, -12.5f), (6f, 22f), (36f, 31f), (24f, -29f), (44.8f, 16f), (-14f, 4f), (-34f, -38f), (4f, -42f)];

    /// <summary>Drops that cross the light of a lamp.</summary>
    private static readonly SurfaceEffect Rainfall = new("lit rain", """
        float facingEye = abs(dot(normalize(facing), normalize(eye.xyz - at)));
        // From afar it is a haze in the light. From near by one sees drops, which fall straight down, wherever the light ends.
        float near = 1.0 - smoothstep(5.0, 16.0, distance(eye.xyz, at)), drops = 0.0;
        if (near > 0.0) {
            // Counted on, they would be too far out for noise within a quarter of an hour, and hang in the air.
            float turn = atan(at.x - eye.x, at.z - eye.z) * 420.0, now = mod(seconds, 30.0);
            drops = smoothstep(0.62, 0.9, noise(vec2(turn, at.y * 2.2 + now * 20.0)) * 0.6 + noise(vec2(turn * 2.3, at.y * 3.1 + now * 29.0)) * 0.4);
        }
        s.alpha *= facingEye * facingEye * facingEye * (0.4 + 2.4 * near * drops) * (1.0 + 0.8 * _NightweirDownpour.x);
        """, ("_NightweirDownpour", default));

    private Renderer[] _cones = [];

    private void PlaceLight()
    {
        _kit.Group("Lights");
        _kit.LampLight = Color.Kelvin(4000f);
        _cones = Array.ConvertAll(LampPoles, lamp =>
        {
            var yaw = Look.YawOf(new Vector3(8f - lamp.X, 0f, 4f - lamp.Z));
            _kit.LampPole(lamp.X, lamp.Z, 8f, yaw, range: 26f);
            return _kit.LampHaze(Cone, LitRain, new Vector3(lamp.X, 7.8f, lamp.Z) + Look.Yaw(yaw).Forward() * 0.95f);
        });

        // The hall is warm, so that one finds home.
        _kit.LampLight = Color.Kelvin(2900f);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(9f, 13.4f), (9f, 2.6f), (15.4f, 5.6f), (30f, 14f), (30f, -3f), (34.6f, 5f)]) _kit.HangingLamp(new Vector3(x, 8.4f, z), HallTop, 34f, 17f);
        foreach (var z in (ReadOnlySpan<float>)[-2f, 5.6f, 12.4f]) _kit.HangingLamp(new Vector3(32f, 2.4f, z), Gallery - 0.3f, 11f, 9f, floorAbove: true);
        foreach (var (at, yaw) in (ReadOnlySpan<(Vector3, float)>)
                 [
                     (new(3.88f, 5.7f, 5.5f), 270f), (new(15.2f, 3.3f, 17.12f), 0f), (new(13f, 3.3f, -5.62f), 180f), (new(30.6f, 3.3f, -5.62f), 180f), (new(41f, 3.3f, -5.62f), 180f), (new(44.12f, 3.3f, -3f), 90f), (new(-28f, 3.2f, 6.88f), 180f), (new(-35f, 3.2f, 6.88f), 180f),
                     (new(-32f, 3.2f, 15.12f), 0f), (new(-2.5f, 4.8f, 24.88f), 180f), (new(5.42f, 3.3f, 30f), 90f), (new(-7f, 3.3f, -32.88f), 0f), (new(-22.88f, 3.1f, -28f), 90f), (new(-33.12f, 3.1f, -28f), 270f),
                 ]) _kit.WallLamp(at, yaw, 13f, 13f);
        foreach (var (x, y, z, ceiling) in (ReadOnlySpan<(float, float, float, float)>)[(-35f, 3.2f, 11f, 3.8f), (-29f, 3.2f, 11f, 3.8f), (-1.5f, 4.2f, 30.5f, 7.4f), (-28f, 2.9f, -28f, 3.5f), (-7f, 3.4f, -36.5f, 4f), (40.8f, 2.6f, -1.6f, 6.6f), (40.8f, 5.8f, 7f, 6.6f)]) _kit.HangingLamp(new Vector3(x, y, z), ceiling, 13f, 10f);
        // Lamps on arms along the crest show how high the dam is.
        MeshBuilder arms = new MeshBuilder().Painted(Color.Hex("#7d868d"), Color.Hex("#b4bcc0")), bulbs = new();
        for (var z = -40f; z < 38f; z += 11f)
        {
            var lamp = new Vector3(East - 3.4f, Crest - 3f, z);
            _kit.Shine(lamp, 40f, 19f, (Look.Euler(58f, 90f), 130f));
            Hang(new Vector3(East - 1.7f, Crest + 0.2f, z), lamp);
        }

        // One more on the service bridge lights the foot of the chute.
        var low = new Vector3(44f, -1f, -20.7f);
        _kit.Shine(low, 22f, 16f);
        Hang(new Vector3(42.4f, -0.1f, low.Z), low);
        _kit.Backdrop("Crest lamps", arms.Build("Crest lamps"), _kit.Palette.Painted);
        _kit.Backdrop("Crest bulbs", bulbs.Build("Crest bulbs"), Surfaces.Glowing(_kit.LampLight, 7f));

        (Atmosphere.Wetness, Atmosphere.Clouds, Atmosphere.Indoors) = (1f, 0.9f, 0.5f);
        _kit.Mirrors = 0.5f;
        _kit.Mood("Night", MoodPresets.Get("Night")! with
        {
            sunAzimuth = 150f, sunIntensity = 0.42f,
            ambientSky = new(0.15f, 0.19f, 0.25f), ambientEquator = new(0.115f, 0.135f, 0.165f), ambientGround = new(0.06f, 0.068f, 0.075f),
            fogColor = new(0.085f, 0.11f, 0.135f), fogDensity = 0.0085f, skyExposure = 0.16f, saturation = -10f, postExposure = 0.85f, readabilityFill = 1f, sunDisk = 0,
        });
        _kit.LampShadows();

        void Hang(Vector3 from, Vector3 lamp)
        {
            arms.Cylinder(from, lamp + Vector3.UnitY * 0.1f, 0.06f, 5, caps: false).BevelBox(lamp + Vector3.UnitY * 0.1f, new Vector3(0.36f, 0.16f, 0.6f), 0.03f);
            bulbs.Box(lamp, new Vector3(0.26f, 0.08f, 0.5f));
        }
    }

    private static Material LitRain => field ??= new Material("Lit rain") { Shading = Shading.Unlit, Blend = Blend.Additive, TwoSided = true, Softness = 0.8f, Effect = Rainfall, Color = Color.Kelvin(4000f).Times(0.42f) };

    private static Mesh Cone => field ??= new MeshBuilder().Lathe([new(0.2f, 0f), new(0.9f, -1.7f), new(2f, -4.2f), new(3f, -7.2f)], 20, 80f)
        .Repaint(static (at, _, _) => Color.White.WithAlpha(MathF.Pow(Maths.Clamp01(1f + at.Y / 7.2f), 1.2f))).Build("Lit rain");

    private void PlaceWeather()
    {
        _kit.Group("Air");
        _kit.Sound("Ambience/weir__roar", new Vector3(45f, 0f, -20.7f), 0.55f, 60f);
        _kit.Sound("Ambience/generator__hum", new Vector3(31f, 2f, 35f), 0.26f, 20f);
        foreach (var at in (ReadOnlySpan<Vector3>)[new(21.5f, 11f, 6f), new(-1.5f, 6f, 30f)]) _kit.Sound("Ambience/tin__rattle", at, 0.2f, 26f);
        var veil = new MeshBuilder { Paint = Color.White };
        for (var i = 0; i < 5; i++) veil.Push(new Vector3(-1.6f + i * 0.9f, 0.4f * i, 0f), Look.Yaw(90f + i * 7f - 14f)).Box(Vector3.Zero, new Vector3(9.6f, 5.4f - i * 0.5f, 0.01f)).Pop();
        var mist = MapKit.Grain("Spray", new Color(0.42f, 0.49f, 0.52f), 1.6f);
        var slides = _kit.Backdrop("Spray veil", veil.Build("Spray veil"), new Material("Spray veil") { Shading = Shading.Unlit, Blend = Blend.Alpha, TwoSided = true, Softness = 2.5f, Color = new Color(0.34f, 0.4f, 0.43f), Effect = Veil }, new Vector3(45f, -0.6f, -20.7f));
        slides.Get<MeshRenderer>()!.Static = false;
        var spark = new Vector3(31.8f, 4.3f, 34.6f);
        var flash = new SceneObject("Spark light", _kit.Root).Add<Light>(light => (light.Kind, light.Color, light.Intensity, light.Range, light.Enabled) = (LightKind.Point, new Color(0.66f, 0.82f, 1f), 60f, 22f, false));
        flash.Transform.Position = spark + Vector3.UnitY * 0.4f;
        new SceneObject("Weather").Add<NightweirWeather>(weather =>
        {
            (weather.rainMaterial, weather.sprayMaterial, weather.sparkMaterial) = (new Material("Rain") { Shading = Shading.Unlit, Blend = Blend.Alpha, Texture = FxTextures.Glow, Color = new Color(0.62f, 0.68f, 0.74f) }, mist, new Material("Sparks") { Shading = Shading.Unlit, Blend = Blend.Additive, Texture = FxTextures.Glow, Color = new Color(9f, 8f, 7f) });
            weather.sprayPoints = [new(46.5f, Water, -24.5f), new(46.5f, Water, -20.5f), new(46f, Water, -17f), new(43.8f, Water, -22f)];
            (weather.sprayVeil, weather.sparkPoint, weather.sparkLight) = (slides.Transform, spark, flash);
            (weather.conesExtra, weather.forest) = ([.. _cones.Where(static (_, i) => i % 2 == 1)], _forest);
        });
    }

    private static readonly SurfaceEffect Veil = new("spray veil", """
        vec2 spot = uv * 0.21;
        float cloud = noise(spot * 1.3 + seconds * vec2(0.1, 0.34)) * 0.6 + noise(spot * 3.4 + seconds * vec2(-0.14, 0.6)) * 0.4;
        float high = smoothstep(-3.6, -2.0, at.y) * (1.0 - smoothstep(0.2, 2.6, at.y));
        s.alpha = 0.42 * high * smoothstep(0.28, 0.8, cloud) * smoothstep(0.0, 2.5, 5.0 - abs(at.z + 20.7));
        """);
}
