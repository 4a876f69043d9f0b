namespace Quellor.Content;

/// <summary>What a place sounds like while nothing happens: a bed that loops, now and then a sound of its own, and the war beyond.</summary>
internal static class AmbienceSounds
{
    /// <summary>Levels only count against each other, as all beds are made equally loud.</summary>
    /// <param name="Wind">Level of the wind, and the pitch it howls at.</param>
    /// <param name="Water">Level of waves or a river.</param>
    /// <param name="Rain">Level of rain.</param>
    /// <param name="Hum">Of machines or power lines, in hertz; 0 is none.</param>
    /// <param name="Own">What only this place has, laid over its bed.</param>
    private sealed record Place(string Map, float Wind, float Howl, float Water, float Rain, float Hum, Action<Tape>[] Spots, Action<Tape>? Own = null);

    private const float BedSeconds = 24f;

    /// <summary>The war is only rumble, so a quarter of the samples does.</summary>
    private const int WarRate = Mixer.Rate / 4;

    private const float WarSeconds = 206f;

    /// <summary>Stretches of the war without a blast, in seconds: where the game may jump unnoticed. MapAmbienceBed has the same list.</summary>
    private static readonly (float From, float To)[] Lulls = [(10f, 16f), (38f, 53f), (58f, 68f), (92f, 99f), (139f, 144f), (147f, 155f), (171f, 185f), (189f, 201f)];

    private static readonly Place[] Places =
    [
        //   map          wind   howl   water  rain   hum
        new("zirodidez",  0.5f,  420f,  0.6f,  0f,    0f,   [Chain, Creak, Gong]),
        new("redline",    0.8f,  360f,  0f,    0f,    50f,  [Creak, Flag, Sirens]),
        new("dustline",   0.9f,  520f,  0f,    0f,    0f,   [Creak, Dog, Dogs, Shutter, Flag], Sand),
        new("rimeyard",   0.8f,  640f,  0f,    0f,    0f,   [Creak, Rails, Tin, Avalanche, Crow], Blizzard),
        new("chaffmoor",  0.4f,  300f,  0.1f,  0f,    0f,   [Crow, Rooks, Lark, Creak, Cow], Dawn),
        new("nightweir",  0.3f,  330f,  0.7f,  1f,    100f, [Gong, Drip]),
        new("stillcrane", 0.9f,  480f,  0f,    0f,    0f,   [Chain, Flag]),
        new("panefall",   0.3f,  560f,  0.1f,  0f,    100f, [Drip, Creak]),
        new("emberloft",  0.6f,  340f,  0f,    0.2f,  0f,   [Dog, Creak]),
        new("kilnscar",   0.7f,  460f,  0f,    0f,    0f,   [Stones, Chain]),
    ];

    public static void Record(Recordings recordings)
    {
        foreach (var place in Places)
        {
            var name = $"Ambience/amb__{place.Map}";
            recordings.Add(new SoundLibrary.ClipSet(name, new SoundClip($"{name}__01", Mixer.Rate, BedSeconds, () => [Bed(place, 1), Bed(place, 2)])));
            recordings.AddEach($"Ambience/spot__{place.Map}", 4f, 0.5f, place.Spots);
        }

        recordings.Add(new SoundLibrary.ClipSet("Ambience/amb__war", new SoundClip("Ambience/amb__war__01", WarRate, WarSeconds, () => [War()])));
        recordings.Add("Ambience/thunder__roll", 3, 4f, 0.6f, Thunder);
        MachineSounds.Record(recordings);
        PlaceSounds.Record(recordings);
        recordings.AddLoop("Ambience/steam__hiss", 3f, 0.6f, tape => tape.Hiss(0f, 1f, 0f, 1_000f, 1_600f, 9_000f));
    }

    /// <summary>One side of the bed; the other has noise of its own, which makes it wide.</summary>
    private static float[] Bed(Place place, int side)
    {
        var tape = new Tape(BedSeconds + 2f, (int)StableHash.Of(place.Map) + side);
        Gusts(tape, place.Wind, 90f, place.Howl * 1.6f, 5.2f);
        Gusts(tape, place.Wind * 0.35f, place.Howl, place.Howl * 2.2f, 7.7f);
        Gusts(tape, place.Water * 0.9f, 160f, 1_500f, 6.1f);
        Gusts(tape, place.Water * 0.3f, 1_200f, 6_500f, 6.1f);
        if (place.Rain > 0f) tape.Hiss(0f, place.Rain * 0.5f, 0f, 1_000f, 900f, 9_000f);
        if (place.Hum > 0f) tape.Note(0f, 0.06f, place.Hum, 0f, BedSeconds + 3f, 0f, Timbre.Strings);
        place.Own?.Invoke(tape);
        tape = tape.Loop(2f);
        Synth.Normalize(tape.Samples, 0.26f);
        return tape.Samples;
    }

