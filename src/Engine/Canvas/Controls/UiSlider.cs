namespace Quellor.Engine;

/// <summary>
/// A value between two ends. A fill and a handle, if given, follow it by their anchors; the pointer is measured along what they lie in.
/// A finger in a scrolling list takes it only by a tap or by moving along it: other drags are the list's.
/// </summary>
public sealed class UiSlider : UiSelectable, IMayDrag, IBeginDrag, IDrag, IPointerClick, IMove
{
    /// <summary>How much more along the slider than across it a finger must move.</summary>
    private const float AlongBias = 1.5f;

    private float _value;
    private float _min;
    private float _max = 1f;
    private float _step;
    private UiRect? _fill;
    private UiRect? _handle;

    public float Min { get => _min; set { _min = value; SetSilently(_value); } }

    public float Max { get => _max; set { _max = value; SetSilently(_value); } }

    /// <summary>Values are whole multiples of this above the lower end; 0 for any value.</summary>
    public float Step { get => _step; set { _step = value; SetSilently(_value); } }

    public UiRect? Fill { get => _fill; set { _fill = value; Show(); } }

    public UiRect? Handle { get => _handle; set { _handle = value; Show(); } }

    public event Action<float>? Changed;

    public float Value
    {
        get => _value;
        set
        {
            if (SetSilently(value)) Event.Raise(Changed, _value, nameof(Changed));
        }
    }

    /// <summary>Without telling anybody. Returns whether it is another value now.</summary>
    public bool SetSilently(float value)
    {
        if (!float.IsFinite(value)) return false;
        if (_step > 0f) value = _min + Maths.Round((value - _min) / _step) * _step;
        value = Math.Clamp(value, _min, Math.Max(_min, _max));
        var changed = value != _value;
        _value = value;
        Show();
        return changed;
    }

    public override void PointerDown(PointerEvent pointer)
    {
        base.PointerDown(pointer);
        if (ListUnder(pointer) is null) Follow(pointer);
    }

    public void MayDrag(PointerEvent pointer)
    {
        if (ListUnder(pointer) is { } list) list.MayDrag(pointer);
        else pointer.UseThreshold = false;
    }

    public void BeginDrag(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        if (ListUnder(pointer) is not { } list || MathF.Abs(way.X) >= AlongBias * MathF.Abs(way.Y)) return;
        pointer.Dragged = list.Object;
        list.BeginDrag(pointer);
    }

    public void PointerClick(PointerEvent pointer) => Follow(pointer);

    public void Drag(PointerEvent pointer) => Follow(pointer);

    /// <summary>Left and right change the value; up and down are for the selection.</summary>
    public bool Move(Vector2 direction)
    {
        if (direction.X == 0f || !Usable) return false;
        Value += MathF.Sign(direction.X) * (_step > 0f ? _step : (_max - _min) / 20f);
        return true;
    }

    /// <summary>The list that a finger could mean just as well.</summary>
    private UiScroll? ListUnder(PointerEvent pointer) => pointer.Device == InputKind.Touch ? Object.GetInParents<UiScroll>() : null;

    private void Follow(PointerEvent pointer)
    {
        var track = (_handle.Live()?.Parent ?? _fill.Live()?.Parent) ?? Object.Get<UiRect>()!;
        if (Usable && track.Width > 0f) Value = _min + (_max - _min) * Maths.Clamp01(track.FromScreen(pointer.Position).X / track.Width);
    }

    private void Show()
    {
        var part = Maths.InverseLerp(_min, _max, _value);
        if (_fill.Exists()) _fill.AnchorMax = _fill.AnchorMax with { X = part };
        if (!_handle.Exists()) return;
        _handle.AnchorMin = _handle.AnchorMin with { X = part };
        _handle.AnchorMax = _handle.AnchorMax with { X = part };
    }
}
