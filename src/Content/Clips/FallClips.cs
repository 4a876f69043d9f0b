namespace Quellor.Content;

/// <summary>Going down for good, and getting up again.</summary>
internal static class FallClips
{
    public static IEnumerable<Movement> All()
    {
        yield return FromBack();
        yield return FromRight();
        yield return Backward();
        yield return Pitch();
    }

    private static readonly Hand Limp = new() { At = new(0.12f, -0.42f, 0.12f), ElbowOut = 0.4f, Fist = 0.35f };

    /// <summary>Shot from behind: the chest is thrown forward, the knees fold, he lands on his face.</summary>
    private static Movement FromBack()
    {
        var start = Stances.Ready;
        var struck = start with
        {
            Hips = new(0f, -0.05f, 0.10f), HipsTurn = new(-6f, 6f, 0f), Back = new(-22f, 4f, 4f), Look = new(-24f, 0f, 0f), HeadLoose = 0.3f,
            LeftFoot = start.LeftFoot with { At = new(-0.12f, 0f, 0.10f) },
            RightFoot = start.RightFoot with { At = new(0.13f, 0.04f, 0.16f), Turn = new(10f, 14f, 0f) },
            LeftHand = Limp with { At = new(0.30f, -0.28f, 0.10f), OnGun = 0f },
        };
        var stumbling = struck with
        {
            Hips = new(0.02f, -0.17f, 0.24f), HipsTurn = new(16f, 2f, -3f), Back = new(12f, 0f, -4f), Look = new(20f, 0f, -4f), HeadLoose = 0.6f,
            RightFoot = start.RightFoot with { At = new(0.12f, 0f, 0.38f), Turn = new(0f, 8f, 0f) },
            LeftFoot = start.LeftFoot with { Turn = new(46f, -4f, 0f) },
            LeftHand = Limp with { At = new(0.22f, -0.30f, 0.30f) },
            Gun = new() { At = new(0.20f, -0.22f, 0.26f), Turn = new(50f, -20f, 20f) },
        };
        var kneeling = stumbling with
        {
            Hips = new(0f, -0.46f, 0.26f), HipsTurn = new(20f, 0f, -4f), Back = new(24f, 6f, -6f), Look = new(50f, 4f, -6f), HeadLoose = 0.9f,
            LeftFoot = new() { At = new(-0.13f, 0.09f, -0.16f), Turn = new(80f, -4f, 0f), Loose = 1f, KneeOut = 8f },
            RightFoot = new() { At = new(0.12f, 0.09f, -0.05f), Turn = new(70f, 8f, 0f), Loose = 1f, KneeOut = 8f },
            LeftHand = Limp with { At = new(0.14f, -0.40f, 0.26f) },
            RightHand = Limp with { At = new(0.16f, -0.44f, 0.20f), Fist = 0.5f },
        };
        var lying = kneeling with
        {
            Hips = new(0.02f, -0.83f, 0.34f), HipsTurn = new(88f, 4f, 0f), Back = new(-4f, 6f, 4f), Look = new(70f, 40f, 0f), HeadLoose = 0.2f,
            LeftFoot = new() { At = new(-0.16f, 0.08f, -0.46f), Loose = 1f, KneeOut = 62f },
            RightFoot = new() { At = new(0.20f, 0.08f, -0.40f), Loose = 1f, KneeOut = 72f },
            LeftHand = Limp with { At = new(0.34f, 0.30f, 0.10f), ElbowOut = 1f },
            RightHand = Limp with { At = new(0.30f, -0.36f, 0.10f), ElbowOut = 1f },
        };
        return Movement.Through("death from back", 2.4f,
        [
            (0f, start), (0.16f, struck), (0.60f, stumbling), (1.0f, kneeling), (1.45f, lying with { Hips = new(0.02f, -0.80f, 0.33f), Back = new(4f, 6f, 4f) }),
            (1.62f, lying with { Back = new(-10f, 6f, 4f) }), (1.85f, lying), (2.4f, lying),
        ]);
    }

