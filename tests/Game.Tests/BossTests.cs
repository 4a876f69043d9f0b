/*
 * Plays boss fights in a game that is stepped by hand, and checks what players see, hear and
 * suffer of them. A typical test enters a scene, places a boss or starts a wave, waits with
 * TrickYard.Until for a value of BossMove.Phase, and strikes or measures from there. Phase is a
 * bare number whose meaning depends on the role, so a number taken from one boss says nothing of
 * another. Player, wave director and clock are reached through statics, so a scene has to be
 * entered before Player or Harm is read. Tests that open with Coop.Match step a second game along
 * with the first and question it through partner.Get.
 */
namespace Quellor.Game.Tests;

/// <summary>Bosses: what can be read of their attacks, what breaks them, and what everybody sees.</summary>
public sealed class BossTests : GameTest
{
    /// <summary>
    /// The captain's values of Phase, in the order he goes through them; 0 comes before Winds and
    /// again after Loads. They hold for him alone: for the gun trio, 3 is the rage of the last man.
    /// </summary>
    private const byte Winds = 1, Sweeps = 2, Loads = 3;

    /// <summary>
    /// Looked up at each use, so it can be named before and after a scene is loaded without keeping
    /// hold of an earlier player.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Counts what is missing from 1000 of health and armour together, so a hit that armour takes
    /// shows as well. It starts from 0 only once the player was reset to 1000; with 100 health and
    /// no armour it would read 900 unhurt.
    /// </summary>
    private static float Harm => 1000f - Player.health!.Current - Player.health.Armor;

    [Fact]
    public void The_captain_warns_before_he_fires_and_kneels_to_load_after()
    {
        // From 15 metres he goes through the whole attack while the player stands still.
        var (boss, captain) = Meet(15f);
        // Harm has to reach the player here, so the hold kept under his own name is let go.
        Player.health!.Invulnerable.Release(Player);
        Assert.True(TrickYard.Until(() => captain.Phase == Winds, 12f));
        Assert.True(boss.SpecialWindingUp);
        Assert.Equal(boss, Scenes.FindFirst<BossBar>()!.Shown);

        // Raised before the reset, so that he outlives the whole sweep and Harm counts from its
        // full 1000.
        Player.health.max = 1000f;
        Player.health.ResetFull(1000f);
        // The clock is read just after the winding up was noticed, not at its exact start, which
        // is why its length is checked as a range below.
        var (calm, began, last) = (Harm, Clock.Time, Harm);
        // Harm is noted before each step, so at the end last holds the value from before the step
        // in which the phase changed. A bullet that lands in that very step belongs to the sweep
        // and doesn't spoil the check for a quiet warning.
        while (captain.Phase == Winds)
        {
            last = Harm;
            Loop.StepFor(1f / 60f, 1f / 60f);
        }

        Assert.Equal(Sweeps, captain.Phase);
        Assert.InRange(Clock.Time - began, 0.9f, 1.2f);
        // Not one bullet may land while he winds up.
        Assert.Equal(calm, last);
        // Finds the worst harm within one second of the sweep. The right side of the tuple is
        // worked out before anything is assigned, so Harm - before still uses the value of the
        // last round.
        var (worst, before) = (0f, Harm);
        while (captain.Phase == Sweeps)
        {
            // Goes on in whole seconds, so the last round can reach up to a second into the
            // loading.
            Loop.StepFor(1f, 1f / 30f);
            (worst, before) = (Math.Max(worst, Harm - before), Harm);
        }

        // Who stands still in it is hurt, but has time to think.
        Assert.InRange(worst, 5f, 80f);
        Assert.Equal(Loads, captain.Phase);
        Assert.True(boss is { IsTending: true, SpecialWindingUp: false });
        // Kept to show that he doesn't fire while he loads: the same time must still stand near
        // the end of it.
        var shot = boss.LastShotTime;
        // Together with the wait for phase 0 below, this bounds the loading: longer than 3.8
        // seconds, and over within about one more.
        Assert.True(TrickYard.Until(() => captain.PhaseTime > 3.8f, 5f));
        Assert.Equal((Loads, shot), (captain.Phase, boss.LastShotTime));
        Assert.True(TrickYard.Until(() => captain.Phase == 0, 1f));
        Assert.False(boss.IsTending);
        Assert.Empty(Errors);
    }

    /// <summary>It would sound as if the attack still came.</summary>
    [Theory]
    //                                 in this step
    [InlineData(EnemyRole.MortarCommander, 2, "Boss/mortarcommander__radio")]
    [InlineData(EnemyRole.FlameJuggernaut, 1, "Debris/leak__hiss")]
    [InlineData(EnemyRole.DroneOperator,   1, "Boss/droneoperator__launch")]
    public void What_tells_of_an_attack_breaks_off_when_he_dies(EnemyRole role, byte step, string sound)
    {
        TrickYard.Enter();
        var boss = TrickYard.Meet(role, 18f, walks: true);
        var move = boss.Object.Get<BossMove>()!;
        // The step has to be 0.3 seconds old, so that its sound has had time to start.
        Assert.True(TrickYard.Until(() => move.Phase == step && move.PhaseTime > 0.3f, 60f));
        // Without this the silence after his death would prove nothing, as the sound might not
        // have played at all.
        Assert.True(IsHeard());
        boss.Health!.Kill(new DamageInfo { kind = DamageKind.Bullet, attackerTeam = Team.Players });
        Loop.StepFor(0.1f);
        Assert.False(IsHeard());

        // Searches the scene anew at each call. It compares only the start of the name, so any
        // clip whose name goes on after it counts too.
        bool IsHeard() => Scenes.FindAll<SoundSource>().Any(source => source.Playing && source.Clip!.Name.StartsWith(sound, StringComparison.Ordinal));
    }

