namespace Quellor;

/// <summary>
/// A marksman watches from afar: he takes a place from which he sees his target, or the door through which he must come, moves on after four
/// shots, and backs off from whoever comes close. The last of a wave leave their places and come.
/// </summary>
public sealed class Sniping : EnemyAct
{
    private const float EvalMin = 3f, EvalMax = 5f, HoldMin = 25f, HoldMax = 40f, HoldsAnywhere = 5f, BackOffEvery = 1f;

    /// <summary>Metres: of the way that may be left, between two places of the target that count as one, and from which he runs.</summary>
    private const float Arrives = 1.2f, SameWatch = 8f, RunsFrom = 25f;

    /// <summary>Metres from his place at which somebody who stands there may keep him.</summary>
    private const float StopsWithin = 2f;

    /// <summary>Without a good place: metres by which another range must be better, and from the target at least.</summary>
    private const float WorthMoving = 6f, FallbackFrom = 20f;

    private static readonly SniperBand Band = SniperRules.Spotter;
    private static readonly List<Vector3> Threats = new(8), Snipers = new(8);

    private bool _hasSpot, _travels, _watches;
    private Vector3 _spot, _look, _watched;
    private float _arrivedAt, _arriveBy, _holdLimit, _nextEval, _nextBackOff;
    private float _seeksUntil;
    private int _shots;
    private float _lastShot;

    /// <summary>The place that he holds or is on his way to.</summary>
    public Vector3? Spot => _hasSpot ? _spot : null;

    /// <summary>What he makes of his place, for whoever asks why a wave doesn't end.</summary>
    internal string Overwatch => !_hasSpot ? "none" : _travels ? "travel" : "hold";

    /// <summary>He waits for somebody to come out where he saw him last, or to stay in sight for long enough.</summary>
    public bool Waits => _hasSpot && !_travels && Clock.Time - Enemy.LastSeenTime < SniperRules.LostSightLimit + EvalMax;

    private float RunSpeed => Math.Max(1f, Enemy.Archetype!.runSpeed);

    /// <summary>There, and not only where he has run from a grenade.</summary>
    private bool HasArrived => Enemy.Walk.IsNear(Arrives) && Vector3.Distance(Enemy.Walk.Destination, _spot) <= StopsWithin;

    public override void Begin(EnemyArchetype type) => _nextEval = Clock.Time + Dice.Rules.Range(0f, 1f);

    public override bool Steer(float distance)
    {
        if (Enemy.StallHunting || Enemy.Target.Live() is not { } target || (Clock.Time < _seeksUntil && !Enemy.SeesTarget)) return false;
        Look();
        Enemy.KeepTrack();
        var known = Enemy.SeesTarget ? target.Transform.Position : Enemy.ThreatPos();
        var range = Maths.FlatDistance(Transform.Position, known);
        if (_travels && (HasArrived || Clock.Time > _arriveBy)) (_travels, _arrivedAt) = (false, Clock.Time);
        switch (SniperRules.Decide(Situation(known, range), Band))
        {
            case SniperMove.BackOff:
                if (Clock.Time >= _nextBackOff)
                {
                    _nextBackOff = Clock.Time + BackOffEvery;
                    if (Search(known, backOff: true)) Enemy.ReleaseCover();
                }

                // With nowhere to go he fights like anybody else.
                if (!_travels) return false;
                Go(known, run: true);
                return true;
            case SniperMove.Relocate when Clock.Time >= _nextEval:
                _nextEval = Clock.Time + Dice.Rules.Range(EvalMin, EvalMax);
                if (!StillServes(known, range) && !Search(known, backOff: false) && !NearestPerch(known) && !FallBack(known, range))
                {
                    StayHere(known);
                    if (!_hasSpot) return false;
                }

                break;
        }

        Go(known, run: range > RunsFrom || !Enemy.SeesTarget);
        return true;
    }

    public override bool Act(float delta)
    {
        if (Enemy.LastShotTime > _lastShot) (_lastShot, _shots) = (Enemy.LastShotTime, _shots + 1);
        return false;
    }

    private void Look()
    {
        Threats.Clear();
        Snipers.Clear();
        foreach (var body in Combatant.PlayerSide)
            if (body.IsActive) Threats.Add(body.Transform.Position);
        foreach (var enemy in EnemyAI.Alive)
            if (enemy != Enemy && enemy.Object.Get<Sniping>()?.Spot is { } held) Snipers.Add(held);
    }

    private SniperSituation Situation(Vector3 known, float range) => new()
    {
        hasSpot = _hasSpot, travelling = _travels, aiming = Enemy.LaserOn, hasSight = Enemy.SeesTarget, spotWatchesHim = Watches(known),
        sinceSeen = Clock.Time - Enemy.LastSeenTime, onSpot = _travels ? 0f : Clock.Time - _arrivedAt, holdLimit = _holdLimit,
        shotsHere = _shots, nearestThreat = SniperOverwatch.Nearest(Transform.Position, Threats), targetDist = range,
    };

