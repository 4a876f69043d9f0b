namespace Quellor.Engine.Tests;

public sealed class AnimationTests : EngineTest
{
    private static readonly BoneLayout Layout = new("Stick",
        new BoneRest("Hips", null, new Vector3(0f, 0.95f, 0f), Quaternion.Identity, HumanBone.Hips),
        new BoneRest("Head", "Hips", new Vector3(0f, 1.6f, 0f), Quaternion.Identity, HumanBone.Head),
        new BoneRest("LeftHand", "Hips", new Vector3(-0.5f, 1.2f, 0f), Quaternion.Identity, HumanBone.LeftHand),
        new BoneRest("RightHand", "Hips", new Vector3(0.5f, 1.2f, 0f), Quaternion.Identity, HumanBone.RightHand));

    private static readonly int Wave = Animator.Hash("Wave"), Nod = Animator.Hash("Nod"), Forward = Animator.Hash("Forward");

    private static Clip Turned(string name, float yaw, bool loop = true, float length = 1f) =>
        Clip.Record(name, length, loop, Layout, (_, pose) => pose.Rotations[1] = Look.Yaw(yaw));

    private static Animator Body(AnimationController controller)
    {
        var made = new SceneObject("Body");
        Skeleton.Build(made, Layout);
        var animator = made.Add<Animator>();
        animator.Controller = controller;
        return animator;
    }

    private static float HeadYaw(Animator body) => Maths.DeltaAngle(0f, body.Skeleton!.Bone(HumanBone.Head)!.LocalAngles.Y);

    [Fact]
    public void A_body_fades_from_state_to_state_and_back_by_itself()
    {
        var controller = new AnimationController("Test");
        var layer = controller.Layer("Base");
        layer.State("Stand", Turned("stand", 0f));
        layer.State("Wave", Turned("wave", 60f, loop: false)).Then("Stand", 0.2f);
        var body = Body(controller);
        Loop.Step(0.1f);
        Assert.True(body.CrossFade(Animator.Hash("Base.Wave"), 0.2f, 0, 0.5f));
        Assert.False(body.CrossFade(Animator.Hash("Dance"), 0.2f));
        Loop.Step(0.1f);
        Assert.True(body.InTransition());
        Assert.Equal(30f, HeadYaw(body), 1f);
        Assert.Equal(0.6f, body.StateTime(), 0.01f);
        Loop.Step(0.1f);
        Assert.Equal((false, Wave), (body.InTransition(), body.State()));
        Assert.Equal(60f, HeadYaw(body), 0.1f);
        Loop.StepFor(0.8f);
        Assert.Equal(Animator.Hash("Stand"), body.State());
        Assert.Equal(0f, HeadYaw(body), 0.1f);
    }

    [Fact]
    public void A_body_that_can_not_be_posed_does_not_freeze_the_others()
    {
        var broken = new AnimationController("Broken");
        broken.Layer("Base").State("Stand", Turned("stand", 0f)).When(_ => throw new InvalidOperationException("no knees"), "Stand", 0f);
        var sound = new AnimationController("Sound");
        sound.Layer("Base").State("Stand", Turned("stand", 20f));
        Body(broken);
        var body = Body(sound);
        Loop.StepFor(0.1f);
        Assert.Equal(20f, HeadYaw(body), 0.1f);
        Assert.Contains("no knees", Assert.Single(Errors));
    }

    [Fact]
    public void Every_frame_writes_every_bone_anew_and_says_so()
    {
        var controller = new AnimationController("Test");
        controller.Layer("Base").State("Stand", new ClipKeys("hand", 1f, true).Turn("LeftHand", 0f, new Vector3(0f, 40f, 0f)).Build(Layout));
        var body = Body(controller);
        var stamp = body.Skeleton!.PoseStamp;
        for (var i = 0; i < 3; i++)
        {
            Loop.Step(0f);
            Assert.Equal(++stamp, body.Skeleton.PoseStamp);
            foreach (var bone in body.Skeleton.Bones)
            {
                Assert.Equal(bone.Object.Name == "LeftHand" ? 40f : 0f, bone.LocalAngles.Y, 0.01f);
                bone.LocalRotation *= Look.Yaw(25f);
                bone.LocalPosition += Vector3.UnitY;
            }
        }

        Loop.Step(0f);
        Assert.Equal(0.65f, body.Skeleton.Bone(HumanBone.Head)!.LocalPosition.Y, 0.001f);
    }

