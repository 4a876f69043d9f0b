namespace Quellor;

// White hot, as a thermal sight shows the living.
public abstract partial class EnemyBody
{
    private static readonly List<EnemyBody> ThermalBodies = [];
    private static Material? _thermalLook;

    /// <summary>The materials it wore before, a list for each part of the model.</summary>
    private readonly List<(Renderer Part, Material[] Wore)> _thermalSaved = [];

    public bool ThermalHot
    {
        get;
        set
        {
            if (value == field || (value && !IsBuilt)) return;
            field = value;
            if (value) Heat();
            else Cool();
        }
    }

    /// <summary>What is warm of it; gear that it only carries isn't.</summary>
    protected abstract IReadOnlyList<Renderer> Skin { get; }

    public static void ThermalAllCold()
    {
        for (var i = ThermalBodies.Count - 1; i >= 0; i--) ThermalBodies[i].ThermalHot = false;
    }

    private void Heat()
    {
        ThermalBodies.Add(this);
        // The colour of somebody's clothes takes the place of any material's own, but doesn't cover what glows.
        _thermalLook ??= new Material("ThermalWhiteHot") { Shading = Shading.Unlit, Glow = new Color(1.8f, 1.7f, 1.6f) };
        foreach (var part in Skin)
        {
            if (!part.Exists()) continue;
            _thermalSaved.Add((part, part.Materials));
            part.Materials = [.. part.Materials.Select(_ => _thermalLook)];
        }
    }

    private void Cool()
    {
        ThermalBodies.Remove(this);
        foreach (var (part, wore) in _thermalSaved)
            if (part.Exists()) part.Materials = wore;
        _thermalSaved.Clear();
    }
}
