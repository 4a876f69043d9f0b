/*
 * Checks the physics queries and the character controller against scenes built from plain boxes,
 * wedges and meshes. The query tests compare Physics with a slower or differently shaped way to
 * the same answer, or with distances that can be worked out by hand. The character tests drive a
 * CharacterController through many small moves and check the bounds that its position must keep.
 * Box, Wedge, Walker and Walk build the scenes and drive the moves; random places come from Dice
 * with a fixed number.
 */
namespace Quellor.Engine.Tests;

public sealed class PhysicsTests : EngineTest
{
    /// <summary>
    /// Size is the full extent: a box of size 2 at the origin reaches from -1 to 1. The hand-worked
    /// distances below count on that.
    /// </summary>
    private static SceneObject Box(Vector3 center, Vector3 size, Quaternion? turn = null)
    {
        var box = new SceneObject("Box");
        box.Transform.SetPose(center, turn ?? Quaternion.Identity);
        box.Add<BoxCollider>(collider => collider.Size = size);
        return box;
    }

    [Fact]
    public void Questions_find_what_testing_every_collider_finds()
    {
        var dice = new Dice(3);
        var colliders = new List<Collider>();
        for (var i = 0; i < 300; i++)
        {
            var thing = new SceneObject("Thing");
            thing.Transform.SetPose(dice.InsideSphere() * 20f, Look.Euler(dice.OnSphere() * 180f));
            colliders.Add((i % 4) switch
            {
                0 => thing.Add<BoxCollider>(box => box.Size = new Vector3(dice.Range(0.2f, 3f), dice.Range(0.2f, 3f), 1f)),
                1 => thing.Add<SphereCollider>(ball => ball.Radius = dice.Range(0.2f, 1.5f)),
                2 => thing.Add<CapsuleCollider>(capsule => (capsule.Radius, capsule.Height, capsule.Axis) = (0.4f, dice.Range(1f, 3f), (CapsuleAxis)(i % 3))),
                _ => thing.Add<MeshCollider>(wedge => (wedge.Mesh, wedge.Convex) = (Wedge(), true)),
            });
        }

        var found = 0;
        // Has room for every collider, so OverlapSphere can never cut its answer short.
        var touched = new Collider[colliders.Count];
        for (var i = 0; i < 3000; i++)
        {
            // Moves one of the first thirty colliders between queries, so the answers stay right
            // only if Physics notices the new place.
            if (i % 100 == 0) colliders[i / 100].Transform.Position = dice.InsideSphere() * 20f;
            var origin = dice.InsideSphere() * 25f;
            var direction = dice.OnSphere();
            var expected = 40f;
            // Each hit shortens the reach for the colliders after it, so expected ends as the
            // nearest distance, or stays 40 if nothing is met.
            foreach (var collider in colliders)
                if (collider.Ray(origin, direction, expected, out var own)) expected = own.Distance;
            var hit = Physics.Ray(origin, direction, 40f, Physics.Everything, out var nearest);
            Assert.Equal(expected < 40f, hit);
            if (!hit) continue;
            found++;
            Assert.Equal(expected, nearest.Distance, 1e-3f);
            Assert.True(Vector3.Dot(nearest.Normal, direction) < 1e-3f);
            var radius = dice.Range(0.1f, 4f);
            var near = touched.Take(Physics.OverlapSphere(origin, radius, Physics.Everything, touched)).ToHashSet();
            foreach (var collider in colliders)
            {
                // From inside a collider the closest point is the origin itself, so the gap is
                // minus the radius and the collider must be listed. Gaps within a millimetre of
                // zero may go either way through rounding.
                var gap = Vector3.Distance(collider.ClosestPoint(origin), origin) - radius;
                Assert.True(MathF.Abs(gap) < 1e-3f || gap < 0f == near.Contains(collider));
            }

            // A thin sphere goes as far as the ray, or a little less.
            Assert.True(!Physics.SphereCast(origin, 0.001f, direction, 40f, Physics.Everything, out var swept) || swept.Distance <= expected + 0.01f);
        }

        // Guards against an empty success: the comparisons after the continue run only for rays
        // that hit something.
        Assert.True(found > 500);
    }

