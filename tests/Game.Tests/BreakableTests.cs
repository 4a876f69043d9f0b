/*
 * Breaks glass panes and explosive drums on real maps and checks what follows for grenades, mines,
 * sentries, corpses and players. A test loads a map, takes its destructibles by kind from
 * DestructibleManager, causes the break and steps the loop before it looks. FxDir serves as the
 * axis through a pane, so Center minus a multiple of it lies in front and the positive side is
 * behind. Drums that have burst return when WavePhase.Intermission is raised, unless something
 * that must stay occupies their place, and several tests turn on that event.
 */
namespace Quellor.Game.Tests;

/// <summary>Panes, drums, and what stands overhead.</summary>
public sealed class BreakableTests : GameTest
{
    /// <summary>
    /// Keeps the manager's order, so [0] and [^1] are two different drums as long as the map has at
    /// least two. It throws if no manager is there, hence a map must be loaded first.
    /// </summary>
    private static Destructible[] Items(DestructibleKind kind) => Array.FindAll(DestructibleManager.I!.items, item => item.kind == kind);

    [Fact]
    public void A_grenade_breaks_a_pane_and_flies_on()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var pane = Items(DestructibleKind.Glass)[0];
        var way = pane.FxDir;
        var from = pane.Center - way * 1.5f;
        // At 12 m/s a quarter of a second covers up to 3 m, twice the way to the pane. The check
        // below asks for just 0.2 m beyond the centre, which leaves room for speed lost in the
        // glass.
        ThrownGrenade.Spawn(1, from, way * 12f, null);
        Loop.StepFor(0.25f, 1f / 60f);
        Assert.True(DestructibleManager.I!.IsBroken(pane.id));
        Assert.True(Vector3.Dot(Scenes.FindFirst<ThrownGrenade>()!.Transform.Position - pane.Center, way) > 0.2f);
    }

    /// <summary>The arc that shows where they will land counts the shards, too.</summary>
    [Fact]
    public void Two_shells_fly_through_the_same_window_alike()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var pane = Items(DestructibleKind.Glass)[0];
        var way = pane.FxDir;
        var from = pane.Center - way * 0.5f;
        // The tuple is evaluated from left to right: the first shell meets a whole pane, the
        // second what the first has left of it.
        var (first, second) = (Fire(), Fire());
        Assert.True(pane.isBroken);
        // Launched at 24 m/s, a shell keeps between 21 and 22, so the glass must take some speed
        // but not stop it. The second has to lose the same, to two decimals.
        Assert.InRange(first, 21f, 22f);
        Assert.Equal(first, second, 2);

        float Fire()
        {
            var shell = LauncherGrenade.Spawn(1, null, from, way * 24f, from, null, null);
            // In 0.05 s the shell flies about 1.2 m. It starts 0.5 m before the pane, so its
            // velocity is read when it is through.
            Loop.StepFor(0.05f);
            return Vector3.Dot(shell.Velocity, way);
        }
    }

    /// <summary>The last shards fall after two seconds.</summary>
    [Fact]
    public void An_arc_counts_no_shards_that_will_have_fallen_by_then()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var pane = Items(DestructibleKind.Glass)[0];
        var way = pane.FxDir;
        var (from, velocity) = (pane.Center - way * 1.5f, way * 6f + Vector3.UnitY * 1.2f);
        DestructibleManager.I!.ServerBreak(pane);
        // At 6 m/s the grenade needs 0.25 s for the 1.5 m to the pane and arrives about 2.15 s
        // after the break. The arc is foretold at 1.9 s, while the last shards still hang, so it
        // has to reckon with the time of arrival and not with the present.
        Loop.StepFor(1.9f);
        var end = new ThrowFlight(ThrowForm.Grenade, from, velocity).Foretell(0.35f, new Vector3[32]).End;
        var grenade = ThrownGrenade.Spawn(1, from, velocity, null);
        Loop.StepFor(0.35f, 1f / 60f);
        // Full speed along the axis means that nothing was struck. The foretold end agrees: 6 m/s
        // for 0.35 s is 2.1 m.
        Assert.Equal(6f, Vector3.Dot(grenade.Velocity, way), 2);
        Assert.Equal(2.1f, Vector3.Dot(end - from, way), 2);
    }

    [Fact]
    public void A_bosss_charge_breaks_a_pane_though_nobody_is_near()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // Without the wave director no wave can send soldiers who break the pane themselves.
        WaveDirector.I!.Enabled = false;
        var pane = Items(DestructibleKind.Glass)[0];
        var at = pane.Center - pane.FxDir * 1.5f;
        var chief = EnemyPool.Spawn(EnemyRole.DemolitionChief, PlayerCombat.Local!.Transform.Position);
        // The chief is needed as owner of the charge. Switched off, he does not act on his own,
        // and the moment of detonation stays with the test.
        chief.Enabled = false;
        BossC4.Throw(chief, new ChargeArc(at + Vector3.UnitY, at, Vector3.UnitY, 0.3f, 1f));
        Loop.StepFor(1.5f);
        // Shows that neither the throw nor the landing broke the pane, so the break below is owed
        // to the detonation.
        Assert.False(DestructibleManager.I!.IsBroken(pane.id));
        BossC4.ServerDetonate(chief);
        Assert.True(DestructibleManager.I.IsBroken(pane.id));
    }

    [Fact]
    public void A_bosss_charge_on_a_pane_falls_when_the_window_breaks()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var pane = Items(DestructibleKind.Glass)[0];
        // Only 5.5 cm from the centre of the pane: the charge ends on the glass itself, and its
        // arc is given the direction out of the pane as normal, not straight up.
        var at = pane.Center - pane.FxDir * 0.055f;
        var chief = EnemyPool.Spawn(EnemyRole.DemolitionChief, PlayerCombat.Local!.Transform.Position);
        chief.Enabled = false;
        BossC4.Throw(chief, new ChargeArc(at - pane.FxDir, at, -pane.FxDir, 0.3f, 1f));
        Loop.StepFor(0.5f);
        var charge = PlantedBomb.All[0];
        // After half a second at the same height the charge is held by the glass. Without this
        // check a charge that had never stuck could pass for one that fell.
        Assert.Equal(at.Y, charge.Transform.Position.Y, 2);
        DestructibleManager.I!.ServerBreak(pane);
        Loop.StepFor(0.5f);
        // A drop of at least 0.4 m shows that it has let go, and the limit of 0.7 m that it does
        // not go on falling.
        Assert.InRange(charge.Transform.Position.Y, at.Y - 0.7f, at.Y - 0.4f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_drum_burns_bursts_and_sets_off_its_neighbour_for_both_players()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var (drum, neighbour) = NearestPair(Items(DestructibleKind.ExplosiveBarrel));
        // The partner has a DestructibleManager of its own, so drums are looked up there by id.
        // The host's objects would tell nothing about what the partner sees.
        var (one, other) = (drum.id, neighbour.id);
        // 60 damage must light the drum without bursting it at once, which the checks after the
        // first second confirm.
        drum.health!.ApplyDamage(new DamageInfo { amount = 60f, attacker = PlayerCombat.Local!.Object, attackerTeam = Team.Players, point = drum.Center });
        Partner.Play(1f);
        Assert.True(drum.burning && partner.Get(() => DestructibleManager.I!.Get(one)!.burning));
        Assert.False(drum.isBroken || neighbour.burning);
        // The drum is whole after 1 s and has burst by 2.15 s. The neighbour, not yet alight at
        // the first look, has to be gone by 2.95 s, which is why the nearest pair is chosen.
        Partner.Play(1.15f);
        Assert.True(drum.isBroken);
        Partner.Play(0.8f);
        Assert.True(neighbour.isBroken);
        Assert.True(partner.Get(() => DestructibleManager.I!.IsBroken(one) && DestructibleManager.I.IsBroken(other)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_mine_on_a_drum_goes_up_with_it_and_no_drum_comes_back_into_a_sentry()
    {
        PortStreet.Enter();
        var (player, drums) = (PlayerCombat.Local!, Items(DestructibleKind.ExplosiveBarrel));
        var (drum, other, gear) = (drums[0], drums[^1], player.Object.Get<PlayerEquipment>()!);
        // The drum is brought to the player, 1.6 m ahead, so that the mine he sets with the two
        // presses below lands on it.
        drum.Transform.Position = player.Transform.Position + player.Transform.Forward * 1.6f;
        gear.SetStartKit(0, 0, 1);
        Press("key/h", after: 0.3f);
        Press("mouse/leftButton", after: 2f);
        // Makes sure that the mine was really placed. Otherwise the count of 0 after the burst
        // would prove nothing.
        Assert.Equal(1, gear.PlacedClaymores);
        DestructibleManager.I!.ServerBreak(drum);
        Loop.StepFor(0.2f);
        Assert.Equal(0, gear.PlacedClaymores);

        // The second drum is the control: its place stays free, so it must return, which shows
        // that the intermission did restore drums.
        DestructibleManager.I.ServerBreak(other);
        player.motor!.Teleport(player.Transform.Position - player.Transform.Forward * 6f, PortStreet.Yaw);
        // The sentry takes the place of the burst drum, and the player has stepped back 6 m so
        // that he is not what keeps it away.
        SentryView.Create(1, drum.Transform.Position, 0f, decides: true, grenade: false);
        Loop.StepFor(0.1f);
        WaveDirector.PhaseChanged.Raise(WavePhase.Intermission);
        Assert.Equal((true, false), (drum.isBroken, other.isBroken));
        Assert.Empty(Errors);
    }

    [Fact]
    public void No_drum_comes_back_over_a_mine_or_into_a_wreck()
    {
        GameSession.SquadInstead = [];
        PortStreet.Enter();
        var (player, drums) = (PlayerCombat.Local!, Items(DestructibleKind.ExplosiveBarrel));
        // Four different drums, so the map must have at least four: one for the player's mine, one
        // for an enemy mine, one for a wreck and one left alone as control.
        var (below, trapped, inside, free) = (drums[0], drums[^3], drums[^1], drums[^2]);
        foreach (var drum in (ReadOnlySpan<Destructible>)[below, trapped, inside, free]) DestructibleManager.I!.ServerBreak(drum);
        // Moved after it has burst, so the player sets his mine on the empty place where the drum
        // would return.
        below.Transform.Position = player.Transform.Position + player.Transform.Forward * 1.6f;
        player.Object.Get<PlayerEquipment>()!.SetStartKit(0, 0, 1);
        Press("key/h", after: 0.3f);
        Press("mouse/leftButton", after: 2f);
        player.motor!.Teleport(player.Transform.Position - player.Transform.Forward * 6f, PortStreet.Yaw);
        KiteWreck.Leave(AircraftArt.Gunship, inside.Transform.Position, 0f, solid: false);
        Loop.StepFor(0.1f);
        EnemyMine.Plant(null, trapped.Transform.Position, 0f);
        WaveDirector.PhaseChanged.Raise(WavePhase.Intermission);
        // The first three stay away, each for its own obstacle. The last one comes back and shows
        // that the event reached the drums at all.
        Assert.Equal((true, true, true, false), (below.isBroken, trapped.isBroken, inside.isBroken, free.isBroken));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_dead_go_from_the_top_of_a_drum_that_bursts_and_from_where_one_comes_back()
    {
        PortStreet.Enter();
        var drum = Items(DestructibleKind.ExplosiveBarrel)[^1];
        // One body lies half a metre above the centre of the drum, the other 1.2 m to the side,
        // where neither the burst nor the return may remove it.
        var (onTop, beside) = (Lay(drum.Center + Vector3.UnitY * 0.5f), Lay(drum.Center + Vector3.UnitX * 1.2f));
        DestructibleManager.I!.ServerBreak(drum);
        // Nothing is stepped in between, so ServerBreak itself must retire the body on top.
        Assert.Equal((true, false), (onTop.Retiring, beside.Retiring));
        var inPlace = Lay(drum.Transform.Position);
        Loop.StepFor(0.1f);
        // A body may lie where the drum was for as long as the drum is away. It is the return that
        // clears it, and it does not hold the drum back as a mine or a sentry does.
        Assert.False(inPlace.Retiring);
        WaveDirector.PhaseChanged.Raise(WavePhase.Intermission);
        Assert.False(drum.isBroken);
        Assert.Equal((true, false), (inPlace.Retiring, beside.Retiring));
        Assert.Empty(Errors);

        static Ragdoll Lay(Vector3 place)
        {
            var body = new SceneObject("Corpse");
            body.Transform.Position = place;
            // A bare object without a skeleton is enough here, since the test only asks whether
            // the body is retiring.
            return Ragdoll.AdoptStatic(body.Transform, null, 0.6f)!;
        }
    }

    /// <summary>He himself lies beside it, and stays.</summary>
    [Fact]
    public void No_drum_comes_back_into_the_gun_of_a_fallen_soldier()
    {
        PortStreet.Enter();
        var drum = Items(DestructibleKind.ExplosiveBarrel)[^1];
        var ((near, nearGun), (_, farGun)) = (Fall(2f), Fall(4f));
        DestructibleManager.I!.ServerBreak(drum);
        // Only the gun is put into the drum's place. Its owner stays 2 m away, so the test tells
        // whether the two are treated apart; the pair at 4 m is the control.
        nearGun.Transform.Position = drum.Transform.Position;
        WaveDirector.PhaseChanged.Raise(WavePhase.Intermission);
        Loop.StepFor(0.1f);
        Assert.False(drum.isBroken);
        Assert.Equal((false, true), (nearGun.Exists(), farGun.Exists()));
        Assert.False(near.Retiring);
        Assert.Empty(Errors);

        (Ragdoll Body, SceneObject Gun) Fall(float beside)
        {
            var body = Templates.Find("Body_Soldier_01")!.Spawn(drum.Transform.Position + Vector3.UnitX * beside);
            var fallen = Ragdoll.Create(body.Get<Skeleton>()!, new Ragdoll.Setup(body.Transform))!;
            var gun = new SceneObject("Gun");
            gun.Transform.Position = body.Transform.Position;
            // The gun becomes a prop of the body before the body is frozen, so both belong
            // together when the drum returns.
            fallen.AddProp(gun.Transform, Bounds.Around(Vector3.Zero, new Vector3(0.1f, 0.2f, 0.9f)), 3f);
            fallen.Freeze();
            return (fallen, gun);
        }
    }

    [Fact]
    public void A_knife_strikes_a_drum_from_everywhere_within_its_reach_and_rings_on_it()
    {
        PortStreet.Enter();
        var (player, drum) = (PlayerCombat.Local!, Items(DestructibleKind.ExplosiveBarrel)[0]);
        var ahead = player.Transform.Forward;
        // At 4 m the player himself is out of the way. The strikes below are given their own
        // starting points and do not depend on where he stands.
        drum.Transform.Position = player.Transform.Position + ahead * 4f;
        Loop.StepFor(0.1f);
        // Strikes from 1 m to about 2.1 m from the centre in steps of 10 cm. Each must count
        // exactly one hit, so neither a gap in the reach nor a double count gets through.
        for (var away = 1f; away < 2.2f; away += 0.1f) Assert.Equal(1, player.ServerMelee(drum.Center - ahead * away, ahead).hits);
        Assert.True(drum.burning);
        // Read without another step, while the sounds of the strikes are still playing. A source
        // without a clip counts as an empty name.
        var heard = Scenes.FindAll<SoundSource>().FindAll(static source => source.Playing).ConvertAll(static source => source.Clip?.Name ?? "");
        Assert.Contains(heard, static name => name.StartsWith("Impacts/armor__hit"));
        Assert.DoesNotContain(heard, static name => name.StartsWith("Impacts/impact__flesh"));
    }

    [Fact]
    public void A_rocket_that_strikes_somebody_far_away_lights_no_drum_beside_who_fired_it()
    {
        PortStreet.Enter();
        var (player, drum) = (PlayerCombat.Local!, Items(DestructibleKind.ExplosiveBarrel)[0]);
        var (here, ahead) = (player.Transform.Position, player.Transform.Forward);
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, here + ahead * 15f);
        soldier.Enabled = false;
        // The drum is 1.5 m behind the shooter and 16.5 m from the soldier, so only something that
        // happens at the launcher could light it.
        drum.Transform.Position = here - ahead * 1.5f;
        player.Object.Get<PlayerEquipment>()!.OwnerTakeRocketLauncher();
        player.motor!.SetLook(PortStreet.Yaw, 1.5f);
        Loop.StepFor(1f);
        Press("mouse/leftButton", after: 0.6f);
        // The dead soldier proves that the rocket was fired and struck. Without it an untouched
        // drum would mean nothing.
        Assert.True(soldier.IsDead);
        Assert.False(drum.burning || drum.isBroken);
        Assert.Empty(Errors);
    }

    /// <summary>One that has locked on bursts before it strikes.</summary>
    [Fact]
    public void A_rocket_that_bursts_a_few_steps_ahead_lights_no_drum_behind_who_fired_it()
    {
        GameSession.SquadInstead = [];
        PortStreet.Enter();
        var (player, drum) = (PlayerCombat.Local!, Items(DestructibleKind.ExplosiveBarrel)[0]);
        var (here, ahead) = (player.Transform.Position, player.Transform.Forward);
        // The burst comes within a few metres of the player, who must outlive it.
        player.health!.Invulnerable.Hold(player);
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, here + ahead * 6f);
        soldier.Enabled = false;
        // That puts the drum 8 m from the soldier but only 2 m from the shooter.
        drum.Transform.Position = here - ahead * 2f;
        var gun = Array.Find(GameAssets.I!.mapRewardWeapons, static one => one.Name == "MG_LockOn_Stillcrane")!;
        var from = here + Vector3.UnitY * 1.6f;
        // Launched directly with the soldier as target, so the test need not wait for a lock.
        player.Object.Get<PlayerEquipment>()!.OwnerLaunchReward(gun, from, (soldier.Combatant!.ChestPoint - from).Direction(), from, explosive: false, soldier.Combatant);
        Loop.StepFor(0.5f);
        Assert.True(soldier.IsDead);
        Assert.False(drum.burning || drum.isBroken);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_boss_whose_own_fire_burns_him_lights_no_drum_behind_him()
    {
        GameSession.SquadInstead = [];
        PortStreet.Enter();
        var (player, drum) = (PlayerCombat.Local!, Items(DestructibleKind.ExplosiveBarrel)[0]);
        player.health!.Invulnerable.Hold(player);
        var boss = EnemyPool.Spawn(EnemyRole.FlameJuggernaut, player.Transform.Position + player.Transform.Forward * 15f, PortStreet.Yaw + 180f);
        // With 20,000 health the boss outlives his own fire, and the loss can be read as a
        // fraction.
        boss.Health!.ResetFull(20_000f);
        // He must not walk, because the drum is placed once, 2 m behind where he stands now. He
        // was spawned facing the player, so the player's forward points to his back.
        boss.Object.Get<NavigationAgent>()!.Enabled = false;
        drum.Transform.Position = boss.Transform.Position + player.Transform.Forward * 2f;
        // He lifts a bottle, and drops it when he is hit.
        Assert.True(TrickYard.Until(() => boss.BossMove!.Phase == 3, 15f));
        // The hit has to come in phase 3, which the wait above allows up to 15 s to arrive.
        boss.Health.ApplyDamage(new DamageInfo { amount = 60f, attackerTeam = Team.Players, attacker = player.Object, origin = player.Transform.Position, point = boss.EyePoint });
        Loop.StepFor(4f);
        // Between 800 and 2,000 health is gone. The shot's 60 would be 0.3 %, so the rest is his
        // own fire, and it did burn.
        Assert.InRange(boss.Health.Fraction, 0.9f, 0.96f);
        Assert.False(drum.burning || drum.isBroken);
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_stands_overhead_is_known_everywhere()
    {
        Scenes.LoadNow("Zirodidez");
        Assert.True(CareDropPoints.TryGet("Zirodidez", out var open));
        Assert.All(open, place => Assert.False(SkyCheck.Covered(place, 3f), $"{place} lies under something"));
        var roof = new SceneObject("Roof");
        // The roof hangs 6 m above the first drop point and reaches 2 m to each side of it. The
        // point 2.6 m away is therefore open again.
        roof.Transform.Position = open[0] + Vector3.UnitY * 6f;
        roof.Add<BoxCollider>(box => box.Size = new Vector3(4f, 0.2f, 4f));
        var crates = new SceneObject("Crates") { Transform = { Position = open[1] + Vector3.UnitY * 0.8f } };
        crates.Add<BoxCollider>(static box => box.Size = new Vector3(1.7f, 1.6f, 1.7f));
        crates.Add<Destructible>();
        // The checks above ran before the roof and the crates were there. The reset keeps their
        // results from answering for the changed scene.
        SkyCheck.ResetStatics();
        Assert.True(SkyCheck.Covered(open[0], 3f));
        Assert.False(SkyCheck.Covered(open[0] + Vector3.UnitX * 2.6f, 3f));
        // Blown up, they hide nobody from the sky.
        Assert.False(SkyCheck.Covered(open[1], 3f));
    }

    private static (Destructible, Destructible) NearestPair(Destructible[] drums)
    {
        // Starts from the first two, so at least two drums are needed. Only a strictly shorter
        // distance replaces the best pair, hence among equals the first one found stays.
        var best = (drums[0], drums[1]);
        foreach (var one in drums)
            foreach (var other in drums)
                if (one != other && Vector3.Distance(one.Center, other.Center) < Vector3.Distance(best.Item1.Center, best.Item2.Center)) best = (one, other);
        return best;
    }
}
