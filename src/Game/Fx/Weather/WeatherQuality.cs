namespace Quellor;

/// <summary>
/// What weather may cost: how much of it there is, and factors on how often each kind of particle comes. Sizes are shares of the view's height, as
/// what comes close to the eyes costs the most.
/// </summary>
public sealed record WeatherQuality
{
    private const float Everywhere = float.PositiveInfinity;

    /// <summary>1 the least to 3 all.</summary>
    public int Level { get; init; } = 3;

    /// <summary>Rain and snow.</summary>
    public float Falling { get; init; } = 1f;

    public float Mist { get; init; } = 1f;

    public float Motes { get; init; } = 1f;

    public float Dust { get; init; } = 1f;

    public float Splashes { get; init; } = 1f;

    /// <summary>Snow and sand along the ground.</summary>
    public float Drift { get; init; } = 1f;

    public float Smoke { get; init; } = 1f;

    public float LargestMist { get; init; } = Everywhere;

    public float LargestDust { get; init; } = Everywhere;

    public float LargestSmoke { get; init; } = Everywhere;

    /// <summary>Metres around the viewer without mist of their own.</summary>
    public float NearestMist { get; init; }

    /// <summary>Particles of one kind at a time.</summary>
    public int Most { get; init; } = int.MaxValue;

    /// <summary>On a phone that draws pictures of this level.</summary>
    public static WeatherQuality OnPhone(QualityLevel level)
    {
        // Low pictures have little weather anyway.
        var (falling, mist, largestMist) = level switch
        {
            <= QualityLevel.Low => (1f, 1f, 0.34f),
            QualityLevel.Medium => (0.75f, 0.7f, 0.3f),
            _ => (0.85f, 0.8f, 0.34f),
        };
        return new WeatherQuality
        {
            Falling = falling, Mist = mist, Motes = 0.7f, Dust = 0.7f, Splashes = 0.75f, Drift = 0.8f, Smoke = 0.74f,
            LargestMist = largestMist, LargestDust = 0.25f, LargestSmoke = 0.2f, NearestMist = 10f, Most = 700,
        };
    }
}
