namespace Quellor.Engine;

/// <summary>The three resonances of a mouth that make a vowel, in hertz.</summary>
public readonly record struct Vowel(float First, float Second, float Third)
{
    public static readonly Vowel A = new(750f, 1150f, 2500f);
    public static readonly Vowel E = new(480f, 1850f, 2550f);
    public static readonly Vowel I = new(290f, 2200f, 2950f);
    public static readonly Vowel O = new(460f, 850f, 2450f);
    public static readonly Vowel U = new(320f, 750f, 2300f);

    public static Vowel Between(Vowel from, Vowel to, float part) => new(
        Maths.Lerp(from.First, to.First, part), Maths.Lerp(from.Second, to.Second, part), Maths.Lerp(from.Third, to.Third, part));
}

/// <summary>People: vocal cords that buzz, and a mouth that shapes it.</summary>
public sealed partial class Tape
{
    /// <summary>One syllable that glides from vowel to vowel and from pitch to pitch.</summary>
    /// <param name="strain">From a soft voice, 0, to a hoarse shout, 1.</param>
    /// <param name="size">Of the mouth: a child or small animal has more than 1, a giant less.</param>
    public Tape Voice(float at, float level, float length, Vowel from, Vowel to, float pitchFrom, float pitchTo, float strain, float size = 1f)
    {
        var layer = Layer(at, length);
        var first = new Resonance();
        var second = new Resonance();
        var third = new Resonance();
        var (phase, shake, dull) = (0f, 0f, 0f);
        for (var i = 0; i < layer.Length; i++)
        {
            var part = (float)i / layer.Length;
            if (i % 32 == 0)
            {
                var vowel = Vowel.Between(from, to, Maths.SmoothStep(0f, 1f, part));
                first.Tune(vowel.First * size, 90f + 70f * strain);
                second.Tune(vowel.Second * size, 110f + 90f * strain);
                third.Tune(vowel.Third * size, 160f + 100f * strain);
            }

            // Cords never beat quite evenly, and less so under strain.
            shake += (Chance.Next() - shake) * 0.004f;
            phase += (pitchFrom + (pitchTo - pitchFrom) * part) * (1f + shake * (0.3f + 1.4f * strain)) / Mixer.Rate;
            phase -= MathF.Floor(phase);
            var pulse = phase < 0.4f ? MathF.Sin(phase / 0.4f * MathF.PI) : -0.25f * (1f - phase);
            dull += (pulse - dull) * (0.25f + 0.5f * strain);
            var breath = Chance.Next() * (0.04f + 0.16f * strain) * (0.4f + Math.Max(0f, pulse));
            var source = dull + breath;
            var sound = 0.8f * first.Next(source) + second.Next(source) + 0.75f * third.Next(source);
            layer[i] = MathF.Tanh(sound * (1f + 2f * strain)) * Math.Min(1f, part / 0.08f) * Math.Min(1f, (1f - part) / 0.25f);
        }

        new Filter().HighPass(layer, 140f, Mixer.Rate);
        return Add(layer, at, level);
    }

    /// <summary>A hollow that rings at one frequency.</summary>
    private struct Resonance
    {
        private float _a, _b, _gain, _last, _before;

        public void Tune(float frequency, float width)
        {
            var radius = MathF.Exp(-MathF.PI * width / Mixer.Rate);
            _a = 2f * radius * MathF.Cos(MathF.Tau * frequency / Mixer.Rate);
            _b = -radius * radius;
            _gain = (1f - radius) * 2f;
        }

        public float Next(float source)
        {
            var now = _gain * source + _a * _last + _b * _before;
            (_before, _last) = (_last, now);
            return now;
        }
    }
}
