namespace Quellor.Engine;

// The joints. All angles are degrees, counted from the pose in which the person fell.
public sealed partial class HumanRagdoll
{
    private const float NeckTilt = 6f;

    private Transform? _neck;
    private Transform? _chest;
    private Transform? _head;
    private Quaternion _neckRest = Quaternion.Identity;
    private Quaternion _headRest = Quaternion.Identity;

    /// <summary>
    /// Passes some of the neck's bend on to the head, which has no body of its own. Call it each frame after everything else
    /// while the body moves.
    /// </summary>
    public void PoseHead()
    {
        if (!_neck.Exists() || !_head.Exists() || !_chest.Exists()) return;
        var bend = Quaternion.Conjugate(_neckRest) * (Quaternion.Conjugate(_chest.Rotation) * _neck.Rotation);
        _head.LocalRotation = Quaternion.Slerp(Quaternion.Identity, bend, 0.6f) * _headRest;
    }

    private void TieTogether(Transform chest)
    {
        Tie(RagdollPart.Chest, RagdollPart.Pelvis, Right, Forward, -15f, 30f, 12f, 18f);
        TieNeck(chest);
        Tie(RagdollPart.LeftUpperArm, RagdollPart.Chest, Right, Forward, -75f, 75f, 60f, 50f);
        Tie(RagdollPart.RightUpperArm, RagdollPart.Chest, Right, Forward, -75f, 75f, 60f, 50f);
        TieThigh(RagdollPart.LeftUpperLeg, HumanBone.LeftUpperLeg);
        TieThigh(RagdollPart.RightUpperLeg, HumanBone.RightUpperLeg);
        Hinge(RagdollPart.LeftLowerArm, HumanBone.LeftUpperArm, Forward, 145f);
        Hinge(RagdollPart.RightLowerArm, HumanBone.RightUpperArm, Forward, 145f);
        LeftKnee = Hinge(RagdollPart.LeftLowerLeg, HumanBone.LeftUpperLeg, -Forward, 125f);
        RightKnee = Hinge(RagdollPart.RightLowerLeg, HumanBone.RightUpperLeg, -Forward, 125f);
    }

    private void Tie(
        RagdollPart child, RagdollPart parent, Vector3 twistAxis, Vector3 swingAxis, float twistLow, float twistHigh, float swing, float secondSwing)
    {
        if (this[child].Live() is not { } body || !this[parent].Exists()) return;
        var bone = body.Transform;
        bone.Object.Add<Joint>(joint =>
        {
            joint.Connected = this[parent];
            joint.Axis = bone.InverseTransformDirection(twistAxis);
            joint.SwingAxis = bone.InverseTransformDirection(swingAxis);
            (joint.TwistLow, joint.TwistHigh) = (Math.Clamp(twistLow, -170f, -2f), Math.Clamp(twistHigh, 2f, 170f));
            (joint.Swing, joint.SecondSwing) = (swing, secondSwing);
        });
    }

    /// <summary>A raised thigh has less way up and more way down.</summary>
    private void TieThigh(RagdollPart thigh, HumanBone bone)
    {
        var pitch = 0f;
        if (_bone(bone) is { } hip && _bone(bone + 1) is { } knee)
        {
            var way = (knee.Position - hip.Position).OnPlane(Right);
            if (way.Length() >= 0.001f)
            {
                var turn = MathF.Atan2(Vector3.Dot(Right, Vector3.Cross(-Up, way)), Vector3.Dot(-Up, way));
                pitch = Math.Clamp(turn * Maths.RadiansToDegrees, -110f, 60f);
            }
        }

        Tie(thigh, RagdollPart.Pelvis, Right, Forward, -95f - pitch, 20f - pitch, 30f, 20f);
    }

    /// <summary>An elbow or a knee: it bends on the way it is bent already, or towards a hint when it is straight.</summary>
    /// <returns>The axis about which it bends.</returns>
    private Vector3 Hinge(RagdollPart lower, HumanBone upper, Vector3 hint, float mostBend)
    {
        if (_bone(upper) is not { } a || _bone(upper + 1) is not { } b) return Right;
        var above = b.Position - a.Position;
        var below = _bone(upper + 2) is { } c ? c.Position - b.Position : above;
        var bend = Look.Angle(above, below);
        var axis = Vector3.Cross(above, below);
        if (bend < 6f || axis.LengthSquared() < 1e-10f) axis = Vector3.Cross(above, hint);
        axis = axis.LengthSquared() < 1e-10f ? Right : Vector3.Normalize(axis);
        var side = Vector3.Cross(axis, below.LengthSquared() > 1e-8f ? below : above);
        Tie(lower, lower - 1, axis, side, -Math.Max(bend - 1f, 0f), Math.Max(mostBend - bend, 5f), 4f, 6f);
        return axis;
    }

    /// <summary>The neck rests a little bent, so that a lying head drops. Without a neck the whole range is the head's.</summary>
    private void TieNeck(Transform chest)
    {
        if (this[RagdollPart.Head].Live() is not { } body) return;
        var neck = _bone(HumanBone.Neck);
        var share = neck is null ? 1f : 0.625f;
        var bone = body.Transform;
        if (neck is not null && _bone(HumanBone.Head) is { } head)
        {
            (_neck, _chest, _head) = (neck, chest, head);
            _neckRest = Quaternion.Conjugate(chest.Rotation) * neck.Rotation;
            _headRest = head.LocalRotation;
        }

        var pose = bone.Rotation;
        bone.Rotation = Look.Around(Right, NeckTilt * share) * pose;
        Tie(RagdollPart.Head, RagdollPart.Chest, Up, Right, -35f * share, 35f * share, 38f * share, 22f * share);
        bone.Rotation = pose;
    }
}
