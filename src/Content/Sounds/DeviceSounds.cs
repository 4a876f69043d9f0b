/*
 * Registers the recipes for beeps, motors, horns, a helicopter, support weapons, radio noises and
 * cinematic hits. Record is the one way in: it runs four group methods, which hand Recordings a
 * name, some figures and a lambda that writes the sound onto the tape it is given. The lambdas
 * capture nothing and the class has no fields, so a take depends on its tape alone, the tape's own
 * Chance included. Beep is used by all four groups, so a change to it is heard in each of them.
 */
namespace Quellor.Content;

/// <summary>Things with a battery, a fuse or an engine, and what the cinema adds.</summary>
internal static class DeviceSounds
{
    public static void Record(Recordings recordings)
    {
        Devices(recordings);
        Weapons(recordings);
        Radio(recordings);
        Cinema(recordings);
    }

    private static void Devices(Recordings recordings)
    {
        recordings.Add("Device/sapper__fuse", 1, 0.12f, 0.6f, tape => Beep(tape, 0f, 1_480f, 0.03f));
        recordings.Add("Device/sapper__ping", 1, 0.3f, 0.5f, tape => tape.Bell(0f, 1f, 1_320f, 0.06f));
        // Starts on the fuse's own 1480 Hz and drops to about two thirds twice (990, 660 Hz); the
        // last beep dies away slowest, which makes it sound final.
        recordings.Add("Device/sapper__disarm", 1, 0.6f, 0.55f, tape => { Beep(tape, 0f, 1_480f, 0.03f); Beep(tape, 0.09f, 990f, 0.03f); Beep(tape, 0.18f, 660f, 0.08f); });
        recordings.Add("Device/frag__beep", 1, 0.1f, 0.55f, tape => Beep(tape, 0f, 2_100f, 0.02f));
        recordings.Add("Device/drone__beep", 1, 0.1f, 0.55f, tape => Beep(tape, 0f, 1_760f, 0.025f));
        recordings.Add("Device/claymore__press", 1, 0.3f, 0.5f, tape => tape.Clack(0f, 1f, 1_350f, 0.02f).Clack(0.07f, 0.5f, 2_100f));
        // The steps must follow one another: the motor runs from 0.1 to 0.5 s, the latch falls at
        // 0.6 s, and only then does the beep at 0.75 s report ready.
        recordings.Add("Device/sentry__deploy", 1, 1.1f, 0.6f, tape => { tape.Thud(0f, 0.7f, 110f, 0.04f); Servo(tape, 0.1f, 0.5f, 190f, 420f, 0.4f); tape.Clack(0.6f, 1f, 1_050f, 0.03f); Beep(tape, 0.75f, 1_320f, 0.05f); });
        // The same motor as in the deployment, winding down because the first pitch is above the
        // second.
        recordings.Add("Device/sentry__off", 1, 0.9f, 0.5f, tape => Servo(tape, 0f, 1f, 420f, 120f, 0.5f));
        recordings.Add("Device/sentry__low", 1, 0.5f, 0.5f, tape => { Beep(tape, 0f, 880f, 0.04f); Beep(tape, 0.16f, 880f, 0.04f); });
        recordings.Add("Device/sentry__lock", 1, 0.3f, 0.5f, tape => { Beep(tape, 0f, 1_480f, 0.02f); Beep(tape, 0.07f, 1_980f, 0.03f); });
        recordings.Add("Device/klaxon__horn", 1, 1.3f, 0.9f, tape => Klaxon(tape, 0f, 0.75f, 233f));
        // The horns start at 0, 0.55 and 1.1 s and hold for 0.36 s, so 0.19 s lies between them
        // and the last still ends well inside the 2 s.
        recordings.Add("Device/klaxon__alarm", 1, 2f, 0.8f, tape => { for (var i = 0; i < 3; i++) Klaxon(tape, i * 0.55f, 0.36f, 330f); });
        recordings.Add("Device/heavy__warning", 1, 2.2f, 0.85f, tape => { Klaxon(tape, 0f, 0.6f, 156f); Klaxon(tape, 0.85f, 0.8f, 139f); });
        // Climbs in equal steps of 119 Hz, from 700 Hz at the start to 1295 Hz at 0.35 s.
        recordings.Add("Device/uplink__open", 1, 0.9f, 0.5f, tape => { for (var i = 0; i < 6; i++) Beep(tape, i * 0.07f, 700f * (1f + i * 0.17f), 0.03f); });
        recordings.Add("Device/missile__confirm", 1, 0.7f, 0.55f, tape => { Beep(tape, 0f, 988f, 0.05f); Beep(tape, 0.13f, 988f, 0.05f); Beep(tape, 0.26f, 1_480f, 0.1f); });
        // The three layers swell to one peak at 1.3 s: the second starts 0.2 s late but rises in
        // 1.1 s. Shift one start or rise and the others must follow, or the pass falls apart.
        recordings.Add("Air/strike__pass", 2, 3.2f, 0.95f, tape => tape.Hiss(0f, 1f, 1.3f, 0.24f, 180f, 2_600f).Hiss(0.2f, 0.6f, 1.1f, 0.14f, 1_500f, 8_000f).Tone(0f, 0.3f, 620f, 240f, 2.2f, 1.3f, 0.2f, 0.4f).Space(0.3f, 0.06f, 0.4f, 1_500f));
        // 2.4 s hold exactly 30 blades at 0.08 s, so the beat stays even where the loop closes.
        // The blades go on to 2.8 s and the whine to 2.9 s; a longer loop needs these bounds
        // raised too.
        recordings.AddLoop("Air/heli__loop", 2.4f, 0.8f, tape =>
        {
            // The slap of each blade, the air that it leaves behind, and the whine of two turbines above it.
            for (var blade = 0; blade * 0.08f < 2.85f; blade++)
            {
                // Levels run 1, 0.78, 0.86, 0.78 and begin again, which keeps the rotor from
                // sounding like a machine tapping evenly.
                var (at, level) = (blade * 0.08f, blade % 4 == 0 ? 1f : blade % 2 == 0 ? 0.86f : 0.78f);
                tape.Thud(at, level, 52f, 0.026f).Thud(at + 0.006f, 0.45f * level, 118f, 0.012f).Hiss(at, 0.42f * level, 0.012f, 0.02f, 180f, 1_500f).Hiss(at + 0.02f, 0.2f, 0.02f, 0.03f, 90f, 420f);
            }

            // No rise and a decay of 1000 s make the hiss practically constant for the whole loop;
            // a short decay would be heard as a pulse at each repeat.
            tape.Hiss(0f, 0.09f, 0f, 1_000f, 300f, 2_400f).Note(0f, 0.1f, 622f, 0f, 2.9f, 0f, Timbre.Strings).Note(0f, 0.05f, 1_870f, 0f, 2.9f, 0f, Timbre.Flute);
        });
        // Engines that run away while the rotor stalls.
        recordings.Add("Air/heli__dying", 2, 3.4f, 0.8f, tape => tape.Tone(0f, 0.7f, 900f, 260f, 3.2f, 0.1f, 0.4f, 0.4f).Tone(0f, 0.4f, 1_340f, 340f, 3.2f, 0.1f, 0.4f, 0.4f).Scatter(0.1f, 0.4f, 30, 3f, 0.02f, 300f, 3_200f).Drive(1.8f));
    }

