namespace Quellor;

/// <summary>
/// Where a match asks what a player's prestige comes to. Whoever asks says whom it is about; nobody else knows tracks and points.
/// <c>./bench prestige</c> measures every track in a match.
/// </summary>
public static partial class PrestigeHooks
{
    /// <summary>Points that a player has given out.</summary>
    public static float PointsSpent(SceneObject player) => PrestigeWeb.BuildFor(player)?.Spent ?? 0;

    /// <summary>Reminds the player of what he has spent his points on.</summary>
    public static void LocalMatchNotice()
    {
        if (PrestigeWeb.Local is { } build && PrestigeWebData.NoticeRows(build.Levels) is { Count: > 0 } rows)
            SideNotice.ShowRows("PRESTIGE", [.. rows.Select(static row => (row, HudIcons.Perks))]);
    }

    /// <summary>Factors on the damage of body and head hits.</summary>
    public static void ShotScales(SceneObject? shooter, out float body, out float head)
    {
        body = head = 1f;
        if (!shooter.Exists() || shooter.Get<PlayerCombat>() is null) return;
        if (WaveDirector.I.Live() is { } director) body = ThreatTuning.FriendlyGunDamage(director.CurveWave);
        var gun = body * (1f + Total(shooter, PrestigeStat.WeaponDamage)) * PrestigeWeb.CardScale(shooter, ExclusiveRules.YouSlot, ExclusiveStat.Damage);
        body = gun * (1f + Total(shooter, PrestigeStat.BodyDamage));
        head = gun * (1f + Total(shooter, PrestigeStat.HeadshotDamage));
    }

    /// <summary>On damage and health of whoever fights for a player, called teams included.</summary>
    public static float DamageScale(CompanionAI companion) => CardScale(companion, ExclusiveStat.Damage) * (1f + Total(companion.Object, PrestigeStat.CompanionDamage));

    /// <summary>On the frags and claymores that a player leaves to his squad's enemies. What they do to himself stays as it is.</summary>
    public static float SquadBlastScale(PlayerEquipment owner) => EquipmentBlastScale(owner) * More(owner, PrestigeStat.CompanionDamage);

    public static float HealthScale(CompanionAI companion) => TeamScale(companion) * CardScale(companion, ExclusiveStat.Health) * (1f + Total(companion.Object, PrestigeStat.CompanionHealth));

    /// <summary>On health and aim of called teams.</summary>
    public static float TeamScale(CompanionAI companion) => companion.IsTeam ? 1f + Total(companion.Object, PrestigeStat.Troops) : 1f;

    /// <summary>On how fast he helps somebody up. Soldiers of a called team always take the same time.</summary>
    public static float ReviveScale(CompanionAI companion) => companion.IsTeam ? 1f : 1f + Total(companion.Object, PrestigeStat.CompanionRevive);

    /// <summary>Enemies' health: whoever has spent much meets them a little tougher.</summary>
    public static float EnemyToughness(int wave) => wave < ToughFromWave ? 1f : 1f + MostToughness * PrestigeWeb.SquadBuildPower;

    private const int ToughFromWave = 16;
    private const float MostToughness = 0.05f;

    private static float CardScale(CompanionAI companion, ExclusiveStat stat) =>
        companion.IsTeam ? 1f : PrestigeWeb.CardScale(companion.Object, ExclusiveRules.SlotOf(companion.Def.kind), stat);

    /// <summary>What the player's tracks give of something, or those of the player whom somebody fights for.</summary>
    internal static float Total(SceneObject? who, PrestigeStat stat) => PrestigeWeb.BuildFor(who)?.Total(stat) ?? 0f;
}
