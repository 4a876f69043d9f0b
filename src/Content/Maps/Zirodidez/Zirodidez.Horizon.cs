namespace Quellor.Content;

/// <summary>The world around the port: the sea with a ship at anchor, salt flats, the next town in the haze.</summary>
public sealed partial class Zirodidez
{
    private const float SeaLevel = -2.5f;

    private void BuildHorizon()
    {
        _kit.Group("Far away");
        var sea = new Material("Water") { Color = Color.Hex("#27474d"), Smoothness = 0.93f, Effect = SurfaceEffects.Water };
        sea["waterFlow"] = new Vector4(0.38f, 0.27f, 0.6f, 1.1f);
        var water = new MeshBuilder();
        for (var x = -500f; x < 500f; x += 100f)
            for (var z = -520f; z < -20f; z += 100f) water.Quad(new(x, 0f, z), new(x, 0f, z + 100f), new(x + 100f, 0f, z + 100f), new(x + 100f, 0f, z), Vector3.UnitY);
        _kit.Backdrop("Sea water", water.Build("Sea"), sea, new Vector3(0f, SeaLevel, 0f));

        Flats();
        Ship(new Vector3(78f, SeaLevel, -168f), 72f);
        Town();
        Pylons();
    }

    /// <summary>Open land behind the walls. It ends in an embankment at the water.</summary>
    private void Flats()
    {
        //                                                                     from x   to x       from z  to z     metres between points
        foreach (var (x, z, field) in (ReadOnlySpan<((float, float), (float, float), float)>)[((-420f, 420f), (49.4f, 420f), 24f), ((-420f, -47.7f), (-45f, 49.4f), 12f), ((47.7f, 420f), (-45f, 49.4f), 12f)])
            _kit.Backdrop("Salt flats", MapKit.Field("Salt flats", x, z, -0.08f, field, (px, pz) =>
            {
                var crust = Noise.Layered(px * 0.022f + 60f, pz * 0.022f + 60f, 4);
                return Color.Lerp(new Color(0.58f, 0.53f, 0.47f), new Color(0.82f, 0.79f, 0.74f), Maths.SmoothStep(0f, 1f, (crust - 0.38f) * 4f));
            }), Salt);

        var bank = new MeshBuilder();
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(-420f, -47.7f), (47.7f, 420f)])
            // Dark where the waves reach.
            foreach (var (high, low, tone) in (ReadOnlySpan<(float, float, float)>)[(0f, 0.52f, 0.8f), (0.52f, 1f, 0.45f)])
            {
                Vector2 top = Vector2.Lerp(new(-0.08f, -45f), new(-3f, -51f), high), foot = Vector2.Lerp(new(-0.08f, -45f), new(-3f, -51f), low);
                bank.Painted(new Color(tone, tone * 0.97f, tone * 0.92f)).Quad(new(from, top.X, top.Y), new(to, top.X, top.Y), new(to, foot.X, foot.Y), new(from, foot.X, foot.Y), new Vector3(0f, 0.9f, -0.45f).Direction());
                // From the port one also sees the end of it.
                var end = from > 0f ? from : to;
                bank.Quad(new(end, foot.X, foot.Y), new(end, foot.X, -45f), new(end, top.X, -45f), new(end, top.X, top.Y), new Vector3(-MathF.Sign(end), 0f, 0f));
            }

        bank.Painted(Color.White);
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(-47.8f, -37f), (29f, 47.8f)])
            bank.Quad(new(from, 0f, -45.4f), new(to, 0f, -45.4f), new(to, -3f, -45.4f), new(from, -3f, -45.4f), -Vector3.UnitZ);
        _kit.Backdrop("Embankment", bank.Build("Embankment"), Surfaces.Masonry("#b3aa9c"));
    }

    /// <summary>A bulk carrier that waits for a cargo nobody loads any more.</summary>
    private void Ship(Vector3 at, float yaw)
    {
        var ship = new MeshBuilder();
        ship.Painted(Color.Hex("#5d2f28"));
        Hull(0f, 3f, 0.94f);
        ship.Painted(Color.Hex("#2c3b44"));
        Hull(3f, 10f, 1f);
        ship.Painted(Color.Hex("#d9d2c0"), Color.White);
        foreach (var (at_, size, rooms) in (ReadOnlySpan<(Vector3, Vector3, Vector2)>)[(new(0f, 10f, -48f), new(17f, 9f, 11f), new(2.1f, 3f)), (new(0f, 19f, -48f), new(20f, 3f, 7f), new(1.6f, 3f)), (new(0f, 22f, -50f), new(5f, 5f, 5f), new(2.5f, 2.5f))])
        {
            FarHouses.Walls(ship.Push(at_), size, 0.3f, rooms);
            ship.Pop();
        }

        ship.Painted(Color.Hex("#b5502f")).Cylinder(new(0f, 10f, -55f), new(0f, 27f, -55f), 2.2f, 10);
        ship.Painted(Color.Hex("#c98c3a"));
        foreach (var z in (ReadOnlySpan<float>)[-26f, 0f, 26f])
        {
            ship.Box(new(0f, 17f, z), new(1.8f, 14f, 1.8f));
            ship.Push(new(0f, 23f, z + 7f), Look.Euler(-22f, 0f)).Box(Vector3.Zero, new(0.8f, 0.8f, 16f)).Pop();
        }

        // A higher bow, a white line above the red one, and whose she is.
        ship.Painted(Color.Hex("#2c3b44")).Push(new Vector3(0f, 13.2f, 0f), Look.Euler(90f, 0f)).Extrude([new(-9.4f, 42f), new(9.4f, 42f), new(6.4f, 55f), new(0f, 67f), new(-6.4f, 55f)], 3.4f).Pop();
        ship.Painted(Color.Hex("#e2dccb"));
        Hull(2.9f, 3.3f, 1.008f);
        ship.Push(new Vector3(-10.6f, 6.9f, 4f), Look.Yaw(90f)).Append(Lettering.Word("CALDERA LINE", 4.2f, 0.2f)).Pop();
        ship.Painted(Color.Hex("#7d5a41"));
        foreach (var z in (ReadOnlySpan<float>)[-33f, -13f, 13f, 36f]) ship.Box(new(0f, 10.7f, z), new(13f, 1.6f, 11f));
        _kit.Backdrop("Ship", ship.Build("Ship"), FarHouses.Look, at, yaw);

        void Hull(float low, float high, float wide) => ship.Push(new Vector3(0f, high, 0f), Look.Euler(90f, 0f)).Extrude(
            [new(-10f * wide, -60f), new(10f * wide, -60f), new(10.5f * wide, 38f), new(6f * wide, 55f), new(0f, 66f), new(-6f * wide, 55f), new(-10.5f * wide, 38f)], high - low).Pop();
    }

    private void Town()
    {
        var dice = new Dice(5);
        var town = new MeshBuilder();
        for (var i = 0; i < 46; i++)
        {
            var angle = dice.Range(-85f, 85f);
            var away = dice.Range(105f, 190f);
            var foot = Look.Yaw(angle).Forward() * away + new Vector3(0f, 0f, 10f);
            var light = dice.Range(0.45f, 0.75f);
            town.Painted(new Color(light, light * 0.92f, light * 0.84f));
            var size = new Vector3(dice.Range(9f, 26f), dice.Range(5f, 13f), dice.Range(9f, 18f));
            FarHouses.Walls(town.Push(foot, Look.Yaw(angle + dice.Range(-12f, 12f))), size, dice.Range(0f, 0.69f), new Vector2(3.2f, 3.6f)).Painted(new Color(light * 0.6f, light * 0.58f, light * 0.56f));
            MapKit.FarRoof(town, size.X, size.Z, size.Y + 0.2f).Painted(new Color(light, light * 0.92f, light * 0.84f));
            if (dice.Chance(0.4f)) town.Cylinder(new Vector3(size.X * 0.3f, 0f, 0f), new Vector3(size.X * 0.3f, size.Y + dice.Range(6f, 16f), 0f), 1.1f, 8, 0.8f);
            else if (dice.Chance(0.5f)) town.Cylinder(new Vector3(-size.X * 0.7f, 0f, 0f), new Vector3(-size.X * 0.7f, size.Y * 1.2f, 0f), size.Y * 0.45f, 12);
            town.Pop();
        }

        // Heaps of salt, as high as houses.
        var heaps = new MeshBuilder { Paint = new Color(0.97f, 0.95f, 0.92f) };
        foreach (var (x, z, size) in (ReadOnlySpan<(float, float, float)>)[(-92f, 22f, 15f), (-112f, 44f, 21f), (88f, 62f, 17f), (93f, 26f, 18f), (30f, 96f, 19f), (-38f, 104f, 24f), (96f, -18f, 14f)])
            heaps.Cylinder(new Vector3(x, -0.5f, z), new Vector3(x + 2f, size * 0.52f, z), size, 14, size * 0.08f);
        _kit.Backdrop("Salt heaps", heaps.Build("Salt heaps"), Salt);
        _kit.Backdrop("Town", town.Build("Town"), FarHouses.Look);
    }

    /// <summary>A line of power poles comes over the flats and ends at the port.</summary>
    private void Pylons()
    {
        Span<Vector3> feet = [new(-66f, 0f, 58f), new(-100f, 0f, 78f), new(-134f, 0f, 98f), new(-168f, 0f, 118f)];
        var pole = new MeshBuilder { Paint = Color.Hex("#5c5148") };
        pole.Cylinder(Vector3.Zero, new Vector3(0f, 17f, 0f), 0.28f, 6, 0.18f).Box(new Vector3(0f, 15.5f, 0f), new Vector3(5f, 0.25f, 0.25f)).Box(new Vector3(0f, 13.6f, 0f), new Vector3(3.4f, 0.22f, 0.22f));
        var mesh = pole.Build("Power pole");
        var cables = new List<(Vector3, Vector3, float)>();
        for (var i = 0; i < feet.Length; i++)
        {
            _kit.Backdrop("Power pole", mesh, _kit.Palette.Painted, feet[i], 120f);
            if (i == 0) continue;
            foreach (var side in (ReadOnlySpan<float>)[-2.3f, 2.3f])
            {
                var out1 = Vector3.Transform(new Vector3(side, 15.7f, 0f), Look.Yaw(120f));
                cables.Add((feet[i - 1] + out1, feet[i] + out1, 2.2f));
            }
        }

        _kit.Wires(0.05f, [.. cables]);
    }
}
