namespace Quellor.Engine;

/// <summary>A piece of cloudy sky that repeats without a seam, for graphics processors: it shows finer clouds than noise worked out for each pixel.</summary>
internal static class CloudMap
{
    private const int Size = 512, Clumps = 8;
    private const float Wind = 0.05f;

    /// <summary>How far the sky has moved on. After 200 both pieces of cloud that it is made of lie as they did at first, so nobody sees it begin anew.</summary>
    public static float Drift => (float)(0.003 * Clock.PreciseTime % 200);

    /// <summary>Red: how thick the cloud is.</summary>
    public static Texture Texture => field ??= Texture.Paint(Size, Size, Paint, "Clouds");

    private static Color Paint(float x, float y)
    {
        // Wind has pulled them about.
        var (aside, along) = (Pattern.Cloud(x, y, Clumps, 2, 3) - 0.5f, Pattern.Cloud(x, y, Clumps, 2, 11) - 0.5f);
        var thick = Pattern.Cloud(x + aside * Wind, y + along * Wind, Clumps, 6, 29);
        return new Color(thick, thick, thick);
    }
}
