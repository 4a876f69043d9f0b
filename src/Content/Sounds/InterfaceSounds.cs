/*
 * Registers the sounds that answer the player: hit markers, menu clicks, notices and the longer
 * stingers. Record passes one Recordings through four groups, and each entry there is a recipe
 * that lays layers on a Tape. Climb, Drum and Siren lay a figure and return the tape, so they can
 * be nested and chained, while Pulses ends a recipe. Apart from the note constants the class holds
 * nothing, and its recipes draw no chance themselves.
 */
namespace Quellor.Content;

/// <summary>
/// What tells the player something. One key for all (D minor, its notes below), so that sounds that meet never clash:
/// small and dry for hands, bells for gains, brass for danger.
/// </summary>
internal static class InterfaceSounds
{
    /// <summary>
    /// Frequencies in hertz, ready to pass to a tape, unlike the note numbers of the same names in
    /// Music. D here is 146.8, which is what Music's Hertz makes of its D, 50. Low, High, Top and
    /// Peak move a note by octaves, as in 73.4, 146.8, 293.7, 587.3 and 1,174.7 for D.
    /// </summary>
    private const float LowD = 73.4f, LowA = 110f, D = 146.8f, F = 174.6f, A = 220f, HighC = 261.6f, HighD = 293.7f, HighF = 349.2f, HighA = 440f, TopD = 587.3f, TopF = 698.5f, TopA = 880f, PeakD = 1_174.7f;

    public static void Record(Recordings recordings)
    {
        Hits(recordings);
        Menu(recordings);
        Notices(recordings);
        Stingers(recordings);
    }

    /// <summary>Must be heard through gunfire, hundreds of times, without tiring: very short, each in a band of its own.</summary>
    private static void Hits(Recordings recordings)
    {
        recordings.Add("Hits/hit__marker", 3, 0.1f, 0.72f, tape => tape.Hiss(0f, 0.7f, 0f, 0.004f, 2_200f, 9_000f).Strike(0f, 1f, 0.013f, 2_350f, 3_900f));
        recordings.Add("Hits/hit__head", 2, 0.22f, 0.75f, tape => tape.Hiss(0f, 0.7f, 0f, 0.003f, 3_000f, 12_000f).Strike(0f, 1f, 0.035f, 3_520f, 5_280f).Strike(0.001f, 0.5f, 0.012f, 1_760f));
        // The blow comes first and the two bells follow at 0.012 and 0.055 seconds, the second a
        // fourth above the first.
        recordings.Add("Hits/hit__kill", 2, 0.3f, 0.68f, tape => tape.Thud(0f, 0.9f, 118f, 0.03f).Hiss(0f, 0.6f, 0f, 0.005f, 1_500f, 9_000f).Bell(0.012f, 0.55f, TopA, 0.045f).Bell(0.055f, 0.45f, PeakD, 0.05f));
        recordings.Add("Hits/player__hurt", 4, 0.3f, 0.6f, tape => tape.Thud(0f, 0.65f, 98f, 0.036f).Hiss(0f, 1f, 0.0006f, 0.014f, 400f, 2_800f).Strike(0.002f, 0.5f, 0.014f, 310f, 540f, 870f).Cloth(0.02f, 0.3f, 0.1f));
        // The tone slides from HighD to LowD, two octaves down, under a single brass note.
        recordings.Add("Hits/player__downed", 1, 2.2f, 0.7f, tape => tape.Thud(0f, 0.8f, 48f, 0.2f).Brass(0f, 0.6f, D, 0.05f, 0.35f).Tone(0f, 0.5f, HighD, LowD, 1.4f, 0.02f, 0.4f).Space(0.3f, 0.03f, 0.5f, 1_200f));
    }

