namespace Quellor.Engine;

/// <summary>The bodies of a <see cref="HumanRagdoll"/>.</summary>
public enum RagdollPart
{
    Pelvis, Chest, Head,
    LeftUpperArm, LeftLowerArm, RightUpperArm, RightLowerArm,
    LeftUpperLeg, LeftLowerLeg, RightUpperLeg, RightLowerLeg,
}

/// <summary>
/// Eleven rigid bodies on the bones of a human skeleton, tied together so that it falls and folds like a person.
/// It takes over the pose that the bones have when it is built; whatever animated them must stop then.
/// </summary>
public sealed partial class HumanRagdoll
{
    public const int PartCount = (int)RagdollPart.RightLowerLeg + 1;

    private const float FastestStart = 8f;

    private readonly Func<HumanBone, Transform?> _bone;
    private readonly RigidBody?[] _bodies = new RigidBody?[PartCount];
    private readonly List<Collider> _colliders = [];
    private readonly int _layer;
    private readonly float _massScale;

    private HumanRagdoll(Func<HumanBone, Transform?> bone, Transform space, int layer, float massScale)
    {
        _bone = bone;
        _layer = layer;
        _massScale = massScale;
        (Right, Up, Forward) = (space.Right, space.Up, space.Forward);
        Scale = Math.Max(space.Scale.Y, 0.1f);
        LeftKnee = RightKnee = Right;
    }

    /// <summary>The person's own axes in the world when it was built.</summary>
    public Vector3 Right { get; }

    public Vector3 Up { get; }

    public Vector3 Forward { get; }

    /// <summary>Size of the person, 1 for 1.8 m.</summary>
    public float Scale { get; }

    /// <summary>The axis in the world about which each knee bent when it was built.</summary>
    public Vector3 LeftKnee { get; private set; }

    public Vector3 RightKnee { get; private set; }

    public Items<Collider> Colliders => new(_colliders);

    /// <summary>The body of a part, or null when the skeleton lacks its bones.</summary>
    public RigidBody? this[RagdollPart part] => _bodies[(int)part];

    /// <summary>Turns a posed skeleton into bodies that fall. Null when hips, chest or head are missing.</summary>
    /// <param name="bone">Finds the bones.</param>
    /// <param name="space">Stands and is sized like the person, and faces the same way.</param>
    /// <param name="layer">Where bodies and colliders go.</param>
    /// <param name="velocity">How fast the person was moving.</param>
    /// <param name="massScale">1 for a person of 67 kg.</param>
    public static HumanRagdoll? Build(Func<HumanBone, Transform?> bone, Transform space, int layer, Vector3 velocity = default, float massScale = 1f)
    {
        var hips = bone(HumanBone.Hips);
        var chest = bone(HumanBone.Chest) ?? bone(HumanBone.Spine);
        var head = bone(HumanBone.Head);
        if (hips is null || chest is null || head is null || ReferenceEquals(hips, chest)) return null;

        var ragdoll = new HumanRagdoll(bone, space, layer, massScale);
        ragdoll.BuildTrunk(hips, chest, head);
        ragdoll.BuildLimbs();
        ragdoll.TieTogether(chest);
        ragdoll.Start(velocity);
        return ragdoll;
    }

    /// <summary>Makes it harder to move, so that somebody who only rocks or slips on comes to rest: 0 is free, 1 heavy, 3 like in mud.</summary>
    public int Calm
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            for (var part = 0; part < PartCount; part++)
                if (_bodies[part].Live() is { } body) SetDrag(body, (RagdollPart)part);
        }
    }

    /// <summary>Ends its movement for good. It stays as it lies, and others still bump into it.</summary>
    public void Freeze()
    {
        foreach (var body in _bodies)
        {
            if (!body.Exists()) continue;
            if (body.Object.Get<Joint>() is { } joint) joint.Enabled = false;
            body.Enabled = false;
        }
    }

    private void Start(Vector3 velocity)
    {
        for (var i = 0; i < _colliders.Count; i++)
            for (var j = 0; j < i; j++) Physics.IgnorePair(_colliders[i], _colliders[j]);
        velocity = velocity.Direction() * Math.Min(velocity.Length(), FastestStart);
        foreach (var body in _bodies)
            if (body.Exists()) body.Velocity = velocity;
    }
}
