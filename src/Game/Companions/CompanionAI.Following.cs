namespace Quellor;

// At his leader's side: near, never before his gun, in his way or on top of a comrade.
public sealed partial class CompanionAI
{
    private const float LeadsBy = 0.7f, MostLead = 5f;
    private const float HoldRadius = 4f, DefendRadius = 7f;

    /// <summary>Metres up or down to his post from which on he is still on the stairs.</summary>
    private const float OnStairs = 0.3f;

    /// <summary>Metres beyond that radius to which a good place may lead him.</summary>
    private const float Strays = 2f;

    /// <summary>Seconds in which he should reach a place beside a leader who stands still, and metres that count as still.</summary>
    private const float SlotWithin = 6f, StandsStill = 1f;

    /// <summary>Metres that the way to such a place may be longer, for a corner or a railing.</summary>
    private const float AroundCorner = 3f;

    private const float PassesFor = 4f;

    /// <summary>Seconds after a shot in which his leader may fire again.</summary>
    private const float FiresOn = 2f;

    /// <summary>Degrees that a player sees to each side.</summary>
    private const float PictureAngle = 60f;

    private int _followSide = 1;

    /// <summary>Where he walks to at his leader's side.</summary>
    private Vector3? _followSlot;

    /// <summary>Where his leader stood when he chose it.</summary>
    private Vector3 _slotBeside;

    private float _slotChosen = -99f;

    private float _nextSpread;

    /// <summary>Until then he doesn't make room a second time on his way past somebody: a corridor may have no other side.</summary>
    private float _passesUntil = -99f;

    /// <summary>Until then he waits beside his leader's line of fire: on his way across he would be sent out of it again.</summary>
    private float _waitsBeside = -99f;

    /// <summary>Until then he may go across it, as he has made room once: sent back each time, he would never get to the other side.</summary>
    private float _crossesUntil = -99f;

    /// <summary>Metres that his leader has for himself.</summary>
    private float PersonalSpace => Math.Min(2.5f, Math.Max(Def.followMin - 0.6f, 1.6f));

    /// <summary>Nearer than that nobody stays.</summary>
    private float ElbowRoom => 0.8f * PersonalSpace;

    /// <summary>The same at a place in his picture, which nobody should fill who only stands about.</summary>
    private float SpaceTowards(Vector3 offset) => Look.Angle(LeaderForward, offset) < PictureAngle ? Math.Max(Def.followMin, PersonalSpace) : PersonalSpace;

    private bool PassesBy => IsUnderway && Clock.Time < _passesUntil;

    /// <summary>The place to which his orders bind him.</summary>
    private Vector3 AnchorPos => _order is CompanionCommand.Hold or CompanionCommand.DefendHere ? _post : LeaderPlace;

    private float AnchorRadius => _order switch { CompanionCommand.Hold => HoldRadius, CompanionCommand.DefendHere => DefendRadius, _ => 0.75f * CurrentLeash };

    /// <summary>His orders let him stand there.</summary>
    internal bool WithinOrderBounds(Vector3 point, float margin) =>
        _order == CompanionCommand.Follow ? !HasLeader || Maths.FlatDistance(point, LeaderPlace) <= CurrentLeash + margin : Maths.FlatDistance(point, _post) <= AnchorRadius + margin;

    /// <summary>Of the same squad, or of the same team.</summary>
    private bool IsMate(CompanionAI other) => IsComrade(other) && other.LeaderClientId == LeaderClientId;

    /// <summary>Whoever fights beside him needs room.</summary>
    private bool IsComrade(CompanionAI other) => other != this && other.IsSpawned;

    private void DoFollow()
    {
        if (_order != CompanionCommand.Follow)
        {
            StayAtPost();
            return;
        }

        if (!HasLeader)
        {
            Halt();
            return;
        }

        (_inCover, _crouches) = (false, false);
        if (LeaderSpeed < 1f && (SpotAcceptable() || WaitsBesideAim())) Halt();
        else if (ChooseSlot() is { } slot)
        {
            var far = Maths.FlatDistance(slot, Place);
            var speed = far > 9f ? _visible > 0 ? Def.runSpeed : Def.sprintSpeed : far > 3f ? Def.runSpeed : Def.walkSpeed;
            if (far > 4f && LeaderSpeed > 4.5f && _visible == 0) speed = Def.sprintSpeed;
            MoveTo(slot, speed);
        }
        // Beside him is no room: near will do, on top of him won't. From nearer by he would only be sent off again.
        else if (_leaderDistance > (LeaderSpeed < 1f ? Def.followMax : Def.followMin)) MoveTo(LeaderPlace, Def.runSpeed);
        else HaltBesideDoorway(Def.followMax);
    }

