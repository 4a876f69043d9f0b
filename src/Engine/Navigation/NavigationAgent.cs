using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>Walks an object over the navigation mesh to its destination, around others on the way.</summary>
public sealed class NavigationAgent : Component
{
    private const int MostNeighbours = 8;
    private const float Horizon = 1.4f;
    private const int PathsAFrame = 10;
    private const float LostDistance = 0.9f;

    private static readonly List<NavigationAgent> All = [];
    private static readonly Queue<NavigationAgent> Requests = new();

    private readonly PathFollower _follower = new();
    private readonly float[] _areaCosts = [.. Enumerable.Repeat(1f, NavigationArea.Count)];
    private Vector3 _destination;
    private Vector3 _position;
    private Vector3 _velocity;
    private Vector3 _wanted;
    private int _floor = -1;
    private int _meshVersion;
    private bool _hasDestination;
    private float _hidden;

    /// <summary>Metres a second.</summary>
    public float Speed { get; set; } = 3.5f;

    public float Acceleration { get; set; } = 8f;

    /// <summary>Degrees a second.</summary>
    public float TurnRate { get; set; } = 360f;

    public float StoppingDistance { get; set; }

    /// <summary>Slows down before the end.</summary>
    public bool AutoBrake { get; set; } = true;

    public float Radius { get; set; } = 0.38f;

    public float Height { get; set; } = 1.8f;

    /// <summary>0 for nobody, up to all neighbours.</summary>
    public int Avoids { get; set; } = MostNeighbours;

    /// <summary>Lower numbers are given way to.</summary>
    public int Priority { get; set; } = 50;

    /// <summary>Off: code moves the object, and reads <see cref="NextPosition"/>.</summary>
    public bool MovesBody { get; set; } = true;

    public bool TurnsBody { get; set; } = true;

    /// <summary>Metres that the object stands above the mesh.</summary>
    public float BaseOffset { get; set; }

    public bool Stopped { get; set; }

    public bool IsOnMesh => Running && _floor >= 0;

    /// <summary>Asked for a way and not answered yet.</summary>
    public bool PathPending { get; private set; }

    public bool HasPath => _hasDestination && !PathPending && _follower.Path.Status != PathStatus.Invalid;

    public PathStatus PathStatus => _follower.Path.Status;

    public NavigationPath Path => _follower.Path;

    public float RemainingDistance => !_hasDestination ? 0f : PathPending || !HasPath ? float.PositiveInfinity : _follower.Remaining(_position);

    /// <summary>Where it is heading right now.</summary>
    public Vector3 SteeringTarget { get; private set; }

    /// <summary>Where it stands on the mesh, with the body or ahead of it.</summary>
    public Vector3 NextPosition
    {
        get => _position;
        set => PlaceAt(value, 1.5f);
    }

    public Vector3 Velocity
    {
        get => _velocity;
        set
        {
            if (Maths.IsFinite(value)) _velocity = value.Flat();
        }
    }

    public Vector3 DesiredVelocity => _wanted;

    public Vector3 Destination
    {
        get => _hasDestination ? _destination : _position;
        set => SetDestination(value);
    }

    public void SetAreaCost(int area, float cost) => _areaCosts[area] = cost;

    public float AreaCost(int area) => _areaCosts[area];

    /// <summary>Asks for the way to a point; false when it doesn't stand on the mesh.</summary>
    public bool SetDestination(Vector3 point)
    {
        if (!IsOnMesh || !Physics.Accepts(point, point, 0f)) return false;
        _destination = point;
        _hasDestination = true;
        if (PathPending) return true;
        PathPending = true;
        Requests.Enqueue(this);
        return true;
    }

    /// <summary>Forgets its destination and stops.</summary>
    public void ResetPath()
    {
        _hasDestination = false;
        PathPending = false;
        _follower.Path.Clear();
    }

    /// <summary>Takes over a path that was found already.</summary>
    public bool SetPath(NavigationPath path)
    {
        if (!IsOnMesh || path.Corners.Count == 0) return false;
        _follower.Path.Clear();
        _follower.Path.Corners.AddRange(path.Corners);
        _follower.Path.Status = path.Status;
        _follower.Restart();
        _destination = path.Corners[^1];
        _hasDestination = true;
        PathPending = false;
        return true;
    }

    /// <summary>Puts it down somewhere else at once; false when there is no mesh nearby.</summary>
    public bool Warp(Vector3 point)
    {
        ResetPath();
        _velocity = Vector3.Zero;
        if (!PlaceAt(point, 2f)) return false;
        Follow();
        return true;
    }

