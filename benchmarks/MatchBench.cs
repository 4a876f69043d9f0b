using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// The whole climb without a window, on every map: waves 1 to 100 and out, by a player who can't fall. No wave may get stuck and nothing may
/// go wrong on the way; the rest says how fast matches run.
/// </summary>
public sealed class MatchBench : Bench
{
    /// <summary>Seconds without a kill after which a wave counts as stuck.</summary>
    private const float LongestPause = 300f;

    public override string Name => "match";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        var errors = 0;
        Log.Written += (level, text) =>
        {
            if (level != LogLevel.Error) return;
            errors++;
            Console.WriteLine(text);
        };
        Trial.Play("Zirodidez", 5, 1, longest: 60f, prepare: Tough);
        foreach (var map in MapCatalog.Available()) Climb(report, map.sceneName);
        report.AtMost("errors", errors, "", 0);
    }

    private static void Climb(Report report, string map)
    {
        var (state, since, longest, longestAt) = ((0, 0), 0d, 0d, 0);
        var (bytes, playedFrom, slow, slowest) = (0L, 0L, 0, 0d);
        var frame = 0L;
        void Time()
        {
            var now = Stopwatch.GetTimestamp();
            var took = Stopwatch.GetElapsedTime(frame, now).TotalMilliseconds;
            if (frame != 0L && took > 8d) slow++;
            if (frame != 0L) slowest = Math.Max(slowest, took);
            frame = now;
        }

        var start = Stopwatch.GetTimestamp();
        var frames = Clock.Frame;
        var trial = Trial.Play<ClimbingPlayer>(map, 5, ClimbTuning.FinalWave, longest: 40_000f, prepare: Tough, eachSecond: () =>
        {
            // Building the map isn't play.
            if (playedFrom == 0L)
            {
                (bytes, playedFrom) = (GC.GetAllocatedBytesForCurrentThread(), Clock.Frame);
                Loop.On(FramePhase.Devices, "bench", Time);
            }

            var director = WaveDirector.I!;
            var now = (director.CurrentWave, director.EnemiesRemaining);
            if (state != now) (state, since) = (now, Clock.PreciseTime);
            if (Clock.PreciseTime - since <= longest) return;
            if (longest < LongestPause && Clock.PreciseTime - since >= LongestPause)
                foreach (var enemy in EnemyAI.Alive) Console.WriteLine($"Stuck in wave {director.CurrentWave}: {enemy.ServerStallDiag(null, PlayerCombat.Local!.Object.Get<Combatant>())}");
            (longest, longestAt) = (Clock.PreciseTime - since, director.CurrentWave);
        });
        Loop.Off(FramePhase.Devices, "bench");
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        report.AtLeast($"{map}: wave reached", trial.Wave, "", ClimbTuning.FinalWave);
        report.AtMost($"{map}: longest without a kill (wave {longestAt})", longest, "s", LongestPause);
        report.AtLeast($"{map}: faster than real time", trial.Seconds / seconds, "x", 50);
        report.Row($"{map}: a frame", seconds * 1e6 / (Clock.Frame - frames), "us");
        report.Row($"{map}: frames over 8 ms", slow, "");
        report.Row($"{map}: slowest frame", slowest, "ms");
        report.Row($"{map}: allocated a frame", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)(Clock.Frame - playedFrom), "bytes");
        report.Row($"{map}: kills", trial.Kills, "");
    }

    internal static void Tough(ScriptedPlayer hand)
    {
        hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object);
        hand.Error = 0.4f;
        hand.HasCredit = true;
    }
}
