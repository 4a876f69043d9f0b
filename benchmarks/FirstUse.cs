using System.Globalization;

namespace Quellor.Benchmarks;

/// <param name="Longer">Milliseconds of this thread's work by which it took longer than those around it.</param>
internal readonly record struct UseFrame(double Longer, double Thinking, double Drawing)
{
    public static UseFrame Read(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' '), static number => double.Parse(number, CultureInfo.InvariantCulture));
        return new UseFrame(numbers[0], numbers[1], numbers[2]);
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Longer} {Thinking} {Drawing}");
}

/// <summary>The frames after something is used for the first time.</summary>
internal sealed record FirstUse(string What, UseFrame[] Frames)
{
    private const string Mark = "first use";

    /// <summary>Frames by which the same work may come sooner or later in another game, as other threads have a part in it.</summary>
    private const int Drift = 2;

    public UseFrame Longest => Frames.MaxBy(static frame => frame.Longer);

    /// <summary>Seconds after the use.</summary>
    public float LongestAt => Array.IndexOf(Frames, Longest) * FirstUses.Step;

    /// <summary>Leaves of each frame what it took in another game, too.</summary>
    public FirstUse As(FirstUse other) => this with { Frames = [.. Frames.Select((frame, at) => other.Near(at) is var again && again.Longer < frame.Longer ? again : frame)] };

    public static FirstUse? Read(string line) => line.Split('|') is [Mark, var what, .. var frames] ? new FirstUse(what, Array.ConvertAll(frames, UseFrame.Read)) : null;

    public override string ToString() => $"{Mark}|{What}|{string.Join('|', Frames)}";

    private UseFrame Near(int at) => Frames.Take(Math.Max(at - Drift, 0)..(at + Drift + 1)).MaxBy(static frame => frame.Longer);
}
