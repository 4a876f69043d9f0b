using System.Diagnostics;

namespace Quellor.Benchmarks;

/// <summary>From the menu into a match and back, again and again: what it costs, and whether anything is left behind.</summary>
public sealed class CycleBench : Bench
{
    private const int Rounds = 20;

    /// <summary>Until then pools fill up.</summary>
    private const int Settled = 8;

    public override string Name => "cycle";

    public override void Run(Report report)
    {
        var errors = 0;
        Log.Written += (level, _) => errors += level == LogLevel.Error ? 1 : 0;
        LoadHooks.AddAssembly(typeof(NetSession).Assembly);
        LoadHooks.AddAssembly(typeof(Content.ContentRoot).Assembly);
        Loop.Begin();
        var start = Stopwatch.GetTimestamp();
        Loop.Start("MainMenu");
        report.AtMost("menu ready", Stopwatch.GetElapsedTime(start).TotalSeconds, "s", 3);
        Loop.StepFor(3f);
        double settled = 0, slowest = 0;
        for (var round = 1; round <= Rounds; round++)
        {
            start = Stopwatch.GetTimestamp();
            NetSession.Ensure().StartSolo();
            NetSession.Ensure().LoadMatch("Zirodidez");
            Loop.StepFor(0.5f);
            slowest = round > 1 ? Math.Max(slowest, Stopwatch.GetElapsedTime(start).TotalSeconds) : 0;
            Loop.StepFor(3f);
            GameSession.I!.Leave();
            Loop.StepFor(1f);
            var megabytes = GC.GetTotalMemory(forceFullCollection: true) / 1048576.0;
            report.Row($"memory after round {round}", megabytes, "MB");
            if (round == Settled) settled = megabytes;
            if (round == Rounds) report.AtMost("growth since it settled", megabytes / settled, "x", 1.05);
        }

        report.AtMost("match ready, slowest", slowest, "s", 4);
        report.AtMost("errors", errors, "", 0);
    }
}
