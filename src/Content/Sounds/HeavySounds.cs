/*
 * Registers the sounds of the boss fights: breath, glass and gas, voices, shield and minigun.
 * Record calls one method for each boss or pair, and these give Recordings a name, figures and a
 * lambda that builds the sound from layers on its tape. Nothing is shared in code, but some
 * recordings are tuned to one another by equal numbers, above all the minigun's spin-up, stream
 * and spin-down.
 */
namespace Quellor.Content;

/// <summary>What heavy bosses and their helpers bring to be heard beyond their voices.</summary>
internal static class HeavySounds
{
    public static void Record(Recordings recordings)
    {
        Plague(recordings);
        Siege(recordings);
        Hired(recordings);
        Brute(recordings);
    }

    /// <summary>Breath through a filter, glass, and gas that finds its way out.</summary>
    private static void Plague(Recordings recordings)
    {
        // One breath per loop: bright air drawn in from 0.1 s, the valve's click at 1.45 s, then
        // duller air let out from 1.7 s with a low tone under it. The click must stay between the
        // two.
        recordings.AddLoop("Boss/PlagueDoctor__breath", 3.6f, 0.6f, tape => tape.Hiss(0.1f, 0.8f, 0.9f, 0.25f, 500f, 2_400f).Hiss(0.1f, 0.3f, 0.7f, 0.2f, 1_800f, 5_000f).Clack(1.45f, 0.10f, 900f, 0.02f).Hiss(1.7f, 1f, 0.35f, 0.65f, 180f, 1_100f).Tone(1.7f, 0.10f, 88f, 70f, 1.2f, 0.3f, 0.5f, 0.6f));
        // Only the lowest partial of the first glass varies, between 1978 and 2322 Hz. The others
        // stand still, so the interval changes from take to take and not just the pitch.
        recordings.Add("Boss/PlagueDoctor__clink", 4, 0.5f, 0.6f, tape => tape.Strike(0f, 1f, 0.09f, 2_150f * tape.Chance.Range(0.92f, 1.08f), 3_480f, 5_900f).Strike(0.05f, 0.5f, 0.06f, 2_420f, 3_900f).Space(0.15f, 0.02f, 0.1f, 5_000f));
        recordings.Add("Boss/PlagueDoctor__hiss", 3, 2.4f, 0.65f, tape => tape.Strike(0f, 0.5f, 0.05f, 1_900f, 3_100f, 4_700f).Hiss(0.01f, 1f, 0.03f, 0.7f, 1_300f, 8_500f).Hiss(0.02f, 0.4f, 0.1f, 0.6f, 200f, 1_000f).Fade(0f, 0.5f));
        recordings.Add("Boss/PlagueDoctor__hisslong", 2, 3f, 0.75f, tape => tape.Hiss(0f, 1f, 0.8f, 0.5f, 900f, 7_500f).Tone(0f, 0.25f, 420f, 980f, 1.1f, 0.7f, 0.4f, 0.2f).Hiss(0.1f, 0.5f, 0.9f, 0.6f, 160f, 900f).Fade(0f, 0.6f));
        recordings.Add("Boss/PlagueDoctor__thunk", 3, 1f, 0.85f, tape => tape.Tone(0f, 1f, 250f, 74f, 0.06f, 0.001f, 0.09f).Hiss(0f, 0.6f, 0.001f, 0.04f, 180f, 2_200f).Strike(0.004f, 0.3f, 0.12f, 510f, 1_030f, 1_660f).Drive(1.8f).Hiss(0.05f, 0.2f, 0.05f, 0.2f, 1_500f, 6_000f).Space(0.25f, 0.03f, 0.2f, 1_500f));
        recordings.Add("Boss/PlagueDoctor__shellair", 2, 1f, 0.55f, tape => tape.Tone(0f, 1f, 1_500f, 620f, 0.85f, 0.6f, 0.1f, 0.1f).Hiss(0f, 0.7f, 0.7f, 0.08f, 700f, 4_800f));
        // Four cracks 45 ms apart, each 90 Hz lower at its base (1850 down to 1580 Hz). The gas
        // starts at 0.1 s, before the last crack at 0.135 s, so that the glass seems to burst into
        // it.
        recordings.Add("Boss/PlagueDoctor__crack", 1, 3f, 0.9f, tape => { for (var i = 0; i < 4; i++) tape.Strike(i * 0.045f, 1f, 0.08f, 1_850f - i * 90f, 3_100f, 5_200f).Hiss(i * 0.045f, 0.7f, 0f, 0.02f, 1_200f, 9_000f); tape.Thud(0.02f, 1f, 62f, 0.16f).Hiss(0.1f, 0.9f, 0.1f, 0.9f, 250f, 5_000f).Space(0.25f, 0.03f, 0.4f, 2_000f).Fade(0f, 0.6f); });
        // Five syllables, 0.26 s apart and 0.17 s long, sink in level from 0.9 to 0.58 and start
        // lower each time, from 104 down to 88 Hz. A puff of air comes 10 ms ahead of each.
        recordings.Add("Boss/PlagueDoctor__laugh", 1, 2.4f, 0.7f, tape => { for (var i = 0; i < 5; i++) tape.Voice(0.1f + i * 0.26f, 0.9f - i * 0.08f, 0.17f, Vowel.E, Vowel.A, 104f - i * 4f, 88f - i * 3f, 0.2f, 1.05f).Hiss(0.09f + i * 0.26f, 0.3f, 0.02f, 0.06f, 600f, 3_500f); tape.Space(0.3f, 0.03f, 0.3f, 2_200f); });
    }

