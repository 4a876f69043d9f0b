/*
 * Holds the table of the first bosses, looks bosses up in both rosters, and works the leading boss
 * into a wave. Lookups try this table before they turn to Bosses2. Apply asks BossSchedule who
 * leads the wave on the current map, copies the wave and lets Replace trade one strong enemy for
 * him; if there is none to trade, he joins the last push. Apply places the lead alone, whoever
 * else shares the wave.
 */
namespace Quellor;

/// <summary>The first roster of bosses. Answers for both rosters, and puts bosses into their waves.</summary>
public static partial class BossDefs
{
    public static BossDef[] All { get; } =
    [
        //  role                        id                  name                 file               wave health scale intro job
        new(EnemyRole.SniperAce,        "boss.sniperace",   "Sniper Ace",        "SniperAce",        25,  670f,  1.2f, 2.1f, "Hides in smoke; laser, wall shot") { milestones = [30], headMultiplier = 4f },
        new(EnemyRole.DemolitionChief,  "boss.demochief",   "Demolition Chief",  "DemolitionChief",  35,  980f,  1.2f, 2.1f, "Sticks C4; blows himself up at 20%") { milestones = [40], lastStandAt = DemolitionChief.LastStandAt },
        new(EnemyRole.GunTrio,          "boss.guntrio",     "Gun Trio",          "GunTrio",          45,  1260f, 1.2f, 2.3f, "3 gunners share one health bar") { milestones = [50], teamSize = 3, escortRole = EnemyRole.GunTrio, escortCount = 2 },
        new(EnemyRole.FlameJuggernaut,  "boss.flame",       "Flame Juggernaut",  "FlameJuggernaut",  55,  1260f, 1.2f, 2.4f, "Fire sweep close, molotovs far") { milestones = [60] },
        new(EnemyRole.Houndmaster,      "boss.houndmaster", "Houndmaster",       "Houndmaster",      65,  840f,  1.2f, 2.1f, "Whistles: his bomb dogs lunge") { milestones = [80], escortRole = EnemyRole.Hound, escortVariant = EnemyVariant.Bomb, escortCount = 3 },
        new(EnemyRole.MercenaryCaptain, "boss.mercenary",   "Mercenary Captain", "MercenaryCaptain", 75,  1120f, 1.2f, 2.1f, "Walks in firing from the hip") { escortElite = true, escortCount = 2 },
        new(EnemyRole.Warlord,          "boss.warlord",     "The Warlord",       "Warlord",          100, 1400f, 1.2f, 2.5f, "Gold flare: backup + damage boost") { escortRole = EnemyRole.Bastion, escortVariant = EnemyVariant.Guard, escortElite = true, escortCount = 2, lastPush = true },
    ];

    public static BossDef? For(EnemyRole role)
    {
        foreach (var boss in All)
            if (boss.role == role) return boss;
        // Roles from Bosses2.FirstRole on are looked up in the second roster; a lower one that
        // isn't in the table is no boss.
        return role >= Bosses2.FirstRole ? Bosses2.For(role) : null;
    }

    public static bool IsBoss(EnemyRole role) => role >= EnemyRole.SniperAce && For(role) is not null;

    public static BossDef? Find(string id) => Array.Find(All, boss => boss.id == id) ?? Bosses2.Rows.FirstOrDefault(boss => boss.id == id);

    /// <summary>The boss who leads the wave on the current map.</summary>
    public static BossDef? At(int wave) => BossSchedule.Here(wave) is [var lead, ..] ? For(lead) : null;

    /// <summary>
    /// Keeps the order of the schedule. A role without a definition drops out, so the list can be
    /// shorter than the schedule's.
    /// </summary>
    public static List<BossDef> AllAt(int wave) => [.. BossSchedule.Here(wave).Select(For).OfType<BossDef>()];

    public static bool HasBoss(WaveDef def) => def.pushes.Any(HasBoss);

    public static bool HasBoss(PushDef push)
    {
        // A group with a count of 0 brings nobody, so it doesn't make a boss push.
        foreach (var group in push.groups)
            if (group.count > 0 && IsBoss(group.role)) return true;
        return false;
    }

    /// <summary>Brings the wave's boss in place of its heaviest enemy, or else of a rifleman of the last push.</summary>
    public static WaveDef Apply(int wave, WaveDef def)
    {
        // With nothing to do the same object comes back, not a copy. A wave that has a boss
        // already is left alone, so applying twice doesn't bring two.
        if (At(wave) is not { } boss || def.pushes.Length == 0 || HasBoss(def)) return def;
        var copy = def.Copy();
        var group = new GroupDef(boss.role, 1, SpawnTactic.Assault);
        if (Replace(copy, group, boss.lastPush)) return copy;

        var last = copy.pushes[^1];
        // One man of the largest plain group makes room: of groups of 4 and 6, the 6 becomes 5.
        // The group needs at least two so that it isn't emptied. Without such a group the boss
        // comes on top.
        if (last.groups.Where(static one => one is { IsPlain: true, count: >= 2 }).MaxBy(static one => one.count) is { } largest) largest.count--;
        last.Add(group);
        return copy;
    }

    /// <summary>Puts a boss in the place of one gunship, heavy or shield bearer, whichever weighs most.</summary>
    internal static bool Replace(WaveDef wave, GroupDef boss, bool lastFirst)
    {
        PushDef? from = null;
        var (at, best) = (-1, 0);
        foreach (var push in lastFirst ? wave.pushes.Reverse() : wave.pushes)
            for (var i = 0; i < push.groups.Length; i++)
            {
                // Of equal ranks the first one found stays, which is why the order of the pushes
                // matters. Starting at 0 keeps out groups of rank -1.
                if (Rank(push.groups[i]) <= best) continue;
                (from, at, best) = (push, i, Rank(push.groups[i]));
            }

        if (from is null) return false;
        var groups = from.groups.ToList();
        var heaviest = groups[at];
        groups[at] = boss;
        // Only one body is traded: three heavies become two, with the boss right behind them.
        if (heaviest.count > 1) groups.Insert(at, heaviest with { count = heaviest.count - 1 });
        from.groups = [.. groups];
        // The banner announces a heavy, so it goes when the push has no group of them left.
        if (from.banner == WaveDefinitions.HeavyBanner && !groups.Exists(group => group.role == EnemyRole.Heavy)) from.banner = "";
        return true;
    }

    /// <summary>
    /// The highest number is replaced first. Elite is asked before variant, so an elite heavy with
    /// a variant ranks 1, below a plain heavy's 4.
    /// </summary>
    private static int Rank(GroupDef group) => group.count < 1 ? -1 : group.role switch
    {
        EnemyRole.Kite => 5,
        EnemyRole.Heavy => group.elite ? 1 : group.variant != EnemyVariant.None ? 2 : 4,
        EnemyRole.Bastion => 3,
        _ => -1,
    };
}
