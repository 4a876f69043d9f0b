/*
 * Covers the ground with painted lines, puddles, cracks, oil, drifts of salt and litter.
 * PaintMarks is the entry: it paints fixed marks from tables, then has the kit scatter the rest
 * over a rectangle, where a predicate accepts or refuses a spot. IsOpenGround is the coarse test
 * for cracks and drips, and IsLitterGround adds Taken, KeptClear and the distance to walls. Marks
 * on the quay are separate calls with Quay as height, since the others lie at 0.
 */
namespace Quellor.Content;

/// <summary>What wheels, weather and painters have left on the ground.</summary>
public sealed partial class Zirodidez
{
    /// <summary>Where gates open, and the way in.</summary>
    private static readonly (Vector2 Gate, Vector2 Inwards)[] KeptClear =
        [(new(-4.5f, 48.8f), new(0f, -1f)), (new(46.9f, 34f), new(-1f, 0f)), (new(-46.9f, 31f), new(1f, 0f)), (new(-46.9f, -6f), new(1f, 0f)), (new(46.9f, 2f), new(-1f, 0f)), (new(46.9f, -28f), new(-1f, 0f))];

    /// <summary>Where litter would stick in something: stock, the heap of salt before the quay, the harbour office, the refinery's walls.</summary>
    private static readonly ((float From, float To) X, (float From, float To) Z)[] Taken =
    [
        .. MapKit.FootprintsOf(YardContainers), .. MapKit.FootprintsOf(YardCover, CoverModel.Usual), ((-33.3f, -26.7f), (-31.8f, -25.7f)), ((-45.5f, -35.5f), (-25.5f, -16f)),
        ((HallWest - 0.5f, HallEast + 0.5f), (HallSouth - 0.5f, HallSouth + 0.8f)), ((HallWest - 0.5f, HallEast + 0.5f), (HallNorth - 0.8f, HallNorth + 0.8f)),
        ((HallWest - 0.5f, HallWest + 0.8f), (HallSouth, HallNorth)), ((HallEast - 0.8f, HallEast + 0.5f), (HallSouth, HallNorth)),
    ];

