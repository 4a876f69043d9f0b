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

    /// <summary>Money, armor and gun, with what this player has earned for himself; below them what is thrown or laid.</summary>
    public static string Lines(MapInfo map)
    {
        var armor = Math.Min(map.startArmor + (PrestigeWeb.Local?.Total(PrestigeStat.StartArmor) ?? 0f), EquipmentStation.ArmorCap);
        var gun = LongGunFor(map)?.displayName.ToUpperInvariant() ?? MapRewardGuns.GunTitle(MapRewardGuns.SecondaryWeapon);
        var first = string.Create(CultureInfo.InvariantCulture, $"${map.startCash:N0} · {armor:0} ARMOR · {gun}");
        var gear = new (int Count, string What)[] { (map.startFrags, "FRAG"), (map.startFlashbangs, "FLASH"), (map.startClaymores, "CLAYMORE") };
        return $"{first}\n{string.Join(" · ", gear.Where(static one => one.Count > 0).Select(static one => $"{one.Count} {one.What}"))}";
    }

    private static int RankOf(WeaponData gun) => Profile.UnlockRank($"weapon.{gun.Name}");
}
