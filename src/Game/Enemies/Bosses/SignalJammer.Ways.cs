namespace Quellor;

// Close enough to be heard, out of reach, and every few seconds behind something else.
public sealed partial class SignalJammer
{
    /// <summary>Metres to the target: at least, at most, where a chase ends, and from where he runs in one.</summary>
    private const float BandFrom = 5f, BandTo = 14f, ChasesTo = 11f, RunsFrom = 5f;

    /// <summary>Nearer than this he backs off, to so many metres.</summary>
    private const float TooNear = 3.5f, TooNearHeight = 2.5f, BacksOffTo = 7f, BacksOffAgain = 0.6f;

    private const float CoverFrom = 2f, CoverTo = 16f, TakesSecond = 0.4f;
    private const float RunsAtMost = 5f;
    private const float HoldsFrom = 1.6f, HoldsTo = 3f, StepsFrom = 3f, StepsTo = 6f;

    /// <summary>Degrees by which he turns aside when the way back is blocked.</summary>
    private static readonly float[] Turns = [0f, 35f, -35f, 70f, -70f, 105f, -105f];

    private readonly CoverSeat _cover = new();
    private Vector3? _runsTo;
    private float _runsBy, _holdsUntil, _nextBackOff;
    private bool _chases;

    private bool IsMoving => Enemy.Walk.OnMesh && !Enemy.Walk.IsNear(1.2f);

    /// <summary>How near somebody is to a straight way, over the ground.</summary>
    public static float GapTo(Vector3 from, Vector3 to, Vector3 who)
    {
        var (way, there) = ((to - from).Flat(), (who - from).Flat());
        var part = way.LengthSquared() <= 0.0001f ? 0f : Maths.Clamp01(Vector3.Dot(way, there) / way.LengthSquared());
        return (there - way * part).Length();
    }

    private void BeginWays() => (_runsTo, _holdsUntil, _nextBackOff, _chases) = (null, 0f, 0f, false);

    private void EndHop()
    {
        _cover.Leave(this);
        (_runsTo, _chases) = (null, false);
    }

    private void Come(float distance)
    {
        var target = Enemy.Target!.Transform.Position;
        var way = target - Transform.Position;
        var flat = way.Flat().Length();
        Enemy.Doing = EnemyAI.State.Engage;
        // Behind a wall nobody is near.
        if (Enemy.SeesTarget && flat <= TooNear && Math.Abs(way.Y) <= TooNearHeight)
        {
            if (Clock.Time < _nextBackOff && RunsOn()) return;
            EndHop();
            if (!BacksOff(target, flat)) Enemy.Walk.Stop();
            return;
        }

        if (RunsOn()) return;

        if (distance > BandTo || !Enemy.SeesTarget || (_chases && IsMoving && flat > ChasesTo))
        {
            _cover.Leave(this);
            _chases = true;
            Enemy.Doing = EnemyAI.State.Advance;
            Enemy.Pursue(distance, mayRun: flat > RunsFrom);
            return;
        }

        if (_chases)
        {
            (_chases, _holdsUntil) = (false, Clock.Time + Dice.Rules.Range(0.3f, 0.8f));
            Enemy.Walk.Stop();
        }

        if (Clock.Time < _holdsUntil)
        {
            Enemy.Walk.Halt();
            return;
        }

        _holdsUntil = Clock.Time + Dice.Rules.Range(HoldsFrom, HoldsTo);
        if (IsSentOut() || !TakesNextCover(target)) StepsAside(target, distance);
    }

    private void RunTo(Vector3 place)
    {
        (_runsTo, _runsBy) = (place, Clock.Time + RunsAtMost);
        Enemy.Walk.Go(place, run: true);
    }

    /// <summary>Whoever loses sight of the enemy on the way to his next place goes on to it; else he would turn back at the same corner for ever.</summary>
    private bool RunsOn()
    {
        if (_runsTo is not { } place) return false;
        if (!IsMoving || Clock.Time >= _runsBy) _runsTo = null;
        else Enemy.Walk.Go(place, run: true);
        return _runsTo is not null;
    }

    /// <summary>Away from somebody, without running past him.</summary>
    private bool BacksOff(Vector3 target, float flat)
    {
        _nextBackOff = Clock.Time + BacksOffAgain;
        var away = flat > 0.2f ? (Transform.Position - target).Flat().Direction() : -Transform.Forward;
        var side = Dice.Rules.Chance(0.5f) ? 1f : -1f;
        foreach (var turn in Turns)
        {
            var there = target + Vector3.Transform(away, Look.Yaw(side * turn)) * BacksOffTo;
            if (!Navigation.Sample(there, 2f, out there) || Maths.FlatDistance(there, target) < TooNear + 1f || SpawnPockets.Contains(there)) continue;
            if (GapTo(Transform.Position, there, target) < flat - 0.25f || Navigation.Ray(Transform.Position, there, out _)) continue;
            RunTo(there);
            return true;
        }

        return false;
    }

    /// <summary>Of the covers around him that would do, the nearest or the one after it.</summary>
    private bool TakesNextCover(Vector3 target)
    {
        CoverPoint? first = null, second = null;
        var (least, next) = (float.MaxValue, float.MaxValue);
        foreach (var cover in CoverPoint.All)
        {
            var at = cover.Transform.Position;
            var run = Vector3.Distance(at, Transform.Position);
            if (run is < CoverFrom or > CoverTo || run >= next || !cover.IsFree || Vector3.Distance(at, target) is < BandFrom or > BandTo) continue;
            if (!cover.Protects(target) || GapTo(Transform.Position, at, target) < TooNear || SpawnPockets.Contains(at)) continue;
            // Out of sight he would come back at once, and one on another floor may be near, and the way there long.
            if (!Enemy.ShowsTarget(at) || LateSpots.PathLength(Transform.Position, at) is < 0f or > CoverTo) continue;
            if (run < least) (second, next, first, least) = (first, least, cover, run);
            else (second, next) = (cover, run);
        }

        if (second is not null && Dice.Rules.Chance(TakesSecond)) first = second;
        if (first is null) return false;
        _cover.Take(first, this);
        RunTo(first.Transform.Position);
        return true;
    }

    private void StepsAside(Vector3 target, float distance)
    {
        var side = Enemy.Side() * (Dice.Rules.Chance(0.5f) ? 1f : -1f) * Dice.Rules.Range(StepsFrom, StepsTo);
        var ahead = (target - Transform.Position).Flat().Direction() * (distance > 9f ? 3f : distance < BandFrom ? -3f : 0f);
        foreach (var goal in (ReadOnlySpan<Vector3>)[Transform.Position + side + ahead, Transform.Position - side + (distance < BandFrom ? ahead : Vector3.Zero)])
        {
            if (GapTo(Transform.Position, goal, target) < TooNear || SpawnPockets.Contains(goal)) continue;
            RunTo(goal);
            return;
        }
    }
}
