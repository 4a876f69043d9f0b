using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>Both sides of the mix, and room for the voice that is being added.</summary>
internal sealed class MixBuffer(int frames)
{
    public readonly float[] Left = new float[frames];
    public readonly float[] Right = new float[frames];
    public readonly float[] First = new float[frames];
    public readonly float[] Second = new float[frames];

    public void Clear(int frames)
    {
        Array.Clear(Left, 0, frames);
        Array.Clear(Right, 0, frames);
    }

    public void AddTo(MixBuffer other, int frames)
    {
        Add(Left.AsSpan(0, frames), other.Left.AsSpan(0, frames), 1f, 1f);
        Add(Right.AsSpan(0, frames), other.Right.AsSpan(0, frames), 1f, 1f);
    }

    /// <summary>Adds samples whose loudness glides from one value to another.</summary>
    public static void Add(ReadOnlySpan<float> samples, Span<float> to, float from, float until)
    {
        if (from == 0f && until == 0f) return;
        var change = (until - from) / samples.Length;
        var done = samples.Length - samples.Length % Vector<float>.Count;
        var source = MemoryMarshal.Cast<float, Vector<float>>(samples[..done]);
        var target = MemoryMarshal.Cast<float, Vector<float>>(to[..done]);
        var gains = new Vector<float>(from) + Vector<float>.Indices * change;
        var further = new Vector<float>(change * Vector<float>.Count);
        for (var i = 0; i < source.Length; i++, gains += further) target[i] += source[i] * gains;
        for (var i = done; i < samples.Length; i++) to[i] += samples[i] * (from + change * i);
    }
}