    /// <summary>Shot from the right: spun round, down over the left leg onto the side.</summary>
    private static Movement FromRight()
    {
        var start = Stances.Ready;
        var struck = start with
        {
            Hips = new(-0.07f, -0.05f, 0f), HipsTurn = new(2f, -8f, 7f), Back = new(4f, -18f, 22f), Look = new(4f, -12f, 20f), HeadLoose = 0.4f,
            LeftHand = Limp with { At = new(0.30f, -0.30f, 0.14f) },
        };
        var buckling = struck with
        {
            Hips = new(-0.20f, -0.34f, -0.02f), HipsTurn = new(6f, -22f, 18f), Back = new(16f, -14f, 18f), Look = new(24f, -18f, 24f), HeadLoose = 0.8f,
            LeftFoot = start.LeftFoot with { At = new(-0.20f, 0f, 0.10f), Turn = new(20f, -30f, 0f), KneeOut = 20f },
            RightFoot = start.RightFoot with { At = new(0.13f, 0f, -0.07f), Turn = new(40f, 10f, 0f), KneeOut = -10f },
            LeftHand = Limp with { At = new(0.26f, -0.38f, 0.16f) }, RightHand = Limp with { At = new(0.12f, -0.44f, 0.18f) },
        };
        var side = buckling with
        {
            Hips = new(-0.44f, -0.74f, -0.02f), HipsTurn = new(-10f, -36f, 84f), Back = new(16f, -8f, -10f), Look = new(10f, -30f, 78f), HeadLoose = 0.3f,
            LeftFoot = new() { At = new(0.24f, 0.08f, 0.28f), Loose = 1f, KneeOut = 10f },
            RightFoot = new() { At = new(0.34f, 0.12f, 0.02f), Loose = 1f },
            LeftHand = Limp with { At = new(0.16f, 0.10f, 0.40f), ElbowOut = 0.4f }, RightHand = Limp with { At = new(-0.10f, -0.30f, 0.28f), ElbowOut = 0.2f },
        };
        var lying = side with
        {
            Hips = new(-0.50f, -0.84f, -0.06f), HipsTurn = new(-84f, -46f, 90f), Back = new(2f, 10f, 2f), Look = new(-60f, -46f, 96f), HeadLoose = 0f,
            LeftHand = Limp with { At = new(0.40f, 0.16f, -0.06f), ElbowOut = 0.8f }, RightHand = Limp with { At = new(0.38f, -0.22f, -0.06f), ElbowOut = 0.8f },
        };
        return Movement.Through("death from right", 2.4f, [(0f, start), (0.14f, struck), (0.75f, buckling), (1.30f, side), (1.75f, lying), (2.4f, lying)]);
    }

