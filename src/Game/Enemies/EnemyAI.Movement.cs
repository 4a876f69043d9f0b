namespace Quellor;

// Going somewhere, after somebody, or behind something.
public sealed partial class EnemyAI
{
    private const float LastKnownReach = 2.5f;
    private const float LastKnownLifetime = 25f;

    /// <summary>Seconds after which whoever is still on his way hears where the enemy has gone meanwhile.</summary>
    private const float HearsAgainAfter = 12f;

    private const float SeekCoverWithin = 14f;
    private const float FallsBackAtMost = 2f;

    /// <summary>Times as far from the enemy as he would fight without it, when he takes it and when he leaves it.</summary>
    private const float CoverFarther = 1.2f, CoverTooFar = 1.35f;

    /// <summary>Metres by which the next one is nearer to the enemy, for somebody who comes under fire again on his way.</summary>
    private const float NextCoverNearer = 1f;

    /// <summary>Metres from which he runs then, and seconds between two looks for a way.</summary>
    private const float HuntsFrom = 8f, LooksAgain = 1f;

    /// <summary>Metres of a way out of sight on which he runs, however near the enemy is through the wall.</summary>
    private const float RunsRoundCorners = 16f;

    private const float SearchFrom = 3f, SearchTo = 7f;

    /// <summary>Hints that lead below somebody high up before he looks for another place to see him from.</summary>
    private const int LooksBelowFor = 2;

    private CoverPoint? _cover;

    /// <summary>The enemy was out of sight there, so it isn't taken again next.</summary>
    private CoverPoint? _blindCover;

    private float _coverBy;

    /// <summary>Where he runs from fire, and what he has come out of since, to go on.</summary>
    private CoverPoint? _ducksBehind, _cameFrom;

    /// <summary>The cover that it holds, or is on its way to.</summary>
    public CoverPoint? Cover => _cover;

    /// <summary>
    /// On his way out of the fire, to a cover that still helps. He goes on until he is there, also when nobody shoots any more; from far away every other
    /// shot would else turn him round. The last of a wave don't: nobody waits for them.
    /// </summary>
    private bool RunsFromFire => _ducksBehind.Exists() && _ducksBehind == _cover && !StallHunting && Clock.Time < _coverBy
        && Vector3.DistanceSquared(_cover.Transform.Position, Transform.Position) > 0.5f && _cover.Protects(ThreatPos());

    /// <summary>The target stands high up, where no way leads. Whoever has gone up somewhere else to see it is no nearer to it.</summary>
    internal bool IsOutOfReach => (_showsFrom is not null || _target!.Transform.Position.Y - Transform.Position.Y > MeleeHeight) && !Navigation.Joins(Transform.Position, _target!.Transform.Position);

    /// <summary>Host: puts it down somewhere else; false when it can't stand there.</summary>
    internal bool ServerPutAt(Vector3 point)
    {
        if (!Walk.PutAt(point)) return false;
        Interrupt(Interruption.Moved);
        return true;
    }

    /// <summary>After the target: to where it is, was, or may be.</summary>
    /// <param name="distance">To the target, in metres.</param>
    public void Pursue(float distance, bool mayRun)
    {
        var run = mayRun && (distance > RunDistance || (!SeesTarget && Walk.IsFar(RunsRoundCorners)));
        if (SeesTarget)
        {
            // Right below him one would only lose sight of him. Whoever doesn't shoot has to find another way, and whoever won't fight from here yet goes on.
            if (FiresInVain) PressOn(run);
            else if (Shoots && distance <= (_showsFrom is null ? Archetype!.preferredRangeMax : Archetype!.engageRange) && IsOutOfReach && distance <= HoldsWithin(Archetype)) Walk.Halt();
            else Walk.Go(_target!.Transform.Position, run);
            return;
        }

        // Whoever is sent after somebody knows where he hides, and goes on to where he sees him although others show up meanwhile.
        // Nobody looks for long below a roof to which no way leads.
        if (StallHunting || IsSought(_target!) || _showsFrom is not null || (_hints > LooksBelowFor && IsOutOfReach))
        {
            // From far away only the first part of a long way may have been found.
            if (Walk.FindsOnlyPart && Walk.IsNear(1.5f) && Clock.Time >= _nextHintTime)
            {
                _nextHintTime = Clock.Time + LooksAgain;
                Walk.Replan();
            }

            Walk.Go(PlaceInSight() ?? _target!.Transform.Position, distance > HuntsFrom || Walk.IsFar(HuntsFrom));
            return;
        }

        if (_hasLastKnown && !_lastKnownReached)
        {
            _lastKnownReached = (_lastKnownPos - Transform.Position).Flat().LengthSquared() < LastKnownReach * LastKnownReach
                || (Walk.FindsOnlyPart && Walk.IsNear(1.5f))
                || Clock.Time - _lastKnownTime > HearsAgainAfter;
        }

        if (!_hasLastKnown || _lastKnownReached)
        {
            if (Clock.Time < _nextHintTime)
            {
                Search();
                return;
            }

            CoarseHint();
        }

        Walk.Go(_lastKnownPos, run);
    }