    /// <summary>Moves it at once by this much, as far as the mesh goes.</summary>
    public void Move(Vector3 offset)
    {
        if (!IsOnMesh || !Physics.Accepts(offset, offset, 0f)) return;
        Step(offset.Flat());
        Follow();
    }

    protected override void OnEnabled()
    {
        All.Add(this);
        PlaceAt(Transform.Position, 2f);
    }

    protected override void OnDisabled()
    {
        All.Remove(this);
        ResetPath();
        _floor = -1;
        _velocity = Vector3.Zero;
    }

    private static void StepAll()
    {
        if (Navigation.Mesh is not { } mesh || Clock.Delta <= 0f) return;
        for (var left = PathsAFrame; left > 0 && Requests.TryDequeue(out var agent); left--) agent.FindPath();
        for (var i = 0; i < All.Count; i++) All[i].Prepare(mesh);
        for (var i = 0; i < All.Count; i++) All[i].Steer();
        for (var i = 0; i < All.Count; i++) All[i].Walk();
    }

    private void FindPath()
    {
        if (!PathPending) return;
        PathPending = false;
        if (!IsOnMesh) return;
        Navigation.FindPath(_position, _destination, _follower.Path, 3f, _areaCosts);
        _follower.Restart();
        _hidden = 0f;
    }

    private void Prepare(NavigationMesh mesh)
    {
        // What was carved may have taken the ground away, and code may have moved the body.
        if (_floor < 0 || _meshVersion != mesh.Version) PlaceAt(_floor < 0 ? Transform.Position : _position, 2f);
        else if (MovesBody && Vector3.DistanceSquared((Transform.Position - Vector3.UnitY * BaseOffset).Flat(), _position.Flat()) > 0.0025f)
            PlaceAt(Transform.Position - Vector3.UnitY * BaseOffset, 2f);
        _wanted = Vector3.Zero;
        if (_floor < 0 || Stopped || !HasPath || _follower.Path.Corners.Count < 2) return;
        SteeringTarget = _follower.Next(_position);
        CheckSight(mesh);
        var rest = _follower.Remaining(_position);
        if (rest <= Math.Max(StoppingDistance, 0.05f)) return;
        var speed = Speed;
        if (AutoBrake) speed = Math.Min(speed, MathF.Sqrt(2f * Acceleration * Math.Max(0f, rest - StoppingDistance)) + 0.1f);
        _wanted = (SteeringTarget - _position).Flat().Direction() * speed;
    }

    /// <summary>Pushed to where a wall hides the next target: plan again, but only then, or it would waver between equal ways.</summary>
    private void CheckSight(NavigationMesh mesh)
    {
        if (!NavigationQueries.Ray(mesh, _position, SteeringTarget, _floor, out var end) || Vector3.Distance(end.Flat(), SteeringTarget.Flat()) < 0.6f)
        {
            _hidden = 0f;
            return;
        }

        _hidden += Clock.Delta;
        if (_hidden < 0.15f || PathPending) return;
        _hidden = 0f;
        PathPending = true;
        Requests.Enqueue(this);
    }

    [SkipLocalsInit]
    private void Steer()
    {
        if (_floor < 0) return;
        var wanted = new Vector2(_wanted.X, _wanted.Z);
        if (Avoids > 0 && wanted != Vector2.Zero)
        {
            Span<Avoidance.Line> lines = stackalloc Avoidance.Line[MostNeighbours];
            lines = lines[..Neighbours(lines[..Math.Min(Avoids, MostNeighbours)])];
            if (!lines.IsEmpty) wanted = Avoidance.Solve(lines, Speed, wanted);
        }

        var target = new Vector3(wanted.X, 0f, wanted.Y);
        // Braking bites harder than starting.
        var change = Acceleration * (target.LengthSquared() < _velocity.LengthSquared() ? 1.8f : 1f) * Clock.Delta;
        _wanted = target;
        _velocity = Maths.MoveTowards(_velocity, target, change);
    }

    private int Neighbours(Span<Avoidance.Line> lines)
    {
        var count = 0;
        var own = new Vector2(_velocity.X, _velocity.Z);
        for (var i = 0; i < All.Count && count < lines.Length; i++)
        {
            var other = All[i];
            if (ReferenceEquals(other, this) || other._floor < 0 || other.Avoids == 0) continue;
            var way = other._position - _position;
            if (MathF.Abs(way.Y) > 1.5f || way.Flat().LengthSquared() > 16f) continue;
            // Someone more important goes straight on, and the other goes all the way round.
            var share = other.Priority == Priority ? 0.5f : other.Priority < Priority ? 0.85f : 0.15f;
            if (other._wanted == Vector3.Zero) share = 1f;
            lines[count++] = Avoidance.Against(new Vector2(way.X, way.Z), own, new Vector2(other._velocity.X, other._velocity.Z),
                Radius + other.Radius, Horizon, Clock.Delta, share);
        }

        return count;
    }

