namespace Quellor;

public enum GyroMode { Off, WhenAiming, Always }

/// <summary>How the device lies in the hands.</summary>
public enum ScreenTurn { Upright = 1, UpsideDown, LandscapeLeft, LandscapeRight }

// Looking with a finger, and by turning the device.
public static partial class FeelV4Look
{
    public static readonly string[] GyroModeNames = ["OFF", "WHEN AIMING", "ALWAYS"];

    private const float LookSpeedTau = 0.04f, AdsAccelMax = 1.2f;

    /// <summary>Degrees a second that a resting hand turns a device.</summary>
    private const float GyroDeadZone = 0.3f;

    /// <param name="speed">Of the finger, in millimetres a second.</param>
    public static float SmoothLookSpeed(float before, float speed, float delta) => delta <= 0f ? before : before + Maths.Approach(1f / LookSpeedTau, delta) * (Math.Max(speed, 0f) - before);

    /// <summary>A quick finger turns the view further for the same way; less so while aiming.</summary>
    public static float LookAccel(float speed, float adsBlend, float start, float range, float hipMax) =>
        1f + (range > 0f ? Maths.Clamp01((speed - start) / range) : 0f) * (Maths.Lerp(hipMax, Math.Min(AdsAccelMax, hipMax), adsBlend) - 1f);

    public static bool GyroApplies(GyroMode mode, bool aiming) => mode == GyroMode.Always || (mode == GyroMode.WhenAiming && aiming);

    /// <summary>From the axes of the device to those of its picture.</summary>
    public static Vector2 ScreenAxes(Vector2 rates, ScreenTurn held) => held switch
    {
        ScreenTurn.LandscapeRight => new(rates.Y, -rates.X),
        ScreenTurn.LandscapeLeft => new(-rates.Y, rates.X),
        ScreenTurn.UpsideDown => -rates,
        _ => rates,
    };

    /// <param name="rates">Radians a second around the picture's axes.</param>
    /// <returns>Degrees to the right and up.</returns>
    public static Vector2 GyroLook(Vector2 rates, float delta, float sensitivity)
    {
        var turn = new Vector2(-rates.Y, rates.X) * Maths.RadiansToDegrees;
        var speed = turn.Length();
        return delta <= 0f || sensitivity <= 0f || speed <= GyroDeadZone ? Vector2.Zero : turn * ((speed - GyroDeadZone) / speed * delta * sensitivity);
    }
}
