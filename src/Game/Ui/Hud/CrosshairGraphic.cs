namespace Quellor;

/// <summary>Four ticks around an open centre, exact to the pixel.</summary>
public sealed class CrosshairGraphic
{
    private readonly UiImage[] _ticks = new UiImage[4];
    private readonly UiImage[] _shades = new UiImage[4];
    private CrosshairLayout _layout;

    public CrosshairGraphic(UiRect parent)
    {
        for (var i = 0; i < 4; i++)
        {
            _shades[i] = UiKit.Image("Shade", parent, new(0.5f), new(0.5f), Vector2.Zero, Vector2.One, Color.Black.WithAlpha(0.45f), UiKit.White);
            _ticks[i] = UiKit.Image("Tick", parent, new(0.5f), new(0.5f), Vector2.Zero, Vector2.One, UiKit.Ink, UiKit.White);
        }
    }

    public CrosshairLayout Current => _layout;

    public Color Color
    {
        set
        {
            foreach (var tick in _ticks) tick.Color = value;
        }
    }

    public void SetLayout(CrosshairLayout layout)
    {
        if (_layout.Same(layout)) return;
        _layout = layout;
        for (var i = 0; i < 4; i++)
        {
            var upright = i < 2;
            var away = (layout.gap + layout.tickLen * 0.5f) * ((i & 1) == 0 ? 1f : -1f);
            var place = upright ? new Vector2(0f, away) : new Vector2(away, 0f);
            var size = upright ? new Vector2(layout.tickThick, layout.tickLen) : new Vector2(layout.tickLen, layout.tickThick);
            (_ticks[i].Rect.Position, _ticks[i].Rect.SizeDelta) = (place, size);
            (_shades[i].Rect.Position, _shades[i].Rect.SizeDelta) = (place, size + new Vector2(2f));
        }
    }
}

/// <summary>Lengths in canvas units.</summary>
/// <param name="gap">From the centre to the inner end of each tick.</param>
public readonly record struct CrosshairLayout(float gap, float tickLen, float tickThick)
{
    public bool Same(CrosshairLayout other) =>
        Math.Abs(gap - other.gap) < 0.01f && Math.Abs(tickLen - other.tickLen) < 0.01f && Math.Abs(tickThick - other.tickThick) < 0.01f;
}

/// <summary>How the crosshair tells the cone of fire.</summary>
public static class CrosshairRules
{
    private const float Thick = 2.1f;
    private const float LeastGap = 6f;

    /// <summary>How far off the middle something is on screen that lies so many degrees off the axis.</summary>
    public static float ConeUnits(float degrees, float fieldOfView, float halfHeight) =>
        (float)(Math.Tan(Math.Max(0f, degrees) * Maths.DegreesToRadians) / Math.Tan(Math.Clamp(fieldOfView, 1f, 170f) * 0.5f * Maths.DegreesToRadians) * halfHeight);

    public static CrosshairLayout Layout(WeaponData? gun, float gap) => new(Math.Max(gap, LeastGap), TickLen(gun), Thick);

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
