/*
 * Plays the special moves of four kinds of boss in a test yard and checks their warnings, their
 * harm and the ways to stop them. Most tests call Meet, which gives the player 10,000 health and
 * returns the boss with his BossMove, then wait on BossMove.Phase through TrickYard.Until and read
 * the result from Harm or from the charges, bottles and burning ground. A few check plain
 * calculations without a yard, and the last compares what two players see. Phase numbers mean
 * something different for each boss, so a wait on one is only right for the role that was met.
 */
namespace Quellor.Game.Tests;

/// <summary>Bosses who fight with more than guns: charges, fire, dogs and blades.</summary>
public sealed class BossTrickTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Counts from the 10,000 health that Meet sets, so it means nothing before Meet has run. Tests
    /// mostly compare two readings, because the boss may have hurt the player before the move in
    /// question.
    /// </summary>
    private static float Harm => 10_000f - Player.health!.Current;

    [Fact]
    public void The_chief_sticks_charges_holds_up_his_remote_and_blows_them_unless_he_is_hurt()
    {
        var (boss, chief) = Meet(EnemyRole.DemolitionChief, 12f);
        Assert.True(TrickYard.Until(() => BossC4.CountOf(boss) > 0, 15f));
        Assert.True(TrickYard.Until(() => chief.Phase == 2, 15f), "He holds up his remote");
        var armed = BossC4.CountOf(boss, armed: true);
        Assert.True(armed > 0);
        // Even 5 damage puts the remote away within the same call, hence no step before the check.
        // The armed charges stay armed.
        Shoot(boss, 5f);
        Assert.Equal((0, armed), (chief.Phase, BossC4.CountOf(boss, armed: true)));

        Assert.True(TrickYard.Until(() => chief.Phase == 2, 15f));
        var charge = PlantedBomb.All.First(static one => one is { Armed: true, Done: false }).Transform.Position;
        // A spot on the floor 1.5 m from the charge, towards where the player stood. That is well
        // inside the blast, which still does 53.125 at 3 m and nothing at 6.1 m.
        var beside = charge + (Player.Transform.Position - charge).Flat().Direction() * 1.5f;
        Player.motor!.Teleport(new Vector3(beside.X, 0f, beside.Z), 0f);
        var before = Harm;
        Assert.True(TrickYard.Until(() => BossC4.CountOf(boss, armed: true) == 0, 2f));
        Assert.InRange(Harm - before, 10f, 100f);
        Assert.Empty(Errors);
    }

    /// <summary>It is the only warning for whoever stands on one and doesn't see him.</summary>
    [Fact]
    public void His_charges_beep_fast_as_soon_as_he_lifts_his_remote()
    {
        var (_, chief) = Meet(EnemyRole.DemolitionChief, 12f);
        using var beeps = Mixer.Record(static clip => clip.Name.StartsWith("Device/frag__beep", StringComparison.Ordinal));
        for (var times = 3; times > 0; times--)
        {
            Assert.True(TrickYard.Until(() => chief.Phase == 2, 20f));
            // Only samples recorded from here on count, so a beep from before he lifted the remote
            // can't pass the check.
            var before = beeps.Samples.Length;
            Loop.StepFor(0.2f);
            Assert.True(beeps.Samples[before..].ContainsAnyExcept(0f));
            // Waits until the remote is down again, or the next round would find the same lift
            // still going on.
            Assert.True(TrickYard.Until(() => chief.Phase != 2, 2f));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_charge_that_is_shot_only_pops_and_none_outlives_its_chief(bool removed)
    {
        var (boss, _) = Meet(EnemyRole.DemolitionChief, 15f);
        // Stops as soon as one charge is armed. The count of 0 further down relies on that, since
        // only one charge is shot.
        Assert.True(TrickYard.Until(() => BossC4.CountOf(boss, armed: true) > 0, 20f));
        // Moved far off first, so that the unchanged Harm speaks for the charge and is not
        // disturbed by the chief at close range.
        Player.motor!.Teleport(new Vector3(-30f, 0f, -30f), 0f);
        var before = Harm;
        PlantedBomb.All[0].Object.Get<Health>()!.ApplyDamage(new DamageInfo { amount = 20f, attackerTeam = Team.Players, attacker = Player.Object });
        Loop.StepFor(0.1f);
        Assert.Equal((0, before), (BossC4.CountOf(boss, armed: true), Harm));

        Player.motor.Teleport(Vector3.Zero, 0f);
        Assert.True(TrickYard.Until(() => BossC4.CountOf(boss) > 0, 20f));
        // Going back to the pool and dying are two separate ways to leave, and both must clear his
        // charges at once. The bombs themselves may take up to 5 seconds to vanish from the list.
        if (removed) EnemyPool.Despawn(boss);
        else boss.Health!.Kill(default);
        Assert.Equal(0, BossC4.CountOf(boss));
        Assert.True(TrickYard.Until(() => PlantedBomb.All.Count == 0, 5f));
    }

    /// <summary>
    /// Somebody near is reason enough even without idling (5 m, 0 s). With the nearest at 20 m, one
    /// charge is not blown after 99 s, but two are once the idle time reaches 8 s; at 7 s he still
    /// waits.
    /// </summary>
    [Theory]
    //          armed nearest idle   blows
    [InlineData(0,    1f,     99f, false)]
    [InlineData(1,    20f,    99f, false)]
    [InlineData(1,    5f,     0f,  true)]
    [InlineData(2,    20f,    7f,  false)]
    [InlineData(2,    20f,    8f,  true)]
    public void The_chief_blows_his_charges_for_a_reason(int armed, float nearest, float idle, bool blows) => Assert.Equal(blows, DemolitionChief.WantsToBlow(armed, nearest, idle));

    [Fact]
    public void Several_charges_hurt_more_than_one_but_never_kill_at_once()
    {
        // The list holds one distance per charge. Two charges at distance 0 come to 90 together.
        Assert.Equal(53.125f, BossC4.DamageAt([3f]), 3);
        Assert.Equal(90f, BossC4.DamageAt([0f, 0f]));
        Assert.Equal(0f, BossC4.DamageAt([6.1f]));
    }

    [Fact]
    public void With_a_fifth_of_his_health_the_chief_runs_at_the_player_and_bursts_and_the_player_is_credited()
    {
        var (boss, chief) = Meet(EnemyRole.DemolitionChief, 20f);
        DamageInfo? last = null;
        // Keeps the last hit only if the dead one is this boss, so another death can't overwrite
        // it.
        EnemyAI.AnyKilled.Listen(Player, (dead, hit) => last = dead == boss ? hit : last);
        Loop.StepFor(1f, 1f / 30f);
        // Takes 85 percent of his maximum and leaves 15, which is below the fifth at which he
        // starts his run. The short step afterwards lets him notice it.
        Shoot(boss, boss.Health!.max * 0.85f);
        Loop.StepFor(0.1f, 1f / 30f);
        Assert.Equal(3, chief.Phase);
        var (left, from) = (boss.Health.Current, Vector3.Distance(boss.Transform.Position, Player.Transform.Position));
        // Far more than he needs to die, yet his health must not move: he can't be hurt at the
        // start of his run.
        Shoot(boss, 500f);
        Assert.Equal(left, boss.Health.Current);
        Assert.True(chief.IsInvincible);
        Assert.True(TrickYard.Until(() => boss.IsDead, 4.5f));
        Assert.True(Vector3.Distance(boss.Transform.Position, Player.Transform.Position) < from - 8f);
        // He blows himself up, but the kill must go to the player who drove him to it.
        Assert.Equal(Player.Object, last?.attacker);
        // The number over him is true.
        Assert.InRange(last?.worth ?? 0f, left, left + 1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Killed_on_his_run_the_chief_still_goes_off_where_he_falls_and_nothing_is_left_of_his_vest()
    {
        var (boss, chief) = Meet(EnemyRole.DemolitionChief, 25f);
        Loop.StepFor(1f, 1f / 30f);
        Shoot(boss, boss.Health!.max * 0.85f);
        // Phase 3 begins with a time in which he can't be hurt, so the kill has to wait until that
        // is over.
        Assert.True(TrickYard.Until(() => chief is { Phase: 3, IsInvincible: false }, 4f));
        var (before, vest) = (Harm, boss.Transform.FindDeep(DemolitionChief.Vest)!.Object);
        boss.Health.Kill(default);
        Player.motor!.Teleport(boss.Transform.Position + new Vector3(2f, 0f, 0f), 0f);
        // The blast comes late: for 0.3 seconds after his death the player, 2 m away, is unharmed
        // and the vest still shows. Only then may it go off and hide the vest.
        Loop.StepFor(0.3f, 1f / 30f);
        Assert.Equal((before, true), (Harm, vest.Active));
        Assert.True(TrickYard.Until(() => Harm > before, 3f));
        Assert.InRange(Harm - before, 30f, 100f);
        Assert.False(vest.Active);
    }

    [Theory]
    [InlineData(0.9f)]
    [InlineData(1.6f)]
    public void Nobody_is_safe_from_the_jet_beside_its_nozzle(float away)
    {
        var (_, move) = Meet(EnemyRole.FlameJuggernaut, away);
        var burnt = 0f;
        // Adds up hits during phase 2 only, so that whatever else he does to the player while
        // getting ready is left out.
        Player.health!.Damaged.Listen(Player, hit => burnt += move.Phase == 2 ? hit.amount : 0f);
        Assert.True(TrickYard.Until(() => move.Phase == 2, 12f));
        Assert.True(TrickYard.Until(() => move.Phase != 2, 3f));
        Assert.InRange(burnt, 30f, 60f);
    }

    [Fact]
    public void The_juggernaut_warns_sweeps_and_sets_the_floor_on_fire()
    {
        var (boss, move) = Meet(EnemyRole.FlameJuggernaut, 6f);
        Assert.True(TrickYard.Until(() => move.Phase == 1, 8f));
        var calm = Harm;
        Assert.True(TrickYard.Until(() => move.Phase == 2, 1.2f));
        // The warning in phase 1 must not hurt by itself; harm may start only with the sweep in
        // phase 2.
        Assert.Equal(calm, Harm);
        Assert.True(TrickYard.Until(() => move.Phase == 0, 2f));
        Assert.InRange(Harm - calm, 15f, 60f);
        // Probes 13 points on an arc 8.6 m from him, every 10 degrees from 120 to 240. Yaw 180 is
        // the direction to the player, so the arc reaches 60 degrees to either side, and at least
        // 6 points must burn.
        var burns = Enumerable.Range(-6, 13).Count(i => BossFirePatches.Burning(boss.Transform.Position + Look.Yaw(180f + i * 10f).Forward() * 8.6f));
        Assert.InRange(burns, 6, 13);
        // Nobody bears more than so much in so short a time, however long he stands in it.
        var burnt = 0f;
        Player.health!.Damaged.Listen(Player, hit => burnt += hit.amount);
        Loop.StepFor(6f, 1f / 30f);
        Assert.InRange(burnt, 5f, 95f);
        Assert.Empty(Errors);
    }

    /// <summary>Also after his nozzle has begun to come down.</summary>
    [Fact]
    public void The_juggernaut_marks_the_ground_that_he_sweeps_when_somebody_runs_aside()
    {
        var (boss, move) = Meet(EnemyRole.FlameJuggernaut, 6f);
        Assert.True(TrickYard.Until(() => move is { Phase: 1, PhaseTime: > 0.57f }, 12f));
        // From 6 m ahead, 4 m sideways turns the direction to the player by about 34 degrees, so a
        // mark left at the old place would miss the 10 degrees allowed below.
        Player.motor!.Teleport(Player.Transform.Position + new Vector3(4f, 0f, 0f), 0f);
        Assert.True(TrickYard.Until(() => move.Phase == 2, 0.5f));
        // The sum of the corners points through the middle of the fan, and only its direction is
        // used, so it needs no division by their number.
        var marked = Scenes.FindObject("Flame fan")!.Get<MeshRenderer>()!.Mesh!.Positions.Aggregate(static (sum, corner) => sum + corner);
        Assert.InRange(Look.Angle(marked.Flat(), (Player.Transform.Position - boss.Transform.Position).Flat()), 0f, 10f);
    }

    [Fact]
    public void His_fire_goes_where_he_last_saw_somebody()
    {
        var (boss, move) = Meet(EnemyRole.FlameJuggernaut, 6f);
        Assert.True(TrickYard.Until(() => move.Phase == 1, 8f));
        TrickYard.Wall(1.5f, 4f);
        // Taken before he loses sight. The player then jumps 10 m aside behind the wall, roughly
        // 59 degrees off, so turning after him unseen would show clearly.
        var seen = Player.Transform.Position - boss.Transform.Position;
        Assert.True(TrickYard.Until(() => !boss.SeesTarget, 0.4f));
        Player.motor!.Teleport(Player.Transform.Position + new Vector3(10f, 0f, 0f), 0f);
        Assert.True(TrickYard.Until(() => move.Phase == 2, 1.2f));
        Assert.False(boss.SeesTarget);
        Loop.StepFor(0.8f, 1f / 60f);
        Assert.InRange(Look.Angle(boss.Transform.Forward.Flat(), seen.Flat()), 0f, 10f);
    }

    [Fact]
    public void A_wall_right_before_him_keeps_his_fire_on_his_side()
    {
        var (boss, move) = Meet(EnemyRole.FlameJuggernaut, 6f);
        Assert.True(TrickYard.Until(() => move.Phase == 1, 8f));
        var here = boss.Transform.Position;
        // Wall takes its distance from the player's side, so a wall 1.5 m before the boss needs
        // the gap between them less 1.5: at 6 m that is 4.5.
        TrickYard.Wall((here - Player.Transform.Position).Z - 1.5f, 4f);
        Assert.True(TrickYard.Until(() => move.Phase == 2, 1.2f));
        Assert.True(TrickYard.Until(() => move.Phase != 2, 3f));
        // Nine points across, from 2 m left to 2 m right, in two rows: 1.8 m ahead lies beyond the
        // wall and must not burn at all, 1.2 m ahead lies before it and must burn at more than
        // four points.
        int[] burn = [.. new[] { 1.8f, 1.2f }.Select(ahead => Enumerable.Range(-4, 9).Count(i => BossFirePatches.Burning(here + new Vector3(i * 0.5f, 0f, -ahead))))];
        Assert.True(burn is [0, > 4], string.Join(" ", burn));
    }

    [Theory]
    [InlineData(60f, false)]
    [InlineData(0f, true)]
    public void Hurt_or_blinded_he_drops_his_bottle_and_burns(float damage, bool flash)
    {
        var (boss, move) = Meet(EnemyRole.FlameJuggernaut, 21f);
        Assert.True(TrickYard.Until(() => move.Phase == 3, 12f));
        if (flash) boss.ReactFlash(1f);
        else Shoot(boss, damage);
        Assert.Equal(4, move.Phase);
        // Read after the blow, so that the loss measured below is from his own fire alone: 5 to
        // 6.5 percent of his maximum, whether he was shot or blinded.
        var (health, max) = (boss.Health!.Current, boss.Health.max);
        Loop.StepFor(0.2f, 1f / 30f);
        Assert.True(BossFirePatches.Burning(boss.Transform.Position));
        Assert.True(TrickYard.Until(() => move.Phase == 0, flash ? 7f : 4.5f));
        Assert.InRange((health - boss.Health.Current) / max, 0.05f, 0.065f);
    }

    [Theory]
    [InlineData(0.1f)]
    [InlineData(-0.15f)]
    public void His_bottle_burns_whoever_stands_on_the_far_rim_of_a_roof(float fromRim)
    {
        var (_, move) = Meet(EnemyRole.FlameJuggernaut, 16f);
        var rim = Player.Transform.Position;
        // The box is 2.4 m high and its edge away from the boss lies fromRim behind the player. At
        // 0.1 he stands just inside it; at -0.15 his middle is already 15 cm past the edge.
        new SceneObject("Roof") { Transform = { Position = rim + new Vector3(0f, 1.2f, 3f - fromRim) } }.Add<BoxCollider>(static box => box.Size = new Vector3(6f, 2.4f, 6f));
        Player.motor!.Teleport(rim + 2.42f * Vector3.UnitY, 0f);
        Assert.True(TrickYard.Until(() => BossMolotov.All.Count > 0, 15f), $"{move.Phase}");
        // The bottle has to aim for the roof at 2.4 m, not for the ground beneath it, where the
        // fire would miss him.
        Assert.InRange(BossMolotov.All[0].DangerPoint.Y - rim.Y, 2.3f, 2.5f);
        Assert.True(TrickYard.Until(() => BossFirePatches.Burning(Player.Transform.Position), 2.5f));
    }

    [Fact]
    public void A_bottle_breaks_on_the_floor_below_the_wall_it_hits_and_burns_nobody_behind_it()
    {
        TrickYard.Enter();
        TrickYard.Wall(8f, 4f);
        WaveDirector.I!.Enabled = false;
        var hand = Player.Transform.Position + new Vector3(0f, 2f, 0f);
        BossMolotov.Throw(hand, new Vector3(0f, 3f, 12f), Player.Object);
        // Already in flight the danger point lies on the floor, not on the wall where the bottle
        // will strike.
        Assert.InRange(BossMolotov.All[0].DangerPoint.Y, -0.1f, 0.1f);
        // At 12 m/s the bottle needs about 0.7 seconds for the 8 m to the wall, which leaves the
        // rest for the drop to the floor.
        Loop.StepFor(1.2f);
        var fire = BossMolotov.All[0].DangerPoint;
        Assert.True(BossFirePatches.Burning(fire - Vector3.UnitZ));
        Assert.False(BossFirePatches.Burning(fire + Vector3.UnitZ * 1.5f));
        Loop.StepFor(6f);
        Assert.Empty(BossMolotov.All);
        Assert.False(BossFirePatches.Burning(fire));
    }

    [Fact]
    public void Dogs_circle_until_they_are_whistled_in_and_flee_when_their_master_falls()
    {
        var (boss, master) = Meet(EnemyRole.Houndmaster, 16f);
        var dogs = Enumerable.Range(-1, 3).Select(i => TrickYard.Meet(EnemyRole.Hound, 12f, i * 2f, EnemyVariant.Bomb, walks: true)).ToArray();
        foreach (var dog in dogs) dog.ServerSetBossMaster(boss);
        while (master.Phase != 1)
        {
            // Ends the loop with a failure if he never whistles; without it the test would run
            // forever.
            Assert.True(Clock.Time < 40f, "He whistles");
            Assert.DoesNotContain(dogs, dog => dog.Object.Get<HoundAttack>()!.IsBusy);
            Loop.StepFor(0.1f, 1f / 30f);
        }

        HashSet<EnemyAI> leapt = [];
        Assert.True(TrickYard.Until(() =>
        {
            // A leap is short and the dogs needn't leap together, so each look adds to the set
            // until two different dogs have been caught at it.
            leapt.UnionWith(dogs.Where(dog => dog.Object.Get<HoundAttack>()!.Doing is HoundAttack.Phase.Leap or HoundAttack.Phase.Pin));
            return leapt.Count >= 2;
        }, 5f));

        boss.Health!.Kill(default);
        // A dog counts as gone whether its object is destroyed or it is merely no longer spawned,
        // as in the pool.
        Assert.True(TrickYard.Until(() => dogs.All(dog => !dog.Exists() || !dog.IsSpawned), 8f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void One_hit_silences_the_call_for_new_dogs()
    {
        var (boss, master) = Meet(EnemyRole.Houndmaster, 18f);
        Assert.True(TrickYard.Until(() => master.Phase == 2, 8f));
        Shoot(boss, 1f);
        Assert.Equal(0, master.Phase);
        // A single point of damage sends him back to phase 0, and the next call starts between 2.5
        // and 4 seconds later.
        Assert.False(TrickYard.Until(() => master.Phase == 2, 2.5f));
        Assert.True(TrickYard.Until(() => master.Phase == 2, 1.5f));
    }

    [Fact]
    public void The_berserker_roars_runs_down_whoever_stays_and_stumbles_past_whoever_steps_aside()
    {
        var (boss, move) = Meet(EnemyRole.MacheteBerserker, 12f);
        Assert.True(TrickYard.Until(() => move.Phase == 1, 8f));
        var calm = Harm;
        Assert.True(TrickYard.Until(() => move.Phase == 2, 1.2f));
        Assert.Equal(calm, Harm);
        // He still roars as he runs.
        Loop.StepFor(0.5f, 1f / 30f);
        // Single fails both when the roar has stopped and when it plays twice. The distance check
        // shows that the sound travels with him.
        var roar = Scenes.FindAll<SoundSource>().Single(static source => source is { Playing: true, Clip: not null } && source.Clip.Name.StartsWith("Boss/berserker__roar", StringComparison.Ordinal));
        Assert.InRange(Vector3.Distance(roar.Transform.Position, boss.Transform.Position), 0f, 3f);
        Assert.True(TrickYard.Until(() => move.Phase == 0, 2f));
        Loop.StepFor(0.3f, 1f / 30f);
        Assert.InRange(Harm - calm, 20f, 90f);

        // He would be beside him by then.
        Loop.StepFor(8f, 1f / 30f);
        Player.motor!.Teleport(boss.Transform.Position + new Vector3(0f, 0f, -10f), 0f);
        Assert.True(TrickYard.Until(() => move.Phase == 2, 3f));
        // Stepping 6 m aside in mid-run must end in phase 3, the stumble, which he doesn't pass
        // through unnoticed as the wait looks for exactly that phase.
        Player.motor.Teleport(Player.Transform.Position + new Vector3(6f, 0f, 0f), 0f);
        Assert.True(TrickYard.Until(() => move.Phase == 3, 3f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Both_players_see_charges_and_fire_in_the_same_places_and_what_is_disarmed()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Object.DestroyNow();
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        Player.health!.Invulnerable.Hold(Player);
        var way = Look.Yaw(PortStreet.Yaw).Forward();
        var chief = EnemyPool.Spawn(EnemyRole.DemolitionChief, Player.Transform.Position + way * 18f, 297.4f);
        Partner.Play(0.3f);
        // Plan may find no arc, in which case Value throws and the test fails here. The bottle is
        // thrown back towards the player, so charge and fire come down in different places.
        BossC4.Throw(chief, ChargeArc.Plan(chief.EyePoint, Player.Transform.Position + way * 8f)!.Value);
        BossMolotov.Throw(chief.EyePoint, -way * 9f + Vector3.UnitY * 3f, chief.Object);
        Partner.Play(2.2f);
        // The function given to Get is evaluated on the partner's side, so the same static lists
        // hold his charges and bottles. The positions must then agree exactly, without tolerance.
        var (charge, fire, burns) = partner.Get(() => (PlantedBomb.All[0].Transform.Position, BossMolotov.All[0].DangerPoint, BossFirePatches.Burning(BossMolotov.All[0].DangerPoint)));
        Assert.Equal(PlantedBomb.All[0].Transform.Position, charge);
        Assert.Equal(BossMolotov.All[0].DangerPoint, fire);
        Assert.True(burns);
        chief.Health!.Kill(default);
        Partner.Play(0.3f);
        Assert.True(partner.Get(() => PlantedBomb.All[0].Done));
        Assert.DoesNotContain(partner.Lines, line => line.StartsWith("Error"));
    }

    /// <summary>The player feels everything and bears it.</summary>
    private static (EnemyAI Boss, BossMove Move) Meet(EnemyRole role, float ahead)
    {
        TrickYard.Enter();
        // Between two waves nothing that burns or blows up hurts anybody.
        WaveDirector.I!.Object.DestroyNow();
        // The health is refilled only after the holds are released and the maximum is raised, so
        // that every test starts from a Harm of 0.
        Player.health!.Invulnerable.ReleaseAll();
        Player.health.max = 10_000f;
        Player.health.ResetFull(10_000f);
        var boss = TrickYard.Meet(role, ahead, walks: true);
        // The role must be one whose object carries a BossMove, otherwise the tests would get null
        // here and fail at their first look at Phase.
        return (boss, boss.Object.Get<BossMove>()!);
    }

    /// <summary>What a blast does is worth the same on everybody.</summary>
    private static void Shoot(EnemyAI boss, float damage) => boss.Health!.ApplyDamage(new DamageInfo
    {
        amount = damage, kind = DamageKind.Explosion, attackerTeam = Team.Players, attacker = Player.Object, origin = boss.Transform.Position - boss.Transform.Forward * 5f, point = boss.EyePoint,
    });
}
