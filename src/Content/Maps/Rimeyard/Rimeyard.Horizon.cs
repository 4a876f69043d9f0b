namespace Quellor.Content;

/// <summary>Mountains on all sides, dark with firs up to the tree line.</summary>
public sealed partial class Rimeyard
{
    private const float CliffTop = 12f, MountainField = 9f;

    /// <summary>Neighbours share the points along their edges: the sky would shine through the cracks.</summary>
    private static readonly ((float From, float To) X, (float From, float To) Z)[] MountainSides =
    [
        ((-330f, -58f), (49f, 320f)), ((-58f, 58f), (49f, 320f)), ((58f, 330f), (49f, 320f)), ((-330f, -58f), (-45f, 49f)), ((58f, 330f), (-45f, 49f)),
        ((-330f, -58f), (-320f, -45f)), ((-58f, 58f), (-320f, -45f)), ((58f, 330f), (-320f, -45f)),
    ];

    private void BuildHorizon()
    {
        _kit.Group("Far away");
        foreach (var (x, z) in MountainSides) _kit.Backdrop("Mountain side", MapKit.Surface("Mountain side", x, z, MountainField, Mountain, Slope, steep: true), Slopes);

        Forest();
    }

    /// <summary>Rock breaks through the snow wherever it stands out most, and more of it where a vertex is opaque.</summary>
    private static readonly SurfaceEffect Crags = new("crags", """
        float grain = s.color.g / max(paint.g, 0.01) * 3.6, bare = smoothstep(0.46, 0.62, paint.a + 0.5 * (grain - 1.0));
        s.color = paint.rgb * mix(vec3(0.8, 0.87, 0.97) * (0.88 + 0.12 * grain), vec3(0.075, 0.085, 0.105) * (0.4 + 0.6 * grain), bare);
        """) { Merges = true };

    private static Material Slopes => field ??= new Material("Rock") { Shading = Shading.Unlit, Texture = Surfaces.Rock().Texture, Tiling = new Vector4(0.028f, 0.028f, 0f, 0f), Effect = Crags };

    /// <summary>How much light falls there, and how little snow stays.</summary>
    private static Color Slope(float x, float z, float steep)
    {
        const float Near = 5f;
        var normal = new Vector3(Mountain(x - Near, z) - Mountain(x + Near, z), Near * 2f, Mountain(x, z - Near) - Mountain(x, z + Near)).Direction();
        return Sunlit(normal, Color.White).WithAlpha(Maths.Clamp01(0.34f + (steep - 0.12f) * 1.5f + (Noise.Layered(x * 0.03f, z * 0.03f + 30f, 3) - 0.5f) * 0.9f));
    }

    /// <summary>Too far away for lamps and shadows: its light is painted on, which spares half the work of drawing it.</summary>
    private static Material Distant => field ??= new Material("Rock") { Shading = Shading.Unlit };

    private static Color Sunlit(Vector3 normal, Color color)
    {
        var sun = Look.Yaw(SunAzimuth).Forward() * 0.91f + Vector3.UnitY * 0.41f;
        return color * Color.Lerp(new Color(0.4f, 0.47f, 0.59f), new Color(1.05f, 1.04f, 1.03f), Maths.Clamp01(Vector3.Dot(normal, sun) * 0.85f + 0.1f * normal.Y));
    }

    private protected override Func<float, float, float> Hillsides => static (x, z) => MathF.Abs(x) < 59f && z is > -45f and < 49f ? float.MinValue : Mountain(x, z);

