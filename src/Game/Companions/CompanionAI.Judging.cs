/*
 * Turns the known enemies into the scores and flags by which he judges his situation. Assess makes
 * one pass over _tracks: Measure writes distances, aim and approach into a track, Threat makes a
 * score of them, and the pass gathers counts, the nearest heavy and a centre of threat. IsFlanked,
 * ChooseWatch and MayFlank read what was gathered, so they have to come after the pass. The
 * results stay in fields shared with the rest of the class until the next call.
 */
namespace Quellor;

// What all of it means: how dangerous each enemy is, and how he and his leader stand.
public sealed partial class CompanionAI
{
    private const float RecentWithin = 2.5f, FreshAfter = 6f, NearWithin = 18f, DangerWithin = 30f, NearLeader = 15f;

    /// <summary>By how much whom he was told to shoot at comes before everybody else.</summary>
    private const float Ordered = 5f;

    // The situation at the last thought.
    private int _visible, _recent, _enemiesNearLeader;
    /// <summary>
    /// At -99 the last sighting is long past from the start, so the first contact counts as fresh;
    /// 999 stands for nobody in sight.
    /// </summary>
    private float _danger, _nearestVisible = 999f, _lastVisible = -99f;
    private bool _freshContact, _surrounded, _wasSurrounded, _flanked, _rusherClose, _flankOpportunity, _hasThreat;
    private Vector3 _threatCentre;

    /// <summary>Where he looks when there is nothing to see.</summary>
    private Vector3 _watchWay = Vector3.UnitZ;

    /// <summary>The nearest of those who can't be fought from ahead.</summary>
    private Track? _heavy;

    /// <summary>The most dangerous one of whom the leader knows nothing.</summary>
    private Track? _behindLeader;

    private void Assess()
    {
        WatchLeader();
        HearComrades();
        (_nearestVisible, _danger, _enemiesNearLeader, _visible, _recent) = (999f, 0f, 0, 0, 0);
        (_heavy, _behindLeader, _rusherClose) = (null, null, false);
        // Read before the loop, which sets _lastVisible to now for whoever is in sight; after it,
        // a contact that ends a long quiet would no longer look fresh.
        _freshContact = Clock.Time - _lastVisible > FreshAfter;
        var (sum, weight, near, sectors) = (Vector3.Zero, 0f, 0, 0);
        foreach (var track in _tracks)
        {
            Measure(track);
            track.threat = Threat(track);
            if (track.visible)
            {
                _visible++;
                _lastVisible = Clock.Time;
                _nearestVisible = Math.Min(_nearestVisible, track.distance);
            }

            // Older tracks keep their threat but count for nothing below.
            if (!track.KnownWithin(RecentWithin)) continue;
            _recent++;
            // Falls evenly to nothing at 30 m: a type of danger 1 at 15 m adds 0.5, or 0.75 if it
            // aims at them.
            if (track.distance < DangerWithin) _danger += track.type.danger * (1f - track.distance / DangerWithin) * (track.aimingAtUs ? 1.5f : 1f);
            if (track.distance < NearWithin)
            {
                near++;
                // One bit for each quarter of the compass. Yaws of 10, 100 and -170 degrees give
                // quarters 2, 3 and 0, which is enough to be surrounded; 10 and 30 share quarter
                // 2.
                sectors |= 1 << (int)((Look.YawOf(track.At - Place) + 225f) / 90f) % 4;
            }

            if (track.type.front is EnemyFront.Plates or EnemyFront.Shield && (_heavy is null || track.distance < _heavy.distance)) _heavy = track;
            if (track is { visible: true, distance: < 8f } && track.type.Is(EnemyTraits.Charges)) _rusherClose = true;
            if (track.fromLeader < NearLeader) _enemiesNearLeader++;
            sum += track.At * track.threat;
            weight += track.threat;
        }

        _hasThreat = weight > 0f;
        // Threats of 3 and 1 put the centre a quarter of the way from the first to the second.
        // With no threat the weight is zero, so a point ahead of him stands in for the division.
        _threatCentre = _hasThreat ? sum / weight : Place + Transform.Forward * 10f;
        (_wasSurrounded, _surrounded) = (_surrounded, near >= 3 && BitOperations.PopCount((uint)sectors) >= 3);
        _flanked = _hasThreat && IsFlanked();
        ChooseWatch();
        // A heavy that faces the leader squarely can be flanked from 45 degrees off its front, but
        // not from 30, where he would still be before its plates.
        _flankOpportunity = MayFlank();
    }

