namespace Quellor;

/// <summary>Scrims: soft darkness that keeps texts readable over a busy picture.</summary>
public static partial class UiKit
{
    /// <summary>Behind a text, and only as large as its words. A second call finds the first one's.</summary>
    public static UiImage? Scrim(UiRect? target, float alpha = ScrimAlpha, float pad = 24f, bool fitText = true)
    {
        if (!target.Exists() || target.Parent is not { } parent) return null;
        var name = $"{target.Object.Name}_Scrim";
        foreach (var child in parent.Transform.Children)
            if (child.Object.Name == name && child.Object.Get<ScrimFit>() is { } known && known.target == target) return child.Object.Get<UiImage>();
        var image = Image(name, parent, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, Vector2.One, Color.Black.WithAlpha(alpha), SoftPlate);
        image.Mode = UiImageMode.Sliced;
        image.Object.Transform.SiblingIndex = target.Transform.SiblingIndex;
        var fit = image.Object.Add<ScrimFit>(made => (made.target, made.pad, made.fitText) = (target, pad, fitText));
        fit.Fit();
        return image;
    }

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
