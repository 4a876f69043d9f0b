/*
 * Turns the current map's numbers into factors and leads for the rules, and reworks wave
 * definitions to suit the map. Values are read through MapCatalog.Current at each call, so a
 * change of scene or of Supposed takes effect at once. Health and threat lead grow over the map's
 * first waves through FadeStep, while boss health, reward and special lead apply in full from the
 * start. The two wave methods return the source itself when there is nothing to change.
 */
namespace Quellor;

/// <summary>What the current map makes of health, pay and the mix of enemies. Neutral where there is no map.</summary>
public static partial class MapDifficulty
{
    public const float MaxHealthMult = 3.7f;
    public const float MaxBossHealthMult = 10f;

    private const int TwistFromWave = 31;
    private const int TwistStepWaves = 15;
    private const int TwistMaxSwaps = 4;
    private const float BossHealthStep = 0.5f;
    private const float BossTempoPerMap = 0.03f;
    private const float BossRageAfter = 180f;
    private const float BossRageTempo = 1.25f;

    /// <summary>
    /// In the order of MapCatalog.All, so that an index found there fits here too. Filled on first
    /// use, then kept.
    /// </summary>
    private static int[]? _unlockRanks;

    private static MapInfo? Map => MapCatalog.Current;

    /// <summary>
    /// Half of what the map adds counts: a bossHealthMult of 3 gives 2, and the cap of 10 gives
    /// 5.5.
    /// </summary>
    public static float BossHealth => (Math.Clamp(Map?.bossHealthMult ?? 1f, 1f, MaxBossHealthMult) - 1f) * BossHealthStep + 1f;

    public static float Reward => Map is { rewardMult: > 0f } map ? map.rewardMult : 1f;

    public static int SpecialLead => Math.Max(0, Map?.specialLead ?? 0);

    /// <summary>Factor on a wave's experience: later maps teach more, but only as far as the player's rank reaches.</summary>
    public static float WaveXp => WaveXpOn(Map, Profile.Rank);

    /// <summary>The same on any map, for somebody of this rank.</summary>
    public static float WaveXpOn(MapInfo? map, int rank)
    {
        var index = map is null ? -1 : Array.IndexOf(MapCatalog.All, map);
        // No map, or one that isn't in the table, earns the plain amount.
        if (index < 0) return 1f;
        _unlockRanks ??= Array.ConvertAll(MapCatalog.All, row => row.unlockRank);
        return 1f + 0.2f * MapRewardRules.XpMapIndex(index, rank, _unlockRanks);
    }

    public static float Health(int wave) => Map is { } map ? HealthAt(map.healthMult, wave, map.fadeWaves) : 1f;

    public static int ThreatLead(int wave) => Map is { } map ? LeadAt(map.threatLead, wave, map.fadeWaves) : 0;

    public static int FadeStep(int wave, int fadeWaves) => wave < 2 ? 0 : Math.Min(wave - 1, fadeWaves);

    /// <summary>
    /// Without fade waves the full strength holds from wave 1, and the division by zero is avoided.
    /// </summary>
    public static float Fade(int wave, int fadeWaves) => fadeWaves < 1 ? 1f : (float)FadeStep(wave, fadeWaves) / fadeWaves;

    /// <summary>
    /// Only the part above 1 fades in: factor 2.5 over 3 waves gives 1, 1.5, 2 and 2.5 on waves 1
    /// to 4, then stays.
    /// </summary>
    public static float HealthAt(float factor, int wave, int fadeWaves) => (Math.Clamp(factor, 1f, MaxHealthMult) - 1f) * Fade(wave, fadeWaves) + 1f;

    /// <summary>
    /// Rounds lead * step / fadeWaves to the nearest whole, halves up, in integers. A lead of 2
    /// over 3 waves gives 0, 1, 1, 2 on waves 1 to 4.
    /// </summary>
    public static int LeadAt(int lead, int wave, int fadeWaves) =>
        lead < 1 ? 0 : fadeWaves < 1 ? lead : (fadeWaves + lead * FadeStep(wave, fadeWaves) * 2) / (fadeWaves * 2);

