/*
 * Adds the recipes for human cries, breath and coughs, for rope and drone, and for hounds and two
 * bosses, and calls on three other recorders for spoken lines, boss voices and heavy sounds. Small
 * helpers put a cry, cough, bark or buzz together from voiced sound and hiss, and draw a little
 * chance from the tape, whose seed differs from take to take. That chance is what keeps the takes
 * of one key apart; a recipe that draws none leans on the tape alone for it.
 */
namespace Quellor.Content;

/// <summary>Cries, shouts, breath, and what beasts have to say.</summary>
internal static class VoiceSounds
{
    /// <summary>
    /// The numbers after each key are takes, seconds and peak. Take masters every tape to its peak,
    /// so calm breath at level 1 still comes out quiet, at 0.22; change the peak to change
    /// loudness, and the levels to change the balance inside a sound.
    /// </summary>
    public static void Record(Recordings recordings)
    {
        recordings.Add("Voice/pain__hit", 6, 0.42f, 0.62f, tape => Cry(tape, 0.2f, 1f, Vowel.A, Vowel.E, 190f, 128f));
        recordings.Add("Voice/death__enemy", 5, 0.95f, 0.65f, tape => Cry(tape, 0.6f, 1f, Vowel.A, Vowel.O, 205f, 88f));
        recordings.Add("Voice/effort__grunt", 4, 0.4f, 0.55f, tape => Cry(tape, 0.2f, 0.6f, Vowel.U, Vowel.O, 135f, 105f));
        // The only cry here whose pitch goes up, from 150 to 185; the others fall.
        recordings.Add("Voice/effort__shout", 3, 0.9f, 0.75f, tape => Cry(tape, 0.62f, 1f, Vowel.O, Vowel.A, 150f, 185f));
        recordings.Add("Body/death__enemy", 4, 0.9f, 0.6f, tape => Cry(tape, 0.5f, 0.9f, Vowel.E, Vowel.O, 170f, 80f));
        recordings.Add("Body/breath__gasp", 3, 0.8f, 0.35f, tape => tape.Hiss(0f, 1f, 0.16f, 0.04f, 700f, 4_200f).Hiss(0.32f, 0.7f, 0.1f, 0.09f, 400f, 2_400f));
        // The inner call runs first and hands the tape on, so the full cough lies at 0 and a
        // weaker one at 0.27, each with a pitch of its own.
        recordings.Add("Body/breath__cough", 4, 0.8f, 0.5f, tape => Cough(Cough(tape, 0f, 1f), 0.27f, 0.75f));
        recordings.Add("Body/breath__calm", 3, 0.7f, 0.22f, tape => tape.Hiss(0f, 1f, 0.2f, 0.07f, 500f, 2_600f));
        recordings.Add("Body/revive__medic", 1, 0.8f, 0.5f, tape => tape.Cloth(0f, 0.6f, 0.2f).Hiss(0.2f, 0.5f, 0.05f, 0.05f, 1_500f, 6_000f).Clack(0.42f, 0.6f, 1_900f));
        recordings.Add("Body/revive__done", 1, 1f, 0.5f, tape => tape.Hiss(0f, 0.4f, 0.12f, 0.03f, 700f, 4_000f).Bell(0.1f, 0.7f, 587.3f, 0.1f).Bell(0.2f, 1f, 880f, 0.16f));
        RecordedLines.Record(recordings, SpokenLines.All);
        BossVoices.Record(recordings);
        HeavySounds.Record(recordings);
        Beasts(recordings);
    }

