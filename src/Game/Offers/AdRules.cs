namespace Quellor;

/// <summary>What is so at the moment of an offer.</summary>
public readonly record struct AdContext(bool adsAvailable, bool inMatch, bool inWave, int wave, bool solo, bool eligible, int rank);

/// <summary>When something may be offered.</summary>
public static class AdRules
{
    public static bool WaveRewardWave(int wave, AdTuning tuning)
    {
        var after = wave - Math.Max(1, tuning.waveRewardFirstWave);
        return after >= 0 && after % Math.Max(1, tuning.waveRewardInterval) == 0;
    }

    /// <param name="why">For the log, when it may not.</param>
    public static bool WaveRewardFree(in AdContext now, AdTuning tuning, out string why)
    {
        why = !now.inMatch ? "only in a match"
            : now.inWave ? "never during a wave"
            : !now.solo && !tuning.waveRewardCoopClients ? "not in co-op (tuning)"
            : !WaveRewardWave(now.wave, tuning) ? $"only after every {tuning.waveRewardInterval}th wave from {tuning.waveRewardFirstWave}"
            : now.eligible ? "" : "the feature's own condition does not hold";
        return why.Length == 0;
    }

    /// <summary>A token for watching an advertisement.</summary>
    /// <param name="why">For the player, when he can't have one.</param>
    public static bool Allowed(in AdContext now, int shownToday, AdTuning tuning, out string why)
    {
        why = now.inWave || now.inMatch ? "ONLY IN THE MENU"
            : now.rank < tuning.xpTokenAdFromRank ? $"FROM RANK {tuning.xpTokenAdFromRank}"
            : shownToday >= tuning.xpTokenAdsPerDay ? "BACK TOMORROW"
            : now.adsAvailable && now.eligible ? "" : "NOT NOW";
        return why.Length == 0;
    }
}
