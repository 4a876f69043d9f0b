namespace Quellor.Content;

/// <summary>Models of the things that lie about in a port. Cover is 2.4 m long, 0.8 deep and 1.1 high around its foot.</summary>
internal static class Props
{
    public static Mesh Barrier()
    {
        var shape = new MeshBuilder().Painted(new Color(0.84f, 0.83f, 0.8f), Color.White);
        shape.Push(new Vector3(-1.2f, 0f, 0f), Look.Yaw(90f));
        shape.Extrude([new(-0.4f, 0f), new(-0.4f, 0.14f), new(-0.17f, 0.42f), new(-0.12f, 1.1f), new(0.12f, 1.1f), new(0.17f, 0.42f), new(0.4f, 0.14f), new(0.4f, 0f)], 2.4f, 0.025f).Pop();
        shape.Painted(Color.Hex("#c9a13c"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var i = 0; i < 4; i++) shape.Box(new Vector3(-0.9f + i * 0.6f, 0.92f, side * 0.135f), new Vector3(0.28f, 0.16f, 0.02f));
        return shape.Occlude(0.5f, 0.45f, floor: 0f).Build("Barrier");
    }

    public static Mesh Blocks()
    {
        var shape = new MeshBuilder();
        foreach (var (x, y, width, light) in (ReadOnlySpan<(float, float, float, float)>)[(-0.61f, 0f, 1.18f, 0.86f), (0.6f, 0f, 1.18f, 0.8f), (-0.9f, 0.56f, 0.58f, 0.78f), (0.02f, 0.56f, 1.18f, 0.9f), (0.92f, 0.56f, 0.54f, 0.84f)])
        {
            shape.Painted(new Color(light, light * 0.99f, light * 0.96f), Color.White).BevelBox(new Vector3(x, y + 0.275f, 0f), new Vector3(width, 0.54f, 0.78f), 0.035f);
            shape.Painted(Color.Hex("#6d4a37")).Cylinder(new Vector3(x, y + 0.53f, 0f), new Vector3(x, y + 0.58f, 0f), 0.05f, 6);
        }

        return shape.Occlude(0.4f, 0.5f, floor: 0f).Build("Concrete blocks");
    }

    /// <summary>Fifteen or more on a pallet. Wear <see cref="Surfaces.Sack"/> or <see cref="Surfaces.Sandbag"/>; what isn't cloth takes the colour of one plain point of it.</summary>
    public static Mesh Sacks()
    {
        var shape = new MeshBuilder { TextureScale = 0f };
        var dice = new Dice(11);
        shape.Painted(Color.Hex("#8a6a48"), Color.Hex("#a98a62")).BevelBox(new Vector3(0f, 0.115f, 0f), new Vector3(2.4f, 0.04f, 0.8f), 0.01f);
        foreach (var x in (ReadOnlySpan<float>)[-1.1f, 0f, 1.1f]) shape.Box(new Vector3(x, 0.05f, 0f), new Vector3(0.14f, 0.1f, 0.78f));
        shape.TextureScale = 1f;
        var sack = Sack(0.8f, 0.61f, 0.215f);
        for (var row = 0; row < 5; row++)
            for (var i = 0; i < (row % 2 == 0 ? 4 : 3); i++)
            {
                var light = dice.Range(0.78f, 0.98f);
                shape.Painted(new Color(light, light * 0.97f, light * 0.9f, row < 4 ? 0.15f : 1f));
                shape.Push(new Vector3((i - (row % 2 == 0 ? 1.5f : 1f)) * 0.59f, 0.24f + row * 0.19f, 0f), Look.Yaw((i + row) % 2 * 180f + 90f + dice.Range(-5f, 5f)));
                shape.Append(sack).Pop();
            }

        return shape.Occlude(0.35f, 0.6f, floor: 0f).Build("Sacks");
    }

    /// <summary>A filled sack along x: it sags towards its ends, which are sewn flat.</summary>
    public static Mesh Sack(float length, float wide, float high)
    {
        const int Sides = 8;
        //                                                                  along  width  height  sinks
        ReadOnlySpan<(float Along, float Wide, float High, float Sink)> rings = [(-0.5f, 0.9f, 0.004f, 0.22f), (-0.4f, 1f, 0.78f, 0.08f), (0f, 0.97f, 1f, 0f), (0.4f, 1f, 0.78f, 0.08f), (0.5f, 0.9f, 0.004f, 0.22f)];
        Span<MeshBuilder.Section> sections = stackalloc MeshBuilder.Section[5];
        for (var i = 0; i < rings.Length; i++)
            sections[i] = new(new Vector3(rings[i].Along * length, -rings[i].Sink * high, 0f), new Vector3(0f, 0f, rings[i].Wide * wide * 0.5f), new Vector3(0f, rings[i].High * high * 0.5f, 0f), 0.62f);
        var mesh = new MeshBuilder().Skin(sections, Sides, caps: false).Build("Sack");
        // The cloth goes around once, whatever the size of the sack.
        for (var ring = 0; ring < rings.Length; ring++)
            for (var side = 0; side <= Sides; side++)
            {
                ref var place = ref mesh.Coordinates[ring * (Sides + 1) + side];
                place = new Vector2(rings[ring].Along + 0.5f, place.Y / mesh.Coordinates[ring * (Sides + 1) + Sides].Y);
            }

        return mesh;
    }

    public static Mesh Crates()
    {
        var shape = new MeshBuilder();
        foreach (var (x, height, light) in (ReadOnlySpan<(float, float, float)>)[(-0.8f, 1.1f, 0.95f), (0f, 1.04f, 0.82f), (0.8f, 1.1f, 0.9f)])
        {
            shape.Painted(new Color(light, light, light)).BevelBox(new Vector3(x, height * 0.5f, 0f), new Vector3(0.72f, height - 0.06f, 0.72f), 0.01f);
            shape.Painted(new Color(light * 0.85f, light * 0.82f, light * 0.78f), Color.White);
            foreach (var y in (ReadOnlySpan<float>)[0.07f, height - 0.07f]) shape.BevelBox(new Vector3(x, y, 0f), new Vector3(0.79f, 0.13f, 0.79f), 0.012f);
            foreach (var side in (ReadOnlySpan<float>)[-0.33f, 0.33f])
                foreach (var z in (ReadOnlySpan<float>)[-0.33f, 0.33f]) shape.BevelBox(new Vector3(x + side, height * 0.5f, z), new Vector3(0.12f, height - 0.04f, 0.12f), 0.012f);
        }

        return shape.Occlude(0.35f, 0.5f, floor: 0f).Build("Crate row");
    }

    /// <summary>A gull with spread wings. The opacity of a vertex tells how little it moves with the wings.</summary>
    public static Mesh Gull()
    {
        var shape = new MeshBuilder { Paint = Color.Hex("#f2efe8") };
        shape.Loft([(new(0f, 0f, -0.3f), 0.02f), (new(0f, 0f, -0.12f), 0.075f), (new(0f, 0.01f, 0.08f), 0.085f), (new(0f, 0.04f, 0.2f), 0.05f), (new(0f, 0.05f, 0.28f), 0.045f), (new(0f, 0.045f, 0.35f), 0.012f)], 6);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Vector3 front = new(side * 0.05f, 0.04f, 0.12f), back = new(side * 0.05f, 0.04f, -0.08f), bendFront = new(side * 0.36f, 0.09f, 0.17f), bendBack = new(side * 0.34f, 0.08f, -0.05f), tip = new(side * 0.78f, 0.05f, -0.06f);
            shape.Paint = Color.Hex("#c3c8cc");
            shape.Quad(front, bendFront, bendBack, back, Vector3.UnitY).Triangle(bendFront, tip, bendBack, Vector3.UnitY);
        }

        return shape.Repaint((at, _, color) => color.WithAlpha(1f - Maths.Clamp01((MathF.Abs(at.X) - 0.06f) / 0.75f) * 0.6f)).Build("Gull");
    }

