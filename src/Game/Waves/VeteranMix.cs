/*
 * Holds the settings, the menu and the steps that trade plain riflemen for elites and specialists.
 * Apply copies the wave, turns the riflemen it removes into a budget of threat, spends that on
 * elite upgrades first and specialists second, and then lowers the alive caps. Ramp scales the
 * removal and the cut, while Applies decides whether a wave is changed at all. Settings and
 * Enabled are static and read on each call, so a change to them takes effect at the next one.
 */
namespace Quellor;

/// <summary>When and how plain riflemen give way to fewer, harder soldiers.</summary>
public sealed class VeteranMixSettings
{
    /// <summary>
    /// Ramp is above 0 on this wave already: with 40 and 60 it gives 1/21 at wave 40, 11/21 at 50
    /// and 1 at 60.
    /// </summary>
    public int fromWave = 40;
    public int fullAtWave = 60;

    /// <summary>Share of the riflemen that stay.</summary>
    public float keepAtFull = 0.55f;

    /// <summary>Share of what they were worth that comes back as specialists.</summary>
    public float threatBack = 0.9f;

    public float operatorShare = 0.35f;
    public int maxSpecialsPerWave = 4;
    public int aliveCutAtFull = 3;
    public int aliveFloor = 10;
    public int hardAliveSolo = 6;
    public int hardAliveCoop = 9;
    public bool milestones = true;
}

/// <summary>A specialist that the mix may buy.</summary>
public readonly record struct VeteranPick(
    string label, EnemyRole role, int count, SpawnTactic tactic, int fromWave, int maxPerWave, bool elite, float cost, EnemyVariant variant = EnemyVariant.None);

/// <summary>Exchanges riflemen for specialists of equal threat. Themed waves have their own mix and stay as they are.</summary>
public static partial class VeteranMix
{
    private const float OperatorUpgradeCost = 0.6f;
    private const int MaxOperatorUpgrades = 4;

    //                     label          role                 count  tactic                from max elite  cost
    private static readonly VeteranPick[] Menu =
    [
        new("warden",      EnemyRole.Armored,  1, SpawnTactic.Assault,   40, 2, false, 3.5f),
        new("spotter",     EnemyRole.Marksman, 1, SpawnTactic.Overwatch, 40, 1, false, 2f),
        new("riot shield", EnemyRole.Bastion,  1, SpawnTactic.Assault,   40, 1, true,  6f),
        new("shroud",      EnemyRole.Shroud,   1, SpawnTactic.Assault,   45, 1, false, 2.5f),
        new("sapper",      EnemyRole.Sapper,   1, SpawnTactic.Flank,     40, 1, false, 2.5f),
        new("gas",         EnemyRole.Censer,   1, SpawnTactic.Assault,   50, 1, false, 3f),
    ];

    public static bool Enabled { get; set; } = true;

    public static VeteranMixSettings Settings { get; set; } = new();

    /// <summary>How far the mix has come, 0 to 1.</summary>
    public static float Ramp(int wave)
    {
        if (!Enabled || wave > 99 || wave < Settings.fromWave) return 0f;
        // A fullAtWave at or before fromWave gives the whole mix at once, which also keeps the
        // divisor from reaching zero.
        return Settings.fromWave >= Settings.fullAtWave ? 1f : Maths.Clamp01((wave - Settings.fromWave + 1f) / (Settings.fullAtWave - Settings.fromWave + 1f));
    }

    /// <summary>
    /// Themed waves, 22 to 99, are turned away here whatever the ramp says. HardAliveCap asks only
    /// Ramp, so its cap does not depend on this answer.
    /// </summary>
    public static bool Applies(int wave) => Ramp(wave) > 0f && (Settings.milestones || !ClimbTuning.IsMilestone(wave)) && !WaveThemes.Themed(wave);

    public static bool IsHard(EnemyRole role) => EnemyArchetype.Of(role).group is EnemyGroup.Specialists or EnemyGroup.Rare;

    /// <summary>Most hard enemies alive at once.</summary>
    public static int HardAliveCap(int wave, bool coopTable) =>
        Ramp(wave) == 0f ? int.MaxValue : coopTable ? Settings.hardAliveCoop : Settings.hardAliveSolo;

    /// <summary>A rifleman without anything special about him.</summary>
    public static bool Plain(GroupDef group) => group is { IsPlain: true, count: >= 1, tactic: not (SpawnTactic.Escort or SpawnTactic.HeliDrop) };

    public static int PlainRiflemen(WaveDef def) => def.Groups.Where(Plain).Sum(static group => group.count);

