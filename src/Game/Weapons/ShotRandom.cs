namespace Quellor;

/// <summary>
/// Chance of one shot. Gives exactly the numbers of <c>new Random(seed)</c>, on every machine, but can be seeded again without making garbage.
/// </summary>
internal sealed class ShotRandom
{
    private const int Big = int.MaxValue;
    private const int Golden = 161_803_398;

    private static readonly ShotRandom Shared = new();

    /// <summary>Elements 1 to 55 hold the state.</summary>
    private readonly int[] _state = new int[56];

    private int _next;
    private int _other;

    /// <summary>The generator of one shot; good until the next call.</summary>
    public static ShotRandom For(int seed)
    {
        Shared.Reseed(seed);
        return Shared;
    }

    public void Reseed(int seed)
    {
        var state = _state.AsSpan();
        var filled = Golden - (seed == int.MinValue ? int.MaxValue : Math.Abs(seed));
        state[55] = filled;
        var (step, place) = (1, 0);
        for (var i = 1; i < 55; i++)
        {
            place += place < 34 ? 21 : 21 - 55;
            state[place] = step;
            (step, filled) = (filled - step, step);
            if (step < 0) step += Big;
        }

        // Each takes away another one, 31 places on in the ring.
        for (var round = 0; round < 4; round++)
        {
            for (var i = 1; i < 25; i++) TakeAway(ref state[i], state[i + 31]);
            for (var i = 25; i < 56; i++) TakeAway(ref state[i], state[i - 24]);
        }

        _next = 0;
        _other = 21;
    }

    private static void TakeAway(ref int value, int other)
    {
        value -= other;
        value += (value >> 31) & Big;
    }

    /// <summary>From 0 up to, but without, 1.</summary>
    public double NextDouble()
    {
        if (++_next > 55) _next = 1;
        if (++_other > 55) _other = 1;
        var value = _state[_next] - _state[_other];
        if (value == Big) value--;
        if (value < 0) value += Big;
        _state[_next] = value;
        return value * (1.0 / Big);
    }
}
