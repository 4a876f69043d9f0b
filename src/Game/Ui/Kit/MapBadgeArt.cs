namespace Quellor;

/// <summary>The badges for beginning all maps anew. Each has a form of its own, and as many stars as it was earned times.</summary>
public static class MapBadgeArt
{
    private const float Size = 128f, Outer = 60f, Groove = 52f, Inner = 49f;

    /// <summary>Round, six corners, eight, four.</summary>
    private static readonly int[] Corners = [0, 0, 6, 8, 4];

    private static readonly (Vector2 At, float Reach)[][] Stars =
    [
        [],
        [(new(0f, -2f), 32f)],
        [(new(-19f, 0f), 19f), (new(19f, 0f), 19f)],
        [(new(-18f, -12f), 17f), (new(18f, -12f), 17f), (new(0f, 19f), 17f)],
        [(new(-20f, 0f), 13f), (new(20f, 0f), 13f), (new(0f, 21f), 13f), (new(0f, -21f), 13f)],
    ];

    private static readonly Color[] Tints = [UiKit.Ink, new(0.82f, 0.84f, 0.86f), new(1f, 0.78f, 0.25f), new(0.8f, 0.88f, 1f), new(0.35f, 0.92f, 1f)];

    public static Color TintOf(int level) => Tints[MapBadgeRules.Clamp(level)];

    /// <summary>Puts a badge into the middle of a place, as large as fits; none without a level.</summary>
    public static void Show(UiRect place, int level)
    {
        var badge = place.Transform.Find("Badge")?.Object.Get<UiImage>();
        if (!badge.Exists())
        {
            badge = UiKit.Image("Badge", place, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.White);
            badge.Rect.Stretch();
            badge.KeepAspect = true;
        }

        (badge.Sprite, badge.Color, badge.Enabled) = (level > 0 ? Of(level) : null, TintOf(level), level > 0);
    }

    private static Sprite Of(int level) => UiKit.Paint($"MapBadge{MapBadgeRules.Clamp(level)}", (int)Size, (int)Size, (x, y) =>
    {
        var from = Size * new Vector2(x - 0.5f, y - 0.5f);
        var far = Distance(from, Corners[level]);
        var body = Maths.Clamp01(Outer - far) - Maths.Clamp01(Groove - far) + Maths.Clamp01(Inner - far);
        // Stars are cut out.
        foreach (var (at, reach) in Stars[level]) body = Math.Min(body, 1f - 0.92f * PrestigeArt.InStar(from - at, reach));
        return body;
    });

    /// <summary>From the middle, measured so that the edge of the form is equally far everywhere.</summary>
    private static float Distance(Vector2 from, int corners)
    {
        if (corners == 0) return from.Length();
        // Corners reach to the same circle as a round badge does.
        var (far, reach) = (0f, MathF.Cos(MathF.PI / corners));
        for (var i = 0; i < corners; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / corners + MathF.PI * 0.5f);
            far = Math.Max(far, from.X * cos + from.Y * sin);
        }

        return far / reach;
    }
}
