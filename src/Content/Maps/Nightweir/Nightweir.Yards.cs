namespace Quellor.Content;

/// <summary>Canteen, workshop, pumps and transformers, and what lies between them.</summary>
public sealed partial class Nightweir
{
    private const string PipeStacks = "4,-32x 9.5,-37z 20,-35.5x 26,-31.5z 33,-36.5x 39,-32.5z 45,-37x 0.5,-40z";

    private const string YardCover =
        """
        -9,9.5x -17,0.5x -36,-6x 2,-11z 8,-8.6x 24,-11.9x 31,-9x 36.4,-12x 10,20.5x 2,19.5z -4,19x 22,23.5z 33,22.5x 31,29.5z 38,27x 44,33z 45,22x 18,30z 11,30.5x 10,35z -27,-4x -40,1z -44,-9x -18,-12z -28,-39.5x
        -42,-38z -12,-25x -46,16z -16,26x -27,35z -38,37x -50,22z -49,-20x -33,-20z -6,-31.6x -1,-35z -46,2x
        """;

    private static readonly (float X, float Z)[] Reels = [(-9f, -3f), (-19f, 11.5f), (-12f, 14.8f), (-26f, 2.5f), (-44f, 9f), (-30f, -10f), (-6f, -9.5f), (-42f, -27f), (-19f, -24.5f), (-46f, 28f), (-24f, 21f), (-17f, 35.5f), (-44f, 36f)];

    private static readonly (float X, float Z)[] Drums = [(-7.4f, 27f), (3.8f, 34.6f), (-7.8f, 34.8f), (-24f, 9f), (-23.6f, 9.8f), (34.8f, 0.6f), (24.8f, -4f), (-38f, 16.2f)];

    private static readonly (float X, float Z)[] Canisters = [(21.2f, 34.4f), (27.4f, 36.6f), (27.6f, 33.2f), (34.4f, 36f), (-9.8f, 29f), (43f, -7.4f)];

    private static readonly (float X, float Z)[] CrateStacks = [(-3f, 34.8f), (-31f, -26f), (-5.2f, -38.6f), (24.4f, 10.4f), (-37.6f, 13.8f), (38.8f, -4.4f)];

