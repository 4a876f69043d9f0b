namespace Quellor;

/// <summary>Buttons, and the small pictures around them.</summary>
public static partial class MenuKit
{
    /// <summary>Words of all rows begin at one edge; what lights up with them begins beside it.</summary>
    private const float ItemOutside = 22f;

    public static Sprite GradientLeft => UiKit.Paint("GradientLeft", 128, 1, static (x, _) => 1f - Maths.Rise(0f, 1f, x));

    public static Sprite GradientUp => UiKit.Paint("GradientUp", 1, 128, static (_, y) => 1f - Maths.Rise(0f, 1f, y));

    /// <summary>Fine diagonals, to repeat.</summary>
    public static Sprite Hatch => UiKit.Paint("Hatch", 64, 64, static (x, y) => ((int)(x * 64f) + (int)(y * 64f)) % 16 < 3 ? 0.09f : 0.025f);

    /// <summary>A raised button. A width of 0 fits it to its label.</summary>
    public static UiButton Button(
        UiRect parent, string name, string text, Vector2 anchor, Vector2 pivot, Vector2 pos, float width, bool primary, Action? onClick, float height = 0f)
    {
        var size = new Vector2(Math.Max(width, UiTheme.ButtonMinW), height > 0f ? height : UiTheme.ButtonH(primary));
        var plate = UiKit.Image(name, parent, anchor, pivot, pos, size, Color.White);
        plate.IsTarget = true;
        var button = plate.Object.Add<UiButton>();
        var label = UiKit.Text("Label", plate.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.ButtonFont(primary), TextAlign.Center, UiKit.Ink, bold: true);
        label.Rect.Stretch(UiTheme.ButtonPadX, 0f, UiTheme.ButtonPadX, 0f);
        label.Text = text;
        if (width <= 0f) plate.Rect.SizeDelta = size with { X = Math.Max(UiTheme.ButtonMinW, label.PreferredWidth + 2f * UiTheme.ButtonPadX + 4f) };
        MenuSkin.OneLine(label);
        RaisedButton.Attach(button, primary ? ButtonLook.Primary : ButtonLook.Secondary, plate, label);
        if (onClick is not null) button.Clicked += onClick;
        return button;
    }

    /// <summary>A row of a menu: plain words that light up, with a bar at their side, when chosen.</summary>
    public static UiButton Item(
        UiRect parent, string name, string text, Vector2 anchor, Vector2 pivot, Vector2 pos, Vector2 size, int fontSize, TextAlign align = TextAlign.Left, Action? onClick = null)
    {
        var row = UiKit.Image(name, parent, anchor, pivot, pos, size, Color.White.WithAlpha(0f));
        row.IsTarget = true;
        var band = UiKit.Image("Band", row.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear, MenuSkin.SweepSprite(right: false));
        band.Rect.Stretch(-ItemOutside, 0f, 0f, 0f);
        var bar = UiKit.Image("Bar", row.Rect, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(-ItemOutside, 0f), new Vector2(5f, size.Y * 0.62f), UiTheme.Accent);
        var words = UiKit.Stretch("Words", row.Rect);
        var label = UiKit.Text("Label", words, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.Readable(fontSize), align, UiKit.Ink, bold: true);
        label.Rect.Stretch(0f, 0f, 16f, 0f);
        label.Text = text;
        MenuSkin.OneLine(label);
        var button = row.Object.Add<UiButton>();
        row.Object.Add<FocusVisual>(visual => (visual.bar, visual.band, visual.label, visual.words) = (bar, band, label, words));
        row.Object.Add<HoverSelect>();
        if (onClick is not null) button.Clicked += onClick;
        return button;
    }

    /// <summary>What is written on a button or row.</summary>
    public static UiText LabelOf(UiSelectable control) => control.Object.GetInChildren<UiText>(includeInactive: true)!;

    /// <summary>Links a column of controls, around its ends too.</summary>
    public static void Chain(params ReadOnlySpan<UiSelectable> column)
    {
        for (var i = 0; i < column.Length; i++)
        {
            column[i].Up = column[(i + column.Length - 1) % column.Length];
            column[i].Down = column[(i + 1) % column.Length];
        }
    }

    /// <summary>A key drawn as a small cap; returns its text and its plate.</summary>
    public static (LocText Text, UiImage Plate) KeyCap(UiRect parent, string key, int fontSize)
    {
        var plate = UiKit.Image("Key", parent, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), Vector2.Zero, new Vector2(40f, fontSize + 14f), UiKit.Ink.WithAlpha(0.1f));
        var text = UiKit.Text("K", plate.Rect, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(200f, fontSize + 8f), fontSize, TextAlign.Center, KeyGreen, bold: true);
        text.Raw = true;
        text.Text = key;
        return (text, plate);
    }

    /// <summary>A shield with one to five chevrons, one more every ten ranks.</summary>
    public static Sprite RankInsignia(int rank)
    {
        var count = Math.Clamp(rank / 10 + 1, 1, 5);
        var gap = count < 4 ? 13f : 38f / count;
        return UiKit.Paint($"Insignia{count}", 128, 128, (x, y) =>
        {
            var (side, high) = (MathF.Abs(x - 0.5f) * 96f, (y - 0.5f) * 96f);
            var rim = Maths.Clamp01(Shield(side, high, 0f) + 0.5f) * (1f - Maths.Clamp01(Shield(side, high, 3.2f) + 0.5f));
            var mark = 0f;
            for (var i = 0; i < count; i++)
            {
                var apex = 10f + gap * ((count - 1) * 0.5f - i);
                mark = Math.Max(mark, Maths.Clamp01(3.4f - MathF.Abs(high + 0.55f * side - apex)));
            }

            return Math.Max(Math.Max(rim, mark * Maths.Clamp01(Shield(side, high, 9f) + 0.5f)), 0.12f * Maths.Clamp01(Shield(side, high, 0f)));
        });

        // How far inside a place lies: straight sides that run to a point below.
        static float Shield(float side, float high, float inset) =>
            Math.Min(Math.Min(36f - inset - side, 42f - inset - high - 0.12f * side), 0.78f * (44f - inset * 1.2f + high - side * 0.95f));
    }
}
