namespace Quellor;

/// <summary>How a companion goes about somebody who is down.</summary>
public enum RevivePlan : byte { None, ReviveNow, ClearFirst, Reposition, Guard }

// Under fire: clear the way first, come closer through cover, or go at once because there is no time left.
public sealed partial class CompanionAI
{
    private const float ReviveThreatWithin = 12f, AbortMemory = 4f, TurnsBackBeyond = 3f;

    /// <summary>Share of his health that it may cost him.</summary>
    private const float AbortsAfter = 0.35f;

    private readonly NavigationPath _revivePath = new();
    private RevivePlan _revivePlan;
    private float _planSince, _abortedUntil, _abortThreat, _pathLength, _pathMeasured;
    private float? _stagedSince;

    /// <summary>What stands between him and somebody who is down.</summary>
    /// <param name="Threat">Sum of what the enemies around the body weigh.</param>
    /// <param name="Heavy">One of them can't be fought from ahead.</param>
    /// <param name="Seen">He sees one of them.</param>
    /// <param name="Spare">Seconds that he has left when he goes at once.</param>
    private readonly record struct Rescue(float Threat, bool Heavy, bool Seen, Vector3 From, float Spare);

    /// <summary>A veteran does more for his own leader.</summary>
    private bool Braver => _tier == MaxUpgradeTier && _wounded.Live()?.Object == Leader?.Object;

    private float StartRange => Math.Max(1f, _wounded!.reviveRange - 0.3f);

    private void DoRevive()
    {
        if (_wounded.Live() is not { IsDowned: true } body)
        {
            StopReviving();
            _wounded = null;
            return;
        }

        var rescue = Weigh(body);
        if (_reviving)
        {
            Halt();
            _crouches = false;
            if (IsTooMuch(body, rescue)) Abort(body, rescue);
            return;
        }

        ChoosePlan(body, rescue);
        switch (_revivePlan)
        {
            case RevivePlan.Guard:
                DoDefend(body.Transform.Position, 7f);
                if (!_onlyGuards && !body.IsBeingRevived) SetPlan(RevivePlan.None, force: true);
                break;
            case RevivePlan.ClearFirst:
                DoDefend(body.Transform.Position, 9f);
                if (rescue.Threat <= (Braver ? 2.2f : 1.01f) || rescue.Spare < (Braver ? 9f : 6f)) SetPlan(RevivePlan.ReviveNow, force: true);
                break;
            case RevivePlan.Reposition: Reposition(body, rescue); break;
            case RevivePlan.ReviveNow: Approach(body, rescue); break;
        }
    }

    private Rescue Weigh(Downable body)
    {
        var at = body.Transform.Position;
        var (threat, heavy, seen, sum, counted) = (0f, false, false, Vector3.Zero, 0);
        foreach (var track in _tracks)
        {
            if (!track.KnownWithin(3f)) continue;
            var distance = Vector3.Distance(track.At, at);
            heavy |= track.type.IsHeavy && distance < 20f;
            if (distance >= ReviveThreatWithin && !(distance < 30f && track.aimingAtUs) && !(track.visible && track.type.fire == EnemyFire.AimedShots && distance < 45f)) continue;
            if (counted++ < 4 && distance > 5f && !Combatant.CanSee(track.enemy.EyePoint, at + Vector3.UnitY * 0.6f)) continue;
            var weight = track.type.danger;
            threat += weight;
            sum += track.At * weight;
            seen |= track.visible;
        }

        var speed = Math.Max(1f, 0.9f * Def.sprintSpeed * (Current?.data.moveSpeedMultiplier ?? 1f));
        var needed = Math.Max(0f, PathLengthTo(at) - StartRange) / speed + body.reviveTime / ReviveSpeed + 1f;
        var from = threat > 0f ? sum / threat : _hasThreat ? _threatCentre : at + _watchWay * 10f;
        return new Rescue(threat, heavy, seen, from, body.BleedoutRemaining - needed);
    }

