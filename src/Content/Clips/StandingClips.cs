/*
 * Supplies the movements a person makes without leaving the spot. Some are keyed, a few stances
 * with their times for Movement.Through; others are computed, a function of time for
 * Movement.Flow. All lists them: breathing loops and turns come from shared makers fed with a
 * stance and a few numbers, changes of height are keyed in place, and jumps and the ready check
 * have methods of their own. The poses start from Stances, so a change there shifts these clips
 * too. No stance is worked out for a clip until its Clip is first read.
 */
namespace Quellor.Content;

/// <summary>What people do on the spot: stand, turn, crouch, kneel and jump.</summary>
internal static class StandingClips
{
    /// <summary>
    /// Runs lazily and makes new movements on each pass, so a clip recorded through one pass isn't
    /// shared with the next.
    /// </summary>
    public static IEnumerable<Movement> All()
    {
        // Aiming gets a glance of 0 because Breathe lets the gun follow the eyes: any glance would
        // swing the barrel off its line.
        yield return Breathe("idle", 6f, Stances.Ready, sway: 0.012f, glance: 7f);
        yield return Breathe("idle aiming", 6f, Stances.Aim, sway: 0.005f, glance: 0f);
        yield return Breathe("crouch idle", 6f, Stances.CrouchLow, sway: 0.008f, glance: 7f);
        yield return Breathe("crouch aiming", 6f, Stances.CrouchAim, sway: 0.003f, glance: 0f);
        yield return Breathe("idle shield", 5f, Stances.Shield, sway: 0.004f, glance: 3f);
        yield return Turn("turn right", 1f, Stances.Ready, 70f);
        yield return Turn("turn left", 1f, Stances.Ready, -70f);
        yield return Turn("crouch turn right", 1f, Stances.CrouchLow, 70f);
        yield return Turn("crouch turn left", 1f, Stances.CrouchLow, -70f);

        // Halfway in height, hips at (-0.035 - 0.42) / 2 = -0.2275, but with the back bent to 22
        // degrees, further than in either end stance. It serves both directions.
        var rising = Stance.Mix(Stances.Ready, Stances.CrouchLow, 0.5f) with { Back = new(22f, 2f, 0f) };
        // The right foot ends 15 cm further back, so it is lifted on the way. The hips sink to
        // -0.45 and then settle at -0.42, which gives the body weight; standing up overshoots in
        // the same way.
        yield return Movement.Through("stand to crouch", 0.6f, [(0f, Stances.Ready), (0.24f, Stepping(rising)), (0.46f, Stances.CrouchLow with { Hips = new(0.01f, -0.45f, -0.03f) }), (0.6f, Stances.CrouchLow)]);
        yield return Movement.Through("crouch to stand", 0.6f, [(0f, Stances.CrouchLow), (0.30f, Stepping(rising)), (0.48f, Stances.Ready with { Hips = new(0.015f, -0.02f, 0.01f) }), (0.6f, Stances.Ready)]);
        yield return Movement.Through("kneel down", 1f, [(0f, Stances.Ready), (0.34f, Stepping(Stance.Mix(Stances.Ready, Stances.Kneel, 0.45f))), (0.72f, Stances.Kneel with { Back = new(12f, -6f, 0f) }), (1f, Stances.Kneel)]);
        // The hips come forward over the left foot first; only then does the right foot leave the
        // ground.
        yield return Movement.Through("kneel up", 1f, [(0f, Stances.Kneel), (0.26f, Stances.Kneel with { Hips = new(0f, -0.42f, 0.10f), Back = new(22f, -4f, 0f) }), (0.60f, Stepping(Stance.Mix(Stances.Ready, Stances.Kneel, 0.4f))), (1f, Stances.Ready)]);
        foreach (var movement in Jumps()) yield return movement;
        yield return ReadyCheck();
    }

    /// <summary>The right foot in the air on its way.</summary>
    private static Stance Stepping(Stance stance) => stance with { RightFoot = stance.RightFoot with { At = stance.RightFoot.At + new Vector3(0f, 0.05f, 0f) } };

