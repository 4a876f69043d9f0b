namespace Quellor;

// Whom it fights, the circle that it flies around him, and how so much metal moves.
public sealed partial class KiteFlight
{
    private const float SightRange = 80f, PrefersPeople = 6f, KeepsTarget = 10f;

    /// <summary>A boss comes for people: their companions have his attention only while he can hit none of them.</summary>
    private const float BossPrefersPeople = 2f * SightRange;

    /// <summary>Without a sight of anybody it gets a rough idea after this long, and again after this long.</summary>
    private const float LostFor = 6f, HintEvery = 8f, HintNear = 3.2f, HintFar = 8f;

    private const float Acceleration = 6.5f, Climb = 10f, LooksAhead = 1.5f, TurnsIn = 0.5f, LeadsBy = 0.35f;

    /// <summary>Over somebody under a roof it would circle for ever: after so many seconds it looks for a place from which it sees him, through a hole from nearly above or through a doorway from this little above open ground.</summary>
    private const float Patience = 4f, Overhead = 5f, Skims = 5f;

    /// <summary>Metres from its low place within which it comes down.</summary>
    private const float SinksWithin = 12f;

    /// <summary>Heights of which one is chosen where others circle, too.</summary>
    private const int Heights = 20;

    /// <summary>Open ground to come down on: at most this steep, this far above the map's ground, and this much room around.</summary>
    private const float Level = 0.85f, HighestGround = 4f, Room = 3f, KeepsFromPlayers = 8f;

    /// <summary>Metres from the middle of a wreck to its end, of the longest.</summary>
    private const float WreckReach = 5f;

    /// <summary>Metres from a roof down to where somebody walks, or nearly so.</summary>
    private const float RoomBelow = 3.2f;

    /// <summary>Metres above open ground up to which it comes down right there: on its way to anywhere else it would slide through whatever stands beside it.</summary>
    private const float DropsFrom = 5f;

    private Vector3 _velocity;
    private float _yaw, _yawSpeed;
    private Vector3 _focus, _lastKnown;
    private float _lastSeen, _nextHint, _searchesFrom;

    /// <summary>Radians around the focus, from x towards z.</summary>
    private float _angle;

    private float _way = 1f, _radius, _height;

    /// <summary>It stands low before an opening, where it sees somebody.</summary>
    private bool _looksIn;

    /// <summary>Over the ground, from here to the middle of its circle.</summary>
    internal Vector3 ToFocus => (_focus - Transform.Position).Flat();

    internal Vector3 Velocity => _velocity;

    /// <summary>Where its target was seen last, or may be by now.</summary>
    internal Vector3 LastKnown => _lastKnown;

    private void BeginFlight(EnemyArchetype type)
    {
        _way = Dice.Rules.Chance(0.5f) ? 1f : -1f;
        _radius = Dice.Rules.Range(_arms!.Circle.From, _arms.Circle.To);
        _height = FreeHeight(_arms);
        (_yaw, _velocity) = (Look.YawOf(Transform.Forward), Transform.Forward * (type.runSpeed * 0.8f));
        _focus = _lastKnown = PlayArea.Centre;
        (_lastSeen, _nextHint) = (-99f, Clock.Time);
    }

    private void ChooseSlot(KiteArms arms)
    {
        _looksIn = false;
        if (Dice.Rules.Chance(0.4f)) _way = -_way;
        _angle = AngleOf(Transform.Position) + _way * Dice.Rules.Range(1.75f, 2.8f);
        (_radius, _height) = (Dice.Rules.Range(arms.Circle.From, arms.Circle.To), FreeHeight(arms));
    }

    /// <summary>As far above or below all others as it can be: they circle around the same squad, and would fly through one another.</summary>
    private float FreeHeight(KiteArms arms)
    {
        var (from, to) = arms.Height;
        var height = Dice.Rules.Range(from, to);
        var (best, most) = (height, -1f);
        for (var i = 0; i < Heights && most < float.MaxValue; i++)
        {
            if (RoomAt(height) is var room && room > most) (best, most) = (height, room);
            height = from + Maths.Repeat(height - from + (to - from) / Heights, to - from);
        }

        return best;
    }

    /// <summary>Metres in height to the nearest other one.</summary>
    private float RoomAt(float height)
    {
        var least = float.MaxValue;
        foreach (var other in EnemyAI.Alive)
            if (other != Enemy && other.Object.Get<KiteFlight>() is { IsLeaving: false } flight) least = Math.Min(least, Math.Abs(flight._height - height));
        return least;
    }