    /// <summary>Hiss that comes and goes; the strokes overlap, and no two are equally strong.</summary>
    private static void Gusts(Tape tape, float level, float low, float high, float length)
    {
        if (level <= 0f) return;
        for (var at = 0f; at < BedSeconds + 2f; at += length * 0.42f)
        {
            var gust = new Tape(length, (int)(tape.Chance.Next() * 1e6f)).Hiss(0f, 1f, 0f, 1_000f, low, high);
            for (var i = 0; i < gust.Samples.Length; i++)
            {
                var swell = MathF.Sin(MathF.PI * i / gust.Samples.Length);
                gust.Samples[i] *= swell * swell;
            }

            tape.Lay(gust, at, level * tape.Chance.Range(0.35f, 1f));
        }
    }

    /// <summary>Grains that run over stone and patter against walls.</summary>
    private static void Sand(Tape tape)
    {
        Gusts(tape, 0.16f, 2_600f, 9_500f, 3.7f);
        for (var at = 0f; at < BedSeconds + 1f; at += tape.Chance.Range(0.8f, 2.6f)) tape.Scatter(at, tape.Chance.Range(0.05f, 0.16f), 26, 0.9f, 0.003f, 2_800f, 9_000f);
    }

    /// <summary>Snow swallows all that is high; the valley whistles instead.</summary>
    private static void Blizzard(Tape tape)
    {
        tape.Low(2_400f);
        for (var at = 0f; at < BedSeconds; at += tape.Chance.Range(3.4f, 5.8f))
        {
            float from = tape.Chance.Range(380f, 520f), to = from * tape.Chance.Range(0.84f, 1.2f);
            tape.Tone(at, 0.05f, from, to, 2.6f, 1.3f, 0.5f).Tone(at + 0.2f, 0.022f, from * 2.01f, to * 2.01f, 2.6f, 1.4f, 0.4f);
        }
    }

    private static float[] War()
    {
        var war = new float[(int)(WarSeconds * WarRate)];
        var chance = new WhiteNoise(1914);
        var blasts = new float[10][];
        for (var i = 0; i < blasts.Length; i++) blasts[i] = Blast(i, bursts: i >= 6);
        for (var at = 0.5f; at < WarSeconds - 6f; at += chance.Range(0.7f, 3.4f))
        {
            // What would still roll when a lull begins is left out.
            if (Array.Exists(Lulls, lull => at > lull.From - 3.5f && at < lull.To)) continue;
            var blast = blasts[(int)chance.Range(0f, blasts.Length - 0.01f)];
            var (start, level) = ((int)(at * WarRate), chance.Range(0.2f, 1f));
            for (var i = 0; i < blast.Length && start + i < war.Length; i++) war[start + i] += blast[i] * level;
        }

        Synth.Normalize(war, 0.8f);
        return war;
    }

    private static float[] Blast(int seed, bool bursts)
    {
        var tape = new Tape(3.4f, seed);
        var shots = bursts ? 7 : 1;
        for (var i = 0; i < shots; i++)
            tape.Hiss(i * 0.11f, bursts ? 0.5f : 1f, 0.01f, bursts ? 0.03f : 0.16f, 50f, bursts ? 900f : 420f);
        if (!bursts) tape.Tone(0f, 1f, 72f, 34f, 0.2f, 0.02f, 0.25f);
        tape.Space(0.8f, 0.1f, 0.55f, 420f, 30f).Low(1_300f).Fade(0f, 0.5f);
        var thinned = new float[tape.Samples.Length / 4];
        for (var i = 0; i < thinned.Length; i++) thinned[i] = tape.Samples[i * 4];
        return thinned;
    }