    private static void Weapons(Recordings recordings)
    {
        // The round touches the tube first, and the blow follows 12 ms later. The ring of 318, 655
        // and 1090 Hz comes back in the clank below, so retune both together to keep them one
        // tube.
        recordings.Add("Weapons/mortar__launch", 3, 1.2f, 0.85f, tape => tape.Clack(0f, 0.35f, 880f, 0.02f).Tone(0.012f, 1f, 210f, 62f, 0.07f, 0.001f, 0.1f).Hiss(0.012f, 0.7f, 0.001f, 0.035f, 150f, 2_000f).Hiss(0.02f, 0.3f, 0.01f, 0.14f, 90f, 700f).Drive(2.2f)
            .Strike(0.014f, 0.16f, 0.16f, 318f, 655f, 1_090f).Space(0.3f, 0.03f, 0.25f, 1_300f));
        recordings.Add("Weapons/mortar__clank", 3, 0.6f, 0.7f, tape => tape.Clack(0f, 1f, 900f, 0.03f).Strike(0.005f, 0.5f, 0.14f, 512f, 1_180f, 1_930f).Clack(0.16f, 0.6f, 460f, 0.04f).Strike(0.165f, 0.3f, 0.2f, 318f, 655f, 1_090f));
        // Two tones lie 36 Hz apart at the start and 11 Hz at the end, so they beat against each
        // other, ever slower as they fall. The curve lets the whistle grow until 1.5 s and cuts it
        // to nothing at 1.7 s, the full length of the recording.
        recordings.Add("Weapons/mortar__whistle", 2, 1.7f, 0.6f, tape => tape.Tone(0f, 1f, 2_300f, 760f, 1.6f, 1.1f, 0.3f).Tone(0f, 0.5f, 2_336f, 771f, 1.6f, 1.1f, 0.3f).Tone(0f, 0.14f, 4_610f, 1_530f, 1.6f, 1.2f, 0.3f)
            .Hiss(0f, 0.35f, 1.4f, 0.2f, 500f, 4_500f).Shape(Curve.Linear((0f, 0.1f), (0.8f, 0.35f), (1.5f, 1f), (1.66f, 1f), (1.7f, 0f))));
        recordings.Add("Weapons/smoke__pop", 3, 2.4f, 0.6f, tape => tape.Thud(0f, 1f, 150f, 0.03f).Hiss(0f, 0.7f, 0.001f, 0.012f, 500f, 6_000f).Hiss(0.03f, 0.45f, 0.05f, 0.8f, 1_500f, 9_000f).Hiss(0.05f, 0.3f, 0.2f, 0.7f, 160f, 900f)
            .Scatter(0.1f, 0.12f, 22, 1.8f, 0.005f, 1_200f, 6_000f).Fade(0f, 0.4f));
        recordings.Add("Weapons/flare__pop", 2, 1.2f, 0.6f, tape => tape.Thud(0f, 0.9f, 220f, 0.03f).Hiss(0.02f, 0.5f, 0.04f, 0.3f, 2_000f, 10_000f));
        recordings.Add("Weapons/kite__spinup", 2, 1.2f, 0.5f, tape => Servo(tape, 0f, 1f, 140f, 620f, 0.9f));
        recordings.Add("Weapons/minigun__spin", 1, 0.9f, 0.55f, tape => Servo(tape, 0f, 1f, 90f, 480f, 0.6f));
        recordings.Add("Weapons/sentry__servo", 3, 0.3f, 0.35f, tape => Servo(tape, 0f, 1f, 360f, 430f, 0.12f));
        recordings.Add("Weapons/heavygun__clank", 3, 0.7f, 0.85f, tape => tape.Thud(0f, 0.9f, 84f, 0.05f).Clack(0f, 1f, 520f, 0.06f).Clack(0.1f, 0.5f, 760f, 0.04f));
        // The second clack and the thud share 0.2 s, so they are heard as one heavy blow after a
        // lighter one.
        recordings.Add("Weapons/heavygun__ready", 1, 1f, 0.8f, tape => tape.Clack(0f, 0.7f, 700f, 0.04f).Clack(0.2f, 1f, 480f, 0.06f).Thud(0.2f, 0.8f, 76f, 0.05f));
        recordings.Add("Weapons/missile__boost", 2, 2f, 0.9f, tape => tape.Hiss(0f, 1f, 0.03f, 0.35f, 120f, 3_500f).Hiss(0f, 0.5f, 0.06f, 0.25f, 1_500f, 9_000f).Drive(2f));
        recordings.Add("Weapons/claymore__arm", 1, 0.5f, 0.5f, tape => { tape.Clack(0f, 1f, 1_500f, 0.02f); Beep(tape, 0.16f, 1_760f, 0.05f); });
        recordings.Add("Weapons/overheat__hiss", 2, 1.6f, 0.5f, tape => tape.Hiss(0f, 1f, 0.03f, 0.28f, 2_200f, 12_000f).Clack(0.3f, 0.1f, 2_900f, 0.02f).Clack(0.62f, 0.07f, 2_500f, 0.02f));
        recordings.Add("Weapons/flash__bang", 2, 1.5f, 0.98f, tape => tape.Hiss(0f, 1f, 0f, 0.008f, 900f, 18_000f).Tone(0f, 0.9f, 240f, 90f, 0.05f, 0.001f, 0.07f).Drive(3f).Space(0.35f, 0.015f, 0.22f, 5_000f));
        // The main tone sinks from 4200 to 4150 Hz, the pitch that the tinnitus loop below holds,
        // so change the two together.
        recordings.Add("Weapons/flash__ring", 1, 3f, 0.4f, tape => tape.Tone(0f, 1f, 4_200f, 4_150f, 3f, 0.02f, 0.9f).Tone(0f, 0.4f, 5_600f, 5_550f, 3f, 0.02f, 0.6f).Fade(0f, 0.5f));
        // The notes last 2.5 s, longer than the 2 s loop, and have no rise or release that would
        // dip in it.
        recordings.AddLoop("Weapons/tinnitus__loop", 2f, 0.3f, tape => tape.Note(0f, 1f, 4_150f, 0f, 2.5f, 0f, Timbre.Flute).Note(0f, 0.3f, 6_230f, 0f, 2.5f, 0f, Timbre.Flute));
    }

