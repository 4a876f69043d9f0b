using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// A long evening: all maps one after the other, on each a minute of a late wave with companions and the films, and back to the menu in between.
/// Each round must leave no more behind than the one before.
/// </summary>
internal static class LongEvening
{
    private const int Wave = 46, Rounds = 3;
    private const float Played = 60f, Opening = 20f;
    private const float Frame = 1f / 30f;

    /// <summary>How many kinds of objects are named when there are more of them.</summary>
    private const int Named = 25;

    public static void Play(Report report)
    {
        Loop.Begin();
        GameSettings.SetFirstRunDone();
        Loop.Start("MainMenu");
        Loop.StepFor(3f, Frame);
        // Its first look wakes every class there is.
        _ = Look();
        var rounds = new Traces[Rounds];
        for (var round = 0; round < Rounds; round++)
        {
            foreach (var map in MapCatalog.Available())
            {
                var bytes = Play(map.sceneName);
                report.Row($"round {round + 1}, {map.sceneName}: memory afterwards", Megabytes(), "MB");
                report.Row($"round {round + 1}, {map.sceneName}: allocated a frame", bytes, "bytes");
            }

            rounds[round] = Look();
        }

        // Whatever is kept for the next match reaches its size in the first round.
        var (first, last) = (rounds[^2], rounds[^1]);
        last.Heap.PrintGrowth(first.Heap, Named);
        report.AtMost("managed memory, last round to the one before", last.Megabytes / first.Megabytes, "x", 1.02);
        report.AtMost("live objects", last.Heap.Objects / (double)first.Heap.Objects, "x", 1.02);
        report.AtMost("listeners", last.Heap.Callbacks / (double)first.Heap.Callbacks, "x", 1.02);
        report.AtMost("destroyed, yet held", last.Heap.Gone, "", first.Heap.Gone * 1.1);
        report.AtMost("threads more", last.Threads - first.Threads, "", 2);
    }

    /// <summary>From the menu into the wave and back. Returns what a frame of the fight allocated.</summary>
    private static double Play(string map)
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Harrier, CompanionKind.Engineer];
        Scenes.LoadNow(map);
        Loop.StepFor(0.5f, Frame);
        MatchBench.Tough(PlayerCombat.Local!.Object.Add<ClimbingPlayer>());
        // The match opens with its film.
        Loop.StepFor(Opening, Frame);
        WaveDirector.I!.StartWave(Wave);
        Loop.StepFor(Played / 2f, Frame);
        var (bytes, frames) = (GC.GetAllocatedBytesForCurrentThread(), Clock.Frame);
        Loop.StepFor(Played / 2f, Frame);
        var each = (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)(Clock.Frame - frames);
        GameSession.I!.Leave();
        Loop.StepFor(3f, Frame);
        if (Scenes.Active.Name != "MainMenu") throw new InvalidOperationException($"{map} didn't lead back to the menu.");
        return each;
    }

    private static Traces Look()
    {
        var megabytes = Megabytes();
        return new Traces(megabytes, Process.GetCurrentProcess().Threads.Count, new HeapCensus());
    }

    private static double Megabytes() => GC.GetTotalMemory(forceFullCollection: true) / 1048576.0;

    private sealed record Traces(double Megabytes, int Threads, HeapCensus Heap);
}
