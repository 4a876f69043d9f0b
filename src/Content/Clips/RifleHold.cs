namespace Quellor.Content;

/// <summary>How hands hold a rifle. A gun's own space has +z along the barrel, +y up, and its origin above the pistol grip.</summary>
internal static class RifleHold
{
    /// <summary>The rifle as the right hand's bone sees it.</summary>
    public static readonly Vector3 FromRightHand = AnimHookup.RifleInHandPos;

    public static readonly Quaternion InRightHand = Quaternion.Normalize(AnimHookup.RifleInHandRot);

    /// <summary>The left wrist as the rifle sees it: behind and below the fore-end.</summary>
    public static readonly Vector3 LeftWrist = new(-0.045f, -0.055f, 0.235f);

    /// <summary>The left hand cups the fore-end from below, fingers to the right.</summary>
    public static readonly Quaternion LeftTurn = HandAlong(new Vector3(0.55f, 0.12f, 0.8f), new Vector3(0.25f, 1f, 0f));

    /// <summary>The turn of a left hand whose fingers and palm point these ways.</summary>
    public static Quaternion HandAlong(Vector3 fingers, Vector3 palm)
    {
        var x = -Vector3.Normalize(fingers);
        var y = palm.OnPlane(x).Direction();
        var z = Vector3.Cross(x, y);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0f, y.X, y.Y, y.Z, 0f, z.X, z.Y, z.Z, 0f, 0f, 0f, 0f, 1f));
    }
}
