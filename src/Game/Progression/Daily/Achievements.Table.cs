/*
 * Lays down the deeds, their thresholds and pay, and the banners, while the other half of
 * Achievements counts, opens and pays against them. A deed names a key; Evaluate reads the count
 * under that key in the save and compares it with Tiers, so deeds that share a key move together:
 * a best wave of 80 opens all of HOLDOUT and the first step of THE LONG NIGHT. Tiers must rise
 * from left to right, and Xp and Tokens need an entry for each tier, because Claim reads them by
 * the same index. Ids and keys are written into saves, so changing one cuts the deed off from what
 * was stored.
 */
namespace Quellor;

/// <summary>
/// Sorts the deeds for totals and percentages; TiersIn and UnlockedTiers take null for all groups
/// together, and then the secrets count as well. A deed belongs to one group only. AchievementSave
/// keeps ids and step numbers but no group, so moving a deed to another group leaves its progress
/// alone and changes just the sums.
/// </summary>
public enum AchGroup { Combat, Survival, Maps, Squad, Arsenal, Progression, Secret }

/// <summary>A deed in one to three steps.</summary>
/// <param name="Desc">{0} stands for what the step asks for, {0|one|many} for the word that goes with it.</param>
/// <param name="Key">What counts for it.</param>
/// <param name="Title">Won with the last step, as is the banner.</param>
/// <param name="Hidden">Nobody is told what it is before it was done.</param>
public sealed record AchievementDef(
    string Id, AchGroup Group, string Name, string Desc, string Key, long[] Tiers, int[] Xp, int[] Tokens, string Title = "", string Banner = "", bool Hidden = false);

/// <summary>A colour behind the player's name.</summary>
public readonly record struct LiveBanner(string id, string name, Color color);

// The tables.
public static partial class Achievements
{
    // Keys of what is counted. Those of single statistics stand in KeyOf.
    public const string BestWave = "best.wave", BestCoopWave = "best.coopwave", Rank = "rank", PrestigePoints = "prestige.points", PrestigePaths = "prestige.paths", GunMaxKills = "gun.maxkills";

    /// <summary>Of these, what counts is how many different ones there were.</summary>
    public const string SetCompanions = "set.companions", SetGuns = "set.guns", SetMk4 = "set.mk4", SetItems = "set.items", SetPaths = "set.paths";

    /// <summary>Secrets.</summary>
    public const string Collateral = "s.collateral", Bystander = "s.bystander", NineLives = "s.ninelives", NightShift = "s.nightshift", SidearmOnly = "s.sidearmonly";

    /// <summary>
    /// Pay by step, from bronze to gold: an ordinary deed brings 3000 XP in all before the cap and
    /// its one token with gold, a map deed 4600 XP and two tokens. The deeds hold these very arrays
    /// and not copies, so writing to an element would change the pay of each deed that shares it.
    /// Static fields are set in the order of the text, so these must stay above All, which would
    /// otherwise take null from them.
    /// </summary>
    private static readonly int[] StdXp = [250, 750, 2000], StdTokens = [0, 0, 1], MapXp = [400, 1200, 3000], MapTokens = [0, 0, 2];

    /// <summary>
    /// One map deed is made from each pair, in this order, between Survival and Squad. The id goes
    /// into the deed's id and its count key, and it is what MapCatalog is asked for; the title is
    /// won with the third step. A new pair adds three steps to the Maps group and to the total,
    /// which lowers the percentages of players who already have some. This too has to stand above
    /// All, which runs through it while it is being set.
    /// </summary>
    private static readonly (string Id, string Title)[] MapTitles =
    [
        ("zirodidez", "SALT RAT"), ("redline", "REDLINER"), ("dustline", "DUST WALKER"), ("rimeyard", "RIME HAND"), ("chaffmoor", "MOOR WARDEN"),
        ("nightweir", "WEIR WATCH"), ("stillcrane", "CRANE HAND"), ("panefall", "GLASS RUNNER"), ("emberloft", "EMBER BORN"), ("kilnscar", "KILN SCARRED"),
    ];

