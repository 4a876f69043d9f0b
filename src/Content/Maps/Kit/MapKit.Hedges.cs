namespace Quellor.Content;

/// <summary>What grows at the edges of fields.</summary>
internal sealed partial class MapKit
{
    /// <summary>A hedge as thick as a wall. One bumps into its plain front, whatever its leaves do.</summary>
    /// <param name="faces">Compass letter of the side that one looks at.</param>
    /// <param name="gaps">As in a wall.</param>
    public void Hedge(string name, (float From, float To) x, (float From, float To) z, Storey y, char faces, Material leaves, params ReadOnlySpan<Gap> gaps)
    {
        const float Field = 0.8f, Crown = 1.7f;
        var alongX = faces is 'N' or 'S';
        var front = faces switch { 'N' => z.To, 'S' => z.From, 'E' => x.To, _ => x.From };
        var outwards = Compass(faces);
        var holes = gaps.ToArray();
        var body = new Piece(name);
        foreach (var (from, to) in Upright(x, z, y, alongX, holes))
        {
            body.Solid(from, to);
            var (left, right) = alongX ? (from.X, to.X) : (from.Z, to.Z);
            int wide = Math.Max(1, (int)MathF.Round((right - left) / Field)), high = Math.Max(1, (int)MathF.Round((to.Y - from.Y) / Field));
            var rows = to.Y > y.Top - 0.01f ? high + 3 : high;
            var shoots = new Foliage();
            for (var i = 0; i < wide; i++)
                for (var k = 0; k < rows; k++)
                {
                    Vector3 a = At(i, k), b = At(i + 1, k), c = At(i + 1, k + 1), d = At(i, k + 1);
                    var (light, turned) = Leaves(a);
                    body.Shape.Paint = Color.White;
                    Face(a, b, c);
                    Face(a, c, d);
                    // Shoots stick out, more of them where nobody cuts.
                    if (k < high - 2 && !_looks.Chance(0.4f)) continue;
                    var foot = Vector3.Lerp(a, c, _looks.Value);
                    var way = (outwards * _looks.Range(0.1f, 0.7f) + Vector3.UnitY * (k >= high ? 1f : 0.35f) + (alongX ? Vector3.UnitX : Vector3.UnitZ) * _looks.Range(-0.7f, 0.7f)).Direction();
                    var size = _looks.Range(0.2f, 0.36f);
                    var across = Vector3.Cross(way, outwards + Vector3.UnitY * 0.4f).Direction() * size;
                    var (kind, tone) = (_looks.Range(0, 4), Color.Lerp(Color.Hex("#8f9d43"), Color.Hex("#a17c3d"), turned).Times(light * _looks.Range(0.8f, 1.1f)));
                    // None grows through a gate or over its name.
                    if (k > high || Calm(alongX ? foot.X : foot.Z, foot.Y) > 0.4f) shoots.Twig(foot + way * (size * 0.45f), across, way * size, kind, (outwards + Vector3.UnitY * 0.6f).Direction(), tone);
                }

            if (!shoots.IsEmpty) Backdrop("Hedge shoots", shoots.Build("Hedge shoots"), Foliage.Leaves);

            // More leaves behind them: where two parts meet, each bulges in its own way, and one would look through.
            body.Shape.Quad(Edge(left, from.Y), Edge(right, from.Y), Edge(right, to.Y), Edge(left, to.Y), outwards);

            Vector3 Edge(float on, float up) => (alongX ? new Vector3(on, up, front) : new Vector3(front, up, on)) + outwards * 0.01f;

            Vector3 At(int i, int k) => Place(Maths.Lerp(left, right, (float)i / wide), from.Y + (to.Y - from.Y) * Math.Min(k, high) / high, Math.Max(0, k - high));
        }

        // Corner by corner, or its fields would show as squares.
        body.Shape.Soften().Repaint((at, _, color) =>
        {
            var (light, turned) = Leaves(at);
            return color * Color.Lerp(new Color(light * 0.9f, light * 0.96f, light * 0.74f), new Color(light * 1.1f, light * 0.88f, light * 0.58f), turned);
        });
        body.Stand(_group, leaves);

        // How bright they are, and how far autumn has come.
        (float Light, float Turned) Leaves(Vector3 at) =>
            ((0.85f + 0.3f * Maths.Clamp01((at.Y - y.Floor) / y.Height)) * (0.74f + 0.5f * Noise.Layered((at.X + at.Z) * 0.3f + 5f, at.Y * 0.6f, 3)),
             Maths.Clamp01(Noise.Layered((at.X + at.Z) * 0.11f + 40f, at.Y * 0.2f, 2) * 3f - 1.2f));

        void Face(Vector3 p, Vector3 q, Vector3 r)
        {
            var normal = Vector3.Cross(q - p, r - p).Direction();
            if (Vector3.Dot(normal, outwards + Vector3.UnitY * 0.3f) < 0f) normal = -normal;
            // Leaves look all ways, so the hedge as a whole tells more of its light than each of its bulges.
            body.Shape.Triangle(p, q, r, (normal + outwards * 0.6f).Direction());
        }

        // 0 around a gate and its name, 1 from some way off.
        float Calm(float on, float up)
        {
            var calm = 1f;
            foreach (var gap in holes) calm = Math.Min(calm, Maths.Clamp01(Math.Max(Math.Max(gap.From - on, on - gap.To), up - (gap.Y?.Top ?? float.MaxValue) - 1.7f) / 1.4f));
            return calm;
        }

        // Bulges of single bushes; the top is round and runs back.
        Vector3 Place(float on, float up, int over)
        {
            var calm = Calm(on, up);
            var bush = Noise.Layered(on * 0.42f + 17f, up * 0.36f + front, 3);
            var depth = 0.04f + calm * Math.Clamp(1.1f * bush - 0.3f, 0f, 0.5f);
            var rise = over == 0 ? 0f : (0.28f + 0.9f * bush * calm) * MathF.Sin(over * MathF.PI / 3.6f);
            var at = alongX ? new Vector3(on, up + rise, front) : new Vector3(front, up + rise, on);
            return at + outwards * (depth - over * Crown / 3f);
        }
    }

