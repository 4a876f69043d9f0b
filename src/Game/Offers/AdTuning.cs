using System.Text.Json;

namespace Quellor;

/// <summary>Limits of what players are offered: the card after a wave, and the token that phones give for an advertisement.</summary>
public sealed class AdTuning
{
    public int waveRewardFirstWave = 5, waveRewardInterval = 5;

    /// <summary>Rewards on a card, 1 to 3.</summary>
    public int waveRewardChoices = 2;

    /// <summary>Also while others play along.</summary>
    public bool waveRewardCoopClients = true;

    /// <summary>By how many ranks a reward may come before it could be bought.</summary>
    public int waveRewardRanksAhead = 3;

    public List<WaveRewardBand> waveRewardBands = WaveRewardBand.Defaults();

    public int xpTokenAdFromRank = 10, xpTokenAdsPerDay = 1;

    /// <summary>Puts what makes no sense right.</summary>
    public AdTuning Sanitise()
    {
        (waveRewardInterval, waveRewardFirstWave) = (Math.Max(1, waveRewardInterval), Math.Max(1, waveRewardFirstWave));
        waveRewardChoices = Math.Clamp(waveRewardChoices, 1, 3);
        if (waveRewardBands is not { Count: > 0 }) waveRewardBands = WaveRewardBand.Defaults();
        return this;
    }
}

/// <summary>Content may change the limits with a text of this name, which says only what differs.</summary>
public static class AdTuningLoader
{
    public const string ResourceName = "QuellorAdTuning";

    private static AdTuning? _current;

    public static AdTuning Current => _current ??= Load().Sanitise();

    private static AdTuning Load()
    {
        if (Assets.Load<string>(ResourceName) is not { } text) return new AdTuning();
        try
        {
            return JsonSerializer.Deserialize<AdTuning>(text, Records.Json) ?? new AdTuning();
        }
        catch (JsonException fault)
        {
            Log.Warn($"[Offers] {ResourceName} can't be read, the usual limits count: {fault.Message}");
            return new AdTuning();
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _current = null;
}
