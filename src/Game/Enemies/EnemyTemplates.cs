namespace Quellor;

/// <summary>The templates that enemies are spawned from, one for each kind of body. The type of an enemy decides the rest.</summary>
public static class EnemyTemplates
{
    private static readonly Dictionary<EnemyRole, Template> ByRole = [];

    /// <summary>Name of the template of all who are people.</summary>
    public const string People = "Enemy";

    /// <summary>Roles without a kind of their own are people.</summary>
    public static Template? For(EnemyRole role) => ByRole.GetValueOrDefault(role) ?? GameAssets.I?.enemyTemplate;

    /// <summary>Gives some roles a body of this kind. Called in a load hook of <see cref="LoadPhase.CodeLoaded"/>, so that all peers know it.</summary>
    /// <param name="more">What else such an enemy needs, such as a <see cref="NavigationAgent"/> to walk with.</param>
    public static void Define<TBody>(string name, ReadOnlySpan<EnemyRole> roles, Action<SceneObject>? more = null) where TBody : EnemyBody, new()
    {
        var template = Templates.Define(name, enemy =>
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
        foreach (var role in roles) ByRole[role] = template;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => ByRole.Clear();
}