    /// <summary>What the mercenary and his medic mean to one another.</summary>
    private static void Hired(Recordings recordings)
    {
        // The second voice runs about a fifth above the first and enters 50 ms later, which
        // thickens the roar without sounding like a second man.
        recordings.Add("Boss/HiredGun__roar", 1, 2.2f, 0.95f, tape => tape.Voice(0f, 1f, 1.4f, Vowel.O, Vowel.A, 118f, 82f, 1f, 0.86f).Voice(0.05f, 0.4f, 1.3f, Vowel.A, Vowel.A, 176f, 122f, 1f, 0.86f).Drive(1.6f).Space(0.3f, 0.03f, 0.35f, 2_400f));
        recordings.Add("Boss/HiredGun__down", 3, 1.3f, 0.7f, tape => tape.Voice(0f, 0.9f, 0.28f, Vowel.A, Vowel.E, 150f, 112f, 0.9f, 0.9f).Voice(0.36f, 0.6f, 0.6f, Vowel.U, Vowel.O, 96f, 78f, 0.5f, 0.9f).Space(0.2f, 0.03f, 0.2f, 2_400f));
        // A sharp breath in, then at 0.34 s a voice that rises from 104 to 138 Hz; the roar and
        // the fall above sink instead.
        recordings.Add("Boss/HiredGun__up", 2, 1.5f, 0.85f, tape => tape.Hiss(0f, 0.8f, 0.25f, 0.08f, 500f, 3_000f).Voice(0.34f, 1f, 0.75f, Vowel.E, Vowel.A, 104f, 138f, 1f, 0.9f).Space(0.22f, 0.03f, 0.25f, 2_600f));
        recordings.Add("Boss/FieldMedic__inject", 2, 0.8f, 0.7f, tape => tape.Clack(0f, 0.8f, 1_700f, 0.012f).Hiss(0.03f, 1f, 0.01f, 0.10f, 2_500f, 11_000f).Tone(0.05f, 0.25f, 900f, 1_900f, 0.3f, 0.02f, 0.12f));
        // A short cry, a gap of 0.08 s, then a long one that sinks from 204 to 128 Hz.
        recordings.Add("Boss/FieldMedic__grief", 1, 1.8f, 0.8f, tape => tape.Voice(0f, 1f, 0.3f, Vowel.O, Vowel.O, 196f, 210f, 0.6f, 1.08f).Voice(0.38f, 0.9f, 0.9f, Vowel.O, Vowel.U, 204f, 128f, 0.7f, 1.08f).Space(0.25f, 0.03f, 0.3f, 2_800f));
    }

    /// <summary>Steel over stone, and a drum that takes three rounds.</summary>
    private static void Siege(Recordings recordings)
    {
        // The two tones are no whole multiple of each other and drift apart as they fall (2.39
        // times, then 2.57), which makes them scrape rather than sing.
        recordings.Add("Boss/SiegeShield__scrape", 4, 0.9f, 0.6f, tape => tape.Hiss(0f, 0.9f, 0.2f, 0.22f, 600f, 3_400f).Tone(0.02f, 0.30f, 310f, 268f, 0.5f, 0.15f, 0.2f, 0.8f).Tone(0.02f, 0.18f, 742f, 690f, 0.5f, 0.12f, 0.16f, 0.6f).Scatter(0.02f, 0.5f, 26, 0.5f, 0.003f, 900f, 5_000f).Thud(0f, 0.4f, 70f, 0.05f));
        // Five light clicks, the last at 0.14 s, each 60 Hz lower; the deep clack at 0.2 s locks
        // the drum.
        recordings.Add("Boss/SiegeShield__ratchet", 3, 0.5f, 0.7f, tape => { for (var i = 0; i < 5; i++) tape.Clack(i * 0.035f, 0.5f, 1_350f - i * 60f, 0.008f); tape.Clack(0.2f, 1f, 560f, 0.03f).Thud(0.2f, 0.6f, 120f, 0.03f); });
    }

