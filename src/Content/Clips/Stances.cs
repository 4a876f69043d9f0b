namespace Quellor.Content;

/// <summary>The stances that movements start from.</summary>
internal static class Stances
{
    /// <summary>At ease, rifle low across the body, weight a little on the right leg.</summary>
    public static readonly Stance Ready = new()
    {
        Hips = new(0.015f, -0.035f, 0f),
        HipsTurn = new(2f, 8f, 1.5f),
        Back = new(5f, 4f, -2f),
        Look = new(2f, 0f, 0f),
        LeftFoot = new() { At = new(-0.13f, 0f, 0.09f), Turn = new(0f, -8f, 0f), KneeOut = 6f },
        RightFoot = new() { At = new(0.13f, 0f, -0.07f), Turn = new(0f, 24f, 0f), KneeOut = 6f },
        Gun = new() { At = new(0.10f, -0.03f, 0.27f), Turn = new(30f, -28f, 8f), Steady = 0.3f },
        LeftHand = new() { OnGun = 1f, Fist = 0.55f, ElbowOut = 0.1f },
        RightHand = new() { OnGun = 1f, Fist = 0.85f, ElbowOut = 0.15f },
    };

    /// <summary>Rifle in the shoulder, left foot ahead, eyes behind the sights.</summary>
    public static readonly Stance Aim = Ready with
    {
        Hips = new(0.005f, -0.06f, 0.02f),
        HipsTurn = new(5f, 22f, 0f),
        Back = new(12f, 2f, 0f),
        Look = new(6f, 2f, -9f),
        LeftFoot = new() { At = new(-0.12f, 0f, 0.16f), Turn = new(0f, 0f, 0f), KneeOut = 6f },
        RightFoot = new() { At = new(0.15f, 0f, -0.14f), Turn = new(0f, 38f, 0f), KneeOut = 6f },
        Gun = new() { At = new(0.075f, 0.205f, 0.26f), Turn = new(0f, 0f, 0f), Steady = 1f },
        RightHand = new() { OnGun = 1f, Fist = 0.85f, ElbowOut = 0.3f },
    };

    /// <summary>Running: the rifle before the chest, muzzle down to the left.</summary>
    public static readonly Stance Carry = Ready with
    {
        Back = new(4f, 3f, 0f),
        Gun = new() { At = new(0.10f, -0.02f, 0.26f), Turn = new(24f, -34f, 6f), Steady = 0.15f },
    };

    /// <summary>Sprinting: the rifle across the chest, muzzle up.</summary>
    public static readonly Stance Port = Ready with
    {
        Back = new(4f, 0f, 0f),
        Gun = new() { At = new(0.12f, -0.10f, 0.25f), Turn = new(-38f, -62f, 0f), Steady = 0.05f },
    };

    public static readonly Stance CrouchReady = Ready with
    {
        Back = new(16f, 5f, 0f),
        Gun = new() { At = new(0.09f, 0.06f, 0.27f), Turn = new(12f, -8f, 4f), Steady = 0.7f },
    };

    /// <summary>Low behind cover, on the balls of the feet, one knee nearly down.</summary>
    public static readonly Stance CrouchLow = Ready with
    {
        Hips = new(0.01f, -0.42f, -0.03f),
        HipsTurn = new(12f, 12f, 0f),
        Back = new(16f, -2f, 0f),
        LeftFoot = new() { At = new(-0.13f, 0f, 0.19f), Turn = new(0f, -6f, 0f), KneeOut = 12f },
        RightFoot = new() { At = new(0.14f, 0f, -0.22f), Turn = new(48f, 14f, 0f), KneeOut = 16f },
        Gun = new() { At = new(0.10f, 0.03f, 0.27f), Turn = new(18f, -16f, 6f), Steady = 0.5f },
    };

    public static readonly Stance CrouchAim = CrouchLow with
    {
        Hips = new(0.01f, -0.40f, -0.01f),
        HipsTurn = new(12f, 20f, 0f),
        Back = new(16f, 2f, 0f),
        Look = Aim.Look,
        Gun = Aim.Gun,
        RightHand = Aim.RightHand,
    };

    /// <summary>On the right knee, upright, with room for work before him.</summary>
    public static readonly Stance Kneel = Ready with
    {
        Hips = new(0.02f, -0.45f, 0f),
        HipsTurn = new(2f, 10f, 0f),
        Back = new(6f, -6f, 0f),
        LeftFoot = new() { At = new(-0.14f, 0f, 0.34f), Turn = new(0f, -8f, 0f), KneeOut = 8f },
        RightFoot = new() { At = new(0.13f, 0f, -0.44f), Turn = new(66f, 6f, 0f), KneeOut = 4f },
    };

    /// <summary>Behind a shield on the left arm, a pistol at its edge.</summary>
    public static readonly Stance Shield = Ready with
    {
        Hips = new(0.01f, -0.10f, 0f),
        HipsTurn = new(4f, 20f, 0f),
        Back = new(12f, -4f, 0f),
        Look = new(4f, 0f, -4f),
        LeftHand = new() { At = new(-0.16f, -0.10f, 0.36f), Fist = 1f, ElbowOut = 0.5f },
        RightHand = new() { At = new(0.06f, -0.26f, 0.28f), Fist = 0.8f, ElbowOut = 0.3f },
    };
}
