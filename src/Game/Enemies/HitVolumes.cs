/*
 * Hangs capsules on a skeleton's bones so that a shot can tell which part it hit. Add walks the
 * Parts table and makes a child object for each entry, with a collider for the shape and a Hitbox
 * for the owner, the multiplier and the head flag. Remove finds them by their Hitbox, not by name.
 * Add doesn't look for volumes already there, so call Remove before adding again.
 */
namespace Quellor;

/// <summary>The volumes that shots hit on a human: one a part, posed with the bones.</summary>
public static class HitVolumes
{
    private const string Prefix = "Hit_";

    /// <summary>A capsule from a bone towards the next.</summary>
    private readonly record struct Part(HumanBone From, HumanBone To, float Radius, float Beyond, float Multiplier, bool Head = false);

    private static readonly Part[] Parts =
    [
        //   from                         to                           radius beyond worth
        new(HumanBone.Head,          HumanBone.Head,          0.13f, 0.10f, 1f, Head: true),
        new(HumanBone.Hips,          HumanBone.Neck,          0.19f, 0f,    1f),
        new(HumanBone.LeftUpperArm,  HumanBone.LeftLowerArm,  0.07f, 0f,    0.8f),
        new(HumanBone.RightUpperArm, HumanBone.RightLowerArm, 0.07f, 0f,    0.8f),
        new(HumanBone.LeftLowerArm,  HumanBone.LeftHand,      0.06f, 0.06f, 0.8f),
        new(HumanBone.RightLowerArm, HumanBone.RightHand,     0.06f, 0.06f, 0.8f),
        new(HumanBone.LeftUpperLeg,  HumanBone.LeftLowerLeg,  0.1f,  0f,    0.75f),
        new(HumanBone.RightUpperLeg, HumanBone.RightLowerLeg, 0.1f,  0f,    0.75f),
        new(HumanBone.LeftLowerLeg,  HumanBone.LeftFoot,      0.08f, 0.06f, 0.75f),
        new(HumanBone.RightLowerLeg, HumanBone.RightFoot,     0.08f, 0.06f, 0.75f),
    ];

    public static void Add(Skeleton body, Health owner, int layer = GameLayers.Enemy)
    {
        foreach (var part in Parts)
        {
            // A skeleton that lacks either bone goes without that part.
            if (body.Bone(part.From) is not { } from || body.Bone(part.To) is not { } to) continue;
            var holder = new SceneObject(Prefix + part.From, from) { Layer = layer };
            // The head starts and ends at one bone, which would give no length, so it points 0.10
            // straight up instead.
            var way = part.Head ? Vector3.UnitY * part.Beyond : to.Position - from.Position;
            var length = way.Length();
            holder.Transform.SetPose(from.Position + way * 0.5f, Look.FromTo(Vector3.UnitY, way));
            holder.Add<CapsuleCollider>(volume =>
            {
                volume.Radius = part.Radius;
                // The centre stays midway, so Beyond adds half at each end: a forearm of 0.25 gets
                // 0.25 + 0.12 + 0.06 = 0.43.
                volume.Height = length + 2f * part.Radius + part.Beyond;
            });
            holder.Add<Hitbox>(box =>
            {
                box.owner = owner;
                box.multiplier = part.Multiplier;
                box.isHead = part.Head;
            });
        }
    }

    public static void Remove(Skeleton body)
    {
        foreach (var box in All(body)) box.Object.DestroyNow();
    }

    private static List<Hitbox> All(Skeleton body)
    {
        var found = new List<Hitbox>();
        // Inactive ones count too, or Remove would leave them behind.
        body.Object.GetInChildren(found, includeInactive: true);
        return found;
    }
}