    /// <summary>Tufts of long grass that one walks through, in groups.</summary>
    /// <param name="isFree">Where they may grow.</param>
    /// <param name="height">Of the ground there.</param>
    /// <param name="thick">How thick the ground is: blades sink no farther, or they would hang from the ceiling below.</param>
    public void Tufts((float From, float To) x, (float From, float To) z, int count, Color tone, Func<float, float, bool> isFree, Func<float, float, float> height, float thick = 0.9f)
    {
        const int Blades = 11, Group = 7;
        const float Apart = 1.7f, Square = 11f;
        var middle = Vector2.Zero;
        int wide = Math.Max(1, (int)((x.To - x.From) / Square)), deep = Math.Max(1, (int)((z.To - z.From) / Square));
        var meshes = new MeshBuilder[wide * deep];
        for (var i = 0; i < meshes.Length; i++) meshes[i] = new MeshBuilder();
        for (var i = 0; i < count; i++)
        {
            if (i % Group == 0) middle = new Vector2(_looks.Range(x.From, x.To), _looks.Range(z.From, z.To));
            var off = _looks.InsideCircle() * Apart;
            float px = middle.X + off.X, pz = middle.Y + off.Y, size = _looks.Range(0.6f, 1.25f) * (1.1f - 0.3f * off.Length() / Apart), light = _looks.Range(0.75f, 1.2f);
            if (px < x.From || px > x.To || pz < z.From || pz > z.To || !isFree(px, pz)) continue;
            int column = Math.Clamp((int)((px - x.From) / (x.To - x.From) * wide), 0, wide - 1), row = Math.Clamp((int)((pz - z.From) / (z.To - z.From) * deep), 0, deep - 1);
            var (shape, foot) = (meshes[row * wide + column], new Vector3(px, height(px, pz) - 0.02f, pz));
            for (var blade = 0; blade < Blades; blade++)
            {
                var way = Look.Yaw(blade * 137.5f + i * 31f).Forward();
                var aside = new Vector3(way.Z, 0f, -way.X) * (0.016f * size);
                var root = foot + way * (0.03f * size * (blade % 4));
                shape.Paint = tone.Times(light * (0.8f + 0.05f * blade));
                // Lit as the ground is, so that no blade is black.
                shape.Triangle(root - aside, root + aside, root + way * (size * (0.08f + 0.02f * (blade * 5 % 7))) + Vector3.UnitY * (size * (0.2f + 0.03f * (blade * 3 % 8))), Vector3.UnitY);
            }
        }

        var tufts = new SceneObject("Tufts", _group).Add<Sward>();
        tufts.Reach = (24f, 14f);
        foreach (var mesh in meshes)
        {
            if (mesh.VertexCount == 0) continue;
            var square = Backdrop("Tufts", mesh.Build("Tufts"), _blades).Get<MeshRenderer>()!;
            square.Override = new MaterialOverride(Own: thick);
            tufts.Add(square);
        }
    }

