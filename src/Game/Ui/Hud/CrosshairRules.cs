namespace Quellor;

/// <summary>How the crosshair tells the cone of fire.</summary>
public static class CrosshairRules
{
    private const float Thick = 2.1f;
    private const float LeastGap = 6f, LeastGapThicks = 4.5f;
    private const float PhoneTickMm = 0.36f, BaseTick = 3f;
    private const float MaxScale = 2.4f;

    /// <summary>How far off the middle something is on screen that lies so many degrees off the axis.</summary>
    public static float ConeUnits(float degrees, float fieldOfView, float halfHeight) =>
        (float)(Math.Tan(Math.Max(0f, degrees) * Maths.DegreesToRadians) / Math.Tan(Math.Clamp(fieldOfView, 1f, 170f) * 0.5f * Maths.DegreesToRadians) * halfHeight);

    /// <param name="gun">What is in the hands.</param>
    /// <param name="gap">What its cone asks for.</param>
    /// <param name="scale">Larger than 1 on small glass.</param>
    /// <param name="dot">With a dot in the middle.</param>
    public static CrosshairLayout Layout(WeaponData? gun, float gap, float scale, bool dot) =>
        new(Math.Max(gap, Math.Max(LeastGap, LeastGapThicks * scale)), TickLen(gun) * scale, Thick * scale, dot ? Thick * scale : 0f);

    /// <summary>Ticks stay thick enough for eyes on a phone.</summary>
    public static float SizeScale(bool touch, float heightPx, float dpi)
    {
        if (!touch || heightPx <= 0f || dpi <= 1f) return 1f;
        var mmPerUnit = heightPx / dpi * 25.4f / HudRules.ReferenceHeight;
        return MathF.Round(Math.Clamp(PhoneTickMm / (mmPerUnit * BaseTick), 1f, MaxScale) * 20f) / 20f;
    }

    /// <summary>Opens at once and closes smoothly.</summary>
    public static float EaseOpen(float shown, float target, float delta) =>
        shown < target || delta <= 0f ? target : shown + (target - shown) * Maths.Approach(20f, delta);

    private static float TickLen(WeaponData? gun) => gun?.Category switch
    {
        WeaponCategory.MachinePistol => 7f,
        WeaponCategory.SMG => 8f,
        _ => 10f,
    };
}