    private static void Menu(Recordings recordings)
    {
        recordings.Add("UI/ui__click", 2, 0.06f, 0.4f, tape => tape.Strike(0f, 1f, 0.006f, 1_650f, 2_900f).Hiss(0f, 0.4f, 0f, 0.002f, 2_000f, 8_000f));
        recordings.Add("UI/ui__nav", 2, 0.06f, 0.28f, tape => tape.Strike(0f, 1f, 0.007f, 1_100f, 2_050f));
        recordings.Add("UI/ui__back", 1, 0.14f, 0.36f, tape => tape.Strike(0f, 1f, 0.012f, 760f, 1_240f).Strike(0.045f, 0.7f, 0.014f, 540f, 910f));
        recordings.Add("UI/ui__open", 1, 0.3f, 0.4f, tape => tape.Whoosh(0f, 0.5f, 0.1f, 900f, 4_500f).Strike(0.06f, 0.9f, 0.014f, 980f, 1_720f));
        recordings.Add("UI/ui__page", 2, 0.45f, 0.3f, tape => tape.Whoosh(0f, 0.8f, 0.3f, 260f, 1_900f));
        recordings.Add("UI/ui__confirm", 1, 0.4f, 0.45f, tape => tape.Bell(0f, 0.8f, TopD, 0.05f).Bell(0.06f, 1f, TopA, 0.08f));
        // Each tone sags by about a half tone, and the second starts lower than the first ended,
        // so the whole figure falls. These pitches are plain hertz outside the constants above.
        recordings.Add("UI/ui__deny", 1, 0.3f, 0.5f, tape => tape.Tone(0f, 1f, 196f, 185f, 0.1f, 0.004f, 0.03f, 0.5f).Tone(0.1f, 1f, 165f, 155f, 0.1f, 0.004f, 0.045f, 0.5f).Low(1_800f));
        recordings.Add("UI/ui__buy", 1, 0.6f, 0.5f, tape => tape.Clack(0f, 0.4f, 2_300f, 0.012f).Bell(0.04f, 0.7f, TopA, 0.07f).Bell(0.1f, 1f, PeakD, 0.12f));
        recordings.Add("UI/pickup__item", 2, 0.4f, 0.45f, tape => tape.Cloth(0f, 0.35f, 0.08f).Clack(0.03f, 0.7f, 1_500f, 0.014f).Bell(0.05f, 0.7f, TopF, 0.06f));
    }

    private static void Notices(Recordings recordings)
    {
        recordings.Add("UI/tick__row", 2, 0.06f, 0.3f, tape => tape.Strike(0f, 1f, 0.008f, 1_900f, 3_100f));
        recordings.Add("UI/tick__report", 2, 0.07f, 0.32f, tape => tape.Strike(0f, 1f, 0.009f, 1_500f, 2_600f));
        recordings.Add("UI/tick__count", 1, 0.12f, 0.4f, tape => tape.Strike(0f, 1f, 0.014f, 980f, 1_960f).Hiss(0f, 0.3f, 0f, 0.002f, 2_000f, 8_000f));
        recordings.Add("UI/notice__side", 1, 0.45f, 0.35f, tape => tape.Bell(0f, 1f, HighA, 0.07f).Bell(0.09f, 0.8f, TopD, 0.09f));
        recordings.Add("UI/ready__on", 1, 0.4f, 0.45f, tape => tape.Bell(0f, 0.8f, HighA, 0.05f).Bell(0.07f, 1f, TopA, 0.09f));
        // The same two bells as for ready__on in reverse order, so that on rises and off falls.
        // Change the notes of both together.
        recordings.Add("UI/ready__off", 1, 0.4f, 0.4f, tape => tape.Bell(0f, 0.8f, TopA, 0.05f).Bell(0.07f, 1f, HighA, 0.09f));
        recordings.Add("UI/callout__info", 1, 0.5f, 0.4f, tape => tape.Bell(0f, 1f, TopD, 0.1f));
        recordings.Add("UI/callout__alert", 1, 0.6f, 0.5f, tape => tape.Tone(0f, 1f, TopF, TopF, 0.1f, 0.004f, 0.05f, 0.3f).Tone(0.13f, 1f, TopD, TopD, 0.1f, 0.004f, 0.07f, 0.3f).Low(4_500f));
        // TopA times 1.5 is 1,320 hertz, a fifth above TopA. The next two entries use the same
        // note, and only the number of pulses tells the three apart.
        recordings.Add("UI/lock__warn", 1, 0.6f, 0.55f, tape => Pulses(tape, 4, 0.12f, TopA * 1.5f, 0.03f));
        recordings.Add("UI/lock__twice", 1, 0.4f, 0.55f, tape => Pulses(tape, 2, 0.12f, TopA * 1.5f, 0.03f));
        // With a single pulse the gap is multiplied by zero and has no effect.
        recordings.Add("UI/beep__warn", 1, 0.14f, 0.55f, tape => Pulses(tape, 1, 0.12f, TopA * 1.5f, 0.03f));
        // About 1,170 hertz, close to PeakD and so lower than the lock warnings, with pulses that
        // follow each other faster: 0, 0.09 and 0.18 seconds.
        recordings.Add("UI/grenade__warn", 1, 0.35f, 0.9f, tape => Pulses(tape, 3, 0.09f, TopA * 1.33f, 0.025f));
        recordings.Add("UI/blip__laststand", 1, 0.25f, 0.5f, tape => tape.Tone(0f, 1f, HighD, HighD, 0.1f, 0.004f, 0.04f, 0.4f).Low(2_500f));
        recordings.Add("UI/chime__best", 1, 1.4f, 0.5f, tape => Climb(tape, 0.09f, 0.25f, TopD, TopF, TopA, PeakD));
        recordings.Add("UI/challenge__start", 1, 0.8f, 0.45f, tape => Climb(tape, 0.1f, 0.12f, HighD, HighA, TopD));
        recordings.Add("UI/challenge__tick", 1, 0.3f, 0.4f, tape => tape.Bell(0f, 1f, TopA, 0.06f));
    }

