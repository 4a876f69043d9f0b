namespace Quellor.Content;

/// <summary>
/// Shots. Each is a crack that is over before one notices, a blast with its weight below, the clack of the action,
/// and what the surroundings send back. From afar only the blast and the long answer of the land are left.
/// </summary>
internal static class GunSounds
{
    /// <param name="Snap">How sharp the crack is, against the blast.</param>
    /// <param name="Bright">Hertz up to which the blast reaches.</param>
    /// <param name="Blast">Seconds in which the blast dies away.</param>
    /// <param name="Body">Hertz at which barrel and frame answer: what tells two guns of one class apart, and all that a small speaker has of the blow.</param>
    /// <param name="Deep">Hertz on which the thump comes to rest.</param>
    /// <param name="Weight">Level of the thump.</param>
    /// <param name="Thump">Seconds in which it dies away.</param>
    /// <param name="Grit">How hard everything is pressed together.</param>
    /// <param name="Action">Tone of the moving parts, in hertz; 0 where none move by themselves.</param>
    /// <param name="Tail">Seconds of the answer from around.</param>
    private sealed record Gun(string Id, float Snap, float Bright, float Blast, float Body, float Deep, float Weight, float Thump, float Grit, float Action, float Tail);

    private static readonly Gun[] Guns =
    [
        //   id         snap  bright  blast   body    deep  weight thump  grit  action tail
        new("pistol",   0.9f,  5200f, 0.020f,  740f, 118f, 0.75f, 0.040f, 2.2f, 2500f, 0.20f),
        new("magnum",   0.6f,  3600f, 0.042f,  430f,  76f, 1.00f, 0.085f, 3.2f,    0f, 0.42f),
        new("mp",       0.8f,  6400f, 0.014f,  990f, 142f, 0.60f, 0.030f, 2.0f, 2900f, 0.15f),
        new("smg",      0.6f,  4200f, 0.019f,  600f, 128f, 0.75f, 0.036f, 2.0f, 2100f, 0.17f),
        new("pdw",      1.0f,  8200f, 0.013f, 1250f, 150f, 0.50f, 0.026f, 2.2f, 3300f, 0.15f),
        new("ar",       1.0f,  6800f, 0.024f,  560f,  96f, 0.80f, 0.050f, 2.6f, 1900f, 0.28f),
        new("br",       1.0f,  5200f, 0.034f,  400f,  80f, 0.95f, 0.070f, 3.0f, 1500f, 0.38f),
        new("dmr",      1.3f,  7800f, 0.030f,  660f,  74f, 0.90f, 0.080f, 3.0f, 1700f, 0.48f),
        new("sniper",   1.3f,  5600f, 0.055f,  320f,  58f, 1.05f, 0.120f, 3.8f,    0f, 0.75f),
        new("shotgun",  0.6f,  3600f, 0.060f,  270f,  64f, 1.10f, 0.110f, 3.6f,    0f, 0.45f),
        new("drum",     0.7f,  4300f, 0.045f,  350f,  72f, 0.95f, 0.085f, 3.2f, 1200f, 0.34f),
        new("lmg",      0.9f,  4800f, 0.030f,  470f,  84f, 0.95f, 0.060f, 3.0f, 1250f, 0.30f),
        new("minigun",  0.8f,  5400f, 0.016f,  820f,  98f, 0.80f, 0.032f, 2.6f,    0f, 0.20f),
    ];

    public static void Record(Recordings recordings)
    {
        foreach (var gun in Guns)
        {
            recordings.Add($"Guns/{gun.Id}__near", 5, 0.25f + gun.Tail * 3.2f, 0.95f, tape => Near(tape, gun));
            recordings.Add($"Guns/{gun.Id}__far", 3, 1.3f + gun.Tail * 3f, 0.45f, tape => Far(tape, gun));
            recordings.Add($"Guns/{gun.Id}__supp", 4, 0.45f, 0.6f, tape => Suppressed(tape, gun));
            recordings.Add($"Guns/{gun.Id}__suppfar", 2, 0.5f, 0.25f, tape => Suppressed(tape.Low(2_000f), gun).Low(1_200f));
        }

        recordings.Add("Guns/launcher__near", 3, 0.9f, 0.9f, Launcher);
        recordings.Add("Guns/crossbow__near", 3, 0.45f, 0.6f, Crossbow);
    }

