namespace Quellor.Engine.Tests;

public sealed class MeshTests : EngineTest
{
    private const float Round = MathF.PI;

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
            measured += Vector3.Dot(a, Vector3.Cross(b, c)) / 6f;
            var normal = mesh.Normals[mesh.Indices[i]] + mesh.Normals[mesh.Indices[i + 1]] + mesh.Normals[mesh.Indices[i + 2]];
            Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), normal) > -1e-5f);
        }

        // One as it is, one twice as high, one mirrored. Round things are drawn with corners.
        Assert.InRange(measured / 4f, volume * 0.93f, volume * 1.01f);
    }

    [Fact]
    public void Corners_get_less_light_than_open_sides()
    {
        var builder = new MeshBuilder();
        for (var i = 0; i < 20; i++) builder.Quad(new(i * 0.1f, 0f, 0f), new(i * 0.1f, 0f, 1f), new(i * 0.1f + 0.1f, 0f, 1f), new(i * 0.1f + 0.1f, 0f, 0f), Vector3.UnitY);
        builder.Box(new Vector3(-0.05f, 1f, 0.5f), new Vector3(0.1f, 2f, 2f));
        var mesh = builder.Occlude(1f).Build("Corner");
        float At(float x) => Color.FromBytes(mesh.Colors[Array.FindIndex(mesh.Positions, spot => Math.Abs(spot.X - x) < 0.01f && spot.Y == 0f)]).G;
        Assert.True(At(0.1f) < At(0.4f) - 0.05f && At(0.4f) < At(1.5f), $"{At(0.1f)} {At(0.4f)} {At(1.5f)}");
    }

    private static void Add(MeshBuilder builder, string piece)
    {
        Span<Vector2> hook = [new(0f, 0f), new(0f, 3f), new(3f, 3f), new(3f, 1f), new(2f, 1f), new(2f, 2f), new(1f, 2f), new(1f, 0f)];
        switch (piece)
        {
            case "box": builder.Box(Vector3.One, new Vector3(2f, 3f, 4f)); break;
            case "bevel": builder.Painted(Color.White).BevelBox(Vector3.One, new Vector3(2f, 3f, 4f), 0.15f); break;
            case "worn bevel": builder.Painted(Color.White, Color.Black).BevelBox(Vector3.One, new Vector3(2f, 3f, 4f), 0.15f); break;
            case "wedge": builder.Wedge(Vector3.One, new Vector3(2f, 3f, 4f)); break;
            case "cylinder": builder.Cylinder(Vector3.Zero, new Vector3(0f, 0f, 2f), 1f, 24); break;
            case "cone": builder.Cylinder(Vector3.Zero, new Vector3(0f, 2f, 0f), 1f, 24, 0.5f); break;
            case "lathe": builder.Lathe([new(0f, 0f), new(1f, 0f), new(1f, 3f), new(0f, 3f)], 24); break;
            case "tube": builder.Tube([Vector3.Zero, new(1f, 0f, 0f), new(3f, 0f, 0f)], 0.5f, 24); break;
            case "ball": builder.Sphere(Vector3.Zero, 1f, 24); break;
            case "capsule": builder.Capsule(Vector3.Zero, new Vector3(0f, 2f, 0f), 1f, 24); break;
            case "hook": builder.Extrude(hook, 1f); break;
            case "bevelled hook": builder.Extrude(hook, 1f, 0.05f); break;
        }
    }
}
