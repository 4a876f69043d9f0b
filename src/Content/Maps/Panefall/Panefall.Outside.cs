namespace Quellor.Content;

/// <summary>The forecourt with its tram, the dock court behind the shops, and the city around both.</summary>
public sealed partial class Panefall
{
    private static readonly (float From, float To) YardX = (-46.5f, 46.5f), YardZ = (-79.5f, -49.5f), CourtX = (21.5f, 50f), CourtZ = (33.5f, 54f);

    private void BuildForecourt()
    {
        _kit.Group("Forecourt");
        _kit.Land("Stone forecourt", YardX, YardZ, 0f, _kit.Palette.Ground, 1.8f, static (x, z) => Color.White.Times(0.74f + 0.34f * Noise.Layered(x * 0.16f, z * 0.16f + 3f, 3)));
        _kit.Wall("Stone street doors", (-6.5f, 6.5f), (-49.8f, -49.5f), Roofs, _kit.Palette.Plaster, (-5.2f, -2.8f, 0f, 2.8f), (-1.2f, 1.2f, 0f, 2.8f), (2.8f, 5.2f, 0f, 2.8f));
        Doors();
        _kit.Block("Concrete portico", (-12f, 12f), (-54.5f, -49.8f), (6f, 6.3f), _kit.Palette.Concrete);
        foreach (var x in (ReadOnlySpan<float>)[-11f, -6.6f, -2.2f, 2.2f, 6.6f, 11f])
        {
            var column = new Piece("Stone column").Solid(new Vector3(x - 0.4f, 0f, -54.4f), new Vector3(x + 0.4f, 6f, -53.6f));
            column.Shape.Painted(new Color(0.77f, 0.735f, 0.66f), CreamEdge).Push(new Vector3(x, 0f, -54f)).Lathe([new(0.52f, 0f), new(0.52f, 0.25f), new(0.42f, 0.4f), new(0.38f, 3f), new(0.34f, 5.3f), new(0.5f, 5.6f), new(0.52f, 6f)], 16).Pop();
            column.StandAsSeen(_kit.Root, _kit.Palette.Painted);
        }

        var gable = new MeshBuilder().Painted(new Color(0.78f, 0.745f, 0.665f), CreamEdge).Push(new Vector3(0f, 6.3f, -54.4f)).Extrude([new(-12.2f, 0f), new(0f, 2.7f), new(12.2f, 0f)], 0.5f).Pop();
        gable.BevelBox(new Vector3(0f, 6.2f, -54.5f), new Vector3(24.6f, 0.5f, 0.3f), 0.04f).Painted(Color.Hex("#2b5c4a")).Push(new Vector3(0f, 7.1f, -54.46f)).Append(Lettering.Word("PANEFALL", 0.95f)).Pop();
        var front = gable.Build("Gable");
        _kit.Put("Stone gable", front, _kit.Palette.Painted, Vector3.Zero).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (front, false));
        // One leaps there from the plant roof, and behind the gable hardly any enemy would see him.
        _kit.Bar(new Vector3(-12.4f, 6.3f, -54.8f), new Vector3(12.4f, Plant + 4f, -49.5f));