    /// <summary>He has just made room for his leader's shots, and more of them come. Only in a doorway, or too far off, he tries again.</summary>
    private bool WaitsBesideAim()
    {
        if (Clock.Time >= _waitsBeside || _leaderDistance > Def.followMax + Strays || IsSentFrom(Place) || IsInLeadersAim(Place)) return false;
        if (!IsDoorway(Place)) _waitsBeside = Math.Max(_waitsBeside, _leaderShotTime + FiresOn);
        return true;
    }

    private void StayAtPost()
    {
        var defends = _recent > 0 || _order == CompanionCommand.DefendHere;
        // Whoever comes back to hold it stops neither below it nor on the stairs.
        var isAway = defends ? Maths.FlatDistance(_post, Place) > AnchorRadius + Strays && !IsOnTheWayTo(_post, AnchorRadius)
            : MetresTo(_post) > AnchorRadius || (_destination == _post && Math.Abs(_post.Y - Place.Y) > OnStairs);
        if (isAway)
        {
            ReleaseCover();
            _crouches = false;
            MoveTo(_post, Maths.FlatDistance(_post, Place) > 8f && _visible == 0 ? Def.sprintSpeed : Def.runSpeed);
        }
        else if (defends) DoDefend(_post, AnchorRadius);
        else HaltBesideDoorway();
    }

    /// <param name="within">Metres from his leader. From farther off he would only come back into the doorway.</param>
    private void HaltBesideDoorway(float within = float.MaxValue)
    {
        if (IsDoorway(Place) && BesideDoorway(Vector3.UnitZ, within) is { } spot) MoveTo(spot, Def.walkSpeed);
        else Halt();
    }

    /// <param name="way">Level. On which he looks first.</param>
    /// <param name="within">Metres from his leader.</param>
    private Vector3? BesideDoorway(Vector3 way, float within = float.MaxValue)
    {
        for (var angle = 0f; angle < 360f; angle += 45f)
            if (OnMesh(Place + Vector3.Transform(way, Look.Yaw(angle)) * 1.7f, 0.5f, out var spot) && Vector3.Distance(spot, LeaderPlace) <= within && !IsDoorway(spot) && HazardAt(spot) != Hazard.Danger) return spot;
        return null;
    }

    /// <summary>While his leader stands still he keeps the place that he has chosen: in narrow corners none is good enough for long.</summary>
    private Vector3? ChooseSlot()
    {
        if (LeaderSpeed < 1f && Maths.FlatDistance(LeaderPlace, _slotBeside) < StandsStill && _followSlot is { } slot && StillGood(slot)) return slot;
        (_followSlot, _slotBeside, _slotChosen) = (FindSlot(), LeaderPlace, Clock.Time);
        return _followSlot;
    }

    private bool StillGood(Vector3 slot) => (Maths.FlatDistance(slot, Place) < 1f || Clock.Time - _slotChosen < SlotWithin) && HasRoomAt(slot);

    /// <summary>There he would be in nobody's way, nor would anybody stand in his, and no smoke would drive him out again.</summary>
    private bool HasRoomAt(Vector3 point) => Maths.FlatDistance(point, LeaderPlace) >= PersonalSpace && !IsInLeadersAim(point) && !IsCrowded(point, SquadRules.Spacing)
        && (Def.front || HazardAt(point) != Hazard.Smoke);

