namespace Quellor.Engine;

/// <summary>
/// The 32 layers of objects, by name. A mask is an int with one bit a layer. The game names its own layers once at start.
/// </summary>
public static class Layers
{
    public const int Count = 32;

    public const int Default = 0;

    /// <summary>Rays and sweeps of the game skip this one by convention.</summary>
    public const int IgnoreRays = 2;

    public const int Interface = 5;

    private static readonly string[] Names = new string[Count];

    static Layers()
    {
        Names[Default] = "Default";
        Names[IgnoreRays] = "IgnoreRays";
        Names[Interface] = "UI";
    }

    public static void Define(int index, string name) => Names[index] = name;

    /// <summary>The layer of this name, or -1.</summary>
    public static int Index(string name) => Array.IndexOf(Names, name);

    /// <summary>The layers of these names as a mask; unknown names add nothing.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            if (Index(name) is >= 0 and var index) mask |= 1 << index;
        return mask;
    }

    public static bool Contains(int mask, int layer) => (mask & (1 << layer)) != 0;
}
