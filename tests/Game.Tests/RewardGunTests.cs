/*
 * Plays the guns that maps pay through the running game and checks ammunition, scene objects,
 * events and player state. Most tests call Holding first, which loads the street, takes away the
 * wave director and puts the gun in hand, and then feed input or call Pull. Nothing fed, moved or
 * spawned takes effect until Loop is stepped, so the waits between the steps are part of each
 * test. The tests of progress set the rank in the profile first and then ask MapRewardGuns or
 * RewardGunUpgrades without a shot. Those for two players act for the guest inside partner.Do,
 * while code outside it sees the host's world.
 */
namespace Quellor.Game.Tests;

/// <summary>Guns that maps pay: what each does that no gun for sale can, how they are earned, and how they grow.</summary>
public sealed class RewardGunTests : GameTest
{
    [Fact]
    public void Both_guns_of_a_pair_answer_one_pull_while_the_other_trigger_is_held()
    {
        var player = Holding("MG_Akimbo_Zirodidez");
        Pull(0.03f);
        Assert.Equal(23, player.Current!.Mag);
        Loop.StepFor(0.4f);
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(0.1f);
        // The right button is still down from the feed above. With it held, one click takes two
        // rounds, 23 to 21, where the first click took a single one.
        Pull(0.03f);
        Assert.Equal(21, player.Current.Mag);
    }

    [Fact]
    public void Barrels_have_to_turn_before_anything_leaves_them_and_slow_their_bearer()
    {
        var player = Holding("MG_Minigun_Panefall");
        InputDevices.Feed("mouse/leftButton", 1f);
        // After 0.45 s of holding the trigger the magazine must still be full at 250. The button
        // stays down, so the next check comes at 1.05 s in all, and by then more than five rounds
        // must be gone.
        Loop.StepFor(0.45f);
        Assert.Equal(250, player.Current!.Mag);
        Loop.StepFor(0.6f);
        Assert.True(player.Current.Mag < 245);
        // Both factors have to apply at once, 0.82 * 0.7 = 0.574, while the trigger is still held.
        Assert.Equal(0.82f * 0.7f, player.motor!.speedMultiplier, 0.01f);
    }

    [Fact]
    public void A_bolt_sticks_and_comes_back_to_whoever_walks_past_unless_it_was_made_to_burst()
    {
        var player = Holding("MG_Crossbow_Dustline");
        var bow = player.Current!;
        Pull(0.05f);
        Loop.StepFor(1f);
        var bolt = Assert.Single(Scenes.FindAll<RewardBolt>());
        Assert.True(bolt.Stuck);
        // The bow has loaded its next bolt out of the reserve by the time the reserve is read.
        // Read earlier, that loading would be mixed up with the bolt that comes back.
        Loop.StepFor(3f);
        var spare = bow.Reserve;
        // The bolt sits at about the height of the shot, so the player is put 1.2 below it and 0.6
        // short of it. That brings his body to the bolt without pushing him into the wall.
        player.motor!.Teleport(bolt.Transform.Position - Vector3.UnitY * 1.2f - player.Transform.Forward * 0.6f, PortStreet.Yaw);
        Loop.StepFor(0.1f);
        Assert.Equal(spare + 1, bow.Reserve);
        Assert.Empty(Scenes.FindAll<RewardBolt>());
        Assert.Empty(Errors);
    }

    /// <summary>The first one out of a full pouch strikes at his feet, and the bow isn't loaded yet.</summary>
    [Fact]
    public void A_bolt_is_not_lost_because_there_is_no_room_for_it_yet()
    {
        var player = Holding("MG_Crossbow_Dustline");
        var all = player.Current!.TotalAmmo;
        // A positive pitch looks down; the test that shoots into the sky uses -80. At 80 degrees
        // the bolt lands within reach of the shooter at once.
        player.motor!.AddLook(0f, 80f);
        Loop.StepFor(0.2f);
        Pull(0.05f);
        Assert.Equal(all - 1, player.Current.TotalAmmo);
        // Right after the shot the total is one short, because the pouch is full and cannot take
        // the bolt. Loading the bow moves one bolt out of the pouch, which makes room, and the
        // bolt at his feet must then be picked up without another step.
        Loop.StepFor(4f);
        Assert.Equal(all, player.Current.TotalAmmo);
        Assert.Empty(Scenes.FindAll<RewardBolt>());
    }

