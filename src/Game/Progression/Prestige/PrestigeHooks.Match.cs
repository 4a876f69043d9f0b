namespace Quellor;

// Money, helping up, and what a player carries.
public static partial class PrestigeHooks
{
    private const float LeastBleedout = 0.25f, LeastCompanionShare = 0.05f, RepairsAfter = 3f;
    private const int AmmoStep = 10, SelfReviveEvery = 10;

    public static int KillCash(Wallet earner, int amount) => amount < 1 ? amount : Maths.RoundToInt((1f + Total(earner.Object, PrestigeStat.Cash)) * amount);

    /// <summary>Of what a companion's kill is worth.</summary>
    public static float CompanionCashShare(PlayerCombat? owner, float share) => Math.Max(LeastCompanionShare, share + Total(owner.Live()?.Object, PrestigeStat.CompanionCashShare));

    public static int AmmoPrice(int price, PlayerCombat? buyer) => PrestigeRules.Price(price, Total(buyer.Live()?.Object, PrestigeStat.AmmoPrice), AmmoStep);

    /// <summary>On how fast a player helps somebody up.</summary>
    public static float PlayerReviveScale(PlayerCombat helper) => More(helper, PrestigeStat.ReviveSpeed);

    /// <summary>On the time that somebody has who is down.</summary>
    public static float BleedoutScale(SceneObject downed) => Math.Max(LeastBleedout, 1f + (downed.Get<PlayerCombat>().Exists() ? Total(downed, PrestigeStat.BleedoutTime) : 0f));

    /// <summary>On charges, and on whatever else a player throws or plants.</summary>
    public static float EquipmentBlastScale(PlayerEquipment owner) => More(owner, PrestigeStat.EquipDamage);

    /// <summary>More of a kind than anybody else carries.</summary>
    public static int ExtraCarry(PlayerEquipment owner, EquipmentUse use) => use switch
    {
        EquipmentUse.Frag     => Whole(owner, PrestigeStat.FragCarry),
        EquipmentUse.Claymore => Whole(owner, PrestigeStat.ClaymoreCarry),
        EquipmentUse.C4       => Whole(owner, PrestigeStat.C4Carry),
        _                     => 0,
    };

    public static float ArmorCap(PlayerCombat? player) => Math.Max(0f, EquipmentStation.ArmorCap + Total(player.Live()?.Object, PrestigeStat.MaxArmor));

    public static int ExtraSentries(PlayerEquipment owner) => Whole(owner, PrestigeStat.SentryCount);

    /// <summary>Host: a sentry that is left alone mends itself.</summary>
    public static void ServerRepair(PlayerEquipment owner, Health sentry, float delta)
    {
        var share = Total(owner.Object, PrestigeStat.SentryRepair);
        if (share > 0f && Clock.Time - sentry.LastDamageTime >= RepairsAfter) sentry.Heal(share * sentry.max * delta);
    }

    /// <summary>Host: with the first wave and every tenth, whoever has earned it gets up alone once.</summary>
    public static void ServerWaveBegins(int wave, IEnumerable<PlayerCombat> players)
    {
        if (wave != 1 && (wave < 1 || wave % SelfReviveEvery != 0)) return;
        foreach (var player in players)
            if (player.Exists() && player.health.Live() is { IsDead: false } && Total(player.Object, PrestigeStat.SelfRevive) > 0f) player.Object.Get<PlayerEquipment>()?.ServerGrantSelfRevive();
    }

    private static int Whole(Component who, PrestigeStat stat) => Math.Max(0, Maths.RoundToInt(Total(who.Object, stat)));
}
