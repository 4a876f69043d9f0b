namespace Quellor.Engine;

/// <summary>
/// Lets speech be understood in any noise. What is louder than the speaker steps back while he speaks, the deep parts least, so that a fight
/// keeps its weight; and he raises his voice. Where it is quiet enough, nothing changes.
/// </summary>
internal struct SpeechRoom
{
    /// <summary>In decibels: by how much speech is to stand out, how far it is raised for that, and how far the rest steps back at most.</summary>
    private const float StandsOut = 28f, Raised = 9f, StepsBack = 34f, DeepStepsBack = 14f;

    /// <summary>In hertz: what lies below hides no word.</summary>
    private const float Deep = 250f;

    /// <summary>Seconds in which the rest steps back and returns, and for which a loud word and a loud noise count.</summary>
    private const float BackIn = 0.03f, ReturnsIn = 0.25f, WordCounts = 1.5f, NoiseCounts = 0.3f;

    /// <summary>Nobody would hear it anyway.</summary>
    private const float Inaudible = 0.002f;

    private Filter _left, _right;
    private float _word, _noise;
    private Share _was, _now;

    /// <summary>What is added to speech and taken from the rest, in decibels.</summary>
    private readonly record struct Share(float Speech, float Rest, float Deep);

    /// <summary>All is as loud as it was before somebody spoke.</summary>
    public readonly bool AtRest => _now.Rest + _now.Speech < 0.05f;

    /// <summary>What signals keep of their loudness, at the beginning and at the end of what was added last. They are short and plain, and heard though they step back.</summary>
    public readonly (float From, float Until) Signals => (Gain(-_was.Deep), Gain(-_now.Deep));

    /// <summary>Adds what is said to everything else.</summary>
    /// <param name="speaks">False after the last word, while the rest returns.</param>
    public void Add(MixBuffer speech, bool speaks, Span<float> left, Span<float> right, int rate)
    {
        var seconds = (float)left.Length / rate;
        var wordsLeft = speech.Left.AsSpan(0, left.Length);
        var wordsRight = speech.Right.AsSpan(0, left.Length);
        _word = speaks ? Follow(_word, Math.Max(Loudness(wordsLeft), Loudness(wordsRight)), seconds / WordCounts) : 0f;
        var hidden = _word > Inaudible ? StandsOut + 20f * MathF.Log10(Math.Max(_noise, 1e-6f) / _word) : 0f;
        var back = Math.Clamp(hidden - Raised, 0f, StepsBack);
        _was = _now;
        _now = new Share(Glide(_was.Speech, Math.Clamp(hidden, 0f, Raised)), Glide(_was.Rest, back), Glide(_was.Deep, Math.Min(back, DeepStepsBack)));
        var spare = speech.First.AsSpan(0, left.Length);
        var noise = Math.Max(Blend(left, wordsLeft, ref _left, spare, _was, _now, rate), Blend(right, wordsRight, ref _right, spare, _was, _now, rate));
        _noise = Follow(_noise, noise, seconds / NoiseCounts);

        float Glide(float from, float to) => to + (from - to) * MathF.Exp(-seconds / (to > from ? BackIn : ReturnsIn));
    }

    /// <returns>How loud the rest was, without its deep part.</returns>
    private static float Blend(Span<float> rest, ReadOnlySpan<float> words, ref Filter filter, Span<float> deep, in Share from, in Share to, int rate)
    {
        rest.CopyTo(deep);
        filter.LowPass(deep, Deep, rate);
        var (word, high, low) = (Gain(from.Speech), Gain(-from.Rest), Gain(-from.Deep));
        var step = 1f / rest.Length;
        var (wordStep, highStep, lowStep) = ((Gain(to.Speech) - word) * step, (Gain(-to.Rest) - high) * step, (Gain(-to.Deep) - low) * step);
        var sum = 0f;
        for (var i = 0; i < rest.Length; i++, word += wordStep, high += highStep, low += lowStep)
        {
            var clear = rest[i] - deep[i];
            sum += clear * clear;
            rest[i] = clear * high + deep[i] * low + words[i] * word;
        }

        return MathF.Sqrt(sum * step);
    }

    /// <summary>Up at once, down slowly.</summary>
    private static float Follow(float before, float now, float share) => now > before ? now : now + (before - now) * MathF.Exp(-share);

    private static float Loudness(ReadOnlySpan<float> samples)
    {
        var sum = 0f;
        foreach (var sample in samples) sum += sample * sample;
        return MathF.Sqrt(sum / Math.Max(1, samples.Length));
    }

    private static float Gain(float decibels) => MathF.Pow(10f, decibels / 20f);
}