    public static Mesh Drum()
    {
        var shape = new MeshBuilder().Lathe(
            [
                new(0f, 0f), new(0.29f, 0f), new(0.3f, 0.03f), new(0.285f, 0.05f), new(0.285f, 0.29f), new(0.3f, 0.31f), new(0.285f, 0.33f), new(0.285f, 0.57f), new(0.3f, 0.59f),
                new(0.285f, 0.61f), new(0.285f, 0.86f), new(0.3f, 0.88f), new(0.29f, 0.9f), new(0.28f, 0.87f),
            ], 14);
        // A lid that was turned would wear its scratches as a whirl.
        shape.Cylinder(new Vector3(0f, 0.8f, 0f), new Vector3(0f, 0.87f, 0f), 0.282f, 14).Cylinder(new Vector3(0.17f, 0.87f, 0f), new Vector3(0.17f, 0.885f, 0f), 0.035f, 8);
        shape.Painted(Color.Hex("#f3e6c4")).Cylinder(new Vector3(0f, 0.37f, 0f), new Vector3(0f, 0.54f, 0f), 0.288f, 14, caps: false);
        return shape.Occlude(0.3f, 0.6f, floor: 0f).Build("Drum");
    }

    public static Mesh Canister()
    {
        var shape = new MeshBuilder { Paint = Color.Hex("#d8a032") };
        shape.Lathe([new(0f, 0f), new(0.15f, 0f), new(0.165f, 0.04f), new(0.165f, 0.86f), new(0.13f, 1f), new(0.05f, 1.06f), new(0.05f, 1.12f)], 12);
        shape.Painted(Color.Hex("#3c4144")).Lathe([new(0.1f, 1.08f), new(0.11f, 1.1f), new(0.11f, 1.2f), new(0.09f, 1.2f), new(0.09f, 1.13f), new(0f, 1.13f)], 10);
        shape.Painted(Color.Hex("#b5382a")).Cylinder(new Vector3(0f, 0.62f, 0f), new Vector3(0f, 0.74f, 0f), 0.168f, 12, caps: false);
        return shape.Occlude(0.25f, 0.5f, floor: 0f).Build("Canister");
    }

