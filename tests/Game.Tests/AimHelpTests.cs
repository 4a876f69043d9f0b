namespace Quellor.Game.Tests;

/// <summary>What the game does for those who aim with a stick.</summary>
public sealed class AimHelpTests : GameTest
{
    private const float Frame = 1f / 60f;

    private static readonly Vector3 Eye = new(0f, 101.25f, 0f);
    private static readonly AimAssistProfile Medium = AimAssistTuning.For(AimAssistLevel.Medium, InputKind.Gamepad);

    [Theory]
    [InlineData(3f, 20f, 1f, 1.575f)]
    [InlineData(3f, 100f, 1f, 0.8f)]
    [InlineData(3f, 100f, 0.25f, 0.315f)]
    [InlineData(3f, 1f, 0.25f, 1.125f)]
    [InlineData(0f, 20f, 1f, 0f)]
    public void Help_reaches_as_far_around_an_enemy_as_he_looks_wide(float cone, float distance, float scope, float expected) =>
        Assert.Equal(expected, FeelV4Look.SlowCone(cone, distance, scope), 0.002f);

    [Theory]
    [InlineData(InputKind.Gamepad)]
    [InlineData(InputKind.Touch)]
    public void Every_level_helps_more_than_the_one_below_and_a_mouse_gets_nothing(InputKind device)
    {
        for (var level = AimAssistLevel.Low; level <= AimAssistLevel.High; level++)
        {
            var (less, more) = (AimAssistTuning.For(level - 1, device), AimAssistTuning.For(level, device));
            Assert.True(more.SlowCone > less.SlowCone && more.SlowFactor < less.SlowFactor && more.Follow > less.Follow && more.PullCone > less.PullCone && more.PullRate > less.PullRate);
            Assert.True(more.SnapCone > less.SnapCone && more.SnapMax > less.SnapMax && more.SnapMax < more.SnapCone && more.PullRate <= 10f);
            Assert.False(AimAssistTuning.For(level, InputKind.Mouse).Any);
        }
    }

    /// <summary>Degrees beside an enemy 20 m away, what the stick does in one frame, and what comes of it.</summary>
    [Theory]
    [InlineData(0.5f, 0.5f, 0.3f)]
    [InlineData(0.5f, 4f, 4f)]
    [InlineData(8f, 0.5f, 0.5f)]
    [InlineData(0f, 0f, 0f)]
    public void Looks_slow_down_over_an_enemy_unless_the_player_means_to_get_past(float beside, float stick, float expected)
    {
        Enemy(20f);
        Assert.Equal(expected, new AimAssist().Apply(Medium, new Vector2(stick, 0f), View(beside, aims: false), Frame).X, 0.05f);
    }

    /// <summary>Between his chest and his head help changes over from one to the other, and the view must not.</summary>
    [Fact]
    public void A_look_up_an_enemy_never_jumps()
    {
        Enemy(5f);
        var (help, pitch) = (new AimAssist(), 3f);
        for (var frame = 0; frame < 60; frame++)
        {
            var up = help.Apply(Medium, new Vector2(0f, 0.25f), new AimAssist.Situation(Eye, new Vector2(0f, pitch), 1f, 1f, true), Frame).Y;
            Assert.InRange(up, 0f, 0.5f);
            pitch -= up;
        }
    }

    /// <summary>From one frame to the next, his chest counts as lower.</summary>
    [Fact]
    public void The_view_never_jumps_after_an_enemy_who_falls_wounded()
    {
        Enemy(10f);
        var help = new AimAssist();
        help.Apply(Medium, Vector2.Zero, View(0f, aims: false), Frame);
        Combatant.EnemySide[0].chestHeight = 0.55f;
        Assert.Equal(0f, help.Apply(Medium, Vector2.Zero, View(0f, aims: false), Frame).Y, 0.05f);
    }

    [Fact]
    public void Raising_the_sight_turns_the_view_to_whoever_is_near_but_not_through_leaves_or_a_wall()
    {
        Enemy(20f);
        Assert.Equal(4f, Raised(new AimAssist()), 0.5f);
        var bush = new SceneObject("Bush") { Transform = { Position = new Vector3(0f, 100f, 19f) } };
        bush.Add<Thicket>(static leaves => leaves.size = new Vector3(2f, 3f, 2f));
        Assert.Equal(0f, Raised(new AimAssist()), 0.01f);
        bush.DestroyNow();
        new SceneObject("Wall").Add<BoxCollider>(wall => (wall.Center, wall.Size) = (new Vector3(0f, 101f, 10f), new Vector3(8f, 8f, 0.3f)));
        Assert.Equal(0f, Raised(new AimAssist()), 0.01f);

        static float Raised(AimAssist help)
        {
            var yaw = 5f;
            for (var frame = 0; frame < 9; frame++) yaw += help.Apply(Medium, Vector2.Zero, View(yaw, aims: true), Frame).X;
            return 5f - yaw;
        }
    }

