/*
 * Checks the machines and lamps that move by themselves in the maps, and that helicopters keep
 * clear of cranes and booms. Where a pose or a brightness follows from a time alone, the test asks
 * the component directly; elsewhere it loads a map or builds bare objects and steps the game loop
 * by hand. The clock runs on from scene to scene, so a test that needs a certain moment of the
 * crane's 140 s cycle first steps up to it.
 */
namespace Quellor.Game.Tests;

/// <summary>Machines and lamps that live on their own.</summary>
public sealed class AmbientMachinesTests : GameTest
{
    /// <summary>
    /// Equal bounds ask for exactly that yaw. At 33.5 s the crane still rests at -30 and warns
    /// already, so the warning comes before the swing. In a cycle of 140 s, -15 s is the same
    /// moment as 125 s, and both rows expect the same.
    /// </summary>
    [Theory]
    //          at s   yaw from  to     warns
    [InlineData(10f,   -30f,     -30f,  false)]
    [InlineData(33.5f, -30f,     -30f,  true)]
    [InlineData(48f,   -42f,     -35f,  true)]
    [InlineData(80f,   -54f,     -40f,  false)]
    [InlineData(109f,  -42f,     -35f,  true)]
    [InlineData(125f,  -30f,     -30f,  false)]
    [InlineData(-15f,  -30f,     -30f,  false)]
    public void A_crane_swings_out_and_back_and_warns_while_it_moves(float time, float least, float most, bool warns)
    {
        new AmbientCrane().Evaluate(time, out var yaw, out _, out _, out var moving);
        Assert.InRange(yaw, least, most);
        Assert.Equal(warns, moving);
    }

    [Fact]
    public void The_cranes_of_the_port_pass_over_everybodys_head_and_never_jump()
    {
        Scenes.LoadNow("Zirodidez");
        Scenes.FindFirst<GameSession>()!.Object.DestroyNow();
        var hook = Scenes.FindObject("Crane hook")!.Transform;
        var box = Scenes.FindObject("Carried container")!.Transform;
        var (lowest, farthest, steepest, moved) = (float.MaxValue, 0f, 0f, 0f);
        var (hookWas, boxWas) = (Vector3.Zero, Vector3.Zero);
        // 6,000 steps of 0.05 s are 300 s, more than two cycles of 140 s, so both swings and rests
        // are seen.
        for (var i = 0; i < 6_000; i++)
        {
            Loop.Step(0.05f);
            lowest = Math.Min(lowest, hook.Object.Get<MeshRenderer>()!.Bounds.Min.Y);
            steepest = Math.Max(steepest, Look.Angle(hook.Up, Vector3.UnitY));
            // The first step is left out, as the positions before it are still zero and the
            // distance would be that from the origin. Later, 0.1 m in a step of 0.05 s is a speed
            // of 2 m/s.
            if (i > 0) farthest = Math.Max(farthest, Math.Max(Vector3.Distance(hook.Position, hookWas), Vector3.Distance(box.Position, boxWas)));
            if (i > 0) moved += Vector3.Distance(box.Position, boxWas);
            (hookWas, boxWas) = (hook.Position, box.Position);
        }

        Assert.InRange(lowest, 7f, 12f);
        // The lower bounds from here on show that the hook does sway and the container does
        // travel; with upper bounds alone a crane that stands still would pass.
        Assert.InRange(steepest, 0.2f, 15f);
        Assert.InRange(farthest, 0.01f, 0.1f);
        Assert.InRange(moved, 40f, 200f);
        foreach (var machine in (ReadOnlySpan<string>)["Crane house", "Crane hook", "Gantry", "Gantry trolley", "Carried container"])
            Assert.Null(Scenes.FindObject(machine)!.GetInChildren<Collider>(includeInactive: true));
    }

    [Fact]
    public void No_helicopter_hovers_where_the_ports_crane_swings()
    {
        Scenes.LoadNow("Zirodidez");
        // Until it has swung out.
        Loop.StepFor(140f + 70f - Maths.Repeat(Clock.Time, 140f), 0.1f);
        // The wait ends 70 s into a cycle: with the clock at 300 s, Repeat gives 20, 190 s are
        // stepped, and 490 is 3 x 140 + 70. Read earlier, the tip would be elsewhere.
        var (tip, foot) = (Scenes.FindObject("Crane tip")!.Transform.Position, Scenes.FindObject("Crane top")!.Transform.Position);
        for (var x = -14f; x <= 2f; x += 4f)
        {
            var land = TeamLandings.Find(new Vector3(x, 1.2f, -39f)).Ground;
            for (var part = 0f; part <= 1f; part += 0.1f) Assert.True(Maths.FlatDistance(Vector3.Lerp(foot, tip, part), land) > 5f, $"Called from {x}, it hovers at {land:0.0}");
        }
    }

    [Fact]
    public void No_helicopter_hovers_beside_the_mast_of_Stillcranes_crane()
    {
        Scenes.LoadNow("Stillcrane");
        foreach (var caller in new[] { new Vector3(36.9f, 0f, 5.6f), new(46.7f, 0f, 15.4f) })
            Assert.True(Maths.FlatDistance(TeamLandings.Find(caller).Ground, Scenes.FindObject("Tower crane mast")!.Get<MeshRenderer>()!.Bounds.Center) > 6f);
    }

