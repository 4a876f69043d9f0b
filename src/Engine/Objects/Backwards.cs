namespace Quellor.Engine;

/// <summary>
/// Goes through a list from its end, also when those whom it comes by leave it: one who falls may take others with him.
/// </summary>
/// <remarks>Nobody who stays is left out. Should others leave who are still to come, some are met twice.</remarks>
public ref struct Backwards<T>(List<T> list)
{
    private int _at = list.Count;

    public readonly T Current => list[_at];

    public readonly Backwards<T> GetEnumerator() => this;

    public bool MoveNext() => (_at = Math.Min(_at, list.Count) - 1) >= 0;
}

public static class BackwardsExtensions
{
    /// <inheritdoc cref="Quellor.Engine.Backwards{T}"/>
    public static Backwards<T> Backwards<T>(this List<T> list) => new(list);
}
