namespace Quellor.Content;

/// <summary>Containers, and what stands about between them: where its middle is, and the axis along which it lies.</summary>
public sealed partial class Zirodidez
{
    private static readonly (float X, float Z, char Along, int High)[] YardContainers =
    [
        (-21.5f, -16, 'x', 1), (-10.8f, -14, 'z', 1), (17.3f, -9.5f, 'z', 1), (-12, 39, 'z', 1), (2, 45.5f, 'x', 1),
        (24, 40, 'x', 1), (-34, 34.5f, 'x', 1), (-40, 25.5f, 'z', 1), (27, 2, 'z', 2), (27, 9, 'z', 2),
        (34, -2, 'x', 1), (34, 8, 'z', 2), (41, 12, 'x', 2), (30, 18, 'x', 1), (43, 22, 'z', 2),
        (24, 22, 'z', 1), (33, 28, 'x', 1), (41, -8, 'z', 2), (28, -11, 'x', 2), (36, -15, 'x', 1),
        (25, -20, 'z', 1), (35, -24, 'x', 2), (-18, -28, 'x', 1), (22, -29, 'x', 1),
    ];

    private static readonly (float X, float Z, char Along, int High)[] QuayContainers = [(-30, -37.5f, 'x', 2), (14, -37, 'x', 1), (22, -42, 'x', 1)];

    private static readonly (float X, float Z, char Along)[] YardCover =
    [
        (-12.5f, 1.5f, 'z'), (-10.5f, -6, 'z'), (0, 6.5f, 'x'), (-8, 9, 'x'), (8.5f, -8.5f, 'x'), (3, -13, 'x'), (-4, -17, 'x'),
        (8.8f, -14, 'z'), (15, 1, 'z'), (-23.5f, 3, 'z'), (-17, -11, 'x'), (15, -20, 'x'), (-23, -19.5f, 'z'), (5.5f, 10, 'x'),
        (-17, 13, 'x'), (-31, 38, 'x'), (-17, 46, 'x'), (-5, 41.5f, 'x'), (8, 41.5f, 'x'), (16, 46, 'x'), (28, 45, 'x'),
        (33, 38, 'z'), (44, 42, 'z'), (-38, 42.5f, 'z'), (-45, 36, 'z'), (-33, 27, 'z'), (-29, 20, 'x'), (-36, 13, 'z'),
        (-43, 9, 'x'), (-31, 1, 'z'), (-40, -1, 'x'), (-35, -9, 'z'), (-44, -12, 'x'), (-31, -16, 'x'), (-39, -29, 'z'),
        (-44, -32, 'z'), (22.5f, 15, 'z'), (37, 3, 'x'), (44, 5, 'z'), (31, 13, 'z'), (46, 17, 'x'), (36, 20, 'x'),
        (29, 25, 'z'), (38, 32, 'z'), (24, 31, 'x'), (23, -7, 'z'), (33, -7, 'x'), (45, -14, 'x'), (31, -18, 'z'),
        (41, -20, 'z'), (28, -27, 'x'), (40, -28, 'x'), (-23, -32, 'x'), (-13, -26, 'x'), (-1, -27, 'x'), (5, -31, 'x'),
        (13, -31, 'x'), (19, -25, 'z'), (28, -32, 'z'), (37, -33, 'x'), (31, -41, 'z'),
    ];

    private static readonly (float X, float Z, char Along)[] QuayCover =
    [
        (-33, -43, 'x'), (-15, -42.5f, 'z'), (-15, -36.5f, 'x'), (-6, -43, 'x'), (4, -37, 'z'), (9, -43, 'x'), (17, -40, 'z'), (26, -37, 'x'),
    ];

    private static readonly (float X, float Z)[] LampPoles =
    [
        (-26.15f, 14.15f), (-26.15f, -22.15f), (20.15f, -22.15f), (20.15f, 6.2f), (-9.5f, 37.5f),
        (14, 37.5f), (-41, 32.8f), (31.5f, 33.5f), (-4, -34.5f), (33.5f, -32f),
    ];

    private static readonly (float X, float Z)[] Drums = [(-2.5f, 37.2f), (-1.8f, 37.5f), (21.5f, 37.6f), (-14.5f, 43.8f), (7.4f, -24.2f), (8f, -23.7f), (-25.2f, -25.3f), (33.5f, -21f)];

    private static readonly (float X, float Z)[] Canisters = [(5.2f, 37f), (16.9f, -23.3f), (-9.6f, -12.2f), (31.5f, 9.6f)];

    private void PlaceCover()
    {
        _kit.Group("Stock");
        foreach (var (x, z, along, high) in YardContainers) _kit.Container(x, z, along, high);
        foreach (var (x, z, along, high) in QuayContainers) _kit.Container(x, z, along, high, Quay);
        foreach (var (x, z) in Drums) _kit.Drum(x, z);
        foreach (var (x, z) in Canisters) _kit.Canister(x, z);
        foreach (var (x, z, along) in YardCover) _kit.CoverBlock(x, z, along);
        foreach (var (x, z, along) in QuayCover) _kit.CoverBlock(x, z, along, Quay);
    }
}
