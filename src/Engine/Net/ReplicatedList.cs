/*
 * Keeps one list on several peers with two buffers. A local edit asks MayWrite, changes _items,
 * then lets Announce touch the carrier and raise Changed. For a list that comes in, Read fills
 * _incoming and leaves _items alone; Accept then makes it the list.
 */
using System.Collections;

namespace Quellor.Engine;

/// <summary>
/// A short list that one peer writes and all peers see. After a change the whole list travels with the next tick.
/// </summary>
public sealed class ReplicatedList<T>(WrittenBy writer = WrittenBy.Host) : ReplicatedField(writer), IReadOnlyList<T>
{
    private List<T> _items = [];
    private List<T> _incoming = [];

    /// <summary>After any change, with the rules of <see cref="Replicated{T}.Changed"/>.</summary>
    public event Action? Changed;

    public int Count => _items.Count;

    public T this[int index]
    {
        get => _items[index];
        set
        {
            // An equal value ends here before MayWrite, so it touches nothing and logs no
            // complaint.
            if (EqualityComparer<T>.Default.Equals(_items[index], value) || !MayWrite()) return;
            _items[index] = value;
            Announce();
        }
    }

    internal override bool Untouched => _items.Count == 0;

    public void Add(T item)
    {
        if (!MayWrite()) return;
        _items.Add(item);
        Announce();
    }

    public bool Remove(T item)
    {
        // An absent item gives false before the right to write is asked; of equal items the first
        // goes.
        if (!_items.Contains(item) || !MayWrite()) return false;
        _items.Remove(item);
        Announce();
        return true;
    }

    public void RemoveAt(int index)
    {
        if (!MayWrite()) return;
        _items.RemoveAt(index);
        Announce();
    }

    public void Clear()
    {
        if (_items.Count == 0 || !MayWrite()) return;
        _items.Clear();
        Announce();
    }

    public List<T>.Enumerator GetEnumerator() => _items.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => _items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => _items.GetEnumerator();

    internal override void Write(NetWriter to)
    {
        to.Int(_items.Count);
        foreach (var item in _items) to.Put(item);
    }

    internal override void Read(NetReader from)
    {
        _incoming.Clear();
        for (var left = from.Count(WireForm<T>.Known.LeastBytes); left > 0; left--) _incoming.Add(from.Take<T>());
    }

    /// <summary>
    /// Swaps instead of copying: with [1, 2] held and [1, 2, 3] read, _incoming keeps [1, 2] until
    /// the next Read clears it. Equal contents raise Changed too.
    /// </summary>
    internal override void Accept(bool announce)
    {
        (_items, _incoming) = (_incoming, _items);
        if (announce) Event.Raise(Changed, Name);
    }

    /// <summary>
    /// While Carrier is null the edit stands, but raises nothing.
    /// </summary>
    private void Announce()
    {
        Carrier?.Touch(Index);
        if (Carrier is not null) Event.Raise(Changed, Name);
    }
}
