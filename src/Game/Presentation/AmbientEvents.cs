namespace Quellor;

/// <summary>Tells the life around a fight, such as gulls, what startles it.</summary>
public static class AmbientEvents
{
    public const float GunshotRadius = 45f;
    public const float ExplosionRadius = 90f;

    /// <summary>Where, and how many metres around.</summary>
    public static event Action<Vector3, float>? Disturbed;

    public static void Disturb(Vector3 position, float radius) => Disturbed?.Invoke(position, radius);

    public static void Explosion(Vector3 position) => Disturb(position, ExplosionRadius);

    public static void Gunshot(Vector3 position) => Disturb(position, GunshotRadius);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Disturbed = null;
}
