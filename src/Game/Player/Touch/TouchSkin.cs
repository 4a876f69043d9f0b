namespace Quellor;

/// <summary>How a round button looks: a plate, its ring, an icon with a word below it, a number or a lock at its edge, and a glow that calls for the thumb.</summary>
public sealed class TouchSkin
{
    /// <summary>How solid a button is that the tables call neither strong nor weak.</summary>
    private const float UsualAlpha = 0.34f;

    private const float BadgeAt = 0.36f, BadgeSize = 0.32f;

    private static readonly Vector2 Middle = new(0.5f);
    private static readonly Color Dark = new(0.118f, 0.129f, 0.141f), DarkPressed = new(0.27f, 0.29f, 0.31f), Bone = new(0.949f, 0.941f, 0.91f);

    private readonly UiRect _root;
    private readonly TouchButtonStyle _style = MobileControlSettings.ButtonStyle;
    private readonly bool _primary;
    private readonly UiImage _halo, _plate, _ring, _icon;
    private readonly LocText _caption;
    private UiImage? _badge, _lock, _ticks, _tickTop;
    private UiText? _count;
    private string? _iconName;
    private string _word = "";
    private float _strength = 1f;
    private Color? _mark;
    private bool _pressed, _grey;

    /// <param name="root">Gets the button's size.</param>
    /// <param name="primary">One of those that a fight is fought with.</param>
    public TouchSkin(UiRect root, float diameter, float alpha, bool primary)
    {
        (_root, _primary) = (root, primary);
        _halo = Part("Halo", TouchSprites.Ring);
        _plate = Part("Plate", TouchSprites.SoftCircle);
        _ring = Part("Edge", TouchSprites.Ring);
        _icon = Part("Icon", null);
        _icon.KeepAspect = true;
        _caption = UiKit.Text("Label", root, Middle, Middle, Vector2.Zero, Vector2.One, 24, TextAlign.Center, UiKit.Ink, bold: true);
        Show(_halo, false);
        Resize(diameter);
        SetAlpha(alpha);
    }

    public float Diameter { get; private set; }

    public static bool IsPrimary(string id) => id is "Fire" or "LeftFire" or "Ads" or "Gadget" or "Reload" or "Boost" or "Ready";

    public void Resize(float diameter)
    {
        if (Math.Abs(diameter - Diameter) < 0.5f) return;
        Diameter = diameter;
        _root.SizeDelta = _plate.Rect.SizeDelta = _ring.Rect.SizeDelta = new Vector2(diameter);
        _halo.Rect.SizeDelta = new Vector2(1.3f * diameter);
        LayOutFace();
        LayOutBadge();
    }

    /// <param name="alpha">As the tables have it, times what the player wants.</param>
    public void SetAlpha(float alpha)
    {
        _strength = alpha / UsualAlpha;
        Paint();
    }

    /// <param name="icon">As <see cref="TouchIcons"/> calls it.</param>
    /// <param name="caption">Empty for an icon that says it all; alone it takes the whole button.</param>
    public void SetFace(string icon, string caption)
    {
        if (icon == _iconName && caption == _word) return;
        if (icon != _iconName) (_iconName, _icon.Sprite) = (icon, TouchIcons.Get(icon));
        _caption.Text = _word = caption;
        Show(_icon, icon.Length > 0);
        Show(_caption, caption.Length > 0);
        LayOutFace();
    }

    /// <param name="count">How many there are; below 0 for nothing that is counted.</param>
    public void SetCount(int count, bool locked = false)
    {
        var shown = locked || count >= 0;
        if (!shown && !_badge.Exists()) return;
        if (!_badge.Exists())
        {
            _badge = Part("Badge", TouchSprites.SoftCircle);
            _count = UiKit.Text("Count", _badge.Rect, Middle, Middle, Vector2.Zero, Vector2.One, 24, TextAlign.Center, ButtonSkin.DarkInk, bold: true);
            _lock = UiKit.Image("Lock", _badge.Rect, Middle, Middle, Vector2.Zero, Vector2.One, UiKit.Ink, TouchIcons.Get("lock"));
            LayOutBadge();
        }

        Show(_badge, shown);
        Show(_lock!, locked);
        Show(_count!, !locked);
        _badge.Color = locked ? Dark : count > 0 ? UiKit.Accent : new Color(0.5f, 0.5f, 0.5f, 0.9f);
        if (count >= 0) _count!.Text = Numbers.Of(Math.Min(count, 99));
    }

