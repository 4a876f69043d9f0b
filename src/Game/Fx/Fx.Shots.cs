namespace Quellor;

/// <summary>Effects of shots: impacts, tracers, flashes.</summary>
[Pending("Shot effects")]
public static partial class Fx
{
    /// <param name="decal">May leave a hole.</param>
    /// <param name="incoming">The way the bullet came.</param>
    /// <param name="size">1 for a bullet, less for a pellet.</param>
    public static void Impact(Vector3 point, Vector3 normal, SurfaceType surface, bool decal, Vector3 incoming, float size, bool silent) { }

    /// <summary>Whether this pellet of a shot shows its way.</summary>
    public static bool ShouldTrace(WeaponData gun, int pellet, int pellets) => false;

    public static void Tracer(Vector3 from, Vector3 to, Color color) { }

    public static void MuzzleSmoke(Vector3 muzzle, Vector3 forward, WeaponData gun) { }

    /// <summary>A flash that others see.</summary>
    public static void WorldMuzzleFlash(Vector3 muzzle, Vector3 forward, WeaponData gun, bool suppressed) { }

    public static void RoundsHit(Health health, RoundsKind rounds, Vector3 point, Vector3 normal, Vector3 direction) { }

    public static void IncendiarySpit(Vector3 point, Vector3 normal) { }

    /// <summary>Starts the flames on a body.</summary>
    public static void OnIgnite(Health health) { }

    public static void SentryShieldHit(Vector3 point, Vector3 normal, Vector3 travel) { }

    /// <param name="local">Seen from the hand that holds the flamethrower.</param>
    public static void RewardFlameShot(WeaponData gun, Vector3 muzzle, Vector3 forward, Vector3[] ends, byte[] kinds, int count, bool local) { }
}
