namespace Quellor;

// How bosses fit into themed waves, and into what comes after them.
public static partial class WaveThemes
{
    /// <summary>The bosses of one wave.</summary>
    /// <param name="combo">They share the wave.</param>
    /// <param name="heli">One of them flies, so no other gunship does.</param>
    private readonly record struct SchedInfo(List<BossDef> bosses, bool combo, bool heli)
    {
        /// <summary>Bodies that they take from the wave's kit.</summary>
        public int Room => (int)SumBodies(_ => 1f) - 2;

        public float Dps => SumBodies(boss => WaveThemes.Dps(boss.role));

        private float SumBodies(Func<BossDef, float> each)
        {
            var (sum, count) = (0f, bosses.Count);
            foreach (var boss in bosses) sum += each(boss) * BossSchedule.Bodies(boss.role, count);
            return sum;
        }
    }

    private static SchedInfo ScheduleInfo(int wave)
    {
        var bosses = BossDefs.AllAt(wave);
        return new SchedInfo(bosses, bosses.Count > 1, BossSchedule.HasHeli(MapCatalog.Current?.id, wave));
    }

    public static float BossPushDps(BossDef? boss) => boss is null ? 0f : boss.IsTeam ? Dps(boss.role) * boss.teamSize : Dps(boss.role) + GuardDps;

    /// <summary>The final wave's bosses join its last push. The wave is changed in place.</summary>
    public static WaveDef FinalBossOnTop(int wave, WaveDef def)
    {
        if (wave <= LastThemed || def.pushes.Length == 0 || BossDefs.HasBoss(def) || ScheduleInfo(wave) is not { bosses.Count: > 0 } info) return def;
        foreach (var push in def.pushes)
        {
            push.groups = Array.FindAll(push.groups, group => !(info.heli && group.role == EnemyRole.Kite) && !(info.combo && group.role == EnemyRole.Heavy));
            if (push.groups.Length == 0) push.groups = [new GroupDef(EnemyRole.Standard, 1, SpawnTactic.Assault)];
            if (info.combo && push.banner == WaveDefinitions.HeavyBanner) push.banner = "";
        }

        def.pushes[^1].groups = [.. def.pushes[^1].groups, .. BossGroups(info)];
        def.maxAliveSolo += info.bosses.Count;
        def.maxAliveCoop += info.bosses.Count;
        return def;
    }

    private static IEnumerable<GroupDef> BossGroups(SchedInfo info) => info.bosses.Select(boss => new GroupDef(boss.role, 1, SpawnTactic.Assault));
}
