namespace Quellor.Content;

/// <summary>The marks in optics, and the coated glass that the lit ones float in.</summary>
internal static class Reticles
{
    private const int Size = 128, Wide = 256;

    private static readonly Material Lens = new("Lens") { Color = Color.Hex("#7fb0c8").WithAlpha(0.10f), Blend = Blend.Alpha, Smoothness = 0.95f, TwoSided = true };

    public static Texture Dot { get; } = Round("Dot", static from => Band(from, 0f, 0.20f));

    public static Texture Ring { get; } = Round("Ring", static from => Math.Max(Band(from, 0f, 0.09f), Band(from, 0.75f, 0.07f)));

    /// <summary>An arrowhead whose tip is the point of aim, with marks below it for longer ways.</summary>
    public static Texture Chevron { get; } = Marks("Chevron", static (x, y) =>
    {
        var light = Line(x, y, 0f, 0f, 15f, -19f, 1.5f);
        for (var i = 0; i < 4; i++) light = Math.Max(light, Line(x, y, 0f, -38f - i * 18f, 11f - i * 2f, -38f - i * 18f, 0.8f));
        return light;
    });

    /// <summary>A dot, and a mark for every thousandth to all four sides.</summary>
    public static Texture Mil { get; } = Marks("Mil", static (x, y) =>
    {
        var light = Line(x, y, 0f, 0f, 0f, 0f, 1.8f);
        for (var i = 1; i <= 5; i++)
        {
            var half = i == 5 ? 8f : 4f;
            light = Math.Max(light, Math.Max(Line(x, Math.Abs(y), 0f, i * 22f, half, i * 22f, 0.8f), Line(x, Math.Abs(y), i * 22f, 0f, i * 22f, half, 0.8f)));
        }

        return light;
    });

    public static void AddTo(Transform glass, bool holo)
    {
        Quad("Lens", Lens, holo ? new Vector3(0.042f, 0.031f, 1f) : new Vector3(0.030f, 0.027f, 1f), 0.001f);
        Quad("Reticle", Lit(holo ? Ring : Dot), new Vector3(0.006f, 0.006f, 1f), 0f);

        void Quad(string name, Material material, Vector3 size, float behind)
        {
            var made = Primitives.Make(name, Primitives.Quad, material, glass);
            made.Transform.SetLocalPose(new Vector3(0f, 0f, behind), Quaternion.Identity);
            made.Transform.LocalScale = size;
        }
    }

    private static Material Lit(Texture mark) =>
        new(mark.Name) { Shading = Shading.Unlit, Blend = Blend.Alpha, TwoSided = true, Queue = 1, Texture = mark };

    /// <param name="light">Brightness at a distance from the middle, 1 at the rim.</param>
    private static Texture Round(string name, Func<float, float> light) =>
        Texture.Paint(Size, Size, (x, y) => Color.White.WithAlpha(light(Vector2.Distance(new Vector2(x, y), new Vector2(0.5f)) * 2f)), name);

    /// <param name="light">Brightness at a pixel, counted from the middle to the right and up.</param>
    private static Texture Marks(string name, Func<float, float, float> light) =>
        Texture.Paint(Wide, Wide, (x, y) => Color.White.WithAlpha(light((x - 0.5f) * Wide, (y - 0.5f) * Wide)), name);

    private static float Band(float from, float at, float half) => 1f - Maths.SmoothStep(0f, 1f, (Math.Abs(from - at) - half * 0.6f) / (half * 0.8f));

    /// <summary>A stroke, the same to the left and to the right.</summary>
    private static float Line(float x, float y, float fromX, float fromY, float toX, float toY, float half)
    {
        var (point, from, way) = (new Vector2(Math.Abs(x), y), new Vector2(fromX, fromY), new Vector2(toX - fromX, toY - fromY));
        var part = way == Vector2.Zero ? 0f : Maths.Clamp01(Vector2.Dot(point - from, way) / way.LengthSquared());
        return Maths.Clamp01(half + 0.5f - Vector2.Distance(point, from + way * part));
    }
}
