/*
 * Plays short scenes with a squad and checks what the companions' own gear does: launchers,
 * medkits, an engineer's tools and bought kits. Most tests begin with Match, which loads the map
 * with the wanted squad, halts the waves and clears the enemies, or with TrickYard.Enter. They
 * then place targets relative to Yard through Enemy or Built, wound somebody through Hurt, and
 * move the game on with Loop.StepFor or TrickYard.Until, so all times are seconds of game time.
 * The squad must be named in GameSession.SquadInstead before the scene is entered. Enemies come
 * disabled and invulnerable, and a test that wants one hurt has to release it first.
 */
namespace Quellor.Game.Tests;

/// <summary>What only some companions carry, in the hands of those who do.</summary>
public sealed class CompanionKitTests : GameTest
{
    /// <summary>
    /// The origin for the offsets given to Enemy and Built. A player teleported here with a yaw of
    /// 90 looks along +X, which is why most targets have a large X.
    /// </summary>
    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    /// <summary>
    /// Looked up at each use and not kept, because loading a scene may bring another local player
    /// than the one before.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// The same three enemies are offered twice, first with the player among them and then with him
    /// back in the yard. Only his place and their protection change between the two halves.
    /// </summary>
    [Fact]
    public void Grenades_go_where_several_stand_and_never_past_or_near_a_friend()
    {
        var brant = Match(CompanionKind.Grenadier);
        var launcher = brant.Object.Get<CompanionLauncher>()!;
        // The three stand about two metres or less from each other, close enough to count as a
        // group for one grenade.
        var enemies = new[] { Enemy(new(21f, 0f, 1f)), Enemy(new(22f, 0f, 2.5f)), Enemy(new(20.5f, 0f, 3f)) };
        // Beside them nobody is in the way, and all would be hit.
        Player.motor!.Teleport(enemies[0].Transform.Position + new Vector3(0f, 0.1f, -3f), 0f);
        // The player now stands three metres from the first enemy. All three are still
        // invulnerable, so gunfire can't remove them during the next four seconds, and an
        // unchanged count means that he held his grenades though he had targets.
        var rounds = launcher.Rounds;
        Loop.StepFor(4f);
        Assert.Equal(rounds, launcher.Rounds);

        Player.motor.Teleport(Yard, 90f);
        // Enemy took the hold in the enemy's own name, so it has to be released with that same
        // enemy as the key.
        foreach (var enemy in enemies) enemy.Health!.Invulnerable.Release(enemy);
        Loop.StepFor(8f);
        Assert.True(launcher.Rounds < rounds, $"{brant}");
        Assert.Contains(enemies, enemy => enemy.IsDead);
    }

    /// <summary>A grenade for his feet would burst on the wrong side of it.</summary>
    [Fact]
    public void Somebody_behind_a_low_wall_is_hit_over_it()
    {
        var brant = Match(CompanionKind.Grenadier);
        var launcher = brant.Object.Get<CompanionLauncher>()!;
        var enemy = Enemy(new(21f, 0f, 1f));
        // Points level from the enemy to the yard, so that the wall can be set on the side from
        // which the grenade comes.
        var way = (Yard - enemy.Transform.Position).Flat().Direction();
        // The wall stands 1.4 metres before the enemy. Its box is 0.8 high and its centre is
        // raised by 0.4, so it reaches from his feet to 0.8 above them. Turned along the line of
        // fire, it shows its width of 8 metres to the launcher and its 0.3 metres of thickness lie
        // along the shot.
        new SceneObject("Wall") { Transform = { Position = enemy.Transform.Position + way * 1.4f + Vector3.UnitY * 0.4f, Rotation = Look.Along(way) } }.Add<BoxCollider>(box => box.Size = new Vector3(8f, 0.8f, 0.3f));
        enemy.Health!.Invulnerable.Release(enemy);
        var rounds = launcher.Rounds;
        CompanionCommandBus.Raise(Player, CompanionCommand.FocusTarget, default, enemy.Combatant);
        Loop.StepFor(10f);
        Assert.True(enemy.IsDead, $"{brant}");
        // At least one round shows that the launcher did it and not the gun alone. At most three
        // shows that he doesn't waste them on the wall.
        Assert.InRange(rounds - launcher.Rounds, 1, 3);
    }

    /// <summary>He sees him through the pane, and it stops no grenade.</summary>
    [Fact]
    public void Somebody_behind_a_window_is_hit_through_it()
    {
        var brant = Match(CompanionKind.Grenadier);
        var enemy = Enemy(new(21f, 0f, 1f));
        var way = (Yard - enemy.Transform.Position).Flat().Direction();
        // The pane hangs 8 metres before the enemy. With its centre 2 metres up and a height of 6
        // it spans from 1 below his feet to 5 above them, and it is 30 wide, so a flat shot can't
        // go round it.
        var pane = new SceneObject("Pane") { Layer = GameLayers.Destructible, Transform = { Position = enemy.Transform.Position + way * 8f + 2f * Vector3.UnitY, Rotation = Look.Along(way) } };
        pane.Add<BoxCollider>(static box => box.Size = new Vector3(30f, 6f, 0.03f));
        pane.Add<Destructible>(static item => item.kind = DestructibleKind.Glass);
        enemy.Health!.Invulnerable.Release(enemy);
        CompanionCommandBus.Raise(Player, CompanionCommand.FocusTarget, default, enemy.Combatant);
        Assert.True(TrickYard.Until(() => enemy.IsDead, 10f), $"{brant}");
    }

