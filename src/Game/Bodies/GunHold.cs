namespace Quellor;

/// <summary>How people hold guns of every shape: where they hang from the shoulder, and where the wrists go.</summary>
public static class GunHold
{
    /// <summary>A gun's pivot with its sights before the eye, seen from the right shoulder.</summary>
    public static readonly Vector3 AtCheek = new(-0.09f, 0.04f, 0.22f);

    /// <summary>Held low but ready, across the chest at a run, and a pistol held low.</summary>
    public static readonly Quaternion Ready = Look.Euler(24f, -16f), Carry = Look.Euler(38f, -40f, 10f), PistolLow = Look.Euler(30f, 0f);

    /// <summary>Metres by which a gun hangs lower across the chest.</summary>
    public static readonly Vector3 CarryDrop = new(-0.02f, -0.24f, 0.02f);

    /// <summary>Where the stock ends when the gun is in its usual place, seen from the grip.</summary>
    private const float StockEnd = -0.29f;

    /// <summary>Share of an arm's length that a hand reaches at ease, and metres by which it holds a gun further back for that.</summary>
    private const float ArmReach = 0.94f, MostBack = 0.2f;

    /// <summary>The wrist of a hand on the pistol grip, seen from the gun.</summary>
    private static readonly Vector3 GripWrist = new(0.034f, -0.018f, -0.084f);

    /// <summary>The same of a left hand with a pistol of its own.</summary>
    public static readonly Vector3 LeftWristAlone = GripWrist with { X = -GripWrist.X };

    /// <summary>The left wrist, seen from the point under the fore-end that its hand holds, and where it points from there.</summary>
    private static readonly Vector3 ForeEndWrist = new(-0.036f, -0.022f, -0.048f), AcrossForeEnd = new(0.75f, 0f, 0.66f);

    /// <summary>The same on a handle above the gun.</summary>
    private static readonly Vector3 HandleWrist = new(-0.045f, 0.002f, -0.045f);

    /// <summary>The left wrist of a hand around the one on a pistol.</summary>
    private static readonly Vector3 SupportWrist = new(-0.046f, -0.035f, -0.066f);

    public static Vector3 RightWrist(GunArt gun) => gun.root.TransformPoint(GripWrist);

    /// <summary>On a long gun the left hand holds further back, as far as the arm wants.</summary>
    public static Vector3 LeftWrist(GunArt gun, HumanoidPuppet body)
    {
        var grip = Front(gun);
        if (!gun.TwoHanded) return grip;
        Vector3 shoulder = body.Bone(HumanBone.LeftUpperArm)!.Position, elbow = body.Bone(HumanBone.LeftLowerArm)!.Position, wrist = body.Bone(HumanBone.LeftHand)!.Position;
        var arm = (Vector3.Distance(shoulder, elbow) + Vector3.Distance(elbow, wrist)) * ArmReach;
        var way = grip - shoulder;
        var beyond = way.LengthSquared() - arm * arm;
        if (beyond <= 0f) return grip;
        var barrel = gun.root.Forward;
        var along = Vector3.Dot(way, barrel);
        return grip - barrel * Math.Clamp(along - MathF.Sqrt(Math.Max(0f, along * along - beyond)), 0f, MostBack);
    }

    /// <summary>Metres between each wrist and the places at which it may hold the gun.</summary>
    public static (float Left, float Right) Gaps(GunArt gun, HumanoidPuppet body)
    {
        Vector3 left = body.Bone(HumanBone.LeftHand)!.Position, front = Front(gun), barrel = gun.root.Forward;
        var nearest = gun.TwoHanded ? front + barrel * Math.Clamp(Vector3.Dot(left - front, barrel), -MostBack, 0f) : front;
        return (Vector3.Distance(left, nearest), Vector3.Distance(body.Bone(HumanBone.RightHand)!.Position, RightWrist(gun)));
    }

    private static Vector3 Front(GunArt gun) =>
        gun.root.TransformPoint(!gun.TwoHanded ? SupportWrist : gun.gripL.LocalPosition + (HasHandle(gun) ? HandleWrist : ForeEndWrist));

    private static bool HasHandle(GunArt gun) => gun.gripL.LocalPosition.Y > 0.1f;

    /// <summary>Where the empty magazine is taken from.</summary>
    public static Vector3 Magazine(GunArt gun) => gun.magazine.Exists() ? gun.magazine.Position : gun.gripR.TransformPoint(new Vector3(0f, -0.08f, 0.12f));

    /// <summary>How far forward a gun is moved on its pivot so that its stock ends at the shoulder.</summary>
    /// <param name="carry">And where it goes from there across the chest: long stocks hang lower.</param>
    public static Vector3 Fit(GunArt gun, out Vector3 carry)
    {
        var back = Math.Min(GunArt.LocalBounds(gun.root).Min.Z, 0f);
        carry = back < -0.38f ? new Vector3(0f, -0.07f, 0.03f) : Vector3.Zero;
        return new Vector3(0f, 0f, Math.Clamp(StockEnd - back, -0.06f, 0.12f));
    }

    /// <summary>Turns both hands to the gun and closes them around it.</summary>
    public static void Close(ref HumanoidPuppet.Frame frame, GunArt gun, Transform pivot)
    {
        frame.fistL = frame.fistR = frame.elbowOutR = true;
        frame.palmR = -pivot.Right;
        frame.handDirR = (pivot.Forward - (gun.TwoHanded ? 0.45f : 0.35f) * pivot.Up).Direction();
        if (!gun.TwoHanded) (frame.palmL, frame.handDirL) = (pivot.Right, frame.handDirR);
        else if (HasHandle(gun)) frame.palmL = (0.35f * pivot.Right - 0.9f * pivot.Up).Direction();
        else (frame.palmL, frame.handDirL) = (pivot.Up, pivot.TransformDirection(AcrossForeEnd));
    }
}
