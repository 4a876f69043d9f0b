namespace Quellor;

/// <summary>What a number means, and how much of it a match can bring.</summary>
public interface IQuantity<T>
{
    static abstract T Believe(T told);
}

/// <summary>
/// A number in a message. It is written like any other, and what comes in is believed within what a match can do, whoever sent it. Messages carry
/// no plain fractions, so none can forget it. What a game keeps for good goes through <see cref="BelievableDeeds"/> as well.
/// </summary>
public readonly record struct Told<T, TKind>(T Value) : INetworkRecord<Told<T, TKind>> where TKind : IQuantity<T>
{
    public static implicit operator T(Told<T, TKind> told) => told.Value;

    public static implicit operator Told<T, TKind>(T value) => new(value);

    public static Told<T, TKind> Read(NetReader from) => TKind.Believe(from.Take<T>());

    public void Write(NetWriter to) => to.Put(Value);

    public override string ToString() => $"{Value}";
}

/// <summary>The limits. Everything honest lies well within them.</summary>
public static class Quantities
{
    /// <summary>Ages, fuses, and what is left of things.</summary>
    public readonly struct InSeconds : IQuantity<float>
    {
        public static float Believe(float told) => Math.Clamp(told, 0f, 600f);
    }

    /// <summary>What somebody saw when he fired. The host looks back only so far, whatever is told.</summary>
    public readonly struct OnHostClock : IQuantity<double>
    {
        public static double Believe(double told) => double.IsFinite(told) ? told : 0;
    }

    /// <summary>How long something takes. Shares of it are asked for, so it is never nothing.</summary>
    public readonly struct InSpan : IQuantity<float>
    {
        public static float Believe(float told) => Math.Clamp(told, 0.05f, 600f);
    }

    /// <summary>How long a run has taken.</summary>
    public readonly struct InRunSeconds : IQuantity<float>
    {
        public static float Believe(float told) => Math.Clamp(told, 0f, RunSaveFormat.MaxSeconds);
    }

    /// <summary>How large something is.</summary>
    public readonly struct InMetres : IQuantity<float>
    {
        public static float Believe(float told) => Math.Clamp(told, 0f, 60f);
    }

    public readonly struct InDegrees : IQuantity<float>
    {
        public static float Believe(float told) => told % 360f;
    }

    /// <summary>Shares, scales, volumes and pitches.</summary>
    public readonly struct AsFactor : IQuantity<float>
    {
        public static float Believe(float told) => Math.Clamp(told, -10f, 10f);
    }

    public readonly struct InHitPoints : IQuantity<float>
    {
        public static float Believe(float told) => Math.Clamp(told, 0f, 1_000_000f);
    }

    /// <summary>What one moment brings: kills, hits, shells.</summary>
    public readonly struct AsTally : IQuantity<int>
    {
        public static int Believe(int told) => Math.Clamp(told, 0, 200);
    }

    /// <summary>What a whole run brings together: money, damage, shots.</summary>
    public readonly struct AsRunTotal : IQuantity<int>
    {
        public static int Believe(int told) => Math.Clamp(told, 0, RunSaveFormat.MaxCount);
    }

    /// <summary>What is left of a break; -1 while it is held.</summary>
    public readonly struct InBreakSeconds : IQuantity<int>
    {
        public static int Believe(int told) => Math.Clamp(told, -1, 600);
    }

    /// <summary>At a wave a few minutes, nobody has stayed awake for more.</summary>
    public readonly struct AsWave : IQuantity<int>
    {
        public static int Believe(int told) => Math.Clamp(told, 0, 300);
    }
}
