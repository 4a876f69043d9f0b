namespace Quellor.Content;

/// <summary>
/// A voice for each boss: what he calls when he sees the players, what he cries before he attacks, and his last word. The sniper never calls,
/// though, and the berserker, the jammer and the field medic attack without a cry.
/// </summary>
internal static class BossVoices
{
    public static void Record(Recordings recordings)
    {
        // Hoarse and short, as over the noise of his gun.
        Say(recordings, "MercenaryCaptain", 128f, 1f, 0.92f, [(0.2f, Vowel.U, Vowel.O), (0.34f, Vowel.I, Vowel.E)], [(0.5f, Vowel.A, Vowel.O)],
            [(0.18f, Vowel.E, Vowel.A, 1.35f, 1.45f), (0.24f, Vowel.O, Vowel.A, 1.4f, 1.1f), (0.5f, Vowel.A, Vowel.U, 0.95f, 0.5f)]);
        // Hardly more than a whisper in the throat.
        Say(recordings, "SniperAce", 112f, 0.35f, 1f, [(0.3f, Vowel.O, Vowel.U)], [(0.16f, Vowel.E, Vowel.I)],
            [(0.07f, Vowel.I, Vowel.E, 1.5f, 1.5f), (1.3f, Vowel.E, Vowel.U, 0.95f, 0.5f)]);
        // Too much powder, too little sleep.
        Say(recordings, "DemolitionChief", 158f, 1f, 1.02f, [(0.12f, Vowel.I, Vowel.A), (0.12f, Vowel.A, Vowel.I), (0.4f, Vowel.I, Vowel.A)], [(0.2f, Vowel.A, Vowel.I), (0.7f, Vowel.I, Vowel.A)],
            [(0.1f, Vowel.A, Vowel.A, 1.5f, 1.3f), (0.1f, Vowel.A, Vowel.A, 1.4f, 1.2f), (0.1f, Vowel.A, Vowel.A, 1.3f, 1.1f), (0.12f, Vowel.A, Vowel.A, 1.15f, 1f), (0.6f, Vowel.I, Vowel.A, 1.3f, 0.5f)]);
        // A furnace behind a mask.
        Say(recordings, "FlameJuggernaut", 74f, 0.9f, 0.74f, [(0.8f, Vowel.U, Vowel.O)], [(0.22f, Vowel.O, Vowel.U), (0.5f, Vowel.U, Vowel.O)],
            [(1.35f, Vowel.U, Vowel.A, 0.9f, 1.7f), (0.5f, Vowel.A, Vowel.U, 1.2f, 0.6f)]);
        recordings.Add("Boss/FlameJuggernaut__burns", 2, 1.9f, 0.9f, tape => tape.Voice(0f, 1f, 1.1f, Vowel.O, Vowel.A, 96f, 168f, 1f, 0.76f).Voice(1.15f, 0.8f, 0.4f, Vowel.A, Vowel.U, 140f, 90f, 1f, 0.76f).Hiss(0f, 0.35f, 0.9f, 0.3f, 300f, 2_400f).Space(0.25f, 0.03f, 0.25f, 2_200f));
        // Words for dogs.
        Say(recordings, "Houndmaster", 116f, 0.9f, 0.9f, [(0.14f, Vowel.A, Vowel.O), (0.36f, Vowel.O, Vowel.I)], [(0.12f, Vowel.A, Vowel.A), (0.12f, Vowel.A, Vowel.A), (0.3f, Vowel.E, Vowel.A)],
            [(0.14f, Vowel.A, Vowel.O, 1.2f, 1.1f), (0.14f, Vowel.A, Vowel.O, 1.2f, 1.1f), (0.9f, Vowel.O, Vowel.I, 1.25f, 0.7f)]);
        // Nobody taught him any.
        Say(recordings, "MacheteBerserker", 88f, 1f, 0.8f, [(0.3f, Vowel.E, Vowel.A), (0.8f, Vowel.A, Vowel.O)], [(1f, Vowel.O, Vowel.A)],
            [(1.7f, Vowel.A, Vowel.O, 1.9f, 0.55f)]);
        // Three brothers with one chest.
        Say(recordings, "GunTrio", 96f, 1f, 0.84f, [(0.16f, Vowel.O, Vowel.A), (0.16f, Vowel.O, Vowel.A), (0.42f, Vowel.A, Vowel.A)], [(0.95f, Vowel.O, Vowel.A)],
            [(0.4f, Vowel.O, Vowel.A, 1.55f, 1.65f), (0.28f, Vowel.O, Vowel.O, 0.8f, 0.55f)]);
        // Two barks, as one calls a dog.
        Say(recordings, "ShotgunTwins", 142f, 1f, 0.9f, [(0.12f, Vowel.E, Vowel.A), (0.3f, Vowel.A, Vowel.A)], [(0.3f, Vowel.E, Vowel.A), (0.5f, Vowel.A, Vowel.E)],
            [(0.2f, Vowel.E, Vowel.I, 1.1f, 1.4f), (0.95f, Vowel.I, Vowel.A, 1.6f, 0.8f)]);
        recordings.Add("Boss/ShotgunTwins__rack", 3, 0.7f, 0.85f, tape => tape.Hiss(0f, 0.5f, 0.05f, 0.025f, 450f, 3_000f).Clack(0.09f, 1f, 620f, 0.03f).Thud(0.09f, 0.8f, 95f, 0.04f).Hiss(0.2f, 0.5f, 0.05f, 0.02f, 500f, 3_400f).Clack(0.28f, 1.1f, 800f, 0.03f).Thud(0.28f, 0.8f, 110f, 0.04f).Space(0.25f, 0.03f, 0.2f, 3_000f));
        recordings.Add("Boss/ShotgunTwins__door", 2, 1.6f, 0.95f, tape => tape.Thud(0f, 1.2f, 62f, 0.09f).Clack(0f, 0.9f, 420f, 0.05f).Strike(0.01f, 0.7f, 0.16f, 210f, 347f, 512f, 790f).Scatter(0.03f, 0.5f, 16, 0.7f, 0.02f, 700f, 4_200f).Space(0.35f, 0.03f, 0.35f, 3_000f));
        // High and flat, as through a bad line.
        Say(recordings, "SignalJammer", 186f, 0.45f, 1.12f, [(0.09f, Vowel.E, Vowel.I), (0.09f, Vowel.E, Vowel.I), (0.34f, Vowel.I, Vowel.I)], [(0.12f, Vowel.I, Vowel.E), (0.4f, Vowel.E, Vowel.I)],
            [(0.06f, Vowel.I, Vowel.I, 1.1f, 1.1f), (0.06f, Vowel.I, Vowel.I, 1.1f, 1.1f), (0.06f, Vowel.I, Vowel.I, 1.1f, 1.1f), (0.06f, Vowel.I, Vowel.I, 1.1f, 1.1f), (0.7f, Vowel.I, Vowel.U, 1.1f, 0.45f)]);
        Static(recordings);
        // A word over the radio, and it is gone.
        Say(recordings, "ShadowCell", 118f, 0.1f, 1f, [(0.08f, Vowel.I, Vowel.E), (0.12f, Vowel.O, Vowel.O)], [(0.1f, Vowel.O, Vowel.U)],
            [(0.2f, Vowel.O, Vowel.U, 1.1f, 0.8f)]);
        recordings.Add("Boss/ShadowCell__click", 3, 0.25f, 0.5f, tape => tape.Clack(0f, 0.8f, 3_100f, 0.006f).Clack(0.045f, 1f, 2_300f, 0.008f).Hiss(0.05f, 0.2f, 0.002f, 0.03f, 2_000f, 7_000f));
        // A speaker on a square.
        Say(recordings, "Warlord", 104f, 0.8f, 0.86f, [(0.26f, Vowel.E, Vowel.O), (0.18f, Vowel.A, Vowel.E), (0.62f, Vowel.O, Vowel.A)], [(0.24f, Vowel.U, Vowel.I), (0.8f, Vowel.I, Vowel.E)],
            [(0.34f, Vowel.A, Vowel.E, 1.1f, 1.1f), (0.34f, Vowel.E, Vowel.O, 1.1f, 1f), (1.1f, Vowel.O, Vowel.U, 1f, 0.42f)]);
        // Through a beak, with all the time in the world.
        Say(recordings, "PlagueDoctor", 92f, 0.15f, 1.05f, [(0.7f, Vowel.U, Vowel.O), (0.5f, Vowel.O, Vowel.U)], [(0.2f, Vowel.I, Vowel.U), (0.55f, Vowel.E, Vowel.O)],
            [(0.12f, Vowel.U, Vowel.U, 1.3f, 1f), (0.14f, Vowel.U, Vowel.O, 1.4f, 1f), (0.12f, Vowel.U, Vowel.U, 1.2f, 0.9f), (1f, Vowel.I, Vowel.U, 0.9f, 0.5f)]);
        // From inside a bucket.
        Say(recordings, "SiegeShield", 100f, 0.7f, 0.8f, [(0.22f, Vowel.O, Vowel.U), (0.4f, Vowel.U, Vowel.O)], [(0.2f, Vowel.O, Vowel.O), (0.3f, Vowel.O, Vowel.U)],
            [(1.5f, Vowel.O, Vowel.U, 0.9f, 0.38f)]);
        // Sand, smoke and a grin.
        Say(recordings, "HiredGun", 106f, 0.85f, 0.9f, [(0.14f, Vowel.E, Vowel.A), (0.3f, Vowel.A, Vowel.I)], [(0.12f, Vowel.A, Vowel.E), (0.4f, Vowel.E, Vowel.A)],
            [(0.2f, Vowel.A, Vowel.E, 1.5f, 1.2f), (0.13f, Vowel.E, Vowel.A, 1f, 0.95f), (0.13f, Vowel.E, Vowel.A, 0.95f, 0.9f), (0.5f, Vowel.A, Vowel.O, 0.9f, 0.5f)]);
        // High and fast: somebody has to get there in time.
        Say(recordings, "FieldMedic", 172f, 0.7f, 1.08f, [(0.12f, Vowel.O, Vowel.I), (0.12f, Vowel.I, Vowel.O), (0.24f, Vowel.I, Vowel.A)], [(0.3f, Vowel.A, Vowel.I)],
            [(0.6f, Vowel.A, Vowel.I, 1.2f, 1.8f), (0.4f, Vowel.I, Vowel.E, 1.5f, 1f)]);
        // A bear that has learned two words.
        Say(recordings, "MinigunBrute", 78f, 1f, 0.72f, [(0.5f, Vowel.O, Vowel.A), (0.7f, Vowel.A, Vowel.O)], [(0.9f, Vowel.A, Vowel.A)],
            [(0.8f, Vowel.O, Vowel.A, 1.1f, 1.4f), (1.2f, Vowel.A, Vowel.O, 1.3f, 0.4f)]);
        // Somebody who talks to machines: quick, level, a little through the nose.
        Say(recordings, "DroneOperator", 148f, 0.45f, 1.06f, [(0.12f, Vowel.I, Vowel.E), (0.12f, Vowel.E, Vowel.I), (0.3f, Vowel.I, Vowel.U)], [(0.14f, Vowel.O, Vowel.E), (0.34f, Vowel.E, Vowel.A)],
            [(0.09f, Vowel.O, Vowel.O, 1.2f, 1.4f), (0.09f, Vowel.O, Vowel.O, 1.3f, 1.5f), (0.5f, Vowel.E, Vowel.A, 1.4f, 0.7f)]);
        // Used to being heard over guns: slow, every word by itself.
        Say(recordings, "MortarCommander", 116f, 0.9f, 0.9f, [(0.3f, Vowel.A, Vowel.O), (0.3f, Vowel.O, Vowel.U)], [(0.2f, Vowel.I, Vowel.E), (0.2f, Vowel.O, Vowel.A), (0.7f, Vowel.A, Vowel.U)],
            [(0.3f, Vowel.A, Vowel.O, 1.15f, 1.1f), (0.3f, Vowel.O, Vowel.A, 1.15f, 1.05f), (0.16f, Vowel.I, Vowel.I, 1f, 0.9f), (0.8f, Vowel.U, Vowel.U, 0.8f, 0.4f)]);
    }

