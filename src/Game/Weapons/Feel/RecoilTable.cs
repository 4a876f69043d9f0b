/*
 * Gives a gun its own sideways wander by display name. The rows are indexed once into a
 * dictionary, and Find serves FeelV4Recoil, whose Drift and Seed feed the pattern. Drift is added
 * to a sine of amplitude 0.6, so the largest here, 0.35, peaks at 0.95 and stays inside the clamp
 * at 1.
 */
namespace Quellor;

/// <summary>How each gun wanders under fire.</summary>
internal static class RecoilTable
{
    private static readonly Tune[] Rows =
    [
        //   gun                   drift   phase
        new("Kestrel AR",         0.2f,   0f),
        new("Osprey AR",          0.35f,  1.26f),
        new("Harrier AR",         0f,     2.51f),
        new("Shrike AR",         -0.15f,  3.77f),
        new("Goshawk BR",         0.3f,   5.03f),
        new("Bison LMG",          0.25f,  0.7f),
        new("Mammoth LMG",        0.25f,  2.79f),
        new("Warthog LMG",        0.25f,  4.89f),
        new("Cicada SMG",         0.1f,   1.4f),
        new("Wasp SMG",          -0.1f,   2.97f),
        new("Mantis SMG",         0.1f,   4.54f),
        new("Locust PDW",        -0.1f,   6.11f),
        new("Gadfly MP",         -0.1f,   2.1f),
        new("Skeeter MP",         0.15f,  4.19f),
        new("Gnat MP",           -0.2f,   0.01f),
        new("Pike-9",             0.1f,   2.8f),
        new("Dirk-6",            -0.1f,   4.06f),
        new("Glaive-10",          0.15f,  5.31f),
        new("Poleaxe-44",         0.2f,   0.29f),
        new("Halberd-5",          0.25f,  1.54f),
        new("Farwatch SR",        0.1f,   3.5f),
        new("Keeneye DMR",        0.15f,  4.76f),
        new("Longreach DMR",     -0.1f,   6.01f),
        new("Crosswind Carbine",  0.2f,   0.99f),
        new("Homestead Bolt",     0.1f,   2.24f),
        new("Mauler 12",          0.25f,  4.2f),
        new("Ravager 12",         0.25f,  5.77f),
        new("Thresher 12",        0.2f,   1.06f),
        new("Winnower 12",        0.25f,  2.63f),
    ];

    /// <summary>
    /// Has to stand below Rows: static fields are initialised in the order of the text. A gun name
    /// entered twice makes ToDictionary throw, and then the whole class can't be used. Names match
    /// exactly, including case.
    /// </summary>
    private static readonly Dictionary<string, Tune> ByName = Array.ConvertAll(Rows, row => KeyValuePair.Create(row.Gun, row)).ToDictionary();

    /// <summary>
    /// A dictionary throws on a null key, hence the check. For an unlisted gun the result is null,
    /// and the callers use drift 0.25 and a phase hashed from the name.
    /// </summary>
    public static Tune? Find(string? displayName) => displayName is null ? null : ByName.GetValueOrDefault(displayName);

    /// <param name="Drift">The side it pulls to.</param>
    /// <param name="Phase">Start of its pattern, in radians.</param>
    internal sealed record Tune(string Gun, float Drift, float Phase);
}
