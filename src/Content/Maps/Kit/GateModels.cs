namespace Quellor.Content;

/// <summary>Models of gates, see <see cref="GateFace"/>.</summary>
internal static class GateModels
{
    private const float Wide = 3.2f, High = 3f;

    /// <summary>Soldiers pass below this.</summary>
    private const float Clear = 2.35f;

    private static readonly Color Yellow = Color.Hex("#d0a233"), Black = Color.Hex("#2c2d2e"), Steel = Color.Hex("#6c757a"), Bright = Color.Hex("#a4adb2");

    /// <summary>Posts in warning colours and a roller door that got stuck.</summary>
    public static Mesh Shed()
    {
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var i = 0; i < 8; i++) shape.Painted(i % 2 == 0 ? Yellow : Black).Box(new Vector3(side * (Wide * 0.5f + 0.02f), (i + 0.5f) * High / 8f, 0.1f), new Vector3(0.16f, High / 8f, 0.56f));
        shape.Painted(Steel, Bright).BevelBox(new Vector3(0f, High + 0.03f, 0.1f), new Vector3(Wide + 0.5f, 0.2f, 0.6f), 0.02f);
        Slats(shape, 0.12f, Color.Hex("#7c8487"), 0.11f);
        return shape.Build("Shed gate");
    }

    /// <summary>Two tall leaves on rails, pushed aside, with a beam across.</summary>
    public static Mesh Hangar()
    {
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var middle = side * (Wide * 0.5f + 1.02f);
            shape.Painted(Color.Hex("#5f6f63"), Color.Hex("#93a296")).BevelBox(new Vector3(middle, 1.72f, -0.12f), new Vector3(2.1f, 3.4f, 0.12f), 0.02f);
            for (var i = 0; i < 6; i++) shape.BevelBox(new Vector3(middle - 0.88f + i * 0.352f, 1.72f, -0.2f), new Vector3(0.1f, 3.3f, 0.06f), 0.02f);
            for (var i = 0; i < 9; i++) shape.Painted(i % 2 == 0 ? Yellow : Black).Box(new Vector3(side * (Wide * 0.5f + 0.06f), (i + 0.5f) * 3.4f / 9f, -0.2f), new Vector3(0.14f, 3.4f / 9f, 0.1f));
        }

        shape.Painted(Steel, Bright).BevelBox(new Vector3(0f, 3.52f, -0.14f), new Vector3(7.6f, 0.16f, 0.24f), 0.02f);
        for (var x = -3.4f; x < 3.5f; x += 0.85f) shape.Cylinder(new Vector3(x, 3.36f, -0.14f), new Vector3(x, 3.36f, -0.2f), 0.09f, 8);
        shape.Painted(Color.Hex("#a3392b"), Color.Hex("#d88a7c")).BevelBox(new Vector3(0f, Clear + 0.1f, 0.02f), new Vector3(Wide, 0.16f, 0.1f), 0.02f);
        return shape.Build("Hangar door");
    }

    /// <summary>Dressed stones around a dark mouth, and a height gauge on chains.</summary>
    public static Mesh Tunnel()
    {
        var shape = new MeshBuilder();
        var dice = new Dice(9);
        for (var row = 0; row < 6; row++)
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                var wide = row % 2 == 0 ? 0.62f : 0.46f;
                Stone().BevelBox(new Vector3(side * (Wide * 0.5f + wide * 0.5f - 0.03f), 0.25f + row * 0.5f, 0.08f), new Vector3(wide, 0.48f, 0.56f), 0.035f);
            }

        // A flat arch: its stones lean towards the middle.
        for (var i = -4; i <= 4; i++)
            Stone().Push(new Vector3(i * 0.47f, 3.3f + (i == 0 ? 0.07f : 0f), 0.06f), Look.Euler(0f, 0f, i * -4.5f)).BevelBox(Vector3.Zero, new Vector3(0.46f, i == 0 ? 0.84f : 0.66f, 0.6f), 0.035f).Pop();
        Gauge(shape);
        return shape.Occlude(0.3f, 0.4f).Build("Tunnel mouth");

        MeshBuilder Stone()
        {
            var light = dice.Range(0.5f, 0.66f);
            return shape.Painted(new Color(light, light * 0.97f, light * 0.92f), new Color(light * 1.2f, light * 1.17f, light * 1.12f));
        }
    }

    /// <summary>A shutter half-way down under a faded awning.</summary>
    public static Mesh Shop()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#4d5f5c"), Color.Hex("#8fa19d"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) shape.BevelBox(new Vector3(side * (Wide * 0.5f + 0.06f), High * 0.5f, 0.08f), new Vector3(0.2f, High, 0.5f), 0.02f);
        shape.BevelBox(new Vector3(0f, High + 0.16f, 0.02f), new Vector3(Wide + 0.5f, 0.36f, 0.5f), 0.03f);
        Slats(shape, 0.1f, Color.Hex("#9aa3a0"), 0.08f);
        for (var i = 0; i < 10; i++)
        {
            shape.Painted(i % 2 == 0 ? Color.Hex("#b04f3a") : Color.Hex("#ddd2b8"));
            shape.Push(new Vector3(-1.8f + i * 0.4f, 3.45f, -0.55f), Look.Euler(-24f, 0f)).Box(Vector3.Zero, new Vector3(0.4f, 0.02f, 1.25f)).Pop();
            shape.Box(new Vector3(-1.8f + i * 0.4f, 3.1f, -1.12f), new Vector3(0.4f, 0.2f, 0.015f));
        }

        return shape.Build("Shop shutter");
    }

    /// <summary>A door that swings up under the ceiling, and hangs there.</summary>
    public static Mesh Garage()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#b7ad98"), Color.Hex("#e2d9c6"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) shape.BevelBox(new Vector3(side * (Wide * 0.5f + 0.08f), High * 0.5f, 0.08f), new Vector3(0.24f, High, 0.52f), 0.02f);
        shape.BevelBox(new Vector3(0f, High + 0.1f, 0.08f), new Vector3(Wide + 0.6f, 0.26f, 0.52f), 0.02f);
        shape.Push(new Vector3(0f, 2.62f, -0.1f), Look.Euler(-68f, 0f));
        shape.Painted(Color.Hex("#48697a"), Color.Hex("#86a5b3")).BevelBox(Vector3.Zero, new Vector3(Wide - 0.1f, 1.5f, 0.06f), 0.015f);
        for (var i = 0; i < 4; i++) shape.BevelBox(new Vector3(0f, -0.56f + i * 0.37f, 0.04f), new Vector3(Wide - 0.3f, 0.26f, 0.05f), 0.02f);
        shape.Pop();
        return shape.Build("Garage door");
    }

    /// <summary>A fire door: two steel leaves folded back, and a lit box above.</summary>
    public static Mesh Stairwell()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#8d9290"), Color.Hex("#c3c8c5"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.BevelBox(new Vector3(side * (Wide * 0.5f + 0.03f), High * 0.5f, 0.08f), new Vector3(0.14f, High, 0.5f), 0.015f);
            shape.Painted(Color.Hex("#8e3a2f"), Color.Hex("#c9816f")).Push(new Vector3(side * (Wide * 0.5f + 0.06f), 0f, -0.2f), Look.Yaw(side * 8f));
            shape.BevelBox(new Vector3(side * 0.78f, 1.42f, 0f), new Vector3(1.54f, 2.8f, 0.06f), 0.012f);
            shape.Painted(Color.Hex("#bfc5c2")).Cylinder(new Vector3(side * 0.25f, 1.05f, -0.08f), new Vector3(side * 1.3f, 1.05f, -0.08f), 0.025f, 6);
            shape.Painted(Color.Hex("#20282b")).Box(new Vector3(side * 1.15f, 1.85f, -0.035f), new Vector3(0.26f, 0.7f, 0.01f)).Pop();
            shape.Painted(Color.Hex("#8d9290"), Color.Hex("#c3c8c5"));
        }

        shape.BevelBox(new Vector3(0f, High + 0.02f, 0.08f), new Vector3(Wide + 0.3f, 0.14f, 0.5f), 0.015f);
        // The lamp hangs on it.
        shape.Box(new Vector3(0f, 2.84f, -0.12f), new Vector3(0.05f, 0.24f, 0.05f));
        Tape(shape);
        return shape.Build("Stair door");
    }

    /// <summary>Lattice wings on heavy posts, and a barrier that somebody raised.</summary>
    public static Mesh Yard()
    {
        var shape = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(Color.Hex("#a8a296"), Color.Hex("#d8d3c8")).BevelBox(new Vector3(side * (Wide * 0.5f + 0.22f), 1.75f, 0.04f), new Vector3(0.5f, 3.5f, 0.62f), 0.04f);
            shape.BevelBox(new Vector3(side * (Wide * 0.5f + 0.22f), 3.56f, 0.04f), new Vector3(0.64f, 0.14f, 0.76f), 0.03f);
            shape.Painted(Color.Hex("#4c6b56"), Color.Hex("#88a590")).Push(new Vector3(side * (Wide * 0.5f + 0.3f), 0f, -0.29f), Look.Yaw(side * 12f));
            foreach (var y in (ReadOnlySpan<float>)[0.15f, 1.2f, 2.25f]) shape.Box(new Vector3(side * 0.8f, y, 0f), new Vector3(1.6f, 0.06f, 0.05f));
            for (var i = 0; i < 9; i++) shape.Cylinder(new Vector3(side * (0.04f + i * 0.19f), 0.1f, 0f), new Vector3(side * (0.04f + i * 0.19f), 2.4f, 0f), 0.016f, 4, caps: false);
            shape.Pop();
        }

        Gauge(shape);
        return shape.Build("Yard gate");
    }

    /// <summary>A collar of concrete with a grille that was winched up.</summary>
    public static Mesh Culvert()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#8b8a82"), Color.Hex("#b9b7ad"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) shape.BevelBox(new Vector3(side * (Wide * 0.5f + 0.28f), 1.6f, 0f), new Vector3(0.62f, 3.2f, 0.8f), 0.06f);
        shape.BevelBox(new Vector3(0f, High + 0.36f, 0f), new Vector3(Wide + 1.2f, 0.76f, 0.8f), 0.06f);
        shape.Painted(Color.Hex("#6a4a39"), Color.Hex("#96705a"));
        for (var i = 0; i < 11; i++) shape.Cylinder(new Vector3(-1.5f + i * 0.3f, Clear, 0.06f), new Vector3(-1.5f + i * 0.3f, High + 0.05f, 0.06f), 0.028f, 5);
        foreach (var y in (ReadOnlySpan<float>)[Clear + 0.12f, Clear + 0.45f]) shape.Box(new Vector3(0f, y, 0.06f), new Vector3(Wide, 0.06f, 0.03f));
        return shape.Build("Culvert mouth");
    }

    private static void Slats(MeshBuilder shape, float z, Color paint, float step)
    {
        shape.Painted(paint, Color.Lerp(paint, Color.White, 0.4f)).Cylinder(new Vector3(-Wide * 0.5f, High - 0.1f, z + 0.36f), new Vector3(Wide * 0.5f, High - 0.1f, z + 0.36f), 0.19f, 10);
        for (var y = Clear + 0.14f; y < High; y += step) shape.BevelBox(new Vector3(0f, y, z), new Vector3(Wide, step - 0.012f, 0.035f), 0.012f);
        shape.Painted(Yellow).Box(new Vector3(0f, Clear + 0.04f, z), new Vector3(Wide, 0.09f, 0.07f));
    }

    /// <summary>A striped bar on two chains.</summary>
    private static void Gauge(MeshBuilder shape)
    {
        for (var i = 0; i < 9; i++) shape.Painted(i % 2 == 0 ? Color.Hex("#b03a2b") : Color.Hex("#e6dfd0")).Box(new Vector3(-1.36f + i * 0.34f, Clear + 0.12f, 0.04f), new Vector3(0.34f, 0.14f, 0.08f));
        shape.Painted(Black);
        foreach (var x in (ReadOnlySpan<float>)[-1.3f, 1.3f]) shape.Cylinder(new Vector3(x, Clear + 0.18f, 0.04f), new Vector3(x, High + 0.1f, 0.04f), 0.014f, 4, caps: false);
    }

    /// <summary>Red and white tape across the upper part of the opening.</summary>
    private static void Tape(MeshBuilder shape)
    {
        for (var i = 0; i < 16; i++)
            shape.Painted(i % 2 == 0 ? Color.Hex("#c23a2b") : Color.Hex("#ece6da")).Push(new Vector3(-1.5f + i * 0.2f, Clear + 0.16f + MathF.Abs(i - 7.5f) * 0.035f, 0.02f), Look.Euler(0f, 0f, i < 8 ? -10f : 10f))
                .Box(Vector3.Zero, new Vector3(0.21f, 0.08f, 0.006f)).Pop();
    }
}
