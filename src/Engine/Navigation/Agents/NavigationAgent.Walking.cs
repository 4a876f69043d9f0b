using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>The agent's part in a frame: decide where to go, give way to others, walk.</summary>
public sealed partial class NavigationAgent
{
    /// <summary>How far from the mesh it may be set down.</summary>
    private const float LandingReach = 2f;

    private readonly PathFollower _follower = new();
    private GroundPoint _place = GroundPoint.None;
    private Vector3 _destination;
    private Vector3 _velocity;
    private Vector3 _wanted;
    private Vector3 _ownWay;
    private Vector3 _lastPosition;
    private Vector3 _bodyPosition;
    private Fall? _drop;
    private int _meshVersion;
    private float _hidden;
    private float _heldUp;
    private bool _hasArrived;
    private bool _isQueued;

    /// <summary>Share of the usual distance that it keeps: less and less while it is held up, so that in the end it squeezes through.</summary>
    private float Patience => Maths.Lerp(1f, 0.25f, (_heldUp - 0.25f) / 0.8f);

    /// <summary>A jump from a ledge: level speed, growing fall.</summary>
    private readonly record struct Fall(Vector3 From, Vector3 To, float Duration, float Time);

    protected override void OnEnabled()
    {
        AgentCrowd.Add(this);
        PlaceAt(Transform.Position - Vector3.UnitY * BaseOffset);
    }

    protected override void OnDisabled()
    {
        AgentCrowd.Remove(this);
        ResetPath();
        _place = GroundPoint.None;
        _velocity = Vector3.Zero;
    }

    /// <summary>Finds the path that was asked for; false when nobody waits for it any more.</summary>
    internal bool AnswerRequest()
    {
        _isQueued = false;
        if (!PathPending) return false;
        if (IsDropping)
        {
            // From where it lands.
            RequestPath();
            return true;
        }

        PathPending = false;
        HasPath = false;
        if (!IsOnMesh || !Navigation.FindPath(_place.Position, _destination, _follower.Path, _areaCosts)) return true;
        BeginPath();
        return true;
    }

    /// <summary>Notices what has changed around it, and chooses the velocity that it would have if it were alone.</summary>
    internal void Decide(NavigationMesh mesh)
    {
        NoteProgress();
        _wanted = _ownWay = Vector3.Zero;
        if (_drop is not null) return;
        FindPlace();
        if (!_place.Exists || !HasPath) return;
        _follower.Advance(_place.Position);
        Aim(mesh.Cells);
        var rest = _follower.Remaining(_place.Position);
        // Somebody may stand on the very spot: close by is good enough then.
        var nearby = StoppingDistance + 3f * Radius;
        _hasArrived = rest <= Math.Max(StoppingDistance, 0.05f) || ((_hasArrived || _heldUp > 0.4f) && rest < nearby);
        if (_hasArrived && PathStatus == PathStatus.Complete && !PathPending) HasPath = false;
        if (_hasArrived || Stopped) return;
        var speed = AutoBrake ? Math.Min(Speed, MathF.Sqrt(2f * Acceleration * Math.Max(0f, rest - StoppingDistance)) + 0.1f) : Speed;
        _wanted = _ownWay = (SteeringTarget - _place.Position).Flat().Direction() * speed;
    }

    /// <summary>Others, or things that only the body feels, may have kept it from getting on since the last frame.</summary>
    private void NoteProgress()
    {
        var made = Vector3.Dot(_place.Position - _lastPosition, _ownWay) / Clock.Delta;
        _heldUp = made < 0.3f * _ownWay.LengthSquared() ? _heldUp + Clock.Delta : Math.Max(0f, _heldUp - Clock.Delta);
        _lastPosition = _place.Position;
    }

    /// <summary>Bends the wanted velocity around the others. Who is held up makes itself thinner, until it fits through.</summary>
    [SkipLocalsInit]
    internal void GiveWay(List<NavigationAgent> all)
    {
        if (!_place.Exists || _wanted == Vector3.Zero || Avoidance == AvoidanceQuality.None) return;
        Span<(float Distance, int Index)> nearest = stackalloc (float, int)[(int)AvoidanceQuality.High];
        nearest = nearest[..FindNeighbours(all, nearest[..Math.Min((int)Avoidance, nearest.Length)])];
        Span<CrowdSteering.Line> lines = stackalloc CrowdSteering.Line[nearest.Length];
        for (var i = 0; i < nearest.Length; i++) lines[i] = PassBy(all[nearest[i].Index]);
        var steered = CrowdSteering.Solve(lines, Speed, Sidestep(alone: lines.IsEmpty));
        _wanted = new Vector3(steered.X, 0f, steered.Y);
    }

