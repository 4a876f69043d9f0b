namespace Quellor.Engine;

/// <summary>Shows a part of a tall content and moves it by wheel, drag or code. It never shows beyond the content's ends.</summary>
public sealed class UiScroll : Component, IScroll, IBeginDrag, IDrag, IEndDrag
{
    private const float Inertia = 0.135f;

    private float _speed;
    private bool _dragging;

    /// <summary>Hangs below this object, anchored to its top.</summary>
    public UiRect? Content { get; set; }

    /// <summary>Units a step of the wheel.</summary>
    public float Sensitivity { get; set; } = 40f;

    /// <summary>Units that lie above the view.</summary>
    public float Offset
    {
        get => Content.Exists() ? Content.Position.Y : 0f;
        set
        {
            if (Content.Exists()) Content.Position = Content.Position with { Y = Math.Clamp(value, 0f, Range) };
        }
    }

    public float Range => Content.Exists() ? Math.Max(0f, Content.Height - View.Height) : 0f;

    private UiRect View => Object.Get<UiRect>()!;

    /// <summary>Moves just far enough to show an element whole.</summary>
    public void Show(UiRect element, float margin = 20f)
    {
        var view = View.CanvasBounds();
        var bounds = element.CanvasBounds();
        if (bounds.Top > view.Top - margin) Offset -= bounds.Top - view.Top + margin;
        else if (bounds.Y < view.Y + margin) Offset += view.Y - bounds.Y + margin;
    }

    public void Scroll(PointerEvent pointer)
    {
        _speed = 0f;
        Offset -= pointer.Wheel * Sensitivity;
    }

    public void BeginDrag(PointerEvent pointer) => _dragging = true;

    public void Drag(PointerEvent pointer)
    {
        var moved = pointer.Delta.Y / (View.Canvas?.ScaleFactor ?? 1f);
        Offset += moved;
        if (Clock.UnscaledDelta > 0f) _speed = Maths.Lerp(_speed, moved / Clock.UnscaledDelta, 0.5f);
    }

    public void EndDrag(PointerEvent pointer) => _dragging = false;

    protected override void OnUpdate()
    {
        if (_dragging || MathF.Abs(_speed) < 5f) return;
        Offset += _speed * Clock.UnscaledDelta;
        _speed *= MathF.Pow(Inertia, Clock.UnscaledDelta);
        if (Offset <= 0f || Offset >= Range) _speed = 0f;
    }
}
