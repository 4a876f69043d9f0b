namespace Quellor;

/// <summary>
/// What a guest takes from its host's word for its own record: no more than a player can do in the time. The record outlives the match, and a host
/// that invents deeds mustn't be able to spoil it. What single numbers may be is said by <see cref="Quantities"/>.
/// </summary>
public sealed class BelievableDeeds
{
    /// <summary>Seconds that a kill takes in the long run, and how many may have been saved up for one great blast.</summary>
    private const float KillCost = 0.2f, KillCap = 10f;

    /// <summary>Seconds that a wave takes at least. Two of them may end as good as together, when the line was held up.</summary>
    private const float WaveCost = 10f, WaveCap = 20f;

    /// <summary>There are two tasks a wave.</summary>
    private const float TaskCost = 5f, TaskCap = 20f;

    private CoopGuardRules.Credit _kills, _waves, _tasks;
    private float _since;

    /// <summary>The wave that was under way, or next, when the player came.</summary>
    public int FirstWave { get; private set; } = 1;

    public void Begin(int wave, float now) => (FirstWave, _since) = (Math.Max(1, wave), now);

    /// <summary>How far the run can have come by now.</summary>
    public int Wave(int told, float now) => Math.Min(told, FirstWave + 1 + (int)((now - _since) / WaveCost));

    public int Kills(int told, float now)
    {
        var believed = 0;
        while (believed < told && CoopGuardRules.Take(ref _kills, now, KillCost, KillCap)) believed++;
        return believed;
    }

    public bool WaveCleared(float now) => CoopGuardRules.Take(ref _waves, now, WaveCost, WaveCap);

    public bool TaskDone(float now) => CoopGuardRules.Take(ref _tasks, now, TaskCost, TaskCap);
}