    private static void Beasts(Recordings recordings)
    {
        recordings.Add("Body/rope__slide", 3, 1.3f, 0.4f, tape => tape.Hiss(0f, 1f, 0.12f, 0.5f, 900f, 5_200f).Hiss(0.1f, 0.5f, 0.3f, 0.4f, 250f, 1_400f).Cloth(1.1f, 0.7f, 0.15f));
        // A loop, so Buzz gets a tape of 2.5 seconds; its notes last 2.6 and must be lengthened if
        // the loop is.
        recordings.AddLoop("Enemy/drone__buzz", 2f, 0.5f, Buzz);
        recordings.Add("Enemy/hound__bark", 5, 0.36f, 0.8f, tape => Bark(tape, 0f, 1f, 1f));
        recordings.Add("Enemy/hound__yelp", 3, 0.36f, 0.65f, tape => tape.Voice(0f, 1f, 0.2f, Vowel.E, Vowel.I, 620f, 980f, 0.5f, 1.5f).Voice(0.13f, 0.6f, 0.14f, Vowel.I, Vowel.E, 900f, 520f, 0.4f, 1.5f));
        recordings.Add("Enemy/hound__death", 2, 0.9f, 0.65f, tape => tape.Voice(0f, 1f, 0.7f, Vowel.I, Vowel.O, 760f, 240f, 0.6f, 1.4f));
        recordings.Add("Enemy/hound__growl", 3, 1f, 0.5f, tape => tape.Voice(0f, 1f, 0.9f, Vowel.U, Vowel.O, 62f, 74f, 1f, 1.15f));
        recordings.Add("Enemy/hound__snarl", 3, 0.7f, 0.65f, tape => tape.Voice(0f, 1f, 0.55f, Vowel.O, Vowel.E, 78f, 128f, 1f, 1.25f));
        // The growl is laid down first, as the argument, and the bark starts at 0.16, before the
        // growl of 0.2 is over.
        recordings.Add("Enemy/hound__lunge", 3, 0.5f, 0.8f, tape => Bark(tape.Voice(0f, 0.8f, 0.2f, Vowel.U, Vowel.A, 90f, 190f, 1f, 1.2f), 0.16f, 1f, 0.9f));
        // Two voices about a fifth apart, 76 over 51, make the beast larger than one throat. Drive
        // comes before Space, so the voices are distorted and not their echo.
        recordings.Add("Boss/berserker__roar", 2, 1.9f, 0.95f, tape => tape.Voice(0f, 1f, 1.4f, Vowel.O, Vowel.A, 76f, 112f, 1f, 0.78f).Voice(0f, 0.6f, 1.4f, Vowel.U, Vowel.A, 51f, 74f, 1f, 0.7f).Drive(1.8f).Space(0.25f, 0.03f, 0.3f, 2_200f));
        recordings.Add("Boss/houndmaster__whistle", 2, 0.9f, 0.6f, tape => tape.Tone(0f, 1f, 1_900f, 2_900f, 0.16f, 0.03f, 0.06f).Tone(0.26f, 1f, 2_900f, 1_800f, 0.22f, 0.03f, 0.09f).Space(0.2f, 0.05f, 0.2f, 5_000f));
        recordings.Add("Boss/houndmaster__recall", 1, 1.2f, 0.6f, tape => tape.Tone(0f, 1f, 2_600f, 1_700f, 0.4f, 0.03f, 0.12f).Tone(0.5f, 1f, 2_600f, 1_500f, 0.45f, 0.03f, 0.12f).Space(0.2f, 0.05f, 0.2f, 5_000f));
    }

    private static void Cry(Tape tape, float length, float strain, Vowel from, Vowel to, float pitch, float end)
    {
        // Drawn once for both ends of the cry, so the speaker changes but the fall stays the same:
        // 190 to 128 becomes about 167 to 113 at 0.88, and 217 to 146 at 1.14.
        var who = tape.Chance.Range(0.88f, 1.14f);
        tape.Hiss(0f, 0.1f, 0.01f, 0.02f, 1_000f, 5_000f).Voice(0.008f, 1f, length * tape.Chance.Range(0.85f, 1.15f), from, to, pitch * who, end * who, strain);
    }

    /// <summary>Four small motors that never quite agree.</summary>
    private static void Buzz(Tape tape)
    {
        // The motors lie 7 or 8 hertz apart, which makes them beat against each other. Each gets
        // five overtones that weaken with their number: 196 at half level, 392 at a quarter, down
        // to 980 at a tenth.
        foreach (var (pitch, level) in (ReadOnlySpan<(float, float)>)[(188f, 0.8f), (196f, 1f), (203f, 0.9f), (211f, 0.7f)])
            for (var overtone = 1; overtone <= 5; overtone++) tape.Note(0f, level * 0.5f / overtone, pitch * overtone, 0f, 2.6f, 0f, Timbre.Strings);
        tape.Hiss(0f, 0.3f, 0f, 1_000f, 900f, 5_000f);
    }

    /// <summary>
    /// A burst of air, a voice 10 ms later that falls from 1.25 to 0.8 of its pitch, and air
    /// running out. Returns the tape so that coughs can be nested.
    /// </summary>
    private static Tape Cough(Tape tape, float at, float level)
    {
        var pitch = 128f * tape.Chance.Range(0.9f, 1.12f);
        return tape.Hiss(at, level * 0.8f, 0.004f, 0.05f, 500f, 3_600f).Voice(at + 0.01f, level * 0.7f, 0.1f, Vowel.A, Vowel.O, pitch * 1.25f, pitch * 0.8f, 0.9f).Hiss(at + 0.1f, level * 0.3f, 0.02f, 0.05f, 700f, 2_800f);
    }

    private static Tape Bark(Tape tape, float at, float level, float size)
    {
        // A factor and not hertz, unlike in Cough. Dividing by size makes large hounds deeper: 0.9
        // lifts the start of the bark from 330 to about 367 before chance is reckoned in.
        var pitch = tape.Chance.Range(0.9f, 1.12f) / size;
        return tape.Voice(at, level, 0.15f, Vowel.A, Vowel.O, 330f * pitch, 170f * pitch, 1f, 1.25f).Hiss(at, level * 0.25f, 0.002f, 0.02f, 600f, 4_000f);
    }
}
