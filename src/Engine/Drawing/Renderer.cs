namespace Quellor.Engine;

public enum ShadowMode
{
    On,
    Off,

    /// <summary>Its shadow is seen, but not itself.</summary>
    Only,

    /// <summary>A shadow that hardly anybody would miss: weak machines leave it out.</summary>
    Minor,
}

/// <summary>Something with materials that cameras can see.</summary>
public abstract class Renderer : Component
{
    private MaterialOverride[] _slots = [];

    /// <summary>One a sub-mesh; further ones draw the whole mesh again. Assign a new array to change it.</summary>
    public Material[] Materials
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = [];

    public Material? Material
    {
        get => Materials.Length > 0 ? Materials[0] : null;
        set
        {
            if (Materials.Length != 1 || !ReferenceEquals(Materials[0], value)) Materials = value is null ? [] : [value];
        }
    }

    /// <summary>Applies to all slots, below each slot's own override.</summary>
    public MaterialOverride Override { get; set => Set(ref field, value); }

    public ShadowMode Shadows { get; set => Set(ref field, value); }

    /// <summary>Takes it out of the picture without touching <see cref="Component.Enabled"/>, which others may own.</summary>
    public bool Hidden { get; set => Set(ref field, value); }

    /// <summary>Says that it will hardly ever move or change, so that it may be drawn together with its neighbours.</summary>
    public bool Static { get; set => Set(ref field, value); }

    /// <summary>True when any camera saw it in the last drawn frame. Headless always true.</summary>
    public bool Seen => DrawnFrames == 0 || SeenIn >= DrawnFrames - 1;

    public abstract Bounds LocalBounds { get; }

    /// <summary>In world space.</summary>
    public virtual Bounds Bounds => LocalBounds.Moved(Transform.LocalToWorld);

    /// <summary>Every renderer that runs, in no order that matters.</summary>
    internal static List<Renderer> All { get; } = [];

    /// <summary>Pictures drawn so far; 0 when headless.</summary>
    internal static int DrawnFrames { get; set; }

    internal int SeenIn { get; set; }

    /// <summary>Rises when its look changes other than through a material.</summary>
    internal int LookVersion { get; private set; }

    /// <summary>Where this one stands in <see cref="All"/>, or -1.</summary>
    internal int Place { get; private set; } = -1;

    public MaterialOverride SlotOverride(int slot) => slot < _slots.Length ? _slots[slot] : default;

    public void SetSlotOverride(int slot, MaterialOverride value)
    {
        if (SlotOverride(slot) == value) return;
        if (slot >= _slots.Length) Array.Resize(ref _slots, slot + 1);
        _slots[slot] = value;
        Changed();
    }

    /// <summary>Adds what a view sees of it.</summary>
    internal abstract void Collect(DrawList list, in DrawView view);

    private protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Changed();
    }

    private protected void Changed()
    {
        LookVersion++;
        NoteChange();
    }

    /// <summary>Its look has changed, or it has come or gone.</summary>
    private protected virtual void NoteChange() { }

    protected override void OnEnabled()
    {
        Place = All.Count;
        All.Add(this);
        NoteChange();
    }

    protected override void OnDisabled()
    {
        var last = All[^1];
        All[Place] = last;
        last.Place = Place;
        All.RemoveAt(All.Count - 1);
        Place = -1;
        NoteChange();
    }

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics()
    {
        All.Clear();
        DrawnFrames = 0;
    }
}
