/*
 * Builds a person of seventeen bones above a floor, turns it into a ragdoll with
 * HumanRagdoll.Build and steps the loop until it should lie still. Fall checks that the bones stay
 * together and that all parts sleep, and returns the final bone positions. The test runs it twice,
 * with Loop.Begin in between, and wants equal results.
 */
namespace Quellor.Engine.Tests;

public sealed class RagdollTests : EngineTest
{
    /// <summary>
    /// Parents must stand before their children, because Fall looks up the parent's transform while
    /// it makes the child. Positions are relative to the person.
    /// </summary>
    private static readonly (HumanBone Bone, HumanBone? Parent, Vector3 At)[] Person =
    [
        (HumanBone.Hips, null, new(0f, 0.95f, 0f)),
        (HumanBone.Spine, HumanBone.Hips, new(0f, 1.05f, 0f)),
        (HumanBone.Chest, HumanBone.Spine, new(0f, 1.2f, 0f)),
        (HumanBone.Neck, HumanBone.Chest, new(0f, 1.48f, 0f)),
        (HumanBone.Head, HumanBone.Neck, new(0f, 1.58f, 0f)),
        (HumanBone.LeftUpperArm, HumanBone.Chest, new(-0.18f, 1.44f, 0f)),
        (HumanBone.LeftLowerArm, HumanBone.LeftUpperArm, new(-0.36f, 1.22f, 0f)),
        (HumanBone.LeftHand, HumanBone.LeftLowerArm, new(-0.52f, 1.02f, 0.04f)),
        (HumanBone.RightUpperArm, HumanBone.Chest, new(0.18f, 1.44f, 0f)),
        (HumanBone.RightLowerArm, HumanBone.RightUpperArm, new(0.36f, 1.22f, 0f)),
        (HumanBone.RightHand, HumanBone.RightLowerArm, new(0.52f, 1.02f, 0.04f)),
        (HumanBone.LeftUpperLeg, HumanBone.Hips, new(-0.09f, 0.91f, 0f)),
        (HumanBone.LeftLowerLeg, HumanBone.LeftUpperLeg, new(-0.1f, 0.49f, 0.02f)),
        (HumanBone.LeftFoot, HumanBone.LeftLowerLeg, new(-0.1f, 0.07f, -0.02f)),
        (HumanBone.RightUpperLeg, HumanBone.Hips, new(0.09f, 0.91f, 0f)),
        (HumanBone.RightLowerLeg, HumanBone.RightUpperLeg, new(0.1f, 0.49f, 0.02f)),
        (HumanBone.RightFoot, HumanBone.RightLowerLeg, new(0.1f, 0.07f, -0.02f)),
    ];

    [Fact]
    public void A_person_falls_holds_together_and_lies_still_the_same_way_every_time()
    {
        var first = Fall();
        Loop.Begin();
        Assert.Equal(first, Fall());
    }

    private static List<Vector3> Fall()
    {
        var floor = new SceneObject("Floor");
        floor.Transform.Position = new Vector3(0f, -0.5f, 0f);
        // One unit thick and centred at -0.5, so its top lies at height 0.
        floor.Add<BoxCollider>(box => box.Size = new Vector3(20f, 1f, 20f));
        var person = new SceneObject("Person");
        person.Transform.SetPose(new Vector3(1f, 0.5f, 2f), Look.Yaw(30f));
        var bones = new Dictionary<HumanBone, Transform>();
        foreach (var (bone, parent, at) in Person)
        {
            bones[bone] = new SceneObject(bone.ToString(), parent is { } above ? bones[above] : person.Transform).Transform;
            bones[bone].Position = person.Transform.TransformPoint(at);
        }

        // Measured before the ragdoll is built, as the standard for every later step.
        var lengths = Lengths();
        var ragdoll = HumanRagdoll.Build(bone => bones.GetValueOrDefault(bone), person.Transform, 12, new Vector3(0f, 0f, 20f))!;
        Assert.Equal(8f, ragdoll[RagdollPart.Head]!.Velocity.Length(), 0.01f);
        var worst = 0f;
        // 400 steps of 0.02 make eight simulated seconds.
        for (var i = 0; i < 400; i++)
        {
            Loop.Step(0.02f);
            ragdoll.PoseHead();
            // Keeps the largest deviation of any step, so a joint that tears and closes again is
            // noticed too.
            foreach (var (now, before) in Lengths().Zip(lengths)) worst = Math.Max(worst, Math.Abs(now - before));
        }

        Assert.InRange(worst, 0f, 0.08f);
        // The head starts at 0.5 + 1.58 = 2.08, so it must have fallen, but not through the floor.
        Assert.InRange(bones[HumanBone.Head].Position.Y, 0.02f, 0.5f);
        for (var part = 0; part < HumanRagdoll.PartCount; part++) Assert.True(ragdoll[(RagdollPart)part]!.Asleep);
        return [.. bones.Values.Select(bone => bone.Position)];

        // The hips have no parent, which leaves sixteen distances, in the order of the table, so
        // that Zip pairs the same bones.
        List<float> Lengths() => [.. Person.Where(row => row.Parent is not null).Select(row => Vector3.Distance(bones[row.Bone].Position, bones[row.Parent!.Value].Position))];
    }
}
