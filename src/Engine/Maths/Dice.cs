namespace Quellor.Engine;

/// <summary>
/// Chance with a seed. Rules and effects have a source each, so that a missing sound or a skipped spark never changes a fight.
/// </summary>
public sealed class Dice(int seed)
{
    private Random _random = new(seed);

    /// <summary>For everything that decides a match.</summary>
    public static Dice Rules { get; } = new(1);

    /// <summary>For looks and sounds only.</summary>
    public static Dice Effects { get; } = new(2);

    public void Seed(int seed) => _random = new Random(seed);

    /// <summary>Goes on with another source.</summary>
    /// <returns>The one it had.</returns>
    internal Random Swap(Random other)
    {
        var before = _random;
        _random = other;
        return before;
    }

    /// <summary>From 0 up to, but without, 1.</summary>
    public float Value => _random.NextSingle();

    public float Range(float from, float to) => from + (to - from) * _random.NextSingle();

    /// <summary>From <paramref name="from"/> up to, but without, <paramref name="end"/>.</summary>
    public int Range(int from, int end) => end <= from ? from : _random.Next(from, end);

    public bool Chance(float share) => _random.NextSingle() < share;

    public T Pick<T>(IReadOnlyList<T> choices) => choices[_random.Next(choices.Count)];

    public Vector2 InsideCircle()
    {
        var angle = Range(0f, MathF.Tau);
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * MathF.Sqrt(Value);
    }

    public Vector3 OnSphere()
    {
        var y = Range(-1f, 1f);
        var (sine, cosine) = MathF.SinCos(Range(0f, MathF.Tau));
        var around = MathF.Sqrt(Math.Max(0f, 1f - y * y));
        return new Vector3(around * cosine, y, around * sine);
    }

    public Vector3 InsideSphere() => OnSphere() * MathF.Cbrt(Value);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Rules.Seed(1);
        Effects.Seed(2);
    }
}

/// <summary>Hashes that are equal in every process and on every machine.</summary>
public static class StableHash
{
    /// <summary>32-bit FNV-1a over UTF-16 units.</summary>
    public static uint Of(ReadOnlySpan<char> text)
    {
        var hash = 2166136261u;
        foreach (var unit in text) hash = (hash ^ unit) * 16777619u;
        return hash;
    }
}