    /// <summary>A place at the leader's side that he can reach and from which he sees him.</summary>
    private Vector3? FindSlot()
    {
        var lead = _leaderVelocity.Flat() * LeadsBy;
        if (lead.Length() > MostLead) lead = lead.Direction() * MostLead;
        var distance = Def.followPreferred;
        if (Guide!.health is { Fraction: < 0.4f } || _enemiesNearLeader > 0) distance = Math.Max(Def.followMin, distance - 1.5f);
        else if (LeaderCamps && _visible == 0) distance = Math.Min(Def.followMax - 2f, distance + 1.5f);
        var alone = CountOf(LeaderClientId) < 2;
        var post = IsTeam ? SquadRules.TeamPost(SquadSlot, Def.front, distance) : SquadRules.PostFor(alone ? 0 : SquadSlot, Def.front, distance);
        // Nobody else needs the room: he takes the side from which he sees more.
        if (alone) post = post with { angle = Math.Abs(post.angle) * _followSide };

        var (first, unseen, blocksDoor) = ((Vector3?)null, 0, IsDoorway(Place));
        for (var attempt = 0; attempt < 3; attempt++)
        {
            if (attempt == 1 && IsTeam && Def.front) continue;
            var at = LeaderPlace + lead + SquadRules.Alternative(post, attempt, Def.front).Offset(LeaderForward);
            if (!OnMesh(at, 2.5f, out var ground) || Math.Abs(ground.Y - LeaderPlace.Y) > 2.5f || !HasRoomAt(ground) || IsDoorway(ground)) continue;
            // Half a step wouldn't get him out of it.
            if (blocksDoor && Maths.FlatDistance(ground, Place) < 1f) continue;
            if (!IsAtHisSide(ground)) continue;
            first ??= ground;
            if (unseen < 2 && !Combatant.CanSee(ground + Vector3.UnitY * 1.5f, LeaderChest))
            {
                unseen++;
                continue;
            }

            if (alone && attempt == 1) _followSide = -_followSide;
            return ground;
        }

        if (first is not null) return first;
        for (var back = 3f; back <= 6f; back += 1.5f)
            if (OnMesh(LeaderPlace - LeaderForward * back, 2f, out var behind) && HasRoomAt(behind) && !IsDoorway(behind) && IsAtHisSide(behind)) return behind;
        return null;
    }

    /// <summary>Not behind a wall: on the long way round he would lose his leader, turn back to him, and set out again.</summary>
    private bool IsAtHisSide(Vector3 ground) => IsAtSide(ground, LeaderPlace);

    private static bool IsAtSide(Vector3 ground, Vector3 anchor) => !IsBeyondHelp(ground, anchor) && (!Navigation.Ray(ground, anchor, out _) || IsNear(anchor, ground, AroundCorner));

    /// <summary>From there he would go into a room behind a gate, where no player could help him up.</summary>
    private static bool IsBeyondHelp(Vector3 ground, Vector3 from) => SpawnPockets.BarsPlayers(ground) && !SpawnPockets.BarsPlayers(from);

    /// <summary>He may stay where he is.</summary>
    private bool SpotAcceptable()
    {
        var offset = (Place - LeaderPlace).Flat();
        return !IsSentFrom(Place) && _leaderDistance >= SpaceTowards(offset) && _leaderDistance <= Def.followMax && _leaderSeen && Math.Abs(Place.Y - LeaderPlace.Y) <= 3f
            && (!Def.front || (IsTeam ? IsInWall(offset) : Look.Angle(LeaderForward, offset) < 100f)) && !IsInLeadersAim(Place) && (_behindLeader is null || Look.Angle(offset, _watchWay) <= 110f) && !IsDoorway(Place);
    }

    /// <summary>Whoever stands there is sent away: too near to the leader, or to a comrade who comes before him. So it is no place to stop at, nor one to step aside to.</summary>
    private bool IsSentFrom(Vector3 point) => (LeaderStands && MetresBetween(point, LeaderPlace) < ElbowRoom) || ComradeAt(point) is not null;

    /// <summary>Shields of a team stand before their leader, each in a place of his own on one side.</summary>
    private bool IsInWall(Vector3 offset) => Look.Angle(SquadRules.TeamPost(SquadSlot, front: true, 1f).Offset(LeaderForward), offset) < 25f;

    /// <summary>A comrade stands there, or is on his way.</summary>
    private bool IsCrowded(Vector3 point, float radius)
    {
        foreach (var mate in All)
            if (IsComrade(mate) && mate.Health.IsAlive && (Maths.FlatDistance(mate.Place, point) < radius || (mate._destination is { } goal && Maths.FlatDistance(goal, point) < radius))) return true;
        return false;
    }

