namespace Quellor;

/// <summary>Near misses: the whizz, the dark edges of the view, the shaking aim.</summary>
[Pending("Suppression and bullet sounds")]
public sealed partial class PlayerSuppression : Component
{
    /// <summary>An enemy's shot on the host.</summary>
    public static void EnemyShot(Vector3 origin, ReadOnlySpan<Vector3> ends, WeaponData gun) { }

    /// <summary>A shot that the host has sent.</summary>
    public static void RemoteShot(in ShotFx shot, WeaponData gun) { }
}
