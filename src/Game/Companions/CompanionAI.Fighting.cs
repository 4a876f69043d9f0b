namespace Quellor;

// Where to fight from: behind something, with the enemy in sight, near what he has to defend.
public sealed partial class CompanionAI
{
    private const int MostCandidates = 20, LooksFrom = 3;

    /// <summary>Metres that he goes back at a time.</summary>
    private const float StepsBack = 3f;

    /// <summary>Seconds for which he stays where he sees nobody.</summary>
    private const float BlindAtMost = 3f;

    /// <summary>What such a place is worth less then.</summary>
    private const float BlindCosts = 1.5f;

    /// <summary>Seconds for which he stays in a narrow place that he has chosen.</summary>
    private const float NarrowFor = 3.5f;

    /// <summary>Metres up or down: a place on another floor is no place beside somebody.</summary>
    private const float Storey = 2.5f;

    /// <summary>For who stands ahead of somebody: degrees between two places and to the last, metres by which he may be off, and between two men.</summary>
    private const float StepAhead = 24f, WidestAhead = 85f, StraysAhead = 2.5f, RoomAhead = 1.6f;

    /// <summary>Metres around somebody who is down that belong to whoever helps him up.</summary>
    private const float HelpersRoom = 1.8f;

    /// <summary>One companion thinks at a time, so all share the list.</summary>
    private static readonly (Vector3 at, CoverPoint? cover, float score)[] Candidates = new (Vector3, CoverPoint?, float)[MostCandidates];

    private static int _candidates;

    private Vector3? _spot;
    private bool _spotIsCover, _spotLow;
    private float _spotChosen = -99f, _nextSpotSearch, _nextStrafe;

    /// <param name="anchor">What he defends.</param>
    /// <param name="radius">Metres within which he stays.</param>
    private void DoDefend(Vector3 anchor, float radius)
    {
        if (KeepsDistance() || (Def.front && DefendAhead(anchor, radius))) return;
        var threat = ThreatPoint(anchor);
        if (!KeepsSpot(anchor, radius, threat) && Clock.Time >= _nextSpotSearch)
        {
            _nextSpotSearch = Clock.Time + 0.9f;
            if (!FindCombatSpot(anchor, radius, threat))
            {
                ReleaseCover();
                (_spot, _spotIsCover, _spotLow) = (OnMesh(anchor, 3f, out var ground) && !IsInHelpersWay(ground) ? ground : Place, false, false);
            }

            _spotChosen = Clock.Time;
        }

        if (_spot is not { } spot) return;
        var distance = MetresTo(spot);
        // Short of it he may still stand in a doorway.
        if (distance <= (IsDoorway(Place) ? StopsWithin + 0.1f : 0.7f))
        {
            SettleAt(anchor, radius);
            return;
        }

        (_inCover, _crouches) = (false, false);
        var sprints = distance > 6f && _target is not { visible: true };
        MoveTo(spot, sprints ? Def.sprintSpeed * (_goal == CompanionGoal.Revive ? 1f : 0.85f) : distance > 3f ? Def.runSpeed : Def.walkSpeed);
    }

    /// <summary>Metres to a place, level. On another floor it is far, also right above or below him.</summary>
    private float MetresTo(Vector3 place) => MetresBetween(place, Place);

    private static float MetresBetween(Vector3 one, Vector3 other) => Math.Abs(one.Y - other.Y) > Storey ? float.MaxValue : Maths.FlatDistance(one, other);

    private Vector3 ThreatPoint(Vector3 anchor)
    {
        if (_target is { } target) return target.lastKnown;
        if (_hasThreat) return _threatCentre;
        var outwards = (anchor - LeaderPlace).Flat();
        return anchor + (_order == CompanionCommand.DefendHere && HasLeader && outwards.Length() > 1f ? outwards.Direction() : _watchWay) * 15f;
    }

    /// <summary>There is a fight, and from here he is no help.</summary>
    private bool SeesNothingOfIt => _recent > 0 && Clock.Time - Math.Max(_lastVisible, _spotChosen) > BlindAtMost;

