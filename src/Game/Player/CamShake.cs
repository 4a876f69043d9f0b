namespace Quellor;

/// <summary>Shakes the local player's camera from somewhere in the world.</summary>
public static class CamShake
{
    /// <summary>How far the player's own fire, and the hits taken, can shake the view in the long run.</summary>
    public const float FireStackCap = 0.45f, HitStackCap = 0.5f;

    private const float AdsWorldScale = 0.7f;

    /// <summary>1 inside the inner radius, 0 outside the outer one.</summary>
    public static float Falloff(float distance, float radius, float inner)
    {
        if (radius <= 0f || distance >= radius) return 0f;
        inner = Math.Clamp(inner, 0f, radius);
        return distance <= inner ? 1f : 1f - (distance - inner) / Math.Max(radius - inner, 0.001f);
    }

    public static float AdsScale(float adsBlend) => 1f - (1f - AdsWorldScale) * Maths.Clamp01(adsBlend);

    /// <summary>One shake always reaches its own size; together they stay below the cap.</summary>
    public static float Stack(float current, float add, float cap)
    {
        current = Maths.Clamp01(current);
        if (add <= 0f) return current;
        cap = Maths.Clamp01(Math.Max(add, cap));
        return current >= cap ? current : Math.Min(cap, current + add);
    }

    /// <returns>Whether the player felt it.</returns>
    public static bool At(Vector3 position, float maxTrauma, float radius, float inner = 0f)
    {
        if (maxTrauma <= 0f || Clock.Scale == 0f || PlayerCombat.Local.Live()?.rig.Live() is not { Running: true } rig) return false;
        if (PlayerCombat.Local.Live()?.health.Live() is { IsDead: true }) return false;
        var strength = Falloff(Vector3.Distance(rig.AimOrigin, position), radius, inner);
        if (strength <= 0f) return false;
        rig.BlastShake(strength * maxTrauma * Math.Max(0f, FxQuality.BlastShakeScale));
        return true;
    }
}
