namespace Quellor;

/// <summary>The shotgun that rifles can carry under the barrel. It fires as a gun of its own.</summary>
public static class UnderShotgunWeapon
{
    public const int PelletCount = 8;

    private static WeaponData? _data;

    public static WeaponData Data => _data.Live() ?? (_data = Create());

    /// <summary>Numbers it for the net. Both peers call this at the same point, so that they give it the same number.</summary>
    public static void Register() => Ballistics.WeaponIndex(Data);

    private static WeaponData Create() => new("UnderShotgun")
    {
        displayName = "Under-barrel Shotgun", weaponClass = WeaponClass.Shotgun, price = 0, ammoPrice = 0,
        automatic = false, rpm = 100f, reloadPerShell = true, magSize = 4, maxReserve = 4,
        damage = 18f, minDamage = 6f, falloffStart = 7f, falloffEnd = 18f, range = 30f, headMultiplier = 1.3f, pellets = PelletCount,
        hipSpread = 4.2f, adsSpread = 2.8f,
        tracerChance = 1f, soundPitch = 0.85f, soundBody = 0.85f, soundDecay = 0.24f, soundVolume = 0.85f,
    };

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _data = null;
}
