/*
 * Builds sound clips by computing their samples. Each public method passes a fill function to
 * Clip, which allocates the buffer, runs the function and normalizes the result to a peak. Surf,
 * wind and steam go through Loop, which asks for extra samples and blends them into the start.
 * Random generators are created inside the callbacks from fixed seeds, so filling a clip again
 * gives the same sound.
 */
namespace Quellor;

/// <summary>The sounds of a harbour, made in code: surf, wind, steam, a ship's horn, gulls.</summary>
public static class AmbientSynth
{
    private const int Rate = 22_050;
    private const float TwoPi = 6.2831855f;

    /// <summary>A gull's falling cries, by variant.</summary>
    private static readonly (int Cries, float Length, float Gap, float From, float To)[] Gulls =
    [
        (1, 0.52f, 0f,    2_300f, 1_350f),
        (3, 0.14f, 0.07f, 1_900f, 1_500f),
        (2, 0.24f, 0.1f,  2_150f, 1_600f),
    ];

    public static SoundClip GullCry(int variant)
    {
        // Wraps negative numbers too: -1 becomes 2.
        variant = (variant % 3 + 3) % 3;
        var (cries, length, gap, from, to) = Gulls[variant];
        return Clip($"amb_gull{variant}", (gap + length) * cries + 0.15f, 0.7f, samples =>
        {
            var chance = new Random(variant + 900);
            var count = (int)(length * Rate);
            var dull = 0f;
            for (var cry = 0; cry < cries; cry++)
            {
                // Each further cry is 2 % higher, with up to 1.5 % of chance either way.
                var detune = 1f + 0.02f * cry + 0.03f * ((float)chance.NextDouble() - 0.5f);
                var start = (int)((gap + length) * cry * Rate);
                var phase = 0.0;
                for (var i = 0; i < count && start + i < samples.Length; i++)
                {
                    var part = (float)i / count;
                    // Phase is summed step by step because the pitch changes; multiplying the
                    // current pitch by the time would bend it wrongly. The power makes it fall
                    // faster at first: halfway, variant 0 is at about 1715 Hz, not 1825.
                    phase += Math.Tau * (from + (to - from) * MathF.Pow(part, 0.7f)) * detune / Rate;
                    // The fourth harmonic stays under 9.4 kHz, below half the sample rate, so it
                    // doesn't fold back as a false tone.
                    var tone = Math.Sin(phase) + 0.6 * Math.Sin(2 * phase) + 0.35 * Math.Sin(3 * phase) + 0.18 * Math.Sin(4 * phase);
                    var tremolo = 1f + 0.35f * MathF.Sin(TwoPi * 30f * (start + i) / Rate);
                    var hiss = Hiss(chance);
                    // A running average that follows the low part of the noise; hiss minus dull
                    // leaves the high part.
                    dull += (hiss - dull) * 0.5f;
                    samples[start + i] += MathF.Pow(1f - part, 1.5f) * Smooth(part / 0.08f) * (tremolo * (float)tone + 0.4f * (hiss - dull));
                }
            }
        });
    }