    public static Mesh Crate()
    {
        var shape = new MeshBuilder().Painted(new Color(0.9f, 0.88f, 0.84f)).BevelBox(new Vector3(0f, 0.39f, 0f), new Vector3(0.76f, 0.74f, 0.76f), 0.01f);
        shape.Painted(new Color(0.76f, 0.72f, 0.66f), Color.White);
        foreach (var y in (ReadOnlySpan<float>)[0.07f, 0.71f]) shape.BevelBox(new Vector3(0f, y, 0f), new Vector3(0.84f, 0.13f, 0.84f), 0.012f);
        return shape.Occlude(0.3f, 0.5f, floor: 0f).Build("Crate");
    }

    /// <summary>A long one with two smaller ones on it, 1.6 m high.</summary>
    public static Mesh CrateStack()
    {
        var shape = new MeshBuilder();
        var crate = Crate();
        shape.Painted(new Color(0.95f, 0.93f, 0.9f)).Push(Vector3.Zero, scale: new Vector3(2f, 1.05f, 1.05f)).Append(crate).Pop();
        shape.Painted(new Color(0.84f, 0.82f, 0.78f)).Push(new Vector3(-0.28f, 0.82f, 0.02f), Look.Yaw(9f)).Append(crate).Pop();
        shape.Painted(new Color(0.9f, 0.88f, 0.82f)).Push(new Vector3(0.53f, 0.82f, 0f), Look.Yaw(-5f), new Vector3(0.7f, 1f, 0.9f)).Append(crate).Pop();
        return shape.Build("Crate stack");
    }

    /// <summary>A desk with a radio, a lamp and papers; one sits on its near side.</summary>
    public static Mesh Desk()
    {
        var shape = new MeshBuilder().Painted(new Color(0.82f, 0.74f, 0.66f), Color.White);
        shape.BevelBox(new Vector3(0f, 0.75f, 0f), new Vector3(1.9f, 0.05f, 0.72f), 0.01f);
        foreach (var x in (ReadOnlySpan<float>)[-0.68f, 0.68f]) shape.BevelBox(new Vector3(x, 0.37f, 0f), new Vector3(0.46f, 0.72f, 0.66f), 0.01f);
        shape.Painted(Color.Hex("#46514c"), Color.Hex("#82908a")).BevelBox(new Vector3(-0.45f, 0.92f, 0.12f), new Vector3(0.56f, 0.3f, 0.34f), 0.015f);
        shape.Painted(Color.Hex("#d8cba0")).Box(new Vector3(-0.36f, 0.94f, -0.055f), new Vector3(0.2f, 0.1f, 0.012f));
        shape.Painted(Color.Hex("#1e2221")).Cylinder(new Vector3(-0.6f, 0.93f, -0.05f), new Vector3(-0.6f, 0.93f, -0.075f), 0.045f, 10);
        shape.Painted(Color.Hex("#efe8d6"));
        foreach (var (x, z, turn) in (ReadOnlySpan<(float, float, float)>)[(0.2f, -0.08f, 8f), (0.32f, 0.02f, -14f), (0.62f, -0.1f, 3f)])
            shape.Push(new Vector3(x, 0.779f, z), Look.Yaw(turn)).Box(Vector3.Zero, new Vector3(0.21f, 0.004f, 0.3f)).Pop();
        shape.Painted(Color.Hex("#a33a2c")).Cylinder(new Vector3(0.75f, 0.775f, 0.18f), new Vector3(0.75f, 0.87f, 0.18f), 0.042f, 10);
        return shape.Occlude(0.35f, 0.5f, floor: 0f).Build("Desk");
    }

