using System.Diagnostics;
using System.Globalization;

namespace Quellor.Benchmarks;

/// <summary>
/// The game is killed at 500 random moments while it pays rewards. Whatever the moment was, the player has all of a reward or nothing of it: nobody is paid
/// twice, and nobody loses anything.
/// </summary>
public sealed class RewardsBench : Bench
{
    private const int Kills = 500, Lanes = 4;

    /// <summary>Milliseconds of playing until a kill.</summary>
    private const int LongestLife = 120;

    private readonly Lock _gate = new();
    private readonly Dictionary<string, int> _seen = [];

    public override string Name => "rewards";

    public override void Run(Report report)
    {
        var kills = int.TryParse(Only, CultureInfo.InvariantCulture, out var wanted) ? wanted : Kills;
        var folder = Directory.CreateTempSubdirectory("quellor-bench-").FullName;
        var truth = RewardsLife.Truth(folder);
        Directory.Delete(folder, recursive: true);
        Parallel.For(0, Lanes, lane => KillInTurn(lane, kills / Lanes, truth));
        report.AtLeast("kills", _seen.GetValueOrDefault("kills"), "", kills / Lanes * Lanes);
        report.AtLeast("rewards paid", _seen.GetValueOrDefault("paid"), "", kills);
        report.AtLeast("kills in the middle of a reward", _seen.GetValueOrDefault("middle"), "", 1);
        report.AtMost("rewards that are lost, doubled, or only half there", _seen.GetValueOrDefault("faults"), "", 0);
    }

    private void Count(string what)
    {
        lock (_gate) _seen[what] = _seen.GetValueOrDefault(what) + 1;
    }

    private void KillInTurn(int lane, int kills, string[] truth)
    {
        var (chance, kept, folder) = (new Random(lane), 0, "");
        for (var i = 0; i < kills; i++)
        {
            if (kept == 0 || kept == truth.Length - 1)
            {
                if (folder.Length > 0) Directory.Delete(folder, recursive: true);
                (folder, kept) = (Directory.CreateTempSubdirectory("quellor-bench-").FullName, 0);
            }

            using var game = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [.. Self, RewardsLife.Argument, folder]) { RedirectStandardOutput = true })!;
            using var killer = new Timer(_ => game.Kill());
            while (game.StandardOutput.ReadLine() is { } line)
                if (line == RewardsLife.Ready) killer.Change(chance.Next(LongestLife), Timeout.Infinite);
                else Hear(line, truth, ref kept);
            game.WaitForExit();
            Count("kills");
        }

        Directory.Delete(folder, recursive: true);
    }

    /// <summary>A step that was under way when the game was killed may have been finished. None that was finished may be gone.</summary>
    private void Hear(string line, string[] truth, ref int kept)
    {
        var parts = line.Split(' ');
        // The last words of a game that was killed may be cut off.
        if (parts.Length != 3 || !int.TryParse(parts[1], CultureInfo.InvariantCulture, out var step) || !parts[2].Contains("logins=", StringComparison.Ordinal)) return;
        var found = parts[0] == RewardsLife.Finds;
        if (parts[2] != truth[step] && !truth[step].StartsWith(parts[2], StringComparison.Ordinal) || found && (step < kept || step > kept + 1))
        {
            Count("faults");
            Console.Error.WriteLine($"{line}, but it must be {truth[step]}, and {kept} steps were done");
        }

        if (!found) Count("paid");
        else if (step == kept + 1) Count("middle");
        kept = step;
    }

    private static string[] Self => Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet" ? [typeof(RewardsBench).Assembly.Location] : [];
}
