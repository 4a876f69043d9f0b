namespace Quellor;

/// <summary>Upgrades from Mk II to Mk IV, and the capacities that follow from them.</summary>
public sealed partial class WeaponInstance
{
    public const int MaxTier = 4;

    /// <summary>The first tier with a larger magazine and faster reloads.</summary>
    private const int FastTier = 3;

    public int Tier { get; private set; } = 1;

    public float TierDamageScale => TierDamage(Tier);

    /// <summary>Level of a reward gun, raised by kills with it.</summary>
    public int RewardLevel { get; set; }

    public int BaseMagSize => data.IsRewardGun ? RewardGunUpgrades.Mag(data.magSize, data.maxReserve, RewardLevel) : data.magSize;

    public int TierMagSize =>
        Tier < FastTier || data.revolver ? BaseMagSize : Math.Max(BaseMagSize + 1, Maths.RoundToInt(BaseMagSize * 1.2f));

    public int MagSize => Scaled(TierMagSize, Product(AttachmentStat.Mag) * (perks.Live()?.MagScale ?? 1f));

    public int MaxReserve
    {
        get
        {
            var size = data.IsRewardGun ? RewardGunUpgrades.Reserve(data.maxReserve, RewardLevel) : data.maxReserve;
            var factor = Tier < 2 ? 1f : 1.5f;
            return Scaled(size, factor * (perks.Live()?.ReserveScale ?? 1f));
        }
    }

    /// <summary>Raises the tier by one. A new tier comes full.</summary>
    /// <returns>False at the highest tier.</returns>
    public bool Upgrade(int paid)
    {
        if (Tier >= MaxTier) return false;
        Tier++;
        UpgradeSpend += Math.Max(0, paid);
        RefillAll();
        return true;
    }

    public static float TierDamage(int tier) => tier switch { < 2 => 1f, 2 => 1.4f, 3 => 1.65f, _ => 1.9f };

    /// <summary>Price of the upgrade to this tier.</summary>
    public static int TierPrice(int tier) => tier switch { 2 => 1000, 3 => 2200, 4 => 3200, _ => 0 };

    public static string TierName(int tier) => tier switch { 2 => "Mk II", 3 => "Mk III", 4 => "Mk IV", _ => "" };

    public static string TierUnlockId(int tier) => TierUnlockIds[tier];

    private static int Scaled(int size, float factor) => factor == 1f ? size : Maths.RoundToInt(factor * size);
}