    /// <summary>Most of them crouch or kneel to fire.</summary>
    [Theory]
    //                                  in this step
    [InlineData(EnemyRole.MercenaryCaptain, Loads)]
    [InlineData(EnemyRole.SniperAce,        1)]
    [InlineData(EnemyRole.GunTrio,          2)]
    [InlineData(EnemyRole.MercMedic,        2)]
    [InlineData(EnemyRole.ShotgunTwins,     2)]
    public void Who_is_shot_on_his_knees_stays_down(EnemyRole role, byte step)
    {
        TrickYard.Enter();
        var boss = TrickYard.Meet(role, 18f, walks: true);
        var move = boss.Object.Get<BossMove>()!;
        // After 0.8 seconds in the step he has had time to go down, so the height taken next is
        // that of a man on his knees.
        Assert.True(TrickYard.Until(() => move.Phase == step && move.PhaseTime > 0.8f, 60f));
        var hips = boss.Object.GetInChildren<Skeleton>()!.Bone(HumanBone.Hips)!;
        // The height of the hips before the shot is the measure; highest starts at 0 and can only
        // grow.
        var (kneels, highest) = (hips.Position.Y, 0f);
        boss.Health!.Kill(new DamageInfo { amount = 30f, kind = DamageKind.Bullet, direction = Vector3.UnitZ, point = boss.EyePoint, attackerTeam = Team.Players });
        // Thirty steps of a sixtieth make half a second, in which a body that first stood up would
        // be caught at its highest.
        for (var left = 30; left > 0; left--)
        {
            Loop.Step(1f / 60f);
            highest = Math.Max(highest, hips.Position.Y);
        }

        // Leaves 12 centimetres for the jolt of the hit: hips at 0.50 may rise to 0.62. The lower
        // bound holds by itself, since highest starts at 0.
        Assert.InRange(highest, 0f, kneels + 0.12f);
    }

    /// <summary>
    /// A flash during the warning calls the attack off altogether; one during the sweep only cuts
    /// it short, and he still has to load.
    /// </summary>
    [Theory]
    //          in this step  a flash leads to
    [InlineData(Winds,        0)]
    [InlineData(Sweeps,       Loads)]
    public void A_flash_breaks_the_captains_attack(byte during, byte after)
    {
        var (boss, captain) = Meet(15f);
        Assert.True(TrickYard.Until(() => captain.Phase == during, 14f));
        boss.ReactFlash(1f);
        // Checked without a step in between, so ReactFlash itself has to change the phase.
        Assert.Equal(after, captain.Phase);
    }

    [Fact]
    public void A_round_stronger_than_the_limit_still_strikes_once_in_a_while()
    {
        TrickYard.Enter();
        // Lets 40 through within a second. A plain comparison with that limit would refuse a round
        // of 45 for ever, so an empty window has to let it pass.
        var window = new DamageWindow(most: 40f, seconds: 1f);
        var target = Player.Object.Get<Combatant>()!;
        Assert.True(window.Allows(target, 45f));
        window.Add(target, 45f);
        // The 45 have used up more than the limit, so even 1 more is refused until they are over a
        // second old.
        Assert.False(window.Allows(target, 1f));
        Loop.StepFor(1.1f);
        Assert.True(window.Allows(target, 45f));
    }

    [Fact]
    public void Fire_takes_all_that_somebody_can_bear_and_no_more()
    {
        TrickYard.Enter();
        var (health, body) = (Player.health!, Player.Object.Get<Combatant>()!);
        health.Invulnerable.Release(Player);
        // Armour goes first, so that health alone shows what the fire took.
        health.LoseArmor();
        health.max = 200f;
        health.Heal(200f);
        // Twenty burns of 10 ask for 200, with no step between them, so no time passes in which
        // the limit could renew itself. Only 85 get through: 200 - 85 = 115.
        for (var i = 0; i < 20; i++) BossFirePatches.ServerBurn(body, 10f, null, body.ChestPoint, Vector3.UnitZ);
        Assert.Equal(115f, health.Current, 0.01f);
    }

    [Fact]
    public void Only_the_players_blast_breaks_the_wall_behind_which_the_captain_loads()
    {
        var (boss, captain) = Meet(15f);
        TrickYard.Meet(EnemyRole.Standard, 17f, 3f).ServerSetBossMaster(boss);
        Assert.True(TrickYard.Until(() => captain.Phase == Loads, 20f));
        // Gives the wall a second to come up before it is looked at.
        Loop.StepFor(1f, 1f / 60f);
        var wall = Scenes.FindFirst<CaptainCover>()!;
        Assert.True(wall.Stands);
        // Both points are low, 0.8 and 0.6 metres up, so the line between them runs behind the
        // wall and not over it.
        Assert.False(Combatant.CanSee(Player.Transform.Position + Vector3.UnitY * 0.8f, boss.Transform.Position + Vector3.UnitY * 0.6f));
        // Somebody has stepped on it.
        EnemyMine.Plant(null, wall.Transform.Position + Vector3.UnitX, 0f);
        // Takes the first bomb in the list for the mine just planted, so no other may lie about at
        // this point.
        PlantedBomb.All[0].BeginFuse(0f);
        Loop.StepFor(0.1f);
        // Shows that the mine did go off; otherwise a standing wall would say nothing about its
        // blast.
        Assert.Empty(PlantedBomb.All);
        Assert.True(wall.Stands);
        // The enemies' blast has to come first, as the players' leaves no wall to try. Place,
        // reach and strength are the same for both, so only the attacker and his team decide.
        foreach (var (attacker, team, stands) in new[] { (boss.Object, Team.Enemies, true), (Player.Object, Team.Players, false) })
        {
            Explosions.ServerDamage(wall.Transform.Position + Vector3.UnitY, 4f, 40f, attacker, team);
            Assert.Equal(stands, wall.Stands);
        }
    }

