/*
 * Builds arm movements by setting timed keys of whole-body stances and handing them to Movement.
 * The stances are derived from Ready, Aim or the prone one, so whatever a key doesn't name stays
 * as in its base. WithGuns and WithoutRifle are the two ways in and pass on what the private
 * builders make. Clips that follow each other meet in a shared stance, such as brace or low.
 */
namespace Quellor.Content;

/// <summary>What arms do while the legs do something else: reloading, throwing, shields, launchers.</summary>
internal static class HandClips
{
    private static readonly Stance Ready = Stances.Ready, Aim = Stances.Aim;

    /// <summary>
    /// Nothing is built until a caller walks the sequence, and a second walk builds it all again.
    /// </summary>
    public static IEnumerable<Movement> WithGuns()
    {
        yield return Reload("reload", 2.5f, Ready with { Back = new(9f, 4f, 0f), Look = new(16f, -4f, 0f), Gun = new() { At = new(0.10f, 0.04f, 0.26f), Turn = new(-14f, -20f, -16f), Steady = 0.4f } });
        yield return Reload("prone reload", 3.2f, LyingClips.Prone with { HipsTurn = new(86f, 0f, 12f), Look = new(14f, -6f, 0f), Gun = new() { At = new(0.10f, 0.02f, 0.30f), Turn = new(-6f, -14f, -34f), Steady = 1f } });
        foreach (var movement in Launcher()) yield return movement;
    }

    public static IEnumerable<Movement> WithoutRifle() => [Toss(), .. Shield()];

    /// <summary>The left hand's way as a share of the reload: magazine out, to the pouch, back, in, a tap, and to the fore-end again.</summary>
    private static Movement Reload(string name, float length, Stance hold)
    {
        // Replaces the left hand alone; pouch and tap add their own change of head or gun on top.
        Stance Left(float side, float up, float forward, float fist = 0.5f) => hold with { LeftHand = new() { At = new(side, up, forward), Fist = fist, ElbowOut = 0.15f } };
        var magazine = Left(-0.19f, -0.16f, 0.30f);
        var low = Left(-0.16f, -0.27f, 0.29f);
        var pouch = Left(0.02f, -0.46f, 0.14f, 0.3f) with { Look = hold.Look + new Vector3(10f, -8f, 0f) };
        var tap = Left(-0.19f, -0.14f, 0.30f, 0.2f) with { Gun = hold.Gun with { At = hold.Gun.At + new Vector3(0f, 0.012f, 0f) } };
        (float Share, Stance Stance)[] way =
        [
            (0f, hold), (0.12f, magazine), (0.22f, low), (0.42f, pouch), (0.60f, low), (0.72f, magazine), (0.78f, tap), (0.84f, magazine), (1f, hold),
        ];
        // Shares become seconds here, so one path fits both lengths: the pouch at 0.42 comes at
        // 1.05 s of 2.5 and at 1.344 s of 3.2. The shares have to begin at 0 and end at 1, and
        // both ends are hold.
        return Movement.Through(name, length, [.. way.Select(key => (key.Share * length, key.Stance))]);
    }

    /// <summary>A grenade from the belt, over the shoulder, away. It leaves the hand at 1.72 s.</summary>
    private static Movement Toss()
    {
        // The hips' turn is added to Ready's own, while back and look replace it. The gun keeps
        // one place in all the keys made here, which leaves the right hand free.
        Stance With(Vector3 hand, float fist, Vector3 back, Vector3 hips, Vector3 look) => Ready with
        {
            Back = back, HipsTurn = Ready.HipsTurn + hips, Look = look,
            Gun = new() { At = new(-0.10f, -0.12f, 0.24f), Turn = new(34f, 20f, 20f), Steady = 0.1f },
            LeftHand = Ready.LeftHand with { ElbowOut = 0.3f },
            RightHand = new() { At = hand, Fist = fist, ElbowOut = 0.6f },
        };
        var belt = With(new(0.06f, -0.46f, 0.10f), 0.4f, new(10f, 4f, 2f), default, new(24f, 8f, 0f));
        var pin = With(new(-0.10f, -0.14f, 0.34f), 0.8f, new(8f, 0f, 0f), default, new(16f, 0f, 0f));
        var back = With(new(0.24f, 0.10f, -0.22f), 0.8f, new(-12f, 26f, -4f), new(-2f, 16f, 0f), new(-6f, 0f, 0f));
        var release = With(new(0.08f, 0.30f, 0.38f), 0.2f, new(14f, -16f, 4f), new(6f, -8f, 0f), new(2f, 0f, 0f));
        var through = With(new(-0.16f, -0.20f, 0.36f), 0.2f, new(26f, -24f, 2f), new(8f, -10f, 0f), new(2f, 0f, 0f));
        // Listing pin twice holds the hand still from 0.85 to 1.10 s. The event has to move with
        // the release key: there the fist has opened from 0.8 to 0.2, after the hand came 0.60
        // forward in 0.2 s.
        return Movement.Through("toss", 2.5f, [(0f, Ready), (0.42f, belt), (0.85f, pin), (1.10f, pin), (1.52f, back), (1.72f, release), (1.90f, through), (2.5f, Ready)], new ClipEvent(1.72f, "Release"));
    }

