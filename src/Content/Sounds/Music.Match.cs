namespace Quellor.Content;

/// <summary>
/// The two beds of a match are one piece: the same sixteen bars of chords and one theme, whispered by bells while the squad rests and
/// blown by horns while it fights. So either can give way to the other on any beat.
/// </summary>
internal static partial class Music
{
    /// <summary>Sixteenths of a bar.</summary>
    private const int Steps = 16;

    /// <summary>Root and kind of each bar.</summary>
    private static readonly (int Root, int[] Kind)[] Chords =
    [
        (D, Minor),       (D, Minor), (Bb - 12, Major), (C - 12, Major), (D, Minor),       (F, Major), (G, Minor),       (A - 12, Major),
        (Bb - 12, Major), (F, Major), (C - 12, Major),  (D, Minor),      (G - 12, Minor),  (D, Minor), (Bb - 12, Major), (A - 12, Major),
    ];

    /// <summary>Each bar's notes: on which beat, for how many beats.</summary>
    private static readonly (int Beat, int Beats, int Note)[][] Theme =
    [
        [(0, 3, 62), (3, 1, 65)], [(0, 2, 64), (2, 2, 57)], [(0, 2, 62), (2, 2, 65)], [(0, 3, 64), (3, 1, 67)],
        [(0, 3, 69), (3, 1, 67)], [(0, 2, 65), (2, 2, 72)], [(0, 3, 70), (3, 1, 69)], [(0, 2, 69), (2, 2, 73)],
        [(0, 3, 74), (3, 1, 72)], [(0, 2, 72), (2, 2, 69)], [(0, 3, 67), (3, 1, 64)], [(0, 2, 65), (2, 2, 62)],
        [(0, 2, 67), (2, 2, 70)], [(0, 4, 69)],             [(0, 2, 65), (2, 2, 62)], [(0, 2, 64), (2, 2, 61)],
    ];

    // Loud, soft or not at all on each sixteenth; the last figure closes every four bars.
    private static readonly string[] DrumFigures =
    [
        "X.....x.X..x....", "X..x..X...x.X...", "X..x..X.x..x..X.", "X.x.X.x.X.x.XxXx",
    ];

    private static readonly string[] SnareFigures = ["....X.......X...", "....X..x....X..x", "....X..x.x..X.xx", "..x.X.x...x.XxXx"];

    /// <summary>Half tones above the root, as the low strings drive on: three, three and two.</summary>
    private static readonly int[][] Rides =
    [
        [0, 0, 0, 7, 0, 0, 12, 0, 0, 0, 0, 7, 0, 0, 12, 7],
        [0, 0, 12, 0, 0, 7, 0, 0, 12, 0, 0, 7, 0, 12, 0, 7],
        [12, 0, 0, 12, 0, 0, 7, 0, 12, 0, 0, 12, 0, 0, 7, 12],
    ];

    /// <summary>Chords that breathe over a slow heart. The theme comes late the first time, and lower the second.</summary>
    private static void Calm(Tape left, Tape right, float beat)
    {
        var heart = new Tape(1f).Tone(0f, 1f, 74f, 41f, 0.08f, 0.004f, 0.13f);
        for (var bar = 0; bar < 2 * MusicDirector.CycleBars; bar++)
        {
            var (at, place, again) = (bar * 4f * beat, bar % Chords.Length, bar >= Chords.Length);
            var (root, kind) = Chords[place];
            Pad(left, right, at, beat, root, kind, 0.075f);
            Both(left, right, at, 0.16f, root - 12, 0.5f, 2.4f * beat, 1.4f, Timbre.Flute);
            Strike(left, right, heart, at, 0.34f);
            Strike(left, right, heart, at + 0.75f * beat, 0.2f);
            if (again || place >= 8) Drops(left, right, at, beat, root + 12, kind, again ? 0.04f : 0.028f);
            if (!again && place < 8) continue;
            foreach (var (from, _, note) in Theme[place])
            {
                var sung = again && place < 8 ? note : note + 12;
                // A room answers twice.
                for (var echo = 0; echo < 3; echo++) Ring(left, right, at + (from + 0.75f * echo) * beat, 0.085f * MathF.Pow(0.42f, echo), sung, echo % 2 == 1);
            }
        }
    }

