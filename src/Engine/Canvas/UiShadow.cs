namespace Quellor.Engine;

/// <summary>Draws an element's own graphics once more behind them, in another colour. Several of them add up.</summary>
public abstract class UiShade : Component
{
    private Color _color;

    private protected UiShade(Color color) => _color = color;

    /// <summary>Fades with what throws it.</summary>
    public Color Color
    {
        get => _color;
        set { if (_color != value) { _color = value; Redraw(); } }
    }

    internal abstract float Reach { get; }

    internal abstract void Paint(UiPainter painter, UiGraphic graphic, Vector2 size);

    protected override void OnEnabled() => Redraw();

    protected override void OnDisabled() => Redraw();

    private protected override void Attached() => Object.GetOrAdd<UiRect>().Add(this);

    private protected void Redraw()
    {
        if (Object is null) return;
        foreach (var graphic in Object.Get<UiRect>()!.Graphics) graphic.Redraw();
    }
}

/// <summary>A hard shadow aside of an element's graphics.</summary>
public sealed class UiShadow() : UiShade(new Color(0f, 0f, 0f, 0.6f))
{
    private Vector2 _offset = new(1.5f, -1.5f);

    /// <summary>Units, right and up.</summary>
    public Vector2 Offset
    {
        get => _offset;
        set { if (_offset != value) { _offset = value; Redraw(); } }
    }

    internal override float Reach => Math.Max(MathF.Abs(_offset.X), MathF.Abs(_offset.Y));

    internal override void Paint(UiPainter painter, UiGraphic graphic, Vector2 size)
    {
        if (!Enabled || Destroyed) return;
        painter.Paint(Color, _offset, 0f);
        graphic.Paint(painter, size);
    }
}

/// <summary>A line around the shapes of an element's graphics.</summary>
public sealed class UiOutline() : UiShade(new Color(0f, 0f, 0f, 0.5f))
{
    private float _width = 1f;

    /// <summary>Units.</summary>
    public float Width
    {
        get => _width;
        set { if (_width != value) { _width = value; Redraw(); } }
    }

    internal override float Reach => _width;

    internal override void Paint(UiPainter painter, UiGraphic graphic, Vector2 size)
    {
        if (!Enabled || Destroyed || _width <= 0f) return;
        // Letters have wider ones of their own; anything else is drawn all around.
        var copies = graphic.CanSpread ? 1 : 8;
        for (var i = 0; i < copies; i++)
        {
            var offset = copies == 1 ? Vector2.Zero : new Vector2(MathF.Cos(i * MathF.Tau / copies), MathF.Sin(i * MathF.Tau / copies)) * _width;
            painter.Paint(Color, offset, copies == 1 ? _width : 0f);
            graphic.Paint(painter, size);
        }
    }
}