    private float PathLengthTo(Vector3 body)
    {
        if (Clock.Time - _pathMeasured < 0.5f) return _pathLength;
        _pathMeasured = Clock.Time;
        var straight = Vector3.Distance(Place, body);
        var length = 1.3f * straight;
        if (OnMesh(body, 2.5f, out var ground) && Navigation.FindPath(Place, ground, _revivePath))
        {
            length = 0f;
            for (var i = 1; i < _revivePath.Corners.Count; i++) length += Vector3.Distance(_revivePath.Corners[i - 1], _revivePath.Corners[i]);
        }

        return _pathLength = Math.Max(length, straight);
    }

    private void ChoosePlan(Downable body, in Rescue rescue)
    {
        if (_onlyGuards || (body.IsBeingRevived && body.Reviver != this))
        {
            SetPlan(RevivePlan.Guard, force: true);
            return;
        }

        if (rescue.Spare < (Braver ? 7f : 4f))
        {
            SetPlan(RevivePlan.ReviveNow, force: true);
            return;
        }

        // Whoever has come this far doesn't turn back for a few more of them.
        var isClose = Health.Fraction > 0.5f && Maths.FlatDistance(body.Transform.Position, Place) < TurnsBackBeyond;
        if (_revivePlan == RevivePlan.ReviveNow && (rescue.Threat < (Braver ? 4.5f : 3f) || isClose) && !rescue.Heavy) return;
        if (Clock.Time < _abortedUntil && rescue.Threat >= 0.75f * _abortThreat) SetPlan(rescue.Seen && Health.Fraction > 0.3f ? RevivePlan.ClearFirst : RevivePlan.Reposition);
        else if (rescue.Threat <= (Braver ? 2.2f : 1.01f) && !rescue.Heavy) SetPlan(RevivePlan.ReviveNow);
        else if (_revivePlan != RevivePlan.Reposition || _stagedSince is null) SetPlan(rescue is { Threat: < 4.5f, Seen: true } && Health.Fraction > 0.35f ? RevivePlan.ClearFirst : RevivePlan.Reposition);
    }

    private void SetPlan(RevivePlan plan, bool force = false)
    {
        if (plan == _revivePlan || (!force && _revivePlan != RevivePlan.None && Clock.Time - _planSince < 0.8f)) return;
        (_revivePlan, _planSince, _stagedSince, _blockedSince, _spot) = (plan, Clock.Time, null, null, null);
        if (plan is RevivePlan.ClearFirst or RevivePlan.Reposition)
            Say(plan == RevivePlan.ClearFirst ? CompanionVoice.Line.ReviveClear : CompanionVoice.Line.ReviveReposition, _wounded!.Transform.Position);
    }

    /// <summary>From cover to cover towards the body, then a moment to see whether it is quiet.</summary>
    private void Reposition(Downable body, in Rescue rescue)
    {
        var at = body.Transform.Position;
        if (_spot is null || (MetresTo(_spot.Value) > 1f && Clock.Time >= _nextSpotSearch))
        {
            _nextSpotSearch = Clock.Time + 1.5f;
            if (!FindCombatSpot(at, 6f, rescue.From))
            {
                ReleaseCover();
                (_spot, _spotIsCover, _spotLow) = (OnMesh(at, 2.5f, out var ground) ? ground : at, false, false);
            }
        }

        var spot = _spot!.Value;
        if (MetresTo(spot) > 1f)
        {
            _stagedSince = null;
            MoveTo(spot, MetresTo(spot) > 4f ? Def.sprintSpeed : Def.runSpeed);
            return;
        }

        Halt();
        (_inCover, _crouches) = (_spotIsCover, _spotIsCover && _spotLow);
        _stagedSince ??= Clock.Time;
        var staged = Clock.Time - _stagedSince.Value;
        if (staged >= (Braver ? 0.5f : 1f) && (rescue.Threat <= (Braver ? 3.5f : 2.5f) || rescue.Spare < (Braver ? 10f : 7f))) SetPlan(RevivePlan.ReviveNow, force: true);
        else if (staged >= 1f && rescue is { Seen: true, Heavy: false } && Health.Fraction > 0.35f) SetPlan(RevivePlan.ClearFirst);
    }

