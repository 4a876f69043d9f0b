namespace Quellor.Engine;

/// <summary>
/// Shows a part of a tall content and moves it by wheel, drag or code. Unless it is elastic it never shows beyond the content's ends,
/// wherever the content was put. Place it on the view; the content hangs below it, at its upper edge.
/// </summary>
[Order(late: 10_000)]
public sealed class UiScroll : Component, IScroll, IMayDrag, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>Units a second that nobody sees.</summary>
    private const float SlowestSpeed = 2f;

    private bool _dragging;
    private float _offsetAtPress;
    private float _lastOffset;

    public UiRect? Content { get; set; }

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

    /// <summary>Units a second; positive moves the content up.</summary>
    public float Speed { get; set; }

    /// <summary>Units of the content that lie above the view.</summary>
    public float Offset
    {
        get => Content.Exists() ? Content.Position.Y : 0f;
        set
        {
            if (Content.Exists()) Content.Position = Content.Position with { Y = Elastic ? value : Math.Clamp(value, 0f, Range) };
        }
    }

    /// <summary>How far it can be moved.</summary>
    public float Range => Content.Exists() ? Math.Max(0f, Content.Height - View.Height) : 0f;

    [Live]
    public UiRect View { get; private set; } = null!;

    /// <summary>Moves just far enough to show an element of the content whole.</summary>
    public void Show(UiRect element, float margin = 24f)
    {
        float top = View.From(element, element.Size).Y, bottom = View.From(element, Vector2.Zero).Y;
        if (top > View.Height - margin) Offset = Math.Clamp(Offset - (top - View.Height + margin), 0f, Range);
        else if (bottom < margin) Offset = Math.Clamp(Offset + margin - bottom, 0f, Range);
    }

    public void Scroll(PointerEvent pointer)
    {
        Speed = 0f;
        Offset = Math.Clamp(Offset - pointer.Wheel * Sensitivity, 0f, Range);
    }

    public void MayDrag(PointerEvent pointer) => Speed = 0f;

    public void BeginDrag(PointerEvent pointer)
    {
        _dragging = true;
        _offsetAtPress = Offset;
        pointer.PressPosition = pointer.Position;
    }

    public void Drag(PointerEvent pointer)
    {
        var pulled = _offsetAtPress + View.FromScreen(pointer.Position).Y - View.FromScreen(pointer.PressPosition).Y;
        var beyond = pulled - Math.Clamp(pulled, 0f, Range);
        // The further out, the harder it pulls.
        Offset = Elastic && beyond != 0f ? pulled - beyond + Stretch(beyond, View.Height) : pulled;
    }

    public void EndDrag(PointerEvent pointer) => _dragging = false;

    private protected override void Attached() => View = Object.GetOrAdd<UiRect>();

    protected override void OnDisabled()
    {
        _dragging = false;
        Speed = 0f;
    }

    protected override void OnLateUpdate()
    {
        if (!Content.Exists()) return;
        var delta = Clock.UnscaledDelta;
        if (_dragging) FollowSpeed(delta);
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

    private static float Stretch(float beyond, float height) => (1f - 1f / (MathF.Abs(beyond) * 0.55f / height + 1f)) * height * MathF.Sign(beyond);
}
