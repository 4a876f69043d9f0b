namespace Quellor;

/// <summary>Which guns have a skin, and what it looks like: a paint of its own, and a few things fixed to the gun.</summary>
public sealed class GunSkinCatalog
{
    public Entry[] skins = [];

    public static GunSkinCatalog? I => Assets.Load<GunSkinCatalog>("GunSkinCatalog");

    /// <param name="weapon">Name of the gun.</param>
    /// <param name="paint">Laid on as a camouflage is.</param>
    /// <param name="parts">Placed in the gun's own space. They keep clear of hands, sights and whatever moves.</param>
    public sealed record Entry(string weapon, Texture paint, Template? parts);

    public static Entry? Find(string weapon) => I is { } catalog ? Array.Find(catalog.skins, skin => skin.weapon == weapon) : null;

    public static IEnumerable<string> Weapons() => I?.skins.Select(skin => skin.weapon) ?? [];
}
