namespace Quellor.Engine;

/// <summary>Something visible on a canvas element.</summary>
public abstract class UiGraphic : Component
{
    private Color _color = Color.White;
    [Live]
    private UiRect? _rect;

    public Color Color
    {
        get => _color;
        set { if (_color != value) { _color = value; Redraw(); } }
    }

    /// <summary>Stops the pointer.</summary>
    public bool IsTarget { get; set; } = true;

    public UiRect Rect => _rect ??= Object.GetOrAdd<UiRect>();

    protected override void OnCreated() => _rect ??= Object.GetOrAdd<UiRect>();

    protected override void OnEnabled() => Redraw();

    protected override void OnDisabled() => Redraw();

    /// <summary>Call when the look has changed but not the size.</summary>
    protected void Redraw()
    {
        if (Object is not null) Canvas.NoteLook(Object);
    }

    /// <summary>Adds triangles; the element's lower left corner is the origin.</summary>
    protected internal abstract void Paint(UiPainter painter, Vector2 size);
}

/// <summary>Fades and locks a whole subtree.</summary>
public sealed class CanvasGroup : Component
{
    private float _alpha = 1f;

    public float Alpha
    {
        get => _alpha;
        set { if (_alpha != value) { _alpha = value; Canvas.NoteLook(Object); } }
    }

    /// <summary>False: nothing below can be used.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>False: the pointer passes through everything below.</summary>
    public bool BlocksPointer { get; set; } = true;

    public bool IgnoreParents { get; set; }
}

/// <summary>Cuts off what hangs below at the edge of this element, for the eye and for the pointer.</summary>
public sealed class UiMask : Component
{
    /// <summary>Units that may stick out.</summary>
    public float Margin { get; set; }

    protected override void OnEnabled() => Canvas.NoteLook(Object);

    protected override void OnDisabled() => Canvas.NoteLook(Object);
}
