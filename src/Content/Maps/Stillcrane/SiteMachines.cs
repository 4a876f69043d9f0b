namespace Quellor.Content;

/// <summary>Machines of a building site. They stand along z, around their foot, and look towards +z.</summary>
internal static class SiteMachines
{
    private const int DrumSides = 18;

    private static readonly Color Rubber = Color.Hex("#1d1e1f"), Iron = Color.Hex("#45494b"), Bright = Color.Hex("#8d9496"), Glass = Color.Hex("#2a3a42"), Yellow = Color.Hex("#d9a521"), Pale = Color.Hex("#f2d68c");

    /// <summary>A lorry whose drum has set hard: 7.6 m long, 2.5 wide, 3 high.</summary>
    public static Mesh Mixer()
    {
        Color cab = Color.Hex("#c9d0d2"), stripe = Color.Hex("#c2502f");
        var shape = new MeshBuilder().Painted(Iron, Bright).BevelBox(new Vector3(0f, 0.82f, -0.4f), new Vector3(1f, 0.26f, 7f), 0.03f);
        shape.Painted(cab, Color.White).BevelBox(new Vector3(0f, 1.75f, 2.85f), new Vector3(2.4f, 1.9f, 1.7f), 0.1f).Painted(stripe, Color.Hex("#e39a80")).BevelBox(new Vector3(0f, 1.2f, 2.85f), new Vector3(2.44f, 0.22f, 1.74f), 0.03f);
        shape.Painted(Glass, Color.Hex("#5c7078")).Box(new Vector3(0f, 2.1f, 3.71f), new Vector3(2f, 0.78f, 0.03f));
        foreach (var x in (ReadOnlySpan<float>)[-1.21f, 1.21f]) shape.Box(new Vector3(x, 2.1f, 2.95f), new Vector3(0.03f, 0.66f, 0.9f));
        shape.Painted(Color.Hex("#efe6cc"));
        foreach (var x in (ReadOnlySpan<float>)[-0.85f, 0.85f]) shape.Box(new Vector3(x, 0.98f, 3.72f), new Vector3(0.36f, 0.18f, 0.04f));
        // The drum leans back.
        shape.Push(new Vector3(0f, 1.95f, -0.35f), Look.Euler(78f, 180f)).Push(new Vector3(0f, -2f, 0f));
        shape.Painted(Color.Hex("#b7bcba"), Color.White).Lathe([new(0f, 0f), new(0.62f, 0.06f), new(1.14f, 0.95f), new(1.16f, 1.9f), new(0.55f, 3.7f), new(0.5f, 3.7f), new(0.4f, 3.4f), new(0f, 3.4f)], DrumSides, 30f);
        shape.Painted(stripe).Append(Spiral()).Pop().Pop();
        // A hopper on legs over its mouth, and a chute from there to the end of the frame.
        shape.Painted(Iron, Bright).BevelBox(new Vector3(0f, 2.62f, -2.25f), new Vector3(1f, 0.7f, 0.8f), 0.04f);
        foreach (var x in (ReadOnlySpan<float>)[-0.42f, 0.42f]) shape.BevelBox(new Vector3(x, 1.61f, -2.55f), new Vector3(0.08f, 1.4f, 0.08f), 0.01f);
        shape.Push(new Vector3(0f, 1.37f, -2.97f), Look.Euler(-23f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.5f, 0.08f, 1.96f), 0.02f).Pop();
        foreach (var z in (ReadOnlySpan<float>)[2.5f, -1.4f, -2.6f])
        {
            shape.Painted(Iron, Bright).Cylinder(new Vector3(-0.9f, 0.52f, z), new Vector3(0.9f, 0.52f, z), 0.08f, 8, caps: false).BevelBox(new Vector3(0f, 0.58f, z), new Vector3(0.32f, 0.28f, 0.34f), 0.03f);
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
                shape.Painted(Rubber).Cylinder(new Vector3(side * 0.85f, 0.52f, z), new Vector3(side * 1.21f, 0.52f, z), 0.52f, 14).Painted(Bright).Cylinder(new Vector3(side * 1.18f, 0.52f, z), new Vector3(side * 1.22f, 0.52f, z), 0.27f, 10);
        }

        return shape.Occlude(0.5f, 0.45f, floor: 0f).Build("Mixer");
    }

