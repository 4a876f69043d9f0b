namespace Quellor;

// What others ask of a body.
public sealed partial class EnemyBody
{
    /// <summary>What a warm body looks like through a thermal sight.</summary>
    private static Material? _thermalLook;

    private static readonly List<EnemyBody> ThermalBodies = [];

    /// <summary>The materials it wore before, a list for each part of the model.</summary>
    private readonly List<Material[]> _thermalSaved = [];

    /// <summary>Where its shots, its laser and its flashes start.</summary>
    public Vector3 MuzzlePosition => _muzzle.Exists() ? _muzzle.Position : Transform.Position + Vector3.UnitY * 1.4f + Transform.Forward * 0.6f;

    /// <summary>Where it points while it aims.</summary>
    public Vector3 MuzzleForward => _muzzle.Exists() ? _muzzle.Forward : Transform.Forward;

    /// <summary>White hot, as a thermal sight shows the living.</summary>
    public bool ThermalHot
    {
        get;
        set
        {
            if (value == field || _puppet is null) return;
            field = value;
            if (value) Heat();
            else Cool();
        }
    }

    public static void ThermalAllCold()
    {
        for (var i = ThermalBodies.Count - 1; i >= 0; i--) ThermalBodies[i].ThermalHot = false;
    }

    private void Heat()
    {
        ThermalBodies.Add(this);
        _thermalLook ??= new Material("ThermalWhiteHot") { Shading = Shading.Unlit, Color = new Color(2.6f, 2.5f, 2.35f) };
        foreach (var part in _puppet!.renderers)
        {
            _thermalSaved.Add(part.Exists() ? part.Materials : []);
            if (part.Exists()) part.Materials = [.. part.Materials.Select(_ => _thermalLook)];
        }
    }

    private void Cool()
    {
        ThermalBodies.Remove(this);
        for (var i = 0; i < _thermalSaved.Count; i++)
            if (_puppet!.renderers[i].Exists()) _puppet.renderers[i].Materials = _thermalSaved[i];
        _thermalSaved.Clear();
        ApplyTint();
    }
}
