namespace Quellor.Content;

/// <summary>Where they come from: tunnels, sheds and covered roads in the rock.</summary>
public sealed partial class Rimeyard
{
    private const float Half = 1.6f, Lintel = 3f;

    private static readonly Color Dressed = new(0.86f, 0.85f, 0.84f);

    private void PlaceGates()
    {
        _kit.Group("Entrances");
        //        zone         landmark        where                              out    from wave  looks like
        _kit.Gate("East",      "Goods Yard",   new Vector3(54f, 0f, -15.5f),      90f,   1, GateFace.Hangar);
        _kit.Gate("SouthEast", "Coal Road",    new Vector3(43f, 0f, -40f),        180f,  1, GateFace.Yard);
        _kit.Gate("NorthEast", "Post Office",  new Vector3(46f, 0f, 44f),         0f,    1, GateFace.Garage with { SignAt = 0f });
        _kit.Gate("South",     "Engine Shed",  new Vector3(-2f, 0f, -40f),        180f,  2, GateFace.Shed with { SignAt = 0f });
        _kit.Gate("North",     "High Road",    new Vector3(-12f, Road, 44f),      0f,    3, GateFace.Culvert);
        _kit.Gate("West",      "Main Tunnel",  new Vector3(-54f, 0f, Line),       270f,  3, GateFace.Tunnel with { SignAt = 0f });
        _kit.Gate("NorthWest", "Old Tunnel",   new Vector3(-54f, 0f, 19f),        270f,  5, GateFace.Tunnel with { SignAt = 0f });
        TunnelFront("MAIN TUNNEL", new Vector3(-54f, 0f, Line), 270f, 3.3f, 8.4f);
        TunnelFront("OLD TUNNEL", new Vector3(-54f, 0f, 19f), 270f, 2.7f, 6.9f);
        BrickFront("ENGINE SHED", new Vector3(-2f, 0f, -40f), 180f, 11.4f, 7.6f);
        BrickFront("POST OFFICE", new Vector3(46f, 0f, 44f), 0f, 5.6f, -1f);
        SnowShed(new Vector3(-12f, Road, 44f), 0f);
        SnowShed(new Vector3(54f, 0f, -15.5f), 90f);
    }

    /// <summary>A horseshoe of dressed stone; what is open of the tunnel behind it was boarded up, but for the gate.</summary>
    private void TunnelFront(string word, Vector3 at, float @out, float radius, float top)
    {
        const float Near = -0.62f, Panel = -0.38f, Spring = 2.6f;
        var dice = new Dice((int)(radius * 10f));
        var stone = new MeshBuilder();
        // The arch, stone by stone, down to the ground.
        for (var i = 0; i <= 14; i++)
        {
            var angle = i * 180f / 14f - 90f;
            var (length, high) = (i == 7 ? 1.05f : i % 2 == 0 ? 0.86f : 0.7f, 0.24f * radius);
            Stone().Push(new Vector3(0f, Spring, 0f), Look.Euler(0f, 0f, angle)).BevelBox(new Vector3(0f, radius + length * 0.5f, (Near + 0.05f) * 0.5f), new Vector3(high, length, 0.05f - Near + (i == 7 ? 0.14f : 0f)), 0.04f).Pop();
        }

        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            for (var row = 0; row < 5; row++)
            {
                var length = row % 2 == 0 ? 0.9f : 0.72f;
                Stone().BevelBox(new Vector3(side * (radius + 0.01f + length * 0.5f), 0.26f + row * 0.52f, (Near + 0.06f) * 0.5f), new Vector3(length, 0.5f, 0.04f - Near), 0.04f);
            }

            // Buttresses that carry the parapet.
            Stone().BevelBox(new Vector3(side * (radius + 1.75f), (top - 0.5f) * 0.5f, -0.42f), new Vector3(1f, top - 0.5f, 0.9f), 0.06f);
            Stone().BevelBox(new Vector3(side * (radius + 1.75f), 0.4f, -0.5f), new Vector3(1.25f, 0.8f, 1.05f), 0.06f);
        }