    private void Think()
    {
        if (_phase == Phase.Attack) SeesTarget = Target.Live() is { IsActive: true } target && AirSpace.Sees(Muzzle, target);
        else if (_phase != Phase.Withdraw) PickTarget();
        if (SeesTarget && Target.Live() is { } seen) (_lastKnown, _lastSeen) = (seen.Transform.Position, Clock.Time);
        else if (Clock.Time - _lastSeen > LostFor && Clock.Time >= _nextHint)
        {
            _nextHint = Clock.Time + HintEvery;
            if (SquadCentre() is { } squad) _lastKnown = squad + Look.Yaw(Dice.Rules.Range(0f, 360f)).Forward() * Dice.Rules.Range(HintNear, HintFar);
        }

        _focus = Vector3.Lerp(_focus, AirSpace.Within(_lastKnown), 0.12f);
        if ((SeesTarget && !WantsSomebodyElse) || _phase != Phase.Circle) _searchesFrom = Clock.Time + (_storms ? 0f : Patience);
        else if (Clock.Time >= _searchesFrom) SeekView(_arms!);
    }

    /// <summary>It is a boss and fights a companion, though there are people who could be found.</summary>
    private bool WantsSomebodyElse => Enemy.IsBoss && Target.Live() is not { isHuman: true } && Combatant.PlayerSide.Exists(IsPerson);

    private static bool IsPerson(Combatant body) => body is { isHuman: true, IsTargetable: true };

    /// <summary>Somebody out of sight for whom it looks.</summary>
    private Combatant? Hidden()
    {
        var person = WantsSomebodyElse;
        if (!person && Target.Live() is { } target) return target;
        var side = Combatant.PlayerSide;
        var first = Dice.Rules.Range(0, side.Count);
        for (var i = 0; i < side.Count; i++)
            if (side[(first + i) % side.Count] is var body && (!person || IsPerson(body))) return body;
        return null;
    }

    /// <summary>Tries one place at a time; a few seconds later it has been all around him.</summary>
    private void SeekView(KiteArms arms)
    {
        if (Hidden() is not { IsTargetable: true } hidden) return;
        var (angle, radius, up) = (Dice.Rules.Range(0f, MathF.Tau), Dice.Rules.Range(Overhead, arms.Circle.To), Dice.Rules.Range(0f, 1f));
        // Most of what hides him is above him.
        var height = Maths.Lerp(Skims, arms.Height.To, up * up);
        var (centre, (sin, cos)) = (AirSpace.Within(hidden.Transform.Position), MathF.SinCos(angle));
        var place = AirSpace.Within(centre + new Vector3(cos, 0f, sin) * radius);
        // It rises over what stands there: between high walls somebody is seen only from above them.
        var top = AirSpace.LowestOver(place, 0f);
        height = Math.Max(height, top + Skims - PlayArea.GroundY);
        place.Y = PlayArea.GroundY + height;
        if (!arms.Reaches(place, hidden)) return;
        (_focus, _lastKnown, _nextHint) = (centre, centre, Clock.Time + HintEvery);
        (_angle, _radius, _height, _looksIn, _phase) = (angle, radius, height, place.Y - top < AirSpace.Clearance, Phase.Reposition);
    }

    private void PickTarget()
    {
        var (muzzle, least) = (Muzzle, float.MaxValue);
        Combatant? best = null;
        var people = Enemy.IsBoss ? BossPrefersPeople : PrefersPeople;
        foreach (var body in Combatant.PlayerSide) Weigh(body, (body.isHuman ? -people : 0f) - (body == Target ? KeepsTarget : 0f));
        if (!Enemy.BossSparesSentries)
            foreach (var built in Combatant.Structures) Weigh(built, built == Target || built.engaging == Enemy.Combatant ? -KeepsTarget : 0f);
        SeesTarget = best is not null;
        // Somebody who is only out of sight is still the one it looks for.
        if (best is not null || Target.Live() is not { IsTargetable: true }) Target = best;

        void Weigh(Combatant body, float bias)
        {
            if (!body.IsTargetable) return;
            var distance = Vector3.Distance(muzzle, body.ChestPoint);
            if (distance > SightRange || distance + bias >= least || !_arms!.Reaches(muzzle, body)) return;
            (best, least) = (body, distance + bias);
        }
    }

    private static Vector3? SquadCentre()
    {
        var (sum, count) = (Vector3.Zero, 0);
        foreach (var body in Combatant.PlayerSide)
            if (body.IsActive) (sum, count) = (sum + body.Transform.Position, count + 1);
        return count == 0 ? null : sum / count;
    }

    private float AngleOf(Vector3 place)
    {
        var way = place - _focus;
        return way.Flat().LengthSquared() <= 0.01f ? Dice.Rules.Range(0f, MathF.Tau) : MathF.Atan2(way.Z, way.X);
    }

    private Vector3 OnCircle(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return AirSpace.Within(_focus + new Vector3(cos, 0f, sin) * _radius);
    }

    private Course Around(float delta, KiteArms arms)
    {
        if (_looksIn) return new Course(OnCircle(_angle), arms.Pace, arms.Face(ToFocus, ToFocus));
        _angle += _way * arms.Pace / Math.Max(_radius, 8f) * delta;
        return new Course(arms.Weave(OnCircle(_angle + _way * LeadsBy), delta), arms.Pace, arms.Face(ToFocus, _velocity.Flat()));
    }