    /// <summary>A steel cabinet with two columns of four drawers.</summary>
    public static Mesh Cabinet()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#6f7c6c"), Color.Hex("#a9b5a4"));
        foreach (var x in (ReadOnlySpan<float>)[-0.24f, 0.24f])
        {
            shape.BevelBox(new Vector3(x, 0.68f, 0f), new Vector3(0.47f, 1.36f, 0.55f), 0.012f);
            for (var i = 0; i < 4; i++)
            {
                shape.BevelBox(new Vector3(x, 0.19f + i * 0.33f, 0.28f), new Vector3(0.42f, 0.29f, 0.02f), 0.006f);
                shape.Box(new Vector3(x, 0.25f + i * 0.33f, 0.3f), new Vector3(0.13f, 0.025f, 0.03f));
            }
        }

        return shape.Occlude(0.3f, 0.5f, floor: 0f).Build("Cabinet");
    }

    /// <summary>Boards with boxes, tins and folders.</summary>
    public static Mesh Shelf()
    {
        var shape = new MeshBuilder().Painted(new Color(0.7f, 0.62f, 0.55f), new Color(0.95f, 0.9f, 0.84f));
        var dice = new Dice(3);
        foreach (var x in (ReadOnlySpan<float>)[-1.18f, 0f, 1.18f]) shape.BevelBox(new Vector3(x, 1f, 0f), new Vector3(0.05f, 2f, 0.42f), 0.008f);
        for (var row = 0; row < 4; row++)
        {
            shape.Painted(new Color(0.7f, 0.62f, 0.55f), new Color(0.95f, 0.9f, 0.84f)).BevelBox(new Vector3(0f, 0.22f + row * 0.55f, 0f), new Vector3(2.4f, 0.035f, 0.42f), 0.008f);
            for (var x = -1.08f; x < 1f; x += 0.2f)
            {
                // The middle board stands there.
                if (dice.Chance(0.25f) || row == 3 || MathF.Abs(x + 0.1f) < 0.1f) continue;
                float tall = dice.Range(0.14f, 0.36f), wide = dice.Range(0.1f, 0.18f);
                shape.Painted(dice.Pick(Folders)).BevelBox(new Vector3(x + 0.1f, 0.24f + row * 0.55f + tall * 0.5f, dice.Range(-0.05f, 0.03f)), new Vector3(wide, tall, 0.28f), 0.008f);
            }
        }

        return shape.Occlude(0.3f, 0.55f, floor: 0f).Build("Shelf");
    }

    private static readonly Color[] Folders = [.. "#8e3b2e #c9b98f #4e6f76 #3c4a44 #b98a41 #d9d2bf".Split(' ').Select(Color.Hex)];

    public static Mesh Pipes()
    {
        var shape = new MeshBuilder();
        foreach (var (y, z, light) in (ReadOnlySpan<(float, float, float)>)[(0.21f, -0.2f, 0.8f), (0.21f, 0.2f, 0.7f), (0.55f, 0f, 0.85f), (0.9f, -0.2f, 0.74f), (0.9f, 0.2f, 0.8f)])
        {
            shape.Painted(new Color(light, light * 0.82f, light * 0.7f));
            shape.Cylinder(new Vector3(-1.2f, y, z), new Vector3(1.2f, y, z), 0.195f, 9);
            shape.Painted(new Color(0.12f, 0.1f, 0.1f));
            foreach (var x in (ReadOnlySpan<float>)[-1.2f, 1.2f]) shape.Cylinder(new Vector3(x - 0.006f, y, z), new Vector3(x + 0.006f, y, z), 0.165f, 9);
        }

        shape.Painted(Color.Hex("#7d6a55"));
        foreach (var x in (ReadOnlySpan<float>)[-0.95f, 0.95f])
            foreach (var z in (ReadOnlySpan<float>)[-0.38f, 0.38f]) shape.Box(new Vector3(x, 0.55f, z), new Vector3(0.1f, 1.1f, 0.05f));
        return shape.Occlude(0.3f, 0.55f, floor: 0f).Build("Pipe stack");
    }
}
