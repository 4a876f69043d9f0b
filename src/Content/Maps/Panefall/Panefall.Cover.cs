namespace Quellor.Content;

/// <summary>What stands about: where its middle is, and the axis along which it lies.</summary>
public sealed partial class Panefall
{
    private const string Kiosks = "-22,-1x -33,2.5x -44,-1.5x 22.6,1x 36,-2x 47,1.5z 0.5,-17x -1,-27x 1,-36x";

    private const string Benches = "-9.8,-7.5x 9.8,-8z -9.5,4.5x -7.5,11.5z 7.5,11.5x 0,9x -13,13x 13,13z -28,4x -39,-4.5x -50,3.5x 30,4.5x 41,4.5x -4.8,-23z 4.8,-30z 4.8,-45z 3,-12.2x";

    private const string GalleryBoxes = "-24,4.5x -45,3.5z 28,4.5x 40,-5z 51,4x -12,11z 12,11x -14.5,0.5z 14.5,0.5x -5,-20z 5,-28z 5,-43z";

    private const string Trolleys = "-30,30.2x -17,32.4x -5,30.2x 6,32.4x 14,40x 18,37z", DockPallets = "30,49x 34,38.5z 40,50.8x 41,41.5z 46.5,37x 35,44z 26.5,40x";

    private const string StoreShelves = "-4.6,20.8x -4.6,23.8x -4.6,26.8x 3.4,24x 3.4,26.8x", StockPallets = "-5,20.5x -5,25.5z 1.5,21.5x 2,26z";

    private const string AirUnits = "-42,-42x -34,-38z -31,-30x -40,-30z -24,-28x -14,-25z -29,-20x -34,-17.5z -12,-16.5x -28,-10x -18,-20x -22,-47z -40,-47.2x";

    private const string TreePlanters = "-6,-67.5 6,-67.5 -12,-60 12,-58 -20,-67 -28,-60 -38,-60 -41,-70 -27,-73.4 0,-59.5 32,-70.5 38,-64 40,-55 27,-53 -36,-54.5 43,-73.4";

    private static readonly (float X, float Z, float Floor)[] Canisters = [(49.2f, 35f, Court), (49.2f, 35.8f, Court), (28.4f, 53.3f, Court), (29.2f, 53.2f, Court), (36.4f, 53.2f, Court), (10.2f, 45f, 0f)];

    private static readonly (float X, float Z, float Floor)[] CrateStacks =
        [(-53f, -5f, 0f), (53f, 5f, 0f), (-15f, 15.6f, 0f), (15f, 15.6f, 0f), (-5f, -47f, 0f), (-22f, 31.2f, 0f), (12f, 44.6f, 0f), (26f, 35.2f, Court), (48.4f, 52.4f, Court), (-34f, -52f, 0f)];

    private void PlaceCover()
    {
        _kit.Group("Things");
        _kit.Cover(Kiosks, 0f, ShopCover.Kiosk(_kit.Palette));
        _kit.Cover(Benches);
        _kit.Cover(GalleryBoxes, Deck, ShopCover.Trolley(_kit.Palette));
        _kit.Cover(Trolleys, 0f, ShopCover.Trolley(_kit.Palette));
        _kit.Cover(StoreShelves, 0f, ShopCover.Shelf(_kit.Palette));
        _kit.Cover(StockPallets, Deck, CoverModel.Crates(_kit.Palette));
        _kit.Cover(DockPallets, Court, CoverModel.Crates(_kit.Palette));
        foreach (var (x, z, floor) in Canisters) _kit.Canister(x, z, floor);
        foreach (var (x, z, floor) in CrateStacks) _kit.CrateStack(x, z, floor);
        Fountain();
    }

