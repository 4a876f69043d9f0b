namespace Quellor.Content;

/// <summary>Containers, and what stands about between them: where its middle is, and the axis along which it lies.</summary>
public sealed partial class Zirodidez
{
    private const string YardContainers =
        """
        -21.5,-16x -10.8,-14z 17.3,-9.5z -13.4,39.2z 2,45.5x 24,40x -34,34.5x -40,25.5z 27,2z2 27,9z2 34,-2x 34,8z2 41,12x2 30,18x 43,22z2 24,22z 33,28x 41,-8z2
        28,-11x2 36,-15x 25,-20z 35,-24x2 -18,-28x 22,-29x
        """;

    private const string QuayContainers = "-30,-37.5x2 14,-37x 22,-42x";

    private const string YardCover =
        """
        -12.5,1.5z -10.5,-6z 0,6.5x -8,9x 8.5,-8.5x 3,-13x -4,-17x 8.8,-14z 15,1z -23.5,3z -17,-11x 15,-20x -23,-19.5z 5.5,10x -17,13x -31,38x -17,46x -5,41.5x
        8,41.5x 16,46x 28,45x 33,38z 44,42z -38,42.5z -45,36z -33,27z -29,20x -36,13z -43,9x -31,1z -40,-1x -35,-9z -44,-12x -31,-16x -39,-29z -44,-32z
        22.5,15z 37,3x 44,5z 31,13z 46,17x 36,20x 29,25z 38,32z 24,31x 23,-7z 33,-7x 45,-14x 31,-18z 41,-20z 28,-27x 40,-28x -23,-32x -13,-26x -1,-27x 5,-31x
        13,-31x 19,-25z 28,-32z 37,-33x 31,-41z
        """;

    private const string QuayCover = "-33,-43x -15,-42.5z -15,-36.5x -6,-43x 4,-37z 9,-43x 17,-40z 26,-37x";

    private static readonly (float X, float Z)[] LampPoles =
    [
        (-26.15f, 14.15f), (-26.15f, -22.15f), (20.15f, -22.15f), (20.15f, 6.2f), (-7.4f, 37.5f),
        (14, 37.5f), (-41, 32.8f), (31.5f, 33.5f), (-4, -34.5f), (33.5f, -32f),
    ];

    private static readonly (float X, float Z)[] Drums = [(-2.5f, 37.2f), (-1.8f, 37.5f), (21.5f, 37.6f), (-14.5f, 43.8f), (7.4f, -24.2f), (8f, -23.7f), (-25.2f, -25.3f), (33.5f, -21f)];

    private static readonly (float X, float Z)[] Canisters = [(5.2f, 37f), (16.9f, -23.3f), (-9.3f, -12.2f), (31.5f, 9.6f)];

    private void PlaceCover()
    {
        _kit.Group("Stock");
        _kit.Containers(YardContainers);
        _kit.Containers(QuayContainers, Quay);
        foreach (var (x, z) in Drums) _kit.Drum(x, z);
        foreach (var (x, z) in Canisters) _kit.Canister(x, z);
        _kit.Cover(YardCover);
        _kit.Cover(QuayCover, Quay);
    }
}