    /// <summary>
    /// Compares two states of the launcher: HoldsGun is true before anybody is near, while IsGunUp
    /// has to follow the enemy, true while he is close and false some seconds after he has gone.
    /// </summary>
    [Fact]
    public void Whoever_comes_too_close_meets_the_gun()
    {
        var brant = Match(CompanionKind.Grenadier);
        var launcher = brant.Object.Get<CompanionLauncher>()!;
        Assert.True(launcher.HoldsGun);
        // Enemy adds Yard to what it is given, so Yard is taken off here. What remains is a spot
        // 3.5 metres before the companion himself, wherever he has come to stand.
        var enemy = Enemy(brant.Transform.Position - Yard + brant.Transform.Forward * 3.5f);
        Loop.StepFor(1.5f);
        Assert.True(launcher.IsGunUp);
        Assert.Equal("Poleaxe-44", brant.Current!.data.displayName);
        enemy.Object.DestroyNow();
        Loop.StepFor(4f);
        Assert.False(launcher.IsGunUp);
    }

    /// <summary>All that he says of rounds is that the launcher has none.</summary>
    [Fact]
    public void An_empty_gun_is_no_empty_launcher()
    {
        var brant = Match(CompanionKind.Grenadier);
        GameSettings.SetSubtitles(true);
        Enemy(new(21f, 0f, 1f));
        Loop.StepFor(2f);
        // Empties the gun alone, magazine and reserve. The launcher keeps its rounds, which the
        // last check confirms.
        brant.Primary!.SetAmmo(0, 0);
        // Looks at the subtitles every 0.2 seconds for four seconds, since a line that came and
        // went between two distant looks would be missed.
        for (var i = 0; i < 20; i++)
        {
            Loop.StepFor(0.2f);
            Assert.DoesNotContain("dry", Subtitles.Shown, StringComparison.Ordinal);
        }

        Assert.True(brant.Object.Get<CompanionLauncher>()!.IsLoaded);
    }

    /// <summary>Whoever hears that the enemy is in front looks there.</summary>
    [Theory]
    [InlineData(CompanionKind.Shield, 90f, "Contact front!")]
    [InlineData(CompanionKind.Shield, 270f, "")]
    [InlineData(CompanionKind.Grenadier, 90f, "Group ahead, grenade out!")]
    [InlineData(CompanionKind.Grenadier, 270f, "Enemy contact!")]
    public void Only_who_stands_before_the_player_is_called_out_so(CompanionKind kind, float facing, string expected)
    {
        var mate = Match(kind);
        GameSettings.SetSubtitles(true);
        // The enemies will stand 12 metres away along +X. A yaw of 90 has them before the player,
        // and 270 has them at his back. The three seconds after it pass before there is anybody to
        // call out.
        Player.motor!.SetLook(facing, 0f);
        Loop.StepFor(3f);
        var enemies = new[] { Enemy(new(12f, 0f, 0f)), Enemy(new(12f, 0f, 1.5f)), Enemy(new(12f, 0f, 3f)) };
        // He turns round for whoever shoots at him.
        mate.Health.ApplyDamage(new DamageInfo { amount = 1f, attacker = enemies[1].Object, attackerTeam = Team.Enemies });
        // Keeps only the first of the three lines that is seen and ignores later ones, so the
        // result is what was called out at the first sight of the enemies.
        var said = "";
        for (var i = 0; i < 25; i++)
        {
            Loop.StepFor(0.2f);
            foreach (var line in (ReadOnlySpan<string>)["Contact front!", "Group ahead, grenade out!", "Enemy contact!"])
                if (said.Length == 0 && Subtitles.Shown.Contains(line, StringComparison.Ordinal)) said = line;
        }

        // The count belongs to the check: where the expected line is empty, silence alone would
        // also fit a companion who had noticed nobody. Three announced tracks show that he dealt
        // with all of them and still said none of the three lines.
        Assert.Equal((3, expected), (mate.Tracks.Count(static track => track.announced), said));
    }

    /// <summary>Only who is in need gets one, players come first, and there are two for each wave.</summary>
    [Fact]
    public void A_medkit_flies_to_whoever_is_hurt_and_heals_until_it_is_empty()
    {
        var rey = Match(CompanionKind.Harrier);
        var kits = rey.Object.Get<CompanionMedkits>()!;
        Loop.StepFor(5f);
        Assert.Equal(2, kits.Left);
        // A loss of 70 puts the player clearly in need. One kit must lie within reach of him after
        // 1.5 seconds, leave one of the two in stock, and be gone from the world 20 seconds after
        // he has been healed.
        Hurt(Player.health!, 70f);
        Loop.StepFor(1.5f);
        var kit = Assert.Single(Medkit.All);
        Assert.True(MedkitRules.Reaches(kit.Transform.Position, Player.Transform.Position));
        Loop.StepFor(4f);
        Assert.InRange(Player.health!.Current, 70f, 100f);
        Assert.Equal(1, kits.Left);
        Loop.StepFor(20f);
        Assert.Empty(Medkit.All);
    }