    private static void Stingers(Recordings recordings)
    {
        // The brass is laid first and the climb over it; its five bells start at 0, 0.1, 0.2, 0.3
        // and 0.4 seconds. Space comes last, after all the layers.
        recordings.Add("UI/sting__levelup", 1, 2.2f, 0.6f, tape => Climb(tape.Brass(0f, 0.5f, D, 0.03f, 0.3f).Brass(0.2f, 0.5f, A, 0.03f, 0.35f), 0.1f, 0.3f, HighD, HighF, HighA, TopD, TopA).Space(0.25f, 0.02f, 0.4f, 4_000f));
        // Nested calls run from the inside out: a full drum at 0, a softer one at 0.18. Then D, A
        // and HighF enter together at 0.34 as a D minor chord, so moving one entry means moving
        // all three.
        recordings.Add("UI/stinger__wavestart", 1, 2.4f, 0.7f, tape => Drum(Drum(tape, 0f, 1f), 0.18f, 0.7f).Brass(0.34f, 0.9f, D, 0.02f, 0.3f).Brass(0.34f, 0.7f, A, 0.02f, 0.3f).Brass(0.34f, 0.5f, HighF, 0.03f, 0.25f).Space(0.3f, 0.03f, 0.45f, 2_600f));
        recordings.Add("UI/stinger__waveend", 1, 2.8f, 0.62f, tape => Climb(tape.Brass(0f, 0.6f, F, 0.06f, 0.4f).Brass(0f, 0.6f, HighC, 0.06f, 0.4f), 0.14f, 0.35f, HighF, HighA, TopD, TopF).Space(0.3f, 0.03f, 0.5f, 3_500f));
        // Three drums at 0, 0.14 and 0.28 seconds; the brass enters with the third.
        recordings.Add("UI/stinger__push", 1, 1.6f, 0.7f, tape => Drum(Drum(Drum(tape, 0f, 1f), 0.14f, 0.8f), 0.28f, 1f).Brass(0.28f, 1f, LowA, 0.02f, 0.25f).Space(0.25f, 0.03f, 0.35f, 2_000f));
        recordings.Add("UI/alert__push", 1, 1.3f, 0.62f, tape => Siren(tape, 2, 0.42f, HighA, TopD));
        recordings.Add("UI/alert__heavy", 1, 1.8f, 0.75f, tape => Siren(Drum(tape, 0f, 1f), 2, 0.55f, D, A).Space(0.2f, 0.03f, 0.3f, 2_000f));
        // LowD times 1.06 is about 77.8 hertz, a half tone above LowD. Sounding together from 0.9
        // seconds, the two beat about four times a second.
        recordings.Add("UI/stinger__boss", 1, 4f, 0.85f, tape => Drum(Drum(tape, 0f, 1.2f), 0.9f, 1.2f).Brass(0f, 1f, LowD, 0.12f, 0.5f).Brass(0.9f, 1f, LowD, 0.05f, 0.6f).Brass(0.9f, 0.7f, LowD * 1.06f, 0.3f, 0.5f).Hiss(0.3f, 0.2f, 0.55f, 0.05f, 500f, 4_000f).Space(0.45f, 0.05f, 0.7f, 1_500f));
        // The three entries climb from 110 to about 147 and 156 hertz: a fourth above LowA, then a
        // half tone more.
        recordings.Add("UI/stinger__gunship", 1, 3.4f, 0.8f, tape => Drum(tape, 0f, 1.1f).Brass(0f, 1f, LowA, 0.1f, 0.5f).Brass(0.5f, 0.8f, LowA * 1.335f, 0.1f, 0.5f).Brass(1f, 0.8f, LowA * 1.414f, 0.1f, 0.45f).Space(0.4f, 0.05f, 0.6f, 1_500f));
        recordings.Add("UI/rewardgun__unlock", 1, 2.6f, 0.65f, tape => Climb(tape.Clack(0f, 0.7f, 900f, 0.03f).Clack(0.14f, 0.9f, 1_200f, 0.03f).Brass(0.3f, 0.7f, D, 0.02f, 0.4f), 0.11f, 0.35f, HighA, TopD, TopF, TopA).Space(0.3f, 0.03f, 0.5f, 4_000f));
        // PeakD times 1.5 is about 1,762 hertz, an A one octave above TopA, for which there is no
        // constant.
        recordings.Add("UI/rewardgun__gold", 1, 3f, 0.65f, tape => Climb(tape.Brass(0f, 0.6f, D, 0.03f, 0.5f).Brass(0f, 0.5f, HighF, 0.03f, 0.5f), 0.08f, 0.5f, HighD, HighA, TopD, TopF, TopA, PeakD, PeakD * 1.5f).Space(0.35f, 0.03f, 0.6f, 7_000f));
    }