    [Fact]
    public void A_box_is_the_same_whatever_it_is_made_of()
    {
        var dice = new Dice(8);
        var at = new Vector3(3f, -2f, 5f);
        var size = new Vector3(1.2f, 2f, 0.7f);
        var mesh = new MeshBuilder().Box(Vector3.Zero, size).Build("Box");
        // Three bodies share one pose but have a layer each, so a mask of a single layer asks one
        // of them alone.
        Thing<BoxCollider>(20, box => box.Size = size);
        Thing<MeshCollider>(21, solid => (solid.Mesh, solid.Convex) = (mesh, true));
        Thing<MeshCollider>(22, shell => shell.Mesh = mesh);

        var met = 0;
        for (var i = 0; i < 8000; i++)
        {
            // Starts at least 2.5 m from the centre. The box's corners are about 1.22 m away and
            // the leaning capsule reaches 0.5 m, so no query starts in touch with the body.
            var origin = at + dice.OnSphere() * dice.Range(2.5f, 6f);
            var way = at + dice.InsideSphere() * 1.8f - origin;
            var lean = dice.OnSphere() * 0.3f;
            var expected = Distance(20);
            // A miss leaves no distance above zero, so this counts the hits. The range checked at
            // the end makes sure that both hits and misses were compared.
            if (expected > 0f) met++;
            Assert.Equal(expected, Distance(21), 0.01f);
            Assert.Equal(expected, Distance(22), 0.01f);

            // Uses i, origin, way and lean of the current round, so the three layers get exactly
            // the same question; i % 3 picks ray, sphere or capsule.
            float Distance(int layer)
            {
                RayHit hit;
                _ = (i % 3) switch
                {
                    0 => Physics.Ray(origin, way, 9f, 1 << layer, out hit),
                    1 => Physics.SphereCast(origin, 0.3f, way, 9f, 1 << layer, out hit),
                    _ => Physics.CapsuleCast(origin - lean, origin + lean, 0.2f, way, 9f, 1 << layer, out hit),
                };
                return hit.Distance;
            }
        }

        Assert.InRange(met, 2000, 7500);

        void Thing<T>(int layer, Action<T> setUp) where T : Collider, new()
        {
            var thing = new SceneObject("Thing") { Layer = layer };
            thing.Transform.SetPose(at, Look.Euler(20f, 30f, 40f));
            thing.Add(setUp);
        }
    }