    /// <summary>
    /// Steps of 0.2 seconds stand for a slow machine. From 10 health the body must reach 57 to 62
    /// in four seconds, a gain of 47 to 52. Healing counted by frames and not by time would fall
    /// out of that range.
    /// </summary>
    [Fact]
    public void A_medkit_heals_no_slower_on_a_slow_machine()
    {
        TrickYard.Enter();
        // A bare body is enough here: health, a team, and a combatant marked as human, because
        // MedkitRules.Dose treats humans and others differently.
        var body = new SceneObject("Body").Add<Health>(static made => (made.team, made.max) = (Team.Players, 100f));
        body.Object.Add<Combatant>(static made => made.isHuman = true);
        body.RestoreState(10f, 0f);
        Medkit.Place(body.Transform.Position);
        Loop.StepFor(4f, 0.2f);
        Assert.InRange(body.Current, 57f, 62f);
    }

    /// <summary>Until then she holds his hand.</summary>
    [Fact]
    public void A_medkit_waits_until_whoever_she_has_helped_up_stands()
    {
        var kits = Match(CompanionKind.Harrier).Object.Get<CompanionMedkits>()!;
        Loop.StepFor(5f);
        // Both stay 0 until their event writes the clock into them. Had she reached for a kit
        // before he was revived, up would still be 0 and the difference would be the whole clock
        // reading, beyond the limit of 3 after the seconds already played.
        var (up, reaches) = (0f, 0f);
        Player.health!.Revived.ListenAlways(() => up = Clock.Time);
        kits.WindingUp.ListenAlways(_ => reaches = Clock.Time);
        Player.health.LieDown();
        Assert.True(TrickYard.Until(() => reaches > 0f, 25f));
        Assert.InRange(reaches - up, AnimHookup.GetUpOnFeet - 0.1f, 3f);
    }

    /// <summary>The squad may get out while she throws one, and the last film looks on.</summary>
    [Fact]
    public void No_medkit_hangs_in_the_air_without_her()
    {
        var rey = Match(CompanionKind.Harrier);
        Loop.StepFor(5f);
        Hurt(Player.health!, 70f);
        // The case exists as an object of its own while she is about to throw it. Waiting for it
        // makes sure that she is hidden in the middle of the throw and not before it.
        Assert.True(TrickYard.Until(static () => Scenes.FindObject("MedkitCase") is not null, 2f));
        rey.Object.Get<PlayerBody>()!.Hidden.Hold(this);
        Loop.StepFor(0.05f);
        Assert.Null(Scenes.FindObject("MedkitCase"));
    }

    /// <summary>It would lie below his feet and heal nobody.</summary>
    [Fact]
    public void No_medkit_is_thrown_for_somebody_on_another_floor()
    {
        var kits = Match(CompanionKind.Harrier).Object.Get<CompanionMedkits>()!;
        Loop.StepFor(5f);
        // The slab is 0.2 thick with its centre 3.4 above the yard, so its top lies at 3.5. The
        // player is set down at 3.55, just above it.
        new SceneObject("Floor") { Transform = { Position = Yard + 3.4f * Vector3.UnitY } }.Add<BoxCollider>(static box => box.Size = new Vector3(3f, 0.2f, 3f));
        Player.motor!.Teleport(Yard + 3.55f * Vector3.UnitY, 90f);
        Hurt(Player.health!, 70f);
        Loop.StepFor(1.5f);
        Assert.Equal((0, 2), (Medkit.All.Count, kits.Left));
        // Back on her floor he must be covered within four seconds. This shows that the height
        // held her back before, and not a lack of kits or of need.
        Player.motor.Teleport(Yard, 90f);
        Assert.True(TrickYard.Until(static () => Medkit.Covers(Player.Transform.Position), 4f));
    }

    /// <summary>There are only two a wave. One that lies on her side of the wall heals nobody.</summary>
    [Theory]
    [InlineData(-34.2f, -19.5f, -29f, -15.8f)]
    [InlineData(43.9f, -28.3f, 37.7f, -26.9f)]
    public void A_medkit_reaches_whoever_stands_around_a_corner(float x, float z, float reyX, float reyZ)
    {
        var rey = Match(CompanionKind.Harrier);
        Loop.StepFor(5f);
        Player.motor!.Teleport(new Vector3(x, 0f, z), 90f);
        // In both rows the two stand about 6.4 metres apart. The placing itself is asserted,
        // because a failed one would leave her elsewhere and the test would prove nothing about
        // the corner.
        Assert.True(rey.Walk.PutAt(new Vector3(reyX, 0f, reyZ)));
        Hurt(Player.health!, 70f);
        Assert.True(TrickYard.Until(static () => Medkit.All.Count > 0, 5f), $"{rey}");
        // That a kit exists is not enough. It must cover the place where the player stands, which
        // a kit stopped by the wall would not do.
        Assert.True(Medkit.Covers(Player.Transform.Position), $"{rey}");
    }

