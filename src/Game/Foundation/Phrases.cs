namespace Quellor;

/// <summary>Texts that are put together once for each thing they speak of. Shops read theirs several times a second.</summary>
public sealed class Phrases<T>(Func<T, string> say) where T : notnull
{
    /// <summary>Some speak of sums of money, of which there is no end.</summary>
    private const int Most = 1_000;

    private readonly Dictionary<T, string> _known = [];

    public string this[T about]
    {
        get
        {
            if (_known.TryGetValue(about, out var text)) return text;
            if (_known.Count >= Most) _known.Clear();
            return _known[about] = say(about);
        }
    }
}