    /// <summary>It can't stop at once, nor start; it goes over what is high, and never into it.</summary>
    private void Fly(in Course course, float delta)
    {
        var (at, inside) = (Transform.Position, _phase is not (Phase.Enter or Phase.Withdraw));
        var above = _looksIn && inside && Maths.FlatDistance(course.Goal, at) < SinksWithin ? Skims : AirSpace.Clearance;
        var lowest = Math.Max(AirSpace.LowestOver(at, above), Math.Max(AirSpace.LowestOver(at + _velocity.Flat() * LooksAhead, above), AirSpace.LowestOver(at + _velocity.Flat() * (0.5f * LooksAhead), above)));
        // Its circle begins while it still comes in over the edge.
        var isOverMap = inside && AirSpace.Within(at) == at;
        if (!isOverMap) lowest = Math.Max(lowest, Math.Max(AirSpace.LowestOverSlopes(at), AirSpace.LowestOverSlopes(at + _velocity.Flat() * LooksAhead)));
        var goal = inside ? AirSpace.Within(course.Goal) : course.Goal;
        goal.Y = Math.Max(Math.Max(lowest, AirSpace.LowestOver(goal, above)), _phase == Phase.Withdraw ? course.Goal.Y : PlayArea.GroundY + _height);
        if (inside) (goal.Y, lowest) = _arms!.Level(goal.Y, lowest);
        var way = goal - at;
        var distance = way.Length();
        var wanted = distance > 0.05f ? way / distance * Math.Min(course.Speed, distance * 0.9f + 0.4f) : Vector3.Zero;
        _velocity = Maths.MoveTowards(_velocity, wanted, Acceleration * delta);

        // What towers ahead must be below before it is passed.
        var free = Maths.Clamp01((at.Y - lowest + above - 2f) / 4f);
        var next = at + _velocity.Flat() * (free * delta);
        next.Y = at.Y + _velocity.Y * delta;
        if (next.Y < lowest - 1f) next.Y = Maths.MoveTowards(next.Y, lowest, Climb * delta);
        if (isOverMap) next = AirSpace.Within(next);

        if (course.Face.Flat().LengthSquared() > 0.01f)
        {
            var turn = Maths.DeltaAngle(_yaw, Look.YawOf(course.Face));
            _yaw = Maths.SmoothDamp(_yaw, _yaw + turn, ref _yawSpeed, TurnsIn / course.Turn, delta, Type.turnRate * course.Turn);
        }

        Transform.SetPose(next, Look.Yaw(_yaw));
    }

    /// <summary>Open ground, best ahead, away from the players and from where the squad is fetched; else whatever lies below.</summary>
    private Vector3 CrashPoint()
    {
        var at = Transform.Position;
        if (OpenGround(at) is { } here && at.Y - here.Y < DropsFrom) return here;
        var ahead = (_velocity.Flat().LengthSquared() >= 1f ? _velocity : Transform.Forward).Flat().Direction();
        var (best, most) = ((Vector3?)null, float.MinValue);
        for (var i = 0; i < 16; i++)
        {
            var turn = (i < 8 ? 0f : 22.5f) + i % 8 * 45f;
            if (OpenGround(AirSpace.Within(at + Vector3.Transform(ahead, Look.Yaw(turn)) * (i < 8 ? 16f : 26f))) is not { } ground) continue;
            // Nobody gets at a crate or a sentry inside its wreck, nor slides down a rope onto it. A sentry that is carried may be put back where it stood.
            var isTaken = EnemyAI.PlayerSideWithin(ground, KeepsFromPlayers) || AirSpace.IsTaken(ground, WreckReach) || PlayerEquipment.AnyPlanted(ground, WreckReach);
            var worth = -Math.Min(turn, 360f - turn) / 180f - (isTaken ? 4f : IsRoof(ground) ? 2f : 0f) + Dice.Rules.Range(0f, 0.25f);
            if (worth > most) (best, most) = (ground, worth);
        }

        return best ?? (Physics.Ray(at, -Vector3.UnitY, 150f, Combatant.EnvMask, out var below) ? below.Point : at with { Y = PlayArea.GroundY });
    }

    /// <summary>Somebody may stand below: a wreck would hang from his ceiling, and sink through it in the end.</summary>
    private static bool IsRoof(Vector3 place) => Navigation.Sample(place - Vector3.UnitY * RoomBelow, 0.75f * RoomBelow, out _);

    internal static Vector3? OpenGround(Vector3 place)
    {
        var from = place with { Y = Math.Max(PlayArea.GroundY + 40f, place.Y) };
        if (!Physics.Ray(from, -Vector3.UnitY, 150f, Combatant.EnvMask, out var ground)) return null;
        if (ground.Normal.Y < Level || ground.Point.Y > PlayArea.GroundY + HighestGround || !Navigation.Sample(ground.Point, 1.5f, out _)) return null;
        return Physics.SphereCast(from, Room, -Vector3.UnitY, 150f, Combatant.EnvMask, out var high) && high.Distance < ground.Distance - Room - 0.5f ? null : ground.Point;
    }
}
