namespace Quellor;

/// <summary>The host's only way to bring an enemy onto the field, and to clear it.</summary>
public static class EnemyPool
{
    private const float SnapDistance = 3f;

    public static EnemyAI? Spawn(EnemyArchetype? type, Vector3 position, Quaternion rotation, EnemyScaling scaling, EnemyVariant variant)
    {
        if (!Net.IsServer || type is null) return null;
        if ((type.template ?? GameAssets.I?.enemyTemplate) is not { } template)
        {
            Log.Error("[EnemyPool] GameAssets.enemyTemplate is not set");
            return null;
        }

        if (type.Is(EnemyTraits.ComesFromAfar)) (position, rotation) = AirSpace.Entry(position);
        else if (!type.Is(EnemyTraits.Flies) && Navigation.Sample(position, SnapDistance, out var onGround)) position = onGround;
        var body = template.Spawn(position, rotation);
        body.Name = type.displayName;
        var enemy = body.Get<EnemyAI>()!;
        enemy.Configure(type, scaling, variant);
        if (Net.IsRunning) body.Get<NetworkObject>()!.Spawn();
        return enemy;
    }

    /// <summary>Somebody of this role, without what waves add to his strength.</summary>
    public static EnemyAI Spawn(EnemyRole role, Vector3 position, float yaw = 0f, EnemyVariant variant = EnemyVariant.None) =>
        Spawn(GameAssets.I!.Enemy(role), position, Look.Yaw(yaw), EnemyScaling.Default, variant)!;

    public static void DespawnAll()
    {
        if (!Net.IsServer) return;
        foreach (var enemy in EnemyAI.Alive.ToArray()) Despawn(enemy);
        EnemyAI.Alive.Clear();
    }

    /// <summary>Takes an enemy off the field: nobody has killed it, nobody is paid.</summary>
    public static void Despawn(EnemyAI enemy)
    {
        EnemyAI.Alive.Remove(enemy);
        if (enemy.IsSpawned) enemy.NetworkObject!.Despawn();
        else enemy.Object.Destroy();
    }
}
