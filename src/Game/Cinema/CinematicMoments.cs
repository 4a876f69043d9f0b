namespace Quellor;

/// <summary>How each moment of a match rises and fades. All take the real seconds since it began, and do nothing before.</summary>
public static partial class CinematicMoments
{
    /// <summary>Seconds that a moment lasts.</summary>
    public const float WaveLength = WaveIn + WaveHold + WaveOut, LastKillLength = 1.15f, ArrowLength = 3.2f;

    private const float WaveIn = 0.18f, WaveHold = 2.2f, WaveOut = 0.45f;

    private static readonly Color Warm = new(1f, 0.62f, 0.18f);

    /// <summary>Up at once, and away gently.</summary>
    public static float Kick(float time, float attack, float release)
    {
        if (time < 0f) return 0f;
        if (time < attack) return 1f - Maths.Square(1f - time / attack);
        var left = 1f - (time - attack) / release;
        return left <= 0f ? 0f : MathF.Pow(left, 2.4f);
    }

    public static float Envelope(float time, float fadeIn, float hold, float fadeOut) =>
        time < 0f ? 0f : time < fadeIn ? Maths.Rise(0f, fadeIn, time) : 1f - Maths.Rise(0f, fadeOut, time - fadeIn - hold);

    /// <summary>Degrees of view.</summary>
    public static float WavePunchFov(float time) => -3.2f * Kick(time, 0.07f, 0.45f);

    /// <summary>Degrees downwards.</summary>
    public static float WavePunchPitch(float time) => 0.7f * Kick(time, 0.07f, 0.45f);

    public static float WaveLetterbox(float time) => Envelope(time, WaveIn, WaveHold, WaveOut);

    public static float WaveFlash(float time) => time is >= 0f and <= 0.2f ? 0.12f * (1f - time / 0.2f) : 0f;

    public static Color WaveEdge(float time) => Warm.WithAlpha(time is >= 0f and <= 0.5f ? 0.12f * Maths.Square(1f - 2f * time) : 0f);

    public static float WaveGrade(float time) => 0.4f * Kick(time, 0.05f, 0.5f);

    public static float KillDrain(float time) => Envelope(time, 0.06f, 0.35f, 0.7f);

    public static float KillEdge(float time) => time is >= 0f and <= 0.3f ? 0.16f * (1f - time / 0.3f) : 0f;

    /// <summary>Factor on the volume.</summary>
    public static float Duck(float time) => 1f - 0.55f * Envelope(time, 0.04f, 0.3f, 0.5f);

    public static float ArrivalArrow(float time) => Envelope(time - 0.2f, 0.15f, 2.6f, 0.25f);
}
