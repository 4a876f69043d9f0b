namespace Quellor;

/// <summary>Faces that look where the body aims.</summary>
public sealed partial class HumanoidPuppet
{
    private const float MostLook = 35f;

    /// <summary>Turns head and neck further, by pitch, yaw and roll of the rig.</summary>
    public void AddHeadRotation(Vector3 euler)
    {
        if (!model.Exists() || euler.LengthSquared() < 1e-4f) return;
        Turn(_neck, euler * 0.4f);
        Turn(_head, euler * 0.6f);
    }

    private void Turn(Transform bone, Vector3 euler)
    {
        var rig = space.Rotation;
        bone.Rotation = rig * Look.Euler(euler) * Quaternion.Conjugate(rig) * bone.Rotation;
    }

    /// <summary>The neck takes a third of the way.</summary>
    private void LookAlong(Vector3 direction, float weight)
    {
        if (weight <= 0.01f || !IsGiven(direction)) return;
        var facing = _head.TransformDirection(_headForward);
        var axis = Vector3.Cross(facing, direction);
        if (axis.LengthSquared() < 1e-6f) return;
        var angle = Math.Min(Look.Angle(facing, direction), MostLook) * weight;
        if (angle < 0.05f) return;
        _neck.Rotation = Look.Around(axis, angle * 0.35f) * _neck.Rotation;
        _head.Rotation = Look.Around(axis, angle * 0.65f) * _head.Rotation;
    }
}
