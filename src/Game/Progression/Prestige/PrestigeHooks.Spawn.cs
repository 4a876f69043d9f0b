namespace Quellor;

// Health and armour that a player brings along, on the host.
public static partial class PrestigeHooks
{
    private const float SavedCounts = 20f;

    /// <summary>As saved runs have left players, until the build of each has come.</summary>
    private static readonly Dictionary<Health, (float Current, float Armor, double Until)> Saved = new(2);

    /// <summary>Once for each body, as soon as its build is known.</summary>
    public static void ServerApplySpawn(PlayerCombat player)
    {
        if (player.health.Live() is not { } health) return;
        var more = Total(player.Object, PrestigeStat.MaxHealth);
        health.Strengthen(1f, ExclusiveRules.YouHealthBonus(health.Usual, more, PrestigeWeb.CardScale(player.Object, ExclusiveRules.YouSlot, ExclusiveStat.Health)));
        GiveArmor(player, health);
        if (Saved.Remove(health, out var saved) && Clock.UnscaledTime <= saved.Until) health.RestoreState(saved.Current, saved.Armor);
        foreach (var companion in CompanionAI.All)
            if (companion.IsSpawned && companion.Leader == player) companion.ServerRefreshPrestige();
    }

    /// <summary>What he wears when he appears, and whenever he is back from the dead.</summary>
    public static float StartArmor(PlayerCombat player) => Total(player.Object, PrestigeStat.StartArmor);

    /// <summary>He has come back from the dead, with nothing on.</summary>
    public static void ServerRespawned(PlayerCombat player)
    {
        if (player.health.Live() is { } health) GiveArmor(player, health);
    }

    /// <summary>A saved run has put a player back as he was. His build may only come now, and mustn't heal him.</summary>
    public static void ServerResumed(PlayerCombat player, float current, float armor)
    {
        if (player.health.Live() is not { } health) return;
        health.RestoreState(current, armor);
        Saved[health] = (current, armor, Clock.UnscaledTime + SavedCounts);
    }

    private static void GiveArmor(PlayerCombat player, Health health) => health.AddArmor(StartArmor(player), ArmorCap(player));

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Saved.Clear();
}
