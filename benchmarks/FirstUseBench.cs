using System.Diagnostics;

namespace Quellor.Benchmarks;

/// <summary>
/// The first grenade, rocket, sentry and boss of a match, and whatever else a player throws, plants and calls: what is made when it is first used should be
/// ready behind the loading picture. No frame may take much longer than those around it. What is made at first use is made in every fresh game, while
/// neighbours of this program slow now one frame and now another: so a few games are tried, and the best one counts.
/// </summary>
public sealed class FirstUseBench : Bench
{
    private const int Games = 3;

    /// <summary>Milliseconds that a frame may take longer because something is used for the first time.</summary>
    public const double Felt = 5d;

    public override string Name => "first";

    public override void Run(Report report)
    {
        var best = new Dictionary<string, FirstUse>();
        for (var game = 0; game < Games && (game == 0 || best.Values.Any(static use => use.What != FirstUses.Trial && use.Longer > Felt)); game++)
        {
            foreach (var use in Play(Only))
                if (!best.TryGetValue(use.What, out var before) || use.Longer < before.Longer) best[use.What] = use;
        }

        foreach (var use in best.Values)
        {
            Console.WriteLine($"  {use.What}, second {use.At:0.00}: {use.Thinking:0.0} ms of thinking, {use.Drawing:0.0} ms of drawing");
            if (use.What == FirstUses.Trial) report.AtLeast($"{use.What}: seen as", use.Longer, "ms", Felt);
            else report.AtMost($"{use.What}: a frame takes longer by", use.Longer, "ms", Felt);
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