    /// <summary>A doorway or a gap: the ground ends close by on two opposite sides. Nobody stops there.</summary>
    public static bool IsDoorway(Vector3 point)
    {
        const float half = 0.9f;
        if (!Navigation.NearestEdge(point, half, out var edge)) return false;
        var away = (point - edge.Position).Flat();
        if (away.LengthSquared() < 0.0001f) return false;
        return Navigation.Ray(point, point + away.Direction() * half, out _);
    }

    private Vector3 PlaceBehindLeader()
    {
        var behind = LeaderPlace + SquadRules.PostFor(SquadSlot, front: false, 3f).Offset(LeaderForward);
        return OnMesh(behind, 2.5f, out var ground) && IsAtHisSide(ground) ? ground : LeaderPlace;
    }

    /// <summary>Without an order he goes where he would follow to: if that lay on another way, he would turn round at every corner.</summary>
    private void DoRegroup()
    {
        if (!HasLeader)
        {
            _regroups = false;
            Halt();
            return;
        }

        (_inCover, _crouches) = (false, false);
        var place = _regroups ? PlaceBehindLeader() : ChooseSlot() ?? LeaderPlace;
        MoveTo(place, _nearestVisible < 10f ? Def.runSpeed : Def.sprintSpeed);
        // A corner may hide his leader there; in smoke he stays until it clears. Up to one on a container leads no way, and from its foot he may not be seen.
        var hasCome = _regroups && ((MetresTo(place) <= StopsWithin + 0.3f && HazardAt(Place) == Hazard.None) || (Walk.FindsOnlyPart && Walk.IsNear(1.5f)));
        if (!hasCome && (_leaderDistance >= 5f || !_leaderSeen)) return;
        _regroups = false;
        SetGoal(CompanionGoal.Follow);
    }

    /// <summary>Out of the leader's way and line of fire, and aside when a friend stands in his own.</summary>
    private void CheckBlockingLeader()
    {
        if (!LeaderStands || _goal is CompanionGoal.Revive or CompanionGoal.Heal or CompanionGoal.Repair || StepsAside) return;
        var offset = (Place - LeaderPlace).Flat();
        var (distance, near) = (offset.Length(), MetresTo(LeaderPlace));
        var engaged = Clock.Time - _leaderShotTime < FiresOn || _visible > 0 || LeaderSpeed > 0.5f;
        var inAim = engaged && distance < 15f && IsInLeadersAim(Place);
        if (!inAim && Clock.Time < _waitsBeside) _crossesUntil = Clock.Time + PassesFor;
        inAim &= !IsUnderway || Clock.Time >= _crossesUntil;
        var inPath = near > 0.01f && near < PersonalSpace + 0.8f && LeaderSpeed > 1f && Vector3.Dot(offset.Direction(), _leaderVelocity.Flat().Direction()) > 0.6f;
        var tooClose = near < ElbowRoom && !PassesBy;
        var blocked = Clock.Time - _blockedAt < 0.3f && _target is not null;
        if (!blocked && !inPath && !inAim && !tooClose) return;

        var along = blocked ? (_target!.lastKnown - Place).Flat() : inPath ? _leaderVelocity.Flat() : _leaderAim;
        if (along.LengthSquared() < 0.001f) along = _leaderAim;
        var step = Vector3.Cross(Vector3.UnitY, along.Direction());
        if (Vector3.Dot(step, offset) < 0f) step = -step;
        step *= blocked ? 2f : Math.Max(2.5f, 3.2f - 0.2f * distance);
        var away = tooClose ? offset.Direction() * 1.5f : Vector3.Zero;
        if (tooClose) _passesUntil = Clock.Time + PassesFor;
        // Only to have more room he goes nowhere from where he would be sent on.
        var (spot, mustGo, onlyBlocked) = (Place, blocked || inPath || inAim, !(inPath || inAim || tooClose));
        if (Leads(step + away) || Leads(-step) || (mustGo && (Leads(step + away, crowded: true) || Leads(-step, crowded: true)))) StepAside(spot, Def.runSpeed, 0.9f);
        if (inAim) _waitsBeside = _aside + FiresOn;

        // Down from an edge he would have to come back the long way round, past his leader once more.
        bool Leads(Vector3 way, bool crowded = false) => OnMesh(Place + way, 1.5f, out spot) && (!inAim || blocked || inPath || IsFartherAside(spot)) && (!onlyBlocked || MayFireFrom(spot))
            && (crowded || !IsSentFrom(spot)) && IsNear(spot, Place, AroundCorner);
    }

