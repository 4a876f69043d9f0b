/*
 * Moves the companion in a fight. DoAttack tries to get round a heavy first, then goes to a spot
 * near the enemy, and follows when there is neither; DoRetreat runs to a place away from the
 * threat and settles there. Spots are kept between calls and searched for again only when their
 * time is up or none is held. Flank and the ordinary attack share _attackSpot and its timer, and
 * FindRetreat starts the candidate list afresh.
 */
namespace Quellor;

// Towards the enemy, around a heavy, and back when it is too much.
public sealed partial class CompanionAI
{
    /// <summary>
    /// Metres from the heavy, and degrees from the way it faces: about 7.5 m behind it and 10.6 m
    /// to the side.
    /// </summary>
    private const float FlankDistance = 13f, FlankAngle = 125f;

    /// <summary>
    /// Steps of 28 degrees around the enemy, beginning on the side where he stands: 0, -28, 28,
    /// -56, 56.
    /// </summary>
    private static readonly int[] Fan = [0, -1, 1, -2, 2];

    private Vector3? _attackSpot, _retreatSpot;
    private bool _retreatIsCover, _flankAnnounced;
    private float _nextAttackSearch, _nextRetreatSearch;

    /// <summary>Until then he has just fallen back, and isn't easily frightened again.</summary>
    private float _calmUntil = -99f;

    private void DoAttack()
    {
        (_inCover, _crouches) = (false, false);
        if (_flankOpportunity && _heavy is { } heavy && Flank(heavy)) return;
        // Once the opportunity has passed, the next one may be announced again.
        if (!_flankOpportunity) _flankAnnounced = false;
        if ((FindTrack(_focus) ?? _target ?? _looksFor) is not { } track)
        {
            _attackSpot = null;
            DoFollow();
            return;
        }

        // A spot that was found holds for a second; after a search without result the next call
        // searches again.
        if (_attackSpot is null || Clock.Time >= _nextAttackSearch)
        {
            _nextAttackSearch = Clock.Time + 1f;
            _attackSpot = SpotToAttack(track);
        }

        if (_attackSpot is { } spot) MoveTo(spot, track.visible ? Def.walkSpeed : Def.runSpeed);
        else DoFollow();
    }

    /// <summary>
    /// False when no spot is held, and DoAttack then goes on with an ordinary attack.
    /// </summary>
    private bool Flank(Track heavy)
    {
        if (_attackSpot is null || Clock.Time >= _nextAttackSearch)
        {
            (_attackSpot, _nextAttackSearch) = (null, Clock.Time + 1.5f);
            var facing = heavy.enemy.Transform.Forward.Flat().Direction();
            // The sign picks the side of the heavy he is on already, so that he needn't cross in
            // front of it.
            var side = Vector3.Dot(Vector3.Cross(Vector3.UnitY, facing), (Place - heavy.lastKnown).Flat()) >= 0f ? FlankAngle : -FlankAngle;
            if (OnMesh(heavy.lastKnown + Vector3.Transform(facing, Look.Yaw(side)) * FlankDistance, 3f, out var spot) && !IsBeyondHelp(spot, Place) && Maths.FlatDistance(spot, LeaderPlace) < Def.combatLeash + 10f)
            {
                _attackSpot = spot;
                if (!_flankAnnounced) Say(CompanionVoice.Line.HeavyFlank, heavy.lastKnown);
                _flankAnnounced = true;
            }
        }

        if (_attackSpot is not { } behind) return false;
        MoveTo(behind, Def.runSpeed);
        return true;
    }

    /// <summary>From where he would see the enemy at a good distance, else the nearest place on that side.</summary>
    private Vector3? SpotToAttack(Track track)
    {
        var reach = Current is { } gun ? Math.Clamp(0.6f * EffectiveRange(gun.data), 8f, 25f) : 12f;
        // Never more than 0.8 of the present distance unless that is under 4 m, so that he closes
        // in. With an effective range of 50 m the line above gives 25; an enemy 20 m away makes it
        // 16.
        reach = Math.Min(reach, Math.Max(4f, 0.8f * track.distance));
        var away = (Place - track.lastKnown).Flat();
        // Standing on the enemy's place he has no direction away from it, so his own back gives
        // one.
        away = away.Length() < 0.1f ? -Transform.Forward.Flat().Direction() : away.Direction();
        var (nearest, seeing, looks) = ((Vector3?)null, (Vector3?)null, 0);
        foreach (var step in Fan)
        {
            if (!OnMesh(track.lastKnown + Vector3.Transform(away, Look.Yaw(step * 28f)) * reach, 2f, out var spot) || !MayAttackFrom(spot)) continue;
            if (nearest is not { } near || Maths.FlatDistance(spot, Place) < Maths.FlatDistance(near, Place)) nearest = spot;
            // The count rises for each usable spot, even one passed over here for being farther
            // than the best. Only the first three can thus cost a sight check; later ones still
            // count as nearest.
            if (looks++ >= 3 || (seeing is { } best && Maths.FlatDistance(spot, Place) >= Maths.FlatDistance(best, Place))) continue;
            if (Combatant.CanSee(spot + Vector3.UnitY * 1.6f, track.lastKnown + Vector3.UnitY * 1.2f)) seeing = spot;
        }

        return seeing ?? nearest;
    }

