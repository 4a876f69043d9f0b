namespace Quellor.Engine;

/// <summary>The agent's part in a frame: decide where to go, give way to others, walk.</summary>
public sealed partial class NavigationAgent
{
    private readonly PathFollower _follower = new();
    private Vector3 _destination;
    private Vector3 _velocity;
    private Vector3 _wanted;
    private Vector3 _ownWay;
    private Vector3 _lastPosition;

    /// <summary>How long the frame was in which it made its last step.</summary>
    private float _lastDelta;

    private float _hidden;
    private float _heldUp;
    private bool _hasArrived;
    private bool _isQueued;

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

    /// <summary>Finds the path that was asked for, if somebody still waits for it.</summary>
    internal void AnswerRequest()
    {
        _isQueued = false;
        if (!PathPending) return;
        PathPending = false;
        HasPath = false;
        if (IsOnMesh && Navigation.FindPath(_drop?.To ?? _place.Position, _destination, _follower.Path, _areaCosts)) BeginPath();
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
        // Close by is good enough when somebody stands on the very spot.
        var isNear = rest < StoppingDistance + 3f * Radius;
        _hasArrived = rest <= Math.Max(StoppingDistance, 0.05f) || (isNear && (_hasArrived || (_heldUp > 0.4f && IsTaken(_follower.Path.Corners[^1]))));
        if (_hasArrived && PathStatus == PathStatus.Complete && !PathPending) HasPath = false;
        if (_hasArrived || Stopped) return;
        var speed = AutoBrake ? Math.Min(Speed, MathF.Sqrt(2f * Acceleration * Math.Max(0f, rest - StoppingDistance)) + 0.1f) : Speed;
        _wanted = _ownWay = (SteeringTarget - _place.Position).Flat().Direction() * speed;
    }

    /// <summary>Others, or things that only the body feels, may have kept it from getting on since the last frame.</summary>
    private void NoteProgress()
    {
        var made = Vector3.Dot(_place.Position - _lastPosition, _ownWay);
        _heldUp = made < 0.3f * _ownWay.LengthSquared() * _lastDelta ? _heldUp + _lastDelta : Math.Max(0f, _heldUp - _lastDelta);
        // Whoever was held up for long is free again as soon as others.
        if (_heldUp >= 2f * BothSides) _heldUp -= BothSides;
        (_lastPosition, _lastDelta) = (_place.Position, Clock.Delta);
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

    /// <summary>
    /// Heads for the next corner. When the ground ends before it, back to the line of the path; and when that is hidden too,
    /// for a while, a new path is asked for. Only then, or it would waver between equal ways.
    /// </summary>
    private void Aim(WalkableCells cells)
    {
        if (Aside != 0f && _follower.Beside(Aside) is { } beside && IsLevel(cells, beside))
        {
            SteeringTarget = beside;
            _hidden = 0f;
            return;
        }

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

    /// <summary>A straight walk leads there, and not to the floor below or above.</summary>
    private bool CanSee(WalkableCells cells, Vector3 point, float within = 1f) =>
        !GroundQueries.Ray(cells, _place, point, out var end, out _) && MathF.Abs(end.Position.Y - point.Y) < within;

    /// <summary>A straight walk leads there, and no step or ramp lies between that place and the path.</summary>
    private bool IsLevel(WalkableCells cells, Vector3 beside) => CanSee(cells, beside, within: 0.25f);

    private void Turn()
    {
        if (TurnsBody && _velocity.LengthSquared() > 0.04f)
            Transform.Rotation = Look.RotateTowards(Transform.Rotation, Look.Along(_velocity), TurnRate * Clock.Delta);
    }
}
