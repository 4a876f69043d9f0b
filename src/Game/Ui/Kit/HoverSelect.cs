namespace Quellor;

/// <summary>A mouse that moves onto a control chooses it. Fingers and a resting mouse never do.</summary>
public sealed class HoverSelect : Component, IPointerEnter
{
    public void PointerEnter(PointerEvent pointer)
    {
        if (pointer.Device == InputKind.Mouse && pointer.Delta.LengthSquared() >= 1f && Object.Get<UiSelectable>() is { Usable: true }) UiEvents.Select(Object);
    }
}
