namespace Quellor;

/// <summary>
/// Every screen is written with these: a named rectangle, image or text in one line. Anchors and pivots are shares, 0 at the lower left;
/// places and sizes are canvas units.
/// </summary>
public static partial class UiKit
{
    public static readonly Color Ink = new(0.93f, 0.92f, 0.88f);
    public static readonly Color Dim = Ink.WithAlpha(0.55f);
    public static readonly Color Accent = new(1f, 0.72f, 0.25f);
    public static readonly Color Danger = new(0.95f, 0.25f, 0.2f);
    public static readonly Color Ok = new(0.98f, 0.86f, 0.62f);

    public static UiRect Rect(string name, UiRect parent, Vector2 anchor, Vector2 pivot, Vector2 pos, Vector2 size) =>
        parent.AddChild(name).Place(anchor, pivot, pos, size);

    public static UiRect Stretch(string name, UiRect parent) => parent.AddChild(name).Stretch();

    /// <summary>Lets the pointer through.</summary>
    public static UiImage Image(string name, UiRect parent, Vector2 anchor, Vector2 pivot, Vector2 pos, Vector2 size, Color color, Sprite? sprite = null)
    {
        var image = Rect(name, parent, anchor, pivot, pos, size).Object.Add<UiImage>();
        (image.Color, image.Sprite, image.IsTarget) = (color, sprite, false);
        return image;
    }

    /// <summary>In the theme's face for its weight and size. It neither wraps nor ends at its rectangle. Set the text afterwards.</summary>
    public static LocText Text(
        string name, UiRect parent, Vector2 anchor, Vector2 pivot, Vector2 pos, Vector2 size, int fontSize, TextAlign align, Color color, bool bold = false)
    {
        var text = Rect(name, parent, anchor, pivot, pos, size).Object.Add<LocText>();
        (text.Align, text.Color, text.IsTarget) = (align, color, false);
        UiTheme.Style(text, fontSize, bold);
        text.Object.Add<UiShadow>();
        UiTheme.OnText(text);
        return text;
    }
}
