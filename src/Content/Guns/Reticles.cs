namespace Quellor.Content;

/// <summary>The lit marks in reflex sights, and the coated glass they float in.</summary>
internal static class Reticles
{
    private const int Size = 128;

    private static readonly Material Lens = new("Lens") { Color = Color.Hex("#7fb0c8").WithAlpha(0.10f), Blend = Blend.Alpha, Smoothness = 0.95f, TwoSided = true };

    private static readonly Material Dot = Lit("Dot", static from => Band(from, 0f, 0.20f));

    private static readonly Material Ring = Lit("Ring", static from => Math.Max(Band(from, 0f, 0.09f), Band(from, 0.75f, 0.07f)));

    public static void AddTo(Transform glass, bool holo)
    {
        var (width, height, mark) = holo ? (0.042f, 0.031f, 0.020f) : (0.030f, 0.027f, 0.010f);
        Quad("Lens", Lens, new Vector3(width, height, 1f), 0.001f);
        Quad("Reticle", holo ? Ring : Dot, new Vector3(mark, mark, 1f), 0f);

        void Quad(string name, Material material, Vector3 size, float behind)
        {
            var made = Primitives.Make(name, Primitives.Quad, material, glass);
            made.Transform.SetLocalPose(new Vector3(0f, 0f, behind), Quaternion.Identity);
            made.Transform.LocalScale = size;
        }
    }

    /// <param name="light">Brightness at a distance from the middle, 1 at the rim.</param>
    private static Material Lit(string name, Func<float, float> light) => new(name)
    {
        Shading = Shading.Unlit, Blend = Blend.Alpha, TwoSided = true, Queue = 1, Color = new Color(2.4f, 0.22f, 0.12f),
        Texture = Texture.Paint(Size, Size, (x, y) =>
        {
            var strength = light(Vector2.Distance(new Vector2(x, y), new Vector2(0.5f)) * 2f);
            return Color.White.WithAlpha(strength);
        }, name),
    };

    private static float Band(float from, float at, float half) => 1f - Maths.SmoothStep(0f, 1f, (Math.Abs(from - at) - half * 0.6f) / (half * 0.8f));
}
