namespace Quellor;

// Looks that come with the features they belong to.
public sealed partial class Fx
{
    /// <summary>Special rounds strike a body.</summary>
    [Pending("Electric arcs, shock effects and special-round hits")]
    public static void RoundsHit(Health health, RoundsKind rounds, Vector3 point, Vector3 normal, Vector3 direction) { }

    [Pending("Electric arcs, shock effects and special-round hits")]
    public static void IncendiarySpit(Vector3 point, Vector3 normal) { }

    /// <summary>Starts the flames on a body.</summary>
    [Pending("Burning bodies and the burn relay")]
    public static void OnIgnite(Health health) { }

    [Pending("Shield glints")]
    public static void SentryShieldHit(Vector3 point, Vector3 normal, Vector3 travel) { }

    /// <param name="local">Seen from the hand that holds the flamethrower.</param>
    [Pending("Flame streams")]
    public static void RewardFlameShot(WeaponData gun, Vector3 muzzle, Vector3 forward, Vector3[] ends, byte[] kinds, int count, bool local) { }
}
