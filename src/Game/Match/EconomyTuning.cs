namespace Quellor;

/// <summary>What is paid, and how prices grow. Dollars.</summary>
public static class EconomyTuning
{
    public const int MeleeBonus = 25;
    public const float AssistShare = 0.4f;

    /// <summary>Share of an enemy's health that earns an assist.</summary>
    public const float AssistThreshold = 0.25f;

    /// <summary>Share of an enemy's health by which a player has helped the companion who killed it.</summary>
    public const float CompanionHelpShare = 0.2f;

    public const float CompanionShareUnhelped = 0.5f;
    public const float CompanionShare = 1f;
    public const float TeamShare = 0.25f;
    public const int WaveBonusBase = 100;
    public const int WaveBonusPerWave = 25;
    public const int WaveBonusCap = 1000;
    public const int BossWaveExtra = 250;
    public const int ReviveBonus = 150;
    public const int ArmorLateFrom = 30;
    public const float ArmorLateSlope = 0.025f;
    public const float ArmorLateCap = 1.5f;

    private const int AmmoFrom = 8;
    private const float AmmoSlope = 0.06f;
    private const float AmmoCap = 2f;

    /// <summary>Growth of the pay, one a threat tier.</summary>
    public static readonly float[] KillTierPay = [1f, 1.25f, 1.5f, 1.75f, 1.75f];

    public static float KillGrowth(int wave) => KillTierPay[Math.Clamp(ThreatTuning.Tier(Math.Max(wave, 1)), 0, 4)];

    public static int WaveBonus(int wave, bool bossWave) =>
        Math.Min(WaveBonusBase + WaveBonusPerWave * Math.Max(wave, 1), WaveBonusCap) + (bossWave ? BossWaveExtra : 0);

    public static float AmmoPriceMultiplier(int wave) => Math.Clamp(1f + AmmoSlope * (wave - AmmoFrom), 1f, AmmoCap);

    public static float ArmorPriceMultiplier(int wave) => Math.Clamp(1f + ArmorLateSlope * (wave - ArmorLateFrom), 1f, ArmorLateCap);

    /// <summary>The price of ammunition now, in whole tens.</summary>
    public static int ScaledAmmoPrice(int basePrice) =>
        Tens(basePrice, WaveDirector.I.Live() is { } director ? AmmoPriceMultiplier(Math.Max(director.CurrentWave, 1)) : 1f);

    /// <summary>The price of armour now, in whole tens.</summary>
    public static int LateArmorPrice(int basePrice) =>
        Tens(basePrice, WaveDirector.I.Live() is { } director ? ArmorPriceMultiplier(director.CurrentWave) : 1f);

    private static int Tens(int basePrice, float factor) => Maths.RoundToInt(factor * basePrice / 10f) * 10;
}
