namespace Quellor;

/// <summary>
/// What a guest takes from its host's word for its own record: no more than a player can do in the time. The record outlives the match, and a host
/// that invents deeds mustn't be able to spoil it. What single numbers may be is said by <see cref="Quantities"/>.
/// The paces are a little above those of a player who never misses nor falls, with three who don't either, and who never waits for a wave.
/// </summary>
public sealed class BelievableDeeds
{
    /// <summary>Seconds that a kill takes in the long run when he makes them all, in the first wave and from the twentieth on; and how many may have been saved up.</summary>
    private const float FirstKillCost = 2.5f, LateKillCost = 1.25f, KillCap = 60f;

    private const int LateWave = 20;

    /// <summary>Kills that may be told before one sees the enemies fall.</summary>
    private const int KillsAhead = 40;

    /// <summary>Seconds that a wave takes at least, with its break. Two of them may end as good as together, when the line was held up.</summary>
    private const float WaveCost = 42f, WaveCap = 84f;

    /// <summary>All tasks of a wave, each done as often as it pays more.</summary>
    private const float TaskCost = WaveCost / (ChallengeRules.Slots * ChallengeRules.MaxRepeatMultiplier), TaskCap = WaveCap;

    /// <summary>Whoever helps somebody up kneels beside him for some seconds.</summary>
    private const float ReviveCost = 3f, ReviveCap = 12f;

    // For the whole evening: who is thrown out and comes back has no more time than before.
    private static CoopGuardRules.Credit _kills, _waves, _tasks, _revives;
    private static int _killsAhead = KillsAhead;

    /// <summary>Which wave each run of this evening had come to when he first came to it, and when that was, by the game's clock and by the calendar.</summary>
    private static readonly Dictionary<ulong, (int Wave, float Since, DateTime At)> Runs = [];

    private int _from = 1;
    private float _since;

    /// <summary>The wave that was under way, or next, when the player came.</summary>
    public int FirstWave { get; private set; } = 1;

    /// <summary>This peer has seen an enemy fall.</summary>
    public static void EnemyFell() => _killsAhead = Math.Min(_killsAhead + 1, KillsAhead);

    /// <param name="run">Whoever comes back to it finds it no farther than it can have come meanwhile. 0 for one that nobody comes back to.</param>
    public void Begin(int wave, float now, ulong run = 0)
    {
        var (first, utc) = (Math.Max(1, wave), Clock.UtcNow);
        var known = run != 0 && !Runs.TryAdd(run, (first, now, utc)) ? Runs[run] : (Wave: first, Since: now, At: utc);
        // The game's clock sleeps with the machine, and the calendar may have been put back.
        (FirstWave, _from, _since) = (first, known.Wave, Math.Min(known.Since, now - (float)(utc - known.At).TotalSeconds));
    }

    /// <summary>How far the run can have come by now.</summary>
    public int Wave(int told, float now) => Math.Min(told, _from + 1 + (int)((now - _since) / WaveCost));

    public int Kills(int told, float now)
    {
        var (believed, cost) = (0, Maths.Lerp(FirstKillCost, LateKillCost, (float)Wave(int.MaxValue, now) / LateWave));
        while (believed < told && _killsAhead > 0 && CoopGuardRules.Take(ref _kills, now, cost, KillCap))
        {
            believed++;
            _killsAhead--;
        }

        return believed;
    }

    public bool WaveCleared(float now) => CoopGuardRules.Take(ref _waves, now, WaveCost, WaveCap);

    public bool TaskDone(float now) => CoopGuardRules.Take(ref _tasks, now, TaskCost, TaskCap);

    public int Revives(int told, float now)
    {
        var believed = 0;
        while (believed < told && CoopGuardRules.Take(ref _revives, now, ReviveCost, ReviveCap)) believed++;
        return believed;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        (_kills, _waves, _tasks, _revives, _killsAhead) = (default, default, default, default, KillsAhead);
        Runs.Clear();
    }
}
