using System.Diagnostics;

namespace Quellor.Benchmarks;

/// <summary>
/// From the menu into a match, to its report, by PLAY AGAIN into the next one and back to the menu, over and over with a keyboard: what it
/// costs, and whether anything is left behind.
/// </summary>
public sealed class CycleBench : Bench
{
    private const int Rounds = 20;

    /// <summary>Until then pools fill up. They go on breathing, so the lowest of some rounds counts.</summary>
    private const int Settled = 10, Window = 4;

    public override string Name => "cycle";

    public override void Run(Report report)
    {
        var errors = 0;
        Log.Written += (level, _) => errors += level == LogLevel.Error ? 1 : 0;
        Content.ContentRoot.AddGame();
        Loop.Begin();
        var start = Stopwatch.GetTimestamp();
        GameSettings.SetFirstRunDone();
        Loop.Start("MainMenu");
        report.AtMost("menu ready", Stopwatch.GetElapsedTime(start).TotalSeconds, "s", 3);
        Loop.StepFor(3f);
        double settled = double.MaxValue, last = double.MaxValue, slowest = 0;
        for (var round = 1; round <= Rounds; round++)
        {
            Press("key/enter");
            start = Stopwatch.GetTimestamp();
            Press("key/enter");
            Loop.StepFor(0.5f);
            slowest = round > 1 ? Math.Max(slowest, Stopwatch.GetElapsedTime(start).TotalSeconds) : 0;
            Loop.StepFor(3f);
            End("key/enter");
            Loop.StepFor(3f);
            End("key/escape");
            if (Scenes.Active.Name != "MainMenu") throw new InvalidOperationException($"Round {round} didn't come back to the menu.");
            var megabytes = GC.GetTotalMemory(forceFullCollection: true) / 1048576.0;
            report.Row($"memory after round {round}", megabytes, "MB");
            if (round is >= Settled and < Settled + Window) settled = Math.Min(settled, megabytes);
            if (round > Rounds - Window) last = Math.Min(last, megabytes);
        }

        report.AtMost("growth since it settled", last / settled, "x", 1.05);

        report.AtMost("match ready, slowest", slowest, "s", 4);
        report.AtMost("errors", errors, "", 0);
    }

    /// <summary>The run ends; then the report is read and answered.</summary>
    private static void End(string answer)
    {
        GameSession.I!.ServerEndRun();
        Loop.StepFor(5f);
        Press(answer);
        Loop.StepFor(2f);
    }

    private static void Press(string key)
    {
        InputDevices.Feed(key, 1f);
        Loop.StepFor(0.05f);
        InputDevices.Feed(key, 0f);
        Loop.StepFor(0.2f);
    }
}
