namespace Quellor;

/// <summary>
/// What pages are written with, a line each. In a column, a line or a grid every part finds its own place, as wide as there is room;
/// anywhere else it is placed by hand.
/// </summary>
public static partial class MenuParts
{
    public const float HeadingHeight = 26f, UsualGap = 14f;

    private const float CardInset = 22f, CardHeader = 58f;

    private static readonly Vector2 TopLeft = new(0f, 1f), Middle = new(0.5f);

    /// <summary>Parts below each other. On a page of its own it fills that; in a line it is as high as the line.</summary>
    /// <param name="width">In a line; 0 shares what is left.</param>
    public static UiRect Column(this UiRect parent, float gap = UsualGap, float width = 0f)
    {
        var column = parent.AddChild("Column").Stretch();
        var around = parent.Object.Get<UiStack>();
        column.Object.Add<UiStack>(stack => (stack.Spacing, stack.FitSelf) = (gap, around is { Horizontal: false }));
        if (around is null) return column;
        column.SizeDelta = new Vector2(width, 0f);
        if (around.Horizontal && width <= 0f) column.Grow = 1f;
        return column;
    }

    /// <summary>Parts beside each other.</summary>
    /// <param name="height">0 takes what the others leave.</param>
    public static UiRect Line(this UiRect parent, float height = 0f, float gap = UsualGap)
    {
        var line = parent.AddChild("Line").Place(TopLeft, TopLeft, Vector2.Zero, new Vector2(0f, height));
        line.Object.Add<UiStack>(stack => (stack.Horizontal, stack.Spacing) = (true, gap));
        line.Grow = height > 0f ? 0f : 1f;
        return line;
    }

    /// <summary>Equal cells in lines. Keys and pads walk them in four directions.</summary>
    public static UiRect Grid(this UiRect parent, int columns, float gap = UsualGap)
    {
        var grid = parent.AddChild("Grid").Place(TopLeft, TopLeft, Vector2.Zero, Vector2.Zero);
        grid.Object.Add<UiStack>(stack => (stack.Columns, stack.Spacing, stack.FitSelf) = (columns, gap, true));
        return grid;
    }

    /// <summary>Nothing, for some distance; 0 takes what the others leave.</summary>
    public static void Gap(this UiRect parent, float size = 0f)
    {
        var gap = parent.AddChild("Gap");
        (gap.SizeDelta, gap.Grow) = (new Vector2(size), size > 0f ? 0f : 1f);
    }

    /// <summary>Lines break at the width that there is.</summary>
    public static LocText Text(this UiRect parent, UiTheme.TypeRole role, string text = "", Color? ink = null, TextAlign align = TextAlign.Left)
    {
        var made = UiKit.Text(role.ToString(), parent, TopLeft, TopLeft, Vector2.Zero, Vector2.Zero, UiTheme.TypeSize(role), align, ink ?? UiTheme.TypeInk(role), role != UiTheme.TypeRole.Body);
        (made.Wrap, made.Text) = (true, text);
        return made;
    }

