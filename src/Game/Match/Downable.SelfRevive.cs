namespace Quellor;

// Whoever carries a self-revive gets up alone, after giving a comrade nearby the chance to help.
public sealed partial class Downable
{
    private const float SelfReviveDelay = 1.5f;
    private const float SelfReviveTime = 3f;
    private const float SelfReviveGrace = 6f;
    private const float SelfReviveHelperRange = 12f;
    public const float SecondWindShieldSeconds = 10f;

    /// <summary>This component has made the body invulnerable, and undoes it.</summary>
    private bool _kitShield;

    private float _shieldUntil = -1f;

    public bool HasPendingSelfRevive => SelfReviving || (IsDowned && Object.Get<PlayerEquipment>() is { HasSelfRevive: true });

    private bool SelfReviving { get; set; }

    private float DownedFor { get; set; }

    private void SelfReviveShieldTick()
    {
        if (_shieldUntil <= 0f || (Clock.Time < _shieldUntil && GameSession.I.Live() is not { IsGameOver: true })) return;
        _shieldUntil = -1f;
        DropShield();
    }

    /// <summary>True when the body has just got up.</summary>
    private bool SelfReviveTick(float delta)
    {
        DownedFor += delta;
        if (Object.Get<PlayerEquipment>() is not { } equipment) return false;
        if (!SelfReviving && !Reviver.Exists() && DownedFor > SelfReviveDelay && equipment.HasSelfRevive && (DownedFor > SelfReviveGrace || !HelperNear()))
        {
            SelfReviving = true;
            _beingRevived.Value = true;
            _progress.Value = 0f;
            _kitShield = Shield();
        }

        if (!SelfReviving) return false;
        _progress.Value = Math.Min(1f, _progress.Value + delta / SelfReviveTime);
        if (_progress.Value < 1f) return true;
        equipment.ServerConsumeSelfRevive();
        CompleteRevive();
        if (!health!.IsAlive) return true;
        health.Heal(health.max);
        if (Shield()) _shieldUntil = Clock.Time + SecondWindShieldSeconds;
        equipment.ServerSecondWindUsed();
        return true;
    }

    private bool Shield()
    {
        if (health!.Invulnerable) return false;
        return health.Invulnerable = true;
    }

    private void EndSelfRevive()
    {
        SelfReviving = false;
        if (!_kitShield) return;
        _kitShield = false;
        DropShield();
    }

    /// <summary>Whoever has got out stays safe.</summary>
    private void DropShield()
    {
        if (health.Exists() && WaveDirector.I.Live() is not { Extracted: true }) health.Invulnerable = false;
    }

    private bool HelperNear()
    {
        foreach (var body in Combatant.PlayerSide)
            if (body != combatant && !body.isHired && body.health.Live() is { IsAlive: true }
                && Vector3.DistanceSquared(body.Transform.Position, Transform.Position) <= SelfReviveHelperRange * SelfReviveHelperRange) return true;
        return false;
    }
}
