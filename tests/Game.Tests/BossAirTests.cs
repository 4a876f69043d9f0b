/*
 * Plays out fights with the drone operator, the mortar commander and the helicopter bosses in
 * simulated time and checks what players see, hear and suffer. Meet sets up a yard with a
 * vulnerable player and one boss, and TrickYard.Until steps the loop until a condition holds or
 * its seconds run out. Progress is read from BossMove.Phase, whose numbers depend on the role: 4
 * means running away for the operator but a burst for the attack helicopter. Two tests add a
 * Partner and compare both players' views.
 */
namespace Quellor.Game.Tests;

/// <summary>Bosses who strike from above, or let others do it.</summary>
public sealed class BossAirTests : GameTest
{
    /// <summary>
    /// Static because Listen and Heard are static local functions, which the partner runs on his
    /// side as well. Listen has to come first, since Heard relies on a recording being there.
    /// </summary>
    private static SoundRecording? _cannon;

    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Means something just after Meet, which gives the player 10,000 health: it then starts at 0
    /// and grows with his wounds. Tests note it beforehand and compare.
    /// </summary>
    private static float Harm => 10_000f - Player.health!.Current;

    [Fact]
    public void The_operator_sends_six_drones_of_two_kinds_and_all_fall_with_him()
    {
        var (boss, move) = Meet(EnemyRole.DroneOperator, 24f);
        Assert.True(TrickYard.Until(() => move.Phase == 1, 8f), "He sees the player, and sends them");
        Assert.Empty(boss.BossEscort);
        Assert.True(TrickYard.Until(() => move.Phase == 0, 2.5f));
        // Copied before the kill, because the escort may lose its members as they die and the test
        // still has to ask them.
        EnemyAI[] drones = [.. boss.BossEscort];
        Assert.Equal((6, 3), (drones.Length, drones.Count(drone => drone.Variant == EnemyVariant.Bomber)));
        var before = Harm;
        // Puts the player right under a drone before they drop, so that one which still struck him
        // as it fell would raise Harm.
        Player.motor!.Teleport(drones[0].Transform.Position.Flat(), 0f);
        boss.Health!.Kill(default);
        Assert.All(drones, drone => Assert.True(drone.IsDead));
        Loop.StepFor(1f, 1f / 30f);
        Assert.Equal(before, Harm);
        Assert.Empty(Errors);
    }

