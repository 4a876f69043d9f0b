namespace Quellor;

/// <summary>Where the rest of the game hears of damage, downs, deaths and revives. Only <see cref="Health"/> raises these.</summary>
public static class GameEvents
{
    /// <summary>After every hit that was accepted, even when scaling brought it down to nothing.</summary>
    public static Signal<Health, DamageInfo> Damaged { get; } = new();

    public static Signal<Health, DamageInfo> Killed { get; } = new();

    public static Signal<Health, DamageInfo> Downed { get; } = new();

    public static Signal<Health> Revived { get; } = new();

    public static void RaiseDamaged(Health health, DamageInfo hit) => Damaged.Raise(health, hit);

    public static void RaiseKilled(Health health, DamageInfo hit) => Killed.Raise(health, hit);

    public static void RaiseDowned(Health health, DamageInfo hit) => Downed.Raise(health, hit);

    public static void RaiseRevived(Health health) => Revived.Raise(health);
}
