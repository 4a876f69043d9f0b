namespace Quellor;

/// <summary>Which model shows which gun, and which bodies the enemies of a role wear.</summary>
public sealed partial class ArtRegistry
{
    public WeaponArt[] weapons = [];

    public RoleArt[] roles = [];

    /// <summary>What some wear instead of their role's clothes.</summary>
    public VariantArt[] variants = [];

    public Template? riotShield;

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

    /// <summary>One of a role's bodies, always the same for a seed. Whoever has no clothes of his own wears a rifleman's.</summary>
    public Template? Character(EnemyRole role, int seed)
    {
        return Worn(role) ?? Worn(EnemyRole.Standard);

        Template? Worn(EnemyRole by)
        {
            foreach (var art in roles)
                if (art.role == by && art.characters.Length > 0) return art.characters[(seed & int.MaxValue) % art.characters.Length];
            return null;
        }
    }

    /// <summary>Null for a variant that looks like all others.</summary>
    public Template? Character(EnemyVariant variant)
    {
        foreach (var art in variants)
            if (art.variant == variant) return art.character;
        return null;
    }

    public readonly record struct VariantArt(EnemyVariant variant, Template character);

    public readonly record struct RoleArt(EnemyRole role, Template[] characters);

    /// <param name="weapon">Name of the gun.</param>
    public readonly record struct WeaponArt(string weapon, Template model);
}
