namespace Quellor.Content;

/// <summary>
/// Pieces in D minor, all loops: the menu waits, a match has two beds (see Match), and a lost run is mourned.
/// A bar has four beats; each piece is a few bars of chords, a bass below and a line above.
/// </summary>
internal static partial class Music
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
        Define("Music/Match_Intermission", MusicDirector.Tempo, 2 * MusicDirector.CycleBars, Calm);
        Define("Music/Match_Combat",       MusicDirector.Tempo, 3 * MusicDirector.CycleBars, Fight);
    }

    private static void Define(string name, float tempo, int bars, Action<Tape, Tape, float> play) => Assets.Define(name, () =>
    {
        var beat = 60f / tempo;
        // Less half a sample, so that it ends on the nearest one: two loops that are one piece must not drift apart.
        var seconds = bars * 4 * beat - 0.5f / Mixer.Rate;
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
}
