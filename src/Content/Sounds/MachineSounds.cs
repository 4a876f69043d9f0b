namespace Quellor.Content;

/// <summary>Heavy machines at work: motors, wheels on rails, a winch under load.</summary>
internal static class MachineSounds
{
    private const float Seconds = 4f;

    public static void Record(Recordings recordings)
    {
        // A slow electric motor, and the teeth of the ring it turns.
        recordings.AddLoop("Ambience/crane__motor", Seconds, 0.6f, tape =>
        {
            Motor(tape, 47f, 0.7f);
            for (var at = 0f; at < Seconds + 0.5f; at += 0.25f) tape.Thud(at, tape.Chance.Range(0.12f, 0.26f), 90f, 0.05f).Clack(at + 0.02f, tape.Chance.Range(0.03f, 0.09f), tape.Chance.Range(700f, 1_000f), 0.03f);
            tape.Space(0.3f, 0.05f, 0.4f, 1_500f).Low(2_200f);
        });
        // Steel wheels: a rumble, the joints of the rails, a flange that sings.
        recordings.AddLoop("Ambience/gantry__wheels", Seconds, 0.6f, tape =>
        {
            Motor(tape, 62f, 0.35f);
            tape.Hiss(0f, 0.5f, 0f, 1_000f, 60f, 420f);
            for (var at = 0.1f; at < Seconds + 0.5f; at += 1f) tape.Thud(at, 0.5f, 70f, 0.05f).Thud(at + 0.17f, 0.4f, 76f, 0.05f);
            foreach (var at in (ReadOnlySpan<float>)[0.5f, 2.3f]) tape.Tone(at, 0.07f, 1_240f, 1_180f, 0.9f, 0.4f, 0.3f, 0.4f);
            tape.Space(0.4f, 0.07f, 0.5f, 1_600f).Low(2_600f);
        });
        recordings.AddLoop("Ambience/gantry__winch", Seconds, 0.6f, tape =>
        {
            Motor(tape, 96f, 0.8f);
            for (var at = 0f; at < Seconds + 0.5f; at += 0.125f) tape.Clack(at, tape.Chance.Range(0.04f, 0.1f), tape.Chance.Range(1_100f, 1_500f), 0.015f);
            tape.Space(0.3f, 0.06f, 0.4f, 2_000f).Low(2_800f);
        });
        // Four locks fall into the corners of a box.
        recordings.Add("Ambience/gantry__latch", 2, 2.2f, 0.7f, tape =>
        {
            tape.Thud(0f, 1f, 62f, 0.12f).Strike(0f, 0.7f, 0.3f, 186f, 311f, 498f, 742f);
            for (var i = 0; i < 4; i++) tape.Clack(0.3f + i * tape.Chance.Range(0.04f, 0.08f), tape.Chance.Range(0.3f, 0.6f), 950f, 0.03f);
            tape.Space(0.6f, 0.1f, 0.6f, 1_300f).Low(2_000f);
        });
    }

    /// <summary>Two tones that are nearly one beat slowly against each other.</summary>
    private static void Motor(Tape tape, float hertz, float level) =>
        tape.Note(0f, level * 0.6f, hertz, 0f, Seconds + 1f, 0f, Timbre.Strings).Note(0f, level * 0.4f, hertz * 1.0106f, 0f, Seconds + 1f, 0f, Timbre.Horns).Hiss(0f, level * 0.2f, 0f, 1_000f, 300f, 1_400f);
}