    /// <summary>Nowhere from where he would be called back at once, nor where nobody gets to him.</summary>
    private bool MayAttackFrom(Vector3 spot) =>
        !IsBeyondHelp(spot, Place) && (_order == CompanionCommand.Follow ? !HasLeader || Vector3.Distance(spot, LeaderPlace) <= Def.combatLeash : WithinOrderBounds(spot, 4f));

    private void DoRetreat()
    {
        if (_retreatSpot is null || Clock.Time >= _nextRetreatSearch)
        {
            _nextRetreatSearch = Clock.Time + 0.8f;
            FindRetreat();
        }

        // FindRetreat leaves a spot in every case, if only home, so there is a value here.
        var spot = _retreatSpot!.Value;
        if (MetresTo(spot) >= 1f)
        {
            // Badly hurt or without a target he sprints; otherwise he only runs.
            MoveTo(spot, Health.Fraction < 0.4f || _target is null ? Def.sprintSpeed : Def.runSpeed);
            return;
        }

        _inCover = _crouches = _spotIsCover = _retreatIsCover;
        // The pattern takes null and low together: cover that has vanished since it was chosen
        // counts as low.
        _spotLow = _retreatIsCover && _cover.Live() is null or { low: true };
        // Three seconds and up to four more with the danger: 2.5 makes 5.5. The search for another
        // spot waits just as long, so that he stays where he fled to.
        _calmUntil = _nextSpotSearch = Clock.Time + 3f + Math.Min(_danger, 4f);
        (_spot, _spotChosen) = (spot, Clock.Time);
    }

    private void FindRetreat()
    {
        _candidates = 0;
        var away = (Place - _threatCentre).Flat();
        away = away.Length() < 0.1f ? -Transform.Forward.Flat().Direction() : away.Direction();
        // The leader counts as home only while he is followed and on his feet; otherwise it is the
        // anchor.
        var home = _order == CompanionCommand.Follow && LeaderStands ? LeaderPlace : AnchorPos;
        var side = Vector3.Cross(Vector3.UnitY, away);
        AddRetreat(home + away * 3f + side * 2f, null);
        AddRetreat(home + away * 3f - side * 2f, null);
        AddRetreat(home + away * 5f, null);
        AddRetreat(Place + away * 7f, null);
        foreach (var point in CoverPoint.All)
        {
            var at = point.Transform.Position;
            // Cover has to be near both home and himself, unclaimed by others, and shield him from
            // the threat's centre.
            if (Maths.FlatDistance(at, home) <= 15f && Maths.FlatDistance(at, Place) <= 25f && (point.IsFree || point.occupant == this) && point.Protects(_threatCentre)) AddRetreat(at, point);
        }

        var (best, found) = (float.MinValue, -1);
        // Takes the best candidate first and ends after two within a short walk, or when none is
        // left. Those with a longer way lose a point and don't use up a look.
        for (var looks = 0; looks < 2 && BestCandidate() is >= 0 and var i;)
        {
            var (at, _, score) = Candidates[i];
            // Strikes it from the list, or BestCandidate would offer it again; its score was
            // copied just before.
            Candidates[i].score = float.MinValue;
            if (IsShortWalk(at)) looks++;
            else score -= 1f;
            if (!Combatant.CanSee(_threatCentre + Vector3.UnitY * 1.5f, at + Vector3.UnitY * 1.2f)) score += 0.4f;
            if (score > best) (best, found) = (score, i);
        }

        var cover = found >= 0 ? Candidates[found].cover.Live() : null;
        _retreatSpot = found >= 0 ? Candidates[found].at : home;
        _retreatIsCover = cover is not null;
        ClaimCover(cover);
        if (cover is null) ReleaseCover();
    }

    private void AddRetreat(Vector3 point, CoverPoint? cover)
    {
        if (!OnMesh(point, 2f, out var spot) || IsBeyondHelp(spot, Place) || (_order != CompanionCommand.Follow && Maths.FlatDistance(spot, AnchorPos) > AnchorRadius + 8f)) return;
        // Cover 20 m from the threat scores 0.8 + 0.8, and 0.5 more beside a standing leader: 2.1.
        var score = 0.04f * Vector3.Distance(spot, _threatCentre) + (cover.Exists() ? 0.8f : 0f);
        if (LeaderStands && Maths.FlatDistance(spot, LeaderPlace) < 8f) score += 0.5f;
        // A dot product above 0.3 means within about 72 degrees of the way to the threat. That
        // costs a point but doesn't rule the spot out.
        var (way, threat) = ((spot - Place).Flat(), (_threatCentre - Place).Flat());
        // Never through the enemy.
        if (way.Length() > 0.1f && threat.Length() > 0.1f && Vector3.Dot(way.Direction(), threat.Direction()) > 0.3f) score -= 1f;
        AddCandidate(spot, cover, score);
    }
}
