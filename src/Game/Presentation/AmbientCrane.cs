namespace Quellor;

/// <summary>
/// A crane that parks, swings out, holds and swings back, its hook swaying behind. Where it points follows from the clock alone, so all peers
/// see the same.
/// </summary>
public sealed class AmbientCrane : Component
{
    private const float Gravity = 9.81f;

    /// <summary>Seconds of the pendulum's own steps; longer ones would make it swing by itself.</summary>
    private const float Step = 0.01f;

    private Vector2 _sway, _swayVel;
    private float _yaw = float.NaN;

    /// <summary>The upper part, which turns.</summary>
    public Transform? slew;

    public Transform? jibTip;

    /// <summary>Hook and rope; its origin is the rope's upper end.</summary>
    public Transform? hook;

    public AmbientBeacon? beacon;
    public AmbientLoop? motor;

    /// <summary>Where it rests, in degrees, and between which headings it swings out.</summary>
    public float parkYaw = -30f, minYaw = -54f, maxYaw = -40f;

    // Seconds.
    public float cycle = 140f, holdPark = 35f, slewTime = 26f, holdTarget = 35f;

    public float pendulumLength = 6.5f;

    /// <summary>Share of its speed that the hook loses in a second.</summary>
    public float damping = 0.14f;

    public Vector3 wind = new(0.55f, 0f, 0.83f);

    /// <summary>Its arm in all places that it ever gets to, and a little beyond.</summary>
    internal IEnumerable<(Vector3 From, Vector3 To)> Swings()
    {
        const float Beyond = 5f;
        if (!slew.Exists() || !jibTip.Exists()) yield break;
        var arm = slew.InverseTransformPoint(jibTip.Position);
        for (var yaw = minYaw - Beyond; yaw <= Math.Max(maxYaw, parkYaw) + Beyond; yaw += Beyond) yield return (slew.Position, Transform.TransformPoint(Vector3.Transform(arm, Look.Yaw(yaw))));
    }

    protected override void OnUpdate()
    {
        Evaluate(Clock.Time, out var yaw, out var speed, out var acceleration, out var moving);
        if (slew.Exists() && yaw != _yaw) slew.LocalRotation = Look.Yaw(_yaw = yaw);
        if (motor.Exists()) motor.Effort = MathF.Abs(speed) * slewTime / (1.5f * Math.Max(MathF.Abs(minYaw - parkYaw), 1f));
        if (!jibTip.Exists() || !hook.Exists()) return;
        var tip = jibTip.Position;
        Swing(tip - (slew.Exists() ? slew.Position : Transform.Position), speed * Maths.DegreesToRadians, acceleration * Maths.DegreesToRadians);
        var hang = Vector3.Normalize(new Vector3(_sway.X, -pendulumLength, _sway.Y));
        // It twists a little on its rope.
        var twist = 2.5f * MathF.Sin(0.29f * Clock.Time) + 1.2f * MathF.Sin(0.71f * Clock.Time + 0.4f);
        hook.SetPose(tip, Look.FromTo(-Vector3.UnitY, hang) * Look.Yaw(yaw + twist));
        if (beacon.Exists()) beacon.on = moving;
    }

    /// <summary>Where it points at a time, how fast that changes, and whether it warns of that. Degrees and seconds.</summary>
    internal void Evaluate(float time, out float yaw, out float velocity, out float acceleration, out bool moving)
    {
        var length = Math.Max(cycle, holdPark + holdTarget + 2f * slewTime + 1f);
        var turn = MathF.Floor(time / length);
        var target = Maths.Lerp(minYaw, maxYaw, Maths.Clamp01(Hash((int)turn)));
        var at = Math.Clamp(time - length * turn, 0f, length);
        float leave = holdPark, arrive = leave + slewTime, back = arrive + holdTarget, home = back + slewTime;
        (yaw, velocity, acceleration) = (parkYaw, 0f, 0f);
        if (at >= leave && at < arrive) Ease(parkYaw, target, (at - leave) / slewTime, out yaw, out velocity, out acceleration);
        else if (at >= arrive && at < back) yaw = target;
        else if (at >= back && at < home) Ease(target, parkYaw, (at - back) / slewTime, out yaw, out velocity, out acceleration);
        moving = (at > leave - 2f && at < arrive + 1f) || (at > back - 2f && at < home + 1f);
    }

    /// <param name="x">Progress from 0 to 1.</param>
    private void Ease(float from, float to, float x, out float y, out float velocity, out float acceleration)
    {
        var way = to - from;
        y = from + way * x * x * (3f - 2f * x);
        velocity = 6f * way * x * (1f - x) / slewTime;
        acceleration = way * (6f - 12f * x) / (slewTime * slewTime);
    }

    /// <summary>The hook hangs behind when its tip is moved, and the wind plays with it.</summary>
    private void Swing(Vector3 arm, float speed, float acceleration)
    {
        var tip = new Vector2(acceleration * arm.Z - speed * speed * arm.X, -acceleration * arm.X - speed * speed * arm.Z);
        var way = new Vector2(wind.X, wind.Z);
        if (way.LengthSquared() > 1e-4f) way = Vector2.Normalize(way);
        var time = Clock.Time;
        var push = way * (0.04f + 0.06f * MathF.Sin(1.1f * time)) + new Vector2(-way.Y, way.X) * (0.03f * MathF.Sin(0.83f * time + 0.7f));
        var whole = Math.Min(Clock.Delta, 0.1f);
        var steps = Math.Max(1, (int)MathF.Ceiling(whole / Step));
        for (var i = 0; i < steps; i++)
        {
            _swayVel += (-Gravity / Math.Max(pendulumLength, 0.5f) * _sway - damping * _swayVel - tip + push) * (whole / steps);
            _sway += _swayVel * (whole / steps);
        }

        var most = pendulumLength * 0.25f;
        if (_sway.LengthSquared() > most * most) _sway = Vector2.Normalize(_sway) * most;
    }

    private static float Hash(int number)
    {
        var wave = MathF.Sin(78.233f * number + 12.9898f) * 43_758.547f;
        return wave - MathF.Floor(wave);
    }
}
