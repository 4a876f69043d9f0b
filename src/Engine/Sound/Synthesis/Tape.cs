namespace Quellor.Engine;

/// <summary>
/// A strip of samples on which sounds are built layer by layer: hiss, tones, struck metal, then what colours the whole.
/// Times are seconds, levels are the peak a layer reaches, frequencies are hertz. Equal seeds give equal tapes.
/// </summary>
public sealed partial class Tape
{
    /// <summary>After this many decay times nothing is left to hear.</summary>
    private const float Inaudible = 8f;

    private readonly int _seed;

    public Tape(float seconds, int seed = 1) : this(new float[(int)MathF.Ceiling(seconds * Mixer.Rate)], seed)
    {
    }

    private Tape(float[] samples, int seed) => (Samples, _seed, Chance) = (samples, seed, new WhiteNoise(seed));

    public float[] Samples { get; }

    /// <summary>For whatever differs from take to take.</summary>
    public WhiteNoise Chance { get; }

    /// <summary>Hiss between two frequencies that sets in, and dies away.</summary>
    public Tape Hiss(float at, float level, float attack, float decay, float low, float high)
    {
        var layer = Layer(at, attack + decay * Inaudible);
        foreach (ref var sample in layer.AsSpan()) sample = Chance.Next();
        Band(layer, low, high);
        Swell(layer, attack, decay);
        return Add(layer, at, level);
    }

    /// <summary>A tone that slides from one pitch to another within a time, and dies away.</summary>
    /// <param name="edge">0 is a pure tone, 1 almost a square.</param>
    public Tape Tone(float at, float level, float from, float to, float slide, float attack, float decay, float edge = 0f)
    {
        var layer = Layer(at, attack + decay * Inaudible);
        var phase = 0f;
        var slideSamples = Math.Max(1f, slide * Mixer.Rate);
        for (var i = 0; i < layer.Length; i++)
        {
            var part = Math.Min(1f, i / slideSamples);
            phase += (from + (to - from) * part * (2f - part)) / Mixer.Rate;
            phase -= MathF.Floor(phase);
            layer[i] = edge <= 0f ? MathF.Sin(phase * MathF.Tau) : MathF.Tanh(MathF.Sin(phase * MathF.Tau) * (1f + edge * 12f));
        }

        Swell(layer, attack, decay);
        return Add(layer, at, level);
    }

    /// <summary>A stiff thing that is struck: each of its tones dies away, the higher the sooner.</summary>
    public Tape Strike(float at, float level, float decay, params ReadOnlySpan<float> tones)
    {
        var layer = Layer(at, decay * Inaudible);
        foreach (var tone in tones)
        {
            var pitch = tone * Chance.Range(0.985f, 1.015f);
            var fade = MathF.Exp(-1f / (decay * MathF.Sqrt(tones[0] / tone) * Mixer.Rate));
            // A pair of numbers that turns by one sample's angle costs far less than a sine.
            var (turnSin, turnCos) = MathF.SinCos(MathF.Tau * pitch / Mixer.Rate);
            var (turnX, turnY) = (turnCos * fade, turnSin * fade);
            var (x, y) = (Chance.Range(0.5f, 1f), 0f);
            foreach (ref var sample in layer.AsSpan())
            {
                sample += y;
                (x, y) = (x * turnX - y * turnY, x * turnY + y * turnX);
            }
        }

        return Add(layer, at, level);
    }

    /// <summary>Many little hits strewn over a while, most of them early: debris, gravel, sparks.</summary>
    public Tape Scatter(float at, float level, int count, float over, float decay, float low, float high)
    {
        for (var i = 0; i < count; i++)
        {
            var place = Chance.Range(0f, 1f);
            var pitch = Chance.Range(0.7f, 1.4f);
            Hiss(at + place * place * over, level * Chance.Range(0.25f, 1f) * (1f - 0.7f * place), 0.0005f, decay * Chance.Range(0.5f, 1.5f), low * pitch, high * pitch);
        }

        return this;
    }

