/*
 * Keeps one table of candidate places per map and hands out the right one by scene name.
 * CareDropSpot.Prepare asks for it when a new scene is active and tests each point with its Land
 * method, so a point that fails on ground, zone, level or sky drops out without a word. Land also
 * sets the height anew from what lies on top there, so X and Z decide and the Y written here does
 * not. Find tries the points that are left before it turns to the places of its own grid.
 */
namespace Quellor;

/// <summary>Open ground on which care packages land well, chosen by hand.</summary>
public static class CareDropPoints
{
    /// <summary>
    /// The order within a table carries no preference, since CareDropSpot sorts the points by their
    /// level distance from the wanted place and draws among up to three that pass its checks.
    /// </summary>
    private static readonly Vector3[] Zirodidez =
    [
        new(-19, 0, -1.9f), new(-15.8f, 0, -14.3f), new(13, 0, -12.5f), new(12, 0, 15.5f), new(-33, 0, 7.5f), new(-20.5f, 0, 42),
        new(20, 0, 43.1f), new(41, 0, 28), new(29.4f, 0, -21.6f), new(-40, 0, -5.5f), new(-25, 1.2f, -40.9f), new(2, 1.2f, -40.5f),
        new(-30.5f, 0, -21),
    ];

    /// <summary>
    /// Points closer than 6 m to the caller are passed over. For one who stands at (-30, 22), the
    /// point there is out, while (-22, 24), about 8.2 m off, can still be taken.
    /// </summary>
    private static readonly Vector3[] Redline =
    [
        new(-35, 0, 49), new(-22, 0, 24), new(-8, 0, 14.5f), new(-30, 0, 22), new(5, 0, 17.5f), new(-38, 0, 42),
        new(-13, 0, 49), new(-47, 0, 13.5f), new(30, 0, 14), new(40, 0, -23), new(8, 0, -32), new(14, 0, 3),
    ];

    private static readonly Vector3[] Dustline =
    [
        new(36.5f, 0, -7.5f), new(20.5f, 0, -23.5f), new(33, 0, -34.5f), new(30, 0, 7.5f), new(16.2f, 0, 11.5f), new(19.5f, 0, 43.5f),
        new(-20, 0, 6.5f), new(-30, 0, -26.5f), new(-47.5f, -3, -15), new(-47.2f, -3, 24), new(-5, 0, -18.5f),
    ];

    private static readonly Vector3[] Rimeyard =
    [
        new(40.5f, 0, -11.5f), new(46.5f, 0, -8), new(31, 0, -28.5f), new(20, 0, -17.5f), new(22, 0, 2), new(46, 0, 30.5f),
        new(31.5f, 0, 30), new(-7, 0, -24), new(-27, 0, 19.5f), new(-43.5f, 0, -3.5f), new(-18, 0, -14), new(-4, 0, -32.5f),
    ];

    private static readonly Vector3[] Chaffmoor =
    [
        new(15.5f, 0, -18.5f), new(18.5f, 0, 2), new(17.5f, 0, -31), new(18.5f, 0, 23.2f), new(3, 0, 13), new(0, 0, -33.5f),
        new(-6, 0, -4), new(-20, 0, 32.5f), new(-30, 0, -18.5f), new(-44.5f, 0, 1.5f),
    ];

    private static readonly Vector3[] Nightweir =
    [
        new(28.5f, 0, 23.5f), new(-40.5f, 0, -24), new(37.5f, 0, -9.5f), new(-4, 0, -27.5f), new(-31, 0, 35.5f), new(-5.5f, 0, 9.5f),
        new(-34.5f, 0, 4.5f), new(13.5f, 0, -10.5f), new(-15.5f, 0, -9.5f), new(-11.5f, 0, 29.5f), new(8.5f, 0, 25.5f), new(21.5f, 0, 6.5f),
        new(-27.5f, 0, 19.5f), new(-24.5f, 0, -22.5f), new(-0.5f, 0, -5.5f),
    ];

