namespace Quellor.Engine;

/// <summary>An upright bar beside a list. Its handle is as long as the part that is seen, and can be dragged.</summary>
public sealed class UiScrollBar : Component, IPointerDown, IMayDrag, IDrag
{
    private UiScroll? _scroll;
    private float _grip;

    /// <summary>Lies in the bar and is moved by its anchors.</summary>
    public UiRect? Handle { get; set; }

    public void PointerDown(PointerEvent pointer)
    {
        var at = At(pointer);
        if (!Handle.Exists()) return;
        // Taken where it is held; beside the handle, its middle comes to the pointer.
        var inside = at >= Handle.AnchorMin.Y && at <= Handle.AnchorMax.Y;
        _grip = inside ? Handle.AnchorMax.Y - at : (Handle.AnchorMax.Y - Handle.AnchorMin.Y) * 0.5f;
        Drag(pointer);
    }

    public void MayDrag(PointerEvent pointer) => pointer.UseThreshold = false;

    public void Drag(PointerEvent pointer)
    {
        if (!Handle.Exists() || !_scroll.Exists()) return;
        var free = 1f - (Handle.AnchorMax.Y - Handle.AnchorMin.Y);
        if (free <= 0f) return;
        _scroll.Speed = 0f;
        _scroll.Offset = Maths.Clamp01((1f - At(pointer) - _grip) / free) * _scroll.Range;
    }

    internal void Follow(UiScroll scroll)
    {
        _scroll = scroll;
        if (!Handle.Exists()) return;
        var whole = Math.Max(1f, scroll.Content!.Height);
        var seen = Math.Clamp(scroll.View.Height / whole, 0.06f, 1f);
        var top = 1f - (scroll.Range > 0f ? Maths.Clamp01(scroll.Offset / scroll.Range) * (1f - seen) : 0f);
        Handle.AnchorMin = Handle.AnchorMin with { Y = top - seen };
        Handle.AnchorMax = Handle.AnchorMax with { Y = top };
    }

    private float At(PointerEvent pointer)
    {
        var rect = Object.Get<UiRect>()!;
        return rect.Height > 0f ? rect.FromScreen(pointer.Position).Y / rect.Height : 0f;
    }
}
