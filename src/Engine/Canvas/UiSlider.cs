namespace Quellor.Engine;

/// <summary>A value between two ends. A fill and a handle, if given, follow it by their anchors.</summary>
public sealed class UiSlider : UiSelectable, IBeginDrag, IDrag, IMove
{
    private float _value;

    public float Min { get; set; }

    public float Max { get; set; } = 1f;

    /// <summary>0 for any value.</summary>
    public float Step { get; set; }

    public UiRect? Fill { get; set; }

    public UiRect? Handle { get; set; }

    public event Action<float>? Changed;

    public float Value
    {
        get => _value;
        set
        {
            if (SetSilently(value)) Changed?.Invoke(_value);
        }
    }

    /// <summary>Without telling anybody; true when it is another value.</summary>
    public bool SetSilently(float value)
    {
        if (!float.IsFinite(value)) return false;
        if (Step > 0f) value = Min + Maths.Round((value - Min) / Step) * Step;
        value = Math.Clamp(value, Min, Math.Max(Min, Max));
        var changed = value != _value;
        _value = value;
        var part = Maths.InverseLerp(Min, Max, _value);
        if (Fill.Exists()) Fill.AnchorMax = Fill.AnchorMax with { X = part };
        if (!Handle.Exists()) return changed;
        Handle.AnchorMin = Handle.AnchorMin with { X = part };
        Handle.AnchorMax = Handle.AnchorMax with { X = part };
        return changed;
    }

    public override void PointerDown(PointerEvent pointer)
    {
        base.PointerDown(pointer);
        Follow(pointer);
    }

    public void BeginDrag(PointerEvent pointer) { }

    public void Drag(PointerEvent pointer) => Follow(pointer);

    public bool Move(Vector2 direction)
    {
        if (direction.X == 0f || !Usable) return false;
        Value += MathF.Sign(direction.X) * (Step > 0f ? Step : (Max - Min) / 20f);
        return true;
    }

    private void Follow(PointerEvent pointer)
    {
        if (!Usable || Object.Get<UiRect>() is not { Width: > 0f } rect) return;
        Value = Min + (Max - Min) * Maths.Clamp01(rect.FromScreen(pointer.Position).X / rect.Width);
    }
}
