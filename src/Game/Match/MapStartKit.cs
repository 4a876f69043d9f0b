using System.Globalization;

namespace Quellor;

/// <summary>What a map gives everybody to begin with; later maps give more.</summary>
public static class MapStartKit
{
    /// <summary>The long gun, or null on maps that begin with a pistol alone. What the map is open to decides, not who plays: a partner of a lower rank gets it, too.</summary>
    public static WeaponData? LongGunFor(MapInfo? map)
    {
        if (map is null || map.startGun == WeaponClass.Sidearm) return null;
        return (GameAssets.I?.weapons ?? []).Where(gun => gun.weaponClass == map.startGun && RankOf(gun) <= Math.Max(1, map.unlockRank)).OrderBy(RankOf).ThenBy(static gun => gun.price).FirstOrDefault();
    }

    /// <summary>All of it in a line.</summary>
    public static string Line(MapInfo map, string separator)
    {
        var line = string.Create(CultureInfo.InvariantCulture, $"${map.startCash:N0}{separator}{map.startArmor:0} ARMOR{separator}{(LongGunFor(map)?.displayName ?? "Pistol").ToUpperInvariant()}");
        foreach (var (count, what) in (ReadOnlySpan<(int, string)>)[(map.startFrags, "FRAG"), (map.startFlashbangs, "FLASH"), (map.startClaymores, "CLAYMORE")])
            if (count > 0) line += string.Create(CultureInfo.InvariantCulture, $"{separator}{count} {what}");
        return line;
    }

    private static int RankOf(WeaponData gun) => Profile.UnlockRank($"weapon.{gun.Name}");
}
