namespace Quellor.Content;

/// <summary>A way of getting along on two feet.</summary>
/// <param name="Speed">Metres per second over the ground.</param>
/// <param name="Cycle">Seconds for two steps.</param>
/// <param name="Ground">Share of the cycle for which each foot stands.</param>
/// <param name="Width">Metres between the lines on which the feet step.</param>
/// <param name="Behind">How far the middle of a foot's way on the ground lies behind the hips, in metres.</param>
/// <param name="Low">Metres that the hips are lower than in standing.</param>
/// <param name="Bounce">Metres that the hips rise and fall besides what the legs demand.</param>
/// <param name="Lean">Degrees of the whole trunk.</param>
/// <param name="Lift">Height of the ball of the swinging foot, in metres.</param>
/// <param name="Push">Degrees by which the heel is up when the foot leaves the ground.</param>
/// <param name="Strike">Degrees by which the toes are up when the foot lands.</param>
/// <param name="Swing">Degrees that the pelvis turns with each step.</param>
internal sealed record Gait(
    float Speed, float Cycle, float Ground, float Width, float Behind, float Low, float Bounce, float Lean,
    float Lift, float Push, float Strike, float Swing)
{
    /// <summary>Where the body is in the cycle; at 0 the left foot lands.</summary>
    /// <param name="upper">What the trunk and the arms do above it.</param>
    /// <param name="way">Yaw of the movement: the face goes on looking ahead.</param>
    public Stance At(float phase, in Stance upper, float way)
    {
        // Sideways the hips turn half towards the movement, so that the legs can still walk; backwards they stay.
        var back = MathF.Abs(way) > 91f;
        var line = back ? Maths.DeltaAngle(180f, way) : way;
        var heading = line * (back ? 0.4f : 0.55f);
        var legs = (heading + line) * 0.5f;
        var turn = MathF.Cos(phase * MathF.Tau) * Swing * (back ? -1f : 1f);
        var sway = MathF.Sin(phase * MathF.Tau);
        var bounce = -MathF.Cos((phase * 2f - Ground * 0.9f) * MathF.Tau) * Bounce;
        var forward = Look.Yaw(way).Forward();
        var across = Look.Yaw(line).Right();
        return upper with
        {
            Hips = new Vector3(0f, -Low + bounce, 0f) - across * (sway * Width * 0.14f) + forward * 0.01f,
            HipsTurn = new Vector3(Lean * 0.4f * MathF.Cos(way * Maths.DegreesToRadians), heading + turn, sway * -2.5f - Lean * 0.3f * MathF.Sin(way * Maths.DegreesToRadians)),
            Back = upper.Back + new Vector3(Lean * 0.6f, -heading - turn * 1.5f, sway * 2.5f),
            LeftFoot = FootAt(phase, forward, across * (Width * -0.5f), legs - 5f, back),
            RightFoot = FootAt(Maths.Repeat(phase + 0.5f, 1f), forward, across * (Width * 0.5f), legs + 7f, back),
            Gun = upper.Gun with
            {
                At = upper.Gun.At + new Vector3(sway * 0.006f, -bounce * 0.25f, 0f),
                Turn = upper.Gun.Turn + new Vector3(MathF.Cos(phase * 2f * MathF.Tau) * Swing * 0.12f, -turn * 0.25f, 0f),
            },
        };
    }

    private Foot FootAt(float phase, Vector3 forward, Vector3 side, float yaw, bool back)
    {
        var reach = Speed * Cycle * Ground * 0.5f;
        float along, height = 0f, pitch;
        if (phase < Ground)
        {
            // On the ground it moves exactly as fast as the ground does.
            var stood = phase / Ground;
            along = reach - Speed * Cycle * phase;
            pitch = stood < 0.18f ? -Strike * (1f - stood / 0.18f) : Push * MathF.Pow(Maths.InverseLerp(0.5f, 1f, stood), 1.6f);
        }
        else
        {
            var swung = (phase - Ground) / (1f - Ground);
            var speed = -Speed * Cycle * (1f - Ground);
            along = Hermite(-reach, reach, speed, speed, swung);
            height = Lift * MathF.Sin(MathF.PI * MathF.Pow(swung, 0.75f));
            pitch = swung < 0.22f ? Hermite(Push, Push * 1.25f, Push * 0.9f, 0f, swung / 0.22f) : Hermite(Push * 1.25f, -Strike, 0f, 0f, (swung - 0.22f) / 0.78f);
        }

        // Walking backwards the toes land first and the heel follows.
        if (back) pitch = phase < Ground ? Push * 0.5f * MathF.Pow(1f - phase / Ground, 3f) - Strike * 0.5f * Maths.InverseLerp(0.75f, 1f, phase / Ground)
            : Maths.SmoothStep(-Strike * 0.5f, Push * 0.5f, (phase - Ground) / (1f - Ground));
        return new Foot { At = side + forward * (along - Behind * (back ? -0.3f : 1f)) + new Vector3(0f, height, 0f), Turn = new Vector3(pitch, yaw, 0f), KneeOut = 3f };
    }

    internal static float Hermite(float from, float to, float leave, float arrive, float t) =>
        from + t * (leave + t * (3f * (to - from) - 2f * leave - arrive + t * (leave + arrive - 2f * (to - from))));
}
