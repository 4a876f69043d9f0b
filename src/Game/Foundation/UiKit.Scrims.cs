namespace Quellor;

/// <summary>Scrims: soft darkness that keeps texts readable over a busy picture.</summary>
public static partial class UiKit
{
    /// <summary>Along the left or right edge of the screen.</summary>
    public static UiImage ScrimSide(UiRect parent, bool left = true, float width = 0.5f, float alpha = 0.78f)
    {
        var image = Image(left ? "ScrimLeft" : "ScrimRight", parent, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Black.WithAlpha(alpha),
            left ? MenuKit.GradientLeft : MenuSkin.SweepSprite(right: true));
        (image.Rect.AnchorMin, image.Rect.AnchorMax) = left ? (Vector2.Zero, new Vector2(width, 1f)) : (new Vector2(1f - width, 0f), Vector2.One);
        return image;
    }

    /// <summary>Along the lower or upper edge of the screen.</summary>
    public static UiImage ScrimBand(UiRect parent, bool bottom = true, float height = 0.35f, float alpha = 0.75f)
    {
        var image = Image(bottom ? "ScrimBottom" : "ScrimTop", parent, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Black.WithAlpha(alpha),
            bottom ? MenuKit.GradientUp : MenuSkin.FadeDown);
        (image.Rect.AnchorMin, image.Rect.AnchorMax) = bottom ? (Vector2.Zero, new Vector2(1f, height)) : (new Vector2(0f, 1f - height), Vector2.One);
        return image;
    }
}
