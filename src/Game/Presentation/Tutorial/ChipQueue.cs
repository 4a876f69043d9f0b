namespace Quellor;

/// <summary>Which of several chips is on the screen. One that was seen stays until it is removed; one that never was grows stale.</summary>
public sealed class ChipQueue
{
    private const float StaleAfter = 6f;

    private readonly List<Entry> _waiting = new(8);

    private sealed record Entry(int Id, int Priority, float Since)
    {
        public bool Shown;
    }

    public bool Contains(int id) => IndexOf(id) >= 0;

    /// <summary>Asking again changes nothing.</summary>
    public void Request(int id, int priority, float now)
    {
        if (!Contains(id)) _waiting.Add(new Entry(id, priority, now));
    }

    public void Remove(int id)
    {
        if (IndexOf(id) is >= 0 and var index) _waiting.RemoveAt(index);
    }

    /// <summary>The most urgent, and of equals the one that has waited longest; -1 for none.</summary>
    public int Current(float now)
    {
        for (var i = _waiting.Count - 1; i >= 0; i--)
            if (!_waiting[i].Shown && now - _waiting[i].Since > StaleAfter) _waiting.RemoveAt(i);
        Entry? best = null;
        foreach (var entry in _waiting)
            if (best is null || entry.Priority > best.Priority || entry.Priority == best.Priority && entry.Since < best.Since) best = entry;
        if (best is null) return -1;
        best.Shown = true;
        return best.Id;
    }

    // Asked many times a frame: no lambda, which would have to be made each time.
    private int IndexOf(int id)
    {
        for (var i = 0; i < _waiting.Count; i++)
            if (_waiting[i].Id == id) return i;
        return -1;
    }
}
