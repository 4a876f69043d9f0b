/*
 * Builds meshes from simple pieces and checks their shape, shading and texture, the order in which
 * groups are drawn, and what the simplifier leaves of them. Most simplifier tests go the same way:
 * build a detailed mesh, call Reduce with the size that may go unnoticed, Build the result, then
 * measure it. Two helpers do the measuring without any rendering: Seen sends a ray at a mesh, and
 * BrightnessAt reads the colour of flat ground from above.
 */
namespace Quellor.Engine.Tests;

public sealed class MeshTests : EngineTest
{
    private const float Round = MathF.PI;
    private static readonly Color Paint = new(1f, 0f, 0f);

    /// <summary>
    /// The volumes follow from the sizes in Add. The box is 2 * 3 * 4 = 24; its bevels cut 0.15² /
    /// 2 from 36 metres of edge, about 0.4. The cone narrows from radius 1 to 0.5 over a height of
    /// 2, which gives π * 2/3 * (1 + 0.5 + 0.25) = 7π/6.
    /// </summary>
    public static TheoryData<string, float> Pieces => new()
    {
        // piece, volume
        { "box", 24f }, { "bevel", 23.6f }, { "worn bevel", 23.6f }, { "wedge", 12f }, { "cylinder", Round * 2f }, { "cone", Round * 7f / 6f }, { "lathe", Round * 3f },
        { "tube", Round * 0.25f * 3f }, { "ball", Round * 4f / 3f }, { "capsule", Round * (2f + 4f / 3f) }, { "hook", 6f }, { "bevelled hook", 5.97f },
    };

