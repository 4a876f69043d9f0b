namespace Quellor.Content;

/// <summary>
/// Four pieces in D minor, all loops: the menu waits, the break breathes, the fight drives, and a lost run is mourned.
/// A bar has four beats; each piece is a few bars of chords, a bass below and a line above.
/// </summary>
internal static class Music
{
    private const int D = 50, F = 53, G = 55, A = 57, Bb = 58, C = 60;

    /// <summary>Half tones above each chord's root.</summary>
    private static readonly int[] Minor = [0, 3, 7];
    private static readonly int[] Major = [0, 4, 7];

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        //     name                       beats a minute, bars
        Define("Music/MainMenu_Theme",       72f, 16, Menu);
        Define("Music/GameOver_Theme",       60f, 8,  GameOver);
        Define("Music/Match_Intermission",   80f, 16, Intermission);
        Define("Music/Match_Combat",        124f, 24, Combat);
    }

    private static void Define(string name, float tempo, int bars, Action<Tape, Tape, float> play) => Assets.Define(name, () =>
    {
        var beat = 60f / tempo;
        var seconds = bars * 4 * beat;
        return new SoundClip(name, Mixer.Rate, seconds, () =>
        {
            const float tail = 3f;
            var (left, right) = (new Tape(seconds + tail, 1), new Tape(seconds + tail, 2));
            play(left, right, beat);
            return [Close(left, seconds), Close(right, seconds)];
        });
    });

    /// <summary>What rings beyond the last bar is heard in the first.</summary>
    private static float[] Close(Tape tape, float seconds)
    {
        var count = (int)MathF.Ceiling(seconds * Mixer.Rate);
        var samples = tape.Samples[..count];
        for (var i = count; i < tape.Samples.Length; i++) samples[i - count] += tape.Samples[i];
        Synth.Normalize(samples, 0.8f);
        return samples;
    }

    private static void Menu(Tape left, Tape right, float beat)
    {
        (int Root, int[] Kind)[] chords = [(D, Minor), (Bb - 12, Major), (F, Major), (C - 12, Major), (D, Minor), (Bb - 12, Major), (G, Minor), (A, Major)];
        int[] melody = [74, 0, 72, 69, 70, 0, 69, 65, 69, 0, 67, 65, 64, 0, 0, 0, 74, 0, 77, 76, 74, 0, 70, 69, 70, 0, 69, 67, 69, 0, 0, 0];
        for (var bar = 0; bar < 16; bar++)
        {
            var at = bar * 4 * beat;
            var chord = chords[bar / 2 % 8];
            if (bar % 2 == 0) Chord(left, right, at, 0.13f, chord.Root, chord.Kind, 1.6f, 8f * beat - 1.6f, 1.4f, Timbre.Strings);
            Both(left, right, at, 0.28f, chord.Root - 24, 0.05f, 2.4f * beat, 0.8f, Timbre.Horns);
            Pulse(left, right, at, beat, chord.Root - 12, 0.05f);
            if (bar % 4 == 0) Boom(left, right, at, 0.3f);
        }

        for (var i = 0; i < 32; i++)
            if (melody[i] > 0) Bell(left, right, i * 2f * beat, 0.12f, melody[i]);
    }

    private static void GameOver(Tape left, Tape right, float beat)
    {
        (int Root, int[] Kind)[] chords = [(D, Minor), (G - 12, Minor), (Bb - 12, Major), (A - 12, Major)];
        int[] melody = [69, 65, 62, 67, 65, 62, 61, 0];
        for (var i = 0; i < 4; i++)
        {
            Chord(left, right, i * 8 * beat, 0.16f, chords[i].Root, chords[i].Kind, 1.8f, 6f * beat, 2f, Timbre.Strings);
            Both(left, right, i * 8 * beat, 0.25f, chords[i].Root - 12, 0.6f, 5f * beat, 2f, Timbre.Flute);
        }

        for (var i = 0; i < 8; i++)
            if (melody[i] > 0) Bell(left, right, i * 4 * beat + beat, 0.16f, melody[i]);
    }

    private static void Intermission(Tape left, Tape right, float beat)
    {
        (int Root, int[] Kind)[] chords = [(D, Minor), (D, Minor), (Bb - 12, Major), (G - 12, Minor)];
        for (var bar = 0; bar < 16; bar++)
        {
            var at = bar * 4 * beat;
            var chord = chords[bar / 4];
            if (bar % 4 == 0) Chord(left, right, at, 0.11f, chord.Root, chord.Kind, 2.5f, 16f * beat - 4f, 2f, Timbre.Strings);
            Both(left, right, at, 0.22f, chord.Root - 24, 0.1f, beat, 1.2f, Timbre.Horns);
            for (var step = 0; step < 8; step++) Tick(left, right, at + step * beat * 0.5f, step % 4 == 0 ? 0.1f : 0.045f);
            if (bar % 2 == 1) Bell(left, right, at + 2f * beat, 0.07f, chord.Root + 24);
        }
    }

    private static void Combat(Tape left, Tape right, float beat)
    {
        int[] roots = [D, D, F, D, D, D, Bb - 12, C - 12];
        int[] riff = [0, 0, 12, 0, 0, 10, 0, 3];
        for (var bar = 0; bar < 24; bar++)
        {
            var at = bar * 4 * beat;
            var root = roots[bar % 8];
            for (var step = 0; step < 8; step++)
                Both(left, right, at + step * beat * 0.5f, 0.2f, root - 24 + riff[step], 0.004f, beat * 0.26f, 0.05f, Timbre.Horns);
            for (var step = 0; step < 4; step++)
            {
                if (step % 2 == 0) Boom(left, right, at + step * beat, 0.42f);
                else Snare(left, right, at + step * beat, 0.22f);
                Tick(left, right, at + (step + 0.5f) * beat, 0.1f);
            }

            if (bar % 8 == 7)
                for (var step = 0; step < 4; step++) Boom(left, right, at + (2f + step * 0.5f) * beat, 0.3f);
            if (bar >= 8) Chord(left, right, at, 0.06f, root + 12, root is D ? Minor : Major, 0.05f, 3f * beat, 0.4f, Timbre.Strings);
            if (bar >= 16 && bar % 2 == 0) Both(left, right, at, 0.11f, root + 12 + (bar % 4 == 0 ? 7 : 8), 0.4f, 5f * beat, 0.8f, Timbre.Horns);
        }
    }

    private static float Hertz(int note) => 440f * MathF.Pow(2f, (note - 69) / 12f);

    private static void Both(Tape left, Tape right, float at, float level, int note, float attack, float hold, float release, Timbre timbre)
    {
        left.Note(at, level, Hertz(note), attack, hold, release, timbre);
        right.Note(at, level, Hertz(note), attack, hold, release, timbre);
    }

    private static void Chord(Tape left, Tape right, float at, float level, int root, int[] kind, float attack, float hold, float release, Timbre timbre)
    {
        foreach (var step in kind) Both(left, right, at, level, root + step, attack, hold, release, timbre);
    }

    /// <summary>Eight soft strokes a bar, wandering from side to side.</summary>
    private static void Pulse(Tape left, Tape right, float at, float beat, int note, float level)
    {
        for (var step = 0; step < 8; step++)
            (step % 2 == 0 ? left : right).Note(at + step * beat * 0.5f, level, Hertz(note + (step % 4 == 3 ? 7 : 0)), 0.005f, 0.04f, 0.25f, Timbre.Reed);
    }

    private static void Bell(Tape left, Tape right, float at, float level, int note)
    {
        left.Bell(at, level, Hertz(note), 0.5f);
        right.Bell(at + 0.012f, level, Hertz(note), 0.55f);
    }

    private static void Boom(Tape left, Tape right, float at, float level)
    {
        foreach (var side in (ReadOnlySpan<Tape>)[left, right]) side.Tone(at, level, 120f, 46f, 0.09f, 0.002f, 0.12f);
    }

    private static void Snare(Tape left, Tape right, float at, float level)
    {
        foreach (var side in (ReadOnlySpan<Tape>)[left, right]) side.Hiss(at, level, 0.001f, 0.05f, 700f, 7_000f).Tone(at, level * 0.7f, 240f, 170f, 0.03f, 0.001f, 0.04f);
    }

    private static void Tick(Tape left, Tape right, float at, float level)
    {
        left.Hiss(at, level, 0f, 0.012f, 5_000f, 14_000f);
        right.Hiss(at, level, 0f, 0.012f, 5_000f, 14_000f);
    }
}
