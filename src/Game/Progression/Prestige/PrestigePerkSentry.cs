/*
 * Turns what an owner's tracks amount to into factors for his sentries, each 1 when he has no
 * build.
 */
namespace Quellor;

/// <summary>What a player's prestige changes about his sentries.</summary>
public static class PrestigePerkSentry
{
    public static float HealthScale(PlayerEquipment owner) => 1f + Amount(owner, PrestigeTrack.SentryHealth);

    public static float DamageScale(PlayerEquipment owner) => 1f + Amount(owner, PrestigeTrack.SentryDamage);

    /// <summary>
    /// Subtracted, so an amount of 0.2 leaves 0.8 of the damage.
    /// </summary>
    public static float DamageTakenScale(PlayerEquipment owner) => 1f - Amount(owner, PrestigeTrack.SentryArmor);

    private static float Amount(PlayerEquipment owner, PrestigeTrack track) => PrestigeWeb.BuildFor(owner.Object)?.Amount(track) ?? 0f;
}
