namespace Quellor.Content;

/// <summary>Cloth that uniforms are made of, with its colours in the texture, so that a body can still be tinted as a whole.</summary>
internal static class Uniforms
{
    private const int Size = 512;

    /// <summary>Gear, skin and boots carry their colours in their vertices.</summary>
    public static Material Kit { get; } = new("Kit") { Smoothness = 0.16f };

    /// <summary>Sand, tan and brown in large calm shapes.</summary>
    public static Material Desert => Make("Desert", 0.75f, (x, y) => Shapes(x, y, 11, 0.50f, 0.60f, "#b7a27d", "#9a8260", "#7a6246"));

    /// <summary>Bold green, brown, khaki and black.</summary>
    public static Material Woodland => Make("Woodland", 0.8f, (x, y) => Dark(x, y, 27, 0.62f, "#26261f", Shapes(x, y, 23, 0.48f, 0.57f, "#6d7148", "#414f2f", "#5b4630")));

    /// <summary>Charcoal, grey and blue-grey, broken up finely.</summary>
    public static Material Urban => Make("Urban", 0.6f, (x, y) => Dark(x, y, 37, 0.60f, "#23262a", Shapes(x, y, 33, 0.47f, 0.58f, "#6b7076", "#484d54", "#5a6675")));

    /// <summary>What the other side wears: plain field grey, darker where it is worn.</summary>
    public static Material FieldGrey => Make("Field grey", 0.9f, (x, y) => Shapes(x, y, 43, 0.55f, 0.68f, "#5d6153", "#555a4d", "#4c5146"));

    /// <summary>Padded suits of bomb troops.</summary>
    public static Material Padding => Make("Padding", 0.5f, (x, y) =>
    {
        var seam = Maths.SmoothStep(0f, 1f, MathF.Abs(Maths.PingPong(y * 5f, 0.5f) - 0.02f) * 9f);
        return Color.Hex("#4d5148").Times(0.7f + 0.3f * seam + 0.14f * (Pattern.Cloud(x, y, 5, 3, 51) - 0.5f));
    });

    private static Color Shapes(float x, float y, int seed, float second, float third, string ground, string middle, string dark)
    {
        var first = Pattern.Cloud(x, y, 4, 3, seed);
        var other = Pattern.Cloud(x, y, 5, 3, seed + 1);
        var color = Color.Hex(ground);
        if (first > second) color = Color.Hex(middle);
        return other > third ? Color.Hex(dark) : color;
    }

    private static Color Dark(float x, float y, int seed, float from, string dark, Color over) => Pattern.Cloud(x, y, 6, 3, seed) > from ? Color.Hex(dark) : over;

    private static Material Make(string name, float metres, Func<float, float, Color> paint)
    {
        var path = "Uniforms/" + name;
        if (Assets.Load<Material>(path) is { } known) return known;
        Assets.Define(path, () => new Material(name)
        {
            Smoothness = 0.08f, Tiling = new Vector4(1f / metres, 1f / metres, 0f, 0f),
            // A weave with folds over the colours.
            Texture = Texture.PaintSurface(name, Size, 0.002f, (x, y) =>
            {
                var fold = Pattern.Cloud(x, y, 5, 4, 3);
                var weave = 0.5f + 0.5f * MathF.Sin(x * MathF.Tau * 96f) * MathF.Sin(y * MathF.Tau * 96f);
                return paint(x, y).Times(0.9f + 0.22f * (fold - 0.5f) + 0.10f * (weave - 0.5f)).WithAlpha(0.25f * weave + 0.7f * fold);
            }),
        });
        return Assets.Load<Material>(path)!;
    }
}
