namespace Quellor.Engine;

/// <summary>Number helpers. Everything rounds halves to even.</summary>
public static class Maths
{
    public const float DegreesToRadians = MathF.PI / 180f;
    public const float RadiansToDegrees = 180f / MathF.PI;

    public static float Clamp01(float value) => Math.Clamp(value, 0f, 1f);

    public static float Square(float value) => value * value;

    public static float Lerp(float from, float to, float part) => from + (to - from) * Clamp01(part);

    public static float LerpFree(float from, float to, float part) => from + (to - from) * part;

    /// <summary>Where a value lies between two ends, from 0 to 1; 0 when the ends are equal.</summary>
    public static float InverseLerp(float from, float to, float value) => from == to ? 0f : Clamp01((value - from) / (to - from));

    public static float SmoothStep(float from, float to, float part)
    {
        part = Clamp01(part);
        return from + (to - from) * (part * part * (3f - 2f * part));
    }

    /// <summary>Rises smoothly from 0 to 1 between two ends, or falls when the first is the higher one.</summary>
    public static float Rise(float from, float to, float value) => SmoothStep(0f, 1f, InverseLerp(from, to, value));

    /// <summary>From 0 to 1, starting and ending without a jerk.</summary>
    public static float Smoother(float part)
    {
        part = Clamp01(part);
        return part * part * part * (part * (6f * part - 15f) + 10f);
    }

    public static float MoveTowards(float from, float to, float step) =>
        Math.Abs(to - from) <= step ? to : from + Math.Sign(to - from) * step;

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        var way = to - from;
        var length = way.Length();
        return length <= step || length == 0f ? to : from + way / length * step;
    }

    /// <summary>The remainder that is never negative.</summary>
    public static float Repeat(float value, float length) => value - MathF.Floor(value / length) * length;

    public static float PingPong(float value, float length) => length - Math.Abs(Repeat(value, length * 2f) - length);

    /// <summary>The shortest turn between two angles in degrees, from -180 to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        var delta = Repeat(to - from, 360f);
        return delta > 180f ? delta - 360f : delta;
    }

    public static float MoveTowardsAngle(float from, float to, float step)
    {
        var delta = DeltaAngle(from, to);
        return Math.Abs(delta) <= step ? to : from + Math.Sign(delta) * step;
    }

    public static float Round(float value) => MathF.Round(value, MidpointRounding.ToEven);

    public static int RoundToInt(float value) => (int)MathF.Round(value, MidpointRounding.ToEven);

    /// <summary>The share of the way to cover in this time so that the result doesn't depend on the frame rate.</summary>
    public static float Approach(float rate, float delta) => 1f - MathF.Exp(-rate * delta);

    /// <summary>
    /// Glides to a target like a critically damped spring, without overshooting.
    /// <paramref name="smoothTime"/> is about the time the way takes; keep <paramref name="velocity"/> between calls.
    /// </summary>
    public static float SmoothDamp(float current, float target, ref float velocity, float smoothTime, float delta, float maxSpeed = float.PositiveInfinity)
    {
        if (delta <= 0f) return current;
        smoothTime = Math.Max(0.0001f, smoothTime);
        var omega = 2f / smoothTime;
        var x = omega * delta;
        var decay = 1f / (1f + x + 0.48f * x * x + 0.235f * x * x * x);
        var farthest = maxSpeed * smoothTime;
        var change = Math.Clamp(current - target, -farthest, farthest);
        var aim = current - change;
        var step = (velocity + omega * change) * delta;
        velocity = (velocity - omega * step) * decay;
        var result = aim + (change + step) * decay;
        if (target - current > 0f != result > target) return result;
        velocity = 0f;
        return target;
    }

    /// <summary>How far two places are apart on a map, whatever their heights.</summary>
    public static float FlatDistance(Vector3 one, Vector3 other) => (one - other).Flat().Length();

    /// <summary>How far a place is from the nearest one between two others.</summary>
    public static float DistanceToLine(Vector2 place, Vector2 from, Vector2 to)
    {
        var way = to - from;
        return Vector2.Distance(place, from + way * Clamp01(Vector2.Dot(place - from, way) / way.LengthSquared()));
    }

    public static bool IsFinite(Vector3 value) => float.IsFinite(value.X) && float.IsFinite(value.Y) && float.IsFinite(value.Z);

    public static bool IsFinite(Quaternion value) =>
        float.IsFinite(value.X) && float.IsFinite(value.Y) && float.IsFinite(value.Z) && float.IsFinite(value.W);
}
