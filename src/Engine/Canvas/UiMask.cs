namespace Quellor.Engine;

/// <summary>Cuts off what hangs below at the edge of this element, for the eye and for the pointer, however either of them is turned.</summary>
public sealed class UiMask : Component
{
    private readonly ClipArea _area = new();

    [Live]
    private UiRect? _rect;

    /// <summary>The part of an area that this mask shows.</summary>
    internal ClipArea AreaWithin(ClipArea? outer, UiRect element)
    {
        var size = element.MeasuredSize;
        _area.Set(outer, element.Matrix, new Rect(0f, 0f, size.X, size.Y));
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
