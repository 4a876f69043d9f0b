namespace Quellor;

/// <summary>Ties a collider to the body it belongs to, with what a hit there is worth.</summary>
public sealed class Hitbox : Component
{
    public Health? owner;

    /// <summary>0.75 on a leg, 2 on a weak spot, next to nothing on a shield. Heads use the weapon's own factor.</summary>
    public float multiplier = 1f;

    public bool isHead;

    /// <summary>Armor that the strongest upgrade of a gun shoots through.</summary>
    public bool isPlate;

    protected override void OnCreated()
    {
        if (!owner.Exists()) owner = Object.GetInParents<Health>();
    }

    /// <summary>The body that a collider belongs to, or null for scenery.</summary>
    public static Health? Resolve(Collider? collider, out float multiplier, out bool head)
    {
        multiplier = 1f;
        head = false;
        if (!collider.Exists()) return null;
        if (collider.Object.Get<Hitbox>() is not { } box || !box.owner.Exists()) return collider.Object.GetInParents<Health>();
        multiplier = box.multiplier;
        head = box.isHead;
        return box.owner;
    }
}
