namespace Quellor.Content;

/// <summary>The ground: fields and yards at 0, two sunken lanes, the stream, and the bank that the bunker is dug into.</summary>
public sealed partial class Chaffmoor
{
    private const float West = -52f, East = 52f, South = -44f, North = 44f;
    private const float Lane = -1.4f, Bed = -0.8f, Turf = 3.42f;

    /// <summary>Turf grows over soil wherever a vertex is opaque; straw lies where it has no blue, however dark it is.</summary>
    private static readonly SurfaceEffect Grown = new("grown", """
        #ifdef FAST
        float clump = noise(at.xz * 2.3);
        vec4 blades = texture(detail, uv * 1.6);
        vec3 turf = toLinear(blades.rgb) * vec3(1.1, 0.98, 0.8);
        float straw = paint.b < 0.15 * paint.r ? 1.0 : 0.0;
        float stalk = 0.2 + 0.5 * smoothstep(0.32, 0.66, blades.a);
        s.color = mix(mix(s.color, turf, smoothstep(0.32, 0.62, paint.a + (clump - 0.5) * 0.5)), mix(vec3(0.2, 0.135, 0.07), vec3(0.64, 0.42, 0.16), stalk), straw);
        #else
        float steep = smoothstep(0.08, 0.24, 1.0 - normalize(facing).y) * (1.0 - smoothstep(0.45, 0.6, paint.a));
        if (steep > 0.01) {
            // Cut earth: layers, stones, and roots that hang out of it.
            vec2 face = vec2(at.x + at.z, at.y);
            float layers = noise(vec2(face.x * 0.35, face.y * 5.5)) * 0.6 + noise(face * vec2(2.6, 7.0)) * 0.4;
            vec2 bed = face * vec2(2.2, 3.6), cell = floor(bed), off = fract(bed) - 0.3 - 0.4 * vec2(hash(cell), hash(cell + 7.1));
            float stone = smoothstep(0.0, 0.05, 0.36 * hash(cell + 3.7) - 0.08 - length(off) - 0.08 * (noise(face * 13.0) - 0.5));
            float root = smoothstep(0.8, 0.9, noise(vec2(face.x * 8.0 + noise(face * 2.0) * 2.5, face.y * 0.9)));
            vec3 cut = toLinear(texture(surfaceTexture, face / 1.7).rgb) * mix(vec3(0.2, 0.125, 0.07), vec3(0.52, 0.37, 0.22), layers);
            cut = mix(cut * (1.0 - 0.55 * root), vec3(0.28, 0.24, 0.18) * (0.7 + 0.5 * layers + 1.4 * off.y), stone * 0.8);
            s.color = mix(s.color, cut * (0.4 + 0.34 * paint.r), steep);
            s.normal = normalize(s.normal + vec3(noise(face * 6.0) - 0.5, noise(face * 5.0 + 9.0) - 0.5, noise(face * 6.0 + 20.0) - 0.5) * 0.7 * steep);
        }
        vec4 blades = texture(detail, uv * 1.6);
        float clump = noise(at.xz * 1.9) * 0.6 + blades.a * 0.4, straw = 1.0 - smoothstep(0.06, 0.3, paint.b / paint.r);
        // Trodden straw: what lies across one another, pale on top and brown below. Rows would pass for shadows or a stretched picture.
        float stalk = smoothstep(0.42, 0.7, max(blades.a, texture(detail, uv.yx * 2.3 + 0.3).a));
        s.color = mix(s.color, mix(vec3(0.34, 0.225, 0.1), mix(vec3(0.76, 0.53, 0.24), vec3(0.6, 0.4, 0.17), clump), stalk), straw);
        vec3 turf = toLinear(blades.rgb) * mix(vec3(0.98, 0.94, 0.8), vec3(1.42, 1.07, 0.62), smoothstep(0.94, 1.1, paint.r));
        #ifdef GRAIN
        // Lush in some places, dry as hay in others.
        turf *= mix(vec3(0.78, 0.84, 0.7), vec3(1.34, 1.1, 0.74), smoothstep(0.36, 0.74, patches(at.xz * 1.5) + 0.25 * (blades.a - 0.5)));
        #endif
        s.color = mix(s.color, turf * (0.8 + 0.4 * clump), smoothstep(0.32, 0.62, paint.a + (clump - 0.5) * 0.7) * (1.0 - straw));
        #endif
        s.alpha = 1.0;
        """);

