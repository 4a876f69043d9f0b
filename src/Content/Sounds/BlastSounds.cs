/*
 * Registers recipes for explosions, debris, breaking glass and wood, and electric sparks with
 * Recordings, each under a name and with a length in seconds. A recipe gets a Tape and lays noise,
 * tones and knocks on it at given times. Record is the way in and holds the short recipes inline;
 * Near and Far serve several explosions through a depth and a size, while Pane, Crate and Zap make
 * one sound each. Random values come from the tape's Chance when a recipe runs, not when it is
 * registered.
 */
namespace Quellor.Content;

/// <summary>Explosions near and far, and what they leave broken.</summary>
internal static class BlastSounds
{
    public static void Record(Recordings recordings)
    {
        // Near lets its tone fall from 3.2 times the given depth, here from 140.8 to 44 Hz. Size
        // lengthens the layers and sets the number of fragments, (int)(14 * size) + 4: 18 here,
        // but 8 for burst__small, where 4.9 is cut to 4.
        recordings.Add("Explosions/explosion__near", 4, 2.6f, 0.98f, tape => Near(tape, 44f, 1f));
        recordings.Add("Explosions/explosion__vehicle", 2, 3.4f, 0.98f, tape => Near(tape, 36f, 1.5f).Scatter(0.3f, 0.2f, 26, 1.8f, 0.03f, 900f, 4_800f).Strike(0.12f, 0.16f, 0.22f, 212f, 367f, 590f, 981f));
        recordings.Add("Explosions/claymore__near", 2, 1.9f, 0.98f, tape => Near(tape, 62f, 0.6f));
        recordings.Add("Explosions/burst__small", 3, 1.5f, 0.9f, tape => Near(tape, 84f, 0.35f));
        recordings.Add("Explosions/explosion__far", 3, 3.4f, 0.7f, tape => Far(tape, 40f, 1f));
        recordings.Add("Explosions/explosion__farmine", 2, 2.8f, 0.6f, tape => Far(tape, 52f, 0.7f));
        recordings.Add("Explosions/explosion__farcannon", 2, 3.6f, 0.7f, tape => Far(tape, 34f, 1.2f));

        recordings.Add("Debris/debris__rattle", 4, 1.6f, 0.5f, tape => tape.Scatter(0f, 1f, 34, 1.2f, 0.014f, 700f, 5_000f).Scatter(0f, 0.7f, 8, 0.7f, 0.03f, 180f, 1_200f));
        recordings.Add("Debris/debris__scrap", 3, 1.3f, 0.5f, tape =>
        {
            // The last clack starts by 0.9 s, which leaves at least 0.4 s of the 1.3 for it to die
            // away.
            for (var i = 0; i < 9; i++) tape.Clack(tape.Chance.Range(0f, 0.9f), tape.Chance.Range(0.3f, 1f), tape.Chance.Range(600f, 1_900f), 0.035f);
        });
        recordings.Add("Debris/glass__break", 4, 1.6f, 0.7f, Pane);
        recordings.Add("Debris/wood__break", 3, 1.2f, 0.75f, Crate);
        recordings.Add("Debris/gas__jet", 2, 1.1f, 0.6f, tape => tape.Hiss(0f, 1f, 0.02f, 0.5f, 180f, 2_400f).Hiss(0f, 0.7f, 0.015f, 0.45f, 1_800f, 9_000f).Tone(0f, 0.08f, 92f, 118f, 0.5f, 0.03f, 0.4f).Drive(2.2f).Fade(0f, 0.2f));
        // A drum burns for two seconds: the fire grows and spits until it bursts.
        recordings.Add("Debris/leak__hiss", 2, 2.4f, 0.5f, tape => tape.Hiss(0f, 0.8f, 0.05f, 3f, 2_600f, 11_000f).Hiss(0f, 0.9f, 0.9f, 3f, 70f, 620f).Shape(Curve.Linear((0f, 0.55f), (1.6f, 1f), (2.1f, 1f), (2.4f, 0f)))
            .Scatter(0.1f, 0.5f, 40, 2.1f, 0.006f, 900f, 6_000f).Scatter(0.2f, 0.4f, 9, 1.9f, 0.016f, 260f, 1_500f));
        recordings.Add("Debris/elec__zap", 4, 0.4f, 0.55f, Zap);
        recordings.Add("Debris/debris__fall", 3, 1.3f, 0.35f, tape => tape.Hiss(0f, 0.5f, 0.05f, 0.28f, 300f, 2_600f).Scatter(0f, 0.8f, 26, 1f, 0.01f, 800f, 4_600f));
    }

