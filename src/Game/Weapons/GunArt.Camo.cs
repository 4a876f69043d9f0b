/*
 * Paints a gun by swapping the materials of a fixed list of renderers. FindPainted fills that list
 * with each renderer's own materials, so it has to run before the first repaint. ApplyCamo then
 * picks a pattern, puts on coated copies or the own materials, and shows or hides the extra parts
 * of a skin.
 */
namespace Quellor;

// The gun's paint: a camouflage, or its skin. Sights, magazines and bare steel keep their own looks.
public sealed partial class GunArt
{
    /// <summary>
    /// Static, so guns with the same material and pattern share one coat; a change to a coat shows
    /// on all of them.
    /// </summary>
    private static readonly Dictionary<(Material, Texture), Material> Coats = [];

    private readonly List<(MeshRenderer Part, Material[] Own)> _painted = [];
    private readonly string _weapon;
    private SceneObject? _skinParts;

    /// <summary>The look that was asked for last, as <see cref="GunSkinRules"/> codes it.</summary>
    public int Camo { get; private set; }

    /// <summary>Where paint may go.</summary>
    public IEnumerable<MeshRenderer> CamoTargets => _painted.Select(static painted => painted.Part);

    public void ApplyCamo(int code)
    {
        if (code != Camo && root.Exists()) Repaint(code);
    }

    private void Repaint(int code)
    {
        // Stored even if no pattern is found: the gun then wears its own materials, and the same
        // code asked again does nothing.
        Camo = code;
        var skin = GunSkinRules.IsSkinCode(code) ? GunSkinCatalog.Find(_weapon) : null;
        var pattern = skin is null ? GunsmithArt.I?.Camo(code) : skin.paint;
        foreach (var (part, own) in _painted)
        {
            if (!part.Exists()) continue;
            // Starts from the own materials, not the current ones, so one paint never lies on top
            // of another.
            part.Materials = pattern.Exists() ? Array.ConvertAll(own, material => Coated(material, pattern)) : own;
            for (var slot = 0; slot < own.Length; slot++)
                part.SetSlotOverride(slot, pattern.Exists() ? new MaterialOverride(Own: ShadeOf(part.Mesh!, slot, own[slot])) : default);
        }

        WearParts(skin?.parts);
    }

    private void FindPainted()
    {
        Add(root);
        // A one-handed gun's slide is painted in any case, a two-handed gun's only if it has more
        // than one material.
        foreach (var part in root.Children)
            if (IsCalled(part, "Stock", "_Top", "Receiver", "Body", "_Cylinder") || (part == slide && (!TwoHanded || IsForeEnd(part)))) Add(part);

        void Add(Transform part)
        {
            if (part.Object.TryGet<MeshRenderer>(out var renderer)) _painted.Add((renderer, renderer.Materials));
        }
    }

    /// <summary>What a hand pulls is painted, what slides inside the gun isn't.</summary>
    private static bool IsForeEnd(Transform slide) => slide.Object.Get<MeshRenderer>() is { Materials.Length: > 1 };

    private static Material Coated(Material material, Texture pattern)
    {
        // Materials without this prefix keep their look even on a painted part.
        if (GunsmithArt.I?.camoPaint is not { } paint || !material.Name.StartsWith("Gun_", StringComparison.Ordinal)) return material;
        if (Coats.TryGetValue((material, pattern), out var known)) return known;
        var coat = material.Copy($"{material.Name}_{pattern.Name}");
        (coat.Effect, coat.Detail) = (paint, pattern);
        return Coats[(material, pattern)] = coat;
    }

    /// <summary>How bright the bare gun is where it has neither edges nor corners: paint takes over only what differs from that.</summary>
    private static float ShadeOf(Mesh mesh, int slot, Material material)
    {
        if (slot >= mesh.Parts.Length || mesh.Colors.Length == 0) return 0.05f;
        var (first, count) = (mesh.Parts[slot].Start, mesh.Parts[slot].Count);
        // Samples large parts: 600 indices give a step of 2 and 300 samples, while fewer than 512
        // are all read.
        var (shades, step) = (new List<float>(256), Math.Max(1, count / 256));
        for (var i = 0; i < count; i += step)
        {
            var colour = Color.FromBytes(mesh.Colors[mesh.Indices[first + i]]);
            if (colour.A > 0.5f) shades.Add(Brightness(colour));
        }

        if (shades.Count == 0) return 0.05f;
        shades.Sort();
        // Takes the shade 60 percent up the sorted list, such as index 180 of 300, so a few very
        // bright or dark corners hardly move it.
        return shades[(int)(shades.Count * 0.6f)] * Brightness(material.Color) * 0.8f;
    }

    private static float Brightness(Color colour) => Vector3.Dot(colour.ToLinear(), new Vector3(0.25f, 0.6f, 0.15f));

    private void WearParts(Template? parts)
    {
        // The parts are spawned once and afterwards only switched on and off. The weapon name
        // never changes, so a later skin finds the same parts.
        if (_skinParts.Exists()) _skinParts.SetActive(parts is not null);
        if (parts is null || _skinParts.Exists()) return;
        _skinParts = parts.Spawn(parent: root);
        _skinParts.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        SetUp(_skinParts);
    }
}
