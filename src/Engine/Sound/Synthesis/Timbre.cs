namespace Quellor.Engine;

/// <summary>The colour of a steady note: one turn of its wave, made of overtones.</summary>
public sealed class Timbre
{
    private const int Count = 2_048;

    /// <summary>Soft and round.</summary>
    public static readonly Timbre Flute = new(1f, 0.25f, 0.08f);

    /// <summary>Broad and warm.</summary>
    public static readonly Timbre Strings = new(1f, 0.62f, 0.45f, 0.3f, 0.24f, 0.16f, 0.12f, 0.08f, 0.06f, 0.04f);

    /// <summary>Dark and threatening.</summary>
    public static readonly Timbre Horns = new(0.8f, 1f, 0.75f, 0.55f, 0.3f, 0.18f, 0.08f, 0.05f);

    /// <summary>Hollow, like an old synthesiser.</summary>
    public static readonly Timbre Reed = new(1f, 0f, 0.4f, 0f, 0.25f, 0f, 0.16f, 0f, 0.1f);

    private readonly float[] _wave = new float[Count + 1];

    /// <param name="overtones">Strength of the ground tone, of twice its pitch, of three times...</param>
    public Timbre(params ReadOnlySpan<float> overtones)
    {
        for (var i = 0; i <= Count; i++)
            for (var overtone = 0; overtone < overtones.Length; overtone++)
                _wave[i] += overtones[overtone] * MathF.Sin(MathF.Tau * (overtone + 1) * i / Count);
        Synth.Normalize(_wave, 1f);
    }

    /// <param name="turn">From 0 up to, but without, 1.</param>
    internal float At(float turn)
    {
        var place = turn * Count;
        var index = (int)place;
        return _wave[index] + (_wave[index + 1] - _wave[index]) * (place - index);
    }
}