    private void PaintMarks()
    {
        _kit.Group("Marks");
        var white = Color.White;
        var yellow = Color.Hex("#e0a83c");
        //                                 from                         to                            width  dash
        _kit.Lines("Road lines", white, 0f,
            (new Vector2(-34.5f, -30f), new Vector2(-34.5f, 47f),  0.14f, 2.7f),
            (new Vector2(-46f, 43.2f),  new Vector2(46f, 43.2f),   0.14f, 2.7f),
            (new Vector2(21.6f, -21f),  new Vector2(21.6f, 17f),   0.12f, 0f),
            (new Vector2(-25f, -23.4f), new Vector2(44f, -23.4f),  0.12f, 0f),
            (new Vector2(-8f, 15.6f),   new Vector2(46f, 15.6f),   0.12f, 0f),
            (new Vector2(-6.8f, 15f),   new Vector2(-6.8f, 2.4f),  0.12f, 1.8f));
        // Nine rows with a line on either side of the aisle make 18 entries, and the loop fills
        // them in pairs. Rows run from z -17 to 26.2, with the eastern ones shifted by 1.1.
        Span<(Vector2, Vector2, float, float)> bays = new (Vector2, Vector2, float, float)[18];
        for (var i = 0; i < 9; i++)
        {
            var z = -17f + i * 5.4f;
            bays[i * 2] = (new Vector2(23.4f, z), new Vector2(30.6f, z), 0.1f, 0f);
            bays[i * 2 + 1] = (new Vector2(37.8f, z + 1.1f), new Vector2(45f, z + 1.1f), 0.1f, 0f);
        }

        _kit.Lines("Bay lines", yellow, 0f, bays);
        _kit.Lines("Quay lines", yellow, Quay, (new Vector2(-36f, -44.2f), new Vector2(28.5f, -44.2f), 0.22f, 0f), (new Vector2(-36f, -35f), new Vector2(-10f, -35f), 0.1f, 0f));
        foreach (var (gate, inwards) in KeptClear) Hatch(gate, inwards, yellow);
        //                                                                     x       z       radius
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)
                 [
                     (-13.5f, -9f, 1.7f), (9.5f, 6.5f, 1.3f), (-20.5f, 6.6f, 1.9f), (16.5f, -4f, 1.4f), (-1.5f, 11f, 1.5f), (1.5f, -19f, 1.8f), (-36.5f, -12.5f, 2.2f), (-39.5f, 7f, 1.8f),
                     (-26f, 40.5f, 2.1f), (2.5f, 46f, 1.5f), (33f, 21f, 2f), (38.5f, -5f, 1.7f), (25.5f, -16f, 1.3f), (10f, -30.5f, 2f), (-20f, -30f, 1.6f), (36f, -30f, 1.5f), (-31f, 30f, 1.5f),
                 ]) _kit.Puddle(x, z, radius);
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)[(-10f, -39.5f, 1.6f), (19.5f, -43f, 1.3f), (-34f, -36f, 1.2f)]) _kit.Puddle(x, z, radius, Quay);
        PileSalt();
        _kit.Cracks((-46.5f, 46.5f), (-33f, 48.5f), 260, IsOpenGround);
        // The rectangle lies wholly on the quay, where there's nothing to avoid, so every spot is
        // accepted.
        _kit.Cracks((-36f, 28f), (-43.5f, -35.5f), 24, static (_, _) => true, Quay);
        _kit.Drips((-46f, 46f), (-33f, 48f), 90, IsOpenGround);
        _kit.Drips((-36f, 28f), (-44f, -35f), 14, static (_, _) => true, Quay);
        foreach (var (x, z) in Drums) _kit.Oil(x + 0.5f, z - 0.35f, 0.42f);
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)[(-16.6f, -30.6f, 0.6f), (-13f, -29.9f, 0.4f), (-20.2f, 29.2f, 0.5f), (9.4f, 29.4f, 0.7f)]) _kit.Oil(x, z, radius);
        _kit.Oil(-18f, -38.4f, 0.6f, Quay);
        _kit.Litter((-46.5f, 46.5f), (-33f, 48.5f), 420, IsLitterGround);
    }

    /// <summary>Things gather along walls and blow off the open ground; none lie in a house, on a plinth, or in a gate, where soldiers would wade through them.</summary>
    private static bool IsLitterGround(float x, float z)
    {
        // The cheap rectangles come first. Then a circle of 4.5 round a gate is kept free, which
        // is more than the hatching covers.
        if (!IsOpenGround(x, z) || !MapKit.IsOutside(Taken, x, z) || Array.Exists(KeptClear, one => Vector2.Distance(one.Gate, new Vector2(x, z)) < 4.5f)) return false;
        // Distance to the nearest of the west, east and north walls and three walls of the yard.
        // The yard's walls count as endless lines, so litter also gathers along their extensions.
        var wall = Math.Min(Math.Min(47.5f - MathF.Abs(x), 49.2f - z), Math.Min(MathF.Abs(x + 26.2f), Math.Min(MathF.Abs(z + 22.2f), MathF.Abs(z - 14.2f))));
        // Nothing lies within 0.75 of a wall, where it would stick in it. Up to 3 away a noise
        // value over 0.3 is enough, farther out it takes 0.56: at (0, 12) the wall at z 14.2 is
        // 2.2 away and the low bar holds, at (0, 10) it is 4.2 away and the high one does.
        return wall > 0.75f && Noise.At(x * 0.4f + 31f, z * 0.4f + 17f) > (wall < 3f ? 0.3f : 0.56f);
    }

    /// <summary>
    /// Refuses two rectangles, the yard office and the concrete plinth, each with a margin. Other
    /// obstacles pass this test and are left to Taken.
    /// </summary>
    private static bool IsOpenGround(float x, float z) => !(x is > -9f and < 5f && z is > -10f and < 3f) && !(x is > -15.2f and < -10.6f && z is > 6.4f and < 10.2f);

    /// <summary>Keep clear: stripes in front of a gate.</summary>
    private void Hatch(Vector2 gate, Vector2 inwards, Color paint)
    {
        Span<(Vector2, Vector2, float, float)> stripes = new (Vector2, Vector2, float, float)[6];
        // Swapping the components gives a direction across the gate just for inwards along an
        // axis: (0, -1) becomes (-1, 0), but a diagonal would give itself.
        var along = new Vector2(inwards.Y, inwards.X);
        for (var i = 0; i < stripes.Length; i++)
        {
            // Feet run from -1.9 to 1.2 across the gate, and the slant adds 0.7 at the far end, so
            // the hatching as a whole reaches from -1.9 to 1.9 and is centred.
            var foot = gate + along * (-1.9f + i * 0.62f);
            stripes[i] = (foot, foot + inwards * 2.6f + along * 0.7f, 0.24f, 0f);
        }

        _kit.Lines("Hatch lines", paint, 0f, stripes);
    }

    private void PileSalt()
    {
        Vector2 north = new(0f, 1f), south = new(0f, -1f), east = new(1f, 0f), west = new(-1f, 0f);
        //   from                         to                           away
        _kit.Drifts(
            (new(-47.5f, -40f), new(-47.5f, -9f), east), (new(-47.5f, -3f), new(-47.5f, 28f), east), (new(-47.5f, 34f), new(-47.5f, 49f), east),
            (new(-47f, 49.2f), new(-7f, 49.2f), south), (new(-2f, 49.2f), new(47f, 49.2f), south),
            (new(47.5f, 5f), new(47.5f, 31f), west), (new(47.5f, -25f), new(47.5f, -1f), west), (new(47.5f, -45f), new(47.5f, -31f), west),
            (new(-26f, -22f), new(-26f, -13f), east), (new(-26f, -7f), new(-26f, 5f), east), (new(-26.3f, -22f), new(-26.3f, -13f), west), (new(-26.3f, -7f), new(-26.3f, 5f), west),
            (new(-19f, -22f), new(6.5f, -22f), north), (new(-19f, -22.3f), new(6.5f, -22.3f), south), (new(20f, -1.5f), new(20f, 6f), west), (new(20.3f, -22f), new(20.3f, -8f), east),
            (new(-20f, 14f), new(-9f, 14f), south), (new(-4f, 14f), new(8f, 14f), south), (new(-20f, 14.3f), new(-9f, 14.3f), north), (new(-4f, 14.3f), new(8f, 14.3f), north),
            (new(-24f, 18f), new(-16.6f, 18f), south), (new(-1f, 18f), new(6f, 18f), south), (new(-24f, 36f), new(-12f, 36f), north), (new(-8f, 36f), new(6f, 36f), north),
            (new(-8f, -9.5f), new(-3.3f, -9.5f), south), (new(-0.7f, -9.5f), new(4f, -9.5f), south), (new(-8f, -4f), new(-8f, 1.5f), west), (new(4f, -5.5f), new(4f, 1.5f), east));
    }
}