    /// <summary>He guards somebody, and would stand between him and his helper there.</summary>
    private bool IsInHelpersWay(Vector3 at) => _onlyGuards && _wounded.Exists() && Maths.FlatDistance(at, _wounded.Transform.Position) < HelpersRoom;

    /// <summary>The way to a place there may lead around outside.</summary>
    private bool IsOnTheWayTo(Vector3 anchor, float radius) => IsUnderway && _spot is { } spot && Maths.FlatDistance(spot, anchor) <= radius + Strays;

    private bool KeepsSpot(Vector3 anchor, float radius, Vector3 threat)
    {
        var now = Clock.Time;
        if (_spot is not { } spot || (Maths.FlatDistance(Place, anchor) > radius + Strays && !IsOnTheWayTo(anchor, radius)) || Maths.FlatDistance(spot, anchor) > radius + Strays) return false;
        if (_target is { visible: false } target && now - target.lastSeen > 1.5f && now - _spotChosen > 1.5f) return false;
        // Where all is narrow, he doesn't shuttle about in search of more room.
        if (_target is null && ((now - _spotChosen > NarrowFor && IsDoorway(spot)) || SeesNothingOfIt)) return false;
        if (!_inCover && (_flanked || (now - Health.LastDamageTime < 0.6f && now - _spotChosen > 1f))) return false;
        if (now - _blockedAt < 0.5f || IsInHelpersWay(spot) || (LeaderStands && (IsInLeadersAim(spot) || MetresBetween(spot, LeaderPlace) < PersonalSpace))) return false;
        return !_cover.Exists() || now - _spotChosen <= 3f || _cover.Protects(threat);
    }

    /// <summary>He has arrived: down behind his cover, or a step to the side now and then.</summary>
    private void SettleAt(Vector3 anchor, float radius)
    {
        (_inCover, _crouches) = (_spotIsCover, _spotIsCover && _spotLow);
        if (!_inCover && _target is { visible: true } target && Clock.Time >= _nextStrafe)
        {
            _nextStrafe = Clock.Time + Dice.Rules.Range(2.5f, 4.5f);
            var side = Vector3.Cross(Vector3.UnitY, (target.lastKnown - Place).Flat().Direction()) * (Dice.Rules.Chance(0.5f) ? -1f : 1f);
            if (OnMesh(Place + side * Dice.Rules.Range(1.2f, 2f), 1f, out var spot) && Maths.FlatDistance(spot, anchor) <= radius + 1f && !IsInLeadersAim(spot) && IsShortWalk(spot))
            {
                _spot = spot;
                MoveTo(spot, Def.walkSpeed);
                return;
            }
        }

        StandAt(_spot!.Value);
    }

    /// <summary>Away from runners, and from a shield that is turned to him: from a few steps farther off he hits the shins below it.</summary>
    private bool KeepsDistance()
    {
        Track? near = null;
        foreach (var track in _tracks)
            if (track.visible && track.distance < RoomFor(track) && (near is null || track.distance < near.distance)) near = track;
        if (near is null) return false;
        var away = (Place - near.lastKnown).Flat().Direction();
        foreach (var angle in StepAngles)
        {
            if (!OnMesh(Place + Vector3.Transform(away, Look.Yaw(angle)) * StepsBack, 1.5f, out var spot) || !WithinOrderBounds(spot, 3f)) continue;
            if (Maths.FlatDistance(spot, near.lastKnown) < near.distance + 1f || !IsShortWalk(spot)) continue;
            MoveTo(spot, near.type.Is(EnemyTraits.Charges) ? Def.walkSpeed : Def.runSpeed, 0.2f);
            (_crouches, _inCover) = (false, false);
            return true;
        }

        return false;
    }

    private float RoomFor(Track track) => HidesBehindShield(track) ? 8f : track.type.Is(EnemyTraits.Charges) && !_inCover && !Def.front ? 6f : 0f;

