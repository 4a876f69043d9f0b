namespace Quellor.Content;

/// <summary>Benches cut into the hill: level ground between faces of white rock, and the ways from one to the next.</summary>
public sealed partial class Kilnscar
{
    /// <summary>Limestone in beds of different white, which fade into one another: an edge between them would cut through the blocks of the rock's own picture.</summary>
    private static readonly SurfaceEffect Cut = new("cut limestone", """
        float flat_ = smoothstep(0.7, 0.95, normalize(facing).y);
        vec2 face = vec2(at.x + at.z, mix(at.y, at.x - at.z, flat_));
        float bend = noise(face * vec2(0.07, 0.2)) + 0.3 * noise(face * vec2(0.5, 0.7)), layer = noise(vec2(at.y * 0.6 + bend, 5.0));
        float grain = noise(face * vec2(1.3, 2.6));
        float run = smoothstep(0.55, 0.85, noise(vec2(face.x * 1.1, at.y * 0.12 + 3.0)));
        vec3 lime = mix(vec3(0.76, 0.7, 0.57), vec3(0.94, 0.9, 0.8), clamp(0.35 + 0.5 * layer + 0.5 * (grain - 0.4), 0.0, 1.0));
        lime = mix(lime, vec3(0.62, 0.45, 0.26), 0.28 * run * (1.0 - flat_));
        // The rock's own picture gives the blocks and cracks that one sees from near by. On level ground, from low angles, they would look like the grain of wood.
        s.color = mix(s.color, 0.42 * mix(paint.rgb, vec3(paint.g), flat_), 0.1 + 0.75 * flat_) * mix(lime * 1.12, mix(vec3(0.72, 0.66, 0.55), vec3(0.96, 0.9, 0.78), grain), flat_);
        s.normal = normalize(mix(s.normal, normalize(facing), 0.8 * flat_));
        """) { Merges = true };

    /// <summary>Dust that lies on everything level: nearly white, trodden grey, with chips of stone in it.</summary>
    private static readonly SurfaceEffect Dust = new("lime dust", """
        float grain = noise(at.xz * 0.9);
        vec3 lime = mix(vec3(0.6, 0.54, 0.44), vec3(0.78, 0.72, 0.61), grain);
        #ifdef GRAIN
        // Where machines have scraped it away, brown clay comes through.
        float clay = smoothstep(0.44, 0.7, patches(at.xz) + 0.5 * (0.4 - s.color.g));
        lime *= mix(vec3(1.02), vec3(0.72, 0.64, 0.55), clay);
        #endif
        s.color = mix(s.color, 0.42 * paint.rgb, 0.1) * lime * 1.35;
        """) { Merges = true };

    private static Material Lime => field ??= Dressed("Gravel lime", Surfaces.Earth("#ffffff"), Dust);

    private static Material Stone => field ??= Dressed("Rock lime", Surfaces.Rock("#ffffff"), Cut);

    private static Material Sawn => field ??= Surfaces.Plaster("#e3d4b4");

    private static Material Dressed(string name, Material surface, SurfaceEffect effect)
    {
        var made = surface.Copy(name);
        made.Effect = effect;
        return made;
    }

