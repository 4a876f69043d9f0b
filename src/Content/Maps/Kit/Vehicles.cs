namespace Quellor.Content;

/// <summary>Things on wheels and on the water. They stand along z, around their foot.</summary>
internal static class Vehicles
{
    private static readonly Color Rubber = Color.Hex("#1b1c1d"), Rim = Color.Hex("#8d8f8c"), Glass = Color.Hex("#22313a");

    /// <summary>What players bump into: they climb onto a bonnet or an empty bed.</summary>
    public static readonly Bounds[]
        TruckSolids = [new(new(-1.2f, 0f, -3.66f), new(1.2f, 1.6f, 3.5f)), new(new(-1.2f, 1.6f, 1f), new(1.2f, 2.55f, 2.7f))],
        CarSolids = [new(new(-0.9f, 0f, -2.25f), new(0.9f, 0.96f, 2.25f)), new(new(-0.75f, 0.96f, -1.4f), new(0.75f, 1.45f, 0.8f))],
        ForkliftSolids =
        [
            new(new(-0.56f, 0f, -1.3f), new(0.56f, 1.15f, 0.9f)), new(new(-0.41f, 0f, 0.9f), new(0.41f, 0.36f, 2.03f)),
            new(new(-0.41f, 1.15f, 0.74f), new(0.41f, 2.45f, 0.9f)), new(new(-0.53f, 2.09f, -1.05f), new(0.53f, 2.15f, 0.45f)),
        ];

    /// <summary>A flat-bed lorry, 2.4 m wide and 7.2 long.</summary>
    public static Mesh Truck()
    {
        var shape = new MeshBuilder();
        shape.Painted(Color.Hex("#33383a")).BevelBox(new Vector3(0f, 0.75f, -0.3f), new Vector3(1f, 0.24f, 6.8f), 0.03f).BevelBox(new Vector3(0f, 0.96f, -1.3f), new Vector3(0.84f, 0.22f, 4.6f), 0.02f);
        shape.Painted(Color.Hex("#8a7358"), Color.Hex("#c0a582")).BevelBox(new Vector3(0f, 1.12f, -1.3f), new Vector3(2.4f, 0.14f, 4.7f), 0.02f);
        shape.Painted(Color.Hex("#77604a"), Color.Hex("#b59b79"));
        foreach (var x in (ReadOnlySpan<float>)[-1.17f, 1.17f]) shape.BevelBox(new Vector3(x, 1.38f, -1.3f), new Vector3(0.06f, 0.4f, 4.7f), 0.015f);
        shape.BevelBox(new Vector3(0f, 1.7f, 1.05f), new Vector3(2.4f, 1.1f, 0.07f), 0.015f);
        shape.Push(new Vector3(-1.15f, 0f, 0f), Look.Yaw(90f));
        shape.Painted(Color.Hex("#3f7683"), Color.Hex("#9cc0c4"));
        // The side view runs along -x here, front first.
        shape.Extrude([new(-1.25f, 0.62f), new(-1.25f, 2.5f), new(-2.35f, 2.55f), new(-2.72f, 1.62f), new(-3.32f, 1.5f), new(-3.4f, 0.62f)], 2.3f, 0.06f).Pop();
        shape.Painted(Glass).Push(new Vector3(0f, 2.08f, 2.56f), Look.Euler(-21.7f, 0f)).Box(Vector3.Zero, new Vector3(1.9f, 0.74f, 0.03f)).Pop();
        foreach (var x in (ReadOnlySpan<float>)[-1.16f, 1.16f]) shape.Box(new Vector3(x, 2.05f, 1.85f), new Vector3(0.02f, 0.62f, 0.8f));
        shape.Painted(Color.Hex("#e8dfc4"));
        foreach (var x in (ReadOnlySpan<float>)[-0.82f, 0.82f]) shape.Cylinder(new Vector3(x, 1.05f, 3.38f), new Vector3(x, 1.05f, 3.44f), 0.15f, 10);
        shape.Painted(Color.Hex("#4a4e50")).BevelBox(new Vector3(0f, 0.62f, 3.46f), new Vector3(2.3f, 0.22f, 0.12f), 0.02f);
        TruckFittings(shape);
        foreach (var z in (ReadOnlySpan<float>)[2.5f, -1.9f, -2.95f])
        {
            Axle(shape, z, 0.48f, 1.02f, 0.28f);
            // One sees below the bed.
            shape.Painted(Color.Hex("#33383a").WithAlpha(0f)).Cylinder(new Vector3(-0.9f, 0.48f, z), new Vector3(0.9f, 0.48f, z), 0.08f, 8, caps: false).BevelBox(new Vector3(0f, 0.54f, z), new Vector3(0.32f, 0.28f, 0.34f), 0.03f);
        }

        return Driven(shape).Occlude(0.5f, 0.6f, floor: 0f).Build("Truck");
    }

