/*
 * Plays a real match with virtual mouse and keys and checks what the local player's gun, hands,
 * aim and purse do in answer. Each test but the replay goes through Enter, which loads the map,
 * arms the player and puts a target before him; Station and Use then add something to buy or hold
 * and press the key for it. Time passes only when a test steps the Loop, so the order of feeding,
 * stepping and asserting is the timing under test. An input fed with 1 stays down until it is fed
 * 0 or everything is released.
 */
namespace Quellor.Game.Tests;

/// <summary>A player's guns and hands in a match, worked with virtual devices.</summary>
public sealed class CombatTests : GameTest
{
    /// <summary>
    /// Enter, Station and the empty-gun test all measure from this point and heading, so the
    /// player, the target and the stations move together if it changes.
    /// </summary>
    private static readonly Vector3 Lane = PortStreet.Place;
    private const float LaneYaw = PortStreet.Yaw;

    /// <summary>
    /// Looked up at each use, because the replay test loads the map twice and must then get the
    /// player of the present match.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Whatever is in hand at this moment. After a swap or a purchase it is another weapon, so a
    /// count to compare with must be read after the swap.
    /// </summary>
    private static WeaponInstance Gun => Player.Current!;

    /// <summary>Stands in a free lane with a target ten metres ahead.</summary>
    private static Health Enter()
    {
        Scenes.LoadNow("Zirodidez");
        // The match runs for half a second before anything is asked of the player or given to him.
        Loop.StepFor(0.5f);
        Player.AddWeapon(Array.Find(GameAssets.I!.weapons, gun => gun.Name == "Kestrel"), equip: true);
        Player.motor!.Teleport(Lane, LaneYaw);
        var target = new SceneObject("Target") { Layer = GameLayers.Enemy };
        target.Transform.SetPose(Lane + Look.Yaw(LaneYaw).Forward() * 10f, Quaternion.Identity);
        // The box is centred one metre up and two metres high, so it stands on the ground like a
        // man and a level shot meets it.
        target.Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, 1f, 0f), new Vector3(1.2f, 2f, 1.2f)));
        // With 10,000 points the target outlives a long burst, and the damage can be read from
        // what is left.
        var health = target.Add<Health>(health => (health.team, health.max) = (Team.Enemies, 10_000f));
        Loop.StepFor(1f);
        return health;
    }

    /// <summary>
    /// Goes through one long fight in order: aim, first round, burst, empty magazine, reload,
    /// second gun. Each stage starts from the state that the last one left, so a step moved or
    /// shortened shifts the counts after it.
    /// </summary>
    [Fact]
    public void A_rifle_fires_at_once_hits_what_is_aimed_at_kicks_and_is_reloaded()
    {
        var target = Enter();
        var reports = 0;
        Player.ShotLanded.ListenAlways(_ => reports++);
        // Both are taken before the first shot, as the rounds spent and the climb of the aim are
        // measured against them.
        var (full, pitch) = (Gun.Mag, Player.motor!.Pitch);
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(0.4f);
        Assert.Equal(1f, Player.AdsBlend);
        InputDevices.Feed("mouse/leftButton", 1f);
        // A single frame must be enough for the first round; any delay between trigger and shot
        // fails here.
        Loop.Step(1f / 60f);
        Assert.Equal(full - 1, Gun.Mag);
        Loop.StepFor(0.8f);
        // The first round counts too: 8 to 10 rounds in about 0.82 s is roughly one every tenth of
        // a second.
        Assert.InRange(full - Gun.Mag, 8, 10);
        Assert.Equal(full - Gun.Mag, reports);
        Assert.True(target.Current < 9_800f);
        // Pitch falls as the view rises, so a smaller value means that the kicks have lifted the
        // aim.
        Assert.True(Player.motor.Pitch < pitch);

        // Into the empty magazine: the hands reload by themselves.
        Loop.StepFor(3f);
        Assert.True(Gun.IsReloading);
        // The trigger has to be let go before the reload ends, or the fresh magazine would be shot
        // at again and not be full below.
        InputDevices.ReleaseAll();
        Loop.StepFor(3f);
        Assert.Equal(Gun.MagSize, Gun.Mag);

        InputDevices.Tap("key/2");
        Loop.StepFor(1f);
        Assert.Equal("Pike9", Gun.data.Name);
        var rounds = Gun.Mag;
        // Three taps with a pause after each must cost three rounds, neither fewer through a lost
        // click nor more through a repeated one.
        for (var i = 0; i < 3; i++)
        {
            InputDevices.Tap("mouse/leftButton");
            Loop.StepFor(0.3f);
        }

        Assert.Equal(rounds - 3, Gun.Mag);
        Assert.Empty(Errors);
    }

    /// <summary>The rounds are in, and only the hands are still busy.</summary>
    [Fact]
    public void A_quick_click_ends_a_reload_and_fires()
    {
        Enter();
        Loop.StepFor(1f);
        // Ten rounds in the magazine and ninety in reserve, so there is both room for a reload and
        // enough to fill it.
        Gun.SetAmmo(10, 90);
        Gun.StartReload();
        // The length is asked of the gun instead of written down, so the click falls in the last
        // tenth of the reload whatever gun Enter hands out.
        Loop.StepFor(0.9f * Gun.CurrentReloadDuration);
        Assert.True(Gun.IsReloading);
        InputDevices.Tap("mouse/leftButton");
        Loop.Step(0.02f);
        Assert.Equal((false, Gun.MagSize), (Gun.IsReloading, Gun.Mag));
    }

    /// <summary>A frame of a slow machine is longer than a flash.</summary>
    [Fact]
    public void Who_fires_sees_the_flash_at_twenty_pictures_a_second()
    {
        Enter();
        Loop.StepFor(0.5f);
        InputDevices.Feed("mouse/leftButton", 1f);
        // One step of 0.05 s is a whole frame at twenty a second. The flash has to be there when
        // that frame ends, even if its own life is shorter.
        Loop.Step(0.05f);
        Assert.True(Flashes());
        Assert.True(Player.viewModel!.Transform.FindDeep("FlashLight")!.Object.Get<Light>()!.Intensity > 1f);
        InputDevices.ReleaseAll();
        // With the trigger released no second round can light it again, so whatever still shows
        // here would be the old flash.
        Loop.Step(0.05f);
        Assert.False(Flashes());

        static bool Flashes() => Player.viewModel!.Transform.FindDeep("Flash")!.Object.Active;
    }

    /// <summary>Its kicks add up, as the next one comes before the last has returned.</summary>
    [Fact]
    public void Whoever_fires_on_straight_up_does_not_tip_over_backwards()
    {
        Enter();
        Player.AddWeapon(EnemyLoadout.W("Warthog"), equip: true);
        Loop.StepFor(1.5f);
        // Negative pitch looks up, so this is five degrees short of the vertical and leaves the
        // kicks little room.
        Player.motor!.SetLook(LaneYaw, -85f);
        InputDevices.Feed("mouse/leftButton", 1f);
        Loop.StepFor(4f);
        Assert.True(Gun.Mag < 60);
        // The body only turns sideways, so this product is positive until the view passes the
        // vertical: at 85 degrees up it is about 0.09, at 95 degrees about -0.09.
        Assert.True(Vector3.Dot(Player.rig!.Transform.Forward, Player.Transform.Forward) > 0f);
        // Nor when he is hit there.
        Player.rig.Flinch(6f, 0f);
        Loop.Step(0.02f);
        Assert.True(Vector3.Dot(Player.rig.Transform.Forward, Player.Transform.Forward) > 0f);
    }

    /// <summary>The click is over before the gun is up.</summary>
    /// <param name="tube">He fires what hangs under its barrel.</param>
    [Theory]
    [InlineData("Kestrel", false, 60f)]
    [InlineData("Pike9", false, 60f)]
    [InlineData("MG_GrenadeLauncher_Rimeyard", false, 60f)]
    [InlineData("Kestrel", true, 60f)]
    [InlineData("Kestrel", true, 30f)]
    [InlineData("Kestrel", false, 5f)]
    [InlineData("Kestrel", true, 5f)]
    [InlineData("MG_GrenadeLauncher_Rimeyard", false, 10f)]
    public void A_click_in_a_sprint_ends_it_and_fires_once(string name, bool tube, float fps)
    {
        Enter();
        // Guns that the loadout lookup doesn't know are searched for among the map's rewards,
        // which is how one theory can cover both lists.
        Player.AddWeapon(EnemyLoadout.W(name) ?? Array.Find(GameAssets.I!.mapRewardWeapons, gun => gun.Name == name), equip: true);
        Loop.StepFor(1f);
        if (tube)
        {
            // The launcher is mounted and turned to before the rounds are counted, because Left
            // reads the tube instead of the magazine in this case.
            Player.MountAttachment(Gun, Attachment.Launcher, 0);
            Press("key/5", after: 0.5f);
        }

        var full = Left();
        InputDevices.Feed("key/w", 1f);
        InputDevices.Feed("key/leftShift", 1f);
        Loop.StepFor(0.5f, 1f / fps);
        Assert.True(Player.motor!.IsSprinting);
        InputDevices.Tap("mouse/leftButton");
        // Slow machines get three frames more, as the sprint must end and the gun come up in whole
        // frames: 0.25 s at 60 and 30 frames, 0.55 s at 10, 0.85 s at 5.
        var soon = fps < 30f ? 0.25f + 3f / fps : 0.25f;
        Loop.StepFor(soon, 1f / fps);
        Assert.Equal(full - 1, Left());
        Loop.StepFor(soon, 1f / fps);
        // The second wait shows that the click isn't fired twice, and that the sprint goes on by
        // itself while its keys are still down.
        Assert.Equal((full - 1, true), (Left(), Player.motor.IsSprinting));

        int Left() => tube ? Gun.LauncherLoaded : Gun.Mag;
    }

    /// <summary>The hands reload by themselves; the click is long forgotten when they are done.</summary>
    [Fact]
    public void A_click_in_a_sprint_with_an_empty_gun_fires_nothing_later()
    {
        Enter();
        // Nothing in the magazine but ninety in reserve: the click can't fire, yet the hands have
        // something to reload with.
        Gun.SetAmmo(0, 90);
        InputDevices.Feed("key/w", 1f);
        InputDevices.Feed("key/leftShift", 1f);
        Loop.StepFor(0.1f);
        InputDevices.Tap("mouse/leftButton");
        for (var i = 0; i < 35; i++)
        {
            Loop.StepFor(0.1f);
            // The sprint keys stay down for all 3.5 s, so he is put back every tenth of a second
            // and doesn't run out of the lane.
            Player.motor!.Teleport(Lane, LaneYaw);
        }

        // A full magazine proves two things at once: the reload was finished, and the old click
        // took no round out of it.
        Assert.Equal(Gun.MagSize, Gun.Mag);
    }

    /// <summary>A reload needs both of them, and somebody alive.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Hands_that_hold_a_mine_or_are_dead_load_no_gun(bool dead)
    {
        Enter();
        // An empty magazine with rounds in reserve is what makes free hands reload by themselves,
        // so only the mine or death can be what stops them here.
        Gun.SetAmmo(0, 90);
        Player.Object.Get<PlayerEquipment>()!.AddClaymores(1);
        if (dead) Player.health!.Kill(default);
        else InputDevices.Tap("key/h");
        Loop.StepFor(1f);
        Assert.False(Gun.IsReloading);
    }

    /// <summary>With the key held down a throw waits for it; a blow or another gun ends only the movement.</summary>
    [Theory]
    [InlineData("key/v")]
    [InlineData("key/2")]
    public void A_grenade_flies_at_once_when_the_hands_turn_to_something_else(string key)
    {
        Enter();
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.AddFrags(1);
        InputDevices.Tap("key/e");
        // The second key comes a tenth of a second into the throw, while the movement is still
        // going on.
        Loop.StepFor(0.1f);
        InputDevices.Tap(key);
        Loop.StepFor(0.1f);
        // Exactly one throw, already counted a tenth of a second after the other key: the grenade
        // is neither lost nor thrown again.
        Assert.Equal(1, gear.Throws);
    }

    /// <summary>
    /// A button that went down during the pause must not count as a press after it, however long it
    /// is held; only letting go and pressing again fires.
    /// </summary>
    [Fact]
    public void Fire_that_was_held_in_a_menu_does_not_shoot_when_it_closes()
    {
        Enter();
        var full = Gun.Mag;
        GameSession.I!.SetPaused(true);
        InputDevices.Feed("mouse/leftButton", 1f);
        Loop.StepFor(0.2f);
        GameSession.I.SetPaused(false);
        Loop.StepFor(0.5f);
        Assert.Equal(full, Gun.Mag);
        InputDevices.Feed("mouse/leftButton", 0f);
        // One frame has to pass with the button up, or the game would never see the release and
        // the next press would look like the same hold.
        Loop.Step(1f / 60f);
        InputDevices.Feed("mouse/leftButton", 1f);
        Loop.StepFor(0.1f);
        Assert.True(Gun.Mag < full);
    }

    [Fact]
    public void A_rifle_is_bought_at_a_rack_and_filled_from_a_crate()
    {
        Enter();
        var wanted = GameAssets.I!.Find("Wasp SMG")!;
        var rack = Station<WeaponRack>();
        rack.weapon = wanted;
        Loop.StepFor(0.1f);
        Assert.Same(rack, Player.FocusedInteractable);
        // Tried with the money that the match begins with, which must not be enough; the same
        // press after SetMoney shows that only the money was missing.
        Use();
        Assert.NotEqual(wanted, Gun.data);

        Player.wallet!.SetMoney(2000);
        Use();
        Assert.Equal((wanted, 2000 - wanted.price), (Gun.data, Player.wallet.Money));
        // The crate is put on the very same spot, so the rack must be gone first or the two would
        // compete for the player's focus.
        rack.Object.DestroyNow();

        var crate = Station<AmmoCrate>();
        Gun.SetAmmo(3, 0);
        Loop.StepFor(0.1f);
        var price = crate.Cost(Player);
        // One gun costs no more here than on its own shelf.
        Assert.Equal(EconomyTuning.ScaledAmmoPrice(wanted.ammoPrice), price);
        Use();
        Assert.True(Gun.IsFull);
        Assert.Equal(2000 - wanted.price - price, Player.wallet.Money);
        // The gun is full now, so another press has to leave the money as it is.
        Use();
        Assert.Equal(2000 - wanted.price - price, Player.wallet.Money);
        Assert.Empty(Errors);
    }

    /// <summary>The key is still down when he gets up, and behind him there is something to buy.</summary>
    /// <param name="isHeldUp">Meanwhile he could do nothing for a moment.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true,  false)]
    [InlineData(false, true)]
    public void Whoever_has_just_helped_somebody_up_buys_only_with_another_press(bool throws, bool isHeldUp)
    {
        Enter();
        Player.Object.Get<PlayerEquipment>()!.AddFlashbangs(1);
        var wounded = Station<Wounded>();
        // Three rounds, no reserve and 2,000 in hand: a purchase would be possible at any moment
        // and would show at once as a full gun.
        Gun.SetAmmo(3, 0);
        Player.wallet!.SetMoney(2000);
        InputDevices.Feed("key/f", 1f);
        Loop.StepFor(0.5f);
        Assert.True(Player.Holds(wounded));
        if (throws) InputDevices.Feed("key/q", 1f);
        Loop.StepFor(0.1f);
        // Stands for the end of the help: what he was holding on to vanishes while the key is
        // still down.
        wounded.Object.DestroyNow();
        // The test itself is the holder and holds only if isHeldUp, so the release below ends just
        // this hold.
        Player.Disabled.HoldWhile(this, isHeldUp);
        Loop.StepFor(0.2f);
        Player.Disabled.Release(this);
        // The crate appears in the place of the wounded with the key never released, so for more
        // than a second the old press could buy if it still counted.
        Station<AmmoCrate>();
        Loop.StepFor(0.1f);
        InputDevices.Feed("key/q", 0f);
        Loop.StepFor(1f);
        Assert.False(Gun.IsFull);
        InputDevices.Feed("key/f", 0f);
        Loop.StepFor(0.1f);
        Use();
        Assert.True(Gun.IsFull);
    }

    /// <summary>
    /// Each row gives the metres to the right of the eye, how far behind him the bullet ends, and
    /// the suppression expected. Only 0.5 m aside and 9 m past shakes him; 1.8 m is too wide, -4
    /// ends four metres before him, and 0 ends level with him.
    /// </summary>
    [Fact]
    public void A_bullet_that_passes_close_shakes_the_aim_and_one_that_hits_does_not()
    {
        Enter();
        var nerves = Player.Object.Get<PlayerSuppression>()!;
        var rifle = GameAssets.I!.Find("Longreach DMR")!;
        foreach (var (beside, beyond, expected) in (ReadOnlySpan<(float, float, float)>)[(0.5f, 9f, 0.274f), (1.8f, 9f, 0f), (0.5f, -4f, 0f), (0.5f, 0f, 0f)])
        {
            var line = Player.rig!.AimOrigin + Player.Transform.Right * beside;
            PlayerSuppression.EnemyShot(line + Player.Transform.Forward * 10f, [line - Player.Transform.Forward * beyond], rifle);
            Assert.Equal(expected, nerves.Suppression01, 0.005f);
            // The value must hold for 0.4 s and be exactly zero a second later, which also gives
            // the next row a clean start.
            Loop.StepFor(0.4f);
            Assert.Equal(expected, nerves.Suppression01, 0.005f);
            Loop.StepFor(1f);
            Assert.Equal(0f, nerves.Suppression01);
        }
    }

    /// <summary>For each bullet that passes close or hits, and for each kill.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_edges_of_the_view_flash_only_for_whoever_wants_flashes(bool wants)
    {
        Enter();
        Options.BlastScreen.Set(wants);
        // All three causes are raised before time moves on, so one short step is enough to find
        // the three images lit together, or none of them.
        var line = Player.rig!.AimOrigin + Player.Transform.Right * 0.5f;
        PlayerSuppression.EnemyShot(line + Player.Transform.Forward * 10f, [line - Player.Transform.Forward * 9f], GameAssets.I!.Find("Longreach DMR")!);
        Player.RaiseShotLanded(new ShotReport { hits = 1, kills = 1 }, confirmed: true);
        Player.Object.Get<PlayerVitals>()!.HurtFrom.Raise(line, 30f);
        Loop.StepFor(0.05f);
        foreach (var name in (string[])["SuppressFlash", "KillFlash", "HurtFlash"])
            Assert.Equal(wants, Scenes.FindAll<UiImage>().Exists(image => image.Object.Name == name && image.Enabled && image.Color.A > 0.01f));
    }

    [Fact]
    public void After_an_hour_of_play_near_misses_hurry_the_sway_of_the_aim_and_dont_tear_it_about()
    {
        // Takes 10,800 steps to bring the clock to an hour. A sway reckoned as clock times speed
        // would leap here: 0.01 more speed shifts it by 36 at 3,600 s.
        Loop.StepFor(3_600f, 1f / 3f);
        Enter();
        var rig = Player.rig!;
        var line = rig.AimOrigin + Player.Transform.Right * 0.5f;
        PlayerSuppression.EnemyShot(line + Player.Transform.Forward * 10f, [line - Player.Transform.Forward * 9f], GameAssets.I!.Find("Longreach DMR")!);
        var (before, farthest) = (rig.AimForward, 0f);
        for (var i = 0; i < 70; i++)
        {
            Loop.Step(1f / 60f);
            farthest = Math.Max(farthest, Vector3.Distance(before, rig.AimForward));
            before = rig.AimForward;
        }

        // The largest turn of the aim between two frames. The lower bound shows that it sways at
        // all, the upper one that no frame jumps.
        Assert.InRange(farthest, 1e-6f, 1e-4f);
    }

    [Fact]
    public void What_is_looked_at_is_used_before_what_is_nearer()
    {
        Enter();
        var wanted = Station<AmmoCrate>();
        var beside = Station<AmmoCrate>();
        // Comes to 0.4 m nearer and 0.6 m to the right: about 1.25 m away against 1.5 m for the
        // wanted one, but off the line of sight.
        beside.Transform.Position -= Player.Transform.Forward * 0.4f - Player.Transform.Right * 0.6f;
        Loop.StepFor(0.1f);
        Assert.Same(wanted, Player.FocusedInteractable);
        wanted.Object.DestroyNow();
        Loop.StepFor(0.1f);
        Assert.Same(beside, Player.FocusedInteractable);
    }

    [Fact]
    public void What_friends_crowd_before_can_still_be_used()
    {
        Enter();
        var crate = Station<AmmoCrate>();
        for (var i = 0; i < 4; i++)
        {
            var friend = CompanionAI.Spawn(CompanionKind.Wren, i, Player, Player.Transform.Position + Player.Transform.Forward * (0.4f + 0.1f * i));
            // Without their own will and their agents the four stay at 0.4 to 0.7 m, between the
            // player and the crate at 1.5 m.
            friend.Enabled = friend.Object.Get<NavigationAgent>()!.Enabled = false;
        }

        Loop.StepFor(0.1f);
        Assert.Same(crate, Player.FocusedInteractable);
    }

    /// <summary>At the table with the guns, the one that he means may be out of reach and another one at hand.</summary>
    [Fact]
    public void Nobody_is_sold_what_lies_beside_the_thing_in_his_crosshair()
    {
        Enter();
        var (meant, beside) = (Station<AmmoCrate>(), Station<AmmoCrate>());
        meant.Transform.Position += Player.Transform.Forward * 1.4f;
        // The one ahead now stands 2.9 m away. This one keeps its 1.5 m, but its box is 0.3 m to
        // each side, so its edge is 0.2 m off the middle of the view.
        beside.Transform.Position += Player.Transform.Right * 0.5f;
        Loop.StepFor(0.1f);
        Assert.Null(Player.FocusedInteractable);
        meant.Object.DestroyNow();
        Loop.StepFor(0.1f);
        Assert.Same(beside, Player.FocusedInteractable);
    }

    [Fact]
    public void The_sight_of_every_gun_stands_on_the_point_that_bullets_go_to()
    {
        Enter();
        // No waves may come while the guns are gone through, as a hit would move the aim that is
        // measured.
        WaveDirector.I!.Object.DestroyNow();
        InputDevices.Feed("mouse/rightButton", 1f);
        (int Width, int Height, float Fov)[] views = [(1280, 720, 65f), (1024, 768, 60f), (1680, 720, 80f)];
        // Screen and field of view change from gun to gun in turn, so the list meets all three
        // views without trying every pair.
        for (var i = 0; i < GameAssets.I!.weapons.Length; i++)
        {
            var (width, height, fov) = views[i % views.Length];
            Screen.Resize(width, height);
            GameSettings.SetFov(fov);
            Player.AddWeapon(GameAssets.I.weapons[i], equip: true);
            Loop.StepFor(1.5f);
            Compare($"{Gun.data.displayName} at {width}x{height}");
            var optics = Attachments.All.Where(kind => Attachments.SlotOf(kind) == AttachmentSlot.Optic && Attachments.Fits(kind, Gun.data)).ToArray();
            if (optics.Length == 0) continue;
            // One fitting optic per gun, chosen by the gun's number, so that guns with the same
            // choice are tried with different ones.
            Player.MountAttachment(Gun, optics[i % optics.Length], 0);
            Loop.StepFor(0.2f);
            Compare($"{Gun.data.displayName} with {optics[i % optics.Length]}");
        }

        // Gun and world are seen through two cameras, so their points can't be compared in space.
        // Each is projected by its own camera, and the two places on the screen must agree.
        static void Compare(string gun)
        {
            var (rig, view) = (Player.rig!, Player.viewModel!);
            var sight = rig.viewModelCam!.WorldToViewport(view.Art!.root.TransformPoint(view.Art.SightPoint));
            var aim = rig.cam!.WorldToViewport(rig.AimOrigin + rig.AimForward * 50f);
            Assert.True(Vector2.Distance(new Vector2(sight.X, sight.Y), new Vector2(aim.X, aim.Y)) < 0.006f, $"{gun}: {sight} {aim}");
        }
    }

    /// <summary>Two minutes of a player who can't decide, in the middle of the first waves.</summary>
    [Fact]
    public void The_same_input_played_twice_gives_the_same_match()
    {
        var first = PlayTrack();
        // Static state outlives a match and would leak from the first run into the second, so it
        // is reset before the loop begins anew.
        LoadHooks.Run(LoadPhase.StaticReset);
        Loop.Begin();
        Assert.Equal(first, PlayTrack());
    }

    /// <summary>
    /// Plays 3,600 frames of 1/30 s with keys drawn from a fixed seed and writes the end of the
    /// match as text. Two runs agree only if nothing in them depends on real time, leftover state
    /// or unseeded chance.
    /// </summary>
    private static string PlayTrack()
    {
        string[] keys = ["key/w", "key/a", "key/s", "key/d", "key/leftShift", "key/space", "key/c", "key/leftCtrl", "key/r", "key/e", "key/1", "key/2", "key/v", "mouse/leftButton", "mouse/rightButton"];
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Grenadier];
        Scenes.LoadNow("Zirodidez");
        var track = new Random(11);
        var turn = Vector2.Zero;
        var hits = 0;
        for (var frame = 0; frame < 120 * 30; frame++)
        {
            // Five times a second one key goes up or down and a new turn is drawn, at most 30
            // sideways and 6 up or down; it is fed again in the frames between.
            if (frame % 6 == 0)
            {
                InputDevices.Feed(keys[track.Next(keys.Length)], track.Next(2));
                turn = new Vector2(track.NextSingle() - 0.5f, (track.NextSingle() - 0.5f) * 0.2f) * 60f;
            }

            Mouse.FeedMove(Vector2.Zero, turn);
            Loop.Step(1f / 30f);
            if (frame != 30) continue;
            Player.ShotLanded.ListenAlways(report => hits += report.hits);
            // He takes a twentieth of the damage, because he has to live through both minutes for
            // the comparison to cover them.
            Player.health!.IncomingScale.Hold(Player, 0.05f);
        }

        Assert.True(Player.health!.IsAlive);
        return $"{Place(Player.Transform)} {Player.motor!.Yaw} {Player.motor.Pitch} {Gun.data.Name} {Gun.Mag}/{Gun.Reserve} hits {hits} money {Player.wallet!.Money} health {Player.health!.Current} "
            + string.Join(' ', EnemyAI.Alive.Select(enemy => Place(enemy.Transform)));
    }

    /// <summary>
    /// Four decimals: places that differ by less than a twentieth of a millimetre may still read
    /// the same.
    /// </summary>
    private static string Place(Transform body) => $"{body.Position:0.0000}";

    /// <summary>
    /// A continuous interaction that does nothing, so a test can have the player hold on to it and
    /// decide for itself when it ends.
    /// </summary>
    private sealed class Wounded : Interactable
    {
        public override bool IsContinuous => true;

        public override string Prompt(PlayerCombat? user) => "";

        public override void Apply(PlayerCombat user) { }
    }

    /// <summary>
    /// Puts the component 1.5 m ahead of the lane's point, not of the player, so it is before him
    /// only while he stands where Enter left him.
    /// </summary>
    private static T Station<T>() where T : Component, new()
    {
        var made = new SceneObject("Station");
        made.Transform.Position = Lane + Look.Yaw(LaneYaw).Forward() * 1.5f;
        made.Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, 1f, 0f), new Vector3(0.6f, 2f, 0.6f)));
        return made.Add<T>();
    }

    /// <summary>
    /// Holds the key long enough for a purchase, then lets it go for a tenth of a second so that
    /// the next call counts as a new press.
    /// </summary>
    private static void Use()
    {
        InputDevices.Feed("key/f", 1f);
        Loop.StepFor(0.5f);
        InputDevices.Feed("key/f", 0f);
        Loop.StepFor(0.1f);
    }
}