    /// <summary>Surf that washes over stones.</summary>
    public static SoundClip SeaWash(int seed, float seconds) => Loop("amb_sea", seed, seconds, 11_025, 0.85f, (samples, length, chance) =>
    {
        float first = 0f, second = 0f, deep = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var hiss = Hiss(chance);
            // The extra samples past length repeat the swell of the beginning, so both sides of
            // the blend in Loop are equally far along.
            var part = (float)(i % length) / length;
            first += (hiss - first) * 0.09f;
            deep = 0.996f * deep + 0.04f * hiss;
            second += (first - second) * 0.09f;
            // Whole numbers of swells, 3 and 2, fit into the loop, so they meet again at its seam.
            // Keep these factors whole.
            var swell = 0.65f * Swell(3f * part + 0.1f) + 0.35f * Swell(2f * part + 0.55f);
            samples[i] = 0.12f * swell * swell * (hiss - first) + 0.55f * deep + second * (0.6f + 1.6f * swell);
        }
    });

    public static SoundClip Wind(int seed, float seconds) => Loop("amb_wind", seed, seconds, 11_025, 0.8f, (samples, length, chance) =>
    {
        float first = 0f, second = 0f, slow = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var hiss = Hiss(chance);
            var turn = TwoPi * (i % length) / length;
            var gust = 0.55f + 0.45f * MathF.Sin(2f * turn + 0.4f) * MathF.Sin(3f * turn + 1.3f);
            // A larger share lets more high noise through, so gusts grow brighter as well as
            // louder. Gust stays within 0.1 and 1, which keeps the share between 0.015 and 0.042.
            var share = 0.012f + 0.03f * gust;
            slow += (hiss - slow) * 0.002f;
            first += (hiss - first) * share;
            second += (first - second) * share;
            samples[i] = 8f * slow + (0.4f + 0.6f * gust) * 6f * second;
        }
    });

    public static SoundClip SteamHiss(int seed, float seconds) => Loop("amb_hiss", seed, seconds, 5_512, 0.7f, (samples, length, chance) =>
    {
        var dull = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var hiss = Hiss(chance);
            dull += (hiss - dull) * 0.35f;
            // Five pulses to a loop, however long it is, so the rate in hertz depends on seconds.
            samples[i] = (hiss - dull) * (0.8f + 0.2f * MathF.Sin(TwoPi * 5f * (i % length) / length));
        }
    });

    /// <summary>A ship's horn far out, with its echoes.</summary>
    public static SoundClip Horn(int seed) => Clip("amb_horn", 6.5f, 0.8f, samples =>
    {
        var low = 92.0 + seed % 3;
        double first = 0, second = 0;
        var dull = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (float)i / Rate;
            var vibrato = 1f + 0.003f * MathF.Sin(TwoPi * 4.3f * t);
            first += Math.Tau * low * vibrato / Rate;
            // A second tone at 1.26 times the first, about a major third above it.
            second += Math.Tau * low * 1.26 * vibrato / Rate;
            var sum = 0f;
            for (var overtone = 1; overtone <= 7; overtone++)
                sum += (float)(Math.Sin(overtone * first) + 0.5 * Math.Sin(overtone * second)) / MathF.Pow(overtone, 1.2f);
            dull += (sum - dull) * 0.18f;
            // Swells in over 0.45 s, holds until 3.9 s, then decays to about half a percent by the
            // end at 6.5 s.
            samples[i] = Smooth(t / 0.45f) * (t < 3.9f ? 1f : MathF.Exp(-2f * (t - 3.9f))) * dull;
        }

        // Echoes read from this copy, or the second one would also repeat the first. They come
        // after 0.45 s and 1.2 s.
        var dry = (float[])samples.Clone();
        for (var i = 9_922; i < samples.Length; i++) samples[i] += 0.3f * dry[i - 9_922];
        for (var i = 26_460; i < samples.Length; i++) samples[i] += 0.14f * dry[i - 26_460];
    });

    /// <summary>A wave that rises fast and drains slowly, once in every 1.</summary>
    private static float Swell(float at)
    {
        at -= MathF.Floor(at);
        // Both branches give 1 at 0.18, so the crest has no step.
        return at < 0.18f ? Smooth(at / 0.18f) : MathF.Exp(-3.2f * (at - 0.18f));
    }

    private static float Hiss(Random chance) => 2f * (float)chance.NextDouble() - 1f;

    /// <summary>
    /// Callers pass values above 1, such as t / 0.45 in Horn, and rely on the result staying at 1.
    /// </summary>
    private static float Smooth(float part) => Maths.SmoothStep(0f, 1f, part);

    private static SoundClip Clip(string name, float seconds, float peak, Action<float[]> fill) => new(name, Rate, seconds, () =>
    {
        var samples = new float[(int)MathF.Ceiling(seconds * Rate)];
        fill(samples);
        Synth.Normalize(samples, peak);
        return [samples];
    });

    /// <summary>What is made beyond the end is laid over the beginning, so the seam can't be heard.</summary>
    private static SoundClip Loop(string name, int seed, float seconds, int fade, float peak, Action<float[], int, Random> fill) => Clip(name, seconds, peak, samples =>
    {
        var raw = new float[samples.Length + fade];
        fill(raw, samples.Length, new Random(seed));
        raw.AsSpan(0, samples.Length).CopyTo(samples);
        for (var i = 0; i < Math.Min(fade, samples.Length); i++)
        {
            var part = (float)i / fade;
            // The first sample is wholly the one that follows the last, so the jump back continues
            // the noise. Square roots keep the loudness even, because the squares of the two
            // weights add up to 1 and unrelated noises add by power.
            samples[i] = MathF.Sqrt(part) * raw[i] + MathF.Sqrt(1f - part) * raw[samples.Length + i];
        }
    });
}
