namespace Quellor.Content;

/// <summary>How bosses end. Their bodies go limp before the movement is over, so that each lies differently.</summary>
internal static class BossClips
{
    private static readonly Hand Open = new() { At = new(0.16f, -0.40f, 0.14f), ElbowOut = 0.4f, Fist = 0.3f };

    public static IEnumerable<Movement> All()
    {
        yield return LastSalute();
        yield return Spin();
        yield return FallingFire();
        yield return Crumbles();
        yield return Leans();
        yield return Chokes();
        yield return RunsDown();
        yield return Calls();
        yield return Overturns();
        yield return LastOrder();
    }

    /// <summary>A general doesn't fall at once: he draws himself up, lifts his arm once more as if somebody still came, and sinks.</summary>
    private static Movement LastSalute()
    {
        var start = Stances.Ready;
        var struck = start with
        {
            Hips = new(0f, -0.06f, -0.12f), HipsTurn = new(-6f, 10f, 0f), Back = new(24f, 6f, 4f), Look = new(34f, 0f, 0f), HeadLoose = 0.4f,
            RightFoot = start.RightFoot with { At = new(0.16f, 0f, -0.30f), Turn = new(0f, 24f, 0f) }, LeftHand = Open with { At = new(-0.10f, -0.22f, 0.22f), Fist = 0.8f },
        };
        var upright = struck with
        {
            Hips = new(0.01f, -0.02f, -0.16f), HipsTurn = new(0f, 4f, 0f), Back = new(-10f, 0f, 0f), Look = new(-26f, 0f, 0f), HeadLoose = 0.2f,
            LeftHand = Open with { At = new(0.04f, 0.50f, 0.14f), ElbowOut = 0.2f, Fist = 0.1f }, Gun = new() { At = new(0.20f, -0.34f, 0.16f), Turn = new(58f, 10f, 10f) },
        };
        var kneels = upright with
        {
            Hips = new(0f, -0.46f, -0.10f), HipsTurn = new(4f, 0f, 0f), Back = new(-4f, 4f, 4f), Look = new(-14f, 8f, 0f), HeadLoose = 0.6f,
            LeftFoot = new() { At = new(-0.14f, 0.09f, -0.50f), Turn = new(80f, -4f, 0f), Loose = 1f, KneeOut = 8f }, RightFoot = new() { At = new(0.14f, 0.09f, -0.48f), Turn = new(74f, 8f, 0f), Loose = 1f, KneeOut = 8f },
            LeftHand = Open with { At = new(0.16f, 0.30f, 0.26f) },
        };
        var sinks = kneels with { Back = new(36f, 8f, 8f), Look = new(58f, 8f, 8f), HeadLoose = 0.9f, LeftHand = Open, RightHand = Open with { Fist = 0.5f } };
        return Movement.Through("boss last salute", 3.1f, [(0f, start), (0.2f, struck), (0.6f, struck with { Hips = new(0f, -0.08f, -0.14f) }), (1.15f, upright), (1.55f, upright), (2.1f, kneels), (2.5f, kneels), (3.1f, sinks)]);
    }

    /// <summary>Spun half around by the shot, onto one knee, the long gun sinking.</summary>
    private static Movement Spin()
    {
        var start = Stances.Ready;
        var struck = start with
        {
            Hips = new(0.05f, -0.05f, -0.05f), HipsTurn = new(0f, 34f, -6f), Back = new(6f, 40f, -16f), Look = new(4f, 50f, -10f), HeadLoose = 0.4f,
            RightFoot = start.RightFoot with { At = new(0.20f, 0.05f, -0.16f), Turn = new(10f, 50f, 0f) }, LeftHand = Open with { At = new(0.40f, 0.10f, 0.06f), ElbowOut = 0.8f },
        };
        var turned = struck with
        {
            Hips = new(0.10f, -0.30f, -0.08f), HipsTurn = new(10f, 80f, -8f), Back = new(22f, 30f, -10f), Look = new(30f, 90f, -10f), HeadLoose = 0.7f,
            LeftFoot = start.LeftFoot with { At = new(-0.06f, 0f, 0.06f), Turn = new(40f, 50f, 0f), KneeOut = 10f }, LeftHand = Open with { At = new(0.26f, -0.30f, 0.20f) }, RightHand = Open with { Fist = 0.5f },
        };
        var knee = turned with { Hips = new(0.12f, -0.52f, -0.06f), HipsTurn = new(22f, 96f, -12f), Back = new(36f, 14f, -12f), Look = new(60f, 100f, -10f), HeadLoose = 0.9f, LeftHand = Open };
        return Movement.Through("boss spin", 1.6f, [(0f, start), (0.18f, struck), (0.65f, turned), (1.15f, knee), (1.6f, knee with { Back = new(44f, 14f, -16f) })]);
    }