        for (var x = -radius - 1.2f; x < radius + 1.2f; x += 0.4f)
        {
            var middle = x + 0.2f;
            var low = MathF.Abs(middle) < radius + 0.3f ? Spring + MathF.Sqrt(Math.Max(0f, (radius + 0.3f) * (radius + 0.3f) - middle * middle)) : 0f;
            stone.Painted(Dressed.Times(0.8f)).Box(new Vector3(middle, (low + top - 0.5f) * 0.5f, -0.2f), new Vector3(0.41f, top - 0.5f - low, 0.5f));
        }

        Stone().BevelBox(new Vector3(0f, top - 0.35f, -0.4f), new Vector3(radius * 2f + 5f, 0.34f, 1.2f), 0.05f).BevelBox(new Vector3(0f, top + 0.2f, -0.35f), new Vector3(radius * 2f + 4.5f, 0.8f, 0.7f), 0.05f);
        Front("Stone front", stone.Occlude(0.3f, 0.15f).Build("Tunnel front"), Ashlar, at, @out);

        // Boards from the gate up to the arch, and the dark between them.
        var boards = new MeshBuilder();
        for (var x = -radius; x < radius - 0.05f; x += 0.3f)
        {
            var middle = x + 0.15f;
            var high = Spring + MathF.Sqrt(Math.Max(0f, radius * radius - middle * middle)) + 0.12f;
            var low = MathF.Abs(middle) < Half + 0.4f ? Lintel + 0.62f : 0f;
            var light = dice.Range(0.3f, 0.5f);
            boards.Painted(new Color(light, light * 0.86f, light * 0.74f)).Box(new Vector3(middle, (low + high) * 0.5f, Panel + dice.Range(-0.02f, 0.02f)), new Vector3(0.275f, high - low, 0.05f));
        }

        boards.Painted(new Color(0.42f, 0.36f, 0.3f), new Color(0.62f, 0.55f, 0.46f)).BevelBox(new Vector3(0f, Lintel + 0.78f, Panel - 0.08f), new Vector3(radius * 2f - 0.2f, 0.24f, 0.14f), 0.02f);
        Front("Timber boards", boards.Build("Tunnel boards"), _kit.Palette.Painted, at, @out);
        Board(word, at, @out, Lintel + 1.55f, -0.5f, radius / 3.3f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Solid("Stone front", at, @out, side * (radius + 1.2f), 1.2f, -0.85f, top);
            Solid("Timber boards", at, @out, side * (radius + Half + 0.4f) * 0.5f, (radius - Half - 0.4f) * 0.5f, Panel, Lintel);
        }

        var turn = Look.Yaw(@out);
        _kit.Icicles(at + Vector3.Transform(new Vector3(-radius - 2.3f, top - 0.52f, -0.98f), turn), at + Vector3.Transform(new Vector3(radius + 2.3f, top - 0.52f, -0.98f), turn), 1.1f);

