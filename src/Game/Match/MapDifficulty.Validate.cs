/*
 * Checks a table of maps against fixed bounds and against the order in which the maps open.
 * Validate walks the maps by unlockRank, tests each one's numbers, then hands it to Compare
 * together with the map before it. Both add readable lines to one shared list and change no map,
 * so an empty list means that the table keeps these rules.
 */
using System.Globalization;

namespace Quellor;

// A map that opens later is never easier, poorer or calmer than the one before it.
public static partial class MapDifficulty
{
    private const int MaxLead = 6;
    private const int MaxFadeWaves = 6;
    private const int MaxStartCash = 5000;

    /// <summary>One line for each rule that the table of maps breaks.</summary>
    public static List<string> Validate(float armorCap, int maxFrags, int maxFlashbangs, int maxClaymores) =>
        Validate(MapCatalog.All, armorCap, maxFrags, maxFlashbangs, maxClaymores);

    internal static List<string> Validate(IEnumerable<MapInfo> maps, float armorCap, int maxFrags, int maxFlashbangs, int maxClaymores)
    {
        var faults = new List<string>();
        MapInfo? before = null;
        // The sort is stable: maps of equal unlockRank keep their table order and are compared in
        // it.
        foreach (var map in maps.OrderBy(map => map.unlockRank))
        {
            void Range(string name, float value, float least, float most, string note = "")
            {
                // Negated as a whole so that NaN, which fails both comparisons, is reported too.
                // Only the upper bound has slack for float rounding.
                if (!(value >= least && value <= most + 0.0001f)) faults.Add($"{map.id}: {name} {F(value)} is outside {F(least)}..{F(most)}{note}");
            }

            Range("healthMult", map.healthMult, 1f, MaxHealthMult, " (the cap)");
            Range("bossHealthMult", map.bossHealthMult, 1f, MaxBossHealthMult);
            Range("rewardMult", map.rewardMult, 1f, MaxHealthMult);
            Range("specialLead", map.specialLead, 0, MaxLead);
            Range("threatLead", map.threatLead, 0, MaxLead);
            Range("fadeWaves", map.fadeWaves, 0, MaxFadeWaves);
            Range("startCash", map.startCash, 0, MaxStartCash);
            Range("startArmor", map.startArmor, 0f, armorCap, " (the armor cap)");
            Range("startFrags", map.startFrags, 0, maxFrags);
            Range("startFlashbangs", map.startFlashbangs, 0, maxFlashbangs);
            Range("startClaymores", map.startClaymores, 0, maxClaymores);
            Range("twistSwaps", map.twistSwaps, 0, TwistMaxSwaps);
            // Has a twist must equal has swaps: Ambush with 0 swaps is a fault, and so is None
            // with 2.
            if (map.lateTwist != LateTwist.None != map.twistSwaps >= 1) faults.Add($"{map.id}: lateTwist and twistSwaps must be set together");
            if (before is not null) Compare(before, map, faults);
            before = map;
        }

        return faults;
    }

    private static void Compare(MapInfo before, MapInfo map, List<string> faults)
    {
        void NotBelow(string name, float earlier, float value, string why = "")
        {
            // Equal values pass. Only neighbours are compared: of healthMult 1.5, 1.2, 1.3 just
            // the second is reported.
            if (value < earlier) faults.Add($"{map.id}: {name} is below {before.id}'s{why}");
        }

        NotBelow("healthMult", before.healthMult, map.healthMult, " (a later map must not be easier)");
        NotBelow("rewardMult", before.rewardMult, map.rewardMult);
        NotBelow("threatLead", before.threatLead, map.threatLead);
        NotBelow("specialLead", before.specialLead, map.specialLead);
        NotBelow("startCash", before.startCash, map.startCash, " (a later map must not start poorer)");
        NotBelow("startArmor", before.startArmor, map.startArmor);
        NotBelow("twistSwaps", before.twistSwaps, map.twistSwaps);
    }

    /// <summary>
    /// Invariant, so that 3.7 reads the same in any locale.
    /// </summary>
    private static string F(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);
}