    /// <summary>Driven back step by step, the gun still up, until the knees give.</summary>
    private static Movement FallingFire()
    {
        var start = Stances.Aim;
        var struck = start with
        {
            Hips = new(0f, -0.08f, -0.14f), HipsTurn = new(-8f, 14f, 0f), Back = new(-14f, 4f, 0f), Look = new(-4f, 0f, 0f), HeadLoose = 0.3f,
            RightFoot = start.RightFoot with { At = new(0.17f, 0f, -0.38f), Turn = new(0f, 30f, 0f) }, Gun = start.Gun with { At = new(0.10f, 0.06f, 0.24f), Turn = new(-30f, 10f, 10f), Steady = 0.4f },
        };
        var back = struck with
        {
            Hips = new(0f, -0.14f, -0.40f), Back = new(-6f, -6f, 0f), LeftFoot = start.LeftFoot with { At = new(-0.14f, 0f, -0.26f), Turn = new(0f, -8f, 0f) },
            Gun = start.Gun with { At = new(0.14f, 0.16f, 0.20f), Turn = new(-64f, 12f, 16f), Steady = 0.2f },
        };
        var drops = back with
        {
            Hips = new(0f, -0.50f, -0.30f), HipsTurn = new(-10f, 0f, 0f), Back = new(20f, 0f, 6f), Look = new(26f, 0f, 8f), HeadLoose = 0.8f,
            LeftFoot = new() { At = new(-0.14f, 0.09f, -0.70f), Turn = new(80f, -6f, 0f), Loose = 1f, KneeOut = 8f }, RightFoot = new() { At = new(0.14f, 0.09f, -0.73f), Turn = new(70f, 8f, 0f), Loose = 1f, KneeOut = 8f },
            LeftHand = Open, RightHand = Open with { Fist = 0.5f },
        };
        return Movement.Through("boss driven back", 1.6f, [(0f, start), (0.16f, struck), (0.45f, back), (0.75f, back with { Hips = new(0f, -0.20f, -0.44f) }), (1.2f, drops), (1.6f, drops)]);
    }

    /// <summary>A giant props himself on his gun, looks up once more, and comes down like a wall.</summary>
    private static Movement Crumbles()
    {
        var start = Stances.Ready;
        var reels = start with
        {
            Hips = new(0.04f, -0.10f, -0.16f), HipsTurn = new(-10f, -12f, 4f), Back = new(-10f, -10f, 6f), Look = new(-16f, -8f, 0f), HeadLoose = 0.4f,
            LeftFoot = start.LeftFoot with { At = new(-0.20f, 0f, -0.34f), Turn = new(0f, -20f, 0f) }, LeftHand = Open with { At = new(0.30f, -0.06f, 0.10f), ElbowOut = 0.9f },
        };
        var props = reels with
        {
            Hips = new(0f, -0.40f, -0.10f), HipsTurn = new(14f, 6f, 0f), Back = new(30f, 4f, 0f), Look = new(24f, 0f, 0f), HeadLoose = 0.5f,
            LeftFoot = new() { At = new(-0.17f, 0.09f, -0.52f), Turn = new(80f, -6f, 0f), Loose = 1f, KneeOut = 10f }, RightFoot = start.RightFoot with { At = new(0.22f, 0f, 0.10f), Turn = new(0f, 20f, 0f), KneeOut = 14f },
            LeftHand = Open with { At = new(0.10f, -0.30f, 0.30f), Fist = 0.8f },
        };
        var looksUp = props with { Back = new(8f, 0f, 0f), Look = new(-24f, 6f, 0f), HeadLoose = 0.2f };
        var sinks = props with
        {
            Hips = new(0f, -0.52f, -0.04f), Back = new(44f, 6f, 6f), Look = new(60f, 4f, 6f), HeadLoose = 0.9f,
            RightFoot = new() { At = new(0.18f, 0.09f, -0.50f), Turn = new(76f, 8f, 0f), Loose = 1f, KneeOut = 12f }, LeftHand = Open, RightHand = Open with { Fist = 0.5f },
        };
        return Movement.Through("boss crumbles", 2.9f, [(0f, start), (0.25f, reels), (0.6f, reels), (1.15f, props), (1.7f, looksUp), (2.0f, looksUp), (2.9f, sinks)]);
    }