    /// <summary>He is too far for a throw, and a fire burns between.</summary>
    [Fact]
    public void She_runs_through_no_fire_to_bring_a_medkit_nearer()
    {
        var rey = Match(CompanionKind.Harrier);
        Loop.StepFor(5f);
        // The three lie on one line along X: she at -1, the fire at 4 and the player at 10. The
        // straight way to him, 11 metres long, leads through the middle of the fire.
        var fire = Yard + 4f * Vector3.UnitX;
        DangerZone.Mark(Player, 3f, fire);
        Player.motor!.Teleport(Yard + 10f * Vector3.UnitX, 90f);
        Assert.True(rey.Walk.PutAt(Yard - Vector3.UnitX));
        Hurt(Player.health!, 70f);
        // Until returns false when its condition has not come true in time. Here that is the
        // wanted result: in three seconds she never comes within 1.5 metres of the centre.
        Assert.False(TrickYard.Until(() => Maths.FlatDistance(rey.Transform.Position, fire) < 1.5f, 3f), $"{rey}");
    }

    /// <summary>With him they are three, and three get one where they stand.</summary>
    [Fact]
    public void Scratches_below_somebody_who_is_worse_off_take_no_medkit()
    {
        var kits = Match(CompanionKind.Harrier, CompanionKind.Wren).Object.Get<CompanionMedkits>()!;
        Loop.StepFor(5f);
        new SceneObject("Floor") { Transform = { Position = Yard + 3.4f * Vector3.UnitY } }.Add<BoxCollider>(static box => box.Size = new Vector3(3f, 0.2f, 3f));
        Player.motor!.Teleport(Yard + 3.55f * Vector3.UnitY, 90f);
        // Each companion loses 15 percent of full health, a scratch, and they stand a metre to
        // either side below the slab. The player above is hurt badly but out of reach. Counted
        // with the two he would make a group of three, so he must not be counted.
        foreach (var one in CompanionAI.All)
        {
            Assert.True(one.Walk.PutAt(Yard + (one == CompanionAI.All[0] ? Vector3.UnitX : -Vector3.UnitX)));
            Hurt(one.Health, 0.15f * one.Health.max);
        }

        Hurt(Player.health!, 70f);
        Loop.StepFor(1.5f);
        Assert.Equal((0, 2), (Medkit.All.Count, kits.Left));
    }

    [Fact]
    public void A_medkit_lies_flat_on_a_ramp()
    {
        TrickYard.Enter();
        TrickYard.Deck();
        Assert.True(Navigation.Sample(new Vector3(0f, 1.5f, 25.75f), 1f, out var spot));
        var kit = Medkit.Place(spot).Transform.FindDeep("MedkitCase")!;
        // The vector is the normal of a slope that climbs 3 for 9.5 along Z, about 17.5 degrees
        // from upright. A kit that lay level would miss it by that much, far over the tolerance of
        // one degree.
        Assert.Equal(0f, Look.Angle(kit.Up, new Vector3(0f, 9.5f, -3f)), 1f);
    }

    /// <summary>
    /// No time is stepped after Place, so the scale of 0.6 is the one it has on its very first
    /// frame.
    /// </summary>
    [Fact]
    public void A_medkit_is_still_small_when_it_is_first_seen()
    {
        TrickYard.Enter();
        Assert.Equal(0.6f, Medkit.Place(Yard).Transform.FindDeep("MedkitCase")!.LocalScale.X, 0.01f);
    }

    /// <summary>
    /// The columns are: human or not, full health, what is missing, what the kit has left, what the
    /// squad has had of it, and the dose. A player's 3 shrinks to what is missing (1) or left (2),
    /// whatever the squad took. The others get 10, but together no more than 30 from a kit: after
    /// 28 only 2 remain, after 30 nothing, though the kit still holds 50.
    /// </summary>
    [Theory]
    [InlineData(true, 100f, 50f, 80f, 0f, 3f)]
    [InlineData(true, 100f, 1f, 80f, 0f, 1f)]
    [InlineData(true, 100f, 50f, 2f, 30f, 2f)]
    [InlineData(false, 500f, 300f, 80f, 0f, 10f)]
    [InlineData(false, 500f, 300f, 80f, 28f, 2f)]
    [InlineData(false, 500f, 300f, 50f, 30f, 0f)]
    public void Players_get_all_of_a_medkit_and_others_a_share(bool human, float full, float missing, float left, float squadGot, float dose) =>
        Assert.Equal(dose, MedkitRules.Dose(human, full, missing, left, squadGot), 3);

