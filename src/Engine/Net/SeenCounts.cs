namespace Quellor.Engine;

/// <summary>Which of the last packets have arrived. They count from 1; what is older than all that are remembered counts as seen.</summary>
internal sealed class SeenCounts
{
    private const int Remembered = 1024;

    private readonly long[] _at = new long[Remembered];
    private long _newest;

    public bool Has(long count) => count <= Math.Max(0, _newest - Remembered) || _at[(int)(count % Remembered)] == count;

    public void Add(long count)
    {
        _at[(int)(count % Remembered)] = count;
        _newest = Math.Max(_newest, count);
    }
}
