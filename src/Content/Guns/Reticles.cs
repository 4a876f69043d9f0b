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
    public static Texture Chevron { get; } = Marks("Chevron", 696f, static (x, y) =>
    {
        var light = Line(x, y, 0f, 0f, 17f, -21f, 1.7f);
        for (var i = 0; i < 4; i++) light = Math.Max(light, Line(x, y, 0f, -42f - i * 20f, 13f - i * 2.5f, -42f - i * 20f, 1f));
        light = Math.Max(light, Line(x, y, 0f, -42f, 0f, -102f, 0.7f));
        return Math.Max(light, Line(x, y, 120f, 0f, 330f, 0f, 1.1f));
    });

    /// <summary>A fine cross between heavy bars. A long stroke stands for ten thousandths of the distance, a short one for five.</summary>
    public static Texture Mil { get; } = Marks("Mil", 1058f, static (x, y) =>
    {
        const float five = 22.3f;
        var light = Line(x, y, 0f, 0f, 0f, 0f, 1.7f);
        light = Math.Max(light, Math.Max(Line(x, Math.Abs(y), 9f, 0f, 250f, 0f, 0.7f), Line(x, Math.Abs(y), 0f, 9f, 0f, 250f, 0.7f)));
        light = Math.Max(light, Math.Max(Line(x, y, 250f, 0f, 520f, 0f, 3.2f), Line(x, y, 0f, -250f, 0f, -520f, 3.2f)));
        for (var i = 1; i <= 10; i++)
        {
            var half = i % 2 == 0 ? 8f : 4f;
            light = Math.Max(light, Math.Max(Line(x, Math.Abs(y), 0f, i * five, half, i * five, 0.8f), Line(x, Math.Abs(y), i * five, 0f, i * five, half, 0.8f)));
        }

        return light;
    });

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
    /// <param name="light">Brightness at a place, counted from the middle to the right and up.</param>
    private static Texture Marks(string name, float size, Func<float, float, float> light) =>
        Texture.Paint(Wide, Wide, (x, y) => Color.White.WithAlpha(light((x - 0.5f) * size, (y - 0.5f) * size)), name, TextureWrap.Clamp);

    /// <summary>A stroke, the same to the left and to the right.</summary>
    private static float Line(float x, float y, float fromX, float fromY, float toX, float toY, float half)
    {
        var (point, from, way) = (new Vector2(Math.Abs(x), y), new Vector2(fromX, fromY), new Vector2(toX - fromX, toY - fromY));
        var part = way == Vector2.Zero ? 0f : Maths.Clamp01(Vector2.Dot(point - from, way) / way.LengthSquared());
        return Maths.Clamp01(half + 0.5f - Vector2.Distance(point, from + way * part));
    }
}
