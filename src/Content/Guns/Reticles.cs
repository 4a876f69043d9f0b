namespace Quellor.Content;

/// <summary>The marks in optics, and the coated glass that the lit ones float in.</summary>
internal static class Reticles
{
    private const int Wide = 1024;

    /// <summary>
    /// Seen as if it were far away, whatever the eye does behind the glass: it stays on what the gun points at, and keeps its size. Sizes are in pixels
    /// of a picture 1080 high; the renderer's own number says how much of the view one of them is.
    /// </summary>
    private static readonly SurfaceEffect Collimated = new("collimated reticle", """
        vec3 way = at - eye.xyz, ahead = normalize(facing);
        if (dot(way, ahead) < 0.0) ahead = -ahead;
        // Bullets go where the eye looks. A kick shakes the gun around that line, and the mark must not tell otherwise.
        vec3 looks = vec3(view[0][2], view[1][2], view[2][2]);
        ahead = normalize(mix(looks, ahead, smoothstep(0.05, 0.12, length(ahead - looks))));
        float from = length(way / dot(way, ahead) - ahead) / max(own, 1e-6);
        // On smaller screens lines stay as wide as a pixel needs.
        float pixel = 1080.0 / screen.y, soft = 0.6 * pixel, dot1 = max(reticleShape.x, 1.3 * pixel), line = max(reticleShape.z, 0.8 * pixel);
        float mark = 1.0 - smoothstep(dot1 - soft, dot1 + soft, from);
        float ring = reticleShape.y > 0.0 ? 1.0 - smoothstep(line - soft, line + soft, abs(from - reticleShape.y)) : 0.0;
        float near = reticleShape.y > 0.0 ? min(max(from - reticleShape.x, 0.0), abs(from - reticleShape.y)) : max(from - reticleShape.x, 0.0);
        vec2 edge = min(uv, 1.0 - uv);
        s.alpha = max(max(mark, ring), reticleShape.w * exp(-near * 0.30)) * smoothstep(0.0, 0.05, min(edge.x, edge.y));
        s.color *= 1.0 + 1.6 * max(mark, ring);
        """, ("reticleShape", new Vector4(3.4f, 0f, 1f, 0.42f)));

    /// <summary>Nearly clear; its coating shows towards the edges, and more the flatter one looks at it.</summary>
    private static readonly SurfaceEffect Coated = new("coated glass", """
        vec2 out1 = abs(uv * 2.0 - 1.0);
        float edge = max(out1.x, out1.y), flat1 = 1.0 - abs(dot(normalize(eye.xyz - at), normalize(facing)));
        s.color = mix(s.color, vec3(0.75, 0.30, 0.12), clamp(flat1 * 2.5 + 0.25 * uv.y, 0.0, 1.0));
        s.alpha = 0.05 + 0.16 * smoothstep(0.55, 1.0, edge) + 0.45 * flat1 * flat1;
        """);

    private static readonly Material
        Lens = new("Lens") { Color = Color.Hex("#7fa8d8"), Blend = Blend.Alpha, Smoothness = 0.95f, TwoSided = true, Effect = Coated },
        Dot = Lit("Reticle dot", new Vector4(3.4f, 0f, 1f, 0.42f)),
        Ring = Lit("Reticle ring", new Vector4(2.4f, 19f, 1.2f, 0.26f));

    /// <summary>An arrowhead whose tip is the point of aim, with marks below it for longer ways.</summary>
    public static Texture Chevron { get; } = Marks("Chevron", 696f,
    [
        new(0f, 0f, 17f, -21f, 1.7f), new(0f, -42f, 0f, -102f, 0.7f), new(120f, 0f, 330f, 0f, 1.1f),
        .. Enumerable.Range(0, 4).Select(static i => new Stroke(0f, -42f - i * 20f, 13f - i * 2.5f, -42f - i * 20f, 1f)),
    ]);

