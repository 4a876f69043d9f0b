namespace Quellor;

/// <summary>
/// What a guest takes from its host's word for its own record: no more than a player can do. The record outlives the match, and a host
/// that invents deeds mustn't be able to spoil it.
/// </summary>
public sealed class BelievableDeeds
{
    /// <summary>At a wave a few minutes, nobody has stayed awake for more.</summary>
    private const int FarthestWave = 300;

    /// <summary>Seconds that a kill takes in the long run, and how many may have been saved up for one great blast.</summary>
    private const float KillCost = 0.2f, KillCap = 10f;

    private const float WaveCost = 10f;

    private CoopGuardRules.Credit _kills, _waves;

    public static int Wave(int told) => Math.Clamp(told, 0, FarthestWave);

    public int Kills(int told, float now)
    {
        var believed = 0;
        while (believed < told && CoopGuardRules.Take(ref _kills, now, KillCost, KillCap)) believed++;
        return believed;
    }

    public bool WaveCleared(float now) => CoopGuardRules.Take(ref _waves, now, WaveCost, WaveCost);
}
