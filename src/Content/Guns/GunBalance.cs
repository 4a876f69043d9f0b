namespace Quellor.Content;

/// <summary>What the numbers of a gun amount to: how long an enemy lasts in front of it, and what that costs. For bodies hit with aimed fire.</summary>
internal static class GunBalance
{
    /// <summary>Metres from the middle of a chest within which a pellet hits.</summary>
    private const float ChestRadius = 0.28f;

    /// <summary>Share of the rounds that a good player lands.</summary>
    private const float Accuracy = 0.5f;

    /// <summary>Damage of one shot that hits the chest from here.</summary>
    public static float ShotDamage(WeaponData gun, float distance)
    {
        if (gun.pellets == 1) return gun.DamageAt(distance);
        var cone = MathF.Tan(gun.adsSpread * Maths.DegreesToRadians) * distance;
        return gun.DamageAt(distance) * gun.pellets * Math.Min(1f, MathF.Pow(ChestRadius / Math.Max(0.01f, cone), 2f));
    }

    /// <param name="toughness">Hit points and armour.</param>
    public static int ShotsToKill(WeaponData gun, float toughness, float distance) => (int)MathF.Ceiling(toughness / ShotDamage(gun, distance) - 0.001f);

    /// <summary>From the first shot to the last, reloads included.</summary>
    public static float SecondsToKill(WeaponData gun, float toughness, float distance)
    {
        if (distance > gun.range) return float.PositiveInfinity;
        var shots = ShotsToKill(gun, toughness, distance);
        var reloads = (shots - 1) / gun.magSize;
        var reload = gun.reloadPerShell ? gun.reloadTime * (gun.magSize + 0.4f) : gun.reloadTime * gun.emptyReloadScale;
        return (shots - 1) * 60f / gun.SustainedRpm + reloads * reload;
    }

    /// <summary>Money for ammunition.</summary>
    public static float CostOfKill(WeaponData gun, float toughness, float distance) =>
        ShotsToKill(gun, toughness, distance) / Accuracy * gun.ammoPrice / gun.maxReserve;

    /// <summary>Damage a second over a whole magazine and its reload, against a body at this distance.</summary>
    public static float SustainedDamage(WeaponData gun, float distance)
    {
        var reload = gun.reloadPerShell ? gun.reloadTime * (gun.magSize + 0.4f) : gun.reloadTime * gun.emptyReloadScale;
        return ShotDamage(gun, distance) * gun.magSize / (gun.magSize * 60f / gun.SustainedRpm + reload);
    }
}
