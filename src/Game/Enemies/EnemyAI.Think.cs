namespace Quellor;

// Five times a second: whom to fight, whether he is in sight, where to go. Each role has its own answer to the last.
public sealed partial class EnemyAI
{
    /// <summary>Metres between somebody who strikes and somebody who is struck.</summary>
    private const float ArmsLength = 1.2f;

    private const float ThinkInterval = 0.2f;
    private const float TakeCoverWithin = 10f;
    private const float ApproachDone = 3f, WayEndsNear = 4f;
    private const float FirstShots = 1.2f, FirstShotsAtMost = 3f;
    private const float CoverGrace = 1f;
    private const float RunDistance = 25f;
    private const float HeavyPlantsWithin = 14f;
    private const float FlankerTurnsWithin = 9f;

    private Vector3? _approachPoint;
    private float _strafeTimer;
    private float _foundAt;

    /// <summary>
    /// Whoever has just found the enemy fires first, and goes only where he keeps him in sight. Two people at a corner would else lose and find one another for ever.
    /// </summary>
    private bool HasJustFound => (_reactionLeft > 0f || _losTime < FirstShots) && Clock.Time - _foundAt < FirstShotsAtMost;

    /// <summary>A point to walk to first.</summary>
    public void SetApproachPoint(Vector3? point) => _approachPoint = point;

    private void Think(EnemyArchetype type)
    {
        var before = _target;
        _target = PickTarget(type);
        if (_target != before) OnTargetChanged(type);
        if (ReviveThink()) return;
        if (!_target.Exists())
        {
            _hasLos = false;
            Halt();
            return;
        }

        LookForTarget();
        if (OnMesh) _agent!.Stopped = false;
        _wantRun = _moveRequested = false;
        if (GrenadeThinkPre()) return;
        var distance = Vector3.Distance(Transform.Position, _target.Transform.Position);
        switch (type.tactics)
        {
            case EnemyTactics.Storms: ThinkRusher(distance); break;
            case EnemyTactics.Flanks: ThinkFlanker(type, distance); break;
            case EnemyTactics.Snipes: ThinkMarksman(type, distance); break;
            case EnemyTactics.Advances: ThinkHeavy(distance); break;
            default: ThinkStandard(type, distance); break;
        }

        _special?.Think(distance);
        GrenadeThinkPost(type);
        ProneThink(type, distance);
        if (_meleeWindupLeft > 0f && type.meleeAoeRadius > 0f) Halt();
    }

    private void OnTargetChanged(EnemyArchetype type)
    {
        _telegraphTimer = 0f;
        _losTime = 0f;
        _shotsInBurst = 0;
        if (type.fire == EnemyFire.Rotary) _heavyCycle = HeavyStart;
        _reactionLeft = ReactionDelay();
    }

    private void LookForTarget()
    {
        var eye = EyePoint;
        if (!_hasLos) _foundAt = Clock.Time;
        _hasLos = Combatant.CanSee(eye, _target!.ChestPoint) || Combatant.CanSee(eye, _target.EyePoint);
        if (_hasLos)
        {
            SetLastKnown(_target.Transform.Position);
            (_lastSeenTime, _lastSeenPos) = (Clock.Time, _lastKnownPos);
            return;
        }

        _losTime = 0f;
        _reactionLeft = ReactionDelay();
    }

    private void ThinkStandard(EnemyArchetype type, float distance)
    {
        if (_suppression > 0.5f && SeekCover(type))
        {
            _state = State.Engage;
            return;
        }

        if (_approachPoint is { } point)
        {
            if (!ApproachReached(point))
            {
                Go(point, distance > RunDistance || !_hasLos);
                _state = State.Advance;
                return;
            }

            _approachPoint = null;
        }

        var narrowing = 1f - 0.3f * Math.Clamp(_scaling.aggression - 1f, 0f, 1f);
        if (!_hasLos || distance > type.preferredRangeMax * narrowing || distance > type.engageRange)
        {
            _state = State.Advance;
            if (RunsToCover()) return;
            if (!_hasLos && _cover.Exists()) _blindCover = _cover;
            ReleaseCover();
            Pursue(distance, mayRun: true);
            return;
        }

        _state = State.Engage;
        var threat = _target!.Transform.Position;
        if (!_cover.Exists() || !_cover.Protects(threat)) TryTakeCover(type, TakeCoverWithin, threat, anyRange: false);
        if (_cover.Exists())
        {
            // Comrades may stand in the way for good: then here is as good as there.
            if (Clock.Time < _coverBy) Go(_cover.Transform.Position, run: false);
            else Halt();
            return;
        }

        if (HasJustFound) Halt();
        else Strafe(type, distance);
    }

