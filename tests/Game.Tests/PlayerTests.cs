/*
 * Feeds virtual keys, mouse and gamepad into the running game, steps it forward and checks how the
 * local player moves, looks, leans or can be hit. Each test first calls Enter or TrickYard.Enter,
 * because Player and the properties built on it need a loaded match. Input that is fed stays
 * pressed until it is fed zero or released, and it works only once the loop steps, so the order of
 * feeds and steps matters. Obstacle builds crates, walls and roofs in the lane, and progress is
 * mostly measured as a dot product along the lane's direction.
 */
namespace Quellor.Game.Tests;

/// <summary>The player in a match, played with virtual devices.</summary>
public sealed class PlayerTests : GameTest
{
    private const float Frame = 1f / 60f;

    /// <summary>Twelve free metres on the first map.</summary>
    private static readonly Vector3 Lane = PortStreet.Place;

    private const float LaneYaw = PortStreet.Yaw;

    private static PlayerCombat Player => PlayerCombat.Local!;

    private static PlayerMotor Motor => Player.motor!;

    /// <summary>
    /// The position of the feet: on flat ground it equals the height of the ground, and the tests
    /// compare it with the tops of obstacles.
    /// </summary>
    private static Vector3 Place => Player.Transform.Position;

    private static Vector3 Eye => Player.rig!.AimOrigin;

