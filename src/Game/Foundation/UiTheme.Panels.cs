namespace Quellor;

/// <summary>Frames, brackets and the darkness behind menus.</summary>
public static partial class UiTheme
{
    /// <summary>A thin line around a panel, with brackets at its corners. Once.</summary>
    public static void FramePanel(UiRect panel, float bracket = 20f, float inset = -5f, float bracketAlpha = 0.85f)
    {
        if (panel.Transform.Find("Outline") is not null) return;
        MenuSkin.Outline(panel, Frame, 1f);
        if (bracket > 0f) Brackets(panel, bracket, inset, bracketAlpha);
    }

    /// <summary>Brackets at the corners alone. Once.</summary>
    public static void Brackets(UiRect panel, float length = 20f, float inset = -5f, float alpha = 0.85f, float thick = 2f)
    {
        if (panel.Transform.Find("Brackets") is null) MenuSkin.Brackets(panel, AccentA(alpha), length, thick, inset);
    }

    /// <summary>Darkens the edges of the picture behind a menu.</summary>
    public static UiRect MenuShade(UiRect parent, float strength = 1f)
    {
        var shade = UiKit.Stretch("Shade", parent);
        Part("Vignette", UiKit.Vignette, 0.55f, 0f, 1f);
        Part("TopShade", MenuSkin.FadeDown, 0.5f, 0.8f, 1f);
        Part("Floor", MenuKit.GradientUp, 0.7f, 0f, 0.24f);
        return shade;

        void Part(string name, Sprite sprite, float alpha, float from, float to)
        {
            var image = UiKit.Image(name, shade, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Black.WithAlpha(alpha * strength), sprite);
            (image.Rect.AnchorMin, image.Rect.AnchorMax) = (new Vector2(0f, from), new Vector2(1f, to));
        }
    }

    /// <summary>Null without an emblem.</summary>
    public static UiImage? EmblemImage(UiRect parent, string name, Vector2 anchor, Vector2 pivot, Vector2 pos, float size, float alpha = 1f)
    {
        if (Emblem is not { } emblem) return null;
        var image = UiKit.Image(name, parent, anchor, pivot, pos, new Vector2(size), Color.White.WithAlpha(alpha), emblem);
        image.KeepAspect = true;
        return image;
    }
}
