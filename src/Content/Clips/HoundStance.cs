using System.Runtime.InteropServices;

namespace Quellor.Content;

/// <summary>
/// How a dog holds itself, in terms one can think in. <see cref="HoundFigure"/> finds the bones for it. Metres and degrees (pitch,
/// yaw, roll), seen from the model's own space. All parts are plain numbers, so that two stances can be mixed.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
internal record struct HoundStance
{
    /// <summary>The middle of the back, from where it is in standing.</summary>
    public Vector3 Back;

    /// <summary>Of the whole trunk; pitch above 0 lowers the head end.</summary>
    public Vector3 Turn;

    /// <summary>Bend of the back from one end to the other: above 0 it is rounded, below 0 hollow.</summary>
    public float Arch;

    /// <summary>The same to the side; above 0 both ends go to the right.</summary>
    public float Curve;

    /// <summary>Of the neck, away from how it is carried in standing.</summary>
    public Vector3 Neck;

    /// <summary>Where the face looks, whatever the neck does.</summary>
    public Vector3 Look;

    /// <summary>0 keeps neck and look steady, 1 lets them go along with the trunk.</summary>
    public float HeadLoose;

    /// <summary>Degrees that the mouth is open, and that the ears are laid back.</summary>
    public float Jaw, Ears;

    /// <summary>Pitch above 0 lifts the tail; yaw wags it; roll curls its end upwards.</summary>
    public Vector3 Tail;

    public Paw FrontLeft, FrontRight, HindLeft, HindRight;
}

/// <summary>A paw by the point where it touches the ground.</summary>
[StructLayout(LayoutKind.Sequential)]
internal record struct Paw
{
    /// <summary>From where it is in standing.</summary>
    public Vector3 At;

    /// <summary>Degrees by which the wrist or the hock leans forward over the toes, away from standing.</summary>
    public float Lean;

    /// <summary>Degrees by which the toes are folded back; 0 lies flat.</summary>
    public float Fold;

    /// <summary>1 when the leg belongs to the trunk, as when lying: <see cref="At"/> and the angles turn with it.</summary>
    public float Loose;
}