    private static void Near(Tape tape, Gun gun)
    {
        var vary = tape.Chance.Range(0.96f, 1.04f);
        tape.Hiss(0f, gun.Snap, 0f, 0.0011f, 1_800f, 18_000f)
            .Hiss(0.0003f, 1.1f, 0.0007f, gun.Blast, 420f, gun.Bright * vary)
            .Hiss(0.001f, 0.9f, 0.002f, gun.Blast * 1.8f, gun.Body * 0.7f, gun.Body * 2.6f)
            .Strike(0.0004f, 0.5f, 0.005f + gun.Blast * 0.3f, gun.Body * vary, gun.Body * 1.58f, gun.Body * 2.37f)
            .Tone(0f, gun.Weight * 0.62f, gun.Deep * 2.6f * vary, gun.Deep * vary, 0.045f, 0.0012f, gun.Thump)
            .Drive(gun.Grit);
        if (gun.Action > 0f) Clack(tape, 0.032f * vary, 0.13f, gun.Action);
        tape.Space(0.2f, 0.028f, gun.Tail, 3_800f, 220f);
    }

    private static void Far(Tape tape, Gun gun) =>
        tape.Hiss(0f, 0.35f * gun.Snap, 0.0008f, 0.006f, 700f, 3_000f)
            .Hiss(0.004f, 1f, 0.005f, gun.Blast * 2.2f, 140f, 1_500f)
            .Tone(0.004f, 0.55f * gun.Weight, gun.Deep * 1.9f, gun.Deep, 0.08f, 0.006f, gun.Thump * 1.4f)
            .Space(0.6f, 0.07f, 0.22f + gun.Tail * 0.55f, 1_400f, 130f)
            .Low(2_600f);

    private static Tape Suppressed(Tape tape, Gun gun)
    {
        tape.Hiss(0f, 0.8f, 0.0006f, 0.012f + gun.Blast * 0.35f, 500f, gun.Bright * 0.6f)
            .Strike(0.0005f, 0.5f, 0.004f + gun.Blast * 0.2f, gun.Body * 0.8f, gun.Body * 1.3f, gun.Body * 1.9f)
            .Tone(0f, 0.4f * gun.Weight, gun.Deep * 2f, gun.Deep * 1.2f, 0.03f, 0.001f, gun.Thump * 0.5f);
        Clack(tape, 0.02f, 0.4f, gun.Action > 0f ? gun.Action : 1_600f);
        return tape.Space(0.08f, 0.012f, 0.06f, 2_400f);
    }

    /// <summary>The bolt runs back and forth again.</summary>
    private static void Clack(Tape tape, float at, float level, float tone) =>
        tape.Strike(at, level, 0.009f, tone, tone * 1.47f, tone * 2.09f, tone * 2.9f)
            .Hiss(at, level * 0.6f, 0f, 0.004f, 1_500f, 9_000f)
            .Strike(at + 0.028f, level * 0.8f, 0.011f, tone * 0.8f, tone * 1.33f, tone * 2.4f);

    /// <summary>A hollow thunk, and the round on its way.</summary>
    private static void Launcher(Tape tape) =>
        tape.Tone(0f, 0.7f, 210f, 88f, 0.05f, 0.001f, 0.06f)
            .Strike(0.001f, 0.7f, 0.035f, 318f, 655f, 1_090f)
            .Hiss(0f, 1f, 0.001f, 0.03f, 300f, 3_000f)
            .Drive(2f)
            .Hiss(0.03f, 0.12f, 0.03f, 0.12f, 900f, 4_000f)
            .Space(0.18f, 0.03f, 0.18f, 1_500f);

    /// <summary>A string that snaps forward, and the limbs that shiver after it.</summary>
    private static void Crossbow(Tape tape) =>
        tape.Hiss(0f, 0.9f, 0f, 0.004f, 800f, 7_000f)
            .Strike(0.001f, 0.8f, 0.05f, 168f, 391f, 612f, 1_050f)
            .Hiss(0.01f, 0.35f, 0.015f, 0.05f, 1_200f, 5_000f);
}
