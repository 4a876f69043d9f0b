/*
 * Checks the rules by which things in a map behave: drums, panes, lamps, moods, falls, the bounds
 * of a fight and the surfaces that names stand for. Most tests load a map, run the loop briefly so
 * that its managers are ready, then do damage or change a setting and run the loop on to see what
 * follows. The managers are reached through static instances, and settings such as the quality
 * level are static too, so they are set before the load they are meant for. Falls and surface
 * names are plain functions and need no map.
 */
namespace Quellor.Game.Tests;

/// <summary>What maps are made of: things that break and burn, glass, surfaces, depths to fall into.</summary>
public sealed class MapRulesTests : GameTest
{
    [Fact]
    public void A_burning_drum_lights_the_next_one_and_none_far_away()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.2f);
        var manager = DestructibleManager.I!;
        var drums = Array.FindAll(manager.items, item => item.kind == DestructibleKind.ExplosiveBarrel);
        // The drums are taken in the order of the manager's list: the second stands near enough to
        // catch fire from the first, the fourth doesn't.
        var far = drums[3];
        drums[0].health!.ApplyDamage(new DamageInfo { amount = 61f, attackerTeam = Team.Players });
        // The damage sets the drum burning rather than breaking it. At 1.8 s it is still whole, at
        // 2.2 s it has gone off while its neighbour still stands, and at 2.8 s the neighbour has
        // followed.
        Loop.StepFor(1.8f);
        Assert.True(drums[0].Transform.Find("Fuel drum")!.Object.Active);
        Assert.False(manager.IsBroken(drums[0].id));
        Loop.StepFor(0.4f);
        Assert.True(manager.IsBroken(drums[0].id));
        Assert.False(manager.IsBroken(drums[1].id));
        Loop.StepFor(0.6f);
        Assert.True(manager.IsBroken(drums[1].id));
        Assert.False(manager.IsBroken(far.id));
        Assert.Empty(Errors);
    }

    [Fact]
    public void One_sees_but_does_not_reach_through_a_pane_and_a_stone_breaks_it()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.2f);
        Vector3 inside = new(0f, 1.6f, -1f), outside = new(0f, 1.6f, 3f);
        Assert.True(Combatant.CanSee(inside, outside));
        Assert.False(Combatant.CanReach(inside, outside));
        // Moved 2.5 to the side, the far end lies behind the wall next to the pane, which shows
        // that it is the glass one sees through.
        Assert.False(Combatant.CanSee(inside, outside with { X = -2.5f }));

        var speed = new Vector3(0f, 0f, 10f);
        // Breaks the pane and slows the stone through the ref argument, here from 10 to 8.
        Assert.True(ThrowGlass.Through(inside, outside, 0.05f, ref speed, ThrowGlass.ThrownKeep));
        Assert.Equal(8f, speed.Z, 3);
        Assert.True(Combatant.CanReach(inside, outside));
        Loop.StepFor(2.1f);
        // The pane is still gone 2.1 s later: nothing is broken, the result is false and the speed
        // stays as it was.
        Assert.False(ThrowGlass.Through(inside, outside, 0.05f, ref speed, ThrowGlass.ThrownKeep));
        Assert.Equal(8f, speed.Z, 3);
    }

    /// <summary>
    /// The eye is at height "up" and looks at a point 1.6 high further along z. From 18.4 or 14 the
    /// line slopes down through the gable, from 3 it goes through the gateway.
    /// </summary>
    [Theory]
    [InlineData("Zirodidez", -7.4f, 18.4f, 10f, 26f, true)]
    [InlineData("Zirodidez", -4f, 3f, 16f, 26f, false)]
    [InlineData("Redline", 35f, 14f, 8f, 32f, true)]
    [InlineData("Redline", 35f, 3f, 10f, 32f, false)]
    public void One_sees_into_a_hall_through_its_gateway_but_not_through_its_gable(string map, float x, float up, float from, float to, bool blocked)
    {
        Scenes.LoadNow(map);
        Assert.Equal(blocked, Combatant.SightBlocked(new Vector3(x, up, from), new Vector3(x, 1.6f, to)));
    }

    [Fact]
    public void Night_falls_the_lamps_burn_brighter_and_one_is_shot()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.1f);
        var mood = MoodController.I!;
        Assert.Equal("Dusk", mood.CurrentMood);
        var lamp = mood.practicals[0];
        var dusk = lamp.Intensity;
        // An unknown mood is refused and changes nothing, while a known one is found in either
        // case: "night" becomes "Night".
        Assert.False(mood.SetMood("noon", 1f));
        Assert.True(mood.SetMood("night", 2f));
        Loop.StepFor(1f);
        // Halfway through a blend of 2 s the lamp must lie strictly between its dusk level and its
        // full one. practicals and practicalBase share their index.
        Assert.True(mood.IsBlending && lamp.Intensity > dusk && lamp.Intensity < mood.practicalBase[0]);
        Loop.StepFor(1.1f);
        Assert.Equal(("Night", false), (mood.CurrentMood, mood.IsBlending));
        Assert.Equal(mood.practicalBase[0], lamp.Intensity, 3);

        // A lamp that was shot stays dark, whatever the mood says.
        var fixture = Array.Find(DestructibleManager.I!.items, item => item.kind == DestructibleKind.Light)!;
        var shot = Array.Find(mood.practicals, light => Vector3.Distance(fixture.Center, light.Transform.Position) < 1f)!;
        // Nor does it fail in flashes for whoever wants none.
        Options.BlastScreen.Set(false);
        fixture.health!.ApplyDamage(new DamageInfo { amount = 5f });
        // Looks ten times over half a second, since a single look could fall between two flashes.
        for (var i = 0; i < 10; i++)
        {
            Loop.StepFor(0.05f);
            Assert.False(shot.Enabled);
        }

        mood.SetMood("dusk", 0f);
        Loop.StepFor(0.1f);
        // The second value shows that the mood still lights other lamps. It needs practicals[0] to
        // be a different lamp from the one shot.
        Assert.Equal((false, true), (shot.Enabled, lamp.Enabled));
    }

    [Fact]
    public void A_lamp_that_was_shot_stays_dark_when_the_picture_gets_better()
    {
        // Must be set before the map loads, so that some lamps are left out at the low level.
        Quality.MachineLevel = QualityLevel.Low;
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.1f);
        var floods = Array.FindAll(DestructibleManager.I!.items, static item => item.kind == DestructibleKind.Light);
        // Picks a light that is switched off as an object because of the low level and belongs to
        // a lamp one can shoot, within 1 m of it.
        var spared = Array.Find(MoodController.I!.practicals, light => !light.Object.Active && Array.Exists(floods, lamp => Vector3.Distance(lamp.Center, light.Transform.Position) < 1f))!;
        foreach (var lamp in floods) lamp.health!.ApplyDamage(new DamageInfo { amount = 5f });
        Quality.MachineLevel = QualityLevel.High;
        Loop.StepFor(0.6f);
        // The better level brings the object back, but the light on it must stay off. The two
        // switches are separate, and checking only one would miss the fault.
        Assert.Equal((true, false), (spared.Object.Active, spared.Enabled));
    }

    [Theory]
    [InlineData("Redline")]
    [InlineData("Nightweir")]
    [InlineData("Stillcrane")]
    public void Light_in_the_air_below_a_lamp_goes_out_with_it(string map)
    {
        Scenes.LoadNow(map);
        Loop.StepFor(0.1f);
        var lamp = Array.Find(DestructibleManager.I!.items, static item => item.kind == DestructibleKind.Light)!;
        // Single throws unless exactly one additive mesh lies within 1 m of the lamp, so the beam
        // can't be mistaken for another.
        var beam = Scenes.FindAll<MeshRenderer>().Single(renderer => renderer.Material is { Blend: Blend.Additive } && Vector3.Distance(lamp.Center, renderer.Transform.Position) < 1f);
        // Without this, a beam that was never lit would pass the last check.
        Assert.True(beam.Enabled);
        lamp.health!.ApplyDamage(new DamageInfo { amount = 5f });
        Loop.StepFor(0.5f);
        Assert.False(beam.Enabled);
    }

    [Fact]
    public void Snow_that_grows_thicker_lights_no_halo_around_a_lamp_that_was_shot()
    {
        Quality.MachineLevel = QualityLevel.High;
        Scenes.LoadNow("Rimeyard");
        Loop.StepFor(0.1f);
        Assert.Equal(10, Halos());
        foreach (var lamp in DestructibleManager.I!.items)
            if (lamp.kind == DestructibleKind.Light) lamp.health!.ApplyDamage(new DamageInfo { amount = 5f });
        Loop.StepFor(0.5f);
        // Haze acts on halos as soon as it is raised, and it must not switch on those whose lamps
        // are gone.
        WaveDirector.ModifierActivated.Raise(WaveModifier.Haze);
        Assert.Equal(0, Halos());

        // Counts only halos that are drawn, so one that is disabled or hidden is left out.
        static int Halos() => Scenes.FindAll<MeshRenderer>().Count(static renderer => renderer is { Enabled: true, Hidden: false, Object.Name: "LampGlow", Material.Blend: Blend.Additive });
    }

    /// <summary>
    /// The values fit a line from 0 at a drop of 4 to 65 at 12: a drop of 6 gives 2 × 8.125 =
    /// 16.25. Deeper falls stay at 65, and a depth that isn't a number does no harm.
    /// </summary>
    [Theory]
    [InlineData(3.9f, 0f)]
    [InlineData(4.2f, 0f)] // not worth feeling
    [InlineData(6f, 16.25f)]
    [InlineData(12f, 65f)]
    [InlineData(80f, 65f)]
    [InlineData(float.NaN, 0f)]
    public void Falls_hurt_by_their_depth(float drop, float expected)
    {
        FallRules.Classify(drop, FallRules.Default, 100f, out var hurt);
        Assert.Equal(expected, hurt, 2);
        // Whatever the fall, the amount doubled takes at most 9 of the 10, so somebody with little
        // health left survives it.
        Assert.True(FallRules.ApplyAmount(hurt, 10f, 2f) * 2f <= 9f);
    }

    [Fact]
    public void Whoever_drops_out_of_the_port_is_put_back_and_lives()
    {
        Loop.Start();
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.3f);
        var player = GameSession.I!.players[0];
        Loop.StepFor(0.5f);
        var stood = player.Transform.Position;
        player.Transform.Position = new Vector3(0f, -40f, -70f);
        Loop.StepFor(0.2f);
        Assert.True(Vector3.Distance(player.Transform.Position, stood) < 1f, $"{player.Transform.Position}");
        // 35 is what remains of 100 after the 65 that the deepest fall costs.
        Assert.Equal(35f, player.health!.Current, 0);
    }

    [Fact]
    public void The_extent_of_a_fight_comes_from_its_map_from_its_gates_or_is_the_ports()
    {
        Scenes.Define<Rim>();
        (Rim.Area, Rim.Gates) = (false, 1);
        Scenes.LoadNow("Redline");
        // With one gate the default extent holds. The radii are the larger half plus 17 and plus
        // 30: 55 gives 72 and 85, and 27 gives 44 and 57 once there are two gates.
        Assert.Equal((55f, 48f, 72f, 85f), (PlayArea.HalfX, PlayArea.HalfZ, PlayArea.EntryRadius, PlayArea.ExitRadius));
        Rim.Gates = 2;
        Scenes.LoadNow("Redline");
        Assert.Equal((27f, 20f, 44f, 57f), (PlayArea.HalfX, PlayArea.HalfZ, PlayArea.EntryRadius, PlayArea.ExitRadius));
        Rim.Area = true;
        Scenes.LoadNow("Redline");
        // The map's own area wins over its two gates. Its values are kept within limits: a half
        // width of 3 becomes 5, a margin of -4 doesn't pull the entry radius below 80, and the
        // exit stays 5 beyond the entry.
        Assert.Equal((5f, 80f, 80f, 85f), (PlayArea.HalfX, PlayArea.HalfZ, PlayArea.EntryRadius, PlayArea.ExitRadius));
    }

    /// <summary>A map with nothing but its edges.</summary>
    private sealed class Rim : SceneDefinition
    {
        /// <summary>
        /// Static, because Scenes creates the definition from its type and the test has no instance
        /// to set.
        /// </summary>
        public static bool Area { get; set; }

        public static int Gates { get; set; }

        public override string Name => "Redline";

        public override void Build()
        {
            // Puts the gates at (-30, 0, 0) and (30, 1, 20).
            for (var i = 0; i < Gates; i++) new SceneObject("Gate").Add<SpawnRegion>().Transform.Position = new Vector3(-30f + 60f * i, i, 20f * i);
            if (Area) new SceneObject("Area").Add<PlayArea>(area => (area.halfExtents, area.entryMargin, area.exitMargin) = (new Vector2(3f, 80f), -4f, 2f));
        }
    }

    /// <summary>
    /// Part of a name can mislead: "Sandstone wall" counts as dirt and "Wood accent" as metal, so
    /// the order in which words are looked up matters.
    /// </summary>
    [Theory]
    [InlineData("Salt wall", SurfaceType.Salt)]
    [InlineData("Sandstone wall", SurfaceType.Dirt)]
    [InlineData("Wood accent", SurfaceType.Metal)]
    [InlineData("Cont_3", SurfaceType.Metal)]
    [InlineData("Shop shutter", SurfaceType.Metal)]
    [InlineData("Concrete", SurfaceType.Concrete)]
    public void Names_tell_what_things_are_made_of(string name, SurfaceType expected)
    {
        Assert.True(SurfaceLookup.FromName(name, out var type));
        Assert.Equal(expected, type);
    }
}
