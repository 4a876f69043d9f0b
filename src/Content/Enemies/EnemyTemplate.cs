namespace Quellor.Content;

/// <summary>What every enemy is made of; its type decides the rest.</summary>
internal static class EnemyTemplate
{
    public const string Name = "Enemy";

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Templates.Define(Name, enemy =>
    {
        enemy.Layer = GameLayers.Enemy;
        enemy.Add<NetworkObject>();
        enemy.Add<NetworkTransform>();
        enemy.Add<Health>(health => health.team = Team.Enemies);
        enemy.Add<NetHealth>();
        enemy.Add<Combatant>();
        enemy.Add<NavigationAgent>();
        enemy.Add<EnemyBody>();
        enemy.Add<EnemyAI>();
    });
}