        _kit.Wall("Brick front W", (-46.8f, -46.5f), YardZ, 9f, _kit.Palette.Brick, (-63.6f, -60.4f, 0f, 3f));
        _kit.Wall("Brick front E", (46.5f, 46.8f), YardZ, 9f, _kit.Palette.Brick, (-69.6f, -66.4f, 0f, 3f));
        _kit.Wall("Brick front S", YardX, (-79.8f, -79.5f), 9f, _kit.Palette.Brick);
        // One leaps that far from the parapet of the plant roof, and there would be no way back from the city.
        _kit.Bar(new Vector3(-46.8f, 9f, -79.8f), new Vector3(-46.5f, Plant + 4f, -49.5f));
        _kit.Bar(new Vector3(46.5f, 9f, -79.8f), new Vector3(46.8f, Plant + 4f, -49.5f));
        _kit.Bar(new Vector3(-46.5f, 9f, -79.8f), new Vector3(46.5f, Plant + 4f, -79.5f));
        _kit.Stairs("Metal fire stair", (-44.8f, -42.6f), (-66.5f, -49.5f), Plant, towards: 0f, rails: "EW");
        _kit.Costly(new Vector3(-44.8f, 0.4f, -66.5f), new Vector3(-42.6f, Plant + 0.6f, -49.2f));
        Tram();
        Shelter();
        foreach (var place in Place.Read(TreePlanters)) TreePlanter(place.X, place.Z);
    }

    /// <summary>Leaves of brass and glass stand open; an arched window over them lights the gallery.</summary>
    private void Doors()
    {
        var (shape, panes) = (new MeshBuilder(), new MeshBuilder());
        foreach (var (z, way) in (ReadOnlySpan<(float, float)>)[(-49.5f, 1f), (-49.8f, -1f)])
        {
            shape.Painted(Iron, IronEdge);
            foreach (var x in (ReadOnlySpan<float>)[-4f, 0f, 4f])
            {
                foreach (var side in (ReadOnlySpan<float>)[-1.25f, 1.25f]) shape.BevelBox(new Vector3(x + side, 1.4f, z + way * 0.04f), new Vector3(0.14f, 2.8f, 0.1f), 0.015f);
                shape.BevelBox(new Vector3(x, 2.87f, z + way * 0.04f), new Vector3(2.7f, 0.16f, 0.12f), 0.015f);
            }

            // Seen from both sides, as sky behind glass. Outside, the window stands on the portico's roof.
            var low = way > 0f ? 5.9f : 6.32f;
            for (var i = 0; i < 6; i++)
            {
                float from = -4.8f + i * 1.6f, to = from + 1.6f, high = 9.9f - MathF.Pow(MathF.Abs(from + 0.8f) / 4.8f, 2f) * 1.6f;
                Vector3 a = new(from, low, z + way * 0.012f), b = a with { Y = high }, c = b with { X = to }, d = a with { X = to };
                panes.Quad(a, b, c, d, new Vector3(0f, 0f, way));
                shape.Box(new Vector3(i < 3 ? from : to, (low + high) * 0.5f, z + way * 0.05f), new Vector3(0.1f, high - low, 0.1f)).Box(new Vector3(from + 0.8f, high + 0.04f, z + way * 0.05f), new Vector3(1.68f, 0.1f, 0.1f));
            }

            shape.Box(new Vector3(0f, (low + 9.86f) * 0.5f, z + way * 0.05f), new Vector3(0.1f, 9.86f - low, 0.1f)).Box(new Vector3(0f, 7.4f, z + way * 0.05f), new Vector3(9.6f, 0.08f, 0.1f)).Box(new Vector3(0f, low - 0.02f, z + way * 0.06f), new Vector3(9.9f, 0.14f, 0.16f));
        }

        _kit.Cladding("Door frames", shape.Build("Door frames"), _kit.Palette.Painted, shadows: true);
        _kit.Cladding("Bright panes", panes.Build("Bright panes"), new Material("Glass bright") { Color = Color.Hex("#aebfc2"), Glow = Color.Hex("#7f98a0").Times(0.35f), Smoothness = 0.8f });
    }

    /// <summary>Line 4 stands where the current went off.</summary>
    private void Tram()
    {
        _kit.Park("Tram_Metal", Vehicles.Bus(14f, Color.Hex("#2f6a56"), onRails: true), new Vector3(-17f, 0f, -76.25f), 90f);
        var shape = new MeshBuilder().Painted(Color.Hex("#6d7274"), Color.Hex("#c3c9ca"));
        foreach (var z in (ReadOnlySpan<float>)[-77f, -75.5f])
            for (var x = YardX.From; x < YardX.To - 0.1f; x += 3.1f) shape.Box(new Vector3(x + 1.55f, 0.004f, z), new Vector3(3.1f, 0.016f, 0.07f));
        shape.Painted(Iron, IronEdge).Tube([new(-18f, 2.9f, -76.8f), new(-17.2f, 3.7f, -76.25f), new(-18f, 4.6f, -75.7f)], 0.03f, 5).Cylinder(new Vector3(-18f, 4.62f, -77f), new Vector3(-18f, 4.62f, -75.5f), 0.03f, 5);
        // Its street goes on behind gates, which are shut.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Vector3 gate = new(side * YardX.To, 0f, -76.25f), inwards = Vector3.UnitX * -side;
            shape.Painted(Iron, IronEdge).BevelBox(gate + inwards * 0.08f + Vector3.UnitY * 4.22f, new Vector3(0.16f, 0.16f, 2.8f), 0.015f);
            foreach (var half in (ReadOnlySpan<float>)[-1f, 1f])
            {
                shape.Painted(Iron, IronEdge).BevelBox(gate + inwards * 0.08f + new Vector3(0f, 2.1f, half * 1.33f), new Vector3(0.16f, 4.2f, 0.14f), 0.015f);
                shape.Painted(Color.Hex("#8a5b38"), Color.Hex("#c99768")).BevelBox(gate + inwards * 0.04f + new Vector3(0f, 2.08f, half * 0.64f), new Vector3(0.08f, 4.12f, 1.25f), 0.015f).Painted(Iron);
                foreach (var y in (ReadOnlySpan<float>)[0.6f, 2.1f, 3.6f]) shape.Box(gate + inwards * 0.09f + new Vector3(0f, y, half * 0.7f), new Vector3(0.03f, 0.12f, 1.12f));
            }
        }

        _kit.Cladding("Tram rails", shape.Build("Tram rails"), _kit.Palette.Painted);
        _kit.Wires(0.02f, (new(YardX.From, 5f, -76.25f), new(-18f, 4.7f, -76.25f), 0.1f), (new(-18f, 4.7f, -76.25f), new(YardX.To, 5f, -76.25f), 0.3f));
    }

    private void Shelter()
    {
        _kit.Canopy("Metal shelter", (-35.5f, -30f), (-72f, -70.4f), 2.5f);
        var back = new Piece("Metal shelter back").Solid(new Vector3(-35.4f, 0f, -72f), new Vector3(-30.1f, 1.1f, -71.9f)).Solid(new Vector3(-35.05f, 0f, -71.81f), new Vector3(-30.45f, 0.5f, -71.39f));
        back.Shape.Painted(Color.Hex("#2f6a56"), IronEdge).BevelBox(new Vector3(-32.75f, 0.55f, -71.95f), new Vector3(5.3f, 1.1f, 0.08f), 0.02f).Painted(Color.Hex("#8a5b38"), Color.Hex("#c99768")).BevelBox(new Vector3(-32.75f, 0.48f, -71.6f), new Vector3(4.6f, 0.05f, 0.42f), 0.01f);
        foreach (var x in (ReadOnlySpan<float>)[-34.6f, -32.75f, -30.9f]) back.Shape.Box(new Vector3(x, 0.23f, -71.6f), new Vector3(0.06f, 0.46f, 0.36f));
        back.Shape.Painted(Cream).Box(new Vector3(-31.2f, 1.54f, -71.93f), new Vector3(1.1f, 0.9f, 0.04f));
        back.StandAsSeen(_kit.Root, _kit.Palette.Painted);
        foreach (var x in (ReadOnlySpan<float>)[-34f, -31.6f]) _kit.CoverSpot(new Vector3(x, 0f, -72.7f), Vector3.UnitZ, low: true);
    }

    private void TreePlanter(float x, float z)
    {
        var shape = new MeshBuilder().Painted(new Color(0.84f, 0.8f, 0.73f), new Color(0.94f, 0.91f, 0.85f));
        foreach (var (at, size) in (ReadOnlySpan<(Vector3, Vector3)>)[(new(0f, 0.5f, -0.9f), new(2f, 1f, 0.2f)), (new(0f, 0.5f, 0.9f), new(2f, 1f, 0.2f)), (new(-0.9f, 0.5f, 0f), new(0.2f, 1f, 1.6f)), (new(0.9f, 0.5f, 0f), new(0.2f, 1f, 1.6f))]) shape.BevelBox(at, size, 0.04f);
        shape.Painted(Color.Hex("#54432f")).Box(new Vector3(0f, 0.96f, 0f), new Vector3(1.6f, 0.04f, 1.6f));
        _kit.PutSolid("Stone planter", shape.Occlude(0.3f, 0.3f, floor: 0f).Build("Tree planter"), _kit.Palette.Concrete, new Vector3(x, 0f, z));
        _kit.Tree(x, z, 4.2f, Color.Hex("#b98a3c"), 0.9f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            _kit.CoverSpot(new Vector3(x, 0f, z + side * 1.7f), new Vector3(0f, 0f, -side), low: true);
            if (((int)x & 1) == 0) _kit.CoverSpot(new Vector3(x + side * 1.7f, 0f, z), new Vector3(-side, 0f, 0f), low: true);
        }
    }

    private void BuildDock()
    {
        _kit.Group("Goods yard");
        var plain = Surfaces.Concrete("#a3a098");
        _kit.Land("Concrete court", CourtX, CourtZ, Court, plain, 1.8f, static (x, z) => Color.White.Times(0.7f + 0.36f * Noise.Layered(x * 0.2f, z * 0.2f, 3)));
        _kit.Block("Concrete bay floor", (9f, 21.5f), (33.5f, 54f), (Court, 0f), plain);
        _kit.Block("Concrete dock edge", (21.5f, 50f), (33.2f, 33.5f), (Court, 0f), plain, new Hole((30f, 33f), (33.2f, 33.5f)));
        _kit.Block("Concrete ramp side", (29.7f, 30f), (30f, 33.2f), (Court, 0f), plain);
        _kit.Block("Concrete ramp side", (33f, 33.3f), (30f, 33.2f), (Court, 0f), plain);
        _kit.Ramp("Concrete passage ramp", (30f, 33f), (30f, 33.5f), (Court, 0f), towards: 180f);
        _kit.Steps("Stone dock steps", (21.5f, 24.1f), (35f, 38f), (Court, 0f), towards: 270f);
        _kit.Wall("Brick dock E", (50f, 50.3f), CourtZ, (Court, 7f), (42.4f, 45.6f, Court, Court + 3f));
        _kit.Wall("Brick dock N", CourtX, (54f, 54.3f), (Court, 7f));
        _kit.Wall("Concrete corridor end", (-42f, 9f), (33.5f, 33.8f), 4f, _kit.Palette.Plaster, (-25.6f, -22.4f, 0f, 3f));
        _kit.Park("Lorry_Metal", Vehicles.Truck(), new Vector3(40.6f, Court, 47.75f), 90f, Vehicles.TruckSolids);
        foreach (var x in (ReadOnlySpan<float>)[38f, 43f])
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) _kit.CoverSpot(new Vector3(x, Court, 47.75f + side * 2f), new Vector3(0f, 0f, -side), low: false);
        _kit.Sign("GOODS IN", new Vector3(21.56f, 5.2f, 40f), 270f, 0.7f, Color.Hex("#33564a"));
        foreach (var (x, z, seed) in (ReadOnlySpan<(float, float, int)>)[(-33f, 31.2f, 3), (-20f, 31.2f, 4), (-4f, 31.2f, 5), (10f, 31.2f, 6), (-38.5f, 17f, 7), (31.5f, 18f, 8)])
            _kit.TubeLamp(new Vector3(x, 3.53f, z), z > 29f ? 90f : 0f, seed % 3 == 0 ? AmbientFlicker.Mode.Faulty : AmbientFlicker.Mode.Hum, seed, 16f, 9f);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(15f, 37.5f), (15f, 43f)]) _kit.HangingLamp(new Vector3(x, 3.3f, z), 4f, 13f, 9f);
    }

    /// <summary>An old town in the morning haze: mansards, chimneys, two spires.</summary>
    private void BuildCity()
    {
        const float Street = -0.1f;
        _kit.Group("Far away");
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)[((-260f, 260f), (54.3f, 240f)), ((-260f, 260f), (-240f, -79.8f)), ((50.3f, 260f), (-79.8f, 54.3f)), ((-260f, -58.3f), (-79.8f, 54.3f)), ((-58.3f, 9f), (33.8f, 54.3f)), ((-58.3f, -46.8f), (-79.8f, -49.5f)), ((46.8f, 50.3f), (-79.8f, -49.5f))])
            _kit.FarLand("Streets", MapKit.Field("Streets", x, z, Street, 22f, static (px, pz) => Color.White.Times(0.5f + 0.2f * Noise.At(px * 0.008f, pz * 0.008f))), new Material("Streets") { Smoothness = 0.2f, Color = Color.Hex("#98958c") });
        var (town, dice) = (new MeshBuilder(), new Dice(41));
        for (var i = 0; i < 64; i++)
        {
            var way = Look.Yaw(i * 360f / 64f + dice.Range(-2f, 2f)).Forward();
            var far = i % 2 == 0 ? dice.Range(104f, 122f) : dice.Range(136f, 190f);
            float wide = dice.Range(13f, 24f), tall = dice.Range(10f, 17f) * (i % 2 == 0 ? 1f : 1.5f), deep = dice.Range(11f, 16f);
            var wall = dice.Pick([Color.Hex("#d5c7a8"), Color.Hex("#c9b59a"), Color.Hex("#bfa58c"), Color.Hex("#d8d0be")]);
            town.Push(way * far + new Vector3(0f, Street, -12f), Look.Yaw(Look.YawOf(way) + dice.Range(-12f, 12f)));
            var (size, who, slate) = (new Vector3(wide, tall, deep), dice.Range(0f, 0.69f), Color.Hex("#57646a").Times(dice.Range(0.85f, 1.2f)));
            FarHouses.Walls(town.Painted(wall), size, who, new Vector2(2.3f, 3.1f));
            FarHouses.Dormers(town, size, who, slate);
            town.Painted(slate).Push(new Vector3(-wide * 0.5f, tall, 0f), Look.Yaw(90f)).Extrude([new(-deep * 0.5f - 0.3f, 0f), new(-deep * 0.3f, 3.4f), new(deep * 0.3f, 3.4f), new(deep * 0.5f + 0.3f, 0f)], wide).Pop();
            foreach (var x in (ReadOnlySpan<float>)[-0.4f, 0.36f]) town.Painted(Color.Hex("#9a6a52")).Box(new Vector3(x * wide, tall + 4f, 0f), new Vector3(1.1f, 2.4f, 1.6f));
            town.Pop();
        }

        foreach (var (x, z, tall) in (ReadOnlySpan<(float, float, float)>)[(-96f, -118f, 40f), (118f, -66f, 46f), (70f, 124f, 38f)])
            town.Push(new Vector3(x, Street, z)).Painted(Color.Hex("#cbb998")).Box(new Vector3(0f, tall * 0.3f, 0f), new Vector3(8f, tall * 0.6f, 8f)).Painted(Color.Hex("#5d8373")).Push(new Vector3(0f, tall * 0.6f, 0f), Look.Yaw(45f)).Lathe([new(6f, 0f), new(3f, tall * 0.12f), new(1.6f, tall * 0.2f), new(0f, tall * 0.4f)], 4, 20f).Pop().Pop();
        _kit.Backdrop("City", town.Build("City"), FarHouses.Look);
    }
}
