namespace Quellor.Engine;

// Who bumps into whom. Queries go by their masks alone.
public static partial class Physics
{
    /// <summary>For each layer the mask of those it bumps into.</summary>
    private static readonly int[] Partners = [.. Enumerable.Repeat(Everything, Layers.Count)];

    /// <summary>Lets two colliders pass through one another, or bump again. It lasts until one of them is destroyed.</summary>
    public static void IgnorePair(Collider a, Collider b, bool ignore = true)
    {
        a.Pass(b, ignore);
        b.Pass(a, ignore);
    }

    /// <summary>Lets everything on two layers pass through one another, or bump again.</summary>
    public static void IgnoreLayers(int a, int b, bool ignore = true)
    {
        if (ignore)
        {
            Partners[a] &= ~(1 << b);
            Partners[b] &= ~(1 << a);
        }
        else
        {
            Partners[a] |= 1 << b;
            Partners[b] |= 1 << a;
        }
    }

    public static bool LayersCollide(int a, int b) => Layers.Contains(Partners[a], b);

    /// <summary>Whether two colliders bump into one another when they meet.</summary>
    public static bool Collides(Collider a, Collider b) => LayersCollide(a.Object.Layer, b.Object.Layer) && !a.PassesThrough(b);

    internal static int PartnersOf(int layer) => Partners[layer];

    /// <summary>Followed at once: a question about the old layer, which may be next, would still find it there.</summary>
    private static void LayerChanged(SceneObject changed)
    {
        foreach (var component in changed.Components)
            if (component is Collider collider) collider.Follow();
    }

    private static void ResetPairs()
    {
        Array.Fill(Partners, Everything);
        SceneObject.LayerChanged = LayerChanged;
    }
}