    /// <summary>The volume inside is right only if every side is there and faces outwards.</summary>
    [Theory, MemberData(nameof(Pieces))]
    public void Every_piece_is_closed_and_faces_outwards_however_it_is_placed(string piece, float volume)
    {
        var builder = new MeshBuilder();
        // Mirroring turns the corners' order around, so the builder has to turn it back. Otherwise
        // the third copy would count as negative, and the sum would be 1 + 2 - 1 = 2 volumes
        // instead of 4.
        foreach (var scale in (ReadOnlySpan<Vector3>)[Vector3.One, new(1f, 2f, 1f), new(-1f, 1f, 1f)])
        {
            builder.Push(new Vector3(3f, -2f, 5f), Look.Euler(30f, 70f, 20f), scale);
            Add(builder, piece);
            builder.Pop();
        }

        var mesh = builder.Build(piece);
        var measured = 0f;
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            Vector3 a = mesh.Positions[mesh.Indices[i]], b = mesh.Positions[mesh.Indices[i + 1]], c = mesh.Positions[mesh.Indices[i + 2]];
            // The signed volume between the origin and the face. Faces that look away from the
            // origin add and those that look towards it subtract, so for a closed mesh only the
            // inside remains, wherever it stands.
            measured += Vector3.Dot(a, Vector3.Cross(b, c)) / 6f;
            var normal = mesh.Normals[mesh.Indices[i]] + mesh.Normals[mesh.Indices[i + 1]] + mesh.Normals[mesh.Indices[i + 2]];
            // The order of the corners has to agree with the normals, as one decides what is
            // culled and the other how it is lit.
            Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), normal) > -1e-5f);
        }

        // One as it is, one twice as high, one mirrored. Round things are drawn with corners.
        Assert.InRange(measured / 4f, volume * 0.93f, volume * 1.01f);
    }

    /// <summary>In any other order much is painted that nobody sees.</summary>
    [Fact]
    public void Ground_is_drawn_after_what_stands_on_it_and_a_road_before_the_earth_below()
    {
        var eyes = new SceneObject("Eyes").Add<Camera>();
        // The road's top lies at -1.43 and the earth's at -1.5, only 0.07 apart. The crate is
        // nearer than the house, and both come before the ground.
        foreach (var (name, at, size) in (ReadOnlySpan<(string, Vector3, Vector3)>)
                 [("Earth", new(0f, -2f, 0f), new(60f, 1f, 60f)), ("Road", new(0f, -1.48f, 0f), new(4f, 0.1f, 60f)), ("House", new(9f, 1f, 25f), new(6f, 5f, 6f)), ("Crate", new(0f, -1f, 9f), Vector3.One)])
        {
            // A material of its own gives each thing its own group, whose name then tells the
            // order.
            var made = Primitives.Make(name, Primitives.Cube, new Material(name) { Texture = new Texture(1, 1) });
            (made.Transform.Position, made.Transform.LocalScale) = (at, size);
        }

        var (scenery, list) = (new Scenery(), new DrawList());
        list.Gather(DrawView.Of(eyes, 720), scenery);
        // The names are copied now because the second Gather fills the same list anew.
        var order = list.Groups.ConvertAll(static group => group.Look.Name);
        // From high above, depths no longer tell road and earth apart.
        eyes.Transform.SetPose(new Vector3(0f, 90f, 0f), Look.Euler(90f, 0f));
        list.Gather(DrawView.Of(eyes, 720), scenery);
        scenery.Dispose();
        Assert.Equal(["Crate", "House", "Road", "Earth"], order);
        Assert.Equal(4, list.Groups.Count(static group => float.IsInfinity(group.Top)));
    }

    [Fact]
    public void Corners_get_less_light_than_open_sides()
    {
        var builder = new MeshBuilder();
        // Twenty strips make a floor from x = 0 to 2, so that there are corners at several
        // distances from the wall.
        for (var i = 0; i < 20; i++) builder.Quad(new(i * 0.1f, 0f, 0f), new(i * 0.1f, 0f, 1f), new(i * 0.1f + 0.1f, 0f, 1f), new(i * 0.1f + 0.1f, 0f, 0f), Vector3.UnitY);
        // The wall's face lies at x = 0, where the floor begins.
        builder.Box(new Vector3(-0.05f, 1f, 0.5f), new Vector3(0.1f, 2f, 2f));
        var mesh = builder.Occlude(1f).Build("Corner");
        // Takes the first floor corner at this x; y = 0 keeps it on the floor.
        float At(float x) => Color.FromBytes(mesh.Colors[Array.FindIndex(mesh.Positions, spot => Math.Abs(spot.X - x) < 0.01f && spot.Y == 0f)]).G;
        Assert.True(At(0.1f) < At(0.4f) - 0.05f && At(0.4f) < At(1.5f), $"{At(0.1f)} {At(0.4f)} {At(1.5f)}");
    }

    [Fact]
    public void Worn_edges_dont_squeeze_metres_of_texture_into_a_bevel()
    {
        var mesh = new MeshBuilder().Painted(Paint, Color.White).BevelBox(new Vector3(9f, 2f, -5f), new Vector3(2f, 3f, 4f), 0.02f).Build("Post");
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var corners = mesh.Indices.AsSpan(i, 3).ToArray();
            var sides = Enumerable.Range(0, 3).Select(side => ((int)corners[side], (int)corners[(side + 1) % 3])).ToArray();
            // Triangles at the tips are no longer than the bevel is wide, and their texture may be
            // distorted.
            if (sides.Max(side => Vector3.Distance(mesh.Positions[side.Item1], mesh.Positions[side.Item2])) < 0.1f) continue; // the tip of a corner
            // One metre of surface has to be one unit of texture along each side, so a long bevel
            // gets a strip as narrow as itself.
            Assert.All(sides, side => Assert.Equal(Vector3.Distance(mesh.Positions[side.Item1], mesh.Positions[side.Item2]), Vector2.Distance(mesh.Coordinates[side.Item1], mesh.Coordinates[side.Item2]), 0.001f));
        }
    }

    /// <summary>What may go unnoticed is far more than the bevels and bumps measure, and less than the thing itself.</summary>
    [Theory]
    [InlineData(false, 10)]
    [InlineData(true, 20)]
    public void Far_away_a_thing_has_few_faces_and_looks_the_same(bool rough, int times)
    {
        var builder = new MeshBuilder();
        builder.Painted(Paint, Color.White).BevelBox(Vector3.Zero, new Vector3(4f, 3f, 2f), 0.02f);
        builder.Painted(Color.White).Cylinder(new Vector3(5f, -1.5f, 0f), new Vector3(5f, 6f, 0f), 0.05f, 12);
        builder.Painted(Color.White).Box(new Vector3(0f, 0f, -1.02f), new Vector3(1f, 1f, 0.04f));
        // Bumps of 0.02 along the top, far below the 0.1 that may go unnoticed, so their many
        // faces should vanish.
        for (var i = 0; i < 20; i++) builder.Painted(Paint).Sphere(new Vector3(i * 0.1f - 1f, 1.5f, 0f), 0.02f, 12);
        var mesh = builder.Build("Thing");
        var simplifier = new MeshSimplifier(mesh, outline: false, rough);
        simplifier.Reduce(0.1f);
        var far = simplifier.Build();

        // The lower bound keeps an empty mesh from passing as a simple one.
        Assert.InRange(far.Indices.Length, 1, mesh.Indices.Length / times);
        Assert.True(Vector3.Distance(far.Bounds.Min, mesh.Bounds.Min) < 0.1f && Vector3.Distance(far.Bounds.Max, mesh.Bounds.Max) < 0.1f);
        // The side of the box keeps its paint though its edges are worn, the pole its thickness, and the sign stands out from the wall.
        Assert.Equal(Paint.ToBytes(), Seen(far, new Vector3(-1.5f, 1f, -5f), Vector3.UnitZ).Color);
        // The pole's front is about 0.05 nearer than its axis at distance 5. A pole that collapsed
        // into a flat strip through its axis would fail here.
        Assert.InRange(Seen(far, new Vector3(5.01f, 2f, -5f), Vector3.UnitZ).Distance, 4.9f, 5f);
        // The sign's face is at z = -1.04, a distance of 3.96, and the wall behind it at 4. The
        // limit of 3.985 tells them apart.
        Assert.InRange(Seen(far, new Vector3(0.1f, 0.2f, -5f), Vector3.UnitZ).Distance, 3.9f, 3.985f);
    }

    /// <summary>Bricks and boards lie on a dark core, which only shows between them. From afar it is all that is drawn.</summary>
    [Fact]
    public void Far_away_a_stack_has_the_colour_of_its_bricks()
    {
        var builder = new MeshBuilder().Painted(new Color(0.2f, 0.1f, 0.1f)).Box(Vector3.Zero, new Vector3(1.5f, 1.1f, 0.3f));
        // Eleven rows of six bricks on both sides: i % 2 picks the side, i / 2 % 6 the column and
        // i / 12 the row. The paint goes through 0.7, 0.8 and 0.9.
        for (var i = 0; i < 11 * 6 * 2; i++)
            builder.Painted(Paint.Times(i % 3 * 0.1f + 0.7f)).Box(new Vector3(i / 2 % 6 * 0.25f - 0.625f, i / 12 * 0.1f - 0.5f, i % 2 == 0 ? -0.155f : 0.155f), new Vector3(0.235f, 0.088f, 0.03f));
        var simplifier = new MeshSimplifier(builder.Build("Stack"), outline: false, rough: true);
        simplifier.Reduce(0.08f);
        var far = simplifier.Build();

        // 36 indices are twelve triangles, as many as one plain box has.
        Assert.InRange(far.Indices.Length, 1, 12 * 3);
        // 0.8 is the mean of the three shades. The core's red of 0.2 would show if its colour won
        // or was mixed in by much.
        Assert.Equal(0.8f, Color.FromBytes(Seen(far, new Vector3(0.1f, 0.2f, -5f), Vector3.UnitZ).Color).R, 0.05f);
    }

    /// <summary>Each stone and each stripe may go unnoticed, but not what they make up: one would see whoever stands behind it.</summary>
    [Theory]
    [InlineData(true, 0.25f)]
    [InlineData(true, 0.9f)]
    [InlineData(false, 0.1f)]
    public void Far_away_one_still_cant_see_through_a_wall_of_stones_or_a_striped_cloth(bool stones, float unnoticed)
    {
        var builder = new MeshBuilder();
        for (var i = 0; i < 30; i++)
        {
            // The stones are 0.01 smaller than their spacing, which leaves narrow gaps that may
            // close but not widen.
            var at = new Vector3(i % 6 * 0.36f, i / 6 * 0.22f, 0f);
            builder.Paint = i % 2 == 0 ? Paint : Color.White;
            // The cloth needs only the first six, as stripes one metre high. It has no thickness,
            // so a second quad faces the other way.
            if (stones) builder.BevelBox(at, new Vector3(0.35f, 0.21f, 0.6f), 0.03f);
            else if (i < 6)
                foreach (var normal in (ReadOnlySpan<Vector3>)[Vector3.UnitZ, -Vector3.UnitZ]) builder.Quad(at, at + new Vector3(0.36f, 0f, 0f), at + new Vector3(0.36f, 1f, 0f), at + Vector3.UnitY, normal);
        }

        var simplifier = new MeshSimplifier(builder.Build("Wall"), outline: false, rough: true);
        simplifier.Reduce(unnoticed);
        var far = simplifier.Build();
        // A ray that meets nothing returns float.MaxValue and fails. The stones' faces lie at 4.7
        // and the cloth at 5, which leaves some room for moved corners.
        for (var x = 0.1f; x < 1.8f; x += 0.15f)
            for (var y = 0.05f; y < 0.9f; y += 0.15f) Assert.InRange(Seen(far, new Vector3(x, y, -5f), Vector3.UnitZ).Distance, 4f, 5.1f);
    }

    /// <summary>Nobody should aim past what is no cover, or hide behind it.</summary>
    [Theory]
    [InlineData(0.25f)]
    [InlineData(0.9f)]
    public void Far_away_the_missing_corner_of_a_stack_stays_open(float unnoticed)
    {
        var builder = new MeshBuilder { Paint = Paint };
        // Four rows of six, but the top row has only its first four stones.
        for (var i = 0; i < 24; i++)
            if (i / 6 < 3 || i % 6 < 4) builder.BevelBox(new Vector3(i % 6 * 0.4f, i / 6 * 0.24f, 0f), new Vector3(0.39f, 0.23f, 0.6f), 0.012f);
        var simplifier = new MeshSimplifier(builder.Build("Stack"), outline: false, rough: true);
        simplifier.Reduce(unnoticed);
        var far = simplifier.Build();
        // 72 indices are enough for two plain boxes, which is what a stack with a step in it
        // needs.
        Assert.InRange(far.Indices.Length, 1, 12 * 3 * 2);
        // One ray through the middle of each place. For i = 22, row 3 and column 4, there is no
        // stone, so the ray has to pass.
        for (var i = 0; i < 24; i++)
            Assert.Equal(i / 6 < 3 || i % 6 < 4, Seen(far, new Vector3(i % 6 * 0.4f, i / 6 * 0.24f, -5f), Vector3.UnitZ).Distance < 6f);
        // Nor does light shine through where one part of it ends.
        for (var at = 0f; at < 0.7f; at += 0.004f)
            foreach (var place in (ReadOnlySpan<Vector3>)[new(0.1f, at, -5f), new(at * 1.8f, 0.7f, -5f), new(at * 2.8f, 0.3f, -5f)]) Assert.True(Seen(far, place, Vector3.UnitZ).Distance < 6f, $"One looks through it at {place}");
    }

    /// <summary>Its back lies in the board: whatever part of its face falls there is gone.</summary>
    [Theory]
    [InlineData(false, 0.007f)]
    [InlineData(true, 0.02f)]
    [InlineData(true, 0.04f)]
    public void Papers_on_a_board_stay_whole_for_as_long_as_one_sees_them(bool rough, float unnoticed)
    {
        var builder = new MeshBuilder().Painted(Paint).Box(Vector3.Zero, new Vector3(1.6f, 0.9f, 0.04f));
        // A paper reaches from z = -0.022 to -0.019 while the board's face is at -0.02. It stands
        // out by only 0.002, less than any of the distances that may go unnoticed.
        for (var i = 0; i < 8; i++) builder.Painted(Color.White).Box(new Vector3(i % 4 * 0.37f - 0.55f, i / 4 * 0.4f - 0.2f, -0.0205f), new Vector3(0.22f, 0.3f, 0.003f));
        var simplifier = new MeshSimplifier(builder.Build("Board"), outline: false, rough);
        simplifier.Reduce(unnoticed);
        var far = simplifier.Build();
        // Four rays near the corners and one near the middle of each paper. They stay inside its
        // half size of 0.11 by 0.15, so a missing half shows up as the board's red.
        for (var i = 0; i < 8; i++)
            foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(-0.08f, -0.12f), (0.08f, -0.12f), (-0.08f, 0.12f), (0.08f, 0.12f), (0f, 0.01f)])
                Assert.Equal(Color.White.ToBytes(), Seen(far, new Vector3(i % 4 * 0.37f - 0.55f + x, i / 4 * 0.4f - 0.2f + y, -5f), Vector3.UnitZ).Color);
    }

    [Fact]
    public void A_crown_in_the_distance_has_fewer_leaves_that_cover_most_of_it()
    {
        var builder = new MeshBuilder();
        // Two hundred separate leaves of one square metre, in two layers of ten by ten.
        for (var i = 0; i < 200; i++) builder.Quad(At(i), At(i) + Vector3.UnitY, At(i) + new Vector3(1f, 1f, 0f), At(i) + Vector3.UnitX, -Vector3.UnitZ);
        var crown = builder.Build("Crown");
        crown.IsLeafy = true;
        var simplifier = new MeshSimplifier(crown, outline: false, rough: true);
        // The same simplifier goes on with growing distances. At the last one at most half of the
        // faces remain but still at least 0.55 of the area, so the leaves that are left have to be
        // larger than before.
        foreach (var (unnoticed, most) in (ReadOnlySpan<(float, float)>)[(0.05f, 1f), (0.45f, 0.6f), (2f, 0.5f)])
        {
            simplifier.Reduce(unnoticed);
            var far = simplifier.Build();
            Assert.InRange(far.Indices.Length, 1, crown.Indices.Length * most);
            Assert.InRange(Area(far) / Area(crown), 0.55f, 0.7f);
        }

        static Vector3 At(int i) => new(i % 10 * 1.1f, i / 10 % 10 * 1.1f, i / 100 * 1.1f);

        static float Area(Mesh mesh)
        {
            var sum = 0f;
            for (var i = 0; i < mesh.Indices.Length; i += 3)
                sum += Vector3.Cross(mesh.Positions[mesh.Indices[i + 1]] - mesh.Positions[mesh.Indices[i]], mesh.Positions[mesh.Indices[i + 2]] - mesh.Positions[mesh.Indices[i]]).Length() * 0.5f;
            return sum;
        }
    }

    [Fact]
    public void Even_ground_keeps_its_colours_where_they_are()
    {
        // A road of four metres in a field of forty.
        var far = Simpler(static at => Maths.Clamp01(3f - Math.Abs(at.X - 20f)), 10);
        // Brightness is 1 up to two metres from x = 20 and falls to 0 at three. The places at
        // 16.8, 18.2 and 23.1 lie just outside and inside these limits, where a shifted edge would
        // show first.
        for (var z = 0.5f; z < 40f; z += 3f)
            foreach (var (x, bright) in (ReadOnlySpan<(float, float)>)[(5.3f, 0f), (16.8f, 0f), (18.2f, 1f), (20f, 1f), (23.1f, 0f), (30f, 0f)]) Assert.Equal(bright, BrightnessAt(far, new Vector2(x, z)), 0.13f);

        // Faint stains: wide ground that gets a little lighter as one walks up to it is seen to change.
        far = Simpler(Stained, 2);
        // Compared with the formula itself all over the field, so a gentle change may not be
        // flattened beyond 0.04.
        for (var z = 0.5f; z < 40f; z += 1.3f)
            for (var x = 0.5f; x < 40f; x += 1.3f) Assert.Equal(Stained(new Vector3(x, 0f, z)), BrightnessAt(far, new Vector2(x, z)), 0.04f);

        static float Stained(Vector3 at) => 0.8f + 0.15f * MathF.Sin(at.X * 0.3f) * MathF.Cos(at.Z * 0.24f);
    }

    /// <summary>
    /// Lays a field of 40 by 40 metres with one corner per metre, coloured by the given function,
    /// and simplifies it. The result must have at most 1/times of the indices.
    /// </summary>
    private static Mesh Simpler(Func<Vector3, float> bright, int times)
    {
        const int Side = 41;
        // Corner i stands at x = i % 41 and z = i / 41, so i + 41 is one metre further along z.
        // The last column starts no square, as i + 1 would already belong to the next row.
        var places = Enumerable.Range(0, Side * Side).Select(static i => new Vector3(i % Side, 0f, i / Side)).ToArray();
        var mesh = new Mesh
        {
            Positions = places, Normals = [.. places.Select(static _ => Vector3.UnitY)], Colors = [.. places.Select(at => Color.White.Times(bright(at)).ToBytes())],
            Indices = [.. Enumerable.Range(0, Side * (Side - 1)).Where(static i => i % Side < Side - 1).SelectMany(static i => (int[])[i, i + Side, i + Side + 1, i, i + Side + 1, i + 1])],
        }.Changed();
        var simplifier = new MeshSimplifier(mesh, outline: false, rough: false);
        simplifier.Reduce(0.1f);
        var far = simplifier.Build();
        // Six indices are two triangles, the fewest that can cover the square field.
        Assert.InRange(far.Indices.Length, 6, mesh.Indices.Length / times);
        return far;
    }

    /// <summary>
    /// Looks for the triangle that covers the place as seen from above and mixes the colours of its
    /// corners. NaN means that there is a hole, and no comparison with a number accepts it.
    /// </summary>
    private static float BrightnessAt(Mesh ground, Vector2 place)
    {
        for (var i = 0; i < ground.Indices.Length; i += 3)
        {
            (Vector2 At, float Bright) Corner(int k) => (new(ground.Positions[ground.Indices[i + k]].X, ground.Positions[ground.Indices[i + k]].Z), Color.FromBytes(ground.Colors[ground.Indices[i + k]]).G);
            var (a, b, c) = (Corner(0), Corner(1), Corner(2));
            static float Cross(Vector2 one, Vector2 other) => one.X * other.Y - one.Y * other.X;
            var area = Cross(b.At - a.At, c.At - a.At);
            // The shares of b and c are areas relative to the whole triangle, and a gets the rest.
            // The small tolerance keeps places on a shared edge from falling between two
            // triangles. One without area gives shares that fail the test.
            float shareB = Cross(place - a.At, c.At - a.At) / area, shareC = Cross(b.At - a.At, place - a.At) / area;
            if (shareB >= -1e-4f && shareC >= -1e-4f && shareB + shareC <= 1.0001f) return a.Bright * (1f - shareB - shareC) + b.Bright * shareB + c.Bright * shareC;
        }

        return float.NaN;
    }

    /// <summary>The first face on a ray's way, and the colour of its first corner.</summary>
    private static (float Distance, uint Color) Seen(Mesh mesh, Vector3 from, Vector3 way)
    {
        var (nearest, color) = (float.MaxValue, 0u);
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            Vector3 a = mesh.Positions[mesh.Indices[i]], b = mesh.Positions[mesh.Indices[i + 1]], c = mesh.Positions[mesh.Indices[i + 2]];
            var normal = Vector3.Cross(b - a, c - a);
            // Faces seen from behind are passed through. Those parallel to the ray are left out
            // too, which avoids dividing by zero.
            if (Vector3.Dot(normal, way) >= 0f) continue;
            // Measured in lengths of way, so it is in metres only for a unit vector. It may be
            // negative, so rays have to start in front of the whole mesh.
            var distance = Vector3.Dot(a - from, normal) / Vector3.Dot(way, normal);
            var at = from + way * distance;
            // The point has to lie on the inner side of the three edges. One exactly on an edge
            // counts, so rays don't slip through between neighbours.
            if (distance >= nearest || Vector3.Dot(Vector3.Cross(b - a, at - a), normal) < 0f || Vector3.Dot(Vector3.Cross(c - b, at - b), normal) < 0f
                || Vector3.Dot(Vector3.Cross(a - c, at - c), normal) < 0f) continue;
            (nearest, color) = (distance, mesh.Colors[mesh.Indices[i]]);
        }

        // Without a hit this is float.MaxValue and colour 0.
        return (nearest, color);
    }

    private static void Add(MeshBuilder builder, string piece)
    {
        // The outline turns inwards at (2, 2) and (1, 2), so its ends can't be filled with a
        // simple fan from the first corner. Its area is 3 + 2 + 1 = 6.
        Span<Vector2> hook = [new(0f, 0f), new(0f, 3f), new(3f, 3f), new(3f, 1f), new(2f, 1f), new(2f, 2f), new(1f, 2f), new(1f, 0f)];
        // An unknown name adds nothing, and the measured volume of 0 then fails the test.
        switch (piece)
        {
            case "box": builder.Box(Vector3.One, new Vector3(2f, 3f, 4f)); break;
            case "bevel": builder.Painted(Color.White).BevelBox(Vector3.One, new Vector3(2f, 3f, 4f), 0.15f); break;
            case "worn bevel": builder.Painted(Color.White, Color.Black).BevelBox(Vector3.One, new Vector3(2f, 3f, 4f), 0.15f); break;
            case "wedge": builder.Wedge(Vector3.One, new Vector3(2f, 3f, 4f)); break;
            case "cylinder": builder.Cylinder(Vector3.Zero, new Vector3(0f, 0f, 2f), 1f, 24); break;
            case "cone": builder.Cylinder(Vector3.Zero, new Vector3(0f, 2f, 0f), 1f, 24, 0.5f); break;
            // The profile begins and ends on the axis, which closes the top and the bottom.
            case "lathe": builder.Lathe([new(0f, 0f), new(1f, 0f), new(1f, 3f), new(0f, 3f)], 24); break;
            // The middle point lies on a straight line and must not change the volume.
            case "tube": builder.Tube([Vector3.Zero, new(1f, 0f, 0f), new(3f, 0f, 0f)], 0.5f, 24); break;
            case "ball": builder.Sphere(Vector3.Zero, 1f, 24); break;
            case "capsule": builder.Capsule(Vector3.Zero, new Vector3(0f, 2f, 0f), 1f, 24); break;
            case "hook": builder.Extrude(hook, 1f); break;
            case "bevelled hook": builder.Extrude(hook, 1f, 0.05f); break;
        }
    }
}
