namespace Quellor;

/// <summary>A punch that rises at once and dies away, and on which the next one is stacked.</summary>
public static partial class FeelV4Punch
{
    /// <summary>Seconds in which a punch rises.</summary>
    private const float Attack = 0.012f;

    /// <summary>Stacked punches may reach one and a half of one.</summary>
    public static float StackCap(float amp, float hardCap) => Math.Min(hardCap, 1.5f * amp);

    public static float Sample(in Env punch)
    {
        if (punch.Peak <= 0f) return 0f;
        if (punch.Age < Attack) return punch.Start + punch.Age / Attack * (punch.Peak - punch.Start);
        var fade = Math.Max(0.005f, (punch.Recover - Attack) / 3f);
        var value = punch.Peak * MathF.Exp(-(punch.Age - Attack) / fade);
        return value < punch.Peak * 0.01f ? 0f : value;
    }

    /// <summary>Never lowers what is there.</summary>
    public static void Fire(ref Env punch, float amp, float cap, float recover)
    {
        var now = Sample(punch);
        punch = new Env(now, Math.Max(now, Math.Min(cap, now + Math.Max(0f, amp))), 0f, Math.Max(2f * Attack, recover));
    }

    public static void Advance(ref Env punch, float delta)
    {
        if (punch.Peak <= 0f) return;
        punch = punch with { Age = punch.Age + Math.Max(0f, delta) };
        if (punch.Age > Attack && Sample(punch) <= 0f) punch = default;
    }

    /// <param name="Start">Value when the punch began.</param>
    /// <param name="Peak">Value it rises to; at 0 nothing runs.</param>
    /// <param name="Age">Seconds.</param>
    /// <param name="Recover">Seconds until it is nearly gone.</param>
    public readonly record struct Env(float Start, float Peak, float Age, float Recover);
}
