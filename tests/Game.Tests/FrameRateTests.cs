/*
 * Plays scenes with time steps of different length and checks that the outcome agrees within a
 * tolerance, so that a result which hangs on the frame rate fails in one of the cases. Scenes are
 * mostly set up at the loop's default step, and then the part to be measured is stepped by 1 /
 * rate. Climb and Until do this for recoil, reloads, jumps and messages, and Until turns its count
 * of frames back into seconds. The last two theories need no loop: they put plain numbers into the
 * pacing rules.
 */
namespace Quellor.Game.Tests;

/// <summary>A fast screen may not make anybody aim, reload or jump differently from a slow one.</summary>
public sealed class FrameRateTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    [Theory]
    [InlineData(30f)]
    [InlineData(60f)]
    [InlineData(100f)]
    [InlineData(330f)]
    [InlineData(1_000f)]
    public void Recoil_reloads_jumps_and_crawling_are_the_same(float rate)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Object.DestroyNow();
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        Assert.Equal(2.8f, Climb("Kestrel", rate), 0.3f);
        Assert.Equal(4.5f, Climb("Shrike", rate), 0.3f);

        var gun = Player.Current!;
        // With an empty magazine and 90 in reserve, 35 must go in and 55 remain. Until counts
        // whole frames, so the duration may be off by a frame and a half: 0.05 s at 30 Hz, 0.0015
        // s at 1000 Hz.
        gun.SetAmmo(0, 90);
        gun.StartReload();
        Assert.Equal(gun.CurrentReloadDuration, Until(rate, () => !gun.IsReloading), 1.5f / rate);
        Assert.Equal((35, 55), (gun.Mag, gun.Reserve));

        var ground = Player.Transform.Position.Y;
        var highest = 0f;
        InputDevices.Tap("key/space");
        // The condition itself notes the greatest height, as Until asks it before every step. At
        // the first question he still stands on the ground, so landing counts only once he has
        // risen by more than 0.5.
        Until(rate, () => (highest = Math.Max(highest, Player.Transform.Position.Y - ground)) > 0.5f && Player.motor.IsGrounded);
        Assert.Equal(Player.motor.jumpHeight, highest, 0.02f);

        InputDevices.Feed("key/c", 1f);
        Loop.StepFor(2f);
        // Taken after two seconds with the key down, so that the way from standing to lying is not
        // measured.
        var from = Player.Transform.Position;
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(1f, 1f / rate);
        Assert.Equal(0.85f * Player.motor.proneSpeed, Vector3.Distance(from, Player.Transform.Position), 0.03f);
    }

    /// <summary>In a short frame, he moves by less than the gap that he keeps from what is before him.</summary>
    [Theory]
    [InlineData(60f, 0f)]
    [InlineData(240f, 0f)]
    [InlineData(240f, 60f)]
    [InlineData(1_000f, 40f)]
    public void Whoever_ducks_walks_onto_a_kerb(float rate, float aside)
    {
        TrickYard.Enter();
        // Its top lies at 0.15 + 0.3 / 2 = 0.3, the height that his feet must reach, and its front
        // at z = 6 - 10 / 2 = 1. With a yaw of 60 degrees he meets that front after 2 m instead of
        // 1.
        var kerb = new SceneObject("Kerb") { Transform = { Position = new Vector3(0f, 0.15f, 6f) } };
        kerb.Add<BoxCollider>(static box => box.Size = new Vector3(30f, 0.3f, 10f));
        Player.motor!.Teleport(default, aside);
        InputDevices.Tap("key/c");
        Loop.StepFor(0.5f);
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(2f, 1f / rate);
        Assert.Equal(0.3f, Player.Transform.Position.Y, 0.02f);
    }

    /// <summary>Between the side of a ramp and a wall, one foot is on its edge all the way up.</summary>
    [Theory]
    [InlineData(60f)]
    [InlineData(240f)]
    public void Nobody_is_shot_up_along_the_side_of_a_ramp(float rate)
    {
        TrickYard.Enter();
        // The turn of -0.4 radians lifts the far end, so the ramp rises along his way by about 23
        // degrees. Its side is at x = -0.25 and the wall's face at 0.35: he walks at x = 0 in a
        // gap of 0.6.
        var ramp = new SceneObject("Ramp") { Transform = { Position = new Vector3(-0.75f, 1.1f, 6f), Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -0.4f) } };
        ramp.Add<BoxCollider>(static box => box.Size = new Vector3(1f, 0.2f, 8f));
        var wall = new SceneObject("Wall") { Transform = { Position = new Vector3(0.4f, 4f, 10f) } };
        wall.Add<BoxCollider>(static box => box.Size = new Vector3(0.1f, 8f, 40f));
        Player.motor!.Teleport(default, 0f);
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(1.5f, 1f / rate);
        // The lower bound shows that he did not get stuck, the upper one that nothing carried him
        // farther than 1.5 s of walking can.
        Assert.InRange(Player.Transform.Position.Z, 6.3f, 1.5f * Player.motor.walkSpeed);
        Assert.True(Player.Transform.Position.Y > 1f);
    }

    /// <summary>Soldiers fire less surely at whoever runs, and some aim behind him: on a slow machine, dodging would help him less.</summary>
    [Theory]
    [InlineData(10f)]
    [InlineData(30f)]
    [InlineData(240f)]
    public void Whoever_sets_out_is_soon_known_to_run(float rate)
    {
        var runner = new SceneObject("Runner").Add<Combatant>();
        // 0.2 s is 2, 6 or 48 frames. The measured speed still lags behind the true 5 by then, and
        // it must lag equally at every rate: 4.66.
        for (var left = (int)(0.2f * rate); left > 0; left--)
        {
            runner.Transform.Position += Vector3.UnitX * (5f / rate);
            Loop.Step(1f / rate);
        }

        Assert.Equal(4.66f, runner.Velocity.X, 0.05f);
    }

    /// <summary>He is small, and the helicopter carries him on by 40 cm in each picture.</summary>
    [Fact]
    public void Whoever_aims_at_a_man_in_a_helicopters_door_strikes_him_on_a_slow_machine_too()
    {
        const float frame = 1f / 20f;
        TrickYard.Enter();
        var (player, craft) = (PlayerCombat.Local!, TrickYard.Meet(EnemyRole.Kite, 30f, variant: EnemyVariant.Militia));
        var seat = craft.Transform.FindDeep("SeatBody")!.Object.Get<Collider>()!;
        var man = Hitbox.Resolve(seat, out _, out _)!;
        var (fires, struck, aimed, hits) = (false, false, 0, 0);
        // Stray rounds may not bring the craft down, and the man gets enough health to outlast 30
        // s of hits.
        craft.Health!.Invulnerable.Hold(this);
        man.ResetFull(1e6f);
        man.Damaged.ListenAlways(_ => struck = true);
        Ballistics.ServerShotResolved.ListenAlways((owner, _, _) => fires |= owner == player.Object);
        for (var time = 0f; time < 30f; time += frame)
        {
            var way = (seat.Bounds.Center - player.rig!.AimOrigin).Direction();
            player.motor!.SetLook(Look.YawOf(way), -MathF.Asin(way.Y) * Maths.RadiansToDegrees);
            player.Current!.RefillAll();
            InputDevices.Feed("mouse/rightButton", 1f);
            InputDevices.Feed("mouse/leftButton", Maths.Repeat(time, 0.5f) < 0.1f ? 1f : 0f);
            // Asked before the step, because the step moves the craft. A shot counts as aimed only
            // if the line to the seat meets this man first, so frames in which something hides him
            // do not spoil the share of hits.
            var isInSight = Ballistics.Trace(player.rig.AimOrigin, way, 200f, player.Object, Team.Players, out var met) && Hitbox.Resolve(met.Collider, out _, out _) == man;
            // The listeners set these during the step, so they must be cleared right before it.
            fires = struck = false;
            Loop.Step(frame);
            if (!fires || !isInSight) continue;
            aimed++;
            if (struck) hits++;
        }

        Assert.True(aimed > 15 && hits > 0.9f * aimed, $"{hits} of {aimed}");
    }

    /// <summary>The best time of a map shows after hours, when each frame is next to nothing.</summary>
    [Fact]
    public void A_long_climb_is_timed_alike()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var director = WaveDirector.I!;
        // At 20,000 a float moves in steps of about 0.00195, so adding 1/144 s to it would round
        // to 0.0078. Over 288 frames that makes 2.25 s instead of 2, which the tolerance of 0.1
        // would catch.
        Assert.True(director.Restore(new ClimbState { version = 1, wave = 90, wavesCleared = 89, runSeconds = 20_000f }));
        Loop.StepFor(2f, 1f / 144f);
        Assert.Equal(20_002f, director.RunSeconds, 0.1f);
    }

    [Fact]
    public void Five_hours_into_a_match_a_message_stands_as_long_as_at_its_start()
    {
        // 72,000 steps of 0.25 s are 18,000 s. A float clock of that size would turn a frame of
        // 1/360 s into 0.00195 s, and the banner's 3 s would last about 4.3.
        for (var left = 72_000; left > 0; left--)
        {
            Loop.Step(0.25f);
            _ = HudCentre.Delta;
        }

        var banner = HudCentre.Push(CentreChannel.Banner, CentrePrio.Reward, 3f);
        Assert.Equal(3f, Until(360f, () => !HudCentre.Live(banner)), 0.05f);
    }

    /// <summary>Degrees that twenty aimed rounds lift the barrel.</summary>
    private static float Climb(string name, float rate)
    {
        Player.AddWeapon(EnemyLoadout.W(name), equip: true);
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(1.5f);
        Player.motor!.SetLook(Player.motor.Yaw, 0f);
        InputDevices.Feed("mouse/leftButton", 1f);
        // The magazine must hold at least 20 rounds. With fewer, the count is not reached and
        // Until gives up after its 8 s.
        var last = Player.Current!.Mag - 20;
        Until(rate, () => Player.Current.Mag <= last);
        InputDevices.ReleaseAll();
        // Read before the half second that follows, since the barrel may move once the trigger is
        // free. The look was levelled before the first round, so the angle is the climb itself.
        var climb = MathF.Asin(Player.rig!.AimForward.Y) * Maths.RadiansToDegrees;
        Loop.StepFor(0.5f);
        return climb;
    }

    /// <summary>
    /// Returns the seconds of game time until the condition holds, 0 if it holds at once. After 8 s
    /// it gives up without an error, so the caller's own check has to notice.
    /// </summary>
    private static float Until(float rate, Func<bool> done)
    {
        var frames = 0;
        while (!done() && frames < rate * 8f)
        {
            Loop.Step(1f / rate);
            frames++;
        }

        return frames / rate;
    }

    /// <summary>A picture is shown for a whole number of the screen's own, and a screen below 59 Hz seems to flicker.</summary>
    [Theory]
    [InlineData(60, 60d, 60d, 90d, 120d)]
    [InlineData(30, 60d, 60d, 90d, 120d)]
    [InlineData(40, 120d, 60d, 120d)]
    [InlineData(48, 96d, 96d, 144d)]
    [InlineData(25, 50d, 50d)]
    [InlineData(40, 0d, 60d)]
    public void A_phone_asks_its_screen_for_a_rate_that_fits(int cap, double asked, params double[] rates) => Assert.Equal(asked, FramePacingRules.PickRefresh(cap, rates));

    //  wanted, came, even, milliseconds of work
    [Theory]
    [InlineData(60, 55, 1, -1, PacingState.Ok)]
    [InlineData(60, 30, 1, -1, PacingState.Divided)]
    [InlineData(60, 30, 0.5, -1, PacingState.Unknown)]
    [InlineData(60, 30, 1, 25, PacingState.DeviceBound)]
    [InlineData(60, 40, 1, 30, PacingState.DeviceBound)]
    public void A_phone_knows_why_fewer_pictures_come(int cap, double achieved, double even, double worked, PacingState state) =>
        Assert.Equal(state, FramePacingRules.Diagnose(cap, achieved, even, worked));
}
