namespace Quellor;

// Whom he shoots at, and where he aims on them.
public sealed partial class CompanionAI
{
    private const float ReactionLeast = 0.3f, ReactionMost = 0.5f;

    private Track? _target;

    /// <summary>Somebody who has just gone out of sight.</summary>
    private Track? _looksFor;

    private float _acquired, _reactsAt;
    private bool _aimsHigh;

    /// <summary>Whom he fights; known on the host.</summary>
    [Live]
    public EnemyAI? Target => _target?.enemy.Live();

    /// <summary>Metres up to which a gun of this class is worth firing.</summary>
    public static float EffectiveRange(WeaponData? gun) => gun?.weaponClass switch
    {
        WeaponClass.SMG => 32f,
        WeaponClass.Rifle or WeaponClass.LMG => 45f,
        WeaponClass.Shotgun => 14f,
        WeaponClass.Marksman => 82f,
        _ => 30f,
    };

    /// <summary>How far he can do harm with what is in his hands.</summary>
    private float Reach(WeaponData? gun)
    {
        var reach = EffectiveRange(gun);
        foreach (var kit in _kits) reach = Math.Max(reach, kit.Reach);
        return reach;
    }

    private void SelectTarget()
    {
        var far = Current is { } gun ? 1.1f * Reach(gun.data) : float.MaxValue;
        var (seen, seenThreat, lost, lostThreat) = ((Track?)null, 0f, (Track?)null, 0f);
        foreach (var track in _tracks)
        {
            if (LeavesToLeader(track)) continue;
            if (track.visible)
            {
                var threat = track.threat;
                if (track.distance > far)
                {
                    // An order that he can't carry out from here keeps him from nobody else.
                    if (track.enemy == _focus && !ListensFor(track.enemy)) threat -= Ordered;
                    threat /= 2f;
                }

                // Ordered or not, he comes after everybody who can be hit.
                if (track.onlyShield) threat -= 2f * Ordered;
                if (seen is null || threat > seenThreat) (seen, seenThreat) = (track, threat);
            }
            else if (track.KnownWithin(3f) && (lost is null || track.threat > lostThreat)) (lost, lostThreat) = (track, track.threat);
        }

        // Whom he can't hit from here doesn't keep him from turning round for somebody near who hits his comrades or him.
        if (seen is not null && lost is not null && !MayHit(seen, far) && MayHit(lost, far) && Clock.Time - lost.lastHitAlly < 2f) seen = null;
        if (seen is null) ClearTarget();
        else if (seen != _target) Acquire(seen);
        _looksFor = seen is null ? lost : null;
    }

    private bool MayHit(Track track, float far) => (track.distance <= far && !track.onlyShield) || ListensFor(track.enemy);

    /// <summary>A squad that shoots everybody on the way to its leader would leave him nothing to do.</summary>
    private bool LeavesToLeader(Track track) => track.enemy != _focus && track.enemy.IsLeftToPlayer;

    private void Acquire(Track track)
    {
        var fresh = _target is null && Clock.Time - _lastShotTime >= 1.5f;
        var delay = Dice.Rules.Range(ReactionLeast, ReactionMost) * (fresh ? 1f : 0.65f);
        var turn = Look.Angle(_aimDirection, track.body.ChestPoint - Eye);
        delay = turn < 15f ? delay * 0.75f : turn > 90f ? delay + 0.15f : delay;
        if (Clock.Time - track.lastHeard < 1f && !track.wasVisible) delay += 0.05f;
        (_target, _burstLeft, _acquired) = (track, 0, Clock.Time);
        _reactsAt = _burstPauseUntil = Clock.Time + Math.Max(0.25f, delay);
        _aimsHigh = Dice.Rules.Chance(Def.headAim > 0f ? Def.headAim : track.distance < 15f ? 0.35f : 0.12f);
    }

    private void ClearTarget()
    {
        (_target, _burstLeft) = (null, 0);
        Current?.ReleaseTrigger();
    }

    /// <summary>From here, bullets only hit a shield.</summary>
    private bool HidesBehindShield(Track track) => track.type.front == EnemyFront.Shield && !track.enemy.ShieldDown && Faces(track, Place) < 55f;

    private static Vector3 BelowShield(Combatant body) => body.Transform.Position + Vector3.UnitY * 0.3f;

    /// <summary>The chest, else what shows of it; under a shield, and behind the plates of a heavy.</summary>
    private Vector3 AimPoint(Track track)
    {
        var body = track.body;
        if (HidesBehindShield(track)) return BelowShield(body);
        // Over his wall one sees no more of him.
        if (track.type.front == EnemyFront.Wall && Faces(track, Place) < 55f) return body.EyePoint;
        if (track.type.front == EnemyFront.Plates) return Faces(track, Place) > 110f && !track.headOnly ? body.ChestPoint : body.EyePoint;
        return track.headOnly || _aimsHigh ? body.EyePoint : body.ChestPoint;
    }
}
