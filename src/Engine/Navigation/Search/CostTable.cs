namespace Quellor.Engine;

/// <summary>Lowest costs by key. Forgets everything in no time, for the next search.</summary>
internal sealed class CostTable
{
    private const int FirstSize = 8192;

    private ulong[] _keys = new ulong[FirstSize];
    private float[] _costs = new float[FirstSize];
    private int[] _uses = new int[FirstSize];
    private int _use = 1;
    private int _count;

    /// <summary>The cost kept for a key; the largest number for a new one. Good until the next call.</summary>
    public ref float this[ulong key]
    {
        get
        {
            if (_count * 2 > _keys.Length) Grow();
            var place = PlaceOf(key);
            if (_uses[place] != _use)
            {
                (_uses[place], _keys[place], _costs[place]) = (_use, key, float.MaxValue);
                _count++;
            }

            return ref _costs[place];
        }
    }

    public void Clear()
    {
        _use++;
        _count = 0;
    }

    private int PlaceOf(ulong key)
    {
        var place = (int)((key * 0x9E3779B97F4A7C15) >> (64 - BitOperations.Log2((uint)_keys.Length)));
        while (_uses[place] == _use && _keys[place] != key) place = (place + 1) & (_keys.Length - 1);
        return place;
    }

    private void Grow()
    {
        var (keys, costs, uses) = (_keys, _costs, _uses);
        (_keys, _costs, _uses) = (new ulong[keys.Length * 2], new float[keys.Length * 2], new int[keys.Length * 2]);
        _count = 0;
        for (var i = 0; i < keys.Length; i++)
            if (uses[i] == _use) this[keys[i]] = costs[i];
    }
}