    [Fact]
    public void His_drones_do_not_leave_through_the_wall_before_him()
    {
        var (boss, _) = Meet(EnemyRole.DroneOperator, 24.7f);
        TrickYard.Wall(24f, 6f);
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        // Without speed he stays 0.7 m behind the wall at 24, and his drones have to appear on
        // that side too, at Z 24 or beyond. Navigation is built once the wall stands, so that it
        // takes the wall into account.
        boss.Object.Get<NavigationAgent>()!.Speed = 0f;
        Assert.True(TrickYard.Until(() => boss.BossEscort.Count == 6, 12f));
        Assert.All(boss.BossEscort, static drone => Assert.InRange(drone.Transform.Position.Z, 24f, 45f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_flash_stops_his_launch_and_he_runs_from_whoever_comes_near()
    {
        var (boss, move) = Meet(EnemyRole.DroneOperator, 24f);
        Assert.True(TrickYard.Until(() => boss.BossEscort.Count == 2, 10f));
        boss.ReactFlash(1f);
        Loop.StepFor(3f, 1f / 30f);
        // An undisturbed launch is over within 2.5 seconds, as the first test shows. If there are
        // still two drones after 3, the rest were called off and not just delayed.
        Assert.Equal((0, 2), (move.Phase, boss.BossEscort.Count));
        Player.motor!.Teleport(boss.Transform.Position - Vector3.UnitZ * 8f, 0f);
        Assert.True(TrickYard.Until(() => move.Phase == 4, 8f));
        Assert.True(TrickYard.Until(() => Vector3.Distance(boss.Transform.Position, Player.Transform.Position) > 20f, 9f));
        Assert.Empty(Errors);
    }

    /// <summary>They all wait for the same moment, and only one may use it, however long a frame is.</summary>
    [Theory]
    [InlineData(60f)]
    [InlineData(5f)]
    public void His_bombers_let_go_one_after_another(float fps)
    {
        var (boss, _) = Meet(EnemyRole.DroneOperator, 24f);
        var (warned, warning) = (new List<float>(), new HashSet<EnemyAI>());
        for (var left = 40f; left > 0f; left -= 1f / fps)
        {
            Loop.Step(1f / fps);
            // Notes the start of each warning. Add returns true just in the first frame of
            // DronePhase.Tell, and a drone that has left this phase is taken out again, so its
            // next warning counts anew.
            foreach (var drone in boss.BossEscort)
                if (drone.Object.Get<DroneFlight>() is not { Phase: DronePhase.Tell }) warning.Remove(drone);
                else if (warning.Add(drone)) warned.Add(Clock.Time);
        }

        Assert.InRange(warned.Count, 6, 12);
        // Zip pairs each time with the one after it. At 5 frames a second a frame lasts 0.2
        // seconds, and several drones may find the way free in the same one; the gap of 3.5
        // seconds must hold even then.
        Assert.All(warned.Zip(warned.Skip(1)), static pair => Assert.True(pair.Second - pair.First >= 3.5f));
        Assert.Empty(Errors);
    }

    /// <param name="sentOut">At first nobody met him.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_operator_still_keeps_away_from_whoever_has_fought_him_for_a_minute(bool sentOut)
    {
        var (boss, move) = Meet(EnemyRole.DroneOperator, 24f);
        if (sentOut) boss.ServerStallHunt(Player.Object.Get<Combatant>());
        for (var left = 12; left > 0; left--)
        {
            // Twelve scratches of 1 point, 5 seconds apart, make up the minute. The attacker is
            // named, so that the operator knows whom he is fighting.
            boss.Health!.ApplyDamage(new DamageInfo { amount = 1f, attacker = Player.Object, attackerTeam = Team.Players });
            Loop.StepFor(5f, 1f / 30f);
        }

        Player.motor!.Teleport(boss.Transform.Position - Vector3.UnitZ * 8f, 0f);
        Assert.True(TrickYard.Until(() => move.Phase == 4, 12f));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(EnemyRole.DroneOperator)]
    [InlineData(EnemyRole.RocketHeli)]
    public void Nobody_has_to_fight_a_boss_for_ever(EnemyRole role)
    {
        var (boss, _) = Meet(role, 24f);
        var fresh = Hit();
        Loop.StepFor(155f, 1f / 30f);
        // The same hit must take about three times as much after 155 seconds as at the start, so a
        // long fight speeds up towards its end.
        Assert.InRange(Hit() / fresh, 2.9f, 3.1f);
        Assert.Empty(Errors);

        float Hit()
        {
            // Measures what the health really lost, because the 10 given may be scaled on the way;
            // that scale is what the test is after.
            var before = boss.Health!.Current;
            boss.Health.ApplyDamage(new DamageInfo { amount = 10f, attackerTeam = Team.Players });
            return before - boss.Health.Current;
        }
    }

    [Fact]
    public void The_attack_helicopter_marks_its_line_before_it_fires_along_it_and_then_hammers()
    {
        var (boss, move) = Meet(EnemyRole.AttackHelicopter, 30f);
        Assert.True(TrickYard.Until(() => move.Phase == 1, 40f));
        var (began, calm) = (Clock.Time, Harm);
        Assert.True(TrickYard.Until(() => move.Phase == 2, 3f));
        // The marked line does no harm for 2.3 to 2.6 seconds, which is the time to step out of
        // it. This player stays where he is, so by phase 3 he must have lost 15 to 150.
        Assert.InRange(Clock.Time - began, 2.3f, 2.6f);
        Assert.Equal(calm, Harm);
        Assert.True(TrickYard.Until(() => move.Phase == 3, 3f));
        Assert.InRange(Harm - calm, 15f, 150f);
        Assert.True(TrickYard.Until(() => move.Phase == 4, 1.2f));
        Assert.True(TrickYard.Until(() => move.Phase == 0, 4f));
        Assert.True(TrickYard.Until(() => move.Phase == 6, 40f), "Two missiles follow");
        Loop.StepFor(2.5f, 1f / 30f);
        Assert.True(BossFirePatches.Burning(Player.Transform.Position + Vector3.UnitX * 2f) || BossFirePatches.Burning(Player.Transform.Position + Vector3.UnitZ * 2f));
        boss.Health!.Kill(default);
        Assert.True(TrickYard.Until(() => Scenes.FindFirst<KiteWreck>() is not null, 8f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_joins_in_the_middle_of_its_burst_hears_the_same_shots_as_others()
    {
        Scenes.Define<TrickYard>();
        Coop.MatchAlone("TrickYard");
        WaveDirector.I!.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
        var move = EnemyPool.Spawn(EnemyRole.AttackHelicopter, Player.Transform.Position + Vector3.UnitZ * 30f).BossMove!;
        using var partner = new Partner();
        partner.Do(static () => Scenes.Define<TrickYard>());
        // Waits up to 40 seconds for the burst, so that the partner joins in the midst of it. He
        // then gets up to a second to learn of the boss before both sides start to record.
        for (var left = 1200; left > 0 && move.Phase != 4; left--) Partner.Step(1f / 30f);
        Coop.Join(partner);
        for (var left = 60; left > 0 && partner.Get(static () => BossMove.All.Count) == 0; left--) Partner.Step(1f / 60f);
        Listen();
        partner.Do(Listen);
        Partner.Play(1f);
        Assert.Equal(4, move.Phase);
        // Compares loudness over the same second, within a factor of two, and not sample by
        // sample. Silence on this side would divide by 0 and give infinity or NaN, which the range
        // refuses too.
        Assert.InRange(partner.Get(Heard) / Heard(), 0.5f, 2f);
        Assert.Empty(Errors);

        static void Listen() => _cannon = Mixer.Record(static clip => clip.Name.StartsWith("Boss/attackheli__cannon", StringComparison.Ordinal));
        static float Heard() => MathF.Sqrt(_cannon!.Side(0).Sum(static sample => sample * sample));
    }

    [Theory]
    //          who                         told   what a hit on its tail rotor is worth
    [InlineData(EnemyRole.Kite,             true,  1.75f)]
    [InlineData(EnemyRole.AttackHelicopter, false, 1f)]
    public void Only_a_common_gunship_is_called_one_and_has_a_weak_tail(EnemyRole role, bool told, float tail)
    {
        var flight = Meet(role, 30f).Boss.Object.Get<KiteFlight>()!;
        Assert.True(TrickYard.Until(() => flight.IsWinding, 40f));
        // Until returns whether the toast came within a second, so one line proves both that it
        // comes for the Kite and that it stays away for the attack helicopter.
        Assert.Equal(told, TrickYard.Until(static () => Scenes.FindAll<UiText>().Any(static text => text.Object.Name == "Toast" && text.Text.StartsWith("GUNSHIP", StringComparison.Ordinal)), 1f));
        Assert.Equal(tail, Scenes.FindAll<Hitbox>().Single(static box => box.Object.Name == "HeliRotor_Tail").multiplier);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_rocket_heli_locks_on_for_long_enough_to_run_and_leaves_fire()
    {
        var (_, move) = Meet(EnemyRole.RocketHeli, 30f);
        Assert.True(TrickYard.Until(() => move.Phase == 1, 40f));
        var (began, calm) = (Clock.Time, Harm);
        Assert.True(TrickYard.Until(() => move.Phase == 3, 4f));
        Assert.InRange(Clock.Time - began, 2.7f, 3f);
        // Noted before the player is moved 12 m aside. The rocket must strike where he was: he
        // takes no harm, and at least one of eight points on a ring of 2.5 m around the old place
        // burns.
        var at = Player.Transform.Position;
        Player.motor!.Teleport(at + new Vector3(12f, 0f, 0f), 0f);
        Loop.StepFor(3f, 1f / 30f);
        Assert.Equal(calm, Harm);
        Assert.Contains(Enumerable.Range(0, 8), i => BossFirePatches.Burning(at + Look.Yaw(i * 45f).Forward() * 2.5f));
        Assert.Empty(Errors);
    }

    /// <param name="phase">It locks on, or hammers at him.</param>
    [Theory]
    [InlineData(EnemyRole.RocketHeli,       2)]
    [InlineData(EnemyRole.AttackHelicopter, 4)]
    [InlineData(EnemyRole.AttackHelicopter, 5)]
    public void Helicopters_spare_whoever_goes_down_as_they_attack_him(EnemyRole role, int phase)
    {
        // Has to be set before Meet enters the yard, so that the companion is there from the
        // start. As the helicopter may pick him as its target, the wait below also asks for a
        // human one.
        GameSession.SquadInstead = [CompanionKind.Wren];
        var (_, move) = Meet(role, 30f);
        Assert.True(TrickYard.Until(() => move.Phase == phase && move.Object.Get<KiteFlight>()!.Target is { isHuman: true }, 60f));
        // Meet has lifted his invulnerability, so 100,000 against 10,000 health is sure to put him
        // down. The attack has to break off: no salvo within a second, and the phase back at 0.
        Player.health!.ApplyDamage(new DamageInfo { amount = 100_000f, attackerTeam = Team.Enemies });
        Assert.True(Player.health.IsDowned);
        Assert.False(TrickYard.Until(static () => Scenes.FindFirst<RocketSalvo>() is not null, 1f));
        Assert.Equal(0, move.Phase);
        Assert.Empty(Errors);
    }

    [Theory]
    //          metres to the north of him from which it comes
    [InlineData(-15f)]
    [InlineData(15f)]
    public void A_rocket_that_bursts_on_a_steep_roof_sets_nothing_on_fire_under_it(float from)
    {
        TrickYard.Enter();
        var at = Player.Transform.Position;
        // A plate 14 m wide, 4 m above the player and tilted by 30 degrees. The rocket comes once
        // from either side of the slope. In both cases the search for a floor must end with null
        // and not find the ground beneath.
        var roof = new SceneObject("Roof") { Transform = { Position = at + Vector3.UnitY * 4f, Rotation = Look.Euler(30f, 0f) } };
        roof.Add<BoxCollider>(static box => box.Size = new Vector3(14f, 0.2f, 14f));
        var launch = at + new Vector3(0f, 40f, from);
        Assert.True(Physics.Line(launch, at, Combatant.EnvMask, out var struck));
        Assert.Null(RocketFire.FindFloor(struck.Point, launch));
        Assert.Empty(Errors);
    }

    /// <summary>A friend under the open sky, and a player who hides from it first.</summary>
    [Fact]
    public void A_boss_in_the_air_turns_to_a_player_as_soon_as_it_can_hit_him()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        var flight = Meet(EnemyRole.AttackHelicopter, 30f).Boss.Object.Get<KiteFlight>()!;
        var friend = CompanionAI.All[0].Object.Get<Combatant>()!;
        var roof = new SceneObject("Roof") { Transform = { Position = Player.Transform.Position + new Vector3(0f, 3f, 0f) } };
        roof.Add<BoxCollider>(box => box.Size = new Vector3(3f, 0.2f, 3f));
        foreach (var yaw in new[] { 0f, 90f, 180f, 270f })
        {
            // The walls are children of the roof and close the player in on four sides. Destroying
            // the roof takes them away with it, so he comes into view in one go.
            var wall = new SceneObject("Wall", roof.Transform) { Transform = { Position = Player.Transform.Position + Look.Yaw(yaw).Forward() * 1.5f + Vector3.UnitY * 1.5f, Rotation = Look.Yaw(yaw) } };
            wall.Add<BoxCollider>(box => box.Size = new Vector3(3f, 3f, 0.2f));
        }

        Assert.True(TrickYard.Until(() => flight.SeesTarget && flight.Target == friend, 30f), "It fights whom it sees");
        roof.Destroy();
        Assert.True(TrickYard.Until(() => flight.SeesTarget && flight.Target is { isHuman: true }, 20f), "until it sees a player");
        Assert.Empty(Errors);
    }

    /// <summary>Also once he has left a shelf, unless others have brought it down meanwhile.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_stays_under_a_roof_is_told_that_a_boss_is_outside(bool stillFlies)
    {
        var boss = HideFromBoss();
        // While the HUD is silenced the arrow shows, but the words have to wait. If the boss dies
        // in this time they have become pointless, so after the release they may come just if it
        // still flies.
        PlayerHud.Silenced.Hold(this);
        Assert.True(TrickYard.Until(ShowsWay, 3f));
        if (!stillFlies) boss.Health!.Kill(default);
        Loop.StepFor(0.1f);
        PlayerHud.Silenced.Release(this);
        Assert.Equal(stillFlies, TrickYard.Until(Told, 1f));
        Assert.False(SkyCheck.Covered(SkyCheck.WayOut(Player.Transform.Position)!.Value));
        Assert.Empty(Errors);

        static bool Told() => Scenes.FindAll<UiText>().Any(static text => text.Object.Name == "Toast" && text.Text.EndsWith("GO OUTSIDE", StringComparison.Ordinal));
    }

    [Fact]
    public void Nobody_is_sent_outside_to_a_boss_that_flies_away()
    {
        HideFromBoss().Object.Get<KiteFlight>()!.GiveUp();
        // These 3 seconds are the span in which the arrow does appear for a boss that stays, as
        // the test above shows.
        Assert.False(TrickYard.Until(ShowsWay, 3f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_chopper_lands_and_soldiers_climb_out_who_are_its_own()
    {
        var (boss, move) = Meet(EnemyRole.DoorGunChopper, 30f, inWave: true);
        var (calm, men) = (Harm, boss.Object.Get<KiteGunship>()!.Gunners);
        Assert.Equal(2, men.Length);
        // A hit on a gunner's collider resolves to the chopper's own health, so shooting the men
        // in the doors wears down the boss.
        Assert.All(men, man => Assert.Same(boss.Health, Hitbox.Resolve(man.Object.GetInChildren<CapsuleCollider>()!, out _, out _)));
        Assert.True(TrickYard.Until(() => Harm > calm, 40f), "Bursts from its doors strike");
        Assert.True(TrickYard.Until(() => move.Phase == 3, 90f), "It sets down");
        // The boss's position lies 1 to 3 m above the ground while it stands there, and the
        // soldiers' below between -0.1 and 0.3 m.
        Assert.InRange(boss.Transform.Position.Y, 1f, 3f);
        Assert.True(TrickYard.Until(() => move.Phase == 0, 15f));
        Assert.InRange(boss.BossEscort.Count, 2, 4);
        Assert.All(boss.BossEscort, man => Assert.InRange(man.Transform.Position.Y, -0.1f, 0.3f));
        Assert.True(TrickYard.Until(() => boss.Transform.Position.Y > 10f, 10f), "and leaves again");
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("dustline", 75)]
    [InlineData("kilnscar", 50)]
    public void The_chopper_only_promises_soldiers_where_it_brings_some(string map, int wave)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // The loaded scene stays the same; the catalogue is made to take the map of the case for
        // the current one. It is set before the wave starts, since the boss's text depends on it.
        MapCatalog.Supposed = MapCatalog.Get(map);
        MatchCuts.Boot();
        Player.health!.Invulnerable.Hold(this);
        WaveDirector.I!.StartWave(wave, new WaveDef { modifier = WaveModifier.Boss, pushes = [new PushDef { groups = [new GroupDef(EnemyRole.DoorGunChopper, 1, SpawnTactic.Assault)] }] });
        var said = new List<string>();
        EnemyAI? boss = null;
        // The condition also gathers: step by step it keeps the first boss found and collects the
        // texts that start with "Two door guns". They have to be read on the way, as they may be
        // gone when the boss has left the ground.
        Assert.True(TrickYard.Until(() =>
        {
            boss ??= EnemyAI.Alive.Find(static enemy => enemy.IsBoss);
            said.AddRange(Scenes.FindAll<UiText>().Select(static text => text.Text).Where(static text => text.StartsWith("Two door guns", StringComparison.Ordinal)));
            return boss?.BossMove is { Phase: 4 };
        }, 90f), "It has been on the ground");
        Assert.Single(said.Distinct());
        // The promise is checked against what happened and not against a fixed answer per map: the
        // text speaks of troops exactly when the boss has an escort.
        Assert.Equal(boss!.BossEscort.Count > 0, said[0].Contains("lands troops"));
    }

    /// <summary>Right after his victim had fallen, he aimed at the next one.</summary>
    [Fact]
    public void A_door_gunner_rests_after_a_burst_whose_target_falls_in_the_middle_of_it()
    {
        var flight = Meet(EnemyRole.DoorGunChopper, 30f, inWave: true).Boss.Object.Get<KiteFlight>()!;
        var body = Player.Object.Get<Combatant>()!;
        var calm = Harm;
        Assert.True(TrickYard.Until(() => Harm > calm, 40f));
        // Hiding the player for one step takes the target away in mid-burst, as a fall would. He
        // is visible again at once, so a gunner without a rest would aim at him right away.
        body.Hidden.Hold(this);
        Loop.Step(1f / 30f);
        body.Hidden.Release(this);
        // It notes five times a second whether somebody aims.
        Loop.StepFor(0.25f, 1f / 30f);
        // IdleFor stays small while somebody aims. It must not drop below 0.2 for 1.6 seconds but
        // has to do so within the next 20, which tells a rest from a gunner who has stopped for
        // good.
        Assert.False(TrickYard.Until(() => flight.IdleFor < 0.2f, 1.6f));
        Assert.True(TrickYard.Until(() => flight.IdleFor < 0.2f, 20f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_chopper_also_lands_for_somebody_who_stays_where_few_places_are_free()
    {
        Scenes.LoadNow("Dustline");
        Loop.StepFor(0.5f);
        Player.health!.Invulnerable.Hold(this);
        // A wave whose push has no groups runs without sending enemies, so the chopper spawned
        // below is the one that matters.
        WaveDirector.I!.StartWave(75, new WaveDef { name = "Boss", pushes = [new PushDef { groups = [] }] });
        var move = EnemyPool.Spawn(EnemyRole.DoorGunChopper, PlayArea.Centre + Vector3.UnitY * 60f).Object.Get<BossMove>()!;
        Assert.True(TrickYard.Until(() => move.Phase == 3, 90f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void No_chopper_sets_down_on_a_sentry()
    {
        var flight = Meet(EnemyRole.DoorGunChopper, 30f).Boss.Object.Get<KiteFlight>()!;
        var free = LandingPlace.Near(flight)!.Value.Ground;
        // Stands on the very place the chopper would have chosen, so the next search must really
        // give it up and land more than 5 m away.
        SentryView.Create(1, free, 0f, decides: false, grenade: false);
        Assert.True(Maths.FlatDistance(LandingPlace.Near(flight)!.Value.Ground, free) > 5f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void No_chopper_sets_down_through_a_cable()
    {
        var flight = Meet(EnemyRole.DoorGunChopper, 30f).Boss.Object.Get<KiteFlight>()!;
        // The cable hangs over the place found first. The second search has to come up with one
        // that passes the same cable check.
        TrickYard.HangCable(LandingPlace.Near(flight)!.Value.Ground);
        Assert.False(SkyCheck.HasCable(LandingPlace.Near(flight)!.Value.Ground, 6f, 4f));
    }

    [Fact]
    public void No_chopper_sets_down_where_the_squad_is_fetched()
    {
        var flight = Meet(EnemyRole.DoorGunChopper, 30f).Boss.Object.Get<KiteFlight>()!;
        // Declares the chopper's own choice to be the place where the squad is fetched. The table
        // is static, so the entry is removed before the assertions; after them, a failure would
        // leave it there for other tests.
        ExtractionZones.Placed["TrickYard"] = new ExtractionZones.Spot(LandingPlace.Near(flight)!.Value.Ground, 0f, landing: true);
        var director = WaveDirector.I!;
        // An intermission of 0 seconds before the final wave, then that wave and one short step
        // bring the extraction to Called. From then on its helicopter needs the place.
        director.BeginIntermission(ClimbTuning.FinalWave, 0f);
        director.BeginWave();
        director.Enabled = true;
        Loop.StepFor(0.05f);
        ExtractionZones.Placed.Remove("TrickYard");
        Assert.Equal(ExtractPhase.Called, director.Extraction);
        Assert.False(ExtractionHelicopter.Needs(LandingPlace.Near(flight)!.Value.Ground, 6f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_chopper_that_is_shot_while_it_stands_burns_where_it_stood()
    {
        var (boss, move) = Meet(EnemyRole.DoorGunChopper, 30f, inWave: true);
        Assert.True(TrickYard.Until(() => move.Phase == 3, 120f));
        var stood = boss.Transform.Position;
        boss.Health!.Kill(default);
        var fall = Scenes.FindFirst<KiteFall>()!;
        // Asks whether the falling body still exists first, as it may be gone before the 6 seconds
        // are over. Until then it must stay within 4 m, and the wreck within 1 m on the ground
        // plan.
        Assert.False(TrickYard.Until(() => fall.Exists() && Vector3.Distance(fall.Transform.Position, stood) > 4f, 6f));
        Assert.InRange(Maths.FlatDistance(Scenes.FindFirst<KiteWreck>()!.Transform.Position, stood), 0f, 1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_commander_spots_calls_and_points_before_his_shells_walk_in()
    {
        var (boss, move) = Meet(EnemyRole.MortarCommander, 26f);
        Assert.True(TrickYard.Until(() => move.Phase == 1, 12f));
        var (began, calm) = (Clock.Time, Harm);
        Assert.True(TrickYard.Until(() => move.Phase == 3, 5f));
        // From spotting to the strike about 4 seconds pass, and another 2.4 without harm after the
        // shells have been called: together the time to get away from the marked place.
        Assert.InRange(Clock.Time - began, 3.9f, 4.3f);
        var strike = Scenes.FindFirst<CommanderStrike>()!;
        Assert.InRange(Vector3.Distance(strike.Transform.Position, Player.Transform.Position), 0f, 1f);
        Loop.StepFor(2.4f, 1f / 30f);
        Assert.Equal(calm, Harm);
        // Between waves shells hurt nobody, so only the smoke is told from the next one.
        Assert.True(TrickYard.Until(() => !strike.IsPending, 2.5f));
        Assert.True(TrickYard.Until(() => move.Phase == 3, 20f));
        var next = Scenes.FindFirst<CommanderStrike>()!;
        boss.Health!.Kill(default);
        // No step lies between the kill and this check, so the commander's death must call off the
        // waiting shells at once.
        Assert.False(next.IsPending);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_flash_spoils_his_call_and_a_player_beside_him_is_shot_at_but_not_shelled()
    {
        var (boss, move) = Meet(EnemyRole.MortarCommander, 26f);
        Assert.True(TrickYard.Until(() => move.Phase == 2, 14f));
        boss.ReactFlash(0f);
        Assert.Equal(0, move.Phase);
        // After the flash he stays in phase 0 for at least 2.9 seconds. That there is no strike
        // shows that the call was dropped and not just postponed.
        Assert.False(TrickYard.Until(() => move.Phase != 0, 2.9f));
        Assert.Null(Scenes.FindFirst<CommanderStrike>());
        Player.motor!.Teleport(boss.Transform.Position - Vector3.UnitZ * 7f, 0f);
        Assert.True(TrickYard.Until(() => move.Phase == 4, 3f));
        var calm = Harm;
        Assert.True(TrickYard.Until(() => Harm > calm, 8f));
        // The harm just measured must come from shots: with the player 7 m away there is still no
        // strike that could have caused it.
        Assert.Null(Scenes.FindFirst<CommanderStrike>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_commander_finishes_his_call_before_he_greets_somebody()
    {
        TrickYard.Enter();
        TrickYard.Wall(13f, 6f);
        var boss = TrickYard.Meet(EnemyRole.MortarCommander, 26f);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == 2, 6f));
        // From 10 m away the player could now draw the commander's attention. As the call is
        // already in phase 2, it has to reach phase 3 and the shells have to arrive before that.
        Player.motor!.Teleport(boss.Transform.Position - Vector3.UnitZ * 10f, 0f);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == 3, 2.2f));
        Assert.True(TrickYard.Until(() => boss.BossMove!.IsArriving, 2f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_commander_climbs_to_his_perch_though_he_begins_right_below_it()
    {
        TrickYard.Enter();
        var boss = TrickYard.Meet(EnemyRole.MortarCommander, TrickYard.Deck().Z, walks: true);
        // A height of more than 2.5 m shows that he stands on the deck. Starting right below it,
        // he is already at his goal on the ground plan and still has to find the way up.
        Assert.True(TrickYard.Until(() => boss.Transform.Position.Y > 2.5f, 40f), $"at {boss.Transform.Position:0.0}");
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_commander_who_was_sent_after_somebody_climbs_up_again_once_he_is_found()
    {
        TrickYard.Enter();
        var boss = TrickYard.Meet(EnemyRole.MortarCommander, TrickYard.Deck().Z, walks: true);
        // Sends him down to the player first. The scratch of 1 point names the attacker, which
        // ends the hunt, and he must be back above 2.5 m within 20 seconds.
        boss.ServerStallHunt(Player.Object.Get<Combatant>());
        Assert.True(TrickYard.Until(() => Vector3.Distance(boss.Transform.Position, Player.Transform.Position) < 12f, 40f));
        boss.Health!.ApplyDamage(new DamageInfo { amount = 1f, attacker = Player.Object, attackerTeam = Team.Players });
        Assert.True(TrickYard.Until(() => boss.Transform.Position.Y > 2.5f, 20f), $"at {boss.Transform.Position:0.0}");
        Assert.Empty(Errors);
    }

    [Fact]
    public void Both_players_see_the_same_steps_and_shells()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        var way = Look.Yaw(PortStreet.Yaw).Forward();
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        Player.health!.Invulnerable.Hold(Player);
        EnemyRole[] roles = [EnemyRole.DroneOperator, EnemyRole.MortarCommander, EnemyRole.AttackHelicopter, EnemyRole.RocketHeli];
        // The four stand in a row along the street, 22, 24, 26 and 28 m from the player, so that
        // they do not start in the same spot.
        EnemyAI[] bosses = [.. roles.Select((role, i) => EnemyPool.Spawn(role, Player.Transform.Position + way * (22f + 2f * i), 297.4f))];
        var steps = new HashSet<(EnemyRole, byte)>();
        var shelled = false;
        for (var left = 300; left > 0; left--)
        {
            Partner.Play(0.1f);
            foreach (var boss in bosses)
            {
                // The partner has objects of his own, so a boss is looked up there by its ObjectId
                // and the two states are compared as text.
                var (id, move) = (boss.ObjectId, boss.BossMove!);
                // A new phase takes a moment to reach the partner. The first 0.3 seconds are left
                // out, or the delay would look like a difference.
                if (move.PhaseTime < 0.3f) continue;
                Assert.Equal($"{move.Phase} {move.StateWord} {move.Posture}", partner.Get(() => BossMove.All.Where(one => one.ObjectId == id).Select(one => $"{one.Phase} {one.StateWord} {one.Posture}").Single()));
                steps.Add((boss.Archetype!.role, move.Phase));
            }

            // The shells are compared once, for the first strike still pending. The 0.2 seconds
            // below give them time to reach the partner.
            if (Scenes.FindFirst<CommanderStrike>() is not { IsPending: true } strike || shelled) continue;
            Partner.Play(0.2f);
            Assert.Equal(string.Join(' ', strike.Shells), partner.Get(() => string.Join(' ', Scenes.FindFirst<CommanderStrike>()!.Shells)));
            shelled = true;
        }

        Assert.True(shelled);
        // Guards against a hollow success: had a boss done nothing, the comparison above would
        // have passed as well.
        Assert.All(roles, role => Assert.Contains((role, (byte)1), steps));
        foreach (var boss in bosses) boss.Health!.Kill(default);
        Partner.Play(7f);
        Assert.Equal(0, partner.Get(() => BossMove.All.Count));
        Assert.Empty(Errors);
        Assert.DoesNotContain(partner.Lines, line => line.StartsWith("Error"));
    }

    /// <summary>
    /// A launch is due when its time has come and fewer than 12 drones are alive: 11 pass, 12 do
    /// not. It comes early if none is left and the last launch lies far enough back: with 5 as that
    /// time, 6 is too soon and 6.3 is enough. A single survivor, or no launch so far, rules this
    /// out.
    /// </summary>
    [Theory]
    //          now  next alive last   due
    [InlineData(10f, 10f, 11,  5f,    true)]
    [InlineData(10f, 10f, 12,  5f,    false)]
    [InlineData(6f,  10f, 0,   5f,    false)]
    [InlineData(6.3f, 10f, 0,  5f,    true)]
    [InlineData(6.3f, 10f, 1,  5f,    false)]
    [InlineData(6.3f, 10f, 0,  null,  false)]
    public void Drones_leave_in_time_or_at_once_when_all_are_lost(float now, float next, int alive, float? launched, bool due) => Assert.Equal(due, DroneOperator.IsLaunchDue(now, next, alive, launched));

    /// <summary>
    /// Even numbers are rammers and odd ones bombers, as long as neither kind is full. With six
    /// rammers number 2 becomes a bomber out of turn, and with six bombers number 1 a rammer.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, false)]
    [InlineData(1, 0, 0, true)]
    [InlineData(2, 6, 0, true)]
    [InlineData(1, 0, 6, false)]
    public void Drones_alternate_until_there_are_enough_of_a_kind(int number, int rammers, int bombers, bool bomber) => Assert.Equal(bomber, DroneOperator.IsBomber(number, rammers, bombers));

    /// <summary>The player feels everything and bears it.</summary>
    /// <param name="inWave">Between waves nobody joins him.</param>
    private static (EnemyAI Boss, BossMove Move) Meet(EnemyRole role, float ahead, bool inWave = false)
    {
        TrickYard.Enter();
        // The wave has no enemies of its own. It is there because some behaviour, such as the
        // chopper's soldiers, needs a running wave.
        if (inWave) WaveDirector.I!.StartWave(35, new WaveDef { name = "Boss", pushes = [new PushDef { groups = [] }] });
        // Lifts whatever keeps him from harm and takes his armour, so that wounds show in his
        // health undiminished. Maximum and health are set before the boss appears, hence Harm
        // starts at 0.
        Player.health!.Invulnerable.ReleaseAll();
        Player.health.LoseArmor();
        Player.health.max = 10_000f;
        Player.health.ResetFull(10_000f);
        var boss = TrickYard.Meet(role, ahead, walks: true);
        return (boss, boss.Object.Get<BossMove>()!);
    }

    /// <summary>The player has been under his roof for so long that he is about to be told of it.</summary>
    private static EnemyAI HideFromBoss()
    {
        Scenes.LoadNow("Dustline");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
        CinematicDirector.Boot();
        var boss = EnemyPool.Spawn(EnemyRole.RocketHeli, PlayArea.Centre + Vector3.UnitY * 60f);
        // Lets 19 seconds pass and makes sure that the arrow has not shown yet. Callers then wait
        // 3 seconds more, within which it is due.
        Assert.False(TrickYard.Until(ShowsWay, 19f));
        return boss;
    }

    /// <summary>
    /// The image has to be enabled, so an arrow that exists but is switched off does not count.
    /// </summary>
    private static bool ShowsWay() => Scenes.FindAll<UiImage>().Any(static image => image is { Enabled: true, Object.Name: "BossArrow" });
}
