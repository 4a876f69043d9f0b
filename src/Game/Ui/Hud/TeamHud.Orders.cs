namespace Quellor;

// What the companions have been told: a word beside each name, a mark where they hold out, and one over whom they shoot at.
public sealed partial class TeamHud
{
    /// <summary>Seconds for which a new order is shown larger, and after which following is no longer worth a word.</summary>
    private const float NewFor = 0.8f, FollowFor = 2.5f;

    internal static string OrderWord(CompanionAI companion) => companion.DisplayCommand switch
    {
        CompanionCommand.Hold => "HOLDING",
        CompanionCommand.Regroup => "COMING",
        CompanionCommand.DefendHere => "DEFENDING",
        CompanionCommand.FocusTarget => "ON TARGET",
        _ => Clock.Time - companion.OrderedAt < FollowFor ? "FOLLOWING" : "",
    };

    private void MarkOrders()
    {
        CompanionAI? defends = null, aims = null;
        foreach (var companion in CompanionAI.All)
        {
            if (!companion.IsSpawned || companion.LeaderClientId != NetworkManager.LocalId || !companion.Health.IsAlive) continue;
            if (companion.StandingOrder == CompanionCommand.DefendHere) defends ??= companion;
            if (companion.Focus.Exists()) aims ??= companion;
        }

        if (defends is not null) _marks.Add(defends.PostShown + Vector3.UnitY, GameSettings.CompanionColor, "", keepInView: false, icon: HudIcons.Get(HudIcons.Squad));
        if (aims?.Focus is { IsDead: false } enemy) _marks.Add(enemy.Transform.Position + Vector3.UnitY * HeadHeight, GameSettings.EnemyColor, "TARGET", keepInView: false);
    }
}
