namespace Quellor;

/// <summary>
/// How somebody holds himself over whatever his legs do, so that one look tells what he is about to do. The body goes from one posture to
/// the next by itself. Angles are degrees, places metres on a body of normal size.
/// </summary>
public readonly record struct Posture
{
    /// <summary>Down a rope: the left hand is on it, the gun points at the ground.</summary>
    public static readonly Posture OnRope = new() { GunUp = -50f, GunMoved = new Vector3(0.02f, -0.1f, -0.02f), LeftHand = new Vector3(0.03f, 1.18f, 0.21f), Bend = -6f };

    /// <summary>The upper body forward, and to the right.</summary>
    public float Bend { get; init; }
    public float Turn { get; init; }

    /// <summary>By how much the muzzle is lifted, and where the gun is moved: to the right, up, ahead.</summary>
    public float GunUp { get; init; }
    public Vector3 GunMoved { get; init; }

    /// <summary>How far the fore-end of his shotgun is pulled back, and the hand with it: 0 to 1.</summary>
    public float Pumped { get; init; }

    /// <summary>The left hand lets go of the gun and is here, seen from the upright hips.</summary>
    public Vector3? LeftHand { get; init; }

    /// <summary>Template of what the left hand holds.</summary>
    public string? InLeftHand { get; init; }

    /// <summary>The pistol is out in place of the gun.</summary>
    public bool Sidearm { get; init; }

    /// <summary>A kick: up to one half the right knee comes up, from there to 1 the leg stretches out.</summary>
    public float Kick { get; init; }

    /// <summary>The gun is put away, and the right hand hangs at his side.</summary>
    public bool GunAway { get; init; }

    /// <summary>Both hands hold binoculars to his eyes, if he has any.</summary>
    public bool Binoculars { get; init; }

    public bool Kneels { get; init; }
    public bool Crouches { get; init; }
}
