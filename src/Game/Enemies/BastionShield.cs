/*
 * Poses a shield relative to its parent by blending a few fixed holds. Pose drives it: it reads
 * two flags of the bearer, advances `_dip`, `_wind` and `_thrustTime`, then layers raised, drawn
 * back, thrust and lowered in that order. OnStruck kicks the spring that Pose steps and turns on
 * top of the result, so a hit shows from the next Pose on.
 */
namespace Quellor;

/// <summary>The riot shield in front of an enemy. A blast makes him lower it, and he strikes with it.</summary>
public sealed class BastionShield : CarriedShield
{
    private const float JoltW = 22f, MostJolt = 6f;
    private const float ThrustOut = 0.1f, ThrustTime = 0.35f;

    private static readonly Vector3 Size = new(0.64f, 1.42f, 0.09f);

    private static readonly Hold
        Up = new(new(-0.07f, 0.3f, 0.42f), new(-5f, 0f, 0f)),
        Lowered = new(new(-0.3f, -0.12f, 0.3f), new(42f, -35f, 38f)),
        DrawnBack = new(new(-0.05f, 0.28f, 0.36f), new(9f, 8f, 0f));

    private static readonly Vector3 Thrust = new(-0.04f, 0.28f, 0.74f);

    private EnemyAI? _bearer;
    private DampedSpring3 _jolt;
    private float _dip, _wind;
    /// <summary>
    /// Below zero no thrust is under way; from zero up it counts the seconds of one.
    /// </summary>
    private float _thrustTime = -1f;

    private readonly record struct Hold(Vector3 At, Vector3 Angles)
    {
        public Quaternion Turn => Look.Euler(Angles);
    }

    public override float Mass => 9f;

    protected override Bounds Box => new(Size * -0.5f, Size * 0.5f);

    protected override Vector3 Tolerance => new(0.05f, 0.05f, 0.155f);

    protected override (float Volume, float Low, float High) Ring => (0.25f, 0.95f, 1.15f);

    public static BastionShield Create(EnemyAI? bearer, Health? health, Transform hips)
    {
        var art = bearer is { Variant: EnemyVariant.Guard } ? Templates.Find("GuardShield") : ArtRegistry.I?.riotShield;
        var shield = Make<BastionShield>(art, health, hips, made => made._bearer = bearer);
        shield.Transform.SetLocalPose(Up.At, Up.Turn);
        return shield;
    }

    public override void Pose(float delta)
    {
        // Without a bearer both flags read as false, so the shield eases back to the raised hold.
        var mind = _bearer.Live();
        _dip = mind is { ShieldDown: true } ? Maths.MoveTowards(_dip, 1f, 7f * delta) : Maths.MoveTowards(_dip, 0f, 2.8f * delta);
        Strike(mind is { MeleeWindingUp: true }, delta);

        var at = Vector3.Lerp(Up.At, DrawnBack.At, _wind);
        var turn = Quaternion.Slerp(Up.Turn, DrawnBack.Turn, _wind);
        // Out in 0.1 s, then back at 4 per second, which takes 0.25 s and so ends at ThrustTime,
        // 0.35 s. Change one of the three and the others must follow, or the shield snaps at the
        // end.
        if (_thrustTime >= 0f) at = Vector3.Lerp(at, Thrust, Maths.SmoothStep(0f, 1f, _thrustTime < ThrustOut ? _thrustTime / ThrustOut : 1f - (_thrustTime - ThrustOut) * 4f));
        var low = Maths.SmoothStep(0f, 1f, _dip);
        _jolt.Step(delta, JoltW);
        // Lowering is blended last, so at a full dip it hides any draw or thrust.
        Transform.SetLocalPose(Vector3.Lerp(at, Lowered.At, low), Quaternion.Slerp(turn, Lowered.Turn, low) * Look.Euler(_jolt.x));
    }

    /// <summary>It shakes in his hand.</summary>
    protected override void OnStruck(Vector3 at, Vector3 way)
    {
        way = Transform.InverseTransformDirection(way).Direction();
        // A hit without direction counts as one from straight ahead, -1. At 0.2 right of centre in
        // the upper half that kicks (2.5, -2, -0.6).
        var push = way == Vector3.Zero ? -1f : way.Z;
        _jolt.Kick(new Vector3(at.Y > 0f ? -2.5f * push : 2.5f * push, at.X > 0f ? 2f * push : -2f * push, -3f * at.X), JoltW, MostJolt);
    }

    /// <summary>He draws it back while he winds up, then it shoots forward.</summary>
    private void Strike(bool windingUp, float delta)
    {
        // A full draw takes 0.25 s. If the wind-up ends sooner, `_wind` is below 1 and sinks back
        // without a thrust.
        if (windingUp) _wind = Maths.MoveTowards(_wind, 1f, 4f * delta);
        else if (_wind >= 1f) (_wind, _thrustTime) = (0f, 0f);
        else _wind = Maths.MoveTowards(_wind, 0f, 6f * delta);
        if (_thrustTime < 0f) return;
        _thrustTime += delta;
        if (_thrustTime > ThrustTime) _thrustTime = -1f;
    }
}
