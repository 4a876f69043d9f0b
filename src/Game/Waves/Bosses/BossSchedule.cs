namespace Quellor;

/// <summary>Which bosses come on which map and wave, and how they share a wave.</summary>
public static partial class BossSchedule
{
    /// <summary>What each other boss of a wave adds to the harm that one takes: in the first boss wave, where nobody has his best guns yet, and in the last.</summary>
    private const float HarmEarly = 1.7f, HarmLate = 0.8f;

    private static readonly EnemyRole[] NoRoles = [];

    private static string? MapHere => MapCatalog.Current?.id;

    public static bool IsScheduleWave(int wave) => Current.WaveIndex(wave) >= 0;

    /// <summary>The bosses of a wave, its lead first. Read-only for the caller.</summary>
    public static EnemyRole[] RolesAt(string? mapId, int wave)
    {
        if (Current.WaveIndex(wave) is not (>= 0 and var cell)) return NoRoles;
        if (mapId is not null && Current.rows.TryGetValue(mapId, out var row)) return row[cell];
        return Current.rows.TryGetValue(DefaultMap, out row) ? row[cell] : NoRoles;
    }

    public static EnemyRole[] Here(int wave) => RolesAt(MapHere, wave);

    public static bool HasHeli(string? mapId, int wave) => Array.Exists(RolesAt(mapId, wave), Current.heli.Contains);

    /// <summary>Whoever shares his wave leaves most of his men at home.</summary>
    public static int ComboEscort(EnemyRole role, int bosses, int ownEscort) => bosses < 2 ? ownEscort : Current.ComboBodies(role) - 1;

    public static int EscortFor(BossDef? boss, int wave) => boss is null ? 0 : ComboEscort(boss.role, Here(wave).Length, boss.escortCount);

    /// <summary>The boss and whoever comes with him.</summary>
    public static int Bodies(EnemyRole role, int bosses) => ComboEscort(role, bosses, BossDefs.For(role)?.escortCount ?? Current.Team(role)) + 1;

    public static bool RoomFor(int bodiesNow, EnemyRole role, int bosses) => bodiesNow + Bodies(role, bosses) <= Current.maxBodies;

    /// <summary>Factor on the harm that a boss takes. There would be no end to several who last as long as one.</summary>
    public static float ComboHarm(int wave) =>
        1f + Math.Max(Here(wave).Length - 1, 0) * Maths.Lerp(HarmEarly, HarmLate, Maths.InverseLerp(Current.waves[0], Current.waves[^1], wave));

    /// <summary>A boss may call soldiers only when he has the wave to himself.</summary>
    public static bool AllowsTroops(int wave) => Here(wave).Length < 2;

    /// <summary>What is said of him when he comes.</summary>
    public static string JobAt(int wave, BossDef boss) => AllowsTroops(wave) ? boss.job : boss.jobShared;

    /// <summary>Seconds until the next boss of the same wave.</summary>
    /// <param name="chance">0 to 1.</param>
    public static float Stagger(float chance) => Maths.Lerp(Current.staggerMin, Current.staggerMax, chance);

    public static string WaveName(string lead, int bosses) => bosses < 2 ? lead : $"{lead} +{bosses - 1}";

    /// <summary>Who comes instead of a boss that isn't there: nobody who comes on this wave anyway.</summary>
    public static EnemyRole FallbackFor(EnemyRole role, EnemyRole[] onWave)
    {
        if (!Current.fallback.TryGetValue(role, out var other)) return role;
        if (!onWave.Contains(other)) return other;
        return Array.Find(BossDefs.All, boss => boss.role != EnemyRole.Warlord && !onWave.Contains(boss.role))?.role ?? other;
    }

    /// <summary>From the push of its boss on, a wave has half its soldiers.</summary>
    public static WaveDef ThinAfterBoss(int wave, WaveDef source)
    {
        var first = IsScheduleWave(wave) ? Array.FindIndex(source.pushes, BossDefs.HasBoss) : -1;
        if (first < 0) return source;
        var def = source.Copy();
        foreach (var group in def.pushes[first..].SelectMany(static push => push.groups))
            if (!BossDefs.IsBoss(group.role)) group.count = (group.count + 1) / 2;
        return def;
    }

    /// <summary>A wave without a heavy: cards promise none.</summary>
    public static bool NoBulwarkToAnnounce(int wave) =>
        !WaveDefinitions.Get(wave).Groups.Any(static group => group is { role: EnemyRole.Heavy, count: > 0 });
}
