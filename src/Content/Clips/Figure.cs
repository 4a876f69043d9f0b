namespace Quellor.Content;

/// <summary>
/// Finds the bones for a <see cref="Stance"/>: the trunk first, then legs that reach the ground and arms that reach the gun.
/// </summary>
internal sealed partial class Figure
{
    private static readonly BoneLayout Layout = HumanLayout.Human;

    /// <summary>The trunk as balls that can lie on the ground.</summary>
    private static readonly (HumanBone Bone, Vector3 Center, float Radius)[] Rounds =
    [
        (HumanBone.Hips, new(0f, -0.02f, 0f), 0.115f), (HumanBone.Chest, default, 0.115f), (HumanBone.UpperChest, new(0f, 0f, 0.01f), 0.115f),
        (HumanBone.UpperChest, new(-0.17f, 0.09f, 0f), 0.065f), (HumanBone.UpperChest, new(0.17f, 0.09f, 0f), 0.065f), (HumanBone.Head, new(0f, 0.1f, 0.01f), 0.09f),
    ];

    private readonly Vector3[] _at = new Vector3[HumanBones.Count];
    private readonly Quaternion[] _turn = new Quaternion[HumanBones.Count];

    /// <summary>Where knees and elbows were a moment ago, from the roots of their limbs.</summary>
    private readonly Vector3[] _bent = new Vector3[HumanBones.Count];

    /// <summary>The frame in which the gun is held: the chest's, or one that doesn't move with it.</summary>
    private Quaternion _hold;
    private Pose _pose = null!;

    /// <summary>Where a bone ended up, in the model's space.</summary>
    public Vector3 At(HumanBone bone) => _at[(int)bone];

    public Quaternion TurnOf(HumanBone bone) => _turn[(int)bone];

    public (Vector3 At, Quaternion Turn) Gun { get; private set; }

    public void Take(in Stance stance, Pose pose)
    {
        _pose = pose;
        pose.Rest();
        var hips = new Vector3(0f, HumanBones.HipsHeight, 0f) + stance.Hips;
        var hipsTurn = Look.Euler(stance.HipsTurn);
        var (leftAnkle, leftSole) = Ankle(stance.LeftFoot);
        var (rightAnkle, rightSole) = Ankle(stance.RightFoot);
        hips.Y = Math.Min(hips.Y, Math.Min(Reach(hips, hipsTurn, leftAnkle, HumanBone.LeftUpperLeg), Reach(hips, hipsTurn, rightAnkle, HumanBone.RightUpperLeg)));
        Trunk(stance, hips, hipsTurn);
        var sunk = SunkTrunk();
        if (sunk > 0f) Trunk(stance, hips + new Vector3(0f, sunk, 0f), hipsTurn);
        var chest = TurnOf(HumanBone.UpperChest);

        Leg(HumanBone.LeftUpperLeg, leftAnkle, leftSole, stance.LeftFoot, -1f);
        Leg(HumanBone.RightUpperLeg, rightAnkle, rightSole, stance.RightFoot, 1f);

        _hold = Quaternion.Slerp(chest, Quaternion.Identity, stance.Gun.Steady);
        Gun = (At(HumanBone.UpperChest) + Vector3.Transform(stance.Gun.At, _hold), _hold * Look.Euler(stance.Gun.Turn));
        Arm(HumanBone.LeftShoulder, stance.LeftHand, -1f);
        Arm(HumanBone.RightShoulder, stance.RightHand, 1f);
    }

    private void Trunk(in Stance stance, Vector3 hips, Quaternion hipsTurn)
    {
        _pose.Positions[Layout.Index(HumanBone.Hips)] = hips;
        Put(HumanBone.Hips, null, hipsTurn);
        Bend(HumanBone.Spine, HumanBone.Hips, stance.Back * 0.3f);
        Bend(HumanBone.Chest, HumanBone.Spine, stance.Back * 0.35f);
        Bend(HumanBone.UpperChest, HumanBone.Chest, stance.Back * 0.35f);
        var chest = TurnOf(HumanBone.UpperChest);
        var look = Quaternion.Slerp(Look.Euler(stance.Look), chest * Look.Euler(stance.Look), stance.HeadLoose);
        Put(HumanBone.Neck, HumanBone.UpperChest, Quaternion.Slerp(chest, look, 0.4f));
        Put(HumanBone.Head, HumanBone.Neck, look);
    }

    /// <summary>A lying body rests on whatever part of it is lowest: how far that part would be in the ground.</summary>
    private float SunkTrunk()
    {
        var sunk = 0f;
        foreach (var (bone, center, radius) in Rounds)
            sunk = Math.Max(sunk, radius - (At(bone) + Vector3.Transform(center, TurnOf(bone))).Y);
        return sunk;
    }

    private void Put(HumanBone bone, HumanBone? parent, Quaternion turn)
    {
        var index = Layout.Index(bone);
        _turn[(int)bone] = turn;
        if (parent is { } above)
        {
            _pose.Rotations[index] = Quaternion.Normalize(Quaternion.Conjugate(TurnOf(above)) * turn);
            _at[(int)bone] = At(above) + Vector3.Transform(_pose.Positions[index], TurnOf(above));
        }
        else
        {
            _pose.Rotations[index] = turn;
            _at[(int)bone] = _pose.Positions[index];
        }
    }

    private void Bend(HumanBone bone, HumanBone parent, Vector3 angles) => Put(bone, parent, TurnOf(parent) * Look.Euler(angles));

    /// <summary>
    /// Swings a knee or an elbow around the line of its limb until it is above the ground: towards where it was a moment ago, or at
    /// first towards the side it belongs on.
    /// </summary>
    private Vector3 OverGround(HumanBone limb, Vector3 end, Vector3 joint, float height, Vector3 side)
    {
        var root = At(limb);
        ref var before = ref _bent[(int)limb];
        if (before != Vector3.Zero) side = before;
        var over = joint.Y >= height ? joint : Lifted(root, end, joint, height, side);
        before = over - root;
        return over;
    }

    private static Vector3 Lifted(Vector3 root, Vector3 end, Vector3 joint, float height, Vector3 side)
    {
        var axis = (end - root).Direction();
        var middle = root + axis * Vector3.Dot(joint - root, axis);
        var here = joint - middle;
        var there = Vector3.Cross(axis, here);
        var (one, other) = Above(here.Y, there.Y, height - middle.Y);
        Vector3 Out(float angle) => here * MathF.Cos(angle) + there * MathF.Sin(angle);
        return middle + (Vector3.Dot(Out(one), side) > Vector3.Dot(Out(other), side) ? Out(one) : Out(other));
    }

    /// <summary>The two angles at which <c>across * cos + along * sin</c> has a height, or twice the angle at which it is highest.</summary>
    private static (float, float) Above(float across, float along, float height)
    {
        var top = MathF.Atan2(along, across);
        var spread = MathF.Acos(Math.Clamp(height / Math.Max(1e-4f, MathF.Sqrt(across * across + along * along)), -1f, 1f));
        return (top - spread, top + spread);
    }

    private static Vector3 RestWay(HumanBone from, HumanBone to) =>
        Vector3.Normalize(Layout.Bones[Layout.Index(to)].Position - Layout.Bones[Layout.Index(from)].Position);

    private static float Length(HumanBone end) => Layout.RestPositions[Layout.Index(end)].Length();
}
