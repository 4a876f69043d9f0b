/*
 * Checks grenades, rockets and the tubes under a gun's barrel, from the flight of a single round
 * to a match between host and guest. The flight tests shoot 100 m up along one axis at boxes they
 * have placed, and note through a callback where a round bursts. The input tests give the player a
 * gun with a tube, wait until it is ready, feed buttons and step the loop, since input is only
 * read in a step. The tests with a partner run code on the guest's side through partner.Do and let
 * both sides play on before they compare them.
 */
namespace Quellor.Game.Tests;

/// <summary>What launchers fire.</summary>
public sealed class LauncherTests : GameTest
{
    /// <summary>
    /// Shots go along Z, so the Z of a burst is also the distance flown.
    /// </summary>
    private static readonly Vector3 Ahead = Vector3.UnitZ;

    /// <summary>
    /// The wall is 1 m thick and its centre lies half a metre farther, so its near face is exactly
    /// at the distance: Wall(9) fills 9 to 10. It is centred on the height from which the tests
    /// shoot.
    /// </summary>
    private static void Wall(float distance) => new SceneObject("Wall").Add<BoxCollider>(wall =>
        (wall.Center, wall.Size) = (new Vector3(0f, 100f, distance + 0.5f), new Vector3(30f, 30f, 1f)));

    /// <summary>
    /// The grenade arms somewhere between 5 m and 9 m. Both distances are tried with long and short
    /// steps, since arming must depend on the way flown and not on the frame rate.
    /// </summary>
    [Theory]
    [InlineData(5f, 30f, false)]
    [InlineData(5f, 240f, false)]
    [InlineData(9f, 30f, true)]
    [InlineData(9f, 240f, true)]
    public void A_grenade_from_a_barrel_bursts_only_where_it_is_armed(float distance, float rate, bool bursts)
    {
        Wall(distance);
        Vector3? burst = null;
        var from = new Vector3(0f, 100f, 0f);
        var grenade = LauncherGrenade.Spawn(1, null, from, Ahead * LauncherGrenade.MuzzleSpeed, from, (_, at) => burst = at, null);
        Loop.StepFor(0.5f, 1f / rate);
        // Either it has burst and is gone, or it has not burst and still lies there. This also
        // rules out a round that bursts and stays.
        Assert.Equal((bursts, !bursts), (burst is not null, grenade.Exists()));
        if (bursts) Assert.InRange(Math.Abs(burst!.Value.Z - distance), 0f, 0.1f);
        else Assert.InRange(grenade.Velocity.Flat().Length(), 0f, 5f);
    }

    [Fact]
    public void What_a_barrel_fires_is_first_seen_at_its_mouth()
    {
        // A round flies from one point, but is seen to leave another. The two differ here, so that
        // a mix-up shows.
        Vector3 from = new(0f, 100f, 0f), mouth = new(0.2f, 99.8f, 0.6f);
        var grenade = LauncherGrenade.Spawn(1, null, from, Ahead * LauncherGrenade.MuzzleSpeed, mouth, null, null);
        // No step has run yet, so this is the very first picture of it. The child is what is seen,
        // while the grenade itself flies from the other point.
        Assert.InRange(Vector3.Distance(grenade.Transform.Children[0].Position, mouth), 0f, 0.01f);
    }

    [Fact]
    public void A_rocket_follows_its_target_and_bursts_beside_it()
    {
        var target = new SceneObject("Target").Transform;
        // Lies 14 m to the side of the line of fire. A rocket that didn't turn would pass far
        // outside the 2.5 m at which it bursts.
        target.Position = new Vector3(14f, 104f, 50f);
        Vector3? burst = null;
        var from = new Vector3(0f, 100f, 0f);
        RocketProjectile.Spawn(1, from, Ahead * RocketProjectile.Speed, from, null, (_, at) => burst = at).SetHoming(target, 2.5f, 150f);
        Loop.StepFor(1.5f, 1f / 60f);
        Assert.InRange(Vector3.Distance(burst!.Value, target.Position), 0f, 2.5f);
    }

