namespace Quellor;

/// <summary>What a player can tell the companions that he leads. The numbers travel, and are those of the order keys.</summary>
public enum CompanionCommand : byte { None, Follow, Hold, Regroup, DefendHere, FocusTarget }

/// <summary>One order.</summary>
/// <param name="At">What the player looked at.</param>
/// <param name="Focus">Whom he means, for <see cref="CompanionCommand.FocusTarget"/>.</param>
public readonly record struct SquadOrder(PlayerCombat Issuer, CompanionCommand Command, Vector3 At, EnemyAI? Focus);

/// <summary>Host: brings a player's orders to whoever listens.</summary>
public static class CompanionCommandBus
{
    private const float FocusRange = 90f, FocusAngle = 6f, PointsAtWithin = 3f;

    public static Signal<SquadOrder> Issued { get; } = new();

    /// <param name="focus">The enemy in the player's sights, or null: then whoever is nearest to them is meant.</param>
    public static void Raise(PlayerCombat issuer, CompanionCommand command, Vector3 at, Combatant? focus) =>
        Issued.Raise(new SquadOrder(issuer, command, at, command == CompanionCommand.FocusTarget ? Meant(issuer, at, focus) : null));

    /// <summary>Whom a player points at, on every peer.</summary>
    public static EnemyAI? Meant(PlayerCombat issuer, Vector3 at, Combatant? focus)
    {
        if (focus.Exists() && focus.Object.GetInParents<EnemyAI>() is { IsDead: false } meant) return meant;
        var eye = issuer.Object.Get<Combatant>()?.EyePoint ?? issuer.Transform.Position + Vector3.UnitY * 1.6f;
        var way = at - eye;
        if (way.LengthSquared() < 0.01f) way = issuer.Transform.Forward;
        var (best, least) = ((EnemyAI?)null, FocusAngle);
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy.IsDead || enemy.Combatant.Live() is not { Hidden.Value: false } body || Vector3.Distance(body.ChestPoint, eye) > FocusRange) continue;
            var angle = Look.Angle(way, body.ChestPoint - eye);
            if (Vector3.Distance(enemy.Transform.Position, at) < PointsAtWithin) angle = Math.Min(angle, 1f);
            if (angle < least && body.ShownTo(eye) is not null) (best, least) = (enemy, angle);
        }

        return best;
    }
}
