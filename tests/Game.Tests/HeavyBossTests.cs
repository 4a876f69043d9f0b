/*
 * Puts single bosses before the player in a bare yard and follows them through the numbered steps
 * of their BossMove. Meet enters the yard, places the boss and then makes the player vulnerable
 * with 1000 health, from which Harm reads what he has lost. TrickYard.Until steps the game until a
 * condition holds or its time is up, so most tests wait for a step, act on the boss or the
 * surroundings, and check the step or the harm that follows. The numbers of the steps mean
 * something different for each role. Two tests run a second player's game alongside and compare
 * both sides.
 */
namespace Quellor.Game.Tests;

/// <summary>The heavy bosses and their helpers: what warns of their attacks, what these do at most, and what stops them.</summary>
public sealed class HeavyBossTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Right only after Expose(1000f), which Meet calls. A test that exposes the player with
    /// another amount has to work from Current itself.
    /// </summary>
    private static float Harm => 1000f - Player.health!.Current;

    [Fact]
    public void The_brute_spins_his_gun_up_for_two_seconds_and_never_kills_at_once()
    {
        var boss = Meet(EnemyRole.MinigunBrute, 15f);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == 1, 10f));
        var began = Clock.Time;
        Assert.True(TrickYard.Until(() => Harm > 0f, 5f));
        // Counted from the start of step 1 to the first loss of health: the warning of two
        // seconds, and then the time until a round hits.
        Assert.InRange(Clock.Time - began, 2.1f, 3.5f);
        // Starts from the harm already done, so that the first hit isn't counted into the worst
        // second.
        var (worst, before) = (0f, Harm);
        while (boss.BossMove!.Phase is 3 or 4)
        {
            Loop.StepFor(1f, 1f / 30f);
            (worst, before) = (Math.Max(worst, Harm - before), Harm);
        }

        // The lower limit proves that he hits at all, and the upper one that no second of fire
        // takes more than 60.
        Assert.InRange(worst, 10f, 60f);
        Assert.Equal(5, boss.BossMove.Phase);
        Assert.Empty(Errors);
    }

    [Theory]
    //                               fires while he is in this step
    [InlineData(EnemyRole.GunTrio,      2)]
    [InlineData(EnemyRole.MercMedic,    2)]
    [InlineData(EnemyRole.MinigunBrute, 3)]
    public void A_boss_who_sees_no_more_than_a_head_over_a_wall_fires_at_that(EnemyRole role, byte step)
    {
        TrickYard.Enter();
        // The wall stands 0.75 m before the player and is 1.5 m high, so that only his head shows
        // over it.
        TrickYard.Wall(0.75f, 1.5f);
        var (boss, hits) = (TrickYard.Meet(role, 8f), 0);
        Player.health!.Invulnerable.Release(Player);
        // With 100,000 health he outlives the whole step. Harm is of no use here, so hits are
        // counted through the event.
        Player.health.ResetFull(100_000f);
        // Only hits during the step in question count; blows or blasts from other steps don't.
        Player.health.Damaged.Listen(Player, _ => hits += boss.BossMove!.Phase == step ? 1 : 0);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == step, 15f));
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase != step, 8f));
        // Eight hits are what is asked for; the upper limit only closes the range.
        Assert.InRange(hits, 8, 1000);
    }

    [Theory]
    //          in this step  a flash leads to
    [InlineData(2,            5)]
    [InlineData(3,            5)]
    public void A_flash_stops_the_brutes_gun(byte during, byte after)
    {
        var boss = Meet(EnemyRole.MinigunBrute, 15f);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == during, 15f));
        // The lights of shots are muted while he fires, in step 3, and not yet while the gun spins
        // up.
        Assert.Equal(during == 3, Fx.ShotLightsMuted);
        boss.ReactFlash(1f);
        // Read without a step between: the flash takes effect within the call.
        Assert.Equal(after, boss.BossMove!.Phase);
        Loop.StepFor(0.1f);
        // Breaking off the fire must also give the lights back, or they would stay dark for the
        // rest of the match. The setting itself is untouched.
        Assert.False(Fx.ShotLightsMuted);
        Assert.True(FxQuality.MuzzleLights);
    }

    /// <summary>
    /// In step 0 the barrels stand still, so his death must make no sound of running down.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(3, true)]
    public void The_brutes_gun_is_heard_to_run_down_as_he_dies_if_it_turned(byte during, bool heard)
    {
        var boss = Meet(EnemyRole.MinigunBrute, 15f);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == during, 15f));
        boss.Health!.Kill(default);
        // One step gives the sound the chance to start before the sources are searched.
        Loop.Step(1f / 60f);
        Assert.Equal(heard, Scenes.FindAll<SoundSource>().Exists(static source => source is { Playing: true, Clip: not null } && source.Clip.Name.StartsWith("Boss/MinigunBrute__spindown", StringComparison.Ordinal)));
    }

    [Fact]
    public void Rounds_over_the_siege_shield_are_marked_before_they_land_and_leave_somebody_who_stands_still_alive()
    {
        var boss = Meet(EnemyRole.SiegeShield, 18f);
        Assert.True(TrickYard.Until(() => Scenes.FindFirst<SiegeRound>() is not null, 12f));
        // The round is in the air, and the player's place already counts as dangerous although
        // nothing has hurt him yet.
        var fired = Clock.Time;
        Assert.Equal(0f, Harm);
        Assert.NotNull(DangerZone.At(Player.Transform.Position));
        Assert.True(TrickYard.Until(() => Harm > 0f, 4f));
        // The time he has to step aside: at least 0.95 s between the sight of the round and its
        // harm.
        Assert.InRange(Clock.Time - fired, 0.95f, 2.4f);
        // A flash doesn't reach behind the wall.
        boss.ReactFlash(1f);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == 3, 4f));
        Loop.StepFor(1.8f, 1f / 30f);
        // All the rounds together may take 75 from somebody who stays, which leaves a man with 100
        // health alive. The hundredth leaves room for rounding.
        Assert.InRange(Harm, 20f, 75.01f);
        Assert.Empty(Errors);
    }

    [Theory]
    //          from   kind                    that much of it hurts him
    [InlineData(4f,    DamageKind.Explosion,   0.45f)]
    [InlineData(-4f,   DamageKind.Explosion,   1f)]
    [InlineData(4f,    DamageKind.Bullet,      1f)]
    public void Only_blasts_before_the_siege_shield_are_weakened(float ahead, DamageKind kind, float share)
    {
        var boss = Meet(EnemyRole.SiegeShield, 15f, walks: false);
        // The origin lies 4 m before or behind him along his own forward. HitScale is only asked
        // for the share; nobody is hurt.
        var hit = new DamageInfo { kind = kind, origin = boss.Transform.Position + boss.Transform.Forward * ahead, attackerTeam = Team.Players };
        Assert.Equal(share, boss.BossMove!.HitScale(hit));
    }

    [Fact]
    public void Bullets_ring_on_the_wall_of_the_siege_shield()
    {
        var boss = Meet(EnemyRole.SiegeShield, 10f, walks: false);
        Loop.StepFor(0.5f);
        var eye = Player.Transform.Position + Vector3.UnitY * 1f;
        // Looks only at the layer of enemies, from a height of 1 m, and must meet the collider of
        // the wall before that of his body.
        Assert.True(Physics.Ray(eye, Vector3.UnitZ, 20f, 1 << GameLayers.Enemy, out var hit));
        Assert.True(CarriedShield.IsShield(hit.Collider));
        boss.Health!.Kill(default);
        Loop.StepFor(3f);
        Assert.Null(Scenes.FindFirst<TowerShield>());
        Assert.Empty(Errors);
    }

    /// <summary>It stood by itself at first, and starts to fall over so slowly that it may fall asleep on the way.</summary>
    [Fact]
    public void The_wall_of_the_siege_shield_lies_beside_him_soon_after_he_has_fallen()
    {
        // How the wall falls isn't the same each time, so one good fall would prove little.
        for (var i = 0; i < 3; i++)
        {
            var boss = Meet(EnemyRole.SiegeShield, 9f);
            Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == 2, 12f));
            boss.Health!.Kill(new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players });
            Loop.StepFor(boss.BossMove!.Ending.Seconds + 2.2f, 1f / 60f);
            var wall = Scenes.FindObject("TowerShield")!;
            // Its own up must lie within about 17 degrees of the horizontal, as the sine of 17.5
            // degrees is 0.3.
            Assert.InRange(wall.Transform.Up.Y, -0.3f, 0.3f);
            // The wall is sought by name, so this one must be gone before the next turn looks for
            // its own.
            wall.DestroyNow();
        }
    }

    [Fact]
    public void The_wall_of_the_siege_shield_glows_before_he_fires_even_at_three_hundred_pictures_a_second()
    {
        var boss = Meet(EnemyRole.SiegeShield, 18f);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == 1, 12f));
        var slit = Scenes.FindFirst<TowerShield>()!.Transform.FindDeep("Slit")!.Object.Get<MeshRenderer>()!;
        // Cleared first, so that a glow found later was set within the 0.8 s that follow.
        slit.Override = default;
        // Steps of 1/300 s show whether the glow still builds up when each picture adds very
        // little.
        Loop.StepFor(0.8f, 1f / 300f);
        Assert.True(slit.Override.Glow is { R: > 5f });
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_siege_shield_strikes_through_a_window()
    {
        TrickYard.Enter();
        // The pane stands 1 m before the player and the boss at 2.2 m, so the blow has to go
        // through it. TrickYard.Meet is used here because the Meet of this class would enter the
        // yard again after the pane was put up.
        var pane = new SceneObject("Pane") { Layer = GameLayers.Destructible, Transform = { Position = Player.Transform.Position + new Vector3(0f, 1.5f, 1f) } };
        var box = pane.Add<BoxCollider>(static box => box.Size = new Vector3(4f, 3f, 0.03f));
        var glass = pane.Add<Destructible>();
        (glass.kind, glass.colliders) = (DestructibleKind.Glass, [box]);
        // The manager has to know the pane, which doesn't come from the map.
        DestructibleManager.I!.items = [glass];
        Expose(1000f);
        var boss = TrickYard.Meet(EnemyRole.SiegeShield, 2.2f);
        Assert.True(TrickYard.Until(() => Harm > 0f, 6f));
        Assert.True(glass.isBroken);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(EnemyRole.SiegeShield)]
    [InlineData(EnemyRole.MinigunBrute)]
    [InlineData(EnemyRole.FlameJuggernaut)]
    public void Nobody_is_shut_into_a_corner_by_a_boss(EnemyRole role)
    {
        TrickYard.Enter();
        // The inner faces are at -0.6 and 0.6 m, which leaves a lane 1.2 m wide with the boss in
        // it.
        foreach (var aside in (float[])[-0.8f, 0.8f])
            new SceneObject("Wall") { Transform = { Position = new Vector3(aside, 2f, 0f) } }.Add<BoxCollider>(box => box.Size = new Vector3(0.4f, 4f, 6f));
        TrickYard.Meet(role, 1.2f);
        Player.input!.extraSources.Add(new Ahead());
        // The walls end at 3 m, so he gets there only by passing the boss.
        Assert.True(TrickYard.Until(() => Player.Transform.Position.Z > 3f, 3f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Gas_lets_one_breathe_once_then_bites_as_if_there_were_one_cloud_and_fills_the_ears()
    {
        TrickYard.Enter();
        Expose(100f);
        // All three overlap at the player, which is where harm that added up would show.
        for (var i = 0; i < 3; i++) PlagueCloud.Create(Player.Transform.Position + Vector3.UnitX * i, 4f, 4f, fog: false, owner: 0);
        Loop.StepFor(0.9f, 1f / 60f);
        // The first 0.9 s in the gas are free.
        Assert.Equal(100f, Player.health!.Current);
        Loop.StepFor(1.6f, 1f / 60f);
        // Of one cloud's strength, although he stands in three. Worked from 100, since this test
        // exposes him with 100 health instead of 1000.
        Assert.InRange(100f - Player.health.Current, 18f, 31.6f);
        Assert.Equal(1f, PlagueGas.Strength);
        Assert.Equal(1_500f, SoundListener.Cutoff, 1f);
        // Ears that ring as well hear what the worse of both lets through.
        BlastConcussion.Ring(1f, sawIt: false);
        Loop.StepFor(0.1f, 1f / 60f);
        // The lower cutoff wins: 1,500 from the gas gives way to the ringing.
        Assert.InRange(SoundListener.Cutoff, 400f, 500f);
        Loop.StepFor(8f, 1f / 30f);
        Assert.Equal(0f, PlagueGas.Strength);
        Assert.Equal(SoundListener.OpenCutoff, SoundListener.Cutoff);
        Assert.Equal(DeathCause.Gas, KillerTracker.Local!.Killer.cause);
    }

    [Fact]
    public void Too_many_clouds_end_the_oldest_that_would_last_on()
    {
        TrickYard.Enter();
        var fog = PlagueCloud.Create(new Vector3(30f, 0f, 30f), 9f, 10f, fog: true, owner: 0);
        var ends = PlagueCloud.Create(new Vector3(30f, 0f, 0f), 4f, 1f, fog: false, owner: 0);
        Loop.StepFor(0.2f);
        PlagueCloud[] clouds = [.. Enumerable.Range(0, 5).Select(i => PlagueCloud.Create(new Vector3(-30f, 0f, i * 10f - 20f), 4f, 8f, fog: false, owner: 0))];
        Loop.StepFor(2f, 1f / 30f);
        // The first ran out by itself after its second. The fog stays although it is older than
        // the five that followed, and of those only the first was ended before its 8 s were over.
        Assert.Equal([false, true, false, true, true, true, true], new[] { ends, fog }.Concat(clouds).Select(cloud => cloud.Damaging));
    }

    /// <summary>On each machine the gas comes out of its own copy of the round, and one may be ahead of the other.</summary>
    [Fact]
    public void A_guest_sees_the_same_clouds_end_early_as_his_host()
    {
        using var partner = Coop.Match("Zirodidez");
        // No wave may send enemies in between.
        WaveDirector.I!.Object.DestroyNow();
        Open(0, 1f);
        Partner.Play(4.8f);
        for (var i = 1; i <= 5; i++) Open(i, 8f);
        // The last puffs of the first cloud are gone for the guest, and not yet for his host.
        for (var i = 0; i < 3; i++) partner.StepAlone(0.1f);
        // The sixth lasting cloud is one too many. Both sides must end the one at 10, though they
        // don't agree on whether the cloud at 0 is still there.
        Open(6, 8f);
        Partner.Play(2.5f);
        Assert.Equal("20 30 40 50 60", Hurting());
        Assert.Equal("20 30 40 50 60", partner.Get(Hurting));

        // Makes the cloud separately on each side, as each machine does with its own copy of a
        // round; nothing about it is sent.
        void Open(int place, float seconds)
        {
            Make();
            partner.Do(Make);

            void Make() => PlagueCloud.Create(new Vector3(10f * place, 0f, 0f), 4f, seconds, fog: false, owner: 0);
        }

        // Names the clouds that still hurt by their place, so the one at 30 m reads "30" on both
        // sides.
        static string Hurting() => string.Join(' ', PlagueCloud.Active.Where(static cloud => cloud.Damaging).Select(static cloud => cloud.Transform.Position.X));
    }

    [Theory]
    //          in this step  a flash leads to
    [InlineData(1,            0)]
    [InlineData(3,            3)]
    public void A_flash_breaks_what_the_plague_doctor_throws_but_not_his_fog(byte during, byte after)
    {
        var boss = Meet(EnemyRole.PlagueDoctor, 18f);
        // Only with little health does he turn to step 3, so the test takes him down to 0.3 of it.
        if (during == 3) boss.Health!.ServerSetCurrent(0.3f * boss.Health.max);
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == during, 10f));
        boss.ReactFlash(1f);
        Assert.Equal(after, boss.BossMove!.Phase);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_doctor_comes_near_whoever_a_wall_hides_from_his_gas()
    {
        var boss = Meet(EnemyRole.PlagueDoctor, 18f);
        // The wall keeps his gas off the player, so he has to give up his distance of 18 m and
        // come within 8 m.
        TrickYard.Wall(0.75f, 1.5f);
        Assert.True(TrickYard.Until(() => Vector3.Distance(boss.Transform.Position, Player.Transform.Position) < 8f, 25f));
    }

    [Fact]
    public void The_plague_doctors_shells_walk_in_on_whoever_stays()
    {
        var boss = Meet(EnemyRole.PlagueDoctor, 20f);
        Assert.True(TrickYard.Until(() => PlagueCloud.Active.Count == 3, 15f));
        var away = PlagueCloud.Active.Select(cloud => (cloud.Transform.Position - Player.Transform.Position).Flat().Length()).ToArray();
        // Rounded to half metres, so 2.4 counts as 2.5. The clouds are in the order of their
        // bursts, each nearer than the last and the third right on him.
        Assert.Equal([5f, 2.5f, 0f], away.Select(metres => MathF.Round(metres * 2f) / 2f));
        // His shells must not count as shots of a gun.
        Assert.False(boss.LastShotTime > 0f);
        Assert.Empty(Errors);
    }

    /// <summary>His gun is long enough to stick out of it on the other side.</summary>
    [Theory]
    [InlineData(EnemyRole.PlagueDoctor)]
    [InlineData(EnemyRole.SiegeShield)]
    public void No_round_flies_through_the_wall_that_he_stands_right_before(EnemyRole role)
    {
        // The wall will stand 0.6 m before him, nearer than the muzzle of his long gun.
        const float off = 13f, wall = off - 0.6f;
        var boss = Meet(role, off, walks: false);
        // He must have begun the attack before the wall goes up, since afterwards he no longer
        // sees the player.
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == 1, 12f));
        TrickYard.Wall(wall, 5f);
        Assert.True(TrickYard.Until(static () => Scenes.FindFirst<LobbedRound>() is not null, 5f));
        var round = Scenes.FindFirst<LobbedRound>()!;
        // The landing has to lie between the wall and himself, as a lob that starts at the muzzle
        // would already be past it.
        Assert.InRange(round.Lob.Landing.Z - Player.Transform.Position.Z, wall, off);
        // Follows the round for half a second or until it bursts. Its place is read only while it
        // exists.
        for (var frames = 30; frames > 0 && round.Exists(); frames--)
        {
            Assert.InRange(round.Transform.Position.Z - Player.Transform.Position.Z, wall - 0.2f, off);
            Loop.Step(1f / 60f);
        }
    }

    [Fact]
    public void The_mercenary_goes_down_once_while_his_medic_lives()
    {
        var (merc, medic) = Pair();
        Finish(merc);
        Assert.True(merc is { IsDead: false, IsWounded: true });
        // Twice his health would kill him, yet he is left wounded with 0.12 of it, because the
        // medic is alive.
        Assert.Equal(0.12f, merc.Health!.Fraction, 0.01f);
        Assert.True(TrickYard.Until(() => medic.BossMove!.Phase == 4, 8f));
        // Enough of it breaks the medic off, but he comes back.
        Hurt(medic, 0.16f);
        Assert.Equal(0, medic.BossMove!.Phase);
        Assert.True(TrickYard.Until(() => !merc.WoundedActive, 11f));
        // The medic gets him up again with 0.3 of his health, in spite of having been broken off
        // once.
        Assert.Equal(0.3f, merc.Health.Fraction, 0.01f);
        // The same blow now kills him: he is saved only once, even with the medic still there.
        Finish(merc);
        Assert.True(merc.IsDead);
        Loop.StepFor(0.5f, 1f / 30f);
        Assert.Equal(5, medic.BossMove.Phase);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_medic_kneels_where_his_hands_reach_the_mercenary(bool isDown)
    {
        var (merc, medic) = Pair();
        if (isDown) Finish(merc);
        else merc.Health!.ServerSetCurrent(0.5f * merc.Health.max);
        Assert.True(TrickYard.Until(() => medic.IsTending, 12f));
        // Whoever was driven off has looked at the player meanwhile.
        medic.Transform.Rotation = Look.Along((Player.Transform.Position - medic.Transform.Position).Flat());
        Loop.StepFor(0.6f, 1f / 30f);
        Assert.True(medic.IsTending);
        Assert.InRange(Maths.FlatDistance(medic.Transform.Position, merc.Transform.Position), 0.4f, 0.85f);
        Assert.InRange(Look.Angle(medic.Transform.Forward.Flat(), (merc.Transform.Position - medic.Transform.Position).Flat()), 0f, 10f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_medic_climbs_to_a_mercenary_who_lies_right_above_him()
    {
        var (merc, medic) = Pair();
        var deck = TrickYard.Deck();
        // Seen from above both are at the same spot, so a distance measured flat would let the
        // medic begin from below.
        Assert.True(merc.Walk.PutAt(deck) && medic.Walk.PutAt(deck with { Y = 0f }));
        Finish(merc);
        Assert.True(TrickYard.Until(() => medic.IsTending, 11f));
        // He kneels at the height of the deck and has not tended through the floor.
        Assert.InRange(medic.Transform.Position.Y, 2f, 3.2f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_medic_does_not_kneel_behind_the_wall_before_which_the_mercenary_lies()
    {
        var (merc, medic) = Pair();
        var wall = TrickYard.WallBehind(merc.Transform.Position);
        Assert.True(medic.Walk.PutAt(merc.Transform.Position - Vector3.UnitZ * 5f));
        Finish(merc);
        Assert.True(TrickYard.Until(() => medic.IsTending, 11f));
        // He has to stay on the side of the wall where the mercenary lies.
        Assert.InRange(medic.Transform.Position.Z, 10f, wall);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Without_his_medic_the_mercenary_rages_or_dies_where_he_lies(bool isDown)
    {
        var (merc, medic) = Pair();
        if (isDown) Finish(merc);
        medic.Health!.Kill(default);
        // Checked right after the kill, without a step: a mercenary who is down dies along with
        // his medic.
        Assert.Equal(isDown, merc.IsDead);
        if (isDown) return;
        // One who still stands goes over to step 4 instead, and afterwards the first deadly blow
        // kills him, as nobody can help him up.
        Assert.Equal(4, merc.BossMove!.Phase);
        Finish(merc);
        Assert.True(merc.IsDead);
    }

    [Fact]
    public void Between_his_bursts_the_mercenary_and_his_medic_together_do_little()
    {
        TrickYard.Enter();
        Expose(1000f);
        // Far above the usual, so that the limit below holds for the worst pair that may come.
        var deadly = EnemyScaling.Default with { accuracy = 20f, burstPause = 0.1f, damage = 2f };
        EnemyAI[] pair = [.. new[] { EnemyRole.MercMedic, EnemyRole.CombatMedic }.Select((role, i) => EnemyPool.Spawn(GameAssets.I!.Enemy(role), Player.Transform.Position + new Vector3(4f * i, 0f, 14f), Look.Yaw(180f), deadly, EnemyVariant.None)!)];
        pair[1].ServerSetBossMaster(pair[0]);
        var merc = pair[0];
        var (worst, shots) = (0f, 0);
        for (var left = 30; left > 0; left--)
        {
            var before = Harm;
            Loop.StepFor(1f, 1f / 30f);
            // A second counts only if he has been in step 0 for 2.2 s at its end, and so for 1.2 s
            // at its start. Rounds still flying from the last burst are thus left out.
            if (merc.BossMove!.Phase != 0 || merc.BossMove.PhaseTime < 2.2f) continue;
            (worst, shots) = (Math.Max(worst, Harm - before), shots + 1);
        }

        // Without enough such seconds the limit below would prove nothing.
        Assert.True(shots > 5);
        Assert.InRange(worst, 1f, 33f);
    }

    [Theory]
    [InlineData(EnemyRole.FlameJuggernaut)]
    [InlineData(EnemyRole.SiegeShield)]
    [InlineData(EnemyRole.MinigunBrute)]
    public void Nobody_is_safe_on_a_container_at_whose_foot_a_boss_stands(EnemyRole role)
    {
        Meet(role, 3f);
        var container = new SceneObject("Container") { Transform = { Position = new Vector3(0f, 1.3f, 0f) } };
        container.Add<BoxCollider>(static box => box.Size = new Vector3(6f, 2.6f, 2.4f));
        // The container was put up afterwards, so the ways around it must be worked out anew
        // before the boss looks for one.
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        // The top is at 2.6 m; he stands on it near the edge that faces the boss.
        Player.motor!.Teleport(new Vector3(0f, 2.62f, 0.8f), 0f);
        Assert.True(TrickYard.Until(() => Harm > 0f, 40f));
    }

    /// <param name="wide">Metres of what the player stands on.</param>
    [Theory]
    //                                 high  wide
    [InlineData(EnemyRole.SiegeShield,  3f,   0f,   0f)]
    [InlineData(EnemyRole.MinigunBrute, 3f,   0f,   0f)]
    [InlineData(EnemyRole.MinigunBrute, 5f,   0f,   0f)]
    [InlineData(EnemyRole.MinigunBrute, 3.3f, 1.3f, 1f)]
    [InlineData(EnemyRole.SiegeShield,  3.3f, 1f,   5f)]
    public void Nobody_is_safe_between_the_reach_of_a_bosses_blow_and_that_of_his_gun(EnemyRole role, float ahead, float high, float wide)
    {
        Meet(role, ahead);
        // Rows with 0 get a platform without size, which leaves the player on the ground.
        new SceneObject("Platform") { Transform = { Position = new Vector3(0f, 0.5f * high, 0f) } }.Add<BoxCollider>(box => box.Size = new Vector3(wide, high, wide));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        Player.motor!.Teleport(new Vector3(0f, high, 0f), 0f);
        Assert.True(TrickYard.Until(() => Harm > 0f, 15f));
    }

    /// <summary>No blow gets that high, and no gun fires at somebody that near. A ramp leads up on the other side.</summary>
    [Fact]
    public void The_brute_comes_up_to_whoever_stands_on_a_landing_right_above_him()
    {
        Meet(EnemyRole.MinigunBrute, 1.9f);
        new SceneObject("Landing") { Transform = { Position = new Vector3(0f, 1.05f, 0f) } }.Add<BoxCollider>(static box => box.Size = new Vector3(2.4f, 2.1f, 2.4f));
        // It rises 2.1 m over 6 m and ends at the far edge of the landing, so the boss has to go
        // round to reach it.
        new SceneObject("Ramp") { Transform = { Position = new Vector3(0f, 0.95f, -4.2f), Rotation = Look.Along(new Vector3(0f, 2.1f, 6f)) } }.Add<BoxCollider>(static box => box.Size = new Vector3(2f, 0.2f, 6.4f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        Player.motor!.Teleport(new Vector3(0f, 2.12f, 0.8f), 0f);
        Assert.True(TrickYard.Until(static () => Harm > 0f, 40f));
    }

    [Fact]
    public void A_boss_who_is_sent_after_somebody_in_sight_goes_on_until_he_can_strike_him()
    {
        var boss = Meet(EnemyRole.SiegeShield, 8f);
        // He must be on the move already; the order to hunt then meets somebody whom he sees
        // anyway and must not stop him for good.
        Assert.True(TrickYard.Until(() => boss.Walk.Velocity.Length() > 0.5f, 15f));
        boss.ServerStallHunt(Player.Object.Get<Combatant>());
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == 4, 30f));
    }

    [Fact]
    public void Both_players_see_the_same_steps_rounds_and_clouds()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Object.DestroyNow();
        var way = Look.Yaw(PortStreet.Yaw).Forward();
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        Player.health!.Invulnerable.Hold(Player);
        EnemyRole[] roles = [EnemyRole.SiegeShield, EnemyRole.MinigunBrute, EnemyRole.PlagueDoctor, EnemyRole.MercMedic];
        // In a row along the street at 13, 15.5, 18 and 20.5 m, so that they don't stand in one
        // another.
        EnemyAI[] bosses = [.. roles.Select((role, i) => EnemyPool.Spawn(role, Player.Transform.Position + way * (13f + 2.5f * i), 297.4f))];
        var steps = new HashSet<(EnemyRole, byte)>();
        var (rounds, clouds) = (false, false);
        for (var left = 200; left > 0; left--)
        {
            Partner.Play(0.1f);
            foreach (var boss in bosses)
            {
                var (id, move) = (boss.ObjectId, boss.BossMove!);
                // A step needs a moment to cross the net.
                if (move.PhaseTime < 0.3f) continue;
                // Each side has its own objects, so the same boss is found by the id that both
                // share.
                Assert.Equal($"{move.Phase} {move.StateWord}", partner.Get(() => BossMove.All.Where(one => one.ObjectId == id).Select(one => $"{one.Phase} {one.StateWord}").Single()));
                steps.Add((boss.Archetype!.role, move.Phase));
            }

            // One moment at which both agree is enough, since the guest gets a round a little
            // later than his host and each round is soon gone.
            rounds |= Scenes.FindFirst<SiegeRound>() is { } round && partner.Get(() => Scenes.FindFirst<SiegeRound>()?.Lob.Landing) == round.Lob.Landing;
            clouds |= PlagueCloud.Active.Count > 0 && PlagueCloud.Active[0].Transform.Position == partner.Get(() => PlagueCloud.Active.Count > 0 ? PlagueCloud.Active[0].Transform.Position : default);
        }

        // Each boss must have been compared in step 1 at least, or the test might have seen them
        // only idle.
        Assert.All(roles, role => Assert.Contains((role, (byte)1), steps));
        Assert.True(rounds && clouds);
        Assert.Empty(Errors);
        Assert.DoesNotContain(partner.Lines, line => line.StartsWith("Error"));
    }

    /// <summary>
    /// The medic comes through TrickYard directly, because Meet would enter the yard again and lose
    /// the mercenary. The player is made invulnerable once more, as Meet has just exposed him, and
    /// Harm therefore says nothing in these tests.
    /// </summary>
    private static (EnemyAI Merc, EnemyAI Medic) Pair()
    {
        var merc = Meet(EnemyRole.MercMedic, 20f);
        var medic = TrickYard.Meet(EnemyRole.CombatMedic, 24f, 3f, walks: true);
        medic.ServerSetBossMaster(merc);
        Player.health!.Invulnerable.Hold(Player);
        Loop.StepFor(0.5f, 1f / 30f);
        return (merc, medic);
    }

    private static void Finish(EnemyAI enemy) => Hurt(enemy, 2f);

    /// <summary>
    /// Takes the given share of the enemy's full health. Dividing by damageTaken cancels the factor
    /// that is applied to the hit: for 0.16 of 1000 and a factor of 0.8 it sends 200, of which 160
    /// arrive.
    /// </summary>
    private static void Hurt(EnemyAI enemy, float share) =>
        enemy.Health!.ApplyDamage(new DamageInfo { amount = share * enemy.Health.max / enemy.Archetype!.damageTaken, kind = DamageKind.Bullet, attackerTeam = Team.Players, attacker = Player.Object });

    /// <summary>
    /// Exposes the player last, so that nothing from entering the yard or placing the boss counts
    /// as harm.
    /// </summary>
    private static EnemyAI Meet(EnemyRole role, float ahead, bool walks = true)
    {
        TrickYard.Enter();
        // Between waves no blast hurts anybody.
        WaveDirector.I!.Object.DestroyNow();
        var boss = TrickYard.Meet(role, ahead, walks: walks);
        Expose(1000f);
        return boss;
    }

    private static void Expose(float health)
    {
        // The key must be the one under which he was held, or he stays invulnerable.
        Player.health!.Invulnerable.Release(Player);
        Player.health.max = health;
        Player.health.ResetFull(health);
        // Armour would take whole hits before his health, and Harm would miss them. It goes after
        // the reset, so that none is left whatever the reset gives him.
        Player.health.LoseArmor();
    }

    /// <summary>
    /// Holds the stick fully forward in each frame in which it is asked.
    /// </summary>
    private sealed class Ahead : IInputSource
    {
        public void Fill(ref InputFrame frame) => frame.move = Vector2.UnitY;
    }
}
