namespace Quellor;

/// <summary>Which model shows which gun.</summary>
public sealed partial class ArtRegistry
{
    public WeaponArt[] weapons = [];

    public static ArtRegistry? I => Assets.Load<ArtRegistry>("ArtRegistry");

    /// <summary>A gun's own model, or that of the gun that stands in for it.</summary>
    public Template? Weapon(WeaponData? gun)
    {
        // Guns that stand in for one another in a ring end the search.
        for (var steps = 0; steps < 8 && gun.Exists(); steps++)
        {
            if (gun.rewardArt is { } own) return own;
            foreach (var art in weapons)
                if (art.weapon == gun.Name) return art.model;
            gun = gun.rewardArtProxy;
        }

        return null;
    }

    /// <param name="weapon">Name of the gun.</param>
    public readonly record struct WeaponArt(string weapon, Template model);
}
