namespace Quellor;

/// <summary>Steps that size and season a freshly built wave. They change it in place, so never hand them a shared one.</summary>
public static partial class ClimbTuning
{
    /// <summary>Bodies that count towards the caps; machines and heavies don't, small drones count half.</summary>
    public static float Bodies(PushDef push)
    {
        var bodies = 0f;
        foreach (var group in push.groups)
        {
            if (group.role is EnemyRole.Heavy or EnemyRole.Kite) continue;
            var count = SquadTuning.ScaleCount(SquadTuning.Solo, group.role, group.count);
            bodies += group.role == EnemyRole.Hornet ? count * 0.5f : count;
        }

        return bodies;
    }

    public static float Bodies(WaveDef def) => def.pushes.Sum(Bodies);

    /// <summary>Takes riflemen from the largest groups until the cap is met; no group loses its last member.</summary>
    public static void CapBodies(IReadOnlyList<PushDef> pushes, int cap)
    {
        for (var excess = (int)MathF.Ceiling(pushes.Sum(Bodies) - cap); excess > 0; excess--)
        {
            GroupDef? largest = null;
            foreach (var push in pushes)
                foreach (var group in push.groups)
                    if (WaveDefinitions.RankAndFile(group.role) && group.count > 1 && group.count > (largest?.count ?? 0)) largest = group;
            if (largest is null) return;
            largest.count--;
        }
    }

    /// <summary>Turns a share of the plain soldiers into elites, carrying fractions on from group to group.</summary>
    public static void MakeElites(IReadOnlyList<PushDef> pushes, float share)
    {
        if (share <= 0f) return;
        var rest = 0f;
        foreach (var push in pushes)
            foreach (var group in push.groups)
            {
                if (!group.IsPlain) continue;
                rest += group.count * share;
                var elites = Math.Min(group.count, (int)(rest + 0.0001f));
                if (elites > 0) push.MakeElite(group, elites);
                rest -= elites;
            }
    }

    /// <summary>Tightens gaps and holds the alive caps.</summary>
    public static WaveDef Pace(WaveDef def, int wave)
    {
        var past = Math.Max(wave - ClimbFromWave, 0);
        def.maxAliveSolo = Math.Min(def.maxAliveSolo, MaxAliveSolo);
        def.maxAliveCoop = Math.Min(def.maxAliveCoop, MaxAliveCoop);
        def.gap = Math.Max(def.gap - 0.015f * past, 5f);
        def.spawnInterval = Math.Max(def.spawnInterval * (1f - 0.002f * past), 0.3f);
        return def;
    }

    private static void ApplySlots(List<PushDef> pushes, int wave, ClimbSlotWhen kind)
    {
        foreach (var slot in LateSpecials)
            if (slot.Active(wave, kind)) AddGroup(pushes, slot.push, slot.GroupAt(wave));
    }

    /// <param name="index">-1 for the last push.</param>
    internal static void AddGroup(IReadOnlyList<PushDef> pushes, int index, GroupDef group)
    {
        if (pushes.Count > 0) pushes[index < 0 ? pushes.Count - 1 : Math.Min(index, pushes.Count - 1)].Add(group);
    }

    private static void AddHeavyPushes(List<PushDef> pushes, int count)
    {
        for (var i = 0; i < count; i++)
        {
            var odd = i % 2 == 1;
            var heavy = odd ? WaveDefinitions.ExHeavy(1) : WaveDefinitions.G(EnemyRole.Heavy, 1, SpawnTactic.Assault);
            var at = odd ? Math.Min(i / 2 + 1, pushes.Count - 1) : pushes.Count - 1;
            pushes.Insert(Math.Min(Math.Max(at, 1), pushes.Count), WaveDefinitions.HeavyPush(1, heavy, WaveDefinitions.G(EnemyRole.Standard, 2, SpawnTactic.Escort)));
        }
    }
}
