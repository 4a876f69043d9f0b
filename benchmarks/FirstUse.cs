using System.Globalization;

namespace Quellor.Benchmarks;

/// <param name="At">Seconds after the use.</param>
/// <param name="Longer">Milliseconds of this thread's work by which it took longer than those around it.</param>
internal readonly record struct UseFrame(double At, double Longer, double Thinking, double Drawing)
{
    public static UseFrame Read(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' '), static number => double.Parse(number, CultureInfo.InvariantCulture));
        return new UseFrame(numbers[0], numbers[1], numbers[2], numbers[3]);
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{At} {Longer} {Thinking} {Drawing}");
}

/// <summary>The frames after something is used for the first time in a game.</summary>
internal sealed record FirstUse(string What, UseFrame[] Frames)
{
    /// <summary>Milliseconds by which a frame is often longer for no reason.</summary>
    public const double Chance = 2.5d;

    private const string Mark = "first use";

    /// <summary>Frames by which the same work comes sooner or later in another game.</summary>
    private const int Drift = 2;

    /// <summary>
    /// The frame that took longest in each of some games. What other threads have a part in comes at another moment each time, and then it can't be told
    /// from what chance adds here and there.
    /// </summary>
    public static UseFrame LongestInAll(IEnumerable<FirstUse> games)
    {
        var same = Longest(Enumerable.Range(0, games.First().Frames.Length).Select(at => Shortest(games.Select(game => game.Near(at)))));
        var any = Shortest(games.Select(static game => Longest(game.Frames)));
        return Longest([same, any with { Longer = any.Longer - Chance }]);
    }

    public static FirstUse? Read(string line) => line.Split('|') is [Mark, var what, .. var frames] ? new FirstUse(what, Array.ConvertAll(frames, UseFrame.Read)) : null;

    public override string ToString() => $"{Mark}|{What}|{string.Join('|', Frames)}";

    private UseFrame Near(int at) => Longest(Frames.Take(Math.Max(at - Drift, 0)..(at + Drift + 1)));

    private static UseFrame Longest(IEnumerable<UseFrame> frames) => frames.MaxBy(static frame => frame.Longer);

    private static UseFrame Shortest(IEnumerable<UseFrame> frames) => frames.MinBy(static frame => frame.Longer);
}
