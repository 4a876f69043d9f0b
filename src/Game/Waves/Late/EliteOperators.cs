namespace Quellor;

/// <summary>From wave 30 on some soldiers are elite operators, whatever the wave is about.</summary>
public static class EliteOperators
{
    public const int OperatorFromWave = 30;

    /// <summary>They fear shots into the head more than others.</summary>
    internal const float OperatorHeadScale = 1.6f;

    private const int SecondOperatorFrom = 40;

    /// <summary>The sizes of squad that a change of the groups should leave as they are.</summary>
    private static readonly SquadTuning[] Tables = [SquadTuning.Solo, SquadTuning.SoloAlone, SquadTuning.Coop, SquadTuning.CoopPlus];

    public static int OperatorFloor(int wave) => wave < OperatorFromWave ? 0 : wave < SecondOperatorFrom ? 1 : 2;

    /// <summary>Promotes riflemen until the wave has as many operators as it should.</summary>
    public static WaveDef Apply(int wave, WaveDef source)
    {
        var need = OperatorFloor(wave) - source.Groups.Where(IsOperatorGroup).Sum(static group => group.count);
        if (need <= 0) return source;
        var def = source.Copy();
        var given = new HashSet<PushDef>(ReferenceEqualityComparer.Instance);
        for (; need > 0 && CheapestToPromote(def.pushes, given) is var (push, group); need--)
        {
            push.MakeElite(group);
            given.Add(push);
        }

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

    /// <summary>The soldier whom the squads' own numbers miss least, from the last push backwards; a push that has given one already comes later.</summary>
    private static (PushDef push, GroupDef group)? CheapestToPromote(PushDef[] pushes, HashSet<PushDef> given)
    {
        (PushDef, GroupDef)? cheapest = null;
        var least = int.MaxValue;
        foreach (var push in pushes.Reverse())
            foreach (var group in push.groups)
            {
                if (!group.IsPlain || group.count < 1) continue;
                var cost = 2 * (group.count == 1 ? 0 : Drift(group.role, group.count, joins: 0)) + (given.Contains(push) ? 1 : 0);
                if (cost < least) (cheapest, least) = ((push, group), cost);
            }

        return cheapest;
    }
}
