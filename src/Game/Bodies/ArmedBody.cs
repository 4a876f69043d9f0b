namespace Quellor;

/// <summary>
/// The armed human that is seen of a fighter, whoever leads him: a model that follows a few plain pivots, plays movements, holds a gun,
/// flinches and falls. Each frame its owner calls <see cref="BeginFrame"/>, turns the pivots, tells <see cref="Legs"/> what the body does
/// and puts the gun in its place; <see cref="Hold"/> then says what the limbs want, and the puppet takes that pose.
/// </summary>
public sealed partial class ArmedBody
{
    /// <summary>Height of the hips above the ground, before the body's own size.</summary>
    public const float HipsHeight = 0.95f;

    /// <summary>How fast speeds follow what is measured, per second.</summary>
    private const float SpeedFollow = 13.4f;

    /// <summary>Nobody moves faster than this by himself, in metres a second.</summary>
    private const float Teleported = 20f;

    private readonly Transform _owner;
    private readonly Figure _figure;
    private Vector3 _lastPlace;

    private ArmedBody(Transform owner, Transform root, HumanoidPuppet puppet, in Figure figure)
    {
        (_owner, Root, Puppet, _figure, _lastPlace) = (owner, root, puppet, figure, owner.Position);
        Hips = Pivot("Hips", root, new(0f, HipsHeight, 0f));
        LegL = Pivot("LegL", Hips, new(-0.13f, 0f, 0f));
        LegR = Pivot("LegR", Hips, new(0.13f, 0f, 0f));
        Torso = Pivot("Torso", Hips, new(0f, 0.05f, 0f));
        GunPivot = Pivot("Gun", Torso, Vector3.Zero);
        puppet.BindHips(Hips);
        puppet.Bind(HumanBone.Spine, Torso, 0.35f);
        puppet.Bind(HumanBone.Chest, Torso, 0.7f);
        foreach (var role in (ReadOnlySpan<HumanBone>)[HumanBone.UpperChest, HumanBone.LeftShoulder, HumanBone.RightShoulder, HumanBone.Neck, HumanBone.Head]) puppet.Bind(role, Torso, 1f);
        puppet.Bind(HumanBone.LeftUpperLeg, LegL, 1f);
        puppet.Bind(HumanBone.RightUpperLeg, LegR, 1f);
        GunPivot.LocalPosition = puppet.GunPivotFor(Torso, figure.GunAt);
        puppet.RegisterGun(GunPivot);
        Legs = Driver(figure.Seed);
    }

    /// <param name="GunAt">Its pivot, seen from the right shoulder.</param>
    /// <param name="Seed">Bodies with different ones don't walk in step.</param>
    /// <param name="Size">1 for a person of 1.8 m.</param>
    /// <param name="Heaviness">From 0 to 1: slower steps, feet further apart.</param>
    /// <param name="Manner">Habits of his own; others have those of their seed.</param>
    public readonly record struct Figure(Vector3 GunAt, ulong Seed, float Size = 1f, float Heaviness = 0f, LocomotionStyle Style = LocomotionStyle.Rifle, Manner? Manner = null);

    /// <summary>All that can be seen hangs below this; its scale is the size of the body.</summary>
    public Transform Root { get; }

    /// <summary>Poses turn these, and the model's bones follow.</summary>
    public Transform Hips { get; }

    public Transform Torso { get; }

    public Transform LegL { get; }

    public Transform LegR { get; }

    /// <summary>The gun hangs on it, and the hands follow.</summary>
    public Transform GunPivot { get; }

    public HumanoidPuppet Puppet { get; }

    public LocomotionDriver Legs { get; private set; }

    /// <summary>Metres a second, smoothed.</summary>
    public Vector3 Velocity { get; private set; }

    /// <summary>The same over the ground.</summary>
    public float Speed => Velocity.Flat().Length();

    /// <summary>He has the gun up, as his owner tells.</summary>
    public bool Aims { get; set; }

    /// <summary>What hangs on the chest moves with this bone.</summary>
    public Transform Chest => Puppet.Bone(HumanBone.UpperChest)!;

    /// <summary>Null without a model, or without movements for it.</summary>
    /// <param name="owner">Stands where the body does.</param>
    public static ArmedBody? Create(Transform owner, Template? model, in Figure figure)
    {
        var root = Pivot("Rig", owner, Vector3.Zero);
        root.LocalScale = new Vector3(figure.Size);
        if (HumanoidPuppet.Create(model, root, Layers.Default) is { } puppet && puppet.EnableAnimation(LocomotionConfig.I)) return new ArmedBody(owner, root, puppet, figure);
        root.Object.DestroyNow();
        return null;
    }

    /// <summary>Gives it other habits.</summary>
    public void Reseed(ulong seed) => Legs = Driver(seed);

    /// <summary>Measures how it moves and takes over what the animator plays. The pivots stand upright then.</summary>
    public void BeginFrame(float delta)
    {
        var moved = _owner.Position - _lastPlace;
        if (Legs.Rides || moved.Length() > Teleported * delta) moved = Vector3.Zero;
        _lastPlace = _owner.Position;
        if (delta > 0f) Velocity += (moved / delta - Velocity) * Maths.Approach(SpeedFollow, delta);
        Puppet.BeginFrame();
        Shock.Step(delta);
        LegL.LocalRotation = LegR.LocalRotation = Quaternion.Identity;
        Hips.SetLocalPose(new Vector3(0f, HipsHeight + Legs.HipDrop + Puppet.AnimHipsDy, 0f), Quaternion.Identity);
    }

    /// <summary>The body's forward, turned down by some degrees.</summary>
    public Vector3 AimDirection(float pitch) => Vector3.Transform(_owner.Forward, Look.Around(_owner.Right, pitch));

    /// <summary>Lets a step be heard when a foot comes down.</summary>
    /// <param name="volume">Of a walk; faster steps are louder.</param>
    /// <returns>Where it came down.</returns>
    public Vector3? HearSteps(float volume)
    {
        if (Legs.Speed <= 0.6f || Puppet.FootPlant() is not (> 0 and var foot)) return null;
        var runs = Legs.Speed > 4.5f;
        var at = Puppet.FootPosition(left: foot == 1);
        LocomotionDriver.StepSound(at, runs ? 1.5f * volume : volume, runs);
        return at;
    }

    public static Transform Pivot(string name, Transform parent, Vector3 at)
    {
        var made = new SceneObject(name, parent).Transform;
        made.SetLocalPose(at, Quaternion.Identity);
        return made;
    }

    private LocomotionDriver Driver(ulong seed) =>
        new(Puppet, _owner, LocomotionDriver.Hash(seed), _figure.Heaviness, _figure.Style, _figure.Manner) { ReloadClipWeight = 0.2f };
}