    private void BuildGround()
    {
        _kit.Group("Quarry");
        //    name   x                 z                y
        Level("Dirt yard",  (-38.5f, 58f),  (-46f, 26f),     0f,     ((46f, 58f), (0f, 19.5f)));
        Level("Dirt sump",  (46f, 58f),     (0f, 19.5f),     Sump);
        Level("Dirt arm",   (-54f, -38.5f), (-46f, 39.5f),   First);
        Level("Dirt bench 1", (-38.5f, -20f), (26f, 39.51f), First);
        Level("Dirt bench 1", (-20f, 56f),  (26f, 40.5f),    First);
        Level("Dirt bench 2", (-20f, 52f),  (40.5f, 50f),    Second);
        Level("Dirt rim",   (-30f, 50f),    (50f, 68f),      Rim);
        Level("Dirt kiln bank", (8f, 34f),  (-46f, -38.5f),  First);
        var water = new Material("Water") { Color = Color.Hex("#4fa79e").WithAlpha(0.8f), Smoothness = 0.94f, Blend = Blend.Alpha, Softness = 0.05f, Effect = SurfaceEffects.Water, ["waterFlow"] = new Vector4(0.02f, 0.03f, 0.7f, 0.1f) };
        // It has run together on the floor.
        var (pool, middle) = (new MeshBuilder(), new Vector3(53.5f, Sump + 0.03f, 6f));
        for (var i = 0; i < 48; i++) pool.Triangle(middle, Shore(i), Shore(i + 1), Vector3.UnitY);
        _kit.Backdrop("Pool water", pool.Build("Pool water"), water);
        new Piece("Water pool").Solid(new Vector3(50.2f, Sump - 0.1f, 2f), new Vector3(56.8f, Sump + 0.02f, 10f)).Stand(_kit.Root);
        Ruts();

        Vector3 Shore(int side)
        {
            var way = Look.Yaw(side * 7.5f).Forward();
            return middle + way * new Vector3(4f, 0f, 5f) * (0.55f + 0.8f * Noise.Layered(way.X * 1.3f + 31f, way.Z * 1.3f, 3));
        }
    }

    private void Level(string name, (float From, float To) x, (float From, float To) z, float y, params ReadOnlySpan<Hole> holes) => _kit.Land(name, x, z, y, Lime, 1.9f, Dusty, holes);

    /// <summary>Bright where nobody drives, grey where wheels have ground the dust into the clay.</summary>
    private static Color Dusty(float x, float z)
    {
        var worn = 0f;
        foreach (var (from, to, wide) in Roads) worn = Math.Max(worn, 1f - Maths.DistanceToLine(new Vector2(x, z), from, to) / wide);
        var grain = Noise.Layered(x * 0.12f + 20f, z * 0.12f + 7f, 3);
        return Color.Lerp(new Color(1f, 0.98f, 0.93f).Times(0.76f + 0.34f * grain), new Color(0.78f, 0.73f, 0.64f), Maths.Clamp01(worn * 1.4f) * 0.7f);
    }

    /// <summary>Where trucks go: from, to, half the width.</summary>
    private static readonly (Vector2 From, Vector2 To, float Wide)[] Roads =
    [
        (new(-6f, -46f), new(-3f, -24f), 3.4f), (new(-3f, -24f), new(-24f, -6f), 3.6f), (new(-24f, -6f), new(-27f, 22f), 3.6f), (new(-3f, -24f), new(24f, -24f), 3.6f), (new(24f, -24f), new(58f, -24f), 3.8f),
        (new(24f, -24f), new(26f, 10f), 3.6f), (new(26f, 10f), new(41f, 3f), 3.6f), (new(41f, 3f), new(41f, 30f), 3.4f), (new(-36f, 31f), new(56f, 31f), 3.8f), (new(-46f, -44f), new(-46f, 38f), 3.4f), (new(-12f, 12f), new(18f, 14f), 3f),
        (new(-18f, 46f), new(50f, 46f), 3f), (new(-28f, 59f), new(48f, 59f), 3.6f),
    ];

