using System.Diagnostics;
using System.Globalization;
using System.Runtime;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// The whole climb without a window: waves 1 to 100 and out, by a player who can't fall. No wave may get stuck and nothing may go wrong on the way;
/// the rest says how fast matches run. <c>./bench match Redline</c> plays on one map, else all have their turn;
/// <c>./bench match Redline 30</c> ends after wave 30.
/// Equal matches cost the same but for what other programs take: each is played twice, and the lesser time of a wave counts.
/// </summary>
public sealed class MatchBench : Bench
{
    /// <summary>Seconds after which a wave counts as stuck when nobody has died and no boss has lost a tenth of his health.</summary>
    private const float LongestPause = 300f;

    /// <summary>Milliseconds of work after which a frame may come late once it is drawn, too; how many may in an hour; and how long none may take.</summary>
    private const double Late = 8d, LateInAnHour = 6d, Longest = 1e3 / 60d;

    public override string Name => "match";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Texture.PaintsAtOnce = true;
        // As the game's window does.
        GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;
        Loop.Begin();
        var errors = 0;
        Log.Written += (level, text) =>
        {
            if (level != LogLevel.Error) return;
            errors++;
            Console.WriteLine(text);
        };
        Trial.Play("Zirodidez", 5, 1, longest: 60f, prepare: Tough);
        var words = Only?.Split(' ') ?? [];
        var lastWave = words is [_, var wave] ? int.Parse(wave, CultureInfo.InvariantCulture) : ClimbTuning.FinalWave;
        foreach (var map in MapCatalog.Available())
        {
            if (words is [var name, ..] && map.sceneName != name) continue;
            var frames = new FrameTimes();
            Climb(report, map.sceneName, lastWave, frames, isLast: false);
            Climb(report, map.sceneName, lastWave, frames, isLast: true);
        }

        report.AtMost("errors", errors, "", 0);
    }

    private static void Climb(Report report, string map, int lastWave, FrameTimes frames, bool isLast)
    {
        var (state, since, longest, longestAt) = ((0, 0, 0), 0d, 0d, 0);
        var (bytes, playedFrom) = (0L, 0L);
        frames.Begin();
        var start = Stopwatch.GetTimestamp();
        var trial = Trial.Play<ClimbingPlayer>(map, 5, lastWave, longest: 40_000f, prepare: Tough, eachSecond: () =>
        {
            // Building the map isn't play.
            if (playedFrom == 0L)
            {
                // In a window the loading picture hides the time that these take.
                foreach (var one in MapCatalog.All) MenuArt.Card(one.id);
                (bytes, playedFrom, start) = (GC.GetAllocatedBytesForCurrentThread(), Clock.Frame, Stopwatch.GetTimestamp());
                Loop.On(FramePhase.Devices, "bench", frames.Count);
            }

            var director = WaveDirector.I!;
            var now = (director.CurrentWave, director.EnemiesRemaining, (int)EnemyAI.Alive.Sum(static enemy => enemy.IsBoss ? enemy.Health!.Fraction * 10f : 0f));
            if (state != now) (state, since) = (now, Clock.PreciseTime);
            if (Clock.PreciseTime - since <= longest) return;
            if (longest < LongestPause && Clock.PreciseTime - since >= LongestPause)
                foreach (var enemy in EnemyAI.Alive) Console.WriteLine($"Stuck in wave {director.CurrentWave}: {enemy.ServerStallDiag(null, PlayerCombat.Local!.Object.Get<Combatant>())}");
            (longest, longestAt) = (Clock.PreciseTime - since, director.CurrentWave);
        });
        Loop.Off(FramePhase.Devices, "bench");
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        if (!isLast) return;
        report.AtLeast($"{map}: wave reached", trial.Wave, "", lastWave);
        report.AtMost($"{map}: longest without progress (wave {longestAt})", longest, "s", LongestPause);
        report.AtLeast($"{map}: faster than real time", trial.Seconds * 1e3 / frames.All, "x", 50);
        report.Row($"{map}: by the clock on the wall", trial.Seconds / seconds, "x");
        report.Row($"{map}: a frame", frames.All * 1e3 / (Clock.Frame - playedFrom), "us");
        report.AtMost($"{map}: frames over {Late} ms in an hour", frames.Slow / (trial.Seconds / 3600d), "", LateInAnHour);
        report.AtMost($"{map}: slowest frame (wave {frames.SlowestAt})", frames.Slowest, "ms", Longest);
        report.Row($"{map}: allocated a frame", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)(Clock.Frame - playedFrom), "bytes");
        report.Row($"{map}: kills", trial.Kills, "");
    }

    /// <summary>A squad that can't fall is in the thick of a wave; whatever the loading picture hides is over.</summary>
    /// <param name="until">Seconds into the wave. The field takes this long to fill.</param>
    internal static PlayerCombat StartFight(string map, int wave, float step, float until = 25f)
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Harrier, CompanionKind.Engineer];
        Loop.Start(map);
        // The game stands still meanwhile, or each time would be another fight.
        while (WarmUp.Step(20f) < 1f) { }
        Dice.Rules.Seed(wave);
        Loop.StepFor(1f, step);
        var player = PlayerCombat.Local!;
        Tough(player.Object.Add<ClimbingPlayer>());
        foreach (var friend in CompanionAI.All) friend.Object.Get<Health>()!.Invulnerable.Hold(player);
        WaveDirector.I!.StartWave(wave);
        Loop.StepFor(until, step);
        return player;
    }

    internal static void Tough(ScriptedPlayer hand)
    {
        hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object);
        hand.Error = 0.4f;
        hand.HasCredit = true;
    }

    /// <summary>In milliseconds of work: for each wave, the least of all matches.</summary>
    private sealed class FrameTimes
    {
        private readonly List<Wave[]> _matches = [];
        private double _began;

        public double All => Waves(static wave => wave.All).Sum();

        public int Slow => (int)Waves(static wave => wave.Slow).Sum();

        public double Slowest => Waves(static wave => wave.Slowest).Max();

        public int SlowestAt => Waves(static wave => wave.Slowest).ToList().IndexOf(Slowest);

        public void Begin()
        {
            _matches.Add(new Wave[ClimbTuning.FinalWave + 1]);
            _began = -1d;
        }

        public void Count()
        {
            var now = WorkClock.WithCompiler;
            var took = _began < 0d ? 0d : now - _began;
            _began = now;
            ref var wave = ref _matches[^1][WaveDirector.I!.CurrentWave];
            wave = new Wave(wave.All + took, wave.Slow + (took > Late ? 1 : 0), Math.Max(wave.Slowest, took));
        }

        private IEnumerable<double> Waves(Func<Wave, double> figure) => Enumerable.Range(0, ClimbTuning.FinalWave + 1).Select(number => _matches.Min(match => figure(match[number])));

        private readonly record struct Wave(double All, int Slow, double Slowest);
    }
}
