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
        Flow(name, length, loop: false, time => At(keys, time), events);

    /// <summary>The same, back to the first stance at the end and on without a halt.</summary>
    public static Movement Round(string name, float length, (float Time, Stance Stance)[] keys, params ClipEvent[] events)
    {
        // A round more on either side makes the seam like any other moment.
        (float, Stance)[] rounds = [.. keys.Select(key => (key.Time - length, key.Stance)), .. keys, .. keys.Select(key => (key.Time + length, key.Stance))];
        return Flow(name, length, loop: true, time => At(rounds, time), events);
    }

    /// <summary>A stance for every moment, by code.</summary>
    public static Movement Flow(string name, float length, bool loop, Func<float, Stance> stance, params ClipEvent[] events) =>
        new(name, length, loop, stance, events);

    private Clip Record()
    {
        var figure = new Figure();
        return Clip.Record(Name, Length, Loop, HumanLayout.Human, (time, pose) => figure.Take(_stance(time), pose), _events);
    }

    private static Stance At((float Time, Stance Stance)[] keys, float time)
    {
        if (time <= keys[0].Time) return keys[0].Stance;
        if (time >= keys[^1].Time) return keys[^1].Stance;
        var next = Array.FindIndex(keys, key => key.Time > time);
        var result = keys[next - 1].Stance;
        var numbers = result.AsSpan();
        var a = keys[next - 1].Stance.AsSpan();
        var b = keys[next].Stance.AsSpan();
        var span = keys[next].Time - keys[next - 1].Time;
        var t = (time - keys[next - 1].Time) / span;
        for (var i = 0; i < numbers.Length; i++)
        {
            float leave = Slope(keys, next - 1, i) * span, arrive = Slope(keys, next, i) * span, way = b[i] - a[i];
            numbers[i] = a[i] + t * (leave + t * (3f * way - 2f * leave - arrive + t * (leave + arrive - 2f * way)));
        }

        return result;
    }

    /// <summary>How fast a number passes a key: not at all where it turns back, else so that it never overshoots.</summary>
    private static float Slope((float Time, Stance Stance)[] keys, int key, int number)
    {
        if (key == 0 || key == keys.Length - 1) return 0f;
        float Way(int from) => (keys[from + 1].Stance.AsSpan()[number] - keys[from].Stance.AsSpan()[number]) / (keys[from + 1].Time - keys[from].Time);
        float before = Way(key - 1), after = Way(key);
        return before * after <= 0f ? 0f : 2f * before * after / (before + after);
    }
}
