namespace Quellor.Content;

/// <summary>What heavy bosses and their helpers bring to be heard beyond their voices.</summary>
internal static class HeavySounds
{
    public static void Record(Recordings recordings)
    {
        Siege(recordings);
        Brute(recordings);
    }

    /// <summary>Steel over stone, and a drum that takes three rounds.</summary>
    private static void Siege(Recordings recordings)
    {
        recordings.Add("Boss/SiegeShield__scrape", 4, 0.9f, 0.6f, tape => tape.Hiss(0f, 0.9f, 0.2f, 0.22f, 600f, 3_400f).Tone(0.02f, 0.30f, 310f, 268f, 0.5f, 0.15f, 0.2f, 0.8f).Tone(0.02f, 0.18f, 742f, 690f, 0.5f, 0.12f, 0.16f, 0.6f).Scatter(0.02f, 0.5f, 26, 0.5f, 0.003f, 900f, 5_000f).Thud(0f, 0.4f, 70f, 0.05f));
        recordings.Add("Boss/SiegeShield__ratchet", 3, 0.5f, 0.7f, tape => { for (var i = 0; i < 5; i++) tape.Clack(i * 0.035f, 0.5f, 1_350f - i * 60f, 0.008f); tape.Clack(0.2f, 1f, 560f, 0.03f).Thud(0.2f, 0.6f, 120f, 0.03f); });
    }

    /// <summary>A motor that drives eight barrels, and a fire too fast to tell the shots apart.</summary>
    private static void Brute(Recordings recordings)
    {
        recordings.AddLoop("Boss/MinigunBrute__stream", 1.6f, 0.95f, tape =>
        {
            const float gap = 1f / 24f;
            for (var shot = 0; shot * gap < 2.05f; shot++)
            {
                var level = tape.Chance.Range(0.82f, 1f);
                tape.Hiss(shot * gap, level, 0f, 0.010f, 300f, 5_200f).Tone(shot * gap, 0.8f * level, 190f, 66f, 0.03f, 0.001f, 0.022f);
            }

            tape.Hiss(0f, 0.22f, 0f, 1_000f, 90f, 900f).Note(0f, 0.10f, 392f, 0f, 2.1f, 0f, Timbre.Strings).Drive(2.6f);
        });
        recordings.Add("Boss/MinigunBrute__spinup", 1, 1.7f, 0.8f, tape => tape.Clack(0f, 0.8f, 420f, 0.05f).Tone(0.03f, 0.8f, 46f, 392f, 1.45f, 0.5f, 0.08f, 0.5f).Tone(0.03f, 0.35f, 139f, 1_180f, 1.45f, 0.8f, 0.08f).Hiss(0.1f, 0.3f, 1.2f, 0.06f, 900f, 6_500f));
        recordings.Add("Boss/MinigunBrute__spindown", 1, 2.4f, 0.65f, tape => tape.Tone(0f, 0.8f, 392f, 40f, 2.2f, 0.02f, 0.9f, 0.5f).Tone(0f, 0.3f, 1_180f, 120f, 2.2f, 0.02f, 0.7f).Scatter(0.2f, 0.3f, 16, 1.8f, 0.008f, 700f, 3_000f));
        recordings.Add("Boss/MinigunBrute__stamp", 3, 1.3f, 0.95f, tape => tape.Thud(0f, 1f, 38f, 0.16f).Thud(0.01f, 0.7f, 92f, 0.05f).Hiss(0f, 0.5f, 0.002f, 0.05f, 120f, 1_800f).Scatter(0.05f, 0.25f, 18, 0.6f, 0.006f, 600f, 4_000f).Space(0.3f, 0.04f, 0.3f, 900f));
        recordings.Add("Boss/MinigunBrute__vent", 2, 2f, 0.7f, tape => tape.Clack(0f, 0.7f, 640f, 0.04f).Hiss(0.04f, 1f, 0.02f, 0.5f, 1_400f, 11_000f).Hiss(0.05f, 0.5f, 0.05f, 0.35f, 250f, 1_600f).Clack(0.7f, 0.14f, 2_300f, 0.02f).Clack(1.1f, 0.10f, 1_900f, 0.02f));
        recordings.Add("Boss/MinigunBrute__breath", 2, 1.6f, 0.5f, tape => tape.Hiss(0f, 1f, 0.3f, 0.1f, 260f, 1_700f).Voice(0.62f, 0.35f, 0.5f, Vowel.O, Vowel.U, 70f, 58f, 0.6f, 0.7f).Hiss(0.62f, 0.8f, 0.12f, 0.2f, 200f, 1_200f));
    }
}