    [Fact]
    public void Helicopters_pass_over_the_boom_of_Kilnscars_dragline()
    {
        Scenes.LoadNow("Kilnscar");
        var boom = Scenes.FindObject("Boom")!.Get<MeshRenderer>()!.Bounds;
        Assert.InRange(AirSpace.LowestOver(boom.Center with { X = boom.Max.X }) - boom.Max.Y, 7f, 9f);
    }

    [Fact]
    public void Helicopters_pass_over_the_arm_of_Stillcranes_crane()
    {
        Scenes.LoadNow("Stillcrane");
        var arm = Scenes.FindObject("Crane jib")!.Transform.Position + new Vector3(12f, 0f, 0f);
        Assert.InRange(AirSpace.LowestOver(arm), 44f, 47f);
        Assert.False(RopeTransport.FliesFree(new Vector3(-12f, 0f, 13f), Vector3.UnitX), "Those that bring a team, too");
        // The same call is made sixty times, because one answer need not be the next. Each place
        // must be above 40 m or more than 5 m beside the arm.
        for (var i = 0; i < 60; i++)
        {
            var from = AirSpace.Entry(new Vector3(49f, 0f, 2f)).Place;
            Assert.True(from.Y > 40f || Math.Abs(from.Z - arm.Z) > 5f, $"One appears below it, at {from:0}");
        }
    }

    [Theory]
    [InlineData(20f, false)]
    [InlineData(48f, true)]
    public void A_crane_is_heard_while_it_turns_and_only_then(float time, bool heard)
    {
        Scenes.LoadNow("Zirodidez");
        Scenes.FindFirst<GameSession>()!.Object.DestroyNow();
        var crane = Scenes.FindObject("Crane top")!;
        // The listener hangs on the crane itself, so distance does not take the sound away.
        new SceneObject("Ear", crane.Transform).Add<SoundListener>();
        // Clocks don't begin anew with a scene.
        Loop.StepFor(140f + time - Maths.Repeat(Clock.Time, 140f), 0.1f);
        Assert.Equal(heard, crane.Get<SoundSource>()!.Playing);
        Assert.Equal(heard, crane.Get<SoundSource>()!.Volume > 0.1f);
    }

    [Fact]
    public void A_beacon_dims_to_dark_within_half_a_second()
    {
        var lamp = new SceneObject("Lamp").Add<Light>();
        var lens = new SceneObject("Lens").Add<MeshRenderer>();
        var beacon = new SceneObject("Warning").Add<AmbientBeacon>(made => (made.rotor, made.lamp, made.lens) = (lamp.Transform, lamp, lens));
        Assert.False(lamp.Enabled);
        beacon.on = true;
        Loop.StepFor(0.6f);
        Assert.True(lamp.Enabled);
        Assert.Equal(beacon.intensity, lamp.Intensity, 3);
        Assert.True(lens.Override.Glow!.Value.R > 0.5f);
        beacon.on = false;
        // Still lit after 0.3 s and dark after 0.6 s: the lamp fades first and is switched off at
        // the end.
        Loop.StepFor(0.3f);
        Assert.True(lamp.Enabled);
        Loop.StepFor(0.3f);
        Assert.False(lamp.Enabled);
        Assert.Equal(0f, lens.Override.Glow!.Value.R);
    }

    [Theory]
    [InlineData(AmbientFlicker.Mode.Hum, 0.97f, 0, 0)]
    [InlineData(AmbientFlicker.Mode.Starter, 0.1f, 4, 40)]
    [InlineData(AmbientFlicker.Mode.Faulty, 0.06f, 60, 400)]
    public void A_tube_fails_as_its_mode_says_and_never_goes_out(AmbientFlicker.Mode mode, float dimmest, int leastDim, int mostDim)
    {
        var tube = new AmbientFlicker { mode = mode, seed = 5 };
        // 4,440 samples are 74 s at 60 a second. The counts in the table are such samples: 4 to 40
        // of them are 0.07 to 0.67 s below half brightness.
        var levels = Enumerable.Range(0, 60 * 74).Select(i => tube.Level(i / 60f)).ToArray();
        Assert.Equal(dimmest, levels.Min(), 2);
        Assert.InRange(levels.Max(), 0.97f, 1f);
        Assert.InRange(levels.Count(level => level < 0.5f), leastDim, mostDim);
    }

    [Fact]
    public void Beacons_flash_with_all_that_hangs_below_them_and_what_was_added_by_hand()
    {
        // What decides is the parent's name and not the renderer's own: the one called Beacon top
        // hangs below Chimney and must stay lit. The lamp on the mast blinks because it is handed
        // over in extraGlows.
        var lens = Below("Beacon", "Lens");
        var other = Below("Chimney", "Beacon top");
        var extra = Below("Mast", "Lamp");
        var blink = new SceneObject("Warning lights").Add<BeaconBlink>(made => made.extraGlows = [extra]);
        var (lit, dark) = (0, 0);
        for (var i = 0; i < 90; i++)
        {
            Loop.Step(1f / 60f);
            Assert.Equal(lens.Hidden, extra.Hidden);
            Assert.False(other.Hidden);
            if (lens.Hidden) dark++;
            else lit++;
        }

        Assert.InRange(lit, 16, 20);
        // Follows from the line above, as each of the 90 frames is either lit or dark: 90 - 20 is
        // 70 and 90 - 16 is 74.
        Assert.InRange(dark, 70, 74);
        Assert.True(blink.Enabled);

        static MeshRenderer Below(string parent, string name) => new SceneObject(name, new SceneObject(parent).Transform).Add<MeshRenderer>();
    }
}
