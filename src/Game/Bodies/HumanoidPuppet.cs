namespace Quellor;

/// <summary>
/// Poses one human model for whoever owns it. Either the body moves a rig of plain pivots and the bones follow, or the animator
/// plays movements and the pivots, the gun and the ground correct them, or a ragdoll has the bones and nothing is done.
/// Each frame: <see cref="BeginFrame"/>, the <see cref="LocomotionDriver"/>, the gun, then <see cref="ApplyAnimated"/>.
/// </summary>
public sealed partial class HumanoidPuppet
{
    public readonly Transform model;

    /// <summary>The body's root: its up, right and forward are those of the rig.</summary>
    public readonly Transform space;

    public readonly Animator anim;

    /// <summary>What the model shows; gear that is added later isn't among them.</summary>
    public readonly List<Renderer> renderers = [];

    /// <summary>How far the body has lain down; written by the driver.</summary>
    public float proneWeight;

    private readonly Skeleton _skeleton;

    private HumanoidPuppet(Transform model, Transform space, Animator anim, Skeleton skeleton)
    {
        (this.model, this.space, this.anim, _skeleton) = (model, space, anim, skeleton);
        anim.Enabled = false;
        model.Object.GetInChildren(renderers);
        _bones = Array.ConvertAll(Managed, role => skeleton.Bone(role)!);
        _hips = skeleton.Bone(HumanBone.Hips)!;
        _chest = skeleton.Bone(HumanBone.UpperChest)!;
        _neck = skeleton.Bone(HumanBone.Neck)!;
        _head = skeleton.Bone(HumanBone.Head)!;
        _headForward = _head.InverseTransformDirection(space.Forward);
        _chestForward = _chest.InverseTransformDirection(space.Forward);
        _leftArm = FindArm(HumanBone.LeftUpperArm, -1f);
        _rightArm = FindArm(HumanBone.RightUpperArm, 1f);
        _leftLeg = FindLeg(HumanBone.LeftUpperLeg, -1f);
        _rightLeg = FindLeg(HumanBone.RightUpperLeg, 1f);
        _hipsBind = space.InverseTransformPoint(_hips.Position);
    }

    /// <summary>Null when there is no such model or it lacks bones of a human.</summary>
    public static HumanoidPuppet? Create(Template? asset, Transform parent, int layer)
    {
        if (asset is null) return null;
        var made = asset.Spawn(parent.Position, parent.Rotation, parent);
        made.Name = "Art_" + asset.Name;
        made.SetLayer(layer);
        if (made.GetInChildren<Animator>(includeInactive: true) is { Skeleton: { } skeleton } anim && skeleton.Bone(HumanBone.LeftToes) is not null && Array.TrueForAll(Managed, role => skeleton.Bone(role) is not null))
            return new HumanoidPuppet(made.Transform, parent, anim, skeleton);
        made.DestroyNow();
        return null;
    }

    public LocomotionConfig? Config { get; private set; }

    /// <summary>Movements are playing.</summary>
    public bool Animated => Config is not null && anim.Exists() && anim.Enabled;

    /// <summary>Some camera sees a part of it.</summary>
    public bool Visible
    {
        get
        {
            foreach (var renderer in renderers)
                if (renderer.Exists() && renderer.Seen) return true;
            return false;
        }
    }

    /// <summary>Lets movements play. False without a config.</summary>
    public bool EnableAnimation(LocomotionConfig? config)
    {
        if (config is null) return false;
        Config = config;
        anim.Controller = config.Controller;
        anim.Enabled = true;
        AnimEventRelay.Ensure(anim.Object);
        _captured = _hasPose = false;
        return true;
    }
}
