namespace Quellor;

// At the end of a wave nobody waits in a corner.
public sealed partial class EnemyAI
{
    /// <summary>Sent to look for the squad; from then on it holds no post of its own.</summary>
    public bool StallHunting { get; private set; }

    /// <summary>It makes an end of it: whoever would fight from afar runs at the enemy.</summary>
    private bool _storms;

    internal bool IsSentAfter(Combatant who) => StallHunting && _pressureTarget == who;

    /// <summary>Host: leaves cover, gets up and goes where somebody is. Without anybody named, after whom it fights anyway.</summary>
    internal void ServerStallHunt(Combatant? who, bool storm = false)
    {
        if (!IsServer || IsDead) return;
        StallHunting = true;
        _storms |= storm;
        _approachPoint = null;
        ReleaseCover();
        _prone.Live()?.GetUp();
        // Whoever is slow, and goes round, would else turn back half-way for ever.
        if (!GoesRound) Walk.Replan();
        if (who is { IsTargetable: true } && who.Exists()) SetPressureTarget(who);
        else who = _pressureTarget.Live() ?? _target.Live();
        if (!who.Exists()) return;
        var at = who.Transform.Position;
        SetLastKnown(Navigation.Sample(at, 3f, out var ground) ? ground : at);
    }
}
