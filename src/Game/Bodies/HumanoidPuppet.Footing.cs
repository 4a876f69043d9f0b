namespace Quellor;

/// <summary>
/// Feet that stay where they stand until they are lifted, however the body turns, stops or sways above them. One that ends up too
/// far from where the body wants it makes a step of its own.
/// </summary>
public sealed partial class HumanoidPuppet
{
    /// <summary>A ball of the foot lower than this above the body's own height stands, in metres. At rest its joint is 2 cm up.</summary>
    private const float BallDown = 0.036f;

    /// <summary>How far a foot lets the movement go its own way, in metres and degrees, before it gives in and slides along.</summary>
    private const float MostAway = 0.24f, MostTwist = 45f;

    /// <summary>How fast a lifted foot finds back into the movement, as a rate a second.</summary>
    private const float FindBack = 12f;

    /// <summary>Standing so far off for so many seconds, a foot steps to where it belongs.</summary>
    private const float StepFrom = 0.09f, StepFromTwist = 24f, StepAfter = 0.2f;

    private const float StepSeconds = 0.3f, StepHeight = 0.05f, StillSpeed = 0.15f;

    private Vector3 _wasAt;
    private float _still;

    /// <summary>Seconds for which the body has hardly moved.</summary>
    private void FeelStill(float delta)
    {
        var moved = Maths.FlatDistance(space.Position, _wasAt);
        _wasAt = space.Position;
        _still = moved > StillSpeed * delta ? 0f : _still + delta;
    }

    private void Hold(Leg leg, Leg other, float delta)
    {
        if (leg.Step > 0f) StepBack(leg, delta);
        else if (leg.Ball.Y - space.Position.Y > BallDown * Math.Abs(space.Scale.Y)) FollowMovement(leg, delta);
        else StayPut(leg, other, delta);

        var turn = Look.Yaw(leg.Twist);
        var lift = StepHeight * MathF.Sin(leg.Step * MathF.PI);
        leg.Ankle = leg.Ball + leg.Away + Vector3.Transform(leg.Ankle - leg.Ball, turn) + Vector3.UnitY * lift;
        leg.Ball += leg.Away;
        leg.Sole = turn * leg.Sole;
    }

    private static void FollowMovement(Leg leg, float delta)
    {
        leg.Stood = 0f;
        var left = 1f - Maths.Approach(FindBack, delta);
        leg.Away *= left;
        leg.Twist *= left;
    }

    private void StayPut(Leg leg, Leg other, float delta)
    {
        var yaw = Look.YawOf(leg.Sole.Forward());
        if (leg.Stood > 0f)
        {
            leg.Away = (leg.StandsAt - leg.Ball).Flat();
            // Put elsewhere: nobody steps so far.
            if (leg.Away.LengthSquared() > 1f) leg.Away = Vector3.Zero;
            if (leg.Away.LengthSquared() > MostAway * MostAway) leg.Away = leg.Away.Direction() * MostAway;
            leg.Twist = Math.Clamp(Maths.DeltaAngle(yaw, leg.StandsYaw), -MostTwist, MostTwist);
        }

        leg.Stood += delta;
        (leg.StandsAt, leg.StandsYaw) = (leg.Ball + leg.Away, yaw + leg.Twist);
        if (other.Step > 0f || Math.Min(_still, leg.Stood) < StepAfter || (leg.Away.LengthSquared() < StepFrom * StepFrom && Math.Abs(leg.Twist) < StepFromTwist)) return;
        (leg.Step, leg.StepAway, leg.StepTwist) = (1f, leg.Away, leg.Twist);
    }

    private static void StepBack(Leg leg, float delta)
    {
        leg.Step = Math.Max(0f, leg.Step - delta / StepSeconds);
        leg.Stood = 0f;
        var left = Maths.SmoothStep(0f, 1f, leg.Step);
        (leg.Away, leg.Twist) = (leg.StepAway * left, leg.StepTwist * left);
    }

    private static void LetGo(Leg leg) => (leg.Stood, leg.Step, leg.Away, leg.Twist, leg.Ground) = (0f, 0f, Vector3.Zero, 0f, 0f);
}
