namespace Quellor;

/// <summary>What a player's prestige perks change in a match. Without any, every factor is 1.</summary>
[Pending("Prestige perks")]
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

    /// <summary>Prestige points that a player has given out.</summary>
    public static float PointsSpent(SceneObject player) => 0f;

    /// <summary>Factors on the damage of body and head hits.</summary>
    public static void ShotScales(SceneObject? shooter, out float body, out float head) => (body, head) = (1f, 1f);
}
