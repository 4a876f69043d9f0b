/*
 * Gives the bones their colliders and rigid bodies. Build runs BuildTrunk and then BuildLimbs, and
 * both must be done before TieTogether, which looks the bodies up by part. Sizes and places are
 * worked out in world space, with fixed lengths multiplied by Scale, and the Add helpers turn them
 * into each bone's local space. Keep gathers the colliders in _colliders, where Start later makes
 * them ignore one another.
 */
namespace Quellor.Engine;

// The bodies and their shapes, sized by the distances between the bones. Lengths are for a person of size 1.
public sealed partial class HumanRagdoll
{
    /// <summary>
    /// Read by position with (int)part, so the rows must stay in the order of RagdollPart; the Part
    /// column isn't looked at. The masses add up to 67.4 kg, which is what a mass scale of 1 stands
    /// for.
    /// </summary>
    private static readonly (RagdollPart Part, float Kilograms, float SpinDrag, bool Continuous)[] Weights =
    [
        (RagdollPart.Pelvis,        13.0f, 2f, true),
        (RagdollPart.Chest,         16.0f, 2f, true),
        (RagdollPart.Head,           5.0f, 6f, true),
        (RagdollPart.LeftUpperArm,   2.5f, 3f, false),
        (RagdollPart.LeftLowerArm,   1.7f, 3f, false),
        (RagdollPart.RightUpperArm,  2.5f, 3f, false),
        (RagdollPart.RightLowerArm,  1.7f, 3f, false),
        (RagdollPart.LeftUpperLeg,   8.0f, 3f, false),
        (RagdollPart.LeftLowerLeg,   4.5f, 3f, false),
        (RagdollPart.RightUpperLeg,  8.0f, 3f, false),
        (RagdollPart.RightLowerLeg,  4.5f, 3f, false),
    ];

    /// <summary>Each limb reaches from its bone to the next one, and a little beyond.</summary>
    private static readonly (RagdollPart Part, HumanBone Bone, HumanBone Next, float Radius, float Beyond)[] Limbs =
    [
        (RagdollPart.LeftUpperArm,  HumanBone.LeftUpperArm,  HumanBone.LeftLowerArm,  0.055f, 0.00f),
        (RagdollPart.LeftLowerArm,  HumanBone.LeftLowerArm,  HumanBone.LeftHand,      0.045f, 0.09f),
        (RagdollPart.RightUpperArm, HumanBone.RightUpperArm, HumanBone.RightLowerArm, 0.055f, 0.00f),
        (RagdollPart.RightLowerArm, HumanBone.RightLowerArm, HumanBone.RightHand,     0.045f, 0.09f),
        (RagdollPart.LeftUpperLeg,  HumanBone.LeftUpperLeg,  HumanBone.LeftLowerLeg,  0.085f, 0.00f),
        (RagdollPart.LeftLowerLeg,  HumanBone.LeftLowerLeg,  HumanBone.LeftFoot,      0.060f, 0.02f),
        (RagdollPart.RightUpperLeg, HumanBone.RightUpperLeg, HumanBone.RightLowerLeg, 0.085f, 0.00f),
        (RagdollPart.RightLowerLeg, HumanBone.RightLowerLeg, HumanBone.RightFoot,     0.060f, 0.02f),
    ];

    private void BuildTrunk(Transform hips, Transform chest, Transform head)
    {
        var neck = _bone(HumanBone.Neck);
        var waist = (_bone(HumanBone.Spine) ?? chest).Position;
        var top = (neck ?? head).Position;

        // The pelvis box starts below the hip bone and reaches up to the waist. With Scale 1 and
        // the waist 0.12 above the hips it is 0.22 high; the lower limit of 0.14 holds when the
        // waist is close to the hips or below them.
        var seat = hips.Position - Up * (0.1f * Scale);
        var height = Math.Max(0.14f * Scale, Vector3.Dot(Up, waist - seat));
        var width = Between(HumanBone.LeftUpperLeg, HumanBone.RightUpperLeg) is { } hipWidth ? hipWidth + 0.16f * Scale : 0.34f * Scale;
        AddBox(hips, seat + Up * (height * 0.5f), (Right, width), (Up, height), (Forward, 0.22f * Scale));
        AddBody(hips, RagdollPart.Pelvis);

        // The chest box follows the line from waist to neck, so a bent person gets a tilted one.
        // When both points coincide there is no line, and the person's own Up stands in.
        var up = Vector3.Distance(waist, top) > 0.001f ? Vector3.Normalize(top - waist) : Up;
        var across = Right.OnPlane(up);
        var right = across.Length() < 0.001f ? Right : Vector3.Normalize(across);
        var forward = Vector3.Cross(right, up);
        // Shoulders 0.36 apart give a width of 0.324; narrow ones are raised to 0.3, and missing
        // arm bones give 0.38, each times Scale.
        width = Between(HumanBone.LeftUpperArm, HumanBone.RightUpperArm) is { } shoulders ? Math.Max(0.3f * Scale, 0.9f * shoulders) : 0.38f * Scale;
        height = Math.Max(0.22f * Scale, Vector3.Distance(top, waist) + 0.04f * Scale);
        AddBox(chest, (waist + top) * 0.5f + forward * (0.01f * Scale), (right, width), (up, height), (forward, 0.24f * Scale));
        AddBody(chest, RagdollPart.Chest);

        var nod = neck is null ? up : (head.Position - neck.Position).Direction();
        // Ball and body go on the neck if there is one, so neck and head turn as one body and
        // PoseHead bends the head bone afterwards.
        AddBall(neck ?? head, head.Position + nod * (0.085f * Scale) + Forward * (0.02f * Scale), 0.115f * Scale);
        // Or a light head would whip about.
        AddBody(neck ?? head, RagdollPart.Head).Inertia = 2f;
    }

