/*
 * Makes the clips for dropping wounded, lying, being revived and pulled up, getting up alone, and
 * repair work. All strings together Revive, Repair and GetUp, and Revive takes in Fall and
 * StandUp. In the chains of stances a hand or foot made with new() loses what its base had set,
 * such as Planted, while one changed by with keeps it. The helper's and the wounded one's clips
 * share key times and hand heights, so a change to one needs its match in the other.
 */
namespace Quellor.Content;

/// <summary>Wounded and helped up, and mending machines on one knee. Two who revive kneel 0.9 m apart, face to face.</summary>
internal static class HelpClips
{
    /// <summary>
    /// Static fields are set in the order they are written, so Down has to stay above Armed, which
    /// is built from it.
    /// </summary>
    private static readonly Stance Kneel = Stances.Kneel;

    /// <summary>On the back, half raised on the left elbow, a hand on the wound, one knee up.</summary>
    private static readonly Stance Down = Stances.Ready with
    {
        Hips = new(0f, -0.82f, 0.02f), HipsTurn = new(-62f, 0f, 0f), Back = new(22f, 6f, 0f), Look = new(-18f, 0f, 0f), HeadLoose = 0.2f,
        LeftFoot = new() { At = new(-0.14f, 0f, 0.50f), Turn = new(0f, -10f, 0f), KneeOut = 8f }, RightFoot = new() { At = new(0.16f, 0.08f, 0.80f), Loose = 1f, KneeOut = 24f },
        LeftHand = new() { At = new(0.34f, 0.05f, -0.34f), Planted = 1f, ElbowOut = 0.5f, Fist = 0.1f }, RightHand = new() { At = new(-0.14f, -0.30f, 0.16f), ElbowOut = 0.4f, Fist = 0.2f },
    };

    /// <summary>The same with a pistol: the chest up, both heels on the ground.</summary>
    private static readonly Stance Armed = Down with
    {
        Hips = new(0f, -0.82f, 0.02f), HipsTurn = new(-34f, 0f, 0f), Back = new(16f, 0f, 0f), Look = new(2f, 0f, 0f),
        LeftFoot = new() { At = new(-0.17f, 0f, 0.56f), Turn = new(-14f, -12f, 0f), KneeOut = 6f }, RightFoot = new() { At = new(0.17f, 0f, 0.62f), Turn = new(-14f, 12f, 0f), KneeOut = 6f },
        LeftHand = new() { At = new(0.36f, 0.05f, -0.42f), Planted = 1f, ElbowOut = 0.3f, Fist = 0.1f }, RightHand = new() { At = new(-0.10f, -0.06f, 0.52f), ElbowOut = 0.3f, Fist = 0.8f },
    };

    /// <summary>
    /// With Planted set, the heights in this class read from the ground up, as 0.05 for the
    /// propping hand of Down; without it they are offsets from the body, below zero for a lowered
    /// hand.
    /// </summary>
    private static Stance Hands(Stance stance, Vector3 left, Vector3 right, float fist = 0.2f) => stance with
    {
        LeftHand = new() { At = left, Planted = 1f, Fist = fist, ElbowOut = 0.3f }, RightHand = new() { At = right, Planted = 1f, Fist = fist, ElbowOut = 0.3f },
    };

    public static IEnumerable<Movement> All()
    {
        foreach (var movement in Revive()) yield return movement;
        foreach (var movement in Repair()) yield return movement;
        yield return GetUp();
    }

