namespace Quellor;

/// <summary>Tells the life around a fight, such as gulls, what startles it.</summary>
public static class AmbientEvents
{
    public const float GunshotRadius = 45f;
    public const float ExplosionRadius = 90f;

    /// <summary>Where, and how many metres around.</summary>
    public static Signal<Vector3, float> Disturbed { get; } = new();

    public static void Disturb(Vector3 position, float radius) => Disturbed.Raise(position, radius);

    public static void Explosion(Vector3 position) => Disturb(position, ExplosionRadius);
}
