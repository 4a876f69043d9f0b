namespace Quellor.Content;

/// <summary>What stands about: where its middle is, and the axis along which it lies.</summary>
public sealed partial class Kilnscar
{
    private const string Crates = "-3.6,0.8x -7.2,-2.2x -4.8,-5.2x 4.4,-8.6x 1.2,-11.6x -6.4,-10.4x";

    private const string YardBlocks =
        """
        -30,-3x -25,-12z -32,4x -24,20z -31,21x -12,20z -7,16.5x -8,10z 8.6,5x 8.5,17z 14,21x 22,18z 30,14x 32,21z 32,6x 27,-3z 14,-3x 16,-14.5z 12,-9x 23,-16z 12,-21x 4.5,-20z -7,-21x -13,-14.5z -20,-24x -27,-27z -14,-27x
        -16,-40z -6,-39x 1,-27z 7,-31x 15,-30z 28,-28x 33,-33z 42,-20x 50,-14z 44,-10x 52,-5z 54,-32x 40,1z -33,-13x -12.3,0.5z -22,-31x 0,-38z
        """;

    private const string FirstBlocks = "-47,-40x -50,-30z -45,-18x -49,-8z -44,-2x -50,14z -45,12x -48,31z -42,36x -26,35.5z -7,32x 2,36z 9,32x 15,36z 27,34x 33,37z 39,34x 50,30z 52,37x";

    private const string SecondBlocks = "-15,45x -8,43.5z 1,46x 7,43.8z 16,45.5x 23,44.8z 36,45.6x 41,43.5z 50,45x", RimBlocks = "-24,56x -20,63z -14,57x -8,64z -4,55x -1,66z 17,65x 20,56z 26,61x 32,55z 38,64x 45,57z";

    private static readonly (float X, float Z, float Floor)[] Drums =
        [(41f, -37f, 0f), (41.8f, -37.2f, 0f), (51f, -29.2f, 0f), (38.8f, -30f, 0f), (-25.4f, -36.8f, 0f), (-21.2f, -39.8f, 0f), (-19.4f, -36.4f, 0f), (15f, -36f, 0f), (23.2f, -21.6f, 0f), (12f, -42f, First), (30f, -43f, First), (-46f, -24f, First)];

    private static readonly (float X, float Z, float Floor)[] CrateStacks = [(-7.78f, 1.6f, Tip), (5.6f, -12.6f, Tip), (3.4f, -14.9f, 0f), (-7.78f, -8f, 0f), (1f, -4f, 0f), (-2.6f, -12.4f, 0f)], Canisters = [(51.4f, -37.2f, 0f), (6.1f, -15f, 0f), (-37f, 38.4f, First), (36.6f, -26.8f, 0f)];

    private void PlaceCover()
    {
        _kit.Group("Things");
        _kit.Cover(Crates, Tip, QuarryThings.Sacks());
        _kit.Cover(YardBlocks);
        _kit.Cover(FirstBlocks, First);
        _kit.Cover(SecondBlocks, Second);
        _kit.Cover(RimBlocks, Rim);
        foreach (var (x, z, floor) in Drums) _kit.Drum(x, z, floor);
        foreach (var (x, z, floor) in CrateStacks) _kit.CrateStack(x, z, floor);
        foreach (var (x, z, floor) in Canisters) _kit.Canister(x, z, floor);
    }

    private void PlaceStations()
    {
        _kit.Group("Supplies");
        _kit.Station(ArmoryKind.Weapons, new Vector3(6.28f, Tip, -14.28f), 270f);
        _kit.Station(ArmoryKind.Equipment, new Vector3(-8.28f, Tip, -4.78f), 90f);
        _kit.Station(ArmoryKind.Support, new Vector3(-5.02f, 0f, -16.42f), 180f);
    }

    private void PlaceGates()
    {
        _kit.Group("Entrances");
        //        zone         landmark        where                                out    from wave  looks like
        _kit.Gate("South",     "Kiln Road",    new Vector3(-6f, 0f, -46.012f),      180f,  1, GateFace.Hangar);
        _kit.Gate("SouthWest", "West Arm",     new Vector3(-54.012f, First, -6f),   270f,  1, GateFace.Shed);
        _kit.Gate("West",      "Old Adit",     new Vector3(-38.512f, 0f, 14f),        270f,  1, GateFace.Tunnel);
        _kit.Gate("NorthWest", "Blast Adit",   new Vector3(-31f, First, 39.512f),   0f,    1, GateFace.Culvert);
        _kit.Gate("SouthEast", "Truck Shop",   new Vector3(58.012f, 0f, -24f),      90f,   2, GateFace.Garage);
        _kit.Gate("East",      "Haul Road",    new Vector3(56.012f, First, 33f),    90f,   2, GateFace.Yard);
        _kit.Gate("North",     "Rim Track",    new Vector3(-30.012f, Rim, 59f),     270f,  5, GateFace.Stairwell);
    }
}
