/*
 * Drops posed soldiers and a stack of crates onto stairs, a platform and a low wall, and takes
 * pictures as they come to rest, are blasted and show their colliders. Build makes the solid world
 * and the loose crates; Play puts in the people through Fall, which poses a skeleton and turns it
 * into a ragdoll. The dice have a fixed seed and are drawn once a person, so the order of the
 * falls is part of the result.
 */
namespace Quellor.Content;

/// <summary>People and crates that fall, over stairs and from ledges: bodies, joints and what they bump into.</summary>
public sealed class Falling : Shot
{
    private readonly Dice _dice = new(4);
    private ColliderView _colliders = null!;

    public override string Name => "falling";

    public override void Build()
    {
        Light.Sun(2.6f, 46f, -35f);
        var eyes = new SceneObject("Eyes") { Tag = "Main" };
        eyes.Transform.Position = new Vector3(-3.4f, 3.4f, -7.2f);
        eyes.Transform.LookAt(new Vector3(0.4f, 0.5f, 1.2f));
        eyes.Add<Camera>().FieldOfView = 50f;

        var stone = Surfaces.Plain("#8f8a80", 0.1f);
        Block(stone, new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        // Blocks grow from the ground: centre and half height both rise by 0.1, so the tops lie at
        // 0.2, 0.4 and so on up to 1.4, level with the platform behind.
        for (var step = 0; step < 7; step++) Block(stone, new Vector3(0.5f, 0.1f + step * 0.1f, 2f + step * 0.3f), new Vector3(4f, 0.2f + step * 0.2f, 0.3f));
        Block(stone, new Vector3(0.5f, 0.7f, 6f), new Vector3(4f, 1.4f, 4f));
        Block(stone, new Vector3(-3.4f, 0.35f, 1.4f), new Vector3(0.3f, 0.7f, 3f));
        var wood = Surfaces.Plain("#a9814f", 0.25f);
        for (var i = 0; i < 6; i++)
        {
            // Crates of 0.6 stand exactly on one another, pushed aside by 0, 0.1 and 0.2 in turn,
            // which makes the stack uneven.
            var crate = Block(wood, new Vector3(3.6f + i % 3 * 0.1f, 0.3f + i * 0.6f, -0.4f), new Vector3(0.6f));
            crate.Add<RigidBody>(body => body.Mass = 12f);
        }

        _colliders = new SceneObject("Colliders").Add<ColliderView>();
        _colliders.Enabled = false;
    }

    public override IEnumerable<string> Play()
    {
        ReadOnlySpan<(string Clip, float At, Vector3 Place, float Yaw)> falls =
        [
            ("run forward", 0.2f, new Vector3(-0.6f, 1.4f, 4.3f), 180f),
            ("run forward", 0.5f, new Vector3(1.4f, 0.8f, 3.1f), 150f),
            ("idle", 0f, new Vector3(-1.4f, 0f, 0f), 40f),
            ("crouch idle", 0f, new Vector3(0.6f, 0f, -0.8f), 200f),
            ("idle aiming", 0f, new Vector3(-3.4f, 0.7f, 1.4f), 90f),
        ];
        // The span is used up before the first yield; the language doesn't let it live across one.
        foreach (var (clip, at, place, yaw) in falls) Fall(clip, at, place, yaw);
        Run(0.02f);
        yield return "start";
        Run(0.45f);
        yield return "half";
        Run(5f);
        yield return "down";
        foreach (var body in Scenes.FindAll<RigidBody>()) body.AddExplosion(7f, new Vector3(1.6f, 0f, -0.6f), 9f, 0.5f);
        Run(0.4f);
        yield return "blast";
        _colliders.Enabled = true;
        Run(0.3f);
        yield return "colliders";
    }

    private void Fall(string clip, float at, Vector3 place, float yaw)
    {
        var person = Templates.Find("Body_Soldier_01")!.Spawn(place, Look.Yaw(yaw));
        // An animator left on could write over the pose taken below.
        person.Get<Animator>()!.Enabled = false;
        var skeleton = person.Get<Skeleton>()!;
        var pose = new Pose(skeleton.Layout);
        ClipBook.Find(clip).Show(at, pose);
        skeleton.Take(pose);
        // Needs the bones already posed, since the bodies are made from where they stand.
        var ragdoll = HumanRagdoll.Build(skeleton.Bone, person.Transform, 12, Look.Yaw(yaw).Forward() * 2.2f)!;
        ragdoll[RagdollPart.Chest].Live()?.AddAt(_dice.OnSphere() * 30f, skeleton.Bone(HumanBone.Neck)!.Position);
    }

    private static SceneObject Block(Material material, Vector3 center, Vector3 size)
    {
        var block = Primitives.Make("Block", Primitives.Cube, material, collider: true);
        block.Transform.Position = center;
        block.Transform.LocalScale = size;
        return block;
    }
}
