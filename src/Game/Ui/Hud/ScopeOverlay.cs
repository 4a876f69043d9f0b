namespace Quellor;

/// <summary>
/// What one sees through a magnifying scope: a round picture, black around it, and the marks over its middle. Whoever aims asks for it anew each
/// frame, and it is gone when nobody does.
/// </summary>
public sealed class ScopeOverlay : Component
{
    /// <summary>Below the rest of the display, so that health, rounds and the arrow to whoever has come can be read on the black.</summary>
    private const int CanvasOrder = 7;

    /// <summary>Sizes of the eyepiece, on a picture that is 1080 high, and of the marks as a share of it.</summary>
    private const float LongEyepiece = 1080f, ShortEyepiece = 940f, LongMarks = 0.98f, Marks = 0.74f;

    private static readonly Color Mil = Color.Black.WithAlpha(0.92f), Chevron = new(1f, 0.42f, 0.16f);
    private static readonly Vector2 Middle = new(0.5f);

    private readonly UiImage[] _bars = new UiImage[4];
    private Canvas? _canvas;
    private UiImage _round = null!, _rim = null!;
    private UiRawImage _reticle = null!;
    private Attachment _shown;
    private long _shownFrame = -1;

    /// <summary>How large the round picture is, on a screen 1080 high; 0 while nobody looks through.</summary>
    public float Eyepiece => _canvas.Live() is { Enabled: true } ? _round.Rect.SizeDelta.X : 0f;

    public static ScopeOverlay For(Component host) => host.Object.TryGet<ScopeOverlay>(out var known) ? known : host.Object.Add<ScopeOverlay>();

    public void Show(Attachment optic)
    {
        if (!_canvas.Exists()) Build();
        _shownFrame = Clock.Frame;
        if (_shown != optic) LayOut(optic);
    }

    protected override void OnLateUpdate()
    {
        if (!_canvas.Exists()) return;
        // A film isn't seen through it, also when it has begun in this frame.
        var shows = _shownFrame == Clock.Frame && !PlayerHud.LooksElsewhere;
        if (_canvas.Enabled != shows) _canvas.Enabled = shows;
    }

    protected override void OnDisabled()
    {
        if (_canvas.Exists()) _canvas.Enabled = false;
    }

    protected override void OnDestroyed()
    {
        if (_canvas.Exists()) _canvas.Object.Destroy();
    }

    private void Build()
    {
        _canvas = Canvas.Create("ScopeOverlay", CanvasOrder);
        var root = _canvas.Rect;
        _round = UiKit.Image("Eyepiece", root, Middle, Middle, Vector2.Zero, new(LongEyepiece), Color.White, UiKit.ScopeMask);
        foreach (var (i, name, pivot, size) in ((int, string, Vector2, Vector2)[])[(0, "BarL", new(1f, 0.5f), new(2400f, 1400f)), (1, "BarR", new(0f, 0.5f), new(2400f, 1400f)), (2, "BarT", new(0.5f, 0f), new(1200f, 800f)), (3, "BarB", new(0.5f, 1f), new(1200f, 800f))])
            _bars[i] = UiKit.Image(name, root, Middle, pivot, Vector2.Zero, size, Color.Black, UiKit.White);
        _rim = UiKit.Image("Rim", root, Middle, Middle, Vector2.Zero, new(LongEyepiece), Color.Black.WithAlpha(0.55f), UiKit.Vignette);
        _reticle = UiKit.Rect("Reticle", root, Middle, Middle, Vector2.Zero, new(700f)).Object.Add<UiRawImage>();
    }

    private void LayOut(Attachment optic)
    {
        _shown = optic;
        var far = optic == Attachment.LongScope;
        var size = far ? LongEyepiece : ShortEyepiece;
        _round.Rect.SizeDelta = new(size);
        _rim.Rect.SizeDelta = new(size * 1.02f);
        // They overlap the eyepiece a little, or a thin line of the world would show.
        var edge = size * 0.5f - 1f;
        (_bars[0].Rect.Position, _bars[1].Rect.Position, _bars[2].Rect.Position, _bars[3].Rect.Position) = (new(-edge, 0f), new(edge, 0f), new(0f, edge), new(0f, -edge));
        _reticle.Texture = GunsmithArt.I?.Reticle(optic);
        _reticle.Enabled = _reticle.Texture.Exists();
        _reticle.Color = far ? Mil : Chevron;
        _reticle.Rect.SizeDelta = new(size * (far ? LongMarks : Marks));
    }
}
