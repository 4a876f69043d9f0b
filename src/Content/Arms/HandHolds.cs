namespace Quellor.Content;

/// <summary>
/// How hands lie on guns: where the joints are, in millimetres from the middle of what is held. A pistol grip is 46 deep and 31 wide,
/// a fore-end 46 in both directions with its underside 4 above the origin.
/// </summary>
internal static class HandHolds
{
    public static readonly HandShape.Hold RightGrip = new(Mm(15, -20, -84),
    [
        new(Mm(33, 38, 2), Mm(28, 51, 41), Mm(13, 53, 56), Mm(-4, 53, 57), 0.0098f),
        new(Mm(34, 16, 4), Mm(18, 15, 36), Mm(-13, 13, 33), Mm(-25, 12, 9), 0.0102f),
        new(Mm(33, -5, 2), Mm(17, -6, 34), Mm(-13, -8, 31), Mm(-25, -9, 8), 0.0099f),
        new(Mm(30, -25, -3), Mm(15, -27, 28), Mm(-11, -28, 26), Mm(-23, -29, 6), 0.0090f),
    ], new(Mm(2, -4, -62), Mm(-6, 27, -42), Mm(-24, 37, -16), Mm(-27, 38, 14), 0.0116f));

    /// <summary>All fingers closed, around a magazine or an upright grip.</summary>
    public static readonly HandShape.Hold Fist = new(Mm(17, -20, -82),
    [
        new(Mm(33, 36, 2), Mm(18, 35, 37), Mm(-9, 33, 37), Mm(-25, 32, 21), 0.0100f),
        new(Mm(35, 15, 5), Mm(18, 14, 41), Mm(-11, 12, 39), Mm(-27, 11, 22), 0.0102f),
        new(Mm(34, -6, 4), Mm(17, -7, 39), Mm(-11, -9, 37), Mm(-26, -10, 20), 0.0099f),
        new(Mm(31, -26, -1), Mm(15, -28, 32), Mm(-9, -29, 31), Mm(-23, -30, 18), 0.0090f),
    ], new(Mm(4, -4, -60), Mm(-4, 25, -40), Mm(-23, 32, -18), Mm(-31, 28, 8), 0.0116f));

    /// <summary>The left hand over the right one, as a pistol is held; both thumbs point forward.</summary>
    public static readonly HandShape.Hold LeftWrap = new(Mm(-35, -44, -73),
    [
        new(Mm(-47, 5, 16), Mm(-27, 2, 54), Mm(1, 0, 61), Mm(24, -2, 55), 0.0100f),
        new(Mm(-47, -15, 15), Mm(-26, -18, 53), Mm(3, -20, 58), Mm(25, -21, 51), 0.0102f),
        new(Mm(-44, -35, 10), Mm(-24, -38, 46), Mm(3, -39, 50), Mm(23, -39, 43), 0.0099f),
        new(Mm(-40, -53, 2), Mm(-22, -56, 35), Mm(1, -56, 40), Mm(17, -55, 35), 0.0090f),
    ], new(Mm(-21, -18, -48), Mm(-29, 12, -21), Mm(-36, 18, 14), Mm(-33, 21, 43), 0.0116f));

    /// <summary>Under a fore-end, the fingers up its right side, the thumb up its left.</summary>
    public static readonly HandShape.Hold LeftCup = new(Mm(-42, -46, -64),
    [
        new(Mm(-3, -12, 42), Mm(34, 3, 50), Mm(35, 30, 53), Mm(27, 47, 52), 0.0100f),
        new(Mm(-2, -14, 21), Mm(36, 1, 30), Mm(37, 30, 33), Mm(28, 49, 32), 0.0102f),
        new(Mm(-4, -14, 0), Mm(34, 1, 9), Mm(35, 28, 12), Mm(27, 46, 11), 0.0099f),
        new(Mm(-8, -13, -20), Mm(26, 0, -11), Mm(32, 21, -8), Mm(26, 37, -8), 0.0090f),
    ], new(Mm(-38, -24, -38), Mm(-38, -2, -10), Mm(-36, 20, 13), Mm(-29, 33, 36), 0.0116f));

    public static readonly (string Name, HandShape.Hold Hold)[] All =
        [("Hand_RightGrip", RightGrip), ("Hand_RightFist", Fist), ("Hand_LeftGrip", Fist.Mirrored), ("Hand_LeftWrap", LeftWrap), ("Hand_LeftCup", LeftCup)];

    private static Vector3 Mm(float x, float y, float z) => new Vector3(x, y, z) * 0.001f;
}