    private static IEnumerable<Movement> Revive()
    {
        // The feet stay as Kneel has them; hips, trunk and head alone bend forward.
        var over = Kneel with { Hips = new(0.02f, -0.44f, 0.08f), HipsTurn = new(16f, 6f, 0f), Back = new(28f, -4f, 0f), Look = new(46f, 0f, 0f) };
        var above = Hands(over, new(0.07f, 0.44f, 0.60f), new(0.08f, 0.46f, 0.62f));
        // One push: the hands go down by 0.08, while the hips sink by 0.01 and come 0.03 forward,
        // so the trunk follows the arms.
        var press = above with { Hips = new(0.02f, -0.45f, 0.11f), Back = new(32f, -4f, 0f), LeftHand = above.LeftHand with { At = new(0.07f, 0.36f, 0.62f) }, RightHand = above.RightHand with { At = new(0.08f, 0.38f, 0.64f) } };
        // Ends in above, where both the loop and the help up begin. The touch is told 0.05 s
        // before the hands come to rest.
        yield return Movement.Through("revive enter", 0.5f, [(0f, Kneel), (0.30f, Stance.Mix(Kneel, above, 0.8f)), (0.5f, above)], new ClipEvent(0.45f, "ReviveTouch"));
        // Two pushes 0.55 s apart, then the head comes up at 1.55 s. Each event sits on its press
        // key and has to move with it. No key stands at 2 s: the way back to the first one is left
        // to Round.
        yield return Movement.Round("revive loop", 2f, [(0f, above), (0.28f, press), (0.55f, above), (0.83f, press), (1.10f, above), (1.55f, above with { Look = new(20f, 14f, 0f) })],
            new ClipEvent(0.28f, "Press"), new ClipEvent(0.83f, "Press"));

        // His right hand takes the other's right one and pulls; both stand at 1.2 s.
        var clasp = above with { RightHand = above.RightHand with { At = new(-0.02f, 0.66f, 0.52f), Fist = 0.8f }, LeftHand = new() { At = new(0.05f, -0.36f, 0.30f), Fist = 0.3f }, Look = new(24f, 0f, 0f) };
        // The left foot stays where Kneel has it, while the right one is set flat at -0.30 behind.
        // The pulling hand keeps Planted, which it got through clasp from above.
        var pull = Stances.Ready with
        {
            Hips = new(0f, -0.20f, -0.10f), HipsTurn = new(4f, -10f, 0f), Back = new(10f, -8f, 0f), Look = new(10f, 0f, 0f), LeftFoot = Kneel.LeftFoot, RightFoot = new() { At = new(0.15f, 0f, -0.30f), Turn = new(14f, 26f, 0f) },
            RightHand = clasp.RightHand with { At = new(-0.02f, 0.95f, 0.46f) }, LeftHand = new() { At = new(0.10f, -0.34f, 0.26f), Fist = 0.4f },
        };
        // The pulling hand rises from 0.66 through 0.95 to 1.10, the same heights as in reach,
        // squat and standing below.
        var up = pull with { Hips = new(0f, -0.05f, -0.02f), Back = new(4f, 0f, 0f), Look = new(2f, 0f, 0f), LeftFoot = Stances.Ready.LeftFoot with { At = new(-0.13f, 0f, 0.14f) }, RightHand = clasp.RightHand with { At = new(0f, 1.10f, 0.46f) } };
        // The times 0.3, 0.75 and 1.15 s are also those of the downed get up. With the two 0.9
        // apart and face to face, their hands reach 0.52 + 0.40, 0.46 + 0.46 and 0.46 + 0.44
        // ahead, within 0.02 of that distance, so the clasp holds all the way.
        yield return Movement.Through("help up", 1.5f, [(0f, above), (0.3f, clasp), (0.75f, pull), (1.15f, up), (1.5f, Stances.Ready)], new ClipEvent(0.3f, "HandClasp"), new ClipEvent(1.15f, "Release"));

        yield return StandingClips.Breathe("downed loop", 2f, Down, 0.001f, 3f);
        yield return StandingClips.Breathe("downed aiming", 3f, Armed, 0.001f, 0f);
        yield return Fall();
        yield return StandUp();
        // The right hand goes out to meet clasp, while the left arm stays planted as in Down and
        // props him.
        var reach = Down with { HipsTurn = new(-46f, 0f, 0f), Back = new(30f, 0f, 0f), Look = new(-4f, 0f, 0f), RightHand = new() { At = new(-0.02f, 0.66f, 0.40f), Planted = 1f, Fist = 0.8f, ElbowOut = 0.1f } };
        // The left hand is made anew without Planted, so it comes off the ground as both feet take
        // the weight.
        var squat = Stances.Ready with
        {
            Hips = new(0f, -0.48f, 0.10f), HipsTurn = new(24f, 0f, 0f), Back = new(20f, 4f, 0f), Look = new(2f, 0f, 0f),
            LeftFoot = new() { At = new(-0.14f, 0f, 0.30f), Turn = new(0f, -8f, 0f), KneeOut = 10f }, RightFoot = new() { At = new(0.14f, 0f, 0.12f), Turn = new(18f, 12f, 0f), KneeOut = 10f },
            RightHand = reach.RightHand with { At = new(-0.02f, 0.95f, 0.46f) }, LeftHand = new() { At = new(0.20f, -0.36f, 0.16f), Fist = 0.2f },
        };
        var standing = Stances.Ready with { Back = new(12f, 4f, 0f), RightHand = reach.RightHand with { At = new(0f, 1.10f, 0.44f) }, LeftHand = new() { At = new(0.10f, -0.40f, 0.20f), Fist = 0.3f } };
        // Starts in Down and ends in Ready. Its keys and the HandClasp event answer those of the
        // help up one by one, so shift them only in pairs.
        yield return Movement.Through("downed get up", 1.5f, [(0f, Down), (0.3f, reach), (0.75f, squat), (1.15f, standing), (1.5f, Stances.Ready)], new ClipEvent(0.3f, "HandClasp"));
    }

