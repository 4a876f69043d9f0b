/*
 * Builds the sounds of bosses who send others to strike, each under a name of the form
 * Boss/who__what. Record enters them one by one and leaves the flying ones to Helicopters. Each
 * recipe starts from a tape and chains layers onto it; the first number of a layer is mostly its
 * start in seconds. Effects such as Drive and Space come after the layers they are meant to
 * change, so the order of a chain matters.
 */
namespace Quellor.Content;

/// <summary>Bosses who let others strike: drones, helicopters, a mortar far away.</summary>
internal static class AirBossSounds
{
    public static void Record(Recordings recordings)
    {
        // A latch for each side, then motors that run up.
        recordings.Add("Boss/droneoperator__launch", 2, 1.7f, 0.8f, static tape =>
        {
            tape.Clack(0f, 0.7f, 900f, 0.02f).Clack(0.11f, 0.7f, 760f, 0.02f).Bell(0.16f, 0.5f, 1_320f, 0.08f).Bell(0.30f, 0.5f, 1_760f, 0.08f);
            // Three motors slightly apart in pitch: they run from 70 to 420, 72.1 to 432.6 and
            // 74.9 to 449.4 hertz, and so don't melt into one.
            foreach (var pitch in (ReadOnlySpan<float>)[1f, 1.03f, 1.07f]) tape.Tone(0.3f, 0.35f, 70f * pitch, 420f * pitch, 0.9f, 0.5f, 0.25f, 0.6f);
            tape.Hiss(0.5f, 0.35f, 0.6f, 0.2f, 700f, 5_000f).Space(0.15f, 0.03f, 0.15f, 4_000f);
        });
        recordings.Add("Boss/droneoperator__pop", 3, 0.6f, 0.75f, static tape => tape.Thud(0f, 0.9f, 150f, 0.05f).Clack(0f, 0.5f, 1_400f).Whoosh(0.02f, 0.7f, 0.35f, 400f, 3_800f));
        recordings.Add("Boss/droneoperator__tap", 4, 0.16f, 0.4f, static tape => tape.Clack(0f, 0.8f, tape.Chance.Range(1_900f, 2_500f), 0.005f).Bell(0.012f, 0.35f, 2_093f, 0.03f));
        recordings.AddLoop("Boss/droneoperator__hum", 2f, 0.35f, static tape =>
        {
            // 98 and 99.5 hertz beat 1.5 times a second, three whole beats in the 2 s of the loop.
            // The notes last 2.6 s, so none ends inside it.
            foreach (var hertz in (ReadOnlySpan<float>)[98f, 99.5f, 147f, 196f]) tape.Note(0f, 0.5f, hertz, 0f, 2.6f, 0f, Timbre.Strings);
            tape.Hiss(0f, 0.12f, 0f, 1_000f, 1_800f, 6_000f);
        });
        Helicopters(recordings);
        // A click, a voice that numbers are made of, a click.
        recordings.Add("Boss/mortarcommander__radio", 2, 1.9f, 0.6f, static tape =>
        {
            tape.Clack(0f, 0.6f, 1_500f).Hiss(0f, 0.25f, 0.01f, 1.6f, 900f, 3_400f);
            var at = 0.12f;
            foreach (var (from, to, length) in (ReadOnlySpan<(Vowel, Vowel, float)>)[(Vowel.I, Vowel.E, 0.12f), (Vowel.O, Vowel.O, 0.14f), (Vowel.E, Vowel.I, 0.1f), (Vowel.A, Vowel.E, 0.16f), (Vowel.O, Vowel.U, 0.24f)])
            {
                tape.Voice(at, 0.9f, length, from, to, 128f, 118f, 0.6f, 0.95f);
                // Each syllable starts 0.1 s after the one before has ended: at 0.12, 0.34, 0.58,
                // 0.78 and 1.04 s. The last ends at 1.28 s, ahead of the closing click at 1.6 s.
                at += length + 0.1f;
            }

            // The filters narrow the voice to the band of a radio; the last click is laid on after
            // them and keeps its full sound.
            tape.Drive(1.6f).High(600f).Low(3_000f).Clack(1.6f, 0.6f, 1_300f);
        });
        recordings.Add("Boss/mortarcommander__smoke", 2, 1.1f, 0.7f, static tape => tape.Thud(0f, 0.9f, 120f, 0.05f).Clack(0.01f, 0.4f, 900f).Hiss(0.06f, 0.8f, 0.05f, 0.5f, 700f, 6_000f));
    }

    private static void Helicopters(Recordings recordings)
    {
        // A motor that turns up a heavy barrel, and locks.
        recordings.Add("Boss/attackheli__windup", 2, 2f, 0.85f, static tape =>
        {
            // Each overtone is weaker by its own number, 0.5, then about 0.25 and 0.17. They lie a
            // little off whole multiples, which keeps the sound rough.
            foreach (var overtone in (ReadOnlySpan<float>)[1f, 2.01f, 3.02f]) tape.Tone(0f, 0.5f / overtone, 46f * overtone, 128f * overtone, 1.3f, 0.35f, 0.3f, 0.7f);
            tape.Hiss(0.2f, 0.35f, 0.9f, 0.2f, 300f, 2_400f).Clack(1.45f, 0.9f, 520f, 0.05f).Space(0.3f, 0.05f, 0.4f, 2_400f);
        });
        // Slow and huge: each round is heard by itself.
        recordings.Add("Boss/attackheli__cannon", 4, 0.9f, 0.95f, static tape =>
            tape.Hiss(0f, 1f, 0.001f, 0.03f, 200f, 7_000f).Thud(0f, 1f, 52f, 0.16f).Tone(0f, 0.8f, 190f, 58f, 0.05f, 0.001f, 0.09f).Strike(0.05f, 0.25f, 0.06f, 430f, 690f).Drive(1.6f).Space(0.35f, 0.06f, 0.4f, 1_800f));
        recordings.Add("Boss/doorgun__burst", 3, 1.9f, 0.95f, static tape =>
        {
            // Twelve rounds, 0.1 s apart, the last at 1.1 s, which leaves time for the echo. Each
            // draws its own pitch for the thud, so they aren't all alike.
            for (var round = 0; round < 12; round++)
                tape.Hiss(round * 0.1f, 0.9f, 0.001f, 0.02f, 350f, 8_000f).Thud(round * 0.1f, 0.9f, tape.Chance.Range(76f, 86f), 0.05f).Clack(round * 0.1f + 0.045f, 0.12f, 1_700f);
            // Outside the loop, so that the whole burst is driven and echoed once, not again with
            // each round.
            tape.Drive(1.4f).Space(0.35f, 0.05f, 0.35f, 2_200f);
        });
        // What looks for somebody asks twice a second; what has found him doesn't ask any more.
        recordings.AddLoop("Boss/rocketheli__search", 0.5f, 0.5f, static tape => tape.Tone(0f, 0.8f, 880f, 880f, 0.1f, 0.01f, 0.04f).Tone(0f, 0.3f, 1_320f, 1_320f, 0.1f, 0.01f, 0.03f));
        // Two held notes a fifth apart, 1174 and 1760 hertz, entered as a single sound and not as
        // a loop.
        recordings.Add("Boss/rocketheli__solid", 1, 0.9f, 0.6f, static tape => tape.Note(0f, 0.7f, 1_174f, 0.005f, 0.62f, 0.04f, Timbre.Horns).Note(0f, 0.4f, 1_760f, 0.005f, 0.62f, 0.04f, Timbre.Horns));
    }
}
