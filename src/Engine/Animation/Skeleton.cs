namespace Quellor.Engine;

/// <summary>
/// The bones of one body: scene objects below the one that carries this component. Whatever animates them
/// writes them all, once a frame, before the late updates; these may then edit any bone.
/// </summary>
public sealed class Skeleton : Component
{
    private BoneLayout _layout = new("None");

    /// <summary>Setting it makes room for the bones, which <see cref="Build"/> adds. Set it once.</summary>
    public BoneLayout Layout
    {
        get => _layout;
        set
        {
            _layout = value;
            Bones = new Transform[value.Count];
        }
    }

    /// <summary>In the order of the layout, which is also that of the bind poses of fitting meshes.</summary>
    public Transform[] Bones { get; private set; } = [];

    /// <summary>Rises with every fresh pose. While it stands still, the bones hold what late updates made of them.</summary>
    public int PoseStamp { get; private set; }

    /// <summary>Adds a skeleton and its bones, at rest, below an object.</summary>
    public static Skeleton Build(SceneObject below, BoneLayout layout)
    {
        var skeleton = below.Add<Skeleton>(made => made.Layout = layout);
        for (var i = 0; i < layout.Count; i++)
        {
            var parent = layout.Parents[i] < 0 ? below.Transform : skeleton.Bones[layout.Parents[i]];
            var bone = new SceneObject(layout.Bones[i].Name, parent) { Layer = below.Layer };
            bone.Transform.SetLocalPose(layout.RestPositions[i], layout.RestRotations[i]);
            skeleton.Bones[i] = bone.Transform;
        }

        return skeleton;
    }

    /// <summary>The bone that plays this part in a human body, or null.</summary>
    public Transform? Bone(HumanBone role) => _layout.Index(role) is >= 0 and var index ? Bones[index] : null;

    public Transform? Bone(string name) => _layout.Index(name) is >= 0 and var index ? Bones[index] : null;

    public void Take(Pose pose)
    {
        for (var i = 0; i < Bones.Length; i++) Bones[i].SetLocalPose(pose.Positions[i], pose.Rotations[i]);
        PoseStamp++;
    }

    internal void Posed() => PoseStamp++;
}