    /// <summary>Only the host says where it has burst, and a guest hears of it a moment later.</summary>
    [Fact]
    public void A_rocket_that_has_struck_is_silent_while_it_waits_for_word_and_its_smoke_stays()
    {
        Wall(30f);
        var from = new Vector3(0f, 100f, 0f);
        var rocket = RocketProjectile.Spawn(1, from, Ahead * RocketProjectile.Speed, from, null, null);
        // After 0.3 s the rocket is still on its way and heard; after 0.6 s it has struck the wall
        // at 30 m.
        Loop.StepFor(0.3f);
        Assert.Equal(1, Mixer.Playing);
        Loop.StepFor(0.3f);
        // Without a callback nobody answers the hit, so the rocket waits. It must be silent
        // meanwhile, but may not vanish by itself.
        Assert.True(rocket.Exists());
        Assert.Equal(0, Mixer.Playing);
        Assert.InRange(Scenes.FindAll<Trail>().Single().Bounds.Size.Z, 10f, 35f);
        // Stands for the word of the host. The trail outlives the rocket for a while, and has to
        // be gone a second later.
        rocket.Remove();
        Loop.StepFor(1f);
        Assert.Empty(Scenes.FindAll<Trail>());
    }

    /// <summary>It bursts before it touches him, and flies over whatever hides only his legs.</summary>
    [Fact]
    public void A_rocket_that_has_locked_on_does_what_one_does_that_strikes()
    {
        TrickYard.Enter();
        TrickYard.Wall(20f, height: 0.8f);
        var (player, body) = (PlayerCombat.Local!, TrickYard.Meet(EnemyRole.Armored, 25f).Combatant!);
        var gun = Array.Find(GameAssets.I!.mapRewardWeapons, static one => one.Name == "MG_LockOn_Stillcrane")!;
        // Fires first without a target and then with one. The tuple is worked out from left to
        // right, and Fire restores the health each time, so both shots meet the same conditions.
        var (strikes, follows) = (Fire(null), Fire(body));
        // Bursting a little before the body may cost up to 15 percent of the damage, but must not
        // gain any.
        Assert.InRange(follows, 0.85f * strikes, strikes);

        float Fire(Combatant? target)
        {
            // Far more health than a rocket can take, so no damage is lost to a death and the
            // difference is the whole effect.
            body.health!.ResetFull(10_000f);
            var from = player.Transform.Position + Vector3.UnitY * 1.6f;
            player.Object.Get<PlayerEquipment>()!.OwnerLaunchReward(gun, from, (body.ChestPoint - from).Direction(), from, explosive: false, target);
            Loop.StepFor(1.5f);
            return 10_000f - body.health.Current;
        }
    }

    [Fact]
    public void A_rocket_that_has_locked_on_flies_through_other_enemies_but_not_through_crates()
    {
        var from = new Vector3(0f, 100f, 0f);
        var target = new SceneObject("Target").Transform;
        target.Position = from + Ahead * 50f;
        // The enemy's box fills 14.5 to 15.5 and lies in the line of fire, so the rocket has to
        // pass right through it.
        Meets(15f, Team.Enemies);
        Meets(30f, Team.Neutral);
        Vector3? burst = null;
        var rocket = RocketProjectile.Spawn(1, from, Ahead * RocketProjectile.Speed, from, null, (_, at) => burst = at);
        rocket.OnlyTarget = true;
        rocket.SetHoming(target, 2.5f, 150f);
        Loop.StepFor(1f, 1f / 60f);
        // The crate is 1 m deep and centred at 30, so its near face is at 29.5. A burst near 15
        // would mean that the enemy stopped the rocket.
        Assert.InRange(burst!.Value.Z, 29f, 30f);

        void Meets(float distance, Team team)
        {
            var thing = new SceneObject("Thing") { Transform = { Position = from + Ahead * distance } };
            thing.Add<Health>(health => health.team = team);
            thing.Add<BoxCollider>(static box => box.Size = Vector3.One);
        }
    }