    /// <summary>As the page lists them.</summary>
    public static readonly AchievementDef[] All =
    [
        Of(AchGroup.Combat, "ach_kills",     "BODY COUNT",     "Kill {0} enemies.",                             "kills",       500, 5000, 25000) with { Title = "RELENTLESS", Banner = "crimson" },
        Of(AchGroup.Combat, "ach_heads",     "SHARPSHOOTER",   "Land {0} headshots.",                           "heads",       100, 1000, 5000) with { Title = "DEAD EYE" },
        Of(AchGroup.Combat, "ach_smg",       "CLOSE QUARTERS", "Get {0} kills with SMGs.",                      "k.smg",       250, 1500, 5000),
        Of(AchGroup.Combat, "ach_rifle",     "RIFLEMAN",       "Get {0} kills with assault rifles.",            "k.rifle",     250, 1500, 5000),
        Of(AchGroup.Combat, "ach_shotgun",   "DOORKICKER",     "Get {0} kills with shotguns.",                  "k.shotgun",   150, 1000, 3000),
        Of(AchGroup.Combat, "ach_marksman",  "LONG WATCH",     "Get {0} kills with marksman rifles.",           "k.marksman",  100, 750, 2500),
        Of(AchGroup.Combat, "ach_lmg",       "BULLET HOSE",    "Get {0} kills with light machine guns.",        "k.lmg",       250, 1500, 5000),
        Of(AchGroup.Combat, "ach_sidearm",   "LAST RESORT",    "Get {0} kills with sidearms.",                  "k.sidearm",   100, 500, 2000),
        Of(AchGroup.Combat, "ach_melee",     "HANDS ON",       "Get {0} melee kills.",                          "k.melee",     25, 150, 500) with { Title = "BARE KNUCKLE" },
        Of(AchGroup.Combat, "ach_explosive", "DEMOLITIONS",    "Get {0} kills with explosives.",                "k.explosive", 50, 400, 1500) with { Title = "BLAST CHIEF" },
        Of(AchGroup.Combat, "ach_multi",     "CROWD CONTROL",  "Get {0} multi-kills (3 kills in 2 seconds).",   "multi",       10, 100, 500),

        Of(AchGroup.Survival, "ach_wave",      "HOLDOUT",        "Reach wave {0} on any map.",                          BestWave,   10, 25, 50) with { Title = "HOLDOUT", Banner = "ember" },
        Of(AchGroup.Survival, "ach_wave_deep", "THE LONG NIGHT", "Reach wave {0} on any map.",                          BestWave,   75, 90, 100) with { Title = "LAST LIGHT" },
        Of(AchGroup.Survival, "ach_extract",   "RIDE OUT",       "Reach wave 100 and call the extraction {0} times.",   "extract",  1, 2, 3) with { Title = "RIDE OUT", Banner = "gold_leaf" },
        Of(AchGroup.Survival, "ach_nodown",    "UNTOUCHED",      "Clear {0} waves without going down.",                 "nodown",   25, 200, 1000) with { Title = "UNTOUCHED" },
        Of(AchGroup.Survival, "ach_revives",   "MEDIC",          "Revive a teammate {0} times.",                        "revives",  10, 30, 75) with { Title = "FIELD MEDIC" },
        Of(AchGroup.Survival, "ach_waves",     "GRINDER",        "Clear {0} waves.",                                    "waves",    100, 750, 2000),
        Of(AchGroup.Survival, "ach_wavechal",  "OVERACHIEVER",   "Complete {0} wave challenges.",                       "wavechal", 25, 250, 1000),

        .. MapTitles.Select(static map => OfMap(map.Id, map.Title)),

        Of(AchGroup.Squad, "ach_companions",   "FULL ROSTER",          "Play a match with {0} different companions.",                        SetCompanions,  2, 3, 4) with { Title = "SQUAD LEADER" },
        Of(AchGroup.Squad, "ach_comp_revived", "NEVER ALONE",          "Get revived by a companion {0} times.",                              "revived.comp", 5, 15, 40),
        Of(AchGroup.Squad, "ach_fullsquad",    "FOUR STRONG",          "Clear a wave with a full squad of four in {0} {0|match|matches}.",   "fullsquad",    1, 10, 50),
        Of(AchGroup.Squad, "ach_coop",         "SIDE BY SIDE",         "Finish {0} co-op {0|run|runs}.",                                     "coop",         1, 10, 25) with { Title = "TRUE PARTNER", Banner = "field_green" },
        Of(AchGroup.Squad, "ach_coop_wave",    "SHOULDER TO SHOULDER", "Reach wave {0} in co-op.",                                           BestCoopWave,   10, 25, 50),

        Of(AchGroup.Arsenal, "ach_guns",     "COLLECTOR",     "Buy {0} different guns.",                          SetGuns,     5, 15, 25) with { Title = "COLLECTOR" },
        Of(AchGroup.Arsenal, "ach_upgrades", "TINKERER",      "Upgrade guns {0} times.",                          "upgrades",  10, 40, 100),
        Of(AchGroup.Arsenal, "ach_mk4",      "ARMOR PIERCER", "Take {0} {0|gun|different guns} to Mk IV.",        SetMk4,      1, 5, 15) with { Title = "ARMORER" },
        Of(AchGroup.Arsenal, "ach_items",    "QUARTERMASTER", "Buy {0} different equipment and support items.",   SetItems,    5, 10, 15),
        Of(AchGroup.Arsenal, "ach_gunkills", "OLD FAITHFUL",  "Get {0} kills with one gun.",                      GunMaxKills, 500, 2000, 5000),

        Of(AchGroup.Progression, "ach_rank",     "UP THE LADDER",    "Reach rank {0}.",                   Rank,           10, 30, 60) with { Title = "VETERAN" },
        Of(AchGroup.Progression, "ach_rank100",  "TOP OF THE CHAIN", "Reach rank {0}.",                   Rank,           80, 90, 100) with { Title = "SUPREME", Banner = "night_order" },
        Of(AchGroup.Progression, "ach_prestige", "ASCENDANT",        "Earn {0} prestige points.",         PrestigePoints, 10, 30, 58) with { Title = "ASCENDANT" },
        Of(AchGroup.Progression, "ach_path",     "PATHFINDER",       "Max {0} prestige {0|path|paths}.",  PrestigePaths,  1, 2, 3) with { Title = "PATHFINDER" },

        Secret("ach_s_collateral",  "LINED UP",      "Kill 3 enemies with a single shot.",                                    Collateral),
        Secret("ach_s_bystander",   "BYSTANDER",     "Clear a wave from wave 5 on without killing anyone yourself.",          Bystander),
        Secret("ach_s_ninelives",   "NINE LIVES",    "Go down 3 times in one run and still clear the next wave.",             NineLives),
        Secret("ach_s_nightshift",  "NIGHT SHIFT",   "Finish a run between midnight and 4 am.",                               NightShift),
        Secret("ach_s_sidearmonly", "SIDEARM SAINT", "Reach wave 10 with 20 kills or more, every gun kill with a sidearm.",   SidearmOnly),
    ];

