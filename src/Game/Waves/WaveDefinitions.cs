namespace Quellor;

/// <summary>
/// What comes in each wave. <see cref="Get"/> runs a base wave through the passes in order: tuning, twists, bosses, bomb dogs, air.
/// </summary>
public static partial class WaveDefinitions
{
    private const int AllBombDogsFrom = 51;
    private const float LateBombPlayerScale = 0.75f;
    private const int MinersPerWave = 2;

    private static WaveDef[]? _authored;

    private static WaveDef[] Authored => _authored ??= BuildAuthored();

    /// <summary>The wave to play. Read-only for the caller, who keeps it for the whole wave.</summary>
    public static WaveDef Get(int wave)
    {
        if (wave > ClimbTuning.FinalWave) return NightmareBody(Get(NightmareRules.SourceWave(MapCatalog.Current?.id, wave)));
        return AirMix.Apply(wave, GetNoAir(wave), GetNoAir);
    }

    public static WaveDef GetNoAir(int wave)
    {
        var raw = GetRaw(wave);
        if (wave >= AllBombDogsFrom) raw = BombDogs(wave, raw);
        raw = MapDifficulty.WithoutArtillery(raw);
        return BossSchedule.ThinAfterBoss(wave, raw);
    }

    public static WaveDef GetRaw(int wave) => JoiningWaves.Apply(wave, Planned(wave));

    private static WaveDef Planned(int wave)
    {
        if (wave is >= 1 and <= AuthoredCount)
        {
            var authored = Authored[wave - 1];
            return MapCatalog.Tier >= 3 && TierFourMinerWave(wave) ? WithMiners(authored) : authored;
        }

        var def = LateEnemyTuning.Apply(wave, Base(wave));
        def = LateEnemyTuning2.Apply(wave, def);
        def = SquadBalanceTuning.Apply(wave, def);
        def = MapDifficulty.ApplyLateTwist(wave, def);
        return BossDefs.Apply(wave, def);
    }

    /// <summary>What one enemy is worth when riflemen are exchanged for specialists.</summary>
    public static float Cost(EnemyRole role) => EnemyArchetype.Of(role).cost;

    /// <summary>Soldiers without a speciality, on whom most passes work.</summary>
    public static bool RankAndFile(EnemyRole role) => role is EnemyRole.Standard or EnemyRole.Rusher or EnemyRole.Flanker;

    /// <summary>From wave 51 every hound carries a bomb.</summary>
    public static EnemyVariant HoundVariant(int wave, EnemyVariant variant) =>
        variant != EnemyVariant.None || wave < AllBombDogsFrom ? variant : EnemyVariant.Bomb;

    public static int BombPackCount(int count) => Math.Max(1, count / 2);

    /// <summary>Factor on what a bomb dog's blast does to players.</summary>
    public static float BombPlayerScale(int wave) => wave < AllBombDogsFrom ? 1f : LateBombPlayerScale;

    public static bool TierFourMinerWave(int wave) => wave is 17 or 18 or 20 or 21;

    public static WaveDef WithMiners(WaveDef source)
    {
        var pushes = Array.ConvertAll(source.pushes, push => WithGroups(push, [.. push.groups]));
        if (pushes.Length > 0)
        {
            var second = pushes[Math.Min(1, pushes.Length - 1)];
            second.groups = [.. second.groups, Miners(MinersPerWave)];
        }

        var def = WithPushes(source, pushes);
        def.maxAliveSolo++;
        def.maxAliveCoop++;
        return def;
    }

    /// <summary>The wave before the passes. Themes claim 22 to 99; the others stand in for whatever they leave.</summary>
    private static WaveDef Base(int wave)
    {
        if (WaveThemes.Themed(wave)) return WaveThemes.Build(wave);
        if (wave >= ClimbTuning.FinalWave) return WaveThemes.FinalBossOnTop(wave, ClimbTuning.Build(wave));
        return ClimbTuning.Handles(wave) ? ClimbTuning.Build(wave) : Repeat(wave);
    }

    private static WaveDef BombDogs(int wave, WaveDef source)
    {
        bool Changes(GroupDef group) => group.role == EnemyRole.Hound && HoundVariant(wave, group.variant) != group.variant;
        if (!source.pushes.Any(push => push.groups.Any(Changes))) return source;
        GroupDef WithBomb(GroupDef group) => Changes(group)
            ? new GroupDef(group.role, BombPackCount(group.count), group.tactic, group.elite, HoundVariant(wave, group.variant))
            : group;
        return WithPushes(source, Array.ConvertAll(source.pushes, push => WithGroups(push, Array.ConvertAll(push.groups, WithBomb))));
    }

    /// <summary>A wave beyond 100: the soldiers of an earlier one, without its boss and what came only to guard it.</summary>
    private static WaveDef NightmareBody(WaveDef source)
    {
        var pushes = new List<PushDef>();
        foreach (var push in source.pushes)
        {
            var hasBoss = push.groups.Any(group => BossDefs.IsBoss(group.role));
            var hasHeavy = push.groups.Any(group => group.role == EnemyRole.Heavy && group.count > 0);
            var kept = Array.FindAll(push.groups, group => group.count > 0 && !BossDefs.IsBoss(group.role)
                && !(group.tactic == SpawnTactic.Escort && hasBoss && !hasHeavy));
            if (kept.Length == 0) continue;
            var body = WithGroups(push, kept);
            if (!hasHeavy && body.banner == HeavyBanner) body.banner = "";
            pushes.Add(body);
        }

        if (pushes.Count == 0) pushes.Add(Climax(2, G(EnemyRole.Standard, 6, SpawnTactic.Assault)));
        else if (!pushes.Exists(push => push.climax)) pushes[^1].climax = true;

        var def = WithPushes(source, [.. pushes]);
        def.name = "";
        if (def.modifier is WaveModifier.MiniBoss or WaveModifier.Boss) def.modifier = WaveModifier.None;
        return def;
    }
}
