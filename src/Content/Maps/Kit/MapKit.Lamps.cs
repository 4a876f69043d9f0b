namespace Quellor.Content;

/// <summary>Lamps. The map's mood decides how brightly they burn.</summary>
internal sealed partial class MapKit
{
    private static readonly SurfaceEffect Glare = new("glare", """
        float middle = max(dot(normalize(facing), normalize(eye.xyz - at)), 0.0);
        // It falls off from the lamp on, and is lost in a bright sky: a ball of even light would look like a puff of smoke.
        s.alpha *= (0.75 * pow(middle, 18.0) + 0.12 * pow(middle, 5.0)) / (1.0 + 1.5 * dot(skyLight.rgb, vec3(0.33)));
        """);

    /// <summary>What a bulb lights from close by shines with it: less the clearer its vertices are.</summary>
    private static readonly SurfaceEffect Burning = new("bulb", "s.glow *= paint.a * paint.a;") { Merges = true };

    private readonly Dictionary<Color, Material> _bulbs = [];
    private readonly Material _beacon = Surfaces.Glowing(Color.Hex("#ff3a22"), 5f);
    private readonly Material _shade = new("Metal shade") { TwoSided = true, Smoothness = 0.5f, Glow = Color.Hex("#1d3231") }; // or at night a ring of light would float below the ceiling
    private readonly List<Light> _practicals = [];
    private readonly List<Renderer> _glows = [];

    /// <summary>A shade lets light fall past its rim; where people walk above the ceiling, no higher than that.</summary>
    private enum Beam { Ahead, Shaded, Down }

    /// <summary>Colour of the lamps that follow.</summary>
    public Color LampLight { get; set; } = Color.Kelvin(2850f);