    /// <summary>
    /// Lays one bell for each note, a gap apart, in the order given, and returns the tape for
    /// further layers. With no notes the tape comes back as it was.
    /// </summary>
    private static Tape Climb(Tape tape, float gap, float ring, params ReadOnlySpan<float> notes)
    {
        // The last note is struck at 0.7 and the others at 0.5, so the figure lands on its end. A
        // single note counts as the last.
        for (var i = 0; i < notes.Length; i++) tape.Bell(i * gap, i == notes.Length - 1 ? 0.7f : 0.5f, notes[i], ring);
        return tape;
    }

    /// <summary>
    /// A tone dropping from 128 to 52 hertz with a short burst of noise for the stick. The noise
    /// keeps to 0.35 of the level, so a drum at 1.2 gets noise at 0.42.
    /// </summary>
    private static Tape Drum(Tape tape, float at, float level) =>
        tape.Tone(at, level, 128f, 52f, 0.08f, 0.002f, 0.13f).Hiss(at, level * 0.35f, 0f, 0.012f, 200f, 3_000f);

    /// <summary>
    /// Rising calls laid end to end. The inner times are shares of the length, so a longer call
    /// keeps its shape: 0.42 gives 0.21 and about 0.092, and the second call starts at 0.42.
    /// </summary>
    private static Tape Siren(Tape tape, int calls, float length, float low, float high)
    {
        for (var i = 0; i < calls; i++) tape.Tone(i * length, 1f, low, high, length * 0.5f, 0.03f, length * 0.22f, 0.35f);
        return tape.Low(3_200f);
    }

    /// <summary>
    /// Start and end pitch are the same, so each pulse holds its note. Four pulses with a gap of
    /// 0.12 start at 0, 0.12, 0.24 and 0.36 seconds. It returns nothing, so further layers must go
    /// on the tape before the call.
    /// </summary>
    private static void Pulses(Tape tape, int count, float gap, float note, float length)
    {
        for (var i = 0; i < count; i++) tape.Tone(i * gap, 1f, note, note, 0.1f, 0.003f, length, 0.2f);
        tape.Low(6_000f);
    }
}
