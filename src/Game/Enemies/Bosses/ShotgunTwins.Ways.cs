namespace Quellor;

// How they come: from cover to cover, the second one in a bow so that he has the target between himself and his brother.
public sealed partial class ShotgunTwins
{
    /// <summary>Metres to a cover on the way, degrees beside the way at most, and how much nearer it must bring him, also on foot.</summary>
    private const float HopFrom = 3f, HopTo = 16f, HopCone = 55f, HopGain = 2.5f, HopLikes = 8f;

    /// <summary>Metres of a hop where no cover is, and by how many he leaves the straight way.</summary>
    private const float OpenFrom = 7f, OpenTo = 11f, AsideFrom = 1f, AsideTo = 3f;

    private const float HopReached = 1.6f, HopAtMost = 7f;
    private const float HoldsFrom = 0.5f, HoldsTo = 1.1f;

    /// <summary>Metres to the target: from here on he comes straight, walks, and stops.</summary>
    private const float ClosesIn = 9f, WalksIn = 3.5f, StopsAt = 2.2f;

    /// <summary>Where the bow leads to: degrees from his brother as the target sees them, and metres from the target.</summary>
    private const float BowTurn = 105f, BowRadius = 13f;

    /// <summary>The bow is over this near to its end, or this near to the target, or after so many seconds. Whoever is further away than the last begins another.</summary>
    private const float BowReached = 4f, BowClose = 9f, BowAtMost = 9f, BowAgainFrom = 17f;

    private const float RemembersFor = 8f, LooksAround = 4f;

    private readonly CoverSeat _cover = new();
    private Vector3? _hop;
    private Vector3 _bowEnd;
    private float _hopBy, _holdsUntil, _bowUntil, _nextBowPlan;
    private float _bowSide = 1f;
    private bool _wasOnBow, _closesIn, _searches;

    /// <summary>Whether somebody on his way around the target has gone far enough.</summary>
    public static bool BowIsOver(float toItsEnd, float toTarget, float seconds) => seconds >= BowAtMost || toTarget <= BowClose || toItsEnd <= BowReached;

    private void BeginWays()
    {
        EndHop();
        (_holdsUntil, _wasOnBow, _closesIn, _searches) = (0f, false, false, false);
        // At his pace he would else run in circles around a corner.
        Object.Get<NavigationAgent>()!.Acceleration = 36f;
    }

    private void Come(float distance)
    {
        var target = Enemy.Target!.Transform.Position;
        var comes = !IsFlanker || _raged.Value || Enemy.StallHunting || !GoesAround(target, distance);
        _searches &= !Enemy.SeesTarget;
        if (comes && Enemy.SeesTarget && distance <= ClosesIn)
        {
            EndHop();
            if (KeepsOff()) return;
            if (distance > StopsAt) Enemy.Walk.Go(target, run: distance > WalksIn);
            else Enemy.Walk.Halt();
            return;
        }

        Vector3? goal = !comes ? _bowEnd : _searches ? null : Enemy.RecentlySeen(RemembersFor);
        if (goal is null || (comes && !Enemy.SeesTarget && Maths.FlatDistance(goal.Value, Transform.Position) <= LooksAround))
        {
            _searches = true;
            EndHop();
            Enemy.Pursue(distance, mayRun: true);
        }
        else if (Clock.Time < _holdsUntil && !_raged.Value) Enemy.Walk.Halt();
        else Hop(goal.Value);
    }

    private void Hop(Vector3 goal)
    {
        if (_hop is not { } hop)
        {
            (_hop, _hopBy) = (hop = PickHop(goal), Clock.Time + HopAtMost);
        }
        else if (Maths.FlatDistance(hop, Transform.Position) <= HopReached || Enemy.Walk.IsNear(1f) || Clock.Time >= _hopBy)
        {
            _hop = null;
            _holdsUntil = Clock.Time + Dice.Rules.Range(HoldsFrom, HoldsTo);
            Enemy.Walk.Halt();
            return;
        }

        Enemy.Walk.Go(hop, run: true);
    }

    private void EndHop()
    {
        _cover.Leave(this);
        _hop = null;
    }

    /// <summary>The next cover on the way, or a place a little beside it.</summary>
    private Vector3 PickHop(Vector3 goal)
    {
        EndHop();
        var at = Transform.Position;
        var way = (goal - at).Flat();
        var left = way.Length();
        way = left > 0.1f ? way / left : Transform.Forward;
        var (best, least) = ((CoverPoint?)null, float.MaxValue);
        foreach (var cover in CoverPoint.All)
        {
            var there = (cover.Transform.Position - at).Flat();
            var run = there.Length();
            var gain = left - Maths.FlatDistance(goal, cover.Transform.Position);
            if (run is < HopFrom or > HopTo || gain < HopGain || !cover.IsFree || Look.Angle(way, there) > HopCone) continue;
            var score = Math.Abs(run - HopLikes) - 0.5f * gain + Dice.Rules.Range(0f, 2f);
            if (score >= least) continue;
            (best, least) = (cover, score);
        }

        var walk = LateSpots.PathLength(at, goal);
        if (best is not null && LeadsOn(best.Transform.Position))
        {
            _cover.Take(best, this);
            return best.Transform.Position;
        }

        var step = Math.Min(left, Dice.Rules.Range(OpenFrom, OpenTo));
        var aside = left > step ? Vector3.Cross(Vector3.UnitY, way) * Dice.Rules.Range(AsideFrom, AsideTo) * (Dice.Rules.Chance(0.5f) ? 1f : -1f) : Vector3.Zero;
        return Navigation.Sample(at + way * step + aside, 3f, out var ground) && !SpawnPockets.Contains(ground) && LeadsOn(ground) ? ground : goal;

        // Below a gallery he would else turn back from its stairs for ever. Where no way leads to the goal, he comes as near as he can.
        bool LeadsOn(Vector3 place) => walk < 0f || LateSpots.PathLength(place, goal) is >= 0f and var rest && rest <= walk - HopGain;
    }

    /// <summary>Host: he is on his way around the target; false once he may come straight at it.</summary>
    private bool GoesAround(Vector3 target, float distance)
    {
        if (!_wasOnBow || (_closesIn && distance > BowAgainFrom))
        {
            (_wasOnBow, _closesIn, _bowSide, _bowUntil) = (true, false, -_bowSide, Clock.Time + BowAtMost);
            EndHop();
            PlanBow(target);
        }
        else if (!_closesIn && Clock.Time >= _nextBowPlan) PlanBow(target);

        if (_closesIn || !BowIsOver(Maths.FlatDistance(_bowEnd, Transform.Position), distance, BowAtMost - (_bowUntil - Clock.Time))) return !_closesIn;
        _closesIn = true;
        EndHop();
        return false;
    }

    /// <summary>On the one side, else on the other, else not at all.</summary>
    private void PlanBow(Vector3 target)
    {
        _nextBowPlan = Clock.Time + 1f;
        var brother = Enemy.BossMaster is { IsDead: false } leader && Maths.FlatDistance(leader.Transform.Position, target) > 0.5f ? leader.Transform.Position : Transform.Position;
        var from = (brother - target).Flat();
        from = from.Length() > 0.1f ? from.Direction() : Vector3.UnitZ;
        for (var tries = 0; tries < 2; tries++, _bowSide = -_bowSide)
        {
            var way = Vector3.Transform(from, Look.Yaw(_bowSide * BowTurn));
            if (!Navigation.Sample(target + way * BowRadius, 5f, out var ground) || SpawnPockets.Contains(ground)) continue;
            _bowEnd = ground;
            return;
        }

        _closesIn = true;
    }
}
