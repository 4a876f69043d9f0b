namespace Quellor.Engine;

/// <summary>
/// What every surface shows from close by, finer than its own picture: grit, pits and scuffs on 0.8 m. Pictures of 3 m alone look painted
/// on from two steps away.
/// </summary>
internal static class GrainMap
{
    private const int Size = 512;
    private const float Slope = 3f;

    /// <summary>Red: how bright, around 0.5. Green and blue: how it rises along x and y.</summary>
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
                pixels[y * Size + x] = new Color(here, 0.5f + (right - here) * Slope, 0.5f + (up - here) * Slope).ToBytes();
            }

        return new Texture(Size, Size, pixels, "Grain");
    }

    private static float Height(float x, float y)
    {
        var grit = Pattern.Cloud(x, y, 64, 3, 401);
        var lumps = Pattern.Cloud(x, y, 9, 4, 402);
        var pit = Pattern.Spots(x, y, 26, 403);
        var hole = pit.Chance > 0.7f ? Math.Max(0f, 1f - pit.Distance / (0.1f + 0.5f * (pit.Chance - 0.7f))) : 0f;
        var scuff = Pattern.Cracks(x, y, 5, 0.02f, 404) * Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 6, 2, 405) - 0.52f) * 8f);
        return Maths.Clamp01(0.5f + 0.8f * (grit - 0.5f) + 0.45f * (lumps - 0.5f) - 0.3f * hole - 0.12f * scuff);
    }
}