    /// <summary>To the side of the body that is away from the enemy, and down on his knees.</summary>
    private void Approach(Downable body, in Rescue rescue)
    {
        var at = body.Transform.Position;
        // Whoever lies in a blast to come is beyond help until it has been. A mine or a charge beside him may wait for ever, and can be shot.
        if (HazardAt(at, out var danger, out _) == Hazard.Danger && !PlantedBomb.IsAt(danger))
        {
            if (!IsUnderway) HaltBesideDoorway();
            return;
        }

        var away = (at - rescue.From).Flat();
        if (away.Length() < 0.1f) away = (Place - at).Flat();
        away = away.Length() < 0.1f ? -LeaderForward : away.Direction();
        // The shield hangs on his back meanwhile, so he kneels with that to the enemy.
        if (Def.front) away = -away;
        var found = KneelAt(at, away, out var spot) || KneelAt(at, -away, out spot);
        if (!found && !OnMesh(at, 2.5f, out spot)) spot = at;

        // Right above or below it he isn't there yet.
        var toSpot = found && Math.Abs(spot.Y - Place.Y) > HandsRise ? float.MaxValue : Maths.FlatDistance(spot, Place);
        var toBody = Vector3.Distance(at, Place);
        // Who can't get beside him stretches as far as hands reach.
        var stretches = !found || Walk.FindsOnlyPart;
        var (reaches, range) = (ReviveReach(Place, at) || (stretches && ReachesOver(Place, at)), stretches ? body.reviveRange : StartRange);
        (_kneelSpotIsGood, _kneelSpot) = (found && Math.Abs(Maths.FlatDistance(spot, at) - AnimHookup.PairDistance) <= 0.3f, spot);
        var urgent = rescue.Spare < (Braver ? 7f : 4f);
        if (reaches && AnimHookup.ReviveStartOk(toSpot, toBody, range, urgent, _beside, stretches || !_kneelSpotIsGood) && body.TryBeginRevive(this))
        {
            Halt();
            ReleaseCover();
            ClearTarget();
            (_reviving, _kneelSpotIsGood, _hurtMeanwhile, _blockedSince) = (true, false, 0f, null);
            Say(CompanionVoice.Line.ReviveStart, at);
            return;
        }

        if (toSpot > AnimHookup.StepInRange) MoveTo(spot, toBody > 3f ? Def.sprintSpeed : Def.runSpeed, 0.2f);
        else Halt();
        var blocked = !(reaches && toBody <= range) && (toSpot <= AnimHookup.StepInRange || Walk.FindsOnlyPart);
        if (!blocked) _blockedSince = null;
        // Whom he can't get to the second time either would bleed to death before his eyes, as would whoever hasn't the time for a second one.
        else if (Clock.Time - (_blockedSince ??= Clock.Time) > BlockedAtMost && ((body != _outOfReach && rescue.Spare > IgnoredFor + BlockedAtMost) || !WarpNearReviveBody())) GiveUpBody();
    }

    private static bool KneelAt(Vector3 body, Vector3 away, out Vector3 spot) =>
        OnMesh(AnimHookup.KneelSpot(body, away), 1.2f, out spot) && ReviveReach(spot, body) && HazardAt(spot) != Hazard.Danger;

    /// <summary>He is shot to pieces while there would be time to clear the place first.</summary>
    private bool IsTooMuch(Downable body, in Rescue rescue) => _hurtMeanwhile > (Braver ? 1.6f : 1f) * AbortsAfter * Health.max && rescue.Spare >= (Braver ? 7f : 4f)
        && rescue.Threat >= (Braver ? 3f : 2f) && body.BleedoutRemaining > body.reviveTime / ReviveSpeed * (1f - body.ReviveProgress) + 4f;

    private void Abort(Downable body, in Rescue rescue)
    {
        StopReviving();
        (_abortThreat, _abortedUntil) = (rescue.Threat, Clock.Time + AbortMemory);
        Say(CompanionVoice.Line.ReviveAbort, body.Transform.Position);
        SetPlan(rescue.Seen && Health.Fraction > 0.3f ? RevivePlan.ClearFirst : RevivePlan.Reposition, force: true);
    }
}
