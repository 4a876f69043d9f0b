namespace Quellor;

/// <summary>Which model each role wears.</summary>
public static class EnemyLooks
{
    /// <summary>Puts a gun into a skeleton's hands and returns it; set by whoever makes guns.</summary>
    public static Func<Skeleton, WeaponData?, Transform?>? GiveGun { get; set; }

    public readonly record struct Look(string Model);

    public static Look Of(EnemyRole role) => role switch
    {
        EnemyRole.Rusher or EnemyRole.Flanker => new("Body_Light_01"),
        EnemyRole.Marksman or EnemyRole.Leader => new("Body_Soldier_02"),
        EnemyRole.Heavy or EnemyRole.Armored or EnemyRole.Bastion => new("Body_Heavy_01"),
        _ => new("Body_Soldier_01"),
    };
}
