namespace Quellor;

/// <summary>Sells armour and gadgets.</summary>
[Pending("Equipment station")]
public sealed partial class EquipmentStation : Component
{
    private const float ArmorCap = 250f;

    public static float ArmorCapFor(Health health) => ArmorCap;
}
