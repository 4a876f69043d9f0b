namespace Quellor.Engine;

/// <summary>
/// The rectangle of a canvas element. Anchors are parts of the parent's rectangle, 0 at its left and bottom; the size is what is added
/// to the stretch between them. Reading a size or a place is always right, also just after a change.
/// </summary>
public sealed class UiRect : Component
{
    private Vector2 _anchorMin = new(0.5f, 0.5f);
    private Vector2 _anchorMax = new(0.5f, 0.5f);
    private Vector2 _pivot = new(0.5f, 0.5f);
    private Vector2 _position;
    private Vector2 _sizeDelta = new(100f, 100f);
    private Vector2 _scale = Vector2.One;
    private float _rotation;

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

    public Vector2 Size
    {
        get
        {
            Settle();
            return MeasuredSize;
        }
    }

    public float Width => Size.X;

    public float Height => Size.Y;

    /// <summary>From this element's space, whose origin is its lower left corner, to canvas units.</summary>
    public Matrix3x2 ToCanvas
    {
        get
        {
            Settle();
            return Matrix;
        }
    }

    [Live]
    public Canvas? Canvas => Object.GetInParents<Canvas>()?.Root;

    internal Vector2 MeasuredSize { get; private set; }

    internal Matrix3x2 Matrix { get; private set; } = Matrix3x2.Identity;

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
    public Vector2 FromScreen(Vector2 pixels)
    {
        var canvas = Canvas;
        if (!canvas.Exists() || !Matrix3x2.Invert(ToCanvas, out var inverse)) return Vector2.Zero;
        return Vector2.Transform(pixels / canvas.ScaleFactor, inverse);
    }

    /// <summary>A point of this element's space in pixels of the window.</summary>
    public Vector2 ToScreen(Vector2 local) => Canvas is { } canvas ? Vector2.Transform(local, ToCanvas) * canvas.ScaleFactor : Vector2.Zero;

    public bool Contains(Vector2 pixels)
    {
        var local = FromScreen(pixels);
        return local.X >= 0f && local.Y >= 0f && local.X < MeasuredSize.X && local.Y < MeasuredSize.Y;
    }

    /// <summary>The upright rectangle around this element, in canvas units.</summary>
    public Rect CanvasBounds()
    {
        Settle();
        return BoundsOf(Matrix, MeasuredSize);
    }

    protected override void OnEnabled() => Moved();

    protected override void OnDisabled() => Moved();

    internal void Measure(Vector2 parentSize, in Matrix3x2 parent)
    {
        MeasuredSize = _sizeDelta + (_anchorMax - _anchorMin) * parentSize;
        var at = (_anchorMin + (_anchorMax - _anchorMin) * _pivot) * parentSize + _position;
        if (_rotation == 0f && _scale == Vector2.One)
            Matrix = Matrix3x2.CreateTranslation(at - _pivot * MeasuredSize) * parent;
        else
            Matrix = Matrix3x2.CreateTranslation(-_pivot * MeasuredSize) * Matrix3x2.CreateScale(_scale)
                * Matrix3x2.CreateRotation(_rotation * Maths.DegreesToRadians) * Matrix3x2.CreateTranslation(at) * parent;
    }

    internal void Fill(Vector2 size)
    {
        MeasuredSize = size;
        Matrix = Matrix3x2.Identity;
    }

    internal static Rect BoundsOf(in Matrix3x2 matrix, Vector2 size)
    {
        var a = Vector2.Transform(Vector2.Zero, matrix);
        var b = Vector2.Transform(new Vector2(size.X, 0f), matrix);
        var c = Vector2.Transform(size, matrix);
        var d = Vector2.Transform(new Vector2(0f, size.Y), matrix);
        var low = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var high = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        return new Rect(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        Position = min + (max - min) * _pivot;
    }

    private void Settle() => Canvas?.Settle();

    private void Moved() => Engine.Canvas.NoteLayout(Object);
}