    /// <summary>Won with deeds.</summary>
    public static readonly LiveBanner[] Banners =
    [
        new("crimson", "Crimson", Color.Hex("9E2B25")), new("ember", "Ember", Color.Hex("D9622B")), new("gold_leaf", "Gold Leaf", Color.Hex("D8B04A")),
        new("night_order", "Night Order", Color.Hex("2C3550")), new("field_green", "Field Green", Color.Hex("4E6B3A")),
    ];

    /// <summary>Each week has one of them for whoever does all its tasks.</summary>
    public static readonly LiveBanner[] WeeklyBanners =
    [
        new("wk_dune", "Dune", Color.Hex("C49A63")), new("wk_frost", "Frost", Color.Hex("8FB4C9")), new("wk_rust", "Rust", Color.Hex("8C4A2F")), new("wk_tide", "Tide", Color.Hex("2F6F7A")),
        new("wk_ash", "Ash", Color.Hex("6E6A64")), new("wk_olive", "Olive Drab", Color.Hex("5F6234")), new("wk_signal", "Signal", Color.Hex("E0A21F")), new("wk_smoke", "Smoke", Color.Hex("3E4247")),
    ];

    /// <summary>Where a statistic is kept; null for the best wave, which is kept in several places.</summary>
    public static string? KeyOf(LiveStat stat) => stat switch
    {
        LiveStat.Kills => "kills",
        LiveStat.Headshots => "heads",
        LiveStat.KillsSidearm => "k.sidearm",
        LiveStat.KillsSMG => "k.smg",
        LiveStat.KillsRifle => "k.rifle",
        LiveStat.KillsShotgun => "k.shotgun",
        LiveStat.KillsMarksman => "k.marksman",
        LiveStat.KillsLMG => "k.lmg",
        LiveStat.MeleeKills => "k.melee",
        LiveStat.ExplosiveKills => "k.explosive",
        LiveStat.MultiKills => "multi",
        LiveStat.WavesCleared => "waves",
        LiveStat.WaveChallenges => "wavechal",
        LiveStat.Revives => "revives",
        LiveStat.ReviveEvents => "revive.events",
        LiveStat.RevivedByCompanion => "revived.comp",
        LiveStat.WavesNoDown => "nodown",
        LiveStat.RunsFinished => "runs",
        LiveStat.CoopRuns => "coop",
        LiveStat.Extractions => "extract",
        LiveStat.ArmoryBuys => "armory",
        LiveStat.GunUpgrades => "upgrades",
        LiveStat.GunsBought => "gunsbought",
        LiveStat.FullSquadMatches => "fullsquad",
        _ => null,
    };