    /// <summary>He would have shot at steel that nobody else saw.</summary>
    [Fact]
    public void The_captains_wall_is_gone_for_a_guest_who_hears_of_it_when_it_is_down_again()
    {
        using var partner = Coop.Match("Zirodidez");
        // Without the director no wave can add enemies to the ones placed here.
        WaveDirector.I!.Object.DestroyNow();
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        var way = Look.Yaw(PortStreet.Yaw).Forward();
        var boss = EnemyPool.Spawn(EnemyRole.MercenaryCaptain, PortStreet.Place + way * 16f, 297.4f);
        EnemyPool.Spawn(EnemyRole.Standard, PortStreet.Place + way * 18f, 297.4f).ServerSetBossMaster(boss);
        // Everyone on both sides is made invulnerable, each under his own name, so nobody's death
        // ends the scene before the wall has come and gone.
        foreach (var fighter in Combatant.PlayerSide.Concat(EnemyAI.Alive.Select(static man => man.Combatant!))) fighter.health!.Invulnerable.Hold(fighter);
        // Waits 20 seconds at most, 1200 steps of a sixtieth. The pattern is also true for a boss
        // without a BossMove, so that doesn't throw.
        for (var left = 1200; left > 0 && boss.BossMove is not { Phase: Loads }; left--)
        {
            // The link is cut from 5.5 seconds into the sweep, shortly before he loads, so the
            // guest misses the moment in which the wall is raised.
            partner.Spoil(cut: boss.BossMove is { Phase: Sweeps, PhaseTime: > 5.5f });
            Partner.Step(1f / 60f);
        }

        Partner.Play(1f);
        Assert.True(Scenes.FindFirst<CaptainCover>() is { Stands: true });
        // With the second before, 6.5 seconds have passed since he began to load. That is longer
        // than the loading takes, so the guest's link comes back only when the wall is down.
        Partner.Play(5.5f);
        partner.Spoil();
        Partner.Play(1.5f);
        // The host has to have a wall that is down; for the guest it is as good if there is none
        // at all.
        Assert.Equal((false, false), (Scenes.FindFirst<CaptainCover>()!.Stands, partner.Get(static () => Scenes.FindFirst<CaptainCover>() is { Stands: true })));
    }

    [Fact]
    public void The_captains_wall_comes_from_a_hand_and_then_up_from_the_ground()
    {
        TrickYard.Enter();
        var wall = new SceneObject("Cover").Add<CaptainCover>();
        var hand = new Vector3(0f, 1f, 12f);
        wall.Throw(hand, new Vector3(0f, 0f, 8f), 180f, 1f);
        // The case has to start within a centimetre of the hand, looked at before any step moves
        // it.
        Assert.InRange(Vector3.Distance(wall.Transform.Find("CaptainWallCase")!.Position, hand), 0f, 0.01f);
        Assert.True(TrickYard.Until(() => wall.Stands, 1f));
        // Stands turns true at the start of the rise, while the wall has a tenth of its height at
        // most.
        Assert.InRange(wall.Transform.Find("CaptainWall")!.LocalScale.Y, 0f, 0.1f);
    }

