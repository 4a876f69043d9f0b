namespace Quellor.Engine;

/// <summary>
/// What one feature tells all others. Whoever listens names an owner, and hears nothing any more once that is destroyed, so nobody has
/// to take his leave. A listener that fails is logged, and the rest hear it all the same. They are called in the order they came.
/// </summary>
public sealed class Signal : Listeners<Action>
{
    public void Raise()
    {
        foreach (var place in Places)
        {
            if (place.Gone) continue;
            try
            {
                place.Listener();
            }
            catch (Exception fault)
            {
                Report(place, fault);
            }
        }
    }
}

/// <inheritdoc cref="Signal"/>
public sealed class Signal<T> : Listeners<Action<T>>
{
    public void Raise(T value)
    {
        foreach (var place in Places)
        {
            if (place.Gone) continue;
            try
            {
                place.Listener(value);
            }
            catch (Exception fault)
            {
                Report(place, fault);
            }
        }
    }
}

/// <inheritdoc cref="Signal"/>
public sealed class Signal<TFirst, TSecond> : Listeners<Action<TFirst, TSecond>>
{
    public void Raise(TFirst first, TSecond second)
    {
        foreach (var place in Places)
        {
            if (place.Gone) continue;
            try
            {
                place.Listener(first, second);
            }
            catch (Exception fault)
            {
                Report(place, fault);
            }
        }
    }
}

/// <inheritdoc cref="Signal"/>
public sealed class Signal<TFirst, TSecond, TThird> : Listeners<Action<TFirst, TSecond, TThird>>
{
    public void Raise(TFirst first, TSecond second, TThird third)
    {
        foreach (var place in Places)
        {
            if (place.Gone) continue;
            try
            {
                place.Listener(first, second, third);
            }
            catch (Exception fault)
            {
                Report(place, fault);
            }
        }
    }
}
