namespace Quellor.Content;

/// <summary>Containers, and what stands about between them: where its middle is, and the axis along which it lies.</summary>
public sealed partial class Rimeyard
{
    private const string Containers = "30,-21z 51.5,-5z 33,-36x 2,-15.5x -20,23.5x 30,26x 50,38x -8,22x";

    private const string YardCover =
        """
        37,9x 43,2.5z 39.5,-1.8x 31,7z 30,1.5x 47,2z
        22,-0.4z 19.5,12.5x 21,5.5x 15.5,0x 10,-2.4x -3,-1x -8,-2.4x -14,0x -22,-2.4x -29,-0.5x -35,-2.4x -45,-1x -49,5z -40,17x -33,9z -29,14x -47,17z -33,20z -44,22x
        -27,24x -13,24x -3,16x 1,25z 10,28x 22,26z 27,30x 34,24z 40,23.5x 41,31z 46,35x 52,25z 52,17z 44,36x 52,8z 27,-7z 30,-11x 43,-7.5x 45,-17x 32,-16x
        34,-26x 41,-21z 40,-29x 52,-22z 47,-33x 27,-31z 39,-37z 27,-18x 20,-13x 14,-18z 5,-12x 6,-19.5z -4,-12x -6,-20x -14,-13z -17,-20x -3,-27z 4,-33x -7,-36z
        -22,-33x -26,-38x -22,-21x -34,-12z -37,-18x
        """;

    private const string RoadCover = "-50,37z -40,35x -33,40z -22,36x -12,40x -6,34.5x 4,39z 11,35x 19,41x -45,41x";

    private const string StreamCover = "-48,-18x -47,-27z -50,-34x";

    private static readonly (float X, float Z)[] LampPoles =
        [(25.2f, -5.5f), (25.2f, 14.5f), (21f, -9f), (-13.8f, 11f), (16.8f, 11f), (-15.3f, -31.7f), (27f, -33f), (51.5f, 21.5f), (-34.8f, 12f), (7f, -21f)];

    private static readonly (float X, float Z)[] Drums = [(-19f, -32.2f), (-11.2f, -34f), (-20.2f, -15f), (24f, -21.8f), (8f, -27f), (8.2f, -24.6f), (21.2f, 18f), (-36f, 13f)];

    private static readonly (float X, float Z)[] Canisters = [(3.2f, 17.4f), (-20.4f, -10.4f), (26f, -26f), (51f, 14.6f)];

    private void PlaceCover()
    {
        _kit.Group("Stock");
        _kit.Containers(Containers);
        foreach (var (x, z) in Drums) _kit.Drum(x, z);
        foreach (var (x, z) in Canisters) _kit.Canister(x, z);
        _kit.Cover(YardCover);
        _kit.Cover(RoadCover, Road);
        _kit.Cover(StreamCover, -2.6f);
        _kit.Glaze(ShedX, ShedZ, ShedOpenings);
    }
}