    internal void Walk(WalkableCells cells)
    {
        if (_drop is { } drop)
        {
            FallOn(cells, drop);
            return;
        }

        if (!_place.Exists) return;
        // Braking bites harder than starting.
        var change = Acceleration * (_wanted.LengthSquared() < _velocity.LengthSquared() ? 1.8f : 1f) * Clock.Delta;
        _velocity = Maths.MoveTowards(_velocity, _wanted, change);
        if (_velocity.LengthSquared() > 1e-6f)
        {
            var before = _place.Position;
            Slide(cells, _velocity * Clock.Delta, keepPace: true);
            _velocity = (_place.Position - before).Flat() / Clock.Delta;
        }

        if (HasPath && !Stopped && _follower.TakeDrop(_place.Position, out var landing)) Jump(landing);
        Turn();
        PlaceBody();
    }

    private void RequestPath()
    {
        PathPending = true;
        if (_isQueued) return;
        _isQueued = true;
        AgentCrowd.Request(this);
    }

    private void BeginPath()
    {
        HasPath = true;
        _hasArrived = false;
        _hidden = 0f;
        _follower.Restart();
        SteeringTarget = _follower.Corner(0f);
    }

    /// <summary>Obstacles may have taken its ground away, and code may have moved the body.</summary>
    private void FindPlace()
    {
        var isNewGround = _meshVersion != Navigation.Version;
        _meshVersion = Navigation.Version;
        var body = Transform.Position - Vector3.UnitY * BaseOffset;
        if (isNewGround || !_place.Exists) PlaceAt(_place.Exists ? _place.Position : body);
        else if (MovesBody && Vector3.DistanceSquared(Transform.Position, _bodyPosition) > 0.0001f) KeepUpWith(body);
        if (isNewGround && HasPath && AutoRepath && PathStatus != PathStatus.Complete) RequestPath();
    }

    /// <summary>
    /// Heads for the next corner. When the ground ends before it, back to the line of the path; and when that is hidden too,
    /// for a while, a new path is asked for. Only then, or it would waver between equal ways.
    /// </summary>
    private void Aim(WalkableCells cells)
    {
        SteeringTarget = _follower.Corner(0.5f);
        for (var ahead = 0.5f; !CanSee(cells, SteeringTarget); ahead *= 0.5f)
        {
            if (ahead < 0.1f)
            {
                _hidden += Clock.Delta;
                if (_hidden < 0.15f || PathPending || !AutoRepath) return;
                RequestPath();
                break;
            }

            SteeringTarget = _follower.Along(ahead);
        }

        _hidden = 0f;
    }

    private bool CanSee(WalkableCells cells, Vector3 point) => !GroundQueries.Ray(cells, _place, point, out _, out _);

    /// <summary>
    /// Two who meet head-on would wait for one another: who is held up tries past on the right, then on the left.
    /// Further out when nobody else is there: then its body hangs on something.
    /// </summary>
    private Vector2 Sidestep(bool alone)
    {
        var wanted = new Vector2(_wanted.X, _wanted.Z);
        if (_heldUp <= 0.1f) return wanted;
        var aside = new Vector2(wanted.Y, -wanted.X);
        var share = alone ? 0.35f + Math.Max(0f, _heldUp - 0.5f) : 0.35f;
        return wanted + aside * (_heldUp % 1.6f < 0.8f ? share : -share);
    }

    private int FindNeighbours(List<NavigationAgent> all, Span<(float Distance, int Index)> nearest)
    {
        const float farthest = 4f;
        var count = 0;
        for (var i = 0; i < all.Count; i++)
        {
            var other = all[i];
            if (ReferenceEquals(other, this) || !other._place.Exists || other.Avoidance == AvoidanceQuality.None) continue;
            var way = other._place.Position - _place.Position;
            if (way.Y > Height || -way.Y > other.Height) continue;
            var distance = way.Flat().LengthSquared();
            if (distance > farthest * farthest || (count == nearest.Length && distance >= nearest[^1].Distance)) continue;
            if (count < nearest.Length) count++;
            var at = count - 1;
            for (; at > 0 && nearest[at - 1].Distance > distance; at--) nearest[at] = nearest[at - 1];
            nearest[at] = (distance, i);
        }

        return count;
    }