    private static void Radio(Recordings recordings)
    {
        recordings.Add("Radio/chirp__short", 2, 0.16f, 0.4f, tape => { Beep(tape, 0f, 1_250f, 0.02f); Beep(tape, 0.05f, 1_670f, 0.03f); });
        // Opening bursts out within 2 ms together with its click; closing, below, swells for 30 ms
        // and clicks only at 60 ms. That order is what tells the two apart.
        recordings.Add("Radio/squelch__open", 3, 0.14f, 0.35f, tape => tape.Hiss(0f, 1f, 0.002f, 0.03f, 900f, 3_800f).Clack(0f, 0.3f, 2_000f));
        recordings.Add("Radio/squelch__close", 3, 0.18f, 0.35f, tape => tape.Hiss(0f, 1f, 0.03f, 0.02f, 900f, 3_800f).Clack(0.06f, 0.4f, 1_700f));
        recordings.Add("Radio/roger__beep", 1, 0.2f, 0.35f, tape => Beep(tape, 0f, 1_050f, 0.06f));
        // Longer than the longest report that it lies under.
        recordings.AddLoop("Radio/static__bed", 7f, 0.3f, tape => tape.Hiss(0f, 1f, 0f, 1_000f, 700f, 3_200f));
    }

    private static void Cinema(Recordings recordings)
    {
        recordings.Add("Cinematic/zoom__whoosh", 2, 0.8f, 0.6f, tape => tape.Whoosh(0f, 1f, 0.6f, 250f, 2_800f));
        recordings.Add("Cinematic/dive__whoosh", 1, 1.3f, 0.7f, tape => tape.Whoosh(0f, 1f, 1f, 160f, 2_400f).Tone(0f, 0.3f, 180f, 60f, 1f, 0.5f, 0.1f));
        // Each of the five beeps draws its own pitch from the tape's Chance, so the melody is not
        // fixed; the last starts at 0.14 s.
        recordings.Add("Cinematic/data__chirp", 3, 0.25f, 0.35f, tape => { for (var i = 0; i < 5; i++) Beep(tape, i * 0.035f, tape.Chance.Range(1_100f, 3_200f), 0.01f); });
        recordings.Add("Cinematic/lastkill__hit", 1, 2.6f, 0.9f, tape => Boom(tape, 44f));
        recordings.Add("Cinematic/arrival__hit", 1, 2.8f, 0.9f, tape => Boom(tape, 38f).Brass(0f, 0.5f, 73.4f, 0.03f, 0.4f));
        recordings.Add("Cinematic/entry__zoom", 1, 1f, 0.6f, tape => tape.Whoosh(0f, 1f, 0.7f, 220f, 2_600f));
        // The riser must peak 0.782 s in, the landing 0.124 s in: the pictures are cut to them.
        recordings.Add("Cinematic/entry__riser", 1, 1.1f, 0.7f, tape => tape.Hiss(0f, 1f, 0.782f, 0.03f, 400f, 5_500f).Tone(0f, 0.5f, 110f, 440f, 0.782f, 0.782f, 0.03f, 0.3f));
        // The whoosh leads in for 0.12 s, and thud and hiss strike at its end. Move all three
        // together, or the landing slips against the picture.
        recordings.Add("Cinematic/entry__land", 1, 2f, 0.9f, tape => tape.Whoosh(0f, 0.2f, 0.12f, 300f, 2_000f).Thud(0.118f, 1f, 52f, 0.14f).Hiss(0.12f, 0.4f, 0.002f, 0.03f, 300f, 4_000f).Space(0.25f, 0.03f, 0.3f, 1_600f));
    }

