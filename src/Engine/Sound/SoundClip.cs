namespace Quellor.Engine;

/// <summary>
/// A piece of sound, mono or stereo. Most are synthesised, and only when they are first heard: a headless match makes none.
/// </summary>
public sealed class SoundClip
{
    private readonly Func<float[][]>? _make;
    private readonly Lock _lock = new();
    private volatile float[][]? _channels;
    private Task? _making;

    /// <param name="samples">From -1 to 1.</param>
    public SoundClip(string name, int rate, float[] samples) : this(name, rate, samples.Length) => _channels = [samples];

    public SoundClip(string name, int rate, float[] left, float[] right) : this(name, rate, left.Length)
    {
        if (left.Length != right.Length) throw new ArgumentException("Both sides of a clip are equally long.");
        _channels = [left, right];
    }

    /// <summary>A clip whose samples are made when it is first heard, or by <see cref="Prepare"/> ahead of time.</summary>
    /// <param name="seconds">How long it is; what is made shorter or longer is brought to this length.</param>
    /// <param name="make">Gives one array for each channel. Runs once, on any thread.</param>
    public SoundClip(string name, int rate, float seconds, Func<float[][]> make) : this(name, rate, (int)MathF.Ceiling(seconds * rate)) => _make = make;

    private SoundClip(string name, int rate, int count) => (Name, Rate, Count) = (name, rate, count);

    public string Name { get; }

    /// <summary>Samples a second.</summary>
    public int Rate { get; }

    /// <summary>Samples of each channel.</summary>
    public int Count { get; }

    /// <summary>In seconds.</summary>
    public float Length => (float)Count / Rate;

    /// <summary>The samples of the left, or only, channel. Makes them if need be.</summary>
    public ReadOnlySpan<float> Samples => Channels[0];

    /// <summary>One array for each channel. Makes them if need be.</summary>
    internal float[][] Channels => _channels ?? Make();

    /// <summary>The channels if they are made; otherwise null, and the making begins in the background.</summary>
    internal float[][]? ChannelsIfReady
    {
        get
        {
            if (_channels is null) Prepare();
            return _channels;
        }
    }

    /// <summary>Makes the samples in the background, so that the first play doesn't wait for them.</summary>
    public void Prepare()
    {
        if (_channels is not null || _making is not null) return;
        _making = Task.Run(Make);
    }

    public override string ToString() => $"SoundClip \"{Name}\"";

    private float[][] Make()
    {
        lock (_lock)
        {
            if (_channels is { } made) return made;
            try
            {
                made = _make!();
                for (var i = 0; i < made.Length; i++) Array.Resize(ref made[i], Count);
            }
            catch (Exception fault)
            {
                Log.Error($"[SoundClip] \"{Name}\" could not be made: {fault}");
                made = [new float[Count]];
            }

            return _channels = made;
        }
    }
}