    [Theory]
    //          who                             and what a rocket takes of him
    [InlineData(EnemyRole.Hornet,               400f, 1000f, false)]
    [InlineData(EnemyRole.AttackHelicopter,     60f,  290f,  false)]
    [InlineData(EnemyRole.Hornet,               400f, 1000f, true)]
    public void Rockets_follow_what_flies_and_leave_the_rest_alone(EnemyRole role, float least, float most, bool behindGlassRoof)
    {
        var rey = Match(CompanionKind.Harrier);
        // A thin upright sheet 9 metres ahead, 30 high and 40 wide. The drone hovers at 16, so it
        // lies across the rocket's way.
        if (behindGlassRoof) new SceneObject("DX_Glass roof") { Layer = GameLayers.Destructible, Transform = { Position = Yard + 9f * Vector3.UnitX } }.Add<BoxCollider>(static glass => glass.Size = new Vector3(0.1f, 30f, 40f));
        var soldier = Enemy(new(14f, 0f, 0f));
        var drone = Enemy(new(16f, 0f, 3f), role);
        // Spawned on the ground like any other enemy and then lifted. It stays up there because
        // Enemy has switched its AI off.
        drone.Transform.Position += 3f * Vector3.UnitY;
        CompanionCommandBus.Raise(Player, CompanionCommand.FocusTarget, default, soldier.Combatant);
        Loop.StepFor(3f);
        // Him she can only shoot with the gun.
        Assert.False(rey.Object.Get<AirLauncher>()!.HoldsGun);
        var health = drone.Health!;
        health.Invulnerable.Release(drone);
        // A round 1000 for each role makes the loss read off below the damage itself, and it can
        // be compared with the bounds in the table.
        health.ResetFull(1000f);
        CompanionCommandBus.Raise(Player, CompanionCommand.FocusTarget, default, drone.Combatant);
        Loop.StepFor(5f);
        Assert.InRange(1000f - health.Current, least, most);
        Assert.Equal(soldier.Health!.max, soldier.Health.Current);
    }

    /// <summary>With the launcher in her hands she can't fire at whoever stands before her.</summary>
    [Fact]
    public void An_aircraft_that_she_has_only_heard_of_leaves_her_the_gun()
    {
        var rey = Match(CompanionKind.Harrier);
        var drone = Enemy(new(16f, 0f, 3f), EnemyRole.Hornet);
        // Hidden, the drone can't be seen, and the order to attack it is what tells her of it. She
        // must have a track of it and yet leave the launcher down.
        drone.Combatant!.Hidden.Hold(drone);
        CompanionCommandBus.Raise(Player, CompanionCommand.FocusTarget, default, drone.Combatant);
        Loop.StepFor(0.5f);
        Assert.True(rey.Tracks.Exists(track => track.enemy == drone));
        Assert.False(rey.Object.Get<AirLauncher>()!.IsUp);
    }

    /// <summary>The nearer one first, up to seven tenths, and no longer once a wave has begun.</summary>
    [Fact]
    public void Between_waves_the_engineer_mends_what_players_have_set_up()
    {
        // Match isn't used here, since it waits for an active wave and the engineer is to work
        // between waves. The director is switched off so that no wave begins meanwhile.
        GameSession.SquadInstead = [CompanionKind.Engineer];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        Player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(3f);
        var (near, far) = (Built(new(6f, 0f, 0f)), Built(new(16f, 0f, 2f)));
        Loop.StepFor(4f);
        // Both start at 300 of 1000, so being ahead after four seconds means that the nearer one
        // was taken first.
        Assert.True(near.Current > far.Current);
        // Nobody who is shot at it works on.
        var dunlin = CompanionAI.All[0];
        Hurt(dunlin.Health, dunlin.Health.Armor + 1f);
        Hurt(dunlin.Health, 500f);
        Assert.Equal((true, false), (dunlin.Health.IsDowned, dunlin.Object.Get<CompanionTools>()!.IsWorking));
        dunlin.Health.Revive(1f);
        // After the last one he says so.
        GameSettings.SetSubtitles(true);
        var (told, shown) = (0, "");
        for (var i = 0; i < 70; i++)
        {
            Loop.StepFor(0.2f);
            // A subtitle stays up for longer than one look. Comparing it with the last text counts
            // the line once when it appears and not again at every step.
            if (Subtitles.Shown != shown && Subtitles.Shown.Contains("patched up", StringComparison.Ordinal)) told++;
            shown = Subtitles.Shown;
        }

        Assert.Equal((700f, 700f), (near.Current, far.Current));
        Assert.Contains("up to 70%", CompanionDefs.Engineer.job, StringComparison.Ordinal);
        Assert.Equal(1, told);
    }

