namespace Quellor.Content;

/// <summary>A jointed wooden figure in plain clothes, for anybody whose body is missing.</summary>
internal static class BlockPerson
{
    private static readonly Color Cloth = new(0.30f, 0.32f, 0.26f), Vest = new(0.16f, 0.17f, 0.16f), Skin = new(0.48f, 0.34f, 0.25f), Leather = new(0.12f, 0.11f, 0.10f);

    /// <summary>Limbs from one joint to the next, with their widths at both ends.</summary>
    private static readonly (HumanBone From, HumanBone To, float Near, float Far, Color Paint)[] Limbs =
    [
        .. Side(HumanBone.LeftUpperArm, HumanBone.LeftUpperLeg), .. Side(HumanBone.RightUpperArm, HumanBone.RightUpperLeg),
        (HumanBone.Neck, HumanBone.Head, 0.12f, 0.11f, Skin),
    ];

    public static void Build(SceneObject made)
    {
        var skeleton = Skeleton.Build(made, HumanLayout.Human);
        made.Add<Animator>();
        BodyModels.Wear(skeleton, "Body", BodyModels.Once("BlockPerson", Shape), KitTexture.Material);
    }

    private static (HumanBone, HumanBone, float, float, Color)[] Side(HumanBone arm, HumanBone leg) =>
    [
        (arm, arm + 1, 0.125f, 0.10f, Cloth), (arm + 1, arm + 2, 0.10f, 0.075f, Cloth),
        (leg, leg + 1, 0.18f, 0.135f, Cloth), (leg + 1, leg + 2, 0.135f, 0.10f, Cloth),
    ];

    private static Mesh Shape()
    {
        var body = new Sculptor(HumanLayout.Human);
        Vector3 At(HumanBone bone) => HumanLayout.Human.Bones[HumanLayout.Human.Index(bone)].Position;
        void Add(HumanBone bone, Color paint, Action<MeshBuilder> shape)
        {
            var piece = new MeshBuilder().Painted(paint);
            shape(piece);
            body.Append(piece, _ => body.On(bone));
        }

        foreach (var (from, to, near, far, paint) in Limbs)
        {
            var way = At(to) - At(from);
            Add(from, paint, made => made.Push(At(from), Look.Along(way, Vector3.UnitZ)).Frustum(new(near), new(far), way.Length()).Pop());
        }

        Add(HumanBone.Hips, Cloth, static made => made.BevelBox(new(0f, 0.96f, -0.01f), new(0.33f, 0.20f, 0.22f), 0.03f));
        Add(HumanBone.Spine, Vest, static made => made.BevelBox(new(0f, 1.13f, -0.015f), new(0.30f, 0.18f, 0.22f), 0.03f));
        Add(HumanBone.UpperChest, Vest, static made => made.BevelBox(new(0f, 1.33f, -0.02f), new(0.38f, 0.26f, 0.26f), 0.04f));
        Add(HumanBone.Head, Skin, static made => made.BevelBox(new(0f, 1.68f, 0.01f), new(0.16f, 0.22f, 0.20f), 0.035f));
        Add(HumanBone.Head, Vest, static made => made.BevelBox(new(0f, 1.76f, 0f), new(0.19f, 0.11f, 0.24f), 0.035f));
        foreach (var (hand, foot) in (ReadOnlySpan<(HumanBone, HumanBone)>)[(HumanBone.LeftHand, HumanBone.LeftFoot), (HumanBone.RightHand, HumanBone.RightFoot)])
        {
            var palm = HumanLayout.Human.Bones[HumanLayout.Human.Index(hand)];
            var fingers = HumanLayout.Human.Bones[HumanLayout.Human.Index(hand == HumanBone.LeftHand ? HumanBone.LeftMiddleIntermediate : HumanBone.RightMiddleIntermediate)].Position - palm.Position;
            Add(hand, Leather, made => made.Push(palm.Position, Look.Along(fingers, Vector3.Transform(Vector3.UnitY, palm.Rotation))).BevelBox(new(0f, 0f, fingers.Length() / 2f), new(0.085f, 0.035f, fingers.Length()), 0.01f).Pop());
            Add(foot, Leather, made => made.BevelBox(At(foot) + new Vector3(0f, -0.025f, 0.06f), new(0.10f, 0.09f, 0.27f), 0.02f));
        }

        return body.Build("BlockPerson");
    }
}
