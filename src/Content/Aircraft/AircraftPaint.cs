namespace Quellor.Content;

/// <summary>What aircraft are made of. Colours are in the vertices; the textures add plates, rivets and the dirt of use.</summary>
internal static class AircraftPaint
{
    public static readonly Color Dark = Color.Hex("#25292b"), Steel = Color.Hex("#747a7d"), Rubber = Color.Hex("#1b1c1d"), Red = Color.Hex("#c8452c");

    /// <summary>Plates of a metre, riveted along their seams.</summary>
    public static Material Skin { get; } = new("Aircraft_Skin")
    {
        Texture = Texture.PaintSurface("Aircraft skin", 512, 0.0012f, static (x, y) =>
        {
            float seamX = Seam(x * 2f), seamY = Seam(y * 2f), seam = Math.Max(seamX, seamY);
            var rivet = Math.Max(Rivet(x * 2f, y * 2f), Rivet(y * 2f, x * 2f));
            var grime = Pattern.Streaks(x, y, 14, 301) - 0.5f;
            var plate = Pattern.Rows(x, y, 2, 2, 0f, 302).Chance - 0.5f;
            var light = 0.95f + 0.07f * plate + 0.13f * grime - 0.34f * seam + 0.1f * rivet;
            return new Color(light, light, light * 0.99f, 0.6f - 0.5f * seam + 0.35f * rivet);
        }),
        Tiling = new Vector4(0.5f, 0.5f, 0f, 0f), Smoothness = 0.36f, Metal = 0.12f,
    };

    public static Material Glass { get; } = new("Aircraft_Glass") { Smoothness = 0.93f, Metal = 0.35f };

    private static float Seam(float along)
    {
        var off = Math.Abs(along - MathF.Round(along));
        return Maths.Clamp01(1f - off / 0.012f);
    }

    /// <summary>Two rows of heads beside each seam.</summary>
    private static float Rivet(float across, float along)
    {
        var beside = Math.Abs(Math.Abs(across - MathF.Round(across)) - 0.034f);
        var next = Math.Abs(along * 16f - MathF.Round(along * 16f)) / 16f;
        return Maths.Clamp01(1.4f - MathF.Sqrt(beside * beside + next * next) / 0.006f);
    }
}
