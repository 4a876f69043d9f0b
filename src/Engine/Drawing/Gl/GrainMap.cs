namespace Quellor.Engine;

/// <summary>
/// What every surface shows from close by, finer than its own picture: grit, pits and scuffs on 0.8 m. Pictures of 3 m alone look painted
/// on from two steps away.
/// </summary>
internal static class GrainMap
{
    private const int Size = 512;
    private const float Slope = 3f;

    /// <summary>Red: how bright, around 0.5. Green and blue: how it rises along x and y. Opacity: how clean, for a much larger scale.</summary>
    public static Texture Texture => field ??= Make();

    private static Texture Make()
    {
        var heights = new float[Size * Size];
        Parallel.For(0, Size, row =>
        {
            for (var column = 0; column < Size; column++) heights[row * Size + column] = Height((column + 0.5f) / Size, (row + 0.5f) / Size);
        });
        var pixels = new uint[Size * Size];
        for (var y = 0; y < Size; y++)
            for (var x = 0; x < Size; x++)
            {
                float here = heights[y * Size + x], right = heights[y * Size + (x + 1) % Size], up = heights[(y + 1) % Size * Size + x];
                pixels[y * Size + x] = new Color(here, 0.5f + (right - here) * Slope, 0.5f + (up - here) * Slope, Wear((x + 0.5f) / Size, (y + 0.5f) / Size)).ToBytes();
            }

        return new Texture(Size, Size, pixels, "Grain");
    }

    private static float Height(float x, float y)
    {
        var grit = Pattern.Cloud(x, y, 90, 2, 401);
        var lumps = Pattern.Cloud(x, y, 7, 4, 402);
        var pit = Pattern.Spots(x, y, 22, 403);
        var hole = pit.Chance > 0.86f ? Maths.Clamp01(1.6f - pit.Distance / (0.06f + 0.9f * (pit.Chance - 0.86f))) : 0f;
        var scuff = Pattern.Cracks(x, y, 5, 0.012f, 404) * Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 6, 2, 405) - 0.55f) * 10f);
        return Maths.Clamp01(0.5f + 0.42f * (grit - 0.5f) + 0.3f * (lumps - 0.5f) - 0.28f * hole - 0.14f * scuff);
    }

    /// <summary>Low where dirt has run down or been carried about, which is mostly little, and in places much.</summary>
    private static float Wear(float x, float y) => Maths.Clamp01(0.5f + 2.4f * (Pattern.Cloud(x, y, 5, 6, 406) - 0.5f));
}