    /// <summary>Between what he defends and the enemy, beside the leader's line of fire. He stays there as long as it is of use.</summary>
    private bool DefendAhead(Vector3 anchor, float radius)
    {
        var follows = _goal != CompanionGoal.Revive && _order == CompanionCommand.Follow && LeaderStands;
        if (follows) anchor = LeaderPlace;
        var way = (ThreatPoint(anchor) - anchor).Flat();
        if (way.Length() < 0.5f) way = LeaderForward * 10f;
        way = way.Direction() * Math.Min(Math.Min(Def.followPreferred, radius), way.Length() / 2f);
        if (_spot is not { } post || !StandsAhead(post, anchor, way, follows))
        {
            if (FindAhead(anchor, way, follows) is not { } found) return false;
            (post, _spotChosen) = (found, Clock.Time);
        }

        ReleaseCover();
        (_spot, _spotIsCover, _spotLow, _crouches) = (post, false, false, false);
        var distance = MetresTo(post);
        if (distance <= (IsDoorway(Place) ? StopsWithin + 0.1f : 0.9f)) StandAt(post);
        else MoveTo(post, distance <= 5f ? Def.walkSpeed : Def.runSpeed);
        return true;
    }

    private bool StandsAhead(Vector3 post, Vector3 anchor, Vector3 way, bool follows) =>
        !SeesNothingOfIt && Clock.Time - _blockedAt >= 0.5f && !(follows && IsInLeadersAim(post)) && Math.Abs(Maths.FlatDistance(post, anchor) - way.Length()) < StraysAhead && Look.Angle((post - anchor).Flat(), way) < WidestAhead;

    /// <summary>
    /// The place nearest to the middle that nobody has and from which he can fire, or else one without a view. He stays on his side of the
    /// leader, before whose gun nobody crosses over.
    /// </summary>
    private Vector3? FindAhead(Vector3 anchor, Vector3 way, bool follows)
    {
        var side = Vector3.Dot(Vector3.Cross(Vector3.UnitY, LeaderForward), (Place - LeaderPlace).Flat()) >= 0f ? 1f : -1f;
        var (threat, blind) = (ThreatPoint(anchor) + Vector3.UnitY * 1.2f, (Vector3?)null);
        for (var turn = 0f; turn < WidestAhead; turn += StepAhead)
        {
            if (!OnMesh(anchor + Vector3.Transform(way, Look.Yaw(side * turn)), 1.5f, out var post) || IsCrowded(post, RoomAhead) || IsDoorway(post) || IsBeyondHelp(post, anchor)) continue;
            // Nor may the way there lead past the leader's gun.
            if (follows && (IsInLeadersAim(post) || IsInLeadersAim(Vector3.Lerp(anchor, post, 0.8f)))) continue;
            var eye = post + Vector3.UnitY * 1.6f;
            if (Combatant.CanSee(eye, threat) && !FriendInLine(eye, (threat - eye).Direction(), Vector3.Distance(eye, threat))) return post;
            blind ??= post;
        }

        return blind;
    }