    private static void Chain(Tape tape)
    {
        for (var i = 0; i < 9; i++) tape.Clack(0.2f + i * tape.Chance.Range(0.1f, 0.14f), tape.Chance.Range(0.3f, 1f), tape.Chance.Range(900f, 1_500f), 0.03f);
        tape.Space(0.5f, 0.09f, 0.5f, 2_000f).Low(2_400f);
    }

    private static void Creak(Tape tape) =>
        tape.Tone(0f, 0.8f, 190f, 310f, 0.9f, 0.5f, 0.12f, 0.7f).Tone(1.1f, 0.6f, 280f, 210f, 0.7f, 0.3f, 0.1f, 0.7f).Space(0.5f, 0.06f, 0.5f, 1_800f).Low(1_700f);

    private static void Gong(Tape tape) =>
        tape.Strike(0f, 1f, 0.5f, 148f, 251f, 402f, 633f).Thud(0f, 0.5f, 80f, 0.06f).Space(0.6f, 0.12f, 0.7f, 1_200f).Low(1_500f);

    /// <summary>It cracks once and rolls on, far away.</summary>
    private static void Thunder(Tape tape)
    {
        tape.Hiss(0.1f, 0.7f, 0.02f, 0.2f, 60f, 900f);
        for (var i = 0; i < 7; i++) tape.Hiss(0.3f + i * tape.Chance.Range(0.26f, 0.42f), tape.Chance.Range(0.35f, 1f), 0.16f, 0.5f, 35f, 260f);
        tape.Space(0.8f, 0.14f, 0.8f, 500f, 28f).Low(700f);
    }

    /// <summary>An alarm that nobody has switched off.</summary>
    private static void Sirens(Tape tape)
    {
        for (var i = 0; i < 2; i++) tape.Tone(i * 1.7f, 0.7f, 330f, 560f, 0.8f, 0.35f, 0.1f, 0.4f).Tone(i * 1.7f + 0.8f, 0.7f, 560f, 330f, 0.8f, 0.35f, 0.1f, 0.4f);
        tape.Space(0.9f, 0.13f, 0.7f, 900f).Low(1_100f);
    }

    private static void Flag(Tape tape)
    {
        for (var i = 0; i < 12; i++) tape.Hiss(i * tape.Chance.Range(0.13f, 0.19f), tape.Chance.Range(0.3f, 1f), 0.01f, 0.03f, 250f, 2_400f);
        tape.Space(0.3f, 0.04f, 0.2f, 2_000f);
    }

    private static void Dog(Tape tape)
    {
        foreach (var at in (ReadOnlySpan<float>)[0f, 0.38f, 1.1f]) tape.Voice(at, 1f, 0.16f, Vowel.A, Vowel.O, 320f, 190f, 0.8f, 1.25f);
        tape.Space(0.9f, 0.12f, 0.5f, 1_200f).Low(1_500f);
    }

    /// <summary>One asks, another answers from the far end of town.</summary>
    private static void Dogs(Tape tape)
    {
        foreach (var at in (ReadOnlySpan<float>)[0f, 0.3f, 0.62f]) tape.Voice(at, 1f, 0.13f, Vowel.A, Vowel.O, 410f, 260f, 0.9f, 1.1f);
        foreach (var at in (ReadOnlySpan<float>)[1.7f, 2.15f]) tape.Voice(at, 0.45f, 0.2f, Vowel.O, Vowel.A, 230f, 150f, 0.7f, 1.5f);
        tape.Space(0.9f, 0.15f, 0.6f, 1_000f).Low(1_300f);
    }

    /// <summary>The wind has found a window that nobody shuts.</summary>
    private static void Shutter(Tape tape)
    {
        tape.Tone(0f, 0.25f, 420f, 560f, 0.5f, 0.3f, 0.1f, 0.6f);
        foreach (var (at, level) in (ReadOnlySpan<(float, float)>)[(0.7f, 1f), (0.86f, 0.35f), (2.1f, 0.7f)]) tape.Thud(at, level, 120f, 0.05f).Clack(at, level * 0.6f, 700f, 0.03f);
        tape.Space(0.5f, 0.06f, 0.4f, 2_000f).Low(2_600f);
    }