    /// <summary>On a narrow bridge the same friends stand in his line on both sides: he would only run from one rim to the other.</summary>
    private bool MayFireFrom(Vector3 spot)
    {
        var eye = spot + Vector3.UnitY * 1.6f;
        var way = _target!.body.ChestPoint - eye;
        return !FriendInLine(eye, way.Direction(), way.Length());
    }

    /// <summary>In a corridor both sides lie in his leader's aim: he would only run from one to the other.</summary>
    private bool IsFartherAside(Vector3 spot) => !IsInLeadersAim(spot) || AsideOfAim(spot) > AsideOfAim(Place) + 1f;

    private float AsideOfAim(Vector3 point) => Math.Abs(Vector3.Dot(point - LeaderPlace, Vector3.Cross(Vector3.UnitY, _leaderAim)));

    /// <summary>Out of a player who has walked into him.</summary>
    private void StepOutOfHumans()
    {
        const float room = 0.9f, step = 1.9f;
        if (_reviving || _goal is CompanionGoal.Revive or CompanionGoal.Repair || _prone || PassesBy || GameSession.I.Live() is not { } session) return;
        foreach (var player in session.players)
        {
            if (!player.Exists() || player.health.Live() is not { IsAlive: true } || Math.Abs(player.Transform.Position.Y - Place.Y) > 1.8f) continue;
            var (at, forward) = (player.Transform.Position, player.Transform.Forward.Flat().Direction());
            var away = (Place - at).Flat();
            if (away.Length() >= room) continue;
            var right = Vector3.Cross(Vector3.UnitY, forward);
            away = away.Length() < 0.05f ? right : away.Direction();
            var side = Vector3.Dot(right, away) >= 0f ? 1f : -1f;
            if (Vector3.Dot(forward, away) > 0.5f) away = (away + right * side).Direction();
            var leads = (OnMesh(at + away * step, 1.2f, out var spot) && Maths.FlatDistance(spot, at) >= room) || (OnMesh(at - right * (side * step), 1.2f, out spot) && Maths.FlatDistance(spot, at) >= room) || OnMesh(at - forward * step, 1.2f, out spot);
            // In a nook he may be there already, and would do nothing else for as long as the player stays.
            if (leads && MetresTo(spot) > StopsWithin + 0.1f) StepAside(spot, Def.runSpeed, 0.5f);
            _passesUntil = Clock.Time + PassesFor;
            return;
        }
    }

    /// <summary>Two of a squad on one spot: the later one goes a little aside.</summary>
    private void SpreadFromSquad()
    {
        const float step = 2f;
        if (_reviving || _goal is CompanionGoal.Revive or CompanionGoal.Repair || _prone || PassesBy || Clock.Time < Math.Max(_aside, _nextSpread) || ComradeAt(Place) is not { } mate) return;
        var away = (Place - mate.Place).Flat();
        away = away.LengthSquared() < 0.01f ? Vector3.Cross(Vector3.UnitY, LeaderForward) * SquadRules.SlotSide(SquadSlot) : away.Direction();
        var side = Vector3.Cross(Vector3.UnitY, away);
        foreach (var way in (ReadOnlySpan<Vector3>)[away, (away + side).Direction(), (away - side).Direction()])
        {
            if (!OnMesh(Place + way * step, 1.2f, out var spot) || IsInLeadersAim(spot) || IsSentFrom(spot) || !IsNear(spot, Place, AroundCorner)) continue;
            StepAside(spot, Def.walkSpeed, 0.6f);
            (_nextSpread, _passesUntil) = (Clock.Time + 0.8f, Clock.Time + PassesFor);
            return;
        }
    }

    /// <summary>Who stands on that spot and comes before him in the squad, or comes down on it from a rope and can't make room himself.</summary>
    private CompanionAI? ComradeAt(Vector3 point)
    {
        const float near = 1.4f;
        var isBefore = true;
        foreach (var mate in All)
        {
            if (mate == this) isBefore = false;
            else if (IsComrade(mate) && mate.Health.IsAlive && !mate._reviving && Maths.FlatDistance(mate.Place, point) < near
                && (mate._hired.Live() is { IsRoping: true } ? mate.Place.Y > point.Y : isBefore && Math.Abs(mate.Place.Y - point.Y) <= 1.8f)) return mate;
        }

        return null;
    }
}