    /// <summary>What a jammer does to everybody's radio.</summary>
    private static void Static(Recordings recordings)
    {
        recordings.AddLoop("Boss/SignalJammer__crackle", 3f, 0.35f, tape => tape.Hiss(0f, 0.35f, 0f, 1_000f, 1_800f, 7_000f).Scatter(0f, 1f, 60, 3.4f, 0.004f, 1_200f, 9_000f).Tone(0f, 0.12f, 118f, 121f, 3f, 0.1f, 1_000f, 0.6f));
        recordings.Add("Boss/SignalJammer__burst", 3, 0.7f, 0.6f, tape => tape.Hiss(0f, 1f, 0.01f, 0.05f, 900f, 8_000f).Tone(0.06f, 0.5f, 2_100f, tape.Chance.Range(500f, 1_400f), 0.2f, 0.005f, 0.07f, 0.5f).Hiss(0.3f, 0.7f, 0.004f, 0.03f, 1_500f, 9_000f));
        recordings.Add("Boss/SignalJammer__whine", 1, 1.4f, 0.55f, tape => tape.Tone(0f, 0.7f, 320f, 2_900f, 1.35f, 0.5f, 1.2f, 0.15f).Tone(0f, 0.4f, 326f, 2_960f, 1.35f, 0.6f, 1.2f, 0.3f).Fade(0.05f, 0.03f));
        recordings.Add("Boss/SignalJammer__pulse", 1, 2f, 0.9f, tape => tape.Thud(0f, 1.2f, 48f, 0.22f).Tone(0f, 0.8f, 2_900f, 60f, 0.5f, 0.002f, 0.28f, 0.7f).Hiss(0f, 0.9f, 0.004f, 0.16f, 600f, 9_000f).Scatter(0.1f, 0.5f, 26, 1.4f, 0.006f, 1_500f, 9_000f).Space(0.3f, 0.03f, 0.4f, 4_000f));
        recordings.Add("Boss/SignalJammer__remote", 2, 0.3f, 0.5f, tape => tape.Clack(0f, 0.5f, 2_400f).Tone(0.02f, 0.6f, 1_180f, 1_180f, 0.1f, 0.004f, 0.04f, 0.4f).Tone(0.12f, 0.6f, 1_560f, 1_560f, 0.1f, 0.004f, 0.04f, 0.4f));
        recordings.Add("Boss/SignalJammer__short", 1, 1.5f, 0.85f, tape => tape.Clack(0f, 1f, 900f, 0.03f).Tone(0f, 0.7f, 900f, 40f, 0.9f, 0.002f, 0.3f, 0.9f).Scatter(0f, 1f, 34, 1.1f, 0.008f, 1_200f, 9_500f).Thud(0f, 0.7f, 70f, 0.08f));
    }

