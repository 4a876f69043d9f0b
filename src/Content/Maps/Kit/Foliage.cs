namespace Quellor.Content;

/// <summary>
/// Leaves and blades on flat cards: two triangles show a whole twig. Cards are lit as what they belong to is, a crown or the ground, and not each for itself.
/// </summary>
internal sealed class Foliage
{
    private readonly List<Vector3> _positions = [], _normals = [];
    private readonly List<Vector2> _coordinates = [];
    private readonly List<uint> _colors = [];
    private readonly List<int> _indices = [];

    /// <summary>Both sides of a card have the same light, and some of the sun comes through against the light.</summary>
    private static readonly SurfaceEffect Lit = new("leaves", """
        float against = max(dot(normalize(at - eye.xyz), sunWay.xyz), 0.0);
        s.normal = normalize(normalize(facing) + sunWay.xyz * 0.5 * against * against);
        """) { Merges = true, ByCorners = true };

    /// <summary>Blades sway, and sink into the ground before they are too far away to be drawn.</summary>
    private static readonly SurfaceEffect Standing = new("blades", "s.normal = normalize(facing);")
    {
        ByCorners = true,
        Move = """
            point.xz += coordinate.y * 0.035 * vec2(sin(seconds * 1.7 + point.x * 0.6 + point.z * 0.4), sin(seconds * 1.3 + point.z * 0.7));
            point.y -= 0.6 * smoothstep(0.6, 1.0, distance(eye.xz, point.xz) / 20.0);
            """,
    };

    /// <summary>For crowns and bushes, whose vertices give the colour.</summary>
    public static Material Leaves => field ??= new Material("Leaves") { Texture = Twigs(), Blend = Blend.Cutout, TwoSided = true, Smoothness = 0f, Effect = Lit };

    public static Material Grass => field ??= new Material("Blades") { Texture = Blades(), Blend = Blend.Cutout, TwoSided = true, Smoothness = 0f, Effect = Standing };

    /// <param name="kind">Which of the four pictures.</param>
    /// <param name="across">From the middle to the right edge.</param>
    /// <param name="up">From the middle to the upper edge.</param>
    public void Twig(Vector3 middle, Vector3 across, Vector3 up, int kind, Vector3 lit, Color color)
    {
        var cell = new Vector2(kind % 2, kind / 2 % 2) * 0.5f;
        Card(middle - across - up, across * 2f, up * 2f, cell + new Vector2(0.01f), new Vector2(0.48f), lit, color, color);
    }

    /// <summary>Blades that grow close together.</summary>
    public void Tuft(Vector3 foot, float yaw, float wide, float high, int kind, Vector3 lit, Color root, Color tip)
    {
        var across = Look.Yaw(yaw).Forward() * wide;
        Card(foot - across * 0.5f, across, Vector3.UnitY * high + new Vector3(across.Z, 0f, -across.X) * 0.25f, new Vector2(kind % 4 * 0.25f + 0.004f, 0f), new Vector2(0.242f, 0.99f), lit, root, tip);
    }

    public bool IsEmpty => _positions.Count == 0;

    /// <param name="crown">It is as high as many leaves, so that some of them may grow for others.</param>
    public Mesh Build(string name, bool crown = false) =>
        new Mesh { Name = name, IsLeafy = crown, Positions = [.. _positions], Normals = [.. _normals], Coordinates = [.. _coordinates], Colors = [.. _colors], Indices = [.. _indices] }.Changed();

    private void Card(Vector3 corner, Vector3 across, Vector3 up, Vector2 cell, Vector2 size, Vector3 lit, Color low, Color high)
    {
        var first = _positions.Count;
        _positions.AddRange([corner, corner + up, corner + across + up, corner + across]);
        _coordinates.AddRange([cell, cell + size with { X = 0f }, cell + size, cell + size with { Y = 0f }]);
        _colors.AddRange([low.ToBytes(), high.ToBytes(), high.ToBytes(), low.ToBytes()]);
        for (var i = 0; i < 4; i++) _normals.Add(lit);
        _indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    /// <summary>Four twigs with many small leaves each, dark below and light above.</summary>
    private static Texture Twigs()
    {
        const int Count = 170;
        var dice = new Dice(61);
        var leaves = new (Vector2 At, Vector2 Way, float Long, float Light)[4 * Count];
        for (var i = 0; i < leaves.Length; i++)
        {
            var at = dice.InsideCircle();
            var way = Vector2.Normalize(at + dice.InsideCircle() * 0.9f + new Vector2(0.001f, 0.1f));
            leaves[i] = (at * 0.86f, way, dice.Range(0.085f, 0.13f), Maths.Lerp(0.62f, 1f, i % Count / (Count - 1f)) * dice.Range(0.88f, 1.04f));
        }

        return Texture.Paint(1024, 1024, (u, v) =>
        {
            var cell = (u < 0.5f ? 0 : 1) + (v < 0.5f ? 0 : 2);
            var at = new Vector2(u * 2f % 1f, v * 2f % 1f) * 2f - Vector2.One;
            for (var i = Count - 1; i >= 0; i--)
            {
                var (middle, way, length, light) = leaves[cell * Count + i];
                var off = at - middle;
                float along = Vector2.Dot(off, way) / length, across = MathF.Abs(off.X * way.Y - off.Y * way.X) / length;
                if (MathF.Abs(along) >= 1f) continue;
                var half = 0.46f * (1f - along * along) * (1.1f - 0.45f * along);
                if (across > half) continue;
                // A pale rib, and one half of the leaf turned away from the light.
                var tone = light * (across < 0.035f ? 1.12f : off.X * way.Y - off.Y * way.X > 0f ? 1f : 0.86f) * (0.9f + 0.12f * along);
                return new Color(tone, tone, tone * 0.94f);
            }

            return new Color(0.6f, 0.6f, 0.56f, 0f);
        }, "Twigs", TextureWrap.Clamp);
    }

    /// <summary>Four tufts side by side.</summary>
    private static Texture Blades()
    {
        const int Count = 32;
        var dice = new Dice(62);
        var blades = new (float Root, float Bend, float High, float Light)[4 * Count];
        for (var i = 0; i < blades.Length; i++)
        {
            var root = dice.Range(0.2f, 0.8f);
            blades[i] = (root, (root - 0.5f) * 0.5f + dice.Range(-0.16f, 0.16f), dice.Range(0.4f, 1f) * (1f - MathF.Abs(root - 0.5f) * 0.7f), Maths.Lerp(0.74f, 1f, i % Count / (Count - 1f)));
        }

        return Texture.Paint(1024, 256, (u, v) =>
        {
            var cell = (int)(u * 4f);
            var x = u * 4f - cell;
            for (var i = Count - 1; i >= 0; i--)
            {
                var (root, bend, high, light) = blades[cell * Count + i];
                var up = v / high;
                // On slopes one sees their feet, which would be one straight line.
                if (up > 1f || v < 0.16f * (i * 0.618f % 1f)) continue;
                var aside = x - root - bend * up * up;
                if (MathF.Abs(aside) > 0.0135f * (1f - up * up * up)) continue;
                var tone = light * (0.72f + 0.28f * up) * (aside > 0f ? 1f : 0.88f);
                return new Color(tone, tone, tone * 0.92f);
            }

            return new Color(0.6f, 0.6f, 0.55f, 0f);
        }, "Blades", TextureWrap.Clamp);
    }
}
