namespace Quellor.Benchmarks;

/// <summary>A busy fight in the ears: 64 sources with a place and two without, each at a pitch of its own.</summary>
public sealed class SoundBench : Bench
{
    private const float Frame = 1f / 60f;

    public override string Name => "sound";

    public override void Run(Report report)
    {
        Loop.Begin();
        new SceneObject("Ear").Add<SoundListener>();
        var noise = new WhiteNoise(7);
        var samples = new float[Mixer.Rate];
        foreach (ref var sample in samples.AsSpan()) sample = noise.Next() * 0.1f;
        var clip = new SoundClip("Hiss", Mixer.Rate, samples);
        for (var i = 0; i < 66; i++)
        {
            var source = new SceneObject("Source").Add<SoundSource>();
            (source.Clip, source.Loop, source.SpatialBlend, source.Pitch) = (clip, true, i < 64 ? 1f : 0f, 0.9f + i * 0.003f);
            source.Transform.Position = new Vector3(i - 32f, 0f, 10f + i);
            source.Play();
        }

        using var speakers = new Nobody();
        var cost = Measure.Of(() => Loop.Step(Frame), 60);
        report.AtMost("66 sources", cost.Microseconds / Frame / 1e4, "% of a core", 5);
        report.AtMost("allocated in a frame", cost.Bytes, "bytes", 0);
    }

    /// <summary>Takes the mix at the pace of the frames and forgets it.</summary>
    private sealed class Nobody : ISoundOutput, IDisposable
    {
        public Nobody() => Mixer.Output = this;

        public int CountWanted() => (int)(Frame * Mixer.Rate);

        public void Push(ReadOnlySpan<float> samples)
        {
        }

        public void Dispose() => Mixer.Output = null;
    }
}