    /// <summary>Tyres have pressed their pattern into the dust.</summary>
    private void Ruts()
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(15));
        foreach (var (from, to, wide) in Roads)
        {
            var y = Height(from, to) + 0.007f;
            if (float.IsNaN(y)) continue;
            var way = Vector2.Normalize(to - from);
            var aside = new Vector2(way.Y, -way.X);
            foreach (var side in (ReadOnlySpan<float>)[-1.15f, 1.15f])
                for (var at = 0.4f; at < Vector2.Distance(from, to) - 0.4f; at += 0.42f)
                {
                    if (Noise.At(at * 0.2f + from.X, side + from.Y) < 0.4f) continue;
                    var middle = from + way * at + aside * (side + 0.1f * MathF.Sin(at * 0.3f));
                    if (middle is { X: > 45f, Y: > -1f and < 20f }) continue;
                    shape.Paint = new Color(0.42f, 0.37f, 0.29f, dice.Range(0.16f, 0.34f));
                    Vector2 a = way * 0.11f, b = aside * 0.3f;
                    shape.Quad(At(middle - a - b), At(middle + a - b), At(middle + a + b), At(middle - a + b), Vector3.UnitY);
                }

            Vector3 At(Vector2 point) => new(point.X, y, point.Y);
        }

        _kit.Backdrop("Ruts", shape.Build("Ruts"), new Material("Ruts") { Smoothness = 0.02f, Blend = Blend.Alpha, Queue = -5 });

        static float Height(Vector2 from, Vector2 to) => from.X < -40f ? First : ((from.Y + to.Y) * 0.5f) switch { > 50f => Rim, > 40.5f => Second, > 26f => First, _ => MathF.Max(from.Y, to.Y) > 26f ? float.NaN : 0f };
    }

    private void BuildFaces()
    {
        _kit.Group("Faces");
        _kit.RockWork = new RockWork(Ground, Drilled: true);
        // Inner faces carry the benches; the outer ones close the place in.
        _kit.Bench("Rock arm", (-39.4f, -38.5f), (-46f, 26f), (0f, First), 'E', Stone, (12.4f, 15.6f, 0f, 3f));
        _kit.Bench("Rock bench 1", (-38.5f, 56f), (26f, 26.9f), (0f, First), 'S', Stone);
        _kit.Bench("Rock bench 2", (-20f, 52f), (40.5f, 41.4f), (First, Second), 'S', Stone);
        _kit.Bench("Rock rim", (-30f, 50f), (50f, 50.9f), (Second - 0.1f, Rim), 'S', Stone);
        _kit.Bench("Rock kiln bank N", (8f, 34f), (-39.4f, -38.5f), (0f, First), 'N', Stone);
        _kit.Bench("Rock kiln bank W", (8f, 8.9f), (-46f, -39.4f), (0f, First), 'W', Stone);
        _kit.Bench("Rock kiln bank E", (33.1f, 34f), (-46f, -39.4f), (0f, First), 'E', Stone);
        _kit.Bench("Rock sump W", (45.1f, 46f), (0f, 19.5f), (Sump, 0f), 'E', Stone);
        _kit.Bench("Rock sump N", (46f, 58f), (19.5f, 20.4f), (Sump, 0f), 'S', Stone);
        _kit.Bench("Rock sump S", (48.9f, 58f), (-0.9f, 0f), (Sump, 0f), 'N', Stone);

        _kit.Bench("Rock face N", (-54f, -20f), (39.5f, 39.8f), (First, Spur), 'S', Stone, (-32.6f, -29.4f, First, First + 3f));
        _kit.Cliff("Rock face S", (-54f, 58f), (-46.3f, -46f), (0f, 14f), 'N', Stone, (-7.6f, -4.4f, 0f, 3f));
        _kit.Cliff("Rock face W", (-54.3f, -54f), (-46f, 39.5f), (First, 16f), 'E', Stone, (-7.6f, -4.4f, First, First + 3f));
        _kit.Cliff("Rock face E", (58f, 58.3f), (-46f, 27.6f), (Sump, 14f), 'W', Stone, (-25.6f, -22.4f, 0f, 3f));
        _kit.Cliff("Rock face NE", (56f, 56.3f), (26f, 42.5f), (First, 16f), 'W', Stone, (31.4f, 34.6f, First, First + 3f));
        _kit.Cliff("Rock face bench 2", (52f, 52.3f), (40.5f, 52f), (Second, 24f), 'W', Stone);
        _kit.Bench("Rock face bench 2 W", (-20.9f, -20f), (39.5f, 50f), (First, Spur), 'E', Stone);
        _kit.Cliff("Rock rim W", (-30.3f, -30f), (50f, 68f), (Rim, 24f), 'E', Stone, (57.4f, 60.6f, Rim, Rim + 3f));
        _kit.Cliff("Rock rim N", (-30f, 50f), (68f, 68.3f), (Rim, 24f), 'S', Stone);
        _kit.Cliff("Rock rim E", (50f, 50.3f), (50f, 68f), (Rim, 24f), 'W', Stone);
        // Where one level reaches farther than the next, the hill goes on.
        _kit.Cliff("Rock corner yard", (56f, 60f), (26f, 26.3f), (0f, 16.6f), 'S', Stone);
        _kit.Cliff("Rock corner bench 1", (52f, 58f), (40.5f, 40.8f), (First, 24f), 'S', Stone);
        _kit.Cliff("Rock corner bench 2", (50f, 54f), (50f, 50.3f), (Second, 24f), 'S', Stone);
        _kit.Cliff("Rock corner rim", (-32f, -19.95f), (49.1f, 50f), (Rim, Spur), 'N', Stone);
        // From the rubble beside it one would get up there.
        _kit.Bar(new Vector3(-54f, Spur, 39.5f), new Vector3(-19.6f, 30f, 50f));
        Top((-54f, -20f), (39.6f, 48.6f), static (x, z) => Spur + Math.Clamp(0.5f * Math.Min(Math.Min(48.3f - z, z - 39.6f), -20f - x), -0.15f, 3f) * (0.5f + Noise.Layered(x * 0.3f, z * 0.3f, 2)));
        // Beside the rim it falls away to the north: from the air one would look in below it.
        Top((-54.3f, -31.9f), (48.5f, 54.5f), static (_, z) => Spur - 0.1f - 0.85f * (z - 48.5f));
        foreach (var (floor, row) in Berms)
            foreach (var (x, z) in row) Berm(x, z, floor);

        void Top((float From, float To) x, (float From, float To) z, Func<float, float, float> height) =>
            _kit.Cladding("Rock spur", MapKit.Surface("Rock spur", x, z, 1.7f, height, static (px, pz, steep) => Color.White.Times(0.7f + 0.3f * Noise.Layered(px * 0.5f, pz * 0.5f, 2) - 0.2f * steep)), Lime);
    }

    /// <summary>How high one may stand before the outer faces: their feet lie lower in places.</summary>
    private static float Ground(Vector3 at) => at switch { { Z: < -41f, X: > 7f and < 51f } or { X: < -38.5f } => First, { X: > 45f, Z: > 0f and < 19.5f } => Sump, _ => 0f };

    /// <summary>Rubble along an edge, so that no truck goes over it.</summary>
    private void Berm((float From, float To) x, (float From, float To) z, float floor)
    {
        const float High = 1.2f;
        var alongX = x.To - x.From > z.To - z.From;
        // Both ends slope.
        var (slope, step) = ((alongX ? Vector3.UnitX : Vector3.UnitZ) * 0.45f, floor + High * 0.5f);
        var piece = new Piece("Gravel berm").Solid(new Vector3(x.From, floor, z.From), new Vector3(x.To, step, z.To)).Solid(new Vector3(x.From, step, z.From) + slope, new Vector3(x.To, floor + High, z.To) - slope);
        var (run, across) = alongX ? (x, z) : (z, x);
        float length = run.To - run.From, middle = (across.From + across.To) * 0.5f, half = (across.To - across.From) * 0.5f + 0.14f;
        var count = Math.Max(2, (int)(length / 0.7f));
        ReadOnlySpan<(float Aside, float Up)> outline = [(-1f, -0.2f), (-0.8f, 0.5f), (-0.35f, 0.94f), (0.3f, 1f), (0.8f, 0.55f), (1f, -0.2f)];
        for (var i = 0; i < count; i++)
            for (var k = 0; k < outline.Length - 1; k++)
            {
                Vector3 a = At(i, outline[k]), b = At(i + 1, outline[k]), c = At(i + 1, outline[k + 1]), d = At(i, outline[k + 1]);
                var normal = Vector3.Cross(b - a, d - a).Direction();
                piece.Shape.Quad(a, b, c, d, normal.Y < 0f ? -normal : normal);
            }

        // Its picture follows it up one side and down the other, and over its ends: from above it would be drawn out where it is steep.
        piece.Shape.Lay((at, _, _) =>
        {
            float on = alongX ? at.X : at.Z, aside = (alongX ? at.Z : at.X) - middle, steep = aside / half;
            if (at.Y < floor && MathF.Abs(steep) < 0.9f) on += on < run.From + 1f ? -High : High;
            return new Vector2(on, aside + steep * MathF.Abs(steep * steep * steep));
        });
        piece.Shape.Repaint((at, _, _) => new Color(1f, 0.97f, 0.9f).Times(0.8f + 0.3f * Noise.At((at.X + at.Y) * 1.7f, at.Z * 1.7f)));
        piece.StandAsSeen(_kit.Root, Lime);
        for (var at = run.From + 2f; at < run.To - 1f; at += 6.5f)
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                var away = middle + side * (half + 0.6f);
                _kit.CoverSpot(alongX ? new Vector3(at, floor, away) : new Vector3(away, floor, at), alongX ? new Vector3(0f, 0f, -side) : new Vector3(-side, 0f, 0f), low: true);
            }

        Vector3 At(int i, (float Aside, float Up) point)
        {
            var on = Maths.Lerp(run.From, run.To, (float)i / count);
            var rough = point.Up < 0f ? 0f : 0.16f * (Noise.At(on * 1.3f + floor, point.Aside * 3f + middle) - 0.5f);
            // It runs out at both ends, down into the ground: one would look into an open one.
            var end = i == 0 || i == count ? 0f : Maths.Clamp01(MathF.Min(on - run.From, run.To - on) / 0.5f + 0.35f);
            var aside = middle + point.Aside * half;
            var up = floor + (end > 0f ? point.Up * High * end + rough : -0.2f);
            return alongX ? new Vector3(on, up, aside) : new Vector3(aside, up, on);
        }
    }

    private static readonly (float Floor, ((float, float) X, (float, float) Z)[] Row)[] Berms =
    [
        (First, [((-39.5f, -38.5f), (-7.3f, 26f)), ((-39.5f, -38.5f), (-11.4f, -9.7f)), ((-39.5f, -38.5f), (-16f, -13.6f)), ((-39.5f, -38.5f), (-46f, -37f)), ((-38.5f, -25f), (26f, 27f)), ((-22f, -4.5f), (26f, 27f)), ((4.5f, 12f), (26f, 27f)),
            ((15f, 37.5f), (26f, 27f)), ((44f, 56f), (26f, 27f)), ((-42.5f, -41.5f), (20f, 27f)), ((8f, 16.3f), (-39.3f, -38.5f)), ((24f, 34f), (-39.3f, -38.5f))]),
        (Second, [((-20f, -9f), (40.5f, 41.3f)), ((-6f, 8f), (40.5f, 41.3f)), ((14f, 19.5f), (40.5f, 41.3f)), ((24f, 42.5f), (40.5f, 41.3f))]),
        (Rim, [((-20f, -18f), (50f, 51f)), ((-4f, 6f), (50f, 51f)), ((10f, 34f), (50f, 51f))]),
        (0f, [((45f, 46f), (-1f, 19.5f))]),
    ];

    private void BuildWays()
    {
        _kit.Group("Ways");
        //   name                x                 z                  y                 towards
        Way("Gravel haul ramp",  (37.5f, 44f),     (4f, 25.98f),      (0f, First),      0f);
        Way("Gravel arm ramp",   (-38.48f, -34.5f), (-37f, -16f),     (0f, First),      0f);
        Way("Gravel manway",     (19.5f, 22.5f),   (28f, 40.48f),     (First, Second),  0f);
        Way("Gravel bench ramp", (42.5f, 45.5f),   (28f, 40.48f),     (First, Second),  0f);
        Way("Gravel rim track E", (34f, 48f),      (47f, 49.98f),     (Second, Rim),    270f);
        Way("Gravel rim track W", (-18f, -4f),     (47f, 49.98f),     (Second, Rim),    90f);
        Way("Gravel kiln road",  (34.02f, 50f),    (-45.98f, -42f),   (0f, First),      270f);
        Way("Gravel sump ramp",  (46.02f, 49f),    (-0.02f, 10f),     (Sump, 0f),       180f);
        _kit.Steps("Stone kiln steps", (21f, 24f), (-38.48f, -23.5f), First, towards: 180f, _kit.Palette.Concrete);
        // From the arm's head one steps onto the arm, from the rim tracks onto the rim.
        foreach (var (x, z, floor) in (ReadOnlySpan<((float, float), (float, float), float)>)[((-38.48f, -34.5f), (-16f, -13.2f), First), ((31f, 34f), (47f, 49.98f), Rim), ((-4f, -1f), (47f, 49.98f), Rim)])
            _kit.Block("Gravel landing", x, z, (floor switch { Rim => Second, _ => 0f }, floor - 0.012f), Stone);
        // Soldiers would take the joint between ways and rock for a ledge.
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)[((-38.6f, -38.48f), (-16f, -11.6f)), ((21f, 24f), (-38.6f, -38.48f))]) _kit.Block("Gravel sill", x, z, (First - 0.3f, First - 0.02f), Stone);
        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)[(new(21f, 0.4f, -38.5f), new(24f, 8.6f, -23.5f)), (new(31f, 14.4f, 47f), new(48f, 20.6f, 50f)), (new(-18f, 14.4f, 47f), new(-1f, 20.6f, 50f))]) _kit.Costly(from, to);
    }

    private void Way(string name, (float From, float To) x, (float From, float To) z, Storey y, float towards)
    {
        _kit.Ramp(name, x, z, y, towards, Lime);
        var way = Incline.Over(x, z, y, towards);
        var rock = new MeshBuilder().Push(way.Foot, Look.Yaw(way.Yaw));
        var count = (int)MathF.Ceiling(way.Run / 1.9f);
        // Gravel doesn't stand upright: rough stone holds it on both sides.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var i = 0; i < count; i++)
                for (var row = 0; row < 3; row++)
                {
                    var light = 0.84f + 0.26f * Noise.At(i * 1.37f + way.Foot.Z, row * 2.71f + side * 0.6f);
                    rock.Paint = new Color(light, light * 0.98f, light * 0.95f);
                    Vector3 a = At(side, i, row), b = At(side, i + 1, row), c = At(side, i + 1, row + 1), d = At(side, i, row + 1);
                    Face(a, b, c);
                    if (i > 0) Face(a, c, d);
                }

        // Stones along its edges keep trucks on it. Most of each lies on the way: beside it there is only air.
        var dice = new Dice((int)(way.Foot.X * 3f + way.Foot.Z));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var at = dice.Range(0.8f, 2f); at < way.Run - 0.6f; at += dice.Range(1f, 2.6f))
            {
                float size = dice.Range(0.34f, 0.66f), light = dice.Range(0.86f, 1.05f);
                rock.Painted(new Color(light, light * 0.98f, light * 0.93f)).Push(new Vector3(side * (way.Width * 0.5f - 0.1f), at / way.Run * y.Height - size * 0.1f, at), Look.Euler(dice.Range(-30f, 10f), side * dice.Range(-30f, 0f), dice.Range(-20f, 20f)))
                    .Frustum(new Vector2(size * 0.8f, size * 0.7f), new Vector2(size * dice.Range(0.4f, 0.7f), size * 0.5f), size * 1.1f).Pop();
            }

        _kit.Cladding("Rock bank", rock.Pop().Build("Rock bank"), Stone);

        void Face(Vector3 a, Vector3 b, Vector3 c)
        {
            var normal = Vector3.Cross(b - a, c - a).Direction();
            rock.Triangle(a, b, c, normal.X * a.X < 0f ? -normal : normal);
        }

        Vector3 At(float side, int column, int row)
        {
            float on = (float)column / count, @out = row == 3 ? 0.01f : 0.02f + 0.32f * Noise.At(column * 1.43f + way.Foot.X, row * 1.7f + side);
            return new Vector3(side * (way.Width * 0.5f + @out), row / 3f * on * y.Height, on * way.Run);
        }
    }

    private const float HillField = 9f;

    private static readonly ((float From, float To) X, (float From, float To) Z)[] Hills =
        [((-300f, -54.3f), (68.3f, 300f)), ((-54.3f, 58.3f), (68.3f, 300f)), ((58.3f, 300f), (68.3f, 300f)), ((-300f, -54.3f), (-300f, -46.3f)), ((-54.3f, 58.3f), (-300f, -46.3f)), ((58.3f, 300f), (-300f, -46.3f)),
         ((-300f, -54.3f), (-46.3f, 68.3f)), ((58.3f, 300f), (-46.3f, 68.3f)),
         // Below the spur and behind the faces of the two upper levels: from the air one would look in there.
         ((-54.3f, -28f), (39.8f, 68.3f)), ((52.3f, 58.3f), (40.8f, 50f)), ((50.3f, 58.3f), (50f, 68.3f))];

    /// <summary>The hill that the quarry was cut into: dry grass, scrub, and haze.</summary>
    private void BuildHorizon()
    {
        _kit.Group("Far away");
        var hill = new Material("Far hill") { Smoothness = 0.02f, Texture = Surfaces.Grass().Texture, Tiling = new Vector4(0.12f, 0.12f, 0f, 0f) };
        // The western one stands before the sun: rock faces are thin, and light would come in along their foot.
        foreach (var (x, z) in Hills)
            _kit.FarLand("Hill", MapKit.Surface("Hill", x, z, HillField, Hill, static (px, pz, steep) => Color.Lerp(Color.Hex("#a3925f"), Color.Hex("#c9b98f"), Maths.Clamp01(steep * 3f + Noise.Layered(px * 0.03f, pz * 0.03f, 3) * 1.4f - 0.6f))), hill, shadows: (x.To, z.To) is (< -50f, 68.3f));
        // Behind the southern face and its western end it lies too low for that: what shades their foot is never seen.
        var shade = new MeshBuilder();
        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)[(new(-46.5f, 4.2f, -49.1f), new(52f, 6.5f, -49f)), (new(-62f, 12f, -49.1f), new(-51f, 14f, -49f)), (new(-57.1f, 9.8f, -48f), new(-57f, 11.6f, -43.5f))]) shade.Box((from + to) * 0.5f, to - from);
        _kit.Backdrop("Shade", shade.Build("Shade"), hill).Get<MeshRenderer>()!.Shadows = ShadowMode.Only;
        var (scrub, dice) = (new Foliage(), new Dice(25));
        for (var i = 0; i < 420; i++)
        {
            var way = Look.Yaw(dice.Range(0f, 360f)).Forward();
            var at = way * dice.Range(70f, 210f) + new Vector3(2f, 0f, 11f);
            if (at is { X: > -66f and < 70f, Z: > -58f and < 80f }) continue;
            var size = dice.Range(0.9f, 2.6f);
            var (x, z) = Array.Find(Hills, part => at.X >= part.X.From && at.X <= part.X.To && at.Z >= part.Z.From && at.Z <= part.Z.To);
            var foot = at with { Y = MapKit.HeightOn(x, z, HillField, Hill, new Vector2(at.X, at.Z)) };
            Nature.Clump(scrub, dice, foot + Vector3.UnitY * (size * 0.35f), size, foot - Vector3.UnitY, Color.Lerp(Color.Hex("#666c40"), Color.Hex("#918c58"), dice.Value), 10);
        }

        _kit.Backdrop("Scrub", scrub.Build("Scrub"), Foliage.Leaves);
    }

    /// <summary>It comes up through the rims of the faces: above them sky would show below its edge.</summary>
    private static float Hill(float x, float z)
    {
        float away = Math.Max(Math.Max(x - 58.3f, -54.3f - x), Math.Max(z - 68.3f, -46.3f - z)), high = z > 26f ? 22.6f : x < -54f ? 15.95f : 13.95f;
        if (z is > 26f and <= 38f) high = 15.95f;
        if (z is > 38f and < 68f) high = x > 50f ? 23f : x < -30f ? 21f : high;
        // Blocks have come off the faces, so it rises from far below their rims.
        return high - (1f - Maths.Clamp01(away / HillField)) * (high < 20f ? 20f : 3f) + (high < 20f ? Math.Clamp(away, 0f, HillField) * 0.08f : 0f) + Math.Clamp(away, 0f, 60f) * 0.12f + Math.Min(Math.Max(away, 0f) * 0.2f, 9f) * (Noise.Layered(x * 0.02f + 4f, z * 0.02f + 9f, 3) - 0.4f);
    }
}
