using System.Diagnostics;
using System.Globalization;

namespace Quellor.Benchmarks;

/// <summary>
/// The game is killed at 500 random moments while it saves, loads and quits, sometimes with a full disk or a file that another program
/// holds. What it finds afterwards must be the run as it was last kept, to the last bit, or the one that it was just about to keep.
/// </summary>
public sealed class SavesBench : Bench
{
    private const int Kills = 500, Lanes = 4;

    /// <summary>Milliseconds of playing until a kill.</summary>
    private const int LongestLife = 160;

    private readonly Lock _gate = new();
    private readonly Dictionary<string, int> _seen = [];

    public override string Name => "saves";

    public override void Run(Report report)
    {
        var kills = int.TryParse(Only, CultureInfo.InvariantCulture, out var wanted) ? wanted : Kills;
        Parallel.For(0, Lanes, lane => KillInTurn(lane, kills / Lanes));
        foreach (var what in (ReadOnlySpan<string>)["saves", "saves refused by a full disk", "loads of a held file", "runs that ended"]) report.AtLeast(what, Seen(what), "", 1);
        report.AtLeast("kills", Seen("kills"), "", kills / Lanes * Lanes);
        report.AtLeast("kills in the middle of a save", Seen("kills in the middle of a save"), "", 1);
        report.AtLeast("runs found again", Seen("runs found again"), "", 1);
        report.AtMost("runs that are lost, doubled, or only half there", Seen("faults"), "", 0);
    }

    private int Seen(string what) => _seen.GetValueOrDefault(what);

    private void Count(string what)
    {
        lock (_gate) _seen[what] = Seen(what) + 1;
    }

    private void KillInTurn(int lane, int kills)
    {
        var folder = Directory.CreateTempSubdirectory("quellor-bench-").FullName;
        // A disk that is soon full. Whoever may not mount one does without.
        var mounted = OperatingSystem.IsLinux() && Tell("mount", "-t", "tmpfs", "-o", "size=256k", "tmpfs", folder);
        var chance = new Random(lane);
        var truth = new Truth(this);
        for (var i = 0; i < kills; i++)
        {
            using var game = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [.. Self, SavesLife.Argument, folder, chance.Next().ToString(CultureInfo.InvariantCulture)]) { RedirectStandardOutput = true })!;
            using var killer = new Timer(_ => game.Kill());
            while (game.StandardOutput.ReadLine() is { } line)
                if (line == SavesLife.Ready) killer.Change(chance.Next(LongestLife), Timeout.Infinite);
                else truth.Hear(line);
            game.WaitForExit();
            truth.Killed();
        }

        if (mounted) Tell("umount", folder);
        Directory.Delete(folder, recursive: true);
    }

    private static bool Tell(string program, params string[] arguments)
    {
        using var told = Process.Start(program, arguments);
        told.WaitForExit();
        return told.ExitCode == 0;
    }

    /// <summary>A program that was started through dotnet is started that way again.</summary>
    private static string[] Self => Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet" ? [typeof(SavesBench).Assembly.Location] : [];

    /// <summary>What the disk must hold, from what the game says before and after each step.</summary>
    private sealed class Truth(SavesBench bench)
    {
        private string _kept = SavesLife.Nothing;
        private string? _tried;

        public void Hear(string line)
        {
            var (word, run) = line.Split(' ') is [var first, var second] ? (first, second) : (line, "");
            switch (word)
            {
                case SavesLife.Tries:
                    _tried = run;
                    break;
                case SavesLife.Keeps:
                    bench.Count(run == SavesLife.Nothing ? "runs that ended" : "saves");
                    (_kept, _tried) = (_tried!, null);
                    break;
                case SavesLife.Refused:
                    bench.Count("saves refused by a full disk");
                    _tried = null;
                    break;
                case SavesLife.Held:
                    bench.Count("loads of a held file");
                    break;
                case SavesLife.Finds:
                    if (run != _kept && run != _tried)
                    {
                        bench.Count("faults");
                        Console.Error.WriteLine($"found {run}, but kept was {_kept}, and {_tried ?? "nothing else"} was under way");
                    }

                    if (run != SavesLife.Nothing) bench.Count("runs found again");
                    (_kept, _tried) = (run, null);
                    break;
                default:
                    bench.Count("faults");
                    Console.Error.WriteLine(line);
                    break;
            }
        }

        public void Killed()
        {
            bench.Count("kills");
            if (_tried is not null) bench.Count("kills in the middle of a save");
        }
    }
}
