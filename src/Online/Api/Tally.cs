using System.Collections.Concurrent;

namespace Quellor.Service;

/// <summary>How much each has under way at this moment.</summary>
internal sealed class Tally<T>
    where T : notnull
{
    private readonly ConcurrentDictionary<T, int> _underWay = new();

    /// <returns>False when he has as much as he may: it wasn't begun.</returns>
    public async Task<bool> Run(T who, int most, Func<Task> work)
    {
        var count = _underWay.AddOrUpdate(who, 1, static (_, others) => others + 1);
        try
        {
            if (count <= most) await work();
            return count <= most;
        }
        finally
        {
            if (_underWay.AddOrUpdate(who, 0, static (_, all) => all - 1) == 0) _underWay.TryRemove(KeyValuePair.Create(who, 0));
        }
    }
}