    private void Measure(Track track)
    {
        var at = track.At;
        track.distance = Vector3.Distance(Place, at);
        track.fromLeader = HasLeader ? Vector3.Distance(LeaderPlace, at) : track.distance;
        var aim = track.enemy.Target;
        // Also true for one who aims at the leader. Having him as target isn't enough: the enemy
        // must face that way, too.
        track.aimingAtUs = track is { visible: true, distance: < 60f } && aim.Exists()
            && (aim == Combatant || (HasLeader && aim.Object == Guide!.Object)) && Faces(track, aim.Transform.Position) < 35f;
        // Approach is measured towards whichever of the two is nearer to the enemy.
        var way = ((track.distance < track.fromLeader ? Place : LeaderPlace) - at).Flat();
        track.closing = way.LengthSquared() > 0.01f && Vector3.Dot(track.body.Velocity.Flat(), way.Direction()) > 1.5f;
    }

    private float Threat(Track track)
    {
        var nearest = Math.Min(track.distance, track.fromLeader);
        // The 0.35 keeps distant enemies from dropping to zero: danger 1 scores 1.35 at 0 m, 1.15
        // at 9 m and 0.35 from 45 m on.
        var threat = track.type.danger * (1f - Maths.Clamp01(nearest / 45f) + 0.35f);
        if (track.aimingAtUs) threat += 0.35f;
        var menace = track.type.menace;
        if (track.closing) threat += menace.charging * (1f - Maths.Clamp01(nearest / 15f));
        // Near goes by the closer of the two, far by his own distance, so an enemy 10 m from the
        // leader and 30 m from him gets both.
        if (nearest < 25f) threat += menace.near;
        if (track is { visible: true, distance: > 25f }) threat += menace.far;
        if (track.enemy.SpecialWindingUp) threat += menace.special;
        if (menace.pinning > 0f && track.enemy.Object.Get<HoundAttack>() is { Doing: HoundAttack.Phase.Pin }) threat += menace.pinning;
        if (Clock.Time - track.lastHitAlly < 2f) threat += 0.3f;
        if (HasLeader && !IsBeforeLeader(track.At))
        {
            threat += 0.25f;
            if (track.KnownWithin(RecentWithin) && threat > (_behindLeader?.threat ?? 0f)) _behindLeader = track;
        }

        if (track.enemy.Health is { Fraction: < 0.4f }) threat += 0.15f;
        // Whom he already fights keeps a small lead over others with nearly the same score.
        if (track == _target) threat += 0.25f;
        if (track.enemy == _focus) threat += Ordered;
        if (Def.picksTargets) threat += track.type.marksmansPick;
        foreach (var kit in _kits) threat += kit.Preference(track);
        if (_wounded.Exists() && Vector3.Distance(_wounded.Transform.Position, track.At) < ReviveThreatWithin) threat += 0.6f;
        // Halves everything, an order included: out of sight, Ordered is worth 2.5.
        return track.visible ? threat : threat / 2f;
    }

    /// <summary>Degrees between where an enemy faces and a place.</summary>
    private static float Faces(Track track, Vector3 place) => Look.Angle(track.enemy.Transform.Forward.Flat(), (place - track.At).Flat());

    /// <summary>Somebody near aims at him from another side than the rest.</summary>
    private bool IsFlanked()
    {
        var threat = (_threatCentre - Place).Flat();
        foreach (var track in _tracks)
            if (track is { visible: true, aimingAtUs: true, distance: < 15f } && Look.Angle(threat, (track.At - Place).Flat()) > 100f) return true;
        return false;
    }

    /// <summary>He watches what the leader doesn't.</summary>
    private void ChooseWatch()
    {
        if (!HasLeader)
        {
            _watchWay = Transform.Forward.Flat().Direction();
            return;
        }

        var forward = LeaderForward;
        if (_behindLeader is not { } track)
        {
            _watchWay = Vector3.Transform(forward, Look.Yaw(_followSide * 130f));
            return;
        }

        var way = (track.lastKnown - LeaderPlace).Flat();
        // Right on top of the leader there is no direction to take, so the last watch stays.
        if (way.LengthSquared() <= 0.01f) return;
        _watchWay = way.Direction();
        var side = Vector3.Dot(Vector3.Cross(Vector3.UnitY, forward), _watchWay);
        // The side is the sine of the angle off the leader's line. Within about 14 degrees of
        // straight behind he keeps his side, or small movements would send him to and fro.
        if (Math.Abs(side) > 0.25f) _followSide = side > 0f ? 1 : -1;
    }

    /// <summary>A heavy looks at the leader, so its back is open to him.</summary>
    private bool MayFlank() => Def.flanksHeavies && _heavy is { distance: <= 35f } heavy && LeaderStands && _order != CompanionCommand.Hold
        && heavy.KnownWithin(2f) && Health.Fraction > 0.45f && Faces(heavy, LeaderPlace) < 50f && Faces(heavy, Place) >= 40f;
}
