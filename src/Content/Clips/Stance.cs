using System.Runtime.InteropServices;

namespace Quellor.Content;

/// <summary>
/// How a person stands, in terms one can think in: where the hips, the feet and the gun are, how the back bends, where the face
/// looks. <see cref="Figure"/> finds the bones for it. Metres and degrees (pitch, yaw, roll), seen from the model's own space.
/// All parts are plain numbers, so that two stances can be mixed.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
internal record struct Stance
{
    /// <summary>From where they are when one stands straight.</summary>
    public Vector3 Hips;

    public Vector3 HipsTurn;

    /// <summary>Bend of the back from the hips to the shoulders.</summary>
    public Vector3 Back;

    /// <summary>Where the face looks, whatever the body does below it.</summary>
    public Vector3 Look;

    /// <summary>0 keeps the look steady, 1 lets the head go along with the chest.</summary>
    public float HeadLoose;

    public Foot LeftFoot, RightFoot;
    public Gun Gun;
    public Hand LeftHand, RightHand;

    /// <summary>One stance, or what lies between two.</summary>
    public static Stance Mix(in Stance from, in Stance to, float part)
    {
        var result = from;
        var numbers = result.AsSpan();
        var others = to.AsSpan();
        for (var i = 0; i < numbers.Length; i++) numbers[i] += (others[i] - numbers[i]) * part;
        return result;
    }

    [System.Diagnostics.CodeAnalysis.UnscopedRef]
    public Span<float> AsSpan() => MemoryMarshal.Cast<Stance, float>(MemoryMarshal.CreateSpan(ref this, 1));
}

/// <summary>A foot by its sole. It rolls over the ball when the heel lifts and over the heel when the toes do, as feet do.</summary>
[StructLayout(LayoutKind.Sequential)]
internal record struct Foot
{
    /// <summary>The point of the flat sole below the ankle.</summary>
    public Vector3 At;

    /// <summary>Pitch above 0 lifts the heel, below 0 the toes; yaw above 0 turns the toes to the right.</summary>
    public Vector3 Turn;

    /// <summary>Degrees by which the knee points away from the other one.</summary>
    public float KneeOut;

    /// <summary>1 when the foot hangs from the shin, as when lying down; <see cref="At"/> is the ankle then.</summary>
    public float Loose;
}

/// <summary>A two-handed gun by the point over its grip.</summary>
[StructLayout(LayoutKind.Sequential)]
internal record struct Gun
{
    /// <summary>From the upper chest.</summary>
    public Vector3 At;

    public Vector3 Turn;

    /// <summary>1 holds its direction while the chest moves, 0 moves with the chest.</summary>
    public float Steady;
}

/// <summary>A hand, on the gun or free.</summary>
[StructLayout(LayoutKind.Sequential)]
internal record struct Hand
{
    /// <summary>1 holds the gun in its place.</summary>
    public float OnGun;

    /// <summary>From the shoulder: outwards, up, forward, along the axes of the chest.</summary>
    public Vector3 At;

    /// <summary>1 takes <see cref="At"/> from the model's place instead, still outwards, up, forward: a hand on the ground or on a knee.</summary>
    public float Planted;

    /// <summary>0 lets the elbow hang, 1 lifts it outwards.</summary>
    public float ElbowOut;

    /// <summary>Bend of the wrist towards the palm, twist of the palm outwards, and bend towards the thumb.</summary>
    public Vector3 Wrist;

    /// <summary>0 is an open hand, 1 a fist.</summary>
    public float Fist;
}