    /// <summary>A motor that drives eight barrels, and a fire too fast to tell the shots apart.</summary>
    private static void Brute(Recordings recordings)
    {
        recordings.AddLoop("Boss/MinigunBrute__stream", 1.625f, 0.95f, tape =>
        {
            // The loop must hold a whole number of shots: 1.625 s at 24 a second are exactly 39.
            // At 25 a second it would be 40.625, and the fire would stumble at each repeat.
            const float gap = 1f / 24f;
            // Runs past the loop's end to shot 50 at 2.08 s; a longer loop needs this bound and
            // the note's 2.1 s raised.
            for (var shot = 0; shot * gap < 2.12f; shot++)
            {
                // Drawn once per shot and used for both crack and thump, so that they stay one
                // blow.
                var level = tape.Chance.Range(0.82f, 1f);
                tape.Hiss(shot * gap, level, 0f, 0.010f, 300f, 5_200f).Tone(shot * gap, 0.8f * level, 190f, 66f, 0.03f, 0.001f, 0.022f);
            }

            tape.Hiss(0f, 0.22f, 0f, 1_000f, 90f, 900f).Note(0f, 0.10f, 392f, 0f, 2.1f, 0f, Timbre.Strings).Drive(2.6f);
        });
        // The motor climbs to 392 Hz, which the stream holds and the spin-down starts from. Change
        // that pitch in all three, or the joins are heard as a jump.
        recordings.Add("Boss/MinigunBrute__spinup", 1, 1.7f, 0.8f, tape => tape.Clack(0f, 0.8f, 420f, 0.05f).Tone(0.03f, 0.8f, 46f, 392f, 1.45f, 0.5f, 0.08f, 0.5f).Tone(0.03f, 0.35f, 139f, 1_180f, 1.45f, 0.8f, 0.08f).Hiss(0.1f, 0.3f, 1.2f, 0.06f, 900f, 6_500f));
        // Rises in just 20 ms, because it takes over from a motor already at full speed.
        recordings.Add("Boss/MinigunBrute__spindown", 1, 2.4f, 0.65f, tape => tape.Tone(0f, 0.8f, 392f, 40f, 2.2f, 0.02f, 0.9f, 0.5f).Tone(0f, 0.3f, 1_180f, 120f, 2.2f, 0.02f, 0.7f).Scatter(0.2f, 0.3f, 16, 1.8f, 0.008f, 700f, 3_000f));
        recordings.Add("Boss/MinigunBrute__stamp", 3, 1.3f, 0.95f, tape => tape.Thud(0f, 1f, 38f, 0.16f).Thud(0.01f, 0.7f, 92f, 0.05f).Hiss(0f, 0.5f, 0.002f, 0.05f, 120f, 1_800f).Scatter(0.05f, 0.25f, 18, 0.6f, 0.006f, 600f, 4_000f).Space(0.3f, 0.04f, 0.3f, 900f));
        recordings.Add("Boss/MinigunBrute__vent", 2, 2f, 0.7f, tape => tape.Clack(0f, 0.7f, 640f, 0.04f).Hiss(0.04f, 1f, 0.02f, 0.5f, 1_400f, 11_000f).Hiss(0.05f, 0.5f, 0.05f, 0.35f, 250f, 1_600f).Clack(0.7f, 0.14f, 2_300f, 0.02f).Clack(1.1f, 0.10f, 1_900f, 0.02f));
        // Breath in, then from 0.62 s air and a low voice together; they must start at the same
        // moment to be one breath out.
        recordings.Add("Boss/MinigunBrute__breath", 2, 1.6f, 0.5f, tape => tape.Hiss(0f, 1f, 0.3f, 0.1f, 260f, 1_700f).Voice(0.62f, 0.35f, 0.5f, Vowel.O, Vowel.U, 70f, 58f, 0.6f, 0.7f).Hiss(0.62f, 0.8f, 0.12f, 0.2f, 200f, 1_200f));
    }
}
