namespace Quellor;

/// <summary>What a button is for; it decides the colours.</summary>
public enum ButtonLook { Primary, Secondary, Selected, Danger, Owned, Recessed, Disabled }

/// <summary>The plates of all buttons: brushed steel with a lit upper edge, tinted by what the button does.</summary>
public static class ButtonSkin
{
    private const float Corner = 5f;

    public static readonly Color AmberTint = new(1f, 0.7f, 0.25f);
    public static readonly Color CharcoalTint = new(0.21f, 0.225f, 0.255f);
    public static readonly Color RedTint = new(0.78f, 0.25f, 0.2f);
    public static readonly Color GreenTint = new(0.34f, 0.53f, 0.3f);
    public static readonly Color WellTint = new(0.165f, 0.175f, 0.195f);
    public static readonly Color DisabledTint = new(0.17f, 0.18f, 0.19f, 0.85f);

    public static readonly Color DarkInk = new(0.07f, 0.055f, 0.03f);
    public static readonly Color OffInk = new(0.72f, 0.74f, 0.77f);
    public static readonly Color DisabledInk = UiKit.Ink.WithAlpha(0.32f);
    public static readonly Color RingOnDark = new(1f, 0.74f, 0.3f);
    public static readonly Color RingOnColour = new(0.97f, 0.96f, 0.92f);

    private static Sprite? _raised;
    private static Sprite? _flat;
    private static Sprite? _ring;

    public static Sprite Ring => _ring ??= Sprite.Paint(48, 48, static (x, y) =>
        Color.White.WithAlpha(Inside(x, y, 0f) * (1f - Inside(x, y, 2.4f))), new Vector4(12f), "ButtonRing");

    /// <summary>Pressed and set-back buttons lie flush with their panel.</summary>
    public static bool Flush(ButtonLook look, bool down) => down || look is ButtonLook.Recessed or ButtonLook.Disabled;

    public static Sprite For(ButtonLook look, bool down) => Flush(look, down)
        ? _flat ??= Sprite.Paint(48, 48, static (x, y) => Plate(x, y, 0.9f, 0.96f, 0.72f), new Vector4(12f), "ButtonFlat")
        : _raised ??= Sprite.Paint(48, 48, static (x, y) => Plate(x, y, 1f, 0.8f, 1.35f), new Vector4(12f), "ButtonRaised");

    public static Color TintFor(ButtonLook look, bool down)
    {
        var tint = look switch
        {
            ButtonLook.Primary => AmberTint,
            ButtonLook.Danger => RedTint,
            ButtonLook.Owned => GreenTint,
            ButtonLook.Recessed => WellTint,
            ButtonLook.Disabled => DisabledTint,
            _ => CharcoalTint,
        };
        return down ? tint.Times(0.85f) : tint;
    }

    public static Color InkFor(ButtonLook look) => look switch
    {
        ButtonLook.Primary => DarkInk,
        ButtonLook.Recessed => OffInk,
        ButtonLook.Disabled => DisabledInk,
        _ => UiKit.Ink,
    };

    /// <summary>Units by which the label stands higher than in the middle of the plate.</summary>
    public static float Lift(ButtonLook look, bool down) => Flush(look, down) ? -0.8f : 1.6f;

    public static void Paint(UiImage image, ButtonLook look, bool down, float alpha)
    {
        image.Sprite = For(look, down);
        image.Mode = UiImageMode.Sliced;
        image.Density = 1.5f;
        var tint = TintFor(look, down);
        image.Color = tint.WithAlpha(tint.A * alpha);
    }

    private static Color Plate(float x, float y, float top, float bottom, float edge)
    {
        var light = Maths.Lerp(bottom, top, y) * 0.86f;
        var rim = 1f - Inside(x, y, 1.6f);
        // The upper edge catches light, the lower one lies in shade.
        light *= Maths.Lerp(1f, Maths.Lerp(0.62f, edge, Maths.Rise(0.25f, 0.75f, y)), rim);
        return new Color(light, light, light, Inside(x, y, 0f));
    }

    /// <summary>1 inside of the plate, and less on its round rim, which is a pixel wide.</summary>
    private static float Inside(float x, float y, float inset)
    {
        var from = new Vector2(MathF.Abs(x - 0.5f), MathF.Abs(y - 0.5f)) * 48f;
        var beyond = Vector2.Max(from - new Vector2(24f - Corner), Vector2.Zero);
        return Maths.Clamp01(Corner - inset - beyond.Length() + 0.5f);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _raised = _flat = _ring = null;
}
