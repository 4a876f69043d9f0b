/*
 * Fits the riflemen of a built wave to its limits by changing the pushes in place, with Build
 * calling the steps in turn. Plain decides who may be promoted or removed, so elites, escorts and
 * specialists are left alone by the cuts. CapRifles lowers bodies, FillHp raises health by
 * promotions and then wardens, and CapDps takes riflemen out until damage is under its cap. Each
 * loop also stops when no suitable group is left, so a goal can be missed.
 */
namespace Quellor;

// Riflemen are added, promoted and taken away until a wave is as tough as planned and fits on the field.
public static partial class WaveThemes
{
    private const float MaxEliteShare = 0.6f;
    private const int Promotions = 40, Cuts = 60;
    private const int FewestRiflemen = 4;

    private static bool Plain(GroupDef group) => WaveDefinitions.RankAndFile(group.role) && !group.elite && group.tactic != SpawnTactic.Escort && group.count > 0;

    /// <summary>Promotes one soldier a group, from the last push backwards, up to three times round. Breachers stay as they are.</summary>
    private static void UpgradeRifles(List<PushDef> pushes, int count)
    {
        // A group gives up at most three soldiers over the sweeps; what is left of count after
        // that is dropped.
        for (var sweep = 0; sweep < 3 && count > 0; sweep++)
            for (var i = pushes.Count - 1; i >= 0; i--)
                foreach (var group in pushes[i].groups)
                {
                    if (count < 1 || !Plain(group) || group.role == EnemyRole.Rusher) continue;
                    pushes[i].MakeElite(group);
                    count--;
                }
    }

    private static void CapRifles(List<PushDef> pushes, int cap)
    {
        // A part of a body counts as a whole one: 33.5 bodies under a cap of 30 mean 4 cuts.
        // Groups keep their last soldier here, so the cap can stay exceeded when all plain groups
        // are down to one.
        for (var excess = (int)MathF.Ceiling(pushes.Sum(ClimbTuning.Bodies) - cap); excess > 0; excess--)
        {
            if (Largest(pushes, (_, group) => Plain(group) && group.count > 1) is not { } largest) return;
            largest.group.count--;
        }
    }

    /// <summary>Elites first, then wardens, until the wave can take what it should.</summary>
    private static void FillHp(List<PushDef> pushes, float goal, int bodyCap, int wardens)
    {
        static bool Counts(GroupDef group) => group.role is EnemyRole.Standard or EnemyRole.Flanker;
        int Elites() => Count(pushes, group => Counts(group) && group.elite);
        // Despite its name this includes elites: all standard soldiers and flankers are the base
        // for the elite share. With 10 of them, promotion goes on while fewer than 6 are elite.
        var plain = Count(pushes, Counts);
        for (var i = 0; i < Promotions && WaveHp(pushes) < goal && Elites() < MaxEliteShare * plain; i++)
        {
            var before = Elites();
            UpgradeRifles(pushes, 1);
            // Nobody suitable is left, so further rounds would change nothing.
            if (Elites() == before) break;
        }

        var hp = WaveHp(pushes);
        var open = pushes.FindAll(push => !push.groups.Any(group => group.role is EnemyRole.Heavy or EnemyRole.GunCrew || BossDefs.IsBoss(group.role)));
        for (var i = 1; i <= wardens && hp < goal && open.Count > 0 && pushes.Sum(ClimbTuning.Bodies) + 1f <= bodyCap; i++)
        {
            // Starts at the second open push, so with four open ones three wardens go to indexes
            // 1, 2 and 3; with fewer, the last one takes the rest.
            var push = open[Math.Min(i, open.Count - 1)];
            push.Add(new GroupDef(EnemyRole.Armored, 1, SpawnTactic.Assault));
            hp += Hp(EnemyRole.Armored, false, EnemyVariant.None);
        }
    }

    private static void CapDps(List<PushDef> pushes, float cap)
    {
        var dps = pushes.Sum(push => push.groups.Sum(group => Dps(group.role, group.elite) * Scaled(group.role, group.count)));
        for (var i = 0; i < Cuts && dps > cap && Count(pushes, group => WaveDefinitions.RankAndFile(group.role)) >= FewestRiflemen; i++)
        {
            (PushDef push, GroupDef group)? found = null;
            // A later role is searched only if the earlier ones have no candidate, so standard
            // soldiers go first and rushers last. A group of one qualifies only where its push has
            // another group, which keeps a push from becoming empty.
            foreach (var role in (ReadOnlySpan<EnemyRole>)[EnemyRole.Standard, EnemyRole.Flanker, EnemyRole.Rusher])
                found ??= Largest(pushes, (push, group) => group.role == role && Plain(group) && (group.count > 1 || push.groups.Length > 1));
            if (found is not var (from, victim)) return;
            // Subtracts the scaled difference, because losing one soldier needn't change the
            // scaled count by one.
            dps -= Dps(victim.role) * (Scaled(victim.role, victim.count) - Scaled(victim.role, victim.count - 1));
            if (--victim.count == 0) from.Remove(victim);
        }
    }

    private static float WaveHp(List<PushDef> pushes) =>
        pushes.Sum(push => push.groups.Sum(group => Hp(group.role, group.elite, group.variant) * Scaled(group.role, group.count)));

    private static int Count(List<PushDef> pushes, Func<GroupDef, bool> counts) => pushes.Sum(push => push.groups.Where(counts).Sum(group => group.count));

    private static (PushDef push, GroupDef group)? Largest(List<PushDef> pushes, Func<PushDef, GroupDef, bool> suits)
    {
        (PushDef push, GroupDef group)? largest = null;
        // On equal counts the first group found wins, as only a larger count replaces it.
        foreach (var push in pushes)
            foreach (var group in push.groups)
                if (suits(push, group) && group.count > (largest?.group.count ?? 0)) largest = (push, group);
        return largest;
    }
}