    /// <summary>The knees give way, he drops on his seat, and the legs come out from under him.</summary>
    private static Movement Fall()
    {
        // The hands are still Ready's, here and in sinks; they go to their places on the ground
        // and at the pistol with lands.
        var buckles = Stances.Ready with
        {
            Hips = new(0.01f, -0.14f, 0.02f), HipsTurn = new(14f, 8f, 3f), Back = new(18f, 4f, 4f), Look = new(20f, 0f, 0f),
            LeftFoot = Stances.Ready.LeftFoot with { KneeOut = 12f }, RightFoot = new() { At = new(0.14f, 0f, -0.07f), Turn = new(24f, 20f, 0f), KneeOut = 12f },
        };
        // The hips drop from -0.14 to -0.46 and move back, while the right foot leaves the ground
        // and swings from -0.07 to 0.16 ahead.
        var sinks = buckles with
        {
            Hips = new(0f, -0.46f, -0.08f), HipsTurn = new(4f, 6f, 2f), Back = new(24f, 2f, 0f), Look = new(8f, 0f, 0f),
            LeftFoot = new() { At = new(-0.15f, 0f, 0.16f), Turn = new(-6f, -10f, 0f), KneeOut = 12f }, RightFoot = new() { At = new(0.17f, 0.07f, 0.16f), Turn = new(10f, 14f, 0f), KneeOut = 14f },
        };
        // Taken from Armed and not from sinks, so the left hand is planted behind him when he hits
        // the ground. The hips are at their lowest, 0.01 below Armed, and both feet are still in
        // the air.
        var lands = Armed with
        {
            Hips = new(0f, -0.83f, 0f), HipsTurn = new(-26f, 0f, 0f), Back = new(26f, 0f, 0f), Look = new(10f, 0f, 0f),
            LeftFoot = new() { At = new(-0.17f, 0.07f, 0.42f), Turn = new(-20f, -12f, 0f), KneeOut = 8f }, RightFoot = new() { At = new(0.18f, 0.03f, 0.56f), Turn = new(-20f, 12f, 0f), KneeOut = 8f },
        };
        // Goes past the final pose: the hips tip to -40 where Armed has -34, and the left foot is
        // still 0.02 up.
        var rocks = Armed with { HipsTurn = new(-40f, 0f, 0f), Back = new(14f, 0f, 0f), LeftFoot = Armed.LeftFoot with { At = new(-0.17f, 0.02f, 0.55f) } };
        // Ends in Armed itself, around which downed aiming breathes and from which downed stand up
        // starts.
        return Movement.Through("downed fall", 0.65f, [(0f, Stances.Ready), (0.12f, buckles), (0.27f, sinks), (0.42f, lands), (0.53f, rocks), (0.65f, Armed)]);
    }

