namespace Quellor;

/// <summary>How the three paths are told apart, and what their medals are drawn with.</summary>
public static class PrestigeArt
{
    public static Sprite Disc => UiKit.Paint("PrestigeDisc", 96, 96, static (x, y) => Maths.Clamp01(46f - From(x, y)));

    public static Sprite Ring => UiKit.Paint("PrestigeRing", 96, 96, static (x, y) => Maths.Clamp01(46f - From(x, y)) * Maths.Clamp01(From(x, y) - 39f));

    public static Sprite Star => UiKit.Paint("PrestigeStar", 128, 128, static (x, y) => InStar(128f * new Vector2(x - 0.5f, y - 0.5f), 60f));

    public static Color ColorOf(PrestigePath path) => path switch
    {
        PrestigePath.Player => new Color(0.93f, 0.52f, 0.38f),
        PrestigePath.Squad  => new Color(0.90f, 0.76f, 0.46f),
        _                   => new Color(0.60f, 0.74f, 0.50f),
    };

    public static string IconOf(PrestigePath path) => path switch
    {
        PrestigePath.Player => HudIcons.Medal,
        PrestigePath.Squad  => HudIcons.Squad,
        _                   => HudIcons.ItemSentry,
    };

    /// <summary>How much of a pixel lies in a star of five points, the first upwards.</summary>
    /// <param name="from">The star's middle to the pixel.</param>
    /// <param name="reach">Of its points.</param>
    internal static float InStar(Vector2 from, float reach)
    {
        // A place in a star lies within at least four of the five lines that it is drawn with.
        var (least, second) = (float.MaxValue, float.MaxValue);
        for (var i = 0; i < 5; i++)
        {
            var (sin, cos) = MathF.SinCos((90f + 72f * i) * Maths.DegreesToRadians);
            var inside = 0.309f * reach - from.X * cos - from.Y * sin;
            if (inside < least) (least, second) = (inside, least);
            else second = Math.Min(second, inside);
        }

        return Maths.Clamp01(second + 0.5f);
    }

    private static float From(float x, float y) => new Vector2((x - 0.5f) * 96f, (y - 0.5f) * 96f).Length();
}
