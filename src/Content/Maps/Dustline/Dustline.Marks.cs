namespace Quellor.Content;

/// <summary>What wheels, wind and people have left on the ground.</summary>
public sealed partial class Dustline
{
    //                                                                                        x              z
    private static readonly ((float From, float To) X, (float From, float To) Z)[] Footprints =
    [
        ((17f, 33.2f), (-13.2f, 0.2f)), ((20f, 26.2f), (12f, 15.5f)), ((15f, 51f), (23.5f, 31.5f)), ((-4.2f, 11.2f), (-11f, 0.7f)), ((-13.2f, -4f), (-14.2f, 0.7f)), ((-30f, -16.2f), (-19.2f, 0.2f)),
        ((-43.2f, -32.8f), (-16.2f, 0.2f)), ((-7.8f, 9.2f), (-38.2f, -23.8f)), ((-12.2f, 9.2f), (9.8f, 20.2f)), ((-24f, -5.8f), (22.8f, 36f)), ((-42.2f, -26.8f), (12.8f, 25.2f)), ((-42.2f, -26.8f), (30.8f, 43.2f)),
        ((-32.2f, -28.3f), (44.3f, 48.2f)), ((1.8f, 6.2f), (36.8f, 41.2f)), ((38.8f, 47.2f), (9.8f, 13.2f)),
    ];

    private static bool IsOpen(float x, float z) => MapKit.IsOutside(Footprints, x, z);

    private static bool IsStreet(float x, float z) => x > 35.5f || x > 12.4f && z < -16.5f || x < 12f && z is > 1.2f and < 8.8f;

    private void PaintMarks()
    {
        _kit.Group("Marks");
        var white = Color.Hex("#f3ead6");
        //                                  from                        to                          width  dash
        _kit.Lines("Highway lines", white, Road,
            (new Vector2(43.3f, -41.5f), new Vector2(43.3f, -21f),  0.16f, 2.7f),
            (new Vector2(43.3f, -15f),   new Vector2(43.3f, 7f),    0.16f, 2.7f),
            (new Vector2(43.3f, 31.5f),  new Vector2(43.3f, 53.5f), 0.16f, 2.7f),
            (new Vector2(36f, -41.5f),   new Vector2(36f, 53.5f),   0.14f, 0f),
            (new Vector2(50.6f, -41.5f), new Vector2(50.6f, 23f),   0.14f, 0f),
            (new Vector2(36.3f, 7.4f),   new Vector2(50.3f, 7.4f),  0.45f, 0f));
        Span<(Vector2, Vector2, float, float)> bays = new (Vector2, Vector2, float, float)[12];
        for (var i = 0; i < bays.Length; i++) bays[i] = (new Vector2(14.5f + i % 6 * 3.2f, i < 6 ? -41f : -22.5f), new Vector2(14.5f + i % 6 * 3.2f, i < 6 ? -36f : -17.2f), 0.1f, 0f);
        _kit.Lines("Bay lines", Saffron, Road, bays);
        // So far from the edges of the asphalt that none runs on over the sand.
        _kit.Cracks((12.6f, 50.8f), (South + 1f, North - 1f), 110, static (x, z) => x < 48.5f && (x > 38f || x > 15f && z < -19f) && IsOpen(x, z), Road);
        _kit.Drips((13f, 50f), (South + 1f, North - 1f), 46, static (x, z) => IsStreet(x, z) && IsOpen(x, z), Road);
        foreach (var (x, z) in Drums) _kit.Oil(x + 0.4f, z - 0.3f, 0.4f, IsStreet(x, z) ? Road : 0f);
        // The border wall stands at 12.2.
        _kit.Litter((Bank + 0.6f, East - 0.6f), (South + 0.6f, North - 0.6f), 420, static (x, z) => IsOpen(x, z) && MathF.Abs(x - 12.2f) > 0.8f && !IsStreet(x, z) && Noise.At(x * 0.4f + 31f, z * 0.4f + 17f) > 0.5f);
        _kit.Scrub((Bank + 0.6f, East - 0.6f), (South + 0.6f, North - 0.6f), 260, static (x, z) => IsOpen(x, z) && !IsStreet(x, z) && Noise.At(x * 0.23f + 3f, z * 0.23f + 71f) > 0.58f);
        //                                                                      x       z       height
        foreach (var (x, z, height) in (ReadOnlySpan<(float, float, float)>)
                 [
                     (13.6f, 0.4f, 7.5f), (18f, 2.4f, 6.2f), (34.3f, 1.6f, 8f), (-14.9f, 9.9f, 7.2f), (-25.6f, 10.2f, 8.2f), (-31.4f, -17.6f, 7.6f), (-43f, 9.9f, 8.6f), (-24.6f, 44.6f, 7f), (-9.6f, 37.6f, 7.8f), (10.9f, 38.6f, 7f),
                     (-3f, 51.6f, 8.4f), (-38.4f, 46f, 7.4f), (13.6f, 49.8f, 7.8f), (-12.6f, -22.2f, 7.4f), (-43f, -19.6f, 8.2f), (-43f, 28f, 7.8f),
                 ]) _kit.Palm(x, z, height);
        DriftSand();
    }

    private void DriftSand()
    {
        Vector2 north = new(0f, 1f), south = new(0f, -1f), east = new(1f, 0f), west = new(-1f, 0f);
        //   from                          to                            away
        _kit.Drifts(
            (new(East, 21f), new(East, 53.5f), west), (new(East, -41.5f), new(East, 17f), west), (new(43f, North), new(51.5f, North), south), (new(2f, North), new(39f, North), south), (new(-43.5f, North), new(-2f, North), south),
            (new(-27f, South), new(42f, South), north), (new(-43.5f, South), new(-31f, South), north), (new(46f, South), new(51.5f, South), north),
            (new(12f, -41.5f), new(12f, 0.8f), west), (new(12.4f, -41.5f), new(12.4f, -17f), east), (new(12.4f, -16f), new(12.4f, 0.8f), east), (new(12f, 9.2f), new(12f, 22.8f), west), (new(12.4f, 9.2f), new(12.4f, 22.8f), east),
            (new(19f, -13f), new(22.6f, -13f), south), (new(33f, -13f), new(33f, -9.5f), east), (new(33f, -6.5f), new(33f, -4f), east), (new(23f, 0f), new(28f, 0f), north),
            (new(-13f, -14f), new(-13f, -10.2f), west), (new(-13f, -7.8f), new(-13f, 0.5f), west), (new(-16.5f, -12.6f), new(-16.5f, 0f), east), (new(-33f, -16f), new(-33f, -6f), east),
            (new(9f, -38f), new(9f, -24f), east), (new(-7f, -24f), new(2.6f, -24f), north), (new(9f, 16.2f), new(9f, 20f), east), (new(-12f, 20f), new(-3.4f, 20f), north), (new(-0.6f, 20f), new(9f, 20f), north),
            (new(-6f, 23f), new(-6f, 29.8f), east), (new(-22f, 23f), new(-15.4f, 23f), south), (new(-27f, 21.2f), new(-27f, 25f), east), (new(-27f, 31f), new(-27f, 35.6f), east), (new(-27f, 38.4f), new(-27f, 43f), east));
    }
}
