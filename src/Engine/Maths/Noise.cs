/*
 * Blends the slopes at the four corners of a cell, which a shuffled table picks, so the same place
 * gives the same value on each call and nothing is stored per cell. At makes one layer, and
 * Layered sums several calls of it. Cell numbers are cut to 0..255 for the table, so the pattern
 * repeats after 256 cells.
 */
namespace Quellor.Engine;

/// <summary>Smooth noise without a visible grid. Equal on every machine.</summary>
public static class Noise
{
    private static readonly byte[] Shuffled = Shuffle();

    /// <summary>About 0 to 1, 0.5 at whole coordinates.</summary>
    public static float At(float x, float y = 0f)
    {
        var cellX = MathF.Floor(x);
        var cellY = MathF.Floor(y);
        var fx = x - cellX;
        var fy = y - cellY;
        var ix = (int)cellX;
        var iy = (int)cellY;
        var u = Fade(fx);
        var v = Fade(fy);
        var low = Mix(Slope(ix, iy, fx, fy), Slope(ix + 1, iy, fx - 1f, fy), u);
        var high = Mix(Slope(ix, iy + 1, fx, fy - 1f), Slope(ix + 1, iy + 1, fx - 1f, fy - 1f), u);
        // When all four corners rise towards the middle of a cell, the mix there is 1, and 1 *
        // 0.7071 + 0.5 is about 1.21: hence the clamp.
        return Math.Clamp(Mix(low, high, v) * 0.7071f + 0.5f, 0f, 1f);
    }

    /// <summary>Several layers, each twice as fine and half as strong.</summary>
    public static float Layered(float x, float y, int layers)
    {
        float sum = 0f, weight = 1f, total = 0f;
        for (var i = 0; i < layers; i++)
        {
            sum += At(x, y) * weight;
            total += weight;
            weight *= 0.5f;
            // Without the shift, (0, 0) would be a whole coordinate, and so 0.5, in each layer.
            x = x * 2f + 17.3f;
            y = y * 2f + 9.1f;
        }

        return sum / total;
    }

    /// <summary>
    /// Flat at 0 and 1, so that neighbouring cells join without a crease.
    /// </summary>
    private static float Fade(float t) => t * t * t * (t * (t * 6f - 15f) + 10f);

    private static float Mix(float a, float b, float part) => a + (b - a) * part;

    private static float Slope(int x, int y, float dx, float dy) => (Shuffled[(Shuffled[x & 255] + y) & 255] & 7) switch
    {
        0 => dx + dy,
        1 => dx - dy,
        2 => -dx + dy,
        3 => -dx - dy,
        4 => dx * 1.4142f,
        5 => dx * -1.4142f,
        6 => dy * 1.4142f,
        _ => dy * -1.4142f,
    };

    private static byte[] Shuffle()
    {
        var values = new byte[256];
        for (var i = 0; i < 256; i++) values[i] = (byte)i;
        new Random(20260514).Shuffle(values);
        return values;
    }
}
