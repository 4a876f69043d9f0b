/*
 * Checks how particle systems emit, age, collide, make room and hand their particles over for
 * drawing. Tests count what lives after a known time, or call Collect with a view and read the
 * resulting draw list. Time comes from steps of the Loop, or from Advance where a system is
 * paused. The expected numbers follow from rate, life, speed and size.
 */
namespace Quellor.Engine.Tests;

public sealed class ParticleTests : EngineTest
{
    [Fact]
    public void A_full_system_drops_what_comes_and_makes_room_as_particles_die()
    {
        var sparks = new SceneObject("Sparks").Add<Particles>();
        sparks.Max = 3;
        // Lives run from 0.1 to 0.5, and only the first three find room. After 0.25 seconds just
        // the one with 0.3 is left; had the newest been kept instead, all three would still live.
        for (var i = 0; i < 5; i++) sparks.Emit(Vector3.Zero, Vector3.Zero, 1f, 0.1f * (i + 1), Color.White);
        Assert.Equal(3, sparks.Count);
        Loop.StepFor(0.25f);
        Assert.Equal(1, sparks.Count);
        sparks.Emit(Vector3.Zero, Vector3.Zero, 1f, 1f, Color.White);
        Assert.Equal(2, sparks.Count);
    }

    [Fact]
    public void A_full_system_that_makes_room_gives_up_what_is_oldest()
    {
        var smoke = new SceneObject("Smoke").Add<Particles>();
        (smoke.Max, smoke.MakesRoom) = (8, true);
        for (var i = 0; i < 8; i++)
        {
            smoke.Emit(Vector3.Zero, Vector3.Zero, 1f, 1f, Color.White);
            Loop.StepFor(0.1f);
        }

        // Three are about to go anyway; three newer ones come.
        for (var i = 0; i < 3; i++) smoke.Emit(Vector3.Zero, Vector3.Zero, 1f, 1f, Color.White);
        Assert.Equal(8, smoke.Count);
        // When the three come, the old ones are between 0.1 and 0.8 seconds old. If those of 0.8,
        // 0.7 and 0.6 gave way, the oldest left is 0.95 by now and all eight live. Had any other
        // been given up, one of those three would have passed its life of 1.
        Loop.StepFor(0.45f);
        Assert.Equal(8, smoke.Count);
    }

