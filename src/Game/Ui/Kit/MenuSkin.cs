/*
 * Makes the decoration of menu panels: painted fade sprites, frames, corner brackets and labels
 * that shrink to fit. It keeps no state of its own. Frames and brackets are children of the panel
 * with Floats set, built from plain images anchored to its edges and corners, so they follow its
 * size.
 */
namespace Quellor;

/// <summary>Thin lines, corner brackets and fades: the finish of menu panels.</summary>
public static class MenuSkin
{
    public static Sprite FadeDown => UiKit.Paint("FadeDown", 1, 128, static (_, y) => Maths.Rise(0f, 1f, y));

    /// <summary>Full at one side and gone at the other.</summary>
    public static Sprite SweepSprite(bool right) => right
        ? UiKit.Paint("SweepRight", 128, 1, static (x, _) => MathF.Pow(x, 1.6f))
        : UiKit.Paint("SweepLeft", 128, 1, static (x, _) => MathF.Pow(1f - x, 1.6f));

    public static UiRect Outline(UiRect panel, Color color, float thickness)
    {
        var outline = UiKit.Stretch("Outline", panel);
        outline.Floats = true;
        Line(new Vector2(0f, 1f), Vector2.One, new Vector2(0f, thickness));
        Line(Vector2.Zero, new Vector2(1f, 0f), new Vector2(0f, thickness));
        Line(Vector2.Zero, new Vector2(0f, 1f), new Vector2(thickness, 0f));
        Line(new Vector2(1f, 0f), Vector2.One, new Vector2(thickness, 0f));
        return outline;

        void Line(Vector2 from, Vector2 to, Vector2 size)
        {
            // Anchor and pivot both start at from, so the thickness grows into the panel. Moving
            // AnchorMax to the other end then stretches the line, which is why size is zero along
            // its length.
            var line = UiKit.Image("L", outline, from, from, Vector2.Zero, size, color);
            (line.Rect.AnchorMax, line.Rect.SizeDelta) = (to, size);
        }
    }

    /// <param name="inset">Units inside the panel's edge; negative ones stand outside.</param>
    public static UiRect Brackets(UiRect panel, Color color, float length, float thickness, float inset)
    {
        var brackets = panel.AddChild("Brackets").Stretch(inset, inset, inset, inset);
        brackets.Floats = true;
        for (var i = 0; i < 4; i++)
        {
            // Walks the corners: i = 0 gives (0, 0), 1 gives (1, 0), 2 gives (0, 1) and 3 gives
            // (1, 1). Used as pivot too, it makes both bars run inwards.
            var corner = new Vector2(i % 2, i / 2);
            UiKit.Image($"H{i}", brackets, corner, corner, Vector2.Zero, new Vector2(length, thickness), color);
            UiKit.Image($"V{i}", brackets, corner, corner, Vector2.Zero, new Vector2(thickness, length), color);
        }

        return brackets;
    }

    /// <summary>Keeps a label on one line by shrinking it.</summary>
    public static void OneLine(UiText text, float smallest = 0.6f)
    {
        (text.MaxFontSize, text.MinFontSize) = (text.FontSize, Maths.Round(text.FontSize * smallest));
        (text.BestFit, text.Wrap) = (true, false);
    }
}