    [Fact]
    public void An_engineer_at_work_comes_when_he_is_called_and_finishes_it_later()
    {
        GameSession.SquadInstead = [CompanionKind.Engineer];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        Player.motor!.Teleport(Yard, 90f);
        // Far enough that he has to walk to it, and left at 300 of 1000, so the work isn't done
        // when he is called away.
        var sentry = Built(new(16f, 0f, 2f));
        var dunlin = CompanionAI.All[0];
        Assert.True(TrickYard.Until(() => dunlin.Object.Get<CompanionTools>()!.IsWorking, 12f));
        // A pause doesn't bring him to his feet.
        TimeScale.Hold(this, 0f);
        Loop.StepFor(0.1f);
        Assert.True(dunlin.Object.Get<CompanionTools>()!.IsWorking);
        TimeScale.Release(this);
        // The order must both change his goal and take his eyes off the sentry within half a
        // second. Otherwise he would walk away still looking at his work.
        CompanionCommandBus.Raise(Player, CompanionCommand.Regroup, default, null);
        Loop.StepFor(0.5f);
        Assert.Equal(CompanionGoal.Regroup, dunlin.Goal);
        Assert.Null(dunlin.Object.Get<CompanionTools>()!.LooksAt);

        Loop.StepFor(1f);
        CompanionCommandBus.Raise(Player, CompanionCommand.Hold, default, null);
        Loop.StepFor(12f);
        CompanionCommandBus.Raise(Player, CompanionCommand.Follow, default, null);
        // The mark of 700 is seven tenths of the sentry's 1000, where he stops mending.
        Assert.True(TrickYard.Until(() => sentry.Current >= 700f, 12f), $"{dunlin}");
    }

    /// <summary>His player stands between him and the sentry, and watches.</summary>
    [Fact]
    public void An_engineer_at_work_makes_no_room()
    {
        GameSession.SquadInstead = [CompanionKind.Engineer];
        TrickYard.Enter();
        Player.motor!.Teleport(Yard, 0f);
        // The sentry is 1.5 metres in front of the player, who therefore stands where a companion
        // would normally have to make way for him.
        Built(new(0f, 0f, 1.5f));
        var dunlin = CompanionAI.All[0];
        Assert.True(TrickYard.Until(() => dunlin.Object.Get<CompanionTools>()!.IsWorking, 8f));
        // Gives him half a second to settle before his place is noted. After that he may drift by
        // no more than 0.2 metres in 1.5 seconds.
        Loop.StepFor(0.5f);
        var place = dunlin.Transform.Position;
        for (var i = 0; i < 15; i++)
        {
            Loop.StepFor(0.1f);
            Assert.InRange(Maths.FlatDistance(place, dunlin.Transform.Position), 0f, 0.2f);
        }
    }

    /// <summary>A drum burns beside him for two seconds.</summary>
    [Fact]
    public void An_engineer_at_work_runs_from_a_blast_to_come()
    {
        GameSession.SquadInstead = [CompanionKind.Engineer];
        TrickYard.Enter();
        Player.motor!.Teleport(Yard, 0f);
        var sentry = Built(new(12f, 0f, 0f));
        var dunlin = CompanionAI.All[0];
        var tools = dunlin.Object.Get<CompanionTools>()!;
        Assert.True(TrickYard.Until(() => tools.IsWorking, 8f));
        var danger = DangerZone.Mark(sentry, 6f);
        Loop.StepFor(2f);
        Assert.False(tools.IsWorking);
        // It isn't enough that he drops his tools. He must also have left the danger zone, and
        // once it has ended he has to come back to the work by himself.
        Assert.Null(DangerZone.At(dunlin.Transform.Position));
        danger.End();
        Assert.True(TrickYard.Until(() => tools.IsWorking, 8f), $"{dunlin}");
    }

    /// <summary>His leader may have gone shopping at the other end of the map.</summary>
    [Fact]
    public void An_engineer_at_work_is_not_taken_for_lost()
    {
        GameSession.SquadInstead = [CompanionKind.Engineer];
        TrickYard.Enter();
        var sentry = Built(new(-9f, 0f, -9f));
        // With 600 of 6000 and a limit of seven tenths, 3600 are left to mend. So much work keeps
        // him busy through the 14 seconds, and if he stops it is because he was fetched away.
        sentry.ResetFull(6000f);
        sentry.ServerSetCurrent(600f);
        var tools = CompanionAI.All[0].Object.Get<CompanionTools>()!;
        Assert.True(TrickYard.Until(() => tools.IsWorking, 8f));
        Player.motor!.Teleport(new Vector3(40f, 0.1f, 40f), 0f);
        Loop.StepFor(14f);
        Assert.True(tools.IsWorking, $"{CompanionAI.All[0]}");
    }

    /// <summary>His player sees that he can't get up there, and brings it down to him.</summary>
    [Fact]
    public void What_an_engineer_has_given_up_he_mends_once_it_stands_elsewhere()
    {
        GameSession.SquadInstead = [CompanionKind.Engineer];
        TrickYard.Enter();
        Player.motor!.Teleport(Yard, 0f);
        var sentry = Built(new(0f, 0f, 6f));
        // Four metres up he can't reach it. The 18 seconds are there for him to try and to give it
        // up before it is lowered to the same spot on the ground.
        sentry.Transform.Position += 4f * Vector3.UnitY;
        var tools = CompanionAI.All[0].Object.Get<CompanionTools>()!;
        Loop.StepFor(18f);
        Assert.False(tools.IsWorking);
        sentry.Transform.Position -= 4f * Vector3.UnitY;
        Assert.True(TrickYard.Until(() => tools.IsWorking, 8f), $"{CompanionAI.All[0]}");
    }