    /// <summary>Dry since the dome fell. A woman of stone holds a lamp over it.</summary>
    private void Fountain()
    {
        // Its basin has eight sides.
        var piece = new Piece("Stone fountain").Solid(new Vector3(-2.1f, 0f, -0.5f), new Vector3(2.1f, 0.6f, 1.3f)).Solid(new Vector3(-1.5f, 0f, -1.1f), new Vector3(1.5f, 0.6f, 1.9f)).Solid(new Vector3(-0.9f, 0f, -1.7f), new Vector3(0.9f, 0.6f, 2.5f)).Solid(new Vector3(-0.4f, 0.6f, 0f), new Vector3(0.4f, 3f, 0.8f));
        var shape = piece.Shape;
        shape.Painted(new Color(0.88f, 0.85f, 0.78f), Color.White).Push(new Vector3(0f, 0f, 0.4f), Look.Yaw(22.5f)).Lathe([new(2.3f, 0f), new(2.3f, 0.1f), new(2.16f, 0.16f), new(2.16f, 0.5f), new(2.3f, 0.54f), new(2.3f, 0.6f), new(1.9f, 0.6f), new(1.86f, 0.26f), new(0f, 0.26f)], 8, 20f).Pop();
        shape.Painted(new Color(0.8f, 0.8f, 0.76f), Color.White).Push(new Vector3(0f, 0f, 0.4f));
        shape.Lathe([new(0.5f, 0.26f), new(0.5f, 0.6f), new(0.36f, 0.7f), new(0.36f, 1f), new(0.42f, 1.05f), new(0f, 1.05f)], 12);
        // Her skirt, body, arms and head.
        shape.Painted(Color.Hex("#6f9484"), Color.Hex("#b5d0c4")).Lathe([new(0.34f, 1.05f), new(0.27f, 1.4f), new(0.17f, 1.95f), new(0.2f, 2.2f), new(0.18f, 2.42f), new(0.07f, 2.5f), new(0.06f, 2.56f)], 14, 50f).Ellipsoid(new Vector3(0f, 2.68f, -0.01f), new Vector3(0.1f, 0.13f, 0.115f), 10);
        shape.Tube([new(0.17f, 2.4f, 0f), new(0.33f, 2.5f, -0.04f), new(0.42f, 2.8f, -0.08f)], 0.045f, 6).Tube([new(-0.17f, 2.4f, 0f), new(-0.3f, 2.12f, -0.06f), new(-0.2f, 1.9f, -0.2f)], 0.045f, 6);
        shape.Painted(Brass, Color.Hex("#f0d898")).Sphere(new Vector3(0.43f, 2.93f, -0.08f), 0.12f, 8).Pop();
        piece.StandAsSeen(_kit.Root, _kit.Palette.Painted);
        foreach (var yaw in (ReadOnlySpan<float>)[0f, 90f, 180f, 270f])
        {
            var away = Look.Yaw(yaw).Forward();
            _kit.CoverSpot(new Vector3(0f, 0f, 0.4f) + away * 2.95f, -away, low: true);
        }
    }

    private void PlaceStations()
    {
        _kit.Group("Supplies");
        _kit.Station(ArmoryKind.Weapons, new Vector3(-8.18f, 0f, 21.62f), 90f);
        _kit.Station(ArmoryKind.Equipment, new Vector3(5.22f, 0f, 28.18f), 180f);
        _kit.Station(ArmoryKind.Support, new Vector3(-8.18f, 0f, 16.52f), 180f);
    }

    private void PlaceGates()
    {
        _kit.Group("Entrances");
        _kit.Wall("Stone arcade end W", (-58.3f, -58f), (-6.5f, 6.5f), Roofs, _kit.Palette.Plaster, (-1.6f, 1.6f, 0f, 3f));
        _kit.Wall("Stone arcade end E", (56f, 56.3f), (-6.5f, 6.5f), Roofs, _kit.Palette.Plaster, (-1.6f, 1.6f, 0f, 3f));
        _kit.Wall("Stone gallery wall", (-54.5f, -43.5f), (6.5f, 6.8f), (Deck, 9f), _kit.Palette.Plaster, (-50.6f, -47.4f, Deck, Deck + 3f));
        // Where the corridor ends there is no room for a board above the gate.
        _kit.Sign("CAR PARK", new Vector3(-24f, 3.415f, 33.48f), 0f, 0.3f, Color.Hex("#33564a"));
        _kit.WallLamp(new Vector3(-22.4f, 3.41f, 33.44f), 180f, 7f, 10f);
        //        zone         landmark         where                               out    from wave  looks like
        _kit.Gate("North",     "Car Park",      new Vector3(-24f, 0f, 33.5f),       0f,    1, GateFace.Garage with { SignAt = 0f });
        _kit.Gate("East",      "East Arcade",   new Vector3(56f, 0f, 0f),           90f,   1, GateFace.Shop);
        _kit.Gate("West",      "West Arcade",   new Vector3(-58f, 0f, 0f),          270f,  1, GateFace.Hangar);
        _kit.Gate("NorthWest", "Upper Gallery", new Vector3(-49f, Deck, 6.5f),      0f,    1, GateFace.Stairwell);
        _kit.Gate("NorthEast", "Dock Road",     new Vector3(50f, Court, 44f),       90f,   2, GateFace.Shed);
        _kit.Gate("SouthWest", "Tram Stop",     new Vector3(-46.5f, 0f, -62f),      270f,  3, GateFace.Yard);
        _kit.Gate("SouthEast", "Market",        new Vector3(46.5f, 0f, -68f),       90f,   4, GateFace.Tunnel with { SignAt = 4.09f });
    }
}
