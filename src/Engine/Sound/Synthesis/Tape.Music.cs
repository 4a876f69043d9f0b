/*
 * Adds a sustained note straight into the tape's samples, reading one timbre at two slightly
 * different speeds under a shared envelope.
 */
namespace Quellor.Engine;

/// <summary>Notes that are held.</summary>
public sealed partial class Tape
{
    /// <summary>A note that swells, stays and goes. Two players a little apart make it live.</summary>
    public Tape Note(float at, float level, float hertz, float attack, float hold, float release, Timbre timbre)
    {
        var start = (int)(at * Mixer.Rate);
        // A note that overruns the tape is cut here, and since the release counts back from this
        // number, it still fades out.
        var count = Math.Min((int)((attack + hold + release) * Mixer.Rate), Samples.Length - start);
        var (first, second) = (Chance.Range(0f, 0.99f), Chance.Range(0f, 0.99f));
        // At 440 hertz these run at about 439.3 and 440.7, so the pair beats some 1.4 times a
        // second.
        var (firstStep, secondStep) = (hertz * 0.9985f / Mixer.Rate, hertz * 1.0017f / Mixer.Rate);
        var (rise, fall) = (1f / Math.Max(1f, attack * Mixer.Rate), 1f / Math.Max(1f, release * Mixer.Rate));
        for (var i = 0; i < count; i++)
        {
            first += firstStep;
            second += secondStep;
            if (first >= 1f) first -= 1f;
            if (second >= 1f) second -= 1f;
            var loudness = Math.Min(1f, Math.Min(i * rise, (count - i) * fall));
            Samples[start + i] += level * 0.5f * loudness * loudness * (timbre.At(first) + timbre.At(second));
        }

        return this;
    }
}
