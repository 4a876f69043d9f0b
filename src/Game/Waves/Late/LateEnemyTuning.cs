namespace Quellor;

/// <summary>From wave 30 on some soldiers are elite operators, whatever the wave is about.</summary>
public static partial class LateEnemyTuning
{
    public const int OperatorFromWave = 30;

    private const int SecondOperatorFrom = 40;

    /// <summary>The sizes of squad that a change of the groups should leave as they are.</summary>
    private static readonly SquadTuning[] Tables = [SquadTuning.Solo, SquadTuning.SoloAlone, SquadTuning.Coop, SquadTuning.CoopPlus];

    public static int OperatorFloor(int wave) => wave < OperatorFromWave ? 0 : wave < SecondOperatorFrom ? 1 : 2;

    /// <summary>Changes a freshly built wave in place.</summary>
    public static WaveDef Apply(int wave, WaveDef def)
    {
        if (wave >= OperatorFromWave) EnsureOperators(def.pushes, OperatorFloor(wave));
        return def;
    }

    /// <summary>What an order comes as: late elites are operators, and operators are always elite.</summary>
    public static void OperatorOrder(int wave, EnemyRole role, ref bool elite, ref EnemyVariant variant)
    {
        if (variant == EnemyVariant.Operator) elite = true;
        else if (elite && variant == EnemyVariant.None && wave >= OperatorFromWave && WaveDefinitions.RankAndFile(role)) variant = EnemyVariant.Operator;
    }

    public static bool IsOperatorGroup(GroupDef group) =>
        group.elite && WaveDefinitions.RankAndFile(group.role) && group.variant is EnemyVariant.None or EnemyVariant.Operator;

    /// <summary>How much the squads' own numbers would change, all together, when somebody leaves a group for another.</summary>
    /// <param name="joins">Members of the group that he joins; below 0 when he leaves the wave.</param>
    internal static int Drift(EnemyRole role, int count, int joins)
    {
        var drift = 0;
        foreach (var squad in Tables)
        {
            int Come(int members) => SquadTuning.ScaleCount(squad, role, members);
            drift += Math.Abs(Come(count - 1) - Come(count) + (joins < 0 ? 1 : Come(joins + 1) - Come(joins)));
        }

        return drift;
    }

    private static void EnsureOperators(PushDef[] pushes, int floor)
    {
        var need = floor - pushes.Sum(push => push.groups.Where(IsOperatorGroup).Sum(group => group.count));
        var given = new bool[pushes.Length];
        for (; need > 0; need--)
        {
            var (push, at, least) = (-1, -1, int.MaxValue);
            for (var i = pushes.Length - 1; i >= 0; i--)
                for (var j = 0; j < pushes[i].groups.Length; j++)
                {
                    if (pushes[i].groups[j] is not { elite: false, variant: EnemyVariant.None, count: > 0 } group || !WaveDefinitions.RankAndFile(group.role)) continue;
                    var cost = 2 * (group.count == 1 ? 0 : Drift(group.role, group.count, joins: 0)) + (given[i] ? 1 : 0);
                    if (cost < least) (push, at, least) = (i, j, cost);
                }

            if (push < 0) return;
            given[push] = true;
            var chosen = pushes[push].groups[at];
            if (chosen.count == 1)
            {
                chosen.elite = true;
                continue;
            }

            chosen.count--;
            pushes[push].groups = [.. pushes[push].groups[..(at + 1)], new GroupDef(chosen.role, 1, chosen.tactic, elite: true), .. pushes[push].groups[(at + 1)..]];
        }
    }
}
