namespace Quellor.Content;

/// <summary>Steps, cloth, gear: what somebody who moves sounds like.</summary>
internal static class FoleySounds
{
    /// <param name="Thud">Hertz of the heel.</param>
    /// <param name="Ring">What the ground itself answers, in hertz; 0 for soft ground.</param>
    /// <param name="Grains">Grit that is crushed under the sole.</param>
    private sealed record Ground(string Id, float Thud, float Low, float High, float Ring, float RingLevel, int Grains);

    private static readonly Ground[] Grounds =
    [
        //   id          thud   hiss from  to   ring        grains
        new("concrete", 110f,   500f, 4_200f,    0f, 0f,    3),
        new("metal",    140f,   700f, 5_000f,  410f, 0.55f, 1),
        new("wood",      95f,   350f, 2_600f,  205f, 0.6f,  0),
        new("dirt",      85f,   250f, 2_200f,    0f, 0f,    9),
        new("salt",      90f,   900f, 6_500f,    0f, 0f,    16),
    ];

    public static void Record(Recordings recordings)
    {
        foreach (var ground in Grounds)
        {
            recordings.Add($"Foley/walk__{ground.Id}", 6, 0.3f, 0.32f, tape => Step(tape, ground, 0.075f, 1f));
            recordings.Add($"Foley/run__{ground.Id}", 6, 0.3f, 0.45f, tape => Step(tape, ground, 0.035f, 1.6f));
        }

        recordings.Add("Foley/crawl__step", 4, 0.45f, 0.28f, tape => tape.Hiss(0f, 1f, 0.12f, 0.05f, 300f, 2_400f).Cloth(0.05f, 0.5f, 0.2f).Scatter(0.05f, 0.2f, 6, 0.2f, 0.006f, 1_200f, 5_000f));
        recordings.Add("Foley/gear__rattle", 5, 0.34f, 0.22f, tape => tape.Cloth(0f, 0.7f, 0.14f).Clack(0.03f, 0.35f, 2_900f).Clack(0.1f, 0.22f, 2_200f).Strike(0.06f, 0.25f, 0.012f, 640f, 1_120f));
        recordings.Add("Foley/land__rocks", 4, 0.5f, 0.6f, tape => tape.Thud(0f, 1f, 72f, 0.05f).Hiss(0f, 0.5f, 0.001f, 0.02f, 400f, 3_500f).Scatter(0.03f, 0.2f, 8, 0.25f, 0.007f, 1_000f, 5_000f).Cloth(0.04f, 0.3f, 0.15f));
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

    /// <param name="roll">Seconds from heel to toe.</param>
    private static void Step(Tape tape, Ground ground, float roll, float force)
    {
        var pitch = tape.Chance.Range(0.9f, 1.12f);
        tape.Thud(0f, 0.8f, ground.Thud * pitch, 0.016f * force)
            .Hiss(0f, 0.5f, 0.001f, 0.009f * force, ground.Low, ground.High * pitch)
            .Hiss(roll, 0.35f, 0.012f, 0.014f, ground.Low * 1.3f, ground.High);
        if (ground.Ring > 0f) tape.Strike(0f, ground.RingLevel, 0.035f, ground.Ring * pitch, ground.Ring * 1.71f, ground.Ring * 2.83f);
        tape.Scatter(0.004f, 0.3f, ground.Grains, roll + 0.05f, 0.004f, ground.Low * 1.5f, ground.High * 1.4f);
    }
}
