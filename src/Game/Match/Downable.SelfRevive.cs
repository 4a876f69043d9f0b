/*
 * Runs on the host from OnUpdate: the shield is checked each frame, the self-revive only while the
 * body is down, and a true result there skips comrades and bleeding for that frame. SelfReviving
 * and _shieldUntil both make the body invulnerable, so HoldShield has to follow a change of
 * either.
 */
namespace Quellor;

// Whoever carries a self-revive gets up alone, after giving a comrade nearby the chance to help.
public sealed partial class Downable
{
    private const float SelfReviveDelay = 1.5f;
    private const float SelfReviveTime = 3f;
    private const float SelfReviveGrace = 6f;
    private const float SelfReviveHelperRange = 12f;
    public const float SecondWindShieldSeconds = 10f;

    private float _shieldUntil = -1f;

    public bool HasPendingSelfRevive => SelfReviving || (IsDowned && Object.Get<PlayerEquipment>() is { HasSelfRevive: true });

    private bool SelfReviving { get; set; }

    private float DownedFor { get; set; }

    private void SelfReviveShieldTick()
    {
        // Minus one means no shield. A running one ends with its time or with the game, whichever
        // comes first.
        if (_shieldUntil <= 0f || (Clock.Time < _shieldUntil && GameSession.I.Live() is not { IsGameOver: true })) return;
        _shieldUntil = -1f;
        HoldShield();
    }

    /// <summary>True while the body gets up by itself, and when it has.</summary>
    private bool SelfReviveTick(float delta)
    {
        DownedFor += delta;
        if (Object.Get<PlayerEquipment>() is not { } equipment) return false;
        // Alone he starts after 1.5 s, with a helper within 12 m after 6 s, and not at all while
        // somebody is reviving him.
        if (!SelfReviving && !Reviver.Exists() && DownedFor > SelfReviveDelay && equipment.HasSelfRevive && (DownedFor > SelfReviveGrace || !HelperNear()))
        {
            SelfReviving = true;
            _beingRevived.Value = true;
            // Whoever kneels beside him now does nothing for him.
            _reviverId.Value = ObjectId;
            _progress.Value = 0f;
            HoldShield();
        }

        if (!SelfReviving) return false;
        _progress.Value = Math.Min(1f, _progress.Value + delta / SelfReviveTime);
        if (_progress.Value < 1f) return true;
        equipment.ServerConsumeSelfRevive();
        CompleteRevive();
        // CompleteRevive leaves him down when reviving isn't allowed; then there is neither
        // healing nor shield.
        if (!health!.IsAlive) return true;
        health.Heal(health.max);
        // CompleteRevive has just cleared SelfReviving and with it the invulnerability, so it is
        // taken up again here.
        _shieldUntil = Clock.Time + SecondWindShieldSeconds;
        HoldShield();
        equipment.ServerSecondWindUsed();
        return true;
    }

    /// <summary>
    /// Leaves _shieldUntil alone, so StopRevive doesn't cut short a shield already won.
    /// </summary>
    private void EndSelfRevive()
    {
        SelfReviving = false;
        HoldShield();
    }

    private void HoldShield() => health!.Invulnerable.HoldWhile(this, SelfReviving || _shieldUntil > 0f);

    private bool HelperNear()
    {
        foreach (var body in Combatant.PlayerSide)
            if (body != combatant && !body.isHired && body.health.Live() is { IsAlive: true }
                && Vector3.DistanceSquared(body.Transform.Position, Transform.Position) <= SelfReviveHelperRange * SelfReviveHelperRange) return true;
        return false;
    }
}
