/*
 * Runs the game's own loop in simulated time to check when mines and charges are laid, what
 * triggers them and what remains afterwards. Most tests enter the trick yard, bring in a sapper or
 * plant directly, step the loop, then read the shared list PlantedBomb.All. That list and the
 * local player are common state, so the order of planting, teleporting and stepping decides each
 * result. The placement test loads a real map instead, and the last test compares the host's world
 * with that of a connected peer.
 */
namespace Quellor.Game.Tests;

/// <summary>Mines and charges: who lays them, what sets them off, and what is left of them.</summary>
public sealed class MineTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Read anew at each use, so after a teleport it gives the new position. Tests that need a
    /// fixed point copy it first.
    /// </summary>
    private static Vector3 Feet => Player.Transform.Position;

    /// <summary>Armed, and nobody near.</summary>
    private static EnemyMine Mine(float east, float north = 12f)
    {
        // The sapper is needed only to plant. Despawning him leaves the mine in place, and the 1.1
        // s that follow let it arm. New bombs join the end of the list, so the last entry is this
        // one. Each call therefore also moves the whole world on by 1.1 s.
        EnemyMine.Plant(TrickYard.Meet(EnemyRole.Sapper, 40f), new Vector3(east, 0f, north), 0f);
        EnemyPool.DespawnAll();
        Loop.StepFor(1.1f);
        return (EnemyMine)PlantedBomb.All[^1];
    }

    [Fact]
    public void A_sapper_kneels_on_the_way_to_the_player_and_leaves_two_mines_at_most()
    {
        TrickYard.Enter();
        var sapper = TrickYard.Meet(EnemyRole.Sapper, 25f, walks: true);
        Assert.True(TrickYard.Until(() => sapper.SpecialWindingUp, 20f));
        var knelt = Clock.Time;
        Assert.True(TrickYard.Until(() => PlantedBomb.All.Count == 1, 5f));
        // Laying takes about two seconds from the moment he kneels. The upper bound leaves room
        // for whole frames.
        Assert.InRange(Clock.Time - knelt, 1.9f, 2.2f);
        Assert.True(Vector3.Distance(PlantedBomb.All[0].Transform.Position, Feet) > 5f, "not at the player's feet");
        Assert.True(TrickYard.Until(() => PlantedBomb.All.Count == 2, 40f));
        // Until gives false when the time runs out, so this passes only if no third mine appears
        // in 30 s.
        Assert.False(TrickYard.Until(() => PlantedBomb.All.Count > 2, 30f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_sapper_puts_his_gun_away_and_takes_it_again_without_a_jerk()
    {
        TrickYard.Enter();
        var sapper = TrickYard.Meet(EnemyRole.Sapper, 25f, walks: true);
        var bones = sapper.Object.GetInChildren<Skeleton>()!;
        Assert.True(TrickYard.Until(() => sapper.SpecialWindingUp, 20f));
        var (left, right) = (bones.Bone(HumanBone.LeftHand)!, bones.Bone(HumanBone.RightHand)!);
        // Starts at the moment he kneels and runs for 3 s, which covers the roughly two seconds of
        // laying and the return of the gun. At 60 frames a second, 0.25 m per frame is a hand
        // speed of 15 m/s.
        for (var time = 0f; time < 3f; time += 1f / 60f)
        {
            var (leftAt, rightAt) = (left.Position, right.Position);
            Loop.Step(1f / 60f);
            var jump = Math.Max(Vector3.Distance(leftAt, left.Position), Vector3.Distance(rightAt, right.Position));
            Assert.True(jump < 0.25f, $"a hand jumps {jump:0.00} m after {time:0.00} s");
        }
    }

    [Fact]
    public void Mines_are_meant_for_places_where_people_pass_and_nobody_is()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        var way = new NavigationPath();
        var from = Scenes.FindAll<SpawnRegion>()[0].points[0].Position;
        // The spawn point is moved onto the navigation mesh first, since the paths below start
        // from it.
        Assert.True(Navigation.Sample(from, 3f, out from));
        var places = new List<Vector3>();
        // Pick may find nothing, so up to three of the six tries may fail.
        for (var i = 0; i < 6; i++)
            if (MineSpots.Pick(from, Feet) is { } place) places.Add(place);
        Assert.InRange(places.Count, 3, 6);
        foreach (var place in places)
        {
            Assert.True(Vector3.Distance(place, Feet) > 7.9f);
            Assert.False(MineSpots.OnSlope(place) || MineSpots.SpawnSide(place));
            Assert.True(Navigation.FindPath(from, place, way) && way.Status == PathStatus.Complete);
            // The equality lets a place pass when it is compared with itself.
            Assert.All(places, other => Assert.True(other == place || Vector3.Distance(other, place) > 4.9f, "each goes somewhere else"));
        }

        Assert.Contains(places, place => MineSpots.Door(place) < 3.3f);
    }

    /// <summary>The best place on this way is right there.</summary>
    [Fact]
    public void No_mine_waits_where_the_dead_come_back()
    {
        TrickYard.Enter();
        var start = GameSession.I!.playerSpawns[0].Position;
        // Puts the respawn point in the middle of the way: the route begins 15 m to one side of it
        // and ends at the player, 12 m to the other.
        Player.motor!.Teleport(start - Vector3.UnitZ * 12f, 0f);
        Loop.StepFor(0.1f);
        var place = MineSpots.OnRoute(start + Vector3.UnitZ * 15f, Feet)!.Value;
        Assert.True(Maths.FlatDistance(place, start) > 2.9f, $"{place}");
    }

    [Fact]
    public void A_sapper_who_is_sent_after_somebody_lays_no_mines_on_the_way()
    {
        TrickYard.Enter();
        var sapper = TrickYard.Meet(EnemyRole.Sapper, 25f, walks: true);
        sapper.ServerStallHunt(Player.Object.Get<Combatant>());
        // The same 20 s in which an undisturbed sapper is expected to kneel in the tests above.
        Assert.False(TrickYard.Until(static () => PlantedBomb.All.Count > 0, 20f));
    }

    [Fact]
    public void A_sapper_who_is_put_down_near_somebody_comes_for_him_first()
    {
        TrickYard.Enter();
        var sapper = TrickYard.Meet(EnemyRole.Sapper, 25f, walks: true);
        Assert.True(TrickYard.Until(() => sapper.SpecialWindingUp, 20f));
        // Moved only once he is kneeling, so this also shows that the laying already begun is
        // dropped. The new spot is about 21 m from the player.
        Assert.True(sapper.ServerPutAt(Feet + new Vector3(15f, 0f, 15f)));
        Assert.False(TrickYard.Until(() => sapper.SpecialWindingUp || PlantedBomb.All.Count > 0, 10f));
    }

    [Fact]
    public void A_heavy_hit_makes_a_sapper_give_up_and_take_his_gun()
    {
        TrickYard.Enter();
        var sapper = TrickYard.Meet(EnemyRole.Sapper, 25f, walks: true);
        Assert.True(TrickYard.Until(() => sapper.SpecialWindingUp, 20f));
        var gun = sapper.Transform.FindDeep("Torso")!.Find("Gun")!.Children[0].Object;
        Loop.StepFor(0.5f);
        Assert.False(gun.ActiveSelf);
        // A quarter of his full health in one hit is enough to break off the laying, and it takes
        // effect at once, before the next step.
        sapper.Health!.ApplyDamage(new DamageInfo { amount = sapper.Health.max * 0.25f, attackerTeam = Team.Players, kind = DamageKind.Bullet });
        Assert.False(sapper.SpecialWindingUp);
        // However long a frame takes.
        Loop.Step(0.3f);
        Assert.True(gun.ActiveSelf);
        Assert.False(TrickYard.Until(() => PlantedBomb.All.Count > 0, 4f));
    }

    [Fact]
    public void Whoever_steps_into_the_ring_is_hurt_and_whoever_shoots_the_mine_is_not()
    {
        TrickYard.Enter();
        // While the player's own hold on invulnerability stands, no mine could hurt him and the
        // check on armor and health would fail.
        Player.health!.Invulnerable.Release(Player);
        var mine = Mine(0f);
        // The ring ends somewhere between 1.3 and 1.7 m: at the larger distance the fuse stays
        // unlit, at the smaller one the mine is gone within half a second.
        Player.motor!.Teleport(mine.Transform.Position + Vector3.UnitX * 1.7f, 0f);
        Loop.StepFor(0.5f);
        Assert.False(mine.Fusing);
        Player.motor.Teleport(mine.Transform.Position + Vector3.UnitX * 1.3f, 0f);
        Loop.StepFor(0.5f);
        Assert.Empty(PlantedBomb.All);
        Assert.True(Player.health.Armor < 100f || Player.health.Current < 100f);

        Player.motor.Teleport(default, 0f);
        Player.health.Heal(100f);
        // Armor is read after the first blast and is not refilled by the healing, so it is the
        // value to compare with after the shot.
        var (armor, other) = (Player.health.Armor, Mine(0f));
        var eye = Player.Object.Get<Combatant>()!.EyePoint;
        var shot = Ballistics.FireShot(new Gunshot(Player.Current!.data, ShotAim.Along(eye, (other.AimPoint - eye).Direction()), ShotMake.Plain, Player.Object, Team.Players, 1));
        // A mine counts as a hit but not as a kill.
        Assert.Equal((1, 0), (shot.hits, shot.kills));
        Loop.StepFor(0.1f);
        Assert.Empty(PlantedBomb.All);
        Assert.Equal((100f, armor), (Player.health.Current, Player.health.Armor));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("Wall", false)]
    [InlineData("DX_Glass roof", true)]
    public void A_gun_that_fires_by_itself_means_the_mine_that_a_bullet_would_reach(string between, bool reached)
    {
        TrickYard.Enter();
        var way = Mine(0f).AimPoint - Player.rig!.AimOrigin;
        // Shows that the mine is found with nothing in between, so a zero after the box is added
        // can only come from the box.
        Assert.NotEqual(0, Aimed());
        new SceneObject(between) { Layer = reached ? GameLayers.Destructible : Layers.Default }.Add<BoxCollider>(static box => (box.Center, box.Size) = (Vector3.UnitZ * 4f, new Vector3(8f, 8f, 0.1f)));
        Assert.Equal(reached, Aimed() != 0);

        int Aimed() => AimAssist.CrosshairMine(Player.rig!.AimOrigin, way.Direction(), 40f).Id;
    }

    [Fact]
    public void A_players_blast_runs_from_mine_to_mine_and_a_step_does_not()
    {
        TrickYard.Enter();
        // The gaps are 2.8, 2.8 and 6.4 m. The blast starts 2 m before the first mine, the chain
        // carries it over the short gaps, and the mine at 12 m is left.
        EnemyMine[] row = [Mine(0f), Mine(2.8f), Mine(5.6f), Mine(12f)];
        Explosions.ServerDamage(row[0].Transform.Position - Vector3.UnitX * 2f, 3f, 1f, Player.Object, Team.Players);
        Loop.StepFor(0.8f);
        Assert.Same(row[3], Assert.Single(PlantedBomb.All));

        // Only 2.6 m from the mine at 12, closer than the gaps the blast has just crossed. The
        // player's step sets off that one, and this one must stay.
        Mine(9.4f);
        Player.motor!.Teleport(row[3].Transform.Position + Vector3.UnitX, 0f);
        Loop.StepFor(1f);
        Assert.Single(PlantedBomb.All);
    }

    [Fact]
    public void Of_thirteen_mines_the_oldest_goes()
    {
        TrickYard.Enter();
        var first = Mine(-30f);
        // With the first mine this makes exactly Most, so nothing fades yet. The one planted after
        // the loop is one too many. No time passes in between, so the oldest is marked at once and
        // leaves the list during the 2 s below.
        for (var i = 1; i < EnemyMine.Most; i++) EnemyMine.Plant(TrickYard.Meet(EnemyRole.Sapper, 40f), new Vector3(i * 4f - 30f, 0f, 12f), 0f);
        Assert.False(first.Fading);
        EnemyMine.Plant(TrickYard.Meet(EnemyRole.Sapper, 40f), new Vector3(0f, 0f, 20f), 0f);
        Assert.True(first.Fading);
        EnemyPool.DespawnAll();
        Loop.StepFor(2f);
        Assert.Equal(EnemyMine.Most, PlantedBomb.All.Count);
    }

    [Fact]
    public void Charges_die_with_their_sapper()
    {
        TrickYard.Enter();
        var sapper = TrickYard.Meet(EnemyRole.Sapper, 30f);
        SapperCharge.Plant(sapper, new Vector3(0f, 0f, 10f), 0f, 1f);
        SapperCharge.Plant(sapper, new Vector3(6f, 0f, 10f), 0f, 1f);
        Loop.StepFor(1.6f);
        // 2 m from the first charge and about 6.3 m from the second, so only the first lights its
        // fuse.
        Player.motor!.Teleport(new Vector3(0f, 0f, 8f), 0f);
        Loop.StepFor(0.3f);
        Assert.Equal([true, false], PlantedBomb.All.Select(charge => charge.Fusing));
        Loop.StepFor(0.6f);
        Assert.Single(PlantedBomb.All);
        // Unlike mines, which outlast their sapper, the remaining charge must go with him. The
        // player then stands 1 m from where it lay.
        sapper.Health!.Kill(default);
        Player.motor.Teleport(new Vector3(6f, 0f, 9f), 0f);
        Loop.StepFor(2f);
        Assert.Empty(PlantedBomb.All);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_joins_late_sees_the_smoke_the_gas_and_the_mines_that_stand()
    {
        using var partner = Coop.Match("Zirodidez", Coop.Ada);
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var at = Feet + Vector3.UnitZ * 9f;
        SmokeScreen.Open(at);
        GasCloud.Open(at, 5f, 12f, 1f, hurtsEnemies: false);
        // A mine may be planted without a sapper.
        EnemyMine.Plant(null, at, 30f);
        Partner.Play(2f);
        Check(partner);
        // The first guest saw everything happen live. The next one joins afterwards and must be
        // told of what already stands.
        partner.Cut();
        using var late = Coop.Guest(Coop.Ada);
        late.Spoil(delay: 0.1f);
        // Waits 10 s at most, 600 steps of a sixtieth.
        for (var left = 600; left > 0 && !late.IsSynchronised; left--) Partner.Step(1f / 60f);
        // He hears of this before his host knows that he has the map.
        GasCloud.Open(at, 5f, 12f, 1f, hurtsEnemies: false);
        Partner.Play(3f);
        Check(late);
        // The cloud from before he joined and the one opened during his joining, neither lost nor
        // doubled.
        Assert.Equal(2, late.Get(static () => GasCloud.Active.Count));
        Assert.Empty(Errors);

        void Check(Partner peer)
        {
            // The function is evaluated in the peer's world, so these are his values and not the
            // host's.
            var (density, hurts, armed, place) = peer.Get(() => (SmokeScreen.Active[0].Density, GasCloud.Active[0].Damaging, PlantedBomb.All[0].Armed, PlantedBomb.All[0].Transform.Position));
            Assert.Equal((1f, true, true), (density, hurts, armed));
            Assert.InRange(Vector3.Distance(at, place), 0f, 0.01f);
        }
    }
}
