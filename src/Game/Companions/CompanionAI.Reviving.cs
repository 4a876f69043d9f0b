namespace Quellor;

// Who is down is fetched: by the one who is nearest, while the others guard him. First the way there, then both hands.
public sealed partial class CompanionAI
{
    private const float ReviveWithin = 40f, BlockedAtMost = 2.5f, IgnoredFor = 6f;

    /// <summary>Metres up or down to which his hands reach.</summary>
    private const float HandsRise = 1.1f;

    private Downable? _wounded;

    /// <summary>Somebody else gets him up, he keeps the enemy away.</summary>
    private bool _onlyGuards;

    private bool _reviving, _kneelSpotIsGood;
    private Vector3 _kneelSpot;
    private float _beside, _hurtMeanwhile, _togetherUntil;
    private float? _blockedSince;
    private Downable? _outOfReach;
    private float _outOfReachUntil;

    /// <summary>Has both hands on somebody who is down; known on the host.</summary>
    public bool IsReviving => _reviving;

    private bool MayRevive
    {
        get
        {
            foreach (var kit in _kits)
                if (!kit.MayRevive) return false;
            return true;
        }
    }

    private void UpdateReviveTarget()
    {
        var (wounded, guards) = MayRevive ? ShareOutWounded() : (null, false);
        if (wounded == _outOfReach && Clock.Time < _outOfReachUntil) wounded = null;
        // Whoever only stood by comes when he is called.
        if (guards && _regroups) (wounded, guards) = (null, false);
        if (wounded != _wounded)
        {
            if (wounded.Exists() && !guards) Say(CompanionVoice.Line.ReviveComing, wounded.Transform.Position);
            StopReviving();
            (_wounded, _revivePlan, _planSince, _abortedUntil) = (wounded, RevivePlan.None, Clock.Time, 0f);
            (_stagedSince, _blockedSince, _spot) = (null, null, null);
        }
        else if (guards && !_onlyGuards) StopReviving();

        _onlyGuards = guards;
    }

    /// <summary>
    /// Who of the squad goes to whom: the leader first, then players, then companions. Everybody comes to the same answer, as nobody thinks at
    /// the same time.
    /// </summary>
    private (Downable? body, bool guards) ShareOutWounded()
    {
        Span<int> bodies = stackalloc int[SquadRules.MaxBodies];
        var count = MostUrgent(bodies);
        if (count == 0) return (null, false);
        Span<SquadRules.Helper> squad = stackalloc SquadRules.Helper[SquadRules.MaxSquad];
        Span<float> reach = stackalloc float[SquadRules.MaxSquad * SquadRules.MaxBodies];
        Span<int> current = stackalloc int[count];
        current.Fill(-1);
        var (mates, me) = (0, -1);
        foreach (var mate in All)
            if ((mate == this || IsMate(mate)) && mates < squad.Length)
            {
                if (mate == this) me = mates;
                squad[mates++] = new SquadRules.Helper(mate.Health.IsAlive && mate.MayRevive);
            }

        var index = 0;
        foreach (var mate in All)
        {
            if ((mate != this && !IsMate(mate)) || index >= mates) continue;
            for (var i = 0; i < count; i++)
            {
                var body = Downable.All[bodies[i]];
                reach[i * mates + index] = mate.SecondsTo(body);
                if (mate._wounded != body || mate._onlyGuards) continue;
                current[i] = index;
                if (mate._reviving) squad[index] = squad[index] with { Kneels = i };
            }

            index++;
        }

        SquadRules.AssignRevivers(squad[..mates], reach[..(mates * count)], current);
        if (me >= 0 && squad[me].Body >= 0) return (Downable.All[bodies[squad[me].Body]], false);
        var first = Downable.All[bodies[0]];
        return SecondsTo(first) < 0f ? (null, false) : (first, true);
    }

    /// <summary>Those of the own side who are down, the most urgent first.</summary>
    private int MostUrgent(Span<int> bodies)
    {
        Span<(int priority, float bleeds)> ranks = stackalloc (int, float)[bodies.Length];
        var count = 0;
        for (var i = 0; i < Downable.All.Count; i++)
        {
            var body = Downable.All[i];
            if (body == Downable || body is not { IsDowned: true, IsWorthHelp: true } || body.health.Live() is not { team: Team.Players }) continue;
            var rank = (body.Object == Leader?.Object ? 0 : body.combatant is { isHuman: true } ? 1 : 2, body.BleedoutRemaining);
            var at = count;
            while (at > 0 && rank.CompareTo(ranks[at - 1]) < 0) at--;
            if (at >= bodies.Length) continue;
            count = Math.Min(count + 1, bodies.Length);
            for (var j = count - 1; j > at; j--) (ranks[j], bodies[j]) = (ranks[j - 1], bodies[j - 1]);
            (ranks[at], bodies[at]) = (rank, i);
        }

        return count;
    }

