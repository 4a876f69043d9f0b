namespace Quellor.Content;

/// <summary>
/// Reads English aloud, roughly: the melody and rhythm of the words, mumbled as over a bad radio. Enough to know who
/// speaks and how urgent it is; the words themselves stand in the subtitles.
/// </summary>
internal static class Speech
{
    private static readonly (string Letters, Vowel From, Vowel To, float Length)[] Vowels =
    [
        ("ee", Vowel.I, Vowel.I, 0.12f), ("ea", Vowel.I, Vowel.I, 0.12f), ("oo", Vowel.U, Vowel.U, 0.12f), ("ou", Vowel.A, Vowel.U, 0.14f),
        ("ow", Vowel.A, Vowel.U, 0.14f), ("ay", Vowel.E, Vowel.I, 0.14f), ("ai", Vowel.E, Vowel.I, 0.14f), ("oa", Vowel.O, Vowel.U, 0.13f),
        ("er", Vowel.E, Vowel.O, 0.1f),  ("ar", Vowel.A, Vowel.A, 0.14f), ("or", Vowel.O, Vowel.O, 0.13f), ("ir", Vowel.E, Vowel.O, 0.11f),
        ("a", Vowel.A, Vowel.E, 0.1f),   ("e", Vowel.E, Vowel.E, 0.08f),  ("i", Vowel.I, Vowel.E, 0.08f),  ("o", Vowel.O, Vowel.A, 0.1f),
        ("u", Vowel.A, Vowel.U, 0.09f),  ("y", Vowel.I, Vowel.I, 0.1f),
    ];

    /// <summary>About how long it takes to say this.</summary>
    public static float Length(string words, float strain, float pace = 1f) => Say(null, 0f, words, 0f, strain, pace);

    /// <param name="pitch">Of the voice, in hertz: 110 is a deep man's, 200 a woman's.</param>
    /// <param name="strain">0 speaks, 1 shouts.</param>
    /// <returns>When it is said.</returns>
    public static float Say(Tape? tape, float at, string words, float pitch, float strain, float pace = 1f)
    {
        words = words.ToLowerInvariant();
        var begin = at;
        for (var i = 0; i < words.Length;)
        {
            // Sentences fall, and what is shouted rises before it does.
            var part = (float)i / words.Length;
            var tone = pitch * (1.12f + strain * 0.25f * MathF.Sin(part * MathF.PI) - 0.25f * part);
            var silent = words[i] == 'e' && (i + 1 == words.Length || !char.IsLetter(words[i + 1])) && i > 1 && char.IsLetter(words[i - 2]);
            var vowel = silent ? default : Array.Find(Vowels, entry => string.CompareOrdinal(words, i, entry.Letters, 0, entry.Letters.Length) == 0);
            if (vowel.Letters is null)
            {
                at = Consonant(tape, at, words[i], tone, strain, pace);
                i++;
                continue;
            }

            var length = vowel.Length * pace * (1f + 0.25f * strain);
            tape?.Voice(at, 0.8f, length * 1.35f, vowel.From, vowel.To, tone * 1.03f, tone * 0.96f, strain);
            at += length;
            i += vowel.Letters.Length;
        }

        return at - begin;
    }

    private static float Consonant(Tape? tape, float at, char letter, float tone, float strain, float pace)
    {
        switch (letter)
        {
            case 's' or 'z' or 'c' or 'x':
                tape?.Hiss(at, 0.2f, 0.02f, 0.016f, 4_500f, 11_000f);
                return at + 0.06f * pace;
            case 'f' or 'h' or 'v':
                tape?.Hiss(at, 0.12f, 0.015f, 0.014f, 1_500f, 7_000f);
                return at + 0.045f * pace;
            case 't' or 'k' or 'q':
                tape?.Hiss(at + 0.025f * pace, 0.35f, 0f, 0.006f, letter == 't' ? 3_000f : 1_400f, letter == 't' ? 9_000f : 4_500f);
                return at + 0.045f * pace;
            case 'p' or 'b' or 'd' or 'g' or 'j':
                tape?.Hiss(at + 0.02f * pace, 0.3f, 0f, 0.006f, 300f, 2_500f);
                return at + 0.035f * pace;
            case 'm' or 'n' or 'l' or 'r' or 'w':
                tape?.Voice(at, 0.35f, 0.075f * pace, new Vowel(280f, 1_100f, 2_300f), new Vowel(300f, 1_000f, 2_300f), tone, tone, strain * 0.5f);
                return at + 0.045f * pace;
            case ' ':
                return at + 0.03f * pace;
            case '.' or ',' or '!' or '?':
                return at + 0.12f * pace;
            default:
                return at;
        }
    }
}
