namespace Quellor;

/// <summary>Palms, fists and grips.</summary>
public sealed partial class HumanoidPuppet
{
    /// <summary>Degrees by which the joints of a finger close, from the knuckle on; the thumb lies down beside them.</summary>
    private static readonly float[] Closed = [62f, 72f, 45f];

    /// <summary>The same of the finger at the trigger, and of a hand under a fore-end.</summary>
    private static readonly float[] AtTrigger = [42f, 45f, 25f], Cupped = [68f, 64f, 42f];

    private const float ThumbClosed = 22f;

    private (Transform Bone, Quaternion Held)[]? _grip;
    private bool _gripHeld;

    /// <summary>The knuckles span the palm; without them it faces down.</summary>
    private Vector3 PalmOf(Transform hand, bool left)
    {
        var index = Bone(HumanBones.Finger(left, 1, 0));
        var little = Bone(HumanBones.Finger(left, 4, 0)) ?? Bone(HumanBones.Finger(left, 3, 0));
        if (index is null || little is null) return hand.InverseTransformDirection(-space.Up);
        var way = Vector3.Cross(index.Position - hand.Position, little.Position - hand.Position) * (left ? 1f : -1f);
        return hand.InverseTransformDirection(way.LengthSquared() > 1e-8f ? Vector3.Normalize(way) : -space.Up);
    }

    private (Transform, Quaternion)[] FistOf(Transform hand, bool left, Vector3 palm)
    {
        var fist = new List<(Transform, Quaternion)>();
        var ahead = Bone(HumanBones.Finger(left, 2, 0)) is { } knuckle ? (knuckle.Position - hand.Position).Direction() : Vector3.Zero;
        for (var finger = 0; finger < HumanBones.Fingers; finger++)
        {
            var along = Vector3.Zero;
            for (var joint = 0; joint < HumanBones.FingerBones; joint++)
            {
                if (Bone(HumanBones.Finger(left, finger, joint)) is not { } bone) break;
                if (joint + 1 < HumanBones.FingerBones && Bone(HumanBones.Finger(left, finger, joint + 1)) is { } next) along = (next.Position - bone.Position).Direction();
                var axis = Vector3.Cross(along, finger == 0 ? ahead + 0.5f * palm : palm);
                if (axis.LengthSquared() < 1e-5f) break;
                fist.Add((bone, bone.LocalRotation * Look.Around(bone.InverseTransformDirection(axis), finger == 0 ? ThumbClosed : (left ? Cupped : finger == 1 ? AtTrigger : Closed)[joint])));
            }
        }

        return [.. fist];
    }

    private static void Close(Arm arm)
    {
        foreach (var (bone, closed) in arm.Fist) bone.LocalRotation = closed;
    }

    /// <summary>Keeps the right hand's fingers as they were when the grip began, whatever the movement does.</summary>
    private void HoldGrip(bool held)
    {
        if (!held)
        {
            _gripHeld = false;
            return;
        }

        _grip ??= FindGrip(_rightArm.Hand);
        for (var i = 0; i < _grip.Length; i++)
        {
            if (_gripHeld) _grip[i].Bone.LocalRotation = _grip[i].Held;
            else _grip[i].Held = _grip[i].Bone.LocalRotation;
        }

        _gripHeld = true;
    }

    private (Transform, Quaternion)[] FindGrip(Transform hand)
    {
        var bones = new List<(Transform, Quaternion)> { (hand, hand.LocalRotation) };
        for (var bone = HumanBone.RightThumbProximal; bone <= HumanBone.RightLittleDistal; bone++)
            if (Bone(bone) is { } found) bones.Add((found, found.LocalRotation));
        return [.. bones];
    }
}
