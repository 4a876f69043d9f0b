namespace Quellor;

// Five times a second: whom to fight, whether he is in sight, where to go. Each role has its own answer to the last.
public sealed partial class EnemyAI
{
    /// <summary>Metres between somebody who strikes and somebody who is struck.</summary>
    internal const float ArmsLength = 1.2f;

    internal const float ThinkInterval = 0.2f;
    private const float TakeCoverWithin = 10f;
    private const float ApproachDone = 3f, WayEndsNear = 4f;
    private const float FirstShots = 1.2f, FirstShotsAtMost = 3f;
    private const float CoverGrace = 1f;
    private const float RunDistance = 25f;
    private const float HeavyPlantsWithin = 14f;
    private const float FlankerTurnsWithin = 9f;
    private const float StepAtMost = 4f, SidesOnlyFor = 1f;

    /// <summary>Metres from a place beside somebody to the ground.</summary>
    private const float PlaceNear = 1.2f;

    private Vector3? _approachPoint;
    private float _strafeTimer;
    private Vector3? _stepsTo;
    private float _stepBy;
    private float _foundAt;

    /// <summary>
    /// Whoever has just found the enemy fires first, and goes only where he keeps him in sight. Two people at a corner would else lose and find one another for ever.
    /// </summary>
    private bool HasJustFound => (_reactionLeft > 0f || _losTime < FirstShots) && Clock.Time - _foundAt < FirstShotsAtMost;

    internal bool HasApproachPoint => _approachPoint is not null;

    /// <summary>A point to walk to first.</summary>
    public void SetApproachPoint(Vector3? point) => _approachPoint = point;

    private void Think(EnemyArchetype type)
    {
        var before = _target;
        _target = PickTarget(type);
        if (_target != before) OnTargetChanged(type);
        if (!_target.Exists()) SeesTarget = false;
        TearDown();
        foreach (var act in _acts)
            if (act.ThinkAlone()) return;
        if (!_target.Exists())
        {
            Walk.Halt();
            return;
        }

        var seenBefore = LastSeenTime;
        LookForTarget();
        Walk.Await();
        foreach (var act in _acts)
            if (act.ThinkFirst()) return;
        var distance = Vector3.Distance(Transform.Position, _target.Transform.Position);
        if (!IsSteered(distance)) ThinkAsSoldier(distance);
        foreach (var act in _acts) act.Think(distance);
        TellThoughts(type, seenBefore);
        if (_meleeWindupLeft > 0f && type.meleeAoeRadius > 0f) Walk.Halt();
    }

    private bool IsSteered(float distance)
    {
        foreach (var act in _acts)
            if (act.Steer(distance)) return true;
        return false;
    }

    /// <summary>Goes where its trade leads it. An act that steers may fall back on this.</summary>
    /// <param name="distance">To the target, in metres.</param>
    public void ThinkAsSoldier(float distance) => ThinkAsSoldier(Archetype!.tactics, distance);

    /// <summary>The same, in the way of another trade.</summary>
    public void ThinkAsSoldier(EnemyTactics tactics, float distance)
    {
        var type = Archetype!;
        if ((_storms || (_inTheWay.Exists() && _target == _inTheWay)) && tactics != EnemyTactics.Advances) tactics = EnemyTactics.Storms;
        switch (tactics)
        {
            case EnemyTactics.Storms when !IsOutOfReach: ThinkRusher(distance); break;
            case EnemyTactics.Flanks: ThinkFlanker(type, distance); break;
            case EnemyTactics.Snipes: ThinkMarksman(type, distance); break;
            case EnemyTactics.Advances: ThinkHeavy(distance); break;
            default: ThinkStandard(type, distance); break;
        }
    }

    /// <summary>Whom it would fight, and whether it sees him.</summary>
    internal void LookAround()
    {
        _target = PickTarget(Archetype!);
        if (_target.Exists()) LookForTarget();
        else SeesTarget = false;
    }

    private void OnTargetChanged(EnemyArchetype type)
    {
        _telegraphTimer = 0f;
        _losTime = 0f;
        _shotsInBurst = 0;
        _showsFrom = null;
        if (type.fire == EnemyFire.Rotary) _heavyCycle = -HeavySpin;
        _reactionLeft = ReactionDelay();
    }

    private void LookForTarget()
    {
        if (!SeesTarget) _foundAt = Clock.Time;
        // Whose crown alone shows above a wall isn't in sight: he would fire at the wall for ever instead of going around it.
        SeesTarget = ShownPoint() is not null;
        if (SeesTarget)
        {
            SetLastKnown(_target!.Transform.Position);
            (LastSeenTime, LastSeenPlace, _hints) = (Clock.Time, _lastKnownPos, 0);
            // When he has come down, a way leads to him again, or a blow may reach him. From each corner of that way one would else come back here.
            if (_showsFrom is not null && (_soughtAt - _target.Transform.Position.Y > ComesDownBy || Navigation.Joins(Transform.Position, _target.Transform.Position))) _showsFrom = null;
            return;
        }

        _losTime = 0f;
        _reactionLeft = ReactionDelay();
    }

