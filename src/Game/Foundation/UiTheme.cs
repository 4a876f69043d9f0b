namespace Quellor;

/// <summary>One look for every screen: sizes of type and buttons, inks, plates, frames, and the theme's faces.</summary>
public static partial class UiTheme
{
    /// <summary>What a text is for. A page has a title; a label names a row or button, a value is a number that one looks for.</summary>
    public enum TypeRole { Title, Heading, Body, Caption, Page, Label, Value }

    public const int TitleSize = 48, HeadingSize = 30, BodySize = 24, CaptionSize = 20, PhoneMinSize = 25;
    public const int PageSize = 60, LabelSize = 28, ValueSize = 34;
    public const float ButtonPadX = 28f, ButtonMinW = 160f;

    /// <summary>From this size on a bold text is a title.</summary>
    private const int TitleFrom = 44;

    public static readonly Color HudOutline = Color.Black.WithAlpha(0.5f);
    public static readonly Color Ink = UiKit.Ink;
    public static readonly Color InkDim = UiKit.Ink.WithAlpha(0.62f);
    public static readonly Color InkFaint = UiKit.Ink.WithAlpha(0.4f);
    public static readonly Color LockedInk = UiKit.Ink.WithAlpha(0.45f);
    public static readonly Color LockedFocusInk = UiKit.Ink.WithAlpha(0.8f);
    public static readonly Color DisabledInk = UiKit.Ink.WithAlpha(0.3f);

    private static readonly MenuTheme Plain = new();

    public static MenuTheme Theme => Assets.Load<MenuTheme>("UiTheme") ?? Plain;

    public static Color Accent => Theme.accent;
    public static Color Frame => Theme.frame;
    public static Color PanelFill => Theme.panel;
    public static Color HeaderFill => Theme.panelHeader;

    public static Color InfoFill => Theme.panelInfo;

    public static Sprite? Emblem => Theme.emblem;

    public static Color AccentA(float alpha) => Accent.WithAlpha(alpha);

    /// <summary>Canvas units of text, never too small for a phone.</summary>
    public static int Readable(int size) => MenuKit.Compact ? Math.Max(size, PhoneMinSize) : size;

    public static int TypeSize(TypeRole role) => Readable(role switch
    {
        TypeRole.Title => TitleSize,
        TypeRole.Heading => HeadingSize,
        TypeRole.Body => BodySize,
        TypeRole.Page => PageSize,
        TypeRole.Label => LabelSize,
        TypeRole.Value => ValueSize,
        _ => CaptionSize,
    });

    public static Color TypeInk(TypeRole role) => role switch
    {
        TypeRole.Body => Ink.WithAlpha(0.86f),
        TypeRole.Caption => InkDim,
        TypeRole.Value => Accent,
        _ => Ink,
    };

    public static float ButtonH(bool primary) => MenuKit.TouchUnits(MenuKit.Compact ? (primary ? 112f : 96f) : primary ? 88f : 64f, MenuKit.FingerMm);

    public static int ButtonFont(bool primary) => primary ? 30 : 24;

    /// <summary>Chooses the face for a weight and a size.</summary>
    public static void Style(UiText text, int size, bool bold)
    {
        var theme = Theme;
        text.Face = !bold ? theme.bodyFont : size >= TitleFrom ? theme.titleFont : theme.itemFont;
        text.Bold = bold;
        var scale = !bold ? theme.bodyScale : size >= TitleFrom ? theme.titleScale : theme.itemScale;
        text.FontSize = Maths.Round(size * scale);
    }

    /// <summary>Everything under a root belongs to a menu, or to the display over the fight, whose texts are outlined.</summary>
    public static void Apply(UiRect root, bool hud)
    {
        root.Object.GetOrAdd<ThemedUi>().hud = hud;
        if (!hud) return;
        var texts = new List<UiText>();
        root.Object.GetInChildren(texts, includeInactive: true);
        foreach (var text in texts) HudShade(text);
    }

    internal static void OnText(UiText text)
    {
        if (text.Object.GetInParents<ThemedUi>() is not { } theme) return;
        if (theme.hud) HudShade(text);
        else text.FontSize = Math.Max(text.FontSize, Readable(0));
    }

    /// <summary>An outline in place of the shadow. A text without a shadow keeps its bare look.</summary>
    private static void HudShade(UiText text)
    {
        if (text.Object.Get<UiOutline>() is not null || text.Object.Get<UiShadow>() is not { Enabled: true } shadow) return;
        shadow.Enabled = false;
        var outline = text.Object.Add<UiOutline>();
        (outline.Color, outline.Width) = (HudOutline, 1.1f);
    }
}

/// <summary>Marks a root whose texts belong to the display over the fight, or to a menu.</summary>
public sealed class ThemedUi : Component
{
    public bool hud;
}
