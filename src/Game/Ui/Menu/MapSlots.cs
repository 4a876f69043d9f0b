/*
 * Supplies the wording and order of maps for the menus, from the catalog and from fixed tables.
 * All sorts the available maps anew at each read, and maps of equal rank keep the catalog's order;
 * MapPage builds its rows from it and divides their height by its count. The rest turns a tier or
 * a map id into text.
 */
namespace Quellor;

/// <summary>What menus say of maps, and of whom one meets there.</summary>
public static class MapSlots
{
    /// <summary>All maps of this build, by the rank that opens them.</summary>
    public static IReadOnlyList<MapInfo> All => [.. MapCatalog.Available().OrderBy(map => map.unlockRank)];

    /// <summary>Whether there is another map to go to.</summary>
    public static bool AnyChoice => MapCatalog.Available().Count > 1;

    /// <summary>
    /// Tier 4 and any number outside 1 to 5 fall through to Elite.
    /// </summary>
    public static string Difficulty(int tier) => tier switch { 1 => "Standard", 2 => "Hardened", 3 => "Veteran", 5 => "Veteran Elite", _ => "Elite" };

    /// <summary>
    /// Tier 2 gives "T2  ·  HARDENED".
    /// </summary>
    public static string TierTag(int tier) => $"T{tier}  ·  {Difficulty(tier).ToUpperInvariant()}";

    /// <summary>In a sentence.</summary>
    public static string EnemyMix(string mapId) => Mix(mapId).Line;

    /// <summary>
    /// Short enough for the one line under ENEMIES on the map card.
    /// </summary>
    public static string EnemyTags(string mapId) => Mix(mapId).Tags;

    /// <summary>
    /// Sentence and tags of a map stand side by side, so a change to its enemies touches one entry.
    /// An id without an entry still gets a text: "Intel withheld" and "-", the same dash the card
    /// shows for a locked map.
    /// </summary>
    private static (string Line, string Tags) Mix(string mapId) => mapId switch
    {
        "dustline" => ("Shield walls, gas carriers, sappers & the Bulwark", "SHIELDS  ·  GAS CARRIERS  ·  SAPPERS  ·  BULWARK"),
        "panefall" => ("Squads on the upper gallery, shield walls in the arcades, helicopter drops through the dome", "SQUADS  ·  SHIELDS  ·  HELI DROPS"),
        "chaffmoor" => ("Flankers in the lanes, marksmen, dog packs & the Bulwark", "FLANKERS  ·  MARKSMEN  ·  DOGS  ·  BULWARK"),
        "rimeyard" => ("Dog packs, shield walls, sappers & gunship runs", "DOGS  ·  SHIELDS  ·  SAPPERS  ·  GUNSHIP"),
        "redline" => ("Armoured wardens, sappers, marksmen & gunship runs", "WARDENS  ·  SAPPERS  ·  MARKSMEN  ·  GUNSHIP"),
        "emberloft" => ("Squads up every stairwell and over every bridge, mortars with open sky & a gunship circling the roofs", "SQUADS  ·  MORTARS  ·  GUNSHIP"),
        "nightweir" => ("Night assault teams, shield walls, dog packs & gunship runs through the roof", "NIGHT TEAMS  ·  SHIELDS  ·  DOGS  ·  GUNSHIP"),
        "kilnscar" => ("Assault squads coming down the benches, mortar teams, heavy guns on the ledges & gunship runs over the bowl", "ASSAULT SQUADS  ·  MORTARS  ·  HEAVY GUNS  ·  GUNSHIP"),
        "zirodidez" => ("Raider rifle squads, breachers, drone packs & a gunship", "RIFLE SQUADS  ·  BREACHERS  ·  DRONES  ·  GUNSHIP"),
        "stillcrane" => ("Squads out of the fog on three levels, shield walls up the stairs & gunship runs level with the slab", "FOG SQUADS  ·  SHIELDS  ·  GUNSHIP"),
        _ => ("Intel withheld", "-"),
    };
}
