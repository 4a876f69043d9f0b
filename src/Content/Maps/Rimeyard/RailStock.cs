namespace Quellor.Content;

/// <summary>Engines and what belongs to them. They stand along z, front first, around their foot; the rails lie 0.2 m above it.</summary>
internal static class RailStock
{
    private static readonly Color Black = Color.Hex("#252b2a"), Worn = Color.Hex("#6d7873"), Red = Color.Hex("#9c2f22"), Rim = Color.Hex("#d9826f"), Brass = Color.Hex("#c79a4a"), Glass = Color.Hex("#22313a");

    /// <summary>A mountain engine with its tender, 11.6 m long and 3.9 high.</summary>
    public static Mesh Locomotive()
    {
        var shape = new MeshBuilder();
        Boiler(shape);
        Cab(shape);
        Tender(shape);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Gear(shape, side);

        // Buffer beam, lamps and a small plough in front.
        shape.Painted(Red, Rim).BevelBox(new Vector3(0f, 1.05f, 4.92f), new Vector3(2.8f, 0.42f, 0.16f), 0.025f);
        shape.Painted(Black, Worn);
        foreach (var side in (ReadOnlySpan<float>)[-0.87f, 0.87f])
            shape.Cylinder(new Vector3(side, 1.08f, 5f), new Vector3(side, 1.08f, 5.4f), 0.09f, 8).Cylinder(new Vector3(side, 1.08f, 5.4f), new Vector3(side, 1.08f, 5.46f), 0.23f, 14);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            shape.Push(new Vector3(side * 0.68f, 0.52f, 5.22f), Look.Euler(12f, side * 32f)).BevelBox(Vector3.Zero, new Vector3(1.5f, 0.62f, 0.07f), 0.015f).Pop();
        foreach (var lamp in Lamps)
            shape.Painted(Black, Worn).Cylinder(new Vector3(lamp, 4.78f), new Vector3(lamp, 5.02f), 0.19f, 12).Painted(Brass).Cylinder(new Vector3(lamp, 5f), new Vector3(lamp, 5.04f), 0.2f, 12, caps: false);
        return shape.Occlude(0.4f, 0.5f, floor: 0f).Build("Locomotive");
    }

    /// <summary>Where its head lamps are, seen from the front.</summary>
    public static readonly Vector2[] Lamps = [new(0f, 3.32f), new(-1.05f, 1.5f), new(1.05f, 1.5f)];

    private static void Boiler(MeshBuilder shape)
    {
        shape.Painted(Color.Hex("#2d4a3e"), Worn).Cylinder(new Vector3(0f, 2.36f, -0.4f), new Vector3(0f, 2.36f, 3.5f), 0.86f, 20);
        shape.Painted(Brass);
        foreach (var z in (ReadOnlySpan<float>)[0.1f, 1.2f, 2.3f, 3.45f]) shape.Cylinder(new Vector3(0f, 2.36f, z), new Vector3(0f, 2.36f, z + 0.07f), 0.875f, 20, caps: false);
        shape.Painted(Black, Worn).Cylinder(new Vector3(0f, 2.36f, 3.5f), new Vector3(0f, 2.36f, 4.7f), 0.92f, 20).Cylinder(new Vector3(0f, 2.36f, 4.7f), new Vector3(0f, 2.36f, 4.8f), 0.74f, 18);
        // It holds the upper lamp.
        shape.BevelBox(new Vector3(0f, 3.2f, 4.73f), new Vector3(0.12f, 0.1f, 0.14f), 0.01f);
        shape.Painted(Worn).Cylinder(new Vector3(0f, 2.36f, 4.8f), new Vector3(0f, 2.36f, 4.86f), 0.1f, 8).Box(new Vector3(0f, 2.36f, 4.83f), new Vector3(1.2f, 0.05f, 0.04f));
        shape.Painted(Black, Worn).Push(new Vector3(0f, 3.15f, 4.1f)).Lathe([new(0.3f, 0f), new(0.24f, 0.16f), new(0.24f, 0.5f), new(0.33f, 0.6f), new(0.33f, 0.72f), new(0.22f, 0.72f), new(0.2f, 0.4f)], 14).Pop();
        shape.Painted(Brass, Color.Hex("#f0d69a")).Push(new Vector3(0f, 3.1f, 1.75f)).Lathe([new(0.42f, 0f), new(0.36f, 0.14f), new(0.34f, 0.42f), new(0.22f, 0.6f), new(0f, 0.66f)], 14).Pop();
        shape.Painted(Color.Hex("#2d4a3e"), Worn).BevelBox(new Vector3(0f, 3.3f, 2.9f), new Vector3(0.55f, 0.42f, 0.5f), 0.08f);
        shape.Painted(Black, Worn).BevelBox(new Vector3(0f, 1.62f, 2.2f), new Vector3(2.86f, 0.08f, 5.3f), 0.015f).BevelBox(new Vector3(0f, 1.15f, 2f), new Vector3(1.1f, 0.8f, 5.6f), 0.03f).BevelBox(new Vector3(0f, 1.2f, -1.6f), new Vector3(0.5f, 0.26f, 1.8f), 0.03f);
        shape.Painted(Red, Rim);
        foreach (var side in (ReadOnlySpan<float>)[-1.43f, 1.43f]) shape.Box(new Vector3(side, 1.58f, 2.2f), new Vector3(0.03f, 0.1f, 5.3f));
        shape.Painted(Worn);
        foreach (var side in (ReadOnlySpan<float>)[-0.95f, 0.95f])
        {
            shape.Tube([new(side, 2.75f, -0.3f), new(side, 2.75f, 4.5f)], 0.025f, 5);
            for (var z = 0.6f; z < 4.6f; z += 1.28f) shape.Box(new Vector3(side * 0.9f, 2.75f, z), new Vector3(0.26f, 0.03f, 0.03f));
        }
    }

