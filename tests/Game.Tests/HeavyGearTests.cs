/*
 * Runs the player's rocket launcher and riot shield through simulated input and stepped time, and
 * checks which gun is in hand, which waits, which is lent, and what the arms show. The solo tests
 * begin with Armed, which loads the scene and leaves the player on a fixed spot with two chosen
 * guns. They then call the Owner methods or feed keys, and let Loop run before they read the
 * result, since swaps, reloads and animations need game time. The last three tests play a host and
 * a guest: partner.Do and partner.Get act on the guest's side, plain lookups read the host's, and
 * Partner.Play or Partner.Step moves time on.
 */
namespace Quellor.Game.Tests;

/// <summary>What takes the place of the long gun, and the guns that are lent meanwhile.</summary>
public sealed class HeavyGearTests : GameTest
{
    private static readonly Vector3 Stand = PortStreet.Place;

    /// <summary>
    /// A null primary leaves slot 0 empty, so the pistol in slot 1 is the gun that has to come back
    /// once the launcher is spent.
    /// </summary>
    [Theory]
    [InlineData("Kestrel", "Pike9")]
    [InlineData("Kestrel", "Bison")]
    [InlineData(null, "Pike9")]
    public void The_launcher_has_two_rockets_and_then_gives_back_the_gun_that_waited(string? primary, string secondary)
    {
        var (player, gear) = Armed(primary, secondary);
        gear.OwnerTakeRocketLauncher();
        Loop.StepFor(1f);
        // One rocket in the tube and one in reserve. The first shot and the reload within the next
        // three seconds turn (1, 1) into (1, 0); the second shot leaves nothing, and that ends the
        // launcher.
        Assert.Equal(("RocketLauncher", 1, 1), (player.Current!.data.Name, player.Current.Mag, player.Current.Reserve));
        Assert.Contains(Scenes.FindAll<UiRect>(), static part => part.Object.Name == "RocketLauncher" && part.Parent?.Object.Name == "Tray");
        Press("mouse/leftButton", after: 0.3f);
        Assert.Single(Scenes.FindAll<RocketProjectile>());
        Loop.StepFor(3f);
        Assert.Equal((1, 0), (player.Current.Mag, player.Current.Reserve));
        Press("mouse/leftButton", after: 0.3f);
        Loop.StepFor(1f);
        Assert.False(gear.HasRocketLauncher);
        // With a primary of null the fallback is the secondary, so "Pike9" is expected in hand and
        // null in slot 0.
        Assert.Equal(primary ?? secondary, player.Current!.data.Name);
        Assert.Equal((primary, secondary), (player.InLoadout(0)?.data.Name, player.InLoadout(1)?.data.Name));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_display_says_fire_only_while_a_rocket_is_in_the_tube()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.OwnerTakeRocketLauncher();
        Loop.StepFor(1f);
        Assert.Equal("FIRE", Said());
        // Empties the tube without a shot and keeps one rocket in reserve. No reload has begun 0.1
        // s later, yet the text has changed, so it must follow the rounds in the tube and not
        // IsReloading.
        player.Current!.SetAmmo(0, 1);
        Loop.StepFor(0.1f);
        Assert.Equal((false, "LOADING"), (player.Current.IsReloading, Said()));

        // Single throws unless exactly one text is named "Reserve", so a missing or doubled
        // display fails the test too.
        static string Said() => Scenes.FindAll<UiText>().Single(static text => text.Object.Name == "Reserve").Text;
    }

