namespace Quellor.Engine;

/// <summary>Who may change a replicated value. Everyone may read it.</summary>
public enum WrittenBy { Host, Owner }

/// <summary>What all replicated fields of a <see cref="NetworkComponent"/> have in common.</summary>
public abstract class ReplicatedField(WrittenBy writer)
{
    private bool _complained;

    public WrittenBy Writer { get; } = writer;

    /// <summary>Set while the object is spawned.</summary>
    [Live]
    internal NetworkObject? Carrier { get; set; }

    /// <summary>Place among the object's values.</summary>
    internal int Index { get; set; }

    internal string Name { get; set; } = "";

    /// <summary>True when it needn't travel with a spawn: the other end starts out with the same.</summary>
    internal abstract bool Untouched { get; }

    internal abstract void Write(NetWriter to);

    /// <summary>Keeps what came in; <see cref="Accept"/> makes it the value once the whole message has proved sound.</summary>
    internal abstract void Read(NetReader from);

    /// <summary>Takes over what was read; after the spawn, subscribers hear of it.</summary>
    internal abstract void Accept(bool announce);

    /// <summary>True when the value may be changed here and now.</summary>
    private protected bool MayWrite()
    {
        if (Carrier is null || (Writer == WrittenBy.Owner ? Carrier.IsOwner : Carrier.DecidedHere)) return true;
        if (!_complained) Log.Error($"[Net] \"{Name}\" of {Carrier.Name} was written here, but only the {(Writer == WrittenBy.Owner ? "owner" : "host")} may.");
        _complained = true;
        return false;
    }
}

/// <summary>
/// A value that one peer writes and all peers see. An unchanged value costs nothing; a changed one leaves with the next tick,
/// so that others may miss what stood only for a moment. Late joiners get it with the object.
/// </summary>
public class Replicated<T>(T initial = default!, WrittenBy writer = WrittenBy.Host) : ReplicatedField(writer)
{
    /// <summary>Made with the value: the first change may come in the middle of a fight.</summary>
    private readonly EqualityComparer<T> _same = EqualityComparer<T>.Default;

    private readonly T _initial = initial;
    private T _value = initial;
    private T _incoming = initial;

    /// <summary>
    /// Old and new value, after the change: at once on the peer that writes, on arrival on the others.
    /// Values present when the object is spawned raise nothing; read them there.
    /// </summary>
    public event Action<T, T>? Changed;

    public T Value
    {
        get => _value;
        set
        {
            value = Fit(value);
            if (_same.Equals(_value, value) || !MayWrite()) return;
            Carrier?.Touch(Index);
            Change(value);
        }
    }

    internal sealed override bool Untouched => _same.Equals(_value, _initial);

    public override string ToString() => $"{_value}";

    /// <summary>What becomes of a value that doesn't fit.</summary>
    private protected virtual T Fit(T value) => value;

    internal sealed override void Write(NetWriter to) => to.Put(_value);

    internal sealed override void Read(NetReader from) => _incoming = Fit(from.Take<T>());

    internal sealed override void Accept(bool announce)
    {
        if (!announce) _value = _incoming;
        else if (!_same.Equals(_value, _incoming)) Change(_incoming);
    }

    private void Change(T value)
    {
        var before = _value;
        _value = value;
        if (Changed is not null && Carrier is not null) Event.Raise(Changed, before, value, Name);
    }
}

/// <summary>A text of limited length; what is too long is cut.</summary>
/// <param name="capacity">In bytes of UTF-8.</param>
public sealed class ReplicatedText(int capacity, WrittenBy writer = WrittenBy.Host) : Replicated<string>("", writer)
{
    private protected override string Fit(string? value)
    {
        if (value is null) return "";
        if (value.Length * 3 <= capacity) return value;
        var bytes = 0;
        var length = 0;
        foreach (var letter in value.EnumerateRunes())
        {
            bytes += letter.Utf8SequenceLength;
            if (bytes > capacity) return value[..length];
            length += letter.Utf16SequenceLength;
        }

        return value;
    }
}