    private void BuildLimbs()
    {
        foreach (var (part, bone, next, radius, beyond) in Limbs)
        {
            // A limb without both bones gets neither collider nor body. Its part stays null, and
            // Tie skips it.
            if (_bone(bone) is not { } from || _bone(next) is not { } to) continue;
            AddCapsule(from, to.Position, radius * Scale, beyond * Scale);
            if (next is HumanBone.LeftFoot or HumanBone.RightFoot)
            {
                // The foot has no body of its own. Its box sits on the foot bone, a little ahead
                // of the ankle and below it.
                var sole = to.Position + Forward * (0.05f * Scale) - Up * (0.035f * Scale);
                AddBox(to, sole, (Right, 0.1f * Scale), (Up, 0.08f * Scale), (Forward, 0.25f * Scale));
            }

            AddBody(from, part);
        }
    }

    private RigidBody AddBody(Transform bone, RagdollPart part)
    {
        var row = Weights[(int)part];
        bone.Object.Layer = _layer;
        return _bodies[(int)part] = bone.Object.Add<RigidBody>(body =>
        {
            // The factor is held at 0.2 or more, so the pelvis never weighs less than 2.6 kg.
            body.Mass = row.Kilograms * Math.Max(_massScale, 0.2f);
            SetDrag(body, part);
            body.Continuous = row.Continuous;
            body.Friction = 0.8f;
        });
    }

    /// <summary>
    /// Used when a body is made and again when Calm changes, so both give the same values. For the
    /// pelvis, Calm 0 gives 0.08 and 2, Calm 3 gives 6.08 and 23.
    /// </summary>
    private void SetDrag(RigidBody body, RagdollPart part)
    {
        body.Drag = 0.08f + 2f * Calm;
        body.SpinDrag = Weights[(int)part].SpinDrag + 7f * Calm;
    }

    /// <summary>A box in the bone's own axes that is as long along each given one.</summary>
    private void AddBox(Transform bone, Vector3 center, params ReadOnlySpan<(Vector3 Axis, float Length)> sides)
    {
        var scale = MeanScale(bone);
        var size = Vector3.Zero;
        foreach (var (axis, length) in sides)
        {
            // Each world axis goes to the bone axis nearest to it, since the box can't be turned
            // against its bone. If two sides fall on one axis, the longer wins.
            var along = Dominant(bone.InverseTransformDirection(axis));
            size[along] = Math.Max(size[along], length / scale);
        }

        var least = float.MaxValue;
        for (var i = 0; i < 3; i++)
            if (size[i] > 0f) least = Math.Min(least, size[i]);
        // An axis that no side fell on takes the smallest size found, so the box is never flat.
        // Sizes of 0.34 and 0.3 on two axes give 0.3 on the third.
        for (var i = 0; i < 3; i++)
            if (size[i] == 0f) size[i] = least;
        Keep(bone, bone.Object.Add<BoxCollider>(box => (box.Center, box.Size) = (bone.InverseTransformPoint(center), size)));
    }

    private void AddBall(Transform bone, Vector3 center, float radius) => Keep(bone, bone.Object.Add<SphereCollider>(
        ball => (ball.Center, ball.Radius) = (bone.InverseTransformPoint(center), radius / MeanScale(bone))));

    private void AddCapsule(Transform bone, Vector3 to, float radius, float beyond)
    {
        var scale = MeanScale(bone);
        var end = bone.InverseTransformPoint(to);
        // With both bones at one point there is no direction, so a short stub along the bone's Y
        // takes its place; it also keeps the division by length below valid.
        if (end.Length() < 1e-5f) end = new Vector3(0f, 0.1f / scale, 0f);
        var length = end.Length();
        Keep(bone, bone.Object.Add<CapsuleCollider>(capsule =>
        {
            capsule.Axis = (CapsuleAxis)Dominant(end);
            // Centred on the stretch from the bone to the end plus the part beyond. A forearm of
            // 0.25 with 0.09 beyond and radius 0.045, at bone scale 1, has its centre at 0.17 and
            // a height of 0.385.
            capsule.Center = end / length * ((beyond / scale + length) * 0.5f);
            capsule.Radius = radius / scale;
            capsule.Height = beyond / scale + length + radius / scale;
        }));
    }

    private void Keep(Transform bone, Collider collider)
    {
        // Needed besides AddBody, because the foot boxes sit on objects that get no body.
        bone.Object.Layer = _layer;
        _colliders.Add(collider);
    }

    /// <summary>
    /// Null when either bone is missing; the callers then use a fixed width.
    /// </summary>
    private float? Between(HumanBone one, HumanBone other) =>
        _bone(one) is { } a && _bone(other) is { } b ? Vector3.Distance(a.Position, b.Position) : null;

    /// <summary>
    /// World lengths are divided by this to become local ones. The lower limit keeps that division
    /// finite for a bone scaled to nothing.
    /// </summary>
    private static float MeanScale(Transform bone)
    {
        var scale = bone.Scale;
        return Math.Max((scale.X + scale.Y + scale.Z) / 3f, 0.0001f);
    }

    /// <summary>The axis, 0 to 2, along which a direction points most.</summary>
    private static int Dominant(Vector3 direction)
    {
        var size = Vector3.Abs(direction);
        // The sign doesn't matter: (0.5, -0.8, 0.1) gives 1. On a tie X goes before Y and Y before
        // Z, and a zero vector gives 0.
        if (size.X >= size.Z && size.X >= size.Y) return 0;
        return size.Z <= size.Y ? 1 : 2;
    }
}