    /// <summary>The front comes first and hurts, the fire rolls after it, the ground carries both away.</summary>
    private static Tape Near(Tape tape, float deep, float size) =>
        tape.Hiss(0f, 1.1f, 0f, 0.002f, 900f, 16_000f)
            .Tone(0f, 0.95f, deep * 3.2f, deep, 0.09f, 0.002f, 0.04f + 0.2f * size)
            .Hiss(0.001f, 1.2f, 0.003f, 0.07f + 0.05f * size, 90f, 3_800f)
            .Hiss(0.004f, 0.9f, 0.006f, 0.09f + 0.07f * size, 380f, 2_600f)
            .Hiss(0.02f, 0.7f, 0.05f, 0.16f + 0.16f * size, 45f, 900f)
            .Drive(3.4f)
            .Scatter(0.12f, 0.2f, (int)(14f * size) + 4, 0.5f + 0.5f * size, 0.012f, 1_100f, 6_500f)
            .Space(0.32f, 0.04f, 0.3f + 0.2f * size, 1_800f);

    /// <summary>
    /// Built like Near but without its sharp front: the noise stays between 40 and 700 Hz, and the
    /// tone falls from only 1.9 times the depth, 76 to 40 Hz for explosion__far. Low comes after
    /// Space, so it also covers what Space adds.
    /// </summary>
    private static void Far(Tape tape, float deep, float size) =>
        tape.Tone(0f, 1f, deep * 1.9f, deep, 0.15f, 0.012f, 0.2f + 0.12f * size)
            .Hiss(0f, 0.9f, 0.01f, 0.1f + 0.08f * size, 40f, 700f)
            .Space(0.8f, 0.09f, 0.5f + 0.15f * size, 520f)
            .Low(1_000f);

    /// <summary>The crack, the crash of the large pieces, and splinters that ring on the ground one after another.</summary>
    private static void Pane(Tape tape)
    {
        tape.Hiss(0f, 1f, 0f, 0.012f, 2_500f, 16_000f).Thud(0f, 0.5f, 170f, 0.02f).Strike(0.002f, 0.5f, 0.05f, 1_180f, 2_030f, 3_350f, 5_400f).Scatter(0.01f, 0.8f, 30, 0.22f, 0.012f, 2_600f, 9_500f);
        for (var i = 0; i < 26; i++)
        {
            // Squaring this crowds the splinters towards the start and thins them out later: 0.5
            // lands at about 0.41 s with strength 0.26, 1 at 1.27 s with 0.105. The recording
            // lasts 1.6 s, so a wider spread needs more length.
            var late = tape.Chance.Range(0f, 1f);
            var high = tape.Chance.Range(2_400f, 6_800f);
            tape.Strike(0.12f + late * late * 1.15f, 0.42f * (1f - late * 0.75f), 0.02f + 0.03f * tape.Chance.Range(0f, 1f), high, high * 1.53f);
        }

        tape.Space(0.12f, 0.02f, 0.14f, 7_000f);
    }

    /// <summary>The boards give way with a thump, crack one after another, and fall.</summary>
    private static void Crate(Tape tape)
    {
        tape.Tone(0f, 0.9f, 118f, 56f, 0.14f, 0.001f, 0.09f).Strike(0f, 0.9f, 0.03f, 230f, 430f, 760f, 1_240f).Hiss(0f, 0.8f, 0f, 0.014f, 500f, 6_000f);
        for (var i = 0; i < 8; i++)
        {
            // One factor scales all three pitches of a crack, so boards differ in size but keep
            // the same ring.
            var (at, deep) = (tape.Chance.Range(0.02f, 0.34f), tape.Chance.Range(0.8f, 1.5f));
            tape.Strike(at, tape.Chance.Range(0.3f, 0.7f), 0.018f, 310f * deep, 690f * deep, 1_480f * deep).Hiss(at, 0.5f, 0f, 0.006f, 900f, 7_000f);
        }

        // Drive stands between the cracks and the fall, so the pieces laid down after it keep
        // their own sound.
        tape.Drive(1.6f);
        // The square widens the gaps, from 0.012 s to 0.132 s before the random shift. Strength
        // drops from 0.3 to 0.12 and would reach zero at i = 10, so a longer loop needs a smaller
        // step.
        for (var i = 0; i < 7; i++) tape.Strike(0.4f + i * i * 0.012f + tape.Chance.Range(0f, 0.08f), 0.3f - 0.03f * i, 0.02f, tape.Chance.Range(340f, 620f), tape.Chance.Range(800f, 1_300f));
        tape.Scatter(0.1f, 0.3f, 20, 0.8f, 0.008f, 700f, 4_500f).Space(0.14f, 0.02f, 0.16f, 3_500f);
    }

    private static void Zap(Tape tape)
    {
        for (var i = 0; i < 10; i++) tape.Hiss(tape.Chance.Range(0f, 0.24f), tape.Chance.Range(0.4f, 1f), 0f, 0.004f, 1_500f, 14_000f);
        tape.Tone(0f, 0.4f, 100f, 100f, 0.1f, 0.01f, 0.08f, 1f).Tone(0f, 0.2f, 2_700f, 900f, 0.2f, 0.002f, 0.05f, 0.6f);
    }
}
