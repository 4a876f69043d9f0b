namespace Quellor.Content;

/// <summary>Something a person does, as stances over time. Its clip is recorded when it is first wanted.</summary>
internal sealed class Movement
{
    private readonly Func<float, Stance> _stance;
    private readonly ClipEvent[] _events;

    private Movement(string name, float length, bool loop, Func<float, Stance> stance, ClipEvent[] events) =>
        (Name, Length, Loop, _stance, _events) = (name, length, loop, stance, events);

    public string Name { get; }

    public float Length { get; }

    public bool Loop { get; }

    public Clip Clip => field ??= Record();

    /// <summary>Through these stances, coming to rest only where a movement turns back.</summary>
    public static Movement Through(string name, float length, (float Time, Stance Stance)[] keys, params ClipEvent[] events) =>
        Flow(name, length, loop: false, time => Keys.At(keys, time), events);

    /// <summary>The same, back to the first stance at the end and on without a halt.</summary>
    public static Movement Round(string name, float length, (float Time, Stance Stance)[] keys, params ClipEvent[] events)
    {
        // A round more on either side makes the seam like any other moment.
        (float, Stance)[] rounds = [.. keys.Select(key => (key.Time - length, key.Stance)), .. keys, .. keys.Select(key => (key.Time + length, key.Stance))];
        return Flow(name, length, loop: true, time => Keys.At(rounds, time), events);
    }

    /// <summary>A stance for every moment, by code.</summary>
    public static Movement Flow(string name, float length, bool loop, Func<float, Stance> stance, params ClipEvent[] events) =>
        new(name, length, loop, stance, events);

    private Clip Record()
    {
        var figure = new Figure();
        return Clip.Record(Name, Length, Loop, HumanLayout.Human, (time, pose) => figure.Take(_stance(time), pose), _events);
    }
}
