namespace Quellor;

/// <summary>What shots ask about the body they hit.</summary>
internal static class ShotTargets
{
    /// <summary>The kind of enemy that a body is; null for everybody else.</summary>
    public static EnemyArchetype? TypeOf(Health target) => target.team == Team.Enemies ? target.Object.Get<EnemyAI>()?.Archetype : null;

    public static bool IsBoss(Health target) => TypeOf(target) is { } type && BossDefs.IsBoss(type.role);

    /// <summary>Its hull keeps out half of what a bullet does.</summary>
    public static bool IsAirframe(Health target) => target.Object.Get<KiteFlight>() is not null;

    public static bool IsArmored(Health target) => TypeOf(target) is { } type && type.armoured;
}
