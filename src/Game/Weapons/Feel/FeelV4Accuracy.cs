namespace Quellor;

/// <summary>How tight guns shoot while aimed, and how fast a long burst settles again. Tightens what the data say, never loosens it.</summary>
public static class FeelV4Accuracy
{
    /// <summary>The gun's own value holds.</summary>
    public const float Keep = -1f;

    /// <summary>Shares of bloom and of the spread from moving that are left at full aim.</summary>
    public const float AdsBloomFactorNow = 0.1f, AdsMoveFactorNow = 0.1f;

    private const float SmgRecoveryCap = 1.5f, LmgRecovery = 2.5f;

    /// <summary>Degrees of spread while aimed that a kind of gun should not exceed.</summary>
    public static float AdsTarget(WeaponCategory category) => category switch
    {
        WeaponCategory.Handgun => 0.12f,
        WeaponCategory.MachinePistol => 0.15f,
        WeaponCategory.SMG => 0.12f,
        WeaponCategory.Rifle => 0.08f,
        WeaponCategory.LMG => 0.12f,
        _ => Keep,
    };

    public static float AdsSpread(WeaponCategory category, float data) =>
        AdsTarget(category) is >= 0f and var target ? Math.Min(data, target) : data;

    public static float AdsSpread(WeaponInstance gun) =>
        AdsSpread(gun.data.Category, gun.data.adsSpread) * gun.Product(AttachmentStat.AdsSpread);

    /// <summary>Degrees a second. Automatic fire settles slower, so that short bursts pay.</summary>
    public static float BloomRecovery(WeaponCategory category, bool fullAuto, float data)
    {
        if (!fullAuto) return data;
        return category switch
        {
            WeaponCategory.SMG => Math.Min(data * 0.5f, SmgRecoveryCap),
            WeaponCategory.Rifle => data * 0.5f,
            WeaponCategory.LMG => Math.Min(data, LmgRecovery),
            _ => data,
        };
    }

    public static float BloomRecovery(WeaponData gun) => BloomRecovery(gun.Category, gun.automatic && !gun.IsBurst, gun.bloomRecovery);
}
