namespace Quellor;

/// <summary>What a player's prestige perks change about his sentries. Without any, every factor is 1.</summary>
[Pending("Prestige perks")]
public static class PrestigePerkSentry
{
    public static float HealthScale(PlayerEquipment owner) => 1f;

    public static float DamageScale(PlayerEquipment owner) => 1f;

    public static float DamageTakenScale(PlayerEquipment owner) => 1f;

    public static float RangeScale(PlayerEquipment owner) => 1f;

    /// <summary>On heat a shot, and on the time to load.</summary>
    public static float CoolScale(PlayerEquipment owner) => 1f;
}
