namespace Quellor.Engine;

/// <summary>
/// Lets speech be understood in any noise. Where the rest is louder than the speaker, its middle steps back while he speaks, for there the words
/// are. The thump and the crack of a shot stay, so that a fight remains one. He raises his voice too, and where all that isn't enough he
/// shouts. Room is made while he draws breath, for a word whose beginning is hidden isn't understood. Where it is quiet enough, nothing changes.
/// </summary>
internal struct SpeechRoom
{
    /// <summary>Seconds that everybody who speaks waits before his first word.</summary>
    public const float Breath = 0.12f;

    /// <summary>In decibels: by how much speech is to stand out, how far it is raised for that, and how far the rest steps back at most: its middle, and what lies around that.</summary>
    private const float StandsOut = 28f, Raised = 9f, StepsBack = 20f, EdgesStepBack = 3f;

    /// <summary>In decibels: by how much more a shout is raised.</summary>
    private const float Shouted = 3f;

    /// <summary>In hertz: what lies below and above hides no word.</summary>
    private const float Deep = 200f, Sharp = 6_500f;

    /// <summary>Seconds in which the rest steps back and returns, and for which a loud word and a loud noise count.</summary>
    private const float BackIn = 0.04f, ReturnsIn = 0.25f, WordCounts = 1.5f, NoiseCounts = 0.3f;

    /// <summary>Nobody would hear it anyway.</summary>
    private const float Inaudible = 0.002f;

    /// <summary>So loud somebody is taken to be while he draws breath.</summary>
    private const float Expected = 0.08f;

    private Side _left, _right;
    private float _word, _noise;
    private Share _was, _now;

    /// <summary>What is added to speech and taken from the rest, in decibels.</summary>
    private readonly record struct Share(float Speech, float Rest, float Edges);

    /// <summary>What one ear hears.</summary>
    private struct Side
    {
        private Filter _noise, _deep, _deeper, _sharp, _sharper, _sharpest;

        /// <returns>How loud the rest was where it hides words.</returns>
        public float Blend(Span<float> rest, Span<float> words, Span<float> first, Span<float> second, in Share from, in Share to, int rate)
        {
            rest.CopyTo(first);
            _noise.HighPass(first, Deep, rate);
            var noise = Loudness(first);
            rest.CopyTo(first);
            _deep.LowPass(first, Deep, rate);
            _deeper.LowPass(first, Deep, rate);
            rest.CopyTo(second);
            _sharp.HighPass(second, Sharp, rate);
            _sharper.HighPass(second, Sharp, rate);
            _sharpest.HighPass(second, Sharp, rate);
            var (all, edges, word) = (Gain(-from.Rest), Gain(-from.Edges), Gain(from.Speech));
            var step = 1f / rest.Length;
            var (allStep, edgesStep, wordStep) = ((Gain(-to.Rest) - all) * step, (Gain(-to.Edges) - edges) * step, (Gain(to.Speech) - word) * step);
            for (var i = 0; i < rest.Length; i++, all += allStep, edges += edgesStep, word += wordStep)
                rest[i] = rest[i] * all + (first[i] + second[i]) * (edges - all) + words[i] * word;
            return noise;
        }
    }

    /// <summary>All is as loud as it was before somebody spoke.</summary>
    public readonly bool AtRest => _now.Rest + _now.Speech < 0.05f;

    /// <summary>What signals keep of their loudness, at the beginning and at the end of what was added last. They are short and plain, and step back half as far.</summary>
    public readonly (float From, float Until) Signals => (Gain(-_was.Rest / 2f), Gain(-_now.Rest / 2f));

    /// <summary>Adds what is said to everything else.</summary>
    /// <param name="speaks">False after the last word, while the rest returns.</param>
    public void Add(MixBuffer speech, bool speaks, Span<float> left, Span<float> right, int rate)
    {
        var seconds = (float)left.Length / rate;
        var wordsLeft = speech.Left.AsSpan(0, left.Length);
        var wordsRight = speech.Right.AsSpan(0, left.Length);
        _word = speaks ? Follow(_word > 0f ? _word : Expected, Math.Max(Loudness(wordsLeft), Loudness(wordsRight)), seconds / WordCounts) : 0f;
        var hidden = _word > Inaudible ? StandsOut + 20f * MathF.Log10(Math.Max(_noise, 1e-6f) / _word) : 0f;
        var back = Math.Clamp(hidden - Raised, 0f, StepsBack);
        var shout = Math.Clamp(hidden - Raised - StepsBack, 0f, Shouted);
        _was = _now;
        _now = new Share(Glide(_was.Speech, Math.Clamp(hidden, 0f, Raised) + shout), Glide(_was.Rest, back), Glide(_was.Edges, Math.Min(back, EdgesStepBack)));
        var first = speech.First.AsSpan(0, left.Length);
        var second = speech.Second.AsSpan(0, left.Length);
        var noise = Math.Max(_left.Blend(left, wordsLeft, first, second, _was, _now, rate), _right.Blend(right, wordsRight, first, second, _was, _now, rate));
        _noise = Follow(_noise, noise, seconds / NoiseCounts);

        float Glide(float from, float to) => to + (from - to) * MathF.Exp(-seconds / (to > from ? BackIn : ReturnsIn));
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
