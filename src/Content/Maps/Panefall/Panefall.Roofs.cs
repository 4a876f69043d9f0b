namespace Quellor.Content;

/// <summary>Glass over the halls, the broken dome over the hub, and the one roof that people walk on.</summary>
public sealed partial class Panefall
{
    private const float Crown = 12.5f, Curb = 12.7f;

    /// <summary>What is left of the dome: a ring of iron around the sky.</summary>
    private static readonly (float From, float To) OpenX = (-10f, 10f), OpenZ = (-9.5f, 3f);

    private void BuildGlassRoofs()
    {
        _kit.Group("Overhead");
        _kit.GlassRoof("West arcade", (-58f, -16.5f), (-6.5f, 6.5f), (Roofs, Crown), 'x', 0.1f);
        _kit.GlassRoof("East arcade", (16.5f, 56f), (-6.5f, 6.5f), (Roofs, Crown), 'x', 0.14f);
        _kit.GlassRoof("South arcade", (-6.5f, 6.5f), (-49.5f, -13f), (Roofs, Crown), 'z', 0.12f);
        // The plant roof lies lower than the others, so its side needs something to stand on.
        _kit.Wall("Stone curb", (-58f, -16.5f), (-6.8f, -6.5f), (Plant, Roofs), _kit.Palette.Plaster);
        _kit.Wall("Stone curb", (-6.8f, -6.5f), (-49.5f, -13f), (Plant, Roofs), _kit.Palette.Plaster);
        _kit.Wall("Stone curb", (-16.8f, -16.5f), (-13.3f, -6.8f), (Plant, Roofs), _kit.Palette.Plaster);
        _kit.Wall("Stone curb", (-16.5f, -6.8f), (-13.3f, -13f), (Plant, Roofs), _kit.Palette.Plaster);
        Lunette(new Vector3(-58f, Roofs, 0f), 90f);
        Lunette(new Vector3(56f, Roofs, 0f), 90f);
        Lunette(new Vector3(0f, Roofs, -49.5f), 0f);
        Skylight();
        Ring();
        Shards();
    }

    /// <summary>Glass between iron rays closes the end of a vault.</summary>
    private void Lunette(Vector3 middle, float yaw)
    {
        const int Rays = 12;
        var (iron, glass) = (new MeshBuilder().Painted(Iron, IronEdge), new MeshBuilder());
        for (var i = 0; i <= Rays; i++)
        {
            Beam(iron, Vector3.Zero, Rim(i), 0.08f);
            if (i == 0) continue;
            Beam(iron, Rim(i - 1), Rim(i), 0.16f);
            if (i % 5 != 3) glass.Triangle(Vector3.Zero, Rim(i - 1), Rim(i), Vector3.UnitZ);
        }

        _kit.Backdrop("Lunette", iron.Build("Lunette"), _kit.Palette.Painted, middle, yaw, shadows: true);
        _kit.Backdrop("Lunette glass", glass.Build("Lunette glass"), Pale, middle, yaw);

        static Vector3 Rim(int i)
        {
            var share = i * 2f / Rays - 1f;
            return new Vector3(share * 6.5f, (Crown - Roofs) * (1f - share * share), 0f);
        }
    }

    private static Material Pale => field ??= Surfaces.Glass("#c4d6d2", 0.3f);

    /// <summary>Four slopes of panes rise from the walls of the hub to the ring.</summary>
    private void Skylight()
    {
        (float From, float To) x = (-16.5f, 16.5f), z = (-13f, 17f);
        Vector3 sw = new(x.From, Roofs, z.From), se = new(x.To, Roofs, z.From), nw = new(x.From, Roofs, z.To), ne = new(x.To, Roofs, z.To);
        Vector3 csw = new(OpenX.From, Curb, OpenZ.From), cse = new(OpenX.To, Curb, OpenZ.From), cnw = new(OpenX.From, Curb, OpenZ.To), cne = new(OpenX.To, Curb, OpenZ.To);
        Slope(sw, se, csw, cse, 16, 2);
        Slope(nw, ne, cnw, cne, 16, 7);
        Slope(sw, nw, csw, cnw, 14, 3);
        Slope(se, ne, cse, cne, 14, 3);
    }