    /// <summary>Lays another tape over this one, at any speed.</summary>
    public Tape Lay(Tape other, float at = 0f, float level = 1f, float speed = 1f) => Lay(other.Samples, at, level, speed);

    /// <summary>Lays a recording over this tape.</summary>
    public Tape Lay(SoundClip clip, float at = 0f, float level = 1f) => Lay(clip.Samples, at, level, (float)clip.Rate / Mixer.Rate);

    private Tape Lay(ReadOnlySpan<float> other, float at, float level, float speed)
    {
        var start = (int)(at * Mixer.Rate);
        for (var i = Math.Max(0, start); i < Samples.Length; i++)
        {
            var place = (i - start) * speed;
            var index = (int)place;
            if (index + 1 >= other.Length) break;
            Samples[i] += level * (other[index] + (other[index + 1] - other[index]) * (place - index));
        }

        return this;
    }

    /// <summary>Presses loud parts flat: punch and grit.</summary>
    public Tape Drive(float amount)
    {
        foreach (ref var sample in Samples.AsSpan()) sample = MathF.Tanh(sample * amount);
        return this;
    }

    public Tape Low(float cutoff)
    {
        new Filter().LowPass(Samples, cutoff, Mixer.Rate);
        return this;
    }

    public Tape High(float cutoff)
    {
        new Filter().HighPass(Samples, cutoff, Mixer.Rate);
        return this;
    }

    /// <summary>Fades in and out at the ends.</summary>
    public Tape Fade(float begin, float end)
    {
        for (var i = 0; i < Samples.Length; i++)
            Samples[i] *= Math.Min(1f, Math.Min(i / Math.Max(1f, begin * Mixer.Rate), (Samples.Length - 1 - i) / Math.Max(1f, end * Mixer.Rate)));
        return this;
    }

    /// <summary>Makes loudness follow a curve over the tape's seconds.</summary>
    public Tape Shape(Curve loudness)
    {
        const int grain = 64;
        for (var i = 0; i < Samples.Length; i += grain)
        {
            var (from, to) = (loudness.At((float)i / Mixer.Rate), loudness.At((float)(i + grain) / Mixer.Rate));
            for (var j = i; j < Math.Min(i + grain, Samples.Length); j++) Samples[j] *= from + (to - from) * (j - i) / grain;
        }

        return this;
    }

    /// <summary>Finishes the tape: no offset, a soft end, and its loudest sample at this height.</summary>
    public float[] Master(float peak)
    {
        High(18f);
        Fade(0f, 0.01f);
        Synth.Normalize(Samples, peak);
        return Samples;
    }

    private float[] Layer(float at, float length) =>
        new float[Math.Clamp((int)(length * Mixer.Rate), 0, Math.Max(0, Samples.Length - (int)(Math.Max(0f, at) * Mixer.Rate)))];

    private Tape Add(float[] layer, float at, float level)
    {
        if (layer.Length == 0) return this;
        Synth.Normalize(layer, level);
        var target = Samples.AsSpan((int)(Math.Max(0f, at) * Mixer.Rate));
        for (var i = 0; i < layer.Length; i++) target[i] += layer[i];
        return this;
    }

    private static void Band(float[] samples, float low, float high)
    {
        if (high < Mixer.Rate * 0.45f) new Filter().LowPass(samples, high, Mixer.Rate);
        if (low <= 0f) return;
        new Filter().HighPass(samples, low, Mixer.Rate);
        new Filter().HighPass(samples, low, Mixer.Rate);
    }

    private static void Swell(float[] samples, float attack, float decay)
    {
        var rise = (int)(attack * Mixer.Rate);
        for (var i = 0; i < Math.Min(rise, samples.Length); i++) samples[i] *= (float)i / rise;
        var (loudness, fade) = (1f, MathF.Exp(-1f / (decay * Mixer.Rate)));
        for (var i = rise; i < samples.Length; i++, loudness *= fade) samples[i] *= loudness;
    }
}