    /// <summary>A band of paint that winds twice around the widest part of the mixer's drum, a centimetre above it.</summary>
    private static Mesh Spiral()
    {
        const float Wide = 0.14f;
        var shape = new MeshBuilder();
        for (var side = 0; side < DrumSides * 2; side++) shape.Quad(At(side, 0f), At(side + 1, 0f), At(side + 1, Wide), At(side, Wide), (At(side, 0f) + At(side + 1, 0f)) with { Y = 0f });
        return shape.Soften().Build("Spiral");

        static Vector3 At(int side, float up)
        {
            var (sine, cosine) = MathF.SinCos(side * MathF.Tau / DrumSides);
            var y = 1f + side * 0.019f + up;
            var radius = 1.13f + y * 0.021f;
            return new Vector3(radius * cosine, y, radius * sine);
        }
    }

    /// <summary>A rig on tracks, 3.9 m wide and 6 long; its leader stands 15 m up into the fog.</summary>
    public static Mesh PilingRig()
    {
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(Color.Hex("#2f3132"), Color.Hex("#6b7072")).BevelBox(new Vector3(side * 1.5f, 0.5f, -0.2f), new Vector3(0.75f, 0.96f, 4.9f), 0.2f);
            for (var z = -2.4f; z < 2.2f; z += 0.28f) shape.Painted(Iron).Box(new Vector3(side * 1.5f, 0.99f, z), new Vector3(0.78f, 0.05f, 0.16f));
            for (var z = -2f; z < 2f; z += 0.8f) shape.Painted(Bright).Cylinder(new Vector3(side * 1.87f, 0.45f, z), new Vector3(side * 1.9f, 0.45f, z), 0.26f, 10);
        }

        shape.Painted(Iron, Bright).BevelBox(new Vector3(0f, 0.86f, -0.4f), new Vector3(2.3f, 0.62f, 1.6f), 0.04f);
        shape.Painted(Yellow, Pale).BevelBox(new Vector3(0f, 1.95f, -1f), new Vector3(2.9f, 1.6f, 3.5f), 0.1f).BevelBox(new Vector3(-0.95f, 2.2f, 1.2f), new Vector3(1.1f, 1.9f, 1.3f), 0.06f);
        shape.Painted(Glass, Color.Hex("#5c7078")).Box(new Vector3(-0.95f, 2.5f, 1.87f), new Vector3(0.9f, 1.1f, 0.03f)).Box(new Vector3(-1.52f, 2.5f, 1.2f), new Vector3(0.03f, 1f, 1f));
        shape.Painted(Iron, Bright).BevelBox(new Vector3(0f, 2f, -2.85f), new Vector3(2.7f, 1.2f, 0.5f), 0.06f);
        // Leader and auger.
        shape.Painted(Yellow, Pale).BevelBox(new Vector3(0.4f, 8f, 2.6f), new Vector3(0.6f, 15.6f, 0.5f), 0.04f).Push(new Vector3(0.4f, 3.2f, 1.5f), Look.Euler(-40f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.34f, 0.34f, 2.6f), 0.04f).Pop();
        shape.Painted(Color.Hex("#6d5545")).Cylinder(new Vector3(0.4f, 0.1f, 3.2f), new Vector3(0.4f, 12.4f, 3.2f), 0.1f, 8);
        for (var y = 0.3f; y < 11.8f; y += 0.42f) shape.Push(new Vector3(0.4f, y, 3.2f), Look.Euler(9f, y * 200f)).Cylinder(new Vector3(0f, -0.02f, 0f), new Vector3(0f, 0.02f, 0f), 0.32f, 10).Pop();
        shape.Painted(Iron, Bright).BevelBox(new Vector3(0.4f, 12.9f, 3.1f), new Vector3(0.8f, 1.2f, 0.8f), 0.06f);
        return shape.Occlude(0.5f, 0.45f, floor: 0f).Build("Piling rig");
    }
}
