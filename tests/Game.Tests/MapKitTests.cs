/*
 * Checks what maps are built of by casting lines, rays and a grenade's round shape at it, or by
 * reading the meshes themselves. Some tests load a whole map with Scenes.LoadNow and probe known
 * spots in it, others have the kit put up one piece and probe that. What a cast meets depends on
 * its layer mask, and several tests send the same line through two masks to show that eyes, shots
 * and feet are treated differently. The spots are plain map coordinates, so moving a thing in a
 * map means moving the lines that aim at it.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>What maps are built of, as shots, feet and eyes meet it.</summary>
public sealed class MapKitTests : GameTest
{
    /// <summary>Past machines, below them and between their legs or wheels, over a counter, and into the middle of them.</summary>
    private static readonly (string Map, Vector3 From, Vector3 To, bool Stops)[] AtMachines =
    [
        ("Stillcrane", new(-14f, 1.3f, 22.7f), new(-8.7f, 1.3f, 22.7f), false),
        ("Stillcrane", new(-11.2f, 5f, 25.8f), new(-11.2f, 5f, 21.8f), true),
        ("Stillcrane", new(-18f, 1.3f, 32.6f), new(-14.7f, 1.3f, 32.6f), false),
        ("Rimeyard", new(-13.25f, 1.3f, 19.75f), new(-10.25f, 1.3f, 16.75f), false),
        ("Rimeyard", new(-13.25f, 1.3f, 20.75f), new(-13.25f, 1.3f, 16.75f), true),
        ("Rimeyard", new(-32f, 1.2f, -4f), new(-32f, 1.2f, -6.4f), false),
        ("Rimeyard", new(-8.5f, 0.45f, 0f), new(-8.5f, 0.45f, 6f), false),
        ("Rimeyard", new(-8.5f, 1.6f, 0f), new(-8.5f, 1.6f, 6f), true),
        ("Rimeyard", new(40.55f, 1.2f, 32.6f), new(39.86f, 1.2f, 35f), false),
        ("Rimeyard", new(-50f, 1.5f, 5.7f), new(-53.8f, 1.5f, 5.7f), true),
        ("Chaffmoor", new(-39.4f, 1.3f, -6.54f), new(-33.2f, 1.3f, -6.86f), false),
        ("Chaffmoor", new(-35.3f, 1.8f, -1f), new(-35.3f, 1.8f, -5f), true),
        ("Kilnscar", new(39.45f, 0.6f, -7f), new(39.45f, 0.6f, -1.5f), false),
        ("Redline", new(-4f, 1.7f, -16.4f), new(1.5f, 1.7f, -16.4f), false),
        ("Panefall", new(-2f, 1.3f, 26.4f), new(-2f, 1.3f, 28.6f), false),
        ("Kilnscar", new(14.4f, 1.5f, -36.45f), new(11.8f, 1.5f, -33.85f), false),
        ("Stillcrane", new(36f, 3f, 15f), new(44f, 3f, 15f), false),
        ("Stillcrane", new(-21.5f, 1.25f, -13.91f), new(-16f, 1.25f, -13.91f), false),
        ("Stillcrane", new(19.6f, 1f, 7f), new(20.6f, 1f, 7f), true),
        ("Nightweir", new(32.7f, 1.5f, 32f), new(32.7f, 1.5f, 38f), false),
        ("Nightweir", new(31f, 1.5f, 32f), new(31f, 1.5f, 35f), true),
        ("Nightweir", new(49.2f, 10f, -9f), new(49.2f, 10f, -12f), true),
        ("Zirodidez", new(-31f, 1f, 19.65f), new(-27f, 1f, 19.65f), false),
        ("Zirodidez", new(-29f, 1f, 19f), new(-29f, 1f, 21f), true),
        ("Redline", new(23f, 1f, -7f), new(21.5f, 1.15f, -9.9f), false),
        ("Rimeyard", new(39f, 1.2f, 3.5f), new(35.5f, 1.2f, -2.6f), false),
        ("Nightweir", new(15f, 1.6f, 1.8f), new(21f, 1.6f, 1.8f), false),
        ("Nightweir", new(30.3f, 4.35f, 2.4f), new(29.75f, 4.35f, 2.4f), false),
        ("Chaffmoor", new(39.6f, 1f, -1.2f), new(40.65f, 1f, -1.2f), false),
        ("Nightweir", new(-11f, 1.057f, -3f), new(-7f, 1.057f, -3f), true),
        ("Dustline", new(-34f, 4.3f, 12f), new(-34f, 4.3f, 14f), true),
        ("Panefall", new(0f, 7.4f, -58f), new(0f, 7.4f, -52f), true),
        ("Panefall", new(-2f, 0.75f, 9.25f), new(2f, 0.75f, 9.25f), false),
        ("Panefall", new(-17f, 0.2f, -74f), new(-17f, 0.2f, -78.5f), false),
        ("Panefall", new(-39.8f, 9.67f, -8f), new(-39.8f, 9.67f, -5f), true),
        ("Rimeyard", new(-3f, 7f, -34f), new(-3f, 7f, -39.9f), true),
        ("Redline", new(36.4f, 1.2f, 4.5f), new(36.4f, 1.2f, 2.2f), false),
        ("Chaffmoor", new(-37.7f, 3.3f, -2f), new(-37.7f, 3.3f, -4f), false),
        ("Kilnscar", new(50f, 13.6f, -39.5f), new(58.8f, 13.6f, -39.5f), false),
        ("Kilnscar", new(50f, 13.6f, -39.5f), new(62f, 13.6f, -39.5f), true),
        ("Kilnscar", new(62f, 13.6f, -39.5f), new(50f, 13.6f, -39.5f), true),
        ("Kilnscar", new(46f, 0.8f, -36f), new(46f, 0.8f, -37.5f), true),
        ("Kilnscar", new(4f, 7f, -3.4f), new(4f, 7f, 1f), true),
        // Into an armory, between the boards of a shelf, over a desk, down to the salt in its pan; at a leg of the lamp tower and the side of the chimney.
        ("Zirodidez", new(-7.16f, 1.6f, 3.2f), new(-7.16f, 1.6f, 4.4f), false),
        ("Zirodidez", new(-6.8f, 1.94f, -8.2f), new(-7.68f, 1.94f, -8.2f), false),
        ("Zirodidez", new(2.6f, 0.95f, -4.35f), new(3.65f, 0.95f, -4.35f), false),
        ("Zirodidez", new(-14f, 1.2f, 25.5f), new(-14f, 0.8f, 25.5f), false),
        ("Zirodidez", new(-42.88f, 2f, 16.5f), new(-42.88f, 2f, 18f), true),
        ("Zirodidez", new(-27.8f, 6f, 43f), new(-27.8f, 6f, 48f), true),
        // Beside the flue of a stove, and at it; over the slope of a skylight, and at its ridge; at a brace that holds up a hoarding.
        ("Emberloft", new(-1.15f, 5.6f, 21.9f), new(-1.15f, 5.6f, 23.2f), false),
        ("Emberloft", new(-0.9f, 5.6f, 21.9f), new(-0.9f, 5.6f, 23.2f), true),
        ("Emberloft", new(-12f, 1.02f, 8f), new(-11f, 1.02f, 8f), false),
        ("Emberloft", new(-12f, 1.02f, 8f), new(-10.15f, 1.02f, 8f), true),
        ("Emberloft", new(-10.9f, 2f, -8.59f), new(-9.1f, 2f, -8.59f), true),
        // At the smaller of two rocks that lie together in a river bed.
        ("Dustline", new(-45.8f, -2.5f, -24f), new(-45.8f, -2.5f, -20f), true),
        // At the luggage on the roof of a bus.
        ("Dustline", new(47.4f, 3.15f, -20f), new(47.4f, 3.15f, -17f), true),
    ];

    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so no case builds with a kit
    /// that another has used. The fixed seed keeps a failure in a built piece repeatable.
    /// </summary>
    private readonly MapKit _kit = new(new Palette(), seed: 1);

    /// <summary>
    /// Distinct gives one test case per map rather than one per line, so a map is loaded once and
    /// its lines are then cast one after another.
    /// </summary>
    public static TheoryData<string> MapsWithMachines => [.. AtMachines.Select(static line => line.Map).Distinct()];

    /// <summary>
    /// A plan gives the width before the place, the expected values the place before the width: "S
    /// 2.4@-2" is 2.4 wide at -2. A leading w makes it a window, s sets the sill and h the head.
    /// Without h a door ends 2.4 above its sill, so s3.6 gives a head of 3.6 + 2.4 = 6. A window
    /// without either runs from 1 to 2.2.
    /// </summary>
    [Theory]
    [InlineData("S 2.4@-2", 'S', -2f, 2.4f, 0f, 2.4f, false)]
    [InlineData("wN 1.6@3", 'N', 3f, 1.6f, 1f, 2.2f, true)]
    [InlineData("W 4@27 h4", 'W', 27f, 4f, 0f, 4f, false)]
    [InlineData("wS 3.4@37.8 s1 h3", 'S', 37.8f, 3.4f, 1f, 3f, true)]
    [InlineData("E 1.8@36.5 s3.6", 'E', 36.5f, 1.8f, 3.6f, 6f, false)]
    public void An_opening_is_read_as_a_plan_lists_it(string plan, char side, float at, float width, float sill, float head, bool window) =>
        Assert.Equal(new Opening(side, at, width, sill, head, window), Assert.Single(Opening.Read(plan)));

    /// <summary>
    /// The slips in turn: no place after the width, a side that doesn't exist, a head of 1.5 below
    /// a sill of 2, and a number with no letter to say what it is. Assert.Throws wants exactly
    /// FormatException, so a parsing error of another type that leaks out fails the test too.
    /// </summary>
    [Theory]
    [InlineData("S 2.4")]
    [InlineData("X 2@1")]
    [InlineData("wS 2@1 s2 h1.5")]
    [InlineData("wS 2@1 0.9")]
    public void A_slip_in_a_plan_is_told(string plan) => Assert.Throws<FormatException>(() => Opening.Read(plan));

    /// <summary>
    /// Both lines run along z = 5 from x = 32 to 35 and differ only in height, so it is the shape
    /// of the jet that decides. One box from the ground to the top of the hull would stop the lower
    /// line as well.
    /// </summary>
    [Fact]
    public void A_jet_on_its_wheels_stops_what_hits_its_hull_and_lets_through_what_flies_below()
    {
        Scenes.LoadNow("Redline");
        Assert.True(Hits(new(32f, 1.5f, 5f), new(35f, 1.5f, 5f)));
        Assert.False(Hits(new(32f, 0.6f, 5f), new(35f, 0.6f, 5f)));
    }

    [Fact]
    public void Players_are_stopped_by_an_engine_that_lies_aslant_not_by_air_beside_it()
    {
        Scenes.LoadNow("Redline");
        // The engine is approached from opposite sides: at x = 21.2 from z = -9.2, at x = 23.3
        // from z = -12.2. The way to "there" must be free, and the short rest up to z = -10.8 must
        // be blocked. That pins its side between -10.3 and -10.8 at one end and between -11.2 and
        // -10.8 at the other, which a collider much wider than the engine would fail.
        foreach (var (x, beside, there) in (ReadOnlySpan<(float, float, float)>)[(21.2f, -9.2f, -10.3f), (23.3f, -12.2f, -11.2f)])
        {
            Assert.False(Physics.Line(new Vector3(x, 0.9f, beside), new Vector3(x, 0.9f, there), PlayerMotor.ClimbMask));
            Assert.True(Physics.Line(new Vector3(x, 0.9f, there), new Vector3(x, 0.9f, -10.8f), PlayerMotor.ClimbMask));
        }
    }

    [Theory, MemberData(nameof(MapsWithMachines))]
    public void Shots_pass_a_machine_where_one_sees_past_it(string map)
    {
        Scenes.LoadNow(map);
        // The table holds pairs that differ only in height, such as Rimeyard at x = -8.5, where
        // 0.45 passes and 1.6 is stopped. A line that passes and starts lower than 1 m must also
        // meet the PlayerClip layer, or players could follow the shot under the machine.
        foreach (var (_, from, to, stops) in AtMachines.Where(line => line.Map == map))
        {
            // The ends of the line stand on both sides of the comparison only so that a failure
            // prints them. The last value alone can differ.
            Assert.Equal((from, to, stops), (from, to, Hits(from, to)));
            // Players neither crawl in nor climb up.
            if (!stops && from.Y < 1f) Assert.True(Physics.Line(from, to, Layers.Mask("PlayerClip")), $"{from} {to}");
        }
    }

    /// <summary>A mark on the wall behind would be hidden by it.</summary>
    [Fact]
    public void A_shot_ends_at_the_open_wing_of_a_gate_where_nobody_can_hide()
    {
        Scenes.LoadNow("Rimeyard");
        // Two heights on the same wing, 1.2 at a bar and 1.6 at a gap between bars, both cast 2.6
        // m towards -z.
        Vector3 bar = new(39.8f, 1.2f, -37f), gap = new(39.8f, 1.6f, -37f), way = new(0f, 0f, -2.6f);
        // The bar stops shots, the gap lets them through, and the environment mask doesn't see the
        // bar at all, so the wing gives no cover from whatever looks or aims by that mask.
        Assert.Equal((true, false, false), (Physics.Line(bar, bar + way, Ballistics.ShotMask), Physics.Line(gap, gap + way, Ballistics.ShotMask), Hits(bar, bar + way)));
        // Feet are stopped even at the height of the gap, as the PlayerClip layer closes the wing
        // where shots pass.
        Assert.True(Physics.Line(gap, gap + way, Layers.Mask("PlayerClip")));
    }

    /// <summary>A pier, a fuse box, the wall beside a spillway, a hangar door, the name over a shop, and a cooler.</summary>
    [Theory]
    [InlineData("Nightweir", 12.6f, 2f, 15f, 12.6f, 16.6f)]
    [InlineData("Nightweir", 5.2f, 1.7f, 9.3f, 4.4f, 9.3f)]
    [InlineData("Nightweir", 43f, 1.6f, -25.75f, 47f, -25.75f)]
    [InlineData("Redline", -14f, 2f, -9.3f, -16.9f, -9.3f)]
    [InlineData("Panefall", -18.6f, 3.27f, -5.5f, -18.6f, -6.42f)]
    [InlineData("Dustline", 21.4f, 2.35f, -14f, 21.4f, -13.1f)]
    public void A_shot_ends_at_what_lies_on_a_wall_and_is_in_nobodys_way(string map, float fromX, float y, float fromZ, float toX, float toZ)
    {
        Scenes.LoadNow(map);
        Vector3 from = new(fromX, y, fromZ), to = new(toX, y, toZ);
        // The first cast proves that the thing stops shots, the second that the environment mask
        // ignores it. The line has to end before the wall behind, since a wall under that mask
        // would turn the second value to true.
        Assert.Equal((true, false), (Physics.Line(from, to, Ballistics.ShotMask), Hits(from, to)));
    }

    [Fact]
    public void Nobody_walks_or_shoots_through_a_tank_on_a_roof()
    {
        Scenes.LoadNow("Dustline");
        Assert.True(Hits(new(30f, 4.9f, -1.5f), new(33f, 4.9f, -1.5f)));
        // It doesn't sound like the wall of its house.
        Assert.True(Physics.Ray(new Vector3(30f, 4.62f, -1.5f), Vector3.UnitX, 3f, Ballistics.ShotMask, out var hit));
        // The ray goes in at 4.62, lower than the line before it, and asks which collider comes
        // first. A hit alone would not do, because the wall of the house would give one too, but
        // of another surface.
        Assert.Equal(SurfaceType.Metal, SurfaceLookup.Classify(hit.Collider));
    }

    [Fact]
    public void One_shoots_and_walks_under_open_stairs_and_up_on_them()
    {
        // Ranges are given as x, z and then height, so this floor has its top at 0. The stair
        // below rises 3 over a run of 5 in z, which puts it at about 2.4 where z = 4 and about 1.5
        // where z = 2.5.
        _kit.Block("Concrete floor", (-10f, 10f), (-10f, 10f), (-1f, 0f), _kit.Palette.Concrete);
        _kit.Stairs("Steel stair", (0f, 2f), (0f, 5f), 3f, 0f, rails: "E");
        // Across the stair, under its upper half and through where one walks.
        Assert.False(Hits(new(-2f, 1.2f, 4f), new(4f, 1.2f, 4f)));
        // At z = 4 a height of 2.3 lies just under the 2.4 of the stair there and meets it,
        // whereas the 1.2 of the line before goes through the open space beneath.
        Assert.True(Hits(new(-2f, 2.3f, 4f), new(4f, 2.3f, 4f)));
        // Straight down at z = 2.5 the cast ends at 1.4, just below the 1.5 of the stair, so it
        // must be a step and not the floor that stops it.
        Assert.True(Hits(new(1f, 4f, 2.5f), new(1f, 1.4f, 2.5f)));
        // The railing holds feet, not bullets.
        Assert.False(Hits(new(-2f, 3f, 4f), new(4f, 3f, 4f)));
        // Starts on the stair at x = 1 and leaves over its edge at x = 2, where the rail on the
        // east side stands. Without the clip layer players would walk off there.
        Assert.True(Physics.Line(new(1f, 3f, 4f), new(4f, 3f, 4f), Layers.Mask("PlayerClip")));
    }

    [Theory]
    [InlineData(2f, 2f, SurfaceType.Wood)]
    [InlineData(10f, 2f, SurfaceType.Water)]
    [InlineData(24f, 0.3f, SurfaceType.Salt)]
    [InlineData(24f, 3f, SurfaceType.Concrete)]
    public void Boots_hear_what_lies_thinly_on_the_ground(float x, float z, SurfaceType expected)
    {
        // A kit of its own, because the dirt has to be in the palette and the shared kit is made
        // with a plain one.
        var kit = new MapKit(new Palette { Dirt = new Dirt("Salt", Color.White, 0.5f, Color.White) }, seed: 1);
        kit.Block("Concrete yard", (-5f, 35f), (-5f, 9f), (-1f, 0f), kit.Palette.Concrete);
        // With a single number for the height the block stands on the ground, here 0.02 thick. So
        // thin a layer is still expected to be met before the concrete whose top is at 0.
        kit.Block("Wood floor", (0f, 4f), (0f, 4f), 0.02f, kit.Palette.Wood);
        kit.Puddle(10f, 2f, 1.5f);
        // The drift runs along z = 0 from x = 20 to 28 and spreads towards +z. At x = 24 there is
        // salt at z = 0.3 and bare concrete again at z = 3, so it must not cover the whole yard.
        kit.Drifts((new Vector2(20f, 0f), new Vector2(28f, 0f), Vector2.UnitY));
        // Casts down from 1 m with the mask of shots and takes the first collider, so a thin layer
        // has to have a collider of its own to be heard.
        Assert.True(Physics.Ray(new Vector3(x, 1f, z), -Vector3.UnitY, 2f, Ballistics.ShotMask, out var hit));
        Assert.Equal(expected, SurfaceLookup.Classify(hit.Collider));
    }

    [Fact]
    public void Rooms_and_holes_are_empty_and_all_around_them_is_solid()
    {
        // The first hollow is a room, x 2 to 5, z -1 to 6 and height 1 to 4. It begins outside the
        // block, whose front is at z = 0, and so is open to the front. The second has no heights
        // and goes through from top to bottom.
        _kit.Block("Concrete block", (0f, 10f), (0f, 10f), 8f, _kit.Palette.Concrete, ((2f, 5f), (-1f, 6f), (1f, 4f)), ((7f, 8f), (7f, 8f)));
        // Goes in through the open front and stops at 5.9, just short of the back wall at z = 6,
        // which the next line then meets.
        Assert.False(Hits(new(3f, 2f, -3f), new(3f, 2f, 5.9f)));
        Assert.True(Hits(new(3f, 2f, 5f), new(3f, 2f, 6.5f)));
        // Up from the middle of the room into its ceiling at 4.
        Assert.True(Hits(new(3f, 3f, 3f), new(3f, 4.5f, 3f)));
        // One metre beside the room the front of the block has to be closed.
        Assert.True(Hits(new(6f, 2f, -3f), new(6f, 2f, 1f)));
        Assert.False(Hits(new(7.5f, 9f, 7.5f), new(7.5f, -1f, 7.5f)));
        // Half a metre beside the shaft, the roof at 8 must still be there.
        Assert.True(Hits(new(6.5f, 9f, 7.5f), new(6.5f, 7f, 7.5f)));
    }

    [Fact]
    public void Courses_run_on_from_a_wall_to_the_ramp_and_the_steps_beside_it()
    {
        // Wall, ramp and steps stand side by side in x with the same z and heights, but ramp and
        // steps climb in different directions. The brick pattern only runs on across the joints if
        // its height follows the height of the wall in all three.
        foreach (var way in (SceneObject[])[
            _kit.Block("Stone wall", (0f, 3f), (0f, 6f), (1f, 4f), _kit.Palette.Brick),
            _kit.Ramp("Stone ramp", (3f, 5f), (0f, 6f), (1f, 4f), towards: 90f, _kit.Palette.Brick),
            _kit.Steps("Stone steps", (5f, 7f), (0f, 6f), (1f, 4f), towards: 180f, _kit.Palette.Brick)])
        {
            var mesh = way.Get<MeshRenderer>()!.Mesh!;
            // Only vertices whose normal is level belong to upright sides. The tops of ramp and
            // steps are left out, as their texture need not follow height.
            var upright = Enumerable.Range(0, mesh.Positions.Length).Where(i => MathF.Abs(mesh.Normals[i].Y) < 0.01f).ToArray();
            // Assert.All passes on an empty list, so without this line a mesh with no upright
            // sides would count as right.
            Assert.NotEmpty(upright);
            Assert.All(upright, i => Assert.Equal(mesh.Positions[i].Y, mesh.Coordinates[i].Y, 0.02f));
        }
    }

    [Fact]
    public void Steep_land_doesnt_draw_its_texture_out()
    {
        // The bank climbs 4 for each 1 in x between x = 3 and 5 and is level on both sides. A
        // texture laid on straight from above would be stretched there by the root of 1 + 4 × 4,
        // about 4.1.
        var mesh = MapKit.Surface("Bank", (0f, 10f), (0f, 4f), 0.5f, static (x, _) => Math.Clamp((x - 3f) * 4f, 0f, 8f), static (_, _, _) => Color.White);
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            int a = mesh.Indices[i], b = mesh.Indices[i + 1], c = mesh.Indices[i + 2];
            Vector2 along = mesh.Coordinates[b] - mesh.Coordinates[a], across = mesh.Coordinates[c] - mesh.Coordinates[a];
            // Both cross products are twice the area of the triangle, once in space and once in
            // the texture, so the factor cancels and the quotient is the stretch. Level ground at
            // one texture unit per metre gives 1. A triangle squeezed to a line in the texture
            // divides by zero and fails.
            Assert.InRange(Vector3.Cross(mesh.Positions[b] - mesh.Positions[a], mesh.Positions[c] - mesh.Positions[a]).Length() / MathF.Abs(along.X * across.Y - along.Y * across.X), 0.7f, 1.5f);
        }
    }

    [Fact]
    public void Land_beyond_the_edges_leaves_out_the_room_behind_a_gate_and_nothing_else()
    {
        // The land is laid before the gate is there, and its mesh is fetched only after both
        // calls, so the hole has to be found in this order of building.
        _kit.FarLand("Hill", MapKit.Field("Hill", (-30f, 30f), (0f, 40f), 2f, 9f, static (_, _) => Color.White), _kit.Palette.Ground);
        _kit.Gate("North", "", Vector3.Zero, 0f, 1);
        var hill = Scenes.FindObject("Hill")!.Get<MeshRenderer>()!.Mesh!;
        var area = 0f;
        for (var i = 0; i < hill.Indices.Length; i += 3)
        {
            Vector3 a = hill.Positions[hill.Indices[i]], b = hill.Positions[hill.Indices[i + 1]], c = hill.Positions[hill.Indices[i + 2]];
            // Half the cross product is the area in space. A slope would add to the sum and make
            // the hole seem smaller, so the comparison with 60 by 40 below needs level land.
            area += Vector3.Cross(b - a, c - a).Length() * 0.5f;
            // Looks at the middle of each triangle, so one that merely touches the edge of the
            // room is allowed. The area check afterwards catches a hole that is too big: between
            // 78 and 85.8 square metres must be missing.
            Assert.False((a + b + c) / 3f is { X: > -5.2f and < 5.2f, Z: < 7.5f });
        }

        // The room's walls are 11 m by 7.8 m on the outside.
        Assert.InRange(60f * 40f - area, 10.4f * 7.5f, 11f * 7.8f);
    }

    [Fact]
    public void The_lamp_over_each_gate_can_be_seen()
    {
        GateFace[] faces = [GateFace.Shed, GateFace.Hangar, GateFace.Tunnel, GateFace.Shop, GateFace.Garage, GateFace.Stairwell, GateFace.Yard, GateFace.Culvert];
        // Gates stand 20 m apart with one for each kind of face, so a lamp hidden by the front of
        // just one kind is found.
        for (var i = 0; i < faces.Length; i++) _kit.Gate(faces[i].Name, "Hall", new Vector3(i * 20f, 0f, 0f), 0f, 1, faces[i]);
        // The point is moved 7 cm towards the viewer at z = -4, so that the line ends in front of
        // the glow and isn't stopped by the fitting that carries it.
        var lamps = Scenes.FindAll<MeshRenderer>().Where(static renderer => renderer.Object.Name == "LampGlow").Select(static lamp => lamp.Transform.Position - Vector3.UnitZ * 0.07f).ToArray();
        Assert.Equal(faces.Length, lamps.Length);
        Assert.All(lamps, static lamp => Assert.False(Physics.Line(new Vector3(lamp.X, 1.6f, -4f), lamp, Ballistics.ShotMask)));
    }

    [Fact]
    public void Rock_leaves_gates_open_and_their_leaves_and_signs_in_sight()
    {
        // Before and Leaf say how far before the face the casts end: rock may stand out up to 10
        // cm at the sign and 17 cm at the leaves without hiding them. The sign spans 3.75 to 4.45
        // in height, above the opening of 3.
        const float High = 3f, SignFrom = 3.75f, SignTo = 4.45f, Before = 0.1f, Leaf = 0.17f;
        // Wherever a face stands, it breaks in another way.
        var faces = Enumerable.Range(0, 8).Select(static i => i * 15f).ToArray();
        // Eight faces 15 m apart. The casts start only 2 m before a face, so they can't meet its
        // neighbour.
        foreach (var z in faces) _kit.Cliff("Rock face", (-30f, 30f), (z, z + 0.3f), 13f, 'S', MapKit.Rock("#8a8a8a"), (-1.6f, 1.6f, 0f, High));
        // What one sees of rock isn't what one bumps into.
        foreach (var seen in Scenes.FindAll<MeshRenderer>()) seen.Object.Add<MeshCollider>(shape => shape.Mesh = seen.Mesh);
        // The leaves lie open on both sides of the gateway, whose edge is at 1.6, so x runs from
        // 1.7 outwards and is mirrored.
        foreach (var z in faces)
            for (var x = 1.7f; x < 3.65f; x += 0.25f)
                for (var y = 0.4f; y < High; y += 0.2f) Assert.False(Hits(new(x, y, z - 2f), new(x, y, z - Leaf)) || Hits(new(-x, y, z - 2f), new(-x, y, z - Leaf)), $"Rock before a leaf at {x}, {y}, {z}");
        foreach (var z in faces)
            for (var x = -1.5f; x <= 1.5f; x += 0.25f)
            {
                // In the gateway itself the cast goes on to 1 m behind the face, because there
                // nothing may be in the way at any depth, while at the sign it ends just before
                // the board.
                for (var y = SignFrom; y <= SignTo; y += 0.1f) Assert.False(Hits(new(x, y, z - 2f), new(x, y, z - Before)), $"Rock before the sign at {x}, {y}, {z}");
                for (var y = 1.5f; y < High - 0.05f; y += 0.1f) Assert.False(Hits(new(x, y, z - 2f), new(x, y, z + 1f)), $"Rock in the gate at {x}, {y}, {z}");
            }
    }

    /// <summary>From aside, the sky showed in joints between blocks. Shots meet a face from its front only, as eyes do.</summary>
    [Fact]
    public void Nobody_looks_through_rock()
    {
        _kit.Cliff("Rock face", (-57f, 51.6f), (-44.3f, -44f), 13f, 'N', MapKit.Rock("#8a8a8a"));
        for (var x = -50f; x < 45f; x += 0.25f)
            for (var y = 9.5f; y < 13f; y += 0.5f)
                foreach (var aside in (ReadOnlySpan<float>)[-20f, 20f])
                {
                    // The eye is 20 m to one side and 22 m before the front at z = -44, so it
                    // looks about 42 degrees aslant, where joints open. Where the first ray meets
                    // the environment, a ray against the Planted layer alone must hit too, at most
                    // 10 cm further on.
                    Vector3 eye = new(x + aside, 1.6f, -22f), way = new Vector3(x, y, -44.5f) - eye;
                    // What is over people's heads stops shots from both sides.
                    if (Physics.Ray(eye, way, 60f, Combatant.EnvMask, out var rock)) Assert.True(Physics.Ray(eye, way, rock.Distance + 0.1f, 1 << GameLayers.Planted, out _), $"A hole at {rock.Point}");
                }
    }

    [Fact]
    public void Twigs_of_a_hedge_grow_neither_into_its_gates_nor_over_their_signs()
    {
        _kit.Hedge("Hedge", (-30f, 30f), (0f, 0.3f), (-1.4f, 6f), 'S', _kit.Palette.Wood, (-1.6f, 1.6f, 0f, 3f));
        var twigs = Scenes.FindAll<MeshRenderer>().Where(static seen => seen.Object.Name == "Hedge shoots").SelectMany(static seen => seen.Mesh!.Positions).ToArray();
        // DoesNotContain passes on an empty list, so a hedge without shoots would prove nothing.
        Assert.NotEmpty(twigs);
        // The opening reaches to 1.6 on both sides, so twigs may grow 20 cm into it from the edge.
        // 4.45 is also the top of the sign in the test of rock.
        Assert.DoesNotContain(twigs, static at => MathF.Abs(at.X) < 1.4f && at.Y < 4.45f);
    }

    [Fact]
    public void Wind_tears_no_flag_or_sail()
    {
        Scenes.LoadNow("Dustline");
        // Cloth is known by the sway effect of its material, so this finds sails and flags
        // whatever their objects are called.
        var cloths = Scenes.FindAll<MeshRenderer>().Where(static seen => seen.Material.Live()?.Effect == SurfaceEffects.Sway).Select(static seen => seen.Mesh!).ToArray();
        Assert.NotEmpty(cloths);
        // Opacity says how far a corner sways.
        foreach (var cloth in cloths)
            foreach (var corner in cloth.Positions.Zip(cloth.Colors).GroupBy(static vertex => vertex.First, static vertex => vertex.Second >> 24))
                Assert.Single(corner.Distinct());
    }

    /// <summary>Players were shot through it by soldiers whom it hid.</summary>
    [Fact]
    public void Washing_hides_people_from_each_other_where_one_sees_cloth()
    {
        // The line is about 9.5 long, and the eyes stand 6 m from it on either side, at right
        // angles to the cloth.
        Vector3 from = new(-22f, 2.1f, 4f), to = new(-13f, 2.1f, 1f), along = (to - from).Direction(), across = Vector3.Cross(Vector3.UnitY, along) * 6f;
        _kit.Laundry(from, to);
        var cloth = Scenes.FindObject("Laundry")!;
        // The visible mesh becomes a collider so that a cast can tell where cloth is really drawn.
        // That cast uses the NoQuery layer only, which keeps other colliders out of the answer.
        cloth.Add<MeshCollider>(shape => shape.Mesh = cloth.Get<MeshRenderer>()!.Mesh);
        var (covered, open, wrong) = (0, 0, 0);
        for (var on = 0.05f; on < 9.4f; on += 0.1f)
            for (var y = 0.7f; y < 2.3f; y += 0.1f)
            {
                var at = from + along * on;
                Vector3 one = at with { Y = y } + across, other = at with { Y = y } - across;
                var isCloth = Physics.Line(one, other, 1 << GameLayers.NoQuery);
                if (isCloth) covered++;
                else open++;
                // Cloth and a clear view together are wrong, and so are no cloth and a blocked
                // view. Both directions are asked, since a one-sided cover would let one of two
                // people shoot unseen.
                if (isCloth == Combatant.CanSee(one, other) || isCloth == Combatant.CanSee(other, one)) wrong++;
                // Washing hides people but gives no protection: shots go through it at every
                // sampled point.
                Assert.False(Physics.Line(one, other, Ballistics.ShotMask));
            }

        // Guards against an empty proof, as with no cloth or nothing but cloth the next check
        // could pass for the wrong reason.
        Assert.True(covered > 300 && open > 300, $"{covered} {open}");
        // About 1,500 points are sampled, so some 45 may disagree. That leaves room for edges
        // where the shape that blocks sight doesn't follow the mesh exactly.
        Assert.InRange(wrong, 0, 0.03f * (covered + open));
    }

    [Fact]
    public void A_wire_fence_stops_neither_eyes_nor_shots_but_feet_and_grenades()
    {
        _kit.Fence((-4f, 4f), (0f, 0.1f), 3f);
        Vector3 here = new(1f, 1.4f, -2f), there = new(1f, 1.4f, 2f);
        // Trace returns false when nothing is hit within the 4 m, which end well behind the wire.
        Assert.Equal((true, false), (Combatant.CanSee(here, there), Ballistics.Trace(here, Vector3.UnitZ, 4f, null, Team.Players, out _)));
        Assert.True(Physics.Line(here, there, PlayerMotor.ClimbMask));
        // The shell is cast with its radius.
        Assert.True(ThrowGlass.Cast(here, ThrowForm.Shell.Radius, Vector3.UnitZ, out _, 4f, Combatant.EnvMask, StartOverlap.Skip));
    }

    /// <summary>A mark on the plain front behind would be hidden by it.</summary>
    [Fact]
    public void A_shot_ends_at_rock_that_stands_out_before_what_one_bumps_into()
    {
        // Has to be set before the bench is built, or the bench would be made without it.
        _kit.RockWork = new RockWork(Standing: null, Drilled: true);
        _kit.Bench("Rock bench", (-20f, 20f), (0f, 0.9f), 8f, 'S', MapKit.Rock("#8a8a8a"));
        for (var x = -18f; x < 18.5f; x += 1f)
        {
            var chest = new Vector3(x, 1.3f, -2f);
            Assert.True(Physics.Ray(chest, Vector3.UnitZ, 3f, Ballistics.ShotMask, out var hit));
            // The plain front is at z = 0, so the shot must end on rock that stands out between 1
            // and 36 cm.
            Assert.InRange(hit.Point.Z, -0.36f, -0.01f);
            // Up to 1 mm before the front the environment mask meets nothing, so the rock that
            // catches shots doesn't get in anybody's way.
            Assert.False(Hits(chest, chest with { Z = -0.001f }));
        }
    }

    /// <summary>
    /// Asks only about the environment mask, despite its name. Shots have a mask of their own that
    /// meets more, such as the bar of a gate or a fuse box, so use Ballistics.ShotMask where a
    /// bullet is meant.
    /// </summary>
    private static bool Hits(Vector3 from, Vector3 to) => Physics.Line(from, to, Combatant.EnvMask);
}