    /// <summary>
    /// In a frame of 0.1 s a rocket covers several metres, so a hit must be found along the way and
    /// not only where the step ends.
    /// </summary>
    [Theory]
    [InlineData(1f / 60f)]
    [InlineData(1f / 20f)]
    [InlineData(0.1f)]
    public void A_round_bursts_once_however_long_a_frame_is(float frame)
    {
        Wall(29.3f);
        var from = new Vector3(0f, 100f, 0f);
        var target = new SceneObject("Target").Transform;
        target.Position = from + Ahead * 20f;
        var (grenades, rockets, fuses) = (0, 0, 0);
        LauncherGrenade.Spawn(1, null, from, Ahead * LauncherGrenade.MuzzleSpeed, from, (_, _) => grenades++, null);
        RocketProjectile.Spawn(2, from, Ahead * RocketProjectile.Speed, from, null, (_, _) => rockets++);
        RocketProjectile.Spawn(3, from, Ahead * RocketProjectile.Speed, from, null, (_, _) => fuses++).SetHoming(target, 2.5f, 150f);
        Loop.StepFor(1f, frame);
        // Zero would mean that a round slipped through, and two that it reported the same burst
        // again. The third rocket is set off by its target at 20 m, before it reaches the wall.
        Assert.Equal((1, 1, 1), (grenades, rockets, fuses));
    }

    /// <summary>Both go in steps: what comes towards it may already be where its next step begins.</summary>
    [Fact]
    public void A_round_does_not_fly_through_somebody_who_runs_towards_it()
    {
        const float frame = 1f / 60f, runs = 6f;
        var chest = new SceneObject("Chest").Add<BoxCollider>(static box => box.Size = new Vector3(0.5f, 2f, 0.3f)).Transform;
        var from = new Vector3(0f, 100f, 0f);
        for (var i = 0; i < 30; i++)
        {
            // Thirty starts from 20 m to 21.16 m, each 4 cm farther than the last. They shift the
            // meeting through the length of a step, so that the unlucky places are tried too.
            chest.Position = from + Ahead * (20f + 0.04f * i);
            Vector3? burst = null;
            RocketProjectile.Spawn(i, from, Ahead * RocketProjectile.Speed, from, null, (_, at) => burst = at);
            for (var passed = 0f; passed < 0.5f && burst is null; passed += frame)
            {
                // The chest moves first, by 0.1 m a frame, and can thereby come to cover the point
                // from which the round's next step starts.
                chest.Position -= Ahead * (runs * frame);
                Loop.Step(frame);
            }

            // Without a burst the default is the origin, about 100 m below, so a round that flew
            // through fails here as well.
            Assert.InRange(Vector3.Distance(burst ?? default, chest.Position), 0f, 0.5f);
        }
    }

    [Fact]
    public void A_guest_sees_each_grenade_from_his_own_barrels_once_and_the_host_takes_two_that_come_together_and_none_that_was_not_bought()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        // Keeps waves out of the match, so the only shots are those of the test.
        WaveDirector.I!.Enabled = false;
        partner.Do(() => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.OwnerLaunch(PlayerCombat.Local.Transform.Position + Vector3.UnitY, Vector3.UnitY * 40f, Vector3.Zero));
        Partner.Play(0.3f);
        // The host has not mounted a launcher for this guest, so he refuses the shot. The guest
        // has already drawn his own grenade, which is cleared away next so that it doesn't spoil
        // the counts.
        Assert.Empty(Scenes.FindAll<LauncherGrenade>());
        partner.Do(() => Scenes.FindAll<LauncherGrenade>()[0].Remove());
        Partner.Play(0.1f);