    /// <summary>Short grass that covers the ground around the viewer; it costs nothing elsewhere.</summary>
    /// <param name="tone">Colour of the ground there, and in its opacity how thick and high it grows.</param>
    /// <param name="height">Of the ground there.</param>
    public void Sward((float From, float To) x, (float From, float To) z, float perSquareMetre, Func<float, float, Color> tone, Func<float, float, float>? height = null)
    {
        // Each square comes and goes as one; the ground is asked once for each patch in it.
        const int Patches = 7;
        var sward = new SceneObject("Sward", _group).Add<Sward>();
        sward.Reach = (20f, 0f);
        int wide = (int)(x.To - x.From), deep = (int)(z.To - z.From);
        for (var left = 0; left < wide; left += Patches)
            for (var near = 0; near < deep; near += Patches)
            {
                var shape = new Foliage();
                for (var patch = 0; patch < Patches * Patches; patch++)
                    if (left + patch % Patches is var column && column < wide && near + patch / Patches is var row && row < deep) Grow(shape, x.From + column, z.From + row);
                if (!shape.IsEmpty) sward.Add(Backdrop("Sward", shape.Build("Sward"), Foliage.Grass).Get<MeshRenderer>()!);
            }

        void Grow(Foliage shape, float px, float pz)
        {
            var color = tone(px + 0.5f, pz + 0.5f);
            color = color.Times(0.75f + 0.5f * Noise.Layered(px * 0.23f + 70f, pz * 0.23f + 15f, 2)).WithAlpha(color.A);
            // On a slope they stand across its fall, or one half of each would hang in the air.
            var fall = height is null ? Vector3.Zero : new Vector3(height(px, pz + 0.5f) - height(px + 1f, pz + 0.5f), 0f, height(px + 0.5f, pz) - height(px + 0.5f, pz + 1f));
            var (turn, free) = fall.Length() > 0.8f ? (Look.YawOf(fall) - 99f, 18f) : (0f, 180f);
            for (var i = color.A > 0.25f ? perSquareMetre : 0f; i > 0f; i--)
            {
                if (color.A < _looks.Range(0.25f, 0.7f)) continue;
                float size = _looks.Range(0.7f, 1.25f) * (0.5f + 0.5f * color.A), light = _looks.Range(0.88f, 1.12f);
                Vector2 at = new(px + _looks.Range(-0.1f, 1.1f), pz + _looks.Range(-0.1f, 1.1f));
                shape.Tuft(new Vector3(at.X, (height?.Invoke(at.X, at.Y) ?? 0f) - 0.02f, at.Y), turn + _looks.Range(0f, free), 0.38f * size, 0.25f * size, _looks.Range(0, 4), Vector3.UnitY,
                    color.Times((0.84f + 0.2f * Math.Min(fall.Length(), 1f)) * light).WithAlpha(1f), color.Times(1.1f * light).WithAlpha(1f));
            }
        }
    }

    /// <summary>Blades thinner than a pixel flicker, so they have sunk into the ground by then.</summary>
    private static readonly SurfaceEffect Sinking = new("tufts", "")
    {
        Move = """
            #ifdef FAST
            float there = smoothstep(4.0, 14.0, distance(eye.xz, point.xz));
            #else
            float there = smoothstep(8.0, 24.0, distance(eye.xz, point.xz));
            #endif
            point.y -= own * there;
            """,
    };

    private readonly Material _blades = new("Blades") { TwoSided = true, Smoothness = 0.1f, Effect = Sinking };
}
