/*
 * Makes the movements of a lying human, all built on the Prone stance. All hands them out one by
 * one: idling, firing, the two ways between crouching and lying, and a crawl in four directions.
 * The changes of posture run through fixed key stances, while firing and crawling compute a stance
 * for each moment of a loop. CrawlSpeed sets how far the limbs travel, so the holding hands and
 * feet keep pace with the ground.
 */
namespace Quellor.Content;

/// <summary>On the belly: watching, firing, crawling, reloading.</summary>
internal static class LyingClips
{
    /// <summary>Metres per second of the crawl.</summary>
    public const float CrawlSpeed = 0.28f;

    /// <summary>On the elbows, legs spread, rifle in the shoulder. The eyes are about 0.3 m ahead of the body's place.</summary>
    public static readonly Stance Prone = Stances.Aim with
    {
        Hips = new(0f, -0.825f, -0.36f),
        HipsTurn = new(86f, 0f, 0f),
        Back = new(-21f, 4f, 0f),
        Look = new(2f, 2f, -6f),
        LeftFoot = new() { At = new(-0.24f, 0.075f, -1.16f), Loose = 1f, KneeOut = 66f },
        RightFoot = new() { At = new(0.27f, 0.075f, -1.15f), Loose = 1f, KneeOut = 66f },
        Gun = new() { At = new(0.075f, 0.055f, 0.34f), Steady = 1f },
        RightHand = new() { OnGun = 1f, Fist = 0.85f, ElbowOut = 0.35f },
        LeftHand = new() { OnGun = 1f, Fist = 0.55f, ElbowOut = 0.1f },
    };

    /// <summary>
    /// Runs anew each time it is enumerated, and then builds every movement again.
    /// </summary>
    public static IEnumerable<Movement> All()
    {
        yield return StandingClips.Breathe("prone idle", 6f, Prone, sway: 0.001f, glance: 3f);
        yield return Firing();

        // Down on the knees and the left hand, then forward onto the elbows; up the same way.
        var crouch = Stances.CrouchLow;
        // Shared by kneeling and lowering, so the hand keeps its spot on the ground while the body
        // sinks between these two keys.
        var hand = new Hand { At = new(0.16f, 0.05f, 0.42f), Planted = 1f, ElbowOut = 0.3f, Fist = 0.1f };
        var kneeling = crouch with
        {
            Hips = new(0f, -0.46f, -0.06f), HipsTurn = new(38f, 6f, 0f), Back = new(22f, 0f, 0f), Look = new(8f, 0f, 0f), LeftHand = hand,
            LeftFoot = new() { At = new(-0.14f, 0.02f, -0.42f), Turn = new(64f, -6f, 0f) }, RightFoot = new() { At = new(0.14f, 0.02f, -0.48f), Turn = new(64f, 8f, 0f) },
            Gun = new() { At = new(0.16f, -0.05f, 0.24f), Turn = new(10f, -30f, 10f), Steady = 0.4f },
        };
        var lowering = Prone with { Hips = new(0f, -0.68f, -0.24f), HipsTurn = new(68f, 2f, 0f), Back = new(-14f, 0f, 0f), LeftHand = hand, LeftFoot = Prone.LeftFoot with { At = new(-0.18f, 0.08f, -0.94f), KneeOut = 30f }, RightFoot = Prone.RightFoot with { At = new(0.2f, 0.08f, -0.96f), KneeOut = 30f } };
        // Starts and ends exactly in the crouch and in Prone, so it joins the clips on either side
        // without a jump. The way up uses the same four stances in reverse, with its own timing.
        yield return Movement.Through("crouch to prone", 0.55f, [(0f, crouch), (0.20f, kneeling), (0.38f, lowering), (0.55f, Prone)]);
        yield return Movement.Through("prone to crouch", 0.60f, [(0f, Prone), (0.18f, lowering), (0.38f, kneeling), (0.60f, crouch)]);
        yield return Crawl("crawl forward", 0f);
        yield return Crawl("crawl backward", 180f);
        yield return Crawl("crawl left", -90f);
        yield return Crawl("crawl right", 90f);
    }