    public static bool BossRaging(float secondsAlive) => secondsAlive >= BossRageAfter;

    /// <summary>Factor on a boss's rests.</summary>
    public static float BossRest(float secondsAlive)
    {
        var tempo = Map is { bossHealthMult: > 1f } map ? 1f + BossTempoPerMap * (map.bossHealthMult - 1f) : 1f;
        // More tempo means shorter rests: a bossHealthMult of 10 gives 1 / 1.27, about 0.79, and
        // about 0.63 once the boss rages.
        return 1f / ((BossRaging(secondsAlive) ? BossRageTempo : 1f) * tempo);
    }

    /// <summary>
    /// With 2 base swaps: 2 from wave 31, 3 from 46, 4 from 61, and no more after that.
    /// </summary>
    public static int TwistSwapsAt(int baseSwaps, int wave) =>
        baseSwaps < 1 || wave < TwistFromWave ? 0 : Math.Min(TwistMaxSwaps, baseSwaps + (wave - TwistFromWave) / TwistStepWaves);

    public static GroupDef? TwistGroup(LateTwist twist, int swaps) => twist switch
    {
        LateTwist.Ambush => new GroupDef(EnemyRole.Censer, swaps, SpawnTactic.Assault),
        LateTwist.Stairwell => new GroupDef(EnemyRole.Rusher, swaps, SpawnTactic.Rush),
        LateTwist.Gallery => new GroupDef(EnemyRole.Marksman, swaps, SpawnTactic.Overwatch),
        LateTwist.Rooftops => new GroupDef(EnemyRole.Flanker, swaps, SpawnTactic.Flank),
        LateTwist.Benches => new GroupDef(EnemyRole.Shroud, swaps, SpawnTactic.Assault),
        _ => null,
    };

    /// <summary>A wave that neither brings a gun crew nor a scheduled boss.</summary>
    public static bool SchedulePlainMilestone(int wave) => !LateSquads.GunCrewWave(wave) && !BossSchedule.IsScheduleWave(wave);

    /// <summary>Swaps a few riflemen of a late wave for the map's own surprise.</summary>
    public static WaveDef ApplyLateTwist(int wave, WaveDef source)
    {
        // The twist goes into the second push, so a wave with fewer than two is left alone.
        if (Map is not { } map || map.lateTwist == LateTwist.None || source.pushes.Length < 2) return source;
        if (wave > 99 || (ClimbTuning.IsMilestone(wave) && !SchedulePlainMilestone(wave))) return source;
        var wanted = TwistSwapsAt(map.twistSwaps, wave);
        if (wanted == 0) return source;
        var def = source.Copy();
        var swaps = 0;
        while (swaps < wanted && LargestPlainGroup(def) is { } group)
        {
            group.count--;
            swaps++;
        }

        // Adds as many as were taken, which may be fewer than wanted, so the wave keeps its size.
        if (swaps > 0 && TwistGroup(map.lateTwist, swaps) is { } twist) def.pushes[1].Add(twist);
        return def;
    }

    /// <summary>On maps without artillery its crews come as riflemen.</summary>
    public static WaveDef WithoutArtillery(int wave, WaveDef source)
    {
        static bool Artillery(GroupDef group) => EnemyArchetype.Of(group.role).Is(EnemyTraits.Artillery);
        return Map is not { noArtillery: true } || !source.Groups.Any(Artillery) ? source
            : source.WithGroups(static group => Artillery(group) ? new GroupDef(EnemyRole.Standard, group.count, SpawnTactic.Assault) : group);
    }

    /// <summary>
    /// Groups of one are passed over, so none is emptied. The first wins a tie, and asking anew for
    /// each swap spreads the loss: 5 and 4 become 3 and 3 after three swaps.
    /// </summary>
    private static GroupDef? LargestPlainGroup(WaveDef def)
    {
        GroupDef? largest = null;
        foreach (var group in def.Groups)
            if (group is { IsPlainRiflemen: true, count: > 1 } && group.count > (largest?.count ?? 0)) largest = group;
        return largest;
    }
}