    /// <summary>He comes from outside, where he would kneel just as near to it. From there he couldn't reach it, or his flame went through the wall.</summary>
    [Theory]
    [InlineData("Zirodidez", 3f, -0.4f, 18f, 4f)]
    // Six times as far to walk as it seems.
    [InlineData("Dustline", 19.6f, -39.1f, 10f, -32f)]
    // Low things before it leave him no room on that side.
    [InlineData("Chaffmoor", 24.8f, -4.7f, 22.2f, 1.5f)]
    public void An_engineer_goes_in_to_a_sentry_that_stands_behind_a_wall(string map, float x, float z, float fromX, float fromZ)
    {
        GameSession.SquadInstead = [CompanionKind.Engineer];
        Scenes.LoadNow(map);
        WaveDirector.I!.Enabled = false;
        Loop.StepFor(0.5f);
        var (place, outside, dunlin) = (new Vector3(x, 0f, z), new Vector3(fromX, 0f, fromZ), CompanionAI.All[0]);
        var sentry = SentryView.Create(1, place, 0f, decides: true, grenade: false);
        Player.motor!.Teleport(outside, 0f);
        Assert.True(dunlin.Walk.PutAt(outside));
        // Damaged only now, when he already stands outside. Earlier he might have begun from
        // another side, and the way in would not be tested.
        sentry.Health.ServerSetCurrent(300f);
        Assert.True(TrickYard.Until(() => sentry.Health.Current > 600f, 20f), $"{dunlin} at {dunlin.Transform.Position:0.0}");
        // The line runs from one metre above his feet to one metre above the sentry's. If it meets
        // nothing of the surroundings, he has worked from the sentry's side of the wall.
        Assert.False(Physics.Line(dunlin.Transform.Position + Vector3.UnitY, place + Vector3.UnitY, Combatant.EnvMask), $"{dunlin.Transform.Position:0.0}");
    }

    /// <summary>Three cost twice as much as one, and all of them get it.</summary>
    [Fact]
    public void A_better_kit_is_for_the_whole_squad()
    {
        Profile.AddXP(Profile.XpForRank(60));
        Match(CompanionKind.Wren, CompanionKind.Grenadier, CompanionKind.Engineer);
        var shelf = Interactable.All.OfType<Armory>().Single(armory => armory.kind == ArmoryKind.Support);
        var (field, heavy, plates) = (Offer("T1"), Offer("T2"), Offer("Armor"));
        Assert.Equal((MenuRowState.Buyable, 2000), (field.GetMenuQuote(Player).state, field.GetMenuQuote(Player).price));
        Assert.Equal("NEEDS FIELD KIT FIRST", heavy.GetMenuQuote(Player).note);
        field.ServerApply(Player);
        // The order counts: the heavy kit asks for the field kit first, as its note says. With
        // both applied the whole squad is at tier 2, and the heavy kit is then refused.
        heavy.ServerApply(Player);
        Loop.StepFor(0.1f);
        Assert.All(CompanionAI.All, one => Assert.Equal(2, one.UpgradeTier));
        Assert.Equal((MenuRowState.Owned, "Kestrel AR"), (field.GetMenuQuote(Player).state, CompanionAI.All[0].Primary!.data.displayName));
        Assert.True(heavy.ServerRefuses(Player));

        // The one with the least armour shows the gain best. Plates add 150 up to a ceiling of
        // 250, so 50 would become 200, while 150 would become 250 and not 300.
        var least = CompanionAI.All.MinBy(one => one.Health.Armor)!;
        var before = least.Health.Armor;
        plates.ServerApply(Player);
        Assert.Equal(Math.Min(250f, before + 150f), least.Health.Armor);

        // Finds an offer on the support shelf by the name of its object. Single throws when there
        // is none or more than one, so a renamed offer fails here and not in a later check.
        CompanionUpgradeStation Offer(string name) => shelf.Offers.OfType<CompanionUpgradeStation>().Single(offer => offer.Object.Name == $"Offer_Partner_{name}");
    }

    /// <summary>It is no second skin for every wave.</summary>
    [Fact]
    public void A_field_kit_puts_armour_on_whoever_gets_up()
    {
        var health = Match(CompanionKind.Wren).Health;
        // The kit gives its 50 armour at once. Completing a wave must not give it back after it is
        // lost, but being revived must.
        CompanionAI.All[0].ServerSetUpgradeTier(1);
        Assert.Equal(50f, health.Armor);
        health.LoseArmor();
        WaveDirector.I!.CompleteWave();
        Loop.StepFor(0.5f);
        Assert.Equal(0f, health.Armor);
        Hurt(health, 1000f);
        health.Revive(1f);
        Assert.Equal(50f, health.Armor);
    }

    /// <summary>Some always carry their own gun.</summary>
    [Theory]
    [InlineData(CompanionKind.Wren, true)]
    [InlineData(CompanionKind.Grenadier, false)]
    [InlineData(CompanionKind.Harrier, false)]
    public void A_heavier_gun_is_promised_only_to_those_who_get_one(CompanionKind kind, bool gets)
    {
        var companion = Match(kind);
        var kit = Interactable.All.OfType<Armory>().SelectMany(static shelf => shelf.Offers).OfType<CompanionUpgradeStation>().Single(static offer => offer.fixedTier == 2);
        // The price serves as the measure of a heavier gun. Somebody without a primary counts as
        // 0. The promise is read before the upgrade, since the text changes once the tier is
        // reached.
        var before = companion.Primary?.data.price ?? 0;
        Assert.Equal(gets, kit.MenuDescription.Contains("HEAVIER GUN", StringComparison.Ordinal));
        companion.ServerSetUpgradeTier(2);
        Assert.Equal(gets, companion.Primary!.data.price > before);

        // There is none above the best.
        Loop.StepFor(1f);
        Assert.Equal("+15% DAMAGE", kit.MenuDescription);
    }

