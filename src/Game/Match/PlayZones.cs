namespace Quellor;

/// <summary>The ground that the fight may use, map by map. Enemies found elsewhere are brought back.</summary>
public static class PlayZones
{
    public const float Margin = 1f;
    public const float PocketPad = 3f;

    private static readonly Dictionary<string, Zone> Zones = new()
    {
        //                  x from  x to    z from  z to   lowest
        ["Zirodidez"] = Z(-47.5f, 47.5f, -45.4f, 49.5f, -3f),
        ["Redline"] = Z(-51.5f, 51.5f, -39.5f, 53.5f, -3f),
        ["Dustline"] = Z(-52f, 52f, -42f, 54f, -6f),
        ["Rimeyard"] = Z(-54f, 54f, -40f, 44f, -5f),
        ["Chaffmoor"] = Z(-52f, 52f, -44f, 44f, -5f),
        ["Nightweir"] = Z(-54f, 49.6f, -44f, 40f, -5.5f),
        ["Stillcrane"] = Z(-54f, 48.6f, -50f, 44f, -6.5f),
        ["Panefall"] = Z(-62f, 60f, -49.5f, 55.5f, -4.5f) with { extra = R(-46.5f, 46.5f, -79.5f, -49.5f), hasExtra = true },
        ["Emberloft"] = Z(-52f, 46f, -42f, 40f, -6.5f),
        ["Kilnscar"] = Z(-54f, 58f, -46f, 68f, -7f),
    };

    /// <summary>Rectangles on the ground: x and z from the low corner, width along x, height along z.</summary>
    public readonly record struct Zone(Rect main, Rect extra, bool hasExtra, float minY);

    public static bool TryGet(string scene, out Zone zone) => Zones.TryGetValue(scene, out zone);

    public static bool InsideRects(in Zone zone, Vector3 point) =>
        point.Y >= zone.minY && (In(zone.main, point, Margin) || (zone.hasExtra && In(zone.extra, point, Margin)));

    public static bool In(Rect rect, Vector3 point, float margin) =>
        point.X >= rect.X - margin && point.X <= rect.X + rect.Width + margin && point.Z >= rect.Y - margin && point.Z <= rect.Y + rect.Height + margin;

    /// <summary>The ground around a gate and the places behind it.</summary>
    public static Rect PocketOf(SpawnRegion region)
    {
        var bounds = Bounds.Empty.With(region.GatePosition);
        foreach (var point in region.points)
            if (point.Exists()) bounds = bounds.With(point.Position);
        return R(bounds.Min.X - PocketPad, bounds.Max.X + PocketPad, bounds.Min.Z - PocketPad, bounds.Max.Z + PocketPad);
    }

    private static Zone Z(float fromX, float toX, float fromZ, float toZ, float minY) => new(R(fromX, toX, fromZ, toZ), default, false, minY);

    private static Rect R(float fromX, float toX, float fromZ, float toZ) => new(fromX, fromZ, toX - fromX, toZ - fromZ);
}
