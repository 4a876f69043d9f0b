namespace Quellor.Engine;

/// <summary>
/// The place of a canvas element. Anchors are shares of the parent's rectangle, 0 at its left and bottom, 1 at its right and top; the size is
/// what is added to the distance between them. Sizes and places can be read at any time and are right, also just after a change.
/// An element's own space begins at its lower left corner; y grows upwards.
/// </summary>
public sealed class UiRect : Component, IHierarchyMirror
{
    private Vector2 _anchorMin = new(0.5f, 0.5f);
    private Vector2 _anchorMax = new(0.5f, 0.5f);
    private Vector2 _pivot = new(0.5f, 0.5f);
    private Vector2 _position;
    private Vector2 _sizeDelta = new(100f, 100f);
    private Vector2 _scale = Vector2.One;
    private float _rotation;
    private float _grow;
    private bool _floats;

    private bool _stale = true;
    private Vector2 _size;
    private Matrix3x2 _matrix = Matrix3x2.Identity;

    [Live]
    private Canvas? _canvas;
    private bool _canvasKnown;

    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set { if (_anchorMin != value) { _anchorMin = value; Moved(); } }
    }

    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set { if (_anchorMax != value) { _anchorMax = value; Moved(); } }
    }

    /// <summary>The point, in shares of its own size, that is placed, turned and scaled about.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set { if (_pivot != value) { _pivot = value; Moved(); } }
    }

    /// <summary>Of the pivot, from its place between the anchors.</summary>
    public Vector2 Position
    {
        get => _position;
        set { if (_position != value) { _position = value; Moved(); } }
    }

    /// <summary>What is added to the distance between the anchors; the size itself when they lie on one point.</summary>
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set { if (_sizeDelta != value) { _sizeDelta = value; Moved(); } }
    }

    /// <summary>Negative ones mirror, 0 hides.</summary>
    public Vector2 Scale
    {
        get => _scale;
        set { if (_scale != value) { _scale = value; Moved(); } }
    }

    /// <summary>Degrees, anticlockwise.</summary>
    public float Rotation
    {
        get => _rotation;
        set { if (_rotation != value) { _rotation = value; Moved(); } }
    }

    /// <summary>Its share of the room that a <see cref="UiStack"/> has left; 0 keeps its own length.</summary>
    public float Grow
    {
        get => _grow;
        set { if (_grow != value) { _grow = value; Moved(); } }
    }

    /// <summary>A <see cref="UiStack"/> leaves it where it was put: frames, marks and whatever lies behind the others.</summary>
    public bool Floats
    {
        get => _floats;
        set { if (_floats != value) { _floats = value; Moved(); } }
    }

    /// <summary>From the lower anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => _position - _sizeDelta * _pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>From the upper anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => _position + _sizeDelta * (Vector2.One - _pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>As laid out, in its own units.</summary>
    public Vector2 Size
    {
        get
        {
            Settle();
            return _size;
        }
    }

    public float Width => Size.X;

    public float Height => Size.Y;

    /// <summary>From this element's space to units of the outermost canvas.</summary>
    public Matrix3x2 ToCanvas
    {
        get
        {
            Settle();
            return _matrix;
        }
    }

    /// <summary>After the size has changed, when that is noticed: at the latest just before the canvas is drawn.</summary>
    public event Action? Resized;

    /// <summary>The element above, or null.</summary>
    [Live]
    public UiRect? Parent => Object.Transform.Parent?.Mirror as UiRect;

    /// <summary>The nearest canvas, on this element or above; null when there is none yet.</summary>
    [Live]
    public Canvas? Canvas
    {
        get
        {
            if (_canvasKnown) return _canvas;
            _canvasKnown = true;
            return _canvas = OwnCanvas ?? Parent?.Canvas;
        }
    }

    // What this element carries, so that nobody has to search for it. Some of it may have been destroyed.
    internal UiGraphic[] Graphics { get; private set; } = [];

    internal UiShade[] Shades { get; private set; } = [];

    [Live]
    internal Canvas? OwnCanvas { get; private set; }

    [Live]
    internal CanvasGroup? Group { get; set; }

    [Live]
    internal UiMask? Mask { get; set; }

    [Live]
    internal UiStack? Stack { get; set; }

    [Live]
    internal UiAspect? Aspect { get; set; }

    /// <summary>As of the last <see cref="Settle"/>.</summary>
    internal Vector2 MeasuredSize => _size;

    /// <summary>As of the last <see cref="Settle"/>.</summary>
    internal ref readonly Matrix3x2 Matrix => ref _matrix;

    /// <summary>Makes an element below this one.</summary>
    public UiRect AddChild(string name) => new SceneObject(name, Transform) { Layer = Object.Layer }.Add<UiRect>();

    /// <summary>Makes an element below this one that carries a component.</summary>
    public T AddChild<T>(string name) where T : Component, new() => AddChild(name).Object.Add<T>();

    /// <summary>Sets both anchors, the pivot, position and size in one go.</summary>
    public UiRect Place(Vector2 anchor, Vector2 pivot, Vector2 position, Vector2 size)
    {
        AnchorMin = AnchorMax = anchor;
        Pivot = pivot;
        Position = position;
        SizeDelta = size;
        return this;
    }

    /// <summary>Fills the parent, less these margins.</summary>
    public UiRect Stretch(float left = 0f, float bottom = 0f, float right = 0f, float top = 0f)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        SetOffsets(new Vector2(left, bottom), new Vector2(-right, -top));
        return this;
    }

    /// <summary>A point of the window, in pixels, in this element's space.</summary>
    public Vector2 FromScreen(Vector2 pixels) =>
        Canvas is { } canvas && Matrix3x2.Invert(ToCanvas, out var inverse) ? Vector2.Transform(pixels / canvas.ScaleFactor, inverse) : Vector2.Zero;

    /// <summary>A point of this element's space in pixels of the window.</summary>
    public Vector2 ToScreen(Vector2 local) => Vector2.Transform(local, ToCanvas) * (Canvas?.ScaleFactor ?? 1f);

    /// <summary>A point of another element's space, on the same canvas, in this one's.</summary>
    public Vector2 From(UiRect other, Vector2 point) =>
        Matrix3x2.Invert(ToCanvas, out var inverse) ? Vector2.Transform(Vector2.Transform(point, other.ToCanvas), inverse) : Vector2.Zero;

    /// <summary>Whether a point of the window lies on this element.</summary>
    /// <param name="pixels">The point.</param>
    /// <param name="beyond">Units by which it may miss.</param>
    public bool Contains(Vector2 pixels, float beyond = 0f) =>
        Canvas is { } canvas && Matrix3x2.Invert(ToCanvas, out var inverse)
        && new Rect(0f, 0f, _size.X, _size.Y).Grown(beyond).Contains(Vector2.Transform(pixels / canvas.ScaleFactor, inverse));

    /// <summary>The upright rectangle around this element, in canvas units.</summary>
    public Rect CanvasBounds() => new Rect(0f, 0f, Width, Height).Moved(_matrix);

    /// <summary>Something about this element looks different now, if it can be seen at all.</summary>
    internal void NoteLook()
    {
        if (Object.Active) Canvas?.NoteChange();
    }

    /// <summary>The space that it lies in may have another size now.</summary>
    internal void NoteShape() => Moved();

    /// <summary>What it contains asks for another size now, which matters where elements are stacked.</summary>
    internal void NoteContent()
    {
        if (Parent?.Stack is { Running: true }) Moved();
    }

    /// <summary>Works out size and place, if anything about them may have changed.</summary>
    internal void Settle()
    {
        if (!_stale) return;
        var parent = Parent;
        parent?.Settle();
        _stale = false;
        var before = _size;
        if (parent is null) (_size, _matrix) = (OwnCanvas?.Size ?? _sizeDelta, Matrix3x2.Identity);
        else Measure(parent._size, parent._matrix);
        if (Stack is { Running: true } stack) stack.Arrange(_size);
        if (_size != before) Event.Raise(Resized, nameof(Resized));
    }

    /// <summary>Takes the place that a stack gives it, from the stack's upper left corner.</summary>
    internal void SetByStack(Vector2 position, Vector2 size)
    {
        _anchorMin = _anchorMax = new Vector2(0f, 1f);
        _position = position + size * _pivot - new Vector2(0f, size.Y);
        _sizeDelta = size;
    }

    internal void Add(UiGraphic graphic) => Graphics = [.. Graphics, graphic];

    internal void Add(UiShade shade) => Shades = [.. Shades, shade];

    internal void SetCanvas(Canvas? canvas)
    {
        NoteLook();
        OwnCanvas = canvas;
        ForgetCanvas();
        Moved();
    }

    void IHierarchyMirror.ParentChanged()
    {
        ForgetCanvas();
        JoinCanvas();
        Moved();
    }

    void IHierarchyMirror.ChildrenChanged()
    {
        if (Stack is { Running: true }) Moved();
        else NoteLook();
    }

    protected override void OnEnabled() => Moved();

    protected override void OnDisabled()
    {
        Moved();
        Canvas?.NoteChange();
    }

    private protected override void Attached()
    {
        Object.Transform.Mirror = this;
        JoinCanvas();
        Moved();
    }

    /// <summary>A plain object between this element and a canvas becomes an element that fills its parent.</summary>
    private void JoinCanvas()
    {
        if (Object.Transform.Parent is { Mirror: null } parent && parent.Object.GetInParents<UiRect>() is not null) parent.Object.Add<UiRect>().Stretch();
    }

    private void Measure(Vector2 space, in Matrix3x2 parent)
    {
        if (Aspect is { Running: true } aspect)
        {
            _anchorMin = _anchorMax = _pivot = new Vector2(0.5f);
            _position = Vector2.Zero;
            _sizeDelta = aspect.SizeIn(space);
        }

        var stretch = (_anchorMax - _anchorMin) * space;
        _size = Vector2.Max(_sizeDelta + stretch, Vector2.Zero);
        if (_grow <= 0f && Stack is { Running: true, FitSelf: true } stack)
        {
            _size = stack.Fit(_size);
            _sizeDelta = _size - stretch;
        }

        var at = (_anchorMin + (_anchorMax - _anchorMin) * _pivot) * space + _position;
        if (_rotation == 0f && _scale == Vector2.One)
            _matrix = Matrix3x2.CreateTranslation(at - _pivot * _size) * parent;
        else
            _matrix = Matrix3x2.CreateTranslation(-_pivot * _size) * Matrix3x2.CreateScale(_scale)
                * Matrix3x2.CreateRotation(_rotation * Maths.DegreesToRadians) * Matrix3x2.CreateTranslation(at) * parent;
    }

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        Position = min + (max - min) * _pivot;
    }

    /// <summary>What stands in a stack moves with it.</summary>
    private void Moved()
    {
        if (Object is null) return;
        if (Parent is { Stack.Running: true } parent) parent.Moved();
        else Invalidate();
        NoteLook();
    }

    /// <summary>A stale element has stale children only, so the walk ends at the first stale one.</summary>
    private void Invalidate()
    {
        if (_stale) return;
        _stale = true;
        OwnCanvas?.NoteMoved();
        foreach (var child in Object.Transform.Children)
            if (child.Mirror is UiRect rect) rect.Invalidate();
    }

    /// <summary>Whoever doesn't know its canvas has only children that don't know theirs.</summary>
    private void ForgetCanvas()
    {
        if (!_canvasKnown) return;
        _canvasKnown = false;
        foreach (var child in Object.Transform.Children)
            if (child.Mirror is UiRect rect) rect.ForgetCanvas();
    }
}