    private static Movement Firing() => Movement.Flow("prone firing", 0.6f, loop: true, time =>
    {
        // One shot every 0.1 s, six in the loop of 0.6 s, so the end meets the beginning. The kick
        // starts at 1 and has faded to about 0.07 when the next shot comes.
        var kick = MathF.Exp(-Maths.Repeat(time, 0.1f) * 26f);
        return Prone with
        {
            Back = Prone.Back + new Vector3(-kick * 0.8f, 0f, 0f),
            Gun = Prone.Gun with { At = Prone.Gun.At + new Vector3(0f, kick * 0.002f, -kick * 0.014f), Turn = new(-kick * 1.3f, 0f, 0f) },
        };
    });

    /// <summary>Opposite elbow and knee pull together; while they hold, they stay where they are on the ground.</summary>
    private static Movement Crawl(string name, float way)
    {
        const float cycle = 1.7f;
        // All four crawls share one motion; only this direction, along which the limbs pull,
        // differs.
        var forward = Look.Yaw(way).Forward();
        return Movement.Flow(name, cycle, loop: true, time =>
        {
            var phase = time / cycle;
            var roll = MathF.Sin(phase * MathF.Tau);
            Vector3 Pull(float at)
            {
                // Each limb holds for 0.6 of the cycle. As the two sides are half a cycle apart,
                // both hold during two short spans, phase 0 to 0.1 and 0.5 to 0.6, and the body is
                // never without support.
                const float held = 0.6f;
                at = Maths.Repeat(at, 1f);
                // Half the way the body covers during one hold: 0.28 * 1.7 * 0.6 * 0.5 is about
                // 0.143 m. A hold thus runs from 0.143 ahead to 0.143 behind.
                var reach = CrawlSpeed * cycle * held * 0.5f;
                // Slides back exactly as fast as the body moves on, which keeps the limb still on
                // the ground.
                if (at < held) return forward * (reach - CrawlSpeed * cycle * at);
                var part = (at - held) / (1f - held);
                // Returns from -reach to reach, where the next hold begins, and rises up to 5 cm
                // on the way; the lift is zero at both ends.
                return forward * Maths.SmoothStep(-reach, reach, part) + new Vector3(0f, MathF.Sin(part * MathF.PI) * 0.05f, 0f);
            }

            var leftPull = Pull(phase);
            var rightPull = Pull(phase + 0.5f);
            // A knee draws up beside the body, then pushes it on.
            Foot Leg(Foot foot, Vector3 pull, float side) => foot with { At = foot.At + pull + new Vector3(side * (0.05f + pull.Z * 0.22f), 0f, 0.10f), KneeOut = 82f };
            // The feet take the pull of the opposite hand. Both hands are off the gun and planted,
            // so the gun gets a place of its own. Roll has the period of the cycle, so the trunk
            // also loops cleanly.
            return Prone with
            {
                Hips = Prone.Hips + new Vector3(roll * 0.02f, 0.015f, 0f),
                HipsTurn = Prone.HipsTurn + new Vector3(0f, roll * 5f, roll * 7f),
                Back = new(-22f, roll * -9f, roll * -5f),
                Look = new(4f, 0f, 0f),
                LeftFoot = Leg(Prone.LeftFoot, rightPull, -1f),
                RightFoot = Leg(Prone.RightFoot, leftPull, 1f),
                Gun = new() { At = new(0.05f, -0.10f, 0.30f), Turn = new(4f, -62f, 12f), Steady = 0.8f },
                LeftHand = Prone.LeftHand with { OnGun = 0f, Planted = 1f, At = new Vector3(0.22f, 0.05f, 0.44f) + leftPull, ElbowOut = 0.6f, Fist = 0.3f },
                RightHand = Prone.RightHand with { OnGun = 0f, Planted = 1f, At = new Vector3(0.20f, 0.07f, 0.40f) + rightPull, ElbowOut = 0.6f },
            };
        });
    }
}
