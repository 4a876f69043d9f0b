/*
 * Checks how a body moves: stances, turns, jumps, reloads and reactions to hits, and also the
 * rules for choosing a gun and for placing a helper. xUnit creates the class anew for each test,
 * so the constructor gives each a fresh body. A test says in an Intent what the body wants and in
 * a Frame how its pose is corrected, and Run plays both for some seconds: the driver chooses, the
 * puppet poses the bones. Results are read from the animator's states, the driver and the bones.
 * Some tests need no body and call HitReact or AnimHookup directly.
 */
namespace Quellor.Game.Tests;

/// <summary>Bodies without an enemy around them: a model, its puppet and its driver.</summary>
public sealed class PuppetTests : GameTest
{
    private const float Delta = 1f / 60f;

    private readonly HumanoidPuppet _puppet;
    private readonly LocomotionDriver _driver;
    private readonly Transform _root;

    /// <summary>
    /// The order matters: the puppet hangs on the root, and the driver is handed a puppet whose
    /// animation is already enabled.
    /// </summary>
    public PuppetTests()
    {
        _root = new SceneObject("Body").Transform;
        _puppet = HumanoidPuppet.Create(Templates.Find("Body_Soldier_01"), _root, Layers.Default)!;
        _puppet.EnableAnimation(LocomotionConfig.I);
        _driver = new LocomotionDriver(_puppet, _root, LocomotionDriver.Hash(7), 0f, LocomotionStyle.Rifle);
    }

    private void Run(float seconds, in LocomotionDriver.Intent intent, in HumanoidPuppet.Frame frame = default)
    {
        // The thousandth taken off keeps rounding in the summed time from adding a frame: 0.1
        // seconds give 6 frames, and Run(Delta) gives exactly one.
        for (var time = 0f; time < seconds - 0.001f; time += Delta)
        {
            Loop.Step(Delta);
            // The frame is begun first, then the driver chooses, and the corrections come last, so
            // a pose already shows what the driver decided in the same frame.
            _puppet.BeginFrame();
            _driver.Tick(Delta, Vector3.Zero, intent);
            _puppet.ApplyAnimated(frame);
        }
    }

    private bool In(int state, int layer = 0) => _puppet.anim.State(layer) == state;

    [Fact]
    public void Corrections_never_pile_up_on_a_pose_that_is_not_fresh()
    {
        var chest = new SceneObject("Torso", _root).Transform;
        _puppet.Bind(HumanBone.UpperChest, chest, 1f);
        Run(1f, default);
        _puppet.anim.ByHand = true;
        chest.LocalRotation = Look.Euler(20f, 0f);
        Run(Delta, default);
        // The pose after one frame with the chest turned by 20 degrees is the measure. Thirty more
        // frames with the same turn must leave the bone there; a turn laid on the last result
        // instead would grow with each frame.
        var once = _puppet.Bone(HumanBone.UpperChest)!.Rotation;
        Run(0.5f, default);
        Assert.Equal(0f, Look.Angle(once, _puppet.Bone(HumanBone.UpperChest)!.Rotation), 0.1f);
    }

    [Fact]
    public void Hands_reach_what_is_near_and_point_at_what_is_far()
    {
        var shoulder = _puppet.Bone(HumanBone.LeftUpperArm)!;
        Run(0.5f, default);
        // About 0.36 from the shoulder, which the arm can reach, so the hand must arrive within
        // 0.002.
        var near = shoulder.Position + new Vector3(0f, -0.1f, 0.35f);
        Run(Delta, default, new HumanoidPuppet.Frame { leftHand = near });
        Assert.Equal(0f, Vector3.Distance(near, _puppet.Bone(HumanBone.LeftHand)!.Position), 0.002f);

        // Two units ahead is beyond the arm. The hand can't arrive, so only its direction from the
        // shoulder is compared, to within 3 degrees.
        var far = shoulder.Position + new Vector3(0f, 0f, 2f);
        Run(Delta, default, new HumanoidPuppet.Frame { leftHand = far });
        Assert.InRange(Look.Angle(far - shoulder.Position, _puppet.Bone(HumanBone.LeftHand)!.Position - shoulder.Position), 0f, 3f);
    }

    [Fact]
    public void The_head_turns_to_the_aim_but_not_around()
    {
        Run(0.5f, default);
        var head = _puppet.Bone(HumanBone.Head)!;
        var before = head.Rotation;
        Run(Delta, default, new HumanoidPuppet.Frame { aimDir = Look.Yaw(120f).Forward(), headW = 1f });
        // The aim lies 120 degrees to the side, yet at full weight the head goes only about 35,
        // and does so in a single frame.
        Assert.InRange(Look.Angle(before, head.Rotation), 33f, 37f);
    }

