namespace Quellor;

public static partial class PrestigeHooks
{
    public static int SupportPrice(SupportKind kind, int price, PlayerCombat? buyer) => price;

    /// <summary>On the seconds until a strike comes.</summary>
    public static float StrikeDelayScale(PlayerCombat? caller) => 1f;

    /// <summary>Soldiers of a team that somebody calls in.</summary>
    public static int TeamSize(PlayerCombat buyer, int soldiers) => soldiers;

    /// <summary>Armour that a find is worth.</summary>
    public static float ArmorPickup(PlayerCombat finder, float amount) => amount;
}
