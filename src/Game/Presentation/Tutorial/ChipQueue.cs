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

    public bool Contains(int id) => _waiting.Exists(entry => entry.Id == id);

    /// <summary>Asking again changes nothing.</summary>
    public void Request(int id, int priority, float now)
    {
        if (!Contains(id)) _waiting.Add(new Entry(id, priority, now));
    }

    public void Remove(int id) => _waiting.RemoveAll(entry => entry.Id == id);

    public void Clear() => _waiting.Clear();

    /// <summary>The most urgent, and of equals the one that has waited longest; -1 for none.</summary>
    public int Current(float now)
    {
        _waiting.RemoveAll(entry => !entry.Shown && now - entry.Since > StaleAfter);
        Entry? best = null;
        foreach (var entry in _waiting)
            if (best is null || entry.Priority > best.Priority || entry.Priority == best.Priority && entry.Since < best.Since) best = entry;
        if (best is null) return -1;
        best.Shown = true;
        return best.Id;
    }
}