    private CrowdSteering.Line PassBy(NavigationAgent other)
    {
        // Seconds ahead. The more important one goes straight on, and the other goes nearly all the way round.
        const float horizon = 1.4f;
        var share = other._ownWay == Vector3.Zero ? 1f : other.Priority == Priority ? 0.5f : other.Priority < Priority ? 0.85f : 0.15f;
        var way = other._place.Position - _place.Position;
        return CrowdSteering.Against(
            new Vector2(way.X, way.Z), new Vector2(_velocity.X, _velocity.Z), new Vector2(other._velocity.X, other._velocity.Z),
            (Radius + other.Radius) * Patience, horizon, Clock.Delta, share);
    }

    private void Turn()
    {
        if (TurnsBody && _velocity.LengthSquared() > 0.04f)
            Transform.Rotation = Look.RotateTowards(Transform.Rotation, Look.Along(_velocity), TurnRate * Clock.Delta);
    }

    /// <summary>As far as the ground goes, then on along its edge.</summary>
    /// <param name="keepPace">Walkers who meet a corner hurry round it.</param>
    private void Slide(WalkableCells cells, Vector3 offset, bool keepPace = false)
    {
        for (var i = 0; i < 4 && offset.LengthSquared() > 1e-8f; i++)
        {
            var ended = GroundQueries.Ray(cells, _place, _place.Position + offset, out var end, out var direction);
            offset -= (end.Position - _place.Position).Flat();
            _place = end;
            if (!ended) return;
            var left = offset.Length();
            if (direction is 0 or 2) offset.X = 0f;
            else offset.Z = 0f;
            if (!keepPace) continue;
            if (offset.LengthSquared() < 0.01f * left * left) offset = WayRound(cells, direction);
            offset = offset.Direction() * left;
        }
    }

    /// <summary>The direction to where the ground goes on right beside an edge, or zero.</summary>
    private Vector3 WayRound(WalkableCells cells, int direction)
    {
        var column = cells.ColumnAt(_place.Position);
        var middle = cells.Center(column, _place.Floor);
        var isUpper = direction is 0 or 2 ? _place.Position.Z > middle.Z : _place.Position.X > middle.X;
        // The nearer side first.
        var first = direction is 0 or 2 ? (isUpper ? 1 : 3) : isUpper ? 0 : 2;
        for (var side = first;; side ^= 2)
        {
            var beside = cells.Beside(column, _place.Floor, side);
            if (beside >= 0 && cells.Beside(cells.ColumnBeside(column, side), beside, direction) >= 0)
                return side switch { 0 => Vector3.UnitX, 1 => Vector3.UnitZ, 2 => -Vector3.UnitX, _ => -Vector3.UnitZ };
            if (side != first) return Vector3.Zero;
        }
    }

    private void Jump(Vector3 landing)
    {
        var way = landing - _place.Position;
        var fall = MathF.Sqrt(2f * Math.Max(0f, -way.Y) / 9.81f);
        _drop = new Fall(_place.Position, landing, Math.Max(fall, way.Flat().Length() / Math.Max(Speed, 1f)), 0f);
    }

    private void FallOn(WalkableCells cells, Fall drop)
    {
        drop = drop with { Time = drop.Time + Clock.Delta };
        var part = Math.Min(1f, drop.Time / drop.Duration);
        if (part < 1f)
        {
            _drop = drop;
            _velocity = (drop.To - drop.From).Flat() / drop.Duration;
            var position = Vector3.Lerp(drop.From, drop.To, part);
            _place = _place with { Position = position with { Y = Maths.Lerp(drop.From.Y, drop.To.Y, part * part) } };
        }
        else
        {
            _drop = null;
            if (!GroundQueries.Nearest(cells, drop.To, LandingReach, out _place)) _place = GroundPoint.None;
        }

        Turn();
        PlaceBody();
    }

    /// <summary>
    /// Goes where the body went. Over the ground if possible: the nearest place in space may be a step above or below, and behind.
    /// </summary>
    private void KeepUpWith(Vector3 point)
    {
        const float nearby = 0.3f;
        if (!_place.Exists || IsDropping || Navigation.Mesh is not { } mesh || MathF.Abs(point.Y - _place.Position.Y) > 1f)
        {
            PlaceAt(point);
            return;
        }

        GroundQueries.Ray(mesh.Cells, _place, point, out var end, out _);
        if ((end.Position - point).Flat().LengthSquared() < nearby * nearby) _place = end;
        else PlaceAt(point);
        _bodyPosition = Transform.Position;
    }

    private bool PlaceAt(Vector3 point)
    {
        _drop = null;
        Navigation.Find(point, LandingReach, out _place);
        _bodyPosition = Transform.Position;
        return _place.Exists;
    }

    private void PlaceBody()
    {
        if (!MovesBody || !_place.Exists) return;
        _bodyPosition = _place.Position + Vector3.UnitY * BaseOffset;
        Transform.Position = _bodyPosition;
    }
}
