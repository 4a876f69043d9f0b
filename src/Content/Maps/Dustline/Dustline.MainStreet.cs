namespace Quellor.Content;

/// <summary>Main Street and the houses along it: cafe, hotel, garage and bazaar.</summary>
public sealed partial class Dustline
{
    private const float CafeRoof = 3.59f, GarageRoof = 3.34f;

    private static Material Whitewash => field ??= Surfaces.Plaster("#f1e8d4");

    private static Material Ochre => field ??= Surfaces.Plaster("#dfb67e");

    private static Material Rose => field ??= Surfaces.Plaster("#d59d7c");

    private static Material Sage => field ??= Surfaces.Plaster("#b9c2a2");

    private void BuildMainStreet()
    {
        _kit.Group("Downtown");
        BuildCafe();
        BuildHotel();
        BuildGarage();
        BuildBazaar();
        _kit.House("Houses SW", (-43f, -33f), (-16f, 0f), 4f, "N 1.8@-38, E 1.8@-5, S 1.8@-36, wN 1.2@-35, wE 1.2@-11", Rose, _kit.Palette.Roof);
        BeamEnds(new Vector3(-43f, 3.7f, 0f), new Vector3(-33f, 3.7f, 0f), 0f);
        BeamEnds(new Vector3(-33f, 3.7f, -16f), new Vector3(-33f, 3.7f, 0f), 90f);
        Crest((-43f, -33f), (-16f, 0f), 4.3f, Rose);
        Awning(new Vector3(-38f, 2.95f, 0f), 0f, 2.6f, Indigo, Ivory);
        Rug(new Vector3(-33f, 1.9f, -8.2f), 90f, Color.Hex("#35576a"), Saffron);
        RoofTank(new Vector3(-41f, 4.3f, -13.4f), Color.Hex("#c7bda6"));
        HangUp("Corner house fittings");

        _kit.House("Depot", (-7f, 9f), (-38f, -24f), 5f, "W 3@-28 h3, N 2.4@4, S 2.4@-3, wE 2@-31 s2.6 h3.8, wN 2@-2 s2.6 h3.8", Ochre, _kit.Palette.Roof, ((-3f, 0f), (-33f, -30f)));
        BeamEnds(new Vector3(-7f, 4.6f, -24f), new Vector3(9f, 4.6f, -24f), 0f);
        Cooler(new Vector3(1.2f, 3.2f, -24f), 0f);
        _kit.Sign("DEPOT", new Vector3(-7.03f, 4f, -31.6f), 90f, 0.8f, Color.Hex("#8a4f35"));
        RoofEdge("Depot", (-7f, 9f), (-38f, -24f), 5.3f, 0.5f);
        RoofTank(new Vector3(6.4f, 5.3f, -26.4f), Color.Hex("#3d4a50"));
        RoofTank(new Vector3(4.8f, 5.3f, -26.2f), Color.Hex("#c7bda6"));
        Dish(new Vector3(-5f, 5.3f, -36f), 150f);
        Laundry(new Vector3(-5.6f, 7f, -26f), new Vector3(2.4f, 7f, -26f));
        foreach (var x in (ReadOnlySpan<float>)[-5.6f, 2.4f]) Pole(new Vector3(x, 5.3f, -26f), 1.8f, 0.035f);
        HangUp("Depot fittings");
        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)[(7.9f, -26.6f, 270f), (7.9f, -29f, 270f), (7.9f, -33.4f, 270f), (4.6f, -37.1f, 0f)]) _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(x, 0f, z), yaw);
        HangSails();
    }

    private void BuildCafe()
    {
        _kit.House("Cafe", (-4f, 11f), (-9f, 0.5f), 3.29f, "N 2@3, S 1.8@7.6, E 1.8@-6, wN 2.4@7.5, wN 1.6@-1.5", Whitewash, _kit.Palette.Roof);
        RoofEdge("Cafe", (-4f, 11f), (-9f, 0.5f), CafeRoof, 0.6f, ('S', 3.2f, 5f));
        _kit.Steps("Stone stair", (-4f, 3.2f), (-10.8f, -9f), CafeRoof, towards: 90f, Whitewash);
        _kit.Block("Stone stair top", (3.2f, 5f), (-10.8f, -9f), CafeRoof, Whitewash);
        _kit.Costly(new Vector3(-4f, 0.4f, -10.8f), new Vector3(11f, 4.6f, 0.5f));
        Awning(new Vector3(7.5f, 2.75f, 0.5f), 0f, 3.4f, Teal, Ivory);
        Awning(new Vector3(-1.5f, 2.75f, 0.5f), 0f, 2.4f, Teal, Ivory);
        BeamEnds(new Vector3(-4f, 3.3f, 0.5f), new Vector3(11f, 3.3f, 0.5f), 0f);
        RoofTank(new Vector3(9.6f, CafeRoof, -7.6f), Color.Hex("#3d4a50"));
        Dish(new Vector3(-2.6f, CafeRoof, -7.8f), 130f);
        Laundry(new Vector3(-3f, 5.3f, -6.6f), new Vector3(5.4f, 5.3f, -6.6f));
        foreach (var x in (ReadOnlySpan<float>)[-3f, 5.4f]) Pole(new Vector3(x, CafeRoof, -6.6f), 1.81f, 0.035f);
        foreach (var (x, size) in (ReadOnlySpan<(float, float)>)[(1.2f, 1f), (0.6f, 0.7f), (5.2f, 0.85f)]) Jar(new Vector3(x, 0f, 1.08f), size, Rust);
        HangUp("Cafe fittings");
        _kit.Sign("CAFE", new Vector3(3f, 2.98f, 0.53f), 180f, 0.42f, Color.Hex("#2f7d76"));
        var counter = new MeshBuilder().Painted(Color.Hex("#3f8f88"), Color.Hex("#9ad0c6")).BevelBox(new Vector3(0f, 0.5f, 0f), new Vector3(4.4f, 1f, 0.6f), 0.03f).Painted(Color.Hex("#a87b50"), Color.Hex("#d8ae80")).BevelBox(new Vector3(0f, 1.03f, 0f), new Vector3(4.6f, 0.07f, 0.76f), 0.02f);
        _kit.PutOpen("Wood counter", counter.Build("Counter"), _kit.Palette.Painted, new Vector3(0.4f, 0f, -6.6f), 0f);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(8.6f, -2.6f), (5f, -4.8f), (-2.2f, -2.4f)]) _kit.PutOpen("Table", CafeTable(), _kit.Palette.Painted, new Vector3(x, 0f, z), x * 40f);
        _kit.HangingLamp(new Vector3(0.4f, 2.3f, -5.4f), 3.29f, 7f, 8f);
        _kit.HangingLamp(new Vector3(7f, 2.3f, -4f), 3.29f, 7f, 8f);
    }

    private static Mesh CafeTable() => new MeshBuilder().Painted(Color.Hex("#b98a58"), Color.Hex("#e2bb8c")).Cylinder(new Vector3(0f, 0.72f, 0f), new Vector3(0f, 0.76f, 0f), 0.5f, 14)
        .Painted(Color.Hex("#4b4a46")).Cylinder(new Vector3(0f, 0.02f, 0f), new Vector3(0f, 0.72f, 0f), 0.04f, 6).Cylinder(new Vector3(0f, 0f, 0f), new Vector3(0f, 0.03f, 0f), 0.28f, 12)
        .Painted(Ivory).Cylinder(new Vector3(0.15f, 0.76f, 0.1f), new Vector3(0.15f, 0.84f, 0.1f), 0.04f, 8).Painted(Saffron).Cylinder(new Vector3(-0.1f, 0.76f, -0.12f), new Vector3(-0.1f, 0.98f, -0.12f), 0.06f, 8, 0.03f).Build("Cafe table");

    private void BuildHotel()
    {
        _kit.House("Hotel", (-13f, -4.5f), (-14f, 0.5f), 3.3f, "N 2@-8.5, W 1.8@-9, S 1.8@-6.5", Rose, _kit.Palette.Concrete);
        _kit.House("Hotel upstairs", (-13f, -4.5f), (-14f, 0.5f), (3.6f, 6.6f), "wN 1.1@-12, wN 1.1@-5.5, wW 1.2@-11, wW 1.2@-3.2, wE 1.2@-4.4, wS 1.2@-10.6, wS 1.2@-7", Rose, _kit.Palette.Roof);
        // One leaps in from the terrace next door, and nobody could follow.
        _kit.Bar(new Vector3(-13f, 3.6f, -14f), new Vector3(-4.5f, 6.6f, 0.5f));
        Crest((-13f, -4.5f), (-14f, 0.5f), 6.9f, Rose);
        LatticeBay(new Vector3(-8.75f, 4.1f, 0.5f), 0f);
        LatticeBay(new Vector3(-13f, 4.1f, -7.1f), 270f);
        BeamEnds(new Vector3(-13f, 6.25f, 0.5f), new Vector3(-4.5f, 6.25f, 0.5f), 0f);
        BeamEnds(new Vector3(-13f, 6.25f, -14f), new Vector3(-13f, 6.25f, 0.5f), 270f);
        Awning(new Vector3(-8.5f, 2.95f, 0.5f), 0f, 2.8f, Rust, Ivory);
        Cooler(new Vector3(-13f, 4.7f, -12.6f), 270f);
        Cooler(new Vector3(-4.5f, 5.4f, -2.4f), 90f);
        RoofTank(new Vector3(-6.2f, 6.9f, -12.2f), Color.Hex("#c7bda6"));
        RoofTank(new Vector3(-8.2f, 6.9f, -12.4f), Color.Hex("#3d4a50"));
        Rug(new Vector3(-11.6f, 1.85f, 0.5f), 0f, Color.Hex("#9c3f2e"), Saffron);
        HangUp("Hotel fittings");
        // Letters down the corner, as on every old hotel.
        for (var i = 0; i < 5; i++) _kit.Sign("HOTEL"[i].ToString(), new Vector3(-4.45f, 6.2f - i * 0.47f, -0.4f), 270f, 0.4f, Ivory);
        _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(-5.6f, 0f, -10.4f), 270f);
        _kit.HangingLamp(new Vector3(-8.75f, 2.3f, -6f), 3.3f, 7f, 9f);
        Rug(new Vector3(-12.7f, 1.7f, -5f), 90f, Indigo, Ivory);
        HangUp("Hotel lobby");
    }

    private void BuildGarage()
    {
        _kit.House("Garage", (-28f, -16.5f), (-19f, 0f), 3.04f, "N 4@-22 h2.7, E 2.4@-14, W 1.8@-4, S 3@-24 h2.7", Sage, _kit.Palette.Roof);
        RoofEdge("Garage", (-28f, -16.5f), (-19f, 0f), GarageRoof, 0.6f, ('W', -10f, -8.2f));
        _kit.Steps("Stone stair", (-29.8f, -28f), (-17f, -10f), GarageRoof, towards: 0f, Sage);
        _kit.Block("Stone stair top", (-29.8f, -28f), (-10f, -8.2f), GarageRoof, Sage);
        _kit.Costly(new Vector3(-29.8f, 0.4f, -19f), new Vector3(-16.5f, 4.4f, 0f));
        _kit.Park("Car", Vehicles.Car(Color.Hex("#c8873d")), new Vector3(-19f, 0f, -5.4f), 4f, Vehicles.CarSolids);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(-27.2f, 0f, -10f), 90f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(-27.3f, 0f, -7f), 90f);
        foreach (var (x, z, high) in (ReadOnlySpan<(float, float, int)>)[(-25.6f, 0.7f, 4), (-26.4f, 0.75f, 2), (-17.4f, -17.9f, 5), (-18.3f, -18f, 3)]) Tyres(new Vector3(x, 0f, z), high);
        Cooler(new Vector3(-18.4f, 2.4f, 0f), 0f);
        RoofTank(new Vector3(-18f, GarageRoof, -17.4f), Color.Hex("#3d4a50"));
        HangUp("Garage fittings");
        _kit.Sign("GARAGE", new Vector3(-22f, 3.36f, 0.03f), 180f, 0.66f, Color.Hex("#a44f36"));
        _kit.TubeLamp(new Vector3(-22f, 2.96f, -8f), 90f, AmbientFlicker.Mode.Starter, 5, 9f);
    }

    private void Tyres(Vector3 foot, int high)
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#2c2a28"));
        for (var i = 0; i < high; i++)
            shape.Push(new Vector3(0.03f * (i % 3), i * 0.21f, 0.02f * (i % 2))).Lathe([new(0.18f, 0f), new(0.32f, 0.02f), new(0.35f, 0.1f), new(0.32f, 0.19f), new(0.18f, 0.21f), new(0.17f, 0.1f), new(0.18f, 0f)], 14).Pop();
        _kit.PutMachine("Tyres", shape.Build("Tyres"), foot);
    }

    /// <summary>Lanes of stalls under a flat roof; light falls through two hatches.</summary>
    private void BuildBazaar()
    {
        (float, float) x = (-12f, 9f), z = (10f, 20f);
        _kit.House("Bazaar", x, z, 4f, "S 3@-7 h3, S 3@4 h3, N 2.4@-2, E 2@15, W 2@16, wS 1.6@-1.4 s2.2 h3.4, wN 1.6@-8 s2.2 h3.4, wN 1.6@5 s2.2 h3.4", Ochre, _kit.Palette.Roof, ((-9f, -6f), (13f, 16f)), ((2f, 5f), (13.5f, 16.5f)));
        Crest(x, z, 4.3f, Ochre);
        // The sign hangs between them.
        BeamEnds(new Vector3(-12f, 3.75f, 10f), new Vector3(-3.3f, 3.75f, 10f), 180f);
        BeamEnds(new Vector3(0.5f, 3.75f, 10f), new Vector3(9f, 3.75f, 10f), 180f);
        foreach (var (at, one) in (ReadOnlySpan<(float, Color)>)[(-7f, Saffron), (4f, Rust)]) Awning(new Vector3(at, 3.42f, 10f), 180f, 3.8f, one, Ivory);
        Rug(new Vector3(-10.2f, 1.95f, 10f), 180f, Color.Hex("#35576a"), Saffron);
        Rug(new Vector3(-3.9f, 1.95f, 10f), 180f, Color.Hex("#9c3f2e"), Ivory);
        Rug(new Vector3(0.9f, 1.95f, 10f), 180f, Color.Hex("#5f7a4f"), Saffron);
        Rug(new Vector3(7.3f, 1.95f, 10f), 180f, Color.Hex("#7a3550"), Ivory);
        Rug(new Vector3(-11.7f, 1.9f, 12.6f), 90f, Color.Hex("#9c3f2e"), Ivory);
        Rug(new Vector3(-6.2f, 1.9f, 19.7f), 180f, Color.Hex("#35576a"), Saffron);
        Rug(new Vector3(2.6f, 1.9f, 19.7f), 180f, Color.Hex("#7a3550"), Saffron);
        Rug(new Vector3(8.7f, 1.9f, 17.8f), 270f, Color.Hex("#5f7a4f"), Ivory);
        foreach (var (px, pz, size) in (ReadOnlySpan<(float, float, float)>)[(-5f, 10.6f, 1f), (-4.4f, 10.7f, 0.8f), (1.8f, 9.5f, 0.9f), (-9.4f, 9.5f, 1.1f), (-11.3f, 19.2f, 1.1f), (-10.6f, 19.4f, 0.8f), (8.4f, 10.8f, 1f)]) Jar(new Vector3(px, 0f, pz), size, Rust);
        HangUp("Bazaar fittings");
        _kit.Sign("BAZAAR", new Vector3(-1.4f, 3.94f, 9.97f), 0f, 0.66f, Color.Hex("#8a3d2a"));
        foreach (var px in (ReadOnlySpan<float>)[-9.5f, -2f, 6f]) _kit.HangingLamp(new Vector3(px, 2.7f, 17.6f), 4f, 9f, 9f);
        _kit.Block("Stone bazaar floor", (-11.7f, 8.7f), (10.3f, 19.7f), 0.03f, Surfaces.Slabs("#e0c59c"));
        Carpet(new Vector3(-7.4f, 0.034f, 15.4f), 2.6f, 1.7f, Color.Hex("#9c3f2e"), Ivory, 4f);
        Carpet(new Vector3(2.9f, 0.034f, 15.3f), 3f, 1.9f, Color.Hex("#35576a"), Saffron, -6f);
        Carpet(new Vector3(7.2f, 0.034f, 14.9f), 1.5f, 2.3f, Color.Hex("#7a3550"), Ivory, 3f);
        foreach (var (px, pz) in (ReadOnlySpan<(float, float)>)[(-4.4f, 15f), (0.4f, 15f)]) _kit.Block("Stone pillar", (px - 0.3f, px + 0.3f), (pz - 0.3f, pz + 0.3f), 4f, Whitewash);
        _kit.Cover("-9.6,17.6x -5.6,13z -1.6,18x 2.4,12x 6.4,17.8x 6.6,12.4x", 0f, Stall());
    }

    /// <summary>Borders around a row of diamonds, with fringes at both ends.</summary>
    private void Carpet(Vector3 middle, float wide, float deep, Color ground, Color pattern, float yaw)
    {
        var weave = new MeshBuilder();
        foreach (var (share, paint) in (ReadOnlySpan<(float, Color)>)[(1f, ground.Times(0.6f)), (0.93f, pattern), (0.86f, ground), (0.7f, ground.Times(0.75f))])
            weave.Painted(paint).Box(new Vector3(0f, 0.002f + (1f - share) * 0.006f, 0f), new Vector3(wide - (1f - share) * 1.6f, 0.004f, deep - (1f - share) * 1.6f));
        var count = Math.Max(2, (int)(wide / 0.55f));
        for (var i = 0; i < count; i++)
        {
            var x = (i + 0.5f - count * 0.5f) * (wide - 0.6f) / count;
            foreach (var (size, paint) in (ReadOnlySpan<(float, Color)>)[(0.2f, pattern), (0.12f, Rust), (0.05f, Ivory)])
                weave.Painted(paint).Quad(new(x - size, 0.008f + 0.1f * (0.2f - size) * 0.1f, 0f), new(x, 0.0082f, size * 1.7f), new(x + size, 0.0082f, 0f), new(x, 0.0082f, size * -1.7f), Vector3.UnitY);
        }

        weave.Painted(Ivory.Times(0.9f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var z = -deep * 0.5f + 0.04f; z < deep * 0.5f; z += 0.09f) weave.Box(new Vector3(side * (wide * 0.5f + 0.05f), 0.003f, z), new Vector3(0.1f, 0.003f, 0.03f));
        _kit.Backdrop("Carpet", weave.Build("Carpet"), _kit.Palette.Painted, middle, yaw);
    }

    /// <summary>A table with baskets of spices and fruit.</summary>
    private CoverModel Stall() => new("Stall wood", static () =>
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#94704b"), Color.Hex("#c9a377")).BevelBox(new Vector3(0f, 0.72f, 0f), new Vector3(2.4f, 0.08f, 0.8f), 0.015f);
        shape.Painted(Color.Hex("#7d4436")).Box(new Vector3(0f, 0.36f, 0f), new Vector3(2.3f, 0.7f, 0.7f));
        Color[] wares = [Saffron, Color.Hex("#a83a26"), Color.Hex("#7c8f3f"), Color.Hex("#d9cfa8"), Color.Hex("#8a5a32")];
        for (var i = 0; i < 10; i++)
        {
            var at = new Vector3(-0.96f + i % 5 * 0.48f, 0.76f, i < 5 ? -0.19f : 0.19f);
            shape.Painted(Color.Hex("#b08b5a")).Cylinder(at, at + Vector3.UnitY * 0.16f, 0.17f, 10, 0.2f);
            shape.Painted(wares[(i * 3 + i / 5) % wares.Length]).Cylinder(at + Vector3.UnitY * 0.15f, at + Vector3.UnitY * 0.33f, 0.19f, 10, 0.02f);
        }

        return shape.Build("Stall");
    }, _kit.Palette.Painted, CoverModel.Usual);

    /// <summary>Shade over the busiest part of the street.</summary>
    private void HangSails()
    {
        Sail(Color.Hex("#cfbf9a"), new(-10.6f, 5f, 1.2f), new(-11f, 4.2f, 10f), new(-5.5f, 4.2f, 10f), new(-7f, 5.4f, 1.2f), 0.9f, rope: 1.2f);
        Sail(Color.Hex("#a8583c"), new(-3.8f, 4.2f, 0.6f), new(-5.2f, 4.8f, 10f), new(0.7f, 4.8f, 10f), new(1.5f, 4.2f, 0.6f), 0.6f, rope: 0.3f);
        Sail(Color.Hex("#4b857c"), new(2.5f, 4.2f, 0.6f), new(1.4f, 4.3f, 10f), new(6.4f, 4.4f, 10f), new(8.4f, 4.2f, 0.6f), 0.9f, rope: 0.3f);
        _kit.Wires(0.02f, (new(-16.5f, 3.9f, -0.5f), new(-12f, 4.3f, 10f), 0.6f), (new(-27f, 3.9f, 0f), new(-27f, 3.8f, 13f), 0.7f), (new(-33.5f, 4.5f, 0f), new(-32f, 3.9f, 13f), 0.6f));
        Laundry(new Vector3(-27.8f, 3.7f, 0f), new Vector3(-28.4f, 3.6f, 13f));
        HangUp("Washing");
    }
}
