namespace Quellor;

// Going somewhere, after somebody, or behind something.
public sealed partial class EnemyAI
{
    private const float LastKnownReach = 2.5f;
    private const float LastKnownLifetime = 25f;
    private const float SeekCoverWithin = 14f;
    private const float FallsBackAtMost = 2f;
    private const float SearchFrom = 3f, SearchTo = 7f;

    private CoverPoint? _cover;

    /// <summary>The enemy was out of sight there, so it isn't taken again next.</summary>
    private CoverPoint? _blindCover;

    private float _coverBy;

    private bool OnMesh => _agent.Live() is { IsOnMesh: true };

    /// <summary>Host: puts it down somewhere else; false when it can't stand there.</summary>
    internal bool ServerPutAt(Vector3 point) => _agent.Live()?.Warp(point) == true;

    internal void Halt()
    {
        if (OnMesh) _agent!.Stopped = true;
    }

    private void Go(Vector3 point, bool run)
    {
        (_wantRun, _moveRequested) = (run, true);
        if (!OnMesh) return;
        // A goal that creeps along doesn't start the search anew each time.
        if (!_agent!.HasPath && !_agent.PathPending || Vector3.DistanceSquared(_agent.Destination, point) > 1f) _agent.SetDestination(point);
        _agent.Stopped = false;
    }

    private void Pursue(float distance, bool mayRun)
    {
        var run = mayRun && distance > RunDistance;
        if (_hasLos)
        {
            Go(_target!.Transform.Position, run);
            return;
        }

        if (_hasLastKnown && !_lastKnownReached)
        {
            _lastKnownReached = (_lastKnownPos - Transform.Position).Flat().LengthSquared() < LastKnownReach * LastKnownReach
                || (OnMesh && _agent!.PathStatus == PathStatus.Partial && _agent.RemainingDistance < 1.5f)
                || Clock.Time - _lastKnownTime > LastKnownLifetime;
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

        Go(_lastKnownPos, run);
    }

    /// <summary>He must be near. Look behind the next corners.</summary>
    private void Search()
    {
        if (!_hasLastKnown || !GoneAsNearAsPossible) return;
        var guess = Around(_lastKnownPos, Dice.Rules.Range(SearchFrom, SearchTo));
        if (Navigation.Sample(guess, 1f, out var onGround)) Go(onGround, run: false);
    }

    private bool SeekCover(EnemyArchetype type)
    {
        if (type.tactics is EnemyTactics.Storms or EnemyTactics.Advances) return false;
        var threat = ThreatPos();
        if (!_cover.Exists() || !_cover.Protects(threat)) TryTakeCover(type, SeekCoverWithin, threat, anyRange: true);
        if (!_cover.Exists()) return false;
        var at = _cover.Transform.Position;
        Go(at, Vector3.DistanceSquared(at, Transform.Position) > 9f);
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
            if (distance >= nearest || !point.IsFree || !point.Protects(threat) || (!anyRange && (point == _blindCover || !FightsFrom(type, at, threat)))) continue;
            nearest = distance;
            _cover = point;
        }

        if (!_cover.Exists()) return;
        _cover.occupant = this;
        _coverBy = Clock.Time + CoverGrace + 2f * MathF.Sqrt(nearest) / type.walkSpeed;
    }

    /// <summary>Whoever isn't pinned down wants to see the enemy from his cover, and doesn't run back for it.</summary>
    private bool FightsFrom(EnemyArchetype type, Vector3 place, Vector3 threat)
    {
        var range = Vector3.Distance(place, threat);
        return range >= 0.7f * type.preferredRangeMin && range <= 1.2f * type.preferredRangeMax && range <= Vector3.Distance(Transform.Position, threat) + FallsBackAtMost
            && ShowsTarget(place) && (!HasJustFound || ShowsTarget((place + Transform.Position) / 2f));
    }

    private bool ShowsTarget(Vector3 feet) => Combatant.CanSee(feet + Vector3.UnitY * StandingEye, _target!.ChestPoint);

    private void ReleaseCover()
    {
        if (_cover.Exists() && _cover.occupant == this) _cover.occupant = null;
        _cover = null;
    }

    /// <summary>To the right, as seen facing the target.</summary>
    private Vector3 Side() => _target.Exists()
        ? Vector3.Cross(Vector3.UnitY, (_target.Transform.Position - Transform.Position).Flat().Direction())
        : Transform.Right;
}