    /// <summary>Shot in the chest: two steps back, then flat on the back.</summary>
    private static Movement Backward()
    {
        var start = Stances.Aim;
        var struck = start with
        {
            Hips = new(0.01f, -0.05f, -0.10f), HipsTurn = new(-10f, 16f, 0f), Back = new(-16f, 6f, 2f), Look = new(4f, 4f, 0f), HeadLoose = 0.3f,
            RightFoot = start.RightFoot with { At = new(0.16f, 0.06f, -0.28f), Turn = new(6f, 30f, 0f) },
            Gun = start.Gun with { At = new(0.12f, 0.12f, 0.22f), Turn = new(-40f, 16f, 16f), Steady = 0.4f },
        };
        var stepped = struck with
        {
            Hips = new(0.02f, -0.12f, -0.34f), HipsTurn = new(-12f, 10f, 0f), Back = new(6f, 2f, 0f), Look = new(18f, 0f, 0f), HeadLoose = 0.6f,
            RightFoot = start.RightFoot with { At = new(0.15f, 0f, -0.44f), Turn = new(0f, 26f, 0f) },
            LeftFoot = start.LeftFoot with { At = new(-0.11f, 0.05f, -0.06f), Turn = new(-10f, -6f, 0f) },
            LeftHand = Limp with { At = new(0.32f, -0.20f, 0.20f) }, Gun = new() { At = new(0.22f, -0.10f, 0.20f), Turn = new(-10f, 24f, 30f) },
        };
        var falling = stepped with
        {
            Hips = new(0.02f, -0.52f, -0.62f), HipsTurn = new(-42f, 6f, 0f), Back = new(34f, 0f, 0f), Look = new(10f, 0f, 0f), HeadLoose = 0.6f,
            LeftFoot = start.LeftFoot with { At = new(-0.13f, 0f, -0.08f), Turn = new(-16f, -10f, 0f), KneeOut = 12f },
            RightFoot = start.RightFoot with { At = new(0.16f, 0f, -0.30f), Turn = new(-6f, 26f, 0f), KneeOut = 14f },
            LeftHand = Limp with { At = new(0.34f, -0.14f, 0.26f) }, RightHand = Limp with { At = new(0.32f, -0.16f, 0.24f), Fist = 0.5f },
        };
        var lying = falling with
        {
            Hips = new(0.02f, -0.835f, -0.72f), HipsTurn = new(-90f, 4f, 0f), Back = new(2f, 0f, 2f), Look = new(-82f, 24f, 0f), HeadLoose = 0f,
            LeftFoot = new() { At = new(-0.17f, 0.09f, 0.10f), Loose = 1f, KneeOut = 36f }, RightFoot = new() { At = new(0.22f, 0f, -0.16f), Turn = new(-4f, 30f, 0f), KneeOut = 24f },
            LeftHand = Limp with { At = new(0.42f, -0.06f, -0.06f), ElbowOut = 0.9f }, RightHand = Limp with { At = new(0.36f, 0.20f, -0.06f), ElbowOut = 0.9f },
        };
        return Movement.Through("death backward", 2.4f,
        [
            (0f, start), (0.13f, struck), (0.42f, stepped), (0.75f, stepped with { Hips = new(0.02f, -0.22f, -0.46f) }), (1.08f, falling), (1.36f, lying with { Look = new(-60f, 0f, 0f) }),
            (1.50f, lying with { Back = new(8f, 0f, 2f), Look = new(-74f, 8f, 0f) }), (1.75f, lying), (2.4f, lying),
        ]);
    }

    /// <summary>Dropped in the middle of a stride: pitches over, shoulder first.</summary>
    private static Movement Pitch()
    {
        var start = Stances.Carry with { HipsTurn = new(6f, 8f, 0f) };
        var folding = start with
        {
            Hips = new(0.02f, -0.22f, 0.14f), HipsTurn = new(24f, 12f, -6f), Back = new(34f, 12f, -8f), Look = new(40f, 6f, -10f), HeadLoose = 0.6f,
            LeftFoot = start.LeftFoot with { At = new(-0.12f, 0f, 0.14f), Turn = new(20f, -6f, 0f) }, RightFoot = start.RightFoot with { At = new(0.13f, 0f, -0.10f), Turn = new(56f, 10f, 0f) },
            LeftHand = Limp with { At = new(0.10f, -0.30f, 0.34f) },
        };
        var diving = folding with
        {
            Hips = new(0.04f, -0.40f, 0.36f), HipsTurn = new(62f, 18f, -14f), Back = new(26f, 14f, -10f), Look = new(84f, 20f, -10f), HeadLoose = 0.8f,
            RightFoot = start.RightFoot with { At = new(0.14f, 0.10f, -0.02f), Turn = new(70f, 10f, 0f) },
            LeftHand = Limp with { At = new(0.16f, -0.02f, 0.46f) }, RightHand = Limp with { At = new(0.18f, -0.34f, 0.30f), Fist = 0.5f },
        };
        var lying = diving with
        {
            Hips = new(0.08f, -0.81f, 0.44f), HipsTurn = new(86f, 16f, -22f), Back = new(6f, 14f, 8f), Look = new(72f, -50f, 0f), HeadLoose = 0.1f,
            LeftFoot = new() { At = new(-0.20f, 0.08f, -0.30f), Loose = 1f, KneeOut = 70f }, RightFoot = new() { At = new(0.08f, 0.10f, -0.18f), Loose = 1f, KneeOut = 30f },
            LeftHand = Limp with { At = new(0.26f, 0.42f, 0.08f), ElbowOut = 0.9f }, RightHand = Limp with { At = new(0.20f, -0.46f, 0.08f), ElbowOut = 0.6f },
        };
        return Movement.Through("death pitching", 2.2f, [(0f, start), (0.36f, folding), (0.68f, diving), (1.05f, lying), (1.25f, lying with { Back = new(0f, 14f, 8f) }), (2.2f, lying)]);
    }
}
