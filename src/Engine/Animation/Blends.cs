namespace Quellor.Engine;

/// <summary>Motions along one parameter, such as a relaxed stance at 0 and an aiming one at 1.</summary>
public sealed class LineBlend(string parameter, params (float At, Motion Motion)[] stops) : Motion
{
    private readonly int _parameter = Animator.Hash(parameter);

    internal override void Collect(Animator body, float weight, bool ownPace, MotionParts parts)
    {
        var at = body.Get(_parameter);
        var next = 0;
        while (next < stops.Length && stops[next].At < at) next++;
        if (next == 0 || next == stops.Length)
        {
            stops[Math.Min(next, stops.Length - 1)].Motion.Collect(body, weight, ownPace, parts);
            return;
        }

        var part = (at - stops[next - 1].At) / (stops[next].At - stops[next - 1].At);
        if (part < 1f) stops[next - 1].Motion.Collect(body, weight * (1f - part), ownPace, parts);
        stops[next].Motion.Collect(body, weight * part, ownPace, parts);
    }
}

/// <summary>One gait in several directions: yaw 0 is forward, 90 to the right. Order them by yaw, from -180 up.</summary>
public readonly record struct Ring(float Speed, params (float Yaw, Motion Motion)[] Ways);

/// <summary>
/// Walking, running and sprinting in all directions, by a sideways and a forward parameter. The gaits lie as rings around a
/// motion for standing; neighbours on a ring and neighbouring rings are mixed, and all keep step. Standing has its own pace.
/// </summary>
public sealed class RingBlend(string sideways, string forward, Motion standing, params Ring[] rings) : Motion
{
    private readonly int _sideways = Animator.Hash(sideways);
    private readonly int _forward = Animator.Hash(forward);

    internal override void Collect(Animator body, float weight, bool ownPace, MotionParts parts)
    {
        float x = body.Get(_sideways), z = body.Get(_forward);
        var speed = MathF.Sqrt(x * x + z * z);
        var yaw = MathF.Atan2(x, z) * Maths.RadiansToDegrees;
        var next = 0;
        while (next < rings.Length && rings[next].Speed < speed) next++;
        if (next == rings.Length)
        {
            Around(rings[^1], yaw, weight, body, parts);
            return;
        }

        var inner = next == 0 ? 0f : rings[next - 1].Speed;
        var part = (speed - inner) / (rings[next].Speed - inner);
        if (next == 0) standing.Collect(body, weight * (1f - part), true, parts);
        else Around(rings[next - 1], yaw, weight * (1f - part), body, parts);
        if (part > 0f) Around(rings[next], yaw, weight * part, body, parts);
    }

    private static void Around(in Ring ring, float yaw, float weight, Animator body, MotionParts parts)
    {
        var ways = ring.Ways;
        var next = 0;
        while (next < ways.Length && ways[next].Yaw < yaw) next++;
        ref readonly var right = ref ways[next % ways.Length];
        ref readonly var left = ref ways[(next + ways.Length - 1) % ways.Length];
        var gap = Maths.Repeat(right.Yaw - left.Yaw, 360f);
        var part = gap < 0.01f ? 1f : Maths.Repeat(yaw - left.Yaw, 360f) / gap;
        if (part < 1f) left.Motion.Collect(body, weight * (1f - part), false, parts);
        right.Motion.Collect(body, weight * part, false, parts);
    }
}
