namespace Quellor;

/// <summary>The rocket launcher as a gun in the hands. Its rockets are launched by <see cref="PlayerEquipment"/>; what it does like other guns, it does as a gun.</summary>
public static class RocketLauncherWeapon
{
    /// <summary>Rockets that come with it, one of them loaded.</summary>
    public const int Rounds = 2;

    private static WeaponData? _data;

    public static WeaponData Data => _data.Live() ?? (_data = Create());

    /// <summary>Numbers it for the net. Both peers call this at the same point, so that they give it the same number.</summary>
    public static void Register() => Ballistics.WeaponIndex(Data);

    private static WeaponData Create() => new("RocketLauncher")
    {
        displayName = "Rocket Launcher", weaponClass = WeaponClass.LMG, heavyGear = true, price = 0, ammoPrice = 0,
        automatic = false, rpm = 75f, magSize = 1, maxReserve = Rounds - 1, reloadTime = 2.6f, tacticalReloadScale = 1f, emptyReloadScale = 1f, equipTime = 0.35f,
        damage = 500f, minDamage = 500f, range = 200f,
        hipSpread = 0.35f, adsSpread = 0.35f, moveSpreadPenalty = 0f, moveSpeedMultiplier = 0.92f,
    };

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _data = null;
}
