namespace Quellor;

/// <summary>The bones that a puppet poses, and what is remembered of each limb.</summary>
public sealed partial class HumanoidPuppet
{
    /// <summary>Parents before children. Fingers and toes are left to the movement.</summary>
    private static readonly HumanBone[] Managed =
    [
        HumanBone.Hips, HumanBone.Spine, HumanBone.Chest, HumanBone.UpperChest, HumanBone.LeftShoulder, HumanBone.RightShoulder, HumanBone.Neck, HumanBone.Head,
        HumanBone.LeftUpperArm, HumanBone.LeftLowerArm, HumanBone.LeftHand, HumanBone.RightUpperArm, HumanBone.RightLowerArm, HumanBone.RightHand,
        HumanBone.LeftUpperLeg, HumanBone.LeftLowerLeg, HumanBone.LeftFoot, HumanBone.RightUpperLeg, HumanBone.RightLowerLeg, HumanBone.RightFoot,
    ];

    private readonly Transform[] _bones;
    private readonly Transform _hips, _chest, _neck, _head;

    /// <summary>Where the hips were in the rig when the model was made.</summary>
    private readonly Vector3 _hipsBind;

    /// <summary>The rig's forward as chest and head see it.</summary>
    private readonly Vector3 _chestForward, _headForward;

    private readonly Arm _leftArm, _rightArm;
    private readonly Leg _leftLeg, _rightLeg;

    private sealed class Arm
    {
        public required Transform Upper, Lower, Hand;

        /// <summary>-1 on the left, 1 on the right.</summary>
        public required float Side;

        public required float UpperLength, LowerLength;
        public Quaternion UpperRest, LowerRest, HandRest;

        /// <summary>As the hand sees them: out of the palm, and from the elbow on.</summary>
        public Vector3 Palm, Along;

        public (Transform Bone, Quaternion Closed)[] Fist = [];

        /// <summary>The shoulder as the chest's pivot sees it, and how far movements carry it from there.</summary>
        public Vector3 Seat, Drift;

        /// <summary>Hand and elbow as the rig sees them: where they were shown last, and where they come from.</summary>
        public (Vector3 Hand, Vector3 Elbow) Shown, From;

        /// <summary>From the line between shoulder and hand to where the elbow was wanted last, as the rig sees it; nothing on a new body.</summary>
        public Vector3 Bend;
    }

    private sealed class Leg
    {
        public required Transform Upper, Lower, Foot, Toes;
        public required float Side;
        public Quaternion LowerRest;

        /// <summary>Of the movement in this frame.</summary>
        public Vector3 Ankle, Knee, Ball;
        public Quaternion Sole;

        /// <summary>Seconds for which the foot has stood, where, and which way it points.</summary>
        public float Stood, StandsYaw;
        public Vector3 StandsAt;

        /// <summary>How far the foot is from where the movement wants it.</summary>
        public Vector3 Away;
        public float Twist;

        /// <summary>What is left of a step back to there, from 1 to 0, and how far it was away before.</summary>
        public float Step, StepTwist;
        public Vector3 StepAway;

        /// <summary>Height of the ground under the foot against the body's own, smoothed.</summary>
        public float Ground;

        public bool Lifted;
    }

    /// <summary>Size against the human that movements are made for.</summary>
    public float HumanScale => _skeleton.Layout.Scale;

    public Transform? Bone(HumanBone role) => _skeleton.Exists() ? _skeleton.Bone(role) : null;

    public Vector3 FootPosition(bool left) => (left ? _leftLeg : _rightLeg).Foot.Position;

    /// <summary>The turn of something as the rig sees it.</summary>
    private Quaternion Local(Transform of) => Quaternion.Conjugate(space.Rotation) * of.Rotation;

    private Arm FindArm(HumanBone from, float side)
    {
        Transform upper = Bone(from)!, lower = Bone(from + 1)!, hand = Bone(from + 2)!;
        var arm = new Arm
        {
            Upper = upper, Lower = lower, Hand = hand, Side = side,
            UpperLength = Vector3.Distance(upper.Position, lower.Position), LowerLength = Vector3.Distance(lower.Position, hand.Position),
            UpperRest = upper.LocalRotation, LowerRest = lower.LocalRotation, HandRest = hand.LocalRotation,
            Along = hand.InverseTransformDirection((hand.Position - lower.Position).Direction()),
        };
        arm.Palm = PalmOf(hand, left: side < 0f);
        arm.Fist = FistOf(hand, left: side < 0f, hand.TransformDirection(arm.Palm));
        return arm;
    }

    private Leg FindLeg(HumanBone from, float side)
    {
        var lower = Bone(from + 1)!;
        return new Leg { Upper = Bone(from)!, Lower = lower, Foot = Bone(from + 2)!, Toes = Bone(from + 3)!, Side = side, LowerRest = lower.LocalRotation };
    }
}