    [Fact]
    public void A_solid_with_more_corners_than_can_be_kept_is_met_near_its_surface_from_every_side()
    {
        new SceneObject("Boulder").Add<MeshCollider>(static hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Ellipsoid(Vector3.Zero, Vector3.One, 16).Build("Boulder"), true));
        var dice = new Dice(6);
        for (var i = 0; i < 2000; i++)
        {
            var side = dice.OnSphere();
            Assert.True(Physics.Ray(side * 3f, -side, 3f, Physics.Everything, out var hit));
            // A unit sphere would be met at 2. The reduced hull may lie up to 0.25 m below that
            // surface, but hardly above it.
            Assert.InRange(hit.Distance, 1.99f, 2.25f);
        }
    }

    [Fact]
    public void A_ray_ignores_what_it_starts_in_and_the_back_of_triangles()
    {
        Box(Vector3.Zero, new Vector3(2f));
        Box(new Vector3(0f, 0f, 5f), new Vector3(2f));
        Assert.True(Physics.Ray(Vector3.Zero, Vector3.UnitZ, 20f, Physics.Everything, out var hit));
        // The box around the origin is passed over; the near face of the other one lies at 5 - 1 =
        // 4.
        Assert.Equal(4f, hit.Distance, 1e-4f);

        var floor = new SceneObject("Floor");
        floor.Transform.Position = new Vector3(50f, 0f, 0f);
        floor.Add<MeshCollider>(mesh => mesh.Mesh = new Mesh
        {
            Positions = [new(-1f, 0f, -1f), new(-1f, 0f, 1f), new(1f, 0f, 1f), new(1f, 0f, -1f)], Indices = [0, 1, 2, 0, 2, 3],
        }.Changed());
        Assert.True(Physics.Ray(new Vector3(50f, 1f, 0f), -Vector3.UnitY, 5f, Physics.Everything, out hit));
        Assert.Equal(Vector3.UnitY, hit.Normal);
        Assert.False(Physics.Ray(new Vector3(50f, -1f, 0f), Vector3.UnitY, 5f, Physics.Everything, out _));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_is_deep_inside_something_strikes_it_against_its_way(bool box)
    {
        if (box) Box(Vector3.Zero, new Vector3(2f));
        else new SceneObject("Wedge").Add<MeshCollider>(static hull => (hull.Mesh, hull.Convex) = (Wedge(), true));
        var way = Vector3.Normalize(new Vector3(1f, 2f, 3f));
        // The small sphere lies wholly within either body, touching no face, so there is no
        // surface to take a normal from. Entering reports distance 0 and the reverse of the
        // sweep's direction instead.
        Assert.True(Physics.SphereCast(new Vector3(0.1f, 0.3f, 0.4f), 0.05f, way, 1f, Physics.Everything, out var hit, StartOverlap.Entering));
        Assert.Equal((0f, true), (hit.Distance, Vector3.Distance(hit.Normal, -way) < 1e-5f));
    }

    [Fact]
    public void A_sweep_reports_or_skips_what_it_touches_at_its_start()
    {
        Box(Vector3.Zero, new Vector3(2f));
        Box(new Vector3(0f, 0f, 6f), new Vector3(2f));
        Span<RayHit> hits = new RayHit[4];
        // At 1.2 with radius 0.5 the sphere reaches back to 0.7, into the first box. SphereCastAll
        // lists that box with distance 0 and a zero point.
        Assert.Equal(2, Physics.SphereCastAll(new Vector3(0f, 0f, 1.2f), 0.5f, Vector3.UnitZ, 10f, Physics.Everything, hits));
        Assert.Equal((0f, Vector3.Zero), (hits[0].Distance, hits[0].Point));
        Assert.True(Physics.SphereCast(new Vector3(0f, 0f, 1.2f), 0.5f, Vector3.UnitZ, 10f, Physics.Everything, out var hit));
        // The plain cast leaves out the box it starts in. The next one has its face at 5, so the
        // way is 5 - 0.5 - 1.2 = 3.3.
        Assert.Equal(3.3f, hit.Distance, 1e-3f);
    }

    [Fact]
    public void Layers_triggers_and_switched_off_colliders_are_left_out()
    {
        var box = Box(Vector3.Zero, new Vector3(2f));
        box.Layer = 9;
        var eye = new Vector3(0f, 0f, -5f);
        Assert.False(Physics.Ray(eye, Vector3.UnitZ, 9f, ~(1 << 9), out _));
        Assert.True(Physics.Ray(eye, Vector3.UnitZ, 9f, 1 << 9, out _));
        // The changes add up: from here on the box is a trigger, and it still is when it is
        // switched off below.
        box.Get<BoxCollider>()!.IsTrigger = true;
        Assert.False(Physics.Ray(eye, Vector3.UnitZ, 9f, 1 << 9, out _));
        Assert.True(Physics.Ray(eye, Vector3.UnitZ, 9f, 1 << 9, out _, Triggers.Include));
        box.SetActive(false);
        Assert.False(Physics.Ray(eye, Vector3.UnitZ, 9f, 1 << 9, out _, Triggers.Include));
    }

    [Fact]
    public void What_has_moved_is_met_where_and_as_what_it_is_now_whoever_asked_before()
    {
        var box = Box(Vector3.Zero, new Vector3(2f));
        box.Layer = 9;
        Assert.Equal((true, false), Seen(9));
        box.Transform.Position = Vector3.UnitY * 5f;
        // Asks for layer 8 first, on purpose: a query that has no interest in the box must not use
        // up the news of its move before layer 9 is asked.
        Assert.Equal((false, false), Seen(8));
        Assert.Equal((false, true), Seen(9));
        box.Transform.Position = Vector3.Zero;
        box.Layer = 8;
        Assert.Equal((false, false), Seen(9));
        Assert.Equal((true, false), Seen(8));
        box.Transform.Position = Vector3.UnitY * 5f;
        Assert.Equal((false, true), Seen(8));

        // The two rays are 5 m apart and the box is 2 m high, so at most one of them can meet it.
        static (bool Below, bool Above) Seen(int layer) => (Crosses(0f, layer), Crosses(5f, layer));
        static bool Crosses(float height, int layer) => Physics.Ray(new Vector3(0f, height, -5f), Vector3.UnitZ, 9f, 1 << layer, out _);
    }

    [Fact]
    public void What_is_not_a_number_is_refused_once_aloud_and_spoils_nothing()
    {
        var eye = new Vector3(0f, 0f, -5f);
        for (var i = 0; i < 20; i++) Box(new Vector3(0f, 0f, i * 3f), new Vector3(2f));
        var lost = Box(new Vector3(0f, 0f, -2f), new Vector3(0.5f));
        // At its old place this box would be met at 2.75, before the first of the row at 4, so a
        // stale entry would show in the distance.
        lost.Transform.Position = new Vector3(0f, float.NaN, 0f);
        Assert.True(Physics.Ray(eye, Vector3.UnitZ, 90f, Physics.Everything, out var hit));
        Assert.Equal(4f, hit.Distance);
        Assert.Single(Errors);
        Assert.False(Physics.Ray(eye with { X = float.NaN }, Vector3.UnitZ, 9f, Physics.Everything, out _));
        Assert.False(Physics.SphereCast(eye, float.PositiveInfinity, Vector3.UnitZ, 9f, Physics.Everything, out _));
        // The lost box gave the first error; the two bad queries together add only one more.
        Assert.Equal(2, Errors.Count);
        var walker = Walker(new Vector3(30f, 0f, 0f));
        walker.Move(new Vector3(float.NaN, 0f, 1f));
        Assert.Equal(new Vector3(30f, 0f, 0f), walker.Transform.Position);
        // What is nowhere is in nobody's way, also once the tree is built anew.
        walker.Move(Vector3.UnitX);
        Box(new Vector3(40f, 0f, 0f), Vector3.One).Transform.Position = new Vector3(float.NaN);
        Loop.StepFor(3f);
        // There is no floor here and the walker sinks with each move, so only Z is checked.
        Walk(walker, new Vector3(0f, 0f, 4f), 1f);
        Assert.Equal(4f, walker.Transform.Position.Z, 0.1f);
    }

    [Fact]
    public void A_character_climbs_stairs_stops_at_walls_and_ducks_under_beams()
    {
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(40f, 1f, 40f));
        for (var i = 0; i < 6; i++) Box(new Vector3(0f, 0.1f + i * 0.2f, 3f + i * 0.3f), new Vector3(2f, 0.2f + i * 0.4f, 0.3f));
        Box(new Vector3(0f, 0.6f, 7f), new Vector3(2f, 1.2f, 5f));
        // Its underside is at 2.5 and the landing at 1.2. It starts at Z 7.5, where the standing
        // walker is held up.
        Box(new Vector3(0f, 3.2f, 8f), new Vector3(2f, 1.4f, 1f));
        var walker = Walker(Vector3.Zero);
        Walk(walker, new Vector3(0f, 0f, 4f), 3f);
        // Up six steps, then held by the beam 1.3 m above the landing.
        Assert.Equal(1.2f, walker.Transform.Position.Y, 0.03f);
        Assert.InRange(walker.Transform.Position.Z, 6.5f, 7.2f);
        walker.Height = 1.1f;
        // Half the new height, which keeps the feet at the transform's position while the head
        // comes down.
        walker.Center = new Vector3(0f, 0.55f, 0f);
        Walk(walker, new Vector3(0f, 0f, 4f), 0.2f);
        Assert.InRange(walker.Transform.Position.Z, 7.5f, 8.5f);
    }

    [Fact]
    public void Nothing_traps_or_swallows_a_character_among_random_wedges()
    {
        var dice = new Dice(11);
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f));
        for (var i = 0; i < 220; i++)
        {
            var place = new Vector3(dice.Range(-14f, 14f), dice.Range(-0.4f, 1f), dice.Range(-14f, 14f));
            // Boxes centred within 2 m of the middle are dropped, as the walker starts there and
            // is put back there.
            if (place.Flat().Length() > 2f) Box(place, new Vector3(dice.Range(0.3f, 3f), dice.Range(0.2f, 2f), dice.Range(0.3f, 3f)), Look.Euler(dice.OnSphere() * 40f));
        }

        var walker = Walker(Vector3.Zero);
        var fall = 0f;
        var worst = 0f;
        var anchor = Vector3.Zero;
        var still = 0;
        var longest = 0;
        var way = Vector3.UnitZ;
        for (var i = 0; i < 12_000; i++)
        {
            if (i % 40 == 0) way = Look.Yaw(dice.Range(0f, 360f)).Forward();
            // Falling speed grows by 0.2 per move of 0.02 s, up to 20. On the ground it goes back
            // to 0.1, which still presses him down a little.
            fall = walker.IsGrounded ? 0.1f : Math.Min(fall + 0.2f, 20f);
            walker.Move(way * 0.1f - Vector3.UnitY * (fall * 0.02f));
            var at = walker.Transform.Position;
            // Counts the moves since he last got 0.4 m away from the anchor. The limit of 500 is
            // 10 s, or more than twelve changes of direction.
            if (Vector3.Distance(anchor, at) > 0.4f) (anchor, still) = (at, 0);
            longest = Math.Max(longest, ++still);
            Assert.True(at.Y > -0.1f, "fell through the floor");
            // Measures with a capsule 1.8 m high and 0.35 m in radius at the walker's place. The
            // filter leaves out the walker, who would otherwise overlap with himself.
            if (Physics.World.Deepest(new CapsuleVolume(at + new Vector3(0f, 0.35f, 0f), at + new Vector3(0f, 1.45f, 0f), 0.35f), new QueryFilter(~0, Triggers.Ignore, walker), out _, out var depth))
                worst = Math.Max(worst, depth);
            // Puts him back long before the floor ends, 30 m from the middle, so a fall below it
            // can only mean that he went through.
            if (at.Flat().Length() > 16f) walker.Transform.Position = Vector3.Zero;
        }

        Assert.True(worst < 0.01f, $"overlap of {worst} m");
        Assert.True(longest < 500, $"stuck for {longest * 0.02f} s");
    }

    /// <summary>Each of two walls pushes him into the other.</summary>
    [Fact]
    public void Nobody_rises_in_a_wall_that_holds_him()
    {
        // The walls reach to 0.5 and -0.5, so they overlap around the walker. Without a hold, the
        // 0.05 down in each of the 100 or so moves would sink him by 5 m.
        Box(new Vector3(-1.25f, 0f, 0f), new Vector3(3.5f, 8f, 8f));
        Box(new Vector3(1.25f, 0f, 0f), new Vector3(3.5f, 8f, 8f));
        var walker = Walker(Vector3.Zero);
        Walk(walker, Vector3.UnitX, 2f);
        Assert.InRange(walker.Transform.Position.Y, -0.1f, 0.1f);
    }

    [Fact]
    public void Nobody_is_pushed_through_a_thin_wall()
    {
        Box(new Vector3(0f, -0.5f, 0f), new Vector3(20f, 1f, 20f));
        Box(new Vector3(1f, 1.5f, 0f), new Vector3(0.3f, 3f, 20f));
        var dice = new Dice(5);
        var walker = Walker(Vector3.Zero);
        var shield = Box(Vector3.Zero, new Vector3(0.1f, 1.2f, 0.8f));
        for (var i = 0; i < 300; i++)
        {
            // The wall's near face is at 0.85. With a radius of 0.35 he stands about 2 cm in front
            // of it, so any push towards it has to be stopped there.
            walker.Transform.Position = new Vector3(0.48f, 0.01f, 0f);
            shield.Transform.SetPose(new Vector3(-3f, 1f, 0f), Look.Euler(dice.OnSphere() * 50f));
            Walk(walker, Vector3.Zero, 0.04f);
            // The shield is set down inside him, further on by 0.15 each time, as a blow would
            // drive it, with only two moves between to get clear.
            for (var x = dice.Range(0f, 0.3f); x < 0.6f; x += 0.15f)
            {
                shield.Transform.Position = new Vector3(x, 1f, dice.Range(-0.3f, 0.3f));
                Walk(walker, Vector3.UnitX * dice.Range(0f, 10f), 0.04f);
            }

            Assert.True(walker.Transform.Position.X < 0.85f, $"Blow {i} pushed him to {walker.Transform.Position}.");
        }
    }

    /// <summary>In short frames, a step leads further than the move itself.</summary>
    [Theory]
    [InlineData(28f, 60f)]
    [InlineData(28f, 240f)]
    [InlineData(28f, 500f)]
    [InlineData(40f, 240f)]
    public void Nobody_gains_speed_on_the_edge_of_a_ramp(float slope, float rate)
    {
        Box(Vector3.Zero, new Vector3(2f, 0.2f, 90f)).Transform.Rotation = Look.Euler(-slope, 0f);
        // The ramp ends at 1 to the side, so his centre is beyond it and only the flank of the
        // capsule meets the edge.
        for (var aside = 1.1f; aside < 1.36f; aside += 0.02f)
        {
            var walker = Walker(new Vector3(aside, 0.15f, 0f));
            // One second at 4 m/s, whatever the rate, so beyond 4.1 he would have gained speed
            // from the edge.
            for (var i = 0; i < rate; i++) walker.Move(Vector3.UnitZ * (4f / rate));
            Assert.InRange(walker.Transform.Position.Z, 0f, 4.1f);
            // Has to go at once, or the next walker would start inside this one.
            walker.Object.DestroyNow();
        }
    }

    /// <summary>Like the ends of a pile of steel bars, of which each stands out a little more or less than the next.</summary>
    [Theory]
    [InlineData(60f)]
    [InlineData(144f)]
    public void Nobody_walks_up_an_uneven_wall(float rate)
    {
        var dice = new Dice(9);
        Box(-Vector3.UnitY, new Vector3(9f, 2f, 9f));
        Box(new Vector3(0f, 0.55f, 1f), new Vector3(0.8f, 1.1f, 2f));
        // The bars' ends stand out from the block's face by up to 6 cm, with gaps of about 3 cm
        // between bars, which gives many small ledges.
        for (var up = 0.2f; up < 1f; up += 0.105f)
            for (var x = -0.35f; x < 0.36f; x += 0.115f) Box(new Vector3(x, up, 1f - dice.Range(0f, 0.03f)), new Vector3(0.08f, 0.08f, 2f + dice.Range(0f, 0.06f)));
        for (var yaw = -60f; yaw <= 60f; yaw += 6f)
        {
            var walker = Walker(new Vector3(-0.02f * yaw, 0.01f, -0.5f));
            for (var i = 0; i < 1.5f * rate; i++)
            {
                // The move is level, so any height comes from the controller's own stepping; it is
                // checked after every move, as he might slide down again.
                walker.Move(Look.Yaw(yaw).Forward() * (2.5f / rate));
                Assert.InRange(walker.Transform.Position.Y, 0f, 0.45f);
            }

            walker.Object.DestroyNow();
        }
    }

    /// <summary>Whoever leans towards a wall beside a ramp stands on no more than its edge, as the gap is too narrow for him.</summary>
    [Theory]
    [InlineData(20f)]
    [InlineData(60f)]
    [InlineData(144f)]
    public void The_gap_between_a_ramp_and_a_wall_holds_nobody(float rate)
    {
        Box(-Vector3.UnitY, new Vector3(20f, 2f, 20f));
        Box(Vector3.Zero, new Vector3(2f, 0.2f, 15f)).Transform.Rotation = Look.Euler(-25f, 0f);
        // Its face is at 1.7 and the ramp's edge at 1, which leaves 0.7 m, just the width of the
        // walker.
        Box(new Vector3(1.85f, 2f, 0f), new Vector3(0.3f, 4f, 20f));
        for (var yaw = 0f; yaw < 45f; yaw += 5f)
        {
            var walker = Walker(new Vector3(1.2f, 0.01f, -1f));
            for (var i = 0; i < rate; i++) walker.Move(Look.Yaw(yaw).Forward() * (4.6f / rate));
            // He starts on the floor, so at least 0.7 m of height shows that he was carried up the
            // ramp and not held in the gap, even when heading up to 40 degrees aside.
            Assert.InRange(walker.Transform.Position.Y, 0.7f, 2f);
            walker.Object.DestroyNow();
        }
    }

    private static CharacterController Walker(Vector3 at)
    {
        var walker = new SceneObject("Walker");
        walker.Transform.Position = at;
        return walker.Add<CharacterController>();
    }

    /// <summary>
    /// Moves in steps of 0.02 s. The 0.05 m down is added to every step, also at zero speed, and
    /// keeps him on the floor where there is one.
    /// </summary>
    private static void Walk(CharacterController walker, Vector3 speed, float seconds)
    {
        for (var t = 0f; t < seconds; t += 0.02f) walker.Move(speed * 0.02f - Vector3.UnitY * 0.05f);
    }

    /// <summary>
    /// Has corners but no triangles, so it serves only for colliders with Convex set. The floor is
    /// flat, and the slope rises from Z -1 to a height of 1 at Z 1.
    /// </summary>
    private static Mesh Wedge() => new Mesh
    {
        Positions = [new(-1f, 0f, -1f), new(1f, 0f, -1f), new(-1f, 0f, 1f), new(1f, 0f, 1f), new(-1f, 1f, 1f), new(1f, 1f, 1f)],
    }.Changed();
}
