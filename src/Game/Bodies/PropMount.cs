namespace Quellor;

/// <summary>Things at a fixed place on a bone. Offsets are those of a body of normal size.</summary>
public static class PropMount
{
    public static (Vector3 Position, Quaternion Rotation) Pose(Transform bone, Vector3 at, Quaternion turn, float size) =>
        (bone.Position + Vector3.Transform(at * size, bone.Rotation), bone.Rotation * turn);

    /// <summary>Brings a thing there, or part of the way.</summary>
    public static void Place(Transform prop, Transform bone, Vector3 at, Quaternion turn, float size, float weight = 1f)
    {
        if (weight <= 0f) return;
        var (position, rotation) = Pose(bone, at, turn, size);
        if (weight < 0.999f) (position, rotation) = (Vector3.Lerp(prop.Position, position, weight), Quaternion.Slerp(prop.Rotation, rotation, weight));
        prop.SetPose(position, rotation);
    }
}
