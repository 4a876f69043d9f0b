/*
 * Holds the fixed rows that daily and weekly tasks are drawn from, and finds a row by its id.
 * Picks narrows Pool to one period and one place and takes a row by a number seeded from the date
 * key; Resolve may then swap it for its Fallback. Roll stores the id and, for a featured task, the
 * map, but not target, text or pay. Progress, claims and wording look the row up again through
 * TryGet, so an edited Target or Xp also reaches tasks that players already hold.
 */
using System.Diagnostics.CodeAnalysis;

namespace Quellor;

/// <summary>How a task counts.</summary>
public enum LiveGoal
{
    /// <summary>All there was.</summary>
    Count,

    /// <summary>The best there was.</summary>
    BestRun,

    /// <summary>Maps on which it was at least so much.</summary>
    DistinctMaps,

    /// <summary>All there was on one map, which the day names.</summary>
    FeaturedMap,
}

/// <summary>A task that a day or a week may bring.</summary>
/// <param name="Id">In players' records. The numbers in them are old; what is asked stands in <paramref name="Target"/>.</param>
/// <param name="Slot">Which of the three places it can take.</param>
/// <param name="Least">For <see cref="LiveGoal.DistinctMaps"/>.</param>
/// <param name="MinRank">Lower ranks get <paramref name="Fallback"/>, as does whoever has no button for it.</param>
public sealed record LiveChallengeDef(
    string Id, string Text, LiveStat Stat, int Target, int Xp, int Slot, bool Weekly, LiveGoal Goal = LiveGoal.Count, int Least = 0, int MinRank = 0, string Fallback = "");

// The tables. Their order and number are part of the draw: with a new row everybody gets other tasks from the next day on.
public static partial class LiveChallenges
{
    /// <summary>
    /// Every pair of period and place needs at least one row, because Picks indexes into the rows
    /// that match. A Fallback stays within its row's own period and place, so a swap can't put the
    /// same task into a set twice. Example: at rank 12 a drawn w_wave_25 asks for rank 40 and
    /// becomes w_wave_15. For w_maps_3, Target counts maps while Least is the wave compared on
    /// each: clearing wave 10 is reported as 11, which meets Least = 11, and so does reaching wave
    /// 11.
    /// </summary>
    public static readonly LiveChallengeDef[] Pool =
    [
        //    id                 text                                          what                        how many   xp  place
        Daily("d_kills_100",     "Kill 75 enemies",                            LiveStat.Kills,                   75, 300, 0),
        Daily("d_heads_25",      "Land 15 headshots",                          LiveStat.Headshots,               15, 300, 0),
        Daily("d_waves_12",      "Clear 12 waves",                             LiveStat.WavesCleared,            12, 300, 0),
        Daily("d_smg_40",        "Get 40 kills with SMGs",                     LiveStat.KillsSMG,                40, 300, 1),
        Daily("d_rifle_40",      "Get 40 kills with assault rifles",           LiveStat.KillsRifle,              40, 300, 1),
        Daily("d_shotgun_30",    "Get 30 kills with shotguns",                 LiveStat.KillsShotgun,            30, 300, 1),
        Daily("d_sidearm_20",    "Get 20 kills with sidearms",                 LiveStat.KillsSidearm,            20, 300, 1),
        Daily("d_explosive_10",  "Get 4 kills with explosives",                LiveStat.ExplosiveKills,           4, 300, 1),
        Daily("d_melee_5",       "Get 5 melee kills",                          LiveStat.MeleeKills,               5, 300, 1) with { Fallback = "d_sidearm_20" },
        Daily("d_multi_5",       "Get a multi-kill (3 kills in 2 seconds)",    LiveStat.MultiKills,               1, 350, 1),
        Daily("d_marksman_30",   "Get 30 kills with marksman rifles",          LiveStat.KillsMarksman,           30, 300, 1) with { MinRank = 9, Fallback = "d_rifle_40" },
        Daily("d_lmg_40",        "Get 40 kills with light machine guns",       LiveStat.KillsLMG,                40, 300, 1) with { MinRank = 15, Fallback = "d_smg_40" },
        Daily("d_wave_10",       "Reach wave 10 on any map",                   LiveStat.WaveReached,             10, 400, 2) with { Goal = LiveGoal.BestRun },
        Daily("d_revive_3",      "Revive or be revived once",                  LiveStat.ReviveEvents,             1, 250, 2),
        Daily("d_wavechal_5",    "Complete 5 wave challenges",                 LiveStat.WaveChallenges,           5, 300, 2),
        Daily("d_nodown_5",      "Clear 5 waves without going down",           LiveStat.WavesNoDown,              5, 300, 2),
        Daily("d_map_8",         "Clear 8 waves on {map}",                     LiveStat.WavesCleared,             8, 350, 2) with { Goal = LiveGoal.FeaturedMap },
        Daily("d_armory_5",      "Buy 5 items from the armories",              LiveStat.ArmoryBuys,               5, 250, 2),

        Weekly("w_kills_1500",   "Kill 500 enemies",                           LiveStat.Kills,                  500, 2500, 0),
        Weekly("w_heads_300",    "Land 100 headshots",                         LiveStat.Headshots,              100, 2500, 0),
        Weekly("w_waves_120",    "Clear 120 waves",                            LiveStat.WavesCleared,           120, 2500, 0),
        Weekly("w_wave_25",      "Reach wave 25 on any map",                   LiveStat.WaveReached,             25, 3000, 1) with { Goal = LiveGoal.BestRun, MinRank = 40, Fallback = "w_wave_15" },
        Weekly("w_wave_15",      "Reach wave 15 on any map",                   LiveStat.WaveReached,             15, 3000, 1) with { Goal = LiveGoal.BestRun },
        Weekly("w_maps_3",       "Clear wave 10 on 3 different maps",          LiveStat.WaveReached,              3, 2500, 1) with { Goal = LiveGoal.DistinctMaps, Least = 11, MinRank = 20, Fallback = "w_wave_15" },
        Weekly("w_multi_40",     "Get 10 multi-kills (3 kills in 2 seconds)",  LiveStat.MultiKills,              10, 2500, 1),
        Weekly("w_explosive_100", "Get 30 kills with explosives",              LiveStat.ExplosiveKills,          30, 2500, 1),
        Weekly("w_upgrade_8",    "Upgrade guns at the weapon armory 6 times",  LiveStat.GunUpgrades,              6, 2500, 1) with { MinRank = 12, Fallback = "w_explosive_100" },
        Weekly("w_coop_5",       "Finish 5 co-op runs",                        LiveStat.CoopRuns,                 5, 2000, 2) with { MinRank = 101, Fallback = "w_runs_10" },
        Weekly("w_runs_10",      "Finish 2 runs of 5 waves or more",           LiveStat.RunsFinished,             2, 2000, 2),
        Weekly("w_revive_20",    "Revive or be revived 6 times",               LiveStat.ReviveEvents,             6, 2500, 2),
        Weekly("w_wavechal_40",  "Complete 40 wave challenges",                LiveStat.WaveChallenges,          40, 2500, 2),
        Weekly("w_map_40",       "Clear 40 waves on {map}",                    LiveStat.WavesCleared,            40, 3000, 2) with { Goal = LiveGoal.FeaturedMap },
        Weekly("w_nodown_40",    "Clear 40 waves without going down",          LiveStat.WavesNoDown,             40, 2500, 2),
    ];

