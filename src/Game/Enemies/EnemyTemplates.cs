namespace Quellor;

/// <summary>The templates that enemies are spawned from. A type that isn't a plain soldier names its own.</summary>
public static class EnemyTemplates
{
    /// <summary>Name of the template of all who are people.</summary>
    public const string People = "Enemy";

    /// <summary>
    /// What all enemies have in common, with this kind of body. Called in a load hook of <see cref="LoadPhase.CodeLoaded"/>, so that all
    /// peers know it.
    /// </summary>
    /// <param name="more">What else such an enemy needs, such as a <see cref="NavigationAgent"/> to walk with.</param>
    public static Template Define<TBody>(string name, Action<SceneObject>? more = null) where TBody : EnemyBody, new() => Templates.Define(name, enemy =>
    {
        enemy.Layer = GameLayers.Enemy;
        enemy.Add<NetworkObject>();
        enemy.Add<NetworkTransform>();
        enemy.Add<Health>(health => health.team = Team.Enemies);
        enemy.Add<NetHealth>();
        enemy.Add<Combatant>();
        more?.Invoke(enemy);
        enemy.Add<TBody>();
        enemy.Add<EnemyAI>();
    });
}
