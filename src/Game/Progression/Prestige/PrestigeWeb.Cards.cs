namespace Quellor;

// The cards of exclusive upgrades: see ExclusiveRules.
public static partial class PrestigeWeb
{
    private static int ExclusiveSpent => ExclusiveRules.PointsRemoved ? 0 : ExclusiveRules.Spent(Data.exclusive);

    /// <summary>As it is kept.</summary>
    public static int ExclusiveLevel(int slot, ExclusiveStat stat) => Data.exclusive[ExclusiveRules.FieldOf(slot, stat)];

    /// <summary>Why a level can't be bought now. Null when it can.</summary>
    public static string? CardWhyNot(int slot, ExclusiveStat stat) =>
        ExclusiveRules.WhyNot(ExclusiveRules.FieldOf(slot, stat), ExclusiveLevel(slot, stat), CanEdit, Level, FullyInvested, AvailablePoints);

    public static bool BuyCard(int slot, ExclusiveStat stat)
    {
        if (CardWhyNot(slot, stat) is not null) return false;
        Data.exclusive[ExclusiveRules.FieldOf(slot, stat)]++;
        return Keep();
    }

    /// <summary>What a card gives to a player, or to whoever fights for him.</summary>
    public static float CardScale(SceneObject? who, int slot, ExclusiveStat stat)
    {
        if (ExclusiveRules.PointsRemoved || PlayerOf(who) is not { } player) return 1f;
        var field = ExclusiveRules.FieldOf(slot, stat);
        var client = player.Object.Get<NetworkObject>() is { IsSpawned: true } body ? body.OwnerId : Net.LocalClientId;
        return ExclusiveRules.Scale(field, client == Net.LocalClientId ? Data.exclusive[field] : RemoteBuild(client) is { } told ? ExclusiveRules.LevelIn(told.cards, field) : 0);
    }

    /// <summary>Cards are for points that no track takes any more. True when nothing had to change.</summary>
    private static bool MendCards(PrestigeSaveData data) =>
        ExclusiveRules.PointsRemoved || ExclusiveRules.Clamp(data.exclusive, Own.Spent < PrestigeWebData.TotalCost ? 0 : PrestigeWebData.LevelPoints(data.bestLevel) + PrestigeWebData.MilestonePoints(data.bestWave) - Own.Spent);
}
