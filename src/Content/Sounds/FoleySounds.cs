namespace Quellor.Content;

/// <summary>Steps, cloth, gear: what somebody who moves sounds like.</summary>
internal static class FoleySounds
{
    /// <param name="Thud">Hertz of the weight that comes down.</param>
    /// <param name="Weight">Its level. Small speakers have none of it, so the ground itself must tell what it is.</param>
    /// <param name="Low">Hertz from which the sole is heard on the ground...</param>
    /// <param name="High">...and up to which.</param>
    /// <param name="Give">Seconds in which the ground gives way: hard ground taps, soft ground rustles.</param>
    /// <param name="Ring">What the ground itself answers, in hertz; 0 for soft ground.</param>
    /// <param name="Hold">Seconds for which it rings.</param>
    /// <param name="Grains">Grit that is crushed under the sole.</param>
    /// <param name="Grit">Its level.</param>
    private sealed record Ground(string Id, float Thud, float Weight, float Low, float High, float Give, float Ring, float RingLevel, float Hold, int Grains, float Grit);

    private static readonly Ground[] Grounds =
    [
        //   id          thud   weight sole from  to   give     ring   level  hold   grains grit
        new("concrete", 118f,  0.34f,  700f, 4_600f, 0.007f,     0f, 0f,    0f,      5, 0.30f),
        new("metal",    138f,  0.26f, 1_100f, 6_000f, 0.004f,  345f, 0.75f, 0.055f,  1, 0.20f),
        new("wood",      92f,  0.30f,  350f, 2_400f, 0.006f,   172f, 0.85f, 0.026f,  0, 0f),
        new("dirt",      84f,  0.30f,  260f, 1_700f, 0.022f,     0f, 0f,    0f,     10, 0.30f),
        new("salt",      90f,  0.20f, 1_200f, 6_500f, 0.020f,    0f, 0f,    0f,     30, 0.75f),
    ];

    public static void Record(Recordings recordings)
    {
        foreach (var ground in Grounds)
        {
            recordings.Add($"Foley/walk__{ground.Id}", 6, 0.3f, 0.32f, tape => Step(tape, ground, 0.075f, 1f));
            recordings.Add($"Foley/run__{ground.Id}", 6, 0.3f, 0.45f, tape => Step(tape, ground, 0.035f, 1.6f));
        }

        recordings.Add("Foley/walk__water", 6, 0.42f, 0.32f, tape => Splash(tape, 0.09f, 1f));
        recordings.Add("Foley/run__water", 6, 0.46f, 0.45f, tape => Splash(tape, 0.05f, 1.5f));
        recordings.Add("Foley/crawl__step", 4, 0.45f, 0.28f, tape => tape.Hiss(0f, 1f, 0.12f, 0.05f, 300f, 2_400f).Cloth(0.05f, 0.5f, 0.2f).Scatter(0.05f, 0.2f, 6, 0.2f, 0.006f, 1_200f, 5_000f));
        recordings.Add("Foley/gear__rattle", 5, 0.34f, 0.22f, tape => tape.Cloth(0f, 0.7f, 0.14f).Clack(0.03f, 0.35f, 2_900f).Clack(0.1f, 0.22f, 2_200f).Strike(0.06f, 0.25f, 0.012f, 640f, 1_120f));
        recordings.Add("Foley/land__rocks", 4, 0.5f, 0.6f, tape => tape.Thud(0f, 0.7f, 74f, 0.045f).Hiss(0f, 0.9f, 0.0008f, 0.012f, 500f, 4_200f).Hiss(0.035f, 0.7f, 0.001f, 0.014f, 600f, 3_800f).Scatter(0.01f, 0.5f, 16, 0.3f, 0.006f, 900f, 5_500f).Cloth(0.04f, 0.4f, 0.15f).Clack(0.07f, 0.3f, 1_900f));
        recordings.Add("Foley/prone__down", 2, 0.6f, 0.45f, tape => tape.Cloth(0f, 0.6f, 0.25f).Thud(0.2f, 1f, 78f, 0.05f).Thud(0.3f, 0.5f, 95f, 0.03f).Clack(0.28f, 0.25f, 1_600f));
        recordings.Add("Foley/prone__up", 2, 0.55f, 0.35f, tape => tape.Cloth(0f, 1f, 0.3f).Thud(0.28f, 0.6f, 100f, 0.03f));
        recordings.Add("Foley/prone__land", 2, 0.45f, 0.5f, tape => tape.Thud(0f, 1f, 70f, 0.06f).Cloth(0.03f, 0.5f, 0.2f));
        recordings.Add("Foley/pickup__ammo", 3, 0.4f, 0.5f, tape => tape.Clack(0f, 0.6f, 2_100f, 0.02f).Clack(0.05f, 0.8f, 1_700f, 0.02f).Clack(0.11f, 1f, 1_250f, 0.025f));
        recordings.Add("Foley/pickup__armor", 2, 0.5f, 0.5f, tape => tape.Cloth(0f, 0.7f, 0.2f).Thud(0.12f, 0.8f, 130f, 0.04f).Clack(0.2f, 0.6f, 1_500f));
        recordings.Add("Foley/medkit__place", 2, 0.5f, 0.5f, tape => tape.Thud(0f, 0.9f, 120f, 0.035f).Strike(0f, 0.5f, 0.03f, 380f, 690f, 1_080f).Clack(0.16f, 0.6f, 2_300f));
        recordings.Add("Foley/crate__open", 2, 0.9f, 0.55f, tape => tape.Clack(0f, 0.7f, 1_400f, 0.02f).Clack(0.12f, 0.7f, 1_250f, 0.02f).Tone(0.2f, 0.25f, 240f, 420f, 0.3f, 0.1f, 0.06f, 0.4f).Thud(0.52f, 0.9f, 105f, 0.05f));

        recordings.Add("Body/body__fall", 5, 0.7f, 0.6f, tape => tape.Thud(0f, 0.7f, 92f, 0.04f).Thud(0.12f, 1f, 64f, 0.06f).Cloth(0.02f, 0.5f, 0.3f).Clack(0.19f, 0.3f, 1_300f, 0.02f));
        recordings.Add("Body/body__slam", 3, 0.6f, 0.85f, tape => tape.Thud(0f, 1f, 60f, 0.07f).Hiss(0f, 0.6f, 0.001f, 0.02f, 200f, 2_400f).Clack(0.04f, 0.3f, 900f, 0.02f).Space(0.12f, 0.015f, 0.08f, 1_500f));
        recordings.Add("Body/shield__hit", 4, 0.6f, 0.8f, tape => tape.Thud(0f, 0.8f, 130f, 0.04f).Strike(0f, 1f, 0.09f, 310f, 512f, 847f, 1_390f, 2_210f).Hiss(0f, 0.8f, 0f, 0.004f, 1_000f, 9_000f));
        recordings.Add("Body/getup__enemy", 2, 0.7f, 0.4f, tape => tape.Cloth(0f, 0.8f, 0.35f).Thud(0.35f, 0.5f, 110f, 0.03f).Clack(0.4f, 0.4f, 1_500f));
        recordings.Add("Body/windup__melee", 3, 0.4f, 0.5f, tape => tape.Whoosh(0f, 1f, 0.26f, 300f, 1_700f));
        recordings.Add("Body/windup__stomp", 2, 0.8f, 0.7f, tape => tape.Tone(0f, 0.8f, 52f, 96f, 0.5f, 0.35f, 0.07f, 0.3f).Whoosh(0.05f, 0.6f, 0.5f, 150f, 900f));
        recordings.Add("Body/heart__beat", 1, 0.6f, 0.8f, tape => tape.Tone(0f, 1f, 72f, 46f, 0.06f, 0.012f, 0.05f).Tone(0.2f, 0.7f, 62f, 42f, 0.06f, 0.012f, 0.05f).Low(220f));
    }

