namespace Quellor.Content;

/// <summary>Blocks of stone, and the machines that move them. Machines stand along z, around their foot, and look towards +z.</summary>
internal static class QuarryThings
{
    private static readonly Color Yellow = Color.Hex("#d9962c"), Pale = Color.Hex("#f4d190"), Rubber = Color.Hex("#2a2826"), Iron = Color.Hex("#55524c"), Bright = Color.Hex("#a49d90"), Glass = Color.Hex("#2c3f47");

    /// <summary>Sawn limestone; one sees the drill holes along its edges.</summary>
    /// <param name="kind">0 a whole one, 1 two on one another, 2 one that split.</param>
    public static CoverModel Block(Material stone, int kind = 0) => new($"Rock block {kind}", () =>
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(6 + kind));
        Color lit = new(0.9f, 0.86f, 0.77f), low = new(0.76f, 0.73f, 0.67f);
        if (kind == 0)
        {
            Sawn(new Vector3(0.04f, 0.6f, 0f), Quaternion.Identity, new Vector3(2.1f, 1.36f, 1.32f), 0.11f, lit);
            shape.Push(new Vector3(-0.62f, 1.27f, 0.1f), Look.Euler(2f, 9f)).Painted(lit, Color.White).BevelBox(Vector3.Zero, new Vector3(0.9f, 0.12f, 1f), 0.04f).Pop();
        }
        else if (kind == 1)
        {
            shape.Painted(low, new Color(0.95f, 0.93f, 0.88f)).BevelBox(new Vector3(0f, 0.3f, 0f), new Vector3(2.18f, 0.74f, 1.32f), 0.07f);
            Sawn(new Vector3(-0.06f, 0.97f, 0f), Look.Yaw(2.5f), new Vector3(1.96f, 0.6f, 1.24f), 0.06f, new Color(0.94f, 0.9f, 0.82f));
        }
        else
        {
            Sawn(new Vector3(-0.56f, 0.56f, 0f), Look.Euler(0f, 1.5f, 1.5f), new Vector3(1.06f, 1.4f, 1.32f), 0.1f, new Color(0.84f, 0.79f, 0.7f));
            Sawn(new Vector3(0.58f, 0.56f, 0.02f), Look.Euler(0f, -3f, -4f), new Vector3(0.98f, 1.42f, 1.24f), 0.13f, new Color(0.84f, 0.79f, 0.7f));
        }

        // Chips lie around it.
        for (var i = 0; i < 7; i++)
        {
            var size = new Vector3(dice.Range(0.12f, 0.26f), dice.Range(0.07f, 0.12f), dice.Range(0.1f, 0.18f));
            shape.Painted(new Color(0.86f, 0.82f, 0.73f)).Push(new Vector3(dice.Range(-1.2f, 1.2f), size.Y * 0.4f, (dice.Chance(0.5f) ? 1f : -1f) * dice.Range(0.86f, 1.15f)), Look.Euler(dice.Range(-8f, 8f), dice.Range(0f, 180f), dice.Range(-8f, 8f))).BevelBox(Vector3.Zero, size, 0.03f).Pop();
        }

        return shape.Occlude(0.3f, 0.35f, floor: 0f).Build("Limestone");