    /// <summary>
    /// Both pitches are the same, so the tone does not glide. The length is the time in which it
    /// dies away after a 2 ms rise, not a hard end. The level is fixed at 1, so beeps within one
    /// recording are equally loud.
    /// </summary>
    private static Tape Beep(Tape tape, float at, float note, float length) =>
        tape.Tone(at, 1f, note, note, 0.01f, 0.002f, length, 0.12f);

    /// <summary>
    /// A motor made of a tone, a second one at 3.02 times its pitch and some noise. The factor
    /// misses a whole 3 on purpose of roughness: 420 Hz gets 1268 Hz instead of 1260. All layers
    /// swell for 70 % of the length and then fade quickly, so a run of 0.4 s is loudest at 0.28 s.
    /// Give a lower second pitch to wind down.
    /// </summary>
    private static void Servo(Tape tape, float at, float level, float from, float to, float length) =>
        tape.Tone(at, level * 0.7f, from, to, length, length * 0.7f, 0.05f, 0.5f)
            .Tone(at, level * 0.35f, from * 3.02f, to * 3.02f, length, length * 0.7f, 0.05f)
            .Hiss(at, level * 0.25f, length * 0.7f, 0.05f, 1_200f, 6_000f);

    /// <summary>
    /// Two horns a major third apart: 233 Hz sounds with about 294 Hz.
    /// </summary>
    private static void Klaxon(Tape tape, float at, float length, float note) =>
        tape.Note(at, 0.6f, note, 0.03f, length, 0.08f, Timbre.Horns).Note(at, 0.5f, note * 1.26f, 0.03f, length, 0.08f, Timbre.Horns);

    /// <summary>
    /// Falls from three times the given pitch to the pitch itself in 0.12 s, so 44 starts at 132
    /// Hz. It begins at the start of the tape and returns it, which lets the arrival add its brass.
    /// </summary>
    private static Tape Boom(Tape tape, float deep) =>
        tape.Tone(0f, 1f, deep * 3f, deep, 0.12f, 0.003f, 0.32f).Hiss(0f, 0.5f, 0.001f, 0.03f, 200f, 3_000f).Drive(2f).Space(0.4f, 0.05f, 0.5f, 1_400f);
}
