using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>How the dead fall, lie and go.</summary>
public sealed class CorpseTests : GameTest
{
    private readonly Dice _dice = new(7);

    [Fact]
    public void Measure()
    {
        Ground();
        var lines = new List<string>();
        for (var round = 0; round < 5; round++)
        {
            var falls = new List<(string Name, Ragdoll Body, Vector3 From, float Rested, float High, float Low, float Fast)>();
            for (var i = 0; i < 8; i++)
            {
                var at = new Vector3(i % 4 * 14f, 0f, i / 4 * 14f);
                var way = Look.Yaw(i * 45f + round * 11f).Forward();
                var clip = (string[])["idle aiming", "run forward", "crouch idle", "walk forward", "idle"];
                var body = Stand(at, clip[round]);
                var ragdoll = Ragdoll.Create(body, new Ragdoll.Setup(body.Transform, clip[round] == "run forward" ? body.Transform.Forward * 3.6f : default))!;
                if (i % 3 == 2) { ragdoll.Buckle(0.5f); ragdoll.Blast(at - way * 2f + Vector3.UnitY * 0.6f, 1f); }
                else
                {
                    ragdoll.Buckle(1f);
                    ragdoll.Hit(at + Vector3.UnitY * (i % 3 == 0 ? 1.3f : 1.65f), way, i % 2 == 0 ? 60f : 120f, i % 3 == 1);
                    if (i % 3 == 1) ragdoll.Crumple(-way, 1f);
                }
                falls.Add(($"{clip[round]} {(i % 3 == 2 ? "blast" : i % 3 == 1 ? "head" : "shot")} {i * 45}", ragdoll, at, 0f, 0f, 9f, 0f));
            }

            var list = new List<HumanBone> { HumanBone.Hips, HumanBone.Head, HumanBone.LeftHand, HumanBone.RightHand, HumanBone.LeftFoot, HumanBone.RightFoot, HumanBone.UpperChest };
            for (var f = 0; f < 600; f++)
            {
                Loop.Step(1f / 60f);
                for (var k = 0; k < falls.Count; k++)
                {
                    var fall = falls[k];
                    var sk = fall.Body.Object.Get<Skeleton>()!;
                    if (!fall.Body.AtRest) fall.Rested = f / 60f;
                    foreach (var b in list)
                    {
                        var p = sk.Bone(b)!.Position.Y;
                        fall.High = Math.Max(fall.High, p);
                        if (f > 60) fall.Low = Math.Min(fall.Low, p);
                    }
                    falls[k] = fall;
                }
            }
            foreach (var fall in falls)
            {
                var hips = fall.Body.Object.Get<Skeleton>()!.Bone(HumanBone.Hips)!.Position;
                lines.Add($"{fall.Name,-28} rest {fall.Rested:0.00} high {fall.High:0.00} low {fall.Low:0.00} away {Vector3.Distance(hips.Flat(), fall.From.Flat()):0.00} hips {hips.Y:0.00} head {fall.Body.Object.Get<Skeleton>()!.Bone(HumanBone.Head)!.Position.Y:0.00} frozen {fall.Body.Frozen}");
                fall.Body.Object.DestroyNow();
            }
        }
        File.WriteAllLines("/tmp/c_falls.txt", lines);
        Assert.Empty(Errors);
    }

    private static void Ground()
    {
        var floor = new SceneObject("Floor");
        floor.Transform.Position = new Vector3(20f, -0.5f, 10f);
        floor.Add<BoxCollider>(box => box.Size = new Vector3(120f, 1f, 120f));
    }

    private static Skeleton Stand(Vector3 at, string clip)
    {
        var person = Templates.Find("Body_Soldier_01")!.Spawn(at);
        person.Get<Animator>()!.Enabled = false;
        var body = person.Get<Skeleton>()!;
        var pose = new Pose(body.Layout);
        ClipBook.Find(clip).Show(0f, pose);
        body.Take(pose);
        return body;
    }
}
