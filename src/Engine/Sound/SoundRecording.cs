using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>What was heard between <see cref="Mixer.Record"/> and its disposal.</summary>
public sealed class SoundRecording : IDisposable
{
    private readonly List<float> _samples = [];

    /// <summary>Left and right in turn, at <see cref="Mixer.Rate"/>.</summary>
    public ReadOnlySpan<float> Samples => CollectionsMarshal.AsSpan(_samples);

    /// <summary>In seconds.</summary>
    public float Length => _samples.Count / 2f / Mixer.Rate;

    /// <summary>One side: 0 is left, 1 is right.</summary>
    public float[] Side(int side)
    {
        var samples = new float[_samples.Count / 2];
        for (var i = 0; i < samples.Length; i++) samples[i] = _samples[i * 2 + side];
        return samples;
    }

    /// <summary>Writes a WAV file that every player opens.</summary>
    public void Save(string path) => WaveFile.Write(path, Samples, 2, Mixer.Rate);

    public void Dispose() => Mixer.Stop(this);

    internal void Add(ReadOnlySpan<float> samples) => _samples.AddRange(samples);
}
