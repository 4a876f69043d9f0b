namespace Quellor;

/// <summary>The authored look of all screens: faces, colours, emblem. Registered by content under the name "UiTheme".</summary>
public sealed class MenuTheme
{
    /// <summary>Big titles.</summary>
    public FontFace titleFont = FontFace.Condensed;

    /// <summary>Menu rows, captions, key hints: everything bold.</summary>
    public FontFace itemFont = FontFace.Condensed;

    /// <summary>Descriptions.</summary>
    public FontFace bodyFont = FontFace.Default;

    /// <summary>Narrow faces may stand a little larger.</summary>
    public float titleScale = 1.14f, itemScale = 1.1f, bodyScale = 1f;

    public Sprite? emblem;

    public Color accent = UiKit.Accent;
    public Color panel = new(0.018f, 0.021f, 0.024f, 0.74f);
    public Color panelHeader = new(0.01f, 0.012f, 0.014f, 0.86f);
    public Color panelInfo = new(0.075f, 0.082f, 0.068f, 0.8f);
    public Color frame = UiKit.Ink.WithAlpha(0.16f);
}
