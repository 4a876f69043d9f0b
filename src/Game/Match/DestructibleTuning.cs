namespace Quellor;

/// <summary>How much the things of a map bear, and what the explosive ones do. Seconds, metres, points.</summary>
public static class DestructibleTuning
{
    public const float BarrelHp = 60f;
    public const float BarrelFuse = 2f;
    public const float BarrelChainFuseMin = 0.3f;
    public const float BarrelChainFuseMax = 0.6f;
    public const float BarrelRadius = 6f;
    public const float BarrelDamage = 180f;
    public const float CanisterHp = 25f;
    public const float CanisterFuse = 0.45f;
    public const float CanisterChainFuse = 0.15f;
    public const float CanisterRadius = 3.5f;
    public const float CanisterDamage = 90f;
    public const float CrateHp = 150f;
    public const float LightHp = 1f;
    public const float GlassHp = 1f;

    /// <summary>Share of a blast that is left at its rim.</summary>
    public const float EdgeFraction = 0.25f;

    public static float MaxHp(DestructibleKind kind) => kind switch
    {
        DestructibleKind.ExplosiveBarrel => BarrelHp,
        DestructibleKind.GasCanister => CanisterHp,
        DestructibleKind.CrateStack => CrateHp,
        DestructibleKind.Light => LightHp,
        _ => GlassHp,
    };

    public static bool Explodes(DestructibleKind kind) => kind < DestructibleKind.CrateStack;

    /// <summary>Of what explodes.</summary>
    public static (float Radius, float Damage) BlastOf(DestructibleKind kind) => kind == DestructibleKind.ExplosiveBarrel ? (BarrelRadius, BarrelDamage) : (CanisterRadius, CanisterDamage);
}
