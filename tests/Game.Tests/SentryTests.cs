using System.Reflection;

namespace Quellor.Game.Tests;

/// <summary>Guns that players set up.</summary>
public sealed class SentryTests : GameTest
{
    private static readonly Vector3 Street = PortStreet.Place;

    private static PlayerCombat Player => PlayerCombat.Local!;

    private static PlayerEquipment Gear => Player.Object.Get<PlayerEquipment>()!;

    private static EnemyAI Soldier(float ahead, float aside = 0f)
    {
        var turn = Look.Yaw(PortStreet.Yaw);
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, Street + turn.Forward() * ahead + turn.Right() * aside);
        Loop.StepFor(0.05f);
        enemy.Enabled = false;
        return enemy;
    }

    private SentryView SetUp(bool grenade = false)
    {
        if (grenade) Gear.AddGrenadeSentry();
        else Gear.AddSentries(1);
        Press("key/3");
        Loop.StepFor(0.2f);
        Assert.True(Gear.IsCarryingSentry && Gear.CarrySpotValid);
        Press("mouse/leftButton");
        Assert.False(Gear.IsCarryingSentry);
        Assert.Empty(Errors);
        return Gear.SentryViews[^1];
    }

    [Fact]
    public void A_boss_turns_on_the_one_that_stands_between_him_and_a_closed_place()
    {
        PortStreet.Enter();
        Player.health!.Invulnerable.Hold(this);
        SetUp();
        for (var angle = 0f; angle < 360f; angle += 30f)
        {
            var wall = new SceneObject("Wall");
            wall.Transform.Position = Street + Look.Yaw(angle).Forward() * 3f;
            wall.Add<NavigationObstacle>(static way => (way.Center, way.Size, way.Round) = (Vector3.UnitY, new Vector3(2.2f, 2f, 2.2f), true));
        }

        var boss = EnemyPool.Spawn(EnemyRole.PlagueDoctor, Street + Look.Yaw(PortStreet.Yaw).Forward() * 10f);
        boss.ServerStallHunt(Player.Object.Get<Combatant>(), storm: true);
        Assert.True(TrickYard.Until(() => boss.Target is { isStructure: true }, 30f));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(EnemyRole.Standard, false)]
    [InlineData(EnemyRole.Hound, false)]
    [InlineData(EnemyRole.PlagueDoctor, false)]
    [InlineData(EnemyRole.FlameJuggernaut, false)]
    [InlineData(EnemyRole.FlameJuggernaut, true)]
    public void Nobody_is_safe_on_a_roof_whose_stairs_he_closes_with_one(EnemyRole role, bool school)
    {
        var (roof, stairs, below) = school
            ? (new Vector3(-10f, 3.9f, 28f), new Vector3(-23f, 4f, 33.5f), new Vector3(-12f, 0.1f, 39f))
            : (new Vector3(24.3f, 3.4f, -0.6f), new Vector3(18f, 1.34f, -6.8f), new Vector3(24.2f, 0.1f, -0.9f));
        Loop.Start("Dustline");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        Player.health!.Invulnerable.Hold(this);
        Player.motor!.Teleport(new Vector3(27f, 3.4f, -7f), 0f);
        SetUp();
        Gear.SentryViews[0].Transform.Position = stairs;
        Player.motor!.Teleport(roof, 0f);
        Loop.StepFor(1f);
        Assert.False(Navigation.Joins(below, roof));

        var soldier = EnemyPool.Spawn(role, below);
        soldier.Health!.Invulnerable.Hold(this);
        soldier.ServerStallHunt(Player.Object.Get<Combatant>(), storm: false);
        Assert.True(TrickYard.Until(() => Gear.ActiveSentryCount == 0 || soldier.Transform.Position.Y > 3f, 90f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_is_told_to_defend_one_stays_beside_it()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var sentry = SetUp();
        Player.motor!.Teleport(sentry.Transform.Position + Vector3.UnitZ * 8f, 180f);
        Player.motor.SetLook(180f, 5f);
        Press("key/b");
        Assert.InRange(Maths.FlatDistance(CompanionAI.All[0].PostShown, sentry.Transform.Position), 0f, 2f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void None_is_set_up_where_a_crate_comes_down()
    {
        PortStreet.Enter();
        PlayerEquipment.ServerSupplyEverybody();
        Loop.StepFor(1f);
        var lands = CarePackage.Dropped.Single().Transform.Position;
        Gear.AddSentries(1);
        Press("key/3");
        Assert.Equal((false, true), (Fits(1.4f), Fits(4f)));

        bool Fits(float before)
        {
            Player.motor!.Teleport(lands - Player.Transform.Forward * before, PortStreet.Yaw);
            Loop.StepFor(0.2f);
            return Gear.CarrySpotValid;
        }
    }

    /// <summary>Nobody bumps into it, but it would hide the gun and stop its shots.</summary>
    [Fact]
    public void None_is_set_up_in_the_leaf_of_a_gate()
    {
        PortStreet.Enter();
        new SceneObject("Leaf") { Layer = GameLayers.Planted, Transform = { Position = Street + Look.Yaw(PortStreet.Yaw).Forward() * 1.2f } }.Add<BoxCollider>(static box => box.Size = new Vector3(0.8f, 5f, 0.8f));
        Gear.AddSentries(1);
        Press("key/3");
        Loop.StepFor(0.2f);
        Assert.Equal((true, false), (Gear.IsCarryingSentry, Gear.CarrySpotValid));
    }

    [Fact]
    public void It_comes_down_with_the_crates_that_it_stands_on()
    {
        Loop.Start("Dustline");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var crates = Array.Find(DestructibleManager.I!.items, static item => item.kind == DestructibleKind.CrateStack)!;
        var floor = crates.Transform.Position;
        Player.motor!.Teleport(floor + Vector3.UnitY * 1.65f - crates.Transform.Right * 0.65f, Look.YawOf(crates.Transform.Right));
        var sentry = SetUp();
        Assert.Equal(floor.Y + 1.6f, sentry.Transform.Position.Y, 0.05f);
        DestructibleManager.I.ServerBreak(crates);
        Loop.StepFor(0.2f);
        Assert.Equal(floor.Y, sentry.Transform.Position.Y, 0.05f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void One_that_comes_down_by_itself_was_not_put_back_by_its_owner()
    {
        PortStreet.Enter();
        var crate = new SceneObject("Crate") { Transform = { Position = Street + Player.Transform.Forward * 1.2f + Vector3.UnitY * 0.25f } };
        crate.Add<BoxCollider>(static box => box.Size = new Vector3(1f, 0.5f, 1f));
        var (sentry, told) = (SetUp(), new List<string>());
        Player.Toast.Listen(Player, told.Add);
        Press("key/f", 1f);
        Loop.StepFor(0.3f);
        Press("mouse/rightButton");
        Assert.Equal((false, "Sentry put back"), (sentry.Carried, told[^1]));
        crate.Destroy();
        Loop.StepFor(0.2f);
        Assert.Equal("Sentry gun moved", told[^1]);
        Assert.Empty(Errors);
    }

    /// <summary>He looks for it where he is told that it stands.</summary>
    [Fact]
    public void Who_goes_down_where_there_is_no_room_for_it_reads_that_it_is_back()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        PortStreet.Enter();
        var (sentry, told) = (SetUp(), new List<string>());
        var place = sentry.Transform.Position;
        Press("key/f", 1f);
        Assert.True(sentry.Carried);
        Player.motor!.Teleport(Street - Player.Transform.Forward * 5f, PortStreet.Yaw);
        for (var angle = 0f; angle < 360f; angle += 45f)
            new SceneObject("Wall") { Transform = { Position = Player.Transform.Position + Look.Yaw(angle).Forward() * 0.8f + Vector3.UnitY, Rotation = Look.Yaw(angle) } }.Add<BoxCollider>(static box => box.Size = new Vector3(0.7f, 2f, 0.1f));
        Player.Toast.Listen(Player, told.Add);
        Player.health!.ApplyDamage(new DamageInfo { amount = 9_999f, attackerTeam = Team.Enemies });
        Loop.StepFor(0.3f);
        Assert.True(Player.health.IsDowned);
        Assert.Equal((false, place, "Sentry put back"), (sentry.Carried, sentry.Transform.Position, told.LastOrDefault()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void One_that_stands_where_the_helicopter_will_land_makes_room()
    {
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        Player.health!.Invulnerable.Hold(this);
        var (zone, heading, _) = ExtractionZones.Placed["Zirodidez"];
        Player.motor!.Teleport(zone - Look.Yaw(heading).Forward() * 1.2f, heading);
        var sentry = SetUp();
        sentry.Health.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(ClimbTuning.FinalWave);
        Assert.True(TrickYard.Until(static () => WaveDirector.I!.Extraction != ExtractPhase.None, 10f));
        Loop.StepFor(0.2f);
        Assert.False(ExtractionHelicopter.Needs(sentry.Transform.Position));
        Assert.InRange(Maths.FlatDistance(zone, sentry.Transform.Position), 1f, 3f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void It_shoots_whoever_comes_until_it_is_too_hot()
    {
        PortStreet.Enter();
        var rounds = Player.Current!.Mag;
        var sentry = SetUp();
        Assert.Equal((0, rounds), (Gear.Sentries, Player.Current.Mag));
        var enemy = Soldier(14f);
        enemy.Health!.ResetFull(100_000f);
        Loop.StepFor(1.5f);
        Assert.True(sentry.Locked);
        Assert.True(enemy.Health.Current < 100_000f);
        Assert.InRange(Vector3.Dot(sentry.AimForward, (enemy.Combatant!.ChestPoint - sentry.MuzzlePosition).Direction()), 0.99f, 1f);
        Loop.StepFor(3.2f);
        Assert.True(sentry.Busy);
        var before = enemy.Health.Current;
        Loop.StepFor(1.5f);
        Assert.Equal((true, before), (sentry.Busy, enemy.Health.Current));
        Loop.StepFor(1f);
        Assert.False(sentry.Busy);
        Loop.StepFor(1f);
        Assert.True(enemy.Health.Current < before);
        Assert.Empty(Errors);
    }

    /// <summary>Its barrel rises only so far: it would fire past him until it is too hot.</summary>
    [Fact]
    public void Who_stands_high_above_it_keeps_it_from_nobody_else()
    {
        TrickYard.Enter();
        SetUp();
        var (high, low) = (TrickYard.Meet(EnemyRole.Standard, 5f), TrickYard.Meet(EnemyRole.Standard, 20f));
        (high.Enabled, low.Enabled) = (false, false);
        high.Transform.Position += Vector3.UnitY * 9f;
        low.Health!.ResetFull(100_000f);
        Loop.StepFor(2f);
        Assert.True(low.Health.Current < 100_000f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Grenades_fly_at_those_who_are_not_too_close()
    {
        PortStreet.Enter();
        var sentry = SetUp(grenade: true);
        var (near, far) = (Soldier(4f, aside: 2f), Soldier(18f));
        near.Health!.ResetFull(10_000f);
        Loop.StepFor(4f);
        Assert.True(sentry.Grenade);
        Assert.Equal((10_000f, false), (near.Health.Current, far.Health!.IsAlive));
        Assert.Empty(Errors);
    }

    /// <summary>Grenades aren't armed yet right before the barrel.</summary>
    [Fact]
    public void Who_stands_in_the_way_of_its_grenades_falls_to_it_and_not_to_a_blow_of_its_owner()
    {
        PortStreet.Enter();
        SetUp(grenade: true);
        var (near, pay) = (Soldier(4f), new List<PayKind>());
        near.Health!.ResetFull(50f);
        Soldier(18f);
        Economy.Paid.Listen(Player, (_, _, reason) => pay.Add(reason.Kind));
        Assert.True(TrickYard.Until(() => !near.Health.IsAlive, 4f));
        DamageShare.FlushAll();
        Assert.Equal([PayKind.Kill], pay);
        Assert.Equal("DAMAGE  GUN 0%  ·  SENTRIES 100%", DamageShare.Line(Player.Object.Get<PlayerNet>()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Grenades_burst_below_drones()
    {
        TrickYard.Enter();
        SetUp(grenade: true);
        var drone = TrickYard.Meet(EnemyRole.Hornet, 14f);
        drone.Enabled = false;
        drone.Transform.Position = drone.Transform.Position.Flat() + Vector3.UnitY * DroneRules.Hover;
        drone.Health!.ResetFull(10_000f);
        Loop.StepFor(4f);
        Assert.InRange(10_000f - drone.Health.Current, 60f, 500f);
        Assert.Empty(Errors);
    }

    /// <summary>Bullets fly through a glass roof; grenades would all end there.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_guns_fire_at_somebody_behind_a_glass_roof(bool grenade)
    {
        PortStreet.Enter();
        new SceneObject("DX_Glass roof") { Layer = GameLayers.Destructible, Transform = { Position = Street + Player.Transform.Forward * 9f, Rotation = Player.Transform.Rotation } }
            .Add<BoxCollider>(static glass => glass.Size = new Vector3(8f, 8f, 0.1f));
        var sentry = SetUp(grenade);
        Soldier(18f).Health!.ResetFull(100_000f);
        Loop.StepFor(1f);
        Assert.Equal(!grenade, sentry.Locked);
        Assert.Empty(Errors);
    }

    /// <summary>On a slow machine the finger is up again before anybody looks.</summary>
    [Fact]
    public void A_quick_click_puts_it_away()
    {
        PortStreet.Enter();
        Gear.AddSentries(1);
        Press("key/3");
        Loop.StepFor(0.3f);
        Assert.True(Gear.IsCarryingSentry);
        InputDevices.Tap("mouse/rightButton");
        Loop.StepFor(0.3f);
        Assert.False(Gear.IsCarryingSentry);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_aims_from_one_click_to_the_next_puts_it_away_with_one_and_lowers_his_gun(bool aimed)
    {
        Options.AimByClick.Set(true);
        PortStreet.Enter();
        Gear.AddSentries(1);
        if (aimed) Press("mouse/rightButton");
        Press("key/3");
        Loop.StepFor(0.3f);
        Assert.True(Gear.IsCarryingSentry);
        Press("mouse/rightButton");
        Loop.StepFor(0.3f);
        Assert.Equal((false, 1, false), (Gear.IsCarryingSentry, Gear.Sentries, Player.input!.Frame.aimHeld));
    }

    [Fact]
    public void It_is_taken_elsewhere_with_what_health_it_has_and_the_third_replaces_the_weakest()
    {
        PortStreet.Enter();
        var sentry = SetUp();
        sentry.Health.ServerSetCurrent(300f);
        var stood = sentry.Transform.Position;
        Player.motor!.AddLook(0f, 20f);
        Loop.StepFor(0.2f);
        Assert.True(Gear.SentryPickupFocused);
        Press("key/f", 1f);
        Assert.True(sentry.Carried && Gear.IsCarryingSentry);
        Assert.Empty(SentryView.All);

        // The right button puts it back.
        Loop.StepFor(0.3f);
        Press("mouse/rightButton");
        Assert.Equal((false, stood), (sentry.Carried, sentry.Transform.Position));
        Press("key/f", 1f);
        Player.motor.Teleport(Street - Player.Transform.Forward * 5f, PortStreet.Yaw);
        Loop.StepFor(0.4f);
        Press("mouse/leftButton");
        Assert.Equal((false, 300f), (sentry.Carried, sentry.Health.Current));
        Assert.InRange(Vector3.Distance(stood, sentry.Transform.Position), 4.5f, 5.5f);

        Player.motor.Teleport(Street, PortStreet.Yaw);
        Loop.StepFor(1f);
        var second = SetUp();
        Player.motor.Teleport(Street + Player.Transform.Forward * 4f, PortStreet.Yaw);
        Loop.StepFor(1f);
        Gear.AddSentries(1);
        Press("key/3");
        Loop.StepFor(0.2f);
        Assert.True(Gear.CarryReplaces);
        Press("mouse/leftButton");
        Assert.False(sentry.Exists());
        Assert.Equal((2, true), (Gear.ActiveSentryCount, second.Exists()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_cancels_on_the_glass_has_read_where_the_sentry_goes()
    {
        PortStreet.Enter();
        var sentry = SetUp();
        Player.motor!.AddLook(0f, 20f);
        Loop.StepFor(0.2f);
        Press("key/f", 1f);
        Assert.Equal((true, "CANCEL puts it back"), (sentry.Carried, Cancels()));
        Press("mouse/rightButton");
        Assert.False(sentry.Carried);
        Gear.AddSentries(1);
        Press("key/3");
        Assert.Equal((true, "CANCEL puts it away"), (Gear.IsCarryingSentry, Cancels()));
        Press("mouse/rightButton");
        Assert.Equal((false, 1), (Gear.IsCarryingSentry, Gear.Sentries));

        static string Cancels()
        {
            GameSettings.PromptsOverride = GameSettings.PromptScheme.Touch;
            Loop.StepFor(0.3f);
            GameSettings.PromptsOverride = null;
            return Scenes.FindAll<LocText>().Select(static text => text.Text.Split("  ·  ")[^1]).Single(static text => text.StartsWith("CANCEL", StringComparison.Ordinal));
        }
    }

    /// <summary>Some let go of the key only when it stands again, perhaps beside a shelf.</summary>
    [Fact]
    public void Who_still_has_the_key_down_that_picked_it_up_buys_only_with_another_press()
    {
        PortStreet.Enter();
        var sentry = SetUp();
        Player.motor!.AddLook(0f, 20f);
        Loop.StepFor(0.2f);
        InputDevices.Feed("key/f", 1f);
        Loop.StepFor(1f);
        Assert.True(sentry.Carried && Gear.IsCarryingSentry);
        Player.motor.Teleport(Street - Player.Transform.Forward * 5f, PortStreet.Yaw);
        Loop.StepFor(0.3f);
        InputDevices.Tap("mouse/rightButton");
        Loop.StepFor(0.3f);
        Assert.False(sentry.Carried);

        Player.Current!.SetAmmo(3, 0);
        Player.wallet!.SetMoney(2_000);
        var crate = new SceneObject("Crate") { Transform = { Position = Player.Transform.Position + Player.Transform.Forward * 1.5f } };
        crate.Add<BoxCollider>(static box => (box.Center, box.Size) = (Vector3.UnitY, new Vector3(0.6f, 2f, 0.6f)));
        crate.Add<AmmoCrate>();
        Loop.StepFor(1f);
        Assert.False(Player.Current.IsFull);
        InputDevices.Feed("key/f", 0f);
        Loop.StepFor(0.1f);
        InputDevices.Feed("key/f", 1f);
        Loop.StepFor(0.5f);
        Assert.True(Player.Current.IsFull);
        Assert.Empty(Errors);
    }

    [Fact]
    public void While_it_is_carried_nothing_comes_to_where_it_may_be_put_back()
    {
        GameSession.SquadInstead = [];
        PortStreet.Enter();
        var (sentry, drums) = (SetUp(), Array.FindAll(DestructibleManager.I!.items, static item => item.kind == DestructibleKind.ExplosiveBarrel));
        var (inPlace, free) = (drums[0], drums[^1]);
        foreach (var drum in (ReadOnlySpan<Destructible>)[inPlace, free]) DestructibleManager.I.ServerBreak(drum);
        Player.motor!.AddLook(0f, 20f);
        Loop.StepFor(0.2f);
        Press("key/f", 1f);
        Assert.True(sentry.Carried);
        inPlace.Transform.Position = sentry.Transform.Position;
        Player.motor.Teleport(Street - Player.Transform.Forward * 5f, PortStreet.Yaw);
        Loop.StepFor(0.2f);
        WaveDirector.PhaseChanged.Raise(WavePhase.Intermission);
        Assert.Equal((true, false), (inPlace.isBroken, free.isBroken));
        Assert.Empty(Errors);
    }

    /// <summary>Put back, it would stand inside the wreck.</summary>
    [Fact]
    public void While_it_is_carried_no_gunship_falls_where_it_stood()
    {
        GameSession.SquadInstead = [];
        TrickYard.Enter();
        var sentry = SetUp();
        var place = sentry.Transform.Position;
        Player.motor!.AddLook(0f, 20f);
        Loop.StepFor(0.2f);
        Press("key/f", 1f);
        Player.motor.Teleport(place - Vector3.UnitZ * 15f, 0f);
        var gunship = EnemyPool.Spawn(EnemyRole.Kite, default);
        Loop.StepFor(0.1f);
        Assert.True(sentry.Carried);
        gunship.Transform.Position = place - gunship.Transform.Forward.Flat().Direction() * 16f + Vector3.UnitY * 20f;
        gunship.Health!.Kill(default);
        Assert.True(Maths.FlatDistance(Scenes.FindObject("CrashRing")!.Transform.Position, place) > 3.5f);
        Assert.Empty(Errors);
    }

    /// <summary>The good place may have been left to him.</summary>
    [Fact]
    public void It_is_put_back_beside_one_that_a_comrade_has_set_up_there()
    {
        PortStreet.Enter();
        var sentry = SetUp();
        var place = sentry.Transform.Position;
        Player.motor!.AddLook(0f, 20f);
        Loop.StepFor(0.2f);
        Press("key/f", 1f);
        Assert.True(sentry.Carried);
        SentryView.Create(99, place, 0f, decides: true, grenade: false);
        Press("mouse/rightButton");
        Assert.False(sentry.Carried);
        Assert.InRange(Maths.FlatDistance(place, sentry.Transform.Position), 0.9f, 3.1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_throws_a_grenade_back_and_keeps_the_key_down_leaves_it_where_it_stands()
    {
        PortStreet.Enter();
        var sentry = SetUp();
        Player.motor!.AddLook(0f, 40f);
        Loop.StepFor(0.2f);
        Assert.True(Gear.SentryPickupFocused);
        EnemyGrenade.Create(EnemyAI.NextGrenadeId(), EnemyGrenadeKind.Frag, Team.Enemies, sentry.Transform.Position + Player.Transform.Right * 0.6f + Vector3.UnitY * 0.2f, Vector3.Zero, 3f, 0);
        Assert.True(TrickYard.Until(static () => GrenadeIndicator.OffersThrowBack, 1f));
        Press("key/f", 1f);
        Assert.Equal((Team.Players, false), (EnemyGrenade.Live.Single().Team, sentry.Carried));
    }

    [Fact]
    public void Enemies_shoot_it_until_it_blows_up()
    {
        PortStreet.Enter();
        var sentry = SetUp();
        Player.motor!.Teleport(Street - Player.Transform.Forward * 30f, PortStreet.Yaw);
        var enemy = Soldier(9f);
        enemy.Enabled = true;
        enemy.Health!.Invulnerable.Hold(enemy);
        Loop.StepFor(12f);
        Assert.True(sentry.Health.Current < sentry.Health.max);
        sentry.Health.ApplyDamage(new DamageInfo { amount = 5_000f, attackerTeam = Team.Enemies });
        Loop.StepFor(0.1f);
        Assert.Equal((0, false), (Gear.ActiveSentryCount, sentry.Exists()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Plates_double_its_health_and_its_shield_stops_bullets_from_the_front()
    {
        PortStreet.Enter();
        var sentry = SetUp();
        Assert.Null(Gear.ArmorKitBlocked);
        sentry.Health.ServerSetCurrent(450f);
        Assert.True(Gear.ServerFitArmor());
        Assert.Equal((1_800f, 900f, "Your sentry is already armored"), (sentry.Health.max, sentry.Health.Current, Gear.ArmorKitBlocked));
        Assert.Equal((25f, 100f, 100f), (Hurt(0f), Hurt(75f), Hurt(180f)));

        float Hurt(float turn)
        {
            var before = sentry.Health.Current;
            sentry.Health.ApplyDamage(new DamageInfo { amount = 100f, kind = DamageKind.Bullet, attackerTeam = Team.Enemies, direction = -Look.Yaw(sentry.FacingYaw + turn).Forward() });
            return MathF.Round(before - sentry.Health.Current);
        }
    }

    [Fact]
    public void The_engineer_mends_it_between_waves()
    {
        GameSession.SquadInstead = [CompanionKind.Engineer];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        Player.motor!.Teleport(Street, PortStreet.Yaw);
        Loop.StepFor(3f);
        var sentry = SetUp();
        sentry.Health.ServerSetCurrent(300f);
        Loop.StepFor(14f);
        Assert.InRange(sentry.Health.Current, 620f, 640f);
        Assert.Empty(Errors);
    }

    /// <param name="kit">Which one gets the plates.</param>
    /// <param name="replaced">Which one makes room for another.</param>
    [Theory]
    [InlineData(0.5f, false, 0.503f, false, 1, 0)]
    [InlineData(0.5f, false, 0.8f, false, 0, 0)]
    [InlineData(0.5f, true, 0.505f, false, 1, 1)]
    [InlineData(0.5f, true, 0.6f, true, -1, 0)]
    public void The_right_one_is_armoured_or_replaced(float first, bool firstArmored, float second, bool secondArmored, int kit, int replaced)
    {
        SentryArmorRules.Choice[] two = [new(false, firstArmored, first), new(false, secondArmored, second)];
        Assert.Equal((kit, replaced), (SentryArmorRules.PickTarget(two), SentryArmorRules.ReplaceIndex(two)));
    }

    /// <summary>The host's second one stands a moment before a partner's first, who can't know it yet.</summary>
    [Fact]
    public void What_the_limit_refuses_a_partner_finds_its_place_in_his_pouch_again()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        Partner.Play(1f);
        GameSession.I!.players[1].Object.Get<PlayerNet>()!.ServerTeleport(Street, PortStreet.Yaw);
        Partner.Play(1f);
        GameSession.I.players[1].Object.Get<PlayerEquipment>()!.ServerStock(SupportKind.GrenadeSentry);
        partner.Do(static () =>
        {
            PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.AddGrenadeSentry();
            InputDevices.Tap("key/3");
        });
        for (var place = 1; place < 3; place++)
        {
            Player.motor!.Teleport(Street + Look.Yaw(PortStreet.Yaw).Forward() * 4f * place, PortStreet.Yaw);
            Gear.AddSentries(1);
            Partner.Play(1f);
            if (place == 2) partner.Spoil(delay: 0.3f);
            InputDevices.Tap("key/3");
            Partner.Play(0.5f);
            InputDevices.Tap("mouse/leftButton");
            if (place == 2) partner.Do(static () => InputDevices.Tap("mouse/leftButton"));
            Partner.Play(0.1f);
        }

        Assert.Equal((2, "0 False False"), (Gear.ActiveSentryCount, partner.Get(Pouch)));
        Partner.Play(1f);
        Assert.Equal("1 True False", partner.Get(Pouch));
        // Nor is he sold or given another one that he couldn't set up.
        Assert.Equal("TEAM LIMIT: 2 SENTRIES PLACED False", partner.Get(static () =>
        {
            var gear = PlayerCombat.Local!.Object.Get<PlayerEquipment>()!;
            gear.AddSentries(-1);
            Profile.AddXP(Profile.XpForRank(60));
            var offer = Interactable.All.OfType<SupportStation>().Single(static one => one.kind == SupportKind.Sentry);
            return $"{offer.GetMenuQuote(PlayerCombat.Local).note} {gear.HasRoomFor(WaveRewardKind.Sentry)}";
        }));
        Assert.Empty(Errors);

        static string Pouch() => PlayerCombat.Local!.Object.Get<PlayerEquipment>() is { } gear ? $"{gear.Sentries} {gear.CarriedSentryIsGrenade} {gear.CanAddSentry}" : "";
    }

    /// <summary>Over a line, a guest doesn't see yet that the place is taken.</summary>
    [Fact]
    public void Two_that_are_set_up_in_one_place_at_once_stand_beside_one_another()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        var (guest, way) = (GameSession.I!.players[1], Look.Yaw(PortStreet.Yaw).Forward());
        Player.motor!.Teleport(Street, PortStreet.Yaw);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Street + way * 2.4f, PortStreet.Yaw + 180f);
        guest.Object.Get<PlayerEquipment>()!.ServerStock(SupportKind.Sentry);
        Partner.Play(0.5f);
        partner.Spoil(delay: 0.15f);
        Both(static () =>
        {
            Gear.AddSentries(1);
            InputDevices.Tap("key/3");
        });
        Both(static () => InputDevices.Tap("mouse/leftButton"));
        Assert.Equal(2, SentryView.All.Count);
        Assert.InRange(Maths.FlatDistance(SentryView.All[0].Transform.Position, SentryView.All[1].Transform.Position), 0.9f, 3.1f);
        Assert.Empty(Errors);

        void Both(Action act)
        {
            act();
            partner.Do(act);
            Partner.Play(0.6f);
        }
    }

    /// <summary>Whoever read 1/2 would buy a second one, and lose his first to it.</summary>
    [Fact]
    public void With_one_of_each_partner_the_limit_is_reached()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        Partner.Play(1f);
        var (guest, told) = (GameSession.I!.players[1].Object.Get<PlayerEquipment>()!, new List<string>());
        Player.Toast.Listen(Player, told.Add);
        guest.ServerStock(SupportKind.Sentry);
        foreach (var gear in (ReadOnlySpan<PlayerEquipment>)[guest, Gear])
            typeof(PlayerEquipment).GetMethod("ServerPlaceSentry", BindingFlags.Instance | BindingFlags.NonPublic)!.Invoke(gear, [gear.Transform.Position, 0f, false]);
        Assert.Equal(["Sentry gun deployed (2/2)"], told);
        Assert.Empty(Errors);
    }

    /// <summary>A changed game may claim what it likes.</summary>
    [Fact]
    public void The_host_sets_up_only_what_a_guest_has_paid_for()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        Partner.Play(1f);
        var guest = GameSession.I!.players[1];
        var gear = guest.Object.Get<PlayerEquipment>()!;
        guest.wallet!.SetMoney(9_000);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Street, PortStreet.Yaw);
        Partner.Play(1f);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.AddSentries(1));
        SetUp();
        Assert.Equal((0, 0), (gear.ActiveSentryCount, partner.Get(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.Sentries)));

        guest.Object.Get<PlayerNet>()!.ServerTeleport(Offer().menuOwner!.Transform.Position + Offer().menuOwner!.Transform.Forward * 2f, 0f);
        Partner.Play(3f);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerNet>()!.RequestInteract(Offer()));
        Partner.Play(0.5f);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Street, PortStreet.Yaw);
        Partner.Play(1f);
        SetUp();
        Assert.Equal(1, gear.ActiveSentryCount);
        Assert.Empty(Errors);

        static SupportStation Offer() => Interactable.All.OfType<SupportStation>().Single(static station => station.kind == SupportKind.Sentry);

        void SetUp()
        {
            partner.Do(static () => InputDevices.Tap("key/3"));
            Partner.Play(0.5f);
            partner.Do(static () => InputDevices.Tap("mouse/leftButton"));
            Partner.Play(1f);
        }
    }

    /// <summary>One for each of his sentries. The second press comes when he has the first kit.</summary>
    [Fact]
    public void A_guest_gets_two_kits_of_plates_within_a_second()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        Partner.Play(1f);
        var guest = GameSession.I!.players[1];
        var (gear, shelf) = (guest.Object.Get<PlayerEquipment>()!, Offer().menuOwner!.Transform);
        guest.wallet!.SetMoney(9_000);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(shelf.Position + shelf.Forward * 2f, 0f);
        Partner.Play(1f);
        foreach (var aside in (ReadOnlySpan<float>)[-1.5f, 1.5f])
        {
            gear.ServerStock(SupportKind.Sentry);
            typeof(PlayerEquipment).GetMethod("ServerPlaceSentry", BindingFlags.Instance | BindingFlags.NonPublic)!.Invoke(gear, [guest.Transform.Position + shelf.Right * aside, 0f, false]);
        }

        for (var kit = 0; kit < 2; kit++)
        {
            partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerNet>()!.RequestInteract(Offer()));
            Partner.Play(0.5f);
        }

        Assert.Equal([true, true], SentryView.All.Select(static sentry => sentry.Armored));
        Assert.Empty(Errors);

        static SupportStation Offer() => Interactable.All.OfType<SupportStation>().Single(static station => station.kind == SupportKind.SentryArmor);
    }

    [Fact]
    public void A_partner_sees_it_stand_and_go_also_when_he_comes_late()
    {
        using var partner = Coop.Match("Zirodidez", Coop.Ada);
        Coop.Uncover(partner);
        WaveDirector.I!.Enabled = false;
        Player.motor!.Teleport(Street, PortStreet.Yaw);
        Partner.Play(0.5f);
        Gear.AddSentries(1);
        Press("key/3");
        Partner.Play(0.3f);
        InputDevices.Feed("mouse/leftButton", 1f);
        Partner.Play(0.1f);
        InputDevices.ReleaseAll();
        Partner.Play(0.5f);
        var sentry = Gear.SentryViews[0];
        Assert.True(Gear.ServerFitArmor());
        sentry.Health.ServerSetCurrent(500f);
        Partner.Play(1f);
        Assert.Equal((1, true, 500f, 1_800f), partner.Get(static () => (SentryView.All.Count, SentryView.All[0].Armored, SentryView.All[0].Health.Current, SentryView.All[0].Health.max)));
        var facing = sentry.FacingYaw;
        Assert.InRange(Math.Abs(Maths.DeltaAngle(facing, partner.Get(static () => SentryView.All[0].FacingYaw))), 0f, 15f);
        // While it looks around, it turns too slowly to be heard.
        for (var left = 270; left > 0; left--)
        {
            Partner.Step(1f / 60f);
            Assert.False(partner.Get(static () => Scenes.FindAll<SoundSource>().Exists(static source => source is { Playing: true, Clip.Name: var name } && name.StartsWith("Weapons/sentry__servo"))));
        }

        partner.Cut();
        using var late = Coop.Guest(Coop.Ada);
        Partner.Play(3f);
        Assert.Equal((1, true, 500f), late.Get(static () => (SentryView.All.Count, SentryView.All[0].Armored, SentryView.All[0].Health.Current)));
        sentry.Health.ApplyDamage(new DamageInfo { amount = 5_000f, attackerTeam = Team.Enemies });
        Partner.Play(0.5f);
        Assert.Equal(0, late.Get(static () => SentryView.All.Count));
        Assert.Empty(Errors);
    }
}