    /// <summary>
    /// Key of the best wave on one map, so "redline" gives "map.wave.redline". OfMap puts it into
    /// the deed, and whoever raises the count has to build the key here as well, or the deed would
    /// read 0. It follows a best, so it belongs with Max; Add would sum up the waves of different
    /// matches.
    /// </summary>
    public static string MapWave(string map) => $"map.wave.{map}";

    /// <summary>
    /// Makes a deed of three steps with the standard pay and neither title nor banner; the table
    /// adds those by "with", which copies the record but keeps the same arrays. The thresholds are
    /// totals since the beginning and not amounts on top of the last step: with 500, 5000 and
    /// 25000, silver comes at 5000 kills, not at 5500. Left empty, Title and Banner make Win hand
    /// out nothing when the last step is paid.
    /// </summary>
    private static AchievementDef Of(AchGroup group, string id, string name, string desc, string key, long bronze, long silver, long gold) =>
        new(id, group, name, desc, key, [bronze, silver, gold], StdXp, StdTokens);

    /// <summary>
    /// Map deeds have their own pay and take the title at once, so they are built here and not with
    /// Of. It runs while All is being set up, and so MapCatalog has to be able to answer by the
    /// time this class is first used.
    /// </summary>
    private static AchievementDef OfMap(string map, string title)
    {
        // A map that the catalogue doesn't know keeps its deed and shows its id as the name, so
        // the number of steps doesn't depend on the catalogue. The name is read once and stays in
        // the record; a display name changed later wouldn't show here.
        var name = MapCatalog.Get(map)?.displayName ?? map;
        // The text names all three waves and has no {0}, so Describe gives the same sentence for
        // each step. The numbers stand in it a second time and must be changed together with the
        // thresholds. Id and key are made from the map's id and not from its display name, so
        // renaming a map on screen doesn't lose what was saved.
        return new AchievementDef($"ach_map_{map}", AchGroup.Maps, name.ToUpperInvariant(), $"Reach wave 20, then wave 50, then wave 65 on {name}.", MapWave(map), [20, 50, 65], MapXp, MapTokens, title);
    }

    /// <summary>
    /// A secret has a single step that opens as soon as its count reaches 1, and pays 1000 XP
    /// before the cap and one token. Its name serves as the title too, so LINED UP is both the deed
    /// and what the player may wear. With one step, TierName gives no metal, and Revealed holds the
    /// deed back until Evaluate has opened it. The text needs no {0}, since there is no number to
    /// fill in.
    /// </summary>
    private static AchievementDef Secret(string id, string name, string desc, string key) => new(id, AchGroup.Secret, name, desc, key, [1], [1000], [1], name, Hidden: true);
}