        // Drill holes begin where its rounded edge ends, and are of different depths. None is longer than the block is high. Only one side was split off along them.
        void Sawn(Vector3 at, Quaternion turn, Vector3 size, float bevel, Color paint)
        {
            const float Apart = 0.27f;
            float room = size.Y - 2f * bevel - 0.04f, from = size.X * -0.5f + bevel + 0.1f;
            shape.Push(at, turn).Painted(paint, Color.White).BevelBox(Vector3.Zero, size, bevel).Painted(new Color(0.72f, 0.67f, 0.58f));
            for (var x = from; x < -from; x += Apart)
            {
                var deep = Math.Min(room, 0.8f) * dice.Range(0.12f, 0.9f);
                if (dice.Chance(0.3f)) continue;
                shape.Box(new Vector3(x + dice.Range(-0.05f, 0.05f), size.Y * 0.5f - bevel - deep * 0.5f, size.Z * 0.5f), new Vector3(0.03f, deep, 0.012f));
            }

            shape.Pop();
        }
    }, stone, new Vector3(2.2f, 1.3f, 1.4f));

    /// <summary>Lime in paper sacks, as it is sold.</summary>
    public static CoverModel Sacks() => new("Crate sacks", static () =>
    {
        var (shape, dice) = (new MeshBuilder { TextureScale = 0f }, new Dice(14));
        shape.Painted(Color.Hex("#8a6a48"), Color.Hex("#a98a62")).BevelBox(new Vector3(0f, 0.13f, 0f), new Vector3(1.6f, 0.04f, 0.9f), 0.01f);
        foreach (var x in (ReadOnlySpan<float>)[-0.7f, 0f, 0.7f]) shape.Box(new Vector3(x, 0.055f, 0f), new Vector3(0.12f, 0.11f, 0.88f));
        shape.TextureScale = 1f;
        var sack = Props.Sack(0.84f, 0.56f, 0.21f);
        for (var row = 0; row < 6; row++)
            for (var i = 0; i < 3; i++)
            {
                var light = dice.Range(0.8f, 1f);
                shape.Painted(new Color(light, light * 0.98f, light * 0.93f)).Push(new Vector3((i - 1f) * 0.53f, 0.25f + row * 0.175f, dice.Range(-0.02f, 0.02f)), Look.Yaw((i + row) % 2 * 180f + 90f + dice.Range(-6f, 6f))).Append(sack).Pop();
            }

        return shape.Occlude(0.3f, 0.5f, floor: 0f).Build("Lime sacks");
    }, Surfaces.Sandbag("#f6efdf"), new Vector3(1.6f, 1.2f, 0.9f));

    /// <summary>Two jaws in a frame of cast steel, the flywheels that keep them going, and the motor: 4 m wide, 4.2 long, 3.6 high.</summary>
    public static Mesh Crusher()
    {
        Color cast = Color.Hex("#54706a"), edge = Color.Hex("#a9c2b8");
        var shape = new MeshBuilder().Painted(Color.Hex("#8f8775"), Color.Hex("#c4bba6")).BevelBox(new Vector3(0f, 0.2f, 0f), new Vector3(3.5f, 0.4f, 4.2f), 0.05f);
        shape.Painted(cast, edge).BevelBox(new Vector3(0f, 1.2f, 0f), new Vector3(2.9f, 1.7f, 3.7f), 0.08f);
        foreach (var z in (ReadOnlySpan<float>)[-1.2f, 1.2f]) shape.BevelBox(new Vector3(0f, 2.6f, z), new Vector3(3f, 1.9f, 0.6f), 0.06f);
        // Ribs and bolts: a smooth casting would burst.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            for (var x = -1.3f; x < 1.4f; x += 0.52f) shape.BevelBox(new Vector3(x, 1.95f, side * 1.68f), new Vector3(0.1f, 3.1f, 0.4f), 0.02f);
            foreach (var y in (ReadOnlySpan<float>)[0.62f, 1.9f, 3.4f]) shape.BevelBox(new Vector3(0f, y, side * 1.7f), new Vector3(3f, 0.12f, 0.44f), 0.02f);
            foreach (var z in (ReadOnlySpan<float>)[-1.5f, -0.5f, 0.5f, 1.5f]) shape.BevelBox(new Vector3(side * 1.46f, 1.2f, z), new Vector3(0.14f, 1.66f, 0.12f), 0.02f);
        }

        shape.Painted(Iron, Bright);
        for (var x = -1.2f; x < 1.3f; x += 0.3f) shape.BevelBox(new Vector3(x, 2.7f, -0.86f), new Vector3(0.18f, 1.6f, 0.12f), 0.03f).BevelBox(new Vector3(x, 2.7f, 0.86f), new Vector3(0.18f, 1.6f, 0.12f), 0.03f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // A heavy rim on six spokes.
            for (var i = 0; i < 24; i++)
            {
                Vector3 from = Rim(i), to = Rim(i + 1);
                shape.Painted(Iron, Bright).Push((from + to) * 0.5f, Look.Along(to - from)).Box(Vector3.Zero, new Vector3(0.24f, 0.2f, 0.31f)).Pop();
                if (i % 4 == 0) shape.Push(Vector3.Lerp(Rim(i), new Vector3(side * 1.84f, 1.9f, 0f), 0.5f), Look.Along(Rim(i) - new Vector3(side * 1.84f, 1.9f, 0f))).Box(Vector3.Zero, new Vector3(0.1f, 0.13f, 1.05f)).Pop();
            }

            shape.Painted(Yellow, Pale).Cylinder(new Vector3(side * 1.4f, 1.9f, 0f), new Vector3(side * 1.98f, 1.9f, 0f), 0.2f, 12);

            Vector3 Rim(int i) => new(side * 1.84f, 1.9f + 1.1f * MathF.Sin(i * MathF.Tau / 24f), 1.1f * MathF.Cos(i * MathF.Tau / 24f));
        }

        return shape.Repaint(static (at, normal, color) => Color.Lerp(color, Color.Hex("#d9cfba"), Maths.Clamp01(normal.Y) * 0.6f)).Occlude(0.5f, 0.45f, floor: 0f).Build("Crusher");
    }

    /// <summary>A dump truck, 7.5 m long, 3 wide and 3.6 high.</summary>
    public static Mesh DumpTruck()
    {
        var shape = new MeshBuilder().Painted(Iron, Bright).BevelBox(new Vector3(0f, 1.15f, 0f), new Vector3(1.5f, 0.4f, 7f), 0.04f).BevelBox(new Vector3(0f, 1.46f, 0.45f), new Vector3(1.2f, 0.32f, 2.3f), 0.03f);
        foreach (var z in (ReadOnlySpan<float>)[2.3f, -1.9f]) shape.Cylinder(new Vector3(-1f, 0.88f, z), new Vector3(1f, 0.88f, z), 0.14f, 8, caps: false);
        foreach (var (z, wide) in (ReadOnlySpan<(float, float)>)[(2.3f, 0.6f), (-1.9f, 1f)])
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                shape.Painted(Rubber).Cylinder(new Vector3(side * (1.5f - wide), 0.88f, z), new Vector3(side * 1.48f, 0.88f, z), 0.88f, 18).Painted(Yellow, Pale).Cylinder(new Vector3(side * 1.44f, 0.88f, z), new Vector3(side * 1.5f, 0.88f, z), 0.44f, 12);
                for (var i = 0; i < 18; i++) shape.Painted(Color.Hex("#1d1c1b")).Push(new Vector3(side * (1.5f - wide * 0.5f), 0.88f, z), Look.Euler(i * 20f, 0f)).Box(new Vector3(0f, 0.88f, 0f), new Vector3(wide, 0.05f, 0.12f)).Pop();
            }

        // The motor stands between the front wheels, below guards that the cab stands on.
        shape.Painted(Yellow, Pale).BevelBox(new Vector3(0f, 1.75f, 3.47f), new Vector3(2.7f, 0.9f, 0.46f), 0.07f).BevelBox(new Vector3(0f, 1.75f, 2.9f), new Vector3(1.7f, 0.9f, 0.9f), 0.05f).BevelBox(new Vector3(0f, 2.08f, 2.8f), new Vector3(2.7f, 0.2f, 1f), 0.05f).BevelBox(new Vector3(-0.62f, 2.5f, 2.5f), new Vector3(1.3f, 1.1f, 1.3f), 0.06f);
        shape.Painted(Glass, Color.Hex("#74898f")).Box(new Vector3(-0.62f, 2.66f, 3.16f), new Vector3(1.06f, 0.56f, 0.03f)).Box(new Vector3(-1.28f, 2.66f, 2.5f), new Vector3(0.03f, 0.56f, 0.9f)).Box(new Vector3(0.04f, 2.66f, 2.5f), new Vector3(0.03f, 0.56f, 0.9f));
        // The skip, with stone still in it. It rises over the rear wheels.
        shape.Push(new Vector3(1.5f, 0f, 0f), Look.Yaw(270f)).Painted(Yellow.Times(0.92f), Pale).Extrude([new(1.7f, 1.6f), new(3.1f, 2.9f), new(3.3f, 3.38f), new(-3.3f, 3.1f), new(-3.7f, 2.3f), new(-1.3f, 1.82f), new(-0.75f, 1.5f)], 3f, 0.05f).Pop();
        shape.Painted(Color.Hex("#c9bea6")).Push(new Vector3(0f, 3.19f, -0.65f), Look.Euler(-2.4f, 0f)).Box(Vector3.Zero, new Vector3(2.74f, 0.12f, 5f)).Pop();
        shape.Painted(Color.Hex("#ddd2bb"), Color.White);
        var dice = new Dice(8);
        for (var i = 0; i < 26; i++) shape.Push(new Vector3(dice.Range(-1.1f, 1.1f), 3.1f + dice.Range(0f, 0.2f), dice.Range(-2.9f, 1.8f)), Look.Euler(dice.Range(-40f, 40f), dice.Range(0f, 360f), dice.Range(-40f, 40f))).Box(Vector3.Zero, new Vector3(dice.Range(0.3f, 0.7f), dice.Range(0.24f, 0.5f), dice.Range(0.3f, 0.6f))).Pop();
        shape.Painted(Color.Hex("#f1e8cf"));
        foreach (var x in (ReadOnlySpan<float>)[-1.05f, 1.05f]) shape.Cylinder(new Vector3(x, 1.7f, 3.7f), new Vector3(x, 1.7f, 3.73f), 0.14f, 10);
        shape.Painted(Iron, Bright);
        for (var y = 0.5f; y < 2f; y += 0.3f) shape.Box(new Vector3(0.45f, y, 3.74f), new Vector3(0.4f, 0.04f, 0.06f));
        foreach (var x in (ReadOnlySpan<float>)[0.24f, 0.66f]) shape.Box(new Vector3(x, 1.23f, 3.74f), new Vector3(0.05f, 1.66f, 0.07f));
        return shape.Occlude(0.5f, 0.4f, floor: 0f).Build("Dump truck");
    }

    /// <summary>What a dragline fills by drawing it over the ground: open above and at the mouth, where it has teeth and a bow. The mouth looks towards -x.</summary>
    public static Mesh Bucket()
    {
        const float Half = 1.02f, Thick = 0.08f;
        var shape = new MeshBuilder();
        Color worn = Color.Hex("#b07a2a"), rubbed = Color.Hex("#c9b48a");
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(worn, rubbed).Push(new Vector3(0f, 0f, side * Half - Thick * 0.5f)).Extrude([new(-1.15f, -0.8f), new(0.6f, -0.8f), new(0.98f, -0.5f), new(1.08f, 0.7f), new(-0.5f, 0.7f), new(-0.9f, 0.1f)], Thick, 0.015f).Pop();
            // A lip and ribs stiffen each cheek.
            shape.Painted(Iron, Bright).BevelBox(new Vector3(0.28f, 0.68f, side * (Half + 0.04f)), new Vector3(1.66f, 0.12f, 0.18f), 0.02f);
            foreach (var x in (ReadOnlySpan<float>)[-0.5f, 0.1f, 0.7f]) shape.BevelBox(new Vector3(x, -0.06f, side * (Half + 0.07f)), new Vector3(0.1f, 1.36f, 0.08f), 0.02f);
            shape.BevelBox(new Vector3(-0.72f, 0.72f, side * Half), new Vector3(0.2f, 0.9f, 0.14f), 0.03f);
        }

        shape.Painted(worn, rubbed).BevelBox(new Vector3(-0.27f, -0.78f, 0f), new Vector3(1.76f, 0.08f, Half * 2f), 0.015f);
        shape.Push(new Vector3(0.79f, -0.65f, 0f), Look.Euler(0f, 0f, 38f)).BevelBox(Vector3.Zero, new Vector3(0.5f, 0.08f, Half * 2f), 0.015f).Pop();
        shape.Push(new Vector3(1.03f, 0.1f, 0f), Look.Euler(0f, 0f, -4.8f)).BevelBox(Vector3.Zero, new Vector3(0.08f, 1.2f, Half * 2f), 0.015f).Pop();
        shape.Painted(Iron, Bright).BevelBox(new Vector3(1.1f, 0.68f, 0f), new Vector3(0.16f, 0.12f, Half * 2f + 0.2f), 0.02f).BevelBox(new Vector3(-0.72f, 1.14f, 0f), new Vector3(0.24f, 0.16f, Half * 2f + 0.14f), 0.04f);
        for (var z = -0.8f; z < 0.9f; z += 0.4f) shape.BevelBox(new Vector3(-1.28f, -0.76f, z), new Vector3(0.42f, 0.1f, 0.16f), 0.03f);
        return shape.Build("Bucket");
    }

    /// <summary>The house of a dragline on its round base, 7 m wide, 8.5 high; what it lifts with is built apart.</summary>
    public static Mesh Dragline()
    {
        var shape = new MeshBuilder().Painted(Iron, Bright).Cylinder(Vector3.Zero, new Vector3(0f, 0.9f, 0f), 3.1f, 24).Cylinder(new Vector3(0f, 0.9f, 0f), new Vector3(0f, 1.3f, 0f), 2.4f, 24);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) shape.Painted(Iron.Times(0.8f), Bright).BevelBox(new Vector3(side * 3.1f, 0.65f, 0f), new Vector3(0.8f, 1.1f, 6f), 0.2f);
        shape.Painted(Yellow, Pale).BevelBox(new Vector3(0f, 3.2f, -0.4f), new Vector3(5.8f, 3.8f, 6f), 0.1f).Painted(Color.Hex("#8d8674"), Color.White).BevelBox(new Vector3(0f, 5.2f, -0.4f), new Vector3(6.1f, 0.22f, 6.3f), 0.04f);
        shape.Painted(Yellow, Pale).BevelBox(new Vector3(2f, 3.3f, 3f), new Vector3(1.7f, 2f, 1.2f), 0.06f).Painted(Glass, Color.Hex("#74898f")).Box(new Vector3(2f, 3.5f, 3.62f), new Vector3(1.4f, 1f, 0.03f)).Box(new Vector3(2.87f, 3.5f, 3f), new Vector3(0.03f, 1f, 0.9f));
        for (var i = 0; i < 9; i++)
            foreach (var side in (ReadOnlySpan<float>)[-2.91f, 2.91f]) shape.Painted(Color.Hex("#8f6420")).Box(new Vector3(side, 3.5f, -2.6f + i * 0.36f), new Vector3(0.03f, 1.5f, 0.2f));
        foreach (var side in (ReadOnlySpan<float>)[-1.4f, 1.4f]) shape.Painted(Iron, Bright).Cylinder(new Vector3(side, 5.2f, 1.6f), new Vector3(side * 0.2f, 8.4f, -0.6f), 0.1f, 6).Cylinder(new Vector3(side, 5.2f, -2.8f), new Vector3(side * 0.2f, 8.4f, -0.6f), 0.08f, 6);
        // The cable that holds the boom is tied to the bar between them.
        shape.Cylinder(new Vector3(-0.4f, 8.4f, -0.6f), new Vector3(0.4f, 8.4f, -0.6f), 0.09f, 8);
        shape.Painted(Color.Hex("#3c3a36")).Cylinder(new Vector3(-1.9f, 5.2f, -2f), new Vector3(-1.9f, 6.3f, -2f), 0.16f, 8);
        return shape.Occlude(0.5f, 0.4f, floor: 0f).Build("Dragline");
    }
}
