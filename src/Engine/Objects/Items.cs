namespace Quellor.Engine;

/// <summary>A read-only view of a list that can be walked without allocating.</summary>
public readonly struct Items<T>(List<T> list)
{
    public int Count => list.Count;

    public T this[int index] => list[index];

    public List<T>.Enumerator GetEnumerator() => list.GetEnumerator();

    public T[] ToArray() => [.. list];
}