        var (guest, heard) = (GameSession.I!.players[1], 0);
        PlayerCombat.GunshotHeard.Listen(guest, shooter => heard += shooter == guest ? 1 : 0);
        // Mounted on the host's side, which decides whether a launch counts.
        guest.Object.Get<PlayerNet>()!.Guns.Mount(Attachment.Launcher);
        partner.Do(() =>
        {
            var (body, gear) = (PlayerCombat.Local!.Transform, PlayerCombat.Local.Object.Get<PlayerEquipment>()!);
            var from = body.Position + Vector3.UnitY * 1.6f;
            // Both shots fall into one call with no step between them, so they reach the host
            // together. They fly straight up, to be still in the air when they are counted.
            gear.OwnerLaunch(from, Vector3.UnitY * 40f, from);
            Assert.Single(Scenes.FindAll<LauncherGrenade>());
            gear.OwnerLaunch(from, Vector3.UnitY * 41f, from);
        });
        Partner.Play(0.4f);
        Assert.Equal(2, Scenes.FindAll<LauncherGrenade>().Count);
        // The guest drew two himself and hears of the same two from the host. Each pair must
        // become one: four would mean that he sees them doubled. All carry a RoundId above 0.
        Assert.Equal((2, 2), partner.Get(() => (Scenes.FindAll<LauncherGrenade>().Count, Scenes.FindAll<LauncherGrenade>().Count(grenade => grenade.RoundId > 0))));
        // His companion looks where he shoots, and steps out of his aim.
        Assert.Equal(2, heard);
    }

    /// <summary>One button of a pad does both: the gun that a short press brings up is not aimed.</summary>
    [Fact]
    public void Who_aims_with_a_tap_and_takes_his_other_gun_lowers_it()
    {
        // In this mode a press switches the aim on and it stays on after the button is up, so
        // something else has to end it.
        Options.PadAim.Set(PadAimMode.Tap);
        TrickYard.Enter();
        Gamepad.Connect("Pad");
        var player = PlayerCombat.Local!;
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        player.MountAttachment(player.Current!, Attachment.Launcher, 0);
        Loop.StepFor(1.5f);
        var gun = player.Current;
        Press("pad/leftTrigger");
        Assert.True(player.input!.Frame.aimHeld);
        // Held for only 0.1 s, which changes guns. A longer hold on this button would raise the
        // launcher.
        Press("pad/north", held: 0.1f, after: 1f);
        Assert.NotSame(gun, player.Current);
        Assert.False(player.input.Frame.aimHeld);
    }

    /// <summary>On a slow machine a button is up again before anybody asks, and these two also do something while they are held.</summary>
    [Theory]
    [InlineData("pad/west", true)]
    [InlineData("pad/north", false)]
    public void A_quick_tap_on_a_pad_reloads_or_changes_guns(string button, bool reloads)
    {
        TrickYard.Enter();
        Gamepad.Connect("Pad");
        var player = PlayerCombat.Local!;
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        var gun = player.Current!;
        // With a tube mounted, the north button has two meanings, and a tap must be told from a
        // hold.
        player.MountAttachment(gun, Attachment.Launcher, 0);
        // Leaves room in the magazine and rounds in reserve; with a full gun there would be
        // nothing to reload.
        gun.SetAmmo(10, 90);
        Loop.StepFor(1.5f);
        InputDevices.Tap(button);
        Loop.StepFor(0.1f);
        // A reload keeps the gun and loads it, and a change does neither, so one flag serves for
        // both values.
        Assert.Equal((reloads, reloads), (gun.IsReloading, player.Current == gun));
    }

    /// <summary>Nothing else is on it, so that nobody has to hold it.</summary>
    [Fact]
    public void A_quick_tap_on_a_pad_button_of_its_own_raises_the_launcher()
    {
        // Moves the other actions off the north button before the yard is entered, so that only
        // the launcher is left on it. There is then no hold to wait for.
        GameSettings.SetPad("Swap", "pad/rightStickPress");
        GameSettings.SetPad("Melee", "pad/dpad/up");
        TrickYard.Enter();
        Gamepad.Connect("Pad");
        var player = PlayerCombat.Local!;
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        player.MountAttachment(player.Current!, Attachment.Launcher, 0);
        Loop.StepFor(1.5f);
        // The first tap raises the launcher and the second lowers it again.
        foreach (var raised in new[] { true, false })
        {
            InputDevices.Tap("pad/north");
            Loop.StepFor(0.5f);
            Assert.Equal(raised, player.LauncherActive);
        }
    }

    /// <summary>It went down at the end of that frame, and nobody has held it for half a second.</summary>
    [Fact]
    public void A_tap_in_a_long_frame_changes_guns_too()
    {
        TrickYard.Enter();
        Gamepad.Connect("Pad");
        var player = PlayerCombat.Local!;
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        var gun = player.Current!;
        player.MountAttachment(gun, Attachment.Launcher, 0);
        Loop.StepFor(1.5f);
        InputDevices.Feed("pad/north", 1f);
        // One frame of half a second with the button down. Counting the whole frame as time held
        // would raise the launcher, though the press was only just seen.
        Loop.Step(0.5f);
        InputDevices.Feed("pad/north", 0f);
        Loop.StepFor(0.1f);
        Assert.Equal((false, false), (player.LauncherActive, player.Current == gun));
    }

    /// <summary>He pressed the button before a bench, and has gone on when he lets go.</summary>
    [Fact]
    public void Who_passes_something_to_use_reloads_with_a_tap()
    {
        TrickYard.Enter();
        Gamepad.Connect("Pad");
        var player = PlayerCombat.Local!;
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        var gun = player.Current!;
        gun.SetAmmo(10, 90);
        // Placed 1.5 m along the line of sight, so that the player has it in focus without moving.
        var bench = new SceneObject("Bench") { Transform = { Position = player.rig!.AimOrigin + player.rig.AimForward * 1.5f } };
        bench.Add<AttachmentStation>();
        bench.Add<BoxCollider>(static box => box.Size = Vector3.One);
        Loop.StepFor(1.5f);
        Assert.True(player.input!.interactAvailable);
        InputDevices.Feed("pad/west", 1f);
        Loop.StepFor(0.05f);
        // With something to use before him, the press alone may not reload yet.
        Assert.False(gun.IsReloading);
        // The bench goes while the button is still down. On release there is nothing left to use,
        // so the tap must count as a reload.
        bench.DestroyNow();
        Loop.StepFor(0.05f);
        InputDevices.Feed("pad/west", 0f);
        Loop.StepFor(0.05f);
        Assert.True(gun.IsReloading);
    }

    /// <summary>That button does something only when it is let go, and the film is over by then.</summary>
    [Fact]
    public void Who_ends_a_film_with_the_button_of_his_launcher_keeps_his_gun()
    {
        TrickYard.Enter();
        CinematicDirector.Boot();
        var pad = Gamepad.Connect("Pad");
        var player = PlayerCombat.Local!;
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        player.MountAttachment(player.Current!, Attachment.Launcher, 0);
        Loop.StepFor(1.5f);
        var gun = player.Current;
        CinematicDirector.I!.CutBegin(player);
        // Pressed while the film runs and let go after it has ended. Since a tap takes effect on
        // release, the player would otherwise change guns without having asked for it.
        pad.Feed("north", 1f);
        Loop.StepFor(0.1f);
        CinematicDirector.I.CutEnd(fadeHud: false);
        Loop.StepFor(0.1f);
        pad.Feed("north", 0f);
        Loop.StepFor(1f);
        Assert.Same(gun, player.Current);
    }

    /// <summary>
    /// The long frame of 0.3 s checks that raising, firing and loading also work when several
    /// things fall into one step.
    /// </summary>
    [Theory]
    [InlineData(Attachment.Launcher, 1f / 60f)]
    [InlineData(Attachment.Launcher, 0.3f)]
    [InlineData(Attachment.Shotgun, 1f / 60f)]
    public void What_hangs_under_a_barrel_is_raised_fired_and_loaded_without_touching_the_gun(Attachment tube, float frame)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // Without the director no wave starts, so nobody disturbs the player or his ammunition.
        WaveDirector.I!.Object.DestroyNow();
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        var gun = player.Current!;
        player.MountAttachment(gun, tube, 0);
        // Notes tube, spare rounds and magazine at the start. Each later check compares all three,
        // so a shot or reload that went to the wrong gun shows at once.
        var (loaded, spare, rounds) = (gun.LauncherLoaded, gun.LauncherReserve, gun.Mag);
        Loop.StepFor(1.5f, frame);
        Press("key/5");
        Assert.True(player.LauncherActive);
        Press("mouse/leftButton");
        Assert.Equal((loaded - 1, spare, rounds), (gun.LauncherLoaded, gun.LauncherReserve, gun.Mag));
        Press("key/r");
        Loop.StepFor(3.6f, frame);
        // One round was fired, so loading takes one from the spare and the tube is full again. The
        // magazine must not have changed at any point.
        Assert.Equal((loaded, spare - 1, rounds), (gun.LauncherLoaded, gun.LauncherReserve, gun.Mag));

        // Before a bench, the key turns what it offers.
        var bench = new SceneObject("Bench") { Transform = { Position = player.rig!.AimOrigin + player.rig.AimForward * 1.5f } };
        var offers = bench.Add<AttachmentStation>();
        bench.Add<BoxCollider>(box => box.Size = Vector3.One);
        Loop.StepFor(0.3f, frame);
        Assert.Same(bench, player.FocusedInteractable.Live()?.Object);
        // The same key now turns the offer and doesn't reload, so the index must differ after the
        // press.
        var offered = offers.Decide(player).Index;
        Press("key/r");
        Assert.NotEqual(offered, offers.Decide(player).Index);
        bench.DestroyNow();

        // Another gun in the hands: the trigger is that gun's.
        Press("key/2");
        Assert.False(player.LauncherActive);
        Assert.Empty(Errors);

        // Steps with the frame length under test. The key is down for exactly one step, and the
        // 0.9 s after it let raising or firing finish.
        void Press(string key)
        {
            InputDevices.Feed(key, 1f);
            Loop.Step(frame);
            InputDevices.ReleaseAll();
            Loop.StepFor(0.9f, frame);
        }
    }

    /// <summary>Also for whoever looks around a corner, and sees the world aslant.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("mouse/backButton")]
    [InlineData("mouse/forwardButton")]
    public void The_mark_for_a_distance_lies_where_a_grenade_comes_down_there(string leans)
    {
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        player.MountAttachment(player.Current!, Attachment.Launcher, 0);
        Loop.StepFor(1.5f);
        Press("key/5", after: 0.5f);
        InputDevices.Feed("mouse/rightButton", 1f);
        if (leans.Length > 0) InputDevices.Feed(leans, 1f);
        Loop.StepFor(1f);
        var (eyes, aim) = (player.rig!.cam!, Look.Angles(player.rig.AimRotation));
        // Works out where the mark belongs: the aim is tilted by the hold-over for 150 m, and a
        // point that far along it is projected through the camera. Leaning rolls the picture, and
        // the projection takes that into account.
        var seen = eyes.WorldToScreen(eyes.Transform.Position + Look.Euler(aim.X + LauncherGrenade.HoldOverDegrees(150f), aim.Y).Forward() * 150f);
        var mark = Scenes.FindObject("Bar150")!.Get<UiRect>()!;
        // Compares the middle of the mark in screen pixels. One percent of the height is allowed,
        // whatever the resolution is.
        Assert.InRange(Vector2.Distance(mark.ToScreen(mark.Size * 0.5f), new Vector2(seen.X, seen.Y)), 0f, 0.01f * Screen.Height);
    }

    [Fact]
    public void A_blow_with_the_knife_ends_the_loading_of_the_tube()
    {
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        var gun = player.Current!;
        player.MountAttachment(gun, Attachment.Launcher, 0);
        Loop.StepFor(1.5f);
        Press("key/5", after: 0.5f);
        gun.TryFireLauncher(Clock.Time);
        Loop.StepFor(0.5f);
        // Firing empties the tube and loading starts by itself. This must be under way, or the
        // blow would have nothing to end.
        Assert.True(gun.LauncherReloading);
        Press("key/v");
        Assert.Equal((1, false), (player.Blows, gun.LauncherReloading));
    }

    /// <summary>Many load once more while they wait for the helicopter, and the last film begins.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_goes_on_loading_when_the_run_is_over(bool tube)
    {
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        var gun = player.Current!;
        player.MountAttachment(gun, Attachment.Launcher, 0);
        gun.SetAmmo(10, 90);
        Loop.StepFor(1.5f);
        // The tube has to be raised and fired first. Otherwise the reload key would load the
        // rifle, which is the other case.
        if (tube)
        {
            Press("key/5", after: 0.5f);
            gun.TryFireLauncher(Clock.Time);
        }

        Press("key/r");
        // Exactly one of the two loads, so each case really tests its own kind of loading.
        Assert.Equal((!tube, tube), (gun.IsReloading, gun.LauncherReloading));
        GameSession.I!.ServerEndRun();
        Loop.StepFor(0.1f);
        Assert.Equal((false, false), (gun.IsReloading, gun.LauncherReloading));
    }

    [Fact]
    public void A_guest_hits_with_the_shotgun_under_his_barrel_once_the_host_has_sold_it()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var net = GameSession.I!.players[1].Object.Get<PlayerNet>()!;
        net.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        Partner.Play(0.5f);
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, net.Transform.Position + net.Transform.Forward * 4f, -62.6f);
        // Switched off, so that he stays where the shots go and does nothing himself.
        enemy.Enabled = false;
        partner.Do(() =>
        {
            // The guest mounts the shotgun on his own side only. The host's ledger knows nothing
            // of it until Mount is called there.
            PlayerCombat.Local!.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
            PlayerCombat.Local.MountAttachment(PlayerCombat.Local.Current!, Attachment.Shotgun, 0);
        });
        Partner.Play(1.5f);
        Press("key/5");
        Press("mouse/leftButton");
        // The shot was fired on the guest's side, but the host doesn't count it, so the enemy
        // keeps his full health.
        Assert.Equal(1f, enemy.Health!.Fraction);
        net.Guns.Mount(Attachment.Shotgun);
        Press("mouse/leftButton");
        Assert.InRange(enemy.Health.Fraction, 0f, 0.9f);
        Assert.Equal(2, partner.Get(() => PlayerCombat.Local!.Current!.LauncherLoaded));

        // The gun is seen to jump.
        partner.Do(() => InputDevices.Feed("mouse/leftButton", 1f));
        Partner.Play(0.1f);
        Assert.True(partner.Get(() => PlayerCombat.Local!.Object.Get<PlayerNet>()!.Acts.Fires));

        void Press(string key)
        {
            partner.Do(() => InputDevices.Feed(key, 1f));
            Partner.Play(0.1f);
            partner.Do(() => InputDevices.ReleaseAll());
            Partner.Play(0.9f);
        }
    }

    /// <summary>Whatever the host doesn't count, a guest's shots don't do.</summary>
    [Fact]
    public void The_host_counts_all_that_a_guest_gets_when_he_fills_one_gun()
    {
        PortStreet.Enter();
        var (player, rifle) = (PlayerCombat.Local!, EnemyLoadout.W("Kestrel")!);
        player.perks!.Grant(Perk.QuickDraw, Perk.None, out _);
        var (guest, tier) = (new GunLedger(), 1);
        guest.Fill(rifle);
        guest.Mount(Attachment.Launcher);
        guest.Mount(Attachment.Shotgun);
        // Fills the same gun several times and uses up everything in between. Each filling must
        // again allow a full tube and a full reserve of both kinds, or later shots would be
        // refused.
        for (var filled = 0; filled < 5; filled++)
        {
            guest.Fill(rifle);
            for (var grenade = 0; grenade < WeaponInstance.LauncherCapacity + WeaponInstance.LauncherReserveMax; grenade++) Assert.True(guest.Launch());
            for (var shell = 0; shell < WeaponInstance.UnderShotgunCapacity + WeaponInstance.UnderShotgunReserveMax; shell++) Assert.True(guest.Fire(UnderShotgunWeapon.Data, ref tier));
        }

        foreach (var data in GameAssets.I!.weapons.Concat(GameAssets.I.mapRewardWeapons))
        {
            // This gun only serves as a measure: with the highest reward level, the larger
            // magazine and all upgrades it holds the most that a player can have of it.
            var gun = player.Loaded(data);
            gun.RewardLevel = RewardGunUpgrades.MaxLevel(data.rewardMech);
            gun.Mount(Attachment.ExtendedMag, 0);
            // Upgrade returns false when nothing more can be raised, which ends the loop.
            while (gun.Upgrade(0)) { }
            guest.Fill(data);
            // Starts at 0 and includes the sum, so it asks for one round more than magazine and
            // reserve hold: 30 and 90 would make 121 shots.
            for (var round = 0; round <= gun.MagSize + gun.MaxReserve; round++) Assert.True(guest.Fire(data, ref tier), $"round {round} of {data.Name}");
        }
    }
}