    /// <summary>None hangs in the air where somebody stood.</summary>
    [Fact]
    public void A_bolt_that_has_killed_lies_beside_the_dead_and_can_be_taken_back()
    {
        var player = Holding("MG_Crossbow_Dustline");
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, player.Transform.Position + player.Transform.Forward * 6f);
        Loop.StepFor(0.05f);
        // A disabled enemy stays where he was spawned, six units ahead in the line of fire.
        enemy.Enabled = false;
        // With one point of health left a hit kills, whatever the damage of the bow.
        enemy.Health!.ServerSetCurrent(1f);
        Pull(0.05f);
        Loop.StepFor(1f);
        Assert.True(enemy.IsDead);
        var bolt = Assert.Single(Scenes.FindAll<RewardBolt>());
        // Measured from the player's own position, which is at street level. A bolt left hanging
        // at chest height, where it struck, would fall outside the 0.2.
        Assert.InRange(bolt.Transform.Position.Y - player.Transform.Position.Y, 0f, 0.2f);
        Loop.StepFor(2f);
        // Read only now, so that the loading after the shot is over and the difference of one is
        // the bolt picked up.
        var spare = player.Current!.Reserve;
        player.motor!.Teleport(bolt.Transform.Position, PortStreet.Yaw);
        Loop.StepFor(0.1f);
        Assert.Equal(spare + 1, player.Current.Reserve);
        Assert.Empty(Errors);
    }

    /// <summary>Moves somebody when guns and what they fire have had their turn.</summary>
    [Order(update: 100)]
    private sealed class Shove : Component
    {
        /// <summary>
        /// Moves by a fixed 0.5 for each update, whatever the frame time. One step therefore shifts
        /// the enemy by five times the 0.1 that the test allows, and a bolt that follows a frame
        /// late is caught.
        /// </summary>
        protected override void OnUpdate() => Transform.Position += Vector3.UnitX * 0.5f;
    }

    [Fact]
    public void A_bolt_stays_in_whoever_moves_on_with_it()
    {
        var player = Holding("MG_Crossbow_Dustline");
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, player.Transform.Position + player.Transform.Forward * 6f);
        Loop.StepFor(0.05f);
        (enemy.Enabled, enemy.Walk.Enabled) = (false, false);
        // He has to live through the hit, since a bolt that kills drops to the ground instead of
        // staying in him.
        enemy.Health!.Invulnerable.Hold(this);
        Pull(0.05f);
        Loop.StepFor(0.5f);
        var bolt = Assert.Single(Scenes.FindAll<RewardBolt>());
        // Taken in the enemy's own space. If the bolt rides along, this point stays the same while
        // both move through the world.
        var seat = enemy.Transform.InverseTransformPoint(bolt.Transform.Position);
        enemy.Object.Add<Shove>();
        // Exactly one frame: Shove runs late in it, at order 100, and the bolt must already have
        // followed when the frame is over.
        Loop.Step(1f / 60f);
        Assert.Equal(0f, Vector3.Distance(seat, enemy.Transform.InverseTransformPoint(bolt.Transform.Position)), 0.1f);
    }

    /// <summary>Gunships fly higher than any roof.</summary>
    [Fact]
    public void A_bolt_comes_down_from_whatever_it_stuck_in_however_high_that_was()
    {
        TrickYard.Enter();
        var craft = new SceneObject("Craft") { Transform = { Position = Vector3.UnitY * 36f } };
        // One unit thick and centred at 36, so its underside is at 35.5. A bolt that starts at 30
        // and sticks in it ends above 35, which the check below relies on.
        craft.Add<BoxCollider>(static box => box.Size = new Vector3(4f, 1f, 4f));
        var bow = GameAssets.I!.mapRewardWeapons.Concat(GameAssets.I.rewardPrototypes).First(static one => one.Name == "MG_Crossbow_Dustline");
        // Launched without a shooter, almost straight up at 60 units a second. The 5.5 units to
        // the craft take about a tenth of a second, well inside the half second that follows.
        var bolt = RewardBolt.Spawn(1, null, bow, explosive: false, Vector3.UnitY * 30f, new Vector3(1f, 60f, 0f), Vector3.UnitY * 30f, null, null);
        Loop.StepFor(0.5f);
        Assert.True(bolt.Stuck && bolt.Transform.Position.Y > 35f);
        // With the craft gone nothing carries the bolt. It must not stay at 35 but come down to
        // the ground, between 0 and 0.1.
        craft.Destroy();
        Loop.StepFor(7f);
        Assert.InRange(bolt.Transform.Position.Y, 0f, 0.1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_bolt_shot_into_the_sky_comes_to_rest_there_and_is_not_lost()
    {
        var player = Holding("MG_Crossbow_Dustline");
        player.motor!.AddLook(0f, -80f);
        Loop.StepFor(0.2f);
        Pull(0.05f);
        Loop.StepFor(3.2f);
        // Nothing was in its way, yet the bolt must still exist, count as stuck and be more than
        // ten units up.
        var bolt = Assert.Single(Scenes.FindAll<RewardBolt>());
        Assert.True(bolt.Stuck && bolt.Transform.Position.Y > 10f);
    }

    [Fact]
    public void Who_changes_his_bolts_to_and_fro_does_not_read_last_what_he_has_put_away()
    {
        var player = Holding("MG_Crossbow_Dustline");
        player.Current!.RewardAltLeft = 3;
        // Three presses end on the explosive bolts: on, off, on. The second one chose plain bolts
        // again, and its notice is out of date as soon as the third comes.
        for (var i = 0; i < 3; i++) Press("key/5", 0.1f, after: 0.2f);
        Assert.True(player.RewardExplosiveSelected);
        // Until gives false when the condition has not come true within the time. For four seconds
        // no toast may read BOLTS, the choice that he has already left.
        Assert.False(TrickYard.Until(static () => Scenes.FindAll<UiText>().Exists(static text => text is { Text: "BOLTS", Object.Name: "Toast" }), 4f));
    }

    /// <summary>It is armed before it is out of reach of its own blast. It is meant for others, and a string alarms nobody.</summary>
    [Fact]
    public void A_bolt_that_bursts_close_by_spares_its_shooter_and_no_enemy_hears_it_leave()
    {
        var player = Holding("MG_Crossbow_Dustline");
        var (blasts, heard) = (0, 0f);
        Explosions.Exploded.ListenAlways(_ => blasts++);
        // Keeps the largest radius of the noises made within 2.5 units of the player. Noise from
        // further off, such as that of the burst itself, is left out, so a silent shot leaves this
        // at 0.
        NoiseBus.Emitted.ListenAlways((at, radius, _) => heard = Vector3.Distance(at, player.Transform.Position) < 2.5f ? Math.Max(heard, radius) : heard);
        // Looking down by 29 degrees, the line of sight meets the ground at about twice the height
        // of the eye, as 1 / sin 29° is 2.06. That is close enough for the blast to reach him.
        player.motor!.AddLook(0f, 29f);
        // Without armor, damage from the blast would show in his health and not be soaked up
        // first.
        player.health!.LoseArmor();
        player.Current!.RewardAltLeft = 1;
        InputDevices.Feed("key/5", 1f);
        Loop.StepFor(0.1f);
        // The key has to come up before the shot, so that the choice is made by one short press
        // and nothing else is held during the pull.
        InputDevices.ReleaseAll();
        Assert.True(player.RewardExplosiveSelected);
        Pull(0.05f);
        Loop.StepFor(1f);
        // One tuple for three rules: a single blast, health still at its maximum, and no noise at
        // the shooter.
        Assert.Equal((1, player.health.max, 0f), (blasts, player.health.Current, heard));
    }

    /// <summary>Powder is felt below the shot; a string has none.</summary>
    [Theory]
    [InlineData("MG_Magnum_Redline", true)]
    [InlineData("MG_Crossbow_Dustline", false)]
    public void A_crossbow_does_not_thump_like_a_gun(string name, bool thumps)
    {
        Holding(name);
        Pull(0.05f);
        // Checked while the clip would still be playing, right after the pull. The case with the
        // magnum proves that this search does find the thump when there is one.
        Assert.Equal(thumps, Scenes.FindAll<SoundSource>().Exists(static source => source.Playing && source.Clip == FeelV4Punch.Thump));
    }

    /// <summary>Nobody would look for them behind the key of a launcher that he doesn't have.</summary>
    [Theory]
    [InlineData(false, "EXPLOSIVE BOLTS 3 5")]
    [InlineData(true,  "EXPLOSIVE BOLTS 3 HOLD Y")]
    public void Bolts_that_burst_are_counted_beside_the_ammunition_with_the_key_that_chooses_them(bool byPad, string told)
    {
        var player = Holding("MG_Crossbow_Dustline");
        // Moving the stick makes the pad the device in use, and the hint must then change from the
        // key 5 to HOLD Y.
        if (byPad) Gamepad.Connect("Pad").Feed("leftStick", new Vector2(0f, 0.7f));
        Loop.StepFor(0.2f);
        var (chip, words) = (Scenes.FindObject("Launcher")!, new List<UiText>());
        chip.GetInChildren(words);
        // Empty texts are left out and the rest joined in the order of the children: the name, the
        // number left and the key. "EXPLOSIVE BOLTS 3 5" thus means three bolts, chosen with key
        // 5.
        Assert.Equal(told, string.Join(' ', words.Select(static text => text.Text).Where(static text => text.Length > 0)));
        // With no explosive bolt left, the whole chip goes, not just its number.
        player.Current!.RewardAltLeft = 0;
        Loop.StepFor(0.1f);
        Assert.False(chip.Active);
    }

    /// <summary>One button of a pad changes guns when it is tapped, and bolts when it is held.</summary>
    [Theory]
    [InlineData(0.1f, false)]
    [InlineData(0.5f, true)]
    public void A_pad_chooses_the_bolts_that_burst(float seconds, bool chosen)
    {
        var player = Holding("MG_Crossbow_Dustline");
        var bow = player.Current;
        // A tap needs a second gun to change to; without one the bow would stay in hand in both
        // cases.
        player.AddWeapon(EnemyLoadout.W("Kestrel"));
        Gamepad.Connect("Pad");
        Press("pad/north", seconds, after: 0.1f);
        // After a tap of 0.1 s both are false: another gun is in hand and the bolts are unchanged.
        // After 0.5 s both are true: the bow stayed and the explosive bolts are chosen.
        Assert.Equal((chosen, chosen), (player.RewardExplosiveSelected, player.Current == bow));
    }

    [Theory]
    [InlineData("MG_GrenadeLauncher_Rimeyard")]
    [InlineData("MG_LockOn_Stillcrane")]
    public void What_is_launched_bursts_and_costs_one_round(string name)
    {
        var player = Holding(name);
        // Magazine and reserve are counted together, so a reload during the wait below changes
        // nothing and only the launched round is missing.
        var (all, blasts) = (player.Current!.Mag + player.Current.Reserve, 0);
        Explosions.Exploded.ListenAlways(_ => blasts++);
        Pull(0.05f);
        // His partner sees the gun jump.
        Assert.True(player.Object.Get<PlayerNet>()!.Acts.Fires);
        Loop.StepFor(3.5f);
        Assert.Equal((all - 1, true), (player.Current.Mag + player.Current.Reserve, blasts > 0));
        Assert.Empty(Errors);
    }

    /// <summary>The gun is up before the second half comes, and there are few rounds for it.</summary>
    [Theory]
    [InlineData("MG_Crossbow_Dustline")]
    [InlineData("MG_GrenadeLauncher_Rimeyard")]
    [InlineData("MG_LockOn_Stillcrane")]
    public void Who_ends_a_pause_by_a_slow_double_click_launches_nothing(string name)
    {
        var gun = Holding(name).Current!;
        var all = gun.TotalAmmo;
        Press("key/escape", after: 0.6f);
        // Clicking the first button of the menu ends the pause. This is the first half of the
        // double click, and 0.25 s pass before the second.
        Click(Scenes.FindFirst<PauseMenu>()!.Object.GetInChildren<UiButton>()!.Object, after: 0.25f);
        Assert.False(GameSession.I!.IsPaused);
        // The second half lands in the game. It must not fire, neither at once nor in the 0.6 s
        // after it.
        Press("mouse/leftButton", after: 0.6f);
        Assert.Equal(all, gun.TotalAmmo);
        // The next press fires as usual, so only the click that belonged to the menu is swallowed.
        Press("mouse/leftButton");
        Assert.Equal(all - 1, gun.TotalAmmo);
    }

    /// <summary>Its first metres are for whoever fires it.</summary>
    [Theory]
    [InlineData(7f, false)]
    [InlineData(10f, true)]
    public void A_blast_is_only_foretold_where_the_shell_will_burst(float distance, bool bursts)
    {
        TrickYard.Enter();
        TrickYard.Wall(distance, height: 4f);
        // Equipped by hand, because Holding would load the street and the wall at a known distance
        // would be gone. The 1.2 s after it are the same wait that Holding gives.
        PlayerCombat.Local!.AddWeapon(GameAssets.I!.mapRewardWeapons.First(static one => one.Name == "MG_GrenadeLauncher_Rimeyard"), equip: true);
        Loop.StepFor(1.2f);
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(0.5f);
        // Read before the shot, while he still aims, so that it is a forecast and not a trace of
        // the burst.
        var foretold = Scenes.FindAll<GroundRing>().Single(static ring => ring.Object.Name == "Blast").Visible;
        var blasts = 0;
        Explosions.Exploded.ListenAlways(_ => blasts++);
        Pull(0.05f);
        Loop.StepFor(1f);
        // Forecast and outcome must agree. At 7 units the ring is hidden and the shell does not
        // burst; at 10 the ring shows and there is one blast.
        Assert.Equal((bursts, bursts ? 1 : 0), (foretold, blasts));
    }

    /// <summary>Some bosses are out of sight and out of reach until their helicopter lets them down. A glass roof hides nobody.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_rocket_locks_on_to_nobody_who_is_still_hidden(bool hidden, bool behindGlassRoof)
    {
        var player = Holding("MG_LockOn_Stillcrane");
        var enemy = EnemyPool.Spawn(EnemyRole.Armored, player.Transform.Position + player.Transform.Forward * 9f);
        enemy.Enabled = false;
        if (hidden) enemy.Combatant!.Hidden.Hold(this);
        // The pane stands at 4 units, between the player and the enemy at 9, and is 8 by 8, so the
        // line of sight goes through it. The lock must hold all the same.
        if (behindGlassRoof)
            new SceneObject("DX_Glass roof") { Layer = GameLayers.Destructible, Transform = { Position = player.Transform.Position + player.Transform.Forward * 4f, Rotation = player.Transform.Rotation } }
                .Add<BoxCollider>(static glass => glass.Size = new Vector3(8f, 8f, 0.1f));
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(1f);
        // The lock is expected in the plain case and behind glass. Only the hold on Hidden leaves
        // the player without a target.
        Assert.Equal(hidden ? null : enemy.Combatant, player.RewardLockTarget);
        // Nor is he whom an order means.
        Assert.Equal(hidden ? null : enemy, CompanionCommandBus.Meant(player, enemy.Combatant!.ChestPoint, null));
    }

    [Fact]
    public void The_frame_around_a_target_stays_on_him_while_the_view_moves()
    {
        var player = Holding("MG_LockOn_Stillcrane");
        var enemy = EnemyPool.Spawn(EnemyRole.Armored, player.Transform.Position + player.Transform.Forward * 9f);
        enemy.Enabled = false;
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(1f);
        player.motor!.AddLook(0f, 3f);
        // A single frame after the view has turned by 3 degrees. A frame drawn from the last view
        // would be off by that turn.
        Loop.Step(1f / 60f);
        var (display, seen, bars) = (PlayerHud.Local!.Root, Camera.Main!.WorldToScreen(enemy.Combatant!.ChestPoint), new List<UiImage>());
        Scenes.FindFirst<RewardLockHud>()!.Object.GetInChildren(bars);
        // The mean of the bars' positions is the middle of the frame, whichever bar comes first.
        var middle = bars.Aggregate(Vector2.Zero, static (sum, bar) => sum + bar.Rect.Position) / bars.Count;
        // The point on the screen is turned into units of the display, and half its size is taken
        // off because the bars are placed from its middle. One unit of difference is allowed.
        Assert.Equal(0f, Vector2.Distance(middle, display.FromScreen(new Vector2(seen.X, seen.Y)) - display.Size * 0.5f), 1f);
    }

    [Fact]
    public void A_thermal_scope_shows_who_is_warm_only_while_one_looks_through()
    {
        var player = Holding("MG_Thermal_Nightweir");
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, player.Transform.Position + player.Transform.Forward * 6f);
        enemy.Enabled = false;
        Loop.StepFor(0.1f);
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(1f);
        Assert.True(enemy.Body!.ThermalHot);
        // Nor is a film seen through it, though the gun stays up.
        PlayerHud.Opacity.Hold(this, 0f);
        Loop.StepFor(0.1f);
        Assert.False(enemy.Body.ThermalHot);
        // The right button has been down all along, so the warmth must come back without aiming
        // anew.
        PlayerHud.Opacity.Release(this);
        Loop.StepFor(0.1f);
        Assert.True(enemy.Body.ThermalHot);
        InputDevices.Feed("mouse/rightButton", 0f);
        Loop.StepFor(0.3f);
        Assert.False(enemy.Body.ThermalHot);
    }

    /// <summary>It turns to him, though he stands aside, and nobody has to aim. Whoever is still in his helicopter is spared.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_charged_lance_sends_lightning_that_finds_its_way(bool hidden)
    {
        var player = Holding("MG_Lance");
        // Nine ahead and three to the right is about 18 degrees off the line of aim, so a straight
        // shot would miss him.
        var aside = player.Transform.Position + player.Transform.Forward * 9f + player.Transform.Right * 3f;
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, aside);
        enemy.Enabled = !hidden;
        if (hidden) enemy.Combatant!.Hidden.Hold(this);
        // A pull of 0.6 s is too short to charge the lance, and the enemy must live through it.
        // The one of 1.2 s below kills him, unless he is hidden.
        Pull(0.6f);
        Loop.StepFor(1f);
        Assert.False(enemy.IsDead);
        Pull(1.2f);
        Loop.StepFor(1.5f);
        Assert.Equal(!hidden, enemy.IsDead);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_guns_of_a_pair_take_turns()
    {
        var player = Holding("MG_Akimbo_Zirodidez");
        var view = player.viewModel!;
        // ToArray runs the sequence, so the four pulls happen there, one after the other.
        var mouths = Enumerable.Range(0, 4).Select(_ =>
        {
            // In the space of the view a positive X is the right gun and a negative one the left.
            // It is read before the pull and so tells which gun is about to fire.
            var mouth = view.Transform.InverseTransformPoint(view.Muzzle.Position).X;
            Pull(0.05f);
            Loop.StepFor(0.2f);
            return MathF.Sign(mouth);
        }).ToArray();
        Assert.Equal([1, -1, 1, -1], mouths);
    }

    /// <summary>Nobody sees the other one meanwhile.</summary>
    [Fact]
    public void While_the_left_hand_throws_only_the_right_gun_of_a_pair_fires()
    {
        var player = Holding("MG_Akimbo_Zirodidez");
        var view = player.viewModel!;
        // One shot hands the turn to the left gun. Without it the muzzle would be on the right
        // anyway, and the check during the throw would prove nothing.
        Pull(0.05f);
        Loop.StepFor(0.2f);
        Assert.True(IsLeft());
        InputDevices.Feed("key/q", 1f);
        Loop.StepFor(0.5f);
        Assert.False(IsLeft());

        bool IsLeft() => view.Transform.InverseTransformPoint(view.Muzzle.Position).X < 0f;
    }

    [Fact]
    public void The_left_gun_of_a_pair_comes_back_in_the_hand_that_has_thrown()
    {
        var player = Holding("MG_Akimbo_Zirodidez");
        var arms = player.viewModel!.Arms!;
        // The distance from hand to gun at rest is the measure for each later frame.
        var (held, gone) = (Away(), false);
        InputDevices.Tap("key/g");
        for (var i = 0; i < 60; i++)
        {
            Loop.Step(1f / 60f);
            // Remembers whether the left gun was put away at some time. Otherwise a gun that never
            // left the hand would pass.
            gone |= !arms.AkimboMuzzle.Exists();
            // The gun is checked in each frame that has it, not just at the end, so one that shows
            // up away from the hand and slides into it fails. Away also needs the muzzle to exist.
            if (arms.AkimboMuzzle.Exists()) Assert.InRange(Away(), held - 0.05f, held + 0.05f);
        }

        Assert.True(gone && arms.AkimboMuzzle.Exists());

        float Away() => Vector3.Distance(arms.HandL.Position, arms.AkimboMuzzle!.Position);
    }

    [Fact]
    public void Both_guns_of_an_empty_pair_stand_open_while_they_are_loaded()
    {
        var player = Holding("MG_Akimbo_Zirodidez");
        // An empty magazine with rounds in reserve starts the reload without a key being pressed.
        player.Current!.SetAmmo(0, 24);
        Loop.StepFor(1f);
        Assert.True(player.Current.IsReloading);
        var right = player.viewModel!.Art!.slide!;
        // The left gun is reached through the parent of its muzzle, and its slide by the name that
        // the right one has.
        var left = player.viewModel.Arms!.AkimboMuzzle!.Parent!.Find(right.Object.Name)!;
        Assert.Equal(right.LocalPosition, left.LocalPosition);
    }

    /// <summary>The last flash was at the left gun, which goes with its pair.</summary>
    [Fact]
    public void A_pair_that_replaces_another_flashes_too()
    {
        var player = Holding("MG_Akimbo_Zirodidez");
        Pull(0.05f);
        Loop.StepFor(0.2f);
        // The second shot of a pair comes from the left gun, so the flash was last there when the
        // pair is replaced on the next line.
        Pull(0.05f);
        player.AddWeapon(GameAssets.I!.mapRewardWeapons.First(static gun => gun.Name == "MG_RailLance_Kilnscar"), equip: true);
        Loop.StepFor(1.2f);
        InputDevices.Feed("mouse/leftButton", 1f);
        Loop.StepFor(0.2f);
        Assert.True(player.viewModel!.Transform.FindDeep("FlashCore") is { Object.Active: true });
    }

    [Theory]
    [InlineData(49, 0, 100)]
    [InlineData(50, 1, 100)]
    [InlineData(100, 3, 100)]
    [InlineData(100, 0, 1)]
    public void A_climb_pays_a_gun_and_later_its_gold_one_to_those_whose_rank_has_opened_the_map(int waves, int guns, int rank)
    {
        Profile.D.xp = Profile.XpForRank(rank);
        MapRewardGuns.RunEnded("Dustline", waves);
        // Adds 1 for the plain gun and 2 for the gold one. Fifty waves give 1, a hundred give 1 +
        // 2 = 3, and a hundred at rank 1 give 0.
        Assert.Equal(guns, (MapRewardGuns.Unlocks("weapon.MG_Crossbow_Dustline") ? 1 : 0) + (MapRewardGuns.Unlocks("weapon.MG_Crossbow_Dustline_Gold") ? 2 : 0));
        // With both unlocked, the gold one is the gun he starts with.
        Assert.Equal(guns switch { 0 => null, 1 => "MG_Crossbow_Dustline", _ => "MG_Crossbow_Dustline_Gold" }, MapRewardGuns.SecondaryWeapon.Live()?.Name);
    }

    [Fact]
    public void Who_climbs_a_map_above_his_rank_gets_both_guns_when_he_has_it()
    {
        Profile.D.xp = Profile.XpForRank(19);
        Assert.Equal("DUSTLINE 50", MapRewardGuns.LockLabel("weapon.MG_Crossbow_Dustline"));
        // No title, as rank 19 is one short, but the climb is remembered by this call. The label
        // before it asks for the waves, DUSTLINE 50, and the one after it only for the rank.
        Assert.Null(MapRewardGuns.EarnedNowTitle("Dustline", 100));
        Assert.Equal(0, MapRewardGuns.Bits);
        Assert.Equal("RANK 20", MapRewardGuns.LockLabel("weapon.MG_Crossbow_Dustline"));
        // The rank alone now opens both guns, without another run, because wave 100 covers the
        // plain and the gold one.
        Profile.D.xp = Profile.XpForRank(20);
        Assert.True(MapRewardGuns.Unlocks("weapon.MG_Crossbow_Dustline"));
        Assert.True(MapRewardGuns.Unlocks("weapon.MG_Crossbow_Dustline_Gold"));
    }

    [Fact]
    public void A_gun_that_was_announced_is_kept_however_the_run_ends()
    {
        Profile.D.xp = Profile.XpForRank(100);
        Assert.Equal("DUST VIPER", MapRewardGuns.EarnedNowTitle("Dustline", 50));
        // The title is given once; asking again for the same wave yields null.
        Assert.Null(MapRewardGuns.EarnedNowTitle("Dustline", 50));
        // No end of a run is reported here. After reading the stored state anew the gun must still
        // be there, so the announcement itself has to have saved it.
        MapRewardGuns.Reload();
        Assert.True(MapRewardGuns.Unlocks("weapon.MG_Crossbow_Dustline"));
    }

    /// <summary>He was back a wave later, and the host left before there was a report.</summary>
    [Fact]
    public void Who_had_lost_the_line_as_the_wave_for_a_gun_was_cleared_has_it_after_the_match()
    {
        Profile.D.xp = Profile.XpForRank(100);
        Assert.Equal(0, MapRewardGuns.Bits);
        // Stored progress on Dustline that is past wave 50. BookReached has to turn it into the
        // gun with no report from a host.
        Preferences.Set("quellor.runsave.reached", "Dustline;51;7");
        ProgressionTracker.BookReached();
        Assert.True(MapRewardGuns.Unlocks("weapon.MG_Crossbow_Dustline"));
    }

    [Theory]
    [InlineData(99, RewardGunMech.Minigun, 0)]
    [InlineData(499, RewardGunMech.Minigun, 2)]
    [InlineData(500, RewardGunMech.Minigun, 3)]
    [InlineData(10_000, RewardGunMech.Magnum, 2)]
    public void Kills_make_a_gun_grow(int kills, RewardGunMech mech, int level) => Assert.Equal(level, RewardGunUpgrades.Level(kills, mech));

    /// <summary>The first thing that a gun earns is more rounds, and a new one comes with all of them.</summary>
    [Theory]
    [InlineData("MG_Crossbow_Dustline", 1, 18)]
    [InlineData("MG_Minigun_Panefall", 250, 313)]
    public void Who_has_a_hundred_kills_with_a_gun_gets_it_with_more_rounds(string name, int mag, int reserve)
    {
        // Booked before Holding hands the gun out, as the extra rounds have to be in it from the
        // start. The expected magazine and reserve are those of the grown gun.
        GunProgress.AddKills(GameAssets.I!.mapRewardWeapons.First(gun => gun.Name == name), RewardGunUpgrades.AmmoKills);
        var gun = Holding(name).Current!;
        Assert.Equal((name, mag, reserve), (gun.data.Name, gun.Mag, gun.Reserve));
    }

    /// <summary>Hands load the gold Owl as fast as they can from the start.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_is_told_of_a_faster_reload_that_takes_as_long_as_before(bool gold)
    {
        var told = new HashSet<string>();
        GunProgress.Unlocked.ListenAlways((gun, what) => told.Add($"{gun.Name}: {what}"));
        foreach (var gun in GameAssets.I!.mapRewardWeapons.Where(gun => gun.rewardIsGold == gold))
        {
            // These kills are added at once and pass the mark for ammunition too, so one call must
            // announce more ammo for each gun. A faster reload is announced only if it is one.
            GunProgress.AddKills(gun, RewardGunUpgrades.ReloadKills);
            // Compares the real times at levels 2 and 0. Where they are equal, the message about
            // the reload must be missing.
            var isFaster = new WeaponInstance(gun) { RewardLevel = 2 }.ReloadTime < new WeaponInstance(gun).ReloadTime;
            Assert.Equal((gun.Name, true, isFaster), (gun.Name, told.Contains($"{gun.Name}: More ammo"), told.Contains($"{gun.Name}: Faster reload")));
        }
    }

    /// <summary>There are tasks for kills with marksman rifles, and others for explosives.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whom_an_explosive_bolt_kills_counts_for_explosives(bool explosive)
    {
        var player = Holding("MG_Crossbow_Dustline");
        // The tracker has to be running before the kill, or the kill would not be counted.
        LiveRuzTracker.Boot();
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, player.Transform.Position + player.Transform.Forward * 6f);
        Loop.StepFor(0.05f);
        enemy.Enabled = false;
        enemy.Health!.ServerSetCurrent(1f);
        var eye = player.rig!.AimOrigin;
        // Launched directly along the line of sight, so the kind of bolt comes from the parameter
        // and not from what the player has selected.
        player.Object.Get<PlayerEquipment>()!.OwnerLaunchReward(player.Current!.data, eye, player.rig.AimForward, eye, explosive, null);
        Loop.StepFor(0.5f);
        // The kill goes to one of the two counts and not to both: marksman for a plain bolt,
        // explosives for one that bursts.
        Assert.Equal((explosive ? 0 : 1, explosive ? 1 : 0), (Count(LiveStat.KillsMarksman), Count(LiveStat.ExplosiveKills)));

        static int Count(LiveStat stat) => (int)Achievements.Value(LiveRuz.D.achievements, Achievements.KeyOf(stat)!);
    }

    /// <summary>Fifty more waves are worth more than another colour, also to those whose kills have made both guns as quick to load as hands are.</summary>
    [Fact]
    public void A_gold_gun_is_better_than_its_model_however_far_it_has_grown()
    {
        var guns = GameAssets.I!.mapRewardWeapons;
        foreach (var gold in guns.Where(static gun => gun.rewardIsGold))
            for (var level = 0; level <= RewardGunUpgrades.MaxLevel(gold.rewardMech); level++)
            {
                // Gold divided by plain at the same level, less one: 110 against 100 gives 0.1.
                // Comparing equal levels keeps the growth by kills out of the result.
                var gains = Worth(gold, level).Zip(Worth(guns.Single(gun => gun.Name == RewardGunRules.NormalAsset(gold.Name)), level), static (one, other) => one / other - 1f).ToArray();
                // None of the four values may be worse, with 0.001 left for rounding, and at least
                // one must be better by more than a hundredth.
                Assert.True(gains.Min() > -0.001f && gains.Max() > 0.01f, $"{gold.displayName} at level {level}: {string.Join(", ", gains)}");
            }

        static float[] Worth(WeaponData gun, int level)
        {
            var one = new WeaponInstance(gun) { RewardLevel = level };
            // The reload time is inverted, so that a larger number is better in each of the four
            // places.
            return [gun.ShotDamage, 1f / one.ReloadTime, one.MagSize, one.MaxReserve];
        }
    }

    /// <summary>The armory sells the gold one in place of the other, and tells the kills of both.</summary>
    [Fact]
    public void Kills_with_a_gun_and_with_its_gold_version_count_together_for_the_deed_of_one_gun()
    {
        // The prefix fits the plain gun and the gold one. Each gets 300, so the deed reads 600;
        // counted apart it would stay at 300.
        foreach (var gun in GameAssets.I!.mapRewardWeapons.Where(static gun => gun.Name.StartsWith("MG_Minigun_Panefall", StringComparison.Ordinal))) GunProgress.AddKills(gun, 300);
        LiveRuz.EvaluateAll();
        Assert.Equal(600L, Achievements.Value(LiveRuz.D.achievements, Achievements.GunMaxKills));
    }

    [Fact]
    public void A_guest_may_shoot_his_bolts_again_and_again()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1].Object.Get<PlayerNet>()!;
        var bow = GameAssets.I!.mapRewardWeapons.First(static gun => gun.Name == "MG_Crossbow_Dustline");
        var tier = 1;
        // Far more shots than one full load, and the host must accept each of them: bolts can be
        // picked up and shot again, so a limit by ammunition alone would refuse honest shots.
        for (var shot = 1; shot < 3 * (bow.magSize + 1 + bow.maxReserve); shot++) Assert.True(guest.Guns.Fire(bow, ref tier));
        for (var shot = 0; shot < 2; shot++)
        {
            partner.Do(static () =>
            {
                var (player, eye) = (PlayerCombat.Local!, PlayerCombat.Local!.rig!.AimOrigin);
                // A static lambda can capture nothing from the test, so player and gun are looked
                // up on the guest's side.
                var gun = GameAssets.I!.mapRewardWeapons.First(static gun => gun.Name == "MG_Crossbow_Dustline");
                player.Object.Get<PlayerEquipment>()!.OwnerLaunchReward(gun, eye, -Vector3.UnitY, eye, explosive: false, null);
            });
            Partner.Play(1.2f);
        }

        // The shots in the first loop only went through the host's count and left no bolts. The
        // two found here are those the guest launched.
        Assert.Equal(2, Scenes.FindAll<RewardBolt>().Count);
        Assert.Empty(Errors);
    }

    /// <summary>He has picked it up before the host hears of the shot.</summary>
    [Fact]
    public void A_guest_gets_back_one_bolt_for_one_that_strikes_at_his_feet()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        // With this delay the bolt has struck at his feet and is back with him before the host
        // learns of the shot.
        partner.Spoil(delay: 0.1f);
        partner.Do(static () =>
        {
            var (player, eye) = (PlayerCombat.Local!, PlayerCombat.Local!.rig!.AimOrigin);
            var gun = GameAssets.I!.mapRewardWeapons.First(static gun => gun.Name == "MG_Crossbow_Dustline");
            player.AddWeapon(gun);
            Assert.True(player.Owns(gun, out var bow));
            bow!.SetAmmo(1, 5);
            player.Object.Get<PlayerEquipment>()!.OwnerLaunchReward(gun, eye, -Vector3.UnitY, eye, explosive: false, null);
        });
        Partner.Play(1f);
        Assert.Single(Scenes.FindAll<RewardBolt>());
        // Five in reserve and one picked up make six. Seven would mean that he was paid for the
        // same bolt twice, five that it was lost.
        Assert.Equal(6, partner.Get(static () => PlayerCombat.Local!.Owns(GameAssets.I!.mapRewardWeapons.First(static gun => gun.Name == "MG_Crossbow_Dustline"), out var bow) ? bow!.Reserve : 0));
    }

    /// <summary>The line holds up the first, so that they come to the host in quick succession.</summary>
    [Fact]
    public void No_shell_of_a_guest_is_lost_on_a_bad_line()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(PortStreet.Place, PortStreet.Yaw);
        Partner.Play(1f);
        var blasts = 0;
        Explosions.Exploded.ListenAlways(_ => blasts++);
        // The first shell is held up by 0.65 s and the second, sent 0.67 s later, by 0.05 s. They
        // reach the host at about 0.65 and 0.72, only some 0.07 s apart, and both must burst.
        foreach (var delay in (ReadOnlySpan<float>)[0.65f, 0.05f])
        {
            partner.Spoil(delay: delay);
            partner.Do(static () =>
            {
                var (player, rig) = (PlayerCombat.Local!, PlayerCombat.Local!.rig!);
                var gun = GameAssets.I!.mapRewardWeapons.First(static gun => gun.Name == "MG_GrenadeLauncher_Rimeyard");
                player.Object.Get<PlayerEquipment>()!.OwnerLaunchReward(gun, rig.AimOrigin, rig.AimForward, rig.AimOrigin, explosive: false, null);
            });
            Partner.Play(0.67f);
        }

        Partner.Play(4f);
        Assert.Equal(2, blasts);
    }

    /// <summary>Later maps give a long gun; who has earned a map's gun begins with it in place of the pistol.</summary>
    [Theory]
    [InlineData("Zirodidez", false, "Pike9")]
    [InlineData("Dustline", false, "Wasp", "Pike9")]
    [InlineData("Dustline", true, "Wasp", "MG_Crossbow_Dustline")]
    public void A_match_begins_with_what_the_map_gives(string map, bool earned, params string[] guns)
    {
        Profile.D.xp = Profile.XpForRank(100);
        if (earned) MapRewardGuns.RunEnded("Dustline", 50);
        Scenes.LoadNow(map);
        Loop.StepFor(0.5f);
        // The order of the slots counts too. The earned gun stands where the pistol was, and the
        // long gun keeps its place.
        Assert.Equal(guns, PlayerCombat.Local!.slots.Select(static gun => gun.data.Name));
    }

    /// <summary>His own ten waves open nothing, though the host has his gun.</summary>
    [Fact]
    public void Who_joins_late_is_promised_no_gun_that_he_will_not_get()
    {
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.StartWave(40);
        using var late = Coop.Guest();
        Partner.Play(3f);
        late.Do(static () => ProgressionTracker.I!.Believable.Begin(40, Clock.Time - 6_000f));
        // Jumps straight to the wave that pays the gun. The host counts as having climbed there,
        // but the guest has only been in since wave 40.
        WaveDirector.I.StartWave(MapRewardRules.SecondaryWave);
        Partner.Play(0.5f);
        WaveDirector.I.CompleteWave();
        var (host, guest) = (false, false);
        // In so short a wave, its supplies are told of first.
        for (var i = 0; i < 160; i++)
        {
            Partner.Play(0.1f);
            host |= IsPromised();
            guest |= late.Get(IsPromised);
        }

        Assert.Equal((true, false), (host, guest));
        // Nor does his report make a record of the wave that the others had reached.
        Assert.Equal(40, late.Get(static () => ProgressionTracker.I!.FinishRun("Zirodidez", MapRewardRules.SecondaryWave).startWave));
        // From wave 40 to wave 50, both included, he has played 11. That is his record, and it is
        // far from the 50 that a gun costs.
        Assert.Equal((0, 11), late.Get(static () => (MapRewardGuns.Bits, Profile.BestWave("Zirodidez"))));

        static bool IsPromised() => Scenes.FindAll<UiText>().Any(static text => text.Text.EndsWith(" UNLOCKED", StringComparison.Ordinal) || text.Text.Contains("GUN IN", StringComparison.Ordinal));
    }

    /// <summary>A friend may take him along to it.</summary>
    [Theory]
    [InlineData(9, false)]
    [InlineData(10, true)]
    public void A_map_above_the_players_rank_promises_him_no_gun(int rank, bool isPromised)
    {
        Profile.D.xp = Profile.XpForRank(rank);
        Scenes.LoadNow("Redline");
        Loop.StepFor(0.5f);
        // The pause before the wave that pays the gun, which is why the text counts a single wave.
        // Rank 9 must not see it and rank 10 must.
        WaveDirector.I!.BeginIntermission(MapRewardRules.SecondaryWave, 30f);
        Loop.StepFor(1f);
        Assert.Equal(isPromised, Scenes.FindAll<UiText>(includeInactive: true).Exists(static text => text.Text == "REDLINE GUN IN 1 WAVE"));
    }

    /// <summary>His fiftieth wave would come after the last one.</summary>
    [Theory]
    [InlineData(51, true)]
    [InlineData(52, false)]
    public void A_run_that_ends_before_promises_no_gun(int joinedAt, bool isPromised)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // The fiftieth wave of one who starts at 51 is 51 + 49 = 100; of one who starts at 52 it
        // is 101. The last wave still lets the first reach his gun, but not the second.
        ProgressionTracker.I!.RestoreRun(new RunSaveKit(), joinedAt);
        WaveDirector.I!.BeginIntermission(ClimbTuning.FinalWave, 30f);
        Loop.StepFor(1f);
        Assert.Equal(isPromised, Scenes.FindAll<UiText>().Exists(static text => text.Enabled && text.Text.Contains("GUN IN", StringComparison.Ordinal)));
    }

    [Fact]
    public void Parts_of_a_round_wait_for_the_next_refill()
    {
        var carry = 0f;
        // Each refill is worth 4.5 rounds here. The first gives 4 and carries 0.5, the second
        // makes 4.5 + 0.5 = 5 and carries nothing, and so on. Losing the carry would give 4 each
        // time.
        Assert.Equal([4, 5, 4, 5], Enumerable.Range(0, 4).Select(_ => RewardGunUpgrades.RefillRounds(3, boosted: true, ref carry)));
    }

    /// <summary>In the street, with a wall some way ahead.</summary>
    private static PlayerCombat Holding(string gun)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // Destroyed at once, before another step, so no waves send enemies into the test and those
        // that it spawns itself are the only ones it has to reckon with.
        WaveDirector.I!.Object.DestroyNow();
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        // Some guns are paid by maps and others are among the prototypes, so both lists are
        // searched. First throws on a name that is in neither.
        player.AddWeapon(GameAssets.I!.mapRewardWeapons.Concat(GameAssets.I.rewardPrototypes).First(one => one.Name == gun), equip: true);
        // Gives the gun time to come up, so that the first pull of a test fires.
        Loop.StepFor(1.2f);
        return player;
    }

    /// <summary>
    /// The extra 0.05 s after the button comes up lets the game see the release, so that the next
    /// pull counts as a new one. Pull(0.03f) thus takes about 0.08 s.
    /// </summary>
    private static void Pull(float seconds) => Press("mouse/leftButton", seconds, after: 0.05f);
}
