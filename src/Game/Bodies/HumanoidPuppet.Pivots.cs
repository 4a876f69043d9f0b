namespace Quellor;

/// <summary>Bones that go along with the body's own pivots.</summary>
public sealed partial class HumanoidPuppet
{
    /// <summary>A bone that takes a share of a pivot's turn since they were bound.</summary>
    /// <param name="Index">Of the bone among the managed ones, or -1.</param>
    private readonly record struct Link(Transform Pivot, Transform Bone, Quaternion PivotRest, Quaternion BoneRest, float Weight, bool Leg, int Index);

    private readonly List<Link> _links = [];
    private readonly Quaternion[] _kept = new Quaternion[Managed.Length];
    private Transform? _pelvis;
    private Vector3 _hipsInPelvis, _pelvisBind;
    private Quaternion _hipsRest, _pelvisRest;

    /// <summary>Lets a bone turn with a pivot.</summary>
    public void Bind(HumanBone role, Transform? pivot, float weight)
    {
        if (!pivot.Exists() || Bone(role) is not { } bone) return;
        _links.Add(new Link(pivot, bone, Local(pivot), Local(bone), weight, role is >= HumanBone.LeftUpperLeg and <= HumanBone.RightToes, Array.IndexOf(Managed, role)));
    }

    /// <summary>Lets the hips go along with a pivot, place and turn.</summary>
    public void BindHips(Transform? pelvis)
    {
        _pelvis = pelvis.Live();
        if (!_pelvis.Exists()) return;
        _hipsInPelvis = _pelvis.InverseTransformPoint(_hips.Position);
        _pelvisBind = space.InverseTransformPoint(_pelvis.Position);
        _hipsRest = Local(_hips);
        _pelvisRest = Local(_pelvis);
    }

    /// <summary>Lays what the pivots have turned and moved over the movement.</summary>
    private void LayPivots(in Frame frame)
    {
        var rig = space.Rotation;
        var back = Quaternion.Conjugate(rig);
        if (_pelvis.Exists())
        {
            var moved = space.InverseTransformPoint(_pelvis.Position) - _pelvisBind - new Vector3(0f, AnimHipsDy, 0f);
            var turned = rig * (Local(_pelvis) * Quaternion.Conjugate(_pelvisRest)) * back;
            _hips.SetPose(_hips.Position + space.TransformVector(moved), turned * _hips.Rotation);
        }

        var more = Look.Euler(frame.lean, frame.twist);
        foreach (var link in _links)
        {
            if (link.Leg || link.Index < 0) continue;
            // From the movement's own turn of each bone, so that the shares of a chain don't add up.
            link.Bone.Rotation = rig * (TurnOf(link) * more).Share(link.Weight) * back * _animWorld[link.Index];
        }
    }

    /// <summary>Fades from the movement into the pose of the pivots.</summary>
    private void BlendToPivots(float weight, float kneeL, float kneeR)
    {
        var hips = _hips.LocalPosition;
        for (var i = 0; i < _bones.Length; i++) _kept[i] = _bones[i].LocalRotation;
        PoseProcedural(kneeL, kneeR);
        if (weight >= 0.999f) return;
        for (var i = 0; i < _bones.Length; i++) _bones[i].LocalRotation = Quaternion.Slerp(_kept[i], _bones[i].LocalRotation, weight);
        _hips.LocalPosition = Vector3.Lerp(hips, _hips.LocalPosition, weight);
    }

    private void PoseProcedural(float kneeL, float kneeR)
    {
        Straighten(_leftArm);
        Straighten(_rightArm);
        _leftLeg.Lower.LocalRotation = _leftLeg.LowerRest;
        _rightLeg.Lower.LocalRotation = _rightLeg.LowerRest;
        var rig = space.Rotation;
        if (_pelvis.Exists()) _hips.SetPose(_pelvis.TransformPoint(_hipsInPelvis), rig * (Local(_pelvis) * Quaternion.Conjugate(_pelvisRest)) * _hipsRest);
        foreach (var link in _links) link.Bone.Rotation = rig * TurnOf(link).Share(link.Weight) * link.BoneRest;
        BendKnee(_leftLeg, kneeL);
        BendKnee(_rightLeg, kneeR);
    }

    private Quaternion TurnOf(in Link link) => Local(link.Pivot) * Quaternion.Conjugate(link.PivotRest);

    private static void Straighten(Arm arm)
    {
        arm.Upper.LocalRotation = arm.UpperRest;
        arm.Lower.LocalRotation = arm.LowerRest;
        arm.Hand.LocalRotation = arm.HandRest;
    }

    private void BendKnee(Leg leg, float degrees)
    {
        if (degrees > 0.01f) leg.Lower.Rotation = Look.Around(space.Right, degrees) * leg.Lower.Rotation;
    }
}