    /// <summary>A fine cross between heavy bars. A long stroke stands for ten thousandths of the distance, a short one for five.</summary>
    public static Texture Mil { get; } = Marks("Mil", 1058f,
    [
        new(0f, 0f, 0f, 0f, 1.7f), new(9f, 0f, 250f, 0f, 0.7f), new(250f, 0f, 520f, 0f, 3.2f), new(0f, -250f, 0f, -520f, 3.2f),
        .. UpAndDown(new Stroke(0f, 9f, 0f, 250f, 0.7f)),
        .. Enumerable.Range(1, 10).SelectMany(static i =>
        {
            const float five = 22.3f;
            var half = i % 2 == 0 ? 8f : 4f;
            return (Stroke[])[.. UpAndDown(new Stroke(0f, i * five, half, i * five, 0.8f)), .. UpAndDown(new Stroke(i * five, 0f, i * five, half, 0.8f))];
        }),
    ]);

    public static void AddTo(Transform glass, bool holo)
    {
        var size = holo ? new Vector3(0.042f, 0.031f, 1f) : new Vector3(0.030f, 0.027f, 1f);
        Quad("Lens", Lens, 0.001f);
        Quad("Reticle", holo ? Ring : Dot, 0f);

        void Quad(string name, Material material, float behind)
        {
            var made = Primitives.Make(name, Primitives.Quad, material, glass);
            made.Transform.SetLocalPose(new Vector3(0f, 0f, behind), Quaternion.Identity);
            made.Transform.LocalScale = size;
        }
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Scenes.Loaded += static _ =>
    {
        WarmUp.Add(Lens);
        WarmUp.Add(Dot);
    };

    private static Material Lit(string name, Vector4 shape)
    {
        var made = new Material(name) { Shading = Shading.Unlit, Blend = Blend.Alpha, TwoSided = true, Queue = 1, Effect = Collimated };
        made["reticleShape"] = shape;
        return made;
    }

    /// <param name="size">Of the marks on a picture 1080 high.</param>
    private static Texture Marks(string name, float size, Stroke[] strokes)
    {
        var pixels = new uint[Wide * Wide];
        Array.Fill(pixels, Color.White.WithAlpha(0f).ToBytes());
        foreach (var stroke in strokes) stroke.Draw(pixels, size);
        return new Texture(Wide, Wide, pixels, name) { Wrap = TextureWrap.Clamp };
    }

    private static Stroke[] UpAndDown(Stroke stroke) => [stroke, stroke with { FromY = -stroke.FromY, ToY = -stroke.ToY }];

    /// <summary>A line on the right side, counted from the middle to the right and up. The same is drawn on the left.</summary>
    private readonly record struct Stroke(float FromX, float FromY, float ToX, float ToY, float Half)
    {
        /// <summary>Only visits the pixels around the line: nearly all of the picture is empty.</summary>
        public void Draw(uint[] pixels, float size)
        {
            var (from, way, edge, pixel) = (new Vector2(FromX, FromY), new Vector2(ToX - FromX, ToY - FromY), Half + 0.5f, size / Wide);
            var (left, right) = (Index(Math.Min(FromX, ToX) - edge), Index(Math.Max(FromX, ToX) + edge));
            var (bottom, top) = (Index(Math.Min(FromY, ToY) - edge), Index(Math.Max(FromY, ToY) + edge));
            for (var y = bottom; y <= top; y++)
                for (var x = Math.Max(left, Wide / 2); x <= right; x++)
                {
                    var point = new Vector2(x + 0.5f - Wide / 2, y + 0.5f - Wide / 2) * pixel;
                    var part = way == Vector2.Zero ? 0f : Maths.Clamp01(Vector2.Dot(point - from, way) / way.LengthSquared());
                    var ink = Color.White.WithAlpha(Maths.Clamp01(edge - Vector2.Distance(point, from + way * part))).ToBytes();
                    ref var here = ref pixels[y * Wide + x];
                    // White differs in opacity alone, which is the highest byte.
                    here = pixels[y * Wide + Wide - 1 - x] = Math.Max(here, ink);
                }

            int Index(float place) => Math.Clamp((int)(place / pixel + Wide / 2), 0, Wide - 1);
        }
    }
}
