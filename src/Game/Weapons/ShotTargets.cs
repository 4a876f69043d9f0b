namespace Quellor;

/// <summary>What shots ask about the body they hit.</summary>
internal static class ShotTargets
{
    /// <summary>The kind of enemy that a body is; null for everybody else.</summary>
    [Pending("Enemy brain")]
    public static EnemyArchetype? TypeOf(Health target) => null;

    public static bool IsBoss(Health target) => TypeOf(target) is { } type && BossDefs.IsBoss(type.role);

    public static bool IsArmored(Health target) => TypeOf(target) is { } type && RoundsRules.ArmoredRole(type.role);
}