    /// <summary>What held others off holds him up for a moment, then both go over.</summary>
    private static Movement Leans()
    {
        var start = Stances.Ready;
        var struck = start with
        {
            Hips = new(0.02f, -0.08f, -0.10f), HipsTurn = new(-6f, 12f, 0f), Back = new(-4f, 10f, -6f), Look = new(10f, 20f, 0f), HeadLoose = 0.4f,
            LeftHand = Open with { At = new(-0.06f, 0.02f, 0.44f), ElbowOut = 0.6f, Fist = 0.9f },
        };
        var hangs = struck with
        {
            Hips = new(-0.04f, -0.26f, 0.04f), HipsTurn = new(18f, 4f, 0f), Back = new(34f, 0f, -8f), Look = new(46f, 0f, -10f), HeadLoose = 0.8f,
            RightFoot = start.RightFoot with { At = new(0.18f, 0.02f, -0.36f), Turn = new(24f, 16f, 0f) }, LeftHand = Open with { At = new(-0.02f, 0.10f, 0.50f), ElbowOut = 0.7f, Fist = 0.9f },
        };
        var slides = hangs with
        {
            Hips = new(-0.04f, -0.46f, 0.02f), Back = new(50f, 0f, -12f), Look = new(64f, 0f, -14f), HeadLoose = 0.95f,
            RightFoot = new() { At = new(0.18f, 0.09f, -0.48f), Turn = new(76f, 8f, 0f), Loose = 1f, KneeOut = 10f }, RightHand = Open with { Fist = 0.4f },
        };
        return Movement.Through("boss leans", 2.1f, [(0f, start), (0.22f, struck), (0.8f, hangs), (1.25f, hangs), (2.1f, slides)]);
    }

    /// <summary>His mask is torn: he clutches his throat, turns away, and breathes what he has brewed.</summary>
    private static Movement Chokes()
    {
        var start = Stances.Ready;
        var grabs = start with
        {
            Hips = new(0f, -0.05f, -0.08f), HipsTurn = new(-6f, -20f, 0f), Back = new(-12f, -6f, 4f), Look = new(-22f, -10f, 0f), HeadLoose = 0.3f,
            LeftHand = Open with { At = new(0.16f, 0.08f, 0.16f), ElbowOut = 0.9f, Fist = 0.7f }, LeftFoot = start.LeftFoot with { At = new(-0.16f, 0f, -0.26f), Turn = new(0f, -26f, 0f) },
        };
        var coughs = grabs with { Hips = new(0.02f, -0.14f, -0.06f), Back = new(34f, -10f, 6f), Look = new(40f, -10f, 0f), HeadLoose = 0.5f };
        var again = coughs with { Hips = new(0.02f, -0.22f, -0.10f), Back = new(14f, -14f, 4f), Look = new(4f, -20f, 6f) };
        var sinks = coughs with
        {
            Hips = new(0f, -0.47f, -0.08f), HipsTurn = new(14f, -30f, 0f), Back = new(48f, -10f, 10f), Look = new(62f, 0f, 10f), HeadLoose = 0.95f,
            LeftFoot = new() { At = new(-0.16f, 0.09f, -0.52f), Turn = new(80f, -8f, 0f), Loose = 1f, KneeOut = 10f }, RightHand = Open with { Fist = 0.4f },
        };
        return Movement.Through("boss chokes", 2.3f, [(0f, start), (0.25f, grabs), (0.7f, coughs), (1.05f, again), (1.4f, coughs), (2.3f, sinks)]);
    }
    /// <summary>The legs take two more strides after he is dead, then he comes down on his face.</summary>
    private static Movement RunsDown()
    {
        var start = Stances.Carry;
        var struck = start with
        {
            Hips = new(0f, -0.06f, 0.08f), HipsTurn = new(12f, 8f, 0f), Back = new(24f, 4f, 4f), Look = new(6f, 0f, 0f), HeadLoose = 0.3f,
            LeftFoot = start.LeftFoot with { At = new(-0.13f, 0f, 0.34f), KneeOut = 8f }, RightFoot = start.RightFoot with { At = new(0.13f, 0.06f, -0.22f), Turn = new(44f, 10f, 0f) },
        };
        var stumbles = struck with
        {
            Hips = new(0.04f, -0.20f, 0.34f), HipsTurn = new(20f, -8f, 4f), Back = new(36f, -6f, 0f), Look = new(20f, 0f, 0f), HeadLoose = 0.5f,
            LeftFoot = new() { At = new(-0.14f, 0.09f, -0.02f), Turn = new(64f, -6f, 0f), Loose = 1f, KneeOut = 8f }, RightFoot = start.RightFoot with { At = new(0.17f, 0f, 0.56f), Turn = new(0f, 14f, 0f), KneeOut = 12f },
            LeftHand = Open with { At = new(0.26f, -0.26f, 0.36f), ElbowOut = 0.8f },
        };
        var down = stumbles with
        {
            Hips = new(0.02f, -0.48f, 0.46f), HipsTurn = new(22f, 0f, 6f), Back = new(46f, 0f, 6f), Look = new(-10f, 0f, 8f), HeadLoose = 0.8f,
            LeftFoot = new() { At = new(-0.15f, 0.09f, -0.02f), Turn = new(76f, -6f, 0f), Loose = 1f, KneeOut = 10f }, RightFoot = new() { At = new(0.16f, 0.09f, 0.02f), Turn = new(76f, 8f, 0f), Loose = 1f, KneeOut = 10f },
            LeftHand = Open with { At = new(0.14f, -0.30f, 0.40f) }, RightHand = Open with { Fist = 0.5f },
        };
        return Movement.Through("boss runs down", 1.3f, [(0f, start), (0.16f, struck), (0.5f, stumbles), (1f, down), (1.3f, down with { Back = new(54f, 0f, 10f), Look = new(40f, 0f, 10f) })]);
    }

