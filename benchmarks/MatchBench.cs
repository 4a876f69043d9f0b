using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// The whole climb without a window: waves 1 to 100 and out, by a player who can't fall. No wave may get stuck and nothing may go wrong on the way;
/// the rest says how fast matches run. <c>./bench match Redline</c> plays on one map, else all have their turn.
/// </summary>
public sealed class MatchBench : Bench
{
    /// <summary>Seconds without a kill after which a wave counts as stuck.</summary>
    private const float LongestPause = 300f;

    /// <summary>Milliseconds of a frame that are felt.</summary>
    private const double Felt = 8d;

    public override string Name => "match";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        Loop.Start("");
        var errors = 0;
        Log.Written += (level, text) =>
        {
            if (level != LogLevel.Error) return;
            errors++;
            Console.WriteLine(text);
        };
        Trial.Play("Zirodidez", 5, 1, longest: 60f, prepare: Tough);
        foreach (var map in MapCatalog.Available())
            if (Only is null || map.sceneName == Only) Climb(report, map.sceneName);
        report.AtMost("errors", errors, "", 0);
    }

    private static void Climb(Report report, string map)
    {
        var (state, since, longest, longestAt) = ((0, 0), 0d, 0d, 0);
        var (bytes, playedFrom) = (0L, 0L);
        var frames = new FrameTimes();
        var start = Stopwatch.GetTimestamp();
        var trial = Trial.Play<ClimbingPlayer>(map, 5, ClimbTuning.FinalWave, longest: 40_000f, prepare: Tough, eachSecond: () =>
        {
            // Building the map isn't play.
            if (playedFrom == 0L)
            {
                (bytes, playedFrom, start) = (GC.GetAllocatedBytesForCurrentThread(), Clock.Frame, Stopwatch.GetTimestamp());
                Loop.On(FramePhase.Devices, "bench", frames.Count);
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
        report.AtLeast($"{map}: faster than real time", trial.Seconds * 1e3 / frames.All, "x", 50);
        report.Row($"{map}: by the clock on the wall", trial.Seconds / seconds, "x");
        report.Row($"{map}: a frame", frames.All * 1e3 / (Clock.Frame - playedFrom), "us");
        report.Row($"{map}: frames over {Felt} ms", frames.Slow, "");
        report.Row($"{map}: slowest frame", frames.Slowest, "ms");
        report.Row($"{map}: allocated a frame", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)(Clock.Frame - playedFrom), "bytes");
        report.Row($"{map}: kills", trial.Kills, "");
    }

    internal static void Tough(ScriptedPlayer hand)
    {
        hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object);
        hand.Error = 0.4f;
        hand.HasCredit = true;
    }

    /// <summary>In milliseconds of work.</summary>
    private sealed class FrameTimes
    {
        private double _began = -1d;

        public double All { get; private set; }

        public int Slow { get; private set; }

        public double Slowest { get; private set; }

        public void Count()
        {
            var now = WorkClock.Milliseconds;
            if (_began >= 0d)
            {
                All += now - _began;
                Slowest = Math.Max(Slowest, now - _began);
                if (now - _began > Felt) Slow++;
            }

            _began = now;
        }
    }
}
