namespace Quellor.Service;

/// <summary>What a grain answers: a value, or why there is none.</summary>
[GenerateSerializer, Immutable]
public readonly record struct Outcome<T>([property: Id(0)] OnlineError Error, [property: Id(1)] T? Value)
{
    public bool Ok => Error == OnlineError.None;

    public static implicit operator Outcome<T>(T value) => new(OnlineError.None, value);

    public static implicit operator Outcome<T>(OnlineError refusal) => new(refusal, default);
}
