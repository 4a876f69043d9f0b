namespace Quellor;

/// <summary>What falls cost on a map. Metres, seconds, shares of a body's full health.</summary>
public record struct FallSettings()
{
    public bool hurts = true;
    public float hurtFrom = FallRules.HurtFrom;

    /// <summary>The drop that costs <see cref="maxShare"/>.</summary>
    public float hurtFull = FallRules.HurtFull;

    public float maxShare = FallRules.MaxShare;

    /// <summary>Below this height nobody can be; not a number for "measure the map".</summary>
    public float voidY = float.NaN;

    /// <summary>Metres under the lowest ground, where the height isn't given.</summary>
    public float voidDepth = FallRules.VoidDepth;

    public float maxAirTime = FallRules.MaxAirTime;

    /// <summary>Drop from which a long time in the air counts as lost.</summary>
    public float voidMinFall = FallRules.VoidMinFall;
}

public enum FallOutcome { None, Hurt }

/// <summary>When a fall hurts, and how much. It never ends a player.</summary>
public static class FallRules
{
    public const float HurtFrom = 4f;
    public const float HurtFull = 12f;
    public const float MaxShare = 0.65f;

    /// <summary>Less than this isn't felt.</summary>
    public const float MinHit = 2f;

    public const float VoidDepth = 12f;
    public const float MaxAirTime = 3.5f;
    public const float VoidMinFall = 6f;

    /// <summary>Smaller drops are steps.</summary>
    public const float IgnoreBelow = 1f;

    private const float SameFloor = 1f;
    private const float TeleportStep = 1.5f;
    private const float TeleportSpeed = 15f;
    private const float TeleportRiseSpeed = 12f;

    public static FallSettings Default => new();

    public static FallSettings ForMap(string? mapId) => mapId == "emberloft" ? Default with { voidY = -8f } : Default;

    /// <summary>Share of the full health that a drop costs.</summary>
    public static float Share(float drop, in FallSettings s) => !s.hurts || !(drop >= IgnoreBelow) || drop < s.hurtFrom
        ? 0f
        : Maths.Clamp01(s.maxShare) * Maths.Clamp01((drop - s.hurtFrom) / Math.Max(0.01f, s.hurtFull - s.hurtFrom));

    public static FallOutcome Classify(float drop, in FallSettings s, float maxHealth, out float hurt)
    {
        hurt = Share(drop, s) * Math.Max(0f, maxHealth);
        if (hurt >= MinHit) return FallOutcome.Hurt;
        hurt = 0f;
        return FallOutcome.None;
    }

    public static float VoidHurt(in FallSettings s, float maxHealth) => s.hurts ? Maths.Clamp01(s.maxShare) * Math.Max(0f, maxHealth) : 0f;

    /// <summary>The damage to deal so that, after the body's own scaling, at least one hit point is left.</summary>
    public static float ApplyAmount(float hurt, float current, float incomingScale)
    {
        if (!(hurt > 0f) || float.IsNaN(current)) return 0f;
        return Math.Max(0f, Math.Min(hurt, current - 1f)) / Math.Max(0.05f, incomingScale);
    }

    public static bool IsSameFloor(float takeoffY, float landY) => MathF.Abs(takeoffY - landY) < SameFloor;

    /// <summary>Under the map, or on the way there for so long that there can't be ground below.</summary>
    public static bool IsVoid(float y, float voidY, bool airborne, float airTime, float maxAirTime, float fallen, float minFall) =>
        y < voidY || (airborne && airTime > maxAirTime && fallen >= minFall);

    public static float AutoVoidY(float lowestGround, float depth) => lowestGround - Math.Max(2f, depth);

    /// <summary>Nobody moves like this: it was a respawn, not a fall.</summary>
    public static bool LooksLikeTeleport(float dxz, float dyUp, float dt)
    {
        dt = Math.Max(0f, dt);
        return dxz > Math.Max(TeleportStep, TeleportSpeed * dt) || dyUp > Math.Max(TeleportStep, TeleportRiseSpeed * dt);
    }
}