    private static void Cab(MeshBuilder shape)
    {
        var green = Color.Hex("#2d4a3e");
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(green, Worn).BevelBox(new Vector3(side * 1.4f, 2.05f, -1.15f), new Vector3(0.06f, 0.9f, 1.7f), 0.015f);
            foreach (var z in (ReadOnlySpan<float>)[-1.92f, -1.1f, -0.38f]) shape.BevelBox(new Vector3(side * 1.4f, 2.95f, z), new Vector3(0.06f, 0.95f, 0.14f), 0.015f);
            shape.Painted(Brass).Box(new Vector3(side * 1.44f, 2.1f, -1.15f), new Vector3(0.02f, 0.28f, 0.9f));
        }

        shape.Painted(green, Worn).BevelBox(new Vector3(0f, 2.5f, -0.32f), new Vector3(2.84f, 1.8f, 0.08f), 0.015f).BevelBox(new Vector3(0f, 1.55f, -1.15f), new Vector3(2.8f, 0.14f, 1.8f), 0.02f);
        // Its front goes on up to the arch of the roof.
        shape.Push(new Vector3(0f, 3.38f, -0.355f)).Extrude([new(-1.42f, 0f), new(-1.42f, 0.06f), new(-0.7f, 0.36f), new(0f, 0.42f), new(0.7f, 0.36f), new(1.42f, 0.06f), new(1.42f, 0f)], 0.07f).Pop();
        shape.Painted(Glass).Box(new Vector3(-0.98f, 2.95f, -0.27f), new Vector3(0.5f, 0.5f, 0.03f)).Box(new Vector3(0.98f, 2.95f, -0.27f), new Vector3(0.5f, 0.5f, 0.03f));
        shape.Painted(Black, Worn).Push(new Vector3(0f, 3.4f, -2.2f)).Extrude([new(-1.5f, 0f), new(-1.3f, 0.24f), new(-0.7f, 0.42f), new(0f, 0.48f), new(0.7f, 0.42f), new(1.3f, 0.24f), new(1.5f, 0f), new(0.7f, 0.32f), new(0f, 0.38f), new(-0.7f, 0.32f)], 2.1f, 0.02f).Pop();
    }

    private static void Tender(MeshBuilder shape)
    {
        shape.Painted(Color.Hex("#2d4a3e"), Worn).BevelBox(new Vector3(0f, 2.1f, -4.05f), new Vector3(2.8f, 1.5f, 3.2f), 0.06f);
        shape.Painted(Red, Rim).BevelBox(new Vector3(0f, 1.2f, -4.05f), new Vector3(2.7f, 0.32f, 3.4f), 0.03f);
        shape.Painted(Color.Hex("#1c1d1f"), Color.Hex("#4b4e52")).Push(new Vector3(0f, 2.8f, -3.9f), scale: new Vector3(1.2f, 1f, 1.35f)).Lathe([new(1f, 0f), new(0.7f, 0.28f), new(0.35f, 0.44f), new(0f, 0.5f)], 9).Pop();
        shape.Painted(Black, Worn);
        foreach (var side in (ReadOnlySpan<float>)[-0.87f, 0.87f]) shape.Cylinder(new Vector3(side, 1.08f, -5.7f), new Vector3(side, 1.08f, -5.78f), 0.2f, 12);
    }

    /// <summary>Wheels, rods and cylinder of one side.</summary>
    private static void Gear(MeshBuilder shape, float side)
    {
        const float Rail = 0.2f;
        foreach (var (z, radius) in (ReadOnlySpan<(float, float)>)[(-0.1f, 0.72f), (1.45f, 0.72f), (3f, 0.72f), (4.4f, 0.4f), (-2.9f, 0.44f), (-4.05f, 0.44f), (-5.2f, 0.44f)])
        {
            var spokes = radius > 0.5f ? 8 : 6;
            float inner = side * 0.66f, outer = side * 0.8f, up = Rail + radius;
            shape.Painted(Color.Hex("#8b8f90")).Cylinder(new Vector3(inner, up, z), new Vector3(outer, up, z), radius, 20);
            shape.Painted(Color.Hex("#3a1d18")).Cylinder(new Vector3(outer, up, z), new Vector3(outer + side * 0.012f, up, z), radius * 0.88f, 18);
            shape.Painted(Red, Rim);
            for (var i = 0; i < spokes; i++)
                shape.Push(new Vector3(outer + side * 0.03f, up, z), Look.Euler(i * 360f / spokes, 0f)).Box(new Vector3(0f, radius * 0.44f, 0f), new Vector3(0.05f, radius * 0.88f, 0.07f)).Pop();
            shape.Cylinder(new Vector3(outer, up, z), new Vector3(outer + side * 0.08f, up, z), radius * 0.22f, 10);
        }

        shape.Painted(Color.Hex("#b9bfc1"), Color.White).BevelBox(new Vector3(side * 0.92f, 0.72f, 1.45f), new Vector3(0.06f, 0.12f, 3.5f), 0.015f);
        shape.Push(new Vector3(side, 0.86f, 2.7f), Look.Euler(-3f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.05f, 0.1f, 2.6f), 0.012f).Pop();
        shape.Painted(Black, Worn).BevelBox(new Vector3(side * 1.12f, 0.98f, 4.2f), new Vector3(0.5f, 0.6f, 0.95f), 0.08f).Box(new Vector3(side * 0.72f, 1.16f, 4.2f), new Vector3(0.5f, 0.2f, 0.7f));
        shape.BevelBox(new Vector3(side * 1.3f, 0.95f, -1.15f), new Vector3(0.25f, 0.05f, 0.8f), 0.01f);
        foreach (var z in (ReadOnlySpan<float>)[-1.49f, -0.81f]) shape.Box(new Vector3(side * 1.22f, 1.22f, z), new Vector3(0.04f, 0.54f, 0.04f));
    }

    /// <summary>A wedge of steel on wheels that throws snow to both sides, 6 m long and 3.2 high.</summary>
    public static Mesh Plough()
    {
        var shape = new MeshBuilder();
        shape.Painted(Color.Hex("#2c2e2f"), Worn).BevelBox(new Vector3(0f, 0.9f, -0.8f), new Vector3(2.2f, 0.4f, 4.2f), 0.03f);
        shape.Painted(Red, Rim).BevelBox(new Vector3(0f, 1.95f, -1.2f), new Vector3(2.8f, 1.7f, 3.4f), 0.05f);
        shape.Painted(Glass);
        foreach (var side in (ReadOnlySpan<float>)[-1.41f, 1.41f])
            foreach (var z in (ReadOnlySpan<float>)[-2.2f, -1.2f, -0.2f]) shape.Box(new Vector3(side, 2.3f, z), new Vector3(0.02f, 0.5f, 0.6f));
        shape.Painted(Black, Worn).BevelBox(new Vector3(0f, 2.88f, -1.2f), new Vector3(3f, 0.12f, 3.6f), 0.03f).Cylinder(new Vector3(0.7f, 2.9f, -2.2f), new Vector3(0.7f, 3.2f, -2.2f), 0.1f, 8);

        // Two blades that meet in front and lean back towards their upper edges.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Vector3 tip = new(0f, 0.25f, 2.95f), crown = new(0f, 2.7f, 2.6f), wing = new(side * 1.48f, 0.25f, 0.9f), top = new(side * 1.48f, 3.1f, 0.72f);
            Sheet(tip, wing, top, crown, Color.Hex("#a53a2a"));
            shape.Painted(Brass).Push((tip + wing) * 0.5f + new Vector3(0f, 0.1f, 0.02f), Look.Along(wing - tip)).BevelBox(Vector3.Zero, new Vector3(0.05f, 0.18f, Vector3.Distance(tip, wing)), 0.01f).Pop();
        }

        foreach (var z in (ReadOnlySpan<float>)[-2.2f, 0f])
            foreach (var side in (ReadOnlySpan<float>)[-0.72f, 0.72f]) shape.Painted(Color.Hex("#4b4642"), Worn).Cylinder(new Vector3(side - 0.07f, 0.64f, z), new Vector3(side + 0.07f, 0.64f, z), 0.44f, 16);
        return shape.Occlude(0.4f, 0.5f, floor: 0f).Build("Snow plough");

        void Sheet(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color paint)
        {
            var normal = Vector3.Cross(b - a, d - a).Direction();
            if (normal.Z < 0f) normal = -normal;
            shape.Painted(paint).Quad(a, b, c, d, normal);
            shape.Painted(paint.Times(0.5f)).Quad(a, b, c, d, -normal);
        }
    }

    /// <summary>A signal with two arms on a lattice mast, 7.6 m high; the arms reach along -x.</summary>
    public static Mesh Semaphore()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#d8d4c8"), Color.White);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-0.13f, -0.13f), (0.13f, -0.13f), (-0.13f, 0.13f), (0.13f, 0.13f)]) shape.Box(new Vector3(x, 3.7f, z), new Vector3(0.05f, 7.4f, 0.05f));
        for (var i = 0; i < 12; i++)
            shape.Push(new Vector3(0f, 0.5f + i * 0.6f, 0f), Look.Euler(0f, 0f, i % 2 == 0 ? 40f : -40f)).Box(new Vector3(0f, 0f, -0.14f), new Vector3(0.36f, 0.03f, 0.02f)).Box(new Vector3(0f, 0f, 0.14f), new Vector3(0.36f, 0.03f, 0.02f)).Pop();
        shape.Painted(Black, Worn).BevelBox(new Vector3(0f, 0.15f, 0f), new Vector3(0.6f, 0.3f, 0.6f), 0.04f).Push(new Vector3(0f, 7.4f, 0f)).Lathe([new(0.16f, 0f), new(0.05f, 0.14f), new(0f, 0.34f)], 8).Pop();
        foreach (var (y, lean) in (ReadOnlySpan<(float, float)>)[(6.7f, 0f), (5.2f, 38f)])
        {
            shape.Push(new Vector3(0f, y, -0.22f), Look.Euler(0f, 0f, lean));
            shape.Painted(Red, Rim).BevelBox(new Vector3(-0.85f, 0f, 0f), new Vector3(1.5f, 0.28f, 0.04f), 0.01f).Painted(Color.White).Box(new Vector3(-1.3f, 0f, 0f), new Vector3(0.16f, 0.29f, 0.05f));
            shape.Painted(Black).Cylinder(new Vector3(0.24f, 0f, 0.05f), new Vector3(0.24f, 0f, -0.1f), 0.13f, 10).Pop();
        }

        return shape.Build("Semaphore");
    }
}
