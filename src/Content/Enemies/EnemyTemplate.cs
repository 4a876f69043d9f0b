namespace Quellor.Content;

/// <summary>
/// What enemies are made of. Whoever can do more than a soldier, or has another body, has a template of its own: a row here. Its acts are
/// asked before those that all soldiers have.
/// </summary>
internal static class EnemyTemplate
{
    public const string Name = "Enemy";

    private static readonly Dictionary<EnemyRole, Action<SceneObject>> Own = new()
    {
        [EnemyRole.Heavy]   = Soldier<LauncherVolley>,
        [EnemyRole.Bastion] = Soldier<ShieldBearer>,
    };

    /// <summary>Null is a plain soldier.</summary>
    public static Template? Of(EnemyRole role) => Templates.Find(NameOf(role));

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Templates.Define(Name, Soldier);
        foreach (var (role, build) in Own) Templates.Define(NameOf(role), build);
    }

    private static string NameOf(EnemyRole role) => $"{Name} {role}";

    private static void Soldier<TAct>(SceneObject enemy) where TAct : EnemyAct, new()
    {
        Fighter<EnemyBody>(enemy);
        enemy.Add<NavigationAgent>();
        enemy.Add<TAct>();
        AddTrade(enemy);
    }

    private static void Soldier(SceneObject enemy)
    {
        Fighter<EnemyBody>(enemy);
        enemy.Add<NavigationAgent>();
        AddTrade(enemy);
    }

    private static void AddTrade(SceneObject enemy)
    {
        enemy.Add<GrenadeThrowing>();
        enemy.Add<LyingDown>();
        enemy.Add<Wounds>();
        enemy.Add<Helping>();
        enemy.Add<Reactions>();
    }

    /// <summary>What every enemy has.</summary>
    private static void Fighter<TBody>(SceneObject enemy) where TBody : Component, new()
    {
        enemy.Layer = GameLayers.Enemy;
        enemy.Add<NetworkObject>();
        enemy.Add<NetworkTransform>();
        enemy.Add<Health>(health => health.team = Team.Enemies);
        enemy.Add<NetHealth>();
        enemy.Add<Combatant>();
        enemy.Add<TBody>();
        enemy.Add<EnemyAI>();
    }
}
