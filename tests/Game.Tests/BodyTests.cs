/*
 * Measures the soldiers' bodies and animations without a match: feet on the ground, changes of
 * state, the smoothness of clips, and the size of the models. The constructor registers the
 * content assembly and starts the loop for each test case. The first test then advances the
 * animator by hand, the second lets the loop drive it, and the last two read clips and meshes
 * directly.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

public sealed class BodyTests
{
    public BodyTests()
    {
        // Comes before Loop.Begin, so that the content's load hooks are known when the loop
        // starts.
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
    }

    private static readonly int Forward = Animator.Hash("VelZ"), Sideways = Animator.Hash("VelX");

    [Theory]
    [InlineData(0.8f, 0f)]
    [InlineData(1.5f, 0f)]
    [InlineData(2.6f, 0f)]
    [InlineData(3.6f, 0f)]
    [InlineData(4.6f, 0f)]
    [InlineData(1.5f, 90f)]
    [InlineData(1.5f, 180f)]
    public void Feet_stay_where_they_stand_at_every_speed(float speed, float way)
    {
        var body = Templates.Find("Body_Soldier_01")!.Spawn();
        var animator = body.Get<Animator>()!;
        var config = LocomotionConfig.I!;
        animator.Controller = config.Controller;
        // The test advances the animator itself, in the same loop as it moves the body. Were the
        // two out of step, the measured slide would be wrong.
        animator.ByHand = true;
        var direction = Look.Yaw(way).Forward();
        var input = direction * config.StandInput.At(speed);
        animator.Set(Sideways, input.X);
        animator.Set(Forward, input.Z);
        const float delta = 1f / 60f;
        var slid = new List<float>();
        foreach (var bone in (HumanBone[])[HumanBone.LeftFoot, HumanBone.RightFoot])
        {
            // A point on the sole, given relative to the foot bone: down by the height of the
            // ankle and forward to the ball.
            var ball = new Vector3(0f, -HumanLayout.Ankle, HumanLayout.Ball);
            var before = Vector3.Zero;
            for (var i = 0; i < 180; i++)
            {
                body.Transform.Position += direction * (speed * delta);
                animator.Advance(delta);
                var at = animator.Skeleton!.Bone(bone)!.TransformPoint(ball);
                // A foot counts as standing when its ball is below 8 mm in this frame and the last
                // one. The first 31 frames are left out, which gives the gait half a second to
                // settle and keeps the zero start of before out of the result.
                if (i > 30 && at.Y < 0.008f && before.Y < 0.008f) slid.Add((at - before).Flat().Length() / delta);
                before = at;
            }
        }

        // Without a single contact there would be no average to judge, so this fails first and
        // more clearly.
        Assert.NotEmpty(slid);
        // At 1.5 m/s, for instance, the feet may slide at less than 0.18 m/s on average.
        Assert.True(slid.Average() < 0.12f * speed, $"feet slide at {slid.Average():0.00} m/s while the body goes at {speed} m/s");
    }

    [Fact]
    public void A_soldier_goes_down_gets_hit_jumps_and_comes_back_to_his_feet_by_himself()
    {
        var body = Templates.Find("Body_Soldier_01")!.Spawn().Get<Animator>()!;
        body.Controller = LocomotionConfig.I!.Controller;
        float Eyes() => body.Skeleton!.Bone(HumanBone.Head)!.Position.Y;
        bool In(string state, int layer = 0) => body.State(layer) == Animator.Hash(state);

        body.Set(Animator.Hash("Prone"), true);
        Loop.StepFor(1f);
        Assert.True(In("Prone") && Eyes() < 0.5f);
        body.Set(Animator.Hash("Prone"), false);
        Loop.StepFor(1.5f);
        Assert.True(In("Stand") && Eyes() > 1.45f);

        body.SetLayerWeight(LocomotionConfig.HitLayer, 1f);
        body.CrossFade(Animator.Hash("HitFront"), 0.04f, LocomotionConfig.HitLayer);
        // Taken before the next step, so it is still the chest's pose from before the hit.
        var before = body.Skeleton!.Bone(HumanBone.UpperChest)!.Rotation;
        Loop.StepFor(0.12f);
        Assert.True(Look.Angle(before, body.Skeleton.Bone(HumanBone.UpperChest)!.Rotation) > 10f);
        Loop.StepFor(1f);
        Assert.True(In("Empty", LocomotionConfig.HitLayer));

        body.CrossFade(Animator.Hash("JumpUp"), 0.08f, 0, 0.3f);
        // Nothing asks for JumpLoop: the take-off has to run into it by itself, while the landing
        // below is started by a call.
        Loop.StepFor(0.6f);
        Assert.True(In("JumpLoop"));
        body.CrossFade(Animator.Hash("JumpDown"), 0.08f);
        Loop.StepFor(1f);
        Assert.True(In("Stand") && !body.InTransition());
    }

    [Fact]
    public void Every_clip_runs_on_without_a_jump_and_keeps_out_of_the_ground()
    {
        Pose pose = new(HumanLayout.Human), next = new(HumanLayout.Human);
        var faults = new List<string>();
        foreach (var clip in ClipBook.All.Select(movement => movement.Clip))
        {
            if (ClipMeter.Measure(clip) is { Sunk: > 0.05f } sunk) faults.Add($"{clip.Name}: {sunk}");
            var (fastest, where) = (0f, "");
            const float step = 1f / 60f;
            for (var time = 0f; time < clip.Length; time += step)
            {
                clip.Show(time, pose);
                // A looping clip is compared across its seam: in one of 1 second, the step from
                // 0.99 leads to about 0.007. Other clips stop at their end, so their last step may
                // be shorter.
                clip.Show(clip.Loop ? Maths.Repeat(time + step, clip.Length) : Math.Min(time + step, clip.Length), next);
                for (var bone = 0; bone < pose.Rotations.Length; bone++)
                {
                    var angle = Look.Angle(pose.Rotations[bone], next.Rotations[bone]);
                    if (angle > fastest) (fastest, where) = (angle, $"{pose.Layout.Bones[bone].Name} turns {angle:0} degrees at {time:0.00} s");
                }
            }

            // More than 50 degrees within a sixtieth of a second counts as a jump. Faults are
            // gathered, so one failure lists the clips concerned together.
            if (fastest > 50f) faults.Add($"{clip.Name}: {where}");
        }

        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [Fact]
    public void People_are_drawn_with_few_vertices_and_stand_1_80_tall()
    {
        foreach (var name in BodyModels.Names)
        {
            var parts = new List<SkinnedRenderer>();
            Templates.Find(name)!.Spawn(Vector3.Zero, Quaternion.Identity).GetInChildren(parts);
            Assert.InRange(parts.Sum(static part => part.Mesh!.Positions.Length), 300, 4700);
            // Where the helmet is a part of the body, it reaches higher than the head.
            Assert.Equal(1.8f, parts[0].Mesh!.Bounds.Size.Y, parts.Count > 1 ? 0.01f : 0.15f);
        }
    }
}