    /// <summary>Feet leave the ground 0.3 s into the first clip.</summary>
    private static IEnumerable<Movement> Jumps()
    {
        // Each stance builds on the one before, carry to low to off to air, so a change in low
        // also reaches the later ones wherever they don't set the part themselves.
        var carry = Stances.Carry;
        var low = carry with
        {
            Hips = new(0f, -0.26f, -0.04f), HipsTurn = new(18f, 4f, 0f), Back = new(18f, 2f, 0f), Look = new(-6f, 0f, 0f),
            LeftFoot = new() { At = new(-0.12f, 0f, 0.06f), Turn = new(6f, -6f, 0f), KneeOut = 8f }, RightFoot = new() { At = new(0.12f, 0f, -0.04f), Turn = new(10f, 8f, 0f), KneeOut = 8f },
            Gun = carry.Gun with { At = carry.Gun.At + new Vector3(0f, -0.06f, 0f) },
        };
        // Legs stretched and heels high. The gun goes from 6 cm below its carried place to 6 cm
        // above it, thrown up with the body.
        var off = low with
        {
            Hips = new(0f, 0.06f, 0.02f), HipsTurn = new(0f, 4f, 0f), Back = new(0f, 2f, 0f),
            LeftFoot = low.LeftFoot with { Turn = new(58f, -6f, 0f) }, RightFoot = low.RightFoot with { Turn = new(60f, 8f, 0f) },
            Gun = carry.Gun with { At = carry.Gun.At + new Vector3(0f, 0.06f, 0f) },
        };
        var air = off with
        {
            Hips = new(0f, 0.02f, 0f), HipsTurn = new(6f, 4f, 0f), Back = new(10f, 2f, 0f), Look = new(8f, 0f, 0f),
            LeftFoot = low.LeftFoot with { At = new(-0.13f, 0.20f, 0.16f), Turn = new(14f, -4f, 0f) }, RightFoot = low.RightFoot with { At = new(0.13f, 0.10f, -0.16f), Turn = new(42f, 6f, 0f) },
        };
        // The air stance stands twice, at 0.55 and 0.7 s, so the clip holds still at its end, in
        // the stance from which the loop starts.
        yield return Movement.Through("jump up", 0.7f, [(0f, carry), (0.17f, low), (0.3f, off), (0.55f, air), (0.7f, air)]);
        yield return Movement.Flow("jump loop", 0.8f, loop: true, time =>
        {
            // One full sine over the clip. The 0.8 must equal the length given above, or the loop
            // jumps at its seam; at time 0 the paddle is 0, which is exactly the air stance.
            var paddle = MathF.Sin(time / 0.8f * MathF.Tau);
            return air with
            {
                LeftFoot = air.LeftFoot with { At = air.LeftFoot.At + new Vector3(0f, paddle * 0.02f, paddle * 0.03f) },
                RightFoot = air.RightFoot with { At = air.RightFoot.At - new Vector3(0f, paddle * 0.02f, paddle * 0.03f) },
                Back = air.Back + new Vector3(paddle, 0f, 0f),
            };
        });
        // Deeper than the crouch before the jump, hips at -0.30 against -0.26, as the legs take up
        // the fall.
        var landed = low with { Hips = new(0f, -0.30f, -0.02f), HipsTurn = new(22f, 4f, 0f), Back = new(24f, 2f, 0f), Look = new(4f, 0f, 0f) };
        var reaching = air with { LeftFoot = low.LeftFoot with { At = new(-0.12f, 0.02f, 0.10f), Turn = new(12f, -6f, 0f) }, RightFoot = low.RightFoot with { At = new(0.12f, 0.01f, -0.02f), Turn = new(16f, 8f, 0f) } };
        // The third key is 60% of the way up: hips at -0.30 + 0.6 * 0.265 = -0.141.
        yield return Movement.Through("jump down", 0.6f, [(0f, reaching), (0.12f, landed), (0.36f, Stance.Mix(landed, Stances.Ready, 0.6f)), (0.6f, Stances.Ready)]);
    }

    /// <summary>Taps the magazine, pulls the charging handle, settles: ready.</summary>
    private static Movement ReadyCheck()
    {
        var ready = Stances.Ready;
        var canted = ready with { Look = new(26f, -8f, 0f), Back = new(9f, 4f, -2f), Gun = new() { At = new(0.10f, 0.02f, 0.27f), Turn = new(-18f, -30f, -28f), Steady = 0.3f } };
        // A new Hand leaves OnGun at 0, so the left hand lets go of the gun and goes where it is
        // told, measured from the shoulder. Between the first two keys it fades from held to free.
        Stance Left(float side, float up, float forward, float fist) => canted with { LeftHand = new() { At = new(side, up, forward), Fist = fist, ElbowOut = 0.2f } };
        var tap = Left(-0.20f, -0.20f, 0.30f, 0.2f);
        // Both events sit on keys: 0.55 s, where the hand has come up from below, and 0.9 s, where
        // it has pulled back 10 cm in 0.08 s. Move a key and its event must move with it.
        return Movement.Through("ready check", 1.5f,
        [
            (0f, ready), (0.28f, Left(-0.16f, -0.32f, 0.26f, 0.2f)), (0.46f, Left(-0.19f, -0.26f, 0.30f, 0.2f)), (0.55f, tap), (0.66f, Left(-0.19f, -0.25f, 0.30f, 0.2f)),
            (0.82f, Left(-0.23f, -0.04f, 0.30f, 0.7f)), (0.90f, Left(-0.23f, -0.05f, 0.20f, 0.8f)), (1.02f, Left(-0.16f, -0.08f, 0.32f, 0.3f)), (1.3f, ready), (1.5f, ready),
        ], new ClipEvent(0.55f, "MagTap"), new ClipEvent(0.9f, "ChargeHandle"));
    }

