using System.Diagnostics;
using System.Globalization;

namespace Quellor.Benchmarks;

/// <summary>
/// The game is killed at 500 random moments while its player saves, restores and has himself deleted. Whatever the moment was, he has the old state or the new
/// one, whole; and once he is gone, nothing in his folder says his name.
/// </summary>
public sealed class CloudBench : Bench
{
    private const int Kills = 500, Lanes = 4;

    /// <summary>Milliseconds of playing until a kill.</summary>
    private const int LongestLife = 250;

    private readonly Lock _gate = new();
    private readonly Dictionary<string, int> _seen = [];

    public override string Name => "cloud";

    public override void Run(Report report)
    {
        var kills = int.TryParse(Only, CultureInfo.InvariantCulture, out var wanted) ? wanted : Kills;
        Parallel.For(0, Lanes, lane => KillInTurn(lane, kills / Lanes));
        report.AtLeast("kills", _seen.GetValueOrDefault("kills"), "", kills / Lanes * Lanes);
        report.AtLeast("kills that found the old state", _seen.GetValueOrDefault("old"), "", 1);
        report.AtLeast("kills that found the new one", _seen.GetValueOrDefault("new"), "", 1);
        report.AtLeast("restores", _seen.GetValueOrDefault("restores"), "", 1);
        report.AtLeast("deletions", _seen.GetValueOrDefault("deletions"), "", 1);
        report.AtMost("states that are lost, or only half there", _seen.GetValueOrDefault("faults"), "", 0);
    }

    private void Count(string what)
    {
        lock (_gate) _seen[what] = _seen.GetValueOrDefault(what) + 1;
    }

    private void KillInTurn(int lane, int kills)
    {
        var (chance, folder, kept, tried) = (new Random(lane), Directory.CreateTempSubdirectory("quellor-bench-").FullName, "0", "0");
        for (var i = 0; i < kills; i++)
        {
            using var game = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [.. Self, CloudLife.Argument, folder, chance.Next().ToString(CultureInfo.InvariantCulture)]) { RedirectStandardOutput = true })!;
            using var killer = new Timer(_ => game.Kill());
            while (game.StandardOutput.ReadLine() is { } line)
            {
                if (line == CloudLife.Ready)
                {
                    killer.Change(chance.Next(LongestLife), Timeout.Infinite);
                    continue;
                }

                // The last words of a game that was killed may be cut off, but a number is never said in two.
                if (line.Split(' ') is not [var word, { Length: > 0 } state]) continue;
                switch (word)
                {
                    case CloudLife.Finds:
                        if (state != kept && state != tried)
                        {
                            Count("faults");
                            Console.Error.WriteLine($"Lane {lane} finds {state}, but had {kept} and wanted {tried}");
                        }

                        if (kept != tried) Count(state == kept ? "old" : "new");
                        (kept, tried) = (state, state);
                        break;
                    case CloudLife.Tries:
                        tried = state;
                        if (state == "0") Count("deletions");
                        else if (int.Parse(state, CultureInfo.InvariantCulture) - int.Parse(kept, CultureInfo.InvariantCulture) == 100) Count("restores");
                        break;
                    case CloudLife.Keeps:
                        (kept, tried) = (state, state);
                        break;
                }
            }

            game.WaitForExit();
            Count("kills");
        }

        Directory.Delete(folder, recursive: true);
    }

    private static string[] Self => Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet" ? [typeof(CloudBench).Assembly.Location] : [];
}
