namespace Quellor;

/// <summary>A thin bar that is full up to some part of its length.</summary>
public sealed class ProgressBar : Component
{
    private UiImage _fill = null!;

    /// <summary>From 0 to 1.</summary>
    public float Part
    {
        get => _fill.Rect.AnchorMax.X;
        set => _fill.Rect.AnchorMax = new Vector2(Maths.Clamp01(value), 1f);
    }

    public static ProgressBar Create(UiRect parent, float height = 6f)
    {
        var top = new Vector2(0f, 1f);
        var track = UiKit.Image("BarBg", parent, top, top, Vector2.Zero, new Vector2(0f, height), Color.White.WithAlpha(0.14f));
        var fill = UiKit.Image("Bar", track.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.Accent);
        return track.Object.Add<ProgressBar>(bar => (bar._fill, bar.Part) = (fill, 0f));
    }
}
