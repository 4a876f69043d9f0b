namespace Quellor.Engine;

/// <summary>A gentle filter that goes on from block to block: 12 dB an octave off the top, or 6 off the bottom.</summary>
public struct Filter
{
    private float _first;
    private float _second;

    /// <summary>Takes away what lies above the cut-off, in hertz.</summary>
    public void LowPass(Span<float> samples, float cutoff, int rate)
    {
        var share = ShareOf(cutoff, rate);
        var (first, second) = (_first, _second);
        for (var i = 0; i < samples.Length; i++)
        {
            first += share * (samples[i] - first);
            second += share * (first - second);
            samples[i] = second;
        }

        (_first, _second) = (Settled(first), Settled(second));
    }

    /// <summary>Takes away what lies below the cut-off, in hertz.</summary>
    public void HighPass(Span<float> samples, float cutoff, int rate)
    {
        var share = ShareOf(cutoff, rate);
        var first = _first;
        for (var i = 0; i < samples.Length; i++)
        {
            first += share * (samples[i] - first);
            samples[i] -= first;
        }

        _first = Settled(first);
    }

    /// <summary>The share by which a filter follows its input each sample.</summary>
    public static float ShareOf(float cutoff, int rate) => 1f - MathF.Exp(-MathF.Tau * Math.Max(cutoff, 1f) / rate);

    /// <summary>Numbers too small to hear are slow to reckon with.</summary>
    private static float Settled(float value) => Math.Abs(value) < 1e-15f ? 0f : value;
}
