namespace Quellor;

/// <summary>
/// The player's own arms as they are authored: the model with its bones and sockets, how its hands close around things, every clip, and where the
/// hands carry gear. Places in a hand are seen from the middle of what it holds, +y up along it and +z away from the wrist.
/// </summary>
public sealed class FPArmsConfig
{
    public Template? armsTemplate;

    /// <summary>Called after the set they belong to, such as "reload_pistol".</summary>
    public Clip[] clips = [];

    public HandHold? rightGrip, rightFist, rightOpen;

    /// <summary>The left hand: under a fore-end, over the other hand, around an upright grip or a thing, and below something that stands on it.</summary>
    public HandHold? leftCup, leftWrap, leftFist, leftPalm, leftOpen;

    public Template? heldGrenade, heldClaymore, heldDetonator, heldRound, heldShell, heldKnife;

    /// <summary>Thrown like a grenade, but flat: it is held by its edge.</summary>
    public Template? heldCharge;

    public Vector3 grenadePos, chargePos, claymorePos, detonatorPos, roundPos, knifePos, loaderPos;
    public Quaternion grenadeRot = Quaternion.Identity, chargeRot = Quaternion.Identity, claymoreRot = Quaternion.Identity, detonatorRot = Quaternion.Identity, roundRot = Quaternion.Identity, knifeRot = Quaternion.Identity;

    /// <summary>The riot shield as its bearer sees it; its origin is the middle of the bar that the hand closes around.</summary>
    public Template? shieldTemplate;

    public Vector3 shieldPos;
    public Quaternion shieldRot = Quaternion.Identity;

    /// <summary>Around the grip of a gun of its own.</summary>
    public HandHold? leftGrip;

    /// <summary>Where the left gun of a pair is, seen from the right one.</summary>
    public Vector3 akimboLPos;

    public Quaternion akimboLRot = Quaternion.Identity;

    /// <summary>Guns that are worked in their own way bring clips of their own.</summary>
    public MapGun[] mapGuns = [];

    public static FPArmsConfig? I => Assets.Load<FPArmsConfig>("FPArmsConfig");

    public bool Valid => armsTemplate is not null && clips.Length > 0;

    public MapGun? MapGunFor(string? key)
    {
        if (!string.IsNullOrEmpty(key))
            foreach (var gun in mapGuns)
                if (gun.key == key) return gun;
        return null;
    }

    /// <param name="key">How the gun is worked, such as "pump".</param>
    /// <param name="takes">What is asked for, and the full name of the clip that plays instead of the set's.</param>
    public sealed record MapGun(string key, params (string asked, string clip)[] takes);
}

/// <summary>How a hand closes around something: where its wrist is, seen from the middle of the thing, and the places of its fifteen finger bones.</summary>
public sealed record HandHold(Vector3 At, Quaternion Turn, Vector3[] Positions, Quaternion[] Rotations);