    /// <summary>Frost pulls at the rails: they ring, far along the line.</summary>
    private static void Rails(Tape tape)
    {
        foreach (var (at, tone) in (ReadOnlySpan<(float, float)>)[(0f, 870f), (0.55f, 1_240f), (1.9f, 760f)]) tape.Tone(at, 0.6f, tone * 2.2f, tone, 0.16f, 0.002f, 0.24f).Strike(at, 0.3f, 0.2f, tone, tone * 1.51f);
        tape.Space(0.8f, 0.11f, 0.8f, 2_200f).Low(2_600f);
    }

    private static void Tin(Tape tape)
    {
        for (var i = 0; i < 7; i++) tape.Strike(0.1f + i * tape.Chance.Range(0.1f, 0.16f), tape.Chance.Range(0.3f, 1f), 0.09f, 290f, 521f, 866f, 1_390f);
        tape.Space(0.6f, 0.09f, 0.5f, 1_700f).Low(2_000f);
    }

    /// <summary>Snow lets go of a slope, somewhere above.</summary>
    private static void Avalanche(Tape tape)
    {
        tape.Thud(0f, 0.7f, 60f, 0.2f);
        for (var i = 0; i < 8; i++) tape.Hiss(0.15f + i * 0.32f, tape.Chance.Range(0.4f, 1f) * (1f - i * 0.1f), 0.3f, 0.4f, 40f, 340f);
        tape.Space(0.8f, 0.16f, 0.8f, 600f, 28f).Low(800f);
    }

    private static void Crow(Tape tape)
    {
        for (var i = 0; i < 3; i++) tape.Voice(i * 0.55f, 1f, 0.32f, Vowel.A, Vowel.A, 430f, 350f, 1f, 1.7f);
        tape.Space(0.5f, 0.1f, 0.5f, 2_000f).Low(2_800f);
    }

    /// <summary>A whole colony of them, far up in the elms.</summary>
    private static void Rooks(Tape tape)
    {
        for (var i = 0; i < 14; i++) tape.Voice(tape.Chance.Range(0f, 3f), tape.Chance.Range(0.2f, 0.8f), tape.Chance.Range(0.16f, 0.3f), Vowel.A, Vowel.A, tape.Chance.Range(350f, 480f), tape.Chance.Range(300f, 380f), 0.9f, 1.8f);
        tape.Space(0.7f, 0.12f, 0.6f, 1_800f).Low(2_300f);
    }

    /// <summary>It climbs over the far field, and sings as if nothing had happened.</summary>
    private static void Lark(Tape tape)
    {
        for (var (at, tone) = (0f, 3_000f); at < 3.2f; at += tape.Chance.Range(0.05f, 0.13f))
        {
            tone = Math.Clamp(tone * tape.Chance.Range(0.8f, 1.26f), 2_200f, 4_600f);
            tape.Tone(at, tape.Chance.Range(0.2f, 0.6f), tone, tone * tape.Chance.Range(0.84f, 1.2f), 0.05f, 0.008f, 0.03f);
        }

        tape.Space(0.5f, 0.07f, 0.4f, 4_000f);
    }

    private static void Cow(Tape tape) => tape.Voice(0.1f, 1f, 1.7f, Vowel.O, Vowel.A, 92f, 128f, 0.7f, 0.7f).Space(0.9f, 0.14f, 0.6f, 900f).Low(1_000f);

    /// <summary>Small birds in the hedges, all around.</summary>
    private static void Dawn(Tape tape)
    {
        for (var at = 0.4f; at < BedSeconds; at += tape.Chance.Range(0.7f, 2.6f))
        {
            var tone = tape.Chance.Range(2_400f, 4_400f);
            for (var i = (int)tape.Chance.Range(2f, 6.9f); i > 0; i--) tape.Tone(at + i * 0.12f, tape.Chance.Range(0.012f, 0.04f), tone, tone * tape.Chance.Range(0.8f, 1.25f), 0.06f, 0.012f, 0.03f);
        }
    }

    private static void Drip(Tape tape)
    {
        for (var i = 0; i < 4; i++) tape.Tone(i * tape.Chance.Range(0.5f, 0.8f), 1f, 900f, 1_700f, 0.03f, 0.002f, 0.02f);
        tape.Space(0.6f, 0.03f, 0.6f, 4_000f);
    }

    private static void Stones(Tape tape) =>
        tape.Scatter(0f, 1f, 30, 1.8f, 0.016f, 500f, 3_500f).Space(0.5f, 0.1f, 0.6f, 1_500f).Low(2_200f);
}