    /// <param name="pitch">Hertz.</param>
    /// <param name="strain">0 speaks, 1 shouts.</param>
    /// <param name="throat">Below 1 for a large man.</param>
    /// <param name="last">What is left of his words when he falls, and how much higher than usual each begins and ends.</param>
    private static void Say(
        Recordings recordings, string who, float pitch, float strain, float throat, (float Length, Vowel From, Vowel To)[] call, (float Length, Vowel From, Vowel To)[] attack,
        (float Length, Vowel From, Vowel To, float Begins, float Ends)[] last)
    {
        recordings.Add($"Boss/{who}__call", 2, Lasts(call), 0.85f, tape => Speak(tape, call, 1.05f));
        recordings.Add($"Boss/{who}__attack", 2, Lasts(attack), 0.85f, tape => Speak(tape, attack, 1.25f));
        recordings.Add($"Boss/{who}__death", 2, Lasts([.. last.Select(static word => (word.Length, word.From, word.To))]), 0.85f, Die);

        void Die(Tape tape)
        {
            var at = 0f;
            foreach (var (length, from, to, begins, ends) in last)
            {
                tape.Voice(at, 1f, length, from, to, pitch * begins, pitch * ends, Math.Max(strain, 0.5f), throat);
                at += length + 0.06f;
            }

            tape.Space(0.2f, 0.03f, 0.2f, 2_400f);
        }

        void Speak(Tape tape, (float Length, Vowel From, Vowel To)[] words, float lift)
        {
            var at = 0f;
            foreach (var (length, from, to) in words)
            {
                // A consonant before each vowel, and the voice falls towards the end.
                tape.Hiss(at, 0.25f, 0.02f, 0.02f, 900f, 4_500f).Voice(at + 0.02f, 1f, length, from, to, pitch * lift, pitch * lift * (at == 0f ? 1.12f : 0.9f), strain, throat);
                at += length + 0.07f;
            }

            tape.Space(0.22f, 0.03f, 0.25f, 2_600f);
        }
    }

    private static float Lasts((float Length, Vowel From, Vowel To)[] words) => words.Sum(word => word.Length + 0.09f) + 0.35f;
}
