namespace Quellor;

/// <summary>How a finger on the glass becomes a look, in millimetres, so that it feels alike on every screen.</summary>
public static class TouchAim1020
{
    private const float LiftMinSpeed = 40f, LiftSlack = 1.5f, LiftMinCap = 0.4f;
    private const float FingerSpeedTau = 0.03f, DragThroughMm = 2.5f;
    private const float HipDegPerMm = 2.4f, AdsDegPerMm = 2.1f;

    /// <summary>Metres around the middle of a body, and degrees.</summary>
    private const float CoreHalfWidth = 0.3f, MinCore = 0.6f;

    /// <summary>Within 60 degrees of the way to the target.</summary>
    private const float ApproachCos = 0.5f;

    /// <param name="moved">Millimetres in this frame.</param>
    public static float FingerSpeed(float before, float moved, float delta) =>
        delta <= 0f ? before : before + Maths.Approach(1f / FingerSpeedTau, delta) * (Math.Max(moved / delta, 0f) - before);

    /// <summary>Share of the last movement that was meant: a finger rolls as it leaves the glass.</summary>
    public static float LiftScale(float moved, float speed, float delta)
    {
        if (speed < LiftMinSpeed || moved <= 1e-6f || delta <= 0f) return 0f;
        return Math.Min(1f, Math.Max(LiftMinCap, speed * delta * LiftSlack) / moved);
    }

    /// <summary>A finger that holds a button has gone far enough to look around as well.</summary>
    public static bool DragsThrough(float travelled, bool lookIsFree) => lookIsFree && travelled >= DragThroughMm;

    public static float DegPerMm(float adsBlend) => Maths.Lerp(HipDegPerMm, AdsDegPerMm, adsBlend);

    public static float Boost(float speed, float adsBlend) =>
        Maths.Lerp(1f + 1.5f * Maths.Clamp01((speed - 30f) / 200f), 1f + 0.2f * Maths.Clamp01((speed - 40f) / 220f), adsBlend);

    /// <summary>The screen's own word on its dots per inch, unless it can't be true.</summary>
    public static float PickDpi(float screen, float x, float y, float width, float height, float otherwise)
    {
        var (fallback, mean) = (screen > 1f ? screen : otherwise, (x + y) * 0.5f);
        if (x is < 100f or > 1000f || y is < 100f or > 1000f || Math.Abs(x - y) > 0.15f * mean) return fallback;
        if (width > 0f && height > 0f && MathF.Sqrt(width * width + height * height) / mean is < 3.5f or > 18f) return fallback;
        return screen > 0f && (mean < 0.55f * screen || mean > 1.6f * screen) ? screen : mean;
    }

    public static float CoreCone(float distance, float slowCone) =>
        Math.Min(Math.Max(MinCore, MathF.Atan2(CoreHalfWidth, Math.Max(distance, 0.05f)) * Maths.RadiansToDegrees), Math.Max(0f, slowCone));

    /// <summary>A look slows down on the target, and when it leaves him; never on the way to him.</summary>
    public static bool Brakes(Vector2 turn, Vector2 error, float core)
    {
        var (speed, away) = (turn.Length(), error.Length());
        return away <= core || speed < 1e-6f || Vector2.Dot(turn, error) / (speed * away) < ApproachCos;
    }
}