    /// <summary>What one sees of a lorry from two steps away. Nothing sticks out, as people pass close by.</summary>
    private static void TruckFittings(MeshBuilder shape)
    {
        Color dark = Color.Hex("#1d2325"), seam = Color.Hex("#234650"), chrome = Color.Hex("#a9aeb0"), shine = Color.Hex("#e4e8e8");
        // The grille, its bars, lamps in their rings, the number plate.
        shape.Painted(dark).Push(new Vector3(0f, 1.08f, 3.372f), Look.Euler(-5f, 0f)).Box(Vector3.Zero, new Vector3(1.16f, 0.5f, 0.03f));
        shape.Painted(chrome, shine);
        for (var i = 0; i < 5; i++) shape.BevelBox(new Vector3(0f, -0.2f + i * 0.1f, 0.018f), new Vector3(1.12f, 0.035f, 0.03f), 0.008f);
        shape.Pop();
        foreach (var x in (ReadOnlySpan<float>)[-0.82f, 0.82f]) shape.Cylinder(new Vector3(x, 1.05f, 3.34f), new Vector3(x, 1.05f, 3.42f), 0.185f, 14);
        shape.Painted(Color.Hex("#d98a2c"));
        foreach (var x in (ReadOnlySpan<float>)[-1.02f, 1.02f]) shape.Box(new Vector3(x, 1.34f, 3.35f), new Vector3(0.16f, 0.08f, 0.04f));
        shape.Painted(Color.Hex("#e6dfc9")).Box(new Vector3(0f, 0.62f, 3.525f), new Vector3(0.52f, 0.13f, 0.01f));
        // The windscreen in its rubber, and the wipers.
        shape.Painted(dark).Push(new Vector3(0f, 2.08f, 2.56f), Look.Euler(-21.7f, 0f));
        foreach (var y in (ReadOnlySpan<float>)[-0.39f, 0.39f]) shape.Box(new Vector3(0f, y, 0.01f), new Vector3(2f, 0.05f, 0.04f));
        foreach (var x in (ReadOnlySpan<float>)[-0.97f, 0f, 0.97f]) shape.Box(new Vector3(x, 0f, 0.01f), new Vector3(x == 0f ? 0.035f : 0.05f, 0.8f, 0.04f));
        foreach (var x in (ReadOnlySpan<float>)[-0.5f, 0.42f]) shape.Push(new Vector3(x, -0.2f, 0.035f), Look.Euler(0f, 0f, 62f)).Box(Vector3.Zero, new Vector3(0.5f, 0.018f, 0.018f)).Pop();
        shape.Pop();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // Doors: gaps all around, a handle, a step below, a strip along the side; arches over the wheels.
            shape.Painted(seam);
            foreach (var z in (ReadOnlySpan<float>)[1.38f, 2.34f]) shape.Box(new Vector3(side * 1.152f, 1.62f, z), new Vector3(0.012f, 1.62f, 0.016f));
            foreach (var y in (ReadOnlySpan<float>)[0.82f, 2.43f]) shape.Box(new Vector3(side * 1.152f, y, 1.86f), new Vector3(0.012f, 0.016f, 0.97f));
            Arch(shape.Painted(dark), side * 1.153f, 0.62f, 2.5f, 0.58f);
            shape.Box(new Vector3(side * 1.165f, 1.6f, 1.5f), new Vector3(0.03f, 0.04f, 0.16f)).BevelBox(new Vector3(side * 1.06f, 0.5f, 1.82f), new Vector3(0.24f, 0.05f, 0.62f), 0.01f);
            shape.Painted(Color.Hex("#d8d2c0")).Box(new Vector3(side * 1.153f, 1.42f, 2.2f), new Vector3(0.012f, 0.07f, 1.9f));
            // Mirrors before the corners, posts and hooks along the bed, lamps and flaps behind.
            shape.Painted(dark).BevelBox(new Vector3(side * 1.1f, 2.02f, 2.95f), new Vector3(0.16f, 0.34f, 0.06f), 0.02f).Cylinder(new Vector3(side * 1.08f, 1.87f, 2.93f), new Vector3(side * 1.08f, 1.58f, 2.74f), 0.014f, 5);
            for (var z = -3.45f; z < 1f; z += 0.9f) shape.Painted(Color.Hex("#54483b"), Color.Hex("#8f8069")).BevelBox(new Vector3(side * 1.19f, 1.34f, z), new Vector3(0.03f, 0.5f, 0.08f), 0.008f);
            shape.Painted(Color.Hex("#9c2f26")).Box(new Vector3(side * 0.9f, 1.01f, -3.655f), new Vector3(0.28f, 0.1f, 0.03f));
            shape.Painted(dark).Box(new Vector3(side * 1.02f, 0.68f, -3.5f), new Vector3(0.34f, 0.76f, 0.02f));
            shape.Painted(chrome, shine).Cylinder(new Vector3(side * 0.73f, 0.72f, -0.9f), new Vector3(side * 0.73f, 0.72f, 0.5f), 0.24f, 12);
        }

