using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>What was heard between <see cref="Mixer.Record"/> and its disposal.</summary>
public sealed class SoundRecording : IDisposable
{
    private readonly List<float> _samples = [];
    private readonly Predicate<SoundClip>? _only;
    private readonly MixBuffer? _part;

    internal SoundRecording()
    {
    }

    internal SoundRecording(Predicate<SoundClip> only, int frames) => (_only, _part) = (only, new MixBuffer(frames));

    /// <summary>It keeps some clips only.</summary>
    internal bool IsPart => _part is not null;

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

    /// <summary>A part hears of each clip by itself.</summary>
    internal void Take(SoundClip clip, MixBuffer alone, int frames)
    {
        if (_part is not null && _only!(clip)) alone.AddTo(_part, frames);
    }

    /// <summary>Everything is mixed. A part then keeps what it has taken.</summary>
    internal void Add(ReadOnlySpan<float> samples)
    {
        if (_part is null)
        {
            _samples.AddRange(samples);
            return;
        }

        for (var i = 0; i < samples.Length / 2; i++) _samples.AddRange(_part.Left[i], _part.Right[i]);
        _part.Clear(samples.Length / 2);
    }
}
