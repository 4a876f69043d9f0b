namespace Quellor;

/// <summary>Who is on the radar, and where.</summary>
public static class RadarRules
{
    public const float Half = 110f;
    public const float FireReveal = 2.5f;

    /// <summary>Canvas units a metre.</summary>
    public const float Scale = (Half - 2f) / 55f;

    private const float Strip = 20f;

    /// <summary>Of the icons of stations: from the rim, and from one middle to the next.</summary>
    public const float IconInset = 10f;
    private const float IconGap = 27f;

    /// <summary>What the player's own arrow keeps for itself, in the middle.</summary>
    private const float OwnRoom = 23f;

    /// <summary>Who is pushed towards the middle comes back from there, and pushes the other one on.</summary>
    private const int Passes = 8;

    /// <summary>How clearly an enemy is seen: near ones always, others for a while after they gave themselves away.</summary>
    /// <param name="sinceFire">Seconds.</param>
    public static float Alpha(float distance, float sinceFire)
    {
        var near = Maths.Clamp01((17f - distance) * 0.5f);
        return sinceFire < FireReveal ? Math.Max(near, Math.Min(1f, FireReveal - sinceFire)) : near;
    }

    /// <summary>Pulls a point that lies outside onto the rim, towards the centre.</summary>
    public static bool Clamp(ref Vector2 point, float inset)
    {
        var (side, top) = (Half - inset, Half - Strip - inset);
        var keep = 1f;
        if (Math.Abs(point.X) > side) keep = side / Math.Abs(point.X);
        if (point.Y > top) keep = Math.Min(keep, top / point.Y);
        if (point.Y < -side) keep = Math.Min(keep, -side / point.Y);
        point *= keep;
        return keep < 1f;
    }

    /// <summary>How large an icon is drawn there: near the rim it shrinks a little, so that neither the frame nor the compass cuts it.</summary>
    public static float Fit(Vector2 point) => Math.Clamp(Math.Min(Half - Math.Max(Math.Abs(point.X), -point.Y), Half - Strip - point.Y) / (IconInset * 1.3f), 0f, 1f);

    /// <summary>How clearly a letter of the compass is seen: it fades before the frame would cut it.</summary>
    /// <param name="aside">From the middle of the strip.</param>
    public static float CompassAlpha(float aside) => Maths.Clamp01((Half - 13f - Math.Abs(aside)) / 12f);

    /// <summary>Stations that stand side by side are moved apart, so that each icon can be read, and never onto the player.</summary>
    public static void Spread(Span<Vector2> icons)
    {
        for (var pass = 0; pass < Passes; pass++) SpreadOnce(icons);
    }

    private static void SpreadOnce(Span<Vector2> icons)
    {
        foreach (ref var icon in icons) icon = OffTheMiddle(icon);
        for (var i = 0; i < icons.Length; i++)
            for (var j = i + 1; j < icons.Length; j++)
            {
                var way = icons[j] - icons[i];
                var distance = way.Length();
                if (distance >= IconGap) continue;
                var push = (distance > 0.01f ? way / distance : Vector2.UnitX) * (0.5f * (IconGap - distance));
                icons[i] = OffTheMiddle(icons[i] - push);
                icons[j] = OffTheMiddle(icons[j] + push);
                Clamp(ref icons[i], IconInset);
                Clamp(ref icons[j], IconInset);
            }
    }

    private static Vector2 OffTheMiddle(Vector2 icon) =>
        icon.Length() is var away && away >= OwnRoom ? icon : (away > 0.01f ? icon / away : Vector2.UnitY) * OwnRoom;
}
