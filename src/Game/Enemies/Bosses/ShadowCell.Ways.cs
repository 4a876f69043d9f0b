namespace Quellor;

// Never two of them in one place: around the prey, from cover to cover, and apart from each other.
public sealed partial class ShadowCell
{
    /// <summary>Metres that they keep between each other and the places they go to, and that one goes who is too near.</summary>
    private const float Spacing = 5f, SpreadsBy = 6f;

    private const float WayReached = 2.2f, WayEndsNear = 5f, WayAtMost = 8f, SpreadAtMost = 2.5f, LooksEvery = 0.8f;
    private const float BoundEvery = 6f, TightBoundEvery = 4.5f, BoundAtMost = 4f, BoundArc = 40f, BoundFrom = 9f, BoundTo = 16f, TightBoundTo = 12f, FirstBound = 30f;
    private const float SameFloor = 1.6f;

    /// <summary>Degrees by which another place is tried when one won't do.</summary>
    private static readonly float[] Turns = [0f, 20f, -20f, 40f, -40f, 65f, -65f];

    private Vector3? _goal;
    private Vector3 _spreadsTo;
    private float _goalUntil, _spreadsUntil, _nextSpread, _nextBound;

    /// <summary>On his way to a place from which he is to fight.</summary>
    private bool IsGoingSomewhere => _goal is not null || Clock.Time < _spreadsUntil;

    private void BeginWays() => (_goal, _spreadsUntil, _nextSpread, _nextBound) = (null, 0f, 0f, Clock.Time + FirstBound);

    /// <summary>Whoever has fired doesn't stay.</summary>
    private void BoundSoon() => _nextBound = Math.Min(_nextBound, Clock.Time + 0.4f);

    private void Move(float distance)
    {
        if (_goal is { } goal)
        {
            if (Vector3.Distance(goal, Transform.Position) > WayReached && distance >= WayEndsNear && Clock.Time <= _goalUntil)
            {
                Run(goal);
                return;
            }

            _goal = null;
            _nextBound = Clock.Time + (Squad.IsTight ? TightBoundEvery : BoundEvery);
        }

        // Below a roof to which no way leads they would do nothing else for ever.
        if ((Enemy.SeesTarget || !IsOutOfReach) && (SpreadsOut() || (!Leads && Clock.Time >= _nextBound && Bounds()))) return;
        Enemy.ThinkAsSoldier(distance);
    }

    private void Run(Vector3 to)
    {
        Enemy.ReleaseCover();
        Enemy.Walk.Go(to, run: true);
        Enemy.Doing = EnemyAI.State.Flank;
    }

    /// <summary>He is told to fight from there; an attack that he prepares has to wait.</summary>
    private void Send(Vector3 to, float atMost = WayAtMost)
    {
        if (Phase == Locks) Break(0.5f);
        (_goal, _goalUntil, _spreadsUntil) = (to, Clock.Time + atMost, 0f);
    }

    private bool SpreadsOut()
    {
        if (Clock.Time < _spreadsUntil && Maths.FlatDistance(_spreadsTo, Transform.Position) > 1f)
        {
            Run(_spreadsTo);
            return true;
        }

        _spreadsUntil = 0f;
        if (Clock.Time < _nextSpread) return false;
        _nextSpread = Clock.Time + LooksEvery;
        var (least, away) = (Spacing, Vector3.Zero);
        foreach (var mate in Squad.Operators)
        {
            if (mate == this || !mate.Stands) continue;
            var gap = (Transform.Position - mate.Transform.Position).Flat();
            if (gap.Length() < least) (least, away) = (gap.Length(), gap);
        }

        if (least >= Spacing) return false;
        away = least > 0.2f ? away / least : Transform.Right * (Slot == 1 ? 1f : -1f);
        if (!FindsPlace(Transform.Position, away, SpreadsBy, out _spreadsTo)) return false;
        _spreadsUntil = Clock.Time + SpreadAtMost;
        Run(_spreadsTo);
        return true;
    }

    /// <summary>Some way around the target, to where it has to look for him anew.</summary>
    private bool Bounds()
    {
        _nextBound = Clock.Time + (Squad.IsTight ? TightBoundEvery : BoundEvery);
        var target = Enemy.Target!.Transform.Position;
        var outwards = (Transform.Position - target).Flat();
        var distance = Math.Clamp(outwards.Length(), BoundFrom, Squad.IsTight ? TightBoundTo : BoundTo);
        outwards = outwards.Length() > 0.1f ? outwards.Direction() : Transform.Forward;
        var turn = Dice.Rules.Range(0.6f, 1f) * (Slot == 1 ? BoundArc : -BoundArc);
        if (!FindsPlace(target, Vector3.Transform(outwards, Look.Yaw(turn)), distance, out var place)) return false;
        Send(place, BoundAtMost);
        Run(place);
        return true;
    }

    /// <summary>Ground in this direction that he can get to and that none of the others has or wants.</summary>
    private bool FindsPlace(Vector3 around, Vector3 way, float distance, out Vector3 place)
    {
        foreach (var turn in Turns)
        {
            var there = around + Vector3.Transform(way, Look.Yaw(turn)) * distance;
            if (!Navigation.Sample(there, 3f, out place) || Math.Abs(place.Y - around.Y) > SameFloor || SpawnPockets.Contains(place) || IsTaken(place)) continue;
            if (Navigation.Joins(Transform.Position, place)) return true;
        }

        place = default;
        return false;
    }

    private bool IsTaken(Vector3 place)
    {
        foreach (var mate in Squad.Operators)
        {
            if (mate == this || !mate.Stands) continue;
            if (Maths.FlatDistance(mate.Transform.Position, place) < Spacing || (mate._goal is { } goal && Maths.FlatDistance(goal, place) < Spacing)) return true;
        }

        return false;
    }
}
