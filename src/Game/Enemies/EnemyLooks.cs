namespace Quellor;

/// <summary>Guns for bodies that have no pivots of their own.</summary>
public static class EnemyLooks
{
    /// <summary>Puts a gun into a skeleton's hands and returns it; set by whoever makes guns.</summary>
    public static Func<Skeleton, WeaponData?, Transform?>? GiveGun { get; set; }
}