    private static readonly Vector3[] Stillcrane =
    [
        new(7.5f, 0, -12.5f), new(-46.5f, 0, 35.5f), new(40.5f, 0, 35.5f), new(-46.5f, 0, -45.5f), new(36.5f, -3.5f, -38.5f), new(-3, 0, 35.5f),
        new(-33.5f, 0, -4.5f), new(-9.5f, 0, -45.5f), new(26.5f, 0, 9.5f), new(-9.5f, 0, 8.5f), new(40.5f, 0, -22.5f), new(-20.5f, 0, -24.5f),
        new(-24.5f, 0, 26.5f), new(-46.5f, 0, -23), new(-46.5f, 0, 13.5f), new(11.5f, 0, -35.5f), new(18.5f, 0, 35.5f), new(18.5f, -3.5f, -24.5f),
        new(7.5f, 0, 18.5f),
    ];

    /// <summary>
    /// Level distance alone doesn't make a point near: one at height 10 may lie right above the
    /// caller, and is refused if the way on foot is longer than 45 m.
    /// </summary>
    private static readonly Vector3[] Panefall =
    [
        new(-21.5f, 10, -12), new(-42, 10, -44), new(42, -1.2f, 38.5f), new(34.5f, 0, -75), new(29.5f, -1.2f, 51), new(-16.5f, 0, -72.5f),
        new(5.5f, 0, 0.5f), new(14.5f, 0, -52.5f), new(-9.5f, 10, -38.5f), new(-33.5f, 0, -54.5f), new(7, 0, -75), new(42, 0, -52),
        new(-42, 10, -21.5f), new(-5.5f, 0, -57.5f), new(-27.5f, 10, -32.5f), new(-33.5f, 0, -75), new(28.5f, 0, -60.5f), new(-8.5f, 10, -21.5f),
    ];

    private static readonly Vector3[] Emberloft =
    [
        new(3.5f, 4, 28.5f), new(-38.5f, -3.5f, 20.5f), new(36.5f, 8, -34), new(-2.5f, -1.2f, -34.5f), new(-20.5f, -3.5f, 34.5f), new(36.5f, 0, 3),
        new(-12.5f, 0, -1.5f), new(36.5f, 4, 26.5f), new(19.5f, 8, -14.5f), new(-16.5f, -1.2f, -14.5f),
    ];

    private static readonly Vector3[] Kilnscar =
    [
        new(-1.5f, 0, -20.5f), new(-49.5f, 8, 37), new(22.5f, 20, 56.5f), new(-49.5f, 8, -41.5f), new(-20.5f, 20, 60.5f), new(-1.5f, 8, 26.5f),
        new(22.5f, 8, -41.5f), new(-32.5f, 0, 6.5f), new(22.5f, 0, 15), new(-44.5f, 8, -9.5f), new(-31.5f, 0, -30.5f), new(22.5f, 0, -11),
        new(-6.5f, 0, 5.5f),
    ];

    /// <summary>False, and none, for a map without any.</summary>
    public static bool TryGet(string? scene, out Vector3[] points)
    {
        // The scene's name must equal the field's name, letter case included, because nameof makes
        // the key. A new map needs both its table and its arm here; without the arm it falls to
        // the empty array, as a null name does. The caller gets the table itself and not a copy,
        // so writing into it would change the points for later calls.
        points = scene switch
        {
            nameof(Zirodidez) => Zirodidez,
            nameof(Redline) => Redline,
            nameof(Dustline) => Dustline,
            nameof(Rimeyard) => Rimeyard,
            nameof(Chaffmoor) => Chaffmoor,
            nameof(Nightweir) => Nightweir,
            nameof(Stillcrane) => Stillcrane,
            nameof(Panefall) => Panefall,
            nameof(Emberloft) => Emberloft,
            nameof(Kilnscar) => Kilnscar,
            _ => [],
        };
        // CareDropSpot.Prepare ignores this result: it loops over the array, which is never null,
        // and with no points Find goes on to the grid.
        return points.Length > 0;
    }
}