    /// <summary>A word, and a thin line from there to the end.</summary>
    public static UiRect Heading(this UiRect parent, string word = "")
    {
        var heading = parent.Line(HeadingHeight);
        heading.Object.Name = "Heading";
        if (word.Length > 0)
        {
            var text = UiKit.Text("Group", heading, TopLeft, TopLeft, Vector2.Zero, Vector2.Zero, 18, TextAlign.Left, MenuKit.Muted, bold: true);
            (text.Tracking, text.Text) = (0.16f, word);
        }

        var rest = heading.AddChild("Rest");
        rest.Grow = 1f;
        var line = MenuKit.Rule_(rest, "GroupRule", new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), Vector2.Zero, new Vector2(0f, 1f)).Rect;
        (line.AnchorMax, line.SizeDelta) = (new Vector2(1f, 0.5f), new Vector2(0f, 1f));
        return heading;
    }

    /// <summary>A framed plate whose parts stand below each other.</summary>
    /// <param name="height">0 follows what it holds.</param>
    public static UiRect Card(this UiRect parent, string title = "", float height = 0f, float gap = 8f)
    {
        var plate = UiKit.Image("Card", parent, TopLeft, TopLeft, Vector2.Zero, new Vector2(0f, height), UiTheme.PanelFill.WithAlpha(0.92f));
        plate.IsTarget = true;
        var card = plate.Rect;
        card.Object.Add<UiStack>(stack => (stack.Spacing, stack.FitSelf, stack.Padding) = (gap, height <= 0f, new Vector4(CardInset, CardInset, CardInset, CardInset + (title.Length > 0 ? CardHeader : 0f))));
        UiTheme.FramePanel(card, bracket: title.Length > 0 ? 20f : 0f);
        if (title.Length == 0) return card;
        var header = UiKit.Image("Header", card, TopLeft, TopLeft, Vector2.Zero, new Vector2(0f, CardHeader), UiTheme.HeaderFill).Rect;
        (header.Floats, header.AnchorMax, header.SizeDelta) = (true, Vector2.One, new Vector2(0f, CardHeader));
        var text = UiKit.Text("Title", header, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.LabelSize, TextAlign.Left, UiKit.Ink, bold: true);
        text.Rect.Stretch(CardInset, 0f, CardInset, 0f);
        text.Text = title;
        var edge = MenuKit.Rule_(header, "Edge", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(0f, 2f), UiTheme.AccentA(0.55f));
        edge.Rect.AnchorMax = new Vector2(1f, 0f);
        return card;
    }

    /// <summary>A word on a coloured plate in the upper right corner.</summary>
    public static LocText Tag(this UiRect card, string word, Color? color = null)
    {
        var plate = UiKit.Image("Tag", card, Vector2.One, Vector2.One, new Vector2(-12f, -12f), new Vector2(0f, MenuKit.Compact ? 36f : 28f), color ?? UiTheme.Accent);
        plate.Rect.Floats = true;
        plate.Object.Add<UiStack>(stack => (stack.Horizontal, stack.FitSelf, stack.Padding) = (true, true, new Vector4(10f, 0f, 10f, 0f)));
        var text = UiKit.Text("Word", plate.Rect, TopLeft, TopLeft, Vector2.Zero, Vector2.Zero, 18, TextAlign.Center, ButtonSkin.DarkInk, bold: true);
        text.Object.Get<UiShadow>()!.Enabled = false;
        text.Text = word;
        return text;
    }

    /// <summary>A tag that only says why something can't be had yet calls for nobody.</summary>
    public static LocText Mute(this LocText tag, bool muted = true)
    {
        tag.Rect.Parent!.Object.Get<UiImage>()!.Color = muted ? ButtonSkin.CharcoalTint : UiTheme.Accent;
        tag.Color = muted ? ButtonSkin.OffInk : ButtonSkin.DarkInk;
        return tag;
    }

    /// <summary>A number or word with its name above. Returns the text of the value.</summary>
    public static LocText Fact(this UiRect parent, string name, string value = "")
    {
        var fact = parent.Column(0f);
        fact.Text(UiTheme.TypeRole.Caption, name);
        var text = fact.Text(UiTheme.TypeRole.Value, value);
        text.Wrap = false;
        return text;
    }

    /// <summary>A name on the left and its value on the right. Returns the text of the value.</summary>
    public static LocText Pair(this UiRect parent, string name, string value = "")
    {
        var line = parent.Line(38f);
        line.Text(UiTheme.TypeRole.Caption, name).Wrap = false;
        var text = line.Text(UiTheme.TypeRole.Label, value, align: TextAlign.Right);
        (text.Wrap, text.Rect.Grow) = (false, 1f);
        return text;
    }

    /// <summary>A small picture, as high as it is wide.</summary>
    public static UiImage Icon(this UiRect parent, Sprite? sprite, float size, Color? color = null)
    {
        var icon = UiKit.Image("Icon", parent, Middle, Middle, Vector2.Zero, new Vector2(size), color ?? UiTheme.Accent, sprite);
        (icon.KeepAspect, icon.Enabled) = (true, sprite is not null);
        return icon;
    }

    /// <summary>Says in a corner that something here is new.</summary>
    public static UiImage NewDot(this UiRect parent) => Corner(parent, "New", SettingsSkin.Knob, 16f, UiTheme.Accent);

    /// <summary>Says in a corner that this can't be had yet.</summary>
    public static UiImage LockMark(this UiRect parent) => Corner(parent, "Lock", HudIcons.Get(HudIcons.Lock), 24f, UiTheme.InkFaint);

    private static UiImage Corner(UiRect parent, string name, Sprite? sprite, float size, Color color)
    {
        var mark = UiKit.Image(name, parent, Vector2.One, Middle, new Vector2(-22f, -22f), new Vector2(size), color, sprite);
        (mark.Rect.Floats, mark.Enabled) = (true, sprite is not null);
        return mark;
    }
}