    [Fact]
    public void Layers_move_only_what_their_mask_and_weight_allow()
    {
        var controller = new AnimationController("Test");
        controller.Layer("Base").State("Stand", Turned("stand", 10f));
        var upper = controller.Layer("Upper", new BoneMask(("Head", 0.5f)));
        upper.State("Empty");
        upper.State("Nod", Clip.Record("nod", 1f, true, Layout, (_, pose) => Array.Fill(pose.Rotations, Look.Yaw(50f))));
        var body = Body(controller);
        body.SetLayerWeight(1, 1f);
        Loop.Step(0.1f);
        Assert.Equal(10f, HeadYaw(body), 0.1f);
        body.CrossFade(Nod, 0f, 1);
        Loop.Step(0.1f);
        Assert.Equal(30f, HeadYaw(body), 0.2f);
        Assert.Equal(0f, body.Skeleton!.Bone(HumanBone.Hips)!.LocalAngles.Y, 0.01f);
    }

    [Fact]
    public void A_layer_that_adds_bends_the_pose_below_it_instead_of_replacing_it()
    {
        var controller = new AnimationController("Test");
        controller.Layer("Base").State("Stand", Turned("stand", 10f));
        controller.Layer("Hits", adds: true).State("Hit", new ClipKeys("hit", 1f).Turn("Head", 0f, new Vector3(0f, 30f, 0f)).Turn("Head", 0.5f, new Vector3(0f, 50f, 0f)).Build(Layout));
        var body = Body(controller);
        body.SetLayerWeight(1, 0.5f);
        Loop.StepFor(0.6f);
        Assert.Equal(20f, HeadYaw(body), 0.1f);
    }

    [Fact]
    public void Gaits_mix_by_speed_and_direction_and_keep_step()
    {
        Clip Gait(string name, float length, float move) =>
            Clip.Record(name, length, true, Layout, (time, pose) => pose.Positions[1].Z = move * time / length);
        var controller = new AnimationController("Test").Parameter("Side").Parameter("Forward").Parameter("Rate", 1f).Parameter("Mirror");
        controller.Layer("Base").State("Walk", new RingBlend("Side", "Forward", Gait("stand", 5f, 0f),
            new Ring(1f, (0f, Gait("walk", 1f, 1f)), (90f, Gait("step right", 1f, 3f))),
            new Ring(3f, (0f, Gait("run", 0.5f, 2f))))).Follow(rate: "Rate");
        var body = Body(controller);
        float Phase() => Maths.Repeat(body.StateTime(), 1f);
        float HeadZ() => body.Skeleton!.Bone(HumanBone.Head)!.LocalPosition.Z;

        body.Set(Forward, 2f);
        Loop.Step(0.3f);
        Assert.Equal(0.4f, Phase(), 0.001f);
        Assert.Equal(1.5f * 0.4f, HeadZ(), 0.01f);
        body.Set(Forward, 0f);
        body.Set(Animator.Hash("Side"), 0.5f);
        Loop.Step(0f);
        Assert.Equal(0.5f * 3f * 0.4f, HeadZ(), 0.01f);
        body.Set(Forward, 1f, damping: 0.1f, delta: 0.1f);
        Assert.Equal(0.632f, body.Get(Forward), 0.001f);
    }