    private void Walk()
    {
        if (_floor < 0) return;
        if (_velocity.LengthSquared() > 1e-6f) Step(_velocity * Clock.Delta);
        if (TurnsBody && _velocity.LengthSquared() > 0.04f)
            Transform.Rotation = Look.RotateTowards(Transform.Rotation, Look.Along(_velocity), TurnRate * Clock.Delta);
        Follow();
    }

    /// <summary>Along the mesh; where it ends, on along its edge.</summary>
    private void Step(Vector3 offset)
    {
        var mesh = Navigation.Mesh!;
        var target = _position + offset;
        if (NavigationQueries.Ray(mesh, _position, target, _floor, out var end))
        {
            var back = end - offset.Direction() * 0.01f;
            var rest = target - back;
            // The mesh's edges run along x and z.
            var alongX = back + new Vector3(rest.X, 0f, 0f);
            var alongZ = back + new Vector3(0f, 0f, rest.Z);
            if (!NavigationQueries.Sample(mesh, back, 0.5f, out back, out var floor)) return;
            var blockedX = NavigationQueries.Ray(mesh, back, alongX, floor, out var endX);
            var blockedZ = NavigationQueries.Ray(mesh, back, alongZ, floor, out var endZ);
            end = blockedX && blockedZ ? back : !blockedX && (blockedZ || MathF.Abs(rest.X) > MathF.Abs(rest.Z)) ? endX : endZ;
        }

        if (!NavigationQueries.Sample(mesh, end, LostDistance, out var on, out var next)) return;
        _floor = next;
        // Floors rise in small steps; feet don't.
        var height = Maths.MoveTowards(_position.Y, on.Y, Math.Max(0.02f, Clock.Delta * 4f));
        if (MathF.Abs(on.Y - height) > 0.45f) height = on.Y;
        _position = on with { Y = height };
    }

    private bool PlaceAt(Vector3 point, float radius)
    {
        _floor = -1;
        if (Navigation.Mesh is not { } mesh || !Maths.IsFinite(point)) return false;
        _meshVersion = mesh.Version;
        if (!NavigationQueries.Sample(mesh, point, radius, out _position, out _floor)) _floor = -1;
        return _floor >= 0;
    }

    private void Follow()
    {
        if (MovesBody) Transform.Position = _position + Vector3.UnitY * BaseOffset;
    }

    [LoadHook(LoadPhase.CodeLoaded, -70)]
    internal static void HookLoop() => Loop.On(FramePhase.Navigation, "Navigation agents", StepAll);

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics()
    {
        All.Clear();
        Requests.Clear();
    }
}

/// <summary>Takes its box out of the navigation mesh while it runs. Moving it counts once it has come to rest.</summary>
public sealed class NavigationObstacle : Component
{
    private const float RestTime = 0.5f;

    private (Vector3 Center, float Yaw)? _carved;
    private Vector3 _last;
    private float _still;

    public Vector3 Center { get; set; }

    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>Added all round, so that bodies fit past.</summary>
    public float Margin { get; set; } = 0.3f;

    protected override void OnEnabled() => Carve();

    protected override void OnDisabled() => Restore();

    protected override void OnUpdate()
    {
        var at = Transform.Position;
        if (Vector3.DistanceSquared(at, _last) > 0.01f)
        {
            _last = at;
            _still = 0f;
            Restore();
        }
        else if (_carved is null && (_still += Clock.Delta) >= RestTime)
        {
            Carve();
        }
    }

    private void Carve()
    {
        if (!Navigation.IsBuilt) return;
        _last = Transform.Position;
        _carved = (Transform.TransformPoint(Center), Transform.Angles.Y);
        Navigation.Mark(_carved.Value.Center, Size * Transform.Scale, _carved.Value.Yaw, NavigationArea.Blocked, Margin);
    }

    private void Restore()
    {
        if (_carved is not { } carved) return;
        _carved = null;
        Navigation.Mark(carved.Center, Size * Transform.Scale, carved.Yaw, NavigationArea.Walkable, Margin);
    }
}
