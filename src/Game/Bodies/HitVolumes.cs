namespace Quellor;

/// <summary>
/// The volumes that shots hit on a human: head, chest and limbs. They hang on the bones, so what is hit is what is seen.
/// </summary>
public sealed partial class HitVolumes
{
    private const float ChestWidth = 0.48f, ChestDepth = 0.3f, ChestBottom = 0.02f;
    private const float HeadRadius = 0.14f;

    /// <summary>Middle of the head, seen from its bone.</summary>
    private static readonly Vector3 HeadCentre = new(0f, 0.105f, 0.005f);

    /// <summary>A hit on a leg is worth less.</summary>
    private const float LegWorth = 0.75f;

    /// <summary>How far hands and heels reach beyond wrist and ankle.</summary>
    private const float HandReach = 0.09f, HeelReach = 0.05f;

    private static readonly Limb[] Limbs =
    [
        //   name            from                         to                           radius reach      worth
        new("UpperArmHitL", HumanBone.LeftUpperArm,  HumanBone.LeftLowerArm,  0.08f, 0f,        1f),
        new("UpperArmHitR", HumanBone.RightUpperArm, HumanBone.RightLowerArm, 0.08f, 0f,        1f),
        new("ForearmHitL",  HumanBone.LeftLowerArm,  HumanBone.LeftHand,      0.06f, HandReach, 1f),
        new("ForearmHitR",  HumanBone.RightLowerArm, HumanBone.RightHand,     0.06f, HandReach, 1f),
        new("ThighHitL",    HumanBone.LeftUpperLeg,  HumanBone.LeftLowerLeg,  0.10f, 0f,        LegWorth),
        new("ThighHitR",    HumanBone.RightUpperLeg, HumanBone.RightLowerLeg, 0.10f, 0f,        LegWorth),
        new("ShinHitL",     HumanBone.LeftLowerLeg,  HumanBone.LeftFoot,      0.08f, HeelReach, LegWorth),
        new("ShinHitR",     HumanBone.RightLowerLeg, HumanBone.RightFoot,     0.08f, HeelReach, LegWorth),
        // Between chest and legs, and between chest and head, no shot goes through.
        new("PelvisHit",    HumanBone.Hips,          HumanBone.Spine,         0.12f, 0f,        1f),
        new("NeckHit",      HumanBone.Neck,          HumanBone.Head,          0.06f, 0f,        1f),
    ];

    private const int FirstForearm = 2, FirstLeg = 4;

    private readonly SphereCollider _head;

    /// <summary>Arms, then legs, then what is left.</summary>
    private readonly CapsuleCollider[] _limbs = new CapsuleCollider[Limbs.Length];

    /// <summary>The room in which the legs move.</summary>
    private readonly Transform _legRoom;

    private readonly record struct Limb(string Name, HumanBone From, HumanBone To, float Radius, float Reach, float Worth);

    /// <summary>How padding makes somebody thicker.</summary>
    /// <param name="Limbs">Factor on their radius.</param>
    /// <param name="Trunk">Factor on the chest's width and depth.</param>
    /// <param name="Head">Factor on its radius.</param>
    public readonly record struct Padding(float Limbs, float Trunk, float Head)
    {
        public static readonly Padding None = new(1f, 1f, 1f);
    }

    public HitVolumes(ArmedBody body, Health? owner, int layer, in Padding padding)
    {
        var (puppet, turn) = (body.Puppet, body.Root.Rotation);
        var (neck, trunk) = (NeckHeight(body), padding.Trunk);
        var chest = Add<BoxCollider>("ChestHit", body.Chest, body.Torso.TransformPoint(new Vector3(0f, (neck + ChestBottom) * 0.5f, 0f)), turn, new(owner, layer), box =>
            box.Size = new Vector3(ChestWidth * trunk, neck - ChestBottom, ChestDepth * trunk));
        var (head, radius) = (puppet.Bone(HumanBone.Head)!, HeadRadius * padding.Head);
        _head = Add<SphereCollider>("HeadHit", head, head.TransformPoint(HeadCentre with { Y = HeadCentre.Y + 0.6f * (radius - HeadRadius) }), turn, new(owner, layer, IsHead: true), ball => ball.Radius = radius);
        for (var i = 0; i < Limbs.Length; i++) _limbs[i] = AddLimb(Limbs[i], puppet, owner, layer, padding.Limbs);
        _legRoom = ArmedBody.Pivot("LegRoom", body.Hips, new(0f, -0.45f, 0f));
        All = [chest, _head, .. _limbs];
    }

    public Collider[] All { get; }

    /// <summary>Whoever aims lying down has both forearms before his face: who shoots there means the face.</summary>
    public void HoldArmsBeforeFace(bool held)
    {
        foreach (var forearm in _limbs.AsSpan(FirstForearm, FirstLeg - FirstForearm))
            if (forearm.Exists()) forearm.Enabled = !held;
    }

    /// <summary>Where the neck begins, as the upright torso sees it: above, nothing may be in the way of a headshot.</summary>
    public static float NeckHeight(ArmedBody body) => body.Torso.InverseTransformPoint(body.Puppet.Bone(HumanBone.Neck)!.Position).Y + 0.03f;

    /// <summary>What a shot at a volume means.</summary>
    /// <param name="Owner">Who is hurt.</param>
    /// <param name="Worth">Factor on the damage.</param>
    public readonly record struct Target(Health? Owner, int Layer, float Worth = 1f, bool IsHead = false);

    /// <summary>Hangs a volume on whatever moves.</summary>
    /// <param name="at">In the world, as the turn.</param>
    public static T Add<T>(string name, Transform parent, Vector3 at, Quaternion turn, Target target, Action<T> shape) where T : Collider, new()
    {
        var holder = new SceneObject(name, parent) { Layer = target.Layer };
        holder.Transform.SetPose(at, turn);
        holder.Add<Hitbox>(box => (box.owner, box.multiplier, box.isHead) = (target.Owner, target.Worth, target.IsHead));
        return holder.Add(shape);
    }

    private static CapsuleCollider AddLimb(in Limb limb, HumanoidPuppet puppet, Health? owner, int layer, float girth)
    {
        Transform from = puppet.Bone(limb.From)!, to = puppet.Bone(limb.To)!;
        var way = to.Position - from.Position;
        var size = from.Scale.Y;
        var length = way.Length() / size + limb.Reach;
        var radius = limb.Radius * girth;
        var made = Add<CapsuleCollider>(limb.Name, from, from.Position + way.Direction() * (length * size * 0.5f), Look.FromTo(Vector3.UnitY, way), new(owner, layer, limb.Worth), capsule =>
            (capsule.Radius, capsule.Height) = (radius, length + 2f * radius));
        // Whoever squeezes past somebody isn't stopped by his elbow.
        made.LetsWalkersThrough = true;
        return made;
    }
}
