namespace Quellor;

/// <summary>What every menu is made of, a line each: canvases, rules, fills, buttons.</summary>
public static partial class MenuKit
{
    /// <summary>Below this many inches the shorter side of a phone's screen gets larger type.</summary>
    private const float CompactInches = 3.6f;

    private const float UsualDpi = 320f;

    /// <summary>Of glass, the least that a finger hits.</summary>
    public const float FingerMm = 7.2f;

    public static readonly Color Rule = UiKit.Ink.WithAlpha(0.16f);
    public static readonly Color Header = new(0.015f, 0.017f, 0.02f, 0.96f);
    public static readonly Color KeyGreen = new(1f, 0.72f, 0.25f);
    public static readonly Color Muted = UiKit.Ink.WithAlpha(0.38f);

    /// <summary>The look for small phones.</summary>
    public static bool Compact => Device.IsMobile && Math.Min(Screen.Width, Screen.Height) / (Dpi > 1f ? Dpi : UsualDpi) < CompactInches;

    /// <summary>Of glass, for a canvas unit; 0 when the screen doesn't tell its size.</summary>
    public static float MmPerUnit => Dpi > 1f ? Math.Min(Screen.Height / ReferenceHeight, Screen.Width / LeastWidth) / Dpi * 25.4f : 0f;

    /// <summary>The same on every screen: small phones get larger type, not another layout.</summary>
    private const float ReferenceHeight = 1080f, LeastWidth = 1920f;

    private static float Dpi => Device.Profile.Dpi;

    /// <summary>A finger may come: on a phone at any time, whatever its owner plays with.</summary>
    public static bool ForFingers => Device.IsMobile || Device.Hands == Hands.Touch;

    /// <summary>A size that a finger can hit.</summary>
    public static float TouchUnits(float units, float leastMm) => ForFingers && MmPerUnit > 0f ? Math.Max(units, MathF.Ceiling(leastMm / MmPerUnit)) : units;

    /// <summary>An overlay canvas of a screen, in menu units.</summary>
    public static Canvas Canvas(string name, int order, Transform? parent = null)
    {
        var made = Engine.Canvas.Create(name, order, ReferenceHeight, parent);
        made.LeastWidth = LeastWidth;
        made.Object.Add<ThemedUi>();
        return made;
    }

    /// <summary>A full-screen rectangle that holes and round corners leave alone. All content goes here.</summary>
    public static UiRect Safe(UiRect root)
    {
        var safe = UiKit.Stretch("Safe", root);
        safe.Object.Add<UiSafeArea>();
        return safe;
    }

    /// <summary>Letters with blanks between them, where the language allows it.</summary>
    public static string Spaced(string text, int gaps = 1)
    {
        var title = Loc.ForSpacing(text, out var space);
        return space ? string.Join(new string(' ', gaps), title.Select(letter => letter == ' ' ? "  " : letter.ToString())) : title;
    }

    public static UiImage Rule_(UiRect parent, string name, Vector2 anchor, Vector2 pivot, Vector2 pos, Vector2 size, Color? color = null) =>
        UiKit.Image(name, parent, anchor, pivot, pos, size, color ?? Rule);

    public static UiImage FillImage(string name, UiRect parent, Color color)
    {
        var image = UiKit.Image(name, parent, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, color);
        image.Rect.Stretch();
        return image;
    }

    /// <summary>A panel with a header strip, framed; content starts below the header.</summary>
    public static UiRect Panel(string name, UiRect parent, Vector2 anchor, Vector2 pivot, Vector2 pos, Vector2 size, string title = "")
    {
        var panel = UiKit.Image(name, parent, anchor, pivot, pos, size, UiTheme.PanelFill.WithAlpha(0.92f));
        panel.IsTarget = true;
        if (title.Length > 0)
        {
            var header = UiKit.Image("Header", panel.Rect, new Vector2(0f, 1f), new Vector2(0f, 1f), Vector2.Zero, new Vector2(size.X, 64f), UiTheme.HeaderFill).Rect;
            UiKit.Text("Title", header, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(28f, 0f), new Vector2(size.X - 56f, 44f), 28, TextAlign.Left, UiKit.Ink, bold: true).Text = title;
            Rule_(header, "Edge", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(size.X, 2f), UiTheme.AccentA(0.55f));
        }

        UiTheme.FramePanel(panel.Rect);
        return panel.Rect;
    }

    /// <summary>Stands beside a list.</summary>
    /// <param name="at">Its upper left corner.</param>
    public static UiScrollBar ScrollBar(UiRect parent, Vector2 at, float height)
    {
        var top = new Vector2(0f, 1f);
        var track = UiKit.Image("Bar", parent, top, top, at, new Vector2(6f, height), UiKit.Ink.WithAlpha(0.06f));
        track.IsTarget = true;
        var handle = UiKit.Image("Handle", track.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiKit.Ink.WithAlpha(0.35f));
        (handle.Rect.AnchorMax, handle.Rect.SizeDelta) = (Vector2.One, Vector2.Zero);
        return track.Object.Add<UiScrollBar>(bar => bar.Handle = handle.Rect);
    }

    /// <summary>Of a whole page.</summary>
    public static void PageTitle(UiRect page, string title)
    {
        var top = new Vector2(0f, 1f);
        UiKit.Text("Title", page, top, top, new Vector2(MenuScreen.Margin, -64f), new Vector2(900f, 80f), UiTheme.PageSize, TextAlign.Left, UiKit.Ink, bold: true).Text = title;
        Rule_(page, "TitleRule", top, top, new Vector2(MenuScreen.Margin + 2f, -152f), new Vector2(84f, 4f), UiTheme.Accent);
    }
}
