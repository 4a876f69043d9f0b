namespace Quellor.Engine;

/// <summary>Something that can be pointed at, selected and used.</summary>
public class UiSelectable : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelect, IDeselect
{
    private static readonly List<UiSelectable> All = [];
    private bool _interactable = true;

    public bool Interactable
    {
        get => _interactable;
        set
        {
            if (_interactable == value) return;
            _interactable = value;
            StateChanged?.Invoke();
        }
    }

    public bool Hovered { get; private set; }

    public bool Held { get; private set; }

    public bool IsSelected => ReferenceEquals(UiEvents.Selected.Live(), Object);

    /// <summary>Interactable itself, and so are all groups above.</summary>
    public bool Usable
    {
        get
        {
            if (!_interactable || !Running) return false;
            for (Transform? at = Transform; at is not null; at = at.Parent)
                if (at.Object.Get<CanvasGroup>() is { Enabled: true } group)
                {
                    if (!group.Interactable) return false;
                    if (group.IgnoreParents) break;
                }

            return true;
        }
    }

    /// <summary>Neighbours for keys and pad. Null finds the nearest in that direction; set <see cref="Explicit"/> to have no other.</summary>
    public UiSelectable? Up { get; set; }

    public UiSelectable? Down { get; set; }

    public UiSelectable? Left { get; set; }

    public UiSelectable? Right { get; set; }

    public bool Explicit { get; set; }

    /// <summary>Selected as soon as the mouse really moves over it.</summary>
    public bool SelectOnHover { get; set; }

    /// <summary>Hovering, holding, selection or use has changed; repaint.</summary>
    public event Action? StateChanged;

    public virtual void PointerEnter(PointerEvent pointer)
    {
        Hovered = true;
        if (SelectOnHover && Usable && pointer.Delta != Vector2.Zero) UiEvents.Select(Object);
        StateChanged?.Invoke();
    }

    public virtual void PointerExit(PointerEvent pointer)
    {
        Hovered = false;
        StateChanged?.Invoke();
    }

    public virtual void PointerDown(PointerEvent pointer)
    {
        Held = true;
        StateChanged?.Invoke();
    }

    public virtual void PointerUp(PointerEvent pointer)
    {
        Held = false;
        StateChanged?.Invoke();
    }

    public virtual void Select() => StateChanged?.Invoke();

    public virtual void Deselect() => StateChanged?.Invoke();

    public UiSelectable? Neighbour(Vector2 way)
    {
        var set = way.Y > 0f ? Up : way.Y < 0f ? Down : way.X < 0f ? Left : Right;
        if (set.Exists() || Explicit) return set.Live() is { Usable: true } next ? next : null;
        var from = Place(this);
        UiSelectable? best = null;
        var nearest = float.MaxValue;
        foreach (var other in All)
        {
            if (ReferenceEquals(other, this) || !other.Usable) continue;
            var to = Place(other) - from;
            var ahead = Vector2.Dot(to, way);
            if (ahead <= 1f) continue;
            // Straight ahead counts more than near.
            var cost = ahead + 2.5f * (to - way * ahead).Length();
            if (cost >= nearest) continue;
            nearest = cost;
            best = other;
        }

        return best;
    }

    internal static UiSelectable? First()
    {
        UiSelectable? best = null;
        foreach (var candidate in All)
            if (candidate.Usable && (best is null || Place(candidate).Y > Place(best).Y + 1f)) best = candidate;
        return best;
    }

    protected override void OnEnabled() => All.Add(this);

    protected override void OnDisabled()
    {
        All.Remove(this);
        Hovered = Held = false;
    }

    private static Vector2 Place(UiSelectable of) => of.Object.Get<UiRect>()?.CanvasBounds().Center ?? Vector2.Zero;

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics() => All.Clear();
}

public sealed class UiButton : UiSelectable, IPointerClick, ISubmit
{
    /// <summary>By pointer, key or pad.</summary>
    public event Action? Clicked;

    public void PointerClick(PointerEvent pointer) => Submit();

    public void Submit()
    {
        if (Usable) Clicked?.Invoke();
    }
}
