/*
 * Sets shells, gas, smoke, mines and charges in the way of companions and measures where they go,
 * whether they are hurt and whether they still reach their leader. The squad is chosen before the
 * map loads, since it is made with the match; then the waves are stilled or a quiet yard entered,
 * everybody put in place, the danger begun and time stepped. Where full health and zero Warps are
 * checked at the end, nobody can pass by walking through the harm or by being set down beyond it.
 */
namespace Quellor.Game.Tests;

/// <summary>Companions keep out of whatever is about to hurt people on the ground, also when their leader stands in it.</summary>
public sealed class CompanionDangerTests : GameTest
{
    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    /// <summary>
    /// Begin starts the danger at a place, Radius must be left by HurtsAfter seconds, and nobody
    /// may come back before Lasts. Gas, for instance, is watched from 1.5 s to 5.75 s in 18 looks.
    /// </summary>
    private static readonly Dictionary<string, (Action<EnemyAI, Vector3> Begin, float Radius, float HurtsAfter, float Lasts)> Dangers = new()
    {
        ["barrage"] = (static (caller, at) => MortarBarrage.Call(caller, at, 5), MortarBarrage.Radius, MortarRules.ShellTime(0), MortarRules.ShellTime(4)),
        ["gas"] = (static (_, at) => GasCloud.Open(at, 4f, 6f, 0.8f, hurtsEnemies: false), 4f, 1.5f, 6f),
        ["grenade"] = (static (thrower, at) => thrower.LaunchGrenade(EnemyGrenadeKind.Frag, at + Vector3.UnitY * 0.3f, Vector3.Zero, EnemyGrenade.FragFuse), EnemyGrenade.FragRadius, 2.5f, EnemyGrenade.FragFuse),
        ["drum"] = (static (_, at) => LightDrum(at), 4f, 1.75f, DestructibleTuning.BarrelFuse),
        ["salvo"] = (static (owner, at) => RocketSalvo.Fire(owner, [at], 1f), AirUnitRules.BlastRadius, 1.2f, AirUnitRules.ImpactAt(0)),
    };

    /// <summary>
    /// Moves a barrel that the map already has and deals it just its own health in damage, which
    /// lights the fuse. It needs a map with such a barrel.
    /// </summary>
    private static void LightDrum(Vector3 at)
    {
        var drum = Array.Find(DestructibleManager.I!.items, static item => item.kind == DestructibleKind.ExplosiveBarrel)!;
        drum.Transform.Position = at;
        drum.health!.ApplyDamage(new DamageInfo { amount = DestructibleTuning.BarrelHp, attackerTeam = Team.Enemies });
    }

