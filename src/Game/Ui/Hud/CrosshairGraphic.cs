namespace Quellor;

/// <summary>Four ticks around an open centre, and a dot for those who want one; exact to the pixel.</summary>
public sealed class CrosshairGraphic : UiGraphic
{
    private CrosshairLayout _layout;

    /// <summary>Of the line around every part, which keeps it visible on a bright sky.</summary>
    public Color OutlineColor
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Redraw();
        }
    }

    public static CrosshairGraphic Create(UiRect parent)
    {
        var made = UiKit.Rect("Shape", parent, new(0.5f), new(0.5f), Vector2.Zero, new(8f)).Object.Add<CrosshairGraphic>();
        (made.IsTarget, made.Color) = (false, UiKit.Ink);
        return made;
    }

    public void SetLayout(CrosshairLayout layout)
    {
        if (_layout.Same(layout)) return;
        _layout = layout;
        Redraw();
    }

    protected override Rect Reach(Vector2 size) => new Rect(0f, 0f, size.X, size.Y).Grown(_layout.gap + _layout.tickLen + 4f);

    protected override void Paint(UiPainter painter, Vector2 size)
    {
        if (_layout.tickLen <= 0f) return;
        var pixel = 1f / painter.PixelsPerUnit;
        var outline = OutlineColor.WithAlpha(OutlineColor.A * Color.A);
        Parts(painter, size * 0.5f, pixel, Math.Max(pixel, MathF.Round(_layout.tickThick * 0.6f / pixel) * pixel), outline);
        Parts(painter, size * 0.5f, pixel, 0f, Color);
    }

    private void Parts(UiPainter painter, Vector2 middle, float pixel, float grown, Color colour)
    {
        float thick = Math.Max(pixel, Snap(_layout.tickThick)), length = Math.Max(pixel, Snap(_layout.tickLen)), gap = Snap(_layout.gap);
        var side = Snap(-thick * 0.5f);
        Part(side, gap, thick, length);
        Part(side, -gap - length, thick, length);
        Part(gap, side, length, thick);
        Part(-gap - length, side, length, thick);
        if (_layout.dot > 0f) Part(side, side, thick, thick);

        float Snap(float units) => MathF.Round(units / pixel) * pixel;

        void Part(float x, float y, float width, float height) => painter.Fill(new Rect(middle.X + x, middle.Y + y, width, height).Grown(grown), colour);
    }
}

/// <summary>Lengths in canvas units.</summary>
/// <param name="gap">From the centre to the inner end of each tick.</param>
/// <param name="dot">Width of the dot in the middle, or 0.</param>
public readonly record struct CrosshairLayout(float gap, float tickLen, float tickThick, float dot)
{
    /// <summary>Nobody could see a difference.</summary>
    public bool Same(CrosshairLayout other) =>
        Near(gap, other.gap) && Near(tickLen, other.tickLen) && Near(tickThick, other.tickThick) && Near(dot, other.dot);

    private static bool Near(float a, float b) => Math.Abs(a - b) < 0.01f;
}