    /// <summary>Whoever loses sight of the enemy on the way to cover goes on to it; else he would turn back at every corner.</summary>
    private bool RunsToCover()
    {
        if (_hasLos || !_cover.Exists() || Clock.Time >= _coverBy || Vector3.DistanceSquared(_cover.Transform.Position, Transform.Position) < 0.5f) return false;
        Go(_cover.Transform.Position, run: true);
        return true;
    }

    /// <summary>There, or as near as the way leads.</summary>
    private bool ApproachReached(Vector3 point) => Vector3.DistanceSquared(point, Transform.Position) < ApproachDone * ApproachDone
        || (OnMesh && !_agent!.PathPending && (_agent.Destination - point).Flat().LengthSquared() <= WayEndsNear * WayEndsNear && (!_agent.HasPath || _agent.RemainingDistance <= 1f));

    private void Strafe(EnemyArchetype type, float distance)
    {
        _strafeTimer -= ThinkInterval;
        var position = Transform.Position;
        if (distance < type.preferredRangeMin)
        {
            StepTo(position + (position - _target!.Transform.Position).Direction() * 4f + Side() * 2f);
        }
        else if (_strafeTimer <= 0f)
        {
            _strafeTimer = type.strafeInterval * Dice.Rules.Range(0.7f, 1.3f);
            StepTo(position + Side() * Dice.Rules.Range(-3.5f, 3.5f));
        }
        else if (OnMesh && _agent!.RemainingDistance < 0.3f)
        {
            Halt();
        }
    }

    /// <summary>As far as the ground goes, and only to where the enemy stays in sight; else two people lose and find one another at a corner for ever.</summary>
    private void StepTo(Vector3 point)
    {
        var from = Transform.Position;
        if (Navigation.Ray(from, point, out var edge)) point = edge.Position;
        if (Vector3.DistanceSquared(from, point) > 1f && ShowsTarget(point)) Go(point, run: false);
        else Halt();
    }

    /// <summary>Comes running, on a line that weaves until it is close, and stops where a blow reaches.</summary>
    private void ThinkRusher(float distance)
    {
        _state = State.Charge;
        ReleaseCover();
        if (!_hasLos)
        {
            Pursue(distance, mayRun: true);
            return;
        }

        var at = _target!.Transform.Position;
        var way = (at - Transform.Position).Direction();
        var weave = distance <= 8f ? 0f : Math.Min(0.25f * distance, 4f) * MathF.Sin(2.3f * Clock.Time + ObjectId);
        Go(at - way * ArmsLength + Vector3.Cross(Vector3.UnitY, way) * weave, run: true);
    }

    private void ThinkFlanker(EnemyArchetype type, float distance)
    {
        if (_approachPoint is { } point && distance >= FlankerTurnsWithin && !ApproachReached(point))
        {
            _state = State.Flank;
            ReleaseCover();
            Go(point, run: true);
            return;
        }

        _approachPoint = null;
        ThinkStandard(type, distance);
    }

    /// <summary>Looks for a far place with a clear line, and shoots from there.</summary>
    [Pending("Overwatch snipers")]
    private void ThinkMarksman(EnemyArchetype type, float distance)
    {
        // Whoever lies and sees the enemy lies well.
        if (_proneOn && _hasLos) _state = State.Engage;
        else ThinkStandard(type, distance);
    }

    private void ThinkHeavy(float distance)
    {
        _state = State.Advance;
        if (_hasLos && distance <= HeavyPlantsWithin) Halt();
        else Pursue(distance, mayRun: false);
    }
}
