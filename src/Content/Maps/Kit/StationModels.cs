namespace Quellor.Content;

/// <summary>Steel cabinets that sell things: 1.6 m wide, 2 high and 0.8 deep, their front along z. One sees from afar what each has.</summary>
internal static class StationModels
{
    public static Color Accent(ArmoryKind kind) => Color.Hex(kind switch { ArmoryKind.Weapons => "#ffb648", ArmoryKind.Equipment => "#4fd8c4", _ => "#ff7a4a" });

    public static Mesh Cabinet(ArmoryKind kind)
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#64737b"), Color.Hex("#a9b6bc"));
        shape.BevelBox(new Vector3(0f, 0.5f, 0f), new Vector3(1.6f, 1f, 0.8f), 0.02f).BevelBox(new Vector3(0f, 1.48f, -0.32f), new Vector3(1.6f, 1f, 0.14f), 0.02f);
        shape.BevelBox(new Vector3(0f, 1.94f, 0.02f), new Vector3(1.6f, 0.12f, 0.74f), 0.02f);
        foreach (var side in (ReadOnlySpan<float>)[-0.77f, 0.77f]) shape.BevelBox(new Vector3(side, 1.45f, 0.02f), new Vector3(0.06f, 0.95f, 0.74f), 0.01f);
        foreach (var x in (ReadOnlySpan<float>)[-0.52f, 0f, 0.52f]) shape.BevelBox(new Vector3(x, 1f, -0.41f), new Vector3(0.38f, 1.7f, 0.04f), 0.015f);
        shape.Painted(Color.Lerp(Accent(kind), Color.Hex("#2b3338"), 0.55f), Accent(kind)).BevelBox(new Vector3(0f, 2.13f, 0.34f), new Vector3(1.6f, 0.3f, 0.06f), 0.015f);
        shape.Painted(Color.Hex("#414c53"), Color.Hex("#87949a"));
        foreach (var x in (ReadOnlySpan<float>)[-0.39f, 0.39f])
            foreach (var y in (ReadOnlySpan<float>)[0.28f, 0.72f]) shape.BevelBox(new Vector3(x, y, 0.405f), new Vector3(0.7f, 0.38f, 0.03f), 0.01f);
        switch (kind)
        {
            case ArmoryKind.Weapons: Rifles(shape); break;
            case ArmoryKind.Equipment: Kits(shape); break;
            default: Radio(shape); break;
        }

        return shape.Occlude(0.25f, 0.3f, floor: 0f).Build($"{kind} station");
    }

    private static void Rifles(MeshBuilder shape)
    {
        for (var i = 0; i < 5; i++)
        {
            shape.Push(new Vector3(-0.56f + i * 0.28f, 1.02f, -0.12f), Look.Euler(-8f, 0f));
            shape.Painted(i % 2 == 0 ? Color.Hex("#6b4a32") : Color.Hex("#3b423c"), Color.Hex("#a98c68")).BevelBox(new Vector3(0f, 0.13f, 0f), new Vector3(0.045f, 0.26f, 0.11f), 0.01f);
            shape.Painted(Color.Hex("#1f2326"), Color.Hex("#5c656b")).BevelBox(new Vector3(0f, 0.38f, 0.01f), new Vector3(0.05f, 0.26f, 0.08f), 0.008f).BevelBox(new Vector3(0f, 0.34f, 0.09f), new Vector3(0.035f, 0.07f, 0.16f), 0.006f);
            shape.Cylinder(new Vector3(0f, 0.5f, 0f), new Vector3(0f, 0.78f, 0f), 0.014f, 6).Pop();
        }
    }

    private static void Kits(MeshBuilder shape)
    {
        shape.Painted(Color.Hex("#4d5b3e"), Color.Hex("#8a9a74")).BevelBox(new Vector3(-0.46f, 1.17f, 0f), new Vector3(0.44f, 0.32f, 0.36f), 0.03f).BevelBox(new Vector3(-0.46f, 1.5f, -0.02f), new Vector3(0.4f, 0.3f, 0.32f), 0.03f);
        shape.Painted(Color.Hex("#d9d3c2"), Color.White).BevelBox(new Vector3(0.05f, 1.14f, 0.02f), new Vector3(0.4f, 0.26f, 0.26f), 0.03f);
        shape.Painted(Color.Hex("#b5382a")).Box(new Vector3(0.05f, 1.14f, 0.155f), new Vector3(0.16f, 0.05f, 0.01f)).Box(new Vector3(0.05f, 1.14f, 0.155f), new Vector3(0.05f, 0.16f, 0.01f));
        shape.Painted(Color.Hex("#55613f"));
        for (var i = 0; i < 6; i++)
        {
            var at = new Vector3(0.38f + i % 3 * 0.14f, 1.07f, -0.06f + i / 3 * 0.17f);
            shape.Ellipsoid(at, new Vector3(0.05f, 0.065f, 0.05f), 8).Cylinder(at + new Vector3(0f, 0.05f, 0f), at + new Vector3(0f, 0.11f, 0f), 0.018f, 6);
        }
    }

    private static void Radio(MeshBuilder shape)
    {
        shape.Painted(Color.Hex("#3f4a40"), Color.Hex("#7f8f80")).BevelBox(new Vector3(-0.28f, 1.24f, -0.02f), new Vector3(0.78f, 0.46f, 0.36f), 0.025f);
        shape.Painted(Color.Hex("#171b19")).Box(new Vector3(-0.44f, 1.32f, 0.165f), new Vector3(0.34f, 0.18f, 0.012f));
        shape.Painted(Color.Hex("#d8cba0"));
        foreach (var x in (ReadOnlySpan<float>)[-0.16f, -0.05f, 0.05f]) shape.Cylinder(new Vector3(x, 1.32f, 0.16f), new Vector3(x, 1.32f, 0.2f), 0.032f, 8);
        shape.Painted(Color.Hex("#2a2e2c")).Cylinder(new Vector3(0.02f, 1.46f, -0.1f), new Vector3(0.06f, 1.84f, -0.1f), 0.01f, 5);
        shape.Painted(Color.Hex("#b5502f"), Color.Hex("#f0a078"));
        foreach (var x in (ReadOnlySpan<float>)[0.32f, 0.46f, 0.6f]) shape.Cylinder(new Vector3(x, 1f, 0f), new Vector3(x, 1.34f, 0f), 0.045f, 10);
    }
}