    [Fact]
    public void A_mirrored_body_does_with_the_left_what_the_clip_does_with_the_right()
    {
        var clip = new ClipKeys("lift", 1f, true).Turn("RightHand", 0f, new Vector3(10f, 20f, 30f)).Move("Hips", 0f, new Vector3(0.1f, -0.2f, 0f)).Build(Layout);
        var controller = new AnimationController("Test").Parameter("Mirror", 1f);
        controller.Layer("Base").State("Lift", clip).Follow(mirror: "Mirror");
        var body = Body(controller);
        Loop.Step(0.1f);
        var left = body.Skeleton!.Bone(HumanBone.LeftHand)!;
        Assert.Equal(10f, left.LocalAngles.X, 0.01f);
        Assert.Equal(340f, left.LocalAngles.Y, 0.01f);
        Assert.Equal(330f, left.LocalAngles.Z, 0.01f);
        Assert.Equal(new Vector3(-0.1f, 0.75f, 0f), body.Skeleton.Bone(HumanBone.Hips)!.LocalPosition);
        Assert.Equal(Quaternion.Identity, body.Skeleton.Bone(HumanBone.RightHand)!.LocalRotation);
    }

    [Fact]
    public void Clip_events_come_once_a_round_in_order_and_not_while_time_stands()
    {
        var controller = new AnimationController("Test");
        controller.Layer("Base").State("Walk", new ClipKeys("walk", 1f, true).Turn("Head", 0f, default)
            .Event(0.75f, "right").Event(0f, "start").Event(0.25f, "left").Build(Layout));
        var body = Body(controller);
        var heard = new List<string>();
        body.ClipEvent += heard.Add;
        for (var i = 0; i < 13; i++) Loop.Step(i == 5 ? 0f : 0.125f);
        Assert.Equal(["start", "left", "right", "start", "left"], heard);
    }

    [Fact]
    public void A_mixer_shows_its_clips_at_the_times_it_is_given_and_leaves_other_bones_alone()
    {
        var made = new SceneObject("Arms");
        var skeleton = Skeleton.Build(made, Layout);
        var mixer = new ClipMixer(skeleton);
        var turn = mixer.Add(new ClipKeys("turn", 2f).Turn("Head", 0f, default).Turn("Head", 2f, new Vector3(0f, 80f, 0f), Ease.Linear).Build(Layout));
        var still = mixer.Add(new ClipKeys("still", 1f).Turn("Head", 0f, default).Build(Layout));
        skeleton.Bone("LeftHand")!.LocalRotation = Look.Yaw(33f);
        mixer.SetWeight(turn, 3f);
        mixer.SetWeight(still, 1f);
        mixer.SetTime(turn, 1f);
        mixer.Evaluate();
        Assert.Equal(30f, skeleton.Bone("Head")!.LocalAngles.Y, 0.6f);
        Assert.Equal(33f, skeleton.Bone("LeftHand")!.LocalAngles.Y, 0.01f);
    }

    [Theory]
    [InlineData(0.4f, 0.1f, 0.2f, true)]
    [InlineData(-0.3f, -0.2f, 0.3f, true)]
    [InlineData(2f, 0f, 0f, false)]
    public void A_limb_reaches_its_target_or_points_at_it(float x, float y, float z, bool within)
    {
        var upper = new SceneObject("Upper").Transform;
        var middle = new SceneObject("Middle", upper).Transform;
        var end = new SceneObject("End", middle).Transform;
        middle.LocalPosition = new Vector3(0f, -0.3f, 0f);
        end.LocalPosition = new Vector3(0f, -0.26f, 0f);
        upper.Position = new Vector3(1f, 1.4f, 0f);
        var target = upper.Position + new Vector3(x, y, z);
        LimbSolver.Solve(upper, middle, end, target, upper.Position - Vector3.UnitY);
        if (within) Assert.Equal(0f, Vector3.Distance(end.Position, target), 0.001f);
        else Assert.Equal(0f, Look.Angle(end.Position - upper.Position, target - upper.Position), 2f);
        Assert.True(middle.Position.Y < upper.Position.Y + 0.001f);
        Assert.Equal(0.26f, Vector3.Distance(middle.Position, end.Position), 0.001f);
    }
}