    private void Slope(Vector3 a, Vector3 b, Vector3 c, Vector3 d, int across, int up)
    {
        var dice = new Dice(across * up + (int)a.X);
        var (iron, glass, solid) = (new MeshBuilder().Painted(Iron, IronEdge), new MeshBuilder(), new MeshBuilder());
        for (var i = 0; i <= across; i++) Beam(iron, At(i, 0), At(i, up), i % 4 == 0 ? 0.16f : 0.08f);
        for (var k = 0; k <= up; k++) MapKit.Bar(iron, At(0, k), At(across, k), k == 0 || k == up ? 0.2f : 0.07f);
        for (var i = 0; i < across; i++)
            for (var k = 0; k < up; k++)
            {
                // Fewer are left near the dome.
                if (dice.Chance(0.06f + 0.5f * MathF.Pow((k + 1f) / up, 3f))) continue;
                Vector3 p = At(i, k), q = At(i, k + 1), r = At(i + 1, k + 1), s = At(i + 1, k), normal = Vector3.Cross(q - p, s - p).Direction();
                if (normal.Y < 0f) normal = -normal;
                glass.Quad(p, q, r, s, normal);
                solid.Quad(p, q, r, s, normal).Quad(p, q, r, s, -normal);
            }

        _kit.Backdrop("Skylight ribs", iron.Build("Skylight ribs"), _kit.Palette.Painted, shadows: true);
        var panes = _kit.Put("DX_Glass skylight", glass.Build("Skylight"), _kit.Palette.RoofGlass, Vector3.Zero);
        panes.Layer = GameLayers.Destructible;
        panes.Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
        var hull = solid.Build("Skylight");
        panes.Add<MeshCollider>(collider => (collider.Mesh, collider.Convex) = (hull, false));

        Vector3 At(int i, int k) => Vector3.Lerp(Vector3.Lerp(a, b, (float)i / across), Vector3.Lerp(c, d, (float)i / across), (float)k / up);
    }

    /// <summary>The ribs of the dome end where a shell went through. Its lowest hoop still holds them: bars that stand alone would tell nothing.</summary>
    private void Ring()
    {
        const float Hoop = 1.3f;
        var (iron, dice) = (new MeshBuilder().Painted(Iron, IronEdge), new Dice(17));
        float cx = (OpenX.From + OpenX.To) * 0.5f, cz = (OpenZ.From + OpenZ.To) * 0.5f, hx = (OpenX.To - OpenX.From) * 0.5f, hz = (OpenZ.To - OpenZ.From) * 0.5f;
        var middle = new Vector3(cx, Curb, cz);
        foreach (var (from, to) in (ReadOnlySpan<(Vector2, Vector2)>)[(new(-1f, -1f), new(1f, -1f)), (new(-1f, 1f), new(1f, 1f)), (new(-1f, -1f), new(-1f, 1f)), (new(1f, -1f), new(1f, 1f))])
        {
            Beam(iron, Rim(from), Rim(to), 0.34f);
            var count = MathF.Abs(from.X - to.X) > 0f ? 10 : 6;
            for (var i = 0; i <= count; i++)
            {
                iron.Tube([Rib(i, 0f), Rib(i, Hoop * 0.5f), Rib(i, Hoop), Rib(i, Hoop + dice.Range(0.04f, 0.4f))], 0.07f, 5);
                if (i > 0) Beam(iron, Rib(i - 1, Hoop), Rib(i, Hoop), 0.12f);
            }

            Vector3 Rib(int i, float up)
            {
                var foot = Rim(Vector2.Lerp(from, to, (float)i / count));
                return foot + (middle - foot).Flat().Direction() * (up * (0.12f + 0.06f * up)) + Vector3.UnitY * up;
            }
        }

        _kit.Backdrop("Dome ribs", iron.Build("Dome ribs"), _kit.Palette.Painted, shadows: true);

        Vector3 Rim(Vector2 share) => new(cx + share.X * hx, Curb, cz + share.Y * hz);
    }

