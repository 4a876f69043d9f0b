namespace Quellor;

/// <summary>The templates that enemies are spawned from. A type that isn't a plain soldier names its own.</summary>
public static class EnemyTemplates
{
    /// <summary>Name of the template of all who are people.</summary>
    public const string People = "Enemy";

    /// <summary>The template of a role that is more than a plain soldier, or null.</summary>
    public static Template? Of(EnemyRole role) => Templates.Find(NameOf(role));

    /// <summary>A role of its own: the file of its act calls this in a load hook.</summary>
    public static Template Define<TBody>(EnemyRole role, Action<SceneObject> more) where TBody : EnemyBody, new() => Define<TBody>(NameOf(role), more);

    /// <summary>A soldier who can do one thing more, which comes before all that soldiers do.</summary>
    public static Template DefineSoldier<TAct>(EnemyRole role) where TAct : EnemyAct, new() => Define<SoldierBody>(role, static enemy =>
    {
        enemy.Add<TAct>();
        AddTrade(enemy);
    });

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

    /// <summary>Walks, and does what every soldier does, in the order in which the mind asks.</summary>
    private static void AddTrade(SceneObject enemy)
    {
        enemy.Add<NavigationAgent>();
        // Some throw in a way of their own.
        enemy.GetOrAdd<GrenadeThrowing>();
        enemy.Add<LyingDown>();
        enemy.Add<Wounds>();
        enemy.Add<Helping>();
        enemy.Add<Reactions>();
    }

    private static string NameOf(EnemyRole role) => $"{People} {role}";

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Define<SoldierBody>(People, AddTrade);
}