    /// <summary>The gun above hers only comes with wave 9.</summary>
    [Theory]
    [InlineData(4, false)]
    [InlineData(8, true)]
    public void Finch_is_promised_no_gun_that_comes_only_in_later_waves(int cleared, bool gets)
    {
        var finch = Match(CompanionKind.Marksman);
        Player.AddWeapon(GameAssets.I!.Find("Longreach DMR"));
        // Starts a wave with nothing in it and completes it at once, only to set how many waves
        // are cleared. After 4 the kit must promise her no better gun, after 8 it must, and the
        // upgrade has to keep to what was promised.
        WaveDirector.I!.StartWave(cleared, new WaveDef { name = "NOBODY", pushes = [new PushDef()] });
        WaveDirector.I.CompleteWave();
        Loop.StepFor(3f);
        Assert.Equal("Longreach DMR", finch.Current?.data.displayName);
        var kit = Interactable.All.OfType<Armory>().SelectMany(static shelf => shelf.Offers).OfType<CompanionUpgradeStation>().Single(static offer => offer.fixedTier == 2);
        Assert.Equal(gets, kit.MenuDescription.Contains("HEAVIER GUN", StringComparison.Ordinal));
        finch.ServerSetUpgradeTier(2);
        Assert.Equal(gets, finch.Primary!.data.displayName != "Longreach DMR");
    }

    /// <summary>It waits for its place until the rockets are gone.</summary>
    [Fact]
    public void The_gun_of_a_leader_who_carries_rockets_counts_too()
    {
        var wren = Match(CompanionKind.Wren);
        Player.AddWeapon(GameAssets.I!.Find("Kestrel AR"));
        // The rockets take the place of the rifle the player has just been given. After the next
        // completed wave Wren must still get that rifle, so the one put aside has to be counted
        // among his guns.
        Player.Object.Get<PlayerEquipment>()!.OwnerTakeRocketLauncher();
        WaveDirector.I!.StartWave(5, new WaveDef { name = "NOBODY", pushes = [new PushDef()] });
        WaveDirector.I.CompleteWave();
        Loop.StepFor(0.5f);
        Assert.Equal("Kestrel AR", wren.Primary?.data.displayName);
    }

    /// <summary>
    /// Problems returns what it objects to, so a failure shows the offending entries themselves.
    /// </summary>
    [Fact]
    public void Nobody_is_too_good() => Assert.Empty(CompanionBalance.Problems());

    /// <summary>In the yard, in a wave without enemies.</summary>
    private static CompanionAI Match(params CompanionKind[] squad)
    {
        // Must come before the load. The director is stopped only once the wave is active, so that
        // the phase stays that way, and the enemies it has spawned by then are removed. Three more
        // seconds let the squad settle around the teleported player. The companion returned is the
        // first one named.
        GameSession.SquadInstead = squad;
        Scenes.LoadNow("Zirodidez");
        while (WaveDirector.I!.Phase != WavePhase.Active) Loop.StepFor(0.5f);
        WaveDirector.I.Enabled = false;
        EnemyPool.DespawnAll();
        Player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(3f);
        return CompanionAI.All[0];
    }

    /// <summary>
    /// Puts a target on the nearest walkable ground within 5 metres of the offset, facing back
    /// along -X towards the yard. It neither acts nor takes harm: its AI is off, and it holds its
    /// own invulnerability until a test releases it with the enemy as the key.
    /// </summary>
    private static EnemyAI Enemy(Vector3 fromYard, EnemyRole role = EnemyRole.Standard)
    {
        Navigation.Sample(Yard + fromYard, 5f, out var ground);
        var enemy = EnemyPool.Spawn(role, ground, 270f);
        enemy.Health!.Invulnerable.Hold(enemy);
        enemy.Enabled = false;
        return enemy;
    }

    private static Health Built(Vector3 fromYard)
    {
        Navigation.Sample(Yard + fromYard, 3f, out var ground);
        var sentry = new SceneObject("Sentry");
        sentry.Transform.Position = ground;
        var health = sentry.Add<Health>(made => (made.team, made.max) = (Team.Players, 1000f));
        sentry.Add<Combatant>(made => made.isStructure = true);
        Hurt(health, 700f);
        return health;
    }

    /// <summary>
    /// Adds the armour to the amount, so that the armour is used up and the health still loses all
    /// of it. With 50 armour, a call for 70 deals 120.
    /// </summary>
    private static void Hurt(Health body, float amount) => body.ApplyDamage(new DamageInfo { amount = body.Armor + amount, attackerTeam = Team.Enemies });
}
