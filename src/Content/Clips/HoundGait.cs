namespace Quellor.Content;

/// <summary>A way of getting along on four paws.</summary>
/// <param name="Speed">Metres a second over the ground.</param>
/// <param name="Cycle">Seconds until every paw has stepped once.</param>
/// <param name="Ground">Share of the cycle for which each paw stands.</param>
/// <param name="Low">Metres that the back is lower than in standing.</param>
/// <param name="FrontLift">Height of a swinging front paw, in metres.</param>
/// <param name="HindLift">The same of a hind paw.</param>
/// <param name="Narrow">Metres by which each paw steps nearer to the middle line.</param>
internal sealed record HoundGait(float Speed, float Cycle, float Ground, float Low, float FrontLift, float HindLift, float Narrow)
{
    /// <summary>When in the cycle the paws land: front left, front right, hind left, hind right.</summary>
    public required (float FrontLeft, float FrontRight, float HindLeft, float HindRight) Lands { get; init; }

    /// <summary>Metres by which the middle of a front and of a hind paw's way on the ground lies ahead of where it stands at rest.</summary>
    public float FrontAhead { get; init; }

    public float HindAhead { get; init; }

    /// <summary>What the trunk, the head and the tail do above it, from a phase.</summary>
    public required Func<float, HoundStance> Trunk { get; init; }

    public HoundStance At(float phase)
    {
        var stance = Trunk(phase);
        return stance with
        {
            Back = stance.Back - new Vector3(0f, Low, 0f),
            FrontLeft = Step(phase - Lands.FrontLeft, front: true, 1f),
            FrontRight = Step(phase - Lands.FrontRight, front: true, -1f),
            HindLeft = Step(phase - Lands.HindLeft, front: false, 1f),
            HindRight = Step(phase - Lands.HindRight, front: false, -1f),
        };
    }

    private Paw Step(float phase, bool front, float inwards)
    {
        phase = Maths.Repeat(phase, 1f);
        var reach = Speed * Cycle * Ground * 0.5f;
        var middle = new Vector3(Narrow * inwards, 0f, front ? FrontAhead : HindAhead);
        if (phase < Ground)
        {
            // On the ground it moves exactly as fast as the ground does; the heel rises before the toes leave.
            var stood = phase / Ground;
            var lean = Maths.Lerp(-14f, 12f, Math.Min(stood * 1.6f, 1f)) + (front ? 46f : 34f) * MathF.Pow(Maths.InverseLerp(0.5f, 1f, stood), 1.7f);
            return new Paw { At = middle + new Vector3(0f, 0f, reach - Speed * Cycle * phase), Lean = lean };
        }

        var swung = (phase - Ground) / (1f - Ground);
        var speed = -Speed * Cycle * (1f - Ground);
        var leaving = front ? 58f : 46f;
        var folded = front ? 118f : 62f;
        return new Paw
        {
            At = middle + new Vector3(0f, (front ? FrontLift : HindLift) * MathF.Sin(MathF.PI * MathF.Pow(swung, 0.8f)), Gait.Hermite(-reach, reach, speed, speed, swung)),
            Lean = swung < 0.35f ? Gait.Hermite(leaving, folded, folded * 0.6f, 0f, swung / 0.35f) : Gait.Hermite(folded, -14f, 0f, 0f, (swung - 0.35f) / 0.65f),
            Fold = 70f * MathF.Sin(MathF.PI * MathF.Pow(swung, 0.6f)),
        };
    }
}
