namespace Quellor;

/// <summary>Goes through all spawn points of a map in a shuffled order before any is used again.</summary>
public sealed class SpawnRotation(int seed)
{
    public const float RepeatWait = 0.5f;
    public const float RepeatMaxWait = 3f;

    private readonly Random _random = new(seed);
    private int[] _rank = [];
    private int[] _order = [];
    private bool[] _spent = [];
    private int _fresh;

    public int Count => _spent.Length;

    /// <summary>The point used last, or -1.</summary>
    public int Last { get; private set; } = -1;

    /// <summary>The fewest directions from which a push of this size comes.</summary>
    public static int PushDirections(int requested, int enemies) => Math.Max(Math.Max(1, requested), enemies < 4 ? 1 : enemies < 10 ? 2 : 3);

    public void Init(int count)
    {
        count = Math.Max(0, count);
        (_rank, _order, _spent) = (new int[count], new int[count], new bool[count]);
        Last = -1;
        NewCycle();
    }

    public void NewCycle()
    {
        for (var i = 0; i < _order.Length; i++) _order[i] = i;
        for (var i = _order.Length - 1; i > 0; i--)
        {
            var other = _random.Next(i + 1);
            (_order[i], _order[other]) = (_order[other], _order[i]);
        }

        for (var i = 0; i < _order.Length; i++) _rank[_order[i]] = i;
        Array.Clear(_spent);
        _fresh = Count;
    }

    public bool InRange(int id) => id >= 0 && id < Count;

    public bool IsFresh(int id) => InRange(id) && !_spent[id] && id != Last;

    /// <summary>The unused point that comes first in this cycle, or -1.</summary>
    public int PickFresh(List<int>? valid) => Pick(valid, freshOnly: true);

    /// <summary>An unused point, or else any but the last one.</summary>
    public int PickNotLast(List<int>? valid) => Pick(valid, freshOnly: true) is >= 0 and var fresh ? fresh : Pick(valid, freshOnly: false);

    public void Use(int id)
    {
        if (!InRange(id)) return;
        if (!_spent[id]) _fresh--;
        _spent[id] = true;
        Last = id;
        if (_fresh < 1) NewCycle();
    }

    private int Pick(List<int>? valid, bool freshOnly)
    {
        var best = -1;
        if (valid is null) return best;
        foreach (var id in valid)
        {
            if (freshOnly ? !IsFresh(id) : !InRange(id) || id == Last) continue;
            if (best < 0 || _rank[id] < _rank[best]) best = id;
        }

        return best;
    }
}
