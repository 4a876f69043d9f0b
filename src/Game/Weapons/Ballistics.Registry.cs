namespace Quellor;

/// <summary>
/// The number of each gun on the net. Both peers build the same list from the same assets; guns that aren't in it are added when first asked for,
/// so code-built guns are registered at one fixed point (see <see cref="UnderShotgunWeapon.Register"/>).
/// </summary>
public static partial class Ballistics
{
    private static List<WeaponData>? Registered { get; set; }

    private static List<WeaponData> Registry => Registered ??= BuildRegistry();

    /// <summary>-1 for no gun.</summary>
    public static int WeaponIndex(WeaponData? data)
    {
        if (data is null) return -1;
        var index = Registry.IndexOf(data);
        if (index >= 0) return index;
        Registry.Add(data);
        return Registry.Count - 1;
    }

    public static WeaponData? WeaponByIndex(int index) => index >= 0 && index < Registry.Count ? Registry[index] : null;

    /// <summary>Equal on both peers when their numbers mean the same guns. Guns that a match has added since don't count.</summary>
    public static uint RegistryHash => BuildRegistry().Aggregate(0u, (hash, gun) => hash * 31u + StableHash.Of(gun.Name));

    private static List<WeaponData> BuildRegistry()
    {
        var guns = new List<WeaponData>();
        if (GameAssets.I is not { } assets) return guns;
        foreach (var gun in assets.weapons) Add(gun);
        foreach (var enemy in assets.enemies) Add(enemy.weapon);
        foreach (var enemy in assets.enemies)
            foreach (var gun in enemy.tierWeapons) Add(gun);
        foreach (var gun in assets.mapRewardWeapons) Add(gun);
        foreach (var gun in assets.rewardPrototypes) Add(gun);
        return guns;

        void Add(WeaponData? gun)
        {
            if (gun is not null && !guns.Contains(gun)) guns.Add(gun);
        }
    }
}
