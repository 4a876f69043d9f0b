namespace Quellor;

/// <summary>The bosses and what sets each apart.</summary>
public static class BossDefs
{
    public static bool IsBoss(EnemyRole role) => role >= EnemyRole.SniperAce;

    public static bool HasBoss(WaveDef def) => def.pushes.Any(push => push.groups.Any(group => IsBoss(group.role)));

    [Pending("Boss framework")]
    public static WaveDef Apply(int wave, WaveDef def) => def;
}

/// <summary>Which boss comes on which map and wave.</summary>
[Pending("Boss schedule")]
public static class BossSchedule
{
    public static bool IsScheduleWave(int wave) => false;

    public static WaveDef ThinAfterBoss(int wave, WaveDef def) => def;
}
