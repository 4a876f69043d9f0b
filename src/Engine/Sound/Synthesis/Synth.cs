namespace Quellor.Engine;

/// <summary>Tools for making sounds out of nothing. They work on plain arrays of samples, at <see cref="Mixer.Rate"/> if nothing else is said.</summary>
public static partial class Synth
{
    /// <summary>Brings the loudest sample to this height.</summary>
    public static void Normalize(Span<float> samples, float peak)
    {
        var loudest = 1e-4f;
        foreach (var sample in samples) loudest = Math.Max(loudest, Math.Abs(sample));
        foreach (ref var sample in samples) sample *= peak / loudest;
    }
}
