namespace Quellor.Engine;

/// <summary>
/// The root of a flat picture over the window. Its unit is a pixel of a screen of the reference height. Unchanged canvases cost nothing.
/// A canvas below another is drawn with it; switching it off hides what hangs below without deactivating it.
/// </summary>
public sealed class Canvas : Component
{
    private static readonly List<Canvas> Roots = [];
    private static int _glyphGeneration;

    private readonly CanvasBatch _batch = new();
    private readonly UiPainter _painter = new();
    [Live]
    private UiRect? _rect;
    private bool _layoutStale = true;
    private bool _drawStale = true;
    private int _order;
    private float _referenceHeight = 1080f;

    /// <summary>Higher ones lie on top.</summary>
    public int Order
    {
        get => _order;
        set
        {
            _order = value;
            if (Roots.Contains(this)) Roots.Sort(ByOrder);
        }
    }

    public float ReferenceHeight
    {
        get => _referenceHeight;
        set { if (_referenceHeight != value) { _referenceHeight = value; Invalidate(layout: true); } }
    }

    /// <summary>Draws into this texture instead of the window.</summary>
    public RenderTarget? Target { get; set; }

    /// <summary>Behind everything when drawn into a texture.</summary>
    public Color Background { get; set; } = Color.Clear;

    /// <summary>The camera by which things in the world are projected onto this canvas.</summary>
    public Camera? Camera { get; set; }

    /// <summary>Pixels a unit.</summary>
    public float ScaleFactor => (Target.Exists() ? Target.Height : Screen.Height) / _referenceHeight;

    public Vector2 Size => new((Target.Exists() ? Target.Width : Screen.Width) / ScaleFactor, _referenceHeight);

    public UiRect Rect => _rect ??= Object.GetOrAdd<UiRect>();

    /// <summary>How often its triangles were made; for measuring.</summary>
    public int Rebuilds { get; private set; }

    [Live]
    internal Canvas Root => Object.Transform.Parent?.Object.GetInParents<Canvas>()?.Root ?? this;

    internal static IReadOnlyList<Canvas> AllRoots => Roots;

    /// <summary>Just before canvases are measured and drawn.</summary>
    public static event Action? WillRender;

    /// <summary>True while canvases are measured or drawn; put changes off until it is over.</summary>
    public static bool Rebuilding { get; private set; }

    /// <summary>An object with a canvas, ready to be filled.</summary>
    public static Canvas Create(string name, int order, float referenceHeight = 1080f, Transform? parent = null)
    {
        var made = new SceneObject(name, parent) { Layer = Layers.Interface };
        var canvas = made.Add<Canvas>();
        canvas.Order = order;
        canvas.ReferenceHeight = referenceHeight;
        return canvas;
    }

    protected override void OnCreated() => _rect ??= Object.GetOrAdd<UiRect>();

    protected override void OnEnabled()
    {
        if (ReferenceEquals(Root, this))
        {
            Roots.Add(this);
            Roots.Sort(ByOrder);
        }

        NoteLayout(Object);
    }

    protected override void OnDisabled()
    {
        Roots.Remove(this);
        NoteLayout(Object);
    }

    /// <summary>Measures everything now, if anything has changed.</summary>
    internal void Settle()
    {
        if (!_layoutStale) return;
        _layoutStale = false;
        Rect.Fill(Size);
        Measure(Object, Rect.MeasuredSize, Matrix3x2.Identity);
    }

    internal void Invalidate(bool layout)
    {
        _drawStale = true;
        _layoutStale |= layout;
    }

    /// <summary>Something below this object has moved or changed its size.</summary>
    internal static void NoteLayout(SceneObject changed)
    {
        if (changed.GetInParents<Canvas>() is { } canvas && !canvas.Destroyed) canvas.Root.Invalidate(layout: true);
    }

    internal static void NoteLook(SceneObject changed)
    {
        if (changed.GetInParents<Canvas>() is { } canvas && !canvas.Destroyed) canvas.Root.Invalidate(layout: false);
    }

    private static void Measure(SceneObject parent, Vector2 size, in Matrix3x2 matrix)
    {
        var stack = parent.Get<UiStack>();
        if (stack is { Running: true }) stack.Arrange(size);
        foreach (var child in parent.Transform.Children)
        {
            if (!child.Object.ActiveSelf || child.Object.Get<UiRect>() is not { } rect) continue;
            rect.Measure(size, matrix);
            Measure(child.Object, rect.MeasuredSize, rect.Matrix);
        }
    }

    private void Redraw()
    {
        if (!_drawStale && !_layoutStale) return;
        Settle();
        _drawStale = false;
        Rebuilds++;
        _batch.Clear();
        _batch.Size = Size;
        _painter.Begin(_batch, ScaleFactor);
        _painter.Draw(Object, 1f, null);
    }

    private static void RenderAll()
    {
        Event.Raise(WillRender, nameof(WillRender));
        Rebuilding = true;
        if (_glyphGeneration != GlyphAtlas.Generation)
        {
            _glyphGeneration = GlyphAtlas.Generation;
            foreach (var canvas in Roots) canvas.Invalidate(layout: false);
        }

        var renderer = GlRenderer.Current;
        renderer?.Overlays.Clear();
        foreach (var canvas in Roots)
        {
            canvas.Redraw();
            if (renderer is null) continue;
            if (canvas.Target.Exists()) renderer.DrawCanvas(canvas._batch, canvas.Target, canvas.Background);
            else renderer.Overlays.Add(canvas._batch);
        }

        Rebuilding = false;
    }

    private static int ByOrder(Canvas a, Canvas b) => a._order != b._order ? a._order.CompareTo(b._order) : a.Id.CompareTo(b.Id);

    private static void ResizeAll()
    {
        foreach (var canvas in Roots) canvas.Invalidate(layout: true);
    }

    [LoadHook(LoadPhase.CodeLoaded, -80)]
    internal static void HookLoop()
    {
        Loop.On(FramePhase.BeforeDraw, "Canvases", RenderAll);
        Screen.Resized += ResizeAll;
    }

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics()
    {
        Roots.Clear();
        WillRender = null;
        Rebuilding = false;
    }
}
