/*
 * Measures how well recorded lines can be matched to their speakers by sound alone, and prints a
 * score for each speaker. Judge has Listen turn each recording into a row of marks, the bands
 * first and the pitch last. Spread then needs the marks of all lines before Guess can weigh one
 * line against each speaker's averages. No state is kept between calls.
 */
using Quellor.Content;

namespace Quellor.Desktop;

/// <summary>
/// Tells speakers apart as an ear does that doesn't know their words: by the colour of the voice and by its pitch. Each line is guessed from
/// all the others.
/// </summary>
internal static class VoiceTimbre
{
    private const int Frame = 2_048, Thinned = 8, Bands = 18;
    private const float Lowest = 120f, Highest = 6_000f;

    /// <summary>A voice's pitch counts as much as this many bands.</summary>
    private const float PitchWeight = 4f;

    public static void Judge(string folder, bool radio)
    {
        var lines = SpokenLines.All.AsParallel().AsOrdered().WithDegreeOfParallelism(4)
            .Select(line => (line.Who, Marks: Listen(OpusFile.Open(line.Key, File.ReadAllBytes(Path.Combine(folder, line.File))), radio))).ToArray();
        var spread = Spread(lines);
        var all = 0;
        foreach (var speaker in lines.GroupBy(line => line.Who))
        {
            // Guess leaves out the line itself by comparing array references, so a speaker with a
            // single line has no group left and can't be recognised.
            var guesses = speaker.Select(line => Guess(line.Marks, lines, spread)).ToArray();
            var right = guesses.Count(who => who == speaker.Key);
            var other = guesses.Where(who => who != speaker.Key).GroupBy(who => who.Name).MaxBy(group => group.Count());
            // Averaging logarithms gives the geometric mean: 100 and 400 Hz make 200.
            var pitch = MathF.Exp(speaker.Average(line => line.Marks[^1]));
            Console.WriteLine($"{speaker.Key.Name}: known in {right} of {guesses.Length} lines, {pitch:0} Hz{(other is null ? "" : $", else taken for {other.Key}")}");
            all += right;
        }

        Console.WriteLine($"All: {100 * all / lines.Length} %");
    }

    /// <summary>The nearest speaker, as known from his other lines.</summary>
    private static Speaker Guess(float[] marks, (Speaker Who, float[] Marks)[] lines, float[] spread) =>
        lines.Where(line => line.Marks != marks).GroupBy(line => line.Who).MinBy(speaker =>
        {
            var away = 0f;
            for (var i = 0; i < marks.Length; i++)
            {
                // Measured in usual variations: a band 0.6 off with a spread of 0.3 adds 4, the
                // pitch 16.
                var apart = (marks[i] - speaker.Average(line => line.Marks[i])) / spread[i];
                away += apart * apart * (i == Bands ? PitchWeight : 1f);
            }

            return away;
        })!.Key;

    /// <summary>How much each mark changes from line to line of one speaker.</summary>
    private static float[] Spread((Speaker Who, float[] Marks)[] lines)
    {
        var result = new float[Bands + 1];
        foreach (var speaker in lines.GroupBy(line => line.Who))
        foreach (var line in speaker)
            for (var i = 0; i < result.Length; i++) result[i] += MathF.Pow(line.Marks[i] - speaker.Average(other => other.Marks[i]), 2f);
        // The small addend keeps Guess from dividing by zero where a mark never varies.
        return Array.ConvertAll(result, sum => MathF.Sqrt(sum / lines.Length) + 1e-3f);
    }