    private bool Watches(Vector3 known) => _hasSpot && _watches && Maths.FlatDistance(_watched, known) < SameWatch;

    private void Go(Vector3 known, bool run)
    {
        if (_travels)
        {
            Enemy.ReleaseCover();
            Enemy.Walk.Go(_spot, run);
            Enemy.Doing = EnemyAI.State.Vantage;
            return;
        }

        Enemy.Walk.Halt();
        Enemy.Doing = Enemy.SeesTarget ? EnemyAI.State.Engage : EnemyAI.State.Vantage;
        if (!Enemy.SeesTarget) Enemy.Glance(Watches(known) ? _look : known + Vector3.UnitY * SniperOverwatch.ChestUp);
    }

    /// <summary>From here one still sees him, or his door.</summary>
    private bool StillServes(Vector3 known, float range)
    {
        if (!_hasSpot || _shots >= SniperRules.ShotsPerSpot || Clock.Time - _arrivedAt >= _holdLimit || Clock.Time - Enemy.LastSeenTime >= SniperRules.LostSightLimit) return false;
        if (range < Math.Max(Band.HardMin, SniperRules.NoBreach) || range > Band.HardMax) return false;
        var eye = Transform.Position + Vector3.UnitY * SniperOverwatch.EyeUp;
        var look = known + Vector3.UnitY * SniperOverwatch.ChestUp;
        if (!Combatant.CanSee(eye, look))
        {
            var house = SniperOverwatch.HouseAt(known);
            var exit = 0;
            while (exit < Math.Min(2, house.ExitCount) && !Combatant.CanSee(eye, house.Exits[exit])) exit++;
            if (exit >= Math.Min(2, house.ExitCount)) return false;
            look = house.Exits[exit];
        }

        (_look, _watched, _watches) = (look, known, true);
        return true;
    }

    private SniperOverwatch.Query Ask(Vector3 known, bool backOff)
    {
        Vector3? second = null;
        foreach (var body in Combatant.PlayerSide)
            if (second is null && body is { isHuman: true, IsTargetable: true } && body != Enemy.Target && Combatant.CanSee(Enemy.EyePoint, body.ChestPoint)) second = body.Transform.Position;
        return new SniperOverwatch.Query(Transform.Position, RunSpeed, Band, known, second, SniperRules.MinMove, backOff, Threats, Snipers);
    }

    private bool Search(Vector3 known, bool backOff) => SniperOverwatch.Search(Ask(known, backOff)) is { } found && (!_hasSpot || found.At != _spot) && Take(found, known);

    private bool NearestPerch(Vector3 known) => SniperOverwatch.NearestPerch(Ask(known, backOff: false)) is { } found && (!_hasSpot || found.At != _spot) && Take(found, known);

    /// <summary>Just a good distance, away from everybody.</summary>
    private bool FallBack(Vector3 known, float range)
    {
        var wanted = SniperRules.FallbackRange(range, Band);
        var away = (Transform.Position - known).Flat();
        if (Math.Abs(wanted - range) < WorthMoving || away.LengthSquared() < 0.01f || !Navigation.Sample(known + away.Direction() * wanted, 6f, out var at)) return false;
        if (Maths.FlatDistance(at, known) < FallbackFrom || MineSpots.SpawnSide(at) || SniperOverwatch.Nearest(at, Threats) < SniperRules.NoBreach) return false;
        var (length, closest) = SniperOverwatch.WayTo(Transform.Position, at, Threats);
        if (length < 0f || !SniperRules.KeepsClear(closest, SniperOverwatch.Nearest(Transform.Position, Threats))) return false;
        Take(new SniperOverwatch.Found(at, known + Vector3.UnitY * SniperOverwatch.ChestUp, length, Watches: false), known);
        _holdLimit = HoldsAnywhere;
        return true;
    }

    private bool Take(in SniperOverwatch.Found found, Vector3 known)
    {
        (_hasSpot, _travels, _watches, _spot, _look, _watched) = (true, true, found.Watches, found.At, found.Look, known);
        (_shots, _arrivedAt, _holdLimit) = (0, Clock.Time, Dice.Rules.Range(HoldMin, HoldMax));
        _arriveBy = Clock.Time + Math.Max(4f, found.PathLength / RunSpeed * 1.5f + 2f);
        return true;
    }

    /// <summary>There is no better place. Whoever sees nobody from here goes looking for him as others do.</summary>
    private void StayHere(Vector3 known)
    {
        if (!Enemy.SeesTarget)
        {
            (_hasSpot, _travels, _seeksUntil) = (false, false, Clock.Time + HoldsAnywhere);
            return;
        }

        (_hasSpot, _travels, _watches, _spot, _watched) = (true, false, Enemy.SeesTarget, Transform.Position, known);
        (_shots, _arrivedAt, _holdLimit, _look) = (0, Clock.Time, HoldsAnywhere, known + Vector3.UnitY * SniperOverwatch.ChestUp);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<Sniping>(EnemyRole.Marksman);
}
