namespace Quellor.Contract;

/// <summary>
/// What a service says: a value, or by name why there is none; never an exception. Unless anything else is said, none came in time.
/// <code>
/// var room = await Wait.For(this, Online.Rooms.Join(code), seconds: 15);
/// if (!room.Ok) SetStatus(JoinRecovery.FailLine(room.Error, rejoin: false));
/// </code>
/// </summary>
public readonly record struct Answer<T>
{
    private readonly T? _value;

    private Answer(T? value, OnlineError error) => (_value, Error) = (value, error);

    public OnlineError Error { get; }

    public bool Ok => Error == OnlineError.None;

    /// <summary>Only there when it is <see cref="Ok"/>.</summary>
    public T Value => Ok ? _value! : throw new InvalidOperationException($"There is no answer: {Error}.");

    public static implicit operator Answer<T>(T value) => new(value, OnlineError.None);

    public static implicit operator Answer<T>(OnlineError refusal) =>
        refusal == OnlineError.None ? throw new ArgumentException("What was done has a value.") : new(default, refusal);

    public override string ToString() => Ok ? $"{_value}" : Error.ToString();
}

/// <summary>The value of an answer that says no more than that it was done.</summary>
public readonly record struct Done;
