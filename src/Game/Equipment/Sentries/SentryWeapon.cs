namespace Quellor;

/// <summary>What sentries shoot with. It fires through the same road as every gun.</summary>
public static class SentryWeapon
{
    private static WeaponData? _data;

    public static WeaponData Data => _data.Live() ?? (_data = Create());

    /// <summary>Numbers it for the net. All peers call this at the same point, so that they give it the same number.</summary>
    public static void Register() => Ballistics.WeaponIndex(Data);

    private static WeaponData Create() => new("SentryGun")
    {
        displayName = "Sentry Gun", weaponClass = WeaponClass.LMG, price = 0, ammoPrice = 0,
        rpm = 540f, magSize = 500, maxReserve = 0,
        damage = 8.5f, minDamage = 6.5f, falloffStart = 20f, falloffEnd = 40f, range = 40f, headMultiplier = 1.5f,
        hipSpread = 1.5f, adsSpread = 1.5f,
        tracerColor = new Color(1f, 0.5f, 0.3f), tracerChance = 0.45f, soundVolume = 0.5f, soundPitch = 1.3f, soundBody = 0.4f, soundDecay = 0.13f,
    };

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _data = null;
}