    /// <summary>On the left hand and the left foot, while the right leg goes back under him; then from one knee.</summary>
    private static Movement StandUp()
    {
        // The trunk comes forward over the left hand, which stays where Armed planted it. The hips
        // have hardly risen, -0.80 against -0.82.
        var leans = Armed with
        {
            Hips = new(0f, -0.80f, 0.06f), HipsTurn = new(-16f, 0f, 0f), Back = new(26f, 0f, 0f), Look = new(6f, 0f, 0f),
            LeftFoot = new() { At = new(-0.16f, 0f, 0.44f), Turn = new(0f, -10f, 0f), KneeOut = 8f }, RightFoot = new() { At = new(0.17f, 0.02f, 0.40f), Turn = new(0f, 14f, 0f), KneeOut = 14f },
        };
        // The hips rise to -0.58. The right foot is held 0.09 up while it passes from 0.40 to 0.10
        // ahead, so it doesn't drag through the ground on its way back under him.
        var props = leans with
        {
            Hips = new(-0.02f, -0.58f, 0.10f), HipsTurn = new(14f, 10f, -6f), Back = new(24f, 0f, 0f), LeftHand = Armed.LeftHand with { At = new(0.34f, 0.05f, -0.20f) },
            LeftFoot = new() { At = new(-0.15f, 0f, 0.36f), Turn = new(0f, -8f, 0f), KneeOut = 10f }, RightFoot = new() { At = new(0.16f, 0.09f, 0.10f), Turn = new(30f, 14f, 0f), KneeOut = 16f },
        };
        // The left hand leaves the ground for a planted place 0.50 high. The right one is taken
        // from Armed again, since Kneel would bring its own.
        var knee = Kneel with { Hips = new(0.01f, -0.42f, 0.06f), HipsTurn = new(20f, 4f, 0f), Back = new(20f, 0f, 0f), LeftHand = new() { At = new(0.13f, 0.50f, 0.34f), Planted = 1f, Fist = 0.1f, ElbowOut = 0.4f }, RightHand = Armed.RightHand };
        // The blend gives most of the pose, but the right foot is set apart, 0.03 up, because it
        // is being lifted forward from the kneel.
        var rising = Stance.Mix(Stances.Ready, knee, 0.45f) with { Back = new(20f, 2f, 0f), RightFoot = new() { At = new(0.14f, 0.03f, -0.22f), Turn = new(30f, 16f, 0f) } };
        // Ready stands at both 1.2 and 1.3 s, so the last tenth of a second is still.
        return Movement.Through("downed stand up", 1.3f, [(0f, Armed), (0.16f, leans), (0.38f, props), (0.62f, knee), (0.92f, rising), (1.2f, Stances.Ready), (1.3f, Stances.Ready)]);
    }

    /// <summary>The torch is in the right hand at 0.3 s, burns at 0.68 s, and points at a spot 0.7 m ahead and 0.8 m high.</summary>
    private static IEnumerable<Movement> Repair()
    {
        var work = Hands(Kneel with { HipsTurn = new(8f, 10f, 0f), Back = new(16f, -6f, 0f), Look = new(18f, 4f, 0f) }, new(0.15f, 0.92f, 0.56f), new(0.13f, 0.84f, 0.46f), 0.5f);
        // Used on the way in and on the way out. The hands are not planted here, so they go with
        // the body as it sinks or rises.
        var draw = Stance.Mix(Stances.Ready, Kneel, 0.6f) with { LeftHand = new() { At = new(0.08f, -0.34f, 0.28f), Fist = 0.4f }, RightHand = new() { At = new(0.10f, -0.46f, 0.02f), Fist = 0.6f, ElbowOut = 0.3f }, Look = new(24f, 10f, 0f) };
        // work is reached at 0.6 s and held to the end, which gives the loop a quiet pose to start
        // from.
        yield return Movement.Through("repair enter", 0.7f, [(0f, Stances.Ready), (0.3f, draw), (0.6f, work), (0.7f, work)]);
        yield return Movement.Flow("repair loop", 2.4f, loop: true, time =>
        {
            // The sines make 1, 2 and 7 rounds in 2.4 s. These have to be whole numbers, or the
            // hand would jump where the loop closes. At 0.6 s along is 1, so the hand is 0.05 to
            // the side, and its height is off by the shake alone, -0.003.
            float round = time / 2.4f * MathF.Tau, along = MathF.Sin(round), shake = MathF.Sin(round * 7f) * 0.003f;
            return work with
            {
                Back = work.Back + new Vector3(along * 2f, along * 3f, 0f), Look = work.Look + new Vector3(0f, along * 3f, -4f),
                RightHand = work.RightHand with { At = work.RightHand.At + new Vector3(along * 0.05f, MathF.Sin(round * 2f) * 0.02f + shake, 0f) },
            };
        });
        // The key at 0.62 s differs from Ready in the hips only, so the knees are still a little
        // bent when the arms are back.
        yield return Movement.Through("repair exit", 0.8f, [(0f, work), (0.32f, draw), (0.62f, Stances.Ready with { Hips = new(0.015f, -0.08f, 0f) }), (0.8f, Stances.Ready)]);
    }

