namespace Quellor;

/// <summary>How each gun wanders under fire.</summary>
internal static class RecoilTable
{
    /// <summary>The gun's own recovery holds.</summary>
    private const float Keep = -1f;

    private static readonly Tune[] Rows =
    [
        //   gun                 recovery drift  phase
        new("Kestrel AR",        Keep,   0.2f,   0f),
        new("Osprey AR",         Keep,   0.35f,  1.26f),
        new("Harrier AR",        Keep,   0f,     2.51f),
        new("Shrike AR",         Keep,  -0.15f,  3.77f),
        new("Goshawk BR",        Keep,   0.3f,   5.03f),
        new("Bison LMG",         Keep,   0.25f,  0.7f),
        new("Mammoth LMG",       Keep,   0.25f,  2.79f),
        new("Warthog LMG",       Keep,   0.25f,  4.89f),
        new("Cicada SMG",        Keep,   0.1f,   1.4f),
        new("Wasp SMG",          Keep,  -0.1f,   2.97f),
        new("Mantis SMG",        Keep,   0.1f,   4.54f),
        new("Locust PDW",        Keep,  -0.1f,   6.11f),
        new("Gadfly MP",         Keep,  -0.1f,   2.1f),
        new("Skeeter MP",        Keep,   0.15f,  4.19f),
        new("Gnat MP",           Keep,  -0.2f,   0.01f),
        new("Pike-9",            Keep,   0.1f,   2.8f),
        new("Dirk-6",            Keep,  -0.1f,   4.06f),
        new("Glaive-10",         Keep,   0.15f,  5.31f),
        new("Poleaxe-44",        Keep,   0.2f,   0.29f),
        new("Halberd-5",         0.8f,   0.25f,  1.54f),
        new("Farwatch SR",       0.9f,   0.1f,   3.5f),
        new("Keeneye DMR",       0.85f,  0.15f,  4.76f),
        new("Longreach DMR",     0.85f, -0.1f,   6.01f),
        new("Crosswind Carbine", 0.8f,   0.2f,   0.99f),
        new("Homestead Bolt",    0.85f,  0.1f,   2.24f),
        new("Mauler 12",         Keep,   0.25f,  4.2f),
        new("Ravager 12",        Keep,   0.25f,  5.77f),
        new("Thresher 12",       Keep,   0.2f,   1.06f),
        new("Winnower 12",       Keep,   0.25f,  2.63f),
    ];

    private static readonly Dictionary<string, Tune> ByName = Array.ConvertAll(Rows, row => KeyValuePair.Create(row.Gun, row)).ToDictionary();

    public static Tune? Find(string? displayName) => displayName is null ? null : ByName.GetValueOrDefault(displayName);

    /// <param name="Recovery">Share of the kick that returns.</param>
    /// <param name="Drift">The side it pulls to.</param>
    /// <param name="Phase">Start of its pattern, in radians.</param>
    internal sealed record Tune(string Gun, float Recovery, float Drift, float Phase);
}