    /// <summary>
    /// Three times through the chords: low strings and drums first, then the horns with the theme, then everything falls away to a few
    /// heavy blows and climbs back.
    /// </summary>
    private static void Fight(Tape left, Tape right, float beat)
    {
        var drum = new Tape(1.6f, 3).Tone(0f, 1f, 132f, 49f, 0.07f, 0.002f, 0.15f).Hiss(0f, 0.3f, 0f, 0.018f, 120f, 2_200f).Space(0.22f, 0.018f, 0.25f, 900f);
        var snare = new Tape(0.9f, 4).Hiss(0f, 0.9f, 0.001f, 0.035f, 900f, 7_500f).Tone(0f, 0.6f, 250f, 178f, 0.03f, 0.001f, 0.035f).Space(0.3f, 0.015f, 0.16f, 4_500f);
        var metal = new Tape(0.3f, 5).Hiss(0f, 1f, 0f, 0.011f, 6_000f, 14_000f);
        for (var bar = 0; bar < 3 * MusicDirector.CycleBars; bar++)
        {
            var (at, place, round) = (bar * 4f * beat, bar % Chords.Length, bar / Chords.Length);
            var (root, kind) = Chords[place];
            var heavy = round == 2 && place < 8;
            var climbs = round == 2 && place >= 12;
            var figure = heavy ? 0 : place % 4 == 3 ? 3 : Math.Min(2, round + place / 8);
            Ride(left, right, at, beat, root, Rides[heavy ? 0 : (round + place / 4) % Rides.Length], heavy ? 0.1f : 0.17f);
            Play(left, right, drum, at, beat, DrumFigures[figure], heavy ? 0.62f : 0.46f);
            if (!heavy && (round > 0 || place >= 4)) Play(left, right, snare, at, beat, SnareFigures[figure], round == 0 ? 0.13f : 0.19f);
            if (!heavy)
                for (var step = 2; step < Steps; step += 4) Strike(left, right, metal, at + step * 0.25f * beat, 0.05f);
            if (climbs)
                for (var step = 0; step < Steps; step++) Strike(left, right, snare, at + step * 0.25f * beat, 0.03f + 0.0022f * ((place - 12) * Steps + step));
            if (round > 0 || place >= 8) Pad(left, right, at, beat, root, kind, heavy ? 0.05f : 0.036f);
            if (round == 1 || climbs) Sing(left, right, at, beat, place, round == 1 && place >= 8 ? 0.12f : 0.1f);
            else if (place % 2 == 0) Stab(left, right, at, beat, root, kind, heavy ? 0.17f : 0.1f);
        }
    }

    /// <summary>Horns, and from the second half strings an octave above them.</summary>
    private static void Sing(Tape left, Tape right, float at, float beat, int place, float level)
    {
        foreach (var (from, beats, note) in Theme[place])
        {
            Both(left, right, at + from * beat, level, note, 0.05f, (beats - 0.3f) * beat, 0.3f, Timbre.Horns);
            if (place >= 8) Both(left, right, at + from * beat, level * 0.5f, note + 12, 0.09f, (beats - 0.3f) * beat, 0.4f, Timbre.Strings);
        }
    }

    private static void Ride(Tape left, Tape right, float at, float beat, int root, int[] steps, float level)
    {
        for (var step = 0; step < Steps; step++)
        {
            var (when, loud) = (at + step * 0.25f * beat, step is 0 or 3 or 6 or 8 or 11 or 14 ? level : level * 0.58f);
            Both(left, right, when, loud, root - 12 + steps[step], 0.006f, 0.15f * beat, 0.07f, Timbre.Strings);
            if (step % 2 == 0) Both(left, right, when, loud * 0.7f, root - 24, 0.006f, 0.3f * beat, 0.08f, Timbre.Horns);
        }
    }

    /// <summary>Low brass on the first beat, with the fifth.</summary>
    private static void Stab(Tape left, Tape right, float at, float beat, int root, int[] kind, float level)
    {
        foreach (var note in (ReadOnlySpan<int>)[root - 12, root - 12 + kind[2], root]) Both(left, right, at, level, note, 0.03f, 0.9f * beat, 0.9f, Timbre.Horns);
    }

    /// <summary>A bar of strings, wide from side to side.</summary>
    private static void Pad(Tape left, Tape right, float at, float beat, int root, int[] kind, float level)
    {
        for (var i = 0; i < kind.Length; i++)
        {
            var (near, far) = i % 2 == 0 ? (left, right) : (right, left);
            near.Note(at, level, Hertz(root + kind[i]), 0.7f, 3.1f * beat, 1.5f, Timbre.Strings);
            far.Note(at, level * 0.55f, Hertz(root + kind[i]), 0.9f, 2.9f * beat, 1.5f, Timbre.Strings);
            far.Note(at, level * 0.3f, Hertz(root + 12 + kind[i]), 1.1f, 2.6f * beat, 1.5f, Timbre.Flute);
        }
    }

    /// <summary>Single notes of the chord that wander from side to side.</summary>
    private static void Drops(Tape left, Tape right, float at, float beat, int root, int[] kind, float level)
    {
        for (var step = 1; step < 8; step += 2)
            (step % 4 == 1 ? left : right).Note(at + step * 0.5f * beat, level, Hertz(root + kind[(step / 2 + root) % 3]), 0.006f, 0.08f, 0.6f, Timbre.Reed);
    }

    private static void Ring(Tape left, Tape right, float at, float level, int note, bool toTheRight)
    {
        var (near, far) = toTheRight ? (right, left) : (left, right);
        near.Note(at, level, Hertz(note), 0.004f, 0.04f, 1.5f, Timbre.Flute).Note(at, level * 0.35f, Hertz(note + 12), 0.002f, 0.02f, 0.7f, Timbre.Flute);
        far.Note(at + 0.011f, level * 0.6f, Hertz(note), 0.004f, 0.04f, 1.5f, Timbre.Flute);
    }

    private static void Play(Tape left, Tape right, Tape hit, float at, float beat, string figure, float level)
    {
        for (var step = 0; step < Steps; step++)
            if (figure[step] != '.') Strike(left, right, hit, at + step * 0.25f * beat, figure[step] == 'X' ? level : level * 0.5f);
    }

    private static void Strike(Tape left, Tape right, Tape hit, float at, float level)
    {
        left.Lay(hit, at, level);
        right.Lay(hit, at + 0.0004f, level);
    }
}