    /// <summary>On one knee he feels for a dog that ought to be at his side.</summary>
    private static Movement Calls()
    {
        var start = Stances.Ready;
        var struck = start with
        {
            Hips = new(-0.02f, -0.08f, -0.10f), HipsTurn = new(8f, -10f, 0f), Back = new(28f, -6f, -4f), Look = new(20f, 0f, 0f), HeadLoose = 0.4f,
            RightFoot = start.RightFoot with { At = new(0.16f, 0f, -0.28f), Turn = new(0f, 26f, 0f) }, LeftHand = Open with { At = new(-0.08f, -0.26f, 0.24f), Fist = 0.8f },
        };
        var kneels = struck with
        {
            Hips = new(0f, -0.45f, -0.06f), HipsTurn = new(4f, -14f, 0f), Back = new(10f, -8f, -6f), Look = new(16f, -34f, 0f), HeadLoose = 0.2f,
            LeftFoot = start.LeftFoot with { At = new(-0.14f, 0f, 0.30f), Turn = new(0f, -10f, 0f), KneeOut = 14f },
            RightFoot = new() { At = new(0.14f, 0.09f, -0.48f), Turn = new(78f, 8f, 0f), Loose = 1f, KneeOut = 8f },
            LeftHand = Open with { At = new(0.34f, -0.24f, 0.30f), ElbowOut = 0.5f, Fist = 0.15f },
        };
        var feels = kneels with { Look = new(24f, -44f, 0f), LeftHand = kneels.LeftHand with { At = new(0.38f, -0.32f, 0.20f) } };
        var sinks = kneels with
        {
            Hips = new(-0.06f, -0.53f, -0.08f), HipsTurn = new(14f, -16f, 10f), Back = new(36f, -6f, 18f), Look = new(56f, -10f, 14f), HeadLoose = 0.9f,
            LeftFoot = new() { At = new(-0.20f, 0.09f, -0.44f), Turn = new(78f, -8f, 0f), Loose = 1f, KneeOut = 14f }, LeftHand = Open with { At = new(0.24f, -0.42f, 0.10f) }, RightHand = Open with { Fist = 0.5f },
        };
        return Movement.Through("boss calls", 2.2f, [(0f, start), (0.2f, struck), (0.7f, kneels), (0.95f, feels), (1.2f, kneels), (1.5f, feels), (2.2f, sinks)]);
    }

