namespace Quellor.Engine;

/// <summary>What surrounds a sound: rooms, streets, open country.</summary>
public sealed partial class Tape
{
    /// <summary>Adds the answer of a space.</summary>
    /// <param name="gap">Seconds until the nearest wall answers.</param>
    /// <param name="decay">How long it goes on; hard rooms and valleys ring long.</param>
    /// <param name="cutoff">Far walls, leaves and curtains swallow what is above.</param>
    /// <param name="thin">What lies below doesn't come back; keeps fast fire from turning to mud.</param>
    public Tape Space(float level, float gap, float decay, float cutoff, float thin = 60f)
    {
        var noise = new WhiteNoise(_seed ^ 0x5EED);
        var echo = new float[(int)((gap + decay * 5f) * Mixer.Rate)];
        var start = (int)(gap * Mixer.Rate);
        for (var i = start; i < echo.Length; i++)
        {
            var t = (float)(i - start) / Mixer.Rate;
            echo[i] = 0.15f * noise.Next() * MathF.Exp(-t / decay) * Math.Min(1f, t / (gap + 0.004f));
        }

        // The first walls answer one by one, before all melts together.
        for (var wall = 0; wall < 7; wall++)
        {
            var at = (int)((gap + noise.Range(0f, 1f) * decay * 0.6f) * Mixer.Rate);
            if (at < echo.Length) echo[at] += noise.Range(0.5f, 1f) * MathF.Exp(-wall * 0.35f) * (wall % 2 == 0 ? 1f : -1f) * 3f;
        }

        Band(echo, thin, cutoff);
        var answer = Fourier.Convolve(Samples, echo);
        var peak = 1e-4f;
        foreach (var sample in Samples) peak = Math.Max(peak, Math.Abs(sample));
        Synth.Normalize(answer, peak * level);
        for (var i = 0; i < Samples.Length; i++) Samples[i] += answer[i];
        return this;
    }

    /// <summary>Makes the tape's end run into its beginning, so that it can be looped. What lies in the last part is laid over the first.</summary>
    /// <returns>The tape without that last part.</returns>
    public Tape Loop(float overlap)
    {
        var count = (int)(overlap * Mixer.Rate);
        var looped = new Tape(Samples[..^count], _seed);
        for (var i = 0; i < Math.Min(count, looped.Samples.Length); i++)
        {
            var part = (float)i / count;
            looped.Samples[i] = MathF.Sqrt(part) * Samples[i] + MathF.Sqrt(1f - part) * Samples[looped.Samples.Length + i];
        }

        return looped;
    }
}
