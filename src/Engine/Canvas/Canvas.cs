namespace Quellor.Engine;

/// <summary>
/// A flat picture: over the window, in a camera's picture, in a texture or in the world. Its unit is a pixel of a screen of the reference height.
/// It is put together again only when something on it has changed. Switched off, it hides everything below it, which stays active.
/// A canvas below another one is a part of that; with an <see cref="Order"/> it is a layer of its own, in the same place.
/// </summary>
public sealed partial class Canvas : Component
{
    private readonly CanvasBatch _batch = new();
    private bool _stale = true;
    private int _aboveRebuilds;
    private Inherited _inherited;

    /// <summary>Higher ones lie on top, also as far as the pointer is concerned. Null on a canvas below another one draws it with that.</summary>
    public int? Order { get; set => Set(ref field, value); }

    /// <summary>Units from bottom to top of the screen; 0 makes every pixel a unit.</summary>
    public float ReferenceHeight { get; set => Set(ref field, value); } = 1080f;

    /// <summary>Units from left to right at least: on narrower screens all units are smaller, so that nothing is cut off.</summary>
    public float LeastWidth { get; set => Set(ref field, value); }

    /// <summary>Draws into this texture instead of the window.</summary>
    public RenderTarget? Target { get; set => Set(ref field, value); }

    /// <summary>Behind everything when drawn into a texture.</summary>
    public Color Background { get; set; } = Color.Clear;

    /// <summary>Draws into the picture of this camera, as soon as that is finished and below all canvases without a camera.</summary>
    public Camera? Camera { get; set => Set(ref field, value); }

    /// <summary>
    /// Nothing on it has fine edges. A layer over the window is then painted into the world's picture, below all other canvases: where that
    /// is smaller than the window, a sheet over all of it costs that much less.
    /// </summary>
    public bool Soft { get; set; }

    /// <summary>Pixels a unit.</summary>
    public float ScaleFactor =>
        Root is not { InWorld: false } root ? Root._worldSharpness
        : root.ReferenceHeight > 0f ? Math.Min(root.PixelSize.Y / root.ReferenceHeight, root.PixelSize.X / Math.Max(root.LeastWidth, 0.001f))
        : 1f;

    /// <summary>In units.</summary>
    public Vector2 Size => Root is { InWorld: false } root ? root.PixelSize / ScaleFactor : Root.Rect.SizeDelta;

    [Live]
    public UiRect Rect { get; private set; } = null!;

    /// <summary>The outermost canvas, which may be this one.</summary>
    [Live]
    public Canvas Root => Rect.Parent?.Canvas?.Root ?? this;

    /// <summary>How often it was put together; for measuring.</summary>
    public int Rebuilds { get; private set; }

    /// <summary>Who can be pointed at, from back to front, and what masks leave of them.</summary>
    internal List<(UiGraphic Graphic, ClipArea? Clip)> Targets { get; } = [];

    /// <summary>It has a picture of its own.</summary>
    internal bool IsLayer => Root is var root && (ReferenceEquals(root, this) || (Order is not null && !root.InWorld));

    /// <summary>It is painted with the world, see <see cref="Soft"/>.</summary>
    internal bool IsSoftLayer => Soft && IsLayer && Root is { InWorld: false, Camera: null } root && !root.Target.Exists();

    /// <summary>The canvas into whose picture this one is drawn.</summary>
    [Live]
    private Canvas Layer => IsLayer ? this : Rect.Parent!.Canvas!.Layer;

    internal CanvasBatch Batch
    {
        get
        {
            Compose();
            return _batch;
        }
    }

    private Vector2 PixelSize =>
        Target.Exists() ? new Vector2(Target.Width, Target.Height)
        : Camera.Exists() && Camera.Target.Exists() ? new Vector2(Camera.Target.Width, Camera.Target.Height)
        : new Vector2(Screen.Width, Screen.Height);

    /// <summary>An object with a canvas, ready to be filled.</summary>
    public static Canvas Create(string name, int order, float referenceHeight = 1080f, Transform? parent = null)
    {
        var made = new SceneObject(name, parent) { Layer = Layers.Interface };
        return made.Add<Canvas>(canvas => (canvas.Order, canvas.ReferenceHeight) = (order, referenceHeight));
    }

    /// <summary>Something that is drawn here looks different now.</summary>
    internal void NoteChange()
    {
        _stale = true;
        if (!IsLayer) Rect.Parent?.NoteLook();
    }

    /// <summary>Something that it lies in has moved.</summary>
    internal void NoteMoved() => _stale = true;

    /// <summary>The topmost element at a point of the window that stops the pointer, or null.</summary>
    internal SceneObject? Hit(Vector2 pixels)
    {
        var root = Root;
        if (root.InWorld || root.Target.Exists() || (root.Camera.Live() is { } camera && (!camera.Running || camera.Target.Exists()))) return null;
        Compose();
        var point = pixels / ScaleFactor;
        for (var i = Targets.Count - 1; i >= 0; i--)
        {
            var (graphic, clip) = Targets[i];
            if (graphic.Destroyed || (clip is not null && !clip.Contains(point)) || !Matrix3x2.Invert(graphic.Rect.Matrix, out var inverse)) continue;
            var size = graphic.Rect.MeasuredSize;
            if (new Rect(0f, 0f, size.X, size.Y).Contains(Vector2.Transform(point, inverse))) return graphic.Object;
        }

        return null;
    }

    /// <summary>Whether a canvas below this one is drawn with it, now.</summary>
    internal static bool Takes(Canvas nested) => nested is { Enabled: true, Destroyed: false, IsLayer: false };

    protected override void OnEnabled()
    {
        Add(this);
        NoteShape();
    }

    protected override void OnDisabled()
    {
        Remove(this);
        NoteShape();
    }

    protected override void OnDestroyed() => Rect.SetCanvas(null);

    private protected override void Attached()
    {
        Rect = Object.GetOrAdd<UiRect>();
        Rect.SetCanvas(this);
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        NoteShape();
    }

    /// <summary>Its size, or its place among the others, may have changed.</summary>
    private void NoteShape()
    {
        if (Object is null) return;
        Resort();
        Rect.NoteShape();
        Rect.Parent?.NoteLook();
    }

    private void Compose()
    {
        if (Rect.Parent?.Canvas?.Layer is { } above)
        {
            // A layer on another canvas fades and is cut with what is above it.
            above.Compose();
            if (above.Rebuilds != _aboveRebuilds)
            {
                var now = InheritedFrom(Rect.Parent);
                // A mask may have moved, or gone. Where the layer itself has moved, it was told.
                _stale |= now.Clip is not null || _inherited.Clip is not null || now.Alpha != _inherited.Alpha || now.Reachable != _inherited.Reachable;
                _aboveRebuilds = above.Rebuilds;
            }
        }

        if (!_stale) return;
        _stale = false;
        Rebuilds++;
        Targets.Clear();
        _batch.Begin(Size);
        _inherited = InheritedFrom(Rect.Parent);
        Composer.Compose(this, _batch.Quads, _inherited);
        if (Composer.Unsettled) NoteMoving(this);
    }

    private static Inherited InheritedFrom(UiRect? element)
    {
        if (element is null) return Inherited.Nothing;
        var from = InheritedFrom(element.Parent);
        if (element.OwnCanvas is { Enabled: false }) from.Alpha = 0f;
        if (element.Group is { Enabled: true } group) from = from.Under(group);
        element.Settle();
        if (element.Mask is { Enabled: true } mask) from.Clip = mask.AreaWithin(from.Clip, element);
        return from;
    }
}