    /// <summary>
    /// The first half second lets the match bring up its player before Motor is used, the last
    /// fifth lets him settle after the teleport. Options and squads that must count from the start
    /// are set before this call.
    /// </summary>
    private static void Enter()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Motor.Teleport(Lane, LaneYaw);
        Loop.StepFor(0.2f);
    }

    [Fact]
    public void Whoever_has_turned_the_same_way_for_hours_still_aims_as_finely()
    {
        Enter();
        // Adds up to 3.5 million degrees. A float of that size moves in steps of 0.25, so a turn
        // of 0.004 would be lost if the yaw simply grew.
        for (var i = 0; i < 5_000; i++) Motor.AddLook(700f, 0f);
        var before = Motor.Yaw;
        Motor.AddLook(0.004f, 0f);
        Assert.Equal(0.004f, Motor.Yaw - before, 0.0005f);
    }

    /// <summary>On a slow machine a key is up again before anybody asks.</summary>
    [Theory]
    [InlineData("key/leftShift", false)]
    [InlineData("pad/leftStickPress", true)]
    public void Only_a_click_of_the_stick_sprints_on_when_it_is_over(string button, bool goesOn)
    {
        Enter();
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(0.5f);
        // Press and release both arrive before the next step, so whoever only asks whether the
        // button is down now would miss it.
        InputDevices.Tap(button);
        Loop.StepFor(0.5f);
        Assert.Equal(goesOn, Motor.IsSprinting);
    }

    /// <summary>A film that shows somebody new stops time and empties the hands. Whoever ducked in his run still holds that key.</summary>
    [Theory]
    [InlineData("pad/leftStickPress", true)]
    [InlineData("key/leftShift", false)]
    public void Who_runs_or_ducks_before_a_film_does_so_after_it(string button, bool runs)
    {
        Enter();
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(0.2f);
        if (runs) InputDevices.Tap(button);
        else InputDevices.Feed(button, 1f);
        Loop.StepFor(0.2f);
        // Shift is still held here. Ducking ends the sprint all the same, and the film must not
        // turn the held key into a new press that starts it again.
        if (!runs) InputDevices.Tap("key/c");
        Loop.StepFor(0.2f);
        Assert.Equal((runs, !runs), (Motor.IsSprinting, Motor.IsCrouching));
        var hands = new CutInput.Block();
        hands.Hold(Player);
        // Time stands still while the loop goes on stepping, so input is still read during the
        // film.
        TimeScale.Hold(this, 0f);
        Loop.StepFor(0.5f);
        hands.Hold(null);
        TimeScale.Release(this);
        // Nothing was fed since the film began: what he does now comes from what he did before it
        // and from keys still held.
        Loop.StepFor(0.2f);
        Assert.Equal((runs, !runs), (Motor.IsSprinting, Motor.IsCrouching));
    }

    [Theory]
    [InlineData(PadAimMode.Tap, true)]
    [InlineData(PadAimMode.Hold, false)]
    public void A_click_of_the_stick_runs_from_the_sight_unless_the_trigger_is_held(PadAimMode mode, bool runs)
    {
        Options.PadAim.Set(mode);
        Enter();
        var pad = Gamepad.Connect("Pad");
        pad.Feed("leftStick", Vector2.UnitY);
        pad.Feed("leftTrigger", 1f);
        Loop.StepFor(0.5f);
        // With Tap the sight stays up after the trigger is let go, with Hold the trigger must stay
        // down. Either way he still aims when the stick is clicked.
        if (mode == PadAimMode.Tap) pad.Feed("leftTrigger", 0f);
        Loop.StepFor(0.1f);
        Assert.True(Player.AdsBlend > 0.5f);
        Tap(pad, "leftStickPress");
        Loop.StepFor(0.4f);
        Assert.Equal(runs, Motor.IsSprinting);
    }

    [Fact]
    public void Keys_and_a_pad_walk_sprint_crouch_jump_and_look()
    {
        Enter();
        var start = Place;
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(0.5f);
        Assert.Equal(4.6f, Motor.HorizontalSpeed, 0.3f);
        InputDevices.Feed("key/leftShift", 1f);
        Loop.StepFor(0.5f);
        Assert.Equal(7f, Motor.HorizontalSpeed, 0.1f);
        InputDevices.Tap("key/c");
        Loop.StepFor(0.3f);
        Assert.True(Motor.IsCrouching && !Motor.IsSprinting);
        // Ducking has used up the first press. Release and press need a step between them, or the
        // motor wouldn't see the key go up.
        InputDevices.Feed("key/leftShift", 0f);
        Loop.Step(Frame);
        InputDevices.Feed("key/leftShift", 1f);
        Loop.StepFor(0.3f);
        Assert.True(Motor.IsSprinting);
        InputDevices.ReleaseAll();
        Loop.StepFor(0.3f);
        Assert.Equal(0f, Motor.HorizontalSpeed, 0.1f);
        // Walking 0.5 s at 4.6 and sprinting 0.8 s at 7 make at most 7.9 metres, and the ducked
        // stretch adds a little.
        Assert.InRange(Vector3.Distance(start, Place), 3f, 11f);

        InputDevices.Tap("key/c");
        Loop.StepFor(0.3f);
        Assert.True(Motor.IsCrouching);
        InputDevices.Tap("key/c");
        Loop.StepFor(0.3f);
        Assert.False(Motor.IsCrouching);

        var ground = Place.Y;
        var highest = ground;
        InputDevices.Tap("key/space");
        // One second is enough to go up and come down: at 6.8 m/s upwards against a gravity of 22
        // he is in the air for about 0.62 s.
        for (var i = 0; i < 60; i++)
        {
            Loop.Step(Frame);
            highest = Math.Max(highest, Place.Y);
        }

        // 6.8² / (2 · 22) gives 1.05 metres.
        Assert.Equal(ground + 1.05f, highest, 0.12f);
        Assert.Equal(ground, Place.Y, 0.05f);

        var pad = Gamepad.Connect("Pad");
        var yaw = Motor.Yaw;
        pad.Feed("rightStick", Vector2.UnitX);
        Loop.StepFor(0.5f);
        // Half a second at full stick, so about 190 degrees a second.
        Assert.Equal(95f, Motor.Yaw - yaw, 5f);
        pad.Feed("rightStick", Vector2.Zero);
        pad.Feed("leftStick", Vector2.UnitY);
        Loop.StepFor(0.3f);
        Assert.True(Motor.HorizontalSpeed > 3f);
        Assert.Empty(Errors);
    }

    /// <summary>A crate to climb, a thin wall to vault, a low roof to lie under: all with a gamepad.</summary>
    [Fact]
    public void A_pad_climbs_vaults_leans_lies_down_and_rises_where_there_is_room()
    {
        Enter();
        var pad = Gamepad.Connect("Pad");
        var forward = Look.Yaw(LaneYaw).Forward();
        // Two metres deep around a point two metres ahead, so its near face is one metre away and
        // he has reached it after 0.4 s.
        var crate = Obstacle(Lane + forward * 2f, new Vector3(2f, 1.3f, 2f));
        pad.Feed("leftStick", Vector2.UnitY);
        Loop.StepFor(0.4f);
        Tap(pad, "south");
        Loop.StepFor(0.3f);
        Assert.True(Motor.IsMantling && !Motor.IsVaulting);
        // Let go during the climb, or he would walk on across the crate and down behind it.
        pad.Feed("leftStick", Vector2.Zero);
        Loop.StepFor(0.6f);
        Assert.Equal(Lane.Y + 1.3f, Place.Y, 0.1f);
        crate.DestroyNow();

        Motor.Teleport(Lane, LaneYaw);
        var wall = Obstacle(Lane + forward * 2f, new Vector3(3f, 1f, 0.3f));
        pad.Feed("leftStick", Vector2.UnitY);
        Loop.StepFor(0.3f);
        Tap(pad, "south");
        Loop.StepFor(0.25f);
        Assert.True(Motor.IsVaulting);
        Loop.StepFor(0.6f);
        pad.Feed("leftStick", Vector2.Zero);
        Loop.StepFor(0.3f);
        // The wall ends at 2.15 metres. He must be beyond it and back on the ground, not standing
        // on top.
        Assert.True(Vector3.Dot(Place - Lane, forward) > 2.4f && MathF.Abs(Place.Y - Lane.Y) < 0.1f, $"{Place}");
        wall.DestroyNow();

        Motor.Teleport(Lane, LaneYaw);
        Loop.StepFor(0.2f);
        // Held, this button lays him down; tapped further below, it makes him rise.
        pad.Feed("east", 1f);
        Loop.StepFor(1.2f);
        pad.Feed("east", 0f);
        Assert.True(Motor.ProneSettled);
        // Comes after he has settled, because its underside at 0.85 metres leaves no room for
        // anybody who still crouches or stands.
        var roof = Obstacle(Lane + forward * 0.2f, new Vector3(4f, 0.2f, 4f), 0.85f);
        Loop.StepFor(0.1f);
        Tap(pad, "east");
        Loop.StepFor(0.3f);
        Assert.True(Motor.IsProne);
        roof.DestroyNow();
        // The same tap as under the roof: now that there is room, it brings him up one stage, to a
        // crouch.
        Tap(pad, "east");
        Loop.StepFor(1f);
        Assert.True(Motor.IsCrouching && !Motor.IsProne);

        Motor.Teleport(Lane, LaneYaw);
        pad.Feed("leftShoulder", 1f);
        pad.Feed("leftStick", -Vector2.UnitX);
        Loop.StepFor(0.4f);
        Assert.Equal(-1f, Motor.Lean);
        pad.Feed("leftShoulder", 0f);
        pad.Feed("leftStick", Vector2.Zero);
        InputDevices.Feed("key/leftAlt", 1f);
        InputDevices.Feed("key/d", 1f);
        // Left on the pad and right on the keyboard: both reach the full lean, which is exactly 1
        // in size.
        Loop.StepFor(0.5f);
        Assert.Equal(1f, Motor.Lean);

        // The window loses the focus: nothing stays pressed.
        InputDevices.ReleaseAll();
        Loop.StepFor(0.4f);
        Assert.Equal(0f, Motor.Lean);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_throws_himself_down_at_a_run_slides_and_does_not_crawl()
    {
        Enter();
        InputDevices.Feed("key/w", 1f);
        InputDevices.Feed("key/leftShift", 1f);
        Loop.StepFor(0.7f, Frame);
        Assert.True(Motor.IsSprinting);
        InputDevices.Tap("key/leftCtrl");
        Loop.Step(Frame);
        Assert.True(Motor.IsProne);
        // Remembers which side stepped last. If it changed during the slide, he would be taking
        // steps, while he covers two metres or more.
        var (from, side) = (Place, Motor.StepSide);
        for (var time = 0f; time < 0.8f; time += Frame)
        {
            Loop.Step(Frame);
            Assert.Equal(side, Motor.StepSide);
        }

        Assert.InRange(Vector3.Distance(from, Place), 2f, 5f);
    }

    /// <summary>A stick that is held tells of each tremble, also after the notch and before anybody asks.</summary>
    [Fact]
    public void Whoever_walks_by_a_stick_changes_guns_with_the_mouse_wheel()
    {
        Enter();
        Player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        Loop.StepFor(1f);
        // No step lies between the notch and the stick, so both reach the game in the same frame
        // and the stick's news must not swallow the notch.
        Mouse.FeedWheel(1f);
        Gamepad.Connect("Pad").Feed("leftStick", new Vector2(0f, 0.9f));
        Loop.StepFor(0.3f, Frame);
        Assert.NotEqual("Kestrel", Player.Current!.data.Name);
    }

    /// <summary>Whoever sees him can hit him: nobody shoots around corners or climbs over walls unharmed.</summary>
    [Theory]
    [InlineData("mouse/backButton", -1f)]
    [InlineData("mouse/forwardButton", 1f)]
    public void What_a_leaning_or_climbing_player_shows_can_be_hit(string key, float lean)
    {
        Enter();
        Motor.Teleport(Lane, LaneYaw);
        Loop.StepFor(0.2f);
        InputDevices.Feed(key, 1f);
        Loop.StepFor(0.4f);
        Assert.Equal(lean, Motor.Lean);
        Assert.True(IsHitAt(Eye));
        InputDevices.ReleaseAll();
        Loop.StepFor(0.4f);
        // Back upright, the place where his head leaned out must be empty: what can be hit returns
        // together with the view.
        Assert.False(IsHitAt(Eye + Motor.Transform.Right * lean * 0.4f));

        var wall = Obstacle(Lane + Look.Yaw(LaneYaw).Forward() * 2f, new Vector3(3f, 1f, 0.3f));
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(0.3f);
        InputDevices.Tap("key/space");
        Loop.StepFor(0.25f);
        Assert.True(Motor.IsVaulting);
        Assert.True(IsHitAt(Eye));
        wall.DestroyNow();

        // Fires as an enemy from 0.8 metres in front of the point, back towards him and as far
        // again beyond it. It counts only if the collider that is struck belongs to the local
        // player's health.
        static bool IsHitAt(Vector3 point)
        {
            var way = -Motor.Transform.Forward;
            return Ballistics.Trace(point - way * 0.8f, way, 1.6f, null, Team.Enemies, out var hit) && Hitbox.Resolve(hit.Collider, out _, out _) == PlayerCombat.Local!.health;
        }
    }

    /// <summary>Walls are as thin as a hand is wide, and a window is lower than a man.</summary>
    [Theory]
    [InlineData(0.3f)]
    [InlineData(0.12f)]
    public void A_vault_through_a_window_takes_the_head_along(float thickness)
    {
        Enter();
        var forward = Look.Yaw(LaneYaw).Forward();
        Obstacle(Lane + forward * 2f, new Vector3(3f, 1f, thickness));
        // Starts at 2.2 metres, which leaves an opening of 1.2 above the wall of one metre.
        Obstacle(Lane + forward * 2f, new Vector3(3f, 1.4f, thickness), 2.2f);
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(0.3f);
        InputDevices.Tap("key/space");
        var highest = 0f;
        for (var i = 0; i < 60; i++)
        {
            Loop.Step(Frame);
            var eyes = Player.rig!.Transform.Position;
            // Looks only at frames in which the eyes are within 0.25 metres of the wall's middle.
            // If no frame were that close, highest would stay 0 and the range check below would
            // fail.
            if (MathF.Abs(Vector3.Dot(eyes - Lane, forward) - 2f) < 0.25f) highest = Math.Max(highest, eyes.Y - Lane.Y);
        }

        // The upper limit keeps the eyes 8 centimetres below the lintel, the lower one half a
        // metre above the sill.
        Assert.InRange(highest, 1.5f, 2.12f);
        Assert.True(Vector3.Dot(Place - Lane, forward) > 2.4f && !Motor.IsCrouching, $"{Place}");
    }

    /// <summary>Behind it stands a bench to climb, with its edge at the wire.</summary>
    [Theory]
    [InlineData("fence", 3f, false)]
    [InlineData("railing", 2.1f, true)]
    public void One_climbs_over_a_railing_but_not_through_a_fence(string what, float height, bool climbs)
    {
        Enter();
        var forward = Look.Yaw(LaneYaw).Forward();
        Obstacle(Lane + forward * 2f, new Vector3(2f, 1.1f, 2f));
        // Stands with its middle on the near edge of the bench, so the bench's top is in reach but
        // the wire is in between.
        Obstacle(Lane + forward, new Vector3(3f, height, 0.1f));
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(0.4f);
        InputDevices.Tap("key/space");
        Loop.StepFor(1f);
        // The comparison binds tighter than the equality: climbs must equal whether he got further
        // than one metre.
        Assert.True(climbs == Vector3.Dot(Place - Lane, forward) > 1f, $"{what}: {Place}");
    }

    /// <summary>Whoever zooms in would otherwise overshoot.</summary>
    [Theory]
    [InlineData("Kestrel", Attachment.None)]
    [InlineData("Osprey", Attachment.Scope)]
    public void Aimed_the_mouse_moves_the_picture_as_fast_as_from_the_hip(string gun, Attachment optic)
    {
        Enter();
        Player.AddWeapon(EnemyLoadout.W(gun), equip: true);
        if (optic != Attachment.None) Assert.True(Player.MountAttachment(Player.Current!, optic, 0));
        Loop.StepFor(1f);
        var hip = Speed();
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(1f);
        // Makes sure that the sight is fully up and the view really narrower; otherwise both
        // speeds would agree without proving anything.
        Assert.True(Player.AdsBlend >= 1f && Player.rig!.cam!.FieldOfView < GameSettings.Fov - 5f);
        Assert.Equal(hip, Speed(), hip * 0.02f);

        // A turn shifts the picture in proportion to its angle divided by the tangent of half the
        // field of view. With a scale of 1 at 90 degrees, a view of 53 degrees, whose half has a
        // tangent of 0.5, needs a scale of 0.5.
        static float Speed() => Motor.lookScale / MathF.Tan(Player.rig!.cam!.FieldOfView * 0.5f * Maths.DegreesToRadians);
    }

    [Theory]
    [InlineData(60f)]
    [InlineData(8f)]
    public void A_jump_still_counts_when_the_feet_have_just_left_an_edge(float rate)
    {
        Enter();
        Obstacle(Lane, new Vector3(3f, 1.5f, 3f));
        Motor.Teleport(Lane + Vector3.UnitY * 1.52f, LaneYaw);
        Loop.StepFor(0.2f);
        InputDevices.Feed("key/w", 1f);
        var feet = Player.Object.Get<CharacterController>()!;
        // Steps until the ground is lost, at most 120 times, so that a player who gets stuck fails
        // the next check instead of looping for ever.
        for (var left = 120; left > 0 && feet.IsGrounded; left--) Loop.Step(1f / rate);
        Assert.False(feet.IsGrounded);
        InputDevices.Tap("key/space");
        Loop.Step(1f / rate);
        // At 8 frames a second one step of gravity takes 2.75 off the 6.8 of the jump and leaves
        // about 4. Without a jump the speed would point downwards.
        Assert.True(Motor.Velocity.Y > 2f);
    }

    [Theory]
    [InlineData(60f)]
    [InlineData(144f)]
    [InlineData(300f)]
    public void Eyes_glide_over_a_step_and_the_feet_stay_on_the_ground(float rate)
    {
        Enter();
        Obstacle(Lane + Look.Yaw(LaneYaw).Forward() * 2.5f, new Vector3(3f, 0.33f, 1.5f));
        InputDevices.Feed("key/w", 1f);
        InputDevices.Feed("key/leftShift", 1f);
        var (fastest, top, eyes) = (0f, 0f, Player.rig!.AimOrigin.Y);
        // One second at a run, which takes him up the step at 1.75 metres and down again at 3.25.
        for (var i = 0; i < rate; i++)
        {
            Loop.Step(1f / rate);
            var now = Player.rig.AimOrigin.Y;
            (fastest, top, eyes) = (Math.Max(fastest, MathF.Abs(now - eyes) * rate), Math.Max(top, Place.Y - Lane.Y), now);
            Assert.True(Motor.IsGrounded && Motor.IsSprinting);
        }

        Assert.Equal(0.33f, top, 0.02f);
        Assert.Equal(Lane.Y, Place.Y, 0.02f);
        // Metres a second, so one limit suits all rates. Eyes that jumped 0.33 metres in one frame
        // would reach 19.8 at 60 frames and 99 at 300; the lower limit shows that they did rise.
        Assert.InRange(fastest, 1f, 7f);
    }

    /// <summary>Whoever presses into a wall is put off it again and again, in short frames at metres a second.</summary>
    [Theory]
    [InlineData(60f)]
    [InlineData(240f)]
    [InlineData(500f)]
    public void A_wall_slows_a_player_down_no_more_on_a_fast_screen(float rate)
    {
        Enter();
        var ahead = Look.Yaw(LaneYaw).Forward();
        Obstacle(Lane + ahead, new Vector3(9f, 2f, 0.4f));
        // Turned 15 degrees away from straight on, so he presses into the wall and slides to the
        // right along it.
        Motor.Teleport(Lane + ahead * 0.4f, LaneYaw + 15f);
        InputDevices.Feed("key/w", 1f);
        for (var i = 0; i < 2f * rate; i++) Loop.Step(1f / rate);
        // Two seconds at 4.6 make 9.2 metres, of which sin 15° leaves 2.38 along the wall. Losing
        // more than about a seventh of that to the wall fails.
        Assert.InRange(Vector3.Dot(Place - Lane, Look.Yaw(LaneYaw).Right()), 2.05f, 2.4f);
    }

    [Fact]
    public void Neither_gates_nor_the_shore_let_a_player_out()
    {
        Enter();
        WaveDirector.I!.Enabled = false;
        // Pairs the position of a gate with the direction that leads out through it; the points on
        // the shore join the same list.
        var ways = Scenes.FindAll<SpawnRegion>().ConvertAll(region => (region.gate!.Position, region.Transform.Forward));
        // The ground is 1.2 metres high for the two middle points and 0 for the outer two.
        foreach (var x in (ReadOnlySpan<float>)[-42f, -25f, 10f, 40f]) ways.Add((new Vector3(x, x is > -37f and < 29f ? 1.2f : 0f, -45.4f), -Vector3.UnitZ));
        foreach (var (edge, outwards) in ways)
        {
            Motor.Teleport(edge - outwards * 1.5f + Vector3.UnitY * 0.02f, Look.YawOf(outwards));
            Loop.StepFor(0.1f);
            InputDevices.Feed("key/w", 1f);
            InputDevices.Tap("key/space");
            Loop.StepFor(1f);
            InputDevices.ReleaseAll();
            // Unhindered he would walk 4.6 metres from 1.5 inside. The upper limit is the edge
            // itself, the lower one shows that he did come up to it.
            Assert.InRange(Vector3.Dot(Place - edge, outwards), -1f, 0f);
        }
    }

    /// <summary>
    /// Steps once between press and release, so the press is seen for a frame. The release itself
    /// is noticed at the caller's next step.
    /// </summary>
    private static void Tap(Gamepad pad, string button)
    {
        pad.Feed(button, 1f);
        Loop.Step(Frame);
        pad.Feed(button, 0f);
    }

    [Fact]
    public void Who_goes_down_under_something_low_crawls_on_and_rises_as_far_as_there_is_room()
    {
        // Has to be set before the scene loads, as CompanionAI.All[0] is read right after Enter.
        GameSession.SquadInstead = [CompanionKind.Wren];
        Enter();
        WaveDirector.I!.Enabled = false;
        // Wren stays idle, so that the revival below is the only one.
        CompanionAI.All[0].Enabled = false;
        InputDevices.Feed("key/c", 1f);
        // Behind cover, nobody who lies down lifts his head first.
        for (var (time, eyes) = (0f, Motor.cameraPivot!.LocalPosition.Y); time < 1.5f; time += Frame)
        {
            Loop.Step(Frame);
            // Compares with the frame before: on the way down the eyes may not rise by more than a
            // millimetre.
            Assert.InRange(Motor.cameraPivot.LocalPosition.Y, 0f, eyes + 0.001f);
            eyes = Motor.cameraPivot.LocalPosition.Y;
        }

        InputDevices.ReleaseAll();
        Obstacle(Lane, new Vector3(5f, 0.5f, 5f), 0.8f);
        // Without armour nothing softens the blow that brings him down.
        Player.health!.LoseArmor();
        Player.health.ApplyDamage(new DamageInfo { amount = 500f, kind = DamageKind.Fall });
        Loop.StepFor(1f);
        // Falling under the slab must not push him out from beneath it.
        Assert.InRange(Vector3.Distance(Place, Lane), 0f, 0.05f);
        InputDevices.Feed("key/s", 1f);
        Loop.StepFor(1.5f);
        InputDevices.ReleaseAll();
        // The slab reaches 2.5 metres to either side, so after this crawl he is still under it
        // when he is revived.
        Assert.InRange(Vector3.Distance(Place, Lane), 1f, 1.5f);
        var low = Motor.cameraPivot.LocalPosition.Y;
        Player.health.Revive(0.4f);
        Loop.Step(Frame);
        Assert.InRange(Motor.cameraPivot.LocalPosition.Y, low - 0.06f, low + 0.001f);
        Loop.StepFor(0.5f);
        // There is no room to crouch, so he stays prone, and his height shows that he wasn't
        // lifted onto the slab.
        Assert.True(Motor.IsProne && Place.Y < Lane.Y + 0.05f);
    }

    /// <summary>Friends walk through one another.</summary>
    [Fact]
    public void Whoever_runs_over_a_fallen_player_does_not_jerk_his_view()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var wren = CompanionAI.All[0];
        // With both switched off, she goes just where the loop below puts her.
        wren.Enabled = wren.Object.Get<NavigationAgent>()!.Enabled = false;
        wren.Transform.Position = Place + Vector3.UnitX * 5f;
        Player.health!.LieDown();
        Loop.StepFor(1f);
        // Holds the view at rest, the view of the last frame and the greatest distance from rest.
        var (rests, before, most) = (Eye, Eye, 0f);
        for (var aside = 2f; aside > -2f; aside -= Motor.walkSpeed * Frame)
        {
            wren.Transform.Position = Place + Vector3.UnitX * aside;
            Loop.Step(Frame);
            // Five centimetres a frame are three metres a second: the view may drift aside but not
            // jump.
            Assert.InRange(Vector3.Distance(before, Eye), 0f, 0.05f);
            (before, most) = (Eye, Math.Max(most, Vector3.Distance(rests, Eye)));
        }

        // It does make room for him.
        Assert.True(most > 0.1f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_first_fall_that_hurts_is_explained_to_whoever_wants_hints(bool wants)
    {
        TrickYard.Enter();
        // Ends the player's own hold on invulnerability, without which the damage below could not
        // hurt him.
        Player.health!.Invulnerable.Release(Player);
        Options.HudHints.Set(wants);
        Player.health.ApplyDamage(new DamageInfo { amount = 10f, kind = DamageKind.Fall });
        // Whoever wants no hints must see none for the whole three seconds, so that case waits
        // them out.
        Assert.Equal(wants, TrickYard.Until(static () => Scenes.FindAll<UiText>().Any(static text => text.Object.Name == "Toast" && text.Text.StartsWith("Long falls", StringComparison.Ordinal)), 3f));
    }

    /// <summary>He stands right behind the wall, and is as wide as a door.</summary>
    [Fact]
    public void Whoever_vaults_into_a_heavy_soldier_walks_out_of_him_and_not_through_him_again()
    {
        Enter();
        var forward = Look.Yaw(LaneYaw).Forward();
        Obstacle(Lane + forward * 2f, new Vector3(3f, 1f, 0.3f));
        var heavy = EnemyPool.Spawn(EnemyRole.Heavy, Lane + forward * 2.85f, LaneYaw + 180f);
        Loop.StepFor(0.1f);
        heavy.Enabled = heavy.Object.Get<NavigationAgent>()!.Enabled = false;
        // Put back, as he was awake for a tenth of a second and may have moved.
        heavy.Transform.Position = Lane + forward * 2.85f;
        Motor.Teleport(Lane + forward * 0.9f, LaneYaw);
        Loop.StepFor(0.1f);
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(0.25f);
        InputDevices.Tap("key/space");
        Loop.StepFor(0.2f);
        Assert.True(Motor.IsVaulting);
        Loop.StepFor(1.3f);
        // The soldier stands at 2.85 metres, so this is well past him and not merely out of the
        // wall.
        Assert.True(Vector3.Dot(Place - Lane, forward) > 4.5f, $"{Place - Lane}");

        InputDevices.ReleaseAll();
        InputDevices.Feed("key/s", 1f);
        for (var i = 0; i < 90; i++)
        {
            Loop.Step(Frame);
            // Checked in each frame on the way back, because a player who slipped through would be
            // clear of him again at the end.
            Assert.True(Maths.FlatDistance(Place, heavy.Transform.Position) > 0.5f);
        }
    }

    /// <summary>
    /// The box's centre is raised by half its height, so above is the height of its underside: the
    /// roof with 0.85 and a height of 0.2 fills 0.85 to 1.05. It is turned with the lane, so Z is
    /// the depth along it and X the width across. Callers that need the lane free again destroy it
    /// themselves.
    /// </summary>
    private static SceneObject Obstacle(Vector3 at, Vector3 size, float above = 0f)
    {
        var made = new SceneObject("Obstacle");
        made.Transform.SetPose(at + Vector3.UnitY * above, Look.Yaw(LaneYaw));
        made.Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, size.Y * 0.5f, 0f), size));
        return made;
    }
}