    [Fact]
    public void Falling_ones_come_to_rest_on_the_ground()
    {
        new SceneObject("Ground").Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(20f, 1f, 20f)));
        var chips = new SceneObject("Chips").Add<Particles>();
        (chips.Gravity, chips.Collision) = (1f, new ParticleCollision(~0, 0.3f, 0.5f, 1f));
        for (var i = 0; i < 20; i++) chips.Emit(new Vector3(i * 0.1f, 1f + i * 0.2f, 0f), new Vector3(1f, 0f, 0f), 0.1f, 60f, Color.White);
        Loop.StepFor(5f);
        var bounds = chips.Bounds;
        Loop.StepFor(1f);
        // Exactly equal bounds a second later show that nothing slides or trembles any more.
        Assert.Equal(bounds, chips.Bounds);
        // Bounds reach one and a half sizes around each.
        Assert.Equal(0.05f - 0.15f, bounds.Min.Y, 0.01f);
        // A particle of size 0.1 rests with its center at 0.05, and 0.15 around it gives bounds
        // from -0.1 to 0.2.
        Assert.Equal(0.05f + 0.15f, bounds.Max.Y, 0.01f);
    }

    [Fact]
    public void An_emitting_system_keeps_its_rate_at_any_frame_rate_and_ends_with_its_object()
    {
        foreach (var frame in (ReadOnlySpan<float>)[1f / 144f, 1f / 60f, 1f / 7f])
        {
            var smoke = new SceneObject("Smoke").Add<Particles>(made => (made.Rate, made.Max, made.Life, made.Bursts, made.Looping, made.Duration, made.PlayOnStart, made.DestroyWhenEmpty) =
                (50f, 500, 3f, [new ParticleBurst(0f, 20), new ParticleBurst(1f, 10)], false, 2f, true, true));
            Loop.StepFor(1.9f, frame);
            // Bursts bring 20 + 10, and a rate of 50 brings 95 in 1.9 seconds. None has died yet,
            // as they live for 3. A frame of 1/7 second alone brings about 7, so the range has to
            // be that wide.
            Assert.InRange(smoke.Count, 30 + 85, 30 + 100);
            Loop.StepFor(1f, frame);
            Assert.False(smoke.Playing);
            Loop.StepFor(4f, frame);
            // Emission ends after 2 seconds and the last particles are gone by 5, so at 6.9 the
            // empty system must have removed its object.
            Assert.False(smoke.Exists());
        }
    }

    /// <summary>It is thrown in an update, as shots are.</summary>
    [Theory]
    [InlineData(1f / 60f)]
    [InlineData(0.05f)]
    [InlineData(0.3f)]
    public void A_flash_is_in_one_picture_however_slow_the_machine_is(float frame)
    {
        // The flash lives for 0.03 seconds. A frame of 0.3 is ten times as long, yet the flash has
        // to survive the step it is thrown in. At 1/60 two frames make 0.033, so it is gone after
        // the second step in each case.
        var flash = new SceneObject("Flash").Add<Particles>();
        Loop.On(FramePhase.Input, "Shot", () => flash.Emit(Vector3.Zero, Vector3.Zero, 1f, 0.03f, Color.White));
        Loop.Step(frame);
        // Without this the next step would throw another flash, and the count would not fall to 0.
        Loop.Off(FramePhase.Input, "Shot");
        Assert.Equal(1, flash.Count);
        Loop.Step(frame);
        Assert.Equal(0, flash.Count);
    }

    [Fact]
    public void A_paused_system_moves_only_by_hand()
    {
        var flash = new SceneObject("Flash").Add<Particles>();
        flash.Paused = true;
        flash.Emit(Vector3.Zero, Vector3.UnitZ, 0f, 1f, Color.White);
        Loop.StepFor(3f);
        // The 3 seconds are well past its life of 1, so neither age nor place may follow the Loop
        // while it is paused.
        Assert.Equal(1, flash.Count);
        flash.Advance(0.5f);
        Assert.Equal(0.5f, flash.Bounds.Center.Z, 1e-3f);
        flash.Advance(0.6f);
        Assert.Equal(0, flash.Count);
    }

    [Fact]
    public void Rain_is_seen_as_streaks_and_ends_on_what_it_strikes()
    {
        new SceneObject("Ground").Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f)));
        var rain = new SceneObject("Rain").Add<Particles>(made =>
        {
            (made.Rate, made.Life, made.Size, made.From, made.StopsAt) = (200f, 5f, 0.02f, Emitter.Box(new Vector3(8f, 0f, 8f)), ~0);
            (made.Drift, made.Shape, made.Stretch, made.Material) = ((Vector3.UnitY * -10f, Vector3.UnitY * -10f), ParticleShape.Stretched, new Vector2(0.05f, 1f), new Material("Rain"));
        });
        rain.Transform.Position = new Vector3(0f, 6f, 0f);
        rain.Play();
        Loop.StepFor(3f);
        Assert.InRange(rain.Bounds.Min.Y, -0.05f, 0.5f);
        // Falling 6 at a speed of 10 takes 0.6 seconds, so 200 * 0.6 = 120 drops are in the air.
        // If the ground didn't end them, there would be 600.
        Assert.InRange(rain.Count, 90, 130);
        var seen = new DrawList();
        rain.Collect(seen, new DrawView(DrawPurpose.Picture, default, ~0, new Vector3(0f, 1.7f, -9f), Quaternion.Identity));
        // The streak is as long as the way of 0.05 seconds at a speed of 10, plus the size of
        // 0.02.
        Assert.Equal(0.52f, MathF.Abs(seen.Particles[0].Across.Y), 0.01f);

        // The roof is 3 above the place the rain starts from, so no falling drop meets it. It has
        // to keep the rain off all the same, and 3 seconds are enough for the drops already under
        // way to land.
        new SceneObject("Roof").Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, 9f, 0f), new Vector3(40f, 0.3f, 40f)));
        Loop.StepFor(3f);
        Assert.Equal(0, rain.Count);
    }

    [Fact]
    public void Only_what_is_in_the_picture_is_drawn()
    {
        var eyes = new SceneObject("Eyes").Add<Camera>();
        var smoke = new SceneObject("Smoke").Add<Particles>();
        smoke.Material = new Material("Smoke") { Blend = Blend.Additive };
        // The camera stands at the origin and looks along z: the second puff is behind it and the
        // third far to the side. The fourth has its center outside, but with a size of 8 its rim
        // comes into view.
        foreach (var at in (ReadOnlySpan<Vector3>)[new(0f, 0f, 5f), new(0f, 0f, -9f), new(40f, 0f, 5f), new(9f, 0f, 5f)]) smoke.Emit(at, Vector3.Zero, 8f, 1f, Color.White);
        var seen = new DrawList();
        smoke.Collect(seen, DrawView.Of(eyes, 720));
        // The last one reaches into it.
        Assert.Equal([0f, 9f], seen.Particles.ToArray().Select(static one => one.Place.X));
    }

    [Fact]
    public void What_burns_elsewhere_brings_no_fire_behind_smoke()
    {
        var (fire, smoke) = (Everywhere("Fire"), Everywhere("Smoke"));
        Puff(fire, 10f);
        Puff(smoke, 20f);
        Assert.Equal("Smoke Fire", FromFarToNear());
        Puff(fire, 90f);
        // One system may thus be drawn in several pieces: the fire at 90 goes behind the smoke at
        // 20, while the one at 10 stays in front. Sorted as a whole, the fire could only be on one
        // side.
        Assert.Equal("Fire Smoke Fire", FromFarToNear());

        static Particles Everywhere(string name) => new SceneObject(name).Add<Particles>(made => (made.Material, made.InSlices) = (new Material(name) { Blend = Blend.Alpha }, true));
        static void Puff(Particles system, float away) => system.Emit(Vector3.UnitZ * away, Vector3.Zero, 1f, 1f, Color.White);

        string FromFarToNear()
        {
            var seen = new DrawList();
            foreach (var system in (ReadOnlySpan<Particles>)[fire, smoke]) system.Collect(seen, new DrawView(DrawPurpose.Picture, default, ~0, Vector3.Zero, Quaternion.Identity));
            return string.Join(" ", seen.SeeThrough.ToArray().Order().Select(static thing => thing.Look.Name));
        }
    }

    [Fact]
    public void Clear_rims_of_a_picture_are_known()
    {
        // Four pictures; the last one is full.
        var sheet = Texture.Paint(32, 32, static (x, y) => Color.White.WithAlpha((x > 0.5f && y > 0.5f) || (x % 0.5f is > 0.125f and < 0.25f && y % 0.5f < 0.25f) ? 1f : 0f));
        // Each part is 16 pixels wide. The stripe fills pixels 4 to 8 across and 0 to 8 down; one
        // more on each side, cut off at the border, gives 3/16 = 0.1875 to 9/16 = 0.5625 and 0 to
        // 0.5625.
        var parts = sheet.FilledParts(2);
        // A pixel more on each side, as they are smoothed.
        Assert.Equal(new Vector4(0.1875f, 0f, 0.5625f, 0.5625f), parts[0]);
        Assert.Equal(parts[0], parts[2]);
        Assert.Equal(new Vector4(0f, 0f, 1f, 1f), parts[3]);
        // With four to a side a part has only 8 pixels and is expected to count as full, although
        // the stripe covers just half of it.
        Assert.Equal(new Vector4(0f, 0f, 1f, 1f), sheet.FilledParts(4)[0]);
    }

    [Fact]
    public void Sheets_of_sand_lie_on_the_ground()
    {
        var sand = new SceneObject("Sand").Add<Particles>(static made => (made.Rate, made.Life, made.Shape, made.Material) = (20f, 5f, ParticleShape.Flat, new Material("Sand")));
        sand.Play();
        Loop.StepFor(1f);
        var seen = new DrawList();
        sand.Collect(seen, new DrawView(DrawPurpose.Picture, default, ~0, new Vector3(0f, 1.7f, -9f), Quaternion.Identity));
        // Assert.All passes on an empty list, so there has to be something to look at first.
        Assert.NotEqual(0, seen.Particles.Length);
        Assert.All(seen.Particles.ToArray(), static one => Assert.Equal(0f, MathF.Abs(one.Across.Y) + MathF.Abs(one.Along.Y), 0.001f));
    }

    [Fact]
    public void Mist_is_as_low_as_whoever_places_it_wants()
    {
        var mist = new SceneObject("Mist").Add<Particles>();
        mist.Material = new Material("Mist");
        mist.Emit(new ParticleStart(Vector3.Zero, Vector3.Zero) { Size = new Vector3(5f, 1.2f, 1f) });
        var seen = new DrawList();
        mist.Collect(seen, new DrawView(DrawPurpose.Picture, default, ~0, new Vector3(0f, 1.7f, -9f), Quaternion.Identity));
        // The view isn't turned, so Across lies along x and Along points up y, and they show the
        // width and height given at the start, each for itself.
        Assert.Equal((5f, 1.2f), (seen.Particles[0].Across.X, seen.Particles[0].Along.Y));
    }
}