    private static Material Meadow => field ??= Turfed();

    private static Material Turfed()
    {
        var soil = Surfaces.Earth("#a98f6d");
        (soil.Detail, soil.Effect) = (Surfaces.Grass().Texture, Grown);
        return soil;
    }

    /// <summary>All that isn't flat, in one. Lanes are too steep at their sides to be walked, and low enough to be climbed.</summary>
    private static readonly Relief Ground = new Relief(0f)
        .Channel(Lane, 3.8f, 0.6f, new Vector2(11f, -50f), new Vector2(11f, 50f))
        .Bench((8f, 14f), (-3f, 7f), 0f, 0f)
        .Way(new Vector3(11f, Lane, 12f), new Vector3(11f, 0f, 7f), 3.8f, 0.6f)
        .Way(new Vector3(11f, Lane, -8f), new Vector3(11f, 0f, -3f), 3.8f, 0.6f)
        .Way(new Vector3(9.2f, Lane, 29.5f), new Vector3(5.4f, 0f, 29.5f), 2.6f, 0.5f)
        .Way(new Vector3(12.8f, Lane, -28f), new Vector3(16.6f, 0f, -28f), 2.6f, 0.5f)
        // The bank, and two ways up.
        .Bench((34f, 44f), (11f, 34f), Turf, 1.9f)
        .Bench((36f, 44f), (-24f, -11f), Turf, 1.9f)
        .Way(new Vector3(36.5f, 0f, 40.5f), new Vector3(36.5f, Turf, 34f), 4.6f, 1.2f)
        .Way(new Vector3(40f, 0f, -30.5f), new Vector3(40f, Turf, -24f), 5.6f, 1.2f)
        .Way(new Vector3(26.1f, 0f, 17.5f), new Vector3(26.1f, Turf, 11f), 4.2f, 0.8f);

    private static readonly Relief BackLane = new Relief(Lane)
        .Bench((40f, 46f), (-50f, 50f), 0f, 0.6f)
        .Way(new Vector3(49.5f, Lane, -4f), new Vector3(46f, 0f, -4f), 2.8f, 0.5f)
        .Way(new Vector3(47.55f, Lane, 31f), new Vector3(47.55f, 0f, 36f), 2.1f, 0.5f).Bench((46f, 48.6f), (36f, 37.6f), 0f, 0.5f)
        .Way(new Vector3(47.55f, Lane, -27f), new Vector3(47.55f, 0f, -32f), 2.1f, 0.5f).Bench((46f, 48.6f), (-33.6f, -32f), 0f, 0.5f);

    private static readonly Relief Stream = new Relief(Bed)
        .Bench((-47.5f, -40f), (-50f, 50f), 0f, 0.5f)
        .Way(new Vector3(-50.2f, Bed, 11f), new Vector3(-47.5f, 0f, 11f), 6f, 0.6f)
        .Way(new Vector3(-50.2f, Bed, -19f), new Vector3(-47.5f, 0f, -19f), 6f, 0.6f)
        // Room for the mill wheel.
        .Bench((-48.5f, -47.5f), (25f, 29f), Bed, 0f);