    [Fact]
    public void One_of_a_team_falls_at_each_third_of_their_health_and_the_last_one_rages()
    {
        var men = Trio();
        // Read after the team was formed, so that the shares below refer to the health the three
        // have in common.
        var pool = men[0].Health!.max;
        //       struck  by this share of the pool   who still stand
        foreach (var (who, share, standing) in new[] { (1, 0.30f, 3), (1, 0.05f, 2), (0, 0.40f, 1) })
        {
            // Divided by damageTaken, so that the factor for this role cancels out and exactly the
            // wanted share is lost.
            men[who].Health!.ApplyDamage(new DamageInfo { amount = share * pool / men[who].Archetype!.damageTaken, attackerTeam = Team.Players });
            Assert.Equal(standing, men.Count(man => !man.IsDead));
            // The smaller-than binds before the equality: he who was struck is dead exactly when
            // fewer than three stand. So it is he who falls, and not one of the others.
            Assert.True(men[who].IsDead == standing < 3);
            // One distinct value among the living means that they still share their health.
            Assert.Single(men.Where(man => !man.IsDead).Select(man => man.Health!.Current).Distinct());
        }

        // Single also fails if more than one were left, or none.
        var last = men.Single(man => !man.IsDead);
        Assert.False(last.BossTeamPartialKill);
        Assert.True(TrickYard.Until(() => last.BossMove!.Phase == 3, 6f));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_falls_with_the_one_of_a_team_who_was_struck_counts_for_the_same_player(bool shot)
    {
        var men = Trio();
        var (kills, gun) = (0, Player.Current!.data);
        // The gun may have kills from before, so only the difference is compared.
        var before = GunProgress.Kills(gun);
        // Has to listen before the blow, or the reports that it sets off would be missed.
        Player.ShotLanded.ListenAlways(report => kills += report.kills);
        men[0].Health!.ApplyDamage(new DamageInfo
        {
            amount = 10f * men[0].Health!.max, attacker = Player.Object, attackerTeam = Team.Players,
            kind = shot ? DamageKind.Bullet : DamageKind.Explosion, weapon = shot ? gun : null,
        });
        Loop.StepFor(0.2f);
        Assert.All(men, static man => Assert.True(man.IsDead));
        // The one who was struck is counted with the shot.
        Assert.Equal((2, shot ? 2 : 0), (kills, GunProgress.Kills(gun) - before));
    }

    [Fact]
    public void All_who_fall_with_the_one_whom_a_rocket_struck_count_for_the_gun_that_fired_it()
    {
        var men = Trio();
        var gun = Array.Find(GameAssets.I!.mapRewardWeapons, static one => one.Name == "MG_LockOn_Stillcrane")!;
        Player.AddWeapon(gun);
        // Leaves him so little that a single rocket is enough for him, and with him for the team.
        men[1].Health!.ServerSetCurrent(10f);
        var (from, before) = (Player.Transform.Position + Vector3.UnitY * 1.6f, GunProgress.Kills(gun));
        // Not explosive, so the others can't die of a blast: they fall only because the rocket
        // struck the one in the middle.
        Player.Object.Get<PlayerEquipment>()!.OwnerLaunchReward(gun, from, (men[1].Combatant!.ChestPoint - from).Direction(), from, explosive: false, null);
        Loop.StepFor(1.5f);
        Assert.All(men, static man => Assert.True(man.IsDead));
        // All three count here, as the rocket's own hit goes through the game and not through
        // ApplyDamage in the test.
        Assert.Equal(3, GunProgress.Kills(gun) - before);
    }

    [Fact]
    public void Whoever_falls_beside_a_team_that_stands_is_not_the_last_boss()
    {
        Trio();
        // The ace is only handed over, not killed; true means that bosses are left, which are the
        // three who stand.
        Assert.True(WaveDirector.I!.ScheduleBossesLeft(TrickYard.Meet(EnemyRole.SniperAce, 25f)));
    }

    /// <summary>
    /// Places three gunners side by side, 4 metres apart, and makes a team of them with the first
    /// as its master. The masters are set before Form is called on him.
    /// </summary>
    private static EnemyAI[] Trio()
    {
        TrickYard.Enter();
        // Gathered into an array at once, because a bare Select would place new men each time
        // somebody went through it.
        EnemyAI[] men = [.. new[] { -4f, 0f, 4f }.Select(aside => TrickYard.Meet(EnemyRole.GunTrio, 15f, aside))];
        foreach (var man in men[1..]) man.ServerSetBossMaster(men[0]);
        BossTeam.Form(men[0]);
        return men;
    }

    [Fact]
    public void A_gunner_who_sees_over_a_block_only_while_he_stands_stays_up_to_fire()
    {
        TrickYard.Enter();
        TrickYard.Wall(18f, 1.6f);
        TrickYard.Meet(EnemyRole.GunTrio, 24f);
        BearSomeHits();
        // Arguments are worked out from left to right, so the message shows the harm after the
        // wait and not before it.
        Assert.True(TrickYard.Until(static () => Harm > 20f, 15f), $"{Harm}");
    }

    /// <summary>No way leads there, so he stays where he sees him.</summary>
    [Fact]
    public void A_gunner_comes_near_enough_to_fire_at_somebody_on_a_crate()
    {
        TrickYard.Enter();
        var foot = new Vector3(0f, 0f, -41f);
        // The centre lies at 1.25 metres and the box is 2.5 high, so it stands on the ground with
        // its top at 2.5, where the player is put below.
        new SceneObject("Crate") { Transform = { Position = foot + 1.25f * Vector3.UnitY } }.Add<BoxCollider>(static box => box.Size = new Vector3(2f, 2.5f, 2f));
        // Has to follow the crate, so that the ways on the ground take it into account.
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        Player.motor!.Teleport(foot, 0f);
        var gunner = TrickYard.Meet(EnemyRole.GunTrio, 41f, walks: true);
        Player.motor.Teleport(foot + 2.5f * Vector3.UnitY, 0f);
        Assert.True(TrickYard.Until(() => gunner.BossMove!.Phase == 1, 20f), $"{gunner.Transform.Position:0.0} {gunner.SeesTarget}");
    }

    /// <summary>
    /// Makes the player vulnerable and sets Harm to 0. Has to be called after the scene was entered
    /// and before harm is measured; with 1000 he also outlives several bullets.
    /// </summary>
    private static void BearSomeHits()
    {
        Player.health!.Invulnerable.Release(Player);
        Player.health.max = 1000f;
        Player.health.ResetFull(1000f);
    }

    /// <summary>From afar, at a player who bears some hits.</summary>
    private static EnemyAI AceWhoAims()
    {
        TrickYard.Enter();
        var ace = TrickYard.Meet(EnemyRole.SniperAce, 25f, walks: true);
        BearSomeHits();
        // Returns at the start of his aiming, so callers can time the shot or disturb it from
        // here.
        Assert.True(TrickYard.Until(() => ace.BossMove!.Phase == 1, 20f));
        return ace;
    }

    [Fact]
    public void The_ace_aims_before_he_shoots_and_a_flash_makes_him_reel()
    {
        var ace = AceWhoAims();
        var began = Clock.Time;
        Assert.Equal(0f, Harm);
        Assert.True(TrickYard.Until(() => Harm > 0f, 2f));
        // The aim takes 1.1 to 1.4 seconds; other tests wait 1.5 for a bullet because of it.
        Assert.InRange(Clock.Time - began, 1.1f, 1.4f);
        Assert.InRange(Harm, 20f, 60f);
        ace.ReactFlash(1f);
        Assert.Equal("STAGGERED", ace.BossMove!.StateWord);
    }

    [Fact]
    public void The_ace_is_blinded_by_a_flash_in_his_own_smoke()
    {
        TrickYard.Enter();
        var ace = TrickYard.Meet(EnemyRole.SniperAce, 20f);
        // Waits until the one cloud is at full density, as a thin one would prove less.
        Assert.True(TrickYard.Until(static () => SmokeScreen.Count == 1 && SmokeScreen.Active[0].Density >= 1f, 5f));
        // The flash goes off 2.5 metres beside him; the result is the number of enemies it
        // stunned, here him alone.
        Assert.Equal(1, EnemyAI.ServerStunEnemies(ace.Transform.Position + Vector3.UnitX * 2.5f, 12f, 2f, 4f));
        Assert.Equal("STAGGERED", ace.BossMove!.StateWord);
    }

    [Fact]
    public void The_ace_has_rounds_for_his_pistol_however_long_somebody_stays_close()
    {
        TrickYard.Enter();
        var pistol = TrickYard.Meet(EnemyRole.SniperAce, 10f).Gun!;
        for (var magazines = 0; magazines < 12; magazines++)
        {
            // Empties the magazine but leaves the reserve as it is, so he has to reload from what
            // he really has. Twelve times over shows that this doesn't run dry.
            pistol.SetAmmo(0, pistol.Reserve);
            Assert.True(TrickYard.Until(() => pistol.Mag > 0, 20f), $"nothing left after {magazines} magazines");
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_raised_shield_stops_the_aces_bullet(bool shield)
    {
        TrickYard.Enter();
        if (shield) Player.Object.Get<PlayerEquipment>()!.OwnerTakeShield();
        // Held down in both cases, so that only the shield makes the difference.
        InputDevices.Feed("mouse/rightButton", 1f);
        var ace = TrickYard.Meet(EnemyRole.SniperAce, 25f);
        BearSomeHits();
        Assert.True(TrickYard.Until(() => ace.BossMove!.Phase == 1, 20f));
        // Longer than he needs to aim, so no harm means that the bullet was stopped and not that
        // it was still to come.
        Assert.Equal(!shield, TrickYard.Until(static () => Harm > 0f, 1.5f));
    }

    [Fact]
    public void The_ace_comes_to_whom_he_sees_from_none_of_his_places()
    {
        Scenes.LoadNow("Nightweir");
        Loop.StepFor(0.5f);
        Player.health!.Invulnerable.Hold(this);
        // Moves the given point onto the nearest walkable ground within 3 metres, so that he
        // doesn't start in the air or in a wall.
        Assert.True(Navigation.Sample(new Vector3(48f, 9f, -10f), 3f, out var stairs));
        var ace = EnemyPool.Spawn(EnemyRole.SniperAce, stairs, 0f);
        Assert.True(TrickYard.Until(() => ace.SeesTarget, 40f), $"{ace.Transform.Position} {Player.Transform.Position}");
    }

    /// <summary>He sees farther than he shoots.</summary>
    [Fact]
    public void The_ace_who_was_sent_after_somebody_comes_near_enough_to_hit_him()
    {
        TrickYard.Enter();
        // Moved to one end of the yard first, to make room for an ace who starts so far away.
        Player.motor!.Teleport(new Vector3(0f, 0f, -40f), 0f);
        var ace = TrickYard.Meet(EnemyRole.SniperAce, 72f, walks: true);
        ace.ServerStallHunt(Player.Object.Get<Combatant>());
        Assert.True(TrickYard.Until(() => ace.BossMove!.Phase == 1, 25f), $"{ace.Transform.Position}");
    }

    /// <summary>He kneels to shoot, and would fire into it for ever.</summary>
    /// <param name="high">Metres up, where no way leads.</param>
    /// <param name="block">Metres.</param>
    [Theory]
    [InlineData(0f,   1.3f)]
    [InlineData(2.5f, 1.5f)]
    public void The_ace_who_was_sent_after_somebody_comes_round_a_block_that_he_sees_over_only_while_he_stands(float high, float block)
    {
        TrickYard.Enter();
        if (high > 0f) new SceneObject("Crate") { Transform = { Position = new Vector3(0f, high * 0.5f, 0f) } }.Add<BoxCollider>(box => box.Size = new Vector3(2f, high, 2f));
        // Reaches from 21 to 23 metres ahead and 6 to each side, so he starts close behind it and
        // has to walk round.
        new SceneObject("Block") { Transform = { Position = new Vector3(0f, block * 0.5f, 22f) } }.Add<BoxCollider>(box => box.Size = new Vector3(12f, block, 2f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        var ace = TrickYard.Meet(EnemyRole.SniperAce, 24.5f, walks: true);
        // Set on top of the crate, or on the ground if high is 0 and there is no crate.
        Player.motor!.Teleport(new Vector3(0f, high, 0f), 0f);
        ace.ServerStallHunt(Player.Object.Get<Combatant>());
        BearSomeHits();
        Assert.True(TrickYard.Until(static () => Harm > 0f, 60f), $"{ace.Transform.Position} {ace.BossMove!.Phase} {ace.SeesTarget}");
    }

    /// <summary>
    /// Sixteen hits of 0.03 add up to 0.48, more than the single one of 0.4, and yet he shoots: the
    /// size of one hit counts, not the sum.
    /// </summary>
    [Theory]
    //          each as a share of his health
    [InlineData(1,  0.4f,  false)]
    [InlineData(16, 0.03f, true)]
    public void One_hard_hit_spoils_the_aces_aim_and_many_small_ones_dont(int hits, float share, bool shoots)
    {
        var ace = AceWhoAims();
        // No step lies between the hits, so they all fall into the same moment of his aim.
        for (; hits > 0; hits--) ace.Health!.ApplyDamage(new DamageInfo { amount = share * ace.Health.max, attackerTeam = Team.Players });
        Assert.Equal(shoots, TrickYard.Until(static () => Harm > 0f, 1.5f));
    }

    /// <summary>
    /// A scratch of a thousandth lets the call succeed and makes his men a quarter stronger; a
    /// fifth of his health spoils it, and their strength stays as it was.
    /// </summary>
    [Theory]
    //          hit while his arm is up, as a share of his health
    [InlineData(0.001f, 1.25f)]
    [InlineData(0.2f,   1f)]
    public void Whoever_hurts_the_warlord_while_he_calls_spoils_it(float hit, float strength)
    {
        TrickYard.Enter();
        var warlord = TrickYard.Meet(EnemyRole.Warlord, 18f, walks: true);
        var man = TrickYard.Meet(EnemyRole.Standard, 15f, 3f);
        // A strength of his own isn't lost over what the warlord gives him.
        man.Strength.Hold(man, 0.5f);
        Assert.True(TrickYard.Until(() => warlord.BossMove!.Phase == 1, 15f));
        warlord.Health!.ApplyDamage(new DamageInfo { amount = hit * warlord.Health.max, attackerTeam = Team.Players });
        Loop.StepFor(1.3f, 1f / 60f);
        // The two strengths multiply: 0.5 * 1.25 = 0.625 after a call, or 0.5 after a spoiled one.
        Assert.Equal(0.5f * strength, man.Strength.Value);
        Assert.Equal(strength > 1f ? 2 : 3, warlord.BossMove!.Phase);
        // After a call, waits until the strength it gave has run out; after a spoiled one, only
        // makes sure that nothing comes late.
        Loop.StepFor(strength > 1f ? 8.5f : 3f, 1f / 30f);
        Assert.Equal(0.5f, man.Strength.Value);
    }

    /// <summary>Men of the one went to and fro between him and the stairs; the others left these for covers below the player.</summary>
    [Theory]
    //          who                     the player    he and his men
    [InlineData(EnemyRole.Warlord,      15.4f, -12f,  new[] { 25.7f, -6.9f, 21.9f, -6.2f, 15.4f, -8.6f })]
    [InlineData(EnemyRole.ShotgunTwins, 44.8f, -5.4f, new[] { 20f, 0.6f, 21.7f, -1.3f })]
    public void Bosses_get_to_whoever_stands_on_Panefalls_gallery(EnemyRole role, float x, float z, float[] places)
    {
        Scenes.LoadNow("Panefall");
        Loop.StepFor(0.5f);
        Player.motor!.Teleport(new Vector3(x, 5f, z), 0f);
        Player.health!.max = 5_000f;
        Player.health.ResetFull(5_000f);
        WaveDirector.I!.StartWave(50, new WaveDef { name = "Boss", modifier = WaveModifier.Boss, pushes = [new PushDef { groups = [new GroupDef(role, 1, SpawnTactic.Assault)] }] });
        Assert.True(TrickYard.Until(static () => BossMove.All.Count > 0, 30f));
        var boss = BossMove.All[0].Enemy;
        EnemyAI[] all = [boss, .. boss.BossEscort];
        // The places are pairs of x and z, the boss first and then his escort. A row needs two
        // numbers for each of them, or the index runs past its end.
        for (var i = 0; i < all.Length; i++) Assert.True(all[i].ServerPutAt(new Vector3(places[2 * i], 0f, places[2 * i + 1])));
        // A pellet from afar is no fight.
        Assert.True(TrickYard.Until(static () => Player.health!.Current < 4_970f, 75f), $"at {boss.Transform.Position:0.0}");
        Assert.Empty(Errors);
    }

    [Fact]
    public void Fresh_men_follow_the_warlords_flares_but_not_for_ever()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Player.health!.Invulnerable.Hold(Player);
        WaveDirector.I!.StartWave(50, new WaveDef { name = "Warlord", modifier = WaveModifier.Boss, pushes = [new PushDef { groups = [new GroupDef(EnemyRole.Warlord, 1, SpawnTactic.Assault)] }] });
        Assert.True(TrickYard.Until(static () => BossMove.All.Count > 0, 30f));
        var warlord = BossMove.All[0];
        // In his rage he calls more often.
        warlord.Enemy.Health!.ServerSetCurrent(0.3f * warlord.Enemy.Health.max);
        var (came, flares) = (new HashSet<uint>(), 0);
        // Stops after seven flares or 150 seconds, whichever comes first. Men who would come after
        // the seventh was seen aren't counted.
        for (var left = 300; left > 0 && flares < 7; left--)
        {
            var before = warlord.Phase;
            Loop.StepFor(0.5f, 1f / 20f);
            // Counts only the change into phase 2, so a flare that lasts over several rounds
            // counts once.
            if (before != 2 && warlord.Phase == 2) flares++;
            // Copied first, since killing men changes the list that is gone through.
            foreach (var man in EnemyAI.Alive.ToArray())
            {
                // He and his own escort stay alive; only those who came afterwards are counted and
                // killed.
                if (man == warlord.Enemy || man.BossMaster == warlord.Enemy) continue;
                came.Add((uint)man.ObjectId);
                man.Health!.Kill(default);
            }
        }

        // Fifteen men for seven flares: a call brings no endless supply.
        Assert.Equal((7, 15), (flares, came.Count));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Both_players_see_the_same_step_bar_and_end_of_a_boss()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Object.DestroyNow();
        var way = Look.Yaw(PortStreet.Yaw).Forward();
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        Player.health!.Invulnerable.Hold(Player);
        // They stand in a line at 14, 17, 20 and 23 metres, so that all four run in one match.
        EnemyAI[] bosses = [.. new[] { EnemyRole.MercenaryCaptain, EnemyRole.SniperAce, EnemyRole.Warlord, EnemyRole.GunTrio }.Select((role, i) =>
            EnemyPool.Spawn(role, Player.Transform.Position + way * (14f + 3f * i), 297.4f))];
        var steps = new HashSet<(EnemyRole, byte)>();
        for (var left = 250; left > 0; left--)
        {
            Partner.Play(0.1f);
            foreach (var boss in bosses)
            {
                var (id, move) = (boss.ObjectId, boss.BossMove!);
                // A step needs a moment to cross the net.
                if (move.PhaseTime < 0.3f) continue;
                // Only the id is handed to the partner's game, which has its own copy of each
                // boss. Single fails if that copy is missing there or exists twice.
                Assert.Equal($"{move.Phase} {move.StateWord} {move.Posture}", partner.Get(() => BossMove.All.Where(one => one.ObjectId == id).Select(one => $"{one.Phase} {one.StateWord} {one.Posture}").Single()));
                steps.Add((boss.Archetype!.role, move.Phase));
            }
        }

        // Each boss must have reached phase 1 at least, or the comparisons above would have
        // covered idle bosses only.
        Assert.All(bosses, boss => Assert.Contains((boss.Archetype!.role, (byte)1), steps));
        bosses[0].Health!.ApplyDamage(new DamageInfo { amount = 0.5f * bosses[0].Health!.max, attackerTeam = Team.Players });
        Partner.Play(0.3f);
        Assert.Equal(bosses[0].Health!.Fraction, partner.Get(() => BossMove.All.Select(one => one.Enemy).Single(one => one.Archetype!.role == EnemyRole.MercenaryCaptain).Health!.Fraction), 2);
        foreach (var boss in bosses) boss.Health!.Kill(default);
        // The dead stay in BossMove.All for a while, so both games get 7 seconds to clear them
        // away.
        Partner.Play(7f);
        Assert.Empty(BossMove.All);
        Assert.Equal(0, partner.Get(() => BossMove.All.Count));
        Assert.Empty(Errors);
        Assert.DoesNotContain(partner.Lines, line => line.StartsWith("Error"));
    }

    [Fact]
    public void Both_players_read_the_same_on_the_bar_of_a_boss_and_hear_him_cry()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Object.DestroyNow();
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        partner.Do(() => PlayerCombat.Local!.motor!.Teleport(new Vector3(-30.3f, 0f, 10.2f), PortStreet.Yaw));
        foreach (var fighter in Combatant.PlayerSide) fighter.health!.Invulnerable.Hold(fighter);
        var boss = EnemyPool.Spawn(EnemyRole.MercenaryCaptain, Player.Transform.Position + Look.Yaw(PortStreet.Yaw).Forward() * 16f, 297.4f);
        var (read, heard, heardThere) = (new HashSet<string>(), new HashSet<string>(), new HashSet<string>());
        for (var left = 160; left > 0; left--)
        {
            Partner.Play(0.1f);
            // Cries are gathered in every round, before the one below that may skip it, since a
            // short one could be over by the next.
            heard.UnionWith(Cries());
            heardThere.UnionWith(partner.Get(Cries));
            // The bar is compared only when the step has had 0.3 seconds to reach the partner.
            if (boss.BossMove is not { PhaseTime: > 0.3f }) continue;
            Assert.Equal(Bar(), partner.Get(Bar));
            read.Add(Bar());
        }

        // A set has no order of its own, so it is sorted, and the expected texts stand in that
        // order.
        Assert.Equal(["MERCENARY CAPTAIN", "MERCENARY CAPTAIN RELOADING"], read.Order());
        Assert.Equal(["Boss/MercenaryCaptain__attack", "Boss/MercenaryCaptain__call"], heard.Order());
        Assert.Equal(heard, heardThere);

        // Static, so it captures nothing from the host and can run in either game. It joins each
        // visible text that lies directly under the bar.
        static string Bar() => string.Join(' ', Scenes.FindAll<UiText>().Where(static text => text is { Enabled: true, Text.Length: > 0 } && text.Object.Transform.Parent is { Object.Name: "BossBar" }).Select(static text => text.Text));
        // The last four characters are cut off, so clips that differ only there count as one cry.
        // The name starts with five known ones, so it is long enough for that.
        static string[] Cries() => [.. Scenes.FindAll<SoundSource>().Where(static source => source is { Playing: true, Clip: not null } && source.Clip.Name.StartsWith("Boss/", StringComparison.Ordinal)).Select(static source => source.Clip!.Name[..^4])];
    }

    [Fact]
    public void A_wave_brings_the_captain_and_two_men()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Player.health!.Invulnerable.Hold(Player);
        var director = WaveDirector.I!;
        director.StartWave(50, new WaveDef { name = "Captain", modifier = WaveModifier.Boss, pushes = [new PushDef { groups = [new GroupDef(EnemyRole.MercenaryCaptain, 1, SpawnTactic.Assault)] }] });
        List<int> men = [];
        for (var left = 900; left > 0 && director.Phase == WavePhase.Active; left--)
        {
            Loop.StepFor(0.5f, 1f / 30f);
            // The dead remain listed for a time and are passed over, or one boss would be counted
            // again.
            foreach (var boss in BossMove.All)
                if (!boss.Enemy.IsDead) men.Add(EnemyAI.Alive.Count(enemy => enemy.BossMaster == boss.Enemy));
            // Everybody dies in the round in which he is seen, so each boss adds one number at
            // most to the list.
            foreach (var enemy in EnemyAI.Alive.ToArray()) enemy.Health!.Kill(default);
        }

        // One entry of 2: a single boss came, once, with two men.
        Assert.Equal([2], men);
        Assert.NotEqual(WavePhase.Active, director.Phase);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_falls_together_with_the_last_boss_has_won_the_wave_though_the_boss_had_called_for_more(bool called)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Player.health!.Invulnerable.Hold(this);
        var director = WaveDirector.I!;
        director.StartWave(50, new WaveDef { name = "Captain", modifier = WaveModifier.Boss, pushes = [new PushDef { groups = [new GroupDef(EnemyRole.MercenaryCaptain, 1, SpawnTactic.Assault)] }] });
        Assert.True(TrickYard.Until(static () => BossMove.All.Count > 0, 30f));
        var boss = BossMove.All[0].Enemy;
        // His men go first, so that he is the last one left of the wave.
        foreach (var man in EnemyAI.Alive.ToArray())
            if (man != boss) man.Health!.Kill(default);
        if (called) director.ServerBossReinforce(boss, EnemyRole.Hound, 3, 20f, EnemyVariant.None);
        Player.health.Invulnerable.Release(this);
        // The player dies before the boss and no step lies between, so the game meets both deaths
        // at once and has to decide for the win.
        Player.health.Kill(default);
        boss.Health!.Kill(default);
        Loop.StepFor(1f);
        // Not over, the wave complete, and the player alive again, though he was killed a second
        // before.
        Assert.Equal((false, WavePhase.WaveComplete, true), (GameSession.I!.IsGameOver, director.Phase, Player.health.IsAlive));
    }

    [Fact]
    public void The_mercenary_and_his_medic_share_a_name_until_one_of_them_is_dead()
    {
        TrickYard.Enter();
        EnemyAI[] pair = [TrickYard.Meet(EnemyRole.MercMedic, 15f), TrickYard.Meet(EnemyRole.CombatMedic, 20f, 4f)];
        pair[1].ServerSetBossMaster(pair[0]);
        // The kill at the end of a round prepares the next: the first name is read with both
        // alive, the second with the medic dead.
        foreach (var called in new[] { "MERCENARY & MEDIC", "THE MERCENARY" })
        {
            Loop.StepFor(0.5f);
            Assert.Equal(called, Scenes.FindAll<UiText>().Single(static text => text is { Object.Name: "Name" } && text.Object.Transform.Parent is { Object.Name: "BossBar" }).Text);
            pair[1].Health!.Kill(default);
        }
    }

    [Fact]
    public void The_captain_who_sweeps_his_fire_stops_before_somebody_and_does_not_walk_into_him()
    {
        var (boss, move) = Meet(8f);
        Assert.True(TrickYard.Until(() => move is { Phase: 2, PhaseTime: > 1f }, 12f));
        // Put level with him and 3.2 metres before him, right in the way he is walking.
        Player.motor!.Teleport(boss.Transform.Position + boss.Transform.Forward.Flat().Direction() * 3.2f, 0f);
        Assert.True(TrickYard.Until(() => move.Phase == 3, 7f));
        // He may come 0.7 metres nearer at most, from 3.2 down to 2.5, until the sweep is over.
        Assert.InRange(Maths.FlatDistance(boss.Transform.Position, Player.Transform.Position), 2.5f, 3.2f);
    }

    /// <summary>
    /// Enters the yard anew and returns the captain with the BossMove on his object, whose phases
    /// the tests wait for. He can walk, as he does while he sweeps.
    /// </summary>
    private static (EnemyAI Boss, BossMove Move) Meet(float ahead)
    {
        TrickYard.Enter();
        var boss = TrickYard.Meet(EnemyRole.MercenaryCaptain, ahead, walks: true);
        return (boss, boss.Object.Get<BossMove>()!);
    }
}
