namespace Quellor.Content;

/// <summary>What one aims at.</summary>
internal enum GunTarget { Chest, Head, Runner }

/// <summary>What the numbers of a gun amount to: how long an enemy lasts in front of it, and what that costs. For bodies hit with aimed fire.</summary>
internal static class GunBalance
{
    /// <summary>Metres from the middle of a chest within which a pellet hits.</summary>
    private const float ChestRadius = 0.28f, HeadRadius = 0.12f;

    /// <summary>Metres by which whoever aims at somebody who runs is off.</summary>
    private const float RunnerStrays = 0.35f;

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
        return (shots - 1) * 60f / gun.SustainedRpm + (shots - 1) / gun.magSize * Reload(gun);
    }

    /// <summary>Money for ammunition.</summary>
    public static float CostOfKill(WeaponData gun, float toughness, float distance) =>
        ShotsToKill(gun, toughness, distance) / Accuracy * gun.ammoPrice / gun.maxReserve;

    /// <summary>Damage a second over a whole magazine and its reload, against a body at this distance.</summary>
    public static float SustainedDamage(WeaponData gun, float distance)
    {
        return ShotDamage(gun, distance) * gun.magSize / (gun.magSize * 60f / gun.SustainedRpm + Reload(gun));
    }

    /// <summary>Seconds in which it brings down several enemies, one after another, reloads included. Never, where it doesn't reach.</summary>
    /// <param name="toughness">Hit points and armour of each.</param>
    public static float SecondsToClear(WeaponData gun, float toughness, float distance, int count, GunTarget target)
    {
        var shot = gun.pellets > 1;
        if (distance > gun.range || (shot && target == GunTarget.Head)) return float.PositiveInfinity;
        var (radius, strays) = target switch { GunTarget.Head => (HeadRadius, 0f), GunTarget.Runner => (ChestRadius, RunnerStrays), _ => (ChestRadius, 0f) };
        var cone = MathF.Tan(SpreadOfString(gun) * Maths.DegreesToRadians) * distance;
        var share = Math.Min(1f, radius * radius / Math.Max(0.000001f, cone * cone + strays * strays));
        var hits = toughness / (gun.DamageAt(distance) * gun.pellets * (target == GunTarget.Head ? gun.headMultiplier : 1f));
        // A bullet hits or doesn't. Of a load of shot some always hits.
        var each = !shot ? MathF.Ceiling(hits - 0.001f) / share : target == GunTarget.Runner ? Math.Max(1f, hits / share) : MathF.Ceiling(hits / share - 0.001f);
        var after = Math.Max(0f, each * count - 1f);
        return after * 60f / gun.SustainedRpm + MathF.Floor(after / gun.magSize) * Reload(gun);
    }

    /// <summary>Degrees by which an aimed gun strays whose trigger stays down.</summary>
    private static float SpreadOfString(WeaponData gun)
    {
        const int shots = 10;
        var bloom = Math.Min(gun.maxBloom, shots * Math.Max(0f, gun.bloomPerShot - FeelV4Accuracy.BloomRecovery(gun) * 60f / gun.SustainedRpm));
        return FeelV4Accuracy.AdsSpread(gun.Category, gun.adsSpread) + FeelV4Accuracy.AdsBloomFactorNow * (gun.bloomPerShot * 0.5f + bloom);
    }

    /// <summary>Seconds to fill an empty gun.</summary>
    private static float Reload(WeaponData gun) => gun.reloadPerShell ? gun.reloadTime * (gun.magSize + 0.4f) : gun.reloadTime * gun.emptyReloadScale;
}
