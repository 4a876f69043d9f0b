namespace Quellor.Engine;

/// <summary>The bones that every human body has, whatever its model calls them. Fingers run from the knuckle outwards.</summary>
public enum HumanBone
{
    Hips, Spine, Chest, UpperChest, Neck, Head,
    LeftShoulder, LeftUpperArm, LeftLowerArm, LeftHand,
    RightShoulder, RightUpperArm, RightLowerArm, RightHand,
    LeftUpperLeg, LeftLowerLeg, LeftFoot, LeftToes,
    RightUpperLeg, RightLowerLeg, RightFoot, RightToes,
    LeftThumbProximal, LeftThumbIntermediate, LeftThumbDistal,
    LeftIndexProximal, LeftIndexIntermediate, LeftIndexDistal,
    LeftMiddleProximal, LeftMiddleIntermediate, LeftMiddleDistal,
    LeftRingProximal, LeftRingIntermediate, LeftRingDistal,
    LeftLittleProximal, LeftLittleIntermediate, LeftLittleDistal,
    RightThumbProximal, RightThumbIntermediate, RightThumbDistal,
    RightIndexProximal, RightIndexIntermediate, RightIndexDistal,
    RightMiddleProximal, RightMiddleIntermediate, RightMiddleDistal,
    RightRingProximal, RightRingIntermediate, RightRingDistal,
    RightLittleProximal, RightLittleIntermediate, RightLittleDistal,
}

/// <summary>What is true of human bones in general.</summary>
public static class HumanBones
{
    public const int Count = (int)HumanBone.RightLittleDistal + 1;

    /// <summary>Height of the hips that clips are keyed for; bodies of another size move theirs in proportion.</summary>
    public const float HipsHeight = 0.95f;

    /// <summary>Fingers of a hand, and bones of a finger.</summary>
    public const int Fingers = 5, FingerBones = 3;

    /// <summary>A bone of a finger: finger 0 is the thumb, joint 0 the knuckle.</summary>
    public static HumanBone Finger(bool left, int finger, int joint) =>
        (left ? HumanBone.LeftThumbProximal : HumanBone.RightThumbProximal) + finger * FingerBones + joint;
}
