namespace Quellor;

// How much a themed wave may weigh, deal and take. A point is a wave and its value; straight lines lie between.
public static partial class WaveThemes
{
    private static readonly Curve WeightGoal = Curve.Linear((22f, 190f),  (45f, 280f),  (60f, 260f),   (99f, 245f));
    private static readonly Curve DpsGoal    = Curve.Linear((22f, 470f),  (30f, 600f),  (45f, 680f),   (60f, 610f), (99f, 490f));
    private static readonly Curve HpGoal     = Curve.Linear((22f, 6800f), (30f, 9000f), (45f, 12500f), (99f, 15000f));
    private static readonly Curve Riflemen   = Curve.Linear((22f, 14f),   (99f, 16f));

    /// <summary>Factors on weight, damage and health.</summary>
    private static (float weight, float dps, float hp) Of(WaveBeat beat) => beat switch
    {
        WaveBeat.Hard     => (1.05f, 1.03f, 1.03f),
        WaveBeat.Spike    => (1.1f,  1.06f, 1.06f),
        WaveBeat.Breather => (0.85f, 0.85f, 0.85f),
        WaveBeat.Boss     => (1f,    1.05f, 1f),
        WaveBeat.GunLine  => (0.7f,  0.9f,  1f),
        _                 => (1f,    1f,    1f),
    };

    public static int BaseAlive(int wave) => wave < 40 ? 13 : 14;

    public static int MaxHoundsPerWave(int wave) => wave < 41 ? 12 : wave < 56 ? 14 : 16;
}