    /// <summary>A pole with a flood light that looks down at an angle.</summary>
    public void LampPole(float x, float z, float height, float towards, float floor = 0f, float range = 19f)
    {
        var model = Model($"Lamp pole {height}", () => PoleModel(height));
        var made = Put("Lamp pole", model, Palette.Painted, new Vector3(x, floor, z), towards);
        made.Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, height * 0.5f, 0f), new Vector3(0.24f, height, 0.24f)));
        var head = new Vector3(x, floor + height, z) + Look.Yaw(towards).Forward() * 0.95f;
        Breakable("Flood lamp", DestructibleKind.Light, head, towards, Model("Lamp head", () =>
            new MeshBuilder().Painted(Color.Hex("#4a5258"), Color.Hex("#8b949a")).BevelBox(Vector3.Zero, new Vector3(0.58f, 0.14f, 0.34f), 0.03f).Build("Lamp head")), Palette.Painted, new Vector3(0.62f, 0.3f, 0.4f), centred: true);
        Bulb(head - new Vector3(0f, 0.12f, 0f), towards, new Vector3(0.5f, 0.05f, 0.24f), 34f, range);
        (_practicals[^1].ShadowsFrom, _practicals[^1].Pole) = (1.2f, made);
    }

    /// <summary>A lamp on a wall or below a ceiling.</summary>
    public void WallLamp(Vector3 at, float towards, float intensity = 9f, float range = 13f)
    {
        // The wall is a little behind it. Where lamps don't burn, none is seen, nor what would hold it.
        var holder = Backdrop("Lamp holder", Model("Lamp holder", static () => new MeshBuilder().Painted(Color.Hex("#4a5258")).Box(new Vector3(0f, 0f, -0.075f), new Vector3(0.16f, 0.08f, 0.11f)).Build("Lamp holder")), Palette.Painted, at, towards);
        _glows.Add(holder.Get<MeshRenderer>()!);
        Bulb(at, towards, new Vector3(0.34f, 0.12f, 0.12f), intensity, range);
    }

    /// <summary>A factory lamp on a long cable.</summary>
    /// <param name="floorAbove">People walk above it: nothing of its light may come through.</param>
    public void HangingLamp(Vector3 at, float ceiling, float intensity = 16f, float range = 13f, bool floorAbove = false)
    {
        var shade = Model("Lamp shade", () => new MeshBuilder { Paint = Color.Hex("#3d6a66") }.Lathe([new(0.34f, 0f), new(0.3f, 0.05f), new(0.1f, 0.24f), new(0.05f, 0.34f)], 12).Build("Lamp shade"));
        // Only the cameras of films ask for it.
        Backdrop("Lamp shade", shade, _shade, at, shadows: true).Add<SphereCollider>(static ball => (ball.Center, ball.Radius) = (new Vector3(0f, 0.12f, 0f), 0.34f));
        Backdrop("Wire", new MeshBuilder { Paint = Color.Hex("#9aa1a2") }.Cylinder(Vector3.Zero, new Vector3(0f, ceiling - at.Y - 0.3f, 0f), 0.015f, 3, caps: false).Build("Wire"), Palette.Painted, at + new Vector3(0f, 0.3f, 0f));
        Bulb(at + new Vector3(0f, 0.06f, 0f), 0f, new Vector3(0.18f, 0.2f, 0.18f), intensity, range, floorAbove ? Beam.Down : Beam.Shaded);
    }

    /// <summary>A tube below a ceiling that hums, fails or won't start. It burns the same in every mood.</summary>
    /// <param name="seed">Two of one seed flicker together.</param>
    public void TubeLamp(Vector3 at, float yaw, AmbientFlicker.Mode mode, int seed, float intensity = 10f, float range = 8f)
    {
        Backdrop("Tube holder", Model("Tube holder", static () => new MeshBuilder().Painted(Color.Hex("#aeb5b6"), Color.White).BevelBox(new Vector3(0f, 0.05f, 0f), new Vector3(0.2f, 0.06f, 1.5f), 0.015f).Build("Tube holder")), Palette.Painted, at, yaw);
        var tube = Backdrop("Tube", Model("Tube", static () => new MeshBuilder().Cylinder(new Vector3(0f, -0.01f, -0.66f), new Vector3(0f, -0.01f, 0.66f), 0.022f, 8).Build("Tube")), Tube, at, yaw);
        var lamp = new SceneObject("Tube light", _group).Add<Light>(light => (light.Kind, light.SpotAngle, light.Color, light.Intensity, light.Range) = (LightKind.Spot, 170f, Color.Kelvin(5600f), intensity, range));
        lamp.Transform.SetPose(at - new Vector3(0f, 0.06f, 0f), Look.Euler(90f, 0f));
        var light = tube.Get<MeshRenderer>()!;
        light.Static = false;
        tube.Add<AmbientFlicker>(flicker => (flicker.mode, flicker.seed, flicker.lamp, flicker.tube) = (mode, seed, lamp, light));
    }

    private static Material Tube => field ??= new Material("Tube") { Color = Color.Hex("#dfe6e8"), Smoothness = 0.6f };

    /// <summary>Light alone, for lamps and windows that are part of something else.</summary>
    /// <param name="beam">Where a head lamp looks, and how wide; all around without one.</param>
    public void Shine(Vector3 at, float intensity, float range, (Quaternion Turn, float Angle)? beam = null)
    {
        var lamp = new SceneObject("Lamp", _group);
        lamp.Transform.SetPose(at, beam?.Turn ?? Quaternion.Identity);
        _practicals.Add(lamp.Add<Light>(light => (light.Kind, light.SpotAngle, light.Color, light.Intensity, light.Range) = (beam is null ? LightKind.Point : LightKind.Spot, beam?.Angle ?? 0f, LampLight, intensity, range)));
    }

    /// <summary>What haze, rain or snow shows of the light of a lamp. Whoever shoots the lamp out takes it along.</summary>
    public Renderer LampHaze(Mesh shape, Material haze, Vector3 at) => Backdrop("LampGlow", shape, haze, at).Get<MeshRenderer>()!;

    /// <summary>Balls of light without an edge, as haze and snow show them around lamps.</summary>
    public static Mesh Halos(float radius, params ReadOnlySpan<Vector3> lamps)
    {
        var shape = new MeshBuilder();
        foreach (var lamp in lamps) shape.Sphere(lamp, radius, 14);
        return shape.Build("Halos");
    }

    public static Material Halo(Color light) => new("Halo") { Shading = Shading.Unlit, Blend = Blend.Additive, Softness = 0.5f, Effect = Glare, Color = light };

    /// <summary>A red light that warns whoever flies.</summary>
    public void Beacon(Vector3 at) => Backdrop("Beacon", Model("Beacon", () => new MeshBuilder().Sphere(Vector3.Zero, 0.18f, 8).Build("Beacon")), _beacon, at);

    /// <summary>Sun, sky, haze and the grade of the picture; all lamps placed so far follow it.</summary>
    public void Mood(string start, params MoodPreset[] moods)
    {
        var root = new SceneObject("Mood");
        var sun = Sun("Sun", root.Transform);
        sun.Shadows = true;
        var mood = root.Add<MoodController>();
        (mood.sun, mood.skyFill, mood.startMood, mood.moods) = (sun, Sun("Sky fill", root.Transform), start, moods);
        mood.baseVolume = new SceneObject("Grade", root.Transform).Add<PostVolume>();
        mood.blendVolume = new SceneObject("Next grade", root.Transform).Add<PostVolume>();
        (mood.blendVolume.Priority, mood.blendVolume.Weight) = (1f, 0f);
        (mood.practicals, mood.practicalGlows) = ([.. _practicals], [.. _glows]);
        mood.practicalBase = [.. _practicals.Select(lamp => lamp.Intensity)];
        mood.practicalEssential = [.. _practicals.Select((_, index) => index % 3 == 0)];
    }

    /// <summary>Lamps placed so far cast shadows of all that stands, the brightest first. Call it when the map stands, for places where lamps are all the light there is.</summary>
    public void LampShadows() => Engine.LampShadows.Cast(_practicals.OrderByDescending(lamp => lamp.Intensity * lamp.Range), Combatant.EnvMask & ~Layers.Mask("Destructible"));

    private static Light Sun(string name, Transform parent)
    {
        var light = new SceneObject(name, parent).Add<Light>();
        light.Kind = LightKind.Sun;
        return light;
    }

    private void Bulb(Vector3 at, float towards, Vector3 size, float intensity, float range, Beam beam = Beam.Ahead)
    {
        var glow = Put("LampGlow", Model($"Bulb {size} {beam}", () => (beam == Beam.Ahead ? new MeshBuilder().BevelBox(Vector3.Zero, size, 0.01f) : InShade(size)).Build("Bulb")), BulbOf(LampLight), at, towards).Get<MeshRenderer>()!;
        glow.Shadows = ShadowMode.Off;
        _glows.Add(glow);
        var lamp = new SceneObject("Lamp", _group);
        lamp.Transform.SetPose(at - new Vector3(0f, 0.1f, 0f), Look.Euler(beam == Beam.Ahead ? 75f : 90f, towards));
        lamp.Add<Light>(light => (light.Kind, light.SpotAngle, light.Color, light.Intensity, light.Range) =
            (LightKind.Spot, beam switch { Beam.Ahead => 155f, Beam.Down => 174f, _ => 226f }, LampLight, intensity, range));
        _practicals.Add(lamp.Get<Light>()!);
    }

    /// <summary>A bulb, and the white enamel around it.</summary>
    private static MeshBuilder InShade(Vector3 size) => new MeshBuilder().Ellipsoid(Vector3.Zero, size * 0.5f, 12)
        .Painted(Color.White.WithAlpha(0.38f)).Lathe([new(0.05f, 0.24f), new(0.1f, 0.17f), new(0.2f, 0.07f)], 12)
        .Painted(Color.White.WithAlpha(0.27f)).Lathe([new(0.2f, 0.07f), new(0.29f, -0.012f), new(0.332f, -0.058f)], 12);

    private Material BulbOf(Color light)
    {
        if (_bulbs.TryGetValue(light, out var bulb)) return bulb;
        _bulbs[light] = bulb = Surfaces.Glowing(light, 7f);
        bulb.Effect = Burning;
        return bulb;
    }

    private static Mesh PoleModel(float height)
    {
        var shape = new MeshBuilder { Paint = Color.Hex("#7d868d") };
        shape.Lathe([new(0.2f, 0f), new(0.2f, 0.1f), new(0.12f, 0.18f), new(0.1f, 1.1f), new(0.06f, height), new(0f, height)], 8);
        // Its own light doesn't reach the arm: a pale one is seen at night too.
        shape.Painted(Color.Hex("#b4bcc0")).Tube([new(0f, height - 0.5f, 0f), new(0f, height - 0.1f, 0.2f), new(0f, height + 0.02f, 0.6f), new(0f, height + 0.02f, 0.82f)], 0.05f, 6);
        shape.Painted(Color.Hex("#c9a13c")).Cylinder(new Vector3(0f, 0.5f, 0f), new Vector3(0f, 0.9f, 0f), 0.125f, 8);
        return shape.Build("Lamp pole");
    }
}