    private bool Sees(Vector3 eye, Vector3 point) => Combatant.CanSee(eye, point, OwnSmoke) && !StopsShots(eye, point);

    /// <summary>What stands out before a wall, such as rock or a pilaster: he would fire at it for ever.</summary>
    private static bool StopsShots(Vector3 eye, Vector3 point) => Physics.Line(eye, point, 1 << GameLayers.Planted);

    private void ThinkStandard(EnemyArchetype type, float distance)
    {
        // Fire from the squad of whom he seeks doesn't hold him up.
        if ((Suppression > 0.5f || RunsFromFire) && !IsSought(_target!) && SeekCover())
        {
            _ducksBehind = _cover;
            Doing = State.Engage;
            return;
        }

        _ducksBehind = null;

        if (_approachPoint is { } point)
        {
            if (!ApproachReached(point) && !IsSought(_target!))
            {
                ComeOutOfCover();
                Walk.Go(point, distance > RunDistance || !SeesTarget);
                Doing = State.Advance;
                return;
            }

            _approachPoint = null;
        }

        // A cover may lie a little farther away, and he stays there: else he would leave it, come nearer, and run back to it for ever.
        // And from below somebody is often seen only from afar.
        var isHidden = !SeesTarget || FiresUnseen;
        if (isHidden || distance > HoldsWithin(type))
        {
            Doing = State.Advance;
            if (RunsToCover() || StepsOn()) return;
            if (isHidden && _cover.Exists()) _blindCover = _cover;
            ComeOutOfCover();
            Pursue(distance, mayRun: true);
            return;
        }

        Doing = State.Engage;
        var threat = _target!.Transform.Position;
        if (!_cover.Exists() || !_cover.Protects(threat)) TryTakeCover(type, TakeCoverWithin, threat, anyRange: false);
        if (_cover.Exists())
        {
            // Comrades may stand in the way for good: then here is as good as there.
            if (Clock.Time < _coverBy) Walk.Go(_cover.Transform.Position, run: false);
            else Walk.Halt();
            return;
        }

        if (HasJustFound) Walk.Halt();
        else Strafe(type, distance);
    }

    /// <summary>Metres from which he comes no nearer. Whoever would storm, and can't get to the enemy, keeps as far away as his gun carries, also from the farthest cover.</summary>
    private float FightsWithin(EnemyArchetype type) =>
        type.tactics == EnemyTactics.Storms ? type.engageRange / CoverTooFar : Math.Min(type.preferredRangeMax * (1f - 0.3f * Math.Clamp(Scaling.aggression - 1f, 0f, 1f)), type.engageRange);

    /// <summary>Metres from which he goes nearer again: at the latest where his shots no longer reach. Eyes may be farther apart than feet.</summary>
    private float HoldsWithin(EnemyArchetype type) =>
        Math.Min(type.engageRange - 0.5f, _showsFrom is not null && IsOutOfReach ? type.engageRange : FightsWithin(type) * (_cover.Exists() || IsOutOfReach ? CoverTooFar : 1f));

    /// <summary>Walks on to the point that it was told to go to first. It forgets that once it sees the target this near.</summary>
    internal bool GoesAround(float distance, float forgetsWithin)
    {
        if (_approachPoint is not { } point) return false;
        if (!ApproachReached(point) && !(SeesTarget && distance < forgetsWithin))
        {
            Walk.Go(point, run: false);
            return true;
        }

        _approachPoint = null;
        return false;
    }

    /// <summary>Whoever loses sight of the enemy on the way to cover goes on to it; else he would turn back at every corner. The last of a wave don't: nobody waits for them.</summary>
    private bool RunsToCover()
    {
        if (SeesTarget || StallHunting || IsSought(_target!) || !_cover.Exists() || Clock.Time >= _coverBy || Vector3.DistanceSquared(_cover.Transform.Position, Transform.Position) < 0.5f) return false;
        Walk.Go(_cover.Transform.Position, run: true);
        return true;
    }

    /// <summary>There, or as near as the way leads.</summary>
    private bool ApproachReached(Vector3 point) => Vector3.DistanceSquared(point, Transform.Position) < ApproachDone * ApproachDone
        || (Walk.IsNear(1f) && (Walk.Destination - point).Flat().LengthSquared() <= WayEndsNear * WayEndsNear);

