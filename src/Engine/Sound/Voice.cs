namespace Quellor.Engine;

/// <summary>
/// One clip that sounds. It reads its clip at any speed, filters it and adds it to both sides, gliding from the last
/// loudness to the new one, so that nothing clicks.
/// </summary>
internal sealed class Voice
{
    /// <summary>What is cut off fades this long.</summary>
    private const int FadeFrames = 256;

    private double _at;
    private int _wait;
    private float _left, _right;
    private bool _fresh;
    private bool _released;
    private Filter _lowLeft, _lowRight, _highLeft, _highRight;

    /// <summary>Null while the voice is free.</summary>
    public SoundSource? Source { get; private set; }

    public SoundClip Clip { get; private set; } = null!;

    public float Volume { get; private set; }

    /// <summary>Paused by its own source.</summary>
    public bool Held { get; set; }

    /// <summary>The source's clip, not a one-shot: it loops when the source does.</summary>
    public bool IsMain { get; set; }

    public bool Free => Source is null;

    public float Time
    {
        get => (float)(_at / Clip.Rate);
        set => Sample = (int)(value * Clip.Rate);
    }

    public int Sample
    {
        get => (int)_at;
        set => _at = Math.Clamp(value, 0, Math.Max(0, Clip.Count - 1));
    }

    public void Start(SoundSource source, SoundClip clip, float volume, float delay)
    {
        (Source, Clip, Volume) = (source, clip, volume);
        (_at, _wait, _fresh) = (0, (int)(Math.Max(0f, delay) * Mixer.Rate), true);
        Held = IsMain = _released = false;
        _lowLeft = _lowRight = _highLeft = _highRight = default;
    }

    /// <summary>Fades out at once and then becomes free. Its source no longer knows it.</summary>
    public void Release()
    {
        _released = true;
        Source?.Forget(this);
        if (_fresh) End();
    }

    public void End()
    {
        Source?.Forget(this);
        Source = null;
    }

    /// <summary>Moves on without making a sound.</summary>
    public void Advance(int frames, in Hearing hearing)
    {
        if (_released)
        {
            End();
            return;
        }

        if (Silent) return;
        Wait(ref frames);
        if (frames > 0) Move(frames * StepOf(hearing));
        _fresh = false;
    }

    /// <summary>Adds this much of the sound to the mix.</summary>
    public void Mix(MixBuffer mix, int frames, Hearing hearing, bool waitForClip)
    {
        var offset = frames;
        if (_released || Silent)
        {
            // The last moment fades away; then a pause holds the place, and a release frees the voice.
            if (_fresh || _left == 0f && _right == 0f)
            {
                if (_released) End();
                return;
            }

            frames = Math.Min(frames, FadeFrames);
            (hearing.Left, hearing.Right, offset) = (0f, 0f, 0);
        }
        else
        {
            Wait(ref frames);
            offset -= frames;
            if (frames <= 0) return;
        }

        var (left, right) = (hearing.Left * Volume, hearing.Right * Volume);
        if (_fresh) (_left, _right) = (left, right);
        var step = StepOf(hearing);
        if (_left != 0f || _right != 0f || left != 0f || right != 0f)
        {
            var channels = waitForClip ? Clip.Channels : Clip.ChannelsIfReady;
            if (channels is null) return;
            Add(mix, channels, offset, frames, step, left, right, hearing.Cutoff);
        }

        (_left, _right, _fresh) = (left, right, false);
        if (_released) End();
        else Move(frames * step);
    }

    private bool Silent => Held || SoundListener.Paused && !Source!.IgnorePause;

    private bool Loops => IsMain && Source!.Loop;

    private double StepOf(in Hearing hearing) => Math.Clamp(Source!.Pitch * hearing.Pitch, 0.01f, 16f) * (double)Clip.Rate / Mixer.Rate;

    private void Wait(ref int frames)
    {
        var waits = Math.Min(_wait, frames);
        _wait -= waits;
        frames -= waits;
    }

    private void Move(double samples)
    {
        _at += samples;
        if (_at < Clip.Count) return;
        if (Loops && Clip.Count > 0) _at %= Clip.Count;
        else End();
    }

    private void Add(MixBuffer mix, float[][] channels, int offset, int frames, double step, float left, float right, float cutoff)
    {
        var first = mix.First.AsSpan(0, frames);
        Read(channels[0], first, step);
        Shape(first, ref _lowLeft, ref _highLeft, cutoff);
        var second = first;
        if (channels.Length > 1)
        {
            second = mix.Second.AsSpan(0, frames);
            Read(channels[1], second, step);
            Shape(second, ref _lowRight, ref _highRight, cutoff);
        }

        MixBuffer.Add(first, mix.Left.AsSpan(offset, frames), _left, left);
        MixBuffer.Add(second, mix.Right.AsSpan(offset, frames), _right, right);
    }

    private void Shape(Span<float> samples, ref Filter low, ref Filter high, float cutoff)
    {
        if (Source!.Distortion > 0f) Overdrive(samples, Source.Distortion);
        if (cutoff < SoundListener.OpenCutoff * 0.9f) low.LowPass(samples, cutoff, Mixer.Rate);
        if (Source.HighPass > 10f) high.HighPass(samples, Source.HighPass, Mixer.Rate);
    }

    /// <summary>Presses loud parts flat, about as loud as before.</summary>
    private static void Overdrive(Span<float> samples, float amount)
    {
        var drive = 1f + 20f * Maths.Clamp01(amount);
        var level = 2f / MathF.Sqrt(drive);
        foreach (ref var sample in samples) sample = drive * sample / (1f + Math.Abs(drive * sample)) * level;
    }

    /// <summary>Reads the clip at its speed, on a smooth curve through the four nearest samples.</summary>
    private void Read(float[] samples, Span<float> into, double step)
    {
        var at = _at;
        if (step == 1 && at == Math.Floor(at) && at + into.Length <= samples.Length)
        {
            samples.AsSpan((int)at, into.Length).CopyTo(into);
            return;
        }

        var loops = Loops;
        var inside = (uint)Math.Max(0, samples.Length - 3);
        for (var i = 0; i < into.Length; i++, at += step)
        {
            var index = (int)at;
            var t = (float)(at - index);
            float before, here, next, after;
            if ((uint)(index - 1) < inside)
            {
                before = samples[index - 1];
                here = samples[index];
                next = samples[index + 1];
                after = samples[index + 2];
            }
            else
            {
                before = At(samples, index - 1, loops);
                here = At(samples, index, loops);
                next = At(samples, index + 1, loops);
                after = At(samples, index + 2, loops);
            }

            var slope = (next - before) * 0.5f;
            var bend = before - 2.5f * here + 2f * next - 0.5f * after;
            var twist = (after - before) * 0.5f + (here - next) * 1.5f;
            into[i] = ((twist * t + bend) * t + slope) * t + here;
        }
    }

    private static float At(float[] samples, int index, bool loops)
    {
        if ((uint)index < (uint)samples.Length) return samples[index];
        return loops && samples.Length > 0 ? samples[(index % samples.Length + samples.Length) % samples.Length] : 0f;
    }
}