    /// <summary>The distance of the target, seconds of steady aim, whether it fires then, and why not.</summary>
    [Theory]
    [InlineData(20f, 0.15f, false, AutoFireBlock.Reacting)]
    [InlineData(20f, 0.25f, true, AutoFireBlock.None)]
    [InlineData(4f, 0.15f, true, AutoFireBlock.None)]
    [InlineData(41f, 0.5f, false, AutoFireBlock.OutOfRange)]
    [InlineData(0f, 0.5f, false, AutoFireBlock.NoTarget)]
    public void A_gun_fires_by_itself_after_a_moment_of_steady_aim(float distance, float seconds, bool fires, AutoFireBlock why)
    {
        var state = default(AutoFireState);
        var input = new AutoFireInput(true, false, false, false, false, false, false, distance > 0f ? new AimAssist.Aimed(7, distance, false) : default,
            new AutoFireGun(false, false, false, true, 0.1f, 40f, 60f, false, 0f, true), 0f, 0.05f);
        var held = false;
        for (var time = 0f; time < seconds - 0.01f; time += 0.05f) AutoFireRules.Step(ref state, input, out held, out _);
        Assert.Equal((fires, why), (held, state.Last));
        if (!fires) return;
        AutoFireRules.Step(ref state, input with { Aimed = default }, out held, out _);
        Assert.True(held);
        for (var i = 0; i < 3; i++) AutoFireRules.Step(ref state, input with { Aimed = default }, out held, out _);
        Assert.False(held);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void With_a_pad_that_is_set_to_it_the_gun_shoots_at_an_enemy_and_at_nothing_else(bool behindGlassRoof)
    {
        var player = WithPad();
        if (behindGlassRoof) Between(player, "DX_Glass roof", GameLayers.Destructible);
        var full = player.Current!.Mag;
        Assert.Equal(player.Current.MagSize, full);

        var enemy = Meet(player);
        Loop.StepFor(1f);
        Assert.True(player.Current.Mag < full);
        Assert.True(enemy.Health!.Fraction < 1f);
    }

    [Theory]
    [InlineData("Wall", false)]
    [InlineData("DX_Glass roof", true)]
    public void The_crosshair_reddens_over_whoever_a_bullet_would_reach(string between, bool reddens)
    {
        PortStreet.Enter();
        Loop.StepFor(1f);
        var player = PlayerCombat.Local!;
        Meet(player);
        Between(player, between, reddens ? GameLayers.Destructible : Layers.Default);
        Loop.StepFor(0.5f);
        Assert.Equal(reddens, Scenes.FindAll<CrosshairGraphic>().Single().Color != UiKit.Ink);
    }

    /// <summary>An aircraft is large. At a drone, the same gun would only empty itself from there.</summary>
    [Theory]
    [InlineData(EnemyRole.Kite, true)]
    [InlineData(EnemyRole.Hornet, false)]
    public void Beyond_its_usual_reach_a_gun_fires_by_itself_at_aircraft_only(EnemyRole role, bool fires)
    {
        TrickYard.Enter();
        var enemy = EnemyPool.Spawn(role, new Vector3(0f, 20f, 0f));
        Assert.True(Aimed(range: 50f));
        Assert.Equal(fires, Aimed(range: 30f));

        bool Aimed(float range) => AimAssist.CrosshairTarget(enemy.Combatant!.ChestPoint + Vector3.UnitY * 40f, -Vector3.UnitY, range, airRange: 60f).Id != 0;
    }

    /// <summary>Right in the crosshair, a wall behind him hides another.</summary>
    [Fact]
    public void Whoever_is_in_plain_view_is_shot_at_and_aimed_at()
    {
        Enemy(10f);
        var seen = Combatant.EnemySide[0];
        seen.Transform.Position += 0.3f * Vector3.UnitX;
        Enemy(30f);
        new SceneObject("Wall").Add<BoxCollider>(static wall => (wall.Center, wall.Size) = (new Vector3(0f, 101f, 20f), new Vector3(8f, 8f, 0.3f)));
        Assert.Equal(seen.Id, AimAssist.CrosshairTarget(Eye, Vector3.UnitZ, 60f, 60f).Id);
        Assert.InRange(new AimAssist().Apply(Medium, Vector2.Zero, View(0f, aims: true), Frame).X, 0.1f, 0.3f);
    }

    /// <summary>A sentry that is carried, and a missile that is flown.</summary>
    [Theory]
    [InlineData("key/3")]
    [InlineData("key/4")]
    public void No_gun_fires_by_itself_while_the_hands_have_something_else(string key)
    {
        var player = WithPad();
        var gear = player.Object.Get<PlayerEquipment>()!;
        gear.AddSentries(1);
        gear.TryGiveSupport(SupportKind.GuidedMissile);
        Press(key);
        Touch(Gamepad.Connect("Pad"));
        Meet(player);
        Loop.StepFor(1f);
        Assert.Equal((true, true, player.Current!.MagSize), (gear.IsCarryingSentry || gear.FlyingMissile, player.input!.UsingGamepadLast, player.Current.Mag));
    }

    /// <summary>A guest may come into the middle of a wave.</summary>
    [Fact]
    public void No_gun_fires_by_itself_behind_the_loading_picture()
    {
        var player = WithPad();
        LoadingScreen.Begin(MapCatalog.ForScene("Zirodidez"));
        Meet(player);
        Loop.StepFor(1f);
        Assert.Equal(player.Current!.MagSize, player.Current.Mag);
        LoadingScreen.Cancel();
        Loop.StepFor(1.5f);
        Assert.True(player.Current.Mag < player.Current.MagSize);
    }

    /// <summary>A grenade that hasn't flown far is a dud, and a rocket that bursts so near takes its shooter along.</summary>
    [Theory]
    [InlineData("MG_GrenadeLauncher_Rimeyard")]
    [InlineData("MG_LockOn_Stillcrane")]
    public void What_bursts_is_fired_by_the_player_alone(string name)
    {
        var player = WithPad();
        player.AddWeapon(Array.Find(GameAssets.I!.mapRewardWeapons, one => one.Name == name), equip: true);
        var gun = player.Current!;
        Loop.StepFor(1.5f);
        var (rounds, enemy) = (gun.TotalAmmo, Meet(player));
        enemy.Transform.Position = player.Transform.Position + player.Transform.Forward * 6f;
        Loop.StepFor(1.5f);
        Assert.Equal(rounds, gun.TotalAmmo);
        InputDevices.Feed("pad/rightTrigger", 1f);
        Loop.StepFor(0.3f);
        Assert.Equal(rounds - 1, gun.TotalAmmo);
    }

    [Fact]
    public void Barrels_that_have_to_turn_first_are_started_for_the_player()
    {
        var player = WithPad();
        player.AddWeapon(Array.Find(GameAssets.I!.mapRewardWeapons, static one => one.Name == "MG_Minigun_Panefall"), equip: true);
        Loop.StepFor(1.5f);
        var (gun, rounds) = (player.Current!, player.Current!.Mag);
        Meet(player);
        Loop.StepFor(1.5f);
        Assert.True(gun.Mag < rounds);
    }

    /// <summary>On an open street, and set to fire by itself.</summary>
    private static PlayerCombat WithPad()
    {
        PortStreet.Enter();
        Options.PadFireMode.Set(FireMode.Auto);
        Touch(Gamepad.Connect("Pad"));
        Loop.StepFor(1f);
        return PlayerCombat.Local!;
    }

    private static void Touch(Gamepad pad)
    {
        pad.Feed("leftStick", new Vector2(0f, 0.7f));
        pad.Feed("leftStick", Vector2.Zero);
    }

    /// <summary>Somebody who does nothing stands in the crosshair.</summary>
    private static EnemyAI Meet(PlayerCombat player)
    {
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, player.Transform.Position + player.Transform.Forward * 6f, -62.6f);
        enemy.Enabled = false;
        player.motor!.SetLook(PortStreet.Yaw, 3f);
        return enemy;
    }

    private static void Between(PlayerCombat player, string name, int layer) =>
        new SceneObject(name) { Layer = layer, Transform = { Position = player.Transform.Position + player.Transform.Forward * 3f, Rotation = player.Transform.Rotation } }
            .Add<BoxCollider>(static box => box.Size = new Vector3(8f, 8f, 0.1f));

    private static AimAssist.Situation View(float yaw, bool aims) => new(Eye, new Vector2(yaw, 0f), 1f, 1f, aims);

    private static void Enemy(float distance)
    {
        var body = new SceneObject("Enemy");
        body.Transform.Position = new Vector3(0f, 100f, distance);
        var health = body.Add<Health>(made => made.team = Team.Enemies);
        body.Add<Combatant>(made => made.health = health);
    }
}
