namespace Quellor.Engine;

/// <summary>
/// Shows a part of a long content and moves it by wheel, drag or code. Unless it is elastic it never shows beyond the content's ends,
/// wherever the content was put. Place it on the view; the content hangs below it, at its upper left corner.
/// </summary>
[Order(late: 10_000)]
public sealed class UiScroll : Component, IScroll, IMayDrag, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>Units a second that nobody sees.</summary>
    private const float SlowestSpeed = 2f;

    /// <summary>Pulls it: of several fingers the one that has begun last.</summary>
    private PointerEvent? _hand;

    private float _offsetAtPress;
    private float _lastOffset;

    public UiRect? Content { get; set; }

    /// <summary>The content is wide instead of tall.</summary>
    public bool Sideways { get; set; }

    /// <summary>Shows how much is seen and where, and can be dragged.</summary>
    public UiScrollBar? Bar { get; set; }

    /// <summary>Units a step of the wheel.</summary>
    public float Sensitivity { get; set; } = 40f;

    /// <summary>Goes on moving after a drag.</summary>
    public bool Inertia { get; set; } = true;

    /// <summary>The share of its speed that is left after a second.</summary>
    public float Deceleration { get; set; } = 0.135f;

    /// <summary>It can be pulled beyond its ends and springs back.</summary>
    public bool Elastic { get; set; }

    /// <summary>About how many seconds it takes to spring back.</summary>
    public float Elasticity { get; set; } = 0.1f;

    /// <summary>Units a second; positive moves the content up, or to the left.</summary>
    public float Speed { get; set; }

    /// <summary>Units of the content that lie before the view.</summary>
    public float Offset
    {
        get => !Content.Exists() ? 0f : Sideways ? -Content.Position.X : Content.Position.Y;
        set
        {
            if (!Content.Exists()) return;
            var offset = Elastic ? value : Math.Clamp(value, 0f, Range);
            Content.Position = Sideways ? Content.Position with { X = -offset } : Content.Position with { Y = offset };
        }
    }

    /// <summary>How far it can be moved.</summary>
    public float Range => !Content.Exists() ? 0f : Math.Max(0f, Sideways ? Content.Width - View.Width : Content.Height - View.Height);

    [Live]
    public UiRect View { get; private set; } = null!;

    private float Length => Sideways ? View.Width : View.Height;

    /// <summary>Moves just far enough to show an element of the content whole.</summary>
    public void Show(UiRect element, float margin = 24f)
    {
        var (from, to) = (View.From(element, Vector2.Zero), View.From(element, element.Size));
        var (before, behind) = Sideways ? (from.X, View.Width - to.X) : (View.Height - to.Y, from.Y);
        if (before < margin) Offset = Math.Clamp(Offset + before - margin, 0f, Range);
        else if (behind < margin) Offset = Math.Clamp(Offset + margin - behind, 0f, Range);
    }

    public void Scroll(PointerEvent pointer)
    {
        Speed = 0f;
        Offset = Math.Clamp(Offset - pointer.Wheel * Sensitivity, 0f, Range);
    }

    public void MayDrag(PointerEvent pointer)
    {
        if (pointer.Device == InputKind.Touch && TouchTapRules.StopsFling(Pixels(Speed), Device.Profile.Dpi)) pointer.MayClick = false;
        Speed = 0f;
        // Where all is in sight there is nothing to pull, and a hand that shakes has clicked.
        if (pointer.Device == InputKind.Mouse && Range < 1f && ReferenceEquals(pointer.Dragged, Object)) pointer.Dragged = null;
    }

    public void BeginDrag(PointerEvent pointer)
    {
        _hand = pointer;
        _offsetAtPress = Offset;
        pointer.PressPosition = pointer.Position;
    }

    public void Drag(PointerEvent pointer)
    {
        // The one that had taken over has left.
        if (_hand is null) BeginDrag(pointer);
        if (pointer != _hand) return;
        var way = View.FromScreen(pointer.Position) - View.FromScreen(pointer.PressPosition);
        var pulled = _offsetAtPress + (Sideways ? -way.X : way.Y);
        var beyond = pulled - Math.Clamp(pulled, 0f, Range);
        // The further out, the harder it pulls.
        Offset = Elastic && beyond != 0f ? pulled - beyond + Stretch(beyond, Length) : pulled;
    }

    public void EndDrag(PointerEvent pointer)
    {
        if (pointer == _hand) _hand = null;
    }

    /// <summary>It has moved by more than a tap allows.</summary>
    internal bool HasLeft(float offset) => Pixels(Offset - offset) >= TouchTapRules.DragThreshold(InputKind.Touch, Device.Profile.Dpi);

    private protected override void Attached() => View = Object.GetOrAdd<UiRect>();

    protected override void OnDisabled()
    {
        _hand = null;
        Speed = 0f;
    }

    protected override void OnLateUpdate()
    {
        if (!Content.Exists()) return;
        var delta = Clock.UnscaledDelta;
        if (_hand is not null) FollowSpeed(delta);
        else if (delta > 0f) Coast(delta);
        if (!Elastic) Offset = Offset;
        _lastOffset = Offset;
        if (Bar.Exists()) Bar.Follow(this);
    }

    /// <summary>The hand's speed, smoothed, so that a last jolt doesn't throw the content.</summary>
    private void FollowSpeed(float delta)
    {
        if (delta > 0f) Speed = Inertia ? Maths.Lerp(Speed, (Offset - _lastOffset) / delta, Math.Min(1f, delta * 10f)) : 0f;
    }

    private void Coast(float delta)
    {
        var beyond = Offset - Math.Clamp(Offset, 0f, Range);
        if (Elastic && beyond != 0f)
        {
            Speed = 0f;
            Offset = MathF.Abs(beyond) < 0.5f ? Offset - beyond : Offset - beyond * (1f - MathF.Exp(-delta * 3f / Math.Max(Elasticity, 0.01f)));
            return;
        }

        if (MathF.Abs(Speed) < SlowestSpeed)
        {
            Speed = 0f;
            return;
        }

        Offset += Speed * delta;
        Speed *= MathF.Pow(Deceleration, delta);
        if (Offset <= 0f || Offset >= Range) Speed = 0f;
    }

    private float Pixels(float units) => Vector2.Distance(View.ToScreen(new Vector2(units, 0f)), View.ToScreen(Vector2.Zero));

    private static float Stretch(float beyond, float length) => (1f - 1f / (MathF.Abs(beyond) * 0.55f / length + 1f)) * length * MathF.Sign(beyond);
}