    public static WaveDef Apply(int wave, WaveDef source)
    {
        if (source.pushes.Length == 0 || !Applies(wave)) return source;
        // The steps below lower counts and add groups in place, so they work on the copy and not
        // on the caller's wave.
        var def = source.Copy();
        var pushes = def.pushes;
        var ramp = Ramp(wave);
        var riflemen = PlainRiflemen(def);
        // Leaves at least as many riflemen as there are pushes. At full ramp and keepAtFull 0.55,
        // 40 riflemen lose 18.
        var remove = Math.Min(Maths.RoundToInt(ramp * (1f - Settings.keepAtFull) * riflemen), Math.Max(riflemen - pushes.Length, 0));
        var budget = 0f;
        for (; remove > 0 && TakeOne(pushes) is { } taken; remove--) budget += WaveDefinitions.Cost(taken);

        var upgrades = 0;
        // A budget of 6 gives 6 * 0.9 * 0.35 / 0.6 = 3.15, so 3 upgrades. The tiny addend keeps a
        // whole result from being floored to one less by float rounding.
        var wanted = Math.Min((int)MathF.Floor(budget * Settings.threatBack * Settings.operatorShare / OperatorUpgradeCost + 0.0001f), MaxOperatorUpgrades);
        while (upgrades < wanted && UpgradeOne(pushes)) upgrades++;

        // Charges only the upgrades that were made, so what UpgradeOne could not place goes to
        // specialists. With 3 made from a budget of 6, 5.4 - 1.8 = 3.6 is left.
        var left = budget * Settings.threatBack - OperatorUpgradeCost * upgrades;
        left = AddSpecialists(pushes, wave, left);
        // Spends the remainder on more elites, under the same limit as the first round. The
        // threshold sits just under the cost of 0.6 to allow for rounding.
        while (upgrades < MaxOperatorUpgrades && left >= 0.5999f && UpgradeOne(pushes))
        {
            upgrades++;
            left -= OperatorUpgradeCost;
        }

        var cut = Maths.RoundToInt(ramp * Settings.aliveCutAtFull);
        def.maxAliveSolo = Cut(def.maxAliveSolo, cut);
        def.maxAliveCoop = Cut(def.maxAliveCoop, cut);
        return def;
    }

    /// <summary>Takes one rifleman from the largest plain group, but never a push's only soldier.</summary>
    internal static EnemyRole? TakeOne(PushDef[] pushes)
    {
        PushDef? from = null;
        GroupDef? largest = null;
        foreach (var push in pushes)
        {
            var manned = push.groups.Count(group => group.count > 0);
            foreach (var group in push.groups)
            {
                // Only a larger group replaces the one found, so the earliest of equal groups
                // gives up the soldier.
                if (!Plain(group) || (group.count == 1 && manned < 2) || group.count <= (largest?.count ?? 0)) continue;
                from = push;
                largest = group;
            }
        }

        if (largest is null) return null;
        if (largest.count > 1) largest.count--;
        else from!.Remove(largest);
        return largest.role;
    }

    /// <summary>Makes one rifleman elite, from the last push backwards.</summary>
    internal static bool UpgradeOne(PushDef[] pushes)
    {
        // Looks through all pushes for a group of two or more before it settles for a lone
        // rifleman.
        foreach (var least in (ReadOnlySpan<int>)[2, 1])
            foreach (var push in pushes.Reverse())
            {
                if (Array.Find(push.groups, group => Plain(group) && group.count >= least) is not { } group) continue;
                push.MakeElite(group);
                return true;
            }

        return false;
    }

    private static float AddSpecialists(PushDef[] pushes, int wave, float left)
    {
        // Specialists stay out of pushes with a heavy, a gun crew or a boss, unless there is no
        // other push.
        var targets = Array.FindAll(pushes, push => !HeavyPush(push));
        if (targets.Length == 0) targets = pushes;
        var taken = new int[Menu.Length];
        var placed = 0;
        // A pass buys each row at most once, so a second warden has to wait until the other rows
        // have had their turn.
        for (var pass = 0; pass < 3; pass++)
        {
            for (var j = 0; j < Menu.Length && placed < Settings.maxSpecialsPerWave; j++)
            {
                // The starting row shifts with the wave, so the same budget does not favour the
                // same specialists each time: wave 45 starts at row 3, the shroud.
                var row = (j + wave) % Menu.Length;
                var pick = Menu[row];
                // Skips a row that is too dear instead of stopping, so a cheaper one further on
                // can still be bought.
                if (wave < pick.fromWave || taken[row] >= pick.maxPerWave || pick.cost > left + 0.0001f) continue;
                // Starts at the second target and goes round: with three targets the order is 1,
                // 2, 0, 1.
                var target = targets[(placed + 1) % targets.Length];
                target.Add(new GroupDef(pick.role, pick.count, pick.tactic, pick.elite, pick.variant));
                placed++;
                taken[row]++;
                left -= pick.cost;
            }
        }

        return left;
    }

    private static bool HeavyPush(PushDef push) =>
        push.groups.Any(group => group.role is EnemyRole.Heavy or EnemyRole.GunCrew || BossDefs.IsBoss(group.role));

    /// <summary>
    /// Never goes below the floor, nor raises a cap already under it. With floor 10 and cut 3, 20
    /// becomes 17, 12 becomes 10 and 8 stays 8.
    /// </summary>
    private static int Cut(int cap, int cut) => Math.Max(Math.Min(cap, Settings.aliveFloor), cap - cut);
}