    /// <summary>On towards a target that no shot from here reaches. Once it is out of sight, he would else come back for the view.</summary>
    internal void PressOn(bool run)
    {
        _showsFrom = null;
        Walk.Go(_target!.Transform.Position, run);
    }

    /// <summary>He must be near. Look behind the next corners.</summary>
    private void Search()
    {
        if (!_hasLastKnown || !Walk.HasArrived) return;
        var guess = Around(_lastKnownPos, Dice.Rules.Range(SearchFrom, SearchTo));
        if (Navigation.Sample(guess, 1f, out var onGround)) Walk.Go(onGround, run: false);
    }

    /// <summary>Behind anything that protects from the danger, whether one can fight from there or not. False when there is nothing.</summary>
    public bool SeekCover()
    {
        var type = Archetype!;
        if (type.tactics is EnemyTactics.Storms or EnemyTactics.Advances) return false;
        var threat = ThreatPos();
        if (!_cover.Exists() || !_cover.Protects(threat)) TryTakeCover(type, SeekCoverWithin, threat, anyRange: true);
        if (!_cover.Exists()) return false;
        var at = _cover.Transform.Position;
        Walk.Go(at, Vector3.DistanceSquared(at, Transform.Position) > 9f);
        return true;
    }

    private void TryTakeCover(EnemyArchetype type, float radius, Vector3 threat, bool anyRange)
    {
        ReleaseCover();
        var nearest = radius * radius;
        foreach (var point in CoverPoint.All)
        {
            var at = point.Transform.Position;
            var distance = Vector3.DistanceSquared(at, Transform.Position);
            if (distance >= nearest || !point.IsFree || !point.Protects(threat)) continue;
            if (anyRange ? LeadsBack(at, threat) : point == _blindCover || !FightsFrom(type, point, threat)) continue;
            nearest = distance;
            _cover = point;
        }

        if (!_cover.Exists()) return;
        _cover.occupant = this;
        _coverBy = Clock.Time + CoverGrace + 2f * MathF.Sqrt(nearest) / type.walkSpeed;
    }

    /// <summary>Whoever isn't pinned down wants to see the enemy from his cover and to reach him, or he would leave it at once. He doesn't run back for it.</summary>
    private bool FightsFrom(EnemyArchetype type, CoverPoint point, Vector3 threat)
    {
        var place = point.Transform.Position;
        var range = Vector3.Distance(place, threat);
        return range >= 0.7f * type.preferredRangeMin && range <= Math.Min(CoverFarther * FightsWithin(type), type.engageRange - 1f) && range <= Vector3.Distance(Transform.Position, threat) + FallsBackAtMost
            && ShowsTarget(place, point.IsForCrouching ? CrouchedEye : StandingEye) && (!HasJustFound || ShowsTarget((place + Transform.Position) / 2f));
    }

    /// <summary>Somebody who runs back whenever a shot passes never arrives: he goes from cover to cover.</summary>
    private bool LeadsBack(Vector3 place, Vector3 threat) =>
        _cameFrom.Exists() && Vector3.Distance(place, threat) > Vector3.Distance(_cameFrom.Transform.Position, threat) - NextCoverNearer;

    internal bool ShowsTarget(Vector3 feet, float eye = StandingEye) =>
        Combatant.CanSee(feet + Vector3.UnitY * eye, _target!.ChestPoint) && !StopsShots(feet + Vector3.UnitY * eye, _target.ChestPoint);

    /// <summary>To go nearer.</summary>
    private void ComeOutOfCover()
    {
        if (!_cover.Exists()) return;
        _cameFrom = _cover;
        ReleaseCover();
    }

    public void ReleaseCover()
    {
        if (_cover.Exists() && _cover.occupant == this) _cover.occupant = null;
        _cover = null;
    }

    /// <summary>To the right, as seen facing the target.</summary>
    public Vector3 Side() => _target.Exists()
        ? Vector3.Cross(Vector3.UnitY, (_target.Transform.Position - Transform.Position).Flat().Direction())
        : Transform.Right;
}
