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
    private bool _fresh;
    private bool _fading;
    private float _left, _right;
    private Settings _now;
    private Filter _lowLeft, _lowRight, _highLeft, _highRight;

    /// <summary>What the source asks for right now. It outlives the source by the moment in which the voice fades.</summary>
    private readonly record struct Settings(Hearing Hearing, double Step, float HighPass, float Distortion, bool Loops, bool Silent);

    /// <summary>Null while the voice is free or fades.</summary>
    [Live]
    public SoundSource? Source { get; private set; }

    public SoundClip Clip { get; private set; } = null!;

    public float Volume { get; private set; }

    /// <summary>Paused by its own source.</summary>
    public bool Held { get; set; }

    /// <summary>The source's clip, not a one-shot: it loops when the source does.</summary>
    public bool IsMain { get; set; }

    public int Priority { get; private set; }

    public bool IgnoresFilter { get; private set; }

    public bool IsSpeech { get; private set; }

    public bool Free => Source is null && !_fading;

    /// <summary>Neither held nor turned down to nothing.</summary>
    public bool IsHeard => !_now.Silent && _now.Hearing is not { Left: 0f, Right: 0f };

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
        (Source, Clip, Volume, Priority, IgnoresFilter, IsSpeech) = (source, clip, volume, source.Priority, source.IgnoreFilter, source.IsSpeech);
        (_at, _wait, _fresh) = (0, (int)(Math.Max(0f, delay) * Mixer.Rate), true);
        Held = IsMain = _fading = false;
        _lowLeft = _lowRight = _highLeft = _highRight = default;
    }

    /// <summary>Lets go of the source, fades out at once and then becomes free.</summary>
    public void Release()
    {
        if (Source is null) return;
        End();
        _fading = !_fresh;
    }

    public void End()
    {
        Source?.Forget(this);
        Source = null;
        _fading = false;
    }

    /// <summary>Moves on without making a sound.</summary>
    public void Advance(int frames)
    {
        _fading = false;
        if (Source is null) return;
        Ask(Source, Hearing.Nothing);
        if (_now.Silent) return;
        Wait(ref frames);
        if (frames > 0) Move(frames * _now.Step);
        _fresh = false;
    }

    /// <summary>Adds this much of the sound to the mix.</summary>
    public void Mix(MixBuffer mix, int frames, in Ear ear, float delta, bool waitForClip)
    {
        if (Source is not null) Ask(Source, Source.Hear(ear, delta));
        var (left, right) = (_now.Hearing.Left * Volume, _now.Hearing.Right * Volume);
        // A source that stands nowhere: what it adds would stay in the filters and silence everybody for good.
        if (!float.IsFinite(left + right) || !double.IsFinite(_now.Step))
        {
            End();
            return;
        }

        var offset = 0;
        if (_fading || _now.Silent)
        {
            // The last moment fades away; then a pause holds the place, and a voice that was let go is free.
            (left, right) = (0f, 0f);
            if (_fresh || _left == 0f && _right == 0f)
            {
                _fading = false;
                return;
            }

            frames = Math.Min(frames, FadeFrames);
        }
        else
        {
            offset = Wait(ref frames);
            if (frames <= 0) return;
        }

        if (_fresh) (_left, _right) = (left, right);
        if (_left != 0f || _right != 0f || left != 0f || right != 0f)
        {
            var channels = waitForClip ? Clip.Channels : Clip.ChannelsIfReady;
            if (channels is null) return;
            Add(mix, channels, offset, frames, left, right);
        }

        (_left, _right, _fresh) = (left, right, false);
        if (_fading) _fading = false;
        else Move(frames * _now.Step);
    }

    private void Ask(SoundSource source, in Hearing hearing)
    {
        var step = Math.Clamp(source.Pitch * hearing.Pitch, 0.01f, 16f) * (double)Clip.Rate / Mixer.Rate;
        var silent = Held || SoundListener.Paused && !source.IgnorePause;
        _now = new Settings(hearing, step, source.HighPass, source.Distortion, IsMain && source.Loop, silent);
        IgnoresFilter = source.IgnoreFilter;
    }

    /// <summary>Takes what is left of the delay from these frames, and says how much that was.</summary>
    private int Wait(ref int frames)
    {
        var waits = Math.Min(_wait, frames);
        _wait -= waits;
        frames -= waits;
        return waits;
    }

    private void Move(double samples)
    {
        _at += samples;
        if (_at < Clip.Count) return;
        if (_now.Loops && Clip.Count > 0) _at %= Clip.Count;
        else End();
    }

    private void Add(MixBuffer mix, float[][] channels, int offset, int frames, float left, float right)
    {
        var first = mix.First.AsSpan(0, frames);
        Read(channels[0], first);
        Shape(first, ref _lowLeft, ref _highLeft);
        var second = first;
        if (channels.Length > 1)
        {
            second = mix.Second.AsSpan(0, frames);
            Read(channels[1], second);
            Shape(second, ref _lowRight, ref _highRight);
        }

        MixBuffer.Add(first, mix.Left.AsSpan(offset, frames), _left, left);
        MixBuffer.Add(second, mix.Right.AsSpan(offset, frames), _right, right);
    }

    private void Shape(Span<float> samples, ref Filter low, ref Filter high)
    {
        if (_now.Distortion > 0f) Overdrive(samples, _now.Distortion);
        if (_now.Hearing.Cutoff < SoundListener.OpenCutoff * 0.9f) low.LowPass(samples, _now.Hearing.Cutoff, Mixer.Rate);
        if (_now.HighPass > 10f) high.HighPass(samples, _now.HighPass, Mixer.Rate);
    }

    /// <summary>Presses loud parts flat, about as loud as before.</summary>
    private static void Overdrive(Span<float> samples, float amount)
    {
        var drive = 1f + 20f * Maths.Clamp01(amount);
        var level = 2f / MathF.Sqrt(drive);
        foreach (ref var sample in samples) sample = drive * sample / (1f + Math.Abs(drive * sample)) * level;
    }

    /// <summary>Reads the clip at its speed, on a smooth curve through the four nearest samples.</summary>
    private void Read(float[] samples, Span<float> into)
    {
        var (at, step, loops) = (_at, _now.Step, _now.Loops);
        if (step == 1 && at == Math.Floor(at) && at + into.Length <= samples.Length)
        {
            samples.AsSpan((int)at, into.Length).CopyTo(into);
            return;
        }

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
