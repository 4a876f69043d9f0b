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
    private bool _sharp;
    private float _darkness;

    /// <summary>A backdrop shows something else now, or nothing any more.</summary>
    public static Signal Changed { get; } = new();

    /// <summary>Weak phones only dim what lies behind a menu.</summary>
    public static bool Supported => !MenuStage.LowTier;

    public bool HasImage => _picture.Exists();

    /// <summary>It shows what was below, no longer what is.</summary>
    public bool Taken => HasImage && !Screen.Awaits(_picture!);

    /// <summary>Below 1, the sharp picture still shines through.</summary>
    public float Alpha
    {
        set => _image.Color = new Color(Tint, Tint, Tint * 1.02f, value);
    }

    /// <summary>Darkens the picture itself as much as a sheet over it does: without a graphics card, each sheet over the whole screen is dear.</summary>
    public void Absorb(UiImage sheet)
    {
        if (!HasImage) return;
        _darkness += (1f - _darkness) * sheet.Color.A;
        sheet.Color = Color.Clear;
        var left = Tint * (1f - _darkness);
        _image.Color = new Color(left, left, left * 1.02f);
    }

    /// <summary>Lies behind everything that its parent holds by now, and later.</summary>
    /// <param name="sharp">A picture in full size, as it is.</param>
    public static BlurBackdrop Create(UiRect parent, string name = "Blur", bool sharp = false)
    {
        var image = UiKit.Stretch(name, parent).Object.Add<UiRawImage>();
        image.Object.Transform.SiblingIndex = 0;
        (image.IsTarget, image.Enabled, image.Color) = (false, false, Color.White);
        var backdrop = image.Object.Add<BlurBackdrop>(made => (made._image, made._sharp) = (image, sharp));
        if (!sharp) backdrop.Alpha = 1f;
        return backdrop;
    }

    /// <summary>Nobody needs to draw the world or the canvases that a still hides.</summary>
    private static void HideBelow()
    {
        Screen.WorldHidden = false;
        Screen.HiddenBelow = int.MinValue;
        foreach (var still in Showing)
        {
            if (still._live || !ScreenCover.Covers(still._image, 0.999f)) continue;
            Screen.WorldHidden = true;
            // The topmost one, which need not be the last that was taken: a page may open while the menu below still takes its own.
            Screen.HiddenBelow = Math.Max(Screen.HiddenBelow, still._image.Rect.Canvas?.Root.Order ?? int.MinValue);
        }
    }

    public void Capture(bool live = false)
    {
        // A sharp one stands for the scene itself, and spares the weakest phones the most.
        if (!Supported && !_sharp) return;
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
        HideBelow();
        Changed.Raise();
    }

    protected override void OnLateUpdate()
    {
        if (!HasImage) return;
        if (_live || _screen != (Screen.Width, Screen.Height)) Take();
        else HideBelow();
    }

    protected override void OnDestroyed() => Clear();

    private void Take()
    {
        if (!HasImage || _screen != (Screen.Width, Screen.Height))
        {
            _picture.Live()?.Destroy();
            _screen = (Screen.Width, Screen.Height);
            var coarse = _sharp ? 1 : Coarseness;
            _picture = new RenderTarget(Math.Max(8, Screen.Width / coarse), Math.Max(8, Screen.Height / coarse), "BlurBackdrop") { Wrap = TextureWrap.Clamp, Mipmaps = false };
            _image.Texture = _picture;
        }

        Screen.Capture(_picture!, _sharp ? 0 : Blur, _image.Rect.Canvas?.Root.Order ?? 0);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Showing.Clear();
    }
}
