namespace Quellor;

/// <summary>Small corrections of how a gun answers: when new rounds count, how wide the crosshair stands, when to hint at aiming.</summary>
public static class FeelV4Critic
{
    /// <summary>Shares of a reload after which the new rounds count: with rounds left, and from empty.</summary>
    public const float TacticalAddPoint = 0.85f, EmptyAddPoint = 0.92f;

    private const float MachinePistolHipScale = 0.75f;

    private const float AimCueDelay = 0.25f, AimCueFade = 6f, AimCuePulseHz = 2.2f, AimCueLow = 0.45f;

    public static float AddPoint(bool tactical) => tactical ? TacticalAddPoint : EmptyAddPoint;

    public static bool AmmoIn(bool reloading, bool perShell, float progress, bool tactical) =>
        reloading && !perShell && progress >= AddPoint(tactical);

    /// <summary>Pixels between the crosshair's centre and its ticks. Wide cones are drawn narrower than they are.</summary>
    public static float CrosshairGap(float cone)
    {
        const float knee = 32f;
        var gap = Math.Max(0f, cone) * 0.8f;
        if (gap > knee) gap = knee + (gap - knee) * 0.6f;
        return Math.Clamp(gap, 6f, 60f);
    }

    public static float HipScale(WeaponCategory category) => category == WeaponCategory.MachinePistol ? MachinePistolHipScale : 1f;

    /// <summary>Lights a hint to aim once the target has been too far for hip fire for a moment.</summary>
    public static float AimCueStep(ref float heldFor, bool outOfRange, bool aiming, float glow, float delta)
    {
        delta = Math.Max(0f, delta);
        heldFor = outOfRange ? heldFor + delta : 0f;
        return Maths.MoveTowards(glow, heldFor >= AimCueDelay && !aiming ? 1f : 0f, AimCueFade * delta);
    }

    public static float AimCueAlpha(float glow, float time)
    {
        if (glow <= 0f) return 0f;
        var pulse = 0.5f * (1f + MathF.Sin(MathF.Tau * AimCuePulseHz * time));
        return glow * Maths.Lerp(AimCueLow, 1f, pulse);
    }
}