    private void BuildLand()
    {
        _kit.Group("Land");
        // Nothing grows in houses.
        _kit.Land("Soil farm", (-47.5f, 46f), (South, North), 0f, Meadow, 1.5f, static (x, z) => IsOpen(x, z) ? Farm(x, z) : Farm(x, z).WithAlpha(0f),
            ((8.5f, 13.5f), (South, North)), ((5f, 8.5f), (27f, 32f)), ((13.5f, 17f), (-30.5f, -25.5f)), ((22f, 46f), (11f, North)), ((34f, 46f), (South, -11f)), ((24f, 46f), (-11f, 11f)));
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)
                 [((8.5f, 13.5f), (South, North)), ((5f, 8.5f), (27f, 32f)), ((13.5f, 17f), (-30.5f, -25.5f)), ((22f, 46f), (11f, North)), ((34f, 46f), (South, -11f))])
            _kit.Terrain("Soil bank", x, z, Meadow, 0.5f, Ground, Bank);
        _kit.Terrain("Dirt lane", (46f, East), (South, North), Meadow, 0.5f, BackLane, Bank);
        _kit.Terrain("Water bed", (West, -47.5f), (South, North), Meadow.Copy("Water bed"), 0.5f, Stream, static (x, z, steep) => Color.Lerp(new Color(0.7f, 0.67f, 0.6f, 0f), Bank(x, z, steep), Maths.Clamp01((x + 48.6f) * 1.2f)));
        var water = new Material("Water") { Color = Color.Hex("#5d6a5c").WithAlpha(0.62f), Smoothness = 0.92f, Blend = Blend.Alpha, Softness = 0.16f, Effect = SurfaceEffects.Water, ["waterFlow"] = new Vector4(0.05f, 0.5f, 1.6f, 0.18f) };
        _kit.Backdrop("Stream water", MapKit.Field("Stream water", (West, -47.5f), (South, North), Bed + 0.16f, 4f, static (_, _) => Color.White), water);
        Hedges();
        _kit.Tufts((West + 5f, 45f), (South + 0.4f, North - 0.4f), 1_300, Color.Hex("#8a8a4c"), static (x, z) => IsOpen(x, z) && Farm(x, z).A > 0.55f && x is < 22f or > 34f && MathF.Abs(x - 11f) > 3f, GroundAt);
        _kit.Sward((West + 5f, 46f), (South, North), 10f, static (x, z) => IsOpen(x, z) && Farm(x, z) is { B: > 0.01f } ground ? Color.Hex("#d6cf78").Times(ground.R).WithAlpha(ground.A * (MathF.Abs(x - 11f) > 2.6f ? 1f : 0.2f)) : default, GroundAt);
        // Where the plough doesn't come, it grows highest: along the lanes.
        foreach (var x in (ReadOnlySpan<float>)[8.2f, 13.8f])
            _kit.Tufts((x - 0.5f, x + 0.5f), (South + 0.4f, North - 0.4f), 240, Color.Hex("#9a9250"), static (px, z) => z is > 8f or < -4f && MapKit.IsOutside(Boxes, px, z), GroundAt);
        _kit.Tufts((32.4f, 45f), (11f, 33f), 260, Color.Hex("#86874a"), static (_, _) => true, GroundAt);
        _kit.Tufts((34.6f, 45f), (-24f, -11f), 170, Color.Hex("#86874a"), static (_, _) => true, GroundAt);
    }

    /// <summary>As high as one sees it: flat between the points of its mesh. What grows on slopes would float otherwise.</summary>
    private static float GroundAt(float x, float z) => MapKit.HeightOn((0f, 46f), (South, North), 0.5f, static (px, pz) => Ground[px, pz], new Vector2(x, z));

    /// <summary>The hedges that close the place in. Holes are where gates are.</summary>
    private void Hedges()
    {
        var leaves = Surfaces.Leaves("#fff6dc");
        _kit.Hedge("Hedge branches N", (West - 0.3f, East + 0.3f), (North, North + 0.3f), (Lane, 4f), 'S', leaves, (9.4f, 12.6f, Lane, Lane + 3f), (26.4f, 29.6f, 0f, 3f), (-21.6f, -18.4f, 0f, 3f));
        _kit.Hedge("Hedge branches S", (West - 0.3f, East + 0.3f), (South - 0.3f, South), (Lane, 4f), 'N', leaves, (18.4f, 21.6f, 0f, 3f), (-27.6f, -24.4f, 0f, 3f));
        _kit.Hedge("Hedge branches W", (West - 0.3f, West), (South, North), (Bed, 4f), 'E', leaves);
        _kit.Hedge("Hedge branches E", (East, East + 0.3f), (South, North), (Lane, 4f), 'W', leaves, (12.4f, 15.6f, Lane, Lane + 3f));
    }

    /// <summary>Opaque is turf, no blue is stubble, the rest is trodden soil.</summary>
    private static Color Farm(float x, float z)
    {
        var light = 0.6f + 0.74f * Noise.Layered(x * 0.07f + 30f, z * 0.07f + 12f, 3);
        var ragged = (Noise.Layered(x * 0.16f + 3f, z * 0.16f + 8f, 3) - 0.5f) * 5f;
        if (x + ragged < -19f && z + ragged < -8f && z > South + 1.6f) return new Color(light, light, 0f);
        var worn = 0f;
        foreach (var (from, to, wide) in Paths) worn = Math.Max(worn, 1f - Maths.DistanceToLine(new Vector2(x, z), from, to) / wide);
        var bare = Maths.Clamp01((Noise.Layered(x * 0.12f + 50f, z * 0.12f + 21f, 3) - 0.6f) * 7f);
        var grass = Maths.Clamp01(0.95f - 1.5f * Math.Max(0f, worn) - 0.75f * bare + ragged * 0.05f);
        return new Color(light * 0.95f, light * 0.93f, light * 0.9f, grass);
    }

    /// <summary>Earth shows where it is too steep to grow anything, and where boots and wheels go.</summary>
    private static Color Bank(float x, float z, float steep)
    {
        var flat = Farm(x, z);
        if (flat.B < 0.01f) flat = new Color(flat.R, flat.R * 0.97f, flat.R * 0.9f, 0.7f);
        // Great banks are turfed; the sides of the lanes are bare, under a fringe of roots.
        var high = x is > 30f and < 45.9f || z is > 10.9f and < 18f && x > 22f;
        var grass = high ? Math.Max(flat.A, 0.75f) : flat.A * (1f - Maths.Clamp01(steep * 3f));
        return flat.Times(1f - 0.28f * Maths.Clamp01(steep * 1.6f)).WithAlpha(grass);
    }

    /// <summary>Where boots and wheels go: from, to, half the width.</summary>
    private static readonly (Vector2 From, Vector2 To, float Wide)[] Paths =
    [
        (new(-48f, 11f), new(-20f, 7f), 2.6f), (new(-20f, 7f), new(24f, 1.4f), 3.4f), (new(11f, -50f), new(11f, 50f), 2.2f), (new(49f, -50f), new(49f, 50f), 2.6f), (new(20f, -44f), new(19f, 20f), 3.6f),
        (new(28f, 44f), new(25f, 18f), 2.8f), (new(25f, 18f), new(18f, 8f), 3f), (new(-26f, -44f), new(-16f, -18f), 2.4f), (new(-16f, -18f), new(8f, -5f), 2.6f), (new(-20f, 44f), new(-20f, 7f), 2.8f),
        (new(-5f, 34f), new(-5f, 6f), 2.8f), (new(-36f, 27f), new(-20f, 9f), 2.4f), (new(20f, -28f), new(32f, -13f), 2.4f), (new(5f, 29.5f), new(-4f, 20f), 1.8f), (new(-48f, -19f), new(-18f, -18f), 2f),
    ];

    //                                                                                        x              z
    private static readonly ((float From, float To) X, (float From, float To) Z)[] Footprints =
    [
        ((-12f, 3f), (22f, 33f)), ((1f, 6.6f), (-4.6f, 0.6f)), ((-13.3f, -1.7f), (-24.3f, -11.7f)), ((-20.2f, -13f), (-25.2f, -20.8f)), ((2f, 7.2f), (-23.2f, -10.2f)), ((14.2f, 21.8f), (27.7f, 37.3f)), ((-47.3f, -37.7f), (21.7f, 32.3f)),
        ((-40.3f, -24.7f), (32.7f, 41.3f)), ((-33.3f, -21.7f), (8.7f, 18.3f)), ((-38.4f, -30.6f), (-7.4f, -2.6f)), ((14.2f, 21.8f), (9.2f, 12.3f)), ((23.5f, 46f), (-11f, 11f)),
    ];

    private static readonly ((float From, float To) X, (float From, float To) Z)[] Boxes = MapKit.FootprintsOf(DumpContainers);

    private static bool IsOpen(float x, float z) => MapKit.IsOutside(Footprints, x, z) && MapKit.IsOutside(Boxes, x, z);
}