    /// <summary>From the belly to the feet. The second half, from all fours on, is what wounded soldiers use.</summary>
    private static Movement GetUp()
    {
        // Both hands are planted here and not named again in pushed or fours, so they stay on one
        // spot for the first second. Moving them in one of the three would make them slide.
        var flat = LyingClips.Prone with
        {
            Hips = new(0f, -0.84f, -0.10f), Back = new(-6f, 0f, 0f), Look = new(50f, 20f, 0f),
            LeftFoot = new() { At = new(-0.18f, 0.075f, -0.90f), Loose = 1f, KneeOut = 66f }, RightFoot = new() { At = new(0.2f, 0.075f, -0.90f), Loose = 1f, KneeOut = 66f },
            LeftHand = new() { At = new(0.30f, 0.05f, 0.36f), Planted = 1f, ElbowOut = 0.8f, Fist = 0.1f }, RightHand = new() { At = new(0.28f, 0.05f, 0.34f), Planted = 1f, ElbowOut = 0.8f, Fist = 0.6f },
        };
        // The arms press the trunk up: the hips rise from -0.84 to -0.72 and the feet stay at
        // -0.90.
        var pushed = flat with { Hips = new(0f, -0.72f, -0.14f), HipsTurn = new(70f, 0f, 0f), Back = new(-18f, 0f, 0f), Look = new(30f, 0f, 0f) };
        // The feet come in from -0.90 to about -0.50 as the hips rise over the knees. This key, at
        // 1.0 s, is where the second half begins, so whoever starts the clip there depends on its
        // time.
        var fours = pushed with
        {
            Hips = new(0f, -0.42f, -0.12f), HipsTurn = new(66f, 0f, 0f), Back = new(6f, 0f, 0f), Look = new(34f, 0f, 0f),
            LeftFoot = new() { At = new(-0.14f, 0.08f, -0.50f), Turn = new(70f, 0f, 0f), Loose = 1f }, RightFoot = new() { At = new(0.14f, 0.02f, -0.48f), Turn = new(70f, 0f, 0f), Loose = 0.2f },
        };
        // Both hands leave the ground: the left goes to a planted place 0.52 high, the right is
        // made without Planted and moves with the body.
        var knee = Kneel with { Hips = new(0.01f, -0.44f, -0.02f), HipsTurn = new(30f, 4f, 0f), Back = new(26f, 0f, 0f), Look = new(16f, 0f, 0f), LeftHand = new() { At = new(0.13f, 0.52f, 0.30f), Planted = 1f, Fist = 0.1f, ElbowOut = 0.4f }, RightHand = new() { At = new(0.14f, -0.44f, 0.20f), Fist = 0.7f } };
        var rising = Stance.Mix(Stances.Ready, knee, 0.45f) with { Back = new(24f, 2f, 0f), RightFoot = new() { At = new(0.14f, 0.04f, -0.24f), Turn = new(30f, 16f, 0f) } };
        // Ready is reached at 2.2 s and held to the end, which leaves 0.8 s of standing.
        return Movement.Through("get up", 3f, [(0f, flat), (0.45f, pushed), (1.0f, fours), (1.5f, knee), (1.86f, rising), (2.2f, Stances.Ready), (3f, Stances.Ready)]);
    }
}
