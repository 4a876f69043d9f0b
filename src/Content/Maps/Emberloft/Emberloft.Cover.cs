namespace Quellor.Content;

/// <summary>What stands about: where its middle is, and the axis along which it lies.</summary>
public sealed partial class Emberloft
{
    private const string Tables = "-7.6,24.4x -2.4,24.6z -9,27.9x", Troughs = "-13,20.5x -6,19.8x 4,20.4x 7.5,23.5x 9.6,27.6x 4.4,33z -1,35.5x -7.5,33.5z -13,30x -13.2,36x 9,36.5x -4.5,37.8x 11,20.2x";

    private const string ChimneysB = "-22,3x -20,13z -26,9x -24,-8z -13,-4.5x -5,13.5z -13,14.5x 6,13z -1,-6x 8,-8z -18,-10.2x -27,0z -4,4x -20,-3z 11,8.5x 3,-10z";

    private const string Beds = "-30,27x -30,31x -35,23x -35,33z -40,27x -24,35x -39,37x -30,37.5x -21,22x -42.5,25.5x", ChimneysD = "-20,-33x -20,-26z -14,-20x -8,-25z -3,-18x 4,-22z 11,-28x 11,-34z 11.5,-38x -14,-28z -20,-17x 12.6,-19z -1,-23x";

    private const string PlantE = "24,18x 29,23z 26,32.5x 22,36z 30,28.5x 36,24z 41,27x 42,33.5z 37,17x 31,16z 25,24x 42,20.5z 29,36.5x 37,38.2x", PlantF = "21,-6x 26,-3z 24,4x 31,1z 36,5x 40,-2z 35,-5.5x 29,-7.5z 42,4x 19.6,2z 43,-8x";

    private const string PadCrates = "20,-16.5x 26,-15.5z 33,-16x 38.5,-18z 39.5,-26x 39,-34z 19,-30x 19.5,-38z 27,-39.8x 35,-39.5z";

    private static readonly (float X, float Z, float Floor)[] Canisters = [(22.8f, 18.2f, A), (40.6f, 28.4f, A), (28.4f, 34.8f, A), (25.2f, 4.9f, 0f), (36.9f, -4.5f, 0f), (44.6f, -9.6f, 0f)];

    private static readonly (float X, float Z)[] PadDrums = [(40.6f, -20.4f), (40.4f, -21.3f), (18f, -34.2f), (18.2f, -35.1f), (31f, -40.6f), (31.9f, -40.4f)];

    private static readonly (float X, float Z, float Floor)[] CrateStacks = [(7f, 31f, A), (-11.8f, 33f, A), (-16f, -11.4f, 0f), (10.6f, 5f, 0f), (-33.5f, 36f, C), (-22f, -22f, D), (14.4f, -16f, D), (43.6f, 15f, A)];

    private static readonly (float X, float Z, float Floor, float High)[] LampPoles =
    [
        (-14.5f, 27.5f, A, 4f), (3f, 39f, A, 4f), (11.5f, 31.5f, A, 4f), (-28f, 14f, 0f, 4f), (10.5f, -10.8f, 0f, 4f), (-15f, -11f, 0f, 4f), (17.4f, -17.4f, Pad, 3f), (41f, -13.8f, Pad, 3f), (41f, -41f, Pad, 3f), (17.6f, -41f, Pad, 3f),
    ];

    private void PlaceCover()
    {
        _kit.Group("Things");
        _kit.Cover(Tables, A, RoofCover.Table(_kit.Palette));
        _kit.Cover(Troughs, A, RoofCover.Trough(_kit.Palette));
        _kit.Cover(ChimneysB);
        _kit.Cover(Beds, C, RoofCover.GardenBed(_kit.Palette));
        _kit.Cover(ChimneysD, D);
        _kit.Cover(PlantE, A, RoofCover.Plant(_kit.Palette));
        _kit.Cover(PlantF, 0f, RoofCover.Plant(_kit.Palette));
        _kit.Cover(PadCrates, Pad, RoofCover.Supplies(_kit.Palette));
        foreach (var (x, z, floor) in Canisters) _kit.Canister(x, z, floor);
        foreach (var (x, z) in PadDrums) _kit.Drum(x, z, Pad);
        foreach (var (x, z, floor) in CrateStacks) _kit.CrateStack(x, z, floor);
    }

    private void PlaceStations()
    {
        _kit.Group("Supplies");
        _kit.Station(ArmoryKind.Weapons, new Vector3(-5.22f, A, 22.22f), 0f);
        _kit.Station(ArmoryKind.Equipment, new Vector3(-9.78f, A, 26.02f), 90f);
        _kit.Station(ArmoryKind.Support, new Vector3(5.52f, A, 39.52f), 180f);
    }

    private void PlaceGates()
    {
        _kit.Group("Entrances");
        var below = new MeshBuilder().Painted(new Color(0.8f, 0.78f, 0.76f));
        //   zone         landmark         where                               out    from wave  looks like
        Gate("North",     "Theater Stair", new Vector3(32f, A, 40.012f),           0f,    1, GateFace.Stairwell);
        Gate("West",      "Laundry",       new Vector3(-30.012f, 0f, -7f),         270f,  1, GateFace.Shop);
        Gate("NorthEast", "Print Works",   new Vector3(46.012f, A, 20f),           90f,   1, GateFace.Garage);
        Gate("NorthWest", "Loft Stair",    new Vector3(-46.012f, C, 32.7f),        270f,  1, GateFace.Shed);
        Gate("East",      "Hotel Stair",   new Vector3(46.012f, 0f, -3f),          90f,   2, GateFace.Hangar);
        Gate("South",     "Washhouse",     new Vector3(6f, D, -40.012f),           180f,  3, GateFace.Yard);
        Gate("SouthWest", "Flue Stair",    new Vector3(-20f, D, -40.012f),         180f,  3, GateFace.Tunnel);
        _kit.Backdrop("Houses outside", below.Build("Houses outside"), _kit.Palette.Brick);

        // The room behind each stands on a house, as all roofs do. It begins below the floor of the room.
        void Gate(string zone, string landmark, Vector3 at, float @out, int fromWave, GateFace face)
        {
            _kit.Gate(zone, landmark, at, @out, fromWave, face);
            var tall = at.Y - Street + 1f;
            below.Push(at, Look.Yaw(@out)).Box(new Vector3(0f, -0.25f - tall * 0.5f, 3.91f), new Vector3(11.02f, tall - 0.5f, 7.82f), Vector3.UnitY, -Vector3.UnitY).Pop();
        }
    }
}
