/*
 * Looks up what the shop and HUD show of a perk in one table, and turns perks into bits of an int
 * so that a set of them fits in one mask. Names, prices, effects and icons go through a search by
 * perk, which gives an empty row for None and TwinSlings. Static fields are filled from top to
 * bottom, so the table has to stay above what is built from it.
 */
namespace Quellor;

/// <summary>What each perk is called, costs and gives.</summary>
public static class Perks
{
    /// <summary>
    /// Written by hand to equal the cheapest row, Flak Liner; a change of prices doesn't move it.
    /// </summary>
    public const int MinPrice = 1500;

    //                                                     shown           tag       what it gives                              price  icon
    private static readonly (Perk Perk, string Name, string Tag, string Effect, int Price, string Icon)[] Table =
    [
        (Perk.SnapSight,   "Snap Sight",   "SNAP",   "-30% ADS time",                             1750, "perk_snapsight"),
        (Perk.SteadyHands, "Steady Hands", "STEADY", "-25% hip spread · -30% sway",               1750, "perk_steadyhands"),
        (Perk.FleetFoot,   "Fleet Foot",   "FLEET",  "+8% sprint · +20% ADS move",                2250, "perk_fleetfoot"),
        (Perk.FlakLiner,   "Flak Liner",   "FLAK",   "-45% blast damage",                         1500, "perk_flak"),
        (Perk.LongStride,  "Long Stride",  "STRIDE", "2x sprint time",                            2250, "perk_longstride"),
        (Perk.IronNerve,   "Iron Nerve",   "NERVE",  "regen 40% sooner · -50% suppression",       2500, "perk_ironnerve"),
        (Perk.Bandolier,   "Bandolier",    "BANDO",  "+1 frag + flash a wave · carry 6",          2000, "perk_bandolier"),
        (Perk.Quickhands,  "Quickhands",   "QUICK",  "-25% reload time",                          2750, "perk_quickhands"),
        (Perk.QuickDraw,   "Quick Draw",   "DRAW",   "-40% swap time · +25% reserve",             2500, "perk_twin"),
    ];

    /// <summary>Those that are taught, in the order in which they are shown.</summary>
    public static readonly Perk[] All = [.. Table.Select(row => row.Perk)];

    /// <summary>
    /// Made from the enum member's name, not the shown one: SnapSight gives "perk.SnapSight", so
    /// renaming a member changes its id.
    /// </summary>
    private static readonly Phrases<Perk> UnlockIds = new(static perk => $"perk.{perk}");

    /// <summary>
    /// Bits 1 to 7, 9 and 10, which makes 1790; bit 8 is missing because TwinSlings has no row.
    /// </summary>
    public static int ValidMask { get; } = Table.Aggregate(0, (mask, row) => mask | Bit(row.Perk));

    /// <summary>
    /// None would otherwise take bit 0; QuickDraw, number 10, gives 1024.
    /// </summary>
    public static int Bit(Perk perk) => perk == Perk.None ? 0 : 1 << (int)perk;

    /// <summary>
    /// 0 for a perk without a row.
    /// </summary>
    public static int Price(Perk perk) => Row(perk).Price;

    public static string Name(Perk perk) => Row(perk).Name ?? "";

    public static string Effect(Perk perk) => Row(perk).Effect ?? "";

    public static string Icon(Perk perk) => Row(perk).Icon ?? "station_perks";

    public static string UnlockId(Perk perk) => UnlockIds[perk];

    /// <summary>
    /// Tags follow the table, not the bits: mask 6 gives "SNAP | QUICK". Bits without a row are
    /// passed over.
    /// </summary>
    public static string HudTags(int mask) => string.Join(" | ", Table.Where(row => (mask & Bit(row.Perk)) != 0).Select(row => row.Tag));

    private static (Perk Perk, string Name, string Tag, string Effect, int Price, string Icon) Row(Perk perk)
    {
        foreach (var row in Table)
            if (row.Perk == perk) return row;
        // All strings in it are null, hence the fallbacks in the callers.
        return default;
    }
}