    /// <summary>Steep in the north and west, where the tunnels are; the valley opens towards the east.</summary>
    private static float Mountain(float x, float z)
    {
        float north = z - 49f, south = -45f - z, west = -59f - x, east = x - 59f;
        var away = Math.Max(Math.Max(north, south), Math.Max(west, east));
        // It begins below the rims of the cliffs: between them, too, one would see the sky.
        var foot = CliffTop + 1.4f - 1.9f * Maths.Clamp01(1f - away / MountainField);
        if (away <= 0.1f) return foot;
        // One side's slope goes over into the next one's: a step between them would stand in the sky as a tower.
        float slopes = 0f, shares = 0f;
        foreach (var (side, slope) in (ReadOnlySpan<(float, float)>)[(north, 0.62f), (west, 0.58f), (south, 0.44f), (east, 0.2f)])
        {
            var share = MathF.Pow(Math.Max(side, 0f) / away, 3f);
            (slopes, shares) = (slopes + slope * share, shares + share);
        }

        var steep = slopes / shares;
        var ridge = 1f - MathF.Abs(Noise.Layered(x * 0.011f + 40f, z * 0.011f + 40f, 3) * 2f - 1f);
        return foot + away * steep * (0.35f + 0.9f * ridge) + Math.Min(away, 40f) * 0.35f * (Noise.Layered(x * 0.05f + 7f, z * 0.05f + 3f, 3) - 0.4f);
    }

    private void Forest()
    {
        const int Trees = 620;
        var dice = new Dice(14);
        var parts = new MeshBuilder[6];
        for (var i = 0; i < parts.Length; i++) parts[i] = new MeshBuilder();
        for (var i = 0; i < Trees; i++)
        {
            var turn = dice.Range(0f, 360f);
            var way = Look.Yaw(turn).Forward();
            // From the rim of the valley outwards, closer together near it.
            var rim = Math.Min(way.X == 0f ? 999f : 60f / MathF.Abs(way.X), way.Z == 0f ? 999f : (way.Z > 0f ? 50f : 46f) / MathF.Abs(way.Z));
            var at = way * (rim + 2f + 130f * MathF.Pow(dice.Value, 1.8f));
            if (Noise.Layered(at.X * 0.03f + 11f, at.Z * 0.03f + 5f, 2) < 0.42f) continue;
            // Nothing stands where one looks down on the whole valley.
            if (Vector2.Distance(new Vector2(at.X, at.Z), new Vector2(-55f, -52f)) < 32f) continue;
            var height = dice.Range(6f, 13f);
            at.Y = Lowest(at, height * 0.16f);
            Nature.FarFir(parts[(int)(turn / 360f * parts.Length)], at, height, Color.Hex("#2f4a3c").Times(dice.Range(0.7f, 1.1f)), new Color(0.7f, 0.78f, 0.88f), at.Length() switch { > 110f => 2, > 85f => 3, _ => 5 });
        }

        foreach (var part in parts) _kit.Backdrop("Forest", part.Repaint(static (_, normal, color) => Sunlit(normal, color)).Build("Forest"), Distant);
        // The nearest ones stand on the rim, where one sees their branches.
        _kit.SnowOnThings = 0.5f;
        foreach (var (x, z, height) in (ReadOnlySpan<(float, float, float)>)[(-48f, 47f, 9f), (-36f, 48f, 11f), (-26f, 46.5f, 8f), (3f, 47f, 10f), (14f, 48f, 12f), (27f, 46.6f, 9f), (35f, 48f, 11f), (-30f, -43f, 10f), (-20f, -42.4f, 8f), (12f, -43f, 11f), (26f, -42.6f, 9f), (-57f, 33f, 10f), (-57f, -8f, 12f), (-56.6f, -24f, 9f), (57f, 4f, 9f), (57f, 30f, 11f)])
            _kit.Conifer(x, z, height, Color.Hex("#35503f"), CliffTop + 0.2f);
    }

    /// <summary>Of the slope below a fir's branches: they would stick out over the snow on one side.</summary>
    private static float Lowest(Vector3 at, float around)
    {
        var lowest = float.MaxValue;
        foreach (var off in (ReadOnlySpan<Vector2>)[new(around, 0f), new(-around, 0f), new(0f, around), new(0f, -around)])
        {
            var place = new Vector2(at.X, at.Z) + off;
            foreach (var (x, z) in MountainSides)
                if (place.X >= x.From && place.X <= x.To && place.Y >= z.From && place.Y <= z.To) lowest = Math.Min(lowest, MapKit.HeightOn(x, z, MountainField, Mountain, place));
        }

        return lowest < float.MaxValue ? lowest : CliffTop;
    }
}
