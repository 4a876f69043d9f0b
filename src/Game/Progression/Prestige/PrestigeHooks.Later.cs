namespace Quellor;

// What no track gives yet. The match asks for it already.
public static partial class PrestigeHooks
{
    public static float MagScale(PlayerPerks perks) => 1f;

    public static float ReserveScale(PlayerPerks perks) => 1f;

    public static float ReloadTimeScale(PlayerPerks perks) => 1f;

    public static float AdsTimeScale(PlayerPerks perks) => 1f;

    public static float HipSpreadScale(PlayerPerks perks) => 1f;

    public static float RecoilScale(PlayerPerks perks) => 1f;

    public static float FireIntervalScale(PlayerPerks perks, bool automatic) => 1f;

    /// <summary>Spare rounds in the gun of somebody whom this player has killed.</summary>
    public static int DropReserve(SceneObject? killer, int reserve) => reserve;

    public static int SupportPrice(SupportKind kind, int price, PlayerCombat? buyer) => price;

    /// <summary>On the seconds until a strike comes.</summary>
    public static float StrikeDelayScale(PlayerCombat? caller) => 1f;

    /// <summary>Soldiers of a team that somebody calls in.</summary>
    public static int TeamSize(PlayerCombat buyer, int soldiers) => soldiers;

    /// <summary>Armour that a find is worth.</summary>
    public static float ArmorPickup(PlayerCombat finder, float amount) => amount;

    public static float SentryRangeScale(PlayerEquipment owner) => 1f;

    /// <summary>On heat a shot, and on the time to load.</summary>
    public static float SentryCoolScale(PlayerEquipment owner) => 1f;
}