    /// <summary>How long he would need; below 0 when it is too far.</summary>
    private float SecondsTo(Downable body)
    {
        var distance = Vector3.Distance(Place, body.Transform.Position);
        if (!Health.IsAlive || body == Downable || (distance > ReviveWithin && body.Object != Guide?.Object)) return -1f;
        if (body == _outOfReach && Clock.Time < _outOfReachUntil) return -1f;
        return distance * 1.15f / Math.Max(1f, 0.9f * Def.sprintSpeed);
    }

    /// <summary>Each frame: the last steps to the knee's place, then the hands.</summary>
    private void TickRevive(float delta)
    {
        if (!_reviving)
        {
            StepToKneel(delta);
            return;
        }

        if (_wounded.Live() is not { IsDowned: true } body)
        {
            _reviving = false;
            return;
        }

        if (Vector3.Distance(Place, body.Transform.Position) > body.reviveRange + 0.3f)
        {
            StopReviving();
            ThinkSoon();
            return;
        }

        if (body.Reviver != this && !body.TryBeginRevive(this))
        {
            _reviving = false;
            ThinkSoon();
            return;
        }

        if (!body.TickRevive(this, delta * ReviveSpeed)) return;
        foreach (var kit in _kits) kit.HelpedUp();
        (_reviving, _revivePlan, _wounded, _togetherUntil) = (false, RevivePlan.None, null, Clock.Time + AnimHookup.GetUpOnFeet);
        Say(CompanionVoice.Line.ReviveDone, body.Transform.Position);
        ThinkSoon();
    }

    private void StepToKneel(float delta)
    {
        if (!_kneelSpotIsGood || !_wounded.Exists() || _revivePlan != RevivePlan.ReviveNow || _goal != CompanionGoal.Revive || Maths.FlatDistance(Place, _kneelSpot) is var left && left > AnimHookup.StepInRange)
        {
            _beside = 0f;
            return;
        }

        // Who crawls on takes the spot along, and he would walk beside him for ever.
        _beside += delta;
        if (left < AnimHookup.SpotTolerance || _beside >= AnimHookup.BesideStart) ThinkSoon();
        if (left >= AnimHookup.SpotTolerance && _destination is null) Walk.Step((_kneelSpot - Place).Flat().Direction() * Math.Min(left, Def.walkSpeed * delta));
    }

    private void StopReviving()
    {
        if (_reviving && _wounded.Exists()) _wounded.CancelRevive(this);
        (_reviving, _kneelSpotIsGood, _beside) = (false, false, 0f);
    }

    private void GiveUpBody()
    {
        (_outOfReach, _outOfReachUntil) = (_wounded, Clock.Time + IgnoredFor);
        StopReviving();
        (_wounded, _revivePlan, _blockedSince) = (null, RevivePlan.None, null);
        SetGoal(CompanionGoal.Follow);
    }

    /// <summary>An arm's length without a wall between.</summary>
    private static bool ReviveReach(Vector3 from, Vector3 body)
    {
        var hands = from + Vector3.UnitY * 0.9f;
        return Math.Abs(from.Y - body.Y) <= HandsRise && (IsClear(hands, body + Vector3.UnitY * 0.4f) || IsClear(hands, body + Vector3.UnitY));
    }

    /// <summary>Up and over the edge of what the body lies on, or of what stands between.</summary>
    private static bool ReachesOver(Vector3 feet, Vector3 body)
    {
        var top = feet with { Y = Math.Max(feet.Y + 1.7f, body.Y + 0.5f) };
        var above = body with { Y = top.Y };
        return IsClear(feet + Vector3.UnitY * 0.9f, top) && IsClear(top, above) && IsClear(above, body + Vector3.UnitY * 0.3f);
    }

    private static bool IsClear(Vector3 from, Vector3 to)
    {
        var way = to - from;
        return way.Length() <= 0.3f || !Physics.Ray(from, way, way.Length() - 0.2f, Combatant.EnvMask, out _);
    }
}
