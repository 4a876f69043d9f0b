namespace Quellor;

// Who belongs to the squad, and how it stands again after a wave.
public sealed partial class GameSession
{
    private const float DownedComeBackWith = 0.5f;

    /// <summary>Host: players and companions, in the order in which they came.</summary>
    private readonly List<Combatant> _squad = [];

    /// <summary>
    /// Host: somebody has joined the squad, and carries what the map gives. Who knows better what he has earned (a saved run, a checkpoint, the
    /// place kept for a player who lost the line) listens here, and changes money, armour and kit.
    /// </summary>
    public static Signal<Combatant> Joined { get; } = new();

    /// <summary>Host: from now on this fighter counts for the squad, and is helped up with it.</summary>
    public void Enlist(Combatant fighter)
    {
        _squad.RemoveAll(static one => !one.Exists());
        _squad.Add(fighter);
        Joined.Raise(fighter);
    }

    private void ServerRespawnDead()
    {
        if (!RunEndRules.RespawnAllowedNow) return;
        foreach (var fighter in _squad)
        {
            if (!fighter.Exists() || fighter.health.Live() is not { } health) continue;
            if (health.IsDowned) health.Revive(DownedComeBackWith);
            else if (health.IsDead && fighter.Object.Get<PlayerCombat>() is { } player) RespawnPlayer(player, health);
            else if (health.IsDead) health.Revive(1f);
        }
    }
}