    [Fact]
    public void Lying_down_and_getting_up_go_by_way_of_a_crouch()
    {
        var started = new List<bool>();
        _driver.ProneStarted.ListenAlways(started.Add);
        Run(0.1f, new LocomotionDriver.Intent { prone = true });
        // Six frames in, the animator has been told to crouch but not yet to lie down. The same
        // holds on the way up, where Prone is taken back first and Crouch stays for a while.
        Assert.True(_puppet.anim.Is(Animator.Hash("Crouch")) && !_puppet.anim.Is(Animator.Hash("Prone")));
        Run(1f, new LocomotionDriver.Intent { prone = true });
        Assert.True(_driver.ProneSettled && In(BodyStates.Prone) && _puppet.proneWeight == 1f);
        Run(0.1f, default);
        Assert.True(_puppet.anim.Is(Animator.Hash("Crouch")) && !_puppet.anim.Is(Animator.Hash("Prone")));
        Run(1.5f, default);
        // Getting up must also take back the shift of the model, or the body would stand beside
        // its root.
        Assert.True(In(BodyStates.Stand) && _puppet.proneWeight == 0f && _puppet.model.LocalPosition == Vector3.Zero);
        // The event comes once for each way, with true for lying down and false for getting up.
        Assert.Equal([true, false], started);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Who_gets_up_comes_straight_into_the_stance_that_he_takes(bool crouchedBefore, bool crouchesAfter)
    {
        Run(1f, new LocomotionDriver.Intent { crouch = crouchedBefore });
        Run(1.5f, new LocomotionDriver.Intent { prone = true });
        // Keeps the highest point of the head so far and the deepest fall below it. A head that
        // rises to 1.2 and sinks to 1.0 gives a dip of 0.2 and fails: whoever wants to crouch
        // mustn't stand up first.
        var (highest, dips) = (0f, 0f);
        for (var time = 0f; time < 2.5f; time += Delta)
        {
            Run(Delta, new LocomotionDriver.Intent { crouch = crouchesAfter });
            var head = _puppet.Bone(HumanBone.Head)!.Position.Y;
            (highest, dips) = (Math.Max(highest, head), Math.Max(dips, highest - head));
        }

        Assert.InRange(dips, 0f, 0.15f);
    }

    [Fact]
    public void Who_lies_down_before_he_is_seen_to_land_lies_all_the_same()
    {
        for (var frame = 0; frame < 20; frame++)
        {
            // Lifts the body by 0.05 a frame, 1 unit in all, with no ground beneath it, so the
            // driver takes it to be in the air. It then hangs still and must lie down without
            // having landed.
            _root.Position += Vector3.UnitY * 0.05f;
            Run(Delta, default);
        }

        Assert.True(_driver.Airborne);
        Run(1.5f, new LocomotionDriver.Intent { prone = true });
        Assert.True(!_driver.Airborne && In(BodyStates.Prone));
    }

    [Fact]
    public void Who_lies_down_while_he_is_pulled_up_isnt_seen_to_stand_first()
    {
        Run(0.2f, default);
        Assert.True(_driver.PlayDownedLoop(0f, 0.2f));
        Run(0.3f, default);
        _driver.PlayDownedGetUp(0f);
        Run(0.3f, default);
        // The wish to lie down comes 0.3 seconds into getting up, and 1.1 seconds later he must be
        // prone.
        Run(1.1f, new LocomotionDriver.Intent { prone = true });
        Assert.True(In(BodyStates.Prone));
    }

    [Fact]
    public void A_body_lets_its_feet_stand_until_it_has_turned_far()
    {
        Run(0.5f, default);
        _root.Rotation = Look.Yaw(50f);
        Run(0.5f, default);
        // Lag is how far the legs stay behind the root: 50 - 50 = 0, so the feet still point where
        // they did. At 90 degrees the turn begins within two frames and brings the lag back to
        // about 0.
        Assert.Equal(-50f, _driver.Lag, 0.5f);
        _root.Rotation = Look.Yaw(90f);
        Run(Delta * 2f, default);
        Assert.True(_driver.Turning && In(BodyStates.TurnR));
        Run(1.5f, default);
        Assert.True(!_driver.Turning && In(BodyStates.Stand) && Math.Abs(_driver.Lag) < 0.5f);
    }

    [Fact]
    public void Legs_follow_a_whole_turn_on_the_spot_without_a_jump()
    {
        Run(0.5f, default);
        var before = 0f;
        for (var yaw = 5f; yaw <= 360f; yaw += 5f)
        {
            _root.Rotation = Look.Yaw(yaw);
            Run(Delta, default);
            // Yaw plus lag is where the legs point. While the root turns 5 degrees a frame they
            // may catch up by 20 at most and go back by no more than 1. DeltaAngle keeps the
            // comparison right across the full circle.
            Assert.InRange(Maths.DeltaAngle(before, yaw + _driver.Lag), -1f, 20f);
            before = yaw + _driver.Lag;
        }
    }

    /// <summary>Also on boxes that only players feel, as around many things they climb.</summary>
    [Theory]
    [InlineData(Layers.Default)]
    [InlineData(GameLayers.PlayerClip)]
    public void Who_jumps_takes_his_feet_along_and_lands_on_them(int layer)
    {
        // The cube is 1 high with its centre at -0.5, so its top lies at 0, where the root stands.
        var ground = Primitives.Make("Ground", Primitives.Cube, new Material(), collider: true);
        ground.Layer = layer;
        (ground.Transform.Position, ground.Transform.LocalScale) = (new Vector3(0f, -0.5f, 0f), new Vector3(20f, 1f, 20f));
        var hips = _puppet.Bone(HumanBone.Hips)!;
        Run(0.5f, default, new HumanoidPuppet.Frame { footIK = 1f });
        for (var time = 0f; time < 0.9f; time += Delta)
        {
            // The path of a jump: it peaks at about 0.99 after 0.45 seconds and is back at 0 after
            // 0.9. Max keeps the last frames from sinking into the ground.
            _root.Position = new Vector3(0f, Math.Max(0f, 4.4f * time - 4.9f * time * time), 0f);
            // Footing is read before Run starts, so each frame uses the value that the driver left
            // in the frame before.
            Run(Delta, default, new HumanoidPuppet.Frame { footIK = _driver.Footing });
            // Only landing bends the knees.
            if (time < 0.8f) Assert.InRange(hips.Position.Y - _root.Position.Y, 0.8f, 1.1f);
            // The root is at least 0.87 up in this span. A foot above 0.7 has come along, while
            // one still held to the ground would be far lower.
            if (time is > 0.3f and < 0.6f) Assert.True(_driver.Airborne && _puppet.Bone(HumanBone.LeftFoot)!.Position.Y > 0.7f);
        }

        Run(1f, default, new HumanoidPuppet.Frame { footIK = 1f });
        Assert.True(!_driver.Airborne && In(BodyStates.Stand) && _puppet.Bone(HumanBone.LeftFoot)!.Position.Y < 0.09f);
    }

    [Fact]
    public void What_the_arms_hold_comes_back_after_a_reload()
    {
        const int arms = LocomotionConfig.UpperLayer;
        _driver.SetUpperHold(BodyStates.LauncherIdle, 0, 0f, 0.1f);
        Run(0.5f, default);
        Assert.True(In(BodyStates.LauncherIdle, arms) && _driver.HoldWeight == 1f);
        _driver.PlayReload(10f);
        Run(1f, default);
        Assert.True(In(BodyStates.Reload, arms) && _driver.UpperIsReload);
        // The hands are busy for 6 seconds at most, the clip only as long as it is.
        Assert.Equal(1f / 6f, _driver.Reload01, 0.01f);
        // Three seconds after the start the clip is over, and the arms return to the launcher
        // without a new call of SetUpperHold. Only state 0 ends the hold and lets the layer fade
        // to 0.
        Run(2f, default);
        Assert.True(In(BodyStates.LauncherIdle, arms));
        _driver.SetUpperHold(0, 0, 0f, 0.1f);
        Run(0.5f, default);
        Assert.Equal(0f, _puppet.anim.LayerWeight(arms));
    }

    [Fact]
    public void Late_in_a_long_match_nobody_takes_longer_over_a_reload()
    {
        // Five hours of play: 72,000 ticks of 0.25 seconds. A clock summed in a float has steps of
        // about 0.002 by then, so ticks of 1/360 would be rounded down and the second below would
        // count as 0.7. The reload would stand near 0.35 instead of 0.5.
        for (var left = 72_000; left > 0; left--) _driver.Tick(0.25f, default, default);
        _driver.PlayReload(2f);
        for (var left = 360; left > 0; left--) _driver.Tick(1f / 360f, default, default);
        Assert.Equal(0.5f, _driver.Reload01, 0.01f);
    }

    [Fact]
    public void A_heavy_blow_comes_before_light_ones_and_nobody_staggers_while_tended()
    {
        const int blows = LocomotionConfig.HitLayer;
        Run(0.2f, default);
        _driver.PlayHitReaction(Vector3.UnitZ, 1f);
        // The light blow comes while the heavy one still plays and must not replace it. Half a
        // second later the same blow is shown as a flinch.
        _driver.PlayHitReaction(Vector3.UnitX, 0.6f, big: false);
        Assert.True(In(BodyStates.HitBack, blows));
        Run(0.5f, default);
        _driver.PlayHitReaction(Vector3.UnitX, 0.6f, big: false);
        Assert.True(In(BodyStates.FlinchLeft, blows));

        Assert.True(_driver.PlayDownedLoop(0f, 0.2f));
        Run(0.2f, default);
        // Refused while the downed loop plays; once he has begun to get up, a stagger is allowed
        // again.
        Assert.False(_driver.PlayStagger());
        _driver.PlayDownedGetUp(2f);
        Run(0.3f, default);
        Assert.True(_driver.PlayStagger());
    }

    [Fact]
    public void Who_staggers_sets_his_foot_down_behind_him_and_again_where_it_was()
    {
        List<string> steps = [];
        // Subscribed before the stagger starts, so that both steps are caught, in their order.
        _puppet.anim.ClipEvent += steps.Add;
        Run(0.2f, default);
        Assert.True(_driver.PlayStagger());
        Run(1f, default);
        Assert.Equal(["FootPlantBack", "FootPlantReturn"], steps);
    }

    [Fact]
    public void Hits_tip_the_body_away_as_far_as_it_goes_at_every_frame_rate()
    {
        foreach (var rate in (float[])[30f, 144f])
        {
            var (react, most) = (new HitReact(), Vector3.Zero);
            // From the front, into the chest and the left leg; so often that nothing may tip further.
            for (var i = 0; i < 5; i++) react.Hit(-Vector3.UnitZ, new Vector3(0f, 1.3f, 0f), 1f, headshot: false, big: false, 1f);
            react.Hit(-Vector3.UnitZ, new Vector3(-0.1f, 0.5f, 0f), 1f, headshot: false, big: false, 1f);
            for (var time = 0f; time < 0.5f; time += 1f / rate)
            {
                react.Step(1f / rate);
                // Keeps the largest value of each part by itself. The torso tips back with a
                // negative X, so the sign is turned for Max. The right knee was not hit and must
                // stay at exactly 0.
                most = Vector3.Max(most, new Vector3(-react.Torso.X, react.KneeL, react.KneeR));
            }

            // The bounds are the same for 30 and 144 frames a second, and five blows in a row
            // don't tip the torso past 18.1.
            Assert.InRange(most.X, 16f, 18.1f);
            Assert.InRange(most.Y, 28f, 30.1f);
            Assert.Equal(0f, most.Z);
            react.Step(3f);
            Assert.False(react.Active);
        }
    }

    [Fact]
    public void The_small_gun_comes_out_for_near_enemies_who_stay()
    {
        var choice = new AnimHookup.CloseRangeSwitch();
        choice.Reset(toSmg: false);
        Assert.False(Step(5f, 0.2f));
        // At 13, between the two ranges, the time spent near is forgotten, so the next 0.2 seconds
        // don't suffice and only 0.4 in a row do. On the way back 13 likewise wipes out 1.9
        // seconds, and the gun changes after 2.1. Step returns true only when it switches.
        Assert.False(Step(13f, 0.2f));
        Assert.False(Step(5f, 0.2f));
        Assert.True(Step(5f, 0.2f) && choice.smg);
        Assert.False(Step(20f, 1.9f));
        Assert.False(Step(13f, 0.5f));
        Assert.False(Step(20f, 1.9f));
        Assert.True(Step(20f, 0.2f) && !choice.smg);

        bool Step(float nearest, float seconds) => choice.Step(nearest, seconds, enterRange: 12f, exitRange: 14f);
    }

    [Fact]
    public void A_helper_kneels_beside_the_wounded_wherever_he_comes_from()
    {
        AnimHookup.PairLayout(new Vector3(1f, 0f, 0f), new Vector3(3f, 0.2f, 0f), Vector3.UnitZ, out var place, out var yaw, out var downedYaw, out var slide);
        // The wounded lies at x = 1 and the helper comes from x = 3. He is placed 0.9 from the
        // wounded on his own side, at 1.9, keeps his height of 0.2 and slides 3 - 1.9 = 1.1. The
        // two yaws, -90 and 90, turn them to face each other.
        Assert.Equal((new Vector3(1.9f, 0.2f, 0f), -90f, 90f), (place, yaw, downedYaw));
        Assert.Equal(1.1f, slide, 0.001f);
        // Both on one spot leave no direction between them; the place then falls back to 0.9 along
        // Z instead of becoming NaN.
        AnimHookup.PairLayout(Vector3.Zero, Vector3.Zero, Vector3.Zero, out place, out _, out _, out _);
        Assert.Equal(new Vector3(0f, 0f, 0.9f), place);
    }
}
