namespace Quellor.Engine;

public enum ShadowMode { On, Off, Only }

/// <summary>Something with materials that cameras can see.</summary>
public abstract class Renderer : Component
{
    private MaterialOverride[] _slots = [];

    /// <summary>One a sub-mesh; further ones draw the whole mesh again.</summary>
    public Material[] Materials { get; set; } = [];

    public Material? Material
    {
        get => Materials.Length > 0 ? Materials[0] : null;
        set => Materials = value is null ? [] : [value];
    }

    /// <summary>Applies to all slots, below each slot's own override.</summary>
    public MaterialOverride Override { get; set; }

    public ShadowMode Shadows { get; set; } = ShadowMode.On;

    /// <summary>Takes it out of the picture without touching <see cref="Component.Enabled"/>, which others may own.</summary>
    public bool Hidden { get; set; }

    /// <summary>Says that it will never move, so that it may be merged with its neighbours.</summary>
    public bool Static { get; set; }

    /// <summary>True when any camera saw it in the last drawn frame. Headless always true.</summary>
    public bool Seen { get; internal set; } = true;

    public abstract Bounds LocalBounds { get; }

    public Bounds Bounds => LocalBounds.Moved(Transform.LocalToWorld);

    public MaterialOverride SlotOverride(int slot) => slot < _slots.Length ? _slots[slot] : default;

    public void SetSlotOverride(int slot, MaterialOverride value)
    {
        if (slot >= _slots.Length) Array.Resize(ref _slots, slot + 1);
        _slots[slot] = value;
    }

    /// <summary>Every renderer that runs, in no order that matters.</summary>
    internal static List<Renderer> All { get; } = [];

    /// <summary>Where this one stands in <see cref="All"/>.</summary>
    internal int Place { get; private set; } = -1;

    /// <summary>What the drawing module remembers of each slot.</summary>
    internal object?[] Remembered { get; set; } = [];

    protected override void OnEnabled()
    {
        Place = All.Count;
        All.Add(this);
    }

    protected override void OnDisabled()
    {
        var last = All[^1];
        All[Place] = last;
        last.Place = Place;
        All.RemoveAt(All.Count - 1);
        Place = -1;
    }

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics() => All.Clear();

    public void ClearOverrides()
    {
        Override = default;
        Array.Clear(_slots);
    }
}

/// <summary>Draws a rigid mesh at its object's pose.</summary>
public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh { get; set; }

    public override Bounds LocalBounds => Mesh.Exists() ? Mesh.Bounds : new Bounds();
}

/// <summary>Draws a mesh that bends with its bones.</summary>
public sealed class SkinnedRenderer : Renderer
{
    public Mesh? Mesh { get; set; }

    /// <summary>In the order of the mesh's bind poses.</summary>
    public Transform[] Bones { get; set; } = [];

    /// <summary>Room for every pose, or the mesh's own bounds when not set.</summary>
    public Bounds? PoseBounds { get; set; }

    public override Bounds LocalBounds => PoseBounds ?? (Mesh.Exists() ? Mesh.Bounds : new Bounds());
}
