using System.Globalization;

namespace Quellor;

/// <summary>
/// Something the player can choose, declared once: where it is kept, what counts until a choice is made, and its bounds. It reads like a plain
/// value, cheap enough for every frame, and always tells what is kept, whoever wrote it.
/// </summary>
/// <typeparam name="T">A switch, a number, or an enum that counts from 0.</typeparam>
public sealed class Option<T> where T : struct
{
    private static readonly (double Min, double Max) Possible =
        typeof(T) == typeof(bool) ? (0, 1)
        : typeof(T).IsEnum ? (0, Enum.GetValuesAsUnderlyingType(typeof(T)).Length - 1)
        : typeof(T) == typeof(int) ? ((double)int.MinValue, (double)int.MaxValue)
        : (float.MinValue, float.MaxValue);

    private readonly string _key;
    private readonly Func<T> _missing;
    private T? _chosen;
    private int _readAt = -1;

    public Option(string key, T missing) : this(key, () => missing)
    {
    }

    public Option(string key, T missing, T min, T max) : this(key, () => missing, min, max)
    {
    }

    /// <param name="missing">What counts on this machine until the player chooses.</param>
    public Option(string key, Func<T> missing) : this(key, missing, Of(Possible.Min), Of(Possible.Max))
    {
    }

    public Option(string key, Func<T> missing, T min, T max) => (_key, _missing, Min, Max) = (key, missing, min, max);

    public T Min { get; }

    public T Max { get; }

    public T Value => Chosen ?? Usual;

    /// <summary>What counts until the player chooses.</summary>
    public T Usual => _missing();

    /// <summary>None until the player has chosen.</summary>
    public T? Chosen
    {
        get
        {
            if (_readAt == Preferences.Version) return _chosen;
            _chosen = Preferences.GetNumber(_key) is { } kept ? Within(kept) : null;
            _readAt = Preferences.Version;
            return _chosen;
        }
    }

    /// <summary>The value as a place in a list of names.</summary>
    public int Index
    {
        get => (int)Number(Value);
        set => Set(Within(value));
    }

    public static implicit operator T(Option<T> option) => option.Value;

    /// <summary>Writes a choice down for good. No number is no choice.</summary>
    public void Set(T value)
    {
        var number = Number(value);
        if (double.IsNaN(number)) return;
        number = Number(Within(number));
        if (typeof(T) == typeof(float)) Preferences.Set(_key, (float)number);
        else Preferences.Set(_key, (int)number);
        Preferences.Flush();
        GameSettings.NotifyChanged();
    }

    /// <summary>As if nobody had ever chosen.</summary>
    public void Forget() => Preferences.Delete(_key);

    private static double Number(T value) => Convert.ToDouble(value, CultureInfo.InvariantCulture);

    private static T Of(double number) =>
        (T)(typeof(T).IsEnum ? Enum.ToObject(typeof(T), (int)number) : Convert.ChangeType(number, typeof(T), CultureInfo.InvariantCulture));

    private T Within(double number) => Of(Math.Clamp(number, Number(Min), Number(Max)));
}