    /// <summary>
    /// Must stand below Pool: static fields are initialised in the order they are written, and Pool
    /// would still be null here otherwise. Two rows with the same id make ToDictionary throw, which
    /// fails the whole class at its first use.
    /// </summary>
    private static readonly Dictionary<string, LiveChallengeDef> ById = Pool.ToDictionary(static def => def.Id);

    /// <summary>
    /// A null id is turned into an empty one because the dictionary throws on a null key. A stored
    /// id without a row gives false: that task then gains no progress, can't be claimed, shows no
    /// text, and keeps its set's bonus from becoming ready.
    /// </summary>
    public static bool TryGet(string? id, [NotNullWhen(true)] out LiveChallengeDef? def) => ById.TryGetValue(id ?? "", out def);

    /// <summary>
    /// Goal, Least, MinRank and Fallback keep their defaults unless the row changes them using
    /// "with", which makes a changed copy of the record. The place has to be 0, 1 or 2; Picks asks
    /// for no other.
    /// </summary>
    private static LiveChallengeDef Daily(string id, string text, LiveStat stat, int target, int xp, int slot) => new(id, text, stat, target, xp, slot, Weekly: false);

    /// <summary>
    /// The flag also picks the share of a rank's cost in PayXp, where Xp is only the floor. With a
    /// rank cost of 10000, a weekly row of 2500 pays 3000 (0.3 of it), and a daily row of 300 pays
    /// 400 (0.04 of it).
    /// </summary>
    private static LiveChallengeDef Weekly(string id, string text, LiveStat stat, int target, int xp, int slot) => new(id, text, stat, target, xp, slot, Weekly: true);
}
