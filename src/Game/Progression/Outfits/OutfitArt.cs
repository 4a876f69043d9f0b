namespace Quellor;

/// <summary>
/// What the outfits look like. A body changes clothes by getting another mesh and other cloth on the same bones, at any time. Whoever wears none of them, such as a companion, stays as he is.
/// </summary>
public sealed class OutfitArt
{
    /// <summary>Names of assets.</summary>
    public sealed record Entry(string body, string cloth);

    private static readonly List<SkinnedRenderer> Parts = [];

    /// <summary>By their numbers in <see cref="OutfitDefs"/>.</summary>
    public Entry[] outfits = [];

    /// <summary>Null where the content has no outfits.</summary>
    public static OutfitArt? I => Assets.Load<OutfitArt>("OutfitArt");

    /// <summary>Dresses a soldier's model.</summary>
    public static void Dress(SceneObject model, byte outfit)
    {
        if (I is not { } art) return;
        var look = art.outfits[OutfitDefs.Get(outfit).id];
        model.GetInChildren(Parts, includeInactive: true);
        foreach (var part in Parts)
        {
            if (!part.Mesh.Exists() || !Array.Exists(art.outfits, other => other.body == part.Mesh.Name)) continue;
            part.Mesh = Assets.Load<Mesh>(look.body);
            // What follows the cloth carries its colours in the mesh.
            part.Materials = [Assets.Load<Material>(look.cloth)!, .. part.Materials[1..]];
        }

        Parts.Clear();
    }
}