    /// <summary>What came down lies where it fell, and glitters.</summary>
    private void Shards()
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(23));
        for (var i = 0; i < 420; i++)
        {
            var away = Look.Yaw(dice.Range(0f, 360f)).Forward() * (9.5f * MathF.Sqrt(dice.Value));
            Vector3 at = new(away.X * 1.15f, dice.Range(0.012f, 0.03f), -2f + away.Z * 0.8f);
            if (MathF.Abs(at.X) < 2.4f && at.Z is > -2f and < 2.8f) continue;
            var turn = Look.Euler(dice.Range(-9f, 9f), dice.Range(0f, 360f), dice.Range(-9f, 9f));
            var size = dice.Range(0.05f, 0.24f);
            // Clear but for the edge where it broke: most show the floor, and some the sky.
            Vector3 a = new(-size * 0.5f, 0f, 0f), b = new(size * dice.Range(-0.2f, 0.4f), 0f, size * dice.Range(0.5f, 1f)), c = new(size * 0.5f, 0f, -size * dice.Range(0.1f, 0.5f));
            shape.Painted(Color.Hex("#56635f").Times(dice.Range(0.6f, 1.1f))).Push(at, turn).Triangle(a, b, c, Vector3.UnitY);
            shape.Painted(Color.Hex("#c4dcd4")).Triangle(a, b, Vector3.Lerp(a, c, 0.09f), Vector3.UnitY).Pop();
        }

        _kit.Backdrop("Glass shards", shape.Build("Glass shards"), new Material("Glass shards") { Smoothness = 0.9f, TwoSided = true });
    }

    private static void Beam(MeshBuilder iron, Vector3 from, Vector3 to, float thick) => iron.Push((from + to) * 0.5f, Look.Along(to - from)).Box(Vector3.Zero, new Vector3(thick, thick * 1.4f, Vector3.Distance(from, to) + thick * 0.3f)).Pop();

    private void BuildPlantRoof()
    {
        _kit.Group("Plant");
        _kit.Wall("Brick parapet", (-46f, -44.8f), (-49.5f, -49.2f), (Plant, Plant + 1f));
        _kit.Wall("Brick parapet", (-42.6f, -6.8f), (-49.5f, -49.2f), (Plant, Plant + 1f));
        _kit.Wall("Brick parapet", (-46.3f, -46f), (-49.5f, -6.8f), (Plant, Plant + 1f));
        // Nobody walks on glass, nor on the roofs beyond.
        const float High = Plant + 4f;
        _kit.Bar(new Vector3(-46.3f, Plant, -6.9f), new Vector3(-16.5f, High, -6.5f));
        _kit.Bar(new Vector3(-16.9f, Plant, -13.3f), new Vector3(-16.5f, High, -6.9f));
        _kit.Bar(new Vector3(-16.5f, Plant, -13.3f), new Vector3(-6.5f, High, -12.9f));
        _kit.Bar(new Vector3(-6.9f, Plant, -49.5f), new Vector3(-6.5f, High, -13.3f));
        // Or one would balance around its end, on the outer edge of the parapet.
        _kit.Bar(new Vector3(-6.9f, Plant, -50.2f), new Vector3(46.5f, High, -49.5f));
        _kit.Bar(new Vector3(-46.6f, Plant, -49.5f), new Vector3(-46.3f, High, -6.5f));
        CoolingTower(new Vector3(-19f, Plant, -41f));
        var duct = new Piece("Metal duct run").Solid(new Vector3(-12f, Plant, -46.5f), new Vector3(-11.2f, Plant + 1.2f, -37f));
        duct.Shape.Painted(Color.Hex("#a9b3b1"), Color.White);
        for (var z = -46.5f; z < -38f; z += 1.55f) duct.Shape.BevelBox(new Vector3(-11.6f, Plant + 0.75f, z + 0.76f), new Vector3(0.74f, 0.8f, 1.55f), 0.03f).Box(new Vector3(-11.6f, Plant + 0.18f, z + 0.76f), new Vector3(0.6f, 0.36f, 0.08f));
        // Both ends come out of the roof.
        foreach (var z in (ReadOnlySpan<float>)[-46.1f, -37.6f]) duct.Shape.BevelBox(new Vector3(-11.6f, Plant + 0.15f, z), new Vector3(0.74f, 0.42f, 0.8f), 0.03f);
        duct.StandAsSeen(_kit.Root, _kit.Palette.Painted);
        _kit.Cover(AirUnits, Plant, AirUnit(), OldAirUnit());
        _kit.Rails((-41.05f, -38.55f), (-15.5f, -6.9f), Plant, "E -15.5..-14.6, W -15.5..-14.6");
        Roofscape();
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-24f, -14f), (-33f, -24f), (-36.5f, -46.5f), (-9.4f, -31f)]) _kit.Drum(x, z, Plant);
    }

    /// <summary>What one sees from the plant roof, and from the air: kerbs, chimneys, hatches, rows of small skylights.</summary>
    private void Roofscape()
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(29));
        foreach (var (x, z) in (ReadOnlySpan<((float From, float To), (float From, float To))>)[((6.5f, 56f), (-49.5f, -13f)), ((-58f, -16.5f), (6.5f, 33.5f)), ((-16.5f, 16.5f), (17.4f, 33.5f)), ((16.5f, 56f), (6.5f, 33.5f)), ((9f, 21.5f), (34f, 54f))])
        {
            shape.Painted(new Color(0.86f, 0.82f, 0.72f), Color.White);
            foreach (var (at, size) in (ReadOnlySpan<(Vector3, Vector3)>)
                     [
                         (new((x.From + x.To) * 0.5f, Roofs + 0.2f, z.From + 0.2f), new(x.To - x.From, 0.4f, 0.4f)), (new((x.From + x.To) * 0.5f, Roofs + 0.2f, z.To - 0.2f), new(x.To - x.From, 0.4f, 0.4f)),
                         (new(x.From + 0.2f, Roofs + 0.2f, (z.From + z.To) * 0.5f), new(0.4f, 0.38f, z.To - z.From)), (new(x.To - 0.2f, Roofs + 0.2f, (z.From + z.To) * 0.5f), new(0.4f, 0.38f, z.To - z.From)),
                     ]) shape.Box(at, size);
            for (var px = x.From + 3.5f; px < x.To - 2.5f; px += 5.4f)
                for (var pz = z.From + 3.2f; pz < z.To - 2.5f; pz += 5.2f)
                {
                    shape.Push(new Vector3(px + dice.Range(-0.6f, 0.6f), Roofs, pz));
                    switch (dice.Range(0, 7))
                    {
                        case 0 or 1 or 2:
                            shape.Painted(Iron, IronEdge).Box(new Vector3(0f, 0.2f, 0f), new Vector3(2.6f, 0.4f, 1.7f)).Painted(Color.Hex("#9fb6b4"), Color.White).Push(new Vector3(-1.25f, 0.4f, 0f), Look.Yaw(90f)).Extrude([new(-0.8f, 0f), new(0f, 0.7f), new(0.8f, 0f)], 2.5f).Pop();
                            break;
                        case 3:
                            shape.Painted(Color.Hex("#a3644c"), Color.Hex("#d2a08a")).Box(new Vector3(0f, 0.8f, 0f), new Vector3(1.5f, 1.6f, 0.8f)).Painted(Color.Hex("#c07a56"));
                            foreach (var pot in (ReadOnlySpan<float>)[-0.45f, 0f, 0.45f]) shape.Cylinder(new Vector3(pot, 1.6f, 0f), new Vector3(pot, 2.05f, 0f), 0.16f, 8, 0.13f);
                            break;
                        case 4:
                            shape.Painted(Color.Hex("#a7b1ad"), Color.White).Cylinder(Vector3.Zero, new Vector3(0f, 0.7f, 0f), 0.26f, 10).Cylinder(new Vector3(0f, 0.7f, 0f), new Vector3(0f, 0.78f, 0f), 0.06f, 6).Cylinder(new Vector3(0f, 0.78f, 0f), new Vector3(0f, 0.86f, 0f), 0.4f, 10);
                            break;
                        default: break;
                    }

                    shape.Pop();
                }
        }

        _kit.Cladding("Roofscape", shape.Build("Roofscape"), _kit.Palette.Painted, shadows: true);
    }

    private CoverModel AirUnit() => new("Metal air unit", static () =>
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#9aa59f"), Color.Hex("#d3dad4")).BevelBox(new Vector3(0f, 0.72f, 0f), new Vector3(2.4f, 1.16f, 1.6f), 0.04f).Painted(Color.Hex("#4a5452")).Box(new Vector3(0f, 0.07f, 0f), new Vector3(2.2f, 0.14f, 1.4f));
        foreach (var side in (ReadOnlySpan<float>)[-0.805f, 0.805f])
            for (var i = 0; i < 8; i++) shape.Painted(Color.Hex("#69756f")).Box(new Vector3(-0.2f, 0.34f + i * 0.11f, side), new Vector3(1.7f, 0.05f, 0.02f));
        foreach (var x in (ReadOnlySpan<float>)[-0.6f, 0.6f]) shape.Painted(Color.Hex("#3b4442")).Cylinder(new Vector3(x, 1.28f, 0f), new Vector3(x, 1.35f, 0f), 0.46f, 14).Painted(Color.Hex("#8b9793")).Box(new Vector3(x, 1.36f, 0f), new Vector3(0.86f, 0.02f, 0.1f)).Box(new Vector3(x, 1.36f, 0f), new Vector3(0.1f, 0.02f, 0.86f));
        // Rain has carried rust down from the fans.
        return shape.Repaint(static (at, normal, color) => Color.Lerp(color, Color.Hex("#8a5a3a"), Math.Abs(normal.Y) > 0.5f ? 0f : 0.55f * Maths.Clamp01(at.Y - 0.5f) * Noise.At(at.X * 9f + 3f, at.Z * 9f))).Occlude(0.3f, 0.4f, floor: 0f).Build("Air unit");
    }, _kit.Palette.Painted, new Vector3(2.4f, 1.3f, 1.6f));

    /// <summary>One large fan in a cage, and a coat of green that comes off.</summary>
    private CoverModel OldAirUnit() => new("Metal old air unit", static () =>
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#5d7a6c"), Color.Hex("#a3b8aa")).BevelBox(new Vector3(0f, 0.71f, 0f), new Vector3(2.3f, 1.16f, 1.5f), 0.06f).Painted(Color.Hex("#4a4238")).Box(new Vector3(0f, 0.07f, 0f), new Vector3(2.4f, 0.14f, 1.2f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(Color.Hex("#26302c")).Cylinder(new Vector3(-0.45f, 0.68f, side * 0.7f), new Vector3(-0.45f, 0.68f, side * 0.758f), 0.46f, 16).Painted(Color.Hex("#8d9c92"));
            for (var i = 0; i < 6; i++) shape.Push(new Vector3(-0.45f, 0.68f, side * 0.77f), Look.Euler(0f, 0f, i * 30f)).Box(Vector3.Zero, new Vector3(0.94f, 0.016f, 0.016f)).Pop();
            shape.Painted(Color.Hex("#4c6357"), Color.Hex("#8fa698")).BevelBox(new Vector3(0.62f, 0.68f, side * 0.76f), new Vector3(0.84f, 0.8f, 0.04f), 0.012f);
        }

        shape.Painted(Color.Hex("#8b918c"), Color.Hex("#c4cac4")).BevelBox(new Vector3(0.5f, 1.3f, 0f), new Vector3(0.9f, 0.14f, 0.9f), 0.02f);
        return shape.Repaint(static (at, _, color) => Color.Lerp(color, Color.Hex("#8c5234"), 0.75f * Maths.SmoothStep(0f, 1f, (Noise.Layered(at.X * 3f + 5f, (at.Y + at.Z) * 3f, 2) - 0.45f) * 6f))).Occlude(0.3f, 0.4f, floor: 0f).Build("Old air unit");
    }, _kit.Palette.Painted, new Vector3(2.4f, 1.3f, 1.6f));

    private void CoolingTower(Vector3 foot)
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#8f9f98"), Color.Hex("#d3dcd8")).BevelBox(new Vector3(0f, 1.5f, 0f), new Vector3(3.2f, 3f, 6f), 0.05f);
        for (var y = 0.4f; y < 2.1f; y += 0.19f)
            foreach (var side in (ReadOnlySpan<float>)[-1.61f, 1.61f]) shape.Painted(Color.Hex("#55625d")).Push(new Vector3(side, y, 0f), Look.Euler(0f, 0f, side > 0f ? -24f : 24f)).Box(Vector3.Zero, new Vector3(0.1f, 0.02f, 5.5f)).Pop();
        foreach (var z in (ReadOnlySpan<float>)[-1.5f, 1.5f]) shape.Painted(Color.Hex("#6d7a75"), Color.Hex("#b4c0bb")).Push(new Vector3(0f, 3f, z)).Lathe([new(1.3f, 0f), new(1.2f, 0.22f), new(1.25f, 0.3f), new(1.15f, 0.3f), new(1.1f, 0.05f), new(0f, 0.05f)], 20).Pop();
        _kit.PutMachine("Metal cooling tower", shape.Occlude(0.4f, 0.35f, floor: 0f).Build("Cooling tower"), foot);
    }
}
