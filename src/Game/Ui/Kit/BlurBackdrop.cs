namespace Quellor;

/// <summary>
/// The bottom layer of a menu: whatever lies below its canvas, blurred. A still keeps the moment at which the menu opened; a live one
/// follows what goes on behind.
/// </summary>
[Order(late: 9600)]
public sealed class BlurBackdrop : Component
{
    private const int Blur = 3;

    /// <summary>Pixels of the screen to one of the blurred picture, in each direction.</summary>
    private const int Coarseness = 4;

    private const float Tint = 0.78f;

    private static readonly List<BlurBackdrop> Showing = [];

    private UiRawImage _image = null!;
    private RenderTarget? _picture;
    private (int, int) _screen;
    private bool _live;

    /// <summary>A backdrop shows something else now, or nothing any more.</summary>
    public static Signal Changed { get; } = new();

    /// <summary>Weak phones only dim what lies behind a menu.</summary>
    public static bool Supported => !MenuStage.LowTier;

    public bool HasImage => _picture.Exists();

    /// <summary>Below 1, the sharp picture still shines through.</summary>
    public float Alpha
    {
        set => _image.Color = new Color(Tint, Tint, Tint * 1.02f, value);
    }

    /// <summary>Lies behind everything that its parent holds by now, and later.</summary>
    public static BlurBackdrop Create(UiRect parent, string name = "Blur")
    {
        var image = UiKit.Stretch(name, parent).Object.Add<UiRawImage>();
        image.Object.Transform.SiblingIndex = 0;
        (image.IsTarget, image.Enabled, image.Color) = (false, false, Color.White);
        var backdrop = image.Object.Add<BlurBackdrop>(made => made._image = image);
        backdrop.Alpha = 1f;
        return backdrop;
    }

    /// <summary>The still that hides the whole screen, so that nobody needs to draw the world behind it; or null.</summary>
    private static BlurBackdrop? CoveringStill() => Showing.FindLast(static still => !still._live && ScreenCover.Covers(still._image, 0.999f));

    public void Capture(bool live = false)
    {
        if (!Supported) return;
        _live = live;
        Take();
        _image.Enabled = true;
        if (!Showing.Contains(this)) Showing.Add(this);
        Changed.Raise();
    }

    public void Clear()
    {
        if (!HasImage) return;
        _picture!.Destroy();
        _image.Texture = _picture = null;
        _image.Enabled = false;
        Showing.Remove(this);
        Screen.WorldHidden = CoveringStill() is not null;
        Changed.Raise();
    }

    protected override void OnLateUpdate()
    {
        if (!HasImage) return;
        if (_live || _screen != (Screen.Width, Screen.Height)) Take();
        else Screen.WorldHidden = CoveringStill() is not null;
    }

    protected override void OnDestroyed() => Clear();

    private void Take()
    {
        if (!HasImage || _screen != (Screen.Width, Screen.Height))
        {
            _picture.Live()?.Destroy();
            _screen = (Screen.Width, Screen.Height);
            _picture = new RenderTarget(Math.Max(8, Screen.Width / Coarseness), Math.Max(8, Screen.Height / Coarseness), "BlurBackdrop") { Wrap = TextureWrap.Clamp, Mipmaps = false };
            _image.Texture = _picture;
        }

        Screen.Capture(_picture!, Blur, _image.Rect.Canvas?.Root.Order ?? 0);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Showing.Clear();
    }
}
