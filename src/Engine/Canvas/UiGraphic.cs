namespace Quellor.Engine;

/// <summary>Something visible on a canvas element. Subclasses paint; the result is kept until size or look change.</summary>
public abstract class UiGraphic : Component
{
    /// <summary>How much a moving thing may grow or shrink before it is painted anew; at rest it is always painted for its exact size.</summary>
    private const float MostStretch = 1.25f, MostShrink = 0.6f;

    private Color _color = Color.White;
    private bool _isTarget = true;
    private bool _stale = true;
    private bool _shown;
    private bool _paintedMoving;
    private bool _paintedTurned;
    private Vector2 _paintedSize;
    private float _paintedScale;
    private int _paintedRestarts;
    private Matrix3x2 _lastMatrix;

    public Color Color
    {
        get => _color;
        set { if (_color != value) { _color = value; Redraw(); } }
    }

    /// <summary>Stops the pointer, also where it is transparent.</summary>
    public bool IsTarget
    {
        get => _isTarget;
        set { if (_isTarget != value) { _isTarget = value; Rect?.NoteLook(); } }
    }

    [Live]
    public UiRect Rect { get; private set; } = null!;

    internal QuadList Quads { get; } = new();

    /// <summary>Around everything painted, in the element's own space.</summary>
    internal Rect Bounds { get; private set; }

    /// <summary>Drawn on whole pixels while it stands still.</summary>
    internal virtual bool SnapsToPixels => false;

    /// <summary>Obeys <see cref="UiPainter.Spread"/>.</summary>
    internal virtual bool CanSpread => false;

    /// <summary>Call when the look has changed.</summary>
    protected internal void Redraw()
    {
        _stale = true;
        Rect?.NoteLook();
    }

    /// <summary>Paints the element; its lower left corner is the origin.</summary>
    protected internal abstract void Paint(UiPainter painter, Vector2 size);

    /// <summary>The largest area that it may paint. What lies outside of a mask isn't even painted.</summary>
    protected internal virtual Rect Reach(Vector2 size) => new Rect(0f, 0f, size.X, size.Y).Grown(ShadeReach);

    protected override void OnEnabled() => Rect.NoteLook();

    protected override void OnDisabled()
    {
        _shown = false;
        Rect.NoteLook();
    }

    /// <summary>How far shadows and outlines stick out.</summary>
    private protected float ShadeReach
    {
        get
        {
            var reach = 0f;
            foreach (var shade in Rect.Shades) reach = Math.Max(reach, shade.Reach);
            return reach;
        }
    }

    private protected override void Attached()
    {
        Rect = Object.GetOrAdd<UiRect>();
        Rect.Add(this);
    }

    /// <summary>Paints if anything has changed. Returns whether it stands still.</summary>
    internal bool Repaint(UiPainter painter, Vector2 size, in Matrix3x2 matrix, float pixelsPerUnit)
    {
        var still = !_shown || matrix == _lastMatrix;
        _shown = true;
        _lastMatrix = matrix;
        var scale = matrix.Scale() * pixelsPerUnit;
        if (scale <= 0f) return true;
        var stretch = scale / _paintedScale;
        var fits = still ? !_paintedMoving && MathF.Abs(stretch - 1f) < 1e-4f : stretch is > MostShrink and < MostStretch;
        var turned = !matrix.IsUpright();
        if (!_stale && fits && turned == _paintedTurned && size == _paintedSize && _paintedRestarts == CanvasAtlas.Restarts) return still;
        _stale = false;
        (_paintedSize, _paintedScale, _paintedMoving, _paintedTurned) = (size, scale, !still, turned);
        _paintedRestarts = CanvasAtlas.Restarts;
        painter.Begin(Quads, scale, !still, turned);
        try
        {
            foreach (var shade in Rect.Shades) shade.Paint(painter, this, size);
            painter.Paint(null, Vector2.Zero, 0f);
            Paint(painter, size);
        }
        catch (Exception fault)
        {
            // One broken graphic doesn't take the screen with it, and isn't painted again before it changes.
            Log.Error($"[{GetType().Name}] \"{Object.Name}\" can't be painted: {fault}");
        }

        Bounds = Quads.Bounds();
        return still;
    }
}
