/*
 * Runs the game's aircraft through real scenes on a clock that is stepped by hand: gunships with
 * their rockets and door gunners, ramming and bombing drones, and the wrecks they leave. A typical
 * test enters TrickYard, brings a craft in with Meet, waits for a state with Until, then reads
 * positions, health, messages or scene objects; others load a named map, or a co-op match whose
 * partner is asked for his own view. The player, the wave director, the clock and the scenes are
 * reached through static members, so each test has to enter or load its scene before it touches
 * them. Two table tests at the end call AirUnitRules directly and need no scene.
 */
namespace Quellor.Game.Tests;

/// <summary>What comes from above: when it warns, what it does, and how it comes down.</summary>
public sealed class AirTests : GameTest
{
    /// <summary>
    /// Looked up anew at each use, so it follows the scene that the running test has loaded; it can
    /// be read only once there is a local player.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static Combatant Body => Player.Object.Get<Combatant>()!;

    /// <summary>
    /// The roof is set up only after the first round is on its way, so warning and aim are the same
    /// for each row, and only the damage of the run differs. A solid roof on the default layer must
    /// stop it all; one on the destructible layer must cost him as much as the open sky.
    /// </summary>
    [Theory]
    //          roof             what the run costs him at least, at most
    [InlineData("",              15f, 100f)]
    [InlineData("Roof",          0f,  0f)]
    [InlineData("DX_Glass roof", 15f, 100f)]
    public void A_gunship_lights_whoever_it_will_fire_at_and_a_roof_helps_unless_it_is_of_glass(string roof, float least, float most)
    {
        TrickYard.Enter();
        // Damage has to reach his health for the ranges to mean anything, so the hold under his
        // own key is let go and his armour is taken away.
        Player.health!.Invulnerable.Release(Player);
        Player.health.LoseArmor();
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f);
        // Meet is asked for 30 metres, yet a gunship must begin farther out than that and fly in.
        Assert.True(craft.Transform.Position.Flat().Length() > 45f, "it comes from beyond the yard");
        var flight = craft.Object.Get<KiteFlight>()!;
        Assert.True(TrickYard.Until(() => flight.IsWinding, 30f));
        var lit = Clock.Time;
        Assert.InRange(Vector3.Distance(flight.AimPoint, Body.ChestPoint), 0f, 0.5f);
        Assert.True(TrickYard.Until(() => flight.IsFiring, 3f));
        // The light is the warning: from the start of winding to the first fire he has about a
        // second and a half.
        Assert.InRange(Clock.Time - lit, 1.4f, 1.7f);
        if (roof.Length > 0)
            new SceneObject(roof) { Layer = roof == "Roof" ? Layers.Default : GameLayers.Destructible, Transform = { Position = Player.Transform.Position + Vector3.UnitY * 6f } }
                .Add<BoxCollider>(box => box.Size = new Vector3(20f, 0.3f, 20f));
        // The result isn't asserted, as this only lets the run play out before the loss of health
        // is read.
        TrickYard.Until(() => !flight.IsFiring, 4f);
        Assert.InRange(Player.health.max - Player.health.Current, least, most);
        Assert.Empty(Errors);
    }

    /// <summary>Its rounds come through the roof, and so must whatever tells of them.</summary>
    [Fact]
    public void Whoever_stands_under_glass_is_lit_and_told_to_get_under_cover()
    {
        Scenes.LoadNow("Panefall");
        Loop.StepFor(0.5f);
        // Without the waves, this gunship is the only thing in the air, and the search for a
        // single light pool below can't meet a second one.
        WaveDirector.I!.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
        Player.motor!.Teleport(new Vector3(-35f, 0f, -1f), 0f);
        // Guards the premise: if the map changed and this spot lay open, the rest would pass
        // without testing cover at all.
        Assert.True(SkyCheck.Covered(Player.Transform.Position));
        var flight = EnemyPool.Spawn(EnemyRole.Kite, PlayArea.Centre + Vector3.UnitY * 60f).Object.Get<KiteFlight>()!;
        Assert.True(TrickYard.Until(() => flight.IsWinding, 60f));
        // Only the end of the text is compared, so whatever stands before the advice may vary. It
        // has to appear within a second of the winding, while there is still time to act on it.
        Assert.True(TrickYard.Until(static () => Scenes.FindAll<UiText>().Any(static text => text.Object.Name == "Toast" && text.Text.EndsWith("GET UNDER COVER", StringComparison.Ordinal)), 1f));
        var pool = Scenes.FindAll<MeshRenderer>().Single(static part => part.Object.Name == "LightPool");
        // The height tells that the pool lies down where he stands and not far up near the craft,
        // which was spawned at 60 metres.
        Assert.InRange(pool.Transform.Position.Y, -1.5f, 6f);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The way is followed in small steps, so that arriving late and arriving by a jump both fail.
    /// </summary>
    [Fact]
    public void A_gunship_flies_all_the_way_to_somebody_at_the_edge()
    {
        TrickYard.Enter();
        Player.motor!.Teleport(new Vector3(0f, 0f, 40f), 0f);
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f);
        var flight = craft.Object.Get<KiteFlight>()!;
        // 600 passes of a thirtieth of a second give it 20 seconds to arrive and stay for two.
        for (var i = 0; i < 600 && flight.HereFor < 2f; i++)
        {
            var from = craft.Transform.Position;
            Loop.StepFor(1f / 30f, 1f / 30f);
            // One metre in a thirtieth of a second is 30 metres per second; anything faster counts
            // as a jump.
            Assert.InRange(Vector3.Distance(from, craft.Transform.Position), 0f, 1f);
        }

        Assert.True(flight.HereFor >= 2f);
    }

    /// <summary>
    /// Three craft come from different sides, so that their circles cross and only height keeps
    /// them apart.
    /// </summary>
    [Fact]
    public void Gunships_that_circle_around_the_same_squad_fly_one_above_the_other()
    {
        TrickYard.Enter();
        EnemyAI[] crafts = [TrickYard.Meet(EnemyRole.Kite, 30f), TrickYard.Meet(EnemyRole.Kite, -30f), TrickYard.Meet(EnemyRole.Kite, 0f, 30f)];
        Assert.True(TrickYard.Until(() => Array.TrueForAll(crafts, static craft => craft.Object.Get<KiteFlight>()!.HereFor > 4f), 20f));
        // Sorted, so that neighbours in the list are neighbours in the air and both gaps are
        // positive. Heights of 14, 17 and 20 leave gaps of 3 and pass; 14, 16 and 20 leave a
        // smallest gap of 2 and fail.
        float[] heights = [.. crafts.Select(static craft => craft.Transform.Position.Y).Order()];
        Assert.True(Math.Min(heights[1] - heights[0], heights[2] - heights[1]) > 2.3f, string.Join(' ', heights));
        Assert.Empty(Errors);
    }

    /// <summary>He steers the missile that brings it down, and reads nothing meanwhile.</summary>
    [Fact]
    public void Nobody_reads_that_a_gunship_comes_which_is_down_already()
    {
        TrickYard.Enter();
        // The test itself is the key of the hold, and the release below has to name the same one.
        // The craft comes and dies within that hold, so a message that was put off would show only
        // after the release.
        PlayerHud.Silenced.Hold(this);
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f);
        Loop.StepFor(1f);
        craft.Health!.Kill(default);
        Loop.StepFor(0.1f);
        PlayerHud.Silenced.Release(this);
        // Time for a message that had been waiting to appear, without which its absence would
        // prove nothing.
        Loop.StepFor(1f);
        Assert.DoesNotContain(Scenes.FindAll<LocText>(), static text => text.Text == "GUNSHIP INBOUND");
    }

    /// <summary>He sees the lamp but no beam.</summary>
    [Fact]
    public void The_light_of_a_gunship_goes_out_for_whoever_stands_in_it_too()
    {
        TrickYard.Enter();
        var flight = TrickYard.Meet(EnemyRole.Kite, 30f).Object.Get<KiteFlight>()!;
        Assert.True(TrickYard.Until(() => flight.IsWinding, 30f));
        // Winding lasts at least 1.4 seconds. This wait and the one below add up to 0.9, so the
        // pool goes dark because the sign was taken away and not because the craft has begun to
        // fire.
        Loop.StepFor(0.4f);
        var pool = Scenes.FindAll<MeshRenderer>().Single(static part => part.Object.Name == "LightPool");
        Assert.True(pool.Enabled);
        flight.Show(KiteSign.Winding, false);
        Loop.StepFor(0.5f);
        Assert.False(pool.Enabled);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Follows the pool through a whole run, frame by frame, and measures both how far it travels
    /// and how often it falters.
    /// </summary>
    [Fact]
    public void The_light_of_a_gunship_glides_over_the_ground()
    {
        TrickYard.Enter();
        // He stands in the fire for the whole run, and his death might cut it short.
        Player.health!.Invulnerable.Hold(Player);
        var flight = TrickYard.Meet(EnemyRole.Kite, 30f).Object.Get<KiteFlight>()!;
        Assert.True(TrickYard.Until(() => flight.IsFiring, 40f));
        var pool = Scenes.FindAll<MeshRenderer>().Single(static part => part.Object.Name == "LightPool").Transform;
        Loop.StepFor(0.1f);
        var (way, stops) = (0f, 0);
        // The position before a step is taken again at the end of each pass, so every step is
        // measured from where the last one ended. The loop ends by itself with the fire.
        for (var (before, last) = (pool.Position, 0f); flight.IsFiring; before = pool.Position)
        {
            Loop.Step(1f / 60f);
            var step = Vector3.Distance(before, pool.Position);
            // A step shorter than half the one before counts as a halt: 0.09 after 0.20 does, 0.12
            // after 0.20 doesn't. The first pass compares with zero and can't count. A pool that
            // jumped along only every few frames would soon exceed the two that are allowed.
            if (step < 0.5f * last) stops++;
            (last, way) = (step, way + step);
        }

        Assert.InRange(way, 5f, 30f);
        Assert.InRange(stops, 0, 2);
    }

    /// <summary>
    /// The roof reaches 4.5 metres to each side and hangs 3 above him, so from high up it hides him
    /// and only a flatter line of sight gets in below its edge.
    /// </summary>
    [Fact]
    public void A_gunship_comes_down_until_it_sees_somebody_under_a_roof()
    {
        TrickYard.Enter();
        new SceneObject("Roof") { Transform = { Position = Player.Transform.Position + Vector3.UnitY * 3f } }.Add<BoxCollider>(box => box.Size = new Vector3(9f, 0.3f, 9f));
        var flight = TrickYard.Meet(EnemyRole.Kite, 30f).Object.Get<KiteFlight>()!;
        Assert.True(TrickYard.Until(() => flight.IsWinding, 45f));
        // Low enough to look in under the roof, but not down among the houses.
        Assert.InRange(flight.Transform.Position.Y, 8f, 20f);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The reverse of the test with the roof: here a flat line of sight meets a wall, and only a
    /// steep one reaches him.
    /// </summary>
    [Fact]
    public void A_gunship_rises_until_it_sees_somebody_between_high_walls()
    {
        TrickYard.Enter();
        foreach (var side in new[] { -1f, 1f })
        {
            // These two reach from 2 to 32 metres on either side of him and from 45 behind to 45
            // ahead, which leaves an alley 4 metres wide.
            House(new Vector3(side * 17f, 15f, 0f), new Vector3(30f, 30f, 90f));
            // These close the alley from 10 metres onwards at both ends. What is left open is a
            // shaft of 4 by 20 metres between walls 30 high.
            House(new Vector3(0f, 15f, side * 28f), new Vector3(4f, 30f, 36f));
        }

        var flight = TrickYard.Meet(EnemyRole.Kite, 30f).Object.Get<KiteFlight>()!;
        Assert.True(TrickYard.Until(() => flight.IsWinding, 45f));
        Assert.Empty(Errors);

        static void House(Vector3 middle, Vector3 size) => new SceneObject("House") { Transform = { Position = Player.Transform.Position + middle } }.Add<BoxCollider>(box => box.Size = size);
    }

    /// <summary>
    /// Follows one gunship from the kill through fall and wreck until nothing is left. The ring is
    /// read before any time passes, because it has to show the place from the very start of the
    /// fall.
    /// </summary>
    [Fact]
    public void A_gunship_that_is_shot_down_falls_where_a_ring_shows_it_and_leaves_a_wreck()
    {
        TrickYard.Enter();
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f);
        Loop.StepFor(6f);
        craft.Health!.Kill(default);
        // No step lies between the kill and this line: the craft leaves the list of the living at
        // once, not when it hits the ground.
        Assert.Empty(EnemyAI.Alive);
        var ring = Scenes.FindFirst<GroundRing>()!.Transform.Position;
        Assert.NotNull(Scenes.FindFirst<KiteFall>());
        // The fall is over within this time; the other tests that look for a wreck after a kill
        // wait as long.
        Loop.StepFor(3.6f);
        Assert.Null(Scenes.FindFirst<KiteFall>());
        // Damage that names the dead craft as its attacker must be traced to the place where it
        // came down, not to where it was hit.
        Assert.InRange(Maths.FlatDistance(PlayerVitals.Source(new DamageInfo { attacker = craft.Object }), ring), 0f, 0.2f);
        var wreck = Scenes.FindFirst<KiteWreck>()!;
        Assert.InRange((wreck.Transform.Position - ring).Length(), 0f, 0.2f);
        // The ray starts 6 metres above the wreck and is 5 long, so it ends a metre above the
        // wreck's origin. The ground alone can't stop it; only something at least a metre high
        // can.
        Assert.True(Physics.Ray(wreck.Transform.Position + Vector3.UnitY * 6f, -Vector3.UnitY, 5f, Combatant.EnvMask, out _), "one can hide behind it");
        // Whoever lies on top of it doesn't stay up there.
        var (above, below) = (Lay(2.2f), Lay(0.1f));
        // Longer than a wreck lies there, which is about 20 seconds.
        Loop.StepFor(21f);
        Assert.Null(Scenes.FindFirst<KiteWreck>());
        // The body that lay 2.2 metres up has gone along with the wreck, and the one at 0.1 is
        // still there.
        Assert.Equal((false, true), (above.Exists(), below.Exists()));
        Assert.Empty(Errors);

        Ragdoll Lay(float height) => Ragdoll.AdoptStatic(new SceneObject("Corpse") { Transform = { Position = wreck.Transform.Position + Vector3.UnitY * height } }.Transform, null, 0.6f)!;
    }

    /// <summary>Nobody gets at what lies inside a wreck.</summary>
    [Fact]
    public void A_gunship_that_is_shot_down_does_not_fall_on_a_care_package()
    {
        TrickYard.Enter();
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f);
        var flight = craft.Object.Get<KiteFlight>()!;
        Loop.StepFor(6f);
        // A craft that hardly moves has no useful direction, and the crates below are laid out
        // along its way.
        Assert.True(TrickYard.Until(() => flight.Velocity.Flat().Length() > 2f, 10f));
        // Wherever its own way would lead it.
        var ahead = flight.Velocity.Flat().Direction();
        // One crate lies 16 metres straight ahead and two lie 26 away, turned 22.5 degrees to
        // either side, so the natural landing place and its neighbours are taken.
        foreach (var (turn, away) in (ReadOnlySpan<(float, float)>)[(0f, 16f), (22.5f, 26f), (-22.5f, 26f)])
        {
            var ground = AirSpace.Within(flight.Transform.Position + Vector3.Transform(ahead, Look.Yaw(turn)) * away) with { Y = 0f };
            CarePackage.Create(1, new CareDropSpot.Spot(ground, ahead), CareContent.Armor, 0, Player.Object.Get<PlayerEquipment>()!, CarePackage.LandsAfter);
        }

        craft.Health!.Kill(default);
        Loop.StepFor(3.6f);
        var wreck = Scenes.FindFirst<KiteWreck>()!.Transform.Position;
        // Must come before the check of the distances, which would pass on an empty list.
        Assert.Equal(3, CarePackage.Dropped.Count);
        Assert.All(CarePackage.Dropped, crate => Assert.True(Maths.FlatDistance(crate.Transform.Position, wreck) > 3.5f));
        Assert.Empty(Errors);
    }

    /// <summary>It would fall through the helicopter, and its men would slide down onto the wreck.</summary>
    [Fact]
    public void A_gunship_that_is_shot_down_does_not_fall_where_a_team_comes_down_its_ropes()
    {
        TrickYard.Enter();
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f);
        var flight = craft.Object.Get<KiteFlight>()!;
        Loop.StepFor(6f);
        // As with the crates, its direction must be settled before the team is put 16 metres ahead
        // of it.
        Assert.True(TrickYard.Until(() => flight.Velocity.Flat().Length() > 2f, 10f));
        var ahead = flight.Velocity.Flat().Direction();
        var land = AirSpace.Within(flight.Transform.Position + ahead * 16f) with { Y = 0f };
        Assert.NotNull(RopeTransport.Create(1, land, ahead));
        craft.Health!.Kill(default);
        Loop.StepFor(3.6f);
        // Asks the transport's own rule for whether a place is too near its ropes, so this test
        // follows when that rule changes.
        Assert.False(RopeTransport.Crowded(Scenes.FindFirst<KiteWreck>()!.Transform.Position));
        Assert.Empty(Errors);
    }

    /// <summary>Its wreck would hang from the ceiling there, and in the end sink through it.</summary>
    [Fact]
    public void A_gunship_that_is_shot_down_does_not_fall_on_the_roof_of_a_room()
    {
        Scenes.LoadNow("Chaffmoor");
        Loop.StepFor(0.3f);
        var roof = KiteFlight.OpenGround(new Vector3(28f, 0f, 0f))!.Value;
        // OpenGround by itself answers with the top of the roof here. The test rests on that: the
        // choice of where to fall has to turn down a place which this search accepts.
        Assert.InRange(roof.Y, 3f, 4f);
        // Each try brings in a new craft aimed at the roof, and each has to end near the ground,
        // well below the 3 metres where the roof begins.
        for (var i = 0; i < 6; i++) Assert.InRange(FallsTo(roof).Y, -1f, 2f);
        Assert.Empty(Errors);
    }

    /// <summary>He stands in the only yard among flat roofs.</summary>
    [Fact]
    public void A_gunship_that_is_shot_down_falls_on_a_roof_rather_than_on_a_player()
    {
        TrickYard.Enter();
        foreach (var turn in (ReadOnlySpan<float>)[0f, 90f, 180f, 270f])
        {
            // Four slabs of 49 by 40 metres, each turned by 90 degrees against the last, overlap
            // like the blades of a pinwheel and leave a square of 9 by 9 open around the origin.
            // Their tops lie at 3.4 metres.
            var roof = new SceneObject("Roof") { Transform = { Position = Look.Yaw(turn).Forward() * 24.5f + Look.Yaw(turn).Right() * 20f + Vector3.UnitY * 3.3f, Rotation = Look.Yaw(turn) } };
            roof.Add<BoxCollider>(static box => box.Size = new Vector3(49f, 0.2f, 40f));
        }

        // Has to follow the roofs, or the paths would be built as if they weren't there.
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        // Aimed straight at him, the craft must still end on a slab, whose top at 3.4 fits the
        // range, and not in the yard at his feet.
        for (var i = 0; i < 6; i++) Assert.InRange(FallsTo(Player.Transform.Position).Y, 3f, 4f);
        Assert.Empty(Errors);
    }

    /// <summary>Where the wreck lies of one that flew towards a place.</summary>
    private static Vector3 FallsTo(Vector3 ahead)
    {
        // Sets a craft up so that its fall would naturally lead to the given place, kills it and
        // asks the fall where it ends, without waiting for it to get there.
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f);
        var flight = craft.Object.Get<KiteFlight>()!;
        // Puts it 20 metres above the place and 16 back along its own way, the same 16 at which
        // other tests block the ground ahead. Flying along +Z towards (28, 3.5, 0), it starts from
        // (28, 23.5, -16). Below one metre per second the velocity tells no direction, and the way
        // it faces stands in.
        craft.Transform.Position = ahead + Vector3.UnitY * 20f - (flight.Velocity.Flat().Length() >= 1f ? flight.Velocity : craft.Transform.Forward).Flat().Direction() * 16f;
        craft.Health!.Kill(default);
        var fall = Scenes.FindFirst<KiteFall>()!;
        var ends = fall.Ends;
        // Gone before it lands, so no wreck is left that could change where the next craft falls.
        fall.Object.DestroyNow();
        return ends;
    }

    /// <summary>
    /// Watches each kind of aircraft arrive and leave, from each gate or in eight directions, and
    /// gathers what comes too near to the scenery.
    /// </summary>
    [Theory]
    [InlineData("Nightweir")]
    [InlineData("Rimeyard")]
    [InlineData("Stillcrane")]
    public void Aircraft_fly_over_the_slopes_and_houses_around_a_map(string map)
    {
        Scenes.LoadNow(map);
        Loop.StepFor(0.3f);
        WaveDirector.I!.Enabled = false;
        // The collider has to keep the true shape: a convex one would fill in the valley between
        // slopes and report craft that fly through free air.
        foreach (var slope in Scenes.FindAll<MeshRenderer>().Where(static part => part.Object.Name is "Gorge side" or "Mountain side" or "City")) slope.Object.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (slope.Mesh, false));
        // Collected rather than asserted on the spot, so that one failing run names every way that
        // is blocked.
        List<string> inside = [];
        foreach (var gate in Scenes.FindAll<SpawnRegion>())
        {
            var flight = EnemyPool.Spawn(EnemyRole.Kite, gate.GatePosition).Object.Get<KiteFlight>()!;
            Watch(8f, gate.zone);
            // The same craft is then sent away, since its way out may lead over other slopes than
            // its way in.
            flight.GiveUp();
            Watch(14f, gate.zone + " leaving");
        }

        for (var yaw = 0f; yaw < 360f; yaw += 45f)
        {
            // Told to leave at once, so that arrival and departure both fit into the one watch
            // below.
            RopeTransport.Create(1, PlayArea.Centre, Look.Yaw(yaw).Forward())!.LeaveAfter(0f);
            Watch(15.5f, $"ropes {yaw}");
            var helicopter = ExtractionHelicopter.Create(PlayArea.Centre, Look.Yaw(yaw).Forward(), lands: false, 6f)!;
            Watch(6f, $"extraction {yaw}");
            helicopter.LiftOff(ExtractionHelicopter.FlyOut);
            Watch(11f, $"extraction {yaw} leaving");
            var care = CarePackage.Create(1, new CareDropSpot.Spot(PlayArea.Centre, Look.Yaw(yaw).Forward()), CareContent.Armor, 0, Player.Object.Get<PlayerEquipment>()!, 0f);
            Watch(4f, $"care plane {yaw}");
            // Removed by hand, or its plane would still be watched under the name of the next
            // direction.
            care.Object.Destroy();
        }

        Assert.Empty(inside);
        Assert.Empty(Errors);

        // Runs the clock in tenths of a second and tests all aircraft after each step. The label
        // only serves the message, as craft left over from an earlier watch are tested as well.
        void Watch(float seconds, string what)
        {
            for (var end = Clock.Time + seconds; Clock.Time < end;)
            {
                Loop.Step(0.1f);
                // The ray starts 400 metres above the craft and is 402 long, so it ends 2 below
                // it. For a craft at 30 metres it runs from 430 down to 28: ground at 35 means it
                // is inside the slope, ground at 29 that it is too close, and ground at 20 isn't
                // met. A care package is judged by its plane, a child found by name.
                foreach (var craft in Scenes.FindAll<Airframe>().Select(static frame => frame.Transform).Concat(Scenes.FindAll<CarePackage>().Select(static care => care.Transform.Find(SupportArt.DropPlane)!)))
                    if (Physics.Ray(craft.Position + Vector3.UnitY * 400f, -Vector3.UnitY, 402f, 1 << GameLayers.NoQuery, out var slope)) inside.Add($"{what}: {craft.Position:0} below {slope.Point.Y:0}");
            }
        }
    }

    /// <summary>
    /// Both rows ask for a solid wreck. Whether it gets its box is decided by the place, and in
    /// either case every gate must still lead to the player.
    /// </summary>
    [Theory]
    //          in front of the post office, and out in the yard
    [InlineData(46f, 42.6f, false)]
    [InlineData(8f,  -14f,  true)]
    public void A_wreck_is_solid_unless_it_closes_a_gate(float x, float z, bool solid)
    {
        Scenes.LoadNow("Rimeyard");
        Loop.StepFor(0.3f);
        var gates = Scenes.FindAll<SpawnRegion>().ConvertAll(static region => region.points[0].Position);
        KiteWreck.Leave(AircraftArt.Gunship, new Vector3(x, 0f, z), 90f, solid: true);
        Loop.StepFor(0.2f);
        Assert.Equal(solid, Scenes.FindFirst<KiteWreck>()!.Object.Get<BoxCollider>() is not null);
        // Checked for the solid wreck too: it may stand in the yard, but not cut off any gate.
        Assert.All(gates, static gate => Assert.True(Navigation.Joins(gate, Player.Transform.Position)));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// All models lie in one place at six angles each, without colliders. Just before their end
    /// even the highest point of them must be below or barely above the ground, or one would see
    /// the wreck vanish.
    /// </summary>
    [Fact]
    public void Nothing_of_a_wreck_stands_out_of_the_ground_when_it_goes()
    {
        TrickYard.Enter();
        var place = new Vector3(0f, 0f, 20f);
        foreach (var model in AircraftArt.Helicopters)
            for (var yaw = 0f; yaw < 360f; yaw += 60f) KiteWreck.Leave(model, place, yaw, solid: false);
        // Taken while they lie there in full, and used again after they have sunk.
        var wrecks = Scenes.FindAll<KiteWreck>();
        Assert.InRange(wrecks.Max(Top), 3f, 9f);
        Loop.StepFor(19.9f);
        Assert.All(wrecks, wreck => Assert.InRange(Top(wreck), -9f, 0.3f));
        // Brings the total to 20.1 seconds: at 19.9 each wreck still exists, now none does.
        Loop.StepFor(0.2f);
        Assert.Null(Scenes.FindFirst<KiteWreck>());
        Assert.Empty(Errors);

        // Goes through each vertex in world space, because the box around a turned part would
        // reach higher than the part itself.
        static float Top(KiteWreck wreck)
        {
            var parts = new List<MeshRenderer>();
            wreck.Object.GetInChildren(parts);
            return parts.Max(static part => part.Mesh!.Positions.Max(at => part.Transform.TransformPoint(at).Y));
        }
    }

    /// <summary>He would hide behind steel that nobody else sees.</summary>
    [Fact]
    public void A_wreck_is_gone_for_a_guest_whose_machine_stood_still_when_it_is_for_his_host()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        KiteWreck.Leave(AircraftArt.Helicopters[0], PortStreet.Place, 0f, solid: true);
        Partner.Play(14f);
        Assert.True(partner.Get(Lies));
        // Only the host's clock runs on here, as if the guest's machine had stalled for four
        // seconds.
        for (var left = 4f; left > 0f; left -= 1f / 60f) Loop.Step(1f / 60f);
        // The guest makes up for his four seconds alone. Both sides have now run 18, and after the
        // next second 19, so the wreck has to lie there still on both.
        partner.StepAlone(4f);
        Partner.Play(1f);
        Assert.True(Lies() && partner.Get(Lies));
        // At 20.5 seconds it has to be gone on both sides; a guest who had lost his stalled time
        // would keep it for longer.
        Partner.Play(1.5f);
        Assert.False(Lies() || partner.Get(Lies));
        Assert.Empty(Errors);

        static bool Lies() => Scenes.FindFirst<KiteWreck>() is not null;
    }

    /// <summary>Wherever it is as wide as a cabin.</summary>
    [Fact]
    public void No_shot_goes_through_the_cabin_of_a_wreck()
    {
        TrickYard.Enter();
        // Nobody shoots down the transport.
        foreach (var model in AircraftArt.Helicopters.Where(static model => model != AircraftArt.Transport))
        {
            KiteWreck.Leave(model, new Vector3(0f, 0f, 20f), 0f, solid: true);
            var wreck = Scenes.FindFirst<KiteWreck>()!.Object;
            var parts = new List<MeshRenderer>();
            wreck.GetInChildren(parts);
            // Cuts the wreck into slices half a metre apart, from 7 metres before its middle to 7
            // behind.
            for (var along = -7f; along < 7f; along += 0.5f)
            {
                var chest = new Vector3(0f, 1f, 20f + along);
                // Where the drawn skin is met at chest height. Whatever lies more than 1.6 metres
                // from the middle line is left out, so that parts standing far out don't make a
                // slice look wide.
                var skin = parts.SelectMany(part => Across(part, chest)).Where(static x => Math.Abs(x) < 1.6f).ToList();
                // Skin at -1.2 and 1.2 spans 2.4 metres, which counts as cabin, and the shot from
                // side to side must be stopped. A boom from -0.3 to 0.3 spans 0.6 and is passed
                // over.
                if (skin.Count > 0 && skin.Max() - skin.Min() > 2.1f) Assert.True(Physics.Line(chest - Vector3.UnitX * 4f, chest + Vector3.UnitX * 4f, Combatant.EnvMask), $"{model} {along}");
            }

            // The next model lies in the same place, and this one would stop its shots or be found
            // in its stead.
            wreck.DestroyNow();
        }

        Assert.Empty(Errors);

        // Where a line from west to east through this point meets what is drawn.
        static IEnumerable<float> Across(MeshRenderer part, Vector3 through)
        {
            var corners = Array.ConvertAll(part.Mesh!.Positions, part.Transform.TransformPoint);
            for (var i = 0; i < part.Mesh.Indices.Length; i += 3)
            {
                var (a, b, c) = (corners[part.Mesh.Indices[i]], corners[part.Mesh.Indices[i + 1]], corners[part.Mesh.Indices[i + 2]]);
                // Seen along the X axis, each value is twice the signed area of the triangle that
                // the line's point forms with two corners, and so the weight of the third corner.
                var (toA, toB, toC) = (Vector3.Cross(b - through, c - through).X, Vector3.Cross(c - through, a - through).X, Vector3.Cross(a - through, b - through).X);
                // With the same sign throughout, the point lies inside the triangle whichever way
                // that is wound, and the sum can't be zero. The weights then give the X of the
                // crossing: corners at 1, 1 and 4 with weights 1, 1 and 2 meet the line at 2.5. A
                // line exactly through an edge isn't counted.
                if (toA * toB > 0f && toB * toC > 0f) yield return (toA * a.X + toB * b.X + toC * c.X) / (toA + toB + toC);
            }
        }
    }

    /// <summary>The mark of a hit and its sound tell what bullets are worth there.</summary>
    [Theory]
    [InlineData("HeliArmor_Hull", true)]
    [InlineData("HeliRotor_Tail", false)]
    public void Bullets_glance_off_the_hull_of_a_gunship_but_not_off_its_tail_rotor(string part, bool glances)
    {
        TrickYard.Enter();
        TrickYard.Meet(EnemyRole.Kite, 30f);
        var at = Scenes.FindAll<Hitbox>().Single(box => box.Object.Name == part).Transform;
        // Fired from 15 metres to the side through the middle of the box, so that no other part
        // should catch the round first.
        var aim = ShotAim.Along(at.Position - at.Right * 15f, at.Right);
        var report = Ballistics.FireShot(new Gunshot(GameAssets.I!.startingSidearm!, aim, ShotMake.Plain, Player.Object, Team.Players, 1));
        // Exactly one hit is asked for as well, since a miss would also count as not reduced.
        Assert.Equal((1, glances), (report.hits, report.reduced));
    }

    /// <summary>
    /// The upper limit of 85 agrees with the table for SalvoCapAmount below: a player with 100
    /// health keeps at least 15.
    /// </summary>
    [Theory]
    //          metres that he walks aside when the rings appear, what the salvo costs him at least, at most
    [InlineData(0f, 40f, 85f)]
    [InlineData(7f, 0f,  0f)]
    public void Rockets_take_much_but_never_all_and_one_walks_out_of_the_rings(float aside, float least, float most)
    {
        TrickYard.Enter();
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f, variant: EnemyVariant.RocketKite);
        // He moves only once the salvo exists, when the places of the rings are chosen; earlier,
        // they would simply follow him.
        Assert.True(TrickYard.Until(() => Scenes.FindFirst<RocketSalvo>() is not null, 30f));
        Player.health!.Invulnerable.Release(Player);
        Player.health.LoseArmor();
        var way = (craft.Transform.Position - Player.Transform.Position).Flat().Direction();
        // Swapping X and Z and negating one turns the direction by a right angle. With the craft
        // along (0, 0, 1) he goes along (1, 0, 0), so 7 metres take him across the line of fire
        // and not along it.
        Player.motor!.Teleport(Player.Transform.Position + new Vector3(way.Z, 0f, -way.X) * aside, 0f);
        // Between waves rockets hurt nobody.
        WaveDirector.I!.DestroyNow();
        Loop.StepFor(3f);
        Assert.InRange(Player.health.max - Player.health.Current, least, most + 0.1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_wall_keeps_rockets_off_whoever_stands_behind_it()
    {
        TrickYard.Enter();
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f, variant: EnemyVariant.RocketKite);
        var flight = craft.Object.Get<KiteFlight>()!;
        // Both are switched off, so the craft hangs still and the only rockets are the five salvos
        // fired by hand.
        craft.Enabled = flight.Enabled = false;
        craft.Transform.Position = Player.Transform.Position + new Vector3(0f, 14f, 30f);
        TrickYard.Wall(0.9f, 4f);
        Player.health!.Invulnerable.Release(Player);
        // Between waves rockets hurt nobody.
        WaveDirector.I!.DestroyNow();
        for (var salvo = 0; salvo < 5; salvo++)
        {
            // The result is asserted too, as a salvo that was refused would leave him unhurt and
            // prove nothing about the wall.
            Assert.True(RocketSalvo.FireAt(Player.Object.Get<Combatant>()!, flight, [(0f, -1.5f), (0f, -0.9f), (0f, -0.3f), (0f, 0.2f), (0f, 0.8f), (0f, 1.4f)], Warhead.Plain));
            Loop.StepFor(5f);
        }

        // The last damage is compared along with his health, so a hit would show even if the loss
        // had been made good in the meantime.
        Assert.Equal((Player.health.max, 0f), (Player.health.Current, Player.health.LastDamage.amount));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// One ring is set right at his feet or 4 metres above them. The spot on the map is the same,
    /// so the height alone decides which of the two messages he reads.
    /// </summary>
    [Theory]
    //          metres from his feet up to the rings, what he reads
    [InlineData(0f, "GET OUT OF THE RED RINGS")]
    [InlineData(4f, "INCOMING")]
    public void Nobody_is_told_to_get_out_of_rings_on_the_roof_over_him(float above, string told)
    {
        TrickYard.Enter();
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f, variant: EnemyVariant.RocketKite);
        Loop.StepFor(5f);
        RocketSalvo.Fire(craft, [Player.Transform.Position + Vector3.UnitY * above], 1f);
        Assert.True(TrickYard.Until(() => Scenes.FindAll<UiText>().Any(text => text.Object.Name == "Toast" && text.Text.EndsWith(told, StringComparison.Ordinal)), 1f));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The trail outlives the missile: 1.3 seconds after the impact it has to be there still, and
    /// half a second later it must be gone, so none piles up in the scene.
    /// </summary>
    [Fact]
    public void The_smoke_of_a_missile_stays_until_it_has_faded()
    {
        TrickYard.Enter();
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f);
        RocketSalvo.Fire(craft, [new Vector3(0f, 0f, 20f)], 1f, Warhead.Missile);
        Loop.StepFor(AirUnitRules.ImpactAt(0) + 1.3f);
        Assert.Single(Scenes.FindAll<Trail>());
        Loop.StepFor(0.5f);
        Assert.Empty(Scenes.FindAll<Trail>());
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The friend stands a metre beside the player, well inside the salvo meant for him. He must be
    /// hurt, but keep about 15 of his 60 health.
    /// </summary>
    [Fact]
    public void Rockets_leave_a_companion_on_his_feet()
    {
        TrickYard.Enter();
        TrickYard.Meet(EnemyRole.Kite, 30f, variant: EnemyVariant.RocketKite);
        var friend = new SceneObject("Friend") { Transform = { Position = Player.Transform.Position + Vector3.UnitX } };
        var health = friend.Add<Health>(health => (health.team, health.max) = (Team.Players, 60f));
        friend.Add<Combatant>();
        Assert.True(TrickYard.Until(() => Scenes.FindFirst<RocketSalvo>() is not null, 30f));
        WaveDirector.I!.DestroyNow();
        Loop.StepFor(3f);
        Assert.InRange(health.Current, 14.9f, 59f);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The men are targets of their own on the craft: killing one pays the player and empties one
    /// seat, while his neighbour and the gunship live on.
    /// </summary>
    [Fact]
    public void Men_in_the_doors_fire_and_are_paid_for_one_by_one()
    {
        TrickYard.Enter();
        var craft = TrickYard.Meet(EnemyRole.Kite, 30f, variant: EnemyVariant.Militia);
        var men = craft.Object.Get<KiteGunship>()!.Gunners;
        Assert.Equal(4, men.Length);
        var shotAt = -1f;
        // Keeps the time of the first shot only: once it is no longer negative, later shots leave
        // it alone. The shooter reported is the craft and not the man in the door.
        Ballistics.ServerShotResolved.Listen(craft, (shooter, _, _) => shotAt = shooter == craft.Object && shotAt < 0f ? Clock.Time : shotAt);
        Assert.True(TrickYard.Until(() => shotAt >= 0f, 40f));
        var money = Player.wallet!.Money;
        // The player is named as the attacker, since it is his wallet that has to grow.
        men[0].Object.Get<Health>()!.Kill(new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players, direction = Vector3.UnitZ });
        Loop.StepFor(0.1f);
        Assert.Equal((false, true), (men[0].IsAlive, men[1].IsAlive));
        Assert.True(Player.wallet.Money > money);
        Assert.False(craft.IsDead);
        // He falls as he held his rifle.
        var fallen = Scenes.FindFirst<Ragdoll>()!.Object.Get<Skeleton>()!;
        Assert.InRange(Vector3.Distance(fallen.Bone(HumanBone.LeftHand)!.Position, fallen.Bone(HumanBone.RightHand)!.Position), 0f, 0.7f);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Tells a death that one sees from one that is already past: whoever was there sees a body
    /// fall, and a late guest sees three men and no body.
    /// </summary>
    [Fact]
    public void Who_joins_late_finds_a_fallen_gunners_seat_empty()
    {
        using var partner = Coop.Match("Zirodidez", Coop.Ada);
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        Player.health!.Invulnerable.Hold(Player);
        var craft = EnemyPool.Spawn(EnemyRole.Kite, Player.Transform.Position + Vector3.UnitZ * 20f, variant: EnemyVariant.Militia);
        Partner.Play(5f);
        craft.Object.Get<KiteGunship>()!.Gunners[0].Object.Get<Health>()!.Kill(new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players });
        Assert.Equal((1, 3), Watch(partner));
        partner.Cut();
        using var late = Coop.Guest(Coop.Ada);
        Assert.Equal((0, 3), Watch(late));
        Assert.Empty(Errors);

        // Plays for 3 seconds in steps of 0.05. The bodies are the most seen at any one moment, so
        // one that soon disappears still counts; the men are counted at the end.
        static (int Bodies, int Men) Watch(Partner peer)
        {
            var bodies = 0;
            for (var i = 0; i < 60; i++)
            {
                Partner.Play(0.05f);
                bodies = Math.Max(bodies, peer.Get(() => Scenes.FindAll<Ragdoll>().Count()));
            }

            return (bodies, peer.Get(() => Scenes.FindAll<DoorGunner>().Count(man => man.IsAlive)));
        }
    }

    [Fact]
    public void A_drone_warns_for_a_second_rams_and_leaves_the_next_one_waiting()
    {
        TrickYard.Enter();
        Player.health!.Invulnerable.Release(Player);
        Player.health.LoseArmor();
        // They start side by side at -4, 0 and 4 metres, near enough for all three to want him at
        // once.
        DroneFlight[] drones = [.. Enumerable.Range(0, 3).Select(i => TrickYard.Meet(EnemyRole.Hornet, 8f, i * 4f - 4f, walks: true).Object.Get<DroneFlight>()!)];
        Assert.True(TrickYard.Until(() => Array.Exists(drones, drone => drone.Phase == DronePhase.Lock), 10f));
        var locked = Clock.Time;
        Assert.Equal(1, drones.Count(drone => drone.Phase == DronePhase.Lock));
        // Either outcome ends the wait, because the dive may hit him or destroy the drone without
        // touching him.
        Assert.True(TrickYard.Until(() => Player.health.Current < 100f || EnemyAI.Alive.Count < 3, 4f));
        Assert.True(Clock.Time - locked > 1f, "one has a second to step aside");
        Assert.InRange(Player.health.Current, 45f, 100f);
        Loop.StepFor(1f);
        // The one that rammed may be gone, and its phase is read only if it still exists. The
        // other two must not have taken its turn yet.
        Assert.DoesNotContain(drones, drone => drone.Exists() && drone.Phase is DronePhase.Lock or DronePhase.Dive);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// From 30 metres before him to 30 behind is a way of 60, which no flight covers in a twentieth
    /// of a second; being there so soon means that it was put there.
    /// </summary>
    [Fact]
    public void A_drone_that_is_brought_elsewhere_doesnt_fly_there_through_the_walls()
    {
        TrickYard.Enter();
        var drone = TrickYard.Meet(EnemyRole.Hornet, 30f, walks: true);
        var place = Player.Transform.Position - Vector3.UnitZ * 30f;
        Assert.True(drone.ServerPutAt(place));
        Loop.StepFor(0.05f);
        Assert.InRange(Maths.FlatDistance(drone.Transform.Position, place), 0f, 1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_bomber_comes_down_before_a_door_and_goes_up_behind_it()
    {
        TrickYard.Enter();
        // Two walls from 0.7 metres outwards and a lintel from 2.5 metres up to 10 make a house
        // front with one door, 1.4 metres wide and 2.5 high.
        foreach (var (x, y, wide, high) in new[] { (-15.7f, 5f, 30f, 10f), (15.7f, 5f, 30f, 10f), (0f, 6.25f, 1.4f, 7.5f) })
            new SceneObject("House front") { Transform = { Position = new Vector3(x, y, 8f) } }.Add<BoxCollider>(box => box.Size = new Vector3(wide, high, 0.3f));
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        var drone = TrickYard.Meet(EnemyRole.Hornet, 20f, variant: EnemyVariant.Bomber, walks: true).Transform;
        var (at, highest) = (drone.Position, 0f);
        Assert.True(TrickYard.Until(() =>
        {
            // Each look checks the stretch since the last one, so that even a quick passage
            // through the wall is noticed.
            Assert.False(Physics.Line(at, drone.Position, Combatant.EnvMask), $"It flies through the wall at {at:0.0}");
            at = drone.Position;
            // Only heights before the front count, as long as Z is above 12; the dip at the door
            // and the climb behind it would blur how high it cruised.
            highest = Math.Max(highest, at.Z > 12f ? at.Y : 0f);
            // Done once it is behind the front, which stands at 8, and has climbed above 7 metres
            // again.
            return at is { Y: > 7f, Z: < 6f };
        }, 10f));
        Assert.InRange(highest, 7f, 9f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_wreck_of_a_drone_neither_shines_from_the_last_hits_nor_whirls()
    {
        TrickYard.Enter();
        var drone = TrickYard.Meet(EnemyRole.Hornet, 8f, walks: true);
        // A blow of 1 hurts it without killing it. The kill follows after a twentieth of a second,
        // while the mark of that hit may still be on it.
        drone.Health!.ApplyDamage(new DamageInfo { amount = 1f, attackerTeam = Team.Players });
        Loop.StepFor(0.05f);
        drone.Health.Kill(default);
        Loop.StepFor(0.05f);
        var wreck = Scenes.FindFirst<DroneWreck>()!.Object;
        Assert.Null(wreck.Get<MeshRenderer>()!.Override.Color);
        Assert.True(wreck.Transform.FindDeep($"{AircraftArt.Propeller}0")!.Object.Get<MeshRenderer>()!.Enabled);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The phases go from Tell to the drop and on to Climb. He gets about a second between the
    /// first sign and the grenade.
    /// </summary>
    [Fact]
    public void A_bomber_hangs_over_somebody_and_shows_where_its_grenade_will_fall()
    {
        TrickYard.Enter();
        var drone = TrickYard.Meet(EnemyRole.Hornet, 12f, variant: EnemyVariant.Bomber, walks: true).Object.Get<DroneFlight>()!;
        Assert.True(TrickYard.Until(() => drone.Phase == DronePhase.Tell, 15f));
        var told = Clock.Time;
        Assert.True(drone.Transform.Position.Y > 6f);
        Assert.True(TrickYard.Until(() => EnemyGrenade.Live.Count > 0, 3f));
        Assert.InRange(Clock.Time - told, 0.95f, 1.2f);
        Assert.True(TrickYard.Until(() => EnemyGrenade.Live.Count == 0, 4f));
        // It must not start the next warning while the last grenade has only just gone off.
        Assert.Equal(DronePhase.Climb, drone.Phase);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_blinded_bomber_no_longer_marks_where_its_grenade_would_have_fallen()
    {
        TrickYard.Enter();
        var drone = TrickYard.Meet(EnemyRole.Hornet, 12f, variant: EnemyVariant.Bomber, walks: true);
        Assert.True(TrickYard.Until(IsMarked, 15f));
        Loop.StepFor(0.1f);
        drone.ReactFlash(1f);
        Loop.StepFor(0.1f);
        Assert.False(IsMarked());
        Assert.Empty(Errors);

        // Told by its name, as other things mark the ground with rings as well, such as a falling
        // gunship.
        static bool IsMarked() => Scenes.FindAll<GroundRing>().Exists(static ring => ring.Object.Name == "DropRing");
    }

    /// <summary>
    /// With a roof 3 metres over him, the bomber can't hang above him and has to dive instead.
    /// </summary>
    [Fact]
    public void A_bomber_rams_whoever_stays_under_a_low_roof_and_does_not_push_him_through_the_house()
    {
        TrickYard.Enter();
        var roof = new SceneObject("Roof") { Transform = { Position = Player.Transform.Position + Vector3.UnitY * 3f } };
        roof.Add<BoxCollider>(static box => box.Size = new Vector3(40f, 0.2f, 40f));
        var drone = TrickYard.Meet(EnemyRole.Hornet, 12f, variant: EnemyVariant.Bomber, walks: true).Object.Get<DroneFlight>()!;
        Assert.True(TrickYard.Until(() => drone.Phase == DronePhase.Dive, 12f));
        // Asked while he can't be hurt yet: a drone that pressed against him on its approach would
        // have shoved him away from the middle.
        Assert.InRange(Player.Transform.Position.Length(), 0f, 3f);
        Player.health!.Invulnerable.Release(Player);
        Player.health.LoseArmor();
        Assert.True(TrickYard.Until(() => Player.health.Current < 100f, 3f));
        // The cause tells the ram from a grenade, which would have cost him health too.
        Assert.Equal(DeathCause.DroneDive, KillerTracker.Local!.Killer.cause);
        Assert.Empty(Errors);
    }

    /// <summary>On a tower, which its way only leads near, and on a crate below a ceiling, beside which it arrives.</summary>
    [Theory]
    [InlineData(4f, 6f, 30f)]
    [InlineData(1f, 1f, 4.7f)]
    public void A_bomber_rams_whoever_stands_so_high_up_that_it_cannot_get_over_him(float width, float height, float ceiling)
    {
        TrickYard.Enter();
        var tower = new SceneObject("Tower") { Transform = { Position = Vector3.UnitY * height * 0.5f } };
        tower.Add<BoxCollider>(box => box.Size = new Vector3(width, height, width));
        var roof = new SceneObject("Roof") { Transform = { Position = Vector3.UnitY * (ceiling + 0.1f) } };
        roof.Add<BoxCollider>(static box => box.Size = new Vector3(40f, 0.2f, 40f));
        // Built after tower and ceiling stand, so that the drone's way takes them into account.
        Navigation.Build(new Bounds(new Vector3(-45f, -1f, -45f), new Vector3(45f, 9f, 45f)));
        var drone = TrickYard.Meet(EnemyRole.Hornet, 12f, variant: EnemyVariant.Bomber, walks: true).Object.Get<DroneFlight>()!;
        // Two centimetres above the top, so that he is set down on it and not into it.
        Player.motor!.Teleport(new Vector3(0f, height + 0.02f, 0f), 0f);
        Assert.True(TrickYard.Until(() => drone.Phase == DronePhase.Dive, 30f));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The fall runs on each machine, and both have to end alike to within a centimetre.
    /// </summary>
    [Fact]
    public void A_partner_sees_the_same_gunship_fall_to_the_same_place_and_lie_there_alike()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        var craft = EnemyPool.Spawn(EnemyRole.Kite, new Vector3(40f, 0f, 0f));
        Partner.Play(4f);
        Assert.True(partner.Get(() => EnemyAI.Alive.Count == 1 && EnemyAI.Alive[0].Body is KiteGunship));
        craft.Health!.Kill(default);
        Partner.Play(4f);
        // Compares the rotor and not the wreck itself, so that a wreck turned differently can show
        // as well as one in another place.
        Assert.InRange(Vector3.Distance(Rotor(), partner.Get(Rotor)), 0f, 0.01f);
        Assert.True(partner.Get(() => EnemyAI.Alive.Count == 0 && Scenes.FindFirst<KiteFall>() is null));
        Assert.Empty(Errors);

        static Vector3 Rotor() => Scenes.FindFirst<KiteWreck>()!.Transform.FindDeep(AircraftArt.MainRotor)!.Position;
    }

    /// <summary>
    /// The option scales the kick: in full it tilts the view, and at zero it must leave it level.
    /// </summary>
    [Theory]
    [InlineData(1f, true)]
    [InlineData(0f, false)]
    public void Rounds_that_strike_the_ground_shake_the_view_as_much_as_the_player_likes(float shake, bool moves)
    {
        TrickYard.Enter();
        Options.BlastShake.Set(shake);
        var most = 0f;
        for (var i = 0; i < 20; i++)
        {
            Fx.GunRunKick(Player.Transform.Position + Vector3.UnitZ, Vector3.UnitY, Vector3.UnitZ);
            Loop.Step(1f / 60f);
            // Whoever stands still leans to neither side.
            most = Math.Max(most, Math.Abs(Vector3.Transform(Vector3.UnitX, Player.rig!.Transform.LocalRotation).Y));
        }

        Assert.Equal(moves, most > 1e-4f);
    }

    /// <summary>
    /// The rows agree with a limit of 85 in 100 of full health. After 80 dealt, 5 are left, which
    /// at a scale of 0.5 takes an amount of 10; after 90 nothing is left, and the result is 0 and
    /// not negative.
    /// </summary>
    [Theory]
    //          amount scale full  dealt  takes
    [InlineData(40f,   1f,   100f, 0f,    40f)]
    [InlineData(40f,   1f,   100f, 80f,   5f)]
    [InlineData(40f,   0.5f, 100f, 80f,   10f)]
    [InlineData(40f,   1f,   100f, 90f,   0f)]
    public void One_salvo_never_kills_a_healthy_player(float amount, float scale, float full, float dealt, float takes) =>
        Assert.Equal(takes, AirUnitRules.SalvoCapAmount(amount, scale, full, dealt), 0.001f);

    /// <summary>
    /// The rows give outwards, up, ahead, whereas the vector takes ahead as X, up as Y and outwards
    /// as Z. The man reaches straight out and straight down, but neither upwards nor back through
    /// the cabin; to the side, 2 metres along for 1 out is still within reach and 4 isn't.
    /// </summary>
    [Theory]
    //          out  up    ahead  within reach
    [InlineData(1f,  0f,    0f,   true)]
    [InlineData(0f, -1f,    0f,   true)]
    [InlineData(0f,  1f,    0f,   false)]
    [InlineData(-1f, -0.5f, 0f,   false)]
    [InlineData(1f,  -1f,   2f,   true)]
    [InlineData(1f,  -1f,   4f,   false)]
    [InlineData(1f,  0.3f,  0f,   false)]
    public void A_man_in_a_door_reaches_what_lies_before_it(float outwards, float up, float ahead, bool reaches) =>
        Assert.Equal(reaches, AirUnitRules.InSeatArc(new Vector3(ahead, up, outwards)));
}