    private void BuildYards()
    {
        _kit.Group("Yards");
        const string Canteen = "S 2.2@-35 h2.5, S 2.2@-28 h2.5, N 2.2@-32 h2.5, E 2@11 h2.5, wN 3@-36.5, wS 3@-31.5", Screens = "E 2@-28 h2.6, W 2@-28 h2.6, wN 3@-28";
        _kit.House("Canteen", (-39f, -25f), (7f, 15f), 3.8f, Canteen, _kit.Palette.Brick, _kit.Palette.Roof);
        _kit.Glaze((-39f, -25f), (7f, 15f), Canteen);
        _kit.Sign("CANTEEN", new Vector3(-31.6f, 3.3f, 6.96f), 0f, 0.44f, Color.Hex("#f0d9a0"));
        _kit.House("Workshop", (-9f, 5.3f), (25f, 36f), 5.2f, "S 5@-2.5 h4.4, E 2.6@30 h2.6, W 2@32 h2.6", _kit.Palette.Sheet, null);
        _kit.GableRoof("Workshop", (-9f, 5.3f), (25f, 36f), (5.2f, 7.4f), 'x', _kit.Palette.Roof, _kit.Palette.Sheet);
        _kit.House("Screen house", (-33f, -23f), (-31f, -25f), 3.4f, Screens, _kit.Palette.Concrete, _kit.Palette.Roof);
        _kit.House("Pump house", (-10f, -4f), (-40f, -33f), 4f, "N 2@-7 h2.6, E 2@-36 h2.6", _kit.Palette.Brick, _kit.Palette.Roof);
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(-8.5f, 1.5f), (15.5f, 24f)])
        {
            _kit.Wall("Concrete flood wall", (-22f, -21.6f), (from, to), 2.4f, new WallLook(_kit.Palette.Concrete) { Posts = true });
            foreach (var z in (ReadOnlySpan<float>)[from + 0.5f, to - 0.5f])
                foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) _kit.CoverSpot(new Vector3(-21.8f + side * 0.9f, 0f, z), new Vector3(-side, 0f, 0f), low: false);
        }

        foreach (var x in (ReadOnlySpan<float>)[24f, 31f]) Transformer(new Vector3(x, 0f, 35f));
        var reel = Reel();
        foreach (var (x, z) in Reels)
        {
            _kit.PutSolid("Wood reel", reel, _kit.Palette.Painted, new Vector3(x, 0f, z), x * 31f % 90f, new Bounds(new Vector3(-0.65f, 0f, -0.65f), new Vector3(0.65f, 1.2f, 0.65f)));
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) _kit.CoverSpot(new Vector3(x + side * 1.4f, 0f, z), new Vector3(-side, 0f, 0f), low: true);
        }

        _kit.Park("Truck", Vehicles.Truck(), new Vector3(-49.6f, 0f, -30f), 4f, Vehicles.TruckSolids);
        _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(-26.4f, 0f, 13.6f), 90f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Painted, new Vector3(3.6f, 0f, 25.8f), 0f);
    }

    private void PlaceCover()
    {
        _kit.Group("Stock");
        _kit.Cover(YardCover);
        _kit.Cover(PipeStacks, 0f, new CoverModel("Metal pipes", Props.Pipes, _kit.Palette.Steel, CoverModel.Usual));
        foreach (var (x, z) in Drums) _kit.Drum(x, z);
        foreach (var (x, z) in Canisters) _kit.Canister(x, z);
        foreach (var (x, z) in CrateStacks) _kit.CrateStack(x, z);
    }

    private static Mesh Reel()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#8a7355"), Color.Hex("#c0a988"));
        foreach (var y in (ReadOnlySpan<float>)[0.06f, 1.13f]) shape.Cylinder(new Vector3(0f, y - 0.06f, 0f), new Vector3(0f, y + 0.06f, 0f), 0.7f, 16);
        for (var y = 0.16f; y < 1.05f; y += 0.1f) shape.Painted(Color.Hex("#22282a"), Color.Hex("#4d5759")).Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.085f, 0f), 0.54f, 14);
        shape.Cylinder(new Vector3(0f, 0.1f, 0f), new Vector3(0f, 1.1f, 0f), 0.52f, 14, caps: false);
        return shape.Occlude(0.25f, 0.4f, floor: 0f).Build("Reel");
    }

    /// <summary>A ribbed tank with three bushings; the one in the east spits sparks.</summary>
    private void Transformer(Vector3 foot)
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#8d9a97"), Color.Hex("#c9d4d1")).BevelBox(new Vector3(0f, 0.2f, 0f), new Vector3(4f, 0.4f, 4f), 0.04f).BevelBox(new Vector3(0f, 1.6f, 0f), new Vector3(2.6f, 2.5f, 2.2f), 0.06f);
        for (var x = -1.1f; x < 1.2f; x += 0.22f)
            foreach (var z in (ReadOnlySpan<float>)[-1.5f, 1.5f]) shape.Box(new Vector3(x, 1.5f, z), new Vector3(0.06f, 1.9f, 0.62f));
        // The pipes that they hang on.
        foreach (var z in (ReadOnlySpan<float>)[-1.14f, 1.14f])
            foreach (var y in (ReadOnlySpan<float>)[0.75f, 2.25f]) shape.Box(new Vector3(0f, y, z), new Vector3(2.3f, 0.1f, 0.14f));
        shape.Cylinder(new Vector3(-1f, 3.1f, 0.6f), new Vector3(1f, 3.1f, 0.6f), 0.24f, 10);
        foreach (var x in (ReadOnlySpan<float>)[-0.8f, 0f, 0.8f])
        {
            shape.Painted(Color.Hex("#6a3c2c"), Color.Hex("#a8705c")).Cylinder(new Vector3(x, 2.8f, -0.4f), new Vector3(x, 4.02f, -0.4f), 0.09f, 8);
            for (var i = 0; i < 6; i++) shape.Push(new Vector3(x, 2.85f + i * 0.2f, -0.4f)).Lathe([new(0.09f, 0f), new(0.19f, 0.06f), new(0.09f, 0.17f)], 8).Pop();
        }

        shape.Painted(Amber).Box(new Vector3(0f, 1.7f, -1.115f), new Vector3(0.5f, 0.5f, 0.02f));
        // Plinth and tank.
        _kit.PutMachine("Transformer_Metal", shape.Occlude(0.3f, 0.4f, floor: 0f).Build("Transformer"), foot);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) _kit.CoverSpot(foot + new Vector3(side * 1.1f, 0f, -2.7f), Vector3.UnitZ, low: false);
    }

    private void PlaceStations()
    {
        _kit.Group("Supplies");
        _kit.Station(ArmoryKind.Weapons, new Vector3(36.82f, Gallery, 5.52f), 270f);
        _kit.Station(ArmoryKind.Equipment, new Vector3(36.82f, Gallery, 1.42f), 270f);
        _kit.Station(ArmoryKind.Support, new Vector3(33.42f, 0f, -4.72f), 0f);
    }

    private void PlaceGates()
    {
        _kit.Group("Entrances");
        //        zone         landmark            where                           out    from wave  looks like
        _kit.Gate("NorthEast", "Switchyard",       new Vector3(38f, 0f, North),    0f,    1, GateFace.Yard);
        _kit.Gate("North",     "Workshop Lane",    new Vector3(17f, 0f, North),    0f,    1, GateFace.Garage);
        _kit.Gate("SouthEast", "Spillway Tunnel",  new Vector3(32f, 0f, South),    180f,  1, GateFace.Tunnel);
        _kit.Gate("East",      "Dam Adit",         new Vector3(East + 0.012f, 0f, 26f),     90f,   2, GateFace.Stairwell);
        _kit.Gate("South",     "Tailrace",         new Vector3(-14f, 0f, South),   180f,  3, GateFace.Culvert);
        _kit.Gate("West",      "River Road",       new Vector3(West, 0f, -8f),     270f,  3, GateFace.Hangar);
        _kit.Gate("NorthWest", "Canteen Road",     new Vector3(West, 0f, 33f),     270f,  5, GateFace.Shed);
        // Nobody steps out of a gate unseen.
        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)[(38f, North, 180f), (17f, North, 180f), (32f, South, 0f), (East, 26f, 270f), (-14f, South, 0f), (West, -8f, 90f), (West, 33f, 90f)])
        {
            var way = Look.Yaw(yaw).Forward();
            _kit.Shine(new Vector3(x, 4.6f, z) + way * 0.9f, 26f, 13f, (Look.Euler(58f, yaw), 150f));
            _kit.Shine(new Vector3(x, 2.7f, z) - way * 1.3f, 9f, 6f);
        }
    }
}
