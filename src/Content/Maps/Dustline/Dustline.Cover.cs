namespace Quellor.Content;

/// <summary>Containers, and what stands about between them: where its middle is, and the axis along which it lies.</summary>
public sealed partial class Dustline
{
    private const string BorderContainers = "15.5,-27z 38,-33z 48,-30x 37,30x 47,40z 28,39z";

    private const string BorderCover =
        """
        15,-8z 16,3x 14.5,-20x 25,-20x 20,-29z 36.5,-17x 30.5,-19x 24,-30.5x 21,-38z 35,-40x 44,-37z 43,-25x 51,-24z 35,-29x 49,-10x 43,-10z 42,-0.5x 34.5,4.5z
        47,3z 37,18x 49.5,15.5x 17,8x 29.5,3x 29,17z 31,11z 22,20x 14.5,32z 22,36x 34,36z 14,42z 23,47x 33,49x 42,48x
        """;

    private const string TownCover =
        """
        9,46x 3,49z -5,44x -3,38z -14,40z -12,47x -21,44x -24,50z -38,49x -41,45z 1,31x 7,26z 10.5,33z -4,22.5x -17,19z -24.5,16z -25,28z -24.5,36z -17,5x -10,5.5x
        -1,7x 6,3.5x -26,5z -33,6x -40,4x -37,9x -30.5,1z -31,-5z -14.8,-5z -14.5,-17x -9,-18x 2,-14x 8,-15z 1,-20x -3.5,-21z -15,-23x -22,-23z -31,-22x -38,-20x
        -41,-28z -33,-31z -26,-31x -24,-38z -13,-38x -11,-31.5x -36,-38x -41,-37z 11,-33z 10.5,-21z
        """;

    private const string RiverCover = "-50,-32z -46.5,-22x -50.5,-14z -46,-4x -50,3z -50.5,14z -46.5,20z -49.5,30x -50.5,38z -46.5,48.5x";

    private static readonly (float X, float Z)[] Drums = [(49.6f, -34.2f), (50.4f, -34.8f), (50.2f, -33.6f), (39.2f, -28.2f), (38.2f, 8.2f), (48.4f, 8.4f), (33.6f, 15.4f), (49.8f, 22.8f), (27.4f, 13f), (14f, -35.6f)];

    private static readonly (float X, float Z)[] Canisters = [(-10.6f, 18.8f), (-1.6f, 11.2f), (7.6f, 11.4f), (8.2f, 21f)];

    private static readonly (float X, float Z)[] CrateStacks = [(-14.8f, -11f), (-30.8f, -12f), (-25f, 21.6f), (10.4f, 8.6f), (-24.8f, 40.4f), (10.2f, -12.4f)];

    private void PlaceCover()
    {
        _kit.Group("Stock");
        _kit.Containers(BorderContainers);
        _kit.Cover(BorderCover);
        _kit.Cover(TownCover);
        _kit.Cover(RiverCover, Bed, CoverModel.Blocks(_kit.Palette));
        foreach (var (x, z) in Drums) _kit.Drum(x, z);
        foreach (var (x, z) in Canisters) _kit.Canister(x, z);
        foreach (var (x, z) in CrateStacks) _kit.CrateStack(x, z);
    }
}