    /// <summary>The sole slaps the puddle, water runs back under it with a few bubbles, and drops come down around.</summary>
    /// <param name="roll">Seconds from heel to toe.</param>
    private static void Splash(Tape tape, float roll, float force)
    {
        var pitch = tape.Chance.Range(0.9f, 1.12f);
        tape.Thud(0f, 0.2f * force, 96f * pitch, 0.014f)
            .Hiss(0f, 0.8f, 0.002f, 0.016f * force, 500f, 5_200f * pitch)
            .Hiss(0.012f, 0.55f * force, 0.012f, 0.045f * force, 700f, 3_600f * pitch)
            .Hiss(roll, tape.Chance.Range(0.3f, 0.5f), 0.01f, 0.035f, 900f, 4_200f);
        for (var bubble = 0; bubble < 4; bubble++)
        {
            var note = tape.Chance.Range(420f, 980f);
            tape.Tone(0.02f + tape.Chance.Range(0f, roll + 0.08f), 0.16f, note, note * 1.7f, 0.03f, 0.003f, 0.014f);
        }

        tape.Scatter(0.06f, 0.22f * force, 9, 0.2f, 0.004f, 2_200f, 7_000f);
    }

    /// <summary>The heel comes down, the sole rolls over the ground, the toe pushes off.</summary>
    /// <param name="roll">Seconds from heel to toe.</param>
    private static void Step(Tape tape, Ground ground, float roll, float force)
    {
        var pitch = tape.Chance.Range(0.9f, 1.12f);
        tape.Thud(0f, ground.Weight * force, ground.Thud * pitch, 0.014f * force)
            .Hiss(0f, 0.9f, ground.Give * 0.12f, ground.Give * force, ground.Low, ground.High * pitch)
            .Hiss(roll, tape.Chance.Range(0.35f, 0.6f), 0.004f + ground.Give * 0.5f, 0.006f + ground.Give * 0.7f, ground.Low * 1.4f, ground.High * 1.2f);
        if (ground.Ring > 0f)
            tape.Strike(0f, ground.RingLevel, ground.Hold, ground.Ring * pitch, ground.Ring * 1.71f, ground.Ring * 2.83f, ground.Ring * 4.4f)
                .Strike(roll, ground.RingLevel * 0.35f, ground.Hold * 0.7f, ground.Ring * 1.24f, ground.Ring * 2.1f);
        tape.Scatter(0.002f, ground.Grit, ground.Grains, roll + 0.06f, 0.0035f, ground.Low * 1.5f, ground.High * 1.4f);
    }
}