        MeshBuilder Stone()
        {
            var light = dice.Range(0.72f, 0.95f);
            return stone.Painted(Dressed.Times(light), Color.White);
        }
    }

    /// <summary>A house front with a stepped gable; closed arched doors at both sides of the gate.</summary>
    /// <param name="door">How far from the middle they are; below 0 for none.</param>
    private void BrickFront(string word, Vector3 at, float @out, float half, float door)
    {
        const float High = 6.2f, Face = -0.45f;
        var wall = new MeshBuilder().Painted(new Color(0.86f, 0.84f, 0.82f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) wall.Box(new Vector3(side * (half + Half + 0.13f) * 0.5f, High * 0.5f, Face * 0.5f), new Vector3(half - Half - 0.13f, High, -Face));
        wall.Box(new Vector3(0f, (High + Lintel + 0.35f) * 0.5f, Face * 0.5f), new Vector3(Half * 2f + 0.26f, High - Lintel - 0.35f, -Face));
        for (var step = 0; step < 4; step++) wall.Box(new Vector3(0f, High + 0.4f + step * 0.8f, Face * 0.5f), new Vector3((half * 2f - 1f) * (1f - step * 0.25f), 0.8f, -Face));
        Front("Brick front", wall.Build("Brick front"), _kit.Palette.Brick, at, @out);

        var trim = new MeshBuilder().Painted(Dressed, Color.White).BevelBox(new Vector3(0f, High, Face - 0.06f), new Vector3(half * 2f + 0.4f, 0.26f, 0.3f), 0.03f);
        for (var step = 0; step < 4; step++)
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
                trim.BevelBox(new Vector3(side * ((half - 0.5f) * (1f - step * 0.25f) - half * 0.1f), High + 0.86f + step * 0.8f, Face * 0.5f), new Vector3(half * 0.28f, 0.14f, 0.6f), 0.03f);
        foreach (var x in (ReadOnlySpan<float>)[-half + 0.28f, -Half - 0.45f, Half + 0.45f, half - 0.28f]) trim.BevelBox(new Vector3(x, High * 0.5f, Face - 0.06f), new Vector3(0.6f, High, 0.26f), 0.03f);
        trim.BevelBox(new Vector3(0f, Lintel + 0.2f, Face - 0.06f), new Vector3(Half * 2f + 0.6f, 0.4f, 0.26f), 0.03f);
        Backdrop("Front trim", trim.Build("Front trim"), _kit.Palette.Concrete, at, @out);

        if (door > 0f)
        {
            const float Wide = 2f, Spring = 3.1f;
            var leaves = new MeshBuilder();
            foreach (var middle in (ReadOnlySpan<float>)[-door + 1f, door - 1f])
            {
                for (var x = -Wide; x < Wide - 0.05f; x += 0.4f)
                {
                    var high = Spring + MathF.Sqrt(Math.Max(0f, Wide * Wide - (x + 0.2f) * (x + 0.2f))) * 0.7f;
                    leaves.Painted(Color.Hex("#2f5a4a"), Color.Hex("#6f9585")).Box(new Vector3(middle + x + 0.2f, high * 0.5f, Face - 0.04f), new Vector3(0.375f, high, 0.1f));
                }

                leaves.Painted(Color.Hex("#23302b"), Color.Hex("#6f8379"));
                foreach (var y in (ReadOnlySpan<float>)[0.7f, 2.7f])
                    foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) leaves.BevelBox(new Vector3(middle + side * 1.1f, y, Face - 0.11f), new Vector3(1.6f, 0.14f, 0.05f), 0.01f);
                leaves.Painted(Dressed, Color.White);
                for (var i = 0; i <= 10; i++)
                {
                    var angle = (i * 18f - 90f) * Maths.DegreesToRadians;
                    leaves.Push(new Vector3(middle + MathF.Sin(angle) * (Wide + 0.18f), Spring + MathF.Cos(angle) * (Wide * 0.7f + 0.22f), Face - 0.05f), Look.Euler(0f, 0f, 90f - i * 18f)).BevelBox(Vector3.Zero, new Vector3(0.6f, 0.4f, 0.24f), 0.03f).Pop();
                }
            }

            Backdrop("Engine doors", leaves.Build("Engine doors"), _kit.Palette.Painted, at, @out);
        }

        Board(word, at, @out, Lintel + 1.5f, Face - 0.1f, 0.87f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) Solid("Brick front", at, @out, side * (half + Half + 0.13f) * 0.5f, (half - Half - 0.13f) * 0.5f, Face, High);
    }

    /// <summary>Heavy timber that leads avalanches over the road.</summary>
    private void SnowShed(Vector3 at, float @out)
    {
        const float Wide = 3.4f, Deep = 3.4f;
        var timber = new MeshBuilder().Painted(new Color(0.62f, 0.57f, 0.52f), new Color(0.95f, 0.88f, 0.8f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            foreach (var z in (ReadOnlySpan<float>)[-0.7f, -Deep + 0.3f])
            {
                var high = Beam(z) - 0.14f;
                timber.BevelBox(new Vector3(side * Wide, high * 0.5f, z), new Vector3(0.36f, high, 0.36f), 0.03f);
                timber.Push(new Vector3(side * (Wide - 0.55f), Beam(z) - 0.75f, z), Look.Euler(0f, 0f, side * 42f)).BevelBox(Vector3.Zero, new Vector3(0.2f, 1.7f, 0.2f), 0.02f).Pop();
            }

            timber.BevelBox(new Vector3(side * Wide, 4.1f, -Deep * 0.5f), new Vector3(0.32f, 0.34f, Deep + 0.5f), 0.03f);
            Solid("Timber post", at, @out, side * Wide, 0.18f, -0.88f, 4f, -0.52f);
            Solid("Timber post", at, @out, side * Wide, 0.18f, -Deep + 0.12f, 4f, -Deep + 0.48f);
        }

        for (var x = -Wide - 0.5f; x < Wide + 0.5f; x += 0.42f)
            timber.Push(new Vector3(x + 0.2f, 4.95f, -Deep * 0.5f - 0.1f), Look.Euler(-14f, 0f)).Box(Vector3.Zero, new Vector3(0.4f, 0.12f, Deep + 1f)).Pop();
        foreach (var z in (ReadOnlySpan<float>)[-0.7f, -Deep + 0.3f]) timber.BevelBox(new Vector3(0f, Beam(z), z), new Vector3(Wide * 2f + 1f, 0.3f, 0.26f), 0.03f);
        Front("Timber shed", timber.Occlude(0.3f, 0.3f).Build("Snow shed"), _kit.Palette.Wood, at, @out);
        var turn = Look.Yaw(@out);
        _kit.Icicles(at + Vector3.Transform(new Vector3(-Wide - 0.4f, 4.42f, -Deep - 0.5f), turn), at + Vector3.Transform(new Vector3(Wide + 0.4f, 4.42f, -Deep - 0.5f), turn), 0.9f);
        _kit.WallLamp(at + Vector3.Transform(new Vector3(0f, 4.2f, -Deep + 0.3f), turn), @out + 180f, 14f, 11f);

        // The roof rises towards the rock.
        static float Beam(float z) => z < -1f ? 4.4f : 5f;
    }

    private void Backdrop(string name, Mesh mesh, Material material, Vector3 at, float @out) => _kit.Backdrop(name, mesh, material, at - new Vector3(0f, 0.01f, 0f), @out, shadows: true);

    /// <summary>The same for what stops shots.</summary>
    private void Front(string name, Mesh mesh, Material material, Vector3 at, float @out) =>
        _kit.Put(name, mesh, material, at - new Vector3(0f, 0.01f, 0f), @out).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (mesh, false));

    /// <param name="size">Smaller between piers and below a low arch, which would hide the ends of the word.</param>
    private void Board(string word, Vector3 at, float @out, float up, float near, float size)
    {
        var turn = Look.Yaw(@out);
        // With the arm that holds its lamp.
        Backdrop("Sign board", new MeshBuilder().Painted(Color.Hex("#23463a"), Color.Hex("#7fa092")).BevelBox(Vector3.Zero, new Vector3(3.9f * size, 0.78f * size, 0.07f), 0.02f).Box(new Vector3(0f, 0.95f, -0.09f), new Vector3(0.05f, 0.05f, 0.42f)).Build("Sign board"), _kit.Palette.Painted, at + Vector3.Transform(new Vector3(0f, up, near), turn), @out);
        _kit.Sign(word, at + Vector3.Transform(new Vector3(0f, up, near - 0.05f), turn), @out, Math.Min(0.46f, 4.4f / word.Length) * size, Color.Hex("#f5e7c4"));
        _kit.WallLamp(at + Vector3.Transform(new Vector3(0f, up + 0.95f, near - 0.3f), turn), @out + 180f, 16f, 12f);
    }

    /// <summary>What one bumps into of a front, in the gate's own directions.</summary>
    private void Solid(string name, Vector3 at, float @out, float x, float half, float near, float high, float far = 0f)
    {
        var turn = Look.Yaw(@out);
        Vector3 a = at + Vector3.Transform(new Vector3(x - half, 0f, near), turn), b = at + Vector3.Transform(new Vector3(x + half, high, far), turn);
        new Piece(name).Solid(Vector3.Min(a, b), Vector3.Max(a, b)).Stand(_kit.Root);
    }

    private void PlaceStations()
    {
        _kit.Group("Supplies");
        _kit.Station(ArmoryKind.Weapons, new Vector3(48.52f, 0f, -2.22f), 0f);
        _kit.Station(ArmoryKind.Equipment, new Vector3(41.42f, 0f, -4.62f), 180f);
        _kit.Station(ArmoryKind.Support, new Vector3(23.02f, 0f, 9.52f), 270f);
    }
}