    [Fact]
    public void A_rocket_flies_where_he_aims_also_out_of_a_jump()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.OwnerTakeRocketLauncher();
        Loop.StepFor(1f);
        // Taken on the ground after the launcher has come up, as the measure for the jump. The
        // later check compares it exactly, and asks for IsGrounded to be false so that a jump that
        // never happened can't pass.
        var standing = player.CurrentSpread;
        InputDevices.Tap("key/space");
        Loop.StepFor(0.2f);
        Assert.Equal((false, standing), (player.motor!.IsGrounded, player.CurrentSpread));
    }

    [Fact]
    public void A_new_long_gun_ends_the_launcher_and_the_one_that_waited_lies_at_his_feet()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        // Kept from before the launcher comes, because the check below wants this very instance
        // back and not merely another gun of the same name.
        var waited = player.InLoadout(0);
        gear.OwnerTakeRocketLauncher();
        // The Bison goes to slot 0, where the Kestrel would have returned. The waiting gun
        // therefore counts as replaced, while the pistol in slot 1 stays.
        player.AddWeapon(EnemyLoadout.W("Bison"), equip: true);
        Assert.Same(waited, player.LastReplaced);
        Assert.Equal((false, "Bison", "Pike9"), (gear.HasRocketLauncher, player.InLoadout(0)!.data.Name, player.InLoadout(1)!.data.Name));
    }

    /// <summary>It is his, though not at hand: shops know it, and what is paid for reaches it.</summary>
    [Fact]
    public void The_gun_that_waits_for_the_launcher_is_offered_what_it_lacks_and_never_anew()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        var waited = player.InLoadout(0)!;
        // The upgrade marks this instance: tier 2 at the end shows that the refill reached the
        // upgraded gun itself and didn't put a fresh one in its place.
        player.UpgradeWeapon(waited.data, 0);
        // Three rounds and no reserve make the waiting gun the one that lacks ammunition, so the
        // crate's price must equal what the rack asks for this gun alone.
        waited.SetAmmo(3, 0);
        gear.OwnerTakeRocketLauncher();
        var rack = new SceneObject("Rack").Add<WeaponRack>(rack => (rack.weapon, rack.mode) = (waited.data, RackMode.Gun));
        Assert.Equal(WeaponRack.Offer.Owned, rack.Decide(player).Offer);
        Assert.True(AmmoCrate.NeedsAmmo(player));
        Assert.Equal(rack.AmmoPrice, new SceneObject("Crate").Add<AmmoCrate>().Cost(player));
        player.RefillAllAmmo();
        Assert.Equal((true, 2, false), (waited.IsFull, waited.Tier, AmmoCrate.NeedsAmmo(player)));
        // Filling the gun that waits mustn't bring it up; the launcher stays in hand.
        Assert.Equal("RocketLauncher", player.Current!.data.Name);
    }

    /// <summary>What he carries, what he has in hand behind the shield, and what when he slings it.</summary>
    [Theory]
    [InlineData("Kestrel", "Pike9", "Pike9")]
    [InlineData("Kestrel", "Wasp", "Wasp")]
    [InlineData("Kestrel", "Bison", "Pike9")]
    public void A_shield_leaves_a_gun_for_one_hand_or_lends_one(string primary, string secondary, string behind)
    {
        var (player, gear) = Armed(primary, secondary);
        gear.OwnerTakeShield();
        Loop.StepFor(0.5f);
        // The Pike9 and the Wasp can be held beside a shield and stay in hand. The Bison can't, so
        // in that case the expected "Pike9" is a lent one.
        Assert.Equal((true, behind), (gear.ShieldOnArm, player.Current!.data.Name));
        // The shield takes the place of the long gun, so slot 0 is empty from here on, even while
        // the shield is slung.
        Assert.Null(player.InLoadout(0));
        Press("key/2", after: 0.3f);
        Assert.Equal((ShieldState.Slung, secondary), (gear.ShieldState, player.Current!.data.Name));
        // Dropping the slung shield must leave the secondary in hand. With the Bison, this also
        // shows that the lent pistol doesn't come back up.
        gear.OwnerDropShield(told: false);
        Loop.StepFor(0.2f);
        Assert.Equal(secondary, player.Current!.data.Name);
    }

    [Theory]
    [InlineData(false, "Hold")]
    [InlineData(true, "Press")]
    public void Whoever_takes_a_shield_reads_how_his_mouse_raises_it(bool clicks, string how)
    {
        // Set before the shield is taken, since the message that is shown on taking it already
        // names the way to raise it.
        Options.AimByClick.Set(clicks);
        var (player, gear) = Armed("Kestrel", "Pike9");
        List<string> told = [];
        // Listening has to start before the shield is taken, or its message would be missed.
        player.Toast.Listen(player, told.Add);
        gear.OwnerTakeShield();
        Loop.StepFor(0.5f);
        Press("mouse/rightButton", after: 0.3f);
        // The press is over by now. With aiming by click the shield stays up after it; otherwise
        // it is up only while the button is held, so it is down again.
        Assert.Equal(clicks, gear.ShieldIsRaised);
        Assert.Contains(told, text => text.Contains($" is at your feet. {how} [", StringComparison.Ordinal));
    }

    [Fact]
    public void Who_buys_a_pistol_behind_his_shield_gives_back_the_lent_one()
    {
        var (player, gear) = Armed("Kestrel", "Bison");
        gear.OwnerTakeShield();
        Loop.StepFor(0.5f);
        player.AddWeapon(Array.Find(GameAssets.I!.weapons, static gun => gun.Name == "Pike9"), equip: true);
        Loop.StepFor(0.5f);
        // Assert.Single returns the only gun left, and that must be the one in slot 1. Neither the
        // lent pistol nor the Bison can still lie beside it.
        Assert.Equal((true, player.InLoadout(1)), (gear.ShieldOnArm, Assert.Single(player.slots)));
    }

    /// <summary>The shield goes, and with it the lent pistol; the gun that it had kept out of his hands doesn't come up instead.</summary>
    [Fact]
    public void Who_buys_a_long_gun_behind_his_shield_has_it_in_hand()
    {
        var (player, gear) = Armed("Kestrel", "Bison");
        gear.OwnerTakeShield();
        Loop.StepFor(0.5f);
        player.AddWeapon(EnemyLoadout.W("Wasp"), equip: true);
        Loop.StepFor(0.5f);
        // Two guns remain, the Wasp and the Bison. A third would mean that the lent pistol had
        // outlived the shield.
        Assert.Equal((false, "Wasp", 2), (gear.HasShield, player.Current!.data.Name, player.slots.Count));
    }

    /// <summary>The armory hands over whatever it has filled.</summary>
    [Fact]
    public void Rounds_for_a_gun_that_needs_two_hands_do_not_bring_it_up_behind_a_shield()
    {
        var (player, gear) = Armed("Kestrel", "Bison");
        gear.OwnerTakeShield();
        Loop.StepFor(0.5f);
        // He owns a Bison already, so this brings rounds and no new gun. Even with equip set to
        // true the shield has to stay on his arm and the lent pistol in his hand.
        player.AddWeapon(EnemyLoadout.W("Bison"), equip: true);
        Loop.StepFor(0.5f);
        Assert.Equal((true, "Pike9"), (gear.ShieldOnArm, player.Current!.data.Name));
        // Slinging the shield frees both hands, and only then does the Bison come up.
        Press("key/2", after: 0.3f);
        Assert.Equal((ShieldState.Slung, "Bison"), (gear.ShieldState, player.Current.data.Name));
    }

    [Theory]
    [InlineData(ShieldState.Arm)]
    [InlineData(ShieldState.Slung)]
    public void Rounds_are_sold_for_the_pistol_that_is_lent_behind_a_shield(ShieldState shield)
    {
        var (player, gear) = Armed("Kestrel", "Bison");
        gear.OwnerTakeShield();
        Loop.StepFor(0.5f);
        // Fills all guns first, so that whatever the crate asks for later can only be for the
        // pistol emptied below.
        player.RefillAllAmmo();
        Assert.False(AmmoCrate.NeedsAmmo(player));
        // Held in a variable because slinging the shield brings up the Bison; from then on Current
        // is no longer the lent pistol, which must still be sold rounds.
        var pistol = player.Current!;
        pistol.SetAmmo(0, 0);
        if (shield == ShieldState.Slung) Press("key/2", after: 0.5f);
        Assert.Equal(shield, gear.ShieldState);
        var crate = new SceneObject("Crate").Add<AmmoCrate>();
        Assert.Equal(EconomyTuning.ScaledAmmoPrice(pistol.data.ammoPrice), crate.Cost(player));
        crate.Apply(player);
        Assert.True(pistol.IsFull);
    }

    /// <summary>The keys that change guns sling a shield, but first they put away what is in the hands.</summary>
    [Theory]
    [InlineData("key/h", ShieldState.Arm)]
    [InlineData("key/3", ShieldState.Slung)]
    public void With_a_shield_a_mine_and_a_sentry_are_put_away_like_without(string key, ShieldState shield)
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.AddClaymores(1);
        gear.AddSentries(1);
        gear.OwnerTakeShield();
        Loop.StepFor(0.5f);
        if (shield == ShieldState.Slung) Press("key/2", after: 0.5f);
        // H takes out the mine from behind the shield; 3 takes out the sentry, for which the
        // shield has to be slung beforehand.
        Press(key, after: 0.5f);
        Assert.True(gear.IsHoldingClaymore || gear.IsCarryingSentry);
        Press("key/1", after: 0.5f);
        // Key 1 would otherwise take a slung shield on the arm. Here it is used up by putting the
        // mine or sentry away: both counts are still 1 and the shield is where it was before.
        Assert.Equal((false, 1, 1, shield), (player.HandsAreBusy, gear.Claymores, gear.Sentries, gear.ShieldState));
    }

    /// <summary>It hangs on his back only for as long as he holds the mine.</summary>
    [Fact]
    public void Who_puts_a_mine_away_for_a_sentry_still_has_to_sling_his_shield()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.AddClaymores(1);
        gear.AddSentries(1);
        gear.OwnerTakeShield();
        Loop.StepFor(0.5f);
        Press("key/h", after: 0.5f);
        // Holding the mine moves the shield to his back by itself, without key 2. That is a loan
        // of the hand, not his choice to sling it.
        Assert.Equal((true, ShieldState.Slung), (gear.IsHoldingClaymore, gear.ShieldState));
        Press("key/3", after: 0.5f);
        // Putting the mine away returns the shield to his arm, and with it there key 3 doesn't
        // bring out the sentry. His hands end up free.
        Assert.Equal((false, ShieldState.Arm), (player.HandsAreBusy, gear.ShieldState));
    }

    [Fact]
    public void Who_has_a_shield_is_seen_to_plant_a_mine_before_it_comes_back()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.AddClaymores(1);
        gear.OwnerTakeShield();
        Loop.StepFor(0.5f);
        Press("key/h", after: 0.5f);
        Press("mouse/leftButton", after: 0.05f);
        // The mine leaves his stock as soon as the planting begins, but counts as planted only
        // later. In between both numbers are 0 and the arms play the planting.
        Assert.Equal((0, 0, "claymore_plant"), (gear.Claymores, gear.Plants, player.viewModel!.Arms!.Action));
        Loop.StepFor(1f);
        Assert.Equal((1, ShieldState.Arm), (gear.Plants, gear.ShieldState));
    }

    [Fact]
    public void Whoever_steers_a_missile_leaves_his_shield_on_his_arm()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.OwnerTakeShield();
        gear.TryGiveSupport(SupportKind.GuidedMissile);
        Loop.StepFor(0.5f);
        Press("key/4", after: 0.3f);
        // On foot this key would sling the shield. While the missile flies it mustn't, so both the
        // shield's state and the gun in hand have to stay as they were.
        Press("key/2", after: 0.2f);
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(0.2f);
        Assert.Equal((true, ShieldState.Arm), (gear.FlyingMissile, gear.ShieldState));
        Assert.Equal("Pike9", player.Current!.data.Name);
    }

    [Fact]
    public void Who_takes_his_shield_on_the_arm_and_strikes_at_once_still_sees_it_there()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.OwnerTakeShield();
        Loop.StepFor(1f);
        // A whole second, so that the shield has left the view and the check below starts from a
        // hidden one.
        Press("key/2", after: 1f);
        var shield = player.viewModel!.Arms!.lSupport.Find("RiotShield")!.Object;
        Assert.False(shield.ActiveSelf);
        // No step lies between the two taps, so the blow arrives before the shield has come up.
        // The blow must neither be lost nor leave the shield hidden although ShieldOnArm is true.
        InputDevices.Tap("key/1");
        InputDevices.Tap("key/v");
        // Small steps of a sixtieth of a second let the swap and the blow overlap frame by frame.
        Loop.StepFor(1f, 1f / 60f);
        Assert.Equal((1, true, true), (player.Blows, gear.ShieldOnArm, shield.ActiveSelf));
    }

    /// <summary>It hangs there while he holds a mine, or since he has slung it, and may still be on its way.</summary>
    [Theory]
    [InlineData("key/h", 0.5f, ShieldState.Arm)]
    [InlineData("key/h", 0.1f, ShieldState.Arm)]
    [InlineData("key/2", 0.1f, ShieldState.Slung)]
    public void Who_strikes_with_his_shield_on_his_back_has_the_knife_in_his_hand(string key, float after, ShieldState shield)
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.AddClaymores(1);
        gear.OwnerTakeShield();
        Loop.StepFor(1f);
        // After 0.5 s the shield has had time to reach his back; after 0.1 s it may still be
        // moving. The knife has to show in either case.
        Press(key, after: after);
        InputDevices.Tap("key/v");
        Loop.StepFor(0.15f);
        Assert.True(player.viewModel!.Arms!.lSupport.Find("FieldKnife")!.Object.ActiveSelf);
        Loop.StepFor(1f);
        // After the blow the shield goes by why it hung there: back to the arm if the mine had
        // sent it away, still slung if he did it himself.
        Assert.Equal((1, shield), (player.Blows, gear.ShieldState));
    }

    [Fact]
    public void A_shield_is_seen_to_go_before_a_gun_for_both_hands_comes_up()
    {
        var (player, gear) = Armed("Kestrel", "Bison");
        gear.OwnerTakeShield();
        Loop.StepFor(1f);
        var shield = player.viewModel!.Arms!.lSupport.Find("RiotShield")!.Object;
        InputDevices.Tap("key/2");
        Loop.StepFor(0.1f, 1f / 60f);
        // The state changes at once and the view follows: after 0.1 s the shield is already Slung
        // but still drawn, and only later does it vanish.
        Assert.Equal((ShieldState.Slung, true), (gear.ShieldState, shield.ActiveSelf));
        Loop.StepFor(1f, 1f / 60f);
        Assert.False(shield.ActiveSelf);
    }

    [Fact]
    public void The_gun_that_comes_up_after_a_shield_is_in_both_hands()
    {
        var (player, gear) = Armed("Kestrel", "Bison");
        gear.OwnerTakeShield();
        Loop.StepFor(1f);
        var (view, arms) = (player.viewModel!, player.viewModel!.Arms!);
        InputDevices.Tap("key/2");
        // Steps until the gun has been coming up for more than 0.25, but for no more than 60
        // frames, one second, so a swap that never starts fails the next check and doesn't hang
        // the test.
        for (var frame = 0; frame < 60 && !(arms.IsPlaying("swap_in") && arms.ActionTime > 0.25f); frame++) Loop.Step(1f / 60f);
        Assert.Equal("swap_in", arms.Action);
        // The left hand must lie within 0.05 of the gun's left grip already during the swap, not
        // just at its end.
        Assert.InRange(Vector3.Distance(arms.lSupport.Position, view.Art!.gripL.Position), 0f, 0.05f);
    }

    [Fact]
    public void A_gun_for_both_hands_is_seen_to_go_before_a_shield_comes_up()
    {
        var (player, gear) = Armed("Kestrel", "Bison");
        gear.OwnerTakeShield();
        Loop.StepFor(1f);
        Press("key/2", after: 1.5f);
        // The art of the Bison, taken once it is fully up. Comparing by reference tells whether
        // the view has changed guns yet.
        var (view, gun) = (player.viewModel!, player.viewModel!.Art);
        InputDevices.Tap("key/1");
        Loop.StepFor(0.08f);
        Assert.True(gear.ShieldOnArm);
        // After 0.08 s the shield already counts as on the arm while the old gun is still the one
        // drawn, so it can be seen to go down.
        Assert.Same(gun, view.Art);
        Loop.StepFor(1f);
        Assert.Equal((true, "Pike9"), (view.Arms!.ShieldGunSet, player.Current!.data.Name));
        Assert.NotSame(gun, view.Art);
    }

    [Fact]
    public void Of_a_pair_one_gun_is_left_behind_a_shield_and_the_other_comes_back_when_it_is_slung()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.OwnerTakeShield();
        Loop.StepFor(1f);
        // Bought behind the shield, the pair doesn't drive it away as a long gun does; the arms
        // show the set for a shield and one gun until the shield is slung.
        player.AddWeapon(Array.Find(GameAssets.I!.mapRewardWeapons, static gun => gun.Name == "MG_Akimbo_Zirodidez"), equip: true);
        Loop.StepFor(1f);
        var arms = player.viewModel!.Arms!;
        Assert.Equal((true, false), (arms.ShieldGunSet, arms.AkimboSet));
        Press("key/2", after: 1f);
        Assert.Equal((false, true), (arms.ShieldGunSet, arms.AkimboSet));
    }

    [Fact]
    public void Behind_a_shield_the_bolt_of_a_gun_with_rounds_left_is_not_pulled()
    {
        var (player, gear) = Armed("Kestrel", "Wasp");
        gear.OwnerTakeShield();
        Loop.StepFor(1f);
        var (gun, arms, latest) = (player.Current!, player.viewModel!.Arms!, 0f);
        // Five rounds left make this a reload with a round ready, the case in which the bolt has
        // no need to be pulled.
        gun.SetAmmo(5, 60);
        gun.StartReload();
        while (gun.IsReloading)
        {
            Loop.StepFor(1f / 60f);
            // Keeps the furthest point that the reload animation reaches. It must stop between 0.7
            // and 0.8, short of the bolt; if it never played, the value would stay 0 and fail as
            // well.
            if (arms.IsPlaying("reload")) latest = Math.Max(latest, arms.ActionTime);
        }

        Assert.InRange(latest, 0.7f, 0.8f);
    }

    [Fact]
    public void A_raised_shield_stops_what_comes_from_the_front()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.OwnerTakeShield();
        // Feed holds the button down, where a press would let it go again and lower the shield.
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(1f);
        Assert.True(gear.ShieldIsRaised);
        var (full, chest) = (player.health!.Current + player.health.Armor, player.Transform.Position + Vector3.UnitY * 1.2f);
        // The front comes first because it should cost nothing; the shot from behind can then be
        // measured against the same full value.
        Assert.Equal(full, After(player.Transform.Forward));
        Assert.True(After(-player.Transform.Forward) < full);

        // Fires one enemy shot from six units away on the given side straight back at the chest,
        // and returns health and armor together, so that a hit absorbed by armor counts as a hit
        // too.
        float After(Vector3 side)
        {
            Ballistics.FireShot(new Gunshot(EnemyLoadout.W("Kestrel")!, ShotAim.Along(chest + side * 6f, -side), ShotMake.Plain, null, Team.Enemies, 1));
            return player.health.Current + player.health.Armor;
        }
    }

    [Theory]
    [InlineData("Kestrel", "Pike9", false)]
    [InlineData("Kestrel", "Bison", true)]
    public void Who_goes_down_fights_on_with_a_sidearm_and_gets_up_with_his_gun(string primary, string secondary, bool lent)
    {
        var (player, _) = Armed(primary, secondary);
        // Puts the long gun in his hand before he falls, so that getting up has a gun to bring
        // back.
        player.Equip(0);
        player.health!.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 1_000f, attackerTeam = Team.Enemies });
        Loop.StepFor(0.5f);
        Assert.True(player.health.IsDowned);
        var pistol = player.Current!;
        Assert.Equal(("Pike9", lent), (pistol.data.Name, player.IsLoan(pistol)));
        // A lent pistol comes with two magazines in reserve. His own keeps whatever it had, so it
        // isn't checked.
        if (lent) Assert.Equal(2 * pistol.MagSize, pistol.Reserve);
        player.health.Revive(0.5f);
        Loop.StepFor(0.2f);
        // Still two guns: if the lent pistol stayed after the revival there would be three.
        Assert.Equal((primary, 2), (player.Current!.data.Name, player.slots.Count));
    }

    [Fact]
    public void Who_fires_the_last_round_of_his_pistol_on_the_ground_is_lent_one()
    {
        // Must be set before Armed loads the scene, because the companion is looked up in
        // CompanionAI.All right afterwards.
        GameSession.SquadInstead = [CompanionKind.Wren];
        var (player, _) = Armed("Kestrel", "Pike9");
        CompanionAI.All[0].Enabled = false;
        player.Equip(0);
        // A single round lets one shot empty his own pistol. Until that shot he fights with his
        // own gun, and OnLastStand is false.
        player.InLoadout(PlayerCombat.SecondarySlot)!.SetAmmo(1, 0);
        player.health!.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 1_000f, attackerTeam = Team.Enemies });
        Loop.StepFor(1f);
        Assert.Equal((1, false), (player.Current!.Mag, player.OnLastStand));
        Press("mouse/leftButton", after: 1f);
        // The empty pistol has been exchanged for a lent one with two magazines in reserve, and
        // OnLastStand now tells that he has had it.
        Assert.Equal((2 * player.Current!.MagSize, true), (player.Current.Reserve, player.OnLastStand));
        // That one isn't replaced again.
        player.Current.SetAmmo(0, 0);
        Loop.StepFor(1f);
        Assert.True(player.Current.IsTotallyEmpty);
        player.health.Revive(0.5f);
        Loop.StepFor(0.2f);
        Assert.Equal(("Kestrel", 2), (player.Current!.data.Name, player.slots.Count));
    }

    [Fact]
    public void Who_goes_down_after_his_last_rocket_keeps_the_pistol_and_finds_his_rifle_when_he_gets_up()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.OwnerTakeRocketLauncher();
        Loop.StepFor(1f);
        // Leaves just the last rocket, so the shot below uses up the launcher.
        player.Current!.SetAmmo(1, 0);
        Press("mouse/leftButton", after: 0.3f);
        // He falls 0.3 s after the shot, while the empty launcher is on its way out. The rifle's
        // return, due about then, must not push the pistol from his hand.
        player.health!.LoseArmor();
        player.health.ApplyDamage(new DamageInfo { amount = 1_000f, attackerTeam = Team.Enemies });
        Loop.StepFor(1.5f);
        Assert.Equal((true, "Pike9"), (player.health.IsDowned, player.Current!.data.Name));
        player.health.Revive(0.5f);
        Loop.StepFor(0.3f);
        Assert.Equal((false, "Kestrel"), (gear.HasRocketLauncher, player.Current!.data.Name));
    }

    /// <summary>A guest hears of what he has bought a moment later.</summary>
    [Fact]
    public void Whose_launcher_comes_as_he_falls_fights_on_with_the_pistol()
    {
        var (player, gear) = Armed("Kestrel", "Bison");
        // The Kestrel, kept as an instance: it is what he must hold after getting up, although the
        // launcher has arrived meanwhile.
        var before = player.Current;
        // As long as somebody stands, the match goes on.
        new SceneObject("Friend").Add<Health>(static friend => friend.team = Team.Players).Object.Add<Combatant>();
        player.health!.LieDown();
        Loop.StepFor(0.3f);
        gear.OwnerTakeRocketLauncher();
        Loop.StepFor(1f);
        var rounds = player.Current!.TotalAmmo;
        Press("mouse/leftButton", after: 0.3f);
        // One round fewer in the pistol proves that the click fired it and not the launcher, which
        // he has but can't bring up while he is down.
        Assert.Equal(("Pike9", rounds - 1), (player.Current!.data.Name, player.Current.TotalAmmo));
        player.health.Revive(0.5f);
        Loop.StepFor(0.3f);
        Assert.Equal((before, true), (player.Current, gear.HasRocketLauncher));
    }

    [Fact]
    public void Who_holds_a_frag_as_his_rifle_comes_back_after_the_last_rocket_has_it_in_his_hand()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.OwnerTakeRocketLauncher();
        Loop.StepFor(1f);
        player.Current!.SetAmmo(1, 0);
        Press("mouse/leftButton", after: 0.2f);
        // Held down from 0.2 s after the last rocket, before the rifle returns, so the swap
        // happens with the frag in his hand. The arms must go on with the throw and not show the
        // rifle coming up.
        InputDevices.Feed("key/g", 1f);
        Loop.StepFor(1.3f, 1f / 60f);
        Assert.Equal(("Kestrel", true), (player.Current!.data.Name, gear.IsHoldingThrow));
        Assert.True(player.viewModel!.Arms!.IsPlaying("grenade_throw"));
    }

    [Fact]
    public void Who_strikes_as_his_rifle_comes_back_after_the_last_rocket_ends_the_blow_first()
    {
        var (player, gear) = Armed("Kestrel", "Pike9");
        gear.OwnerTakeRocketLauncher();
        Loop.StepFor(1f);
        player.Current!.SetAmmo(1, 0);
        // Long enough for the change back to the rifle to be due just as he strikes. The knife
        // must still show 0.2 s into the blow, and the rifle is in hand after it.
        Press("mouse/leftButton", after: 0.55f);
        InputDevices.Tap("key/v");
        Loop.StepFor(0.2f);
        Assert.True(player.viewModel!.Arms!.lSupport.Find("FieldKnife")!.Object.ActiveSelf);
        Loop.StepFor(1f);
        Assert.Equal((1, "Kestrel"), (player.Blows, player.Current!.data.Name));
    }

    /// <summary>They come together when the line has held up the first, or when the host's machine stood still.</summary>
    [Fact]
    public void All_see_both_rockets_of_a_guest_also_when_they_come_together_and_no_third_one()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(Stand, PortStreet.Yaw);
        GameSession.I.players[1].Object.Get<PlayerEquipment>()!.ServerStock(SupportKind.RocketLauncher);
        Partner.Play(0.5f);
        partner.Do(static () =>
        {
            var gear = PlayerCombat.Local!.Object.Get<PlayerEquipment>()!;
            gear.OwnerTakeRocketLauncher();
            var from = PlayerCombat.Local.Transform.Position + Vector3.UnitY * 1.6f;
            // All three launches leave in one go, straight up. The launcher holds two rockets, so
            // the third must come to nothing, and since both rockets have to fly at 50 to 66, a
            // claimed speed of 400 can't stand.
            foreach (var speed in (ReadOnlySpan<float>)[400f, 60f, 60f]) gear.OwnerLaunchRocket(from, Vector3.UnitY * speed, from);
        });
        Partner.Play(0.4f);
        var rockets = Scenes.FindAll<RocketProjectile>();
        Assert.Equal(2, rockets.Count);
        Assert.All(rockets, static rocket => Assert.InRange(rocket.Velocity.Length(), 50f, 66f));
        // On the guest's side only rockets with a positive RoundId are counted, and there must be
        // two of them as well.
        Assert.Equal(2, partner.Get(static () => Scenes.FindAll<RocketProjectile>().Count(static rocket => rocket.RoundId > 0)));
        Assert.True(GameSession.I.players[1].Object.Get<PlayerEquipment>()!.HasRocketLauncher);
    }

    /// <summary>The host hears of the old rocket only after it has handed over the new ones.</summary>
    [Fact]
    public void A_guest_who_fires_as_he_opens_a_crate_of_rockets_has_all_of_them()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1].Object;
        guest.Get<PlayerNet>()!.ServerTeleport(Stand, PortStreet.Yaw);
        guest.Get<PlayerEquipment>()!.ServerStock(SupportKind.RocketLauncher);
        Partner.Play(0.5f);
        partner.Spoil(delay: 0.1f);
        // Ids of the rockets seen on the host. As a set it counts a rocket once, however many
        // looks find it in the air.
        var seen = new HashSet<int>();
        Fire();
        // The new stock is handed over after the guest has fired but before the host can hear of
        // it. That late shot must be charged to the old rockets: one before, this one, and two new
        // ones make 4.
        Fire(() => guest.Get<PlayerEquipment>()!.ServerStock(SupportKind.RocketLauncher));
        Fire();
        Fire();
        Assert.Equal(4, seen.Count);
        // A fifth shot has no rocket left, so the count has to stay at 4.
        Fire();
        Assert.Equal(4, seen.Count);

        void Fire(Action? meanwhile = null)
        {
            partner.Do(static () =>
            {
                var from = PlayerCombat.Local!.Transform.Position + Vector3.UnitY * 1.6f;
                PlayerCombat.Local.Object.Get<PlayerEquipment>()!.OwnerLaunchRocket(from, Vector3.UnitY * RocketProjectile.Speed, from);
            });
            // Runs between the guest's launch and the first step of time, which is what makes the
            // order of events certain.
            meanwhile?.Invoke();
            // Looks ten times over one second, since a rocket may be gone again by the end of it.
            for (var left = 10; left > 0; left--)
            {
                Partner.Play(0.1f);
                seen.UnionWith(Scenes.FindAll<RocketProjectile>().Select(static rocket => rocket.RoundId));
            }
        }
    }

    /// <summary>It has gone before the host hears of it.</summary>
    [Fact]
    public void A_guests_rocket_that_strikes_too_close_by_does_not_fly_twice()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        GameSession.I!.players[1].Object.Get<PlayerEquipment>()!.ServerStock(SupportKind.RocketLauncher);
        partner.Spoil(delay: 0.1f);
        partner.Do(static () =>
        {
            var eye = PlayerCombat.Local!.rig!.AimOrigin;
            // Fired from the eye straight at the ground, so on the guest's side the rocket has
            // burst before the delayed word of it reaches the host.
            PlayerCombat.Local.Object.Get<PlayerEquipment>()!.OwnerLaunchRocket(eye, -Vector3.UnitY * RocketProjectile.Speed, eye);
        });
        var (flies, again) = (false, false);
        // One second in steps of 1/120. The rocket lives so briefly that both sides are looked at
        // after each step, and a single sighting is enough to set the flag.
        for (var frame = 0; frame < 120; frame++)
        {
            Partner.Step(1f / 120f);
            flies |= Scenes.FindFirst<RocketProjectile>() is not null;
            again |= partner.Get(static () => Scenes.FindFirst<RocketProjectile>() is { RoundId: > 0 });
        }

        Assert.Equal((true, false), (flies, again));
    }

    /// <summary>
    /// Shared start of the solo tests; a null primary leaves slot 0 empty. It returns half a second
    /// after the guns are handed out, so that they are up before a test goes on.
    /// </summary>
    private static (PlayerCombat, PlayerEquipment) Armed(string? primary, string secondary)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // Without the wave director no waves disturb what the tests measure.
        WaveDirector.I!.Object.DestroyNow();
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(Stand, PortStreet.Yaw);
        if (primary is not null) player.AddWeapon(EnemyLoadout.W(primary), equip: true);
        // A fresh player already has the Pike9 in slot 1, so it needs no adding. Another secondary
        // is given with that pistol named as the one to replace, and isn't equipped, so the
        // primary stays in hand.
        if (secondary != "Pike9") player.AddWeapon(EnemyLoadout.W(secondary), equip: false, player.InLoadout(1));
        Loop.StepFor(0.5f);
        return (player, player.Object.Get<PlayerEquipment>()!);
    }
}
