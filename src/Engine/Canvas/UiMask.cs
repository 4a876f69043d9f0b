namespace Quellor.Engine;

/// <summary>Cuts off what hangs below at the edge of this element, for the eye and for the pointer, however either of them is turned.</summary>
public sealed class UiMask : Component
{
    private readonly ClipArea _area = new();
    private Vector4 _margin;

    [Live]
    private UiRect? _rect;

    /// <summary>Units that may stick out on the left, below, on the right and above; negative ones cut off more.</summary>
    public Vector4 Margin
    {
        get => _margin;
        set { if (_margin != value) { _margin = value; _rect?.NoteLook(); } }
    }

    /// <summary>The part of an area that this mask shows.</summary>
    internal ClipArea AreaWithin(ClipArea? outer, UiRect element)
    {
        var size = element.MeasuredSize;
        _area.Set(outer, element.Matrix, new Rect(-_margin.X, -_margin.Y, size.X + _margin.X + _margin.Z, size.Y + _margin.Y + _margin.W));
        return _area;
    }

    protected override void OnEnabled() => _rect!.NoteLook();

    protected override void OnDisabled() => _rect!.NoteLook();

    private protected override void Attached()
    {
        _rect = Object.GetOrAdd<UiRect>();
        _rect.Mask = this;
    }
}
