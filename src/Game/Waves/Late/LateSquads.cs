/*
 * Reworks a planned wave from 30 on so that its specialists come, where possible, out of the
 * soldiers already in it. Apply works on a copy, in fixed order: it gives the gun's push a guard,
 * adds a mortar crew to the first push, then puts up to four soldiers on ropes in one push.
 * TakeOne serves all three steps and takes from the plain group that EliteOperators.Drift prices
 * lowest. The wave tests decide when mortars and helicopters come, while SentinelOrder stands
 * apart and only touches heavies.
 */
namespace Quellor;

/// <summary>Mortar teams, squads on ropes and the guards of heavy guns. Everybody they need is taken from the wave's riflemen.</summary>
public static partial class LateSquads
{
    /// <summary>
    /// Apply returns earlier waves untouched and Validate reports any special due before this one,
    /// so the start waves below must not drop under it.
    /// </summary>
    private const int FromWave = 30;
    private const int SentinelFromWave = 65;
    private const int HeliFromWave = 75, HeliEvery = 4, HeliSquad = 4, HeliPush = 1;
    private const int MortarFromWave = 30, MortarEvery = 3, MortarCrewSize = 2;
    private const int LastWave = 99;

    public static WaveDef Apply(int wave, WaveDef source)
    {
        if (source.pushes.Length == 0 || wave < FromWave) return source;
        var def = source.Copy();
        if (PushWith(def.pushes, EnemyRole.GunCrew) is { } gunLine) MakeGuard(def.pushes, gunLine);
        if (MortarWave(wave) && PushWith(def.pushes, EnemyRole.MortarCrew) is null)
        {
            def.pushes[0].Add(new GroupDef(EnemyRole.MortarCrew, MortarCrewSize, SpawnTactic.Pit));
            // Two soldiers make room for the crew. The result is ignored: when nobody can be
            // spared, the crew still comes and the wave grows.
            for (var i = 0; i < MortarCrewSize; i++) TakeOne(def.pushes, role => EliteOperators.Drift(role.role, role.count, joins: -1));
        }

        if (HeliWave(wave)) ToRopes(def.pushes, def.pushes[Math.Min(HeliPush, def.pushes.Length - 1)]);
        return def;
    }

    /// <summary>Late elite heavies carry a minigun.</summary>
    public static void SentinelOrder(int wave, EnemyRole role, ref bool elite, ref EnemyVariant variant)
    {
        if (role != EnemyRole.Heavy) return;
        if (variant == EnemyVariant.Sentinel) elite = true;
        else if (elite && variant == EnemyVariant.None && wave >= SentinelFromWave) variant = EnemyVariant.Sentinel;
    }

    /// <summary>
    /// Without a theme: 75, 79, 83 and so on up to 99, less the milestones.
    /// </summary>
    public static bool HeliWave(int wave) => WaveThemes.Themed(wave) ? WaveThemes.WantsHeli(wave)
        : wave is >= HeliFromWave and <= LastWave && !ClimbTuning.IsMilestone(wave) && (wave - HeliFromWave) % HeliEvery == 0;

    public static bool MortarWave(int wave) => WaveThemes.Themed(wave) ? WaveThemes.WantsMortar(wave)
        : wave is >= MortarFromWave and <= LastWave && (wave - MortarFromWave) % MortarEvery == 0;

    /// <summary>Shells of one barrage.</summary>
    public static int MortarShells(int wave) => wave < 50 ? 3 : wave < 70 ? 4 : 5;

    public static bool GunCrewWave(int wave) => wave is 70 or 90 && ClimbTuning.IsMilestone(wave);

    private static bool Plain(GroupDef group) => group is { IsPlain: true, count: >= 1, tactic: not SpawnTactic.HeliDrop };

    private static PushDef? PushWith(PushDef[] pushes, EnemyRole role) => Array.Find(pushes, push => Array.Exists(push.groups, group => group.role == role));

    /// <summary>A rifleman who stays with the gun.</summary>
    private static void MakeGuard(PushDef[] pushes, PushDef gunLine)
    {
        static bool Rifleman(GroupDef group) => group.role == EnemyRole.Standard && Plain(group);
        if (Array.Exists(gunLine.groups, group => group is { role: EnemyRole.Standard, tactic: SpawnTactic.Escort, elite: false })) return;
        // A lone rifleman is re-tagged where he stands, which keeps the head count. From a larger
        // group one man is split off below: 5 become 4 and a guard.
        if (gunLine.groups.Where(Rifleman).MinBy(group => EliteOperators.Drift(group.role, group.count, joins: 0)) is { count: 1 } alone)
        {
            alone.tactic = SpawnTactic.Escort;
            return;
        }

        var from = Array.Exists(gunLine.groups, Rifleman) ? [gunLine] : pushes;
        if (TakeOne(from, group => Rifleman(group) ? EliteOperators.Drift(group.role, group.count, joins: 0) : int.MaxValue) is not null)
            gunLine.Add(new GroupDef(EnemyRole.Standard, 1, SpawnTactic.Escort));
    }

    private static void ToRopes(PushDef[] pushes, PushDef target)
    {
        GroupDef? Roped(EnemyRole role) => Array.Find(target.groups, group => group is { tactic: SpawnTactic.HeliDrop, elite: false, variant: EnemyVariant.None } && group.role == role);
        int Cost(GroupDef group) => EliteOperators.Drift(group.role, group.count, Roped(group.role)?.count ?? 0);
        for (var i = 0; i < HeliSquad; i++)
        {
            // The target push may give up its very last soldier, because he comes straight back to
            // it on a rope; other pushes keep theirs. Roped groups are not Plain, so nobody is
            // taken twice. When nobody is left, the squad stays short.
            if ((TakeOne([target], Cost, mayEmpty: true) ?? TakeOne(pushes, Cost)) is not { } role) return;
            if (Roped(role) is { } group) group.count++;
            else target.Add(new GroupDef(role, 1, SpawnTactic.HeliDrop));
        }
    }

    /// <summary>Takes the soldier whom the squads' own numbers miss least, and says who he was. A push keeps its last group.</summary>
    private static EnemyRole? TakeOne(PushDef[] pushes, Func<GroupDef, int> cost, bool mayEmpty = false)
    {
        (PushDef push, GroupDef group)? best = null;
        var least = int.MaxValue;
        foreach (var push in pushes)
            foreach (var group in push.groups)
            {
                if (!Plain(group) || (group.count == 1 && push.groups.Length == 1 && !mayEmpty) || cost(group) is var price && price == int.MaxValue) continue;
                // At equal price the larger group gives, 5 men before 3, and among equals the
                // first found. best is set by then, since a price of int.MaxValue was skipped
                // above.
                if (price > least || (price == least && group.count <= best!.Value.group.count)) continue;
                (best, least) = ((push, group), price);
            }

        if (best is not var (from, taken)) return null;
        if (--taken.count == 0) from.Remove(taken);
        return taken.role;
    }
}
