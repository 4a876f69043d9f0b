namespace Quellor.Content;

/// <summary>The plan of the town. x is east, z north.</summary>
public sealed partial class Dustline
{
    private const float West = -52f, East = 52f, South = -42f, North = 54f;

    /// <summary>Where the town ends above the riverbed, and how deep that lies.</summary>
    private const float Bank = -44f, Bed = -3f;

    private const float Road = 0.03f;

    private void BuildLand()
    {
        _kit.Group("Land");
        _kit.Land("Sand", (Bank, East), (South, North), 0f, _kit.Palette.Ground, 1.6f, Sand);
        _kit.Land("Asphalt highway", (35.5f, 51f), (South, North), Road, Surfaces.Asphalt("#e8dcc6").With(Surfaces.Earth("#bd9462"), 0.42f, tracks: 0.4f, yaw: 0f), 1.5f, BlownOver);
        _kit.Land("Asphalt forecourt", (12.4f, 35.5f), (South, -16.5f), Road, Surfaces.Asphalt("#e8dcc6").With(Surfaces.Earth("#bd9462"), 0.42f, tracks: 0.4f, yaw: 0f), 1.5f, BlownOver);
        _kit.Land("Stone street", (Bank + 0.4f, 12f), (1.2f, 8.8f), Road, Surfaces.Slabs("#e2cda4"), 1.6f, Worn);
        // The town has walls of clay, the border one of concrete and wire, the river its own bank. Holes are where gates are.
        var (clay, guarded) = (new WallLook(Ochre) { Coping = true }, new WallLook(_kit.Palette.Concrete) { Posts = true, WireAbove = 3f });
        _kit.Wall("Wall edge N", (Bank, 12.2f), (North, North + 0.3f), 4f, clay, (-1.6f, 1.6f, 0f, 3f));
        _kit.Wall("Wall edge S", (Bank, 12.2f), (South - 0.3f, South), 4f, clay, (-30.6f, -27.4f, 0f, 3f));
        _kit.Wall("Wall border edge N", (12.2f, East), (North, North + 0.3f), 4f, guarded, (39.4f, 42.6f, 0f, 3f));
        _kit.Wall("Wall border edge S", (12.2f, East), (South - 0.3f, South), 4f, guarded, (42.4f, 45.6f, 0f, 3f));
        _kit.Wall("Wall border edge E", (East, East + 0.3f), (South, North), 4f, guarded, (17.4f, 20.6f, 0f, 3f));
        _kit.Wall("Wall weir N", (West, Bank), (North, North + 0.3f), (Bed, 4f), clay);
        _kit.Wall("Wall weir S", (West, Bank), (South - 0.3f, South), (Bed, 4f), clay);
        var rock = MapKit.Rock("#ecd0a8");
        _kit.Cliff("Rock bank", (West - 0.3f, West), (South, North), (Bed, 2.6f), 'E', rock, (14.4f, 17.6f, Bed, 0f));
        _kit.Scree(rock, (new(West, South), new(West, 14f), Bed, new(1f, 0f)), (new(West, 18f), new(West, North), Bed, new(1f, 0f)));
    }

    private void PlaceGates()
    {
        _kit.Group("Entrances");
        //        zone         landmark       where                              out    from wave  looks like
        _kit.Gate("East",      "Border",      new Vector3(East, 0f, 19f),        90f,   1, BorderGate);
        _kit.Gate("NorthEast", "Highway",     new Vector3(41f, 0f, North),       0f,    1, GateFace.Tunnel with { SignAt = 4.25f });
        _kit.Gate("SouthEast", "Truck Stop",  new Vector3(44f, 0f, South),       180f,  1, TruckGate);
        _kit.Gate("North",     "Old Town",    new Vector3(0f, 0f, North),        0f,    2, OldGate);
        _kit.Gate("SouthWest", "Car Park",    new Vector3(-29f, 0f, South),      180f,  3, ParkingGate);
        _kit.Gate("West",      "Riverbed",    new Vector3(West, Bed, 16f),       270f,  4, RiverGate);
    }

    private void PlaceStations()
    {
        _kit.Group("Supplies");
        _kit.Station(ArmoryKind.Weapons, new Vector3(24.22f, 0f, 2.62f), 0f);
        _kit.Station(ArmoryKind.Equipment, new Vector3(35.02f, 0f, -10.98f), 90f);
        _kit.Station(ArmoryKind.Support, new Vector3(15.02f, 0f, -5.48f), 90f);
    }

    /// <summary>Ripples and trodden paths.</summary>
    private static Color Sand(float x, float z)
    {
        var dune = Noise.Layered(x * 0.06f + 30f, z * 0.06f + 12f, 4);
        var trodden = Noise.Layered(x * 0.19f + 5f, z * 0.19f + 60f, 3);
        return Color.Lerp(new Color(0.8f, 0.7f, 0.58f), new Color(1f, 0.96f, 0.88f), Maths.SmoothStep(0f, 1f, (dune - 0.32f) * 2.8f)).Times(0.82f + 0.24f * trodden);
    }

    /// <summary>Asphalt under tongues of sand, which reach in from the sides.</summary>
    private static Color BlownOver(float x, float z)
    {
        var tongue = Noise.Layered(x * 0.08f + 9f, z * 0.22f + 4f, 4) + Noise.At(x * 0.7f, z * 0.3f) * 0.1f;
        var asphalt = new Color(0.46f, 0.45f, 0.44f).Times(0.85f + 0.3f * Noise.At(x * 0.4f, z * 0.4f + 9f));
        return Color.Lerp(asphalt, new Color(1f, 0.86f, 0.64f), Maths.SmoothStep(0f, 1f, (tongue - 0.52f) * 5f) * 0.85f);
    }

    private static Color Worn(float x, float z) => Color.Lerp(new Color(0.74f, 0.68f, 0.6f), Color.White, Noise.Layered(x * 0.15f, z * 0.25f + 33f, 3)).Times(0.92f);
}