    /// <summary>Strokes all around say that there is more behind it.</summary>
    public void MarkWheel()
    {
        (_ticks, _tickTop) = (Part("WheelMarks", TouchSprites.WheelTicks), Part("WheelMarkTop", TouchSprites.WheelTickTop));
        _ticks.Rect.Stretch();
        _tickTop.Rect.Stretch();
        Paint();
    }

    public void SetGrey(bool grey)
    {
        if (_grey == grey) return;
        _grey = grey;
        Paint();
    }

    public void SetPressed(bool pressed)
    {
        if (_pressed == pressed) return;
        _pressed = pressed;
        Paint();
    }

    /// <summary>The ring in another colour, until it is null again.</summary>
    public void MarkEdge(Color? color)
    {
        if (_mark == color) return;
        _mark = color;
        Paint();
    }

    /// <param name="strength">0 to 1; below 0 for none.</param>
    public void SetHalo(float strength)
    {
        Show(_halo, strength >= 0f);
        if (strength >= 0f) _halo.Color = UiKit.Accent.WithAlpha(0.45f + 0.5f * strength);
    }

    private static void Show(UiGraphic part, bool shown)
    {
        if (part.Object.ActiveSelf != shown) part.Object.SetActive(shown);
    }

    private UiImage Part(string name, Sprite? sprite) => UiKit.Image(name, _root, Middle, Middle, Vector2.Zero, Vector2.Zero, Color.White, sprite);

    private void LayOutFace()
    {
        var alone = _word.Length == 0;
        _icon.Rect.SizeDelta = new Vector2((alone ? 0.56f : 0.44f) * Diameter);
        _icon.Rect.Position = new Vector2(0f, alone ? 0f : 0.11f * Diameter);
        var only = _iconName is null or "";
        _caption.Rect.Position = new Vector2(0f, only ? 0f : -0.235f * Diameter);
        _caption.Rect.SizeDelta = new Vector2((only ? 0.84f : 0.7f) * Diameter, 0.24f * Diameter);
        _caption.FontSize = Math.Max(20f, Maths.Round((only ? 0.2f : 0.165f) * Diameter));
        MenuSkin.OneLine(_caption);
    }

    private void LayOutBadge()
    {
        if (!_badge.Exists()) return;
        var size = Math.Max(38f, BadgeSize * Diameter);
        (_badge.Rect.Position, _badge.Rect.SizeDelta) = (new Vector2(BadgeAt * Diameter), new Vector2(size));
        _count!.Rect.SizeDelta = new Vector2(size);
        _count.FontSize = Maths.Round(0.62f * size);
        _lock!.Rect.SizeDelta = new Vector2(0.6f * size);
    }

    /// <summary>Only a held button has a plate in the styles without one.</summary>
    private void Paint()
    {
        var (plated, solid) = (_style == TouchButtonStyle.Plate, Math.Min(_strength, 1.18f));
        _plate.Color = plated ? _pressed ? DarkPressed.WithAlpha(Maths.Clamp01(0.9f * solid + 0.1f)) : Dark.WithAlpha(Maths.Clamp01(0.85f * solid)) : Bone.WithAlpha(_pressed ? 0.06f + 0.26f * Math.Max(0.35f, solid) : 0f);
        var ink = _pressed ? 1f : Maths.Clamp01(0.7f + 0.3f * _strength);
        var faded = _grey ? 0.4f * ink : ink;
        _icon.Color = Color.White.WithAlpha(faded);
        _caption.Color = UiKit.Ink.WithAlpha(faded);
        var edge = (_primary, _style) switch
        {
            (_, TouchButtonStyle.GlyphOnly) => 0f,
            (true, _) => 1f,
            (_, TouchButtonStyle.Outline) => _pressed ? 0.8f : 0.5f,
            _ => _pressed ? 0.6f : 0.25f,
        };
        _ring.Color = _mark ?? (_primary ? UiKit.Accent : Bone).WithAlpha(edge * ink * (_grey ? 0.45f : 1f));
        if (!_ticks.Exists()) return;
        _ticks.Color = Bone.WithAlpha(0.8f * faded);
        _tickTop!.Color = UiKit.Accent.WithAlpha(faded);
    }
}