    /// <summary>The left arm carries a shield before the chest; the right one fires a pistol past its edge.</summary>
    private static IEnumerable<Movement> Shield()
    {
        Stance Pistol(Vector3 at, float up) => Ready with
        {
            HipsTurn = new(4f, 26f, 0f), Back = new(12f, -4f, 0f), Look = new(4f, 0f, -4f),
            LeftHand = new() { At = new(-0.16f, -0.10f, 0.36f), Fist = 1f, ElbowOut = 0.5f },
            RightHand = new() { At = at, Planted = 1f, Fist = 0.8f, ElbowOut = 0.3f, Wrist = new(0f, 0f, up) },
        };
        var brace = Pistol(new(0.32f, 1.06f, 0.21f), 0f);
        // The raise ends and the lowering begins in brace, the stance that the clip between them
        // breathes around, so the three join without a jump.
        yield return Movement.Through("shield raise", 0.3333f, [(0f, Ready), (0.3333f, brace)]);
        yield return StandingClips.Breathe("shield brace", 4f, brace, 0.002f, 0f);
        yield return Movement.Through("shield lower", 0.4f, [(0f, brace), (0.4f, Ready)]);
    }

    /// <summary>A thick grenade launcher, held before the chest with the elbows wide.</summary>
    private static IEnumerable<Movement> Launcher()
    {
        var aim = Aim with { Back = new(6f, 4f, 0f), Look = new(2f, 0f, -4f), Gun = new() { At = new(0.11f, 0.09f, 0.30f), Turn = new(-2f, -2f, 0f), Steady = 1f }, RightHand = Aim.RightHand with { ElbowOut = 0.4f } };
        var low = Ready with { Gun = new() { At = new(0.13f, -0.14f, 0.27f), Turn = new(20f, -26f, 4f), Steady = 0.3f } };
        yield return StandingClips.Breathe("launcher idle", 5f, low, 0.006f, 5f);
        yield return StandingClips.Breathe("launcher aiming", 5f, aim, 0.003f, 0f);
        // The kick is counted from aim: the gun comes back by 0.06 and pitches by 11 degrees more.
        var fired = aim with { Back = new(-5f, 10f, 0f), HipsTurn = aim.HipsTurn + new Vector3(-3f, 3f, 0f), Gun = aim.Gun with { At = new(0.12f, 0.11f, 0.24f), Turn = new(-13f, 1f, 0f) } };
        // The second aim key keeps the weapon still until 0.067 s, so the whole kick happens in
        // the next 0.063 s and the rest of the clip is recovery.
        yield return Movement.Through("launcher fire", 0.7f, [(0f, aim), (0.067f, aim), (0.13f, fired), (0.32f, Stance.Mix(aim, fired, 0.35f)), (0.7f, aim)]);

        // The right hand lets go, takes one weapon over the shoulder and comes back with the other.
        static Stance Free(Stance hold, Vector3 hand, float turned) => hold with
        {
            Back = hold.Back + new Vector3(3f, turned, 0f), LeftHand = new() { At = new(-0.05f, -0.34f, 0.24f), Fist = 0.4f }, RightHand = new() { At = hand, ElbowOut = 0.25f, Fist = 0.8f },
        };
        Vector3 front = new(-0.06f, -0.20f, 0.25f), aside = new(0.40f, -0.08f, 0.04f), behind = new(0.24f, 0.10f, -0.26f);
        // The base changes from low to Ready between 0.26 and 0.35 s, while the hand is on its way
        // out from behind the shoulder. The event at 0.28 s comes just after the hand got there;
        // move it together with those keys.
        yield return Movement.Through("swap to small gun", 0.5f,
            [(0f, low), (0.06f, Free(low, front, 2f)), (0.17f, Free(low, aside, 8f)), (0.26f, Free(low, behind, 12f)), (0.35f, Free(Ready, aside, 8f)), (0.44f, Free(Ready, front, 2f)), (0.5f, Ready)], new ClipEvent(0.28f, "LauncherOnBack"));
        // Here the base changes from Ready to low between 0.07 and 0.14 s, and the event comes
        // 0.02 s before the hand is fully behind.
        yield return Movement.Through("swap to launcher", 0.5f,
            [(0f, Ready), (0.07f, Free(Ready, aside, 8f)), (0.14f, Free(low, behind, 12f)), (0.26f, Free(low, aside, 8f)), (0.40f, Free(low, front, 2f)), (0.5f, low)], new ClipEvent(0.12f, "LauncherGrab"));
    }
}
