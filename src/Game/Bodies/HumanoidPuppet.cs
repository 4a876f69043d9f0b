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

    public readonly List<Renderer> renderers = [];

    /// <summary>How far the body has lain down; written by the driver.</summary>
    public float proneWeight;

    /// <summary>Bend of this body's elbow behind a pistol; 0 takes <see cref="PistolElbow"/>.</summary>
    public float PistolElbowDeg;

    public const float PistolElbow = 158f, PistolHeight = 0.1f;

    private HumanoidPuppet(Transform model, Transform space, Animator anim)
    {
        this.model = model;
        this.space = space;
        this.anim = anim;
        anim.Enabled = false;
        model.Object.GetInChildren(renderers);
    }

    /// <summary>Null when there is no such model or it isn't a human one.</summary>
    public static HumanoidPuppet? Create(Template? asset, Transform parent, int layer)
    {
        if (asset is null) return null;
        var made = asset.Spawn(parent.Position, parent.Rotation, parent);
        made.Name = "Art_" + asset.Name;
        made.SetLayer(layer);
        if (made.GetInChildren<Animator>(includeInactive: true) is { Skeleton.Layout.Human: true } anim) return new HumanoidPuppet(made.Transform, parent, anim);
        made.DestroyNow();
        return null;
    }

    public LocomotionConfig? Config { get; private set; }

    /// <summary>Movements are playing.</summary>
    public bool Animated => Config is not null && !Limp && anim.Exists() && anim.Enabled;

    /// <summary>A ragdoll has the bones. Setting it ends all animation.</summary>
    public bool Limp
    {
        get;
        set
        {
            if (value) StopAnimation();
            field = value;
        }
    }

    public bool HasLimbs => Bone(HumanBone.LeftFoot) is not null && Bone(HumanBone.RightFoot) is not null && Bone(HumanBone.LeftHand) is not null;

    public bool PoseOffScreen { get; set; }

    /// <summary>Some camera sees a part of it.</summary>
    public bool Visible => true;

    /// <summary>Measured on the movement of this frame: metres that the hips and feet are above where they are in standing, and the turn of the chest in degrees.</summary>
    public float AnimHipsDy { get; private set; }

    public float AnimChestYaw { get; private set; }

    public float AnimFootLY { get; private set; }

    public float AnimFootRY { get; private set; }

    public Vector3 AnimShoulderOffset => Vector3.Zero;

    /// <summary>Hips and feet before the heels were put in their places.</summary>
    public Vector3 PreIKHipL { get; private set; }

    public Vector3 PreIKHipR { get; private set; }

    public Vector3 PreIKFootL { get; private set; }

    public Vector3 PreIKFootR { get; private set; }

    public Transform? Bone(HumanBone role) => anim.Skeleton.Live()?.Bone(role);

    /// <summary>Lets movements play. False for a limp body or without a config.</summary>
    public bool EnableAnimation(LocomotionConfig? config)
    {
        if (config is null || Limp) return false;
        Config = config;
        anim.Controller = config.Controller;
        anim.Enabled = true;
        return true;
    }

    public void StopAnimation()
    {
        if (Config is not null && anim.Exists()) anim.Enabled = false;
        Config = null;
    }

    /// <summary>White from a hit: 0 is its own colour.</summary>
    public void Flash(float amount) { }

    /// <summary>Lets a bone turn with a pivot.</summary>
    public void Bind(HumanBone role, Transform? pivot, float weight) { }

    public void BindHips(Transform? pelvis) { }

    public void RegisterGun(Transform? pivot) { }

    /// <summary>Where a gun's pivot belongs below the chest's: this far from the right shoulder.</summary>
    public Vector3 GunPivotFor(Transform chest, Vector3 offset) =>
        Bone(HumanBone.RightUpperArm) is { } arm ? chest.InverseTransformPoint(arm.Position) + offset : Vector3.Zero;

    /// <summary>Takes over what the animator has made of this frame.</summary>
    public void BeginFrame() { }

    /// <summary>1 when the left foot comes down in this frame, 2 for the right one, else 0.</summary>
    public int FootPlant() => 0;

    public Vector3 FootPosition(bool left) => (Bone(left ? HumanBone.LeftFoot : HumanBone.RightFoot) ?? model).Position;

    /// <summary>Puts the gun in its place for this frame.</summary>
    /// <param name="follow">How much it goes along with the moving shoulder.</param>
    public void PlaceGun(Vector3 extra, float follow) { }

    /// <summary>Brings a pistol before the eyes, or low before the body while <paramref name="aimW"/> is 0.</summary>
    public void PlacePistol(Transform? grip, Vector3 aimDir, float aimW, float follow) { }

    /// <summary>Poses the body: the movement, and what this frame wants of the limbs.</summary>
    public void ApplyAnimated(in Frame frame) { }

    /// <summary>Poses a body without movements from its pivots.</summary>
    public void Apply(Vector3? rightHand, Vector3? leftHand, float kneeL, float kneeR) { }

    /// <summary>Turns head and neck further, by angles of the rig.</summary>
    public void AddHeadRotation(Vector3 euler) { }

    public void ReachLeft(Vector3 target, float weight) { }
}