    /// <summary>He claws at what burns on his back, and its weight takes him over backwards.</summary>
    private static Movement Overturns()
    {
        var start = Stances.Ready;
        var claws = start with
        {
            Hips = new(0f, -0.08f, -0.14f), HipsTurn = new(-8f, -16f, 0f), Back = new(-10f, -22f, 4f), Look = new(-4f, -50f, 0f), HeadLoose = 0.2f,
            LeftFoot = start.LeftFoot with { At = new(-0.18f, 0f, -0.26f), Turn = new(0f, -24f, 0f) }, LeftHand = Open with { At = new(0.28f, 0.02f, 0.14f), ElbowOut = 0.8f, Fist = 0.7f },
        };
        var turns = claws with
        {
            Hips = new(0.05f, -0.16f, -0.22f), HipsTurn = new(-4f, 20f, 0f), Back = new(-6f, 24f, -6f), Look = new(4f, 40f, 0f),
            RightFoot = start.RightFoot with { At = new(0.20f, 0f, -0.40f), Turn = new(0f, 40f, 0f) }, LeftHand = Open with { At = new(0.34f, 0.20f, 0.12f), ElbowOut = 0.9f, Fist = 0.2f },
        };
        var kneels = turns with
        {
            Hips = new(0f, -0.46f, -0.22f), HipsTurn = new(-14f, 6f, 0f), Back = new(-14f, 4f, 0f), Look = new(-26f, 0f, 0f), HeadLoose = 0.6f,
            LeftFoot = new() { At = new(-0.16f, 0.09f, -0.50f), Turn = new(80f, -8f, 0f), Loose = 1f, KneeOut = 14f }, RightFoot = new() { At = new(0.16f, 0.09f, -0.52f), Turn = new(78f, 8f, 0f), Loose = 1f, KneeOut = 14f },
            LeftHand = Open with { At = new(0.36f, -0.10f, 0.10f), ElbowOut = 0.9f }, RightHand = Open with { At = new(0.30f, -0.30f, 0.10f), Fist = 0.5f },
        };
        var over = kneels with { Hips = new(0f, -0.54f, -0.28f), HipsTurn = new(-22f, 6f, 0f), Back = new(-40f, 4f, 4f), Look = new(-44f, 0f, 6f), HeadLoose = 0.9f };
        return Movement.Through("boss overturns", 1.9f, [(0f, start), (0.3f, claws), (0.55f, claws), (0.95f, turns), (1.4f, kneels), (1.9f, over)]);
    }

    /// <summary>A hand on the wound, the other still sends somebody forward who isn't there any more.</summary>
    private static Movement LastOrder()
    {
        var start = Stances.Ready;
        var struck = start with
        {
            Hips = new(0.03f, -0.10f, -0.10f), HipsTurn = new(6f, 18f, -4f), Back = new(26f, 10f, -6f), Look = new(18f, 0f, 0f), HeadLoose = 0.4f,
            RightFoot = start.RightFoot with { At = new(0.17f, 0f, -0.30f), Turn = new(0f, 30f, 0f) }, LeftHand = Open with { At = new(-0.10f, -0.32f, 0.20f), Fist = 0.6f },
        };
        var points = struck with
        {
            Hips = new(0.02f, -0.44f, -0.08f), HipsTurn = new(0f, 16f, 0f), Back = new(2f, 6f, -2f), Look = new(-4f, -6f, 0f), HeadLoose = 0.1f,
            LeftFoot = start.LeftFoot with { At = new(-0.14f, 0f, 0.28f), Turn = new(0f, -6f, 0f), KneeOut = 8f },
            RightFoot = new() { At = new(0.15f, 0.09f, -0.50f), Turn = new(78f, 10f, 0f), Loose = 1f, KneeOut = 8f },
            LeftHand = Open with { At = new(0.02f, 0.10f, 0.50f), ElbowOut = 0.3f, Fist = 0.25f },
        };
        var falters = points with { Back = new(12f, 6f, -2f), Look = new(10f, -4f, 0f), LeftHand = points.LeftHand with { At = new(0.04f, -0.06f, 0.46f) } };
        var sinks = points with
        {
            Hips = new(0.06f, -0.53f, -0.04f), HipsTurn = new(20f, 20f, -10f), Back = new(42f, 8f, -14f), Look = new(60f, 10f, -10f), HeadLoose = 0.9f,
            LeftHand = Open, RightHand = Open with { Fist = 0.5f },
        };
        return Movement.Through("boss last order", 2f, [(0f, start), (0.2f, struck), (0.65f, points), (1.05f, points), (1.35f, falters), (2f, sinks)]);
    }
}