    /// <summary>The loudness of each band against all of them, and the pitch, both as logarithms.</summary>
    private static float[] Listen(SoundClip clip, bool radio)
    {
        // The radio changes samples in place, so it works on a copy.
        var (samples, marks, pitches) = (clip.Samples.ToArray(), new float[Bands + 1], new List<float>());
        if (radio) VoiceListener.SendByRadio(samples, clip.Rate);
        var (real, imaginary, frames) = (new float[Frame], new float[Frame], 0);
        var hum = Thin(samples, clip.Rate);
        // Frames below 0.3 of the whole clip's strength are skipped, so pauses don't colour the
        // marks.
        var loud = 0.3f * Strength(samples);
        for (var start = 0; start + Frame <= samples.Length; start += Frame / 2)
        {
            if (Strength(samples.AsSpan(start, Frame)) < loud) continue;
            frames++;
            // Fading both ends of the frame keeps its cut edges from smearing power into other
            // bands.
            for (var i = 0; i < Frame; i++) real[i] = samples[start + i] * (0.5f - 0.5f * MathF.Cos(MathF.Tau * i / Frame));
            Array.Clear(imaginary);
            Fourier.Transform(real, imaginary);
            for (var i = 0; i < Bands; i++) marks[i] += MathF.Log(Power(real, imaginary, i, clip.Rate) + 1e-6f);
            if (Pitch(hum.AsSpan(start / Thinned, Frame / Thinned), clip.Rate / Thinned) is > 0f and var pitch) pitches.Add(pitch);
        }

        // The pitch's place is still 0 here, so the sum holds only bands. Subtracting the mean
        // cancels volume, which shifts all logarithms alike.
        var mean = marks.Sum() / Bands;
        for (var i = 0; i < Bands; i++) marks[i] = (marks[i] - mean) / Math.Max(frames, 1);
        pitches.Sort();
        // The median shrugs off a few frames heard an octave wrong. Without any pitch, 100 Hz
        // stands in.
        marks[Bands] = MathF.Log(pitches.Count > 0 ? pitches[pitches.Count / 2] : 100f);
        return marks;
    }

    private static float Strength(ReadOnlySpan<float> samples)
    {
        var sum = 0f;
        foreach (var sample in samples) sum += sample * sample;
        return MathF.Sqrt(sum / samples.Length);
    }

    /// <summary>What is left of it below 800 Hz, with fewer samples.</summary>
    private static float[] Thin(float[] samples, int rate)
    {
        // Filtering comes before dropping samples, or higher tones would fold down into the hum.
        var low = (float[])samples.Clone();
        new Filter().LowPass(low, 800f, rate);
        var result = new float[samples.Length / Thinned];
        for (var i = 0; i < result.Length; i++) result[i] = low[i * Thinned];
        return result;
    }

    private static float Power(float[] real, float[] imaginary, int band, int rate)
    {
        // Edges grow by a constant ratio, about 1.24. At 48,000 samples a second band 0 starts at
        // bin 5; each band gets at least one bin.
        int Bin(int edge) => (int)(Lowest * MathF.Pow(Highest / Lowest, (float)edge / Bands) * Frame / rate);
        var (from, to, sum) = (Bin(band), Math.Max(Bin(band + 1), Bin(band) + 1), 0f);
        for (var i = from; i < to; i++) sum += real[i] * real[i] + imaginary[i] * imaginary[i];
        return sum / (to - from);
    }

    /// <summary>In hertz, or 0 where nothing hums.</summary>
    private static float Pitch(ReadOnlySpan<float> hum, int rate)
    {
        // Lags span roughly 70 to 300 Hz. The fixed length gives every lag equally many pairs and
        // keeps i + lag inside the frame.
        var (best, strongest, length) = (0, 0.35f, hum.Length - rate / 70);
        for (var lag = rate / 300; lag < rate / 70; lag++)
        {
            // The ratio reaches 1 for a perfect repeat; the tiny start avoids 0 / 0 in silence.
            var (alike, whole) = (0f, 1e-9f);
            for (var i = 0; i < length; i++)
            {
                alike += hum[i] * hum[i + lag];
                whole += 0.5f * (hum[i] * hum[i] + hum[i + lag] * hum[i + lag]);
            }

            // Twice the time fits as well: it has to be clearly better.
            if (alike / whole > strongest * 1.05f) (best, strongest) = (lag, alike / whole);
        }

        // At 6,000 samples a second, a best lag of 50 means 120 Hz.
        return best > 0 ? (float)rate / best : 0f;
    }
}
