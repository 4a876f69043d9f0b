namespace Quellor;

/// <summary>The pieces that the settings are made of, drawn in white: whoever shows one gives it a colour.</summary>
public static class SettingsSkin
{
    private const float Corner = 6f;

    public static readonly Color RowFill = new(0.075f, 0.085f, 0.097f, 0.62f);
    public static readonly Color RowFocus = new(0.115f, 0.108f, 0.088f, 0.9f);
    public static readonly Color OffGrey = new(0.204f, 0.224f, 0.247f);
    public static readonly Color OffText = new(0.647f, 0.667f, 0.69f);
    public static readonly Color Chosen = new(0.4f, 0.405f, 0.415f);

    /// <summary>A plate with slightly round corners.</summary>
    public static Sprite Row => UiKit.Paint("SettingsRow", 48, 48, static (x, y) => Plate(x, y, 48f, 48f, Corner, 0f), new Vector4(12f));

    /// <summary>A bar with round ends.</summary>
    public static Sprite Bar => UiKit.Paint("SettingsBar", 48, 24, static (x, y) => Plate(x, y, 48f, 24f, 12f, 0f), new Vector4(12f));

    public static Sprite Knob => UiKit.Paint("SettingsKnob", 64, 64, static (x, y) => Plate(x, y, 64f, 64f, 31f, 1f));

    /// <summary>Eleven fine strokes, the outer and the middle ones longer.</summary>
    public static Sprite Metre => UiKit.Paint("SettingsMetre", 512, 16, static (x, y) =>
    {
        var stroke = Maths.Round(x * 10f);
        var beside = MathF.Abs(x * 512f - Math.Clamp(stroke * 51.2f, 1.5f, 510.5f));
        return beside < 1.5f && y > (stroke % 5f == 0f ? 0f : 0.45f) ? 1f : 0f;
    });

    /// <summary>A label's plate, cut off aslant at its end.</summary>
    public static Sprite Tag => UiKit.Paint("SettingsTag", 64, 32, static (x, y) => Maths.Clamp01((1f - x) * 64f - (1f - y) * 14f + 0.5f), new Vector4(8f, 0f, 20f, 0f));

    public static UiImage Fill(string name, UiRect parent, Sprite sprite, Color color, float inset = 0f)
    {
        var image = UiKit.Image(name, parent, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, color, sprite);
        image.Rect.Stretch(inset, inset, inset, inset);
        if (sprite.Border != Vector4.Zero) image.Mode = UiImageMode.Sliced;
        return image;
    }

    /// <summary>
    /// An option's plate and word. What is in force stands out everywhere; amber is left to the row that the player is on.
    /// </summary>
    public static void PaintOption(UiImage plate, UiText label, bool chosen, bool onRow, bool held)
    {
        var look = !chosen && !held ? ButtonLook.Recessed : onRow || held ? ButtonLook.Primary : ButtonLook.Secondary;
        ButtonSkin.Paint(plate, look, held, 1f);
        if (look == ButtonLook.Secondary) plate.Color = Chosen;
        label.Color = ButtonSkin.InkFor(look);
        if (label.Object.Get<UiShadow>() is { } shadow) shadow.Enabled = look != ButtonLook.Primary;
        label.Rect.Position = label.Rect.Position with { Y = ButtonSkin.Lift(look, held) };
    }

    /// <summary>1 inside of a plate that is a pixel soft at its rim.</summary>
    private static float Plate(float x, float y, float width, float height, float corner, float inset)
    {
        var half = new Vector2(width, height) * 0.5f;
        var from = Vector2.Abs(new Vector2(x * width, y * height) - half);
        var beyond = Vector2.Max(from - half + new Vector2(corner), Vector2.Zero);
        return Maths.Clamp01(corner - inset - beyond.Length() + 0.5f);
    }
}