        // The boards that carry the load, with gaps between them.
        shape.Painted(Color.Hex("#4a3d30"));
        for (var x = -0.96f; x < 1f; x += 0.24f) shape.Box(new Vector3(x, 1.192f, -1.3f), new Vector3(0.018f, 0.008f, 4.6f));
    }

    /// <summary>The dark half circle over a wheel.</summary>
    private static void Arch(MeshBuilder shape, float x, float y, float z, float radius)
    {
        const int Steps = 9;
        Span<Vector2> outline = stackalloc Vector2[Steps + 1];
        for (var i = 0; i <= Steps; i++) outline[i] = new Vector2(MathF.Cos(i * MathF.PI / Steps), MathF.Sin(i * MathF.PI / Steps)) * radius;
        shape.Push(new Vector3(x - 0.006f, y, z), Look.Yaw(90f)).Extrude(outline, 0.012f).Pop();
    }

    /// <summary>Dust that wheels have thrown up.</summary>
    private static MeshBuilder Driven(MeshBuilder shape) => shape.Repaint(static (at, _, color) =>
        Color.Lerp(color, Color.Hex("#857561"), 0.5f * Maths.Clamp01(1.15f - at.Y) * (0.5f + Noise.At(at.X * 2.3f + 7f, at.Z * 2.3f + at.Y))).WithAlpha(color.A));

    /// <summary>A fork lift, 1.2 m wide and 3.4 long with its forks.</summary>
    public static Mesh Forklift()
    {
        var shape = new MeshBuilder();
        shape.Painted(Color.Hex("#d29a35"), Color.Hex("#f1cf88")).BevelBox(new Vector3(0f, 0.72f, -0.55f), new Vector3(1.1f, 0.8f, 1.5f), 0.07f).BevelBox(new Vector3(0f, 0.42f, 0.35f), new Vector3(1.1f, 0.34f, 0.6f), 0.04f);
        shape.Painted(Color.Hex("#303436"), Color.Hex("#7d8588"));
        foreach (var x in (ReadOnlySpan<float>)[-0.48f, 0.48f])
        {
            shape.BevelBox(new Vector3(x, 1.55f, -1f), new Vector3(0.07f, 1.1f, 0.07f), 0.012f).BevelBox(new Vector3(x, 1.35f, 0.42f), new Vector3(0.07f, 1.55f, 0.07f), 0.012f);
            shape.BevelBox(new Vector3(x * 0.75f, 1.25f, 0.82f), new Vector3(0.1f, 2.4f, 0.12f), 0.015f).BevelBox(new Vector3(x * 0.6f, 0.12f, 1.45f), new Vector3(0.13f, 0.05f, 1.15f), 0.01f);
        }

        shape.BevelBox(new Vector3(0f, 2.12f, -0.3f), new Vector3(1.06f, 0.06f, 1.5f), 0.015f).BevelBox(new Vector3(0f, 0.45f, 0.92f), new Vector3(0.9f, 0.5f, 0.06f), 0.01f);
        shape.BevelBox(new Vector3(0f, 1.22f, -0.5f), new Vector3(0.55f, 0.16f, 0.5f), 0.04f).BevelBox(new Vector3(0f, 1.5f, -0.76f), new Vector3(0.55f, 0.5f, 0.1f), 0.04f);
        Axle(shape, 0.45f, 0.32f, 0.46f, 0.2f);
        Axle(shape, -0.95f, 0.27f, 0.47f, 0.18f);
        return shape.Occlude(0.4f, 0.55f, floor: 0f).Build("Forklift");
    }

    /// <summary>A harbour tug, 17 m long; its foot is the water line.</summary>
    public static Mesh Tug()
    {
        var shape = new MeshBuilder();
        Hull(-1.2f, 0.25f, 0.9f, Color.Hex("#6f332a"));
        Hull(0.25f, 1.7f, 1f, Color.Hex("#22343c"));
        Hull(1.7f, 1.9f, 1.04f, Color.Hex("#d8cbae"));
        shape.Painted(Color.Hex("#e3d8c0"), Color.White).BevelBox(new Vector3(0f, 2.8f, 0.6f), new Vector3(3.2f, 1.9f, 6f), 0.08f).BevelBox(new Vector3(0f, 4.7f, 1.7f), new Vector3(2.8f, 1.9f, 2.8f), 0.08f);
        shape.Painted(Glass).Box(new Vector3(0f, 4.95f, 1.7f), new Vector3(2.86f, 0.75f, 2.3f)).Box(new Vector3(0f, 4.95f, 1.7f), new Vector3(2.3f, 0.75f, 2.86f));
        shape.Painted(Color.Hex("#b5502f"), Color.Hex("#e09a78")).BevelBox(new Vector3(0f, 5.71f, 1.7f), new Vector3(3.2f, 0.14f, 3.2f), 0.03f).Cylinder(new Vector3(0f, 3.6f, -1.4f), new Vector3(0f, 6f, -1.6f), 0.55f, 12);
        shape.Painted(Color.Hex("#2a2c2d")).Cylinder(new Vector3(0f, 5.5f, -1.56f), new Vector3(0f, 6.1f, -1.62f), 0.57f, 12);
        shape.Cylinder(new Vector3(0f, 5.7f, 1.2f), new Vector3(0f, 9.4f, 1f), 0.06f, 5).Box(new Vector3(0f, 8.2f, 1.05f), new Vector3(1.7f, 0.05f, 0.05f));
        shape.Painted(Color.Hex("#4b5052")).BevelBox(new Vector3(0f, 2.2f, -4.4f), new Vector3(1.4f, 0.9f, 1.2f), 0.06f);
        // The deckhouse: a white line, seams of its plates, a door, portholes with rust below, and a rail around its roof.
        shape.Painted(Color.Hex("#2f6f7a")).Box(new Vector3(0f, 2.02f, 0.6f), new Vector3(3.24f, 0.3f, 6.04f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            for (var z = -1.6f; z < 3.4f; z += 1.2f)
            {
                if (z < 3f) shape.Painted(Color.Hex("#c3b595")).Box(new Vector3(side * 1.605f, 2.9f, z + 0.6f), new Vector3(0.012f, 1.5f, 0.03f));
                shape.Painted(Color.Hex("#b98a5e")).Box(new Vector3(side * 1.604f, 2.62f, z), new Vector3(0.01f, 0.5f, 0.07f));
                shape.Painted(Color.Hex("#8d7a4c"), Color.Hex("#e0c98c")).Cylinder(new Vector3(side * 1.6f, 3.05f, z), new Vector3(side * 1.64f, 3.05f, z), 0.25f, 12).Painted(Glass).Cylinder(new Vector3(side * 1.6f, 3.05f, z), new Vector3(side * 1.65f, 3.05f, z), 0.18f, 12);
            }

            shape.Painted(Color.Hex("#c8492f")).Push(new Vector3(side * 1.43f, 4.1f, 1.7f), Look.Euler(0f, 0f, 90f)).Lathe([new(0.2f, -0.05f), new(0.33f, -0.05f), new(0.33f, 0.05f), new(0.2f, 0.05f)], 12).Pop();
            shape.Painted(Color.Hex("#e9e2d2"));
            for (var z = -2.3f; z < 0.2f; z += 0.6f) shape.Box(new Vector3(side * 1.5f, 4.15f, z), new Vector3(0.035f, 0.8f, 0.035f));
            foreach (var y in (ReadOnlySpan<float>)[4.2f, 4.55f]) shape.Box(new Vector3(side * 1.5f, y, -1.08f), new Vector3(0.035f, 0.035f, 2.5f));
        }

        foreach (var y in (ReadOnlySpan<float>)[4.2f, 4.55f]) shape.Box(new Vector3(0f, y, -2.3f), new Vector3(3f, 0.035f, 0.035f));
        shape.Painted(Rubber);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var z = -5f; z < 4.5f; z += 2.3f) shape.Cylinder(new Vector3(side * 2.52f, 1.15f, z), new Vector3(side * 2.72f, 1.15f, z), 0.46f, 12);
        return shape.Build("Tug");

        void Hull(float low, float high, float wide, Color paint) => shape.Painted(paint).Push(new Vector3(0f, high, 0f), Look.Euler(90f, 0f)).Extrude(
            [new(-1.9f * wide, -8.2f), new(1.9f * wide, -8.2f), new(2.5f * wide, -6f), new(2.5f * wide, 4f), new(1.5f * wide, 7f), new(0f, 8.8f), new(-1.5f * wide, 7f), new(-2.5f * wide, 4f), new(-2.5f * wide, -6f)],
            high - low).Pop();
    }

    /// <summary>A family car, 4.4 m long, 1.8 wide and 1.45 high.</summary>
    /// <param name="wreck">Burnt out, on its rims.</param>
    public static Mesh Car(Color paint, bool wreck = false)
    {
        var shape = new MeshBuilder();
        var (body, edge) = wreck ? (Color.Hex("#5b4438"), Color.Hex("#8a6a55")) : (paint, Color.Lerp(paint, Color.White, 0.45f));
        var sink = wreck ? -0.12f : 0f;
        shape.Push(new Vector3(-0.89f, sink, 0f), Look.Yaw(90f));
        shape.Painted(body, edge).Extrude([new(2.16f, 0.36f), new(2.2f, 0.62f), new(2.12f, 0.9f), new(1.5f, 0.98f), new(-0.92f, 0.95f), new(-1.95f, 0.84f), new(-2.18f, 0.68f), new(-2.2f, 0.36f), new(-2.1f, 0.24f), .. Well(-1.35f), .. Well(1.3f), new(2.08f, 0.24f)], 1.78f, 0.05f).Pop();
        shape.Painted(Color.Hex("#141617")).Box(new Vector3(0f, 0.5f + sink, 0f), new Vector3(1.24f, 0.4f, 4.1f));
        shape.Push(new Vector3(-0.74f, sink, 0f), Look.Yaw(90f));
        shape.Painted(wreck ? Color.Hex("#1a1715") : Glass, wreck ? Color.Hex("#2a2421") : Color.Hex("#3f5560")).Extrude([new(1.62f, 0.95f), new(1.12f, 1.38f), new(-0.28f, 1.4f), new(-1f, 0.94f)], 1.48f, 0.05f).Pop();
        shape.Painted(body, edge).BevelBox(new Vector3(0f, 1.42f + sink, -0.42f), new Vector3(1.4f, 0.06f, 1.42f), 0.02f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // Posts beside the doors, handles, sills.
            shape.Push(new Vector3(side * 0.735f, 1.17f + sink, -0.42f), Look.Euler(0f, 0f, side * 2f)).Box(Vector3.Zero, new Vector3(0.03f, 0.46f, 0.08f)).Pop();
            shape.Push(new Vector3(side * 0.72f, 1.16f + sink, 0.64f), Look.Euler(-57f, 0f)).Box(Vector3.Zero, new Vector3(0.05f, 0.84f, 0.06f)).Pop();
            shape.Push(new Vector3(side * 0.72f, 1.16f + sink, -1.36f), Look.Euler(49f, 0f)).Box(Vector3.Zero, new Vector3(0.05f, 0.66f, 0.08f)).Pop();
            shape.Painted(Color.Hex("#2a2c2d"));
            foreach (var z in (ReadOnlySpan<float>)[0.1f, -0.95f]) shape.Box(new Vector3(side * 0.9f, 0.86f + sink, z - 0.3f), new Vector3(0.025f, 0.03f, 0.14f));
            foreach (var (z, low) in (ReadOnlySpan<(float, float)>)[(0.74f, 0.41f), (-0.42f, 0.41f), (-1.36f, 0.71f)]) shape.Box(new Vector3(side * 0.892f, (0.91f + low) * 0.5f + sink, z), new Vector3(0.008f, 0.91f - low, 0.012f));
            shape.Painted(wreck ? Color.Hex("#1b1816") : Color.Hex("#efe6cc")).Box(new Vector3(side * 0.62f, 0.7f + sink, 2.17f), new Vector3(0.34f, 0.13f, 0.06f));
            if (!wreck) shape.Painted(Color.Hex("#9c2f26")).Box(new Vector3(side * 0.66f, 0.78f, -2.15f), new Vector3(0.3f, 0.13f, 0.06f));
            shape.Painted(body, edge);
        }

        shape.Painted(Color.Hex("#26292a"));
        foreach (var end in (ReadOnlySpan<float>)[-1f, 1f]) shape.BevelBox(new Vector3(0f, 0.46f + sink, end * 2.2f), new Vector3(1.76f, 0.2f, 0.12f), 0.03f);
        foreach (var z in (ReadOnlySpan<float>)[1.35f, -1.3f])
            if (wreck) foreach (var side in (ReadOnlySpan<float>)[-0.76f, 0.76f]) shape.Painted(Color.Hex("#6a5548")).Cylinder(new Vector3(side - 0.09f, 0.2f, z), new Vector3(side + 0.09f, 0.2f, z), 0.2f, 10);
            else Axle(shape, z, 0.31f, 0.765f, 0.2f);
        if (!wreck) CarFittings(shape, body);
        return (wreck ? shape : Driven(shape)).Occlude(0.4f, 0.55f, floor: 0f).Build(wreck ? "Wrecked car" : "Car");

        // Cut out of the body over a wheel, from front to back.
        static IEnumerable<Vector2> Well(float axle)
        {
            const float Radius = 0.36f, Below = 0.196f;
            const int Steps = 8;
            for (var i = 0; i <= Steps; i++)
            {
                var (sine, cosine) = MathF.SinCos(-Below + (MathF.PI + 2f * Below) * i / Steps);
                yield return new Vector2(axle - Radius * cosine, 0.31f + Radius * sine);
            }
        }
    }

    private static void CarFittings(MeshBuilder shape, Color body)
    {
        Color dark = Color.Hex("#1d2123"), chrome = Color.Hex("#a9aeb0"), shine = Color.Hex("#e4e8e8"), seam = Color.Lerp(body, Color.Black, 0.6f);
        shape.Painted(dark).Box(new Vector3(0f, 0.7f, 2.18f), new Vector3(0.84f, 0.16f, 0.05f));
        shape.Painted(chrome, shine);
        for (var i = 0; i < 3; i++) shape.Box(new Vector3(0f, 0.65f + i * 0.05f, 2.205f), new Vector3(0.82f, 0.014f, 0.02f));
        foreach (var end in (ReadOnlySpan<float>)[-1f, 1f]) shape.Painted(Color.Hex("#e6dfc9")).Box(new Vector3(0f, 0.47f, end * 2.26f), new Vector3(0.5f, 0.11f, 0.01f));
        // Gaps around bonnet and boot.
        shape.Painted(seam).Box(new Vector3(0f, 0.951f, -1.68f), new Vector3(1.5f, 0.02f, 0.014f)).Box(new Vector3(0f, 0.925f, 1.06f), new Vector3(1.5f, 0.03f, 0.014f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(dark);
            shape.Box(new Vector3(side * 0.893f, 0.56f, 0.02f), new Vector3(0.01f, 0.05f, 1.9f)).BevelBox(new Vector3(side * 0.82f, 1.02f, 0.86f), new Vector3(0.14f, 0.11f, 0.08f), 0.02f);
            shape.Painted(seam).Box(new Vector3(side * 0.892f, 0.92f, -0.31f), new Vector3(0.008f, 0.012f, 2.1f)).Box(new Vector3(side * 0.892f, 0.42f, -0.09f), new Vector3(0.008f, 0.012f, 1.66f));
        }
    }

    /// <summary>A city bus, 2.6 m wide, 2.9 high and as long as asked.</summary>
    /// <param name="onRails">A tram.</param>
    public static Mesh Bus(float length, Color paint, bool onRails = false)
    {
        var shape = new MeshBuilder();
        var half = length * 0.5f;
        shape.Painted(paint, Color.Lerp(paint, Color.White, 0.4f)).BevelBox(new Vector3(0f, 0.95f, 0f), new Vector3(2.6f, 1.2f, length), 0.07f);
        shape.Painted(Glass, Color.Hex("#3f5560")).BevelBox(new Vector3(0f, 1.95f, 0f), new Vector3(2.52f, 1f, length - 0.1f), 0.06f);
        shape.Painted(Color.Hex("#d9d2bf"), Color.White).BevelBox(new Vector3(0f, 2.62f, 0f), new Vector3(2.58f, 0.5f, length - 0.04f), 0.14f);
        for (var z = -half + 0.08f; z < half; z += 1.45f)
            foreach (var side in (ReadOnlySpan<float>)[-1.265f, 1.265f]) shape.Box(new Vector3(side, 1.95f, z), new Vector3(0.03f, 0.96f, 0.12f));
        shape.Painted(Color.Hex("#22282a"));
        foreach (var z in (ReadOnlySpan<float>)[half - 1.1f, -0.6f]) shape.BevelBox(new Vector3(1.3f, 1.4f, z), new Vector3(0.03f, 2.1f, 1.15f), 0.01f);
        shape.Painted(Color.Hex("#efe6cc"));
        foreach (var x in (ReadOnlySpan<float>)[-0.95f, 0.95f]) shape.Cylinder(new Vector3(x, 0.8f, half - 0.01f), new Vector3(x, 0.8f, half + 0.03f), 0.13f, 10);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // A stripe, dark arches over the wheels, and lamps behind; nothing sticks out, as people pass close by.
            shape.Painted(Color.Hex("#efe6cc")).Box(new Vector3(side * 1.302f, 1.3f, 0f), new Vector3(0.012f, 0.14f, length - 0.2f));
            foreach (var z in (ReadOnlySpan<float>)[half - 2.4f, -half + 2.8f])
                if (!onRails) shape.Painted(Color.Hex("#17191a")).Cylinder(new Vector3(side * 1.24f, 0.66f, z), new Vector3(side * 1.306f, 0.66f, z), 0.62f, 16);
            shape.Painted(Color.Hex("#a8322a")).Box(new Vector3(side * 1.02f, 0.82f, -half - 0.002f), new Vector3(0.26f, 0.16f, 0.01f));
        }

        shape.Painted(Color.Hex("#22282a")).BevelBox(new Vector3(0f, 0.42f, half - 0.04f), new Vector3(2.5f, 0.24f, 0.14f), 0.03f).BevelBox(new Vector3(0f, 0.42f, -half + 0.062f), new Vector3(2.5f, 0.24f, 0.14f), 0.03f);
        shape.Painted(Color.Hex("#e8b648")).Box(new Vector3(0f, 2.62f, half - 0.005f), new Vector3(1.5f, 0.26f, 0.02f));
        foreach (var z in (ReadOnlySpan<float>)[half - 2.4f, -half + 2.8f])
        {
            if (!onRails)
            {
                Axle(shape, z, 0.46f, 1.165f, 0.3f);
                continue;
            }

            foreach (var axle in (ReadOnlySpan<float>)[-0.9f, 0.9f]) Wheels(shape, z + axle, rail: 0.012f);
        }

        return shape.Occlude(0.5f, 0.5f, floor: 0f).Build("Bus");
    }

    /// <summary>A passenger coach on its wheels, 3 m wide and 3.9 high above the ground that carries the rails.</summary>
    public static Mesh Coach(float length, Color paint)
    {
        var shape = new MeshBuilder();
        var half = length * 0.5f;
        var light = Color.Lerp(paint, Color.White, 0.4f);
        Section(paint, light, [new(-1.42f, 1.05f), new(-1.5f, 1.3f), new(-1.5f, 2.15f), new(1.5f, 2.15f), new(1.5f, 1.3f), new(1.42f, 1.05f)], half);
        Section(Glass, Color.Hex("#3f5560"), [new(-1.45f, 2.15f), new(-1.45f, 2.95f), new(1.45f, 2.95f), new(1.45f, 2.15f)], half - 0.05f);
        Section(paint, light, [new(-1.5f, 2.95f), new(-1.46f, 3.2f), new(1.46f, 3.2f), new(1.5f, 2.95f)], half);
        Section(Color.Hex("#5d6162"), Color.Hex("#8d9293"), [new(-1.52f, 3.2f), new(-1.3f, 3.55f), new(-0.8f, 3.8f), new(0f, 3.9f), new(0.8f, 3.8f), new(1.3f, 3.55f), new(1.52f, 3.2f)], half + 0.05f);
        var windows = Math.Max(2, (int)((length - 3.4f) / 1.5f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(paint, light);
            for (var i = 0; i <= windows; i++) shape.BevelBox(new Vector3(side * 1.47f, 2.55f, Maths.Lerp(-half + 1.7f, half - 1.7f, (float)i / windows)), new Vector3(0.07f, 0.86f, 0.34f), 0.015f);
            foreach (var end in (ReadOnlySpan<float>)[-1f, 1f])
            {
                shape.BevelBox(new Vector3(side * 1.47f, 2.55f, end * (half - 0.12f)), new Vector3(0.07f, 0.86f, 0.3f), 0.015f);
                shape.Painted(Color.Lerp(paint, Color.Black, 0.35f), light).BevelBox(new Vector3(side * 1.51f, 2f, end * (half - 0.85f)), new Vector3(0.05f, 1.85f, 0.9f), 0.015f);
                shape.Painted(Glass).Box(new Vector3(side * 1.54f, 2.5f, end * (half - 0.85f)), new Vector3(0.015f, 0.6f, 0.5f));
                shape.Painted(Color.Hex("#3a3d3e"), Color.Hex("#7d8283")).BevelBox(new Vector3(side * 1.45f, 0.62f, end * (half - 0.85f)), new Vector3(0.3f, 0.05f, 0.8f), 0.01f);
                foreach (var z in (ReadOnlySpan<float>)[-0.34f, 0.34f]) shape.Box(new Vector3(side * 1.36f, 0.85f, end * (half - 0.85f) + z), new Vector3(0.04f, 0.46f, 0.04f));
                shape.Cylinder(new Vector3(side * 0.87f, 1.05f, end * half), new Vector3(side * 0.87f, 1.05f, end * (half + 0.5f)), 0.09f, 8).Cylinder(new Vector3(side * 0.87f, 1.05f, end * (half + 0.5f)), new Vector3(side * 0.87f, 1.05f, end * (half + 0.56f)), 0.22f, 12);
                shape.Painted(paint, light);
            }

            shape.Painted(Color.Hex("#d8c48c")).Box(new Vector3(side * 1.505f, 2.05f, 0f), new Vector3(0.01f, 0.06f, length - 3.5f));
        }

        shape.Painted(Color.Hex("#2c2e2f"), Color.Hex("#6a6f70")).BevelBox(new Vector3(0f, 0.86f, 0f), new Vector3(1.9f, 0.36f, length - 0.5f), 0.03f);
        foreach (var end in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var truck = end * (half - 2.6f);
            foreach (var side in (ReadOnlySpan<float>)[-1.02f, 1.02f]) shape.Painted(Color.Hex("#33373a"), Color.Hex("#747a7d")).BevelBox(new Vector3(side, 0.6f, truck), new Vector3(0.14f, 0.3f, 3f), 0.03f);
            foreach (var axle in (ReadOnlySpan<float>)[-0.95f, 0.95f]) Wheels(shape, truck + axle);
        }

        return shape.Occlude(0.5f, 0.55f, floor: 0f).Build("Coach");

        void Section(Color color, Color edge, ReadOnlySpan<Vector2> outline, float reach) => shape.Painted(color, edge).Push(new Vector3(0f, 0f, -reach)).Extrude(outline, reach * 2f, 0.03f).Pop();
    }

    /// <param name="rail">How high its head lies.</param>
    private static void Wheels(MeshBuilder shape, float z, float rail = 0.19f)
    {
        shape.Painted(Color.Hex("#4b4642"), Color.Hex("#8d8780")).Cylinder(new Vector3(-0.72f, rail + 0.44f, z), new Vector3(0.72f, rail + 0.44f, z), 0.07f, 8, caps: false);
        foreach (var side in (ReadOnlySpan<float>)[-0.72f, 0.72f]) shape.Cylinder(new Vector3(side - 0.06f, rail + 0.44f, z), new Vector3(side + 0.06f, rail + 0.44f, z), 0.44f, 16);
    }

    private static void Axle(MeshBuilder shape, float z, float radius, float half, float wide)
    {
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            float outer = side * (half + wide * 0.5f), inner = side * (half - wide * 0.5f);
            // Clear, as no snow gets below a body.
            shape.Painted(Rubber.WithAlpha(0f)).Cylinder(new Vector3(inner, radius, z), new Vector3(outer, radius, z), radius, 20);
            shape.Painted(Rim).Cylinder(new Vector3(outer - side * 0.02f, radius, z), new Vector3(outer + side * 0.012f, radius, z), radius * 0.55f, 14);
            shape.Painted(Rubber).Cylinder(new Vector3(outer, radius, z), new Vector3(outer + side * 0.016f, radius, z), radius * 0.2f, 8);
        }
    }
}