    /// <summary>Weighs places around him and the anchor, and looks from the best three. Takes the one that it finds.</summary>
    private bool FindCombatSpot(Vector3 anchor, float radius, Vector3 threat)
    {
        (anchor, _candidates) = (GroundUnder(anchor), 0);
        if (IsBeside(Place, anchor, radius)) AddCandidate(Place, null, 0.25f);
        foreach (var point in CoverPoint.All)
        {
            var at = point.Transform.Position;
            if (!IsBeside(at, anchor, radius) || (!point.IsFree && point.occupant != this) || Vector3.Distance(at, Place) > 22f) continue;
            AddCandidate(at, point, (point.Protects(threat) ? 1.2f : 0.1f) - 0.03f * Vector3.Distance(at, Place));
        }

        var turn = Dice.Rules.Range(0f, 60f);
        for (var i = 0; i < 6; i++) AddAround(Place, 3.5f, turn + i * 60f, 0.3f, anchor, radius);
        for (var i = 0; i < 4; i++) AddAround(anchor, 0.6f * radius, turn + i * 90f, 0.25f, anchor, radius);

        var seen = _target is { visible: true } target ? target.body.ChestPoint : threat + Vector3.UnitY * 1.2f;
        // Whoever has seen nobody for a while looks for a view first, then for cover.
        var blind = Clock.Time - _lastVisible > BlindAtMost ? BlindCosts : 0.4f;
        var (best, found, isCover, isLow) = (float.MinValue, -1, false, false);
        for (var looks = 0; looks < LooksFrom && BestCandidate() is >= 0 and var i;)
        {
            var (at, cover, score) = Candidates[i];
            Candidates[i].score = float.MinValue;
            if (!IsAtSide(at, anchor)) continue;
            looks++;
            var way = (threat - at).Flat();
            way = way.LengthSquared() < 0.01f ? _watchWay : way.Direction();
            // From behind a wall he leans out to the side.
            var eye = at + Vector3.UnitY * 1.6f + (cover is { low: false } ? Vector3.Cross(Vector3.UnitY, way) * 0.8f : Vector3.Zero);
            var guarded = cover.Exists() && cover.Protects(threat);
            var improvised = !cover.Exists() && Physics.Ray(at + Vector3.UnitY * 0.9f, way, 2.2f, Combatant.EnvMask, out _);
            var mayFire = Combatant.CanSee(eye, seen) && !FriendInLine(eye, (seen - eye).Direction(), Vector3.Distance(eye, seen));
            score += (mayFire ? 0.8f : -blind) + (improvised ? 0.5f : 0f) + (guarded ? 0.3f : 0f);
            if (score > best) (best, found, isCover, isLow) = (score, i, guarded || improvised, cover.Live()?.low ?? improvised);
        }

        if (found < 0) return false;
        ClaimCover(Candidates[found].cover);
        if (!Candidates[found].cover.Exists()) ReleaseCover();
        (_spot, _spotIsCover, _spotLow) = (Candidates[found].at, isCover, isLow);
        return true;
    }

    private static bool IsBeside(Vector3 at, Vector3 anchor, float radius) => MetresBetween(at, anchor) <= radius + 1f;

    private void AddAround(Vector3 centre, float distance, float angle, float score, Vector3 anchor, float radius)
    {
        if (OnMesh(centre + Look.Yaw(angle).Forward() * distance, 1.5f, out var spot) && IsBeside(spot, anchor, radius))
            AddCandidate(spot, null, score - 0.03f * Vector3.Distance(spot, Place));
    }

    /// <summary>A player fights from there. Sent away from it, he would come back again and again, for as long as that one stays.</summary>
    private bool IsTaken(Vector3 at)
    {
        foreach (var player in GameSession.I.Live()?.players ?? [])
            if (player.Exists() && player.health.Live() is { IsAlive: true } && MetresBetween(at, player.Transform.Position) < ElbowRoom) return true;
        return false;
    }

    private void AddCandidate(Vector3 at, CoverPoint? cover, float score)
    {
        foreach (var mate in All)
            if (IsComrade(mate) && mate.Health.IsAlive && (Maths.FlatDistance(mate.Place, at) < 2f || (mate._spot is { } taken && Maths.FlatDistance(taken, at) < 2f))) score -= 0.7f;
        score -= HazardPenalty(at);
        // Only where there is no other place at all.
        if (IsTaken(at)) score -= 5f;
        // Only a fight is a reason to block a way.
        if ((!cover.Exists() || _target is null) && IsDoorway(at)) score -= 1.5f;
        if (IsInHelpersWay(at)) score -= 1f;
        if (LeaderStands)
        {
            if (MetresBetween(at, LeaderPlace) < PersonalSpace) score -= 1f;
            if (IsInLeadersAim(at)) score -= 0.6f;
        }

        foreach (var track in _tracks)
            if (track.KnownWithin(3f) && Maths.FlatDistance(track.lastKnown, at) < 6f) score -= 0.5f;
        if (_candidates < MostCandidates)
        {
            Candidates[_candidates++] = (at, cover, score);
            return;
        }

        var worst = 0;
        for (var i = 1; i < _candidates; i++)
            if (Candidates[i].score < Candidates[worst].score) worst = i;
        if (score > Candidates[worst].score) Candidates[worst] = (at, cover, score);
    }

    /// <summary>-1 when all have been looked at.</summary>
    private static int BestCandidate()
    {
        var best = -1;
        for (var i = 0; i < _candidates; i++)
            if (Candidates[i].score > float.MinValue && (best < 0 || Candidates[i].score > Candidates[best].score)) best = i;
        return best;
    }
}
