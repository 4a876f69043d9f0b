namespace Quellor.Engine;

/// <summary>How the selection leaves an element when a direction is pressed.</summary>
public enum UiWalk
{
    /// <summary>To the neighbour set for that direction, or else to the nearest one that lies there.</summary>
    Nearest,

    /// <summary>Only to the neighbours that were set.</summary>
    Explicit,

    /// <summary>Keys never come here. Whoever has clicked on it gets away to the nearest.</summary>
    PointersOnly,
}

/// <summary>Something that can be pointed at, selected and used.</summary>
public class UiSelectable : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelect, IDeselect
{
    private static readonly List<UiSelectable> All = [];
    private bool _interactable = true;

    /// <summary>This one's own switch; see <see cref="Usable"/>.</summary>
    public bool Interactable
    {
        get => _interactable;
        set
        {
            if (_interactable == value) return;
            _interactable = value;
            NoteState();
        }
    }

    /// <summary>A mouse is on it.</summary>
    public bool Hovered { get; private set; }

    /// <summary>A pointer went down on it and is still down.</summary>
    public bool Held { get; private set; }

    public bool IsSelected => ReferenceEquals(UiEvents.Selected, Object);

    /// <summary>Interactable itself, as are all groups above, and on a canvas that shows.</summary>
    public bool Usable
    {
        get
        {
            if (!_interactable || !Running) return false;
            for (var at = Object.Get<UiRect>(); at is not null; at = at.Parent)
                if (at.OwnCanvas is { Enabled: false } || at.Group is { Enabled: true, Interactable: false }) return false;
            return true;
        }
    }

    public UiWalk Walk { get; set; }

    /// <summary>Seconds until a direction that is still held leads on from here. Long lists want less.</summary>
    public float WalkEvery { get; set; } = 0.12f;

    public UiSelectable? Up { get; set; }

    public UiSelectable? Down { get; set; }

    public UiSelectable? Left { get; set; }

    public UiSelectable? Right { get; set; }

    /// <summary>Hovering, holding, selection or use has changed: time to look different.</summary>
    public event Action? StateChanged;

    public virtual void PointerEnter(PointerEvent pointer)
    {
        Hovered = pointer.Device == InputKind.Mouse;
        NoteState();
    }

    public virtual void PointerExit(PointerEvent pointer)
    {
        Hovered = false;
        NoteState();
    }

    /// <summary>Selects it and shows it held. What can't be used now does nothing.</summary>
    public virtual void PointerDown(PointerEvent pointer)
    {
        if (!Usable)
        {
            // Nor does letting go, should it be usable by then.
            pointer.MayClick = false;
            return;
        }

        UiEvents.Select(Object);
        Held = true;
        NoteState();
    }

    public virtual void PointerUp(PointerEvent pointer)
    {
        Held = false;
        NoteState();
    }

    public virtual void Select() => NoteState();

    public virtual void Deselect() => NoteState();

    /// <summary>Where the selection goes from here, or null.</summary>
    public UiSelectable? Neighbour(Vector2 way)
    {
        var set = Link(way);
        if (set.Exists() || Walk == UiWalk.Explicit)
        {
            // Past those that are hidden or can't be chosen now, once around at most.
            for (var left = All.Count; left > 0 && set.Live() is { } next; left--)
            {
                if (next == this) return null;
                if (next.Usable) return next;
                set = next.Link(way);
            }

            return null;
        }

        var from = Extent;
        UiSelectable? best = null;
        var nearest = (int.MaxValue, float.MaxValue);
        foreach (var other in All)
        {
            var to = other.Extent;
            var off = to.Center - from.Center;
            var gap = new Vector2(Math.Max(to.X - from.Right, from.X - to.Right), Math.Max(to.Y - from.Top, from.Y - to.Top));
            var (ahead, aside, along, apart) = way.X != 0f ? (off.X * way.X, MathF.Abs(off.Y), gap.X, gap.Y) : (off.Y * way.Y, MathF.Abs(off.X), gap.Y, gap.X);
            // What lies below isn't beside, however far it reaches.
            if (ahead <= 1f || (along < 0f && apart > 0f)) continue;
            // What lies straight ahead, if only with a corner, counts more than what is near; among those, the middle does.
            // Lists and columns run downwards: one gets to their end before one gets into the next column, however near that is.
            var cost = (way.Y != 0f ? StepsOutTo(other) : 0, ahead + 0.25f * aside + 4f * Math.Max(0f, apart));
            if (cost.CompareTo(nearest) >= 0 || other.Walk == UiWalk.PointersOnly || !other.Usable || other.IsScrolledAwayFrom(this)) continue;
            nearest = cost;
            best = other;
        }

        return best;
    }

    /// <summary>How many of the elements around this one don't hold the other.</summary>
    private int StepsOutTo(UiSelectable other)
    {
        var steps = 0;
        for (var around = Transform.Parent; around is not null && !other.Transform.IsBelow(around); around = around.Parent) steps++;
        return steps;
    }

    /// <summary>A list has scrolled it out of sight: only whoever is in the list comes there.</summary>
    private bool IsScrolledAwayFrom(UiSelectable from)
    {
        var at = Object.Get<UiRect>();
        while (at is not null && at.Object.Get<UiMask>() is null) at = at.Parent;
        return at is not null && !from.Transform.IsBelow(at.Transform) && !ExtentOf(at).Contains(Extent.Center);
    }

    private UiSelectable? Link(Vector2 way) => way.Y > 0f ? Up : way.Y < 0f ? Down : way.X < 0f ? Left : Right;

    protected override void OnEnabled() => All.Add(this);

    protected override void OnDisabled()
    {
        All.Remove(this);
        Hovered = Held = false;
    }

    protected void NoteState() => Event.Raise(StateChanged, nameof(StateChanged));

    private Rect Extent => Object.Get<UiRect>() is { } rect ? ExtentOf(rect) : default;

    private static Rect ExtentOf(UiRect rect)
    {
        var low = rect.ToScreen(Vector2.Zero);
        var size = rect.ToScreen(rect.Size) - low;
        return new Rect(low.X, low.Y, size.X, size.Y);
    }

    private protected override void Attached() => Object.GetOrAdd<UiRect>();

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics() => All.Clear();
}
