namespace Quellor;

// The volumes that shots hit. They hang on the bones, so what is hit is what is seen.
public sealed partial class SoldierBody
{
    /// <summary>Middle of the head, seen from its bone.</summary>
    private static readonly Vector3 HeadCentre = new(0f, 0.105f, 0.005f);

    private const float HeadRadius = 0.14f, HeavyHeadRadius = 0.18f;

    /// <summary>A hit on a leg is worth less.</summary>
    private const float LegWorth = 0.75f;

    /// <summary>Padding makes the limbs of a heavy this much thicker.</summary>
    private const float PaddedLimbs = 1.25f;

    /// <summary>How far hands and heels reach beyond wrist and ankle.</summary>
    private const float HandReach = 0.09f, HeelReach = 0.05f;

    /// <summary>The room in which the legs move; near misses of a moving leg are tested against it.</summary>
    private static readonly Vector3 LegRoom = new(0.21f, 0.45f, 0.12f);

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
    ];

    private const int FirstLeg = 4;

    /// <summary>Arms, then legs.</summary>
    private readonly CapsuleCollider?[] _limbHits = new CapsuleCollider?[Limbs.Length];

    /// <summary>Of all volumes, the first so many are those of somebody who is up.</summary>
    private int _uprightHits;

    private SphereCollider? _hitHead;
    private Transform? _legRoom;

    private readonly record struct Limb(string Name, HumanBone From, HumanBone To, float Radius, float Reach, float Worth);

    private void ResetHitZones()
    {
        Array.Clear(_limbHits);
        (_uprightHits, _hitHead, _legRoom) = (0, null, null);
        ResetProne();
    }

    /// <summary>Only bodies that can be hurt have them.</summary>
    private void BuildHitZones(EnemyArchetype type)
    {
        if (!Health.Exists() || _puppet!.Bone(HumanBone.Head) is not { } head) return;
        var chest = ChestBone!;
        var top = ChestTop;
        const float bottom = 0.02f;
        AddHitVolume<BoxCollider>("ChestHit", chest, _torso!.TransformPoint(new Vector3(0f, (top + bottom) * 0.5f, 0f)), 1f, box =>
            box.Size = new Vector3(_isHeavy ? 0.7f : 0.48f, top - bottom, _isHeavy ? 0.42f : 0.3f));
        _hitHead = AddHitVolume<SphereCollider>("HeadHit", head, head.TransformPoint(_isHeavy ? HeadCentre with { Y = 0.13f } : HeadCentre), 1f, ball => ball.Radius = _isHeavy ? HeavyHeadRadius : HeadRadius, isHead: true);
        for (var i = 0; i < Limbs.Length; i++) _limbHits[i] = AddLimb(Limbs[i], _isHeavy ? PaddedLimbs : 1f);
        _legRoom = Pivot("LegRoom", _hips!, new(0f, -0.45f, 0f));
    }

    /// <summary>Where the neck begins, as the upright torso sees it: above, nothing may be in the way of a headshot.</summary>
    private float ChestTop => _torso!.InverseTransformPoint(_puppet!.Bone(HumanBone.Neck)!.Position).Y + 0.03f;

    /// <summary>What hangs on the chest moves with its bone.</summary>
    private Transform? ChestBone => _puppet?.Bone(HumanBone.UpperChest) ?? _puppet?.Bone(HumanBone.Chest) ?? _torso;

    private CapsuleCollider? AddLimb(in Limb limb, float girth)
    {
        if (_puppet!.Bone(limb.From) is not { } from || _puppet.Bone(limb.To) is not { } to) return null;
        var way = to.Position - from.Position;
        var size = from.Scale.Y;
        var length = way.Length() / size + limb.Reach;
        var radius = limb.Radius * girth;
        var made = AddHitVolume<CapsuleCollider>(limb.Name, from, from.Position + way.Direction() * (length * size * 0.5f), limb.Worth, capsule => (capsule.Radius, capsule.Height) = (radius, length + 2f * radius));
        made.Transform.Rotation = Look.FromTo(Vector3.UnitY, way);
        // Whoever squeezes past a soldier isn't stopped by his elbow.
        made.LetsWalkersThrough = true;
        return made;
    }
}
