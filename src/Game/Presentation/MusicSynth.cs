/*
 * Fills float buffers at 22,050 samples a second with noise, beeps and a muttering voice. Click
 * evaluates a small function of time and noise for the two short sounds, while RadioBed carries
 * pitch, syllables and two resonators from sample to sample. Both finish with BandPass and then
 * Synth.Normalize, so the factors in the formulas set the balance between parts, not the final
 * level. Random numbers come from one Random per call, so adding, dropping or reordering a draw
 * changes what a seed sounds like.
 */
namespace Quellor;

/// <summary>The sounds of a field radio, made in code: the clicks before and after a message, and the static under it. A seed always gives the same.</summary>
public static class MusicSynth
{
    public const int Rate = 22_050;

    /// <summary>Hz that get through the radio.</summary>
    private const float Low = 350f, High = 3_000f;

    /// <summary>
    /// Has to stay a power of two, because S wraps its index with the mask TableSize - 1.
    /// </summary>
    private const int TableSize = 4_096;

    private static readonly float[] Sines = [.. Enumerable.Range(0, TableSize).Select(static i => (float)Math.Sin(Math.Tau * i / TableSize))];

    /// <summary>A burst of noise with a short beep in it.</summary>
    public static float[] RadioOpen(int seed) => Click(seed, 0.16f, 0.8f, static (t, noise) =>
        MathF.Exp(-t / 0.035f) * noise * 0.8f + (t is > 0.03f and < 0.075f ? 0.5f * S(1_850 * t) : 0f));

    /// <summary>A beep that ends in a hiss.</summary>
    public static float[] RadioClose(int seed) => Click(seed, 0.14f, 0.75f, static (t, noise) =>
        (t < 0.045f ? 0.55f * S(1_250 * t) : 0f) + (t > 0.04f ? noise * 0.7f * MathF.Exp(-(t - 0.04f) / 0.03f) : 0f));

    /// <summary>Static, and somebody muttering behind it whom nobody could understand.</summary>
    public static float[] RadioBed(int seed, float seconds)
    {
        var (samples, chance) = (new float[(int)(seconds * Rate)], new Random(seed));
        var (first, second) = (new Resonator(0.97f), new Resonator(0.975f));
        var (firstHz, secondHz, voice) = (650f, 1_250f, 0f);
        double pitch = 0, segment = 0;
        var speaks = false;
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (float)i / Rate;
            var hiss = Noise(chance);
            // Starts at 0, so the very first sample ends a pause and opens a syllable.
            if ((segment -= 1.0 / Rate) <= 0)
            {
                var length = chance.NextDouble();
                if (speaks)
                {
                    // A pause: 0.28 s in 18 of 100 cases, as between words, otherwise 0.05 to 0.1
                    // s. Syllables last 0.09 to 0.22 s.
                    segment = length < 0.18 ? 0.28 : 0.05 + 0.05 * chance.NextDouble();
                }
                else
                {
                    (firstHz, secondHz) = (500f + 350f * (float)chance.NextDouble(), 1_100f + 600f * (float)chance.NextDouble());
                    segment = 0.09 + 0.13 * length;
                }

                speaks = !speaks;
            }

            // Sums up turns instead of multiplying time by the pitch, so the wandering pitch (100
            // to 136 Hz) makes no jumps in the wave.
            pitch += (118 + 12 * S(0.7 * t) + 6 * S(3.1 * t)) / Rate;
            var throat = 0.25f * hiss + (float)(2 * (pitch - Math.Floor(pitch)) - 1);
            var murmur = first.Pass(throat, firstHz) + 0.6f * second.Pass(throat, secondHz);
            // At 22,050 samples a second this makes about 20 crackles a second.
            var crackle = chance.NextDouble() < 0.0009 ? 3f * hiss : 0f;
            // Closes 0.4 % of the gap per sample, so the voice swells and fades over some 11 ms
            // instead of clicking on and off.
            voice += ((speaks ? 1f : 0f) - voice) * 0.004f;
            samples[i] = (0.25f * hiss + voice * murmur * 0.09f + crackle) * Math.Min(1f, t / 0.05f) * Math.Min(1f, (seconds - t) / 0.08f);
        }

        BandPass(samples, 300f, 3_200f);
        Synth.Normalize(samples, 0.7f);
        return samples;
    }

    /// <summary>A sine by its turns; one whole turn is one period.</summary>
    public static float S(double turns) => Sines[(int)((turns - Math.Floor(turns)) * TableSize) & (TableSize - 1)];

    private static float[] Click(int seed, float seconds, float peak, Func<float, float, float> at)
    {
        var (samples, chance) = (new float[Maths.RoundToInt(seconds * Rate)], new Random(seed));
        for (var i = 0; i < samples.Length; i++) samples[i] = at((float)i / Rate, Noise(chance));
        BandPass(samples, Low, High);
        Synth.Normalize(samples, peak);
        return samples;
    }

    private static float Noise(Random chance) => 2f * (float)chance.NextDouble() - 1f;

    private static void BandPass(float[] samples, float low, float high)
    {
        // Smoothing factors of two one-pole filters; 3,000 Hz gives about 0.57 and 350 Hz about
        // 0.095.
        var (a, b) = (1f - MathF.Exp(-MathF.Tau * high / Rate), 1f - MathF.Exp(-MathF.Tau * low / Rate));
        float below = 0f, deep = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            below += a * (samples[i] - below);
            deep += b * (below - deep);
            // What passes under the high limit, less what passes under the low one, leaves the
            // band between.
            samples[i] = below - deep;
        }
    }

    /// <summary>Rings at one pitch, like a mouth.</summary>
    private struct Resonator(float ring)
    {
        /// <summary>
        /// The last two outputs. Pass changes them in place, so it has to be called on the variable
        /// itself; a copy of the struct would forget them.
        /// </summary>
        private float _last, _before;

        public float Pass(float sample, float hz)
        {
            // The quarter turn makes a cosine of S. Ring has to stay below 1, or the feedback
            // would not die away.
            var now = (1f - ring) * sample + 2f * ring * S(hz / Rate + 0.25) * _last - ring * ring * _before;
            (_before, _last) = (_last, now);
            return now;
        }
    }
}
