namespace Quellor;

// Finds, sentries and support.
public static partial class PrestigeHooks
{
    private const float MostSharedArmor = 250f;

    /// <summary>Spare rounds in the gun of somebody whom this player has killed.</summary>
    /// <param name="reserve">That it would have.</param>
    public static int DropReserve(SceneObject? killer, int reserve) => Maths.RoundToInt(reserve * (1f + Total(killer, PrestigeStat.AmmoDrop)));

    /// <summary>Armour that a find is worth.</summary>
    public static float ArmorPickup(PlayerCombat finder, float amount) => amount * More(finder, PrestigeStat.ArmorPickup);

    /// <summary>How much more often somebody's victims leave armour.</summary>
    public static float ArmorDropScale(SceneObject? killer) => 1f + Total(killer, PrestigeStat.ArmorDrop);

    /// <summary>Host: armour that a player has found or bought. His companions may get a share of it.</summary>
    public static void ServerGainArmor(PlayerCombat player, float amount)
    {
        if (player.health.Live() is not { } health) return;
        health.AddArmor(amount, ArmorCap(player));
        var share = Total(player.Object, PrestigeStat.CompanionArmorShare);
        if (share <= 0f) return;
        var mates = CompanionAI.All.FindAll(mate => mate is { IsTeam: false, Health.IsAlive: true } && mate.CreditTo == player);
        foreach (var mate in mates) mate.Health.AddArmor(share * amount / mates.Count, Math.Max(mate.Health.Armor, MostSharedArmor));
    }

    public static int SupportPrice(SupportKind kind, int price, PlayerCombat? buyer) => kind switch
    {
        SupportKind.AirStrike or SupportKind.CarePackage or SupportKind.GuidedMissile => PrestigeRules.Price(price, Total(buyer.Live()?.Object, PrestigeStat.AirSupportPrice)),
        SupportKind.RifleTeam or SupportKind.ShieldTeam or SupportKind.SupportTeam    => PrestigeRules.Price(price, Total(buyer.Live()?.Object, PrestigeStat.SquadPrice)),
        _                                                                             => price,
    };

    /// <summary>On the seconds until a strike comes.</summary>
    public static float StrikeDelayScale(PlayerCombat? caller) => caller.Exists() ? Less(caller, PrestigeStat.SupportDelay) : 1f;

    /// <summary>Soldiers of a team that somebody calls in.</summary>
    public static int TeamSize(PlayerCombat buyer, int soldiers) => soldiers + Maths.RoundToInt(Total(buyer.Object, PrestigeStat.SquadSize));

    public static float SentryHealthScale(PlayerEquipment owner) => More(owner, PrestigeStat.Sentry) * More(owner, PrestigeStat.SentryHealth);

    public static float SentryDamageScale(PlayerEquipment owner) => More(owner, PrestigeStat.Sentry) * More(owner, PrestigeStat.SentryDamage);

    public static float SentryDamageTakenScale(PlayerEquipment owner) => Less(owner, PrestigeStat.SentryDamageTaken);

    public static float SentryRangeScale(PlayerEquipment owner) => More(owner, PrestigeStat.SentryRange);

    /// <summary>On heat a shot, and on the time to load.</summary>
    public static float SentryCoolScale(PlayerEquipment owner) => Less(owner, PrestigeStat.SentryCool);

    private static float More(Component who, PrestigeStat stat) => 1f + Total(who.Object, stat);

    private static float Less(Component who, PrestigeStat stat) => PrestigeRules.Less(Total(who.Object, stat));
}
