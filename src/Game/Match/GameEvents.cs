namespace Quellor;

/// <summary>Where the rest of the game hears of damage, downs, deaths and revives. Only <see cref="Health"/> raises these.</summary>
public static class GameEvents
{
    /// <summary>After every hit that was accepted, even when scaling brought it down to nothing.</summary>
    public static event Action<Health, DamageInfo>? Damaged;

    public static event Action<Health, DamageInfo>? Killed;

    public static event Action<Health, DamageInfo>? Downed;

    public static event Action<Health>? Revived;

    public static void RaiseDamaged(Health health, DamageInfo hit) => Damaged?.Invoke(health, hit);

    public static void RaiseKilled(Health health, DamageInfo hit) => Killed?.Invoke(health, hit);

    public static void RaiseDowned(Health health, DamageInfo hit) => Downed?.Invoke(health, hit);

    public static void RaiseRevived(Health health) => Revived?.Invoke(health);

    /// <summary>Drops all subscribers. Runs at start-up and whenever a match ends.</summary>
    [LoadHook(LoadPhase.StaticReset)]
    public static void Clear()
    {
        Damaged = null;
        Killed = null;
        Downed = null;
        Revived = null;
        CombatStats.Reset();
    }
}
