using System.Diagnostics;

namespace Quellor.Benchmarks;

/// <summary>
/// The first grenade, rocket, sentry and boss of a match, and whatever else a player throws, plants and calls: what is made when it is first used should be
/// ready behind the loading picture. No frame may take much longer than those around it. What is made at first use is made in every fresh game, while
/// neighbours of this program slow now one frame and now another: so when a frame takes long, a few more games tell whether it does in all of them.
/// </summary>
public sealed class FirstUseBench : Bench
{
    private const int Games = 3;

    /// <summary>Milliseconds that a frame may take longer because something is used for the first time.</summary>
    public const double Felt = 5d;

    public override string Name => "first";

    public override void Run(Report report)
    {
        var played = new List<FirstUse>();
        ILookup<string, FirstUse> uses;
        var games = 0;
        do
        {
            played.AddRange(Play(Only));
            uses = played.ToLookup(static use => use.What);
        }
        while (++games < Games && uses.Any(static use => use.Key != FirstUses.Trial && FirstUse.LongestInAll(use).Longer > Felt));

        foreach (var use in uses)
        {
            var frame = FirstUse.LongestInAll(use);
            Console.WriteLine($"  {use.Key}, second {frame.At:0.00}: {frame.Thinking:0.0} ms of thinking, {frame.Drawing:0.0} ms of drawing");
            if (use.Key == FirstUses.Trial) report.AtLeast($"{use.Key}: seen as", frame.Longer, "ms", Felt);
            else report.AtMost($"{use.Key}: a frame takes longer by", frame.Longer, "ms", Felt);
        }
    }

    /// <summary>A game of its own, in which nothing has been used yet.</summary>
    private static List<FirstUse> Play(string? only)
    {
        string[] self = Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet" ? [typeof(FirstUseBench).Assembly.Location] : [];
        using var game = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [.. self, FirstUses.Argument, only ?? ""]) { RedirectStandardOutput = true })!;
        var found = new List<FirstUse>();
        while (game.StandardOutput.ReadLine() is { } line)
            if (FirstUse.Read(line) is { } use) found.Add(use);
        game.WaitForExit();
        if (game.ExitCode != 0) throw new InvalidOperationException($"The game ended with {game.ExitCode}.");
        return found;
    }
}
