namespace Quellor.Content;

/// <summary>Things on wheels and on the water. They stand along z, around their foot.</summary>
internal static class Vehicles
{
    private static readonly Color Rubber = Color.Hex("#1b1c1d"), Rim = Color.Hex("#8d8f8c"), Glass = Color.Hex("#22313a");

    /// <summary>A flat-bed lorry, 2.4 m wide and 7.4 long.</summary>
    public static Mesh Truck()
    {
        var shape = new MeshBuilder();
        shape.Painted(Color.Hex("#33383a")).BevelBox(new Vector3(0f, 0.75f, -0.3f), new Vector3(1f, 0.24f, 6.8f), 0.03f);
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
        foreach (var z in (ReadOnlySpan<float>)[2.5f, -1.9f, -2.95f]) Axle(shape, z, 0.48f, 1.02f, 0.28f);
        return shape.Occlude(0.5f, 0.6f, floor: 0f).Build("Truck");
    }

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
        Axle(shape, -0.95f, 0.27f, 0.46f, 0.18f);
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
        shape.Painted(Color.Hex("#b5502f"), Color.Hex("#e09a78")).BevelBox(new Vector3(0f, 5.75f, 1.7f), new Vector3(3.2f, 0.14f, 3.2f), 0.03f).Cylinder(new Vector3(0f, 3.6f, -1.4f), new Vector3(0f, 6f, -1.6f), 0.55f, 12);
        shape.Painted(Color.Hex("#2a2c2d")).Cylinder(new Vector3(0f, 5.5f, -1.56f), new Vector3(0f, 6.1f, -1.62f), 0.57f, 12);
        shape.Cylinder(new Vector3(0f, 5.7f, 1.2f), new Vector3(0f, 9.4f, 1f), 0.06f, 5).Box(new Vector3(0f, 8.2f, 1.05f), new Vector3(1.7f, 0.05f, 0.05f));
        shape.Painted(Color.Hex("#4b5052")).BevelBox(new Vector3(0f, 2.2f, -4.4f), new Vector3(1.4f, 0.9f, 1.2f), 0.06f);
        shape.Painted(Rubber);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var z = -5f; z < 4.5f; z += 2.3f) shape.Cylinder(new Vector3(side * 2.52f, 1.15f, z), new Vector3(side * 2.72f, 1.15f, z), 0.46f, 12);
        return shape.Build("Tug");

        void Hull(float low, float high, float wide, Color paint) => shape.Painted(paint).Push(new Vector3(0f, high, 0f), Look.Euler(90f, 0f)).Extrude(
            [new(-1.9f * wide, -8.2f), new(1.9f * wide, -8.2f), new(2.5f * wide, -6f), new(2.5f * wide, 4f), new(1.5f * wide, 7f), new(0f, 8.8f), new(-1.5f * wide, 7f), new(-2.5f * wide, 4f), new(-2.5f * wide, -6f)],
            high - low).Pop();
    }

    private static void Axle(MeshBuilder shape, float z, float radius, float half, float wide)
    {
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            float outer = side * (half + wide * 0.5f), inner = side * (half - wide * 0.5f);
            shape.Painted(Rubber).Cylinder(new Vector3(inner, radius, z), new Vector3(outer, radius, z), radius, 14);
            shape.Painted(Rim).Cylinder(new Vector3(outer - side * 0.02f, radius, z), new Vector3(outer + side * 0.012f, radius, z), radius * 0.55f, 10);
        }
    }
}
