namespace Quellor.Content;

/// <summary>Sounds that others are put together from.</summary>
internal static class Parts
{
    /// <summary>Two pieces of metal meet.</summary>
    public static Tape Clack(this Tape tape, float at, float level, float tone, float decay = 0.01f) =>
        tape.Strike(at, level, decay, tone, tone * 1.47f, tone * 2.09f, tone * 2.9f)
            .Hiss(at, level * 0.7f, 0f, 0.003f, 1_500f, 9_000f);

    /// <summary>Something heavy comes down on something that gives.</summary>
    public static Tape Thud(this Tape tape, float at, float level, float tone, float decay) =>
        tape.Tone(at, level, tone * 1.9f, tone, 0.04f, 0.002f, decay)
            .Hiss(at, level * 0.5f, 0.001f, decay * 0.5f, 60f, tone * 9f);

    /// <summary>Cloth and straps that move.</summary>
    public static Tape Cloth(this Tape tape, float at, float level, float length) =>
        tape.Hiss(at, level, length * 0.4f, length * 0.25f, 350f, 2_600f)
            .Hiss(at + length * 0.5f, level * 0.6f, length * 0.2f, length * 0.2f, 500f, 3_400f);

    /// <summary>A small bell, or a clean electronic note.</summary>
    public static Tape Bell(this Tape tape, float at, float level, float note, float decay) =>
        tape.Tone(at, level, note, note, 0.01f, 0.003f, decay)
            .Tone(at, level * 0.3f, note * 2f, note * 2f, 0.01f, 0.002f, decay * 0.5f)
            .Tone(at, level * 0.12f, note * 3.01f, note * 3.01f, 0.01f, 0.001f, decay * 0.3f);

    /// <summary>Low brass, or strings that mean it: two voices a little apart, whose overtones fade first.</summary>
    public static Tape Brass(this Tape tape, float at, float level, float note, float attack, float decay)
    {
        foreach (var detune in (ReadOnlySpan<float>)[0.997f, 1.004f])
            for (var overtone = 1; overtone <= 6; overtone++)
                tape.Tone(at, level * 0.4f / MathF.Pow(overtone, 0.8f), note * detune * overtone * 0.985f, note * detune * overtone, attack, attack * (1f + overtone * 0.15f), decay / MathF.Sqrt(overtone));
        return tape;
    }

    /// <summary>Air that is cut: quiet, loud, quiet.</summary>
    public static Tape Whoosh(this Tape tape, float at, float level, float length, float low, float high) =>
        tape.Hiss(at, level, length * 0.55f, length * 0.12f, low, high)
            .Hiss(at + length * 0.2f, level * 0.6f, length * 0.35f, length * 0.1f, low * 2f, high * 1.8f);
}
