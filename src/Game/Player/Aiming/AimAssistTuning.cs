namespace Quellor;

/// <summary>How much the aim of a pad or a finger is helped; a mouse needs none. Angles in degrees.</summary>
/// <param name="SlowCone">Around somebody: here looks turn more slowly.</param>
/// <param name="SlowFactor">What is left of them there.</param>
/// <param name="Follow">Share of his movement that the view goes along with.</param>
/// <param name="PullCone">Around somebody: here the view drifts towards him.</param>
/// <param name="PullRate">A second, at the most.</param>
/// <param name="SnapCone">Around whoever is near the crosshair when a sight comes up.</param>
/// <param name="SnapMax">That the view turns to him then.</param>
public readonly record struct AimAssistProfile(float SlowCone, float SlowFactor, float Follow, float PullCone, float PullRate, float SnapCone, float SnapMax)
{
    public static readonly AimAssistProfile None = new(0f, 1f, 0f, 0f, 0f, 0f, 0f);

    public bool Any => SlowCone > 0f || PullCone > 0f || SnapCone > 0f;
}

/// <summary>The numbers behind the levels that players choose from.</summary>
public static class AimAssistTuning
{
    /// <summary>Metres.</summary>
    public const float Range = 60f;

    /// <summary>Seconds for which the view turns when a sight comes up, and until it may do so again.</summary>
    public const float SnapTime = 0.15f, SnapCooldown = 0.6f;

    /// <summary>Degrees: whoever is so close to the crosshair is never pulled under it.</summary>
    public const float PullDeadZone = 0.75f;

    //                                                            slow cone, left  follow  pull cone, rate  snap cone, most
    private static readonly AimAssistProfile PadLow =      new(2.0f, 0.75f, 0.20f, 2.5f, 2.0f, 4.5f, 2.5f);
    private static readonly AimAssistProfile PadMedium =   new(2.5f, 0.60f, 0.30f, 3.5f, 4.0f, 6.0f, 4.0f);
    private static readonly AimAssistProfile PadHigh =     new(3.5f, 0.50f, 0.42f, 5.0f, 7.0f, 8.0f, 5.0f);
    private static readonly AimAssistProfile TouchLow =    new(2.4f, 0.70f, 0.25f, 3.0f, 2.5f, 5.0f, 3.0f);
    private static readonly AimAssistProfile TouchMedium = new(3.0f, 0.55f, 0.38f, 4.0f, 5.0f, 7.0f, 4.5f);
    private static readonly AimAssistProfile TouchHigh =   new(4.0f, 0.45f, 0.50f, 5.5f, 8.0f, 9.0f, 5.5f);

    public static AimAssistProfile For(AimAssistLevel level, InputKind device) => (device, level) switch
    {
        (_, AimAssistLevel.Off) => AimAssistProfile.None,
        (InputKind.Gamepad, AimAssistLevel.Low) => PadLow,
        (InputKind.Gamepad, AimAssistLevel.High) => PadHigh,
        (InputKind.Gamepad, _) => PadMedium,
        (InputKind.Touch, AimAssistLevel.Low) => TouchLow,
        (InputKind.Touch, AimAssistLevel.High) => TouchHigh,
        (InputKind.Touch, _) => TouchMedium,
        _ => AimAssistProfile.None,
    };

    /// <summary>Strongest half-way between the crosshair and the edge of the cone, and nothing at either.</summary>
    /// <param name="error">From the view to the target.</param>
    public static Vector2 PullStep(Vector2 error, float cone, float rate, float delta)
    {
        var away = error.Length();
        if (away <= PullDeadZone || away > cone || delta <= 0f || rate <= 0f) return Vector2.Zero;
        var part = away / cone;
        return error / away * Math.Min(away - PullDeadZone, 4f * part * (1f - part) * rate * delta);
    }
}