    /// <summary>Standing isn't standing still: the chest breathes, the weight moves from leg to leg, the eyes wander.</summary>
    public static Movement Breathe(string name, float length, Stance stance, float sway, float glance) => Movement.Flow(name, length, loop: true, time =>
    {
        var round = time / length * MathF.Tau;
        // Only whole multiples of the round are used, so every wave meets itself at the seam. A
        // clip of 6 s has one shift of weight and two breaths of 3 s each. The look stays within
        // 1.4 times the glance, under 10 degrees for a glance of 7.
        float breath = MathF.Sin(round * 2f), weight = MathF.Sin(round), look = MathF.Sin(round + 0.8f) + 0.4f * MathF.Sin(round * 3f);
        // Sway is in metres and is scaled to degrees for the turns: 0.012 moves the hips 1.2 cm
        // aside and yaws them by 0.012 * 90 = 1.08 degrees. The back leans against the hips, so
        // that the chest stays nearly in place.
        return stance with
        {
            Hips = stance.Hips + new Vector3(weight * sway, MathF.Abs(weight) * sway * -0.2f, MathF.Cos(round) * sway * 0.4f),
            HipsTurn = stance.HipsTurn + new Vector3(0f, weight * sway * 90f, weight * sway * -70f),
            Back = stance.Back + new Vector3(breath * -0.7f, weight * sway * -70f, weight * sway * 60f),
            Look = stance.Look + new Vector3(breath * 0.4f, look * glance, 0f),
            Gun = stance.Gun with
            {
                At = stance.Gun.At + new Vector3(0f, breath * 0.004f, breath * 0.002f),
                Turn = stance.Gun.Turn + new Vector3(breath * -0.5f, look * glance * 0.2f, 0f),
            },
        };
    });

    /// <summary>
    /// Steps round on the spot. The game turns the body over four fifths of the clip; each foot stays where it stands on the
    /// ground until it steps over, the one on the inside of the turn first.
    /// </summary>
    private static Movement Turn(string name, float length, Stance stance, float angle) => Movement.Flow(name, length, loop: false, time =>
    {
        // How far the body has come by now. The stance is seen from the model's own space, which
        // turns along, so all below is reckoned against this angle.
        var turned = Maths.SmoothStep(0f, angle, time / (0.8f * length));
        Foot Step(Foot foot, float from, float to)
        {
            var part = Maths.InverseLerp(from * length, to * length, time);
            // A foot still on the ground has to turn back in the model's space by as much as the
            // body turned. Halfway through a turn of 70 the waiting foot is at -35 degrees, while
            // the one that has stepped is almost 35 ahead.
            var behind = Look.Yaw(Maths.SmoothStep(0f, angle, part) - turned);
            return foot with
            {
                At = Vector3.Transform(foot.At, behind) + new Vector3(0f, 0.06f * MathF.Sin(part * MathF.PI), 0f),
                Turn = foot.Turn + new Vector3(24f * MathF.Sin(part * MathF.PI) * (1f - part), Maths.SmoothStep(0f, angle, part) - turned, 0f),
            };
        }

        // The second foot lifts at 0.42 of the clip, just when the first is down, so one foot is
        // always standing.
        var right = angle > 0f;
        var left = Step(stance.LeftFoot, right ? 0.42f : 0.05f, right ? 0.82f : 0.42f);
        var other = Step(stance.RightFoot, right ? 0.05f : 0.42f, right ? 0.42f : 0.82f);
        // Mean yaw of the feet beyond their own stance. The hips take 0.6 of it, and the back
        // gives 0.4 back towards the front.
        var lag = (left.Turn.Y + other.Turn.Y - stance.LeftFoot.Turn.Y - stance.RightFoot.Turn.Y) * 0.5f;
        var middle = ((left.At + other.At) * 0.5f).Flat();
        // A swell that is 0 at both ends and signed by the side, so the eyes run up to 14 degrees
        // ahead of the turn. Without the clamp the sine would go negative in the last fifth and
        // throw the head back.
        var lead = MathF.Sin(Maths.Clamp01(time / (0.8f * length)) * MathF.PI) * MathF.Sign(angle);
        return stance with
        {
            Hips = stance.Hips + middle * 0.6f + new Vector3(0f, -0.015f * MathF.Abs(lead), 0f),
            HipsTurn = stance.HipsTurn + new Vector3(0f, lag * 0.6f, lead * -2f),
            Back = stance.Back + new Vector3(1f, lag * -0.4f + lead * 6f, lead * 2f),
            Look = stance.Look + new Vector3(0f, lead * 14f, 0f),
            LeftFoot = left,
            RightFoot = other,
        };
    });
}
