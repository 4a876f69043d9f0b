namespace Quellor.Content;

/// <summary>A kind of body as the ground feels it: where it touches the ground with its feet, and what of it may lie there but not sink in.</summary>
/// <param name="Soles">Points of the soles as their bones see them, and whose foot each belongs to.</param>
/// <param name="Rounds">Round parts of the body.</param>
internal sealed record Figures(BoneLayout Layout, (string Foot, string Bone, Vector3 Point)[] Soles, (string Bone, Vector3 Center, float Radius)[] Rounds)
{
    public static readonly Figures People = new(
        HumanLayout.Human,
        [.. Person("L", HumanBone.LeftFoot), .. Person("R", HumanBone.RightFoot)],
        [
            .. new (HumanBone Bone, Vector3 Center, float Radius)[]
            {
                (HumanBone.Hips, new(0f, -0.02f, 0f), 0.115f), (HumanBone.Chest, default, 0.115f), (HumanBone.UpperChest, new(0f, 0f, 0.01f), 0.115f),
                (HumanBone.Head, new(0f, 0.1f, 0.01f), 0.09f), (HumanBone.LeftLowerLeg, default, 0.055f), (HumanBone.RightLowerLeg, default, 0.055f),
                (HumanBone.LeftLowerArm, default, 0.04f), (HumanBone.RightLowerArm, default, 0.04f), (HumanBone.LeftHand, default, 0.03f), (HumanBone.RightHand, default, 0.03f),
                (HumanBone.LeftToes, new(0f, 0f, 0.03f), 0.018f), (HumanBone.RightToes, new(0f, 0f, 0.03f), 0.018f),
            }.Select(part => (part.Bone.ToString(), part.Center, part.Radius)),
        ]);

    public static readonly Figures Hounds = new(
        HoundLayout.Hound,
        [.. new[] { ("FL", "Fingers_L"), ("FR", "Fingers_R"), ("HL", "Toes_L"), ("HR", "Toes_R") }.Select(paw => (paw.Item1, paw.Item2, new Vector3(0f, -HoundLayout.Toes, 0f)))],
        [
            ("Pelvis", new(0f, -0.01f, 0f), 0.085f), ("Loin", default, 0.075f), ("Chest", new(0f, -0.07f, 0.07f), 0.1f), ("Head", new(0f, 0.01f, 0.02f), 0.05f), ("Jaw", new(0f, -0.01f, 0.1f), 0.01f),
            ("Forearm_L", default, 0.025f), ("Forearm_R", default, 0.025f), ("Wrist_L", default, 0.018f), ("Wrist_R", default, 0.018f),
            ("Shin_L", default, 0.03f), ("Shin_R", default, 0.03f), ("Hock_L", default, 0.015f), ("Hock_R", default, 0.015f), ("Tail3", default, 0.025f),
        ]);

    private static IEnumerable<(string, string, Vector3)> Person(string name, HumanBone foot)
    {
        yield return (name, foot.ToString(), new Vector3(0f, -HumanLayout.Ankle, HumanLayout.Heel));
        yield return (name, foot.ToString(), new Vector3(0f, -HumanLayout.Ankle, HumanLayout.Ball));
    }
}
