namespace Quellor.Content;

/// <summary>
/// The skeleton of every human model: 1.80 m tall, facing +z, arms held half down. At rest all bones look along the model's own
/// axes but the hands and fingers: there +y comes out of the palm, -z points to the thumb's side, and +x runs along the
/// fingers of the right hand and against those of the left. Things held in a hand are placed by these axes.
/// </summary>
public static class HumanLayout
{
    /// <summary>How far the arms hang below the horizontal at rest, in degrees.</summary>
    public const float ArmDrop = 50f;

    public const float UpperArm = 0.285f, LowerArm = 0.26f, UpperLeg = 0.42f, LowerLeg = 0.425f;

    /// <summary>Height of the ankle over the sole.</summary>
    public const float Ankle = 0.07f;

    /// <summary>Where heel and ball of a foot touch the ground, ahead of the ankle.</summary>
    public const float Heel = -0.065f, Ball = 0.125f;

    public static BoneLayout Human { get; } = Build();

    private static BoneLayout Build()
    {
        var bones = new List<BoneRest>();
        void Add(HumanBone role, HumanBone? parent, Vector3 at, Quaternion? turn = null) =>
            bones.Add(new BoneRest(role.ToString(), parent?.ToString(), at, turn ?? Quaternion.Identity, role));

        Add(HumanBone.Hips, null, new Vector3(0f, 0.95f, 0f));
        Add(HumanBone.Spine, HumanBone.Hips, new Vector3(0f, 1.05f, -0.012f));
        Add(HumanBone.Chest, HumanBone.Spine, new Vector3(0f, 1.19f, -0.022f));
        Add(HumanBone.UpperChest, HumanBone.Chest, new Vector3(0f, 1.337f, -0.033f));
        Add(HumanBone.Neck, HumanBone.UpperChest, new Vector3(0f, 1.485f, -0.035f));
        Add(HumanBone.Head, HumanBone.Neck, new Vector3(0f, 1.585f, -0.012f));
        for (var side = -1; side <= 1; side += 2)
        {
            var left = side < 0;
            HumanBone Side(HumanBone onLeft, HumanBone onRight) => left ? onLeft : onRight;
            var shoulder = Side(HumanBone.LeftShoulder, HumanBone.RightShoulder);
            var upperArm = Side(HumanBone.LeftUpperArm, HumanBone.RightUpperArm);
            var lowerArm = Side(HumanBone.LeftLowerArm, HumanBone.RightLowerArm);
            var hand = Side(HumanBone.LeftHand, HumanBone.RightHand);
            var down = Look.Around(Vector3.UnitZ, -ArmDrop * side);
            var along = Vector3.Transform(new Vector3(side, 0f, 0f), down);
            var start = new Vector3(0.185f * side, 1.438f, -0.035f);
            var elbow = start + along * UpperArm;
            var wrist = elbow + along * LowerArm;
            Add(shoulder, HumanBone.UpperChest, new Vector3(0.03f * side, 1.43f, -0.01f));
            Add(upperArm, shoulder, start);
            Add(lowerArm, upperArm, elbow);
            var palm = down * Look.Around(Vector3.UnitX, 180f);
            Add(hand, lowerArm, wrist, palm);
            AddFingers(left, hand, wrist, palm, Add);
        }

        for (var side = -1; side <= 1; side += 2)
        {
            var left = side < 0;
            var upper = left ? HumanBone.LeftUpperLeg : HumanBone.RightUpperLeg;
            var hip = new Vector3(0.092f * side, 0.915f, 0f);
            var knee = hip + Vector3.Normalize(new Vector3(0.012f * side, -1f, 0.02f)) * UpperLeg;
            var ankle = new Vector3(0.106f * side, Ankle, -0.028f);
            Add(upper, HumanBone.Hips, hip);
            Add(upper + 1, upper, knee);
            Add(upper + 2, upper + 1, ankle);
            Add(upper + 3, upper + 2, new Vector3(0.114f * side, 0.022f, 0.105f));
        }

        return new BoneLayout("Human", [.. bones]);
    }

    /// <summary>Knuckles and lengths in the axes of the hand; the left one's x runs the other way.</summary>
    private static void AddFingers(bool left, HumanBone hand, Vector3 wrist, Quaternion palm, Action<HumanBone, HumanBone?, Vector3, Quaternion?> add)
    {
        ReadOnlySpan<(Vector3 Knuckle, Vector3 Along, float First, float Second)> fingers =
        [
            (new(0.026f, 0.014f, -0.030f), new(0.76f, 0.28f, -0.58f), 0.040f, 0.032f),
            (new(0.090f, 0.000f, -0.027f), Vector3.UnitX, 0.042f, 0.026f),
            (new(0.093f, -0.002f, -0.005f), Vector3.UnitX, 0.046f, 0.029f),
            (new(0.089f, 0.000f, 0.016f), Vector3.UnitX, 0.042f, 0.027f),
            (new(0.080f, 0.003f, 0.035f), Vector3.UnitX, 0.033f, 0.020f),
        ];
        for (var finger = 0; finger < fingers.Length; finger++)
        {
            var (knuckle, along, first, second) = fingers[finger];
            along = Vector3.Normalize(along);
            for (var joint = 0; joint < HumanBones.FingerBones; joint++)
            {
                var at = knuckle + along * (joint == 0 ? 0f : joint == 1 ? first : first + second);
                if (left) at.X = -at.X;
                var parent = joint == 0 ? hand : HumanBones.Finger(left, finger, joint - 1);
                add(HumanBones.Finger(left, finger, joint), parent, wrist + Vector3.Transform(at, palm), palm);
            }
        }
    }
}
