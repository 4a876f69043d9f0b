namespace Quellor;

/// <summary>What comes in each wave: somebody plans it, then it goes through <see cref="Passes"/>, one after the other.</summary>
public static partial class WaveDefinitions
{
    /// <summary>What becomes of a planned wave, in this order. A pass gives back what it was given, or a changed copy.</summary>
    private static readonly Func<int, WaveDef, WaveDef>[] Passes =
    [
        MineLayers,                       // on later maps, sappers with mines join four of the waves written by hand
        EliteOperators.Apply,             // from 30 on, one or two riflemen are operators
        LateSquads.Apply,                 // mortar teams, soldiers on ropes, guards for heavy guns
        VeteranMix.Apply,                 // where no theme rules, specialists replace riflemen
        MapDifficulty.ApplyLateTwist,     // the map's own surprise
        BossDefs.Apply,                   // the boss, unless the plan has him already
        JoiningWaves.Apply,               // whoever joins by himself, as his row in the table says
        BombDogs,                         // from 51 on, every hound carries a bomb
        MapDifficulty.WithoutArtillery,   // on maps where nothing may fall from above
        BossSchedule.ThinAfterBoss,       // half the soldiers once the boss is there
        AirMix.Apply,                     // which gunships have rockets, which riflemen in their doors
    ];

    private static WaveDef[]? _authored;

    private static WaveDef[] Authored => _authored ??= BuildAuthored();

    /// <summary>The wave to play. Read-only for the caller, who keeps it for the whole wave.</summary>
    public static WaveDef Get(int wave)
    {
        if (wave > ClimbTuning.FinalWave) return NightmareBody(Get(NightmareRules.SourceWave(MapCatalog.Current?.id, wave)));
        var def = Planned(wave);
        foreach (var pass in Passes) def = pass(wave, def);
        return def;
    }

    /// <summary>By hand up to 21, by themes up to 99, by the climb at 100. The climb and repeated waves stand in for what themes leave.</summary>
    private static WaveDef Planned(int wave)
    {
        if (wave is >= 1 and <= AuthoredCount) return Authored[wave - 1];
        if (WaveThemes.Themed(wave)) return WaveThemes.Build(wave);
        if (wave >= ClimbTuning.FinalWave) return WaveThemes.FinalBossOnTop(wave, ClimbTuning.Build(wave));
        return ClimbTuning.Handles(wave) ? ClimbTuning.Build(wave) : Repeat(wave);
    }

    /// <summary>What one enemy is worth when riflemen are exchanged for specialists.</summary>
    public static float Cost(EnemyRole role) => EnemyArchetype.Of(role).cost;

    /// <summary>Soldiers without a speciality, on whom most passes work.</summary>
    public static bool RankAndFile(EnemyRole role) => role is EnemyRole.Standard or EnemyRole.Rusher or EnemyRole.Flanker;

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
            if (kept.Length > 0) pushes.Add(push with { groups = kept, banner = !hasHeavy && push.banner == HeavyBanner ? "" : push.banner });
        }

        if (pushes.Count == 0) pushes.Add(Climax(2, G(EnemyRole.Standard, 6, SpawnTactic.Assault)));
        else if (!pushes.Exists(push => push.climax)) pushes[^1].climax = true;

        return source with
        {
            name = "", pushes = [.. pushes], modifier = source.modifier is WaveModifier.MiniBoss or WaveModifier.Boss ? WaveModifier.None : source.modifier,
        };
    }
}
