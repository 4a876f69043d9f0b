namespace Quellor;

/// <summary>A mouse that moves onto a control chooses it. Fingers and a resting mouse never do, nor one that is pushed aside by somebody who types.</summary>
public sealed class HoverSelect : Component, IPointerEnter
{
    public static bool Means(PointerEvent pointer) => pointer.Device == InputKind.Mouse && pointer.Delta.LengthSquared() >= 1f && UiEvents.SendNavigation;

    public void PointerEnter(PointerEvent pointer)
    {
        if (Means(pointer) && Object.Get<UiSelectable>() is { Usable: true }) UiEvents.Select(Object);
    }
}
