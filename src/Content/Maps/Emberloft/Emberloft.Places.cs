namespace Quellor.Content;

/// <summary>What gives each of the other roofs a face of its own: hoarding, garden, flues, water tower, pad.</summary>
public sealed partial class Emberloft
{
    private void BuildRoofB()
    {
        _kit.Group("Middle");
        _kit.Rails((-30f, 12.5f), (-12.5f, 18f), 0f, "E -12.5..-8 -3.1..-0.3 9..14, N -29.2..-26.3 -15.5..12.5");
        // An advert for the theatre: one sees its back from the studio.
        _kit.Wall("Wood hoarding", (-11f, -5f), (-9.2f, -9f), 3f, _kit.Palette.Wood);
        foreach (var x in (ReadOnlySpan<float>)[-10f, -6f])
        {
            var raker = new Piece("Wood raker").Solid(new Vector3(x - 0.2f, 0f, -9f), new Vector3(x + 0.2f, 1.2f, -7f));
            raker.Shape.Painted(Color.Hex("#8a6847"), Color.Hex("#c79f76")).Push(new Vector3(x, 1.25f, -8f), Look.Euler(52f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.16f, 0.16f, 3.1f), 0.015f).Pop().BevelBox(new Vector3(x, 0.08f, -8f), new Vector3(0.2f, 0.16f, 2.1f), 0.015f);
            raker.StandAsSeen(_kit.Root, _kit.Palette.Painted);
        }

        Poster();
        _kit.Sign("LA FENICE", new Vector3(-7f, 1.95f, -9.27f), 0f, 0.5f, Color.Hex("#f4e3b8"));
        _kit.Sign("TONIGHT 8 PM", new Vector3(-7f, 1.2f, -9.27f), 0f, 0.36f, Color.Hex("#e4b45a"));
        _kit.House("Stone bulkhead", (5.8f, 10f), (-2.2f, 1.2f), 2.8f, "", _kit.Palette.Plaster, _kit.Palette.Roof);
        _kit.Backdrop("Steel door", new MeshBuilder().Painted(Color.Hex("#4a6a62"), Color.Hex("#93b0a8")).BevelBox(new Vector3(0f, 1.05f, 0f), new Vector3(1f, 2.1f, 0.08f), 0.015f).Painted(Color.Hex("#c9a54a")).Sphere(new Vector3(0.38f, 1f, -0.07f), 0.035f, 6).Build("Steel door"), _kit.Palette.Painted, new Vector3(5.76f, 0f, -0.5f), 90f);
        _kit.WallLamp(new Vector3(5.7f, 2.4f, -0.5f), 270f, 9f, 9f);
        Vent(new Vector3(-0.8f, 0f, 2.3f), new Vector3(2f, 1.3f, 2.6f));
        Stack("Brick approach chimney", (2f, 3.4f), (8.4f, 9.6f), (0f, 3.4f));
        // A long skylight over the stairwell of the house below; a candle burns down there.
        _kit.Block("Stone skylight skirt", (-11.5f, -8.8f), (4.5f, 11.5f), 0.7f, _kit.Palette.Plaster);
        var glass = new MeshBuilder().Push(new Vector3(-10.15f, 0.7f, 4.6f)).Extrude([new(-1.25f, 0f), new(0f, 0.4f), new(1.25f, 0f)], 6.8f).Pop().Build("Skylight");
        _kit.Put("Metal skylight", glass, Surfaces.Glowing(Color.Hex("#b8702e"), 0.5f), Vector3.Zero).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (glass, true));
        var bars = new MeshBuilder().Painted(Color.Hex("#39423f"), Color.Hex("#7f8c86")).Cylinder(new Vector3(-10.15f, 1.1f, 4.56f), new Vector3(-10.15f, 1.1f, 11.44f), 0.045f, 4);
        for (var i = 0; i < 9; i++)
            foreach (var side in (ReadOnlySpan<float>)[-1.25f, 1.25f]) bars.Cylinder(new Vector3(-10.15f + side, 0.7f, 4.6f + i * 0.85f), new Vector3(-10.15f, 1.1f, 4.6f + i * 0.85f), 0.03f, 4);
        _kit.Backdrop("Glazing bars", bars.Build("Glazing bars"), _kit.Palette.Painted);
        foreach (var x in (ReadOnlySpan<float>)[-12.2f, -8.1f])
            foreach (var z in (ReadOnlySpan<float>)[6f, 10f]) _kit.CoverSpot(new Vector3(x, 0f, z), new Vector3(x < -10f ? 1f : -1f, 0f, 0f), low: true);
        Washing(new(-22f, 2.1f, 4f), new(-13f, 2.1f, 1f), 0f);
        Washing(new(-26f, 2.1f, 12.6f), new(-20f, 2.1f, 16.6f), 0f);
        // The low wall between two owners.
        foreach (var x in (ReadOnlySpan<(float, float)>)[(-24f, -13f), (-10f, 5f), (8f, 12.5f)]) _kit.Wall("Brick party wall", x, (-12.8f, -12.5f), (D, 1.1f));
        foreach (var x in (ReadOnlySpan<float>)[-21f, -16f, -7f, -2f, 2f, 10f]) _kit.CoverSpot(new Vector3(x, 0f, -11.8f), -Vector3.UnitZ, low: true);
    }

    /// <summary>A line between two posts.</summary>
    private void Washing(Vector3 from, Vector3 to, float floor)
    {
        _kit.Laundry(from, to);
        Poles(floor, from + Vector3.UnitY * 0.1f, to + Vector3.UnitY * 0.1f);
    }

    private void Poles(float floor, params ReadOnlySpan<Vector3> tops)
    {
        const float Radius = 0.05f;
        var poles = new Piece("Wood poles");
        poles.Shape.Painted(Color.Hex("#5a4636"));
        foreach (var top in tops)
        {
            poles.Shape.Cylinder(top with { Y = floor }, top, Radius, 6);
            poles.Solid(new Vector3(top.X - Radius, floor, top.Z - Radius), top + new Vector3(Radius, 0f, Radius));
        }

        poles.Stand(_kit.Root, _kit.Palette.Painted);
    }

    private void Vent(Vector3 foot, Vector3 size)
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#8d8880"), Color.Hex("#cfc9bf")).BevelBox(new Vector3(0f, size.Y * 0.5f, 0f), size, 0.04f);
        for (var y = 0.25f; y < size.Y - 0.1f; y += 0.13f)
            foreach (var side in (ReadOnlySpan<float>)[-0.5f, 0.5f]) shape.Painted(Color.Hex("#4d4a45")).Box(new Vector3(0f, y, side * (size.Z + 0.02f)), new Vector3(size.X - 0.3f, 0.05f, 0.02f));
        _kit.PutSolid("Metal vent", shape.Occlude(0.3f, 0.3f, floor: 0f).Build("Vent"), _kit.Palette.Painted, foot);
    }

    /// <summary>A tall chimney with a crown of pots.</summary>
    private void Stack(string name, (float From, float To) x, (float From, float To) z, Storey y)
    {
        _kit.Block(name, x, z, y, _kit.Palette.Brick);
        var crown = new MeshBuilder().Painted(new Color(0.62f, 0.55f, 0.5f), Color.White).BevelBox(new Vector3((x.From + x.To) * 0.5f, y.Top + 0.06f, (z.From + z.To) * 0.5f), new Vector3(x.To - x.From + 0.2f, 0.14f, z.To - z.From + 0.2f), 0.02f);
        var along = x.To - x.From > z.To - z.From;
        var count = Math.Max(2, (int)((along ? x.To - x.From : z.To - z.From) / 0.5f));
        for (var i = 0; i < count; i++)
        {
            var share = (i + 0.5f) / count;
            crown.Painted(Color.Hex("#a8603e").Times(0.8f + 0.3f * (i % 3) / 2f)).Push(new Vector3(along ? Maths.Lerp(x.From, x.To, share) : (x.From + x.To) * 0.5f, y.Top + 0.12f, along ? (z.From + z.To) * 0.5f : Maths.Lerp(z.From, z.To, share)))
                .Lathe([new(0.16f, 0f), new(0.12f, 0.3f), new(0.12f, 0.55f), new(0.155f, 0.58f), new(0.155f, 0.66f), new(0f, 0.66f)], 8).Pop();
        }

        _kit.Backdrop("Chimney pots", crown.Build("Chimney pots"), _kit.Palette.Painted, shadows: true);
    }

    /// <summary>The deepest roof: beds, a greenhouse of old windows, and the wall of the studio's house above it.</summary>
    private void BuildGarden()
    {
        _kit.Group("Allotment");
        const string Openings = "W 2@28.5, N 2@-20.4";
        (float From, float To) x = (-22.4f, -18.2f), z = (25.5f, 32f);
        _kit.House("Wood lean-to", x, z, (C, -0.9f), Openings, Surfaces.Planks("#a98d70"), null);
        var (bars, panes) = (new MeshBuilder().Painted(Color.Hex("#d9cdb6"), Color.White), new MeshBuilder());
        for (var i = 0; i <= 7; i++)
        {
            var at = Maths.Lerp(z.From, z.To, i / 7f);
            bars.Push(new Vector3((x.From + x.To) * 0.5f, -0.55f, at), Look.Euler(0f, 0f, 9f)).Box(Vector3.Zero, new Vector3(4.4f, 0.07f, 0.07f)).Pop();
            bars.Box(new Vector3(x.To - 0.15f, -0.58f, at), new Vector3(0.07f, 0.66f, 0.07f));
            if (i < 7 && i != 4) panes.Quad(new(x.From, -0.88f, at), new(x.From, -0.88f, at + 0.92f), new(x.To, -0.2f, at + 0.92f), new(x.To, -0.2f, at), Vector3.UnitY);
        }

        _kit.Backdrop("Greenhouse bars", bars.Build("Greenhouse bars"), _kit.Palette.Painted, shadows: true);
        // In two parts, each too narrow to pass for a roof.
        _kit.Backdrop("Greenhouse panes", panes.Build("Greenhouse panes"), _kit.Palette.Glass);
        _kit.HangingLamp(new Vector3(-20.3f, -1.5f, 28.29f), -0.57f, 11f, 8f);
        var tubs = new MeshBuilder();
        foreach (var at in (ReadOnlySpan<(float, float)>)[(-43.6f, 38.4f), (-44.6f, 22.6f), (-17.2f, 38.6f)])
        {
            _kit.Tree(at.Item1, at.Item2, 3.2f, Color.Hex("#b3a452"), C);
            tubs.Push(new Vector3(at.Item1, C, at.Item2)).Painted(Color.Hex("#8a5f3f"), Color.Hex("#c0946c")).Lathe([new(0.36f, 0f), new(0.43f, 0.34f), new(0.39f, 0.34f), new(0.38f, 0.28f)], 14, 20f);
            foreach (var (y, wide) in (ReadOnlySpan<(float, float)>)[(0.06f, 0.383f), (0.24f, 0.42f)]) tubs.Painted(Color.Hex("#4b4d4c")).Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.04f, 0f), wide, 14, caps: false);
            tubs.Painted(Color.Hex("#4a3626")).Cylinder(new Vector3(0f, 0.2f, 0f), new Vector3(0f, 0.29f, 0f), 0.385f, 14).Pop();
        }

        _kit.Backdrop("Tree tubs", tubs.Build("Tree tubs"), _kit.Palette.Painted, shadows: true);
        Washing(new(-44.6f, C + 2.2f, 35f), new(-37f, C + 2.2f, 39.4f), C);
    }

    /// <summary>Pasted up in eight sheets, no two of which have faded alike: a sun with its rays between two bands.</summary>
    private void Poster()
    {
        const float Wide = 1.45f, High = 1.3f;
        var (shape, dice) = (new MeshBuilder(), new Dice(17));
        for (var i = 0; i < 8; i++)
            shape.Painted(Color.Hex("#7d2f2a").Times(dice.Range(0.82f, 1.12f))).Box(new Vector3(-10.175f + i % 4 * Wide, i < 4 ? 0.95f : 2.25f, -9.22f), new Vector3(Wide - 0.008f, High - 0.008f, 0.03f));
        shape.Painted(Color.Hex("#e4b45a")).Box(new Vector3(-8f, 0.62f, -9.24f), new Vector3(5.8f, 0.16f, 0.03f)).Box(new Vector3(-8f, 2.72f, -9.24f), new Vector3(5.8f, 0.08f, 0.03f));
        var sun = new Vector3(-9.8f, 1.75f, -9.25f);
        for (var i = 0; i < 20; i++) shape.Triangle(Ray(i - 0.32f, 0.76f), Ray(i, i % 2 == 0 ? 0.92f : 0.86f), Ray(i + 0.32f, 0.76f), -Vector3.UnitZ);
        shape.Cylinder(sun, sun - Vector3.UnitZ * 0.005f, 0.72f, 48).Painted(Color.Hex("#d08a3c")).Cylinder(sun, sun - Vector3.UnitZ * 0.01f, 0.6f, 48);
        _kit.Backdrop("Poster", shape.Build("Poster"), _kit.Palette.Painted);

        Vector3 Ray(float number, float far) => sun + new Vector3(MathF.Sin(number * MathF.PI / 10f), MathF.Cos(number * MathF.PI / 10f), 0f) * far;
    }

    private void BuildRoofD()
    {
        _kit.Group("South side");
        Stack("Brick flue bank", (-15.5f, -10f), (-36.5f, -33.5f), (D, 1.4f));
        _kit.House("Brick washhouse", (1.6f, 8f), (-33.6f, -27f), (D, 1.6f), "N 2@4.5, W 2@-30", _kit.Palette.Brick, _kit.Palette.Roof);
        _kit.HangingLamp(new Vector3(4.8f, 0.9f, -30.4f), 1.6f, 12f, 8f);
        _kit.PutSolid("Stone trough", new MeshBuilder().Painted(new Color(0.7f, 0.68f, 0.64f), Color.White).BevelBox(new Vector3(0f, 0.42f, 0f), new Vector3(2.6f, 0.84f, 0.8f), 0.05f).Painted(Color.Hex("#3a4a50")).Box(new Vector3(0f, 0.82f, 0f), new Vector3(2.3f, 0.06f, 0.5f)).Build("Wash trough"), _kit.Palette.Painted, new Vector3(6.8f, D, -30.4f), 90f);
        Washing(new(-6f, D + 2.1f, -27f), new(1f, D + 2.1f, -25.2f), D);
        foreach (var x in (ReadOnlySpan<float>)[-14f, -11.5f]) _kit.CoverSpot(new Vector3(x, D, -32.8f), -Vector3.UnitZ, low: false);
    }

    private void BuildRoofE()
    {
        _kit.Group("Across");
        _kit.Rails((17.3f, 46f), (12.6f, 40f), A, "W 20..23.5 25.9..29.1, S 17.3..22 29.9..32.6");
        _kit.Rails((17.3f, 46f), (-12.8f, 9f), 0f, "W -12.8..-7 -3.1..-0.3 4..9, N 17.3..24 29.9..32.6");
        Stack("Brick jamb", (19.2f, 20.6f), (24f, 25.3f), (A, 7f));
        Stack("Brick jamb", (19.2f, 20.6f), (29.5f, 30.8f), (A, 7f));
        WaterTower(new Vector3(37f, A, 33f));
    }

    /// <summary>Staves and hoops on four legs: the highest thing around, and the last one in the sun.</summary>
    private void WaterTower(Vector3 foot)
    {
        const float Floor = 7f, Top = 11.4f;
        var shape = new MeshBuilder();
        for (var i = 0; i < 30; i++)
        {
            var turn = Look.Yaw(i * 12f);
            shape.Painted(Color.Hex("#8d6444").Times(0.78f + 0.4f * (i * 7 % 5) / 4f), Color.Hex("#c79a72")).Push(Vector3.Zero, turn).Box(new Vector3(0f, (Floor + Top) * 0.5f, 2.85f), new Vector3(0.58f, Top - Floor, 0.12f)).Pop();
        }

        shape.Painted(Color.Hex("#3b3f40"), Color.Hex("#8a9092"));
        foreach (var y in (ReadOnlySpan<float>)[Floor + 0.3f, Floor + 1.1f, Floor + 2.1f, Floor + 3.2f, Top - 0.2f]) shape.Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.07f, 0f), 2.95f, 30, caps: false);
        shape.Painted(Color.Hex("#6b4f3c"), Color.Hex("#a98666")).Push(new Vector3(0f, Top, 0f)).Lathe([new(2.85f, 0f), new(3.2f, 0f), new(1.6f, 1f), new(0f, 1.5f)], 20, 25f).Pop().Cylinder(new Vector3(0f, Floor - 0.14f, 0f), new Vector3(0f, Floor, 0f), 3f, 20);
        shape.Painted(Color.Hex("#4c5658"), Color.Hex("#96a0a2"));
        foreach (var x in (ReadOnlySpan<float>)[-2.8f, 2.8f])
            foreach (var z in (ReadOnlySpan<float>)[-2.8f, 2.8f]) shape.Box(new Vector3(x, Floor * 0.5f, z), new Vector3(0.4f, Floor, 0.4f));
        foreach (var side in (ReadOnlySpan<float>)[-2.8f, 2.8f])
        {
            shape.Cylinder(new Vector3(-2.8f, 0.6f, side), new Vector3(2.8f, Floor - 0.6f, side), 0.05f, 5, caps: false).Cylinder(new Vector3(side, Floor - 0.6f, -2.8f), new Vector3(side, 0.6f, 2.8f), 0.05f, 5, caps: false);
            shape.Box(new Vector3(0f, Floor - 0.3f, side), new Vector3(5.8f, 0.3f, 0.2f)).Box(new Vector3(side, Floor - 0.3f, 0f), new Vector3(0.2f, 0.3f, 5.8f));
        }

        shape.Cylinder(new Vector3(0f, 0f, 0f), new Vector3(0f, Floor, 0f), 0.14f, 8);
        _kit.Put("Metal water tower", shape.Build("Water tower"), _kit.Palette.Painted, foot);
        var tub = new SceneObject("Timber tub", _kit.Root) { Transform = { Position = foot } };
        tub.Add<MeshCollider>(static hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Lathe([new(2.95f, Floor), new(2.95f, Top), new(0f, Top + 1.5f)], 12).Build("Timber tub"), true));
        var solid = new Piece("Metal legs").Solid(foot - new Vector3(0.15f, 0f, 0.15f), foot + new Vector3(0.15f, Floor, 0.15f));
        foreach (var x in (ReadOnlySpan<float>)[-2.8f, 2.8f])
            foreach (var z in (ReadOnlySpan<float>)[-2.8f, 2.8f])
            {
                solid.Solid(foot + new Vector3(x - 0.2f, 0f, z - 0.2f), foot + new Vector3(x + 0.2f, Floor, z + 0.2f));
                _kit.CoverSpot(foot + new Vector3(x, 0f, z + (z < 0f ? -0.9f : 0.9f)), new Vector3(0f, 0f, z < 0f ? 1f : -1f), low: false);
            }

        solid.Stand(_kit.Root);
        _kit.Sign("ATLAS", foot + new Vector3(0f, Floor + 2.6f, 0f) - Look.Yaw(39f).Forward() * 2.95f, 39f, 0.9f, Color.Hex("#e2c58e"), round: 2.95f);
        _kit.Beacon(foot + Vector3.UnitY * (Top + 1.7f));
    }

    private void BuildPad()
    {
        _kit.Group("High pad");
        (float From, float To) x = (16.5f, 42f), z = (-42f, -12.8f);
        foreach (var (px, pz) in (ReadOnlySpan<((float, float), (float, float))>)[(x, (z.From, -41.7f)), ((41.7f, x.To), z), ((x.From, 16.8f), (z.From, -23f)), ((x.From, 16.8f), (-20f, z.To)), ((16.8f, 17.5f), (-13.1f, z.To)), ((22f, x.To), (-13.1f, z.To))]) _kit.Wall("Concrete parapet", px, pz, (Pad, Pad + 1f), _kit.Palette.Concrete);
        var middle = new Vector3(28.5f, Pad + 0.008f, -29.5f);
        var paint = new MeshBuilder().Painted(Color.Hex("#e8d9b0"));
        for (var i = 0; i < 48; i++)
        {
            // Worn off here and there.
            if (i % 11 == 5) continue;
            Vector3 a = Look.Yaw(i * 7.5f).Forward(), b = Look.Yaw(i * 7.5f + 7.5f).Forward();
            paint.Quad(a * 6.5f, a * 7f, b * 7f, b * 6.5f, Vector3.UnitY);
        }

        paint.Push(Vector3.Zero, Look.Yaw(45f));
        foreach (var (px, wide, pz, deep) in (ReadOnlySpan<(float, float, float, float)>)[(-1.7f, 0.8f, 0f, 5f), (1.7f, 0.8f, 0f, 5f), (0f, 2.6f, 0f, 0.8f)]) paint.Quad(new(px - wide * 0.5f, 0f, pz - deep * 0.5f), new(px - wide * 0.5f, 0f, pz + deep * 0.5f), new(px + wide * 0.5f, 0f, pz + deep * 0.5f), new(px + wide * 0.5f, 0f, pz - deep * 0.5f), Vector3.UnitY);
        _kit.Backdrop("Pad marks", paint.Pop().Build("Pad marks"), _kit.Palette.Marking, middle);
        var lights = new MeshBuilder();
        for (var i = 0; i < 16; i++) lights.Cylinder(Look.Yaw(i * 22.5f).Forward() * 7.5f, Look.Yaw(i * 22.5f).Forward() * 7.5f + Vector3.UnitY * 0.05f, 0.09f, 8);
        _kit.Backdrop("Pad lights", lights.Build("Pad lights"), Surfaces.Glowing(Color.Hex("#7dffb0"), 4f), middle);
        // A sleeve shows the wind.
        var sleeve = new MeshBuilder().Painted(Color.Hex("#6d7274")).Cylinder(Vector3.Zero, new Vector3(0f, 3.6f, 0f), 0.05f, 6);
        for (var i = 0; i < 5; i++) sleeve.Painted(i % 2 == 0 ? Color.Hex("#e06a34") : Color.Hex("#eadfca")).Cylinder(new Vector3(0.04f + i * 0.36f, 3.5f - i * 0.07f, 0.06f * i), new Vector3(0.4f + i * 0.36f, 3.43f - i * 0.07f, 0.06f * (i + 1)), 0.26f - i * 0.03f, 10, 0.23f - i * 0.03f, caps: false);
        _kit.Backdrop("Wind sleeve", sleeve.Build("Wind sleeve"), _kit.Linen, new Vector3(41f, Pad, -16f), 333f, shadows: true);
        new Piece("Metal pole").Solid(new Vector3(40.95f, Pad, -16.05f), new Vector3(41.05f, Pad + 3.6f, -15.95f)).Stand(_kit.Root);
    }
}
