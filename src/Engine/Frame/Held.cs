namespace Quellor.Engine;

/// <summary>
/// A value that many want to change at once. Each holds a wish of its own, and the value is what all wishes come to together, so nobody has to
/// know the others, or to put anything back. A wish ends when its owner releases it or is destroyed.
/// </summary>
/// <param name="free">The value while nobody wants anything.</param>
/// <param name="both">What two wishes come to. The free value must change nothing in it.</param>
public sealed class Held<T>(T free, Func<T, T, T> both) : IRemembersOwners
{
    private readonly List<(object Owner, T Wish)> _wishes = [];
    private readonly T _free = free;
    private T _value = free;

    public T Value
    {
        get
        {
            foreach (var (owner, _) in _wishes)
                if (IsGone(owner)) return WithoutOrphans();
            return _value;
        }
    }

    public static implicit operator T(Held<T> held) => held.Value;

    /// <summary>An owner has one wish; a new one takes the place of the old.</summary>
    public void Hold(object owner, T wish)
    {
        if (IsGone(owner)) return;
        var at = IndexOf(owner);
        if (at < 0) _wishes.Add((owner, wish));
        else if (EqualityComparer<T>.Default.Equals(_wishes[at].Wish, wish)) return;
        else _wishes[at] = (owner, wish);
        Settle();
    }

    public void Release(object owner)
    {
        var at = IndexOf(owner);
        if (at < 0) return;
        _wishes.RemoveAt(at);
        Settle();
    }

    public void ReleaseAll()
    {
        _wishes.Clear();
        Settle();
    }

    void IRemembersOwners.ForgetGone() => WithoutOrphans();

    private static bool IsGone(object owner) => owner is EngineObject { Destroyed: true };

    private int IndexOf(object owner)
    {
        for (var i = 0; i < _wishes.Count; i++)
            if (ReferenceEquals(_wishes[i].Owner, owner)) return i;
        return -1;
    }

    private T WithoutOrphans()
    {
        _wishes.RemoveAll(static held => IsGone(held.Owner));
        Settle();
        return _value;
    }

    private void Settle()
    {
        _value = _free;
        foreach (var (_, wish) in _wishes) _value = both(_value, wish);
    }
}

/// <summary>The kinds of held values there mostly are.</summary>
public static class Held
{
    /// <summary>True while anybody wants it.</summary>
    public static Held<bool> Flag() => new(false, static (one, other) => one || other);

    /// <summary>The product of all wishes.</summary>
    public static Held<float> Factor() => new(1f, static (one, other) => one * other);

    /// <summary>The lowest wish wins, and none lifts the value above the free one.</summary>
    public static Held<float> Lowest(float free) => new(free, MathF.Min);

    public static void Hold(this Held<bool> flag, object owner) => flag.Hold(owner, true);

    /// <summary>Holds or releases, for whoever asks anew each frame.</summary>
    public static void HoldWhile(this Held<bool> flag, object owner, bool wanted)
    {
        if (wanted) flag.Hold(owner, true);
        else flag.Release(owner);
    }
}
