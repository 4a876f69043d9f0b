/*
 * Sets out the map's loose cover from fixed lists: PlaceCover hands the two strings to _kit whole,
 * and walks the drum and canister positions one by one.
 */
namespace Quellor.Content;

/// <summary>Containers, and what stands about to take cover behind: where its middle is, and the axis along which it lies.</summary>
public sealed partial class Redline
{
    /// <summary>
    /// An entry is x,z followed by the letter of the axis, with spaces between entries: 4,-7x would
    /// lie along x around (4, -7). The compiler checks none of this, so a slip shows only when the
    /// string is read.
    /// </summary>
    private const string Containers = "-32,4x -40,9z -29,12x2 21,14z 19,-3z -10,-10z -8,-30x 30,-27x -23,3z 14,28z -45,46z -41,37x 12,49x -2,47z 22,47z -8,27z -33,33z";

    /// <summary>
    /// Line breaks part entries here as well as spaces.
    /// </summary>
    private const string Blocks =
        """
        -30.5,41z -41,49.5x -29,49.5x -31,26x -27,18.5x -16,25x -16,14.5z -7,22.8z -4,17x 1,23.5x 2,31z -4,33x -9,39.6z -8,48x -20,50x 6,49z 17,42z 20,34z 18.5,26x
        10.5,17.5x 15,10z 20,6x 27,15x 28,2z 39,13x 48,17z 48,30z 41,2z 49,-2x 26,-7z 31,-15x 38,-17x 27,-21z 37,-27z 45,-30z 25,-34x 12,-33z 3,-29x -3,-34z -14,-33x
        -22,-36z -33,-33x -43,-34z -47,-28x -44,-9x -49,-14z -47,1x -39,-1z -44,10.5x -50,22z -50,36z -46,31x -35,29x -30,7z -22,9x -14,2.3x -12,-4x -9,-19x -4,-9z 2,-6x
        14,-1.5x -3,-24.5z
        """;

    //                                            hangar mouths                          fire station             fuel
    private static readonly (float X, float Z)[] Drums = [(-16.2f, -11f), (-15.6f, -10.5f), (23.2f, 38.2f), (27.5f, 19.2f), (-4.8f, 9.6f), (8.9f, 4.2f), (30f, 49.5f), (31f, 50.2f), (-42.8f, -20f), (43f, 18.8f)];

    /// <summary>
    /// Only x and z are given; no height is passed on.
    /// </summary>
    private static readonly (float X, float Z)[] Canisters = [(8.7f, 9.8f), (-16.4f, -25.4f), (46.8f, 35f), (-36.2f, 21.4f)];

    private void PlaceCover()
    {
        _kit.Group("Stock");
        _kit.Containers(Containers);
        foreach (var (x, z) in Drums) _kit.Drum(x, z);
        foreach (var (x, z) in Canisters) _kit.Canister(x, z);
        _kit.Cover(Blocks);
    }
}