    /// <summary>Whoever fights without cover doesn't stand for long: he falls back before somebody who is too near, else he steps aside.</summary>
    private void Strafe(EnemyArchetype type, float distance)
    {
        _strafeTimer -= ThinkInterval;
        if (StepsOn()) return;
        var (position, side) = (Transform.Position, Side());
        var back = (position - _target!.Transform.Position).Flat().Direction();
        if (distance < type.preferredRangeMin && StepTo(AsFarAsGroundGoes(position, back * 4f + side * Dice.Rules.Range(-2f, 2f)))) return;
        if (_strafeTimer <= 0f)
        {
            // Where both sides lead out of sight, any other place nearby will do.
            var hasRoom = _strafeTimer > -SidesOnlyFor;
            var aside = Dice.Rules.Range(1.2f, 3.5f) * (Dice.Rules.Chance(0.5f) ? 1f : -1f);
            if (StepTo(hasRoom ? AsFarAsGroundGoes(position, side * aside) : Around(position, Dice.Rules.Range(2f, 7f))))
            {
                _strafeTimer = type.strafeInterval * Dice.Rules.Range(0.7f, 1.3f);
                return;
            }
        }

        Walk.Halt();
    }

    /// <summary>The first of these ways from somebody that ends on his side of every wall: who helps him would else kneel on the other.</summary>
    internal static Vector3 PlaceBeside(Vector3 at, ReadOnlySpan<Vector3> ways)
    {
        foreach (var way in ways)
            if (Navigation.Sample(at + way, PlaceNear, out var free) && !Physics.Line(free + Vector3.UnitY, at + Vector3.UnitY, Combatant.EnvMask)) return free;
        return Navigation.Sample(at, PlaceNear, out var ground) ? ground : at;
    }

    internal static Vector3 AsFarAsGroundGoes(Vector3 from, Vector3 way) => Navigation.Ray(from, from + way, out var edge) ? edge.Position : from + way;

    /// <summary>Only to where the enemy is in sight, and not so far away that he would have to come back.</summary>
    private bool StepTo(Vector3 point)
    {
        if (!Navigation.Sample(point, 1f, out point) || Vector3.DistanceSquared(Transform.Position, point) <= 1f) return false;
        if (Vector3.Distance(point, _target!.Transform.Position) > HoldsWithin(Archetype!) || !ShowsTarget(point)) return false;
        (_stepsTo, _stepBy) = (point, Clock.Time + StepAtMost);
        Walk.Go(point, run: false);
        return true;
    }

    /// <summary>A step is finished, also where it leads past something that hides the enemy: two people would else lose and find one another at a corner for ever.</summary>
    private bool StepsOn()
    {
        if (_stepsTo is not { } goal) return false;
        if (Clock.Time < _stepBy && !Walk.IsNear(0.3f))
        {
            Walk.Go(goal, run: false);
            return true;
        }

        _stepsTo = null;
        return false;
    }

    /// <summary>Comes running, on a line that weaves until it is close, and stops where a blow reaches.</summary>
    private void ThinkRusher(float distance)
    {
        Doing = State.Charge;
        ReleaseCover();
        if (!SeesTarget)
        {
            Pursue(distance, mayRun: true);
            return;
        }

        var at = _target!.Transform.Position;
        var way = (at - Transform.Position).Direction();
        var weave = distance <= 8f ? 0f : Math.Min(0.25f * distance, 4f) * MathF.Sin(2.3f * Clock.Time + ObjectId);
        Walk.Go(AsFarAsGroundGoes(at, Vector3.Cross(Vector3.UnitY, way) * weave - way * ArmsLength), run: true);
    }

    private void ThinkFlanker(EnemyArchetype type, float distance)
    {
        if (_approachPoint is { } point && distance >= FlankerTurnsWithin && !ApproachReached(point) && !IsSought(_target!))
        {
            TellFlank(point);
            Doing = State.Flank;
            ReleaseCover();
            Walk.Go(point, run: true);
            return;
        }

        _approachPoint = null;
        ThinkStandard(type, distance);
    }

    /// <summary>When he has left his <see cref="Sniping"/>.</summary>
    private void ThinkMarksman(EnemyArchetype type, float distance)
    {
        // Whoever lies and sees the enemy lies well.
        if (IsProne && SeesTarget) Doing = State.Engage;
        else ThinkStandard(type, distance);
    }

    private void ThinkHeavy(float distance)
    {
        Doing = State.Advance;
        if (SeesTarget && distance <= HeavyPlantsWithin && !FiresInVain && !FiresUnseen) Walk.Halt();
        else Pursue(distance, mayRun: false);
    }

    /// <summary>He is to make an end of it, and whom he has had in sight for long stands behind something that stops his shots.</summary>
    private bool FiresInVain => _storms && Clock.Time - Math.Max(_foundAt, _target!.health.Live()?.LastDamageTime ?? Clock.Time) > WaveStallRules.HuntAfter;
}