    [Theory]
    [InlineData("barrage")]
    [InlineData("gas")]
    [InlineData("grenade")]
    [InlineData("drum")]
    [InlineData("salvo")]
    public void They_run_out_and_stay_out_until_it_is_over(string what)
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Grenadier];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(Yard, 90f);
        // The leader stays where he is and must survive it, so that the companions have a reason
        // to come back.
        player.health!.Invulnerable.Hold(player);
        // Four seconds for both companions to gather round him; the danger is then laid between
        // them.
        Loop.StepFor(4f);
        // Somebody far away, who only lends his name.
        Navigation.Sample(Yard + new Vector3(30f, 0f, 0f), 8f, out var far);
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, far, 90f);
        // He is needed as the owner of shells, grenades and rockets. Switched off and hidden, he
        // neither fights nor draws the companions' fire.
        enemy.Enabled = false;
        enemy.Combatant!.Hidden.Hold(enemy);

        var (begin, radius, hurts, lasts) = Dangers[what];
        // Halfway between the two, so that they both have to run and in different directions.
        var at = (CompanionAI.All[0].Transform.Position + CompanionAI.All[1].Transform.Position) / 2f;
        begin(enemy, at);
        Loop.StepFor(hurts);
        for (var time = hurts; time < lasts; time += 0.25f)
        {
            // Measured flat, as the height of the ground makes nobody safer. The text gives the
            // moment and the distance of whoever failed.
            foreach (var one in CompanionAI.All) Assert.True((one.Transform.Position - at).Flat().Length() > radius, $"{one.Def.displayName} after {time} s at {(one.Transform.Position - at).Flat().Length():0.0} m");
            Loop.StepFor(0.25f);
        }

        Loop.StepFor(6f);
        // Six seconds later they must be back with him, though not on top of him: at least one
        // metre away and at most one more than they may follow behind.
        Assert.All(CompanionAI.All, one => Assert.InRange(Vector3.Distance(one.Transform.Position, player.Transform.Position), 1f, one.Def.followMax + 1f));
        Assert.Equal(0, CompanionAI.All.Sum(one => one.Warps));
        Assert.Empty(Errors);
    }

    /// <summary>Each step out of the one leads into the other.</summary>
    [Fact]
    public void Who_stands_in_two_dangers_runs_out_of_both()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var (wren, post) = (CompanionAI.All[0], new Vector3(0f, 0f, -20f));
        Assert.True(wren.Walk.PutAt(post));
        // The order to hold keeps him from strolling off to his leader, so whatever moves him is
        // the gas.
        CompanionCommandBus.Raise(PlayerCombat.Local!, CompanionCommand.Hold, default, null);
        // The clouds reach along x from -8.5 to 1.5 and from -1.9 to 8.9 around his post, so
        // either way he stays in one of them for long. Straight along z he is out of both after
        // about 4.1 m.
        GasCloud.Open(post - 3.5f * Vector3.UnitX, 5f, 6f, 2f, hurtsEnemies: false);
        GasCloud.Open(post + 3.5f * Vector3.UnitX, 5.4f, 6f, 2f, hurtsEnemies: false);
        Loop.StepFor(2.5f);
        Assert.Null(DangerZone.At(wren.Transform.Position));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_runs_out_of_danger_does_not_stop_in_it_for_an_order()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var (player, wren, post) = (PlayerCombat.Local!, CompanionAI.All[0], new Vector3(0f, 0f, -20f));
        Assert.True(wren.Walk.PutAt(post));
        CompanionCommandBus.Raise(player, CompanionCommand.Hold, default, null);
        GasCloud.Open(post, 4f, 6f, 2f, hurtsEnemies: false);
        // The second order has to come while he is running, so the test waits for his start, half
        // a second at most.
        Assert.True(TrickYard.Until(() => wren.IsUnderway, 0.5f));
        CompanionCommandBus.Raise(player, CompanionCommand.Hold, default, null);
        // A tenth of a second on, the repeated order to hold must not have stopped him inside the
        // cloud.
        Loop.StepFor(0.1f);
        Assert.True(wren.IsUnderway, $"{wren}");
        Assert.Empty(Errors);
    }

    /// <summary>He lies because his leader does, who is out of its reach.</summary>
    [Fact]
    public void Whoever_lies_in_gas_gets_up_and_leaves_it()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        PortStreet.Enter();
        var wren = CompanionAI.All[0];
        Loop.StepFor(4f);
        // Only the leader gets the key; the companion lies down because he copies him, which the
        // check below makes sure of before the gas comes.
        InputDevices.Tap("key/leftCtrl");
        Loop.StepFor(3f);
        Assert.True(wren.Shows(CompanionFlags.Prone), $"{wren}");
        var at = wren.Transform.Position;
        GasCloud.Open(at, 2f, 6f, 0.8f, hurtsEnemies: false);
        Loop.StepFor(2.5f);
        // More than two metres takes him out of the cloud; less than eight shows that he didn't
        // run away altogether.
        Assert.InRange((wren.Transform.Position - at).Flat().Length(), 2f, 8f);
        Assert.Empty(Errors);
    }

    /// <summary>It hurts nobody, and his leader may have gone on through it.</summary>
    [Fact]
    public void Smoke_on_his_way_holds_nobody_up()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var (wren, post, between) = (CompanionAI.All[0], new Vector3(20f, 0f, 0f), new Vector3(20f, 0f, 10f));
        Assert.True(wren.Walk.PutAt(post));
        // Given while he stands on the post, as that is the place he will hold. Only then is he
        // moved to the far side, with the smoke halfway on his way back.
        CompanionCommandBus.Raise(PlayerCombat.Local!, CompanionCommand.Hold, default, null);
        Assert.True(wren.Walk.PutAt(between + 10f * Vector3.UnitZ));
        SmokeScreen.Open(between);
        Loop.StepFor(6f);
        Assert.InRange(Maths.FlatDistance(wren.Transform.Position, post), 0f, 4.5f);
        // The smoke is still there, so he came back in spite of it and not after it was gone.
        Assert.Equal(1, SmokeScreen.Count);
    }

    [Fact]
    public void Who_is_called_into_smoke_comes()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var (player, wren) = (PlayerCombat.Local!, CompanionAI.All[0]);
        Assert.True(wren.Walk.PutAt(new Vector3(0f, 0f, -20f)));
        SmokeScreen.Open(player.Transform.Position, radius: 8f);
        // With this order he has to end within four metres of a leader whose smoke reaches eight,
        // and so inside it. Without an order he waits outside, as a later test shows.
        CompanionCommandBus.Raise(player, CompanionCommand.Regroup, default, null);
        Loop.StepFor(6f);
        Assert.InRange(Maths.FlatDistance(wren.Transform.Position, player.Transform.Position), 0f, 4f);
    }

    /// <summary>It is laid before whoever is stormed, where his shield has its place.</summary>
    [Fact]
    public void Whoever_holds_a_shield_in_smoke_does_not_run_to_and_fro()
    {
        GameSession.SquadInstead = [CompanionKind.Shield];
        TrickYard.Enter();
        var (player, rook) = (PlayerCombat.Local!, CompanionAI.All[0]);
        // Its middle is four metres ahead and it reaches six, so the leader himself and the place
        // before him are both in it.
        SmokeScreen.Open(player.Transform.Position + 4f * Vector3.UnitZ, radius: 6f);
        Loop.StepFor(5f);
        // He had five seconds to find a place. In the next four he may walk a metre in all, which
        // leaves no room for going back and forth.
        Assert.InRange(WalkedBy(rook), 0f, 1f);
        Assert.InRange(Look.Angle(player.Transform.Forward, (rook.Transform.Position - player.Transform.Position).Flat()), 0f, 100f);
    }

    /// <summary>
    /// Nobody calls him here, so he must come to rest outside instead of going in or pacing along
    /// the edge.
    /// </summary>
    [Fact]
    public void Whose_leader_stands_in_smoke_waits_before_it()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        SmokeScreen.Open(PlayerCombat.Local!.Transform.Position, radius: 9f);
        Loop.StepFor(5f);
        Assert.InRange(WalkedBy(CompanionAI.All[0]), 0f, 1f);
    }

    /// <summary>Metres in four seconds.</summary>
    private static float WalkedBy(CompanionAI companion)
    {
        // Adds up forty short stretches, as a companion who goes to and fro ends near where he
        // began and a single distance would show nothing.
        var (walked, last) = (0f, companion.Transform.Position);
        for (var i = 0; i < 40; i++)
        {
            Loop.StepFor(0.1f);
            walked += Vector3.Distance(last, companion.Transform.Position);
            last = companion.Transform.Position;
        }

        return walked;
    }

    [Fact]
    public void A_mine_on_their_way_is_shot_from_a_safe_distance()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var (player, wren) = (PlayerCombat.Local!, CompanionAI.All[0]);
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(4f);
        var way = new NavigationPath();
        // The same navigation that the companion uses gives the way from his place, so the mine is
        // sure to lie on it.
        Assert.True(Navigation.Sample(Yard + new Vector3(28f, 0f, 0f), 4f, out var far) && Navigation.FindPath(wren.Transform.Position, far, way));
        var first = way.Corners[1] - way.Corners[0];
        // Ten metres along the first straight stretch, or at its end if that is shorter, so it
        // never lies off the way behind a corner.
        EnemyMine.Plant(null, way.Corners[0] + first.Direction() * Math.Min(10f, first.Length()), 0f);
        player.motor.Teleport(far, 90f);
        Loop.StepFor(15f);
        // The mine is gone and, as his health is checked below, it didn't go off under him: it was
        // shot from afar.
        Assert.Empty(PlantedBomb.All);
        Assert.True(Vector3.Distance(wren.Transform.Position, far) < wren.Def.followMax + 1f, $"{wren} at {wren.Transform.Position}");
        Assert.Equal(wren.Health.max, wren.Health.Current);
        Assert.Empty(Errors);
    }

    /// <summary>Nobody else would come: the mine must keep no companion away.</summary>
    [Theory]
    [InlineData(2.8f, CompanionKind.Wren)]
    [InlineData(1.8f, CompanionKind.Wren)]
    [InlineData(-2.8f, CompanionKind.Wren)]
    [InlineData(-2.8f, CompanionKind.Grenadier)]
    public void Whoever_lies_beside_a_mine_is_helped_up(float beyond, CompanionKind helper)
    {
        GameSession.SquadInstead = [helper];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(Yard, 90f);
        Loop.StepFor(4f);
        Assert.True(Navigation.Sample(Yard + new Vector3(12f, 0f, 0f), 4f, out var far));
        player.motor.Teleport(far, 90f);
        // Positive numbers put the mine behind the fallen leader as seen by his helper, negative
        // ones before him, on the way that the helper must take.
        EnemyMine.Plant(null, far + (far - CompanionAI.All[0].Transform.Position).Flat().Direction() * beyond, 0f);
        while (!player.health!.IsDowned) player.health.ApplyDamage(new DamageInfo { amount = player.health.max, attackerTeam = Team.Enemies });
        Loop.StepFor(15f);
        Assert.True(player.health.IsAlive, $"{CompanionAI.All[0]}");
        Assert.Empty(Errors);
    }

    /// <summary>Three around one, each too near for the others to fire; and one around a corner, where nobody sees it.</summary>
    [Theory]
    [InlineData("Stillcrane", "36.53 4.5 -19.28", "20 4.5 -16", "10.26 0 -49.6", "33.24 4.5 -19.8", "34.8 4.5 -17.99", "36.79 4.5 -15.21")]
    [InlineData("Emberloft", "9.3 0 2.4", "2 4 39", "9.9 4 34.1", "10.4 0 -0.5")]
    public void No_mine_holds_a_squad_up_for_long(string map, string mine, string leader, string post, params string[] squad)
    {
        // Takes as many companions as the row has places: three on the first map, only the
        // marksman on the second.
        GameSession.SquadInstead = [.. new[] { CompanionKind.Marksman, CompanionKind.Grenadier, CompanionKind.Engineer }.Take(squad.Length)];
        Scenes.LoadNow(map);
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(At(leader), 0f);
        for (var i = 0; i < squad.Length; i++) Assert.True(CompanionAI.All[i].Walk.PutAt(At(squad[i])));
        EnemyMine.Plant(null, At(mine), 0f);
        // They hold first, so that nobody leaves his given place before the mine is there; a
        // second later the real order sends them past it.
        CompanionCommandBus.Raise(player, CompanionCommand.Hold, default, null);
        Loop.StepFor(1f);
        CompanionCommandBus.Raise(player, CompanionCommand.DefendHere, At(post), null);
        Loop.StepFor(25f, 1f / 30f);
        // Measured from the post that each shows for himself, as they don't all stand on the one
        // point of the order.
        Assert.All(CompanionAI.All, one => Assert.True(Vector3.Distance(one.Transform.Position, one.PostShown) < 12f, $"{one} at {one.Transform.Position}"));
        // Full health and no Warps: they dealt with the mine and walked, and neither ran over it
        // nor were set down behind it.
        Assert.All(CompanionAI.All, static one => Assert.Equal((one.Health.max, 0), (one.Health.Current, one.Warps)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_bleeds_beyond_a_mine_that_nobody_sees_is_helped_up()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Emberloft");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.motor!.Teleport(At("2 4 39"), 0f);
        Assert.True(CompanionAI.All[0].Walk.PutAt(At("10.4 0 -0.5")));
        // The mine lies about three metres from the companion, and the leader far beyond it on the
        // upper floor.
        EnemyMine.Plant(null, At("9.3 0 2.4"), 0f);
        while (!player.health!.IsDowned) player.health.ApplyDamage(new DamageInfo { amount = player.health.max, attackerTeam = Team.Enemies });
        Loop.StepFor(25f, 1f / 30f);
        Assert.True(player.health.IsAlive, $"{CompanionAI.All[0]}");
        Assert.Empty(Errors);
    }

    /// <summary>It waits for whoever comes near, and the man with the remote is far away.</summary>
    [Fact]
    public void Who_bleeds_beyond_a_charge_is_helped_up()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        PortStreet.Enter();
        var (player, ahead) = (PlayerCombat.Local!, Look.Yaw(PortStreet.Yaw).Forward());
        // He starts fourteen metres behind the leader's place and the charge lies at seven,
        // halfway between them.
        Assert.True(CompanionAI.All[0].Walk.PutAt(PortStreet.Place - ahead * 14f));
        var chief = EnemyPool.Spawn(EnemyRole.DemolitionChief, PortStreet.Place + ahead * 60f);
        // The owner of the charge does nothing from here on, so it stays armed and unblown for the
        // whole test.
        chief.Enabled = false;
        var between = PortStreet.Place - ahead * 7f;
        BossC4.Throw(chief, new ChargeArc(between + Vector3.UnitY * 2f, between, Vector3.UnitY, 0.3f, 1f));
        while (!player.health!.IsDowned) player.health.ApplyDamage(new DamageInfo { amount = player.health.max, attackerTeam = Team.Enemies });
        Loop.StepFor(25f, 1f / 30f);
        Assert.True(player.health.IsAlive, $"{CompanionAI.All[0]}");
        Assert.Empty(Errors);
    }

    /// <summary>Whoever is shot at doesn't get round to blowing it.</summary>
    [Fact]
    public void Who_bleeds_beside_a_charge_is_helped_up()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        Assert.True(CompanionAI.All[0].Walk.PutAt(new Vector3(0f, 0f, -14f)));
        var chief = EnemyPool.Spawn(EnemyRole.DemolitionChief, new Vector3(0f, 0f, 40f));
        chief.Enabled = false;
        // Hidden as well, or the companion might turn to fighting him instead of helping.
        chief.Combatant!.Hidden.Hold(chief);
        var beside = player.Transform.Position + 0.5f * Vector3.UnitX;
        BossC4.Throw(chief, new ChargeArc(beside + Vector3.UnitY * 2f, beside, Vector3.UnitY, 0.3f, 1f));
        // The loop below goes on until the leader is down and would never end while he can't be
        // hurt.
        player.health!.Invulnerable.Release(player);
        while (!player.health.IsDowned) player.health.ApplyDamage(new DamageInfo { amount = player.health.max, attackerTeam = Team.Enemies });
        Loop.StepFor(25f, 1f / 30f);
        Assert.True(player.health.IsAlive, $"{CompanionAI.All[0]}");
        Assert.Empty(Errors);
    }

    /// <summary>Gas lies beyond a doorway, on the way to their leader.</summary>
    [Theory]
    [InlineData("Zirodidez", "-7 0 -5.05", "-13.4 0 0.6", 6f, "-11.64 0 -8.97", 5f)]
    [InlineData("Zirodidez", "-7.2 0 -5.35", "-13.2 0 6.5", 71f, "-11.3 0 0.56", 5f)]
    [InlineData("Emberloft", "-8.93 4 20.89", "4.07 4 21.2", 0f, "-0.73 4 20.89", 3.4f)]
    public void Nobody_waits_in_a_doorway_until_gas_is_gone(string map, string from, string leader, float yaw, string gas, float radius)
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow(map);
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var (player, wren) = (PlayerCombat.Local!, CompanionAI.All[0]);
        // Gas may reach him too, and the companion should have a leader to come to and not one to
        // help up.
        player.health!.Invulnerable.Hold(player);
        player.motor!.Teleport(At(leader), yaw);
        Assert.True(wren.Walk.PutAt(At(from)));
        GasCloud.Open(At(gas), radius, 8f, 0.8f, hurtsEnemies: false);
        // Time to back out of the doorway and find a place to wait.
        Loop.StepFor(4.5f);
        var (walked, last) = (0f, wren.Transform.Position);
        // Three seconds of looks, which end 7.5 s after the cloud was opened for 8: he is judged
        // only while the gas still bars the way.
        for (var i = 0; i < 30; i++)
        {
            Loop.StepFor(0.1f);
            walked += Vector3.Distance(last, wren.Transform.Position);
            last = wren.Transform.Position;
            Assert.False(CompanionAI.IsDoorway(last), $"{last}");
        }

        Assert.InRange(walked, 0f, 1f);
        // The gas ends during this time, so now he must come through and with full health, which
        // shows that he was waiting and not stuck.
        Loop.StepFor(8f);
        Assert.True(Vector3.Distance(wren.Transform.Position, player.Transform.Position) < wren.Def.followMax + 1f, $"{wren}");
        Assert.Equal(wren.Health.max, wren.Health.Current);
        Assert.Empty(Errors);
    }

    /// <summary>His leader lies in gas, and he can't go to him before it is gone.</summary>
    [Fact]
    public void Nobody_waits_in_a_doorway_to_help_somebody_up()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var (player, wren, doorway) = (PlayerCombat.Local!, CompanionAI.All[0], At("3.6 0 -6.4"));
        player.motor!.Teleport(At("-1.8 0 -2.2"), 0f);
        GasCloud.Open(player.Transform.Position, 4f, 9f, 0.8f, hurtsEnemies: false);
        // Makes sure that he begins in a doorway; otherwise the test would pass without his having
        // to leave one.
        Assert.True(wren.Walk.PutAt(doorway) && CompanionAI.IsDoorway(doorway));
        while (!player.health!.IsDowned) player.health.ApplyDamage(new DamageInfo { amount = player.health.max, attackerTeam = Team.Enemies });
        Loop.StepFor(4f);
        // Four seconds in he must still mean to help, but from another place: giving up the goal
        // would leave the doorway free as well.
        Assert.Equal((CompanionGoal.Revive, false), (wren.Goal, CompanionAI.IsDoorway(wren.Transform.Position)));
        // Eighteen seconds in all against nine of gas leave him about nine to go in and help.
        Loop.StepFor(14f);
        Assert.True(player.health.IsAlive, $"{wren}");
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Reads x, y and z from text, as theory rows can only hold constants and not vectors. Single
    /// spaces must part them: a double one gives an empty part, which float.Parse refuses.
    /// </summary>
    private static Vector3 At(string place)
    {
        var part = Array.ConvertAll(place.Split(' '), float.Parse);
        return new Vector3(part[0], part[1], part[2]);
    }
}
