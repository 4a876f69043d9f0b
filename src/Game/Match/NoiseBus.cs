namespace Quellor;

/// <summary>Tells enemies what there is to hear.</summary>
public static class NoiseBus
{
    public const float DefaultShotRadius = 45f;

    /// <summary>Place, radius, side. After the enemies have heard it.</summary>
    public static Signal<Vector3, float, Team> Emitted { get; } = new();

    /// <summary>How far a gun is heard, in metres.</summary>
    public static float ShotRadius(WeaponData? gun)
    {
        if (gun is null) return DefaultShotRadius;
        var loudness = gun.soundVolume / 0.8f;
        return DefaultShotRadius * (loudness < 0.6f ? 0.6f : Math.Min(loudness, 1.5f));
    }

    /// <summary>Host only.</summary>
    public static void Emit(Vector3 position, float radius, Team team)
    {
        if (radius <= 0f || !Net.IsServer) return;
        foreach (var enemy in EnemyAI.Alive.Backwards()) enemy.HearNoise(position, radius, team);
        Emitted.Raise(position, radius, team);
    }
}
